// People on their way through the outer world.
#include "assets/tf_mgr.h"
#include "core/text/convert.h"
#include "core/text/format.h"
#include "defs/enums/fabao_even_type.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/npc_specail_flag.h"
#include "fight/fabao_event_mgr.h"
#include "game/by_weight.h"
#include "game/enums/burying_point_type.h"
#include "game/game_time.h"
#include "game/game_watch.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "game/world_mgr.h"
#include "lua/npc_lua_helper.h"
#include "npc/enums/npc_rank.h"
#include "npc/npc.h"
#include "npc/npc_body_data.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"
#include "story/enums/achievement_count_kind.h"
#include "story/enums/ill_hand_label.h"
#include "story/enums/ill_hand_type.h"
#include "story/events/game_event_mgr.h"
#include "story/events/map_story_mgr.h"
#include "story/progress/achievement_mgr.h"
#include "things/player_news.h"
#include "things/thing_mgr.h"
#include "work/job_npc_engine.h"
#include "work/jobs/job_base.h"
#include "work/orders/command.h"
#include "work/toils/toil_base.h"
#include "world/auctions/auction_data.h"
#include "world/enums/explore_kind.h"
#include "world/enums/school_data.h"
#include "world/outer/outspread_mgr.h"
#include "world/outer/places_mgr.h"
#include "world/outer/travel_speed.h"
#include "world/schools/school_mgr.h"
#include "world/trade/trade_mgr.h"

