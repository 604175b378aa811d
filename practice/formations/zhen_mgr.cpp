/*
 * Loads the definitions of formations, keeps which nodes the player has unlocked, and carries
 * plans and running formations through saves. LoadSetting fills the static maps that the getters
 * and nodes read, so it must come before Init and before slots are matched. CheckSlot decides by
 * type and rule whether slots can link, IsMatchSignature how a node must be turned to fit. Load
 * only takes the saved maps and counters; AfterLoad2 then repairs shapes, puts people back in
 * place and gives the core its effects, for which the people must exist.
 */
#include "practice/formations/zhen_mgr.h"

#include "assets/tf_mgr.h"
#include "core/text/name_hash.h"
#include "defs/defs_loader.h"
#include "defs/stand_ins.h"
#include "game/enums/game_mode.h"
#include "game/game_watch.h"
#include "game/load_defs.h"
#include "npc/npc.h"
#include "save/records/sl_game.h"
#include "save/records/sl_zhen.h"
#include "story/handbook/all_illustrated_hand_mgr.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

// UnlockZhenNode takes its presence among the unlocked as the sign that the simple nodes need not
// be added.
constexpr const char* FIRST_MAIN_NODE = "ZhenMainNode_Lv0_3_1";

// --- Kinds of nodes ---

int SlotMatchRuleDef::ABType2K(const Str& A, const Str& B) { return nameHash((A + "-" + B).sv()); }

DefBase* ZhenNodeDef::GetBase() {
  // One definition shared by the main nodes as their parent and made on first use, so its skill
  // list must not be changed for a single node.
  static Ref<ZhenNodeDef> ofMainNodes = [] {
    auto base = make<ZhenNodeDef>();
    base->DefaultSkillList = List<Ref<ZhenNodeSkillInfo>>::make();
    for (auto [name, cost] : {std::pair{"JointJian", 1}, {"JointSkill", 1}, {"ChangeZhen", 1}, {"CancelZhen", 0}}) {
      auto skill = make<ZhenNodeSkillInfo>();
      skill->Name = name;
      skill->Cost = cost;
      base->DefaultSkillList.Add(skill);
    }
    return base;
  }();
  return get_IsMain() && this != ofMainNodes ? ofMainNodes.get() : nullptr;
}

// Keeps its first answer, so later changes to Slots go unseen.
Set<int> ZhenNodeDef::get_SlotPos() {
  if (!positions_) {
    positions_ = Set<int>::make();
    if (Slots)
      for (auto& slot : Slots) positions_.Add(slot->Pos);
  }
  return positions_;
}

Set<Str> ZhenNodeDef::slotTypes() {
  if (!types_) {
    types_ = Set<Str>::make();
    if (Slots)
      for (auto& slot : Slots)
        if (ZhenSlotDef* def = ZhenMgr::Instance->GetSlotDef(slot->SlotName)) types_.Add(def->SlotType);
  }
  return types_;
}

// A bit for each side in the order around the node, twice over: any rotation is a window of six bits.
int ZhenNodeDef::get_SlotSignature() {
  // Sides at places 0 and 2 give once = 5 and, with six sides, the result 5 + 5 * 64 = 325.
  int once = 0;
  for (int pos : get_SlotPos()) once |= 1 << GameDefine::ZHEN_SLOT_VALUE_TO_IDX[pos];
  return once | once << GameDefine::ZHEN_SLOT_MAX_COUNT;
}

// signature must be a single run of six bits, not a doubled one. For own 325 and signature 10 the
// windows are 5, 34, 17, 40, 20 and 10, so j is 5 and rot is 1: one place further round. A
// symmetric node takes the lowest fitting j.
bool ZhenNodeDef::IsMatchSignature(int signature, Out<int> rot) {
  constexpr int sides = GameDefine::ZHEN_SLOT_MAX_COUNT;
  const int own = get_SlotSignature();
  for (int j = 0; j < sides; ++j) {
    if ((own >> j & GameDefine::ZHEN_SLOT_AND_VALUE) != signature) continue;
    rot = (sides - j) % sides;
    return true;
  }
  return false;
}
bool ZhenNodeDef::IsMatchSignature(int signature) {
  int rot;
  return IsMatchSignature(signature, rot);
}

