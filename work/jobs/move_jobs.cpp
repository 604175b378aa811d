#include "work/jobs/move_jobs.h"

#include "assets/tf_mgr.h"
#include "core/text/convert.h"
#include "core/text/format.h"
#include "core/text/name_hash.h"
#include "core/text/string_util.h"
#include "defs/command_type_def.h"
#include "defs/item_data.h"
#include "defs/thing_def.h"
#include "fight/enums/fight_camp.h"
#include "game/enums/game_mode.h"
#include "game/game_watch.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "lua/lua_mgr.h"
#include "map/enums/grid_dir.h"
#include "map/enums/path_end_mode.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/spread_map_data.h"
#include "map/terrain_data.h"
#include "map/things_data.h"
#include "npc/enums/need_type.h"
#include "npc/enums/npc_health_state.h"
#include "npc/enums/npc_specail_flag.h"
#include "npc/mind/npc_needs.h"
#include "npc/npc_body_data.h"
#include "npc/population/sp_npc_mgr.h"
#include "practice/beasts/ling_shou_mgr.h"
#include "practice/enums/gong_kind.h"
#include "story/biographies/npc_biography_mgr.h"
#include "story/events/map_story_mgr.h"
#include "story/messages/message_ids.h"
#include "things/player_news.h"
#include "things/spirits/tong_ling_mgr.h"
#include "things/tag_data.h"
#include "things/things_bag.h"
#include "work/enums/job_toil_state.h"
#include "work/job_npc_engine.h"
#include "work/jobs/job_func.h"
#include "work/orders/move_commands.h"
#include "work/reach.h"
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

static bool hasTag(Thing* thing, const Str& tag) { return thing->TagData && thing->TagData->CheckTag(tag); }

// --- Where the player points ---

JobBase::Toils JobMoveTo::GetToilList() { return {new ToilIdle(1)}; }

ToilGoto* JobMoveTo::walk() const { return as<ToilGoto>(GetCurToil()); }

void JobMoveTo::OnStepJob(float dt, KStateQUnit*) {
  auto order = static_cast<CommandMoveTo*>(CMD.get());
  if (!order) return;
  g_emGridDir turn{};
  int key = order->GetNext(Worker, turn);
  bool steered = order->get_IsMoveDir();
  if (auto toil = walk()) toil->stayInToil = steered;
  Vec3 dir(order->dirx, order->diry), step = Worker->Pos;
  if (steered)
    step = stepInDirection(key, dir);
  else if (key > 0 && key != LastTarget)
    step = World::Instance->Key2Position(key);
  if (distance(step, Worker->Pos) >= 1e-5f) {
    send(step, order->dirx, order->diry);
    LastTarget = key;
  } else if (auto toil = walk()) {
    toil->dirx = order->dirx, toil->diry = order->diry, toil->dir = steered;
  }
  if (turn != g_emGridDir::Null) Worker->Face2Pos(Worker->Pos + dir);
  if (GameWatch::Instance()->Mode == g_emGameMode::RPG && Worker->get_IsPlayerThing()) {
    bool near = !steered && walk() && distance(walk()->GetPathEndPos(), Worker->Pos) < 2;
    Worker->RPGJumpStep(dt, RPGMapMgr::Instance->JumpMove && !near);
  }
}

Vec3 JobMoveTo::stepInDirection(int key, Vec3 dir) const {
  Vec3 at = Worker->Pos;
  if (key > 0 && key == LastTarget) return at;
  float most = float(GridMgr::Inst->Size - 1);
  Vec3 step = at;
  if (key > 0) {
    int size = GridMgr::Inst->Size;
    if (key % size == Worker->Key % size) dir.x = 0;
    if (key / size == Worker->Key / size) dir.y = 0;
    float largest = std::max(std::abs(dir.x), std::abs(dir.y));
    if (largest > 0) step = at + dir / largest;
  } else if (Worker->IsFlying || Worker->get_map()->CheckGridWalkAble(Worker->Key)) {
    step = WorkerDirEndPos(dir.x, dir.y);
  }
  return {std::clamp(step.x, 0.f, most), std::clamp(step.y, 0.f, most), at.z};
}