namespace Tolvaran {

namespace {

using Flag = g_emNpcSpecailFlag;
using enum MapExploreData::Leg;
// In seconds. It is the length of a visit, and for those who stay also the wait for their first
// story.
constexpr float VisitTime = 120;
constexpr float LongestStay = 28 * DaySeconds;
constexpr int EndOfStay = 10032;  // event
// Special flags hold whole numbers, so the time left is given in thousandths.
constexpr float FullShare = 1000;

// A story has a secret, a region or neither with it, depending on where it comes from.
struct Encounter {
  Str story;
  Ref<SecretData> secret;
  Ref<Region> region;
};

// Looked up by ID each time, and null if the person is gone; callers must check.
Npc* travellerOf(const MapExploreData* trip) { return Npc::byId(trip->NpcID); }

void showProgress(Npc* npc, float p) {
  JobBase* job = npc->JobEngine ? npc->JobEngine->get_CurJob() : nullptr;
  if (ToilBase* toil = job ? job->GetCurToil() : nullptr) toil->SetProgress(p);
}

void tellStory(const char* story, Npc* npc, const Str& place) {
  if (MapStoryMgr::Instance) MapStoryMgr::Instance->TriggerStorySelection(story, npc, place);
}

// Those with a God's practice meet something every 1 to 1.5 days, whatever range is asked for.
float untilRoadStory(Npc* npc, float from, float to) {
  if (npc && npc->get_GongKind() == g_emGongKind::God) return World::RandomRange(1.f, 1.5f) * DaySeconds;
  return World::RandomRange(from, to) * DaySeconds;
}

// Counts down; the NPC's flag shows what is left. True while it lasts.
bool countDown(float& left, float total, float dt, Npc* npc, Flag flag) {
  left -= dt;
  if (left > 0) {
    // With 30 of 120 seconds left the flag is 250. Rounding up keeps it at 1 or more until the
    // time has run out.
    npc->SetSpecialFlag(flag, int(std::ceil(left / total * FullShare)));
    return true;
  }
  npc->RemoveSpecialFlag(flag);
  return false;
}

}  // namespace

float PlacesMgr::GetCost(Npc* npc, const Str& place) { return GetDistance(place) * 3 / travelSpeed(npc); }

// The caller makes sure that the person isn't travelling yet, for journeyOf finds only the first
// journey of each.
void PlacesMgr::AddNpcMapExplore(Npc* npc, const Str& place, bool isstay) {
  auto trip = make<MapExploreData>();
  trip->NpcID = npc->ID;
  trip->Place = place;
  trip->IsStay = isstay;
  // Set once at the start and used for both ways, so a later change of speed doesn't touch a
  // journey under way.
  trip->NeedTime = GetCost(npc, place);
  trip->Story = untilRoadStory(npc, 1, 8);
  MapExplors.Add(trip);
  AchievementMgr::count(g_emAchievementCountKind::Explore_Count);
  SchoolMgr::Instance->AddSchoolData(g_emSchoolData::Explore, 1);
  GameWatch::Instance()->BuryingPoint(BuryingPointType::Explore, 1);
  if (!isstay) PlayerNews::light(IllHandType::Tessvar, IllHandLabel::Place, place);
}

MapExploreData* PlacesMgr::journeyOf(int npcid) const {
  for (auto& trip : MapExplors)
    if (trip->NpcID == npcid) return trip;
  return nullptr;
}
bool PlacesMgr::CheckNpcExplore(Npc* npc) const { return journeyOf(npc->ID); }

bool PlacesMgr::CallBackNpc(Npc* npc) {
  MapExploreData* trip = npc ? journeyOf(npc->ID) : nullptr;
  return trip && CallBackNpc(trip);
}

// Returns whether this call turned the traveller round. Somebody already on the way home keeps
// their progress, but the order is finished all the same.
bool PlacesMgr::CallBackNpc(MapExploreData* trip) {
  Npc* npc = travellerOf(trip);
  bool turns = trip->Stage < Homeward;
  if (turns) {
    // StageP is the time spent in the present stage, and the way home takes NeedTime in full. Who
    // turns after 30 of 100 seconds starts at 70 and has 30 to go. From the place itself it starts
    // at 0.
    trip->StageP = trip->Stage == Outward ? trip->NeedTime - trip->StageP : 0;
    // Has to come before the change of stage, which is what tells that the traveller was there.
    if (trip->Stage == There) RemoveNpcStay(trip->Place, npc);
    trip->Stage = Homeward;
  }
  if (npc)
    if (auto orders = npc->CheckCommand("GoMapExplore"); !orders.empty()) orders[0]->FinishCommand();
  return turns;
}

// Needs a journey, since the time is kept on it; without one nothing happens. PunishTime stays the
// whole and PunishTimeLeft runs down in held.
void PlacesMgr::Punish(int npcId, float sec, const Str& aname) {
  MapExploreData* trip = journeyOf(npcId);
  if (!trip) return;
  if (Npc* npc = travellerOf(trip)) npc->SetSpecialFlag(Flag::AuctionPunish, int(FullShare));
  trip->PunishAuctionName = aname;
  trip->PunishTimeLeft = trip->PunishTime = sec;
}

void PlacesMgr::StopPunish(int npcId) {
  MapExploreData* trip = journeyOf(npcId);
  if (!trip) return;
  // This alone ends the punishment, because held looks at PunishTime first. The time left may stay
  // as it is; Punish sets both anew.
  trip->PunishTime = 0;
  if (Npc* npc = travellerOf(trip)) npc->SetSpecialFlag(Flag::AuctionPunish, 0);
}

// Keeps the traveller in the map of a fight for this time, after which held sends them home. False
// means that the person isn't on a journey.
bool PlacesMgr::AddNpcStayTime(Npc* npc, float time) {
  MapExploreData* trip = journeyOf(npc->ID);
  if (!trip) return false;
  npc->SetSpecialFlag(Flag::EnterFightMapReal, int(FullShare));
  trip->FightMapStayTime = trip->FightMapLeftTime = time;
  return true;
}

void PlacesMgr::AddNpcStay(const Str& name, Npc* npc) {
  PlaceData* place = GetPlaceData(name);
  if (place && npc && !place->Stay.Contains(npc->ID)) place->Stay.Add(npc->ID);
}
void PlacesMgr::RemoveNpcStay(const Str& name, Npc* npc) {
  PlaceData* place = GetPlaceData(name);
  if (place && npc) place->Stay.Remove(npc->ID);
}

// --- Every step ---

void PlacesMgr::Step(float dt) {
  if (WorldMgr::Instance->IsLoading) return;
  // The exchange clears the flag at the first step, so these places are opened once.
  if (std::exchange(isFirstRun, false))
    for (const char* name : {"Place_BigBamboo", "Place_Halvik_JinDing"})
      if (IsLocked(name)) UnLockPlace(name);
  // A copy, because journeys are removed in the loop and stories told in it may start others.
  for (auto& trip : MapExplors.copy()) {
    Npc* npc = travellerOf(trip);
    // While somebody is held, neither their journey nor the countdown of breakNeck goes on. A
    // journey without its traveller is left standing.
    if (!npc || held(trip, npc, dt)) continue;
    trip->StageP += dt;
    bool home = travel(trip, npc, dt);
    breakNeck(npc, dt);
    if (home) MapExplors.Remove(trip);
  }
}

// By an auction that was not paid, or in the map of a fight.
bool PlacesMgr::held(MapExploreData* trip, Npc* npc, float dt) {
  // The punishment goes first: until it is over, the time in the map of a fight doesn't run.
  if (trip->PunishTime > 0) {
    if (countDown(trip->PunishTimeLeft, trip->PunishTime, dt, npc, Flag::AuctionPunish)) return true;
    TradeMgr::Instance->GetAuction(trip->PunishAuctionName)->RemoveRansom(npc, false);
    trip->PunishTime = 0;
  }
  if (trip->FightMapStayTime > 0) {
    if (countDown(trip->FightMapLeftTime, trip->FightMapStayTime, dt, npc, Flag::EnterFightMapReal)) return true;
    // Turns the journey round before this step moves it, so the traveller already goes homeward in
    // the same step.
    CallBackNpc(trip);
    trip->FightMapStayTime = 0;
  }
  return false;
}

bool PlacesMgr::travel(MapExploreData* trip, Npc* npc, float dt) {
  // The bar spans both ways and the visit. With a NeedTime of 60 it spans 240 seconds: a quarter
  // at arrival, three quarters after the visit, full at home.
  float whole = trip->NeedTime * 2 + VisitTime;
  // Somebody who is only waiting to die travels on but meets no stories on the road.
  bool alive = !npc->get_BodyData() || !npc->get_BodyData()->WaitDead;
  if (trip->Stage == Outward) {
    if (alive) storiesOnTheWay(trip, npc, dt);
    showProgress(npc, trip->StageP / whole);
    if (trip->StageP >= trip->NeedTime) arrive(trip, npc);
  } else if (trip->Stage == There && trip->IsStay) {
    stay(trip, npc, dt);
  } else if (trip->Stage == There) {
    showProgress(npc, (trip->StageP + trip->NeedTime) / whole);
    if (trip->StageP < VisitTime) return false;
    TriggerStory(trip->Place, npc->ID);
    trip->StageP = 0;
    trip->Stage = Homeward;
    RemoveNpcStay(trip->Place, npc);
  } else {
    // Cleared here and not at the end of the stay, because CallBackNpc can end a stay as well.
    if (trip->IsStay) npc->RemoveSpecialFlag(Flag::FLAG_EXPLORESTAY);
    showProgress(npc, (trip->StageP + trip->NeedTime + VisitTime) / whole);
    if (alive) storiesOnTheWay(trip, npc, dt);
    if (trip->StageP < trip->NeedTime) return false;
    npc->LeaveMapExplore();
    // Tells Step to take the journey off the list.
    return true;
  }
  return false;
}

void PlacesMgr::arrive(MapExploreData* trip, Npc* npc) {
  trip->Stage = There;
  trip->StageP = 0;
  AddNpcStay(trip->Place, npc);
  PlaceDef* def = GetPlaceDef(trip->Place);
  if (PlaceData* place = GetPlaceData(trip->Place)) {
    // The fraction is dropped: a bonus of 0.5 counts as one arrival, a bonus of 1 as two.
    if (def->ExploreNum > 0) place->ArrivedCount += int(1 + npc->GetPropertySecond("ExperienceFindSpeedAddV"));
    findChildren(place, def, npc);
    if (place->ArrivedCount == 0) {
      place->ArrivedCount = 1;
      for (auto& link : def->Links) {
        if (!IsLocked(link)) continue;
        tellStory("sys_openplacelink", npc, trip->Place);
        // One story is enough, however many links are still locked.
        break;
      }
    }
  }
  // Replaces the road's countdown of days, so that the first story of a stay comes soon.
  if (trip->IsStay) trip->Story = VisitTime;
}

// The more often people come, the more of the neighbourhood is known.
void PlacesMgr::findChildren(PlaceData* place, PlaceDef* def, Npc* npc) {
  if (def->Children.empty() || def->ExploreNum < 1) return;
  int children = def->Children.Count();
  // With ExploreNum 10 and four children, 5 arrivals make 5 / 10 * 4 = 2 due. The minimum holds it
  // at four when more people come.
  int due = std::min(children, int(float(place->ArrivedCount) / float(def->ExploreNum) * float(children)));
  // Children already open are taken off: with two due and one open, one story is told.
  for (auto& child : def->Children) due -= !IsLocked(child);
  if (due < 1) return;
  for (int i = 0; i < due; ++i) tellStory("sys_openplace", npc, def->Name);
  AchievementMgr::count(g_emAchievementCountKind::FindPlace_Count, float(due));
}

void PlacesMgr::stay(MapExploreData* trip, Npc* npc, float dt) {
  constexpr int Report = 5;  // seconds
  // True when this step passes a multiple of five seconds, however long steps are: from 9.9 to
  // 10.2 the quotient goes from 1 to 2.
  if (int(trip->StageP) / Report > int(trip->StageP - dt) / Report) {
    FabaoEventMgr::SetNpcFabaoActive(
        npc, FabaoEvenType::MapStay, 1, int(npc->get_Sex()), npc->get_Age(), npc->RaceDefName,
        npc->get_Practice() ? npc->get_Practice()->get_GongStateLevel() : g_emGongStageLevel(), 0, Report, {},
        trip->Place);
  }
  if (!npc->HasSpecialFlag(Flag::FLAG_EXPLORESTAY)) npc->SetSpecialFlag(Flag::FLAG_EXPLORESTAY, 1);
  // Nobody knows beforehand when a stay ends, so the bar stays empty.
  showProgress(npc, 0);
  trip->Story -= dt;
  if (trip->Story <= 0) {
    TriggerStory(trip->Place, npc->ID);
    trip->Story = World::RandomRange(2.f, 4.f) * DaySeconds;
  }
  // After the longest stay the whole way home is still to go, so StageP starts again from 0.
  if (trip->StageP < LongestStay) return;
  trip->StageP = 0;
  trip->Stage = Homeward;
  RemoveNpcStay(trip->Place, npc);
  GameEventMgr::Instance->TriggerEvent(EndOfStay, npc);
}

void PlacesMgr::storiesOnTheWay(MapExploreData* trip, Npc* npc, float dt) {
  // Who goes to stay meets nothing on the road; for them Story counts the time between stories at
  // the place.
  if (trip->IsStay || trip->Story <= 0) return;
  trip->Story -= dt;
  if (trip->Story > 0) return;
  // Set before the story is told, so the next countdown already stands while it runs.
  trip->Story = untilRoadStory(npc, 5, 10);
  // These names stand where a place's name would, so the road's stories are drawn in the same way.
  TriggerStory(npc->get_GongKind() == g_emGongKind::God ? "_GodOnTheWay" : "_OnTheWay", npc->ID);
}

// Some disciples find on their journey what holds them back, and get over their bottleneck by its story.
void PlacesMgr::breakNeck(Npc* npc, float dt) {
  NpcPractice* practice = npc->get_Practice();
  if (npc->Rank != g_emNpcRank::Disciple || !practice || practice->StoryBroken <= 0) return;
  // Keeps the longest time seen as the whole, while StoryBroken runs down.
  practice->StoryBrokenNeed = std::max(practice->StoryBroken, practice->StoryBrokenNeed);
  practice->StoryBroken -= dt;
  if (practice->StoryBroken > 0) return;
  if (GongStageNeck* neck = practice->get_CurNeck(); neck && !neck->Story.empty() && MapStoryMgr::Instance)
    MapStoryMgr::Instance->TriggerStorySelection(neck->Story, npc);
  // Comes after the story is set off, and also where the bottleneck has none. It happens once,
  // since StoryBroken is no longer above 0.
  npc->get_LuaHelper()->NeckBroken();
}

// --- Stories of places ---

g_emExploreKind PlacesMgr::RandomPlaceEvent(PlaceDef* def) const {
  if (!def || def->Events.empty()) return {};
  int drawn = placeByWeight(def->Events, byRate);
  return drawn < 0 ? g_emExploreKind() : def->Events[drawn]->Name;
}

g_emExploreKind PlacesMgr::kindOfStory(const Str& placename) {
  PlaceData* place = GetPlaceData(placename);
  // A forecast for the place goes before the draw by weight.
  return place && place->Forecast != g_emExploreKind::None ? place->Forecast : RandomPlaceEvent(GetPlaceDef(placename));
}

Str PlacesMgr::drawStory(const Str& placename, g_emExploreKind kind) {
  Str story = kind != g_emExploreKind::None ? MapStoryMgr::Instance->RandomStory(kind) : Str();
  // The forecast is used up only when a story is found for it; otherwise it stands for the next
  // visitor.
  if (PlaceData* place = story.empty() ? nullptr : GetPlaceData(placename)) place->Forecast = g_emExploreKind::None;
  return story;
}

// What somebody meets with at a place: its secrets, and what the place itself has in store. Of several things the
// player chooses one.
g_emExploreKind PlacesMgr::TriggerStory(const Str& placename, int npcid) {
  auto kind = kindOfStory(placename);
  auto stories = MapStoryMgr::Instance.get();
  if (!stories) return kind;
  Ref npc = Npc::byId(npcid);
  // Grows in step with the titles, because the player's choice comes back as an index into both.
  // Whatever adds to one must add to the other.
  std::vector<Encounter> met;
  List<Str> titles = List<Str>::make();
  if (Region* region = OutspreadMgr::Instance->GetRegion(OutspreadMgr::GetRegionNameByPlace(placename))) {
    auto add = [&](const Str& story, const char* title) {
      met.push_back({story, nullptr, region});
      // A story without a definition is shown by its bare name.
      Str name = MapStoryMgr::m_mapStories.ContainsKey(story) ? stories->GetStoryDef(story)->DisplayName : story;
      titles.Add(formatText(TFMgr::Get(title), name, region->Faith));
    };
    if (Str story = OutspreadMgr::GetNpcDisasterStory(region, npc); !story.empty()) add(story, "灾难事件：{0}");
    for (auto& story : OutspreadMgr::GetRegionStory(region, npc))
      add(story, story == "CollectFaith" ? "代理事件：{0}（可收集:{1}）" : "代理事件：{0}");
  }
  for (auto& secret : stories->GetSecretsByPlace(placename)) {
    SecretDef* def = stories->GetSecretDef(secret->ID);
    if (!def || def->Story.empty()) continue;
    met.push_back({def->Story, secret, nullptr});
    titles.Add(formatText(TFMgr::Get("秘闻：{0}"), def->Name));
  }
  // Drawn last, and a forecast is used up even if the player then chooses something else.
  if (Str story = drawStory(placename, kind); !story.empty()) {
    met.push_back({story, nullptr, nullptr});
    titles.Add(stories->GetStoryDef(story)->DisplayName);
  }
  if (met.empty()) return kind;
  // Holds copies, because with several things to choose from it runs long after this method has
  // returned.
  auto follow = [met, npc, placename](int i) {
    if (MapStoryMgr::Instance)
      MapStoryMgr::Instance->TriggerStorySelection(met[i].story, npc, placename, met[i].secret, {}, met[i].region);
  };
  // With one thing, or nobody to choose, the first happens at once. That is the region's disaster
  // if there is one, since it is added first.
  if (met.size() == 1 || !npc) return follow(0), kind;
  Ref told = make<ToldStory>();
  told->PersonID = npcid;
  told->Place = placename;
  Stage::Get().Choose(
      formatText(TFMgr::Get("{0}来到此地，发现了多件事情的踪迹。于是决定去处理其中一件事情。"), npc->GetName()),
      TFMgr::Get("事件选择"), titles, [follow, kept = stories->keep(told)](int chosen) { follow(chosen); });
  return kind;
}

void PlacesMgr::TriggerStory2(const Str& placename, int npcid, bool nosecret) {
  auto& stories = *MapStoryMgr::Instance;
  Ref<SecretData> secret = nosecret ? nullptr : stories.GetSecretByPlace(placename);
  Str story = secret ? stories.GetSecretDef(secret->ID)->Story : drawStory(placename, kindOfStory(placename));
  if (story.empty()) return;
  Action<bool> then;
  if (secret)
    then = [placename, npcid](bool jump) {
      if (!jump && Instance) Instance->TriggerStory2(placename, npcid, true);
    };
  stories.TriggerStorySelection(story, Npc::byId(npcid), placename, secret, then);
}

}  // namespace Tolvaran
