// What cultivation brings, day by day: foundation, points of the stage, ling power.
#include "core/log/assert.h"
#include "core/log/log.h"
#include "core/text/name_hash.h"
#include "defs/enums/building_state.h"
#include "defs/enums/element_kind.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/enums/thing_type.h"
#include "defs/terrain_def.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "game/difficulty_mgr.h"
#include "game/game_time.h"
#include "game/kinds_of_game.h"
#include "game/runtime_var.h"
#include "game/world.h"
#include "map/enums/map_property.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/terrain_data.h"
#include "map/things_data.h"
#include "map/weather_map_data.h"
#include "npc/enums/need_type.h"
#include "npc/mind/npc_needs.h"
#include "npc/npc.h"
#include "npc/npc_equip_data.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/npc_mgr.h"
#include "practice/body_practice.h"
#include "practice/enums/gong_bottle_neck_type.h"
#include "practice/enums/gong_stage_level.h"
#include "practice/enums/practice_resource_type.h"
#include "practice/esoterica_mgr.h"
#include "practice/gods/god_practice.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"
#include "save/miscellaneous_save_mgr.h"
#include "story/enums/achievement_count_kind.h"
#include "story/events/game_event_mgr.h"
#include "story/messages/message_ids.h"
#include "story/messages/message_mgr.h"
#include "story/progress/achievement_mgr.h"
#include "story/progress/lesson_ids.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "things/player_news.h"
#include "things/spirits/tong_ling_mgr.h"
#include "things/thing_mgr.h"
#include "work/enums/practice_behaviour_kind.h"

