/*
 * Sends characters off the map for good, or hides them where they stand for a time and then tells
 * a story about it. For a departure, an optional robbery comes ahead of the shared leaving toils,
 * and the flag on a toil tells OnToilFinish what has just been done. Building and item are kept as
 * ids, so later callbacks look them up again instead of holding pointers. The hidden stay is a
 * single idle toil, framed by an invisibility flag that goes on at entering and off at leaving.
 */
#include "work/jobs/leaving_jobs.h"

#include "assets/tf_mgr.h"
#include "core/files/script_reach.h"
#include "defs/enums/fight_camp.h"
#include "defs/enums/npc_specail_flag.h"
#include "game/on_fight_map.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/enums/path_end_mode.h"
#include "map/map.h"
#include "map/spread_map_data.h"
#include "map/terrain_data.h"
#include "map/things_data.h"
#include "npc/population/sp_npc_mgr.h"
#include "practice/beasts/ling_shou_mgr.h"
#include "story/biographies/npc_biography_mgr.h"
#include "story/events/map_story_mgr.h"
#include "story/messages/message_ids.h"
#include "things/has_tag.h"
#include "things/player_news.h"
#include "things/spirits/tong_ling_mgr.h"
#include "things/tag_data.h"
#include "things/things_bag.h"
#include "work/enums/job_toil_state.h"
#include "work/jobs/job_func.h"
#include "work/toils/carry_toils.h"
#include "work/toils/idle_toils.h"
#include "work/toils/lock_toils.h"
#include "work/toils/toil_goto.h"
#include "world/outer/outspread_mgr.h"
#include "world/outer/places_mgr.h"
#include "world/rpg/rpg_map_mgr.h"
#include "world/schools/school_globle_mgr.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

using Mode_ = g_emPathEndMode;
using Toil_ = g_emJobToilState;
using Flag_ = g_emNpcSpecailFlag;

// --- Off the map ---

void JobLeaveMap::given(bool robs) {
  Rob = robs;
  // Finished jobs are used again, so ids of an earlier run must go: OnLeaveJob would otherwise
  // look up an old item.
  BuildingId = ItemID = 0;
}

JobBase::Toils JobLeaveMap::GetToilList() {
  auto toils = Toils::make();
  if (Rob) planRobbery(toils);
  for (auto& toil : JobFunc::GetLeaveMapToilList(Worker, 3)) toils.Add(toil);
  return toils;
}

// Settles at planning time what to burn and what to take. A fire needs two rolls of 0.3, one to
// try at all and one for each outdoor building the search tests, so a single candidate burns with
// a chance of 0.09.
void JobLeaveMap::planRobbery(Toils toils) {
  auto things = Worker->get_map()->Things;
  if (World::RandomRate(0.3f)) {
    auto outside = [](BuildingThing* b) { return !b->AtRoom && World::RandomRate(0.3f); };
    if (auto building = things->FindBuilding(Worker, 20, {}, {.test = outside})) {
      BuildingId = building->ID;
      toils.Add(ToilGoto::GotoThing(building)->SetFlag("Fire"));
    }
  }
  auto loose = [](ItemThing* it) { return !it->AtRoom && !hasTag(it, "_StoneBox") && !it->get_IsInRemote(); };
  auto item = things->FindItem(Worker, 100, {}, 0, true, "_Rate", 0, 9999, loose);
  if (!item) return;
  ItemID = item->ID;
  // The least of 30, the free amount and what he can carry: with 50 free and room for 20, he takes
  // 20.
  int count = std::min(std::min(30, item->get_FreeCount()), Worker->GetCarryCount(item->def));
  // Locked now and not on arrival, so nobody else can claim this amount during the walk.
  item->Lock->Lock(Worker, count);
  toils.Add(ToilGoto::GotoGrid(item->Key, Mode_::Touch)->SetFlag("RobingItem"));
  toils.Add(new ToilIdle(5, false, TFMgr::Get("犹豫不决"), "ksLRDL"));
  toils.Add(new ToilLockThing(item, count, true));
  toils.Add((new ToilPickUp(item, count))->SetFlag("RobItem"));
}

