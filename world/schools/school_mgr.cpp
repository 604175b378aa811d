/*
 * Founds the player's sect, judges its fame and ends it. A score changed through its setter runs
 * into ScoreUpdate, which sets the rank and, when the score maps to another level, asks for a new
 * suffix; the answer earns points towards the next stage of the game. SuffixDue is saved and
 * asksAgain_ is not, so AfterLoad2 derives one from the other and the next Step asks again. Load
 * must come before AfterLoad2, which works on the restored fields. Questions to the player and
 * recorded story changes finish later, in callbacks that hold a reference to the manager.
 */
#include "world/schools/school_mgr.h"

#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "defs/building_data.h"
#include "defs/enums/fengshui_rank.h"
#include "defs/enums/school_level.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "game/difficulty_mgr.h"
#include "game/enums/event.h"
#include "game/enums/game_mode.h"
#include "game/event_mgr.h"
#include "game/game_ult.h"
#include "game/game_watch.h"
#include "game/kinds_of_game.h"
#include "game/runtime_var.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "game/world_mgr.h"
#include "map/areas/area_mgr.h"
#include "map/areas/area_room.h"
#include "npc/enums/prestige_rank.h"
#include "npc/npc.h"
#include "online/player_cosmetics_mgr.h"
#include "practice/gong_def.h"
#include "practice/practice_mgr.h"
#include "save/globle_data_mgr.h"
#include "save/records/sl_game.h"
#include "story/enums/achievement_count_kind.h"
#include "story/enums/ill_hand_label.h"
#include "story/enums/ill_hand_type.h"
#include "story/enums/treasure_book_count_kind.h"
#include "story/events/event_ids.h"
#include "story/events/game_event_mgr.h"
#include "story/events/map_story_mgr.h"
#include "story/mutations/mutation_mgr.h"
#include "story/progress/achievement_ids.h"
#include "story/progress/achievement_mgr.h"
#include "story/progress/lesson_ids.h"
#include "things/buildings/building_thing.h"
#include "things/player_news.h"
#include "things/thing_mgr.h"
#include "work/enums/time_planning.h"
#include "world/enums/school_score_type.h"
#include "world/people/people_ids.h"
#include "world/schools/school_globle_mgr.h"
#include "world/schools/school_schedule_mgr.h"
#include "world/trade/trade_mgr.h"

