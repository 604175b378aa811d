#include "ui/windows/hud/wnd_game_main.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "defs/game_define.h"
#include "engine/app/time.h"
#include "engine/input/input.h"
#include "game/event_mgr.h"
#include "game/game_watch.h"
#include "game/main_manager.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/areas/area_base.h"
#include "map/map.h"
#include "map/weather_map_data.h"
#include "save/save_map_helper.h"
#include "story/events/game_event_mgr.h"
#include "story/messages/message_mgr.h"
#include "things/thing.h"
#include "things/thing_mgr.h"
#include "things/world_warehouse.h"
#include "ui/bindings/UI_Bnt_Saving.h"
#include "ui/bindings/UI_CTResTreeNode.h"
#include "ui/bindings/UI_Com_Weather.h"
#include "ui/bindings/UI_GameMainMiniBtnList.h"
#include "ui/bindings/UI_GameSpeedBtns.h"
#include "ui/bindings/UI_MessageItem.h"
#include "ui/bindings/UI_MessageItemTipImager.h"
#include "ui/bindings/UI_MessageWindowBox.h"
#include "ui/bindings/UI_MiniMap.h"
#include "ui/bindings/UI_MoonAndSun.h"
#include "ui/bindings/UI_Order_button.h"
#include "ui/bindings/UI_Panel_HeadMsg.h"
#include "ui/bindings/UI_ShowMessageInfo.h"
#include "ui/bindings/UI_TimePanel.h"
#include "ui/bindings/UI_UpUi.h"
#include "ui/bindings/UI_sesson.h"
#include "ui/bindings/UI_time_inside.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/windows/hud/wnd_game_speed_btn.h"
#include "ui/windows/hud/wnd_system_panel.h"
#include "ui/windows/menu/wnd_new_save.h"
#include "ui/windows/menu/wnd_setting.h"
#include "uikit/root.h"
#include "view/map/map_camera.h"
#include "view/map/map_render.h"
#include "view/map/mini_map_render.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

using namespace UI::InGame;

// --- Its life

Wnd_GameMain* Wnd_GameMain::get_Instance() { return UILogicMgr::GetWindow<Wnd_GameMain>(); }
bool Wnd_GameMain::get_HasInstance() { return UILogicMgr::HasWindow<Wnd_GameMain>(); }

void Wnd_GameMain::ShowWnd() {
  if (auto window = get_Instance()) window->Show();
}
void Wnd_GameMain::ShowOrUpdateWnd() {
  if (auto window = get_Instance()) window->ShowOrUpdate();
}
void Wnd_GameMain::HideWnd() {
  if (auto window = get_Instance()) window->Hide();
}

void Wnd_GameMain::OnInit() {
  bringToFontOnClick = false;
  UIInfo = UI_WindowGameMain::CreateInstance();
  set_contentPane(UIInfo);
  fill();
  UIInfo->fill();
  auto& info = *UIInfo;

  // Their windows are still to come.
  for (Element* part : std::initializer_list<Element*>{info.m_n122, info.m_n137, info.m_TopMenu, info.m_npcheadctrl,
                                                       info.m_n283, info.m_n255, info.m_n108, info.m_MiniBtns})
    part->set_visible(false);
  for (int i = 0; i < info.m_MainMenu->get_childCount(); ++i) {
    auto entry = info.m_MainMenu->getChildAt(i);
    entry->set_visible(entry->get_name() == "Building");
  }

  PanelThingInfo = new Panel_ThingInfo(info.m_thinginfo);
  auto& speed = *info.m_n151;
  Wnd_GameSpeedBtn::Register(speed.m_goStopBtn, speed.m_speedBtn, speed.m_speedBtnList, true);
  info.m_lisNpcs->onClickItem().add(this, &Wnd_GameMain::clickHead);
  info.m_lisNpcs->onRightClickItem().add(this, &Wnd_GameMain::followHead);
  info.m_msg->set_defaultItem(UI_MessageItem::URL);
  info.m_msg->onClickItem().add(this, &Wnd_GameMain::clickMessage);
  info.m_msg->onRightClickItem().add(this, &Wnd_GameMain::removeMessage);
  info.m_n102->m_up->onClick().add(this, &Wnd_GameMain::clickMap);
  info.m_saving->onClick().add(this, &Wnd_GameMain::save);
  initConfirm();
  initBuild();
  info.m_MainMenu->onClickItem().add([this] { builduistop ? CloseBuild() : OpenBuild(); });
  info.m_MainMenu2->onClickItem().add([this] { ShowMainMenu(); });
  EventMgr::Instance->RegisterEvent(g_emEvent::WeatherUpdate, method(this, &Wnd_GameMain::onWeather));
}

