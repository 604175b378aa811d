// What an NPC learns with the insight it gathers: secret arts, and the nodes of its gong's tree that teach them.
#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "defs/enums/equip_type.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/npc_base_property_type.h"
#include "game/define/game_define.h"
#include "game/enums/burying_point_type.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/game_watch.h"
#include "game/world.h"
#include "map/enums/map_property.h"
#include "npc/enums/need_type.h"
#include "npc/mind/npc_needs.h"
#include "npc/npc.h"
#include "npc/npc_base_property.h"
#include "npc/npc_equip_data.h"
#include "npc/npc_property_mgr.h"
#include "npc/npc_skill_tree.h"
#include "npc/population/npc_trait_defs.h"
#include "practice/cang_jing_ge_mgr.h"
#include "practice/enums/gong_stage_level.h"
#include "practice/esoterica_mgr.h"
#include "practice/npc_practice.h"
#include "practice/practice_mgr.h"
#include "story/enums/achievement_count_kind.h"
#include "story/events/event_defs.h"
#include "story/events/game_event_mgr.h"
#include "story/events/map_story_mgr.h"
#include "story/messages/message_mgr.h"
#include "story/progress/achievement_mgr.h"
#include "story/progress/lesson_ids.h"
#include "things/item_thing.h"
#include "things/player_news.h"
#include "things/thing_mgr.h"
#include "things/things_bag.h"
#include "work/enums/practice_behaviour_kind.h"

