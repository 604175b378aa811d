// The sect's game has been loaded as it was when the party set out; what happened since is laid over it.
#include "assets/tf_mgr.h"
#include "core/state/raised.h"
#include "defs/enums/equip_type.h"
#include "defs/enums/fight_camp.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "engine/app/guarded.h"
#include "game/difficulty_mgr.h"
#include "game/enums/event.h"
#include "game/game_time.h"
#include "game/runtime_var.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "game/world_mgr.h"
#include "map/map.h"
#include "npc/mind/npc_mood_mgr.h"
#include "npc/npc.h"
#include "npc/npc_body_data.h"
#include "npc/npc_equip_data.h"
#include "npc/npc_property_mgr.h"
#include "npc/npc_steps.h"
#include "practice/enums/gong_stage_level.h"
#include "practice/formations/zhen_mgr.h"
#include "practice/npc_practice.h"
#include "practice/practice_mgr.h"
#include "practice/random_gongs/random_gong_mgr.h"
#include "save/records/sl_game.h"
#include "save/records/sl_zhen.h"
#include "story/enums/achievement_count_kind.h"
#include "story/events/game_event_mgr.h"
#include "story/events/map_story_mgr.h"
#include "story/modifiers/modifier_base.h"
#include "story/mutations/mutation_mgr.h"
#include "things/item_thing.h"
#include "things/player_news.h"
#include "things/spirits/tong_ling_mgr.h"
#include "things/thing_mgr.h"
#include "things/things_bag.h"
#include "world/fight_maps/equipment.h"
#include "world/fight_maps/fight_map_files.h"
#include "world/fight_maps/fight_map_ids.h"
#include "world/fight_maps/fight_map_mgr.h"
#include "world/fight_maps/item_pack.h"
#include "world/fight_maps/sect_settings.h"
#include "world/outer/outspread_mgr.h"
#include "world/outer/places_mgr.h"
#include "world/people/jianghu_mgr.h"
#include "world/rpg/rpg_map_mgr.h"
#include "world/schools/school_globle_mgr.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

namespace ThingStep {
class EnterFightMapRealStep;
}  // namespace ThingStep

