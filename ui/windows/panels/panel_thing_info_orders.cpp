// The fight bar, the small switches of the panel, and their hot keys.
#include "fight/fight_body.h"
#include "game/enums/game_mode.h"
#include "game/enums/ui_logic_mode.h"
#include "game/game_watch.h"
#include "game/on_fight_map.h"
#include "game/replay/replay_mgr.h"
#include "game/stage/stage.h"
#include "practice/body_practice.h"
#include "practice/formations/zhen_mgr.h"
#include "things/buildings/building_thing.h"
#include "things/enums/select_thing_sort.h"
#include "things/item_thing.h"
#include "ui/actions/people.h"
#include "ui/bindings/UI_Checkbox.h"
#include "ui/bindings/UI_EnterBnt.h"
#include "ui/bindings/UI_FBnt.h"
#include "ui/bindings/UI_JieZhenBnt.h"
#include "ui/bindings/UI_NpcStateBtn.h"
#include "ui/bindings/UI_ThingCMDButton2.h"
#include "ui/bindings/UI_item_QuenchingShowPanel.h"
#include "ui/framework/input_mgr.h"
#include "ui/framework/show_window.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/replay/replay_commands.h"
#include "ui/windows/hud/wnd_info_window.h"
#include "ui/windows/panels/thing_panel.h"
#include "ui/windows/practice/wnd_body_practice.h"
#include "ui/windows/practice/wnd_body_tuna_plan.h"
#include "ui/windows/practice/wnd_skill_select_panel.h"
#include "work/enums/individual_command_type.h"
#include "work/job_npc_engine.h"
#include "work/jobs/job_base.h"

