// The people of the sect, its fengshui and meals.
#include "assets/tf_mgr.h"
#include "core/log/assert.h"
#include "defs/enums/element_kind.h"
#include "defs/enums/fengshui_rank.h"
#include "defs/enums/fight_camp.h"
#include "defs/enums/thing_type.h"
#include "game/define/game_define.h"
#include "game/enums/event.h"
#include "game/enums/game_mode.h"
#include "game/event_mgr.h"
#include "game/game_watch.h"
#include "game/runtime_var.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/enums/npc_rank.h"
#include "npc/held_by_script.h"
#include "npc/npc.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"
#include "story/enums/achievement_count_kind.h"
#include "story/enums/treasure_book_count_kind.h"
#include "story/events/event_ids.h"
#include "story/events/game_event_mgr.h"
#include "story/messages/message_mgr.h"
#include "story/progress/achievement_ids.h"
#include "story/progress/achievement_mgr.h"
#include "things/buildings/building_produce.h"
#include "things/buildings/building_thing.h"
#include "things/player_news.h"
#include "things/spirits/tong_ling_mgr.h"
#include "things/thing_mgr.h"
#include "things/world_warehouse.h"
#include "work/enums/time_planning.h"
#include "work/job_npc_engine.h"
#include "work/jobs/leaving_jobs.h"
#include "work/jobs/new_job.h"
#include "world/enums/school_data.h"
#include "world/enums/school_score_type.h"
#include "world/schools/school_globle_mgr.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

using Count = g_emSchoolData;
using Achieved = g_emAchievementCountKind;

namespace {

// Also the dead, who may come back until they are corpses
bool isMember(Npc* npc) {
  // Unlike isAnybodyLeft, this doesn't ask get_IsDeath; so a last member who has died but may
  // still come back keeps the sect from ending.
  return npc->get_IsRealPlayerThing() && npc->get_IsSmartRace() && npc->get_IsAlive() && !npc->InTomb && !npc->IsGod;
}

// Not from GetPlayerActiveNpcs: somebody may die while a caller goes through that list, which the next such call fills
// anew.
List<Ref<Npc>> members() { return World::Instance->map->Things->GetNpcsLua(isMember); }

}  // namespace

void SchoolMgr::AddSchoolData(Count kind, int add) {
  // A kind that has no entry yet can't start with a loss or with 0.
  if (!SchoolData.ContainsKey(kind)) GException::G_Assert(add > 0, "the first count of the sect");
  SchoolData[kind] += add;
  if (kind == Count::NumWorker || kind == Count::NumDisciple)
    AchievementMgr::check(Achieved::GameSchoolOwn, float(GetNpcCount()));
  if (kind == Count::NumDisciple)
    AchievementMgr::check(Achieved::GameSchoolDiscipleOwn, float(GetSchoolData(Count::NumDisciple)));
  changed();
}

// Counts the people afresh instead of adjusting the old numbers. A 0 is written only over an
// existing entry, so a kind that never occurred stays without one.
void SchoolMgr::UpdateCount() {
  int disciples = 0, workers = 0;
  for (auto& npc : members()) ++(npc->get_IsDisciple() ? disciples : workers);
  for (auto [kind, count] : {std::pair(Count::NumDisciple, disciples), std::pair(Count::NumWorker, workers)})
    if (count > 0 || SchoolData.ContainsKey(kind)) SchoolData[kind] = count;
  CheckSchoolKill();
}

// Whom the sect doesn't count can be there still: a mod makes its people immortal, or has them change sides or leave
// the map for an hour.
static bool isAnybodyLeft(const List<int>& leaving) {
  return std::ranges::any_of(ThingMgr::Instance->NpcList, [&](const Ref<Npc>& npc) {
    // Those in `leaving` are treated as gone already, just as in endsWithout.
    if (!npc->get_IsSmartRace() || !npc->get_IsAlive() || npc->get_IsDeath() || leaving.Contains(npc->ID)) return false;
    return (npc->IsGod && npc->AtG && npc->get_IsRealPlayerThing()) || ThingStep::HeldByScript::keepsAway(npc);
  });
}