// Where the way in this direction first comes to a whole number.
Vec3 JobMoveTo::WorkerDirEndPos(float mx, float my) const {
  Vec3 at = Worker->Pos;
  auto until = [](float from, float by) {
    if (by == 0) return std::numeric_limits<float>::infinity();
    return ((by > 0 ? std::floor(from) + 1 : std::ceil(from) - 1) - from) / by;
  };
  float t = std::min(until(at.x, mx), until(at.y, my));
  return std::isfinite(t) ? at + Vec3(mx, my) * t : at;
}

void JobMoveTo::send(Vec3 step, int dirx, int diry) {
  ToilGoto* toil = walk();
  bool fresh = !toil;
  if (fresh) toil = ToilGoto::GotoPosition(step)->SetFogFind(false);
  toil->dirx = dirx, toil->diry = diry;
  toil->dir = toil->stayInToil = dirx || diry;
  toil->targetPos = step;
  if (!fresh) return toil->FindPathFlag();
  AddToil(toil);
  if (ToilBase* waiting = GetCurToil(); waiting && waiting != toil) waiting->FinishToil(true);
  Worker->PlayAnimation(Worker->CurAni);
}

void JobMoveTo::OnLeaveJob(KStateQUnit*) {
  if (Did && CMD) CMD->FinishCommand();
}

// --- A place to stay at ---

// Movement, seconds, script.
static Str stayData(Command* cmd, size_t part) {
  auto parts = splitText(cmd->def->SParam, "|");
  return part < parts.size() ? Str(parts[part]) : Str();
}

JobBase::Toils JobGotoAndStay::GetToilList() {
  float seconds = parseFloat(stayData(CMD, 1)).value_or(0);
  return {ToilGoto::GotoThing(owner()), new ToilIdle(seconds, false, CMD->def->SParam2, stayData(CMD, 0))};
}
void JobGotoAndStay::OnLeaveJob(KStateQUnit*) {
  if (Str script = Did && CMD ? stayData(CMD, 2) : Str(); !script.empty())
    LuaMgr::Instance->NpcDoLua(Worker, script, {{"it", owner()}});
}
Str JobGotoAndStay::GetDesc() { return CMD && !CMD->def->SParam2.empty() ? CMD->def->SParam2 : JobBase::GetDesc(); }

// --- Off a bad cell ---

void JobGoToWalkable::OnPreStart(Npc* npc) {
  target =
      npc->get_map()->GetWalkableAround(npc->Key, 50, true, 0, [npc](int key) { return npc->CheckKeyStayOK(key); });
}
JobBase::Toils JobGoToWalkable::GetToilList() {
  if (target <= 0) return {new ToilIdle(5)};
  bool walks = Worker->get_map()->CheckPath(Worker, target, Mode_::OnPos) > 0;
  return {ToilGoto::GotoGrid(target, walks ? Mode_::OnPos : Mode_::Immediately)};
}
Str JobGoToWalkable::GetDesc() { return TFMgr::Get("移动"); }

void JobNpcLeaveDanger_Special::OnPreStart(Npc* npc) {
  target =
      npc->get_IsPlayerThing() ? npc->get_map()->GetRandomWalkAbleKeyinLifeArea() : GetWalkableAndStayOkNode(npc, 50);
}
int JobNpcLeaveDanger_Special::GetWalkableAndStayOkNode(Npc* npc, int r) const {
  auto map = npc->get_map();
  int found = 0;
  GridMgr::Inst->DoAroundKey(npc->Key, r, [&](int, int key) {
    if (key != npc->Key && map->CheckGridWalkAble(key) && npc->CheckKeyStayOK(key, true)) found = key;
    return found == 0;
  });
  return found ? found : map->GetRandomWalkAbleKeyinLifeArea();
}
JobBase::Toils JobNpcLeaveDanger_Special::GetToilList() {
  if (Worker->get_map()->CheckPath(Worker->Key, target) > 0) return {ToilGoto::GotoGrid(target)};
  bool disciple = Worker->get_IsDisciple();
  auto magic = new ToilIdle(5, false, TFMgr::Get(disciple ? "避灾之法" : "挖地离开"), disciple ? "zzsf02" : "wakeng");
  return {magic->SetFlag("Teleport")};
}
void JobNpcLeaveDanger_Special::OnToilFinish(ToilBase* toil, Toil_) {
  if (toil->Flag == "Teleport") Worker->SetPostion(target);
}
Str JobNpcLeaveDanger_Special::GetDesc() {
  ToilBase* toil = GetCurToil();
  return toil && toil->Flag == "Teleport" ? toil->GetDesc() : TFMgr::Get("移动");
}

