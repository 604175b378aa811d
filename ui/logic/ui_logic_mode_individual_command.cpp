#include "ui/logic/ui_logic_mode_individual_command.h"

#include "assets/tf_mgr.h"
#include "core/log/later.h"
#include "defs/building_data.h"
#include "defs/item_data.h"
#include "defs/thing_def.h"
#include "fight/fight_body.h"
#include "game/event_mgr.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "practice/npc_practice.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "things/tag_data.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "view/npc/npc_view.h"
#include "work/job_npc_engine.h"
#include "work/jobs/job_mgr.h"
#include "work/orders/move_commands.h"

namespace Tolvaran {

using Order = g_emIndividualCommandType;
using Order::BrokenNeck, Order::EatItem, Order::EquipItem, Order::MoveNpc, Order::MulAttack, Order::MulMoveTo,
    Order::BodyTuna;

namespace {

constexpr int WalkSearch = 25, StandSearch = 5;  // cells around the wanted one

bool canReach(Npc* npc, int key) {
  return World::Instance->map->CheckPath(npc, key, g_emPathEndMode::OnPos, false, false) >= 1;
}

BuildingThing* buildingAt(int key) {
  return as<BuildingThing>(World::Instance->map->Things->GetThingAtGrid(key, g_emThingType::Building));
}

Wnd_GameMain* mainScreen() { return Wnd_GameMain::get_HasInstance() ? Wnd_GameMain::get_Instance() : nullptr; }

}  // namespace

Npc* UILogicMode_IndividualCommand::actor() const { return as<Npc>(things.Count() ? things[0].get() : nullptr); }

void UILogicMode_IndividualCommand::OnModeEnter(const List<Value>& objs) {
  UILogicMode_SelectThingsBase::OnModeEnter(objs);
  Type = objs[1].to<Type_>();
  if (Type == MulMoveTo || Type == MulAttack)
    things = objs[0].to<List<Ref<Thing>>>();
  else
    things = {Ref<Thing>(as<Thing>(objs[0].toObject()))};
  BindThing = things.Count() == 1 ? things[0] : nullptr;
  SelectMode = g_emSelectMode::Single;
  CheckFog = !attacks() && !moves();
  SelectThing = GetThingType() != g_emThingType::None;
  if (!moves() && !planning_) planning_.emplace();
  if (auto screen = mainScreen()) screen->BeginHeadMsg(TFMgr::Get(question()));
  EventMgr::Instance->EventTrigger(g_emEvent::IndividualEnter, nullptr, {Type});
}

void UILogicMode_IndividualCommand::OnModeLeave() {
  if (lasttarget) lasttarget->Selected(false);
  lasttarget = nullptr;
  planning_.reset();
  EventMgr::Instance->EventTrigger(g_emEvent::IndividualLeave, nullptr, {Type});
  UILogicMode_SelectThingsBase::OnModeLeave();
}

// --- Picking ---

const char* UILogicMode_IndividualCommand::question() const {
  if (moves()) return "请选择移动目的地";
  if (attacks()) return "请选择攻击目标";
  if (Type == BrokenNeck) return "请选择一个合适的突破地点";
  if (Type == BodyTuna) return "请选择一个进行吐纳的地点";
  if (Type == MoveNpc) return "请选择合适的摆放地点";
  if (Type == EatItem) return "请选择要吃掉的道具";
  if (Type == EquipItem) return "请选择要装备的物品";
  return "选择一个目标";
}

g_emThingType UILogicMode_IndividualCommand::GetThingType() {
  return Type == EatItem || Type == EquipItem ? g_emThingType::Item : g_emThingType::None;
}

Thing* UILogicMode_IndividualCommand::targetAt(Vec3 pos, int key) {
  if (!attacks()) return World::Instance->map->Things->GetThingAtGrid(key, GetThingType());
  for (auto& npc : NpcView::At(pos))
    if (npc->get_IsSelectAble()) return npc;
  return buildingAt(key);
}

void UILogicMode_IndividualCommand::OnClickMap(Vec3 pos, int key, int bnt) {
  if (bnt != 0 || key <= 0) return;
  CancelLastGrind();
  if (lasttarget) lasttarget->Selected(false);
  lasttarget = SelectThing || attacks() ? targetAt(pos, key) : nullptr;
  refusal = {};
  bool fits = DoCheckThing(key, lasttarget);
  if (auto screen = mainScreen())
    screen->ChangeHeadMsg(refusal.empty() ? refusal : Str("[color=#FF0000]" + refusal + "[/color]"));
  if (!fits) {
    lasttarget = nullptr;
    return;
  }
  if (lasttarget) lasttarget->Selected(true);
  LastGrid = {key};
  InWaitConfirm = true;
  if (moves()) DoSelectGrids();
}

void UILogicMode_IndividualCommand::DoSelectGrids() {
  if (!InWaitConfirm) return;
  int key = LastGrid[0];
  CancelLastGrind();
  Apply2Thing(key, lasttarget);
  OnApplyFinish(true);
}

void UILogicMode_IndividualCommand::OnApplyFinish(bool did) {
  UILogicMode_SelectThingsBase::OnApplyFinish(did);
  bool stays = moves() && World::Instance->GameMode == g_emGameMode::Fight;
  if (did && !stays) UILogicMgr::Instance->ToDefaultMode();
}

// --- What can be a target ---

bool UILogicMode_IndividualCommand::refuse(const char* why) {
  refusal = TFMgr::Get(why);
  return false;
}

bool UILogicMode_IndividualCommand::CheckThing(int key, Thing* t) {
  if (Type == EatItem || Type == EquipItem) {
    auto item = as<ItemThing>(t);
    return item && !item->get_IsHide() && checkItem(item);
  }
  if (attacks()) return checkAttack(t);
  if (Type == BrokenNeck || Type == BodyTuna) return checkPlace(key);
  auto there = buildingAt(key);
  if (there && there->def->ColliderKind == g_emColliderKind::NoPass) return refuse("地点不可达");
  if (World::Instance->map->CheckGridWalkAble(key, false)) return true;
  bool none = GridMgr::Inst->DoAroundKey(key, StandSearch, [&](int, int near) { return !canReach(actor(), near); });
  return !none || refuse("地点不可达");
}

// To cultivate there
bool UILogicMode_IndividualCommand::checkPlace(int key) {
  auto building = buildingAt(key);
  if (!building) return canReach(actor(), key) || refuse("地点不可达");
  bool free = building->CheckWorkSpace(true) > 0 && building->TagData && building->TagData->CheckTag("Practice") > 0 &&
              building->GetWalkAbleTouchGrid(actor()) > 0;
  return free || refuse("不适合或者已被占用");
}

bool UILogicMode_IndividualCommand::checkItem(ItemThing* item) {
  if (Type == EquipItem) return checkEquipment(item);
  if (item->get_FreeCount() <= 0) return refuse("没有多余的个数");
  return item->EatAble() || refuse("该物品不能食用");
}

bool UILogicMode_IndividualCommand::checkEquipment(ItemThing* item) {
  auto npc = actor();
  auto lable = item->def->Item->Lable;
  bool forDisciples =
      lable == g_emItemLable::FightFabao || lable == g_emItemLable::Esoterica || lable == g_emItemLable::Horse;
  if (item->get_FreeCount() <= 0) return refuse("不能装备或者已被锁定");
  if (forDisciples && npc->Rank != g_emNpcRank::Disciple) return refuse("外门弟子不能装备该物品");
  if (item->get_IsEsoterica() && npc->get_Practice()->IsLearnedEsoterica(item->EsotericaID))
    return refuse("这个秘籍已经学会了");
  if (item->get_IsMiBao() && item->Bind2Npc == 0) return refuse("秘宝需要认主后才可以被装备");
  if (item->get_IsMiBao() && item->Bind2Npc != npc->ID) return refuse("已经被其他角色绑定");
  return npc->CheckEquipCell(item) != 0 || refuse("没有对应的装备槽位了");
}

bool UILogicMode_IndividualCommand::checkAttack(Thing* t) {
  if (auto npc = as<Npc>(t)) {
    if (npc->IsValid && !npc->IsCorpse && !npc->get_IsDeath() && !things.Contains(npc)) return true;
  } else if (auto building = as<BuildingThing>(t)) {
    if (building->get_IsSelectAble() && building->def->Building->NoFight < 1 && building->CheckWorkingAfterPutdown())
      return true;
  }
  return refuse("该对象不能被攻击");
}

// --- What they do ---

void UILogicMode_IndividualCommand::Apply2Thing(int key, Thing* t) {
  UILogicMgr::Instance->CommandThing = t;
  if (moves())
    moveThem(key);
  else if (attacks())
    attack(t);
  else if (Type == BrokenNeck)
    breakNeck(key);
  else if (Type == BodyTuna)
    BindThing->AddCommand("BodyTuna", {key, Value(buildingAt(key))});
  else if (Type == MoveNpc)
    BindThing->AddCommand("MoveNpc", {key});
  else if (Type == EatItem)
    BindThing->AddCommand("EatItem", {Value(t), false});
  else if (Type == EquipItem)
    BindThing->AddCommand("EquipItem", {Value(t)});
  else
    LATER("this order for one person");
  EventMgr::Instance->EventTrigger(g_emEvent::ThingUpdate, BindThing);
}

// Everybody to a cell of his own, as near as possible.
void UILogicMode_IndividualCommand::moveThem(int key) {
  auto waiting = things.copy();
  GridMgr::Inst->DoAroundKey(key, WalkSearch, [&](int, int near) {
    while (waiting.Count() && (waiting[0]->get_IsDeath() || static_cast<Npc*>(waiting[0].get())->IsCorpse))
      waiting.RemoveAt(0);
    if (waiting.empty()) return false;
    auto npc = static_cast<Npc*>(waiting[0].get());
    if (!canReach(npc, near)) return true;
    if (auto order = as<CommandMoveTo>(npc->CheckCommandSingle("MoveTo")))
      order->target = near;
    else
      npc->AddCommand("MoveTo", {near});
    waiting.RemoveAt(0);
    return waiting.Count() > 0;
  });
}

static void fight(Npc& npc, Thing* target) {
  auto victim = as<Npc>(target);
  bool helpless = victim && !victim->get_CanDoAction() && !victim->CheckHealthState(g_emNpcHealthState::Demon);
  bool free = npc.Rank == g_emNpcRank::Disciple && npc.JobEngine->CanInterruptJob();
  if (helpless && !free && victim->CheckHealthState(g_emNpcHealthState::Coma))
    return npc.JobEngine->BeginJob(JobMgr::Instance->CreateJob("JobKill", nullptr, {Value(victim)}));
  npc.FightBody->RunAway = 0;
  npc.FightWith(target, true, false);
  npc.FightBody->AutoNext = victim && !helpless;
}

void UILogicMode_IndividualCommand::attack(Thing* t) {
  auto begin = [who = things.copy(), target = Ref<Thing>(t)] {
    for (auto& thing : who)
      if (auto npc = as<Npc>(thing); npc && npc->IsValid && !npc->get_IsDeath() && !npc->IsCorpse) fight(*npc, target);
  };
  bool hostile = as<Npc>(t) ? t->Camp == g_emFightCamp::Enemy : !t->get_IsPlayerThing();
  if (hostile) return begin();
  Stage::Get().Ask(TFMgr::Get("攻击目标为非敌方单位，确定要发起攻击吗？"), {}, [begin](bool yes) {
    if (yes) begin();
  });
}

void UILogicMode_IndividualCommand::breakNeck(int key) {
  Stage::Get().Ask(TFMgr::Get("这将会打断当前工作，确认立即进行突破吗？"), TFMgr::Get("瓶颈突破"),
                   [npc = Ref<Npc>(actor()), key](bool yes) {
                     if (!yes) return;
                     if (npc->get_CanDoMagic()) {
                       auto order = npc->AddCommand("BrokenNeck", {key, Value(buildingAt(key))});
                       npc->JobEngine->BeginJobImmediately(JobMgr::Instance->CreateJob("JobBrokenNeck", order));
                     }
                     EventMgr::Instance->EventTrigger(g_emEvent::IndividualApply, nullptr, {BrokenNeck});
                   });
}

}  // namespace Tolvaran

#include "ui/logic/ui_logic_mode_individual_command.inc"