namespace Tolvaran {

using Element = g_emElementKind;
using Flag = g_emNpcSpecailFlag;
using Mode = g_emPracticeBehaviourKind;
using Neck = g_emGongBottleNeckType;
using Resource = g_emPracticeResourceType;

namespace {

// Indexed by the number of the element, so the order of the names must stay as it is; there is no
// entry for Chaos.
constexpr const char* GONG_MATCH[] = {"GongMatch_NoneAddV", "GongMatch_JinAddV", "GongMatch_MuAddV",
                                      "GongMatch_ShuiAddV", "GongMatch_HuoAddV", "GongMatch_TuAddV"};

// Adds what the NPC and the weather give to his match with an element. Chaos has to return first,
// since it would index past the end of the table above.
float gongMatch(Npc* npc, Element kind) {
  if (kind == Element::Chaos) return 0;
  // The weather properties for the five elements must lie side by side in their enum, starting
  // with Jin: kind 1 gives Jin itself, kind 3 the second one after it.
  auto weather = kind == Element::None ? g_emMapProperty::GongMatch_NoneAddV
                                       : g_emMapProperty(int(g_emMapProperty::GongMatch_JinAddV) + int(kind) - 1);
  return npc->GetPropertySecond(GONG_MATCH[int(kind)]) + World::SafeGetWeatherProperty(weather);
}

}  // namespace

// A dead NPC, a corpse or one under FLAG_PRACTICEDIE gets nothing from here on: no countdown, no
// god or body practice, no release of ling power.
void NpcPractice::Step(float dt) {
  if (me->get_IsDeath() || me->IsCorpse || me->HasSpecialFlag(Flag::FLAG_PRACTICEDIE)) return;
  CheckObsessionMind(dt);
  if (GodPracticeData) GodPracticeData->Step(dt);
  if (BodyPracticeData) BodyPracticeData->Step(dt);
  // On adventures the countdown goes on for immortals alone: others would come home into a tribulation unprepared.
  const bool waits = inAdventure() ? get_GongStateLevel() != g_emGongStageLevel::God2
                                   : GodCount > 0 && me->HasSpecialFlag(Flag::FLAG_PRACTIVING);
  // While he is held up, the moment he entered the neck moves forward along with the clock, so
  // this time doesn't count against him. Small steps are saved up until they reach a second and
  // then handed over whole: three steps of 0.4 move it by 1.2.
  if (!me->get_CanDoAction() || waits || me->HasSpecialFlag(Flag::FLAG_SUPPRESSGODCALL)) {
    addNeckTtemp += dt;
    if (addNeckTtemp >= 1) TimeEnterNeck += std::exchange(addNeckTtemp, 0.f);
  }
  countDown(dt);
  releaseLingPower(dt);
}

// --- Practising ---

float NpcPractice::elementPowerAt(int key) {
  // A gong without an element asks nothing of the map, and gainFrom doesn't read the power in that
  // case.
  return _Gong->ElementKind == Element::None ? 0 : me->get_map()->GetElementPower(key, _Gong->ElementKind);
}

// Forecasts the gain with the formula that DoPractice uses, without adding anything. With a place,
// ling and element power are read at its cell, otherwise where he stands. The check for a gong
// must come first, because the helpers read _Gong unchecked.
float NpcPractice::gainEachSecond(BuildingThing* place) {
  if (!_Gong) return 0;
  const int key = place ? place->Key : me->Key;
  return gainFrom(place ? place : me->InBuilding.get(), me->get_map()->GetLing(key), elementPowerAt(key));
}

// Only the ID of the seat is kept, so a building that is gone simply isn't found. One that is off
// the ground or on another map gives null too; the rest is left to FindBuilding, with this seat as
// the single candidate.
BuildingThing* NpcPractice::lastSeat() const {
  auto seat = lastSeat_ ? ThingMgr::Instance->FindThingByID(lastSeat_) : nullptr;
  if (!seat || !seat->AtG || seat->get_map() != me->get_map()) return nullptr;
  auto wanted = make<ThingsData::SearchBuildingInfo>();
  wanted->nopath = true;
  wanted->binsearch = false;
  return me->get_map()->Things->FindBuilding({seat}, me, 0, "Practice", wanted);
}

// Points of the stage for one second. The factors are all multiplied, so a single zero stops the
// gain altogether. The caller must have made sure that there is a gong.
float NpcPractice::gainFrom(BuildingThing* place, float ling, float power) {
  float byElement = _Gong->ElementKind == Element::None
                        ? 1
                        : GameDefine::GetValueByMap(GameDefine::ElementPower2PracticeEfficiency, power);
  EventDriverDef* fate = GameEventMgr::Instance->GetCurDriver();
  // Ling works as ling / 250 + 0.7: a cell without ling still gives 0.7, 75 gives 1 and 325 gives
  // 2.
  float gain = Season2Practice() * byElement * (ling / 250 + 0.7f) * GameDefine::PRACTICE_BASESPEED *
               GetFiveBaseEfficiency() * me->GetPropertySecond(u"EmotionEfficiency"_hash) *
               GameDefine::MindState2PracticeSpeed.get(needLevel(g_emNeedType::MindState)) * GetMasterEffect() *
               (me->GetPropertySecond(u"DeepPracticeSpeedSpecialCoefficient"_hash) +
                World::SafeGetWeatherProperty(g_emMapProperty::DeepPracticeSpeedSpecialCoefficient)) *
               (1 + fate->PracticeAddp);
  if (place) gain *= place->PracticeEffectiveness;
  // This bonus of the current driver counts only for those who have a golden core, while
  // PracticeAddp above counts for everyone.
  if (GetGoldLevel() > 0) gain *= 1 + fate->GoldAddtion;
  return gain;
}

float NpcPractice::dailyGain() const { return meditated_.daily(World::now()); }

// One step of meditation: points first, then rest and moods. With justvalue only the points are
// added, and neither the seat nor the moods are touched.
void NpcPractice::DoPractice(float dt, bool justvalue) {
  if (!_Gong) return;
  Map* map = me->get_map();
  // Both are read once and used again below, so the moods fit the same ling and element power that
  // the gain came from.
  const float ling = map->GetLing(me->Key), power = elementPowerAt(me->Key);
  const float gain = gainFrom(me->InBuilding, ling, power) * dt;
  // Recorded before AddPractice, so the daily figure also holds gains that AddPractice then
  // refuses, as it does at a bottleneck.
  meditated_.add(gain, World::now());
  AddPractice(gain);
  if (justvalue) return;

  float rest = 1;
  if (BuildingThing* building = me->InBuilding) {
    lastSeat_ = building->ID;
    // A building that has no rest value of its own rests him like plain ground with a factor of 1,
    // not like 0.
    rest = building->RestEffectiveness > 0 ? building->RestEffectiveness : 1;
  } else if (TerrainDef* ground = map->Terrain->GetTerrain(me->Key)) {
    rest = ground->PracticeEffectiveness;
  }
  if (me->Needs)
    me->Needs->AddNeedValue(g_emNeedType::Rest, rest * 0.417f * dt * me->GetProperty("FatigueRecoveryConstant"));
  // The two moods don't exclude each other: sitting on ground with a factor of 1.2 or more,
  // outside a building, gives both.
  if (rest >= 1.2f) me->AddMood("SitCrosslegged2");
  if (!me->InBuilding) me->AddMood("SitCrosslegged1");
  // Followers of a god gong get their rest and the moods of sitting, but no mood from ling or
  // element.
  if (_Gong->GongKind == g_emGongKind::God) return;
  me->AddMood(GameDefine::GetValueByMap(GameDefine::PracticeLing2MoonNameMap, ling));
  if (_Gong->ElementKind != Element::None)
    me->AddMood(GameDefine::GetValueByMap(GameDefine::PracticeElement2MoonNameMap, power));
}

float NpcPractice::GetFiveBaseEfficiency(OwnElement kind) { return _Gong ? GetFiveBaseEfficiency(_Gong, me, kind) : 0; }

// Compares the five base stats with what the gong asks for. Each missing point costs 0.2, each
// point above the need gives 0.04, and 0.25 comes on top when nothing is lacking. With one need of
// 5 and a value of 7 that makes 1 + 0.08 + 0.25 = 1.33; a value of 3 makes 0.6.
float NpcPractice::GetFiveBaseEfficiency(GongDef* g, Npc* npc, OwnElement kind) {
  NpcPropertyMgr* his = npc->PropertyMgr;
  // The order must be that of GetFiveBaseNeed, as both are read by the same index.
  const float values[] = {his->get_Perception(), his->get_Physique(), his->get_Charisma(), his->get_Intelligence(),
                          his->get_Luck()};
  float over = 0, lacking = 0;
  List<int> needs = g->GetFiveBaseNeed();
  for (int i = 0; i < 5; ++i) {
    // A negative need means that the gong doesn't care about this stat, so a surplus there brings
    // nothing either.
    if (needs[i] < 0) continue;
    float rest = values[i] - float(needs[i]);
    (rest > 0 ? over : lacking) += std::abs(rest);
  }
  // The floor of 0.5 is applied before the element match is added, so a negative match can still
  // push the result below it.
  float fit = std::max(0.5f, 1 - 0.2f * lacking + 0.04f * over + (lacking == 0 ? 0.25f : 0));
  return fit + gongMatch(npc, kind.value_or(g->ElementKind));
}

// Reads the row of an element and blends between two neighbouring columns: at point 2.25 the
// result is column 2 plus a quarter of the way to column 3. None, an element without a row and a
// world without weather give 0.
static float seasonValue(const List<List<float>>& rows, Element kind, float day) {
  int row = int(kind) - 1;
  if (row < 0 || row >= rows.Count() || !World::Instance->Weather) return 0;
  float point = World::Instance->Weather->GetSeasonPoint(day);
  // Stopping at the last but one column keeps i + 1 inside the row, which therefore needs two
  // columns at least. Beyond the end the share is held at 1, so the last value stays in force.
  int i = std::clamp(int(point), 0, rows[row].Count() - 2);
  return rows[row][i] + std::clamp(point - float(i), 0.f, 1.f) * (rows[row][i + 1] - rows[row][i]);
}

// None stands for the element of his own gong. If that has no season either, the answer is 1,
// because gainFrom multiplies by it.
float NpcPractice::Season2Practice(Element kind, float day) {
  if (kind == Element::None) kind = gongElement();
  bool seasonal = kind != Element::None && kind != Element::Chaos;
  return seasonal ? seasonValue(GameDefine::mapSeasonPractice, kind, day) : 1;
}

// Unlike Season2Practice this gives 0 where there is no season, since the value is added to a
// chance; goldFactor turns that 0 into a factor of 1.
float NpcPractice::GetSeasonEffectBroken(OwnElement kind) {
  return seasonValue(GameDefine::mapSeasonBroken, element(kind), -1);
}

// --- Points of the stage ---

void NpcPractice::AddPractice(float v, bool bodyuse) {
  // Gains are refused at a bottleneck, but losses still go through.
  if (v == 0 || !_Gong || (v > 0 && (TouchNeck || me->HasSpecialFlag(Flag::FLAG_PRACTICEDIE)))) return;
  // With a body gong, points count only when the caller says that they come from body practice.
  if (!bodyuse && _Gong->GongKind == g_emGongKind::Body) return;
  addptemp += v;
  // Changes under 0.1 wait in addptemp, and the checks for necks and a full stage wait with them:
  // of three gains of 0.04 only the third moves the stage, by 0.12.
  if (std::abs(addptemp) < 0.1f) return;
  SetStageValue(StageValue + std::exchange(addptemp, 0.f));
  if (GongStageNeck* neck = get_NextNeck()) {
    // Location is a share of the whole stage: 0.5 in a stage of 2000 points stops him at 1000. The
    // stage can fill up only after its last neck, as the other branch isn't looked at before.
    if (StageValue >= neck->Location * float(get_CurStageValue())) enterNeck();
  } else if (const float all = float(get_CurStageValue()); StageValue >= all) {
    // Which necks a lost gong has isn't known: he waits for it, as one of them may lie here.
    if (isGongLost()) return SetStageValue(all);
    UpgradeStage();
  }
}

// Puts him into the next bottleneck of the stage. From here on TouchNeck keeps AddPractice from
// adding points.
void NpcPractice::enterNeck() {
  KLog::Dbg("遇到瓶颈");
  if (realPlayers()) MessageMgr::Instance->AddMessage(MessageId::BottleneckReached, {Ref<Thing>(me)});
  // The index starts at -1 in every new stage, so the first neck becomes number 0.
  ++NeckIndex;
  GongStageNeck* neck = get_CurStage()->Necks[NeckIndex];
  // Whatever went past the neck is lost: he stands exactly at its place.
  SetStageValue(neck->Location * float(get_CurStageValue()));
  TimeEnterNeck = World::Instance->get_TolSecond();
  TouchNeck = true;
  if (neck->Kind == Neck::Explore) seekExperience(*neck);
  if (neck->Kind == Neck::Thunder || neck->Kind == Neck::God) {
    me->AddMood("ThunderDisaster1");
    // The first such tribulation is of the element contrary to his own, later ones are drawn at
    // random. It has to be settled before the cloud is made, because AddJieCloud takes its element
    // from GodElement.
    if (neck->Kind == Neck::God)
      GodElement = GodCount < 1 ? tribulationOf(gongElement()) : Element(World::RandomRange(1, 6));
    AddJieCloud();
  }
  if (neck->Kind == Neck::Gold) me->AddMood("Dan1");
  if (PracticeMode == Mode::Practice) ChangeMode(Mode::None);
  tellChange();
}

void NpcPractice::seekExperience(const GongStageNeck& neck) {
  // Both start from the same amount, which is never under 100, however small the neck's value or
  // his coefficient is.
  StoryBrokenNeed = StoryBroken =
      std::max(100.f, neck.ExploreValue * DaySeconds * me->GetProperty("ExperienceNeckTimeCostCoefficient"));
}

// Keeps the points from going below 0 and the share StageValueP in step with them. There is no
// upper limit here, and a stage of 0 points leaves the share as it was, to avoid dividing by zero.
void NpcPractice::SetStageValue(float v) {
  StageValue = std::max(v, 0.f);
  if (int all = get_CurStageValue()) StageValueP = StageValue / float(all);
}

void NpcPractice::UpgradeStage(bool, bool noactive) {
  // In the last stage nothing happens, and points above the full value simply stay.
  if (!get_NextStage()) return;
  KLog::Dbg("UpgradeStage");
  GongStage* before = get_CurStage();
  int oldLevel = before ? before->Level : 0;
  // ChangeGong sets the index to -1 first, so this same step also leads into the first stage.
  ++StageIndex;
  savedName_ = nullptr;
  LostStage = nullptr;
  int level = get_CurStage()->Level;
  // Called directly and not through UpdateYinyangEffect, as this is the level at which the effect
  // begins.
  if (level == 10 && _Gong->YinYang > 0) _UpdateYinyangEffect();
  // The last part of the god's name is 0 for levels 7 to 9, 1 for 10 and 11, and 2 for 12.
  if (_Gong->GongKind == g_emGongKind::God && level > 6 && GodPracticeData)
    GodPracticeData->UpdateGodName(g_emGodPractice_GodNamePart::Houzui, level == 12 ? 2 : level > 9 ? 1 : 0);
  // Must follow the change of StageIndex, since the share is worked out from the full value of the
  // current stage. Points left over from the old stage are dropped.
  SetStageValue(0);
  NeckIndex = -1;
  NeckTryCount = 0;
  if (StageIndex > 0) me->AddMood("StageUp");
  KillCloud();
  if (realPlayers() && get_GongStateLevel() == g_emGongStageLevel::Dan1) PlayerNews::learn(LessonId::GoldenCore);
  tellChange();
  if (me->get_IsPlayerThing() && DifficultyMgr::Instance) DifficultyMgr::Instance->BrokenNeck(level);
  // Several stages can share one level, so equipment is activated anew only when the level itself
  // has changed.
  if (!noactive && level != oldLevel && me->Equip) me->Equip->ReactiveAllDefEquipData();
}

// Points still missing to the next neck: with a neck at 0.5 of 2000 and 700 points it is 300. It
// is 0 both at a neck and when no neck is left in the stage, even if the stage isn't full.
float NpcPractice::GetCurPracticeNeed() {
  GongStageNeck* neck = TouchNeck ? nullptr : get_NextNeck();
  return neck ? neck->Location * float(get_CurStageValue()) - StageValue : 0;
}

// --- Resources ---

void NpcPractice::AddResource(Resource t, float v) {
  switch (t) {
    case Resource::Ling: return me->AddLing(v);
    case Resource::Experience: ExperiencV += v; return;
    case Resource::Understand:
      UnderstandV += v;
      // The order matters: BrokenNeck is tried as soon as there is enough understanding, and only
      // if it fails for someone flagged WorkBroken is the work finished directly.
      if (UnderstandV >= GameDefine::PRACTICE_UNDERSTAND_COST && !BrokenNeck() && me->HasSpecialFlag(Flag::WorkBroken))
        WorkBrokenFinish();  // the mod that his method is from hasn't come back
      return;
    // Goes by the rules of AddPractice, so nothing is gained at a bottleneck.
    case Resource::Stage: return AddPractice(v);
    case Resource::Age: return me->AddMaxAge(v);
    default: GException::G_Assert(false, "unknown resource of cultivation");
  }
}

bool NpcPractice::CheckResource(Resource t, float v) {
  switch (t) {
    case Resource::Ling: return v <= me->get_LingV();
    case Resource::Experience: return v <= ExperiencV;
    case Resource::Understand: return v <= UnderstandV;
    case Resource::Stage: return v <= StageValue;
    // Strictly less, unlike the others, because paying must not use up his last year: at 80 of 100
    // years he can pay 19 but not 20.
    case Resource::Age: return v < me->get_MaxAge() - me->get_Age();
    default: GException::G_Assert(false, "unknown resource of cultivation");
  }
  return false;
}

// Doesn't check whether he can pay; ask CheckResource first, or experience and understanding drop
// below 0.
void NpcPractice::CostResource(Resource t, float v) {
  switch (t) {
    case Resource::Ling: return me->AddLing(-v);
    case Resource::Experience: ExperiencV -= v; return;
    case Resource::Understand: UnderstandV -= v; return;
    // Set directly and not through AddPractice, so the cost takes effect at once, however small,
    // and for a body gong too.
    case Resource::Stage: return SetStageValue(StageValue - v);
    case Resource::Age: return me->AddMaxAge(-v);
    default: GException::G_Assert(false, "unknown resource of cultivation");
  }
}

// Two of the modes carry a modifier. The old one is taken off before the new one goes on, and
// setting the same mode again changes nothing.
void NpcPractice::ChangeMode(Mode mode) {
  if (mode == PracticeMode) return;
  auto modifier = [](Mode m) -> Str {
    if (m == Mode::God_Indulge) return "Modifier_Sys_XinYang_ZongYu";
    return m == Mode::God_Renunciation ? "Modifier_Sys_XinYang_KeJi" : Str();
  };
  if (Str old = modifier(PracticeMode); !old.empty()) me->RemoveModifier(old);
  PracticeMode = mode;
  if (Str now = modifier(mode); !now.empty()) me->AddModifier(now);
}

float NpcPractice::GetPracticeCost() {
  // The level of DingLu matters only until there is a golden core; after that the base cost holds.
  return GameDefine::PRACTICE_PRACTICECOST *
         (GetGoldLevel() > 0 ? 1 : GameDefine::DingLu2PracticeCost.get(GetDingLuLevel()));
}
int NpcPractice::GetDingLuLevel() {
  return GameDefine::GetValueByMap(GameDefine::DingLuLevel, AccumulativeLing / GetMaxAccumulativeLing());
}
float NpcPractice::GetMaxAccumulativeLing() {
  return get_PotentialBase() * GameDefine::ACCUMULATIVELING_BASE + me->GetProperty("MaxAccumulativeLingAddV");
}
float NpcPractice::GetDaoHangMax() { return me->GetProperty("MaxAbilityLv"); }

// --- Foundation ---

float NpcPractice::foundationEachSecond(float place) {
  float potential = get_Potential();
  float speed = me->GetPropertySecond(u"BasepracticeSpeedCoefficient"_hash) +
                World::SafeGetWeatherProperty(g_emMapProperty::BasepracticeSpeedCoefficient);
  // Potential counts squared: with the other factors at 1, a potential of 2 gives 1.6 a second and
  // one of 4 gives 6.4.
  return 0.4f * potential * potential * speed * place;
}

// Foundation is only for smart races below the first logic stage. Once it is full, more is
// refused, but it can still be lost.
void NpcPractice::AddZhuJi(float v) {
  float cost = GameDefine::GetScaledZhuJiCost();
  if (!me->get_IsSmartRace() || get_LogicStage() >= 1 || (v > 0 && ZhuJiValue >= cost)) return;
  ZhuJiValue = std::max(ZhuJiValue + v, 0.f);
  if (ZhuJiValue > cost) {
    ZhuJiValue = cost;
    if (!MiscellaneousSaveMgr::Instance->GetInt("EatBasePracticeDrug"))
      AchievementMgr::count(g_emAchievementCountKind::BasePracticeDrugWithoutDan);
    MessageMgr::Instance->AddMessage(MessageId::FoundationLaid, {Ref<Thing>(me)});
  }
  // The grade follows the share of the full cost: of 1000, 500 is still grade 0, 501 is grade 1
  // and 901 is grade 2.
  int grade = ZhuJiValue > cost * 0.9f ? 2 : ZhuJiValue > cost * 0.5f ? 1 : 0;
  if (grade == ZhujiLevel) return;
  const Str modifier = "BasePracticeAchievements";
  // Both grades are removed before one is added, which works for a rise as well as for a fall.
  for (int i : {1, 2}) me->RemoveModifier(modifier + std::to_string(i));
  if (grade) me->AddModifier(modifier + std::to_string(grade));
  ZhujiLevel = grade;
}

// --- Ling power: much dao-hang wakes the things around ---

void NpcPractice::OnDayChange(Thing*, const List<Value>&) {
  if (me->PropertyMgr->HasModifier("PlantToHuman")) {
    // The stage counts squared: stage 3 gives 9, which makes 450 faith, 9 of the practice need or
    // 180 tree experience, depending on the gong.
    float level = float(get_LogicStage() * get_LogicStage());
    if (!me->get_IsDisciple()) {
      AddZhuJi(1000);
    } else if (me->get_GongKind() == g_emGongKind::God) {
      if (GodPracticeData) GodPracticeData->AddFaith(level * 50);
    } else if (me->get_GongKind() == g_emGongKind::Body) {
      me->Needs->AddNeedValue(g_emNeedType::Practice, level);
    } else {
      AddTreeExp(level * 20);
    }
  }
  if (DaoHang <= 300 || !me->AtG || me->Hide || onSpecialMap()) return;
  // Above 300 dao-hang the upper bound is at least 6, so the range is valid. With 500 it is 10,
  // and a hot NPC gets five times what is drawn.
  LingPower += World::RandomRange(1, DaoHang / 50) * (NpcMgr::Instance->IsHotNpc(me->ID) ? 5 : 1);
  // The threshold doubles with each release: 1000, then 2000, then 4000.
  if (double(LingPower) < 1000 * std::pow(2., LingPowerCount) || lingpowertime > 0) return;
  // The release itself comes after a random delay, which releaseLingPower counts down.
  lingpowertime = float(World::RandomRange(0, 600));
  waitlingpower = true;
}

// LingPower is spent only if something was really woken. Otherwise it stays and can set off
// another release on a later day.
bool NpcPractice::wakeSpirit(Thing* thing, int lifetime) {
  if (!thing || thing->JGBack == 1 || !TongLingMgr::Instance) return false;
  TongLingMgr::Instance->SetItemTongLing(thing->ID, float(lifetime), TongLingType::NpcLingPower, 1, 0, me->GetName());
  LingPower = 0;
  return true;
}

static Thing* workingBuilding(Map* map, int key) {
  auto building = as<BuildingThing>(map->Things->GetThingAtGrid(key, g_emThingType::Building));
  return building && building->get_BuildingState() == g_emBuildingState::Working ? building : nullptr;
}

void NpcPractice::releaseLingPower(float dt) {
  lingpowertime -= dt;
  if (lingpowertime > 0 || !waitlingpower || onSpecialMap()) return;
  waitlingpower = false;
  // Counts even if nothing gets woken below, so the next threshold is higher in either case.
  ++LingPowerCount;
  if (World::RandomRate(0.5f)) {
    auto worn = me->Equip->GetRandomEqupt();
    wakeSpirit(worn, World::RandomRange(0, 600));
    // Ends here even when he wears nothing that can be woken; the surroundings get no second
    // chance.
    return;
  }
  // The farther from the NPC, the more likely.
  Map* map = me->get_map();
  Ref<Thing> chosen;
  List<int> cells = GridMgr::Inst->GetSpiralAroundGrid(me->Key, 5);
  for (int i = 0; i < cells.Count(); ++i) {
    // In each cell an item comes before a working building, and that before a plant.
    Thing* thing = map->Things->GetItemAtGrid(cells[i]);
    if (!thing) thing = workingBuilding(map, cells[i]);
    if (!thing) thing = map->Things->GetThingAtGrid(cells[i], g_emThingType::Plant);
    if (!thing || !thing->IsValid || thing->Hide || !thing->get_IsSelectAble() || thing->JGBack == 1 ||
        thing->def->NotDoTongLing > 0)
      continue;
    // Each suitable thing replaces the one before, and the chance to stop grows along the spiral:
    // of 50 cells it is 2% at the first and 50% at the 25th. If the last cells hold nothing, the
    // latest find remains.
    chosen = thing;
    if (World::RandomRate(float(i + 1) / float(cells.Count()))) break;
  }
  wakeSpirit(chosen, 0);
}

void NpcPractice::spendNeed(float dt) {
  // The same coefficient as in gainFrom, so deeper practice uses up the need as much faster as it
  // brings points.
  float depth = me->GetPropertySecond(u"DeepPracticeSpeedSpecialCoefficient"_hash) +
                World::SafeGetWeatherProperty(g_emMapProperty::DeepPracticeSpeedSpecialCoefficient);
  me->Needs->AddNeedValue(g_emNeedType::Practice, -GetPracticeCost() * depth * dt);
}

// Gives 0 when the art is unknown or he has no gong, so 0 doesn't have to mean that the art is
// free.
float NpcPractice::expNeededFor(const Str& art) {
  auto data = EsotericaMgr::Instance->GetSysEsoterica(art, true);
  GongDef* gong = get_Gong();
  return data && gong ? GetTreeExpNeed(data->GetRealDifficulty(gong->ElementKind), data->GetYinyang()) : 0;
}

}  // namespace Tolvaran
