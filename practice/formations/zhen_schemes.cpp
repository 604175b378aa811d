/*
 * Keeps the stored assignments of people to a plan's nodes, decides who may take a node and tells
 * which slot types link. Schemes live in m_mapZhenScheme under their own ID and point to a shape
 * by nShapeID, so an edit of a shape is carried over to them by AdjustZhenScheme. Functions that
 * change the map call MarkZhenSchemeChange. The index by core is rebuilt from the whole map and
 * reads Legal, so shapes must be parsed before it. The slot checks serve the parsing of shapes,
 * which asks them about two facing slots.
 */
#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "defs/enums/element_kind.h"
#include "lua/lua_mgr.h"
#include "npc/enums/npc_sex.h"
#include "npc/npc.h"
#include "npc/npc_equip_data.h"
#include "npc/npc_property_mgr.h"
#include "npc/npc_skill_data.h"
#include "practice/enums/gong_stage_level.h"
#include "practice/formations/zhen_mgr.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"

namespace Tolvaran {

Ref<ZhenScheme> ZhenMgr::CreateZhenScheme(int nShapeID) {
  auto scheme = make<ZhenScheme>();
  // Shapes draw their IDs from the same generator.
  scheme->ID = CreateZhenShapeID();
  scheme->nShapeID = nShapeID;
  scheme->name = ZhenScheme::Unnamed;
  m_mapZhenScheme[scheme->ID] = scheme;
  MarkZhenSchemeChange();
  return scheme;
}

void ZhenMgr::DestroyZhenScehme(int nSchemeID) {
  m_mapZhenScheme.Remove(nSchemeID);
  MarkZhenSchemeChange();
}

void ZhenMgr::DestoryZhenSchemeByShapeID(int nShapeID) {
  for (int id : m_mapZhenScheme.Keys())
    if (m_mapZhenScheme.at(id)->nShapeID == nShapeID) m_mapZhenScheme.Remove(id);
  MarkZhenSchemeChange();
}

// An oper is a place counted from 1: positive inserts an empty place there, negative removes the
// one there. They apply in turn, so later numbers refer to the list as already changed: {7,8,9}
// with {2,-4} becomes {7,0,8,9} and then {7,0,8}. Numbers outside the list are passed over.
void ZhenMgr::AdjustZhenScheme(int nShapeID, const List<int>& opers) {
  if (opers.empty()) return;
  for (auto& [id, scheme] : m_mapZhenScheme) {
    if (scheme->nShapeID != nShapeID || scheme->npcids.empty()) continue;
    List<int>& people = scheme->npcids;
    for (int change : opers) {
      if (change > 0 && change <= people.Count() + 1) people.Insert(change - 1, 0);
      if (change < 0 && -change <= people.Count()) people.RemoveAt(-change - 1);
    }
  }
  MarkZhenSchemeChange();
}

bool ZhenMgr::IsShapeUseByZhenScheme(int nShapeID) const {
  for (auto& [id, scheme] : m_mapZhenScheme)
    if (scheme->nShapeID == nShapeID) return true;
  return false;
}

void ZhenMgr::MakeCoreNpc2SchemeMap() {
  mapCoreNpcId2SchemeId.Clear();
  for (auto& [id, scheme] : m_mapZhenScheme) {
    // Place 0 belongs to the main node, so without a person there the scheme has no core to be
    // listed under.
    if (scheme->npcids.empty() || scheme->npcids[0] < 1) continue;
    ZhenShape* shape = GetZhenShape(scheme->nShapeID);
    if (!shape || !shape->Legal) continue;
    List<int>& schemes = mapCoreNpcId2SchemeId[scheme->npcids[0]];
    if (!schemes) schemes = List<int>::make();
    schemes.Add(id);
  }
}

// --- Who may stand on a node ---

bool ZhenMgr::CheckCondition(Npc* npc, const Conditions& lstCondition, bool run4test, bool enemy) {
  if (npc->get_InZhen() && !run4test) return false;
  if (!npc->get_CanZhen() || !npc->get_IsDisciple()) return false;
  // Enemies are decided here, before the node's conditions are looked at.
  if (npc->get_IsEnemyThing()) return enemy;
  if (lstCondition)
    for (auto& condition : lstCondition)
      if (!CheckCondition(npc, condition)) return false;
  return true;
}

bool ZhenMgr::CheckCondition4UI(Npc* npc, const Conditions& lstCondition) {
  if (!npc->get_CanSelect4Zhen()) return false;
  if (lstCondition)
    for (auto& condition : lstCondition)
      if (!CheckCondition(npc, condition)) return false;
  return true;
}

// An unset need (None, 0, empty or null) asks nothing; those that are set must all hold. Somebody
// without practice fails the needs for a stage or an esoterica and counts as 0 for DaoHang.
bool ZhenMgr::CheckCondition(Npc* npc, ZhenCommonCondition* c) {
  NpcPractice* practice = npc->get_Practice();
  GongDef* gong = practice ? practice->get_Gong() : nullptr;
  if (c->SexNeed != g_emNpcSex::None && npc->get_Sex() != c->SexNeed) return false;
  if (c->GongLevelNeed != g_emGongStageLevel::None && (!practice || practice->get_GongStateLevel() < c->GongLevelNeed))
    return false;
  if (c->MaxLingNeed > 0 && npc->get_MaxLing() < c->MaxLingNeed) return false;
  if (c->DaoHangNeed > 0 && float(practice ? practice->GetDaoHang() : 0) < c->DaoHangNeed) return false;
  if (!c->EquipmentNeed.empty() && !(npc->Equip && npc->Equip->HasEquip(c->EquipmentNeed))) return false;
  if (!c->EsotericaNeed.empty() && !(practice && practice->IsLearnedEsoterica(c->EsotericaNeed))) return false;
  if (c->SkillNeed && npc->PropertyMgr->SkillData->GetSkillLevel(c->SkillNeed->Type) < c->SkillNeed->Level)
    return false;
  if (c->GongNeed) {
    // A named gong settles it; the kind counts only where no name is given.
    if (!c->GongNeed->GongName.empty()) {
      if (!gong || gong->Name != c->GongNeed->GongName) return false;
    } else if (c->GongNeed->GongKind != g_emElementKind::None) {
      if (!gong || gong->ElementKind != c->GongNeed->GongKind) return false;
    }
  }
  if (!c->LuaNeed) return true;
  auto given = Dict<Str, Value>::make();
  given["Func"] = c->LuaNeed->Func;
  given["Param"] = c->LuaNeed->Param;
  try {
    return LuaMgr::Instance->NpcDoLuaWithResult(npc, "GameUlt.CheckZhenCondition(me, Func, Param)", given) ==
           Value(true);
  } catch (const std::exception& e) {  // a mod's fault leaves one place empty, not the whole formation
    KLog::Err("{0}: {1}", c->LuaNeed->Func, e.what());
    return false;
  }
}

// --- Which slots link ---

SlotMatchRuleDef* ZhenMgr::FindMatchRule(const Str& A, const Str& B, Out<int> k) {
  // Tries the exact pair, then A with a blank partner, then a blank with B, so a particular rule
  // beats a general one. k belongs to a rule only when one is returned; otherwise it holds the
  // last key tried.
  for (auto& [a, b] : {std::pair{A, B}, {A, Str()}, {Str(), B}}) {
    k = SlotMatchRuleDef::ABType2K(a, b);
    if (SlotMatchRuleDef* rule = s_mapSlotMatchR.get(k)) return rule;
  }
  return nullptr;
}

bool ZhenMgr::CheckSlotType(ZhenSlotDef* a, ZhenSlotDef* b, Out<MatchType> matchType, Out<int> specMatchId) {
  matchType = MatchType::Match;
  SlotMatchRuleDef* rule = FindMatchRule(a->SlotType, b->SlotType, specMatchId);
  // Without a rule only equal types link, as a plain Match. A rule links the pair whatever the
  // types: Type 0 stays Match, 1 becomes MathWithoutEffect, others Special.
  if (!rule) return a->SlotType == b->SlotType;
  if (rule->Type != 0) matchType = rule->Type == 1 ? MatchType::MathWithoutEffect : MatchType::Special;
  return true;
}
bool ZhenMgr::CheckSlotType(const Str& slotName1, const Str& slotName2, Out<MatchType> matchType,
                            Out<int> specMatchId) {
  ZhenSlotDef *a = GetSlotDef(slotName1), *b = GetSlotDef(slotName2);
  return a && b && CheckSlotType(a, b, matchType, specMatchId);
}
bool ZhenMgr::CheckSlotType(const Str& slotName1, const Str& slotName2) {
  MatchType how;
  int rule;
  return CheckSlotType(slotName1, slotName2, how, rule);
}

}  // namespace Tolvaran