bool ZhenNodeDef::CheckSlot(const Str& slotName) {
  ZhenSlotDef* def = ZhenMgr::Instance->GetSlotDef(slotName);
  if (!def) return false;
  const Str type = def->SlotType;
  if (HasSlot(type)) return true;
  // The rules asked from the A side: the slot's type is A and the node must own a B.
  if (Set<Str> partners = ZhenMgr::s_mapSlotA2B.get(type); partners && CheckSlot(partners)) return true;
  for (auto& own : slotTypes()) {
    Set<Str> from = ZhenMgr::s_mapSlotB2A.get(own);
    // The same rules from the B side; a rule with own as B and an empty A was kept as "" and lets
    // any type in.
    if (from && (from.Contains("") || from.Contains(type))) return true;
  }
  return false;
}
bool ZhenNodeDef::CheckSlot(const Set<Str>& canset) {
  // Comes before the test for "", so a node without known slot types links with nothing.
  if (slotTypes().empty()) return false;
  if (canset.Contains("")) return true;
  for (auto& own : slotTypes())
    if (canset.Contains(own)) return true;
  return false;
}

// --- Definitions ---

Str ZhenMgr::get_Desc() const { return TFMgr::Get("天下阵法"); }

static void remember(Dict<Str, Set<Str>>& links, const Str& from, const Str& to) {
  // A rule with an empty side is kept only under the side that has a name, with "" as the partner:
  // A "x" and an empty B put "" into s_mapSlotA2B["x"] and nothing into s_mapSlotB2A.
  if (from.empty()) return;
  Set<Str>& partners = links[from];
  if (!partners) partners = Set<Str>::make();
  partners.Add(to.empty() ? Str("") : to);
}

void ZhenMgr::LoadSetting() {
  // The callbacks below add to these collections and counters, so they start afresh, or a second
  // load would count twice.
  s_mapSlotA2B = Dict<Str, Set<Str>>::make();
  s_mapSlotB2A = Dict<Str, Set<Str>>::make();
  s_lstBaseSlotSuit = List<Str>::make();
  BaseUnlockCount = AccessableNodeCount = 0;

  DefsLoader::LoadXmlInheritDefs<SlotMatchRuleDefs>("Settings/Zhen/Rule", s_mapSlotMatchR,
                                                    {.each = [](SlotMatchRuleDef* rule, auto) {
                                                      remember(s_mapSlotA2B, rule->A, rule->B);
                                                      remember(s_mapSlotB2A, rule->B, rule->A);
                                                    }});
  DefsLoader::LoadXmlInheritDefs<NodeTypeInfoDefs>("Settings/Zhen/NodeTypeInfo", s_mapNodeTypeInfo);
  DefsLoader::LoadXmlInheritDefs<NodeLevelInfoDefs>(
      "Settings/Zhen/NodeLevelInfo", s_mapNodeLevelInfo,
      {.keyOfText = [](const Str& name) { return std::atoi(name.c_str()); }});
  DefsLoader::LoadXmlInheritDefs<SlotPropertyDefs>("Settings/Zhen/Props", s_mapSlotProperty);
  DefsLoader::LoadXmlInheritDefs<SlotPropertyVDefs>("Settings/Zhen/Propvalue", s_mapSlotPropertyV);
  DefsLoader::LoadXmlInheritDefs<ZhenSuitDefs>("Settings/Zhen/Suit", s_mapZhenSuit);
  DefsLoader::LoadXmlInheritDefs<ZhenSlotDefs>("Settings/Zhen/Slot", s_mapZhenSlot);
  DefsLoader::LoadXmlInheritDefs<ZhenNodeDefs>("Settings/Zhen/Node", s_mapZhenNode,
                                               {.each = [](ZhenNodeDef* node, auto) {
                                                 // Base 2 raises only the first counter, Base 1 both
                                                 // and Base 0 neither.
                                                 AccessableNodeCount += node->Base != 0;
                                                 BaseUnlockCount += node->Base == 1;
                                               }});
  DefsLoader::LoadXmlInheritDefs<SlotSuitDefs>("Settings/Zhen/SlotSuit", s_mapSlotSuit,
                                               {.each = [](SlotSuitDef* suit, auto) {
                                                 if (suit->Base == 1) s_lstBaseSlotSuit.Add(suit->Name);
                                               }});
}