namespace {

using namespace EventId;

SchoolGlobleMgr& schools() { return *SchoolGlobleMgr::Instance; }

// Immortals go to a place by a thought, and come back as fast.
bool isImmortal(Npc* npc) { return npc->get_Practice()->get_GongStateLevel() == g_emGongStageLevel::God2; }

// What a script has added amiss is lost alone.
template <class T, class F>
void each(T& entries, F take) {
  for (auto& entry : entries) Engine::guarded("what a journey brings home", [&] { take(entry); });
}

// --- The party ---

// Here it is still the hour at which the party set out, while effects and feelings know that of the fight.
void turnBackTimes(Npc* npc, const MainMapData& trip) {
  // Negative when the fight's clock is ahead: with 1000 here and 1600 there it is -600, and
  // feelings and effects are moved back by 600 seconds.
  const double change = World::Instance->TolSecondD - trip.TolSecond;
  npc->get_MoodData()->moveTimes(float(change));
  for (auto& effect : npc->PropertyMgr->m_lisModifiers) effect->moveTimes(change);
}

void sendHome(Npc* npc, const MainMapData& trip) {
  auto& places = *PlacesMgr::Instance;
  // Below 1 the visit takes no time in the sect's world, so the traveller is called back at once
  // and his times are turned back. Otherwise his stay is prolonged by the time spent there, or, if
  // AddNpcStayTime declines, he gets a step that lasts as long. Somebody already waiting to die
  // gets no such step.
  if (RuntimeVar::get_Var()->OpenRealFightMapTime < 1) {
    places.CallBackNpc(npc);
    turnBackTimes(npc, trip);
  } else if (!places.AddNpcStayTime(npc, trip.FightMapStayTime) && !npc->get_BodyData()->WaitDead) {
    auto away = make<ThingStep::EnterFightMapRealStep>();
    away->FightMapStayTime = trip.FightMapStayTime;
    npc->AddStep(away);
  }
  if (isImmortal(npc)) npc->get_Practice()->AddTimeEnterNeck(float(World::Instance->TolSecondD - trip.TolSecond));
}

// Before anybody is overridden: what changed its slot or its owner would count as lost.
void withdrawMovedItems(const MainMapData& trip) {
  for (auto& [id, packs] : trip.BackItem)
    for (auto& pack : packs) {
      // A new item is not looked up, because its ID was given on the fight map and may belong to
      // something else here.
      ItemThing* old = pack->Moved && !pack->New ? as<ItemThing>(ThingMgr::Instance->FindThingByID(pack->ID)) : nullptr;
      if (old) withdrawFromWearer(old);
    }
}

void giveBack(Npc* npc, ItemPack* pack) {
  // The Ref keeps the old item alive while it is taken out of its slot and its bag below.
  Ref<ItemThing> old = npc->Equip->GetEquipReal(pack->Equpt);
  bool same = old && !pack->New && old->ID == pack->ID;
  if (same) {
    // The new item takes over this ID, so the old one has to be out of the way before MakeItem
    // runs.
    withdraw(old);
  } else if (old && !npc->Equip->IsNormalWeapon(old)) {
    takeOff(npc, {pack->Equpt, old});
    removeLost(old);
  }
  // 0 for a new item, so that it does not claim the number it had on the fight map.
  Ref<ItemThing> item = FightMapMgr::MakeItem(pack, true, pack->New ? 0 : pack->ID);
  item->SetHide(false);
  item->SetCamp(g_emFightCamp::Player);
  // The same item in the same slot is exchanged in place, which is why its wearer is entered by
  // hand. Anything else that was worn goes through the usual bag and EquipItem.
  if (same) {
    npc->Bag->AdditemInList(item);
    npc->Equip->RepalceItem(pack->Equpt, item);
    item->EquipByWho = npc->ID;
  } else if (pack->Equpt != g_emEquipType::None) {
    npc->Bag->AddItem(item);
    npc->Equip->EquipItem(item, pack->Equpt);
  } else if (isImmortal(npc) && !PlacesMgr::Instance->IsInExplore(npc->ID)) {
    npc->get_map()->DropItem(item, npc->Key, {.click = true});
  } else {
    npc->AddAwardItem(item);
  }
}

// --- What the sects make of it ---

void plan(int event, float earliestDay, float latestDay, int school, const Str& name) {
  auto data = make<EventSaveData>();
  data->param1 = school;
  data->txt = name;
  // Days become seconds from now: 1.1 and 1.3 place the event at a random moment between 1.1 and
  // 1.3 days ahead.
  float wait = World::RandomRange(earliestDay, latestDay) * DaySeconds;
  GameEventMgr::Instance->AddEvent(event, World::now() + wait, data);
}

// Who fell in the defence of his own sect is only replaced.
void mournElder(int school, int seed, int visitedSchool) {
  if (school == visitedSchool)
    schools().replaceElder(school);
  else
    schools().elderDied(seed, school);
}

void mournMember(int seed) {
  int school = JianghuMgr::JHNpcLocaltionSeed2School(seed);
  // Somebody without a sect has nobody to mourn or avenge him, so no event is planned.
  if (school < 1) return;
  plan(schools().IsSubmissionToPlayer(school) ? MemberMourned : MemberAvenged, 1.1f, 1.3f, school,
       JianghuMgr::Instance->GetJHNpcName(seed));
}

void takeOverBuildings(int school) {
  Str names;
  for (auto name : splitText(schools().GetSchoolData(school)->UnLockBuilding, "|")) {
    // Empty parts and names without a definition are skipped, and the story below appears only if
    // at least one building was unlocked.
    ThingDef* building = name.empty() ? nullptr : ThingMgr::Instance->GetDef(g_emThingType::Building, name);
    if (!building) continue;
    SchoolMgr::Instance->UnLockBuilding(name);
    names += formatText("{0}\n", building->get_ThingName());
  }
  if (!names.empty()) Stage::Get().ShowStory(TFMgr::Get("建筑解锁"), TFMgr::Get("解锁了以下建筑：\n") + names);
}

}  // namespace

void FightMapMgr::acceptSurrender(int school) {
  World::Instance->CheckFinaleAll(0);
  takeOverBuildings(school);
  OutspreadMgr::Instance->SchoolSubmission(school);
  PlayerNews::check(g_emAchievementCountKind::SchoolSubmiss, 1, std::to_string(school));
  // What follows is only for the moment when each sect in PureSchoolIds has submitted; until then
  // the surrender ends here.
  if (!std::ranges::all_of(SchoolGlobleMgr::PureSchoolIds, [](int id) { return schools().IsSubmissionToPlayer(id); }))
    return;
  PlayerNews::achieve(AchievementId::LordOfAllSects);
  DifficultyMgr::Instance->AllSubmission();
  OutspreadMgr::Instance->CheckRegionAndSubmissAchievement();
}

