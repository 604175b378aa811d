// The main screen's life, and what it does in each frame.
#include "ui/windows/hud/wnd_game_main.h"

#include "assets/tf_mgr.h"
#include "core/text/date.h"
#include "core/text/format.h"
#include "core/time/machine.h"
#include "engine/app/time.h"
#include "engine/input/input.h"
#include "game/enums/event.h"
#include "game/enums/game_mode.h"
#include "game/enums/ui_logic_mode.h"
#include "game/event_mgr.h"
#include "game/game_main.h"
#include "game/game_watch.h"
#include "game/world.h"
#include "npc/npc.h"
#include "save/lesson_saves.h"
#include "save/miscellaneous_save_mgr.h"
#include "save/player_settings.h"
#include "story/messages/message_mgr.h"
#include "story/mutations/mutation_mgr.h"
#include "story/progress/challenge_mgr.h"
#include "story/progress/treasure_book_mgr.h"
#include "things/elixir_gas_mgr.h"
#include "ui/bindings/UI_AllchooseBtn.h"
#include "ui/bindings/UI_Bnt_Saving.h"
#include "ui/bindings/UI_Button_iconOnly.h"
#include "ui/bindings/UI_GameMainMiniBtnList.h"
#include "ui/bindings/UI_GameSpeedBtns.h"
#include "ui/bindings/UI_MiniMap.h"
#include "ui/bindings/UI_WndBnt_MenuBuild.h"
#include "ui/bindings/UI_WndBnt_MutationMenu.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/logic/ui_logic_mode_individual_command.h"
#include "ui/teaching/teaching_mgr.h"
#include "ui/windows/guide/achievement_windows.h"
#include "ui/windows/hud/build_menu.h"
#include "ui/windows/hud/hot_keys.h"
#include "ui/windows/hud/npc_head_list.h"
#include "ui/windows/hud/panel_mini_map.h"
#include "ui/windows/hud/panel_res_tree.h"
#include "ui/windows/hud/wnd_game_main_back.h"
#include "ui/windows/hud/wnd_game_safe_area.h"
#include "ui/windows/hud/wnd_immerse_cmd.h"
#include "ui/windows/hud/wnd_item_select_common.h"
#include "ui/windows/hud/wnd_story_select.h"
#include "ui/windows/messages/wnd_chain_event_box_msg.h"
#include "ui/windows/messages/wnd_message_box.h"
#include "ui/windows/mods/mod_reading.h"
#include "ui/windows/panels/panel_thing_info2.h"
#include "ui/windows/search/search_main_panel.h"
#include "ui/windows/tips/wnd_atk_target.h"
#include "uikit/interface.h"
#include "uikit/root.h"
#include "view/map/map_sprites.h"
#include "world/enums/school_data.h"
#include "world/people/jianghu_mgr.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

using Engine::Time;

// Defined here because the header only declares BuildMenu, NpcHeadList and other classes that the
// Ref members point to; here their full types are known.
Wnd_GameMain::Wnd_GameMain() = default;
Wnd_GameMain::~Wnd_GameMain() = default;

Wnd_GameMain* Wnd_GameMain::get_Instance() { return UILogicMgr::GetWindow<Wnd_GameMain>(); }
bool Wnd_GameMain::get_HasInstance() { return UILogicMgr::HasWindow<Wnd_GameMain>(); }
Wnd_GameMain* Wnd_GameMain::get_Ready() {
  return get_HasInstance() && get_Instance()->UIInfo ? get_Instance() : nullptr;
}

void Wnd_GameMain::ShowWnd() {
  if (auto window = get_Instance()) window->Show();
}
void Wnd_GameMain::ShowOrUpdateWnd() {
  if (auto window = get_Instance()) window->ShowOrUpdate();
}
void Wnd_GameMain::HideWnd() {
  if (auto window = get_Instance()) window->Hide();
}