void JobLeaveMap::OnToilFinish(ToilBase* toil, Toil_ how) {
  // A walk that was broken off must neither start a fire nor report any looting.
  if (how != Toil_::Succeeded) return;
  if (toil->Flag == "Fire") {
    // The building may have gone while he walked, hence the new lookup and the IsValid test.
    if (auto building = thingOf<BuildingThing>(BuildingId); building && building->IsValid)
      Worker->get_map()->Spread->AddFireAtKey(building->Key, 1);
  } else if (toil->Flag == "RobingItem") {
    PlayerNews::message(MessageId::Looting, Worker);
  } else if (toil->Flag == "RobItem" && Worker->get_ItemInHand()) {
    PlayerNews::message(MessageId::Robbed, Worker, Worker->get_ItemInHand()->GetName());
  }
}

void JobLeaveMap::OnLeaveJob(KStateQUnit*) {
  // Runs however the job ended, so a robbery cut short doesn't leave the item locked in his name.
  if (auto item = thingOf<ItemThing>(ItemID)) item->Lock->UnLockAllByOwner(Worker);
  if (Did) gone();
}

// Tells the registries first and destroys the character last, since the calls before still need
// him. A powerful enemy without a school may go to SpNpcEscape instead; that path returns early,
// with no biography entry and no DestroySelf here.
void JobLeaveMap::gone() {
  // Worked out before the registries are told, so nothing they change in school or camp can alter
  // the choice.
  bool greatPower = Worker->bDaNeng && Worker->GetSchoolID() == 0 && Worker->Camp == g_emFightCamp::Enemy;
  if (Worker->HasSpecialFlag(Flag_::FLAG_VISTOR_FLAG)) SchoolGlobleMgr::Instance->guestLeft(Worker);
  if (int seed = Worker->get_JiangHuSeed(); seed > 0) SchoolGlobleMgr::Instance->comeHome(seed);
  if (SchoolMgr::Instance) SchoolMgr::Instance->UpdateNpcRemove(Worker);  // deserters and borrowed disciples had seats
  if (greatPower && !onFightMap() && SpNpcMgr::Instance && SpNpcMgr::Instance->CanHasSpNpc())
    return SpNpcMgr::Instance->SpNpcEscape(Worker);
  if (Worker->Leave == 1) {
    GameActs itself;  // also if a script has sent them away
    NpcBiographyMgr::Instance->AddNpcBiography(
        Worker, int(Worker->get_IsDisciple() ? BiographyType::DiscipleLeft : BiographyType::WorkerLeft));
  }
  Worker->DestroySelf();
}

void JobLcOutpread::given(const Str& place, float seconds, const Str& story, const Str& doing, int effect) {
  rname = place;
  waitsec = seconds;
  mapstory = story;
  desc = doing;
  effectid = effect;
}

JobBase::Toils JobLcOutpread::GetToilList() { return {new ToilIdle(waitsec, false, {}, "Sleep")}; }

void JobLcOutpread::OnEnterJob(KStateQUnit*) {
  Stage::Get().ShowEffect(effectid, Worker->Pos, 3);
  Worker->SetSpecialFlag(Flag_::FLAG_INVISIBLE_THING, 1);
}

// The order is finished only if the stay ran its full time, but he becomes visible again and the
// story is told either way.
void JobLcOutpread::OnLeaveJob(KStateQUnit*) {
  if (Did && CMD) CMD->FinishCommand();
  Worker->RemoveSpecialFlag(Flag_::FLAG_INVISIBLE_THING);
  Stage::Get().ShowEffect(effectid, Worker->Pos, 3);
  tellStory();
}

void JobLcOutpread::tellStory() {
  if (mapstory.empty()) return;
  MapStoryMgr::Instance->TriggerStorySelection(mapstory, Worker, {}, nullptr, {},
                                               OutspreadMgr::Instance->GetRegion(rname));
}

void JobLcSchool::given(const Str& school, float seconds, const Str& story, const Str& doing, int effect) {
  JobLcOutpread::given(school, seconds, story, doing, effect);
  // The same text is kept twice: as rname by the base, and here as the number that tellStory
  // needs.
  schoolid = Value(school);
}

void JobLcSchool::tellStory() {
  if (mapstory.empty()) return;
  // Pairs the marker [SCHOOL] with the school's name for the story.
  Dict<Str, Str> words{{"[SCHOOL]", SchoolGlobleMgr::Instance->GetSchoolName(schoolid)}};
  MapStoryMgr::Instance->TriggerStorySelection(mapstory, Worker, {}, nullptr, {}, schoolid, words);
}

}  // namespace Tolvaran

#include "work/jobs/leaving_jobs.inc"
