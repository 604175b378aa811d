// What the master asks for: the hero fetches ore, makes ingots of it, and builds a tripod that brings water.
#include "assets/tf_mgr.h"
#include "defs/enums/building_state.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/enums/thing_type.h"
#include "defs/item_data.h"
#include "defs/making_data.h"
#include "defs/thing_def.h"
#include "fight/fight_body.h"
#include "game/game_main.h"
#include "game/main_manager.h"
#include "game/world.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "npc/npc_body_data.h"
#include "practice/practice_mgr.h"
#include "things/buildings/building_produce.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "things/thing_mgr.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/teaching/prologue.h"
#include "ui/teaching/teaching_mgr.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/npc/wnd_npc_work.h"
#include "ui/windows/search/search_main_panel.h"
#include "ui/windows/teaching/wnd_teach_mash.h"
#include "ui/windows/tips/wnd_arrow.h"
#include "uikit/button.h"
#include "view/map/map_camera.h"
#include "work/enums/behaviour_work_kind.h"
#include "work/job_npc_engine.h"
#include "work/jobs/free_jobs.h"
#include "work/jobs/new_job.h"
#include "work/orders/command.h"

namespace Tolvaran {

using enum g_emBehaviourWorkKind;

namespace {

// Cells of the prologue's map
constexpr int Seat = 12877, HeroKneels = 12748, TalismanLies = 13007, IngotsAppear = 13773, TripodStands = 13005;

// Puts somebody into a pose by way of an idle job. It is long enough to hold until the story ends
// it, as equipTalisman does for the hero with ForceEnd.
void standStill(Npc& npc, const char* pose, const char* what) {
  constexpr float Long = 9999;
  npc.JobEngine->BeginJobImmediately(newJob<JobIdle>(Long, Str(pose), TFMgr::Get(what)));
}

// Sends somebody to one kind of work. The current job is ended last, when the kind is enabled, has
// priority and the person can move; ended earlier, it would let the next job be chosen under the
// old settings.
void goToWork(Npc& npc, g_emBehaviourWorkKind kind) {
  npc.JobEngine->ChangeBehaviourEnable(kind, true);
  npc.JobEngine->SetVipWork(kind);
  npc.LockStep = false;
  npc.JobEngine->ForceEnd("Teach");
}

}  // namespace

Task<> Prologue::request() {
  UILogicMgr::LockDrag = true;
  stage_->ClearSelect();
  master_->SetPostion(Seat);
  World::Instance->map->AddNodeWalkCost(Seat, 16);  // nobody walks through him
  standStill(*master_, "dazuo", "打坐");
  hero_->AddSpecialFlag(g_emNpcSpecailFlag::FLAG_NONEED, 1);
  hero_->SetPostion(HeroKneels);
  standStill(*hero_, "ketou", "等待");
  hero_->Face2Pos(Seat, true);
  hero_->LockStep = false;
  stage_->LockInput();
  co_await look(77, 100.2f, 6, 1, 1);
  hint({});
  // Halts everybody the story doesn't need during the errands. planWork deals with the other
  // PNpcs, and victory sets both sides of the fight moving again.
  for (int id : stage_->PNpcs)
    if (id != hero_->ID) freeze({id}, true);
  freeze(stage_->DNpcs, true);
  freeze(stage_->ENpcs, true);
  co_await talk(
      "掌门",
      "我滞留结丹境界已久，奈何今日强敌入侵，我需要冒险突破以力挽狂澜。\n本门修行的《长生轮回经》需要在[color=#ff0000]"
      "水属性[/color]环境中才能突破成功,现在需要你帮忙建造寒晶鼎一座，以改变此处的五行风水。",
      "8");
  co_await heroSays("尊掌门法旨！可是弟子尚为外门弟子，修为不足以忍受寒晶矿附近的酷寒。", "9");
  co_await talk("掌门", "赐你[color=#ff0000]太阳符[/color],此物可让你无视寒冷。速去速回。", "10");
  talisman_ = PracticeMgr::Instance->RandomSpellItem("Item_SpellLv3", "Spell_TempLow2", 1, 1, -1, false, 0);
  // Without it equipTalisman would have nothing to point at, so the story ends here.
  if (!talisman_) throw std::runtime_error("the prologue has no talisman");
  talisman_->NeedClick = true;
  // Laid on the map instead of being handed over, because equipTalisman has the player click the
  // cell where it lies.
  World::Instance->map->DropItem(talisman_, TalismanLies);
  talisman_->FoundMe();
  co_await heroSays("弟子领命！", "11");
}

Task<> Prologue::equipTalisman() {
  MainManager::Instance->Pause(true);
  co_await card(
      "在游戏中，玩家不能直接控制角色，大部分交互指令都是通过命令指定的方式下达。\n"
      "点击对应功能按钮后选择交互对象，即可完成交互指令的下达。");
  hint("选中需要装备符咒的角色。");
  UILogicMgr::Instance->FixDraging();
  co_await select(hero_);
  // Holds the hero selected while the player uses his command buttons. clickCell opens the lock
  // for its own click and closes it afterwards.
  UILogicModeBase::SelectLock = true;
  hint("点击[装备道具]按钮。");
  co_await stage_->GWaitForSeconds(0.3f);
  co_await press("GameMain", "装备道具", "thinginfo-cmdbnts");
  hint("点击[太阳符]。");
  co_await clickCell(talisman_->Key, talisman_);
  co_await stage_->GWaitForSeconds(0.2f);
  if (!screen_->SearchMainPanel->SelectHaveData()) {  // the click may have taken one already
    hint("点击[+]增加数量。");
    co_await press("GameMain", MoreButton, "");
  }
  UILogicModeBase::SelectLock = false;
  hint("点击执行发布装备命令。");
  co_await press("GameMain", ConfirmButton, "");
  // Waits until the game has left the mode for commands to one person, so that time doesn't run on
  // while the order is still being given.
  co_await stage_->CommandLeave();
  play(1, true);
  co_await stage_->GWaitForSeconds(2);
  // He is still in the kneeling idle job from request; ending it lets him take up the order.
  hero_->LockStep = false;
  hero_->JobEngine->ForceEnd("Teach");
  stage_->ClearSelect();
  hint({});
  // The talisman was dropped on the map, and this flag going false is the sign that it has been
  // taken from there. The condition holds its own reference, so the talisman can be asked even
  // after it has left the map.
  std::function<bool()> taken = [item = talisman_] { return !item->AtG; };
  co_await Until(taken);
  co_await stage_->GWaitForSeconds(0.1f);
}

Task<> Prologue::mine() {
  Ref<Thing> rock = ThingMgr::Instance->FindThingByID(stage_->Mine);
  // Checked before the master speaks, so that a scene without ore fails before the errand is
  // announced.
  if (!rock) throw std::runtime_error("the prologue has no ore");
  MainManager::Instance->Pause(true);
  // Held until goToWork releases him, so that he doesn't set out before the player has given the
  // order.
  hero_->LockStep = true;
  co_await talk("掌门", "很好，接下来你需要将后山的寒晶矿开采出来并熔炼成寒晶锭。熔炉就在矿山的旁边。", "12");
  co_await heroSays("弟子领命！", "13");
  UI::Button::lockAll = true;
  co_await look(71.6f, 108.35f, 6, 1, 1);
  co_await card(
      "游戏中的资源采集，也通过命令下达的方式来完成。\n游戏中针对不同的资源拥有不同的命令。\n例如[开采]对应[矿石]，["
      "砍伐]"
      "对应[树木]。");
  hint("发布开采命令");
  // Hidden since opening and shown just for this one order.
  screen_->UIInfo->orderRow()->set_visible(true);
  co_await stage_->SetCmdState(true);
  co_await press("GameMain", "Mine", "cmds");
  rock->AddHealth(99999);
  co_await clickCell(rock->Key, rock);
  // The right click isn't yet an order, so this waits until the rock itself carries the command.
  // Leaving the command mode comes after that.
  std::function<bool()> ordered = [rock] { return rock->CheckCommandSingle("Mine") != nullptr; };
  co_await Until(ordered);
  UILogicMgr::Instance->ToDefaultMode();
  screen_->UIInfo->orderRow()->set_visible(false);
  UILogicMgr::Instance->BasicMode->JustThing = -1;
  stage_->ClearSelect();
  co_await card("命令被发布后,角色会根据[color=#ff0000]工作面板[/color]中的配置，自动承接对应的任务，并完成工作。");

  hint("等待角色完成开采");
  play(1, true);
  stage_->HideUI();
  follow(hero_);
  // Here Mine is the kind of work, while stage_->Mine above is the ID of the ore.
  goToWork(*hero_, Mine);
  co_await stage_->GWaitForSeconds(7);
  stage_->ShowUI();
  co_await card(
      "[color=#ff0000]游戏速度[/color]是一项重要功能，你可以通过屏幕右下方的按钮来调整游戏速度。\n[color=#9e6404]"
      "可以点击暂停按钮进行暂停，暂停状态下也可以正常发布命令[/color]");
  hint("加快游戏速度。");
  co_await press("GameMain", "speedBtn", SpeedPanel);
  // Path steps are joined by hyphens, so this one reads "n151-speedBtnList", the list inside the
  // speed panel.
  co_await press("GameMain", "1", SpeedPanel + Str("-speedBtnList"));
  // Sets the speed itself, so that the wait below doesn't depend on what the pressed button does.
  play(3, false);
  stage_->HideUI();
  hint("等待角色完成开采。");
  // As with the talisman, the ore counts as fetched once it is no longer on the map.
  std::function<bool()> mined = [rock] { return !rock->AtG; };
  co_await Until(mined);
  hint({});
  // Stopped and then frozen, so that he takes up no other work during the conversation. goToWork
  // in smelt releases him.
  hero_->JobEngine->InterruptJob("System", true);
  hero_->LockStep = true;
  follow(nullptr);
  stage_->ShowUI();
  // Back from speed 3 for the dialogue.
  play(1, false);
  co_await talk("掌门", "寒晶矿你已经拿到了，速去熔炉将其制成寒晶锭，身为外门弟子你应该知道该怎么做。", "14");
  co_await heroSays("弟子领命！", "15");
}

Task<> Prologue::smelt() {
  UI::Button::lockAll = true;
  co_await look(furnace_->Pos.x, furnace_->Pos.y, 6, 1, 1);
  co_await card("生产命令需要在相应的建筑上发布，命令发布后角色会自动搬运原材料，并完成生产任务。");
  MainManager::Instance->Pause(true);
  hint("选择熔炉。");
  co_await select(furnace_);
  hint("点击生产按钮。");
  // Gives the furnace's command buttons time to appear before press searches for one.
  co_await stage_->GWaitForSeconds(0.3f);
  co_await press("GameMain", "生产", "thinginfo-cmdbnts");
  hint("添加寒晶锭到队列中。");

  // The ingot is made without its second material this time.
  ThingDef* ingot = ThingMgr::Instance->GetDef(g_emThingType::Item, "Item_SilverBlock", true);
  List<Ref<ItemCostData>> costs = ingot->Item->BeMade->CostItems;
  // With a single material there is nothing to leave out: second stays null, and both the removal
  // and its undoing are skipped.
  Ref<ItemCostData> second = costs.Count() > 1 ? costs[1] : nullptr;
  if (second) costs.RemoveAt(1);
  // A guard for the removed material: a shared_ptr runs its deleter even when it holds null. The
  // material thus returns at the reset below, or when the coroutine's frame goes because a press
  // has thrown. Add puts it at the end, which restores the order of two materials: a, b becomes a
  // and then a, b again.
  std::shared_ptr<void> restored(nullptr, [costs, second](void*) mutable {
    if (second) costs.Add(second);
  });

  co_await press("BuildingProduce", "Item_SilverBlock", "SelectList");
  co_await stage_->GWaitForSeconds(0.3f);
  co_await press("BuildingProduce", OneButton, "");
  co_await press("BuildingProduce", CloseButton, "frame");
  hint("等待生产完成。");
  play(0, true);
  stage_->ClearSelect();
  play(1, false);
  // Keeps cleaning from competing with the smithing he is sent to do.
  hero_->JobEngine->ChangeBehaviourEnable(Clean, false);
  goToWork(*hero_, Smithing);
  follow(hero_);
  stage_->HideUI();
  GameMain::Instance->QuickWork = true;
  // An empty queue also counts as finished, so this wait may begin only after the presses above
  // have put the ingot into it.
  std::function<bool()> made = [furnace = furnace_] { return furnace->ProduceMachine->GetTaskCount() == 0; };
  co_await Until(made);
  // Restored as soon as the ingot is made, not at the end of the chapter, which first waits for
  // the player to finish a talk.
  restored.reset();
  // Puts out four ingots regardless of what the furnace yielded, so that the tripod doesn't depend
  // on it.
  World::Instance->map->DropItems("Item_SilverBlock", {}, 4, IngotsAppear, {.carry = false});
  hint({});
  stage_->ShowUI();
  co_await talk("掌门", "很好，现在建造一个寒晶鼎来改变我闭关处的五行属性。", "16");
}

// Explains and changes nothing on the map. card leaves the buttons unlocked, which is why
// buildTripod begins by locking them.
Task<> Prologue::explainElements() {
  co_await card(
      "建筑是发展门派的核心内容。使用主材料的不同，建筑也会拥有不同的属性，并以此来影响周围的环境。\n"
      "例如：寒晶锭建造的建筑，会使周围的水属性增多。");
  co_await card(
      "五行是游戏世界的重要元素，五行生克影响游戏的方方面面。如[color=#ff0000]境界突破[/"
      "color]，[color=#ff0000]建筑风水[/"
      "color]，[color=#ff0000]法宝炼制[/color]等等。");
  co_await card(
      "以建筑风水为例：\n[color=#ff0000]火属性[/color]的建筑在[color=#ff0000]水属性[/color]的环境中，就会因[color=#"
      "ff0000]水克火[/color]的原因而风水不好。\n[color=#ff0000]火属性[/color]的建筑在[color=#ff0000]木属性[/"
      "color]的环境中，因[color=#ff0000]木生火[/color]之故，风水就会很棒。");
  co_await card(
      "再以境界突破为例：\n[color=#ff0000]木属性[/color]的功法在[color=#ff0000]金属性[/color]的环境中突破时，因[color=#"
      "ff0000]金克木[/color]的原因而倍加艰难。\n如果在[color=#ff0000]水属性[/color]的环境中突破，则会因[color=#ff0000]"
      "水生木[/color]之故，而提高突破成功率。");
}

Task<> Prologue::buildTripod() {
  UI::Button::lockAll = true;
  hint("在掌门附近，发布一个寒晶鼎的建造命令。");
  MainManager::Instance->Pause(true);
  stage_->LockInput();
  co_await look(77, 100.2f, 6, 1, 1);
  // Each press opens the list in which the next one searches, so the order follows the levels of
  // the menu: category, label, building, material.
  co_await press("GameMain", "Building", "MainMenu");
  co_await press("GameMain", "生活", "MainList-ListType");
  co_await press("GameMain", "灯火与装饰", "MainList-ListLable");
  co_await press("GameMain", BuildingFace, "MainList-List-Building_SmallTripod");
  co_await press("GameMain", "Item_SilverBlock", "MainList-StuffList");
  const Vec3 place = GridMgr::Inst->Grid2Pos(TripodStands);
  // Brings the cell into view before clickCell opens its hole over it.
  co_await look(place.x, place.y, 0, 0, 0);
  // Nothing stands on the cell yet that an arrow could mark, so the arrow hangs on the master and
  // is shifted by -45 towards the cell.
  co_await clickCell(TripodStands, master_, -45);
  co_await press("GameMain", ConfirmButton, "");
  auto planned = [] {
    return as<BuildingThing>(World::Instance->map->Things->GetThingAtGrid(TripodStands, g_emThingType::Building));
  };
  // Confirming returns no building, so the new one is looked up by its cell. Finding none means
  // that the order wasn't placed, and planWork would have nothing to wait for.
  tripod_ = planned();
  if (!tripod_) throw std::runtime_error("the prologue's tripod isn't planned");
  tripod_->Priority = 2;
  stage_->ClearSelect();
  screen_->CloseBuild();
  hint({});
  co_await heroSays("是！弟子马上开始进行寒晶鼎的建造。", "17");
}

Task<> Prologue::planWork() {
  co_await card(
      "工作计划是外门的核心策略模块，规定了外门弟子的工作优先级和重心。\n"
      "工作优先级越往右越低，可以进行高优先级工作时不会进行低优先级工作。\n[color=#9e6404][特别优先]"
      "可以将一个工作优先级提高到所有工作之上[/color]。");
  hint("在工作计划面板中，为角色勾选[筑工]。");
  // Of the PNpcs only the hero remains, so none of the others can take the building work from him.
  // Those who are gone already are passed over.
  for (int id : stage_->PNpcs)
    if (auto other = as<Npc>(ThingMgr::Instance->FindThingByID(id)); other && other != hero_) {
      other->LockStep = false;
      other->get_BodyData()->Kill();
    }
  // Switched off first, so that the click asked of the player is what switches it on. goToWork
  // enables it later in any case.
  hero_->JobEngine->ChangeBehaviourEnable(Build, false);
  co_await press("GameMain", "Works", "MainMenu");
  // For a hero with ID 42 this gives "n15-42-n13".
  Str row = "n15-" + std::to_string(hero_->ID) + "-n13";  // people, the hero, his cells
  co_await press("NpcWork", "Build", row);
  co_await press("NpcWork", CloseButton, "frame");
  // Stays hidden beyond this chapter until breakThrough shows it again.
  stage_->HideUI();
  hint("等待建造完成。");
  hero_->RemoveCommand("SimpleAction");
  play(0, true);
  play(1, false);
  goToWork(*hero_, Build);
  follow(hero_);
  // The tripod exists from the moment it is planned, so its state is what tells that it has been
  // built.
  std::function<bool()> stands = [tripod = tripod_] {
    return tripod->get_BuildingState() == g_emBuildingState::Working;
  };
  co_await Until(stands);
  co_await stage_->GWaitForSeconds(0.3f);
}

}  // namespace Tolvaran