namespace Tolvaran {

namespace {

constexpr int TOLD_HIDDEN = 2;  // comes to one alone, and can't be taught

// Null for a name the skill tree doesn't have; whoever walks learned nodes has to test for that.
NpcSkillTreeDef* node(const Str& name) { return PracticeMgr::Instance->SkillTree->GetDef(name); }
// Somebody without a gong gets an empty list, so loops over the tree simply do nothing.
List<Str> treeOf(GongDef* gong) {
  return gong ? PracticeMgr::Instance->SkillTree->GetGongTree(gong->Name) : List<Str>();
}
EsotericaData* art(const Str& id) { return EsotericaMgr::Instance->GetSysEsoterica(id, true); }
EsotericaDef* templateOf(EsotericaData* art) { return EsotericaMgr::Instance->GetEsotericaTemplate(art->TID); }

// The local Ref holds the book while equipment, bag and ThingMgr let go of it in turn; without it
// the pointer could die between two of these steps.
void useUp(Npc* npc, ItemThing* book) {
  Ref<ItemThing> kept = book;
  npc->Equip->UnEquipItem(book);
  npc->Bag->RemoveItem(book);
  ThingMgr::Instance->RemoveThing(book);
}

// Counts for the player's statistics only, so callers test for a player first.
void countArt() {
  AchievementMgr::count(g_emAchievementCountKind::Esoterica_Count);
  GameWatch::Instance()->BuryingPoint(BuryingPointType::Esoterica, 1);
}

}  // namespace

// --- What it knows ---

bool NpcPractice::CheckIsLearnedEsoteric(const Str& name) {
  // An art is known in two ways: by its own entry, or through an entered tree node that teaches
  // it. Both count, since LearnTreeNode enters nodes without calling AddEsotericaList.
  if (IsLearnedEsoterica(name)) return true;
  for (auto& learnt : _LearnedTree)
    if (NpcSkillTreeDef* def = node(learnt); def && def->Esoterica == name) return true;
  return false;
}

// Arts with different ids can share a display name, and knowing one of them blocks the others.
// Only arts with their own entry are compared, not those known through nodes alone.
bool NpcPractice::CheckIsLearnEsotericaDisplayName(const Str& name) {
  Str shown = EsotericaMgr::Instance->GetEsotericaDisplayName(name);
  if (shown.isNull()) return false;
  for (auto& learnt : _EsotericaVKeys)
    if (EsotericaMgr::Instance->GetEsotericaDisplayName(learnt) == shown) return true;
  return false;
}

// Must fail for anything already known by id, by node or by shown name; LearnEsotericaEx relies on
// it to charge nobody twice.
bool NpcPractice::CanBeTeach(const Str& name) {
  return !CheckIsLearnedEsoteric(name) && !CheckIsLearnEsotericaDisplayName(name);
}

// Takes the first entered node that teaches the art; -1 means that no such node is entered.
int NpcPractice::GetLearnedTreeNodeVersion(const Str& eid) {
  for (auto& learnt : _LearnedTree)
    if (NpcSkillTreeDef* def = node(learnt); def && def->Esoterica == eid) return LearnedTreeV.get(learnt, -1);
  return -1;
}

// The art's own entry goes before the node's. Somebody who knows neither still gets 1, so the
// result can't tell whether the art is known.
int NpcPractice::GetEsoLearnedVersion(const Str& eid) {
  int version = GetLearnedEsotericalVersion(eid);
  if (version < 0) version = GetLearnedTreeNodeVersion(eid);
  return version < 0 ? 1 : version;
}

Str NpcPractice::GetRandomLearnedEsoterica() {
  return _EsotericaVKeys.empty() ? Str() : _EsotericaVKeys[World::RandomRange(0, _EsotericaVKeys.Count())];
}

// With both kinds known, six times in ten the pick comes from the art list, otherwise from a node.
// An empty art list goes straight to the nodes without a roll. The result can be empty even for
// somebody who knows much: the node may have level None or no art, or the art may be hidden.
Str NpcPractice::RandomLearnedEsoteric() {
  Str id;
  if (!_EsotericaVKeys.empty() && World::RandomRate(0.6f)) {
    id = GetRandomLearnedEsoterica();
  } else if (!_LearnedTree.empty()) {
    NpcSkillTreeDef* def = node(_LearnedTree[World::RandomRange(0, _LearnedTree.Count())]);
    if (def && def->Level != g_emGongStageLevel::None) id = def->Esoterica;
  }
  EsotericaData* known = id.empty() ? nullptr : EsotericaMgr::Instance->GetEsoterica(id);
  EsotericaDef* def = known ? EsotericaMgr::Instance->GetEsotericaDef(known->TID) : nullptr;
  return def && def->Hide >= 1 ? Str() : id;
}

// List and dictionary have to lose the id together. Entered nodes stay, so CheckIsLearnedEsoteric
// can still say yes afterwards.
bool NpcPractice::UnLearnedEsoterical(const Str& id) {
  _EsotericaVKeys.Remove(id);
  return !EsotericaV.isNull() && EsotericaV.Remove(id);
}

bool NpcPractice::UnlearnedTreeNode(const Str& eid) {
  for (auto& learnt : _LearnedTree) {
    NpcSkillTreeDef* def = node(learnt);
    if (!def || def->Esoterica != eid) continue;
    // The name is copied because `learnt` refers into the list that is about to shrink. For the
    // same reason the method returns right after removing and doesn't go on with the loop.
    Str name = learnt;
    _LearnedTree.Remove(name);
    return LearnedTreeV.Remove(name);
  }
  return false;
}

// --- Insight ---

float NpcPractice::GetTreeExpNeed(int dif, int yinyang) {
  // The price grows with the square of dao. With dao 10 and difficulty 3 it is (2 * 100 + 400) * 3
  // = 1800; a library buff of 0.1 makes that 1620.
  int dao = GetDaoHang();
  // Past logic stage 9, a gong with YinYang counts only the side the art belongs to: 1 is yang, -1
  // is yin. An art of neither side goes by the weaker of the two, which makes it cheaper.
  if (_Gong && _Gong->YinYang > 0 && get_LogicStage() > 9) {
    int yang = GetYangDaoHang(), yin = GetYinDaoHang();
    dao = yinyang == 1 ? yang : yinyang == -1 ? yin : std::min(yang, yin);
  }
  EventDriverDef* driver = GameEventMgr::Instance ? GameEventMgr::Instance->GetCurDriver() : nullptr;
  float addition = driver ? driver->TreeExpAddtion : 0;
  float library = CangJingGeMgr::Instance ? CangJingGeMgr::Instance->GetCangJingGeLearnBuff() : 0;
  return (1 - library) * float(2 * dao * dao + 400) * float(dif) * (1 + addition);
}

// Nodes that teach no art are free.
float NpcPractice::GetTreeExpNeed(NpcSkillTreeDef* def) {
  return def->Esoterica.empty() ? 0 : priceOf(art(def->Esoterica));
}

// Difficulty depends on the learner's own gong element, so the same art has different prices for
// different people.
float NpcPractice::priceOf(EsotericaData* art) {
  return GetTreeExpNeed(art->GetRealDifficulty(gongElement()), art->GetYinyang());
}

// The weather adds to the person's own property before mood multiplies both: v 10, mood factor
// 1.5, property 1 and weather 0.2 give 10 * 1.5 * 1.2 = 18.
float NpcPractice::insightFrom(float v) const {
  return v * GameDefine::MindState2TreeExp.get(needLevel(g_emNeedType::MindState)) *
         (me->GetProperty("IntelligenceSkillEXPConstant") +
          World::SafeGetWeatherProperty(g_emMapProperty::IntelligenceSkillEXPConstant));
}

// Only gains are scaled by mood and weather, and `immediate` skips even that; costs arrive
// negative and are taken as they are. Rented people and those whose gong isn't of kind Dao neither
// gain nor pay, and get 0 back.
float NpcPractice::AddTreeExp(float v, bool immediate) {
  if (me->get_IsRent() || me->get_GongKind() != g_emGongKind::Dao) return 0;
  if (v > 0 && !immediate) v = insightFrom(v);
  // The change is handed over as a closure, so it holds a Ref to this practice and its own copy of
  // v. Insight stops at 0: with 100 left, a cost of 150 leaves 0, yet the method returns -150.
  MapStoryMgr::TryRecordWait([self = Ref(this), v] {
    if (v > 0) self->TreeExp_TotalAdd += v;
    self->TreeExp = std::max(0.f, self->TreeExp + v);
    if (self->TreeExp > 1999 && self->realPlayers()) PlayerNews::learn(LessonId::Insight);
  });
  return v;
}

// --- May it learn this? ---

bool NpcPractice::tooForeign(EsotericaData* art) {
  // System arts are never foreign. For others the limit itself still passes: with a maximum of 100
  // and 95 gathered, difficulty 5 is fine and 6 is not.
  return !art->IsSys && art->GetRealDifficulty(gongElement()) + OtherDaoHang > GetMaxOtherDaohang();
}

// Quick yes or no; GetCheckCanLearnEsotericString gives the reasons in words and has to follow the
// same rules when these change. Without `needexp` only the insight is ignored, while stage,
// exclusions and prerequisites still hold.
bool NpcPractice::CheckCanLearnEsoteric(const Str& name, Npc* master, bool needexp) {
  if (!CanBeTeach(name) || !me->get_CanDoDiscipleWork()) return false;
  EsotericaData* it = art(name);
  EsotericaDef* def = templateOf(it);
  if (def->isLost() || (master && def->Hide == TOLD_HIDDEN) || tooForeign(it)) return false;
  // One's own master halves the insight needed; anybody else, or nobody, leaves three quarters. An
  // art priced 1800 asks for 900 or 1350.
  float share = master && MasterID == master->ID ? 0.5f : 0.75f;
  if ((needexp && TreeExp < share * priceOf(it)) || get_GongStateLevel() < it->GLevel) return false;
  for (auto& other : def->Mutex)
    if (CheckIsLearnedEsoteric(other)) return false;
  for (auto& other : def->PreNeed)
    if (!CheckIsLearnedEsoteric(other)) return false;
  return true;
}

// Collects a line for each obstacle, and a null string means there is none. A broken, unteachable
// or too foreign art ends the list early, because the remaining reasons wouldn't matter.
Str NpcPractice::GetCheckCanLearnEsotericString(const Str& name, Npc* master, bool itemcheck) {
  if (me->get_GongKind() != g_emGongKind::Dao) return TFMgr::Get("无法习得秘籍\n");
  std::string text;
  auto line = [&](const char* format, auto... args) { text += formatText(TFMgr::Get(format), args...); };
  if (!CanBeTeach(name)) line("已领悟\n");
  EsotericaData* it = art(name);
  EsotericaDef* def = templateOf(it);
  if (!def || def->isLost()) {
    line("秘籍异常\n");
    return text;
  }
  if (master && def->Hide == TOLD_HIDDEN) {
    line("自行领悟，不可传授。\n");
    return text;
  }
  if (tooForeign(it)) {
    line("此人现在对玄门奥义的积累不足，学习旁门心得对此人已经没有什么启发。\n");
    return text;
  }
  // With `itemcheck` the full price is asked, as LearnEsoterica charges it for a book, unless
  // one's own master teaches.
  float share = master && MasterID == master->ID ? 0.5f : itemcheck ? 1 : 0.75f;
  if (float price = share * priceOf(it); TreeExp < price) line("参悟不足({0:F0}/{1:F0})\n", TreeExp, price);
  if (auto level = get_GongStateLevel(); level < it->GLevel)
    line("境界不够({0}/{1})\n", GameDefine::GetGongStageLevelTxt(level), GameDefine::GetGongStageLevelTxt(it->GLevel));
  auto shown = [](const Str& id) { return templateOf(art(id))->DisplayName; };
  for (auto& other : def->Mutex)
    if (CheckIsLearnedEsoteric(other)) line("不能共存：{0}\n", shown(other));
  // Checks for an item leave prerequisites out of the text.
  if (!itemcheck)
    for (auto& other : def->PreNeed)
      if (!CheckIsLearnedEsoteric(other)) line("前置条件：{0}\n", shown(other));
  return text.empty() ? Str() : Str(text);
}

// --- Learning ---

void NpcPractice::AddEsotericaList(const Str& id) {
  if (EsotericaV.isNull()) EsotericaV = Dict<Str, int>::make();
  if (_EsotericaVKeys.isNull()) _EsotericaVKeys = List<Str>::make();
  // Leaving here for known arts keeps the count and the key list free of duplicates. Hidden arts
  // are entered below but not counted.
  if (IsLearnedEsoterica(id)) return;
  if (templateOf(art(id))->Hide < 1) ++EsotercaCount;
  EsotericaV[id] = 1;
  _EsotericaVKeys.Add(id);
}

void NpcPractice::LearnEsotericaEx(const Str& id, float expp, int msg, bool dontAddDaoHang) {
  if (!CanBeTeach(id)) return;
  // What a treasure lends is taken back only from those who don't know the art yet: before its nodes are entered.
  if (me->Equip) me->Equip->CheckHelianActive(nullptr, false, /*MustClose=*/false, id);
  // Nodes are entered with `justaddlist`, so they neither charge nor finish the art; both happen
  // once, below. The first call also enters the other nodes that teach it, and the loop then skips
  // them.
  for (auto& name : treeOf(_Gong))
    if (NpcSkillTreeDef* def = node(name); def && def->Esoterica == id && !IsLearnedTreeUnit(name))
      LearnTreeNode(def, expp, msg, true, /*justaddlist=*/true);
  EsotericaMgr::Instance->EsotericaFinish(me, id, msg, true);
  EsotericaData* it = art(id);
  // Payment comes before AddDaoHang, because the price depends on dao: difficulty 3 costs 1800 at
  // dao 10, but 2214 at dao 13.
  AddTreeExp(-(priceOf(it) * expp));
  if (!dontAddDaoHang)
    AddDaoHang(it->GetRealDifficulty(gongElement()), {.other = !it->IsSys, .yinyang = it->GetYinyang()});
  me->raise(g_emEvent::NpcPropertyChange);
  AddEsotericaList(id);
}

// `expp` is the share of the price to pay. `justaddlist` is for a caller that pays and finishes
// the art itself, as LearnEsotericaEx does.
void NpcPractice::LearnTreeNode(NpcSkillTreeDef* def, float expp, int msg, bool dontAddDaoHang, bool justaddlist) {
  if (IsLearnedTreeUnit(def->Name)) return;
  if (!justaddlist) AddTreeExp(-(GetTreeExpNeed(def) * expp));
  bool teaches = !def->Esoterica.empty();
  if (!dontAddDaoHang && teaches) {
    EsotericaData* it = art(def->Esoterica);
    AddDaoHang(it->GetRealDifficulty(gongElement()), {.other = !it->IsSys, .yinyang = it->GetYinyang()});
  }
  if (!justaddlist && teaches) EsotericaMgr::Instance->EsotericaFinish(me, def->Esoterica, msg, true);
  auto enter = [&](const Str& name) {
    if (IsLearnedTreeUnit(name)) return;
    LearnedTreeV[name] = 1;
    _LearnedTree.Add(name);
  };
  // The node itself is entered by name first: it may teach nothing, and then the loop below would
  // never reach it.
  enter(def->Name);
  if (teaches) {
    // An art can sit at several nodes of the gong's tree. Learning one enters them all, without
    // further cost.
    for (auto& name : treeOf(_Gong))
      if (NpcSkillTreeDef* other = node(name); other && other->Esoterica == def->Esoterica) enter(name);
  }
  me->raise(g_emEvent::NpcPropertyChange);
}

// Learning from a book costs the full price, and the book is used up whether or not
// LearnEsotericaEx finds anything new to teach.
void NpcPractice::LearnEsoterica(ItemThing* mjitem) {
  if (realPlayers()) countArt();
  LearnEsotericaEx(mjitem->EsotericaID, 1, true);
  useUp(me, mjitem);
}

// True means there is nothing left to study: the art is finished or no book is equipped. False
// means that progress isn't enough yet, or that `npc` stands below the art's stage.
bool NpcPractice::AddEsotericaExp(float exp, Npc* npc, g_emEsotericaType) {
  Ref<ItemThing> book = me->Equip->GetEquip(g_emEquipType::Esoterica);
  if (!book) return true;
  EsotericaData* it = art(book->EsotericaID);
  if (npc) {
    if (npc->get_Practice()->get_GongStateLevel() < it->GLevel) return false;
    // Intelligence 4 leaves exp as it is. With intelligence 6, 10 becomes 15, and a book bound to
    // `npc` raises that to 36. Without `npc` nothing is scaled.
    exp *= npc->PropertyMgr->BaseData->GetValue(g_emNpcBasePropertyType::Intelligence) * 0.25f;
    if (book->Bind2Npc == npc->ID) exp *= 2.4f;
  }
  // Progress is kept under the id of this practice's owner, even when `npc` supplies the stage and
  // the intelligence.
  if (it->NpcLearnIt(me->ID, exp) < float(it->Exp)) return false;
  if (npc && npc->get_IsRealPlayerThing()) countArt();
  EsotericaMgr::Instance->EsotericaFinish(me, it->Name);
  AddEsotericaList(it->Name);
  useUp(me, book);
  // The book is gone, so practising in Skill mode has nothing left to work on.
  if (PracticeMode == g_emPracticeBehaviourKind::Skill) ChangeMode(g_emPracticeBehaviourKind::None);
  return true;
}

}  // namespace Tolvaran
