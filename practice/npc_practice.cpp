/*
 * Ties a practice record to its NPC, brings records from older saves or changed gongs back to a
 * valid place, and derives stage, neck, potential and master from the few values that are saved.
 * StageIndex, NeckIndex and TouchNeck together say where he stands, and the stage and neck getters
 * read them anew on each call. AfterLoad walks the key lists that OnLoadSaveData fills and uses
 * the owner that Init sets, so it has to come after both. The gong should be changed through
 * set_Gong, because sums cached here belong to one gong.
 */
#include "practice/npc_practice.h"

#include "core/json/json.h"
#include "core/log/log.h"
#include "core/text/name_hash.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/stand_ins.h"
#include "game/define/game_define.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/game_watch.h"
#include "game/kinds_of_game.h"
#include "game/runtime_var.h"
#include "game/world.h"
#include "map/running.h"
#include "npc/enums/npc_rank.h"
#include "npc/mind/npc_needs.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/npc_trait_defs.h"
#include "practice/body_practice.h"
#include "practice/enums/gong_stage_level.h"
#include "practice/esoterica_mgr.h"
#include "practice/gods/god_practice.h"
#include "practice/practice_mgr.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

// A gong is written as its bare name and looked up again on reading, so a changed definition also
// reaches NPCs from earlier saves.
static const JsonConverter<GongDef> byName([](JsonWriter& out, const GongDef* gong) { out.text(gong->Name); },
                                           [](JsonReader& in) {
                                             const Str name = in.text();
                                             GongDef* gong = PracticeMgr::Instance->GetGongDef(name);
                                             return StandIn::keepingName(name, gong);
                                           });

using Element = g_emElementKind;
using Skill = g_emNpcSkillType;

const List<Skill> NpcPractice::UpdateSill{Skill::Fabao,    Skill::FightSkill, Skill::Barrier,
                                          Skill::Medicine, Skill::Manual,     Skill::Zhen};

static Element anyElement() { return Element(World::RandomRange(1, 6)); }
// Stages can grow but not shrink: a StageValueAddP of 0.5 gives 1.5, while -0.3 would give 0.7 and
// is held at 1.
static float stageScale() { return std::max(1.f, 1 + RuntimeVar::get_Var()->StageValueAddP); }
// In the default rounding mode a half goes to the even neighbour: at scale 1.5, 3 points become 4
// (from 4.5) and 5 become 8 (from 7.5).
static int scaled(int points) { return int(std::nearbyint(float(points) * stageScale())); }

NpcPractice::NpcPractice() = default;

// With resetmaster the bonds to master and apprentices, which are kept as NPC numbers, move from
// the former body's number to the new one.
void NpcPractice::Init(Npc* n, bool resetmaster) {
  // Read before me is replaced, since the master's list still holds the former number. It is 0 if
  // the record had no owner.
  const int body = me ? me->ID : 0;
  me = n;
  if (_LearnedTree.isNull()) _LearnedTree = List<Str>::make();
  if (LearnedTreeV.isNull()) LearnedTreeV = Dict<Str, int>::make();
  bool loading = isLoading();
  if (GodPracticeData) GodPracticeData->me = n;
  if (BodyPracticeData) BodyPracticeData->me = n;
  float version = GameWatch::Instance()->LoadVersion;
  if (loading && version < 0.96f) {
    // Taken out of the key list as well as the dictionary, as nothing in Init rebuilds the list.
    _LearnedTree.Remove("Gong1_b2_1");
    LearnedTreeV.Remove("Gong1_b2_1");
  }
  if (ObsessionMinds.isNull()) ObsessionMinds = Dict<int, List<float>>::make();
  if (loading) findPlace();
  if (resetmaster) {
    for (int id : ApprenticeList) {
      auto apprentice = Npc::byId(id);
      if (!apprentice) continue;
      apprentice->get_Practice()->MasterID = me->ID;
      // Otherwise get_Master would go on returning the cached former body for as long as that
      // counts as valid.
      apprentice->get_Practice()->_Master = nullptr;
    }
    Npc* master = Npc::byId(MasterID);
    // Remove tells whether the former number was listed; a master who didn't have him doesn't
    // receive him anew.
    if (master && master->get_Practice()->ApprenticeList.Remove(body)) master->get_Practice()->ReceiveApprentice(me);
  }
  if (!EventMgr::Instance) return;
  EventMgr::Instance->RegisterEvent(g_emEvent::DayChange, method(this, &NpcPractice::OnDayChange));
}