void Wnd_GameMain::OnShowUpdate(const Objects&) {
  UpdateMessageCount();
  UpdateCMDS();
  UpdateWeathers();
  UpdateClock();
}

void Wnd_GameMain::OnUpdate() {
  if (!UIInfo || !World::Instance || !World::Instance->map) return;
  if (std::exchange(needupdatemessage, false)) showMessages();
  set__BtnSelectIndex(Engine::Input::held(Engine::KeyCode::LeftControl));
  if (UILogicMgr::Instance->Mode == UILogicMgr::Instance->DefaultMode) EndHeadMsg();
  updateConfirm();
  showSelection();
  UpdateNpcs();
  if (World::Instance->FrameCount != std::exchange(lastFrame, World::Instance->FrameCount)) UpdateClock();
  updateMap();
  auto watch = GameWatch::Instance();
  UIInfo->m_saving->m_Btn->set_selectedIndex(!watch->Saving);
  UIInfo->m_saving->set_visible(watch->Mode <= g_emGameMode::Challenge);
  Window::OnUpdate();
}

void Wnd_GameMain::OnDispose() {
  Window::OnDispose();
  if (EventMgr::Instance)
    EventMgr::Instance->RemoveEvent(g_emEvent::WeatherUpdate, method(this, &Wnd_GameMain::onWeather));
  if (UILogicMgr::Instance) UILogicMgr::Instance->RemoveWindow(this);
}

// The panel of what is selected takes the place of the orders.
void Wnd_GameMain::showSelection() {
  auto selection = UILogicMgr::Instance->BasicMode;
  Ref<Thing> thing = selection ? selection->get_CurSelectThing() : nullptr;
  Ref<AreaBase> area = selection && !thing ? selection->CurSelectArea : nullptr;
  if (builduistop || (thing && !thing->IsValid)) thing = nullptr;
  if (builduistop) area = nullptr;
  if (PanelThingInfo->thing != thing || PanelThingInfo->area != area) PanelThingInfo->ShowThing(thing, area);
  PanelThingInfo->OnUpdate(Engine::Time::realDelta());
  UIInfo->m_n70->set_visible(!thing && !area && !builduistop);
}

void Wnd_GameMain::ShowMainMenu() {
  Action<> leave = [] {
    Stage::Get().Ask(TFMgr::Get("返回主菜单将会丢失所有未保存的进度，确定要返回吗？"), {}, [](bool yes) {
      if (yes) GameWatch::Instance()->Back2Menu(true, true);
    });
  };
  auto items = List<Ref<SystemPanelItemData>>::make();
  auto add = [&](const char* text, const char* icon, const Action<>& act) {
    items.Add(new SystemPanelItemData(TFMgr::Get(text), icon, act, text));
  };
  auto mode = World::Instance->GameMode;
  if (mode == g_emGameMode::Normal || mode == g_emGameMode::HardCore || mode == g_emGameMode::Build) {
    add("存档", "icon/save", [] { Wnd_NewSave::get_Instance()->ShowSaveWnd(Wnd_NewSave::Save); });
    add("读档", "icon/scroll-unfurled", [] { Wnd_NewSave::get_Instance()->ShowSaveWnd(Wnd_NewSave::Load); });
  }
  add("系统设置", "icon/cog", [] { Wnd_Setting::get_Instance()->ShowOrUpdate(); });
  add("返回主菜单", "icon/temple-gate", leave);
  Wnd_SystemPanel::Show(items);
}