// --- Off the map ---

void JobLeaveMap::OnInit(const List<Value>& objs) {
  Rob = !objs.empty() && objs[0].to<bool>();
  BuildingId = ItemID = 0;
}

JobBase::Toils JobLeaveMap::GetToilList() {
  auto toils = Toils::make();
  if (Rob) planRobbery(toils);
  for (auto& toil : JobFunc::GetLeaveMapToilList(Worker)) toils.Add(toil);
  return toils;
}

void JobLeaveMap::planRobbery(Toils toils) {
  auto things = Worker->get_map()->Things;
  if (World::RandomRate(0.3f)) {
    auto outside = [](BuildingThing* b) { return !b->AtRoom && World::RandomRate(0.3f); };
    if (auto building = things->FindBuilding(Worker, 20, {}, 0, false, false, 0, 9999, outside)) {
      BuildingId = building->ID;
      toils.Add(ToilGoto::GotoThing(building)->SetFlag("Fire"));
    }
  }
  auto loose = [](ItemThing* it) { return !it->AtRoom && !hasTag(it, "_StoneBox") && !it->get_IsInRemote(); };
  auto item = things->FindItem(Worker, 100, {}, 0, true, "_Rate", 0, 9999, loose);
  if (!item) return;
  ItemID = item->ID;
  int count = std::min(std::min(30, item->get_FreeCount()), Worker->GetCarryCount(item->def));
  item->Lock->Lock(Worker, count);
  toils.Add(ToilGoto::GotoGrid(item->Key, Mode_::Touch)->SetFlag("RobingItem"));
  toils.Add(new ToilIdle(5, false, TFMgr::Get("犹豫不决"), "ksLRDL"));
  toils.Add(new ToilLockThing(item, count, true));
  toils.Add((new ToilPickUp(item, count))->SetFlag("RobItem"));
}

void JobLeaveMap::OnToilFinish(ToilBase* toil, Toil_ how) {
  if (how != Toil_::Succeeded) return;
  if (toil->Flag == "Fire") {
    if (auto building = thingOf<BuildingThing>(BuildingId); building && building->IsValid)
      Worker->get_map()->Spread->AddFireAtKey(building->Key, 1);
  } else if (toil->Flag == "RobingItem") {
    PlayerNews::message(MessageId::Looting, Worker);
  } else if (toil->Flag == "RobItem" && Worker->get_ItemInHand()) {
    PlayerNews::message(MessageId::Robbed, Worker, Worker->get_ItemInHand()->GetName());
  }
}

void JobLeaveMap::OnLeaveJob(KStateQUnit*) {
  if (auto item = thingOf<ItemThing>(ItemID)) item->Lock->UnLockAllByOwner(Worker);
  if (Did) gone();
}

void JobLeaveMap::gone() {
  bool greatPower = Worker->bDaNeng && Worker->GetSchoolID() == 0 && Worker->Camp == g_emFightCamp::Enemy;
  if (Worker->HasSpecialFlag(Flag_::FLAG_VISTOR_FLAG)) SchoolGlobleMgr::Instance->guestLeft(Worker);
  if (int seed = Worker->get_JiangHuSeed(); seed > 0) SchoolGlobleMgr::Instance->comeHome(seed);
  if (greatPower && SpNpcMgr::Instance && SpNpcMgr::Instance->CanHasSpNpc())
    return SpNpcMgr::Instance->SpNpcEscape(Worker);
  if (Worker->Leave == 1)
    NpcBiographyMgr::Instance->AddNpcBiography(
        Worker, int(Worker->get_IsDisciple() ? BiographyType::DiscipleLeft : BiographyType::WorkerLeft));
  Worker->DestroySelf();
}

void JobLcOutpread::OnInit(const List<Value>& objs) {
  rname = objs[0], waitsec = objs[1], mapstory = objs[2], desc = objs[3], effectid = objs[4];
}
JobBase::Toils JobLcOutpread::GetToilList() { return {new ToilIdle(waitsec, false, {}, "Sleep")}; }
void JobLcOutpread::OnEnterJob(KStateQUnit*) {
  Stage::Get().ShowEffect(effectid, Worker->Pos, 3);
  Worker->SetSpecialFlag(Flag_::FLAG_INVISIBLE_THING, 1);
}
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

