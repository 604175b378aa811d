/*
 * Sends workers exploring: step by step into the dark of the map, or out of the map to a distant
 * place and back. JobExplore waits until a behaviour has put the edge of the dark into the order,
 * then picks a new cell each time a toil succeeds, while OnStepJob sees to meals and decides when
 * he must turn back. JobLeave2Explore walks to an exit, hands the worker to PlacesMgr, idles until
 * the journey is over, and then brings him and his gains home. Both steer themselves by the flags
 * on their toils, and both can outlive their order once NeedCMD is cleared.
 */
#include "work/jobs/exploring_jobs.h"

#include "assets/tf_mgr.h"
#include "core/tasks/coroutine.h"
#include "core/text/format.h"
#include "core/text/name_hash.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/thing_def.h"
#include "game/define/time_words.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "lua/lua_mgr.h"
#include "map/enums/path_end_mode.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/terrain_data.h"
#include "map/things_data.h"
#include "npc/enums/need_type.h"
#include "npc/enums/npc_health_state.h"
#include "npc/mind/npc_needs.h"
#include "npc/npc_body_data.h"
#include "npc/population/sp_npc_mgr.h"
#include "practice/beasts/ling_shou_mgr.h"
#include "story/biographies/npc_biography_mgr.h"
#include "story/events/map_story_mgr.h"
#include "story/messages/message_ids.h"
#include "things/player_news.h"
#include "things/spirits/tong_ling_mgr.h"
#include "things/things_bag.h"
#include "work/behaviours/move_behaviours.h"
#include "work/enums/job_toil_state.h"
#include "work/job_npc_engine.h"
#include "work/jobs/job_func.h"
#include "work/orders/move_commands.h"
#include "work/orders/need_commands.h"
#include "work/toils/carry_toils.h"
#include "work/toils/idle_toils.h"
#include "work/toils/lock_toils.h"
#include "work/toils/toil_goto.h"
#include "world/outer/outspread_mgr.h"
#include "world/outer/places_mgr.h"
#include "world/rpg/rpg_map_mgr.h"
#include "world/schools/school_globle_mgr.h"