void Wnd_GameMain::save() {
  if (!GameWatch::Instance()->Saving) GameWatch::Instance()->StartMonoCoroutine(SaveMapHelper::DoMainSave());
}

// --- Clock

void Wnd_GameMain::UpdateClock() {
  auto& info = *UIInfo;
  auto& world = *World::Instance;
  auto& weather = *world.Weather;
  float hour = world.get_DayHour();

  int season = int(weather.GetSeason());
  float blend = std::min(weather.GetSeasonV() / 0.3f, 1.f);  // its end fades into the next
  info.m_sesson->m_sesson->set_selectedIndex(season - 1);
  info.m_sesson->m_sesson_2->set_alpha(blend);
  info.m_sesson->m_sessonbg->set_alpha(1 - blend);

  info.m_n121->set_text(formatText("{0}", world.Warehouse->GetItemCount("Item_LingStone")));
  info.m_n90->set_text(formatText("{0:N1}℃", world.map->GetGlobleTemperature()));
  info.m_n43->set_text(formatText(TFMgr::Get("第{0}天 {1:D2}:{2:D2} {3}"), world.DayCount + 1, int(hour),
                                  int((hour - std::floor(hour)) * 60),
                                  TFMgr::Get(GameDefine::TimePlanTxt.get(SchoolMgr::Instance->GetTimePlanning()))));
  info.m_n99->set_text(formatText(TFMgr::Get("天苍{0}年 {1} 第{2}日"), GameDefine::GetDisplayYear(world.YearCount),
                                  TFMgr::Get(GameDefine::sessontxt[season]), world.YearDayCount % 28 + 1));

  auto& mark = *info.m_n185->m_n22;
  mark.m_n47->set_x(hour / 24 * (mark.get_width() - mark.m_n47->get_width()));
  info.m_Clock->m_ms->m_Mode->set_selectedIndex(weather.GetLight() >= 30);
}

void Wnd_GameMain::UpdateWeathers() {
  if (!UIInfo) return;
  auto tip = [](Element*, const Value& value) {
    auto weather = as<WeatherData>(value.toObject());
    return formatText(TFMgr::Get("{0}\n剩余：{1}"), GameEventMgr::Instance->GeWeatherDef(weather->Name)->DisplayName,
                      GameDefine::Time2String(weather->EndTime - World::Instance->get_TolSecond()));
  };
  UIInfo->m_weathers->removeChildrenToPool();
  for (auto& weather : World::Instance->Weather->Weathers) {
    auto def = GameEventMgr::Instance->GeWeatherDef(weather->Name);
    if (!def || def->Icon.empty()) continue;
    auto entry = UIInfo->m_weathers->addItemFromPool();
    entry->set_icon(def->Icon);
    entry->setTooltip(tip, Value(weather));
  }
}

// --- News

void Wnd_GameMain::SetMessageCount(int count, int index) {
  auto& info = *UIInfo->m_n253;
  UI::TextField* texts[] = {info.m_n212, info.m_n211, info.m_n210};
  UI::Group* groups[] = {info.m_n214, info.m_n215, info.m_n213};
  if (index < 3) {
    texts[index]->set_text(formatText("{0}", count));
    groups[index]->set_visible(count != 0);
  }
  info.m_Status->set_selectedIndex(index == 3 && count == 0);
}

// The newest ones, the last at the foot.
void Wnd_GameMain::showMessages() {
  constexpr int MostShown = 5;
  auto manager = MessageMgr::Instance;
  using Level = Message_ImportanceLevel;
  int warnings = manager->LevelCount.get(Level::Warning), notices = manager->LevelCount.get(Level::Notice),
      tips = manager->LevelCount.get(Level::Tip);
  SetMessageCount(warnings, 0);
  SetMessageCount(notices, 1);
  SetMessageCount(tips, 2);
  SetMessageCount(warnings + notices + tips, 3);

  auto messages = manager->m_mapLevelMsg.copy();
  messages.Sort([](auto& a, auto& b) { return a->_Time < b->_Time; });
  int first = std::max(0, messages.Count() - MostShown);
  UIInfo->m_msg->removeChildrenToPool();
  for (int i = first; i < messages.Count(); ++i) {
    auto& message = messages[i];
    auto entry = as<UI_MessageItem>(UIInfo->m_msg->addItemFromPool());
    Str text = message->GetDesc("", true);
    entry->m_n6->set_text(text);
    entry->set_tooltip(text);
    entry->set_data(Value(message));
    auto attribute = message->attribute();
    entry->m_n4->m_level->set_selectedIndex(attribute ? int(attribute->_ImportanceLevel) : 0);
  }
}