namespace Tolvaran {

using namespace ThingPanel;
using Actions::fitAndOurs;
using Order = g_emIndividualCommandType;
using Change = ReplayCommandSetting;

// Runs the fight bar and the small switches of the panel. showOrders copies an NPC's state into
// the buttons; bindOrders attaches what they do, either to the one NPC shown or to every fitting
// member of the selection. Most changes to the game go through ReplayMgr::perform, while choices
// about the view are written directly. Attack and move need a target, so pickTarget enters the
// selection mode and marks the button until the mode ends. OnHotKey presses the same buttons, so
// keys and clicks share one path.
bool ThingPanel::IsAtkBtnEnable(Npc* npc) { return fitAndOurs(npc) && !npc->HasSpecialFlag(Flag::FLAG_NOFIGHT); }

bool ThingPanel::IsShowAtkPanel(Npc* npc) {
  // Only people of the player's own who are not of the outer sort get this bar here; showOrders
  // decides for beasts by itself.
  if (!npc->get_IsSmartRace() || !npc->get_IsRealPlayerThing() || npc->get_IsOutsTypeNpc()) return false;
  // In a formation the core alone keeps the bar; the other members have none until they leave it.
  return !npc->get_InZhen() || npc->HasSpecialFlag(Flag::Is_ZhenCore);
}

void ThingPanel::showOrders(Info& info, Npc* npc) {
  static constexpr const char* Targettxt[] = {"仅外门", "仅内门", "外门及内门"};
  bool beast = npc->get_IsLingShou(), fighting = npc->isFighting();
  info.m_atkPanel->set_visible(beast ? npc->get_IsPlayerThing() : IsShowAtkPanel(npc));
  info.m_atk->set_enabled(IsAtkBtnEnable(npc));
  info.m_moveto->set_enabled(IsAtkBtnEnable(npc));
  info.m_stop->set_enabled(npc->JobEngine->CanInterruptJob());
  info.m_def->set_enabled(!beast);
  info.m_target->set_greyed(beast || !npc->get_IsDisciple());
  // The limit concerns beasts alone, and depends on the order of g_emGameMode: they may flee in
  // modes that come after HardCore.
  bool mayFlee = !beast || GameWatch::Instance()->Mode > g_emGameMode::HardCore;
  // The order of the tests matters: FightBody is reached only when the NPC is fighting. The button
  // is greyed and not disabled, because a click on it must still arrive to bring up the tip set in
  // bindOrders.
  info.m_atkleave->set_greyed(!mayFlee || !fitAndOurs(npc) || !fighting || npc->FightBody->CantStop ||
                              npc->get_InZhen());
  info.m_atkleave->set_tooltip(tr(fighting ? "撤离\n选中的人一同退走。按住Shift点左边的头像，可以多选几个。"
                                           : "撤离\n打斗中才用得上。挨了打却没还手的，用“移动”叫他走开。"));
  info.m_atk->m_Status->set_selectedIndex(fighting);
  info.m_atk->m_AtkMode->set_selectedIndex(npc->AtkMode);
  info.m_def->m_DefMode->set_selectedIndex(npc->DefMode);
  // The pages are one ahead of the modes, so mode 1 selects page 2. The tooltip uses the mode
  // itself, clamped to its three texts.
  info.m_target->m_Mode->set_selectedIndex(npc->TargetMode + 1);
  info.m_atk->set_tooltip(tr("{0}\n选择一个目标，对其发起攻击。\n[color=#D06508]面板左侧的设置按钮中可改变模式[/color]",
                             tr(npc->AtkMode ? "[color=#FF0000][击杀模式][/color]" : "[击败模式]")) +
                          "\n" + tr("在此点右键也能改变。击败：打倒便收手，对方醒来还会再打。击杀：一战到底。"));
  info.m_stop->set_tooltip(tr("停下手头的事。歇够了的弟子，随即去办等着的吩咐。"));
  info.m_def->set_tooltip(
      tr("{0}\n防御及保护，开启后会自动反击发起攻击的敌人\n[color=#D06508]面板左侧的设置按钮中可改变模式[/color]",
         tr(npc->DefMode ? "[color=#009900][打开][/color]" : "[关闭]")) +
      "\n" + tr("带着伤也会去。要谁歇着，就替他关掉。"));
  info.m_target->set_tooltip(tr("[{0}]\n自动攻击目标\n[color=#D06508]面板左侧的设置按钮中可改变模式[/color]",
                                tr(Targettxt[std::clamp(npc->TargetMode, 0, 2)])));
}

static void fleeNow(Npc* npc) {
  // A position, not a name: if the order of the NPC fight buttons changes, this number has to
  // change with it.
  constexpr int PlaceOfFleeing = 1;  // among the fight buttons
  ReplayMgr::perform<ReplayCommandThingBnt>(npc, nullptr, g_emSelectThingSort::Npc, PlaceOfFleeing, true);
}

void Panel_ThingInfo::bindOrders() {
  auto& info = *Panel;
  // For switches that concern one person. With a group selected, or on a greyed button, the action
  // is left out, though the refresh still follows.
  auto forOne = [this](UI::Listeners& event, auto act) {
    event.add([this, act](UI::Event* click) {
      if (npc() && !click->sender->get_greyed()) act(npc());
      refreshSoon();
    });
  };
  // Reaches one or many alike through subjects(). Things that are not people, the dead, and those
  // who do not belong to the player are passed over, so the actions given to it need not check.
  auto forAll = [this](auto act) {
    for (auto& each : subjects())
      if (auto who = as<Npc>(each); who && who->IsValid && who->get_IsPlayerThing() && !who->get_IsDeath()) act(who);
  };
  info.m_atk->onClick().add([this] { pickTarget(Panel->m_atk, Order::Attack, Order::MulAttack); });
  info.m_moveto->onClick().add([this] { pickTarget(Panel->m_moveto, Order::MoveTo, Order::MulMoveTo); });
  // The left button sends people off and the right one halts them, without entering any selection
  // mode.
  info.m_moveto->onRightClick().add(
      [=] { forAll([](Npc* who) { ReplayMgr::perform<Change>(who, Change::StopWalk); }); });
  info.m_stop->onClick().add([=] { forAll([](Npc* who) { ReplayMgr::perform<Change>(who, Change::StopJob); }); });
  info.m_atkleave->onClick().add(
      [=, this] { Panel->m_atkleave->get_greyed() ? Stage::Get().ShowTip(tr("还不可以使用逃跑!")) : forAll(fleeNow); });
  // Several are made alike: they only defeat if all of them killed.
  info.m_atk->onRightClick().add([=, this](UI::Event* click) {
    if (click->sender->get_greyed()) return;
    // Two passes are needed, as the answer must be complete before anyone is changed. With one set
    // to kill and one to spare, kill becomes true and both kill; the next click finds nobody
    // sparing and sets both to spare.
    bool kill = false;
    forAll([&](Npc* who) { kill |= !who->AtkMode; });
    forAll([kill](Npc* who) { ReplayMgr::perform<Change>(who, Change::Attack, kill); });
    if (things.Count() > 1) Stage::Get().ShowTip(tr(kill ? "都一战到底。" : "都只击败对手。"));
    refreshSoon();
  });
  forOne(info.m_def->onClick(), [](Npc* who) { ReplayMgr::perform<Change>(who, Change::Defence, !who->DefMode); });
  forOne(info.m_target->onClick(), [](Npc* who) {
    // The bool serves as a number: from 2 a disciple goes on to 1, so clicks lead him 1, 2, 1.
    ReplayMgr::perform<Change>(who, Change::Targets, who->TargetMode < 2 ? who->TargetMode + 1 : who->get_IsDisciple());
  });

  forOne(info.behaviours()->onClickItem(),
         [this](Npc* who) { changeBehaviour(who, Panel->behaviours()->get_selectedIndex()); });
  // Stores the opposite of what is shown now. UpdateNpc reads it on the refresh that forOne asks
  // for, and that is when the page turns.
  forOne(info.stateButton()->onClick(),
         [this](Npc* who) { NpcStateUI[who->ID] = !Panel->m_NpcStateUI->get_selectedIndex(); });
  forOne(info.m_npcjineng->onClick(), [this](Npc* who) { ShowNpcJiNengTip(*Panel, who); });
  // Moves the catch from one flag to the other: PickUpFish becomes true only if a fish was on, and
  // FishOn is cleared so that the same fish cannot be pulled twice.
  forOne(info.pullButton()->onClick(), [](Npc* who) { who->PickUpFish = std::exchange(who->FishOn, false); });
  forOne(info.attitudes()->onChanged(), [this](Npc* who) {
    if (inFight(who)) who->get_Practice()->BodyPracticeData->ChangeAttitude(Panel->attitudes()->get_value());
  });
  forOne(info.m_jiezhen->onClick(), [](Npc* who) { JieZhen(who); });
  forOne(info.m_setfocus->onClick(), [this](Npc* who) { SetFouse(who, Panel->m_setfocus->get_selected()); });
  forOne(info.m_jiezhenc->onClick(), [](Npc* who) {
    if (auto zhen = ZhenMgr::Instance->GetZhen(who)) ZhenMgr::Instance->CancelZhen(zhen, false);
  });

  forOne(info.moodBar()->onClick(), [](Npc* who) { openTab("Mood", who, /*closes=*/false); });
  forOne(info.m_SettingBtn->onClick(), [](Npc* who) { openTab("NPCSetting", who); });
  forOne(info.m_buffs->onClickItem(), [](Npc* who) { Wnd_InfoWindow::get_Instance()->ShowBuff(who); });
  forOne(info.powersButton()->onClick(), [](Npc* who) { showWindow<Wnd_SkillSelectPanel>(who); });
  forOne(info.m_tuna->onClick(), [](Npc* who) { showWindow<Wnd_BodyTunaPlan>(who); });
  forOne(info.quenching()->onClick(), [](Npc* who) {
    if (!who->get_IsRealPlayerThing()) return;
    // While a part is being tempered the window is opened in any case; otherwise only if it is not
    // already shown.
    const bool isTempering = !who->get_Practice()->BodyPracticeData->DoingPart.empty();
    if (isTempering || !Wnd_BodyPractice::shown()) showWindow<Wnd_BodyPractice>(who);
  });
  // The name of the clicked child is the name of the tab, so renaming a child in the list breaks
  // its page. It passes thing, not npc(), and therefore works for things that are not people.
  info.m_NpcInfoBnts->onClickItem().add(
      [this](UI::Event* event) { openTab(as<Element>(event->data.toObject())->get_name(), thing); });

  info.m_Level->onClick().add(this, &Panel_ThingInfo::changePriority);
  info.m_Permission->onChanged().add([this] {
    if (thing) ReplayMgr::perform<Change>(thing, Change::Users, Panel->m_Permission->get_selectedIndex());
  });
}

// A second click gives up picking.
void Panel_ThingInfo::pickTarget(Element* button, Order one, Order several) {
  auto& logic = *UILogicMgr::Instance;
  if (marked_ == button) return logic.ToDefaultMode();
  auto entry = make<UIMainMenuListDef_Data>();
  entry->Icon = one == Order::Attack ? "res/Sprs/ui/icon_gongji01" : "res/Sprs/ui/icon_moveto";
  // A single NPC goes into the mode with the order for one, a group with a copy of the list and
  // the order for several. A single thing that is no NPC fits neither, and the mode is left alone.
  if (npc())
    logic.ChangeMode(g_emUILogicMode::IndividualCommand, entry, false, {thing, one});
  else if (!things.empty())
    logic.ChangeMode(g_emUILogicMode::IndividualCommand, entry, false, {things.copy(), several});
  // Asked after the change, so a button is not marked when the selection mode did not come about.
  if (logic.Mode == g_emUILogicMode::IndividualCommand) SelectCMDBtn(button);
}

void Panel_ThingInfo::showPriority(int level) {
  // Only the display changes here; the things keep their Priority until changePriority gives the
  // order.
  Panel->m_Level->m_Level->set_selectedIndex(level);
  Panel->m_Level->set_tooltip(priorityText(level) + "\n" + tr("别人在此或为此人做的活，优先的先做。点击更改。"));
  Panel->priorityText()->set_text(priorityText(level));
}

void Panel_ThingInfo::changePriority() {
  if (onFightMap()) return;
  // Steps 0, 1, 2 and back to 0, starting from the level on display. For a group that is the level
  // of the thing selected first, and all receive the result: with 2 shown, things at 2 and 0 both
  // end at 0.
  int level = (Panel->m_Level->m_Level->get_selectedIndex() + 1) % 3;
  showPriority(level);
  for (auto& each : subjects()) ReplayMgr::perform<Change>(each, Change::Urgency, level);
}

void Panel_ThingInfo::OnHotKey(Thing*, const List<Value>&) {
  static constexpr std::pair<const char*, const char*> tabs[] = {{"AttributePanel", "Info"},
                                                                 {"MoodPanel", "Mood"},
                                                                 {"HealthPanel", "Health"},
                                                                 {"PracticePanel", "Parctice"},
                                                                 {"EquipmentPanel", "Equpt"}};
  auto& info = *Panel;
  // The keys belong to what is on display, so a hidden panel leaves them alone.
  if (!info.get_visible()) return;
  auto pressed = [](const char* binding) { return InputMgr::Instance->GetInputKeyDown(binding); };
  const std::pair<const char*, UI::Button*> orders[] = {
      {"RunAway", info.m_atkleave}, {"Attack", info.m_atk}, {"Moveto", info.m_moveto}, {"StopJob", info.m_stop}};
  // A key does what a click could do at that moment: the button must be showing and touchable. The
  // first match ends the search. StopJob is ignored for a group, though a click on the button
  // still stops them all.
  for (auto [binding, button] : orders)
    if (pressed(binding) && !(things.Count() > 1 && button == info.m_stop) && button->get_showing() &&
        button->get_touchable())
      return button->click();
  // The window that "Info" opens has all pages.
  auto offers = [&](const char* tab) { return info.m_NpcInfoBnts->getChild(tab)->get_showing(); };
  // Pages open by key for a single NPC. A page whose own tab is hidden can still be reached while
  // "Info" is showing; each name in tabs must exist in the list, as offers uses the child
  // unchecked.
  for (auto [binding, tab] : tabs)
    if (npc() && pressed(binding) && (offers(tab) || offers("Info"))) return openTab(tab, thing);
}

}  // namespace Tolvaran