void Wnd_GameMain::OnShowUpdate(const Objects&) {
  auto& watch = *GameWatch::Instance();
  // The comparison relies on the order of g_emGameMode: modes that come after HardCore get no
  // search row, nor do the prologue and lessons.
  UIInfo->searchRow()->set_visible(watch.Mode <= g_emGameMode::HardCore && watch.LoadFile != LessonSaves::Prologue &&
                                   watch.LoadTeachKey.empty());
  UIInfo->m_TaiXu->set_selectedIndex(watch.Mode == g_emGameMode::Build || watch.Mode == g_emGameMode::Create);
  OnUIModeChange(UIInfo->m_GameMode->get_selectedIndex());
  SetShowProduceOrSearch(0);
  WillUpdateNeed = true;  // the stores may have changed while nobody looked
  UpdateMessageCount();
  UpdateCMDS();
  UpdateWeathers();
  UpdateClock();
  UpdateTask();
  UpdateNpcs();
  UpdateMutationDetailBtnInfo();
  ResTree->OnShow({});
  listen(true);
  wnd_GameMainBack::get_Instance()->ShowOrUpdate();
  Wnd_GameSafeArea::showIfNeeded();
  // The callback holds a bare pointer to this window, so OnHide has to clear it.
  Root::instance()->beforeUpdate = [this] { CheckTopWindow(); };
  if (!GameMain::Instance->TeachMode) Wnd_AchievementShow::goOn();  // a change of scene has interrupted it
}

void Wnd_GameMain::OnHide() {
  // Without UIInfo it was never shown: the panels used below are still null and there is nothing
  // to undo.
  if (!UIInfo) return;
  Root::instance()->beforeUpdate = {};
  listen(false);
  SearchPanelClose();
  Wnd_AtkTarget::markParts(false);
  LastWin = nullptr;
  SelectFloor = nullptr;
  PanelThingInfo->ShowThing(nullptr, nullptr);
  HidePanelInfo2();
  if (wnd_GameMainBack::get_HasInstance()) wnd_GameMainBack::get_Instance()->Hide();
}

void Wnd_GameMain::OnDispose() {
  Window::OnDispose();
  Wnd_ItemSelectCommon::set_Instance(nullptr);
  // Lets go of whatever the callback has captured, which could otherwise outlive the screen.
  onCount_ = {};
  if (PanelThingInfo) PanelThingInfo->OnHide();
  if (UILogicMgr::Instance) UILogicMgr::Instance->RemoveWindow(this);
}

// --- What it hears of

void Wnd_GameMain::listen(bool on) {
  if (!EventMgr::Instance) return;
  using enum g_emEvent;
  for (auto event :
       {WeatherUpdate, WarehouseItemChange, TaskUpdate, FogChange, OutsRegionChange, OnMutationCardChange}) {
    // The handler is built afresh for removal too, so it must be made from the same object, method
    // and event as the registered one to be recognised. An event added to this list also needs its
    // line in onEvent.
    EventMgr::EventHandler handler = method(this, &Wnd_GameMain::onEvent, event);
    on ? EventMgr::Instance->RegisterEvent(event, handler) : EventMgr::Instance->RemoveEvent(event, handler);
  }
}

void Wnd_GameMain::onEvent(g_emEvent event, Thing*, const List<Value>& objs) {
  if (event == g_emEvent::WeatherUpdate) UpdateWeathers();
  if (event == g_emEvent::OutsRegionChange) cityStory_.follow(objs);
  if (event == g_emEvent::OnMutationCardChange) UpdateMutationDetailBtnInfo();
  if (event == g_emEvent::TaskUpdate) UpdateTask();
  // The value is the second in the list, so whoever raises FogChange has to send at least two.
  if (event == g_emEvent::FogChange) OnFogChange(objs[1].to<float>());
  // Only raises a flag: however many items change between two passes of the often_ block in
  // OnUpdate, the stock is counted once.
  if (event == g_emEvent::WarehouseItemChange) WillUpdateNeed = true;
}