// Stage and neck are settled first, because the size, the share and the neck's location all depend
// on them.
void NpcPractice::findPlace() {
  findStage();
  passLostNeck();
  // The size is remembered so that meetChangedStage can tell whether the stage has changed since.
  const int all = foundSize_ = get_CurStageValue();
  if (all == 0) return;
  // The share of a stage that is done stays the same when the stages have changed.
  if (GameWatch::Instance()->LoadVersion <= 0.9419f) {
    StageValueP = StageValue / float(all);
  } else if (StageValue / float(all) != StageValueP) {  // the stage has another size than it had
    // The share wins over the points: 500 of 1000 is 0.5, so in a stage that now takes 2000 he has
    // 1000.
    StageValue = StageValueP * float(all);
  }
  // At a neck he stands exactly on it, whatever the share gave: a Location of 0.6 in a stage of
  // 2000 makes 1200.
  if (GongStageNeck* neck = get_CurNeck()) StageValue = neck->Location * float(all);
}

void NpcPractice::meetChangedStage() {
  // Taking the size out makes this a single check for each placing. 0 means that findPlace hasn't
  // run or found no stage, and then nothing is moved.
  const int found = std::exchange(foundSize_, 0);
  if (found > 0 && found != get_CurStageValue()) findPlace();
}

void NpcPractice::OnLoadSaveData(SL_Thing*) {
  // Old saves have plain lists of names. A list that isn't empty replaces the dictionary, each
  // name getting version 0, and is then set to null so that the dictionary alone carries the
  // record on.
  auto convert = [](List<Str>& old, Dict<Str, int>& known) {
    if (!old.empty()) {
      known = Dict<Str, int>::make();
      for (auto& name : old) known[name] = 0;
    }
    old = nullptr;
  };
  convert(EsotericaList, EsotericaV);
  convert(LearnedTree, LearnedTreeV);
  RefreshLearnCache();
}

// The dictionaries are what is saved; these lists are caches of their keys and have to follow
// them.
void NpcPractice::RefreshLearnCache() {
  _LearnedTree = LearnedTreeV.Keys();
  _EsotericaVKeys = EsotericaV.Keys();
}

void NpcPractice::AfterLoad() {
  // -1 means not begun. A lower index would slip through get_NextStage, which checks the upper end
  // only: -5 would read Stages[-4]. Too high an index may stay, as get_CurStage caps it.
  for (int* reached : {&StageIndex, &NeckIndex})
    *reached = std::max(*reached, -1);  // a script can have written anything
  float version = GameWatch::Instance()->LoadVersion;
  if (BodyPracticeData) BodyPracticeData->AfterLoad();
  // The two sums are rebuilt from all known arts, those learnt directly and those that tree nodes
  // carry. The split matters because GetMaxOtherDaohang takes a quarter of XuanDaoHang: 400 there
  // gives 100.
  if (version <= 0 || version >= 0.99f) return;
  // Older games didn't tell arts of its own way from others.
  OtherDaoHang = XuanDaoHang = 0;
  auto add = [&](const Str& id) {
    if (id.empty()) return KLog::Err("{0} knows a secret art without a name", me->GetName());
    EsotericaData* art = EsotericaMgr::Instance->GetSysEsoterica(id, true);
    (art->IsSys ? XuanDaoHang : OtherDaoHang) += art->GetRealDifficulty(gongElement());
  };
  for (auto& id : _EsotericaVKeys) add(id);
  for (auto& name : _LearnedTree) {
    NpcSkillTreeDef* node = PracticeMgr::Instance->SkillTree->GetDef(name);
    if (node && !node->Esoterica.empty()) {
      add(node->Esoterica);
    } else {
      KLog::Err("Missing Tree:{0}", name);
    }
  }
}

// Takes back the registration made in Init, which is bound to this object and mustn't outlive it.
void NpcPractice::OnDestroy() {
  if (BodyPracticeData) BodyPracticeData->OnDestroy();
  if (EventMgr::Instance)
    EventMgr::Instance->RemoveEvent(g_emEvent::DayChange, method(this, &NpcPractice::OnDayChange));
}

void NpcPractice::TEST_ResetTree(const Str& gong) {
  set_Gong(PracticeMgr::Instance->GetGongDef(gong));
  TreeExp = 9999999;
  DaoHang = 0;
  _LearnedTree.Clear();
}

void NpcPractice::set_Gong(GongDef* gong) {
  _Gong = gong;
  // The sums of stage points belong to the former gong; get_PrevTotalStageValue builds them again
  // when asked.
  before_ = nullptr;
}

// --- Stages and necks ---

GongStage* NpcPractice::get_CurStage() const {
  if (!_Gong || _Gong->Stages.empty() || StageIndex < 0) return nullptr;  // a made-up one is empty while the game loads
  // An index beyond the end counts as the last stage: 12 in a gong of 10 stages gives Stages[9].
  return _Gong->Stages[std::min(StageIndex, _Gong->Stages.Count() - 1)];
}