// Asks who is there: the counts lag behind when a script brings people, or when many die at once.
bool SchoolMgr::endsWithout(const List<int>& leaving) const {
  const auto leaves = [&](const Ref<Npc>& npc) { return leaving.Contains(npc->ID); };
  // With no members at all the first test holds too, and only isAnybodyLeft can still save the
  // sect.
  return std::ranges::all_of(members(), leaves) && !isAnybodyLeft(leaving);
}

void SchoolMgr::CheckSchoolKill() {
  // A world that is still marked as newborn, and the modes from Build upwards, can do without
  // people.
  if (World::Instance->Newborn != 0 || GameWatch::Instance()->Mode >= g_emGameMode::Build) return;
  if (endsWithout({})) DoSchoolKill();
}

int SchoolMgr::GetDiscipleMax() const { return GameDefine::GetSchoolMaxDNpc(Level); }

void SchoolMgr::UpNpc2Disciple(Npc* npc) {
  int most = GetDiscipleMax();
  // Those waiting to be received take up places too: with a limit of 10, 8 disciples and 2 waiting
  // leave none. This only opens the choice of a gong; the rank isn't changed here.
  if (GetSchoolData(Count::NumDisciple) + GetSchoolData(Count::WaitReceive) < most) {
    Stage::Get().ShowWindow("Wnd_SelectGongs2", {npc});
    return;
  }
  Stage::Get().ShowMessage(formatText(
      TFMgr::Get("内门弟子数量达到上限:{0}。\n内门弟子数量受门派规模影响。\n你可以扩大门派规模或者将其他弟子踢出"
                 "门派。"),
      most));
}

void SchoolMgr::AddDiscipleCount(Npc* npc) {
  // Only ever rises here, so disciples who leave don't make a later one the first again. The first
  // three are congratulated; the first alone also brings the event and opens the view.
  int count = ++_DiscipleCount;
  if (count <= 3) npc->AddSimpleActionCommand(5, "ksXL", TFMgr::Get("祝贺"), {}, 600);
  GongDef* gong = npc->get_Practice()->get_Gong();
  auto origin = npc->ThingToHuman.get();
  // His origin and his gong must share an element; None on both sides is no match.
  if (gong && origin && origin->ppmax != g_emElementKind::None && origin->ppmax == gong->ElementKind)
    AchievementMgr::check(Achieved::JGZaoHuaSuTi, 0, "2");
  if (count != 1) return;
  GameEventMgr::Instance->TriggerEvent(EventId::FirstDisciple, npc);
  World::Instance->OpenLingView();
}

// --- Leaving ---
bool SchoolMgr::expel(Npc* npc, const char* mood, int leave) {
  // The result tells KickNpc and SaleNpc to stop before they announce anything about somebody who
  // doesn't exist.
  if (!npc) return false;
  EventMgr::Instance->EventTrigger(g_emEvent::NpcBeKick, npc);
  npc->RemoveCommand("ReceiveApprentice");  // those who wait for him are free to ask somebody else
  npc->ChangeRank(g_emNpcRank::Joiner);
  npc->SetCamp(g_emFightCamp::Friend);
  npc->SetBed(nullptr);
  npc->SetPracticePlace(nullptr);
  npc->AddMood(mood);
  npc->Leave = leave;
  if (npc->get_IsOutsTypeNpc()) npc->JobEngine->ClearJob();  // else he would go on to his region, and serve there
  npc->JobEngine->BeginJob(newJob<JobLeaveMap>());
  if (npc->view) npc->view->SetFogReveal(false);
  // Vacates the seat or the halls he led, with the moods and messages that follow from it.
  UpdateNpcRemove(npc);
  return true;
}