void Wnd_GameMain::Hear(const Str& what, const Value& value) {
  if (what == "messages") UpdateMessageCount();
  if (what == "message again" && Messages) Messages->remind(as<MsgMgr::MsgData>(value.toObject()));
  if (what == "stage of the game") {
    UpdateCMDS();
    if (!Root::instance()->get_hasAnyPopup())
      CancelSelect();  // else it would end what the player is choosing just then
  }
  if (what == "chronicles" || what == "tasks") seldom_.hurry();
  // A null value becomes an empty text, which takes the tip away.
  if (what == "work tip") SetMainBntMsg("Works", 1, value.isNull() ? Str() : value.toText());
  if (what == "person of the story" && Wnd_StorySelect::Newest)
    Wnd_StorySelect::Newest->SetPerson(as<Npc>(value.toObject()));
  if (what == "attackers") {
    // The news is used without a test, so this message must come with a MessageData.
    auto news = as<MessageData>(value.toObject());
    set_HasAttacker(hasattacker + 1);
    AddAttackerMsg(news->_ThingID);
    explainAlarm(news->_Tips);
  }
}

// --- Each frame. Only what must follow the pointer or the camera is done that often.

void Wnd_GameMain::OnUpdate() {
  // The screen can outlive the world between two games, and much of what follows needs a map.
  if (!UIInfo || !World::Instance || !World::Instance->map) return;
  // Counts down before the hot keys are read. With esctime at 1, this frame brings it to 0 and
  // leaves Esc raised for the code below; the next frame lowers it.
  if (esctime > 0)
    --esctime;
  else
    Esc = false;
  bool finding = TeachingMgr::Instance && TeachingMgr::Instance->LockLeftCtrl;  // a lesson needs the buttons it names
  bool control = Engine::Input::held(Engine::KeyCode::LeftControl) && !UI::Interface::isTyping();
  // Set in every frame, so the counterparts vanish as soon as Ctrl is released. True becomes 1,
  // false 0.
  set__BtnSelectIndex(control && !finding);
  pressHotKeys(*this);
  updateConfirm();
  showSelection();
  PanelThingInfo->OnUpdate(Time::realDelta());
  PanelThingInfo2->OnUpdate();
  Wnd_ItemSelectCommon::get_Instance()->OnUpdate();
  Heads->OnUpdate();
  stepAttackers();
  slowFight_.step(Time::realDelta());
  mapInfo_.step(Time::realDelta());
  // Null in any other mode, which makes the next line remove the marks once the order is over.
  auto order = as<UILogicMode_IndividualCommand>(UILogicMgr::Instance->GetCurMode());
  Wnd_AtkTarget::markParts(order && order->get_SelectAttack());
  if (UIInfo->miniMap()->get_visible()) MiniMap->OnUpdate(Time::realDelta());
  UIInfo->mutationButton()->set_visible(get_IsShowMutationDetailBtn());
  UIInfo->m_saving->m_Btn->set_selectedIndex(!GameWatch::Instance()->Saving);

  if (often_.due()) {
    showWhetherTheyCanLeave();
    cityStory_.showCountdown();
    showFollowedTask();
    // Has to stand before the next line, which lowers the flag that both of them read.
    if (needupdatemessage) Wnd_ChainEventBox_Msg::refresh();  // what the player reads there is no longer new
    // While the player points at the messages the flag stays raised and the list is left as it is,
    // so nothing moves under his pointer; it is rebuilt at a later pass.
    if (!Messages->isAimedAt() && std::exchange(needupdatemessage, false)) showMessages();
    // Compares the frame last shown with the world's present one and stores the latter, so a
    // paused game doesn't redraw its clock. The initial -1 makes the first comparison differ.
    if (std::exchange(lastFrame, World::Instance->FrameCount) != World::Instance->FrameCount) UpdateClock();
    // The flag is lowered before the work, so a change reported during it leads to another pass
    // instead of being lost.
    if (std::exchange(WillUpdateNeed, false)) {
      Builds->stockChanged();
      UpdateNeed();
      ResTree->UpdateData();
    }
    ResTree->fitScreen();
  }
  if (seldom_.due()) {
    RefreshUIShow();
    countFaults();
  }
  Window::OnUpdate();
}