void JobLcSchool::OnInit(const List<Value>& objs) {
  JobLcOutpread::OnInit(objs);
  schoolid = objs[0];
}
void JobLcSchool::tellStory() {
  if (mapstory.empty()) return;
  Dict<Str, Str> words{{"[SCHOOL]", SchoolGlobleMgr::Instance->GetSchoolName(schoolid)}};
  MapStoryMgr::Instance->TriggerStorySelection(mapstory, Worker, {}, nullptr, {}, nullptr, words);
}

// --- Into the dark ---

static bool edible(ItemThing* item) {
  return item->def->Item && item->def->Item->Food && item->def->Item->Food->EatDirectable > 0;
}

void JobExplore::OnInit(const List<Value>&) {
  gohome = needgohome = false;
  lisKey = List<int>::make();
  eat = 0;
  food = nullptr;
}

// The behaviour that made the job still looks for where the dark begins.
JobBase::Toils JobExplore::GetToilList() {
  if (!CMD->_WP0) return {(new ToilIdle(0.5f, false, TFMgr::Get("规划行程")))->SetFlag("Finding")};
  int key = CMD->get_WorkParam0();
  if (key) return {ToilGoto::GotoGrid(key)->SetFogFind(false)};
  return {new ToilIdle(0.1f, false, {}, "Run")};
}

void JobExplore::OnToilFinish(ToilBase* toil, Toil_ how) {
  if (how != Toil_::Succeeded || toil->Flag == "Skip" || toil->Flag == "GoHome") return;
  if (!needgohome) {
    if (toil->Flag == "Finding") {
      if (CMD->_WP0) return void(AddToil(GetToilList()[0].get()));
      Str plans = TFMgr::Get("规划路线");
      ToilBase* wait = World::RandomRate(0.5f) ? static_cast<ToilBase*>(new ToilIdle(0.5f, false, plans))
                                               : ToilGoto::GotoFreeGrid(Worker->Key, plans);
      return void(AddToil(wait->SetFlag("Finding")));
    }
    if (gohome) return;
    if (int key = nextStep()) {
      lisKey.Add(key);
      return void(AddToil(ToilGoto::GotoGrid(key, Mode_::OnPos, TFMgr::Get("探索"))->SetFogFind(false)));
    }
    if (goesOn()) return;
  }
  AddToil((new ToilIdle(0.5f, false, TFMgr::Get("休息")))->SetFlag("GoHome"));
}

// A cell a little nearer to the order's that hasn't been tried; 0: it is there, or can't go on.
int JobExplore::nextStep() {
  auto grid = GridMgr::Inst.get();
  auto map = Worker->get_map();
  int goal = owner() ? owner()->Key : CMD->get_GridKey();
  if (grid->sqrDistance(Worker->Key, goal) < 5) return 0;
  Vec3 from = World::Instance->Key2Position(Worker->Key), way = World::Instance->Key2Position(goal) - from;
  int aim = World::Instance->Position2GridKey(from + way * (3.5f / way.length())), found = 0;
  grid->DoAroundKey(aim, 3, [&](int, int key) {
    if (key == Worker->Key || lisKey.Contains(key) || !map->CheckGridWalkAble(key)) return true;
    auto path = map->PathFind(Worker->Key, key);
    if (!path.empty() && darkCost(path) < 11) found = key;
    return found == 0;
  });
  return found;
}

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
  return Worker->Bag ? Worker->Bag->FindItemByTag(tag, false, 0, 9999, edible) : nullptr;
}

// Straight on to the next exploration, as long as there is something to eat and to drink.
bool JobExplore::goesOn() const {
  if (!provision("Food") || !provision("Water")) return false;
  auto next = Worker->JobEngine->TryFindJob();
  return next && next->jobdef == jobdef;
}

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

void JobExplore::listen() { Worker->EventOnChangeKey += method(this, &JobExplore::OnChangeKey); }
void JobExplore::OnChangeKey(int) {
  if (gohome && Worker->IsInAreaLife) FinishJob();
}