void SchoolMgr::KickNpc(int id) {
  // Held by a Ref, as he is still needed after the events below have run.
  Ref npc = Npc::byId(id);
  if (!expel(npc, "BeKick", 1)) return;
  std::string farewell;
  for (auto& other : World::Instance->map->Things->GetActiveNpcs(g_emNpcRaceType::Wisdom, g_emFightCamp::None))
    if (other != npc && !other->get_IsVistor() && other->get_IsAlive())
      farewell += formatText(TFMgr::Get(" 再见,{0}!\n"), other->GetName());
  GameEventMgr::Instance->TriggerEvent(EventId::Farewell, npc, farewell);
  changed();
  AchievementMgr::unlock(AchievementId::CastOut);
  // Comes once he has been expelled, so that the recount can find the sect without people and end
  // it.
  UpdateCount();
  MessageMgr::Instance->CheckThingConditionRemove(npc, true);
}

void SchoolMgr::SaleNpc(int id, int toschool) {
  Ref npc = Npc::byId(id);
  if (!expel(npc, "BeSale", 2)) return;
  // The other sect serves only for its name in the news; nothing is added to it here.
  GameEventMgr::Instance->TriggerEvent(EventId::ToAnotherSect, npc, SchoolGlobleMgr::Instance->GetSchoolName(toschool));
  changed();
  UpdateCount();
}

void SchoolMgr::OnNpcDeath(Thing* t, const List<Value>&) {
  if (Npc* npc = as<Npc>(t)) UpdateNpcRemove(npc);
}

// --- Fengshui ---
g_emFengshuiRank SchoolMgr::meanFengshui() const {
  // Without a rated building there is no mean, and nothing to divide by.
  if (map_FengshuiTol.empty()) return g_emFengshuiRank::Worst;
  return GameDefine::GetSchoollFengshui(FengShuiValue / float(map_FengshuiTol.Count()));
}

// Two cases override the mean, and ApprenticeLevel -1 comes before the runtime switch. The
// achievement in UnitFengshuiTolChange asks meanFengshui instead and so ignores both.
g_emFengshuiRank SchoolMgr::get_FengShui() const {
  if (ApprenticeLevel == -1) return g_emFengshuiRank::Good;
  return RuntimeVar::get_Var()->OpenSchoolFengShuiChange > 0 ? g_emFengshuiRank::Best : meanFengshui();
}

void SchoolMgr::SetUnitFengshui(int id, g_emFengshuiRank rank) {
  // The sum is kept up to date by taking out the old points before adding the new: from 2 to 5 it
  // rises by 3. The new ones are read back from the table as whole numbers, so that a later
  // removal subtracts exactly what was added.
  FengShuiValue -= float(map_FengshuiTol.get(id));
  map_FengshuiTol[id] = int(GameDefine::SchoolFengshuiConvert.get(rank));
  FengShuiValue += float(map_FengshuiTol.get(id));
  UnitFengshuiTolChange();
}

void SchoolMgr::RemoveUnitFengshui(int id) {
  // Subtracted before the entry goes, since the points are read from it.
  FengShuiValue -= float(map_FengshuiTol.get(id));
  map_FengshuiTol.Remove(id);
  UnitFengshuiTolChange();
}

void SchoolMgr::UnitFengshuiTolChange() {
  // Until the sect is founded and the first 5 seconds are over, only the sum is kept and nothing
  // is awarded.
  if (!Created || World::Instance->BeginSecond <= 5) return;
  AchievementMgr::check(Achieved::SchoolFengshui, 0, findEnum("g_emFengshuiRank")->nameOf(int(meanFengshui())));
  CheckTipFengShui();
  if (CheckAllBuildFengshuiBest()) PlayerNews::note(g_emTreasureBookCountKind::Special, 1, {"AllBuildBest"});
}