namespace Tolvaran {

using Level = g_emSchoolLevel;
using Rank = g_emPrestigeRank;
using Achieved = g_emAchievementCountKind;

namespace {

constexpr float StageScore = 1000000;  // of the founding and of each new level
// Bounds a relation on both sides: AddSchoolRelation clamps to -1200 and 1200.
constexpr float MostRelation = 1200;

// Fame below LeastFame doesn't count, and the steps within a side are at 800 and 1600. Bad 100
// with good 900 gives Rank12; bad 900 with good 300 gives Rank0, because both sides count then,
// however unequal they are.
Rank rankOf(float bad, float good) {
  auto grade = [](float v, Rank low, Rank middle, Rank high) { return v >= 1600 ? high : v >= 800 ? middle : low; };
  constexpr float Least = SchoolMgr::LeastFame;
  if (bad < Least) return good < Least ? Rank::None : grade(good, Rank::Rank11, Rank::Rank12, Rank::Rank13);
  return good >= Least ? Rank::Rank0 : grade(bad, Rank::Rank21, Rank::Rank22, Rank::Rank23);
}

// Makes exactly 24 entries, as the plan is read by hour. Sleep covers 22 to 4, practice 5 and 6,
// meals 7, 13 and 19; the other hours are left free.
List<g_emTimePlanning> usualDay() {
  auto plan = List<g_emTimePlanning>::make();
  for (int hour = 0; hour < 24; ++hour) {
    using Plan = g_emTimePlanning;
    bool meal = hour == 7 || hour == 13 || hour == 19;
    plan.Add(hour < 5 || hour > 21 ? Plan::Sleep : hour < 7 ? Plan::Practice : meal ? Plan::Eat : Plan::None);
  }
  return plan;
}

// His later games know the sects that the player has raised, and so the game knows whether that of a save has risen
// here.
void noteForLaterGames(Level level) {
  if (level > Level::Zhai) GlobleDataMgr::Instance->AddPlayerSchool();
}

// The gain is measured from the level in the record, not from the sect's last one, so a second
// call at the same level adds nothing. One level up gives 2 to GLevel, two at once give 4.
void noteRise(Level level) {
  SchoolData* sect = GlobleDataMgr::Instance->recordOfSect();
  if (!sect) return noteForLaterGames(level);
  if (level <= Level::Zhai) return;
  sect->GLevel += 2 * (int(level) - int(sect->Level));
  sect->Level = level;
  sect->Rank = SchoolMgr::Instance->PrestigeRank;
  GlobleDataMgr::Instance->modifier = true;
}

// Asked after a load, when the sect has got its new name. The save may be a stranger's, and earns nothing by what it
// says of itself, unless the record knows the sect. It may have risen on another of the player's computers.
bool noteRiseOfSave() {
  const SchoolMgr& own = *SchoolMgr::Instance;
  SchoolData* sect = GlobleDataMgr::Instance->recordOfSect();
  if (!sect) return false;
  noteRise(own.Level);
  // The recorded name changes only if the suffix is among those that the present level and rank
  // offer.
  if (own.GetSuffixs(0).Contains(own.Suffix)) {
    sect->Name = own.get_Name();
    GlobleDataMgr::Instance->modifier = true;
  }
  return true;
}

}  // namespace

void SchoolMgr::Init() {
  Instance = this;
  TimePlanning = usualDay();
  // -1 stands for no disciple yet, so that even level 0 raises it through NewApprenticeLevel.
  ApprenticeLevel = -1;
  listen(true);
}

void SchoolMgr::Destroy() {
  listen(false);
  Instance = nullptr;
}

// Registers and removes through the same list and handler, so that Destroy takes back just what
// Init entered. Without an event manager it does nothing.
void SchoolMgr::listen(bool on) {
  if (!EventMgr::Instance) return;
  auto death = method(this, &SchoolMgr::OnNpcDeath);
  for (auto event : {g_emEvent::NpcDeath, g_emEvent::NpcGod})
    on ? EventMgr::Instance->RegisterEvent(event, death) : EventMgr::Instance->RemoveEvent(event, death);
}

void SchoolMgr::Step(float) {
  int today = World::Instance->DayCount;
  // The halls and masters are judged once a day. JustHome is no real day, so the first step after
  // a journey gets in here, and ScoreUpdate makes up for the rise that it held back abroad.
  if (UpdatePower != today) {
    if (UpdatePower == JustHome) ScoreUpdate();
    UpdatePower = today;
    UpdateSchoolPower();
  }
  // The flag is cleared before the count, so a request that comes up during it is kept for the
  // next step.
  if (std::exchange(updateCount, false)) UpdateCount();
  if (asksAgain_) SelectSchoolName(true);
  orderMeals();
}

void SchoolMgr::Save(SL_GAME* data) {
  data->School = this;
  // AfterLoad2 needs these ids to know which buildings counted. Sorting makes their order
  // independent of that of the dictionary.
  data->FengshuiUnits = map_FengshuiTol.Keys();
  data->FengshuiUnits.Sort();
}

static void enterInHandbook(const Str& gong) { PlayerNews::light(IllHandType::MiaoFa, IllHandLabel::Gong, gong); }

void SchoolMgr::Load(SL_GAME* data) {
  // Without a saved sect the values from Init stay.
  if (data->School) GameUlt::CopyJsonProperty(data->School, this);
  for (auto& gong : GongList) enterInHandbook(gong);
  UnLockLevel = std::max(0, UnLockLevel);  // less than a new sect has can only come from a script
  UnLockScore = std::max(0.f, UnLockScore);
  // SetPlan indexes this list by hour and the score getters read entries 0 to 2, so both lists
  // must have their full length before anything else runs.
  if (TimePlanning.Count() != 24) TimePlanning = usualDay();  // nor does the game itself empty these lists
  while (Scores.Count() < 3) Scores.Add(0);
}

void SchoolMgr::AfterLoad2(SL_GAME* data) {
  // The call is made for its lookup alone; the result isn't used.
  for (auto& gong : GongList) PracticeMgr::Instance->GetGongDef(gong);  // one that is gone counts among what is lost
  UpdateCount();
  asksAgain_ = SuffixDue;  // the game was left before he had chosen
  // SelectSchoolName leaves this note out for a choice that comes from a save, so it is made here.
  if (SuffixDue && AchievementMgr::isPlayerNewHere()) noteForLaterGames(Level);
  if (!GongListBak) GongListBak = List<Str>::make();
  // Raises the stage to what the level implies, without the events that AddUnLockScore would
  // trigger. Pai sets a lower bound of 5, while Dong sets 6 outright.
  if (Level == Level::Pai) UnLockLevel = std::max(UnLockLevel, 5);
  if (Level == Level::Dong) UnLockLevel = 6;
  if (GameWatch::Instance()->LoadVersion <= 0.9488f && Created) UpdateMaster();

  // Rooms and buildings tell their rank only when it changes. All at once: the mean of a few could earn an achievement.
  map_FengshuiTol.Clear();
  // The sum isn't saved, so it starts from nothing and grows with each unit entered below.
  FengShuiValue = 0;
  auto enter = [this](int id, g_emFengshuiRank rank) {
    // The map keeps one value per id but the sum adds each time, so an id must be entered only
    // once or the two disagree.
    int points = map_FengshuiTol[id] = int(GameDefine::SchoolFengshuiConvert.get(rank));
    FengShuiValue += float(points);
  };
  for (auto& area : AreaMgr::Instance->GetAreas("Room"))
    if (auto room = as<AreaRoom>(area); room && room->get_FengShui() != g_emFengshuiRank::None)
      enter(room->ID, room->get_FengShui());
  constexpr float Untold = 1;  // every building begins with it
  for (auto& thing : ThingMgr::Instance->GetThingList(g_emThingType::Building)) {
    auto building = as<BuildingThing>(thing);
    if (!building || building->def->Building->NoFengshui >= 1) continue;  // or a mod is back that says so
    // A building counts by itself if it is finished, stands on the ground outside a room, and its
    // value has moved away from the initial 1.
    const bool told =
        building->AtG && building->get_IsFinished() && !building->AtRoom && building->FengShuiValue != Untold;
    // The saved ids bring back units that fail the test above but had counted when the game was
    // saved.
    if (told || data->FengshuiUnits.Contains(building->ID))  // some wait to be moved
      enter(building->ID, building->get_FengShui());
  }
}

void SchoolMgr::changed() { EventMgr::Instance->EventTrigger(g_emEvent::UpdateSchool); }

// --- The name ---
Str SchoolMgr::get_Name() const { return Prefix.str() + TFMgr::Instance->get_SpaceConnectStr().str() + Suffix.str(); }

void SchoolMgr::ChangeSchoolName(const Str& p, const Str& s) {
  Prefix = p;
  Suffix = s;
}

void SchoolMgr::CreateSchool() {
  if (Created || Instance != this) return;  // he may leave the game while he is asked
  // Both callbacks below hold this reference, so the manager outlives the question even if the
  // game is left meanwhile.
  Ref keep = this;
  const bool namesSave = World::Instance->GameMode == g_emGameMode::Build;  // which takes Latin letters
  const Str proposal = namesSave ? Str("Haldorn") : TFMgr::Get("Haldorn");
  // A name that passes the checks founds the sect at once. Otherwise the fault is shown and its
  // answer starts CreateSchool anew, which tests again whether the sect exists and the manager is
  // still the current one.
  Stage::Get().AskSectName(proposal, GetSuffixs(0), [this, keep](Str prefix, Str suffix) {
    const char* fault = nullptr;
    if (prefix.empty() || prefix == "0")
      fault = "门派名字不可空白。";
    else if (GameUlt::WordCheck(prefix))
      fault = "文中含有敏感词汇，请斟酌后重书。";
    else if (GameUlt::CheckSpecialChar(prefix))
      fault = "文中含有特殊字符，请斟酌后重书。";
    if (!fault) return found(prefix, suffix);
    Stage::Get().Ask(TFMgr::Get(fault), {}, [this, keep](bool) { CreateSchool(); });
  });
}

void SchoolMgr::found(const Str& prefix, const Str& suffix) {
  // The name comes first because AddUnLockScore passes it to the event of a new stage. Created and
  // Level must also be set before the calls that follow: ScoreUpdate ignores a sect that isn't
  // created, and the cosmetics check is given the level.
  ChangeSchoolName(prefix, suffix);
  Created = true;
  Level = Level::Zhai;
  GlobleDataMgr::Instance->noteFounding();
  if (SchoolScheduleMgr::Instance) SchoolScheduleMgr::Instance->CreateSchool(World::Instance->DayCount);
  AchievementMgr::unlock(AchievementId::Founder);
  AddUnLockScore(StageScore);
  GameEventMgr::Instance->TriggerEvent(EventId::EmptySeat);
  PlayerNews::note(g_emTreasureBookCountKind::Special, 1, {"CreateSchool"});
  PlayerNews::learn(LessonId::FoundSect);
  changed();
  PlayerCosmeticsMgr::Instance()->CheckOriginBuildingAutoUnLock(int(Level));
  CheckTipFengShui();
}

// Type 1 gives the temple names alone, type 0 the common ones plus those earned by level and rank;
// another type gives an empty list.
List<Str> SchoolMgr::GetSuffixs(int type) const {
  auto names = List<Str>::make();
  auto add = [&](bool open, std::initializer_list<const char*> more) {
    if (open)
      for (auto name : more) names.Add(TFMgr::Get(name));
  };
  add(type == 1, {"庙", "观", "寺", "殿", "祠", "庵"});
  if (type != 0) return names;
  add(true, {"派", "洞", "窟", "山", "楼", "居", "府", "坊", "谷", "园", "苑", "门", "阁", "轩", "帮", "坞", "寨"});
  // A sect at Dong gets the middle names as well as the high ones. One without a rank stops at the
  // common names, whatever its level.
  bool middle = Level >= Level::Pai, high = Level == Level::Dong;
  if (PrestigeRank == Rank::None) return names;
  bool righteous = int(PrestigeRank) >= int(Rank::Rank01), demonic = int(PrestigeRank) < 0;
  add(righteous && middle, {"宫", "宗", "道"});
  add(righteous && high, {"洞天", "圣地", "仙境"});
  add(demonic && middle, {"魔教", "狱", "陵", "教"});
  add(demonic && high, {"魔宫", "魔殿", "妖窟"});
  return names;
}

void SchoolMgr::SelectSchoolName(bool msg) {
  auto names = GetSuffixs(0);
  if (!Suffix.empty()) {  // the last is marked as the present one, and stays if the list is closed
    names.Remove(Suffix);
    names.Add(Suffix);
  }
  // Set before the list opens, so that a game saved or left meanwhile still knows that an answer
  // is owed. A mere renaming, with msg false, doesn't clear a debt that is there.
  SuffixDue |= msg;
  // The exchange runs only if msg is set, so a renaming can't use up the question left over from a
  // save.
  const bool isOfSave = msg && std::exchange(asksAgain_, false);
  Ref keep = this;
  Stage::Get().Choose({}, TFMgr::Get("请选择门派后缀"), names, [this, keep, names, msg, isOfSave](int chosen) {
    // An answer outside the list, as when it is closed, keeps the old suffix. The steps below
    // still follow, so the level's points don't depend on a change of name.
    if (chosen >= 0 && chosen < names.Count()) Suffix = names[chosen];
    if (msg) {
      SuffixDue = false;
      AddUnLockScore(StageScore);
    }
    if (msg && !isOfSave) noteForLaterGames(Level);
    // For a rise in this game the right side isn't evaluated. For one from a save, noteRiseOfSave
    // updates the record and decides whether the achievements are granted.
    if (msg && (!isOfSave || noteRiseOfSave())) {
      if (Level == Level::Dong) AchievementMgr::unlock(AchievementId::GrottoHeaven);
      if (Level == Level::Pai) AchievementMgr::unlock(AchievementId::SchoolOfOnesOwn);
    }
    changed();
  });
}

// --- Fame ---
void SchoolMgr::setScore(int index, float v) {
  // A score can't fall below zero. A loss of 50 from 30 leaves 0, and the missing 20 isn't
  // remembered.
  Scores[index] = std::max(v, 0.f);
  ScoreUpdate();
}

bool SchoolMgr::TryDoAddScoreRandom(InOut<g_emSchoolScoreType> type, InOut<float> value) {
  auto& var = *RuntimeVar::get_Var();
  // Base fame is never rerolled, nor is anything while the setting is below 1. Both arguments are
  // changed in place, and the result tells whether that happened.
  if (var.OpenGetGoodBadScoreRandom < 1 || type == g_emSchoolScoreType::Base) return false;
  // The side is drawn anew at even odds, so good fame may turn into bad and the other way round.
  type = World::RandomRate(0.5f) ? g_emSchoolScoreType::Bad : g_emSchoolScoreType::Good;
  value *= World::RandomRange(var.GoodBadScoreScaleMin, var.GoodBadScoreScaleMax);
  return true;
}

void SchoolMgr::AddScore(g_emSchoolScoreType type, float value) {
  // Works on the local copies of type and value, so the next line adds what was drawn.
  TryDoAddScoreRandom(type, value);
  AddScoreRaw(type, value);
}

void SchoolMgr::AddScoreRaw(g_emSchoolScoreType type, float value) {
  if (type == g_emSchoolScoreType::Base) set_BaseScore(get_BaseScore() + value);
  if (type == g_emSchoolScoreType::Bad) set_BadScore(get_BadScore() + value);
  if (type == g_emSchoolScoreType::Good) set_GoodScore(get_GoodScore() + value);
}

Str SchoolMgr::GetSchoolScoreTypeDesc(g_emSchoolScoreType t) {
  if (t == g_emSchoolScoreType::Bad) return TFMgr::Get("门派恶名");
  return TFMgr::Get(t == g_emSchoolScoreType::Good ? "门派善名" : "门派声望");
}

void SchoolMgr::ScoreUpdate() {
  // Before the founding a score may change, but no rank, level or achievement follows from it.
  if (!Created) return;
  float score = get_Score();
  AchievementMgr::check(Achieved::SchoolScore, score);
  // The base score counts for the level only; the rank looks at infamy and good fame.
  PrestigeRank = rankOf(get_BadScore(), get_GoodScore());
  AchievementMgr::check(Achieved::SchoolRank, 0, findEnum("g_emPrestigeRank")->nameOf(int(PrestigeRank)));
  // On the ground of another sect this one bears its name, so it rises at home.
  if (auto level = GameDefine::GetValueByMap(GameDefine::SchoolScore2Level, score); level != Level && !onFightMap()) {
    // Must be set before DoChangeLevel, since the suffixes offered there depend on Level.
    Level = level;
    DoChangeLevel(level);
  }
  int enemies = GameDefine::GetValueByMap(GameDefine::SchoolScore2EnemeyLevel, score);
  // The exchange stores the new strength in the same step, so the warning appears when it changes
  // and not at each update.
  if (std::exchange(OldLevel, float(enemies)) != float(enemies))
    Stage::Get().ShowWindow("Wnd_SchoolDanger",
                            {formatText(TFMgr::Get("你的门派声望已经达到{0},来袭的敌人强度会随之提升，请做好防范！"),
                                        TFMgr::Get(GameDefine::SchoolScoreLevelTxts.get(enemies)))});
  MutationMgr::Instance->OnSchoolScoreUpdate();
}

void SchoolMgr::DoChangeLevel(g_emSchoolLevel level) {
  changed();
  noteRise(level);  // he may leave the game before he answers
  // Sets SuffixDue and pays the points of the new level only when the player answers.
  SelectSchoolName(true);
  DifficultyMgr::Instance->UpSchoolLevel();
  PlayerCosmeticsMgr::Instance()->CheckOriginBuildingAutoUnLock(int(level));
}

void SchoolMgr::AddUnLockScore(float score) {
  auto& worlds = *WorldMgr::Instance;
  // Points that come in during loading, map building or an adventure are dropped, not kept for
  // later.
  if (worlds.IsLoading || worlds.FightLoading || worlds.MapMakeBuild || inAdventure()) return;
  UnLockScore += score;
  int level = GameDefine::GetValueByMap(GameDefine::UnLockScore2Level, UnLockScore);
  // The stage can only rise here. If the points lead from 2 straight to 4, only the event of 4 is
  // triggered.
  if (level <= UnLockLevel) return;
  UnLockLevel = level;
  GameEventMgr::Instance->TriggerEvent(GameDefine::UnLockLevel2Event.get(level), nullptr, get_Name());
  Stage::Get().Changed("stage of the game");
}

// --- Other sects ---
float SchoolMgr::GetSchoolRelation(int id) {
  // A stored relation replaces the default entirely. Until the first change the sect has no entry
  // and the default is worked out afresh.
  if (SchoolRelation && SchoolRelation.ContainsKey(id)) return SchoolRelation.get(id);
  return RuntimeVar::get_Var()->SchoolBaseRelation + SchoolGlobleMgr::GetSchoolBasicRelation(id);
}

// A sect that hates us answers each new offence with a raid.
static void takeOffence(int school, float relation) {
  auto& sects = *SchoolGlobleMgr::Instance;
  // -200 itself already counts as hatred.
  if (relation > -200 || GameWatch::Instance()->Mode == g_emGameMode::Fight) return;
  if (!sects.HasSchoolPower(school) || sects.IsSubmissionToPlayer(school)) return;
  // The worst case is tested first: -1000 means war, -600 a raid, -300 a fight. The threat is told
  // at once and the deed follows roughly 1.1 to 1.9 days later.
  int raid = relation <= -1000  ? EventId::SectMakesWar
             : relation <= -500 ? EventId::SectRaids
                                : EventId::SectPicksAFight;
  Str name = sects.GetSchoolName(school);
  GameEventMgr::Instance->TriggerEvent(EventId::SectThreatens, nullptr, name);
  GameEventMgr::Instance->addEventInDays(raid, 1 + World::RandomRange(0.1f, 0.9f), name, school);
}

float SchoolMgr::AddSchoolRelation(int id, float value) {
  // Only gains are scaled; a loss counts in full.
  if (value > 0) value *= RuntimeVar::get_Var()->get_RealSchoolAddRelationScale();
  // Reads the relation when called, not when made. It serves once for the forecast that is
  // returned and again when the change takes effect. From 1150, a scaled gain of 100 ends at 1200.
  auto then = [this, id, value] { return std::clamp(GetSchoolRelation(id) + value, -MostRelation, MostRelation); };
  float expected = then();
  MapStoryMgr::TryRecordWait([this, keep = Ref(this), id, value, then] {
    float relation = then();  // a story may change it several times
    if (!SchoolRelation) SchoolRelation = Dict<int, float>::make();
    SchoolRelation[id] = relation;
    // Only a loss gives offence. A gain that still leaves the relation far below zero brings no
    // raid.
    if (value < 0) takeOffence(id, relation);
    changed();
    KLog::Dbg("AddSchoolRelation {0} {1}", id, value);
    if (TradeMgr::Instance) TradeMgr::Instance->SchoolRelationChange(id, relation);
  });
  return expected;
}

g_emSchoolRelationRank SchoolMgr::Relation2Rank(float relation) {
  return GameDefine::GetValueByMap(GameDefine::SchoolRelationValue2Rank, relation);
}

int SchoolMgr::RandomSchoolRelationExist(int t) {
  if (SchoolRelation.empty()) return 0;
  std::vector<int> ids;
  for (auto& [id, relation] : SchoolRelation) ids.push_back(id);
  // The start is random and the order then runs round: 3, 5, 8 started at the second gives 5, 8,
  // 3. The first that fits is taken, so one that follows several misfits comes up more often.
  std::ranges::rotate(ids, ids.begin() + World::RandomRange(0, int(ids.size())));
  for (int id : ids)
    if (float relation = SchoolRelation.get(id); t == 0 || (t == 1 && relation > 0) || (t == 2 && relation < 0))
      return id;
  // 0 means that no sect fits.
  return 0;
}

// --- What it knows ---
bool SchoolMgr::UnLockGong(const Str& name, bool msg) {
  if (name.empty() || GongList.Contains(name)) return false;
  if (msg) Stage::Get().Changed("new gongs", List<Str>{PracticeMgr::Instance->GetGongDef(name)->DisplayName, name});
  MapStoryMgr::TryRecordWait([this, keep = Ref(this), name] {
    // Asked again because the same gong may have been recorded twice before the first entry was
    // made. The caller gets true at once, even if the entry is still waiting.
    if (GongList.Contains(name)) return;
    GongList.Add(name);
    Practice = true;
    enterInHandbook(name);
  });
  return true;
}

void SchoolMgr::UnLockBuilding(const Str& name) {
  if (!name.empty() && !UnLockBds.Contains(name)) UnLockBds.Add(name);
}

// --- The end ---
void SchoolMgr::DoSchoolKill() {
  World& world = *World::Instance;
  // The strength and the name belong in the last message, so both are used before the reset below
  // clears the name and the scores.
  int enemies = GameEventMgr::enemyLevel();
  if (Created)
    GameEventMgr::Instance->TriggerEvent(
        EventId::EndOfTheSect, nullptr,
        formatText(TFMgr::Get("天苍历{0}年，在修行界{1}的{2}覆灭。"), GameDefine::GetDisplayYear(world.YearCount),
                   TFMgr::Get(GameDefine::SchoolScoreLevelTxts.get(enemies)), get_Name()));
  else
    GameEventMgr::Instance->TriggerEvent(EventId::Silence);
  GameWatch::Instance()->PlayBGM("bgm4");
  ApprenticeLevel = 0;
  ChangeSchoolName(nullptr, nullptr);
  GongListBak = List<Str>::make();
  // In NewbeeMode the gongs stay known and the backup is empty. Otherwise the whole list moves
  // into the backup and the next sect starts with none.
  if (!GameWatch::Instance()->NewbeeMode) GongListBak = std::exchange(GongList, List<Str>::make());
  Practice = false;
  _DiscipleCount = 0;
  Created = false;
  // Written directly rather than through the setters, so no rank or level is judged while the sect
  // is being taken apart. UnLockLevel, UnLockScore and UnLockBds aren't reset here.
  Scores = List<float>{0, 0, 0};
  // With no entries left, GetSchoolRelation falls back to the default for every sect.
  SchoolRelation = nullptr;
  PrestigeRank = Rank::None;
  MasterID = 0;
  Level = Level::None;
  SchoolData.Clear();
  world.Newborn = 600;
}

}  // namespace Tolvaran

#include "world/schools/school_mgr.inc"