void Wnd_GameMain::RefreshUIShow() {
  dimMenu();
  auto& small = *UIInfo->m_MiniBtns;
  auto saved = MiscellaneousSaveMgr::Instance;
  // Exactly one, not at least one: a higher count no longer shows the button.
  bool challenge = ChallengeMgr::Instance->GetCount("PopupPanel") == 1 && !GameMain::Instance->TeachMode;
  bool book =
      TreasureBookMgr::get_ShowInGameMain() && !(MutationMgr::Instance && MutationMgr::Instance->HasChosenTriggerType);
  bool taskNews = saved->GetInt("T_TaskNotice") > 0, chronicleNews = saved->GetInt("M_MessageNotice") > 0;
  // These two take 0 when their condition holds and 1 when it doesn't, hence the negation;
  // m_BookNotice further down takes its condition as it is.
  small.m_DisXianTu->set_selectedIndex(!challenge);
  small.m_DisBook->set_selectedIndex(!book);
  small.m_BookNoticePoint->set_visible(taskNews);
  SetChainTxtShow(MessageMgr::Instance->get_NewChainNum());
  small.m_elixirGasBtn->set_visible(ElixirGasMgr::Instance->get_Enable());
  // Called on every pass, with an empty text when there is no news, so that an old notice
  // disappears by itself.
  SetMainBntMsg("Story", 1, JianghuMgr::Instance->NewStory ? TFMgr::Get("新的异闻解锁") : Str());
  auto& sect = *SchoolMgr::Instance;
  bool ready = !sect.Created && sect.GetSchoolData(g_emSchoolData::NumDisciple) > 0;
  SetMainBntMsg("School", 1, ready ? TFMgr::Get("可以建立门派了") : Str());
  UIInfo->m_BookNotice->set_selectedIndex(taskNews || chronicleNews || MainMenuMsgCount.Count() > 0);

  Str time = PlayerSettings::ShowTime.on() ? Str(formatDate(Machine::now(), "HH:mm")) : Str("");
  UIInfo->timeText()->set_text(time);
  // An empty time is passed on as the tooltip, else the player would see the label with nothing
  // behind it.
  UIInfo->timeText()->set_tooltip(time.empty() ? time : Str(formatText(TFMgr::Get("时间：{0}"), time)));
  updateBagua();
  // isDirty begins as true, so the first pass applies the player's setting without waiting for a
  // change.
  if (std::exchange(isDirty, false)) RefreshTitleVisable();
}

void Wnd_GameMain::RefreshTitleVisable() {
  bool shown = PlayerSettings::MainTitleShow.on();
  std::vector<Element*> buttons = {UIInfo->m_searchbnt.get(), UIInfo->m_teambnt.get(), UIInfo->alikeButton().get()};
  for (int i = 0; i < UIInfo->m_MainMenu->get_childCount(); ++i) buttons.push_back(UIInfo->m_MainMenu->getChildAt(i));
  // Neither the cast nor the child is tested, so whatever is put into the main menu has to be a
  // Component with a child named "title".
  for (Element* button : buttons) as<Component>(button)->getChild("title")->set_visible(shown);
}

void Wnd_GameMain::SetGameMode(int index) { SetGameMode(index, index); }

// The second page is that of the layer behind all windows, which has the button that leads back.
void Wnd_GameMain::SetGameMode(int index, int behind) {
  // Before the first showing there are no pages to turn, and the call has no effect. Afterwards
  // the screen, the speed panel and the layer behind are set together: SetGameMode(InMode,
  // Playing) gives 4 to the first two and 0 to the last.
  if (!UIInfo) return;
  UIInfo->m_GameMode->set_selectedIndex(index);
  UIInfo->speedPanel()->m_GameMode->set_selectedIndex(index);
  wnd_GameMainBack::get_Instance()->defselect = behind;
  OnUIModeChange(index);
}

void Wnd_GameMain::EnterImmerseMode() {
  // Hides just the contents, not the window: OnHide doesn't run, so it goes on listening to events
  // and keeps its panels as they are for ExitImmerseMode.
  UIInfo->set_visible(false);
  Wnd_ImmerseCMD::get_Instance()->ShowOrUpdate();
}

void Wnd_GameMain::ExitImmerseMode() {
  UIInfo->set_visible(true);
  Wnd_ImmerseCMD::get_Instance()->Hide();
}

}  // namespace Tolvaran

#include "ui/windows/hud/wnd_game_main.inc"