void ZhenMgr::Init() {
  LoopManager::Init();
  auto handbook = AllIllustratedHandMgr::Instance.get();
  if (!handbook) return;
  for (auto& [name, suit] : s_mapSlotSuit) handbook->AddSlotSuitData(suit);
  for (auto& [name, suit] : s_mapZhenSuit) handbook->AddZhen(suit);
}

ZhenNodeDef* ZhenMgr::GetNodeDef(const Str& name) { return defOr(StandIn::Formation, name, s_mapZhenNode); }
ZhenSlotDef* ZhenMgr::GetSlotDef(const Str& name) { return defOr(StandIn::Formation, name, s_mapZhenSlot); }
ZhenSuitDef* ZhenMgr::GetSuitDef(const Str& name) { return defOr(StandIn::Formation, name, s_mapZhenSuit); }
SlotSuitDef* ZhenMgr::GetSlotSuitDef(const Str& name) { return defOr(StandIn::Formation, name, s_mapSlotSuit); }
SlotPropertyDef* ZhenMgr::GetSlotPropertyDef(const Str& name) {
  return defOr(StandIn::Formation, name, s_mapSlotProperty);
}
SlotPropertyVDef* ZhenMgr::GetSlotPropertyVDef(const Str& name) { return DefsLoader::GetDef(name, s_mapSlotPropertyV); }
NodeLevelInfoDef* ZhenMgr::GetNodeLevelInfo(int level) { return s_mapNodeLevelInfo.get(level); }
NodeTypeInfoDef* ZhenMgr::GetNodeTypeInfo(const Str& name) {
  return defOr(StandIn::Formation, name, s_mapNodeTypeInfo);
}

// --- What the player knows ---

bool ZhenMgr::IsZhenNodeActive(ZhenNodeDef* def) const {
  // Comes before the other tests, so in this mode even hidden nodes and null pass.
  if (GameWatch::Instance()->Mode == g_emGameMode::EditorRPG) return true;
  if (!def || def->DisplayName.empty() || def->Base == 0) return false;
  return def->Base == 1 || m_hsUnlockNode.Contains(def->Name);
}

// The first one brings the simple ones with it.
void ZhenMgr::UnlockZhenNode(const Str& name) {
  m_hsUnlockNode.Add(name);
  if (m_hsUnlockNode.Contains(FIRST_MAIN_NODE)) return;
  for (auto simple : {FIRST_MAIN_NODE, "ZhenMainNode_Lv0_4_1", "ZhenMainNode_Lv0_5_1", "ZhenMainNode_Lv0_6_1",
                      "ZhenNode_Lv0_1_1", "ZhenNode_Lv0_2_1", "ZhenNode_Lv0_2_2", "ZhenNode_Lv0_2_3",
                      "ZhenNode_Lv0_3_1", "ZhenNode_Lv0_3_2", "ZhenNode_Lv0_3_3", "ZhenNode_Lv0_3_4"})
    m_hsUnlockNode.Add(simple);
}

void ZhenMgr::UnlockAllZhenNode() {
  // Nodes with Base 1 are active without being in m_hsUnlockNode, and those with Base 0 stay out
  // for good, so neither is added.
  for (auto& [name, def] : s_mapZhenNode)
    if (def->Base != 0 && def->Base != 1) UnlockZhenNode(name);
}

void ZhenMgr::ForeachActivityZhenNode(const Fn<bool(ZhenNodeDef*)>& func) {
  if (!func) return;
  for (auto& [name, unfinished] : s_mapZhenNode) {
    ZhenNodeDef* def = GetNodeDef(name);  // with what it has from its parent, such as its name
    // func ends the walk by returning false.
    if (IsZhenNodeActive(def) && !func(def)) return;
  }
}