bool SchoolMgr::CheckAllBuildFengshuiBest() {
  if (!ThingMgr::Instance) return false;
  bool any = false;
  for (auto& [id, points] : map_FengshuiTol) {
    auto building = as<BuildingThing>(ThingMgr::Instance->FindThingByID(id));
    // Ids without a building of the player are passed over. If no other is left, the answer is no,
    // not a hollow yes.
    if (!building || !building->get_IsPlayerThing()) continue;
    any = true;
    auto rank = building->get_FengShui();
    if (rank != g_emFengshuiRank::Best && rank != g_emFengshuiRank::VeryGood) return false;
  }
  return any;
}

void SchoolMgr::CheckTipFengShui() {
  if (TipFengshui || get_FengShui() != g_emFengshuiRank::Best) return;
  // Set before the news goes out, so that a further change of fengshui meanwhile can't award the
  // 300 points twice.
  TipFengshui = true;
  GameEventMgr::Instance->TriggerEvent(EventId::PerfectFengshui, nullptr, get_Name());
  AddScore(g_emSchoolScoreType::Base, 300);
}

// --- The day ---
g_emTimePlanning SchoolMgr::GetTimePlanning() const {
  // The clamp keeps the index within the 24 hours: 23.7 becomes 23.
  return TimePlanning[int(std::clamp(World::Instance->get_DayHour(), 0.f, 23.f))];
}

int SchoolMgr::GetFristEatHour() const {
  for (int hour = 0; hour < 24; ++hour)
    if (TimePlanning[hour] == g_emTimePlanning::Eat) return hour;
  return -1;
}

void SchoolMgr::orderMeals() {
  constexpr int HoursAhead = 4;
  World& world = *World::Instance;
  if (!AutoCook || didday >= world.DayCount || !Created) return;
  int meal = GetFristEatHour();
  // Adding 24 keeps early meals from going below 0: a meal at 2 is ordered at 22, one at 7 at 3. A
  // plan without meals gives -1 and orders nothing.
  if (meal < 0 || int(world.get_DayHour()) != (meal + 24 - HoursAhead) % 24) return;
  // The day is ticked off only on success; without a working kitchen the next call within the same
  // hour tries again.
  if (SendFoodCMD()) didday = world.DayCount;
}

bool SchoolMgr::SendFoodCMD() {
  constexpr const char* Marked = "auto";
  FoodIndex = std::clamp(FoodIndex, 0, FoodNames.Count() - 1);
  Str meal = FoodNames[FoodIndex];
  int wanted = 3 * int(World::Instance->map->Things->GetPlayerActiveNpcs().Count());
  int stock = World::Instance->Warehouse->GetItemCount(meal);
  // Enough in stock, three portions for each person, counts as success too.
  if (stock >= wanted) return true;
  auto kitchens = ThingMgr::Instance->GetThingList(g_emThingType::Building, "Kitchen");
  if (kitchens.empty()) return false;
  std::vector<BuildingProduce*> queues;
  for (auto& thing : kitchens)
    if (auto building = as<BuildingThing>(thing); building && building->ProduceMachine)
      queues.push_back(building->ProduceMachine);
  if (queues.empty()) return false;
  for (auto queue : queues)
    for (int i = queue->GetTaskCount() - 1; i >= 0; --i)
      if (queue->GetTask(i)->flag == Marked) queue->RemoveTask(i);
  // One order for every 4 missing portions, rounded down: 10 people with 5 in stock lack 25, which
  // makes 6 orders. A gap below 4 is left open, unless the stock is empty: then there is at least
  // one.
  int orders = (wanted - stock) / 4;
  if (stock == 0) orders = std::max(orders, 1);
  for (int i = 0; i < orders; ++i)
    if (auto task = queues[i % queues.size()]->AddTask(meal)) {
      task->flag = Marked;
      task->Loop = 1;  // not as often as the player last chose for this dish
    }
  return true;
}

// Limits the sect as a whole; disciples have a limit of their own in GetDiscipleMax.
bool SchoolMgr::hasRoom() { return GetNpcCount() < GameDefine::GetSchoolMaxNpc(Level); }

}  // namespace Tolvaran