void JobExplore::OnStepJob(float dt, KStateQUnit*) {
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
  if (needgohome) return;
  bool hungry = Worker->Needs->GetNeedLevel(Need_::Food) >= 2, thirsty = Worker->Needs->GetNeedLevel(Need_::Water) >= 2;
  if (!hungry && !thirsty) {
    needgohome = Worker->Needs->GetNeedLevel(Need_::Rest) >= 2;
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

void JobExplore::OnLeaveJob(KStateQUnit*) {
  if (CMD) {
    int goal = CMD->get_GridKey();
    bool seen = GridMgr::Inst->sqrDistance(Worker->Key, goal) <= 16 && !Worker->get_map()->IsInDark(goal, true);
    if (!needgohome || seen) CMD->FinishCommand();
  }
  Worker->RemoveModifier("SysExploreModifier");
  Worker->RemoveModifier("SysExploreEatModifier");
  Worker->SetSpecialFlag(Flag_::CarryKind, 0);
  Worker->EventOnChangeKey -= method(this, &JobExplore::OnChangeKey);
}

void JobExplore::OnGetSaveData(SL_Job* data) { data->nP1 = idOf(food); }
void JobExplore::OnAfterLoad(SL_Job* data) {
  if (data) food = thingOf<ItemThing>(data->nP1);
  if (State == Toil_::Runing) listen();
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
  int size = GridMgr::Inst->Size;
  uint32_t hash = uint32_t(nameHash(std::string_view(place)));
  int at = size * 3 / 10 + int(hash / 4 % uint32_t(size * 3 / 10 + 1)), side = hash % 4;
  int edge = GridMgr::Inst->P2Key(side == 0 ? 0 : side == 1 ? size - 1 : at, side == 2 ? 0 : side == 3 ? size - 1 : at);
  int found = edge;
  GridMgr::Inst->DoAroundKey(edge, 25, [&](int, int key) {
    if (npc->get_map()->CheckPath(npc, key, Mode_::OnPos, false, false, true) <= 0) return true;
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

JobBase::Toils JobLeave2Explore::GetToilList() {
  auto order = static_cast<CommandGoMapExplore*>(CMD.get());
  return {flyTo(exitTo(Worker, order->place), Mode_::OnPos, "Leave"),
          (new ToilIdle(-1, false, TFMgr::Get(order->istary ? "驻扎" : "历练")))->SetFlag("Back")};
}

static void tellBeast(const char* event, Npc* traveller, const char* name) {
  if (LingShouMgr::Instance) LingShouMgr::Instance->AddEvent(event, traveller, name);
}

void JobLeave2Explore::OnToilBegin(ToilBase* toil) {
  if (toil && toil->Flag == "Leave") tellBeast("ExploreLeave", Worker, "ELeave");
  if (toil && toil->Flag == "Backing") backing = true;
}

void JobLeave2Explore::OnToilFinish(ToilBase* toil, Toil_ how) {
  if (how != Toil_::Succeeded) return;
  if (toil->Flag == "Leave") setOut();
  if (toil->Flag != "Back") return;
  comeBack();
  tellBeast("ExploreBack", Worker, "EBack");
}

void JobLeave2Explore::setOut() {
  auto order = static_cast<CommandGoMapExplore*>(CMD.get());
  Worker->EnterMapExplore();
  PlacesMgr::Instance->AddNpcMapExplore(Worker, order->place, order->istary);
  NeedCMD = false;
  if (order->count == -1) return;
  order->RefushCreateTime(0);
  if (order->count == 0 || --order->count == 0) order->FinishCommand();
}

void JobLeave2Explore::comeBack() {
  if (Worker->get_BodyData() && Worker->get_BodyData()->CheckWaitDie()) return;
  if (Worker->get_GongKind() != g_emGongKind::God)
    Worker->AddLing(-World::RandomRange(0.1f, 0.3f) * Worker->get_MaxLing());
  auto map = Worker->get_map();
  BuildingThing* drop = nullptr;
  if (!Worker->AwardItems.empty())
    drop = map->Things->FindBuilding(Worker, 9999, {}, 0, false, true, 0, 9999, {}, "ExploreBackPlace");
  point = drop;
  if (drop)
    return void(AddToil(ToilGoto::GotoThing(drop, Mode_::Touch, 0, false, TFMgr::Get("放下收获"))
                            ->SetFogFind(false)
                            ->SetFlag("Backing")));
  AddToil(flyTo(map->GetRandomWalkAbleKeyinLifeArea(), Mode_::Immediately, "Backing"));
}

void JobLeave2Explore::OnEnterJob(KStateQUnit*) {
  Worker->SetSpecialFlag(Flag_::MapExploring, 1);
  Worker->AddSpecialFlag(Flag_::FLAG_CANNOT_UNEQUPT);
  if (Worker->get_BodyData()) Worker->get_BodyData()->WaitDead = false;
}

void JobLeave2Explore::OnStepJob(float, KStateQUnit*) {
  if (backing && !point && Worker->get_map()->IsInActivityScope(Worker->Key)) return FinishJob();
  ToilBase* toil = GetCurToil();
  if (toil && toil->Flag == "Back" && !Worker->get_IsHide()) Worker->LeaveMapExplore();
}

void JobLeave2Explore::OnLeaveJob(KStateQUnit*) {
  Worker->RemoveSpecialFlag(Flag_::MapExploring);
  Worker->RemoveSpecialFlag(Flag_::FLAG_CANNOT_UNEQUPT);
  if (Worker->DropAllAwardItem()) PlayerNews::message(MessageId::BroughtThingsHome, Worker, {}, Worker->Key);
  Worker->DropGrabJoiner();
  Worker->DropAuctionItems();
  Worker->DropCatchAnimal();
  Worker->AddModifier("Modifier_Sys_CanNotExperienceHide");
  if (Worker->CheckHealthState(g_emNpcHealthState::Coma)) tellBeast("ExploreBackComa", Worker, "EComaBack");
}

// --- Rituals ---

ItemThing* JobDiMuWish::Pick::get_item() const { return thingOf<ItemThing>(thingid); }

void JobDiMuWish::OnPreStart(Npc* npc) {
  picks = List<Ref<Pick>>::make();
  int need = CMD->def->Param;
  for (auto& item : npc->get_map()->Things->FindItems(npc, 9999, need, CMD->def->SParam)) {
    int count = std::min(need, item->get_FreeCount());
    if (count <= 0) continue;
    auto pick = make<Pick>();
    pick->thingid = item->ID;
    pick->count = count;
    picks.Add(pick);
    need -= count;
  }
}

JobBase::Toils JobDiMuWish::GetToilList() {
  auto toils = Toils::make();
  for (auto& pick : picks) toils.Add(new ToilLockThing(pick->get_item(), pick->count));
  for (auto& pick : picks) {
    toils.Add(ToilGoto::GotoThing(pick->get_item()));
    toils.Add(new ToilLockThing(pick->get_item(), pick->count, true));
    toils.Add(new ToilPickUp(pick->get_item(), pick->count));
  }
  toils.Add(ToilGoto::GotoThing(owner()));
  toils.Add(new ToilIdle(3, false, TFMgr::Get("许愿"), "ketou"));
  return toils;
}

void JobDiMuWish::OnLeaveJob(KStateQUnit*) {
  if (!Did) return;
  if (auto offering = Worker->PutDownItem()) ThingMgr::Instance->RemoveThing(offering);
  MapStoryMgr::Instance->TriggerStorySelection("DiMuWish", Worker, {}, nullptr, {}, owner());
  if (CMD) CMD->FinishCommand();
}

JobBase::Toils JobJGTunShi::GetToilList() {
  auto item = static_cast<CommandJGTunShi*>(CMD.get())->get_target();
  return {new ToilLockThing(owner(), 1),       ToilGoto::GotoThing(item),
          new ToilLockThing(owner(), 1, true), new ToilPickUp(item, 1),
          ToilGoto::GotoThing(owner()),        new ToilDo("devour", 0.2f, TFMgr::Get("精怪吞噬"), "shuhua1")};
}
bool JobJGTunShi::onAct(const Str& act, ToilDo*, bool did) {
  if (act != "devour") return false;
  if (!did) return true;
  auto item = Worker->PutDownItem();
  if (!item || !owner()) return true;
  item->SetPostion(Worker->Key);
  TongLingMgr::Instance->JGTunShi(owner()->ID, item);
  return true;
}
void JobJGTunShi::OnLeaveJob(KStateQUnit*) {
  if (Did && CMD) CMD->FinishCommand();
}

}  // namespace Tolvaran

#include "work/jobs/move_jobs.inc"