namespace Tolvaran {

using Mode_ = g_emPathEndMode;
using Toil_ = g_emJobToilState;
using Flag_ = g_emNpcSpecailFlag;
using Need_ = g_emNeedType;

// --- Into the dark ---

void JobExplore::OnInit(const List<Value>&) {
  gohome = needgohome = false;
  lisKey = List<int>::make();
  eat = 0;
  food = nullptr;
}

// The behaviour that made the job still looks for where the dark begins.
JobBase::Toils JobExplore::GetToilList() {
  // Has three cases. Without the parameter the search is still going on, so a short "Finding" idle
  // polls for it. A key other than 0 is walked to. With 0 there is no edge to walk to, and the
  // brief idle serves to reach OnToilFinish, which picks the first step.
  if (!CMD->has(Param::EdgeOfDark)) return {(new ToilIdle(0.5f, false, TFMgr::Get("规划行程")))->SetFlag("Finding")};
  int key = CMD->get(Param::EdgeOfDark);
  if (key) return {ToilGoto::GotoGrid(key)->SetFogFind(false)};
  return {new ToilIdle(0.1f, false, {}, "Run")};
}

// Each success chooses what follows, and the job lasts as long as something is added. A failed
// toil, or one flagged "Skip" or "GoHome", adds nothing. Once needgohome is set, all searching and
// stepping is passed over for the rest at the end.
void JobExplore::OnToilFinish(ToilBase* toil, Toil_ how) {
  if (how != Toil_::Succeeded || toil->Flag == "Skip" || toil->Flag == "GoHome") return;
  if (!needgohome) {
    if (toil->Flag == "Finding") {
      if (CMD->has(Param::EdgeOfDark)) {
        // The parameter is there by now, so the first toil of the list is the walk or the brief
        // idle, not another "Finding".
        ToilBase* next = AddToil(GetToilList()[0].get());
        if (auto walk = as<ToilGoto>(next)) walk->SetFogFind(false);  // what is added keeps to known land if not told
        return;
      }
      Str plans = TFMgr::Get("规划路线");
      // Half the time he stands and half the time he strolls. Either toil is flagged "Finding", so
      // the order is looked at again when it ends.
      ToilBase* wait = World::RandomRate(0.5f) ? static_cast<ToilBase*>(new ToilIdle(0.5f, false, plans))
                                               : ToilGoto::GotoFreeGrid(Worker->Key, plans);
      return void(AddToil(wait->SetFlag("Finding")));
    }
    if (gohome) return;
    if (int key = nextStep()) {
      lisKey.Add(key);
      return void(AddToil(ToilGoto::GotoGrid(key, Mode_::OnPos, TFMgr::Get("探索")))->SetFogFind(false));
    }
    // Adds no rest, so this job runs out and the next exploration can begin from where he stands.
    if (goesOn()) return;
  }
  AddToil((new ToilIdle(0.5f, false, TFMgr::Get("休息")))->SetFlag("GoHome"));
}

// A cell a little nearer to the order's that hasn't been tried; 0: it is there, or can't go on.
int JobExplore::nextStep() {
  auto grid = GridMgr::Inst.get();
  auto map = Worker->get_map();
  int goal = owner() ? owner()->Key : CMD->get_GridKey();
  // The distance is squared: two cells straight away give 4 and count as there, two and one give 5
  // and don't. It also keeps the length that is divided by below from being 0.
  if (grid->sqrDistance(Worker->Key, goal) < 5) return 0;
  Vec3 from = World::Instance->Key2Position(Worker->Key), way = World::Instance->Key2Position(goal) - from;
  // Looks around a point 3.5 units along the straight line to the goal, so the candidates lie
  // ahead of him and not all around.
  int aim = World::Instance->Position2GridKey(from + way * (3.5f / way.length())), found = 0;
  grid->DoAroundKey(aim, 3, [&](int, int key) {
    if (key == Worker->Key || lisKey.Contains(key) || !map->CheckGridWalkAble(key)) return true;
    auto path = map->PathFind(Worker->Key, key);
    // The first cell that passes ends the search. The limit keeps a single step from crossing much
    // dark land at once.
    if (!path.empty() && darkCost(path) < 11) found = key;
    return found == 0;
  });
  return found;
}

// Adds up the squared length of each move that ends in the dark: 1 for a straight one, 2 for a
// diagonal. Against the limit of 11 in nextStep, ten straight dark moves pass and eleven don't;
// five diagonal ones pass and six don't.
float JobExplore::darkCost(const List<int>& path) const {
  float cost = 0;
  int before = Worker->Key;
  for (int key : path) {
    if (Worker->get_map()->IsInDark(key, true)) cost += GridMgr::Inst->sqrDistance(before, key);
    before = key;
  }
  return cost;
}

ItemThing* JobExplore::provision(const char* tag) const {
  return Worker->Bag ? Worker->Bag->FindItemByTag(tag, false, 0, 9999, eatableFor(Worker)) : nullptr;
}

// Straight on to the next exploration, as long as there is something to eat and to drink.
bool JobExplore::goesOn() const {
  if (!provision("Food") || !provision("Water")) return false;
  auto next = Worker->JobEngine->TryFindJob();
  return next && next->jobdef == jobdef;
}

// Runs as the final rest begins. If he stops of his own accord the order is done, and NeedCMD is
// cleared first so that the job can go on without it. If need drives him home the order is left
// for OnLeaveJob to judge.
void JobExplore::OnToilBegin(ToilBase* toil) {
  if (!toil || toil->Flag != "GoHome" || needgohome) return;
  gohome = true;
  NeedCMD = false;
  if (CMD) CMD->FinishCommand();
}

void JobExplore::OnEnterJob(KStateQUnit*) {
  Worker->AddModifier("SysExploreModifier");
  Worker->SetSpecialFlag(Flag_::CarryKind, 4);
  listen();
}

// Called on entering and again after loading, since a subscription isn't part of the saved fields.
// OnLeaveJob takes it off.
void JobExplore::listen() { Worker->EventOnChangeKey += method(this, &JobExplore::OnChangeKey); }

// Ends the job at the first cell of the living area, but only on the way home; he may start out
// from such a cell.
void JobExplore::OnChangeKey(int) {
  if (gohome && Worker->IsInAreaLife) FinishJob();
}

void JobExplore::OnStepJob(float dt, KStateQUnit*) {
  // A meal takes one second, and needs aren't looked at meanwhile. With steps of 0.4 it goes 0.6,
  // 0.2, -0.2 and ends on the third. The food is consumed at the end, so a meal cut short costs
  // nothing.
  if (eat > 0) {
    if ((eat -= dt) > 0) return;
    Worker->RemoveModifier("SysExploreEatModifier");
    if (food) {
      Worker->EatItem(food);
      food->SubCount(1);
    }
    food = nullptr;
    return;
  }
  // Hunger goes before thirst: who has both eats first, and drinks in a later step if he is still
  // thirsty.
  bool hungry = Worker->Needs->GetNeedLevel(Need_::Food) >= 2, thirsty = Worker->Needs->GetNeedLevel(Need_::Water) >= 2;
  if (!hungry && !thirsty) {
    // Once set it stays set, even if the need for rest falls again.
    needgohome |= Worker->Needs->GetNeedLevel(Need_::Rest) >= 2;
    return;
  }
  food = provision(hungry ? "Food" : "Water");
  if (!food) {
    needgohome = true;
    return;
  }
  Worker->AddModifier("SysExploreEatModifier");
  eat = 1;
}

// The order is finished unless need drove him home before he saw the goal. Even then a lit goal
// within a squared distance of 16 will do: 4 cells away it is finished, 5 cells away (25) it
// remains for another try.
void JobExplore::OnLeaveJob(KStateQUnit*) {
  if (CMD) {
    int goal = CMD->get_GridKey();
    bool seen = GridMgr::Inst->sqrDistance(Worker->Key, goal) <= 16 && !Worker->get_map()->IsInDark(goal, true);
    if (!needgohome || seen) CMD->FinishCommand();
  }
  Worker->RemoveModifier("SysExploreModifier");
  // Taken off here too, because the job may be left in the middle of a meal.
  Worker->RemoveModifier("SysExploreEatModifier");
  Worker->SetSpecialFlag(Flag_::CarryKind, 0);
  Worker->EventOnChangeKey -= method(this, &JobExplore::OnChangeKey);
}

// Only the ID is stored, as food isn't a SAVED field; OnAfterLoad turns it back into the item.
void JobExplore::OnGetSaveData(SL_Job* data) { data->nP1 = idOf(food); }

// The game was saved while he looked for it.
static Task<> findPathAgain(Ref<Command> cmd, Ref<Npc> npc) {
  co_await KWaitForFixedStep(1);  // until the loaded game begins
  co_await BehaviourExplore::FindPath(cmd, npc);
}

void JobExplore::OnAfterLoad(SL_Job* data) {
  if (data) food = thingOf<ItemThing>(data->nP1);
  // A loaded job that is already running needs its subscription back; one that hasn't begun
  // subscribes in OnEnterJob.
  if (State == Toil_::Runing) listen();
  if (CMD && !CMD->has(Param::EdgeOfDark)) KCoroutine::StartCoroutine(findPathAgain(CMD, Worker));
}

Str JobExplore::GetDesc() {
  Str desc = JobBase::GetDesc();
  return eat > 0 && food ? formatText(TFMgr::Get("{0} 享用:{1}"), desc, food->GetName()) : desc;
}

// --- Into the outer world ---

void JobLeave2Explore::OnInit(const List<Value>&) {
  CantInterruptJob = true;
  backing = point = false;
}

// Those who go to the same place leave at the same spot.
static int exitTo(Npc* npc, const Str& place) {
  // Turns the name of the place into a cell on the map's edge. With size 100 and hash 401, 401 / 4
  // is 100, 100 % 31 is 7, so at is 37; 401 % 4 is 1, which gives the cell (99, 37). Dividing by 4
  // first keeps the position from depending on the bits that choose the side.
  int size = GridMgr::Inst->Size;
  uint32_t hash = uint32_t(nameHash(std::string_view(place)));
  int at = size * 3 / 10 + int(hash / 4 % uint32_t(size * 3 / 10 + 1)), side = hash % 4;
  int edge = GridMgr::Inst->P2Key(side == 0 ? 0 : side == 1 ? size - 1 : at, side == 2 ? 0 : side == 3 ? size - 1 : at);
  int found = edge;
  // Takes the first cell near the edge that he can reach. If there is none, the edge cell itself
  // is returned.
  GridMgr::Inst->DoAroundKey(edge, 25, [&](int, int key) {
    if (npc->get_map()->CheckPath(npc, key, Mode_::OnPos, {.seen = false}) <= 0) return true;
    found = key;
    return false;
  });
  return found;
}

static ToilGoto* flyTo(int key, Mode_ mode, const char* flag) {
  auto toil = ToilGoto::GotoGrid(key, mode)->SetFogFind(false);
  toil->justfly = true;
  toil->SetFlag(flag);
  return toil;
}

static const char* whatIsDoneThere(bool stays) { return stays ? "驻扎" : "历练"; }

// Goes to the exit, then idles under "Back" for the whole journey. It is the success of that idle
// that starts the return.
JobBase::Toils JobLeave2Explore::GetToilList() {
  auto order = as<CommandGoMapExplore>(CMD.get());
  return {flyTo(exitTo(Worker, order->place), Mode_::OnPos, "Leave"),
          (new ToilIdle(-1, false, TFMgr::Get(whatIsDoneThere(order->istary))))->SetFlag("Back")};
}

// Whoever is still on the way, or already on the way home, isn't stationed anywhere, and sees no sights yet.
Str JobLeave2Explore::GetDesc() {
  using enum MapExploreData::Leg;
  // Without a journey on record the ordinary description serves. The time left goes to every text,
  // but only those with {0} show it: a NeedTime of 10 with a StageP of 4 leaves 6.
  MapExploreData* trip = PlacesMgr::Instance->journeyOf(Worker->ID);
  if (!jobdef || !trip) return JobBase::GetDesc();
  const bool isDying = Worker->get_BodyData()->WaitDead;
  const char* way = trip->Stage == There     ? whatIsDoneThere(trip->IsStay)
                    : trip->Stage == Outward ? "{0}后到"
                    : isDying                ? "垂危，{0}后到家"
                                             : "{0}后到家";
  return formatText(TFMgr::Get("({0}){1}.."), jobdef->DisplayName,
                    TFMgr::Get(way, {lengthOfTime(trip->NeedTime - trip->StageP)}));
}

static void tellBeast(const char* event, Npc* traveller, const char* name) {
  if (LingShouMgr::Instance) LingShouMgr::Instance->AddEvent(event, traveller, name);
}

void JobLeave2Explore::OnToilBegin(ToilBase* toil) {
  if (toil && toil->Flag == "Leave") tellBeast("ExploreLeave", Worker, "ELeave");
  // From here on OnStepJob may end the job as soon as he is near home.
  if (toil && toil->Flag == "Backing") backing = true;
}

void JobLeave2Explore::OnToilFinish(ToilBase* toil, Toil_ how) {
  if (how != Toil_::Succeeded) return;
  if (toil->Flag == "Leave") setOut();
  if (toil->Flag != "Back") return;
  comeBack();
  tellBeast("ExploreBack", Worker, "EBack");
}

// Puts the journey on record, after which the job no longer depends on the order.
void JobLeave2Explore::setOut() {
  auto order = as<CommandGoMapExplore>(CMD.get());
  Worker->EnterMapExplore();
  PlacesMgr::Instance->AddNpcMapExplore(Worker, order->place, order->istary);
  NeedCMD = false;
  // A count of -1 repeats without end. Otherwise a count of 3 becomes 2 and the order stays, while
  // 1 becomes 0 and finishes it. A count of 0 finishes it at once and isn't lowered below zero.
  if (order->count == -1) return;
  order->RefushCreateTime(0);
  if (order->count == 0 || --order->count == 0) order->FinishCommand();
}

// Deaths are put off while he is away. Whether he lives, though weary.
bool JobLeave2Explore::survives() {
  if (Worker->get_BodyData() && Worker->get_BodyData()->CheckWaitDie()) return false;
  // Costs him 10 to 30 percent of his maximum: with 200, between 20 and 60.
  if (Worker->get_GongKind() != g_emGongKind::God)
    Worker->AddLing(-World::RandomRange(0.1f, 0.3f) * Worker->get_MaxLing());
  return true;
}

// Adds no toil if he died, so there is no walk home. A place for the gains is looked for only if
// there are any; otherwise he heads for a random cell of the living area.
void JobLeave2Explore::comeBack() {
  if (!survives()) return;
  auto map = Worker->get_map();
  BuildingThing* drop = nullptr;
  if (!Worker->AwardItems.empty())
    drop = map->Things->FindBuilding(Worker, 9999, {}, {.best = true, .name = "ExploreBackPlace"});
  // Tells OnStepJob to let him walk all the way to the building instead of stopping once he is
  // near home.
  point = drop;
  if (drop) {
    auto walk = ToilGoto::GotoThing(drop, Mode_::Touch, 0, false, TFMgr::Get("放下收获"));
    walk->SetFlag("Backing");
    return void(AddToil(walk)->SetFogFind(false));
  }
  int home = map->GetRandomWalkAbleKeyinLifeArea();
  // The random cell may be blocked, so a walkable one close by is taken instead.
  if (!map->CheckGridWalkAble(home)) home = map->GetWalkableAround(home, 5);
  AddToil(flyTo(home, Mode_::Immediately, "Backing"));
}

void JobLeave2Explore::OnEnterJob(KStateQUnit*) {
  Worker->SetSpecialFlag(Flag_::MapExploring, 1);
  Worker->AddSpecialFlag(Flag_::FLAG_CANNOT_UNEQUPT);
  // A mark left from before would make GetDesc call him dying on the way home.
  if (Worker->get_BodyData()) Worker->get_BodyData()->WaitDead = false;
}

void JobLeave2Explore::OnStepJob(float, KStateQUnit*) {
  // Without a building to reach, being in the activity scope is enough, and the rest of the way is
  // dropped.
  if (backing && !point && Worker->get_map()->IsInActivityScope(Worker->Key)) return FinishJob();
  ToilBase* toil = GetCurToil();
  if (toil && toil->Flag == "Back" && !Worker->get_IsHide()) Worker->LeaveMapExplore();
}

// Runs for every end of the job, so gains, companions and animals are put down wherever he is,
// even if he never reached the building. The message is sent only if there were gains to drop.
void JobLeave2Explore::OnLeaveJob(KStateQUnit*) {
  Worker->RemoveSpecialFlag(Flag_::MapExploring);
  Worker->RemoveSpecialFlag(Flag_::FLAG_CANNOT_UNEQUPT);
  if (Worker->DropAllAwardItem()) PlayerNews::message(MessageId::BroughtThingsHome, Worker, {}, Worker->Key);
  Worker->DropGrabJoiner();
  Worker->DropAuctionItems();
  Worker->DropCatchAnimal();
  Worker->AddModifier("Modifier_Sys_CanNotExperienceHide");
  // Called for its effect, not its answer: a death that was put off is settled even when the job
  // ended without comeBack.
  survives();
  if (Worker->CheckHealthState(g_emNpcHealthState::Coma)) tellBeast("ExploreBackComa", Worker, "EComaBack");
}

}  // namespace Tolvaran

#include "work/jobs/exploring_jobs.inc"