void Wnd_GameMain::clickMessage(UI::Event* event) {
  auto message = as<MessageData>(as<Element>(event->data.toObject())->get_data().toObject());
  if (!message || !MapCamera::Instance) return;
  for (int id : message->_ThingID)
    if (auto thing = ThingMgr::Instance->FindThingByID(id); thing && thing->AtG)
      return MapCamera::Instance->LookKey(thing->Key);
  if (message->_TKey > 0) MapCamera::Instance->LookKey(message->_TKey);
}

void Wnd_GameMain::removeMessage(UI::Event* event) {
  auto message = as<MessageData>(as<Element>(event->data.toObject())->get_data().toObject());
  auto attribute = message ? message->attribute() : nullptr;
  if (attribute && attribute->_RemoveType == Message_RemoveType::Lookover) MessageMgr::Instance->RemoveMessage(message);
}

// --- The line that says what the pointer does

void Wnd_GameMain::BeginHeadMsg(const Str& basetxt) {
  HeadMsgBase = lastHeadMsg = basetxt;
  UIInfo->m_HeadMsg->set_visible(true);
  UIInfo->m_HeadMsg->set_text(basetxt);
  UIInfo->m_HeadMsg->m_ShowIcon->set_selectedIndex(0);
}

void Wnd_GameMain::ChangeHeadMsg(const Str& txt) {
  lastHeadMsg = txt;
  UIInfo->m_HeadMsg->set_text(txt.empty() ? HeadMsgBase : txt);
}

Str Wnd_GameMain::GetHeadMsg() const { return UIInfo->m_HeadMsg->get_text(); }

void Wnd_GameMain::EndHeadMsg() {
  if (!UIInfo) return;
  UIInfo->m_HeadMsg->set_visible(false);
  lastHeadMsg = {};
}

void Wnd_GameMain::ChangeHeadMsgIcon(const Str& icon) {
  UIInfo->m_HeadMsg->m_headIcon->set_url(icon);
  UIInfo->m_HeadMsg->m_ShowIcon->set_selectedIndex(1);
}

// --- The small map

void Wnd_GameMain::updateMap() {
  auto& map = *UIInfo->m_n102;
  auto render = MapRender::Instance;
  if (!render || !render->MiniMap || !render->MiniMap->Undertex || !MapCamera::Instance) return;
  auto shown = map.m_n102->get_texture();
  if (!shown || shown->sprite->texture() != render->MiniMap->Undertex)
    map.m_n102->set_texture(make<UI::Picture>(make<Engine::Sprite>(render->MiniMap->Undertex)));

  float unit = map.get_width() / float(World::Instance->map->Size);
  float height = 2 * MapCamera::Instance->get_OSize();
  float width = height * UI::Root::instance()->get_width() / UI::Root::instance()->get_height();
  Vec3 at = MapCamera::Instance->get_Pos();
  map.m_camera->setSize(width * unit, height * unit);
  map.m_camera->setPosition((at.x - width / 2) * unit, map.get_height() - (at.y + height / 2) * unit);
}

void Wnd_GameMain::clickMap(UI::Event* event) {
  if (!MapCamera::Instance) return;
  auto& map = *UIInfo->m_n102;
  Vec2 at = map.fromGlobal(event->position);
  float unit = map.get_width() / float(World::Instance->map->Size);
  MapCamera::Instance->LookPos({at.x / unit, (map.get_height() - at.y) / unit, 0});
}

}  // namespace Tolvaran

#include "ui/windows/hud/wnd_game_main.inc"