// None beyond the last: who had reached such a stage when saves didn't name it yet is known by his index alone.
Str NpcPractice::get_StageName() const {
  GongStage* stage = get_CurStage();
  return stage && StageIndex < _Gong->Stages.Count() ? stage->Name : Str();
}

// Mods and updates put stages in and take some out. He stays in his own, which its name tells, or begins the next one
// that there is; if there is none, he has reached the last.
void NpcPractice::findStage() {
  // Tested before the name is taken, so that it is still there for a later call if the gong has no
  // stages yet.
  if (savedName_.empty() || !get_CurStage()) return;
  const Str name = std::exchange(savedName_, {});
  auto& stages = _Gong->Stages;
  auto go = [&](int index, float share, int neck, bool waits) {
    StageIndex = index;
    StageValueP = share;
    NeckIndex = neck;
    TouchNeck = waits;
  };
  auto first = [&](auto test) { return stages.IndexOf(stages.Find(test)); };
  auto placeOf = [&](const Str& own) { return first([&](auto& stage) { return stage->Name == own; }); };
  // Comes before the saved name, which belongs to the substitute stage and would keep him there
  // although his own has returned.
  if (const int again = LostStage ? placeOf(LostStage->Name) : -1; again >= 0) {
    go(again, LostStage->StageValueP, LostStage->NeckIndex, LostStage->TouchNeck);
    LostStage = nullptr;
    return;
  }
  if (get_StageName() == name) return;
  // Only the index moves, share and neck stay: if a stage was put in before his, 3 becomes 4.
  if (const int own = placeOf(name); own >= 0) {
    StageIndex = own;
    return;
  }
  // If the substitute vanishes too, the first loss is kept. The values are noted before go() below
  // can reset them.
  if (!LostStage) {
    LostStage = make<LostGongStage>();
    LostStage->Name = name;
    LostStage->StageValueP = StageValueP;
    LostStage->NeckIndex = NeckIndex;
    LostStage->TouchNeck = TouchNeck;
  }
  const int next = first([&](auto& stage) { return stage->Level >= savedLevel_; });
  // With a saved level of 5 and stages of levels 4 and 6, he begins the one of level 6 at nothing.
  // If there is another stage of level 5, or none as high, he keeps his share and neck there or in
  // the last stage.
  if (next >= 0 && stages[next]->Level > savedLevel_) return go(next, 0, -1, false);
  StageIndex = next >= 0 ? next : stages.Count() - 1;
}

// He waits at a neck that the gong has no more: it doesn't hold him. If it returns before he goes on, it lies ahead.
void NpcPractice::passLostNeck() {
  GongStage* stage = get_CurStage();
  if (!stage || !TouchNeck || NeckIndex < stage->Necks.Count()) return;
  // While the gong itself is absent its necks can't be judged, so he goes on waiting.
  if (isGongLost()) return;
  TouchNeck = false;
  // With index 2 and two necks left he gets 1, and get_NextNeck looks for index 2 again.
  --NeckIndex;
}

bool NpcPractice::isGongLost() const {
  // The lookup has to return some definition even for an unknown name; another name on it shows
  // that this gong isn't there.
  return _Gong && PracticeMgr::Instance->GetGongDef(_Gong->Name)->Name != _Gong->Name;
}

int NpcPractice::get_CurStageValue() const {
  GongStage* stage = get_CurStage();
  return stage ? scaled(stage->Value) : 0;
}

// Stages of 100, 200 and 300 points give sums of 0, 100 and 300. They are cached unscaled and
// scaled on return, so a changed scale takes effect at once.
int NpcPractice::get_PrevTotalStageValue() {
  if (!_Gong || !_Gong->Stages || StageIndex < 0) return 0;
  if (!before_) {
    before_ = List<int>::make();
    int sum = 0;
    for (auto& stage : _Gong->Stages) {
      before_.Add(sum);
      sum += stage->Value;
    }
  }
  return before_.empty() ? 0 : scaled(before_[std::min(StageIndex, before_.Count() - 1)]);
}

int NpcPractice::get_LogicStage() {
  GongStage* stage = get_CurStage();
  return stage ? stage->Level : 0;
}

g_emGongStageLevel NpcPractice::get_GongStateLevel() {
  using Level = g_emGongStageLevel;
  int stage = get_LogicStage();
  if (!_Gong || StageIndex < 0) return Level::None;
  if (GodCount >= 1) return Level::God2;
  // Levels up to 3 are Qi, 4 to 6 Dan1, 7 to 9 Dan2, and from 10 on God.
  return stage > 9 ? Level::God : stage > 6 ? Level::Dan2 : stage > 3 ? Level::Dan1 : Level::Qi;
}