void FightMapMgr::OnBack2School() {
  MainMapData& trip = *MainMap;
  // An abandoned journey brings nothing home, so this returns before anything of the loaded game
  // is touched.
  if (trip.Abandoned) return tellOfBrokenMap();
  Raised running(WorldMgr::Instance->IsLoading, false);  // what follows is news, not something loaded
  trip.giveSharedState();
  auto& spirits = TongLingMgr::Instance->m_tonglingdatas;
  for (int id : spirits.Keys())  // what awoke there stays, and its number will be another thing's here
    if (!ThingMgr::Instance->FindThingByID(id)) spirits.Remove(id);
  PracticeMgr::Instance->RGongMgr->addFrom(trip.SLGame->RandomGong);
  ZhenMgr::Instance->takePlans(*trip.SLGame->Zhens);
  RuntimeVar::get_Var()->takeOverLater(trip.SLGame->DImmortal, trip.NextThingID);
  // The loaded game remembers this place as it was before the visit; without this line the flags
  // set there would be forgotten.
  MapDatas[trip.FromMap] = trip.SyncData;
  MutationMgr::Instance->LoadMutationBackData(trip.MutationBackData);

  withdrawMovedItems(trip);
  auto party = List<Ref<Npc>>::make();
  auto ids = List<int>::make();
  // A pack whose NPC does not exist in the loaded game is skipped. Those found are collected, as
  // the settings and the check for deaths below concern only them.
  each(trip.BackNpcs, [&](const Str& pack) {
    Npc* npc = DeserializeAndOverrideNpcByPackString(pack);
    if (!npc) return;
    sendHome(npc, trip);
    party.Add(npc);
    ids.Add(npc->ID);
  });
  // Only after the whole party has been overridden, because giveBack compares each item with what
  // its wearer has on now.
  for (auto& [id, packs] : trip.BackItem)
    if (Npc* npc = Npc::byId(id)) each(packs, [&](auto& pack) { giveBack(npc, pack); });
  each(trip.joined, [](const Str& pack) { RPGMapMgr::Instance->takeIn(pack); });
  trip.settings->apply(ids);
  // Deaths wait until items and settings are in place, so that a fallen member is complete when he
  // dies.
  for (auto& npc : party)  // travellers who have fallen die at the end of their way
    if (!npc->HasSpecialFlag(g_emNpcSpecailFlag::MapExploring)) npc->get_BodyData()->CheckWaitDie();

  for (auto& place : trip.Places) PlacesMgr::Instance->UnLockPlace(place, 0, false);
  PlaceData* place = PlacesMgr::Instance->GetPlaceData(trip.FromMap);
  // Without data for the place the owner is 0, which counts as unowned: the finds go to the
  // general count, and no elder is taken for a defender of his own seat.
  int owner = place ? place->School : 0;
  using Count = g_emAchievementCountKind;
  if (trip.MaxRateItemTakeInMap > 0)
    PlayerNews::check(owner > 0 ? Count::SchoolTakeInConcelme : Count::TakeInConcelme, float(trip.MaxRateItemTakeInMap),
                      trip.FromMap);

  for (auto& [school, seeds] : trip.ElderFail) each(seeds, [&](int seed) { mournElder(school, seed, owner); });
  each(trip.NpcFail, [&](auto& killed) {
    // killed holds two numbers: the person's seed, then the index of the secret he belonged to.
    mournMember(killed[0]);
    // The sect's world is not running yet, so the event is kept until OnBeginRun triggers it.
    holdBack(g_emEvent::SecretStayNpcBeKill, {killed[0], MapStoryMgr::Instance->GetSecretByIndex(killed[1])});
  });
  each(trip.Secrets, [](auto& secret) { MapStoryMgr::Instance->AddSecret(true, secret, false); });
  // The stored time is relative, so an event set for 3600 seconds happens 3600 seconds after the
  // return, however long the visit was.
  each(trip.Events,
       [](auto& event) { GameEventMgr::Instance->AddEvent(event->id, event->t + World::now(), event->data); });
  each(trip.joiners, [](auto& joiners) {
    joiners->Trigger += World::Instance->get_TolSecond();
    World::Instance->map->DelayJoiners.Add(joiners);
  });
  if (trip.ClosePlace > 0) plan(SeatSealed, 0, 0.1f, trip.ClosePlace, schools().GetSchoolName(trip.ClosePlace));
  // Guarded on its own, so that a surrender that fails does not keep the caught animals and the
  // party's beast from coming home.
  if (trip.Submission && schools().GetSchoolData(owner))
    Engine::guarded("a surrender", [&] { acceptSurrender(owner); });
  Back2School_CatchAnimal(trip.CatchAnimals);
  Back2School_Lc(trip.BackLc);
  SchoolMgr::Instance->UpdatePower = SchoolMgr::JustHome;
}

}  // namespace Tolvaran