// --- Saves ---

void ZhenMgr::Save(SL_GAME* data) {
  IManagerModule_LoopInterval::Save(data);
  auto record = make<SaveLoad::SL_ZHEN>();
  // giveAgain compares this after a load with what the definitions then give, so it has to be
  // fresh at each save.
  for (auto& [id, formation] : m_mapZhen) formation->given = suitEffectsOf(formation);
  record->m_mapZhen = m_mapZhen;
  record->m_mapZhenScheme = m_mapZhenScheme;
  record->m_mapZhenShape = m_mapZhenShape;
  record->m_hsUnlockNode = m_hsUnlockNode;
  record->MIDZhen = ZhenIDGetter->GetV();
  record->MIDShape = ZhenShapeIDGetter->GetV();
  record->MIDScheme = ZhenSchemeIDGetter->GetV();
  record->ZhenStabilityAddp = ZhenStabilityAddp;
  data->Zhens = record;
}

template <class T>
static void take(T& to, const T& saved) {
  // A collection missing from the save becomes an empty one, so the rest of the code can add and
  // search without testing for null.
  to = saved ? saved : T::make();
}

void ZhenMgr::takePlans(const SaveLoad::SL_ZHEN& saved) {
  take(m_mapZhenScheme, saved.m_mapZhenScheme);
  take(m_mapZhenShape, saved.m_mapZhenShape);
  take(m_hsUnlockNode, saved.m_hsUnlockNode);
  ZhenShapeIDGetter->SetV(saved.MIDShape);
  ZhenSchemeIDGetter->SetV(saved.MIDScheme);
}

void ZhenMgr::Load(SL_GAME* data) {
  IManagerModule_LoopInterval::Load(data);
  Ref<SaveLoad::SL_ZHEN> saved = data->Zhens ? data->Zhens : make<SaveLoad::SL_ZHEN>();
  takePlans(*saved);
  ZhenStabilityAddp = saved->ZhenStabilityAddp;
  ZhenIDGetter->SetV(saved->MIDZhen);
  // In Fight mode no saved formation is taken over, though the counter for their ids is.
  take(m_mapZhen, GameWatch::Instance()->Mode == g_emGameMode::Fight ? nullptr : saved->m_mapZhen);
}

void ZhenMgr::AfterLoad2(SL_GAME* data) {
  IManagerModule_LoopInterval::AfterLoad2(data);
  // Shapes come before formations, whose effects are reckoned from the nodes and links of a shape.
  for (auto& [id, shape] : m_mapZhenShape) {
    FixShape(shape);
    ParseShape(shape);
  }
  nameSystemShapes();
  for (auto& [id, scheme] : m_mapZhenScheme) {
    scheme->ID = id;
    if (scheme->name == TFMgr::Get(ZhenScheme::Unnamed)) scheme->name = ZhenScheme::Unnamed;  // as older saves have it
  }
  for (auto& [id, formation] : m_mapZhen) {
    formation->LoadJsonIgnoreData();
    FixAfterLoadZhenNpcViewOffset(formation);
    for (auto& npc : formation->npcInZhen)  // a load has put everybody on the field
      if (npc != formation->coreNpc && !IsZhenNodeReveal(formation, npc)) npc->PickUpFightBody();
    giveAgain(formation);
  }
  MakeCoreNpc2SchemeMap();
}

void ZhenMgr::FixAfterLoadZhenNpcViewOffset(Zhen* z) {
  for (int i = 0; i < z->aryZhenNpcId.Count(); ++i) {
    int id = z->aryZhenNpcId[i];
    // A broken member keeps its place in aryZhenNpcId, because i also leads to the node; it is
    // skipped here, not removed.
    if (z->IsNodeNpcBroken(id)) continue;
    if (Npc* npc = Npc::byId(id)) npc->SetModelOffset(offsetOf(z->nodeOf(i)));
  }
}

}  // namespace Tolvaran

#include "practice/formations/zhen_defs.inc"
#include "practice/formations/zhen_mgr.inc"