GongStage* NpcPractice::get_NextStage() const {
  return _Gong && StageIndex + 1 < _Gong->Stages.Count() ? _Gong->Stages[StageIndex + 1].get() : nullptr;
}

// NeckIndex is the neck last touched. It holds him only while TouchNeck is set; after that it
// counts as passed and get_NextNeck gives the one behind it.
GongStageNeck* NpcPractice::get_CurNeck() {
  if (NeckIndex < 0 || !TouchNeck) return nullptr;
  GongStage* stage = get_CurStage();
  return stage && NeckIndex < stage->Necks.Count() ? stage->Necks[NeckIndex].get() : nullptr;
}

GongStageNeck* NpcPractice::get_NextNeck() {
  GongStage* stage = get_CurStage();
  return stage && NeckIndex + 1 < stage->Necks.Count() ? stage->Necks[NeckIndex + 1].get() : nullptr;
}

// --- Other values that follow from the record ---

bool NpcPractice::get_IsZhuJi() const { return ZhuJiValue >= GameDefine::GetScaledZhuJiCost(); }

// A set m_Potential replaces the whole sum, the property's addition included.
float NpcPractice::get_Potential() {
  return m_Potential > 0 ? m_Potential : get_PotentialBase() + me->GetProperty(u"PotentialOfBasepracticeAddValue"_hash);
}

float NpcPractice::get_PotentialBase() {
  if (m_PotentialBase > 0) return m_PotentialBase;
  NpcPropertyMgr* his = me->PropertyMgr;
  FiveBaseTol =
      his->get_Perception() + his->get_Physique() + his->get_Charisma() + his->get_Intelligence() + his->get_Luck();
  // At age 20 with five values adding up to 25 this is 3 + 2.5 = 5.5. Ages below 1 count as 1,
  // which also avoids dividing by 0.
  return 60 / std::max(me->get_Age(), 1.f) + FiveBaseTol / 10;
}

// Asking can end the bond: a master who is not found or may no longer teach is dropped on both
// sides, except on special maps and during loading.
Npc* NpcPractice::get_Master() {
  if (MasterID == 0) return nullptr;
  if (!_Master || !_Master->IsValid) _Master = Npc::byId(MasterID);
  const bool teaches = _Master && _Master->IsValid &&
                       (_Master->Rank == g_emNpcRank::Disciple ||
                        _Master->HasSpecialFlag(g_emNpcSpecailFlag::WorkBroken));  // a worker for a while
  if (teaches) return _Master;
  if (!onSpecialMap() && !isLoading()) dropMaster();  // from there, a master who stayed at home isn't found either
  return nullptr;
}

void NpcPractice::dropMaster() {
  // Needs MasterID, so it comes before that is cleared.
  if (Npc* master = Npc::byId(MasterID)) master->get_Practice()->ApprenticeList.Remove(me->ID);
  MasterID = 0;
  _Master = nullptr;
}

int NpcPractice::get_UseGodSoul() const { return GodSoulCount - me->GodSoulCost; }
float NpcPractice::get_GodFaith() const { return GodPracticeData ? GodPracticeData->Faith : 0.f; }

// Drawn when first asked for and then saved, so the answer stays the same until it is set anew.
Element NpcPractice::get_AgeJieElement() {
  if (ageJieElement == Element::None) ageJieElement = anyElement();
  return ageJieElement;
}
Element NpcPractice::get_DaoHangJieElement() {
  if (daoHangJieElement == Element::None) daoHangJieElement = anyElement();
  return daoHangJieElement;
}

List<Str> NpcPractice::get_GetFabaoFormulas() {
  if (FabaoFormulas.isNull()) FabaoFormulas = List<Str>::make();
  return FabaoFormulas;
}

bool NpcPractice::IsWaitReceive() const { return me->HasSpecialFlag(g_emNpcSpecailFlag::WaitReceive); }

bool NpcPractice::realPlayers() const { return me->get_IsRealPlayerThing(); }
Element NpcPractice::gongElement() const { return _Gong ? _Gong->ElementKind : Element::None; }
int NpcPractice::needLevel(g_emNeedType type) const { return me->Needs ? me->Needs->GetNeedLevel(type) : 0; }
void NpcPractice::tellChange(bool param) {
  me->raise(g_emEvent::NpcPracticeChange, param ? List<Value>{Value(true)} : List<Value>{});
}

}  // namespace Tolvaran

#include "practice/npc_practice.inc"
