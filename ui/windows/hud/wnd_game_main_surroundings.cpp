// When and where the sect is: clock, weather, the cell that was clicked, and the view of fengshui.
#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "defs/enums/map_effect_kind.h"
#include "defs/enums/thing_type.h"
#include "defs/terrain_def.h"
#include "engine/draw/pictures.h"
#include "game/define/game_define.h"
#include "game/difficulty_mgr.h"
#include "game/enums/game_mode.h"
#include "game/game_ult.h"
#include "game/main_manager.h"
#include "game/runtime_var.h"
#include "map/areas/area_mgr.h"
#include "map/calendar.h"
#include "map/effect_map_data.h"
#include "map/enums/weather_kind.h"
#include "map/map.h"
#include "map/running.h"
#include "map/snow_data.h"
#include "map/terrain_data.h"
#include "map/weather_map_data.h"
#include "online/comments/comment_mgr.h"
#include "save/player_settings.h"
#include "story/enums/treasure_book_count_kind.h"
#include "story/events/game_event_mgr.h"
#include "story/progress/treasure_book_mgr.h"
#include "things/thing.h"
#include "things/thing_mgr.h"
#include "things/world_warehouse.h"
#include "ui/bindings/UI_Bagua.h"
#include "ui/bindings/UI_MoonAndSun.h"
#include "ui/bindings/UI_NameLable4.h"
#include "ui/bindings/UI_TimePanel.h"
#include "ui/bindings/UI_UpUi.h"
#include "ui/bindings/UI_fengshuiView.h"
#include "ui/bindings/UI_sesson.h"
#include "ui/bindings/UI_time_inside.h"
#include "ui/framework/show_window.h"
#include "ui/framework/temperature_tags.h"
#include "ui/logic/ui_world_layer.h"
#include "ui/windows/comments/comment_entry.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/hud/wnd_info_window.h"
#include "ui/windows/menu/reached_level.h"
#include "view/map/map_render.h"
#include "view/map/places.h"
#include "view/things/building_view.h"
#include "work/enums/time_planning.h"
#include "world/rpg/rpg_map_mgr.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

namespace {

// Joins up to three parts: the terrain's name, an ice mark, and in brackets the second name that
// GetTerrainName gives with its flag set. A frozen cell named A with a second name B reads A(冰),
// the connecting text, then (B). An empty second name leaves out the connecting text and the
// brackets too.
Str groundOf(Map& map, int key) {
  constexpr int Frozen = 200;
  Str text = map.Terrain->GetTerrainName(key), under = map.Terrain->GetTerrainName(key, true);
  auto terrain = map.Terrain->GetTerrain(key);
  // Ice is read off the snow value: water with 200 or more counts as frozen, with 199 it doesn't.
  // The terrain is tested for null before it is asked.
  if (terrain && terrain->get_IsWater() && map.Snow->GetSnow(key) >= Frozen) text += TFMgr::Get("(冰)");
  return under.empty() ? text : text + TFMgr::Instance->get_SpaceConnectStr() + "(" + under + ")";
}

// The text brings its own leading line break, because describeCell sets it straight behind the
// ground's name. With fengshui off it is empty and leaves no blank line there.
Str lingOf(Map& map, int key) {
  if (!World::Instance->get_Fengshui()) return "";
  Str text = formatText("\n{0}{1}", TFMgr::Get("灵气: "), int(std::nearbyint(map.GetLing(key))));
  if (!PlayerSettings::ShowLingAdd.on()) return text;
  // Both values come from the same query and differ only in the last flag. With now 12 and most 30
  // the line ends in 12/30, with both at 30 it shows just 30, and with most at 0 it shows 无
  // whatever now is.
  float most = map.Effect->GetEffect(key, g_emMapEffectKind::LingAddion, 0);
  float now = map.Effect->GetEffect(key, g_emMapEffectKind::LingAddion, 0, true);
  return text + TFMgr::Get("\n聚灵: ") +
         (most == 0 ? TFMgr::Get("无") : Str(formatText(now == most ? "{0:N0}" : "{0:N0}/{1:N0}", now, most)));
}

Str describeCell(Map& map, int key) {
  auto word = [](auto& steps, float value) { return TFMgr::Get(GameDefine::GetValueByMap(steps, value)); };
  float temperature = map.GetTemperature(key);
  const bool editing = GameWatch::Instance()->Mode == g_emGameMode::EditorRPG;
  // The numbers in the template are not in reading order: {8}, the key that only the RPG editor
  // shows, comes first. Translations refer to the arguments by index, so a new one belongs at the
  // end and the present ones must keep their places.
  return formatText(TFMgr::Get("{8}{0}{1}\n{2}\n{3}\n{4}\n{5}{6}({7})"), groundOf(map, key), lingOf(map, key),
                    word(GameDefine::FertilityDesc, map.GetFertility(key)),
                    word(GameDefine::BeautyDesc, map.GetBeauty(key)), word(GameDefine::LightDesc, map.GetLight(key)),
                    word(GameDefine::TemperatureDesc, temperature),
                    AreaMgr::Instance->CheckArea(key, "Room") ? TFMgr::Get("(室)") : Str(""), inDegrees(temperature),
                    editing ? Str(formatText("Key:{0}\n", key)) : Str(""));
}

// The key is checked first, so that IsInDark is never asked about a cell off the map. Such a cell
// is told as unexplored, like a dark one.
bool isKnown(Map& map, int key) { return GridMgr::Inst->KeyVaild(key) && !map.IsInDark(key, true); }
Str tellCell(Map& map, int key) { return isKnown(map, key) ? describeCell(map, key) : TFMgr::Get("未探索"); }

}  // namespace

// A weather without a definition gives a null text. The remaining time is reckoned from the
// world's present second, so the text goes stale and callers have to ask for it again.
Str Wnd_GameMain::GetWeatherTip(WeatherData* weather) {
  auto def = GameEventMgr::Instance->GeWeatherDef(weather->Name);
  if (!def) return nullptr;
  return formatText(TFMgr::Get("{0}\n剩余：{1}"), def->DisplayName,
                    GameDefine::Time2String(weather->EndTime - World::Instance->get_TolSecond()));
}

void Wnd_GameMain::UpdateClock() {
  if (!UIInfo || !currentMap()) return;
  auto& info = *UIInfo;
  auto& world = *World::Instance;
  auto& weather = *world.Weather;
  // The fraction carries the minutes: 13.75 is a quarter to two, and both the clock text and the
  // mark on the day strip are derived from it.
  float hour = world.get_DayHour();

  const auto mode = GameWatch::Instance()->Mode;
  const bool hardCore = mode == g_emGameMode::HardCore;
  info.m_immortallevel->set_visible(hardCore);
  // An empty level name falls back to 真仙, so the sign is never without a title.
  if (hardCore) {
    Str level = DifficultyMgr::ConstraintLevelDisplayName;
    showReachedLevel(*info.m_immortallevel, level.empty() ? TFMgr::Get("真仙") : level, DifficultyMgr::ConstraintRate);
  }

  int season = int(weather.GetSeason());
  // Seasons are counted from 1 and the pages of the control from 0, hence the step down.
  info.m_sesson->m_sesson->set_selectedIndex(season - 1);
  // From 0.3 upwards the cap keeps this at 1 and the background at 0. Below that they cross over:
  // at 0.15 both stand at 0.5, and together they make 1 throughout.
  float rest = std::min(weather.GetSeasonV() / 0.3f, 1.f);  // the next one shows through towards its end
  info.m_sesson->m_sesson_2->set_alpha(rest);
  info.m_sesson->m_sessonbg->set_alpha(1 - rest);

  info.temperature()->set_text(inDegrees(world.map->GetGlobleTemperature()));
  const auto plan = SchoolMgr::Instance->GetTimePlanning();
  // DayCount starts from 0 for the first day, so one is added. Minutes are cut off, not rounded,
  // which keeps them below 60: hour 13.75 reads 13:45.
  info.dayAndHour()->set_text(formatText(TFMgr::Get("第{0}天 {1:D2}:{2:D2} {3}"), world.DayCount + 1, int(hour),
                                         int((hour - std::floor(hour)) * 60),
                                         TFMgr::Get(GameDefine::TimePlanTxt.get(plan))));
  // The order matters: in a fight or an RPG map the note about the local hour wins even during
  // sleep time. Any other case sets an empty text, which clears what an earlier call left.
  info.dayAndHour()->set_tooltip(mode == g_emGameMode::Fight || mode == g_emGameMode::RPG
                                     ? TFMgr::Get("这是此地的时辰。门派里仍是他们进入此地的那一刻。")
                                 : plan == g_emTimePlanning::Sleep ? TFMgr::Get("睡觉。睡足了的人会早起干活。")
                                                                   : Str());
  info.today()->set_text(todayText());

  auto& strip = *info.topStrip()->dayStrip();
  // The mark's own width is taken off the way it travels, so that it stays within the strip at
  // hour 24. On a strip of 240 with a mark of 10, noon puts it at 115.
  strip.nowMark()->set_x(std::round(hour / 24 * (strip.get_width() - strip.nowMark()->get_width())));
  info.m_Clock->m_ms->m_Mode->set_selectedIndex(weather.GetLight() >= 30);
}

// Rebuilds the row of icons from nothing. Entries come out of a pool and may have served another
// weather before, so icon, tooltip and click are set anew on each one.
void Wnd_GameMain::UpdateWeathers() {
  if (!UIInfo) return;
  UIInfo->m_weathers->removeChildrenToPool();
  auto& sun = *UIInfo->m_Clock->m_ms;
  // Full strength is restored first, since the loop only ever dims. A weather without an icon can
  // still dim the sun, because that test stands before the one that skips it.
  sun.set_alpha(1);
  for (auto& weather : World::Instance->Weather->Weathers) {
    auto def = GameEventMgr::Instance->GeWeatherDef(weather->Name);
    if (def && def->ShowKind != g_emWeatherKind::None) sun.set_alpha(0.3f);  // veiled by what falls
    if (!def || def->Icon.empty()) continue;
    auto entry = UIInfo->m_weathers->addItemFromPool();
    entry->set_icon(def->Icon);
    addCommentInlet(entry, CommentMgr::GetCommentData({CommentMainUITypes::Weather}));
    // The tip is put together when the handler runs, not here, so its remaining time is that of
    // the moment. The weather is captured by value because the loop's reference ends with the
    // loop.
    entry->setTooltip([weather](Element* shown, const Value&) {
      Str tip = GetWeatherTip(weather);
      return tip + UpdateCommentTips(shown, tip);
    });
    entry->onClick().set([] { showWindow<Wnd_InfoWindow>("weather"); });
  }
}

// --- The cell that was clicked

void Wnd_GameMain::UpdateGridInfo(bool MustUpdate) {
  if (!UIInfo || !UI_WorldLayer::Instance) return;
  if (MustUpdate && !UIInfo->m_cellGroup->get_visible()) return;  // none was clicked yet
  // Whoever has it told anew, as the settings do, means the same cell: the pointer is on a window then.
  const int key = MustUpdate ? lastkey : UI_WorldLayer::Instance->MouseGridKey;
  // The exchange stores the new key and compares the old one in a single step. With 40 stored, key
  // 41 is stored and shown; a second call with 41 ends here unless MustUpdate is set.
  if (std::exchange(lastkey, key) == key && !MustUpdate) return;
  showCell(key);
  // showCell can deal with a key off the map by way of isKnown, while showElements asks the map
  // directly, so the key is checked before that call.
  if (openFengshui && GridMgr::Inst->KeyVaild(key)) showElements(key);
}

void Wnd_GameMain::showCell(int key) {
  Map& map = *currentMap();
  bool known = isKnown(map, key);
  UIInfo->cellText()->set_text(tellCell(map, key));
  // Whole minutes since midnight are split again below: hour 13.75 gives 825, which is 13 and 45.
  const int minutes = int(World::Instance->get_DayHour() * 60);  // it isn't told anew while time passes
  UIInfo->m_cellHour->set_text(formatText(TFMgr::Get("所点地块 {0:D2}:{1:D2}"), minutes / 60, minutes % 60));
  UIInfo->m_cellGroup->set_visible(true);
  // The old marker is dropped before the test, so a cell that may not be marked ends with no
  // marker instead of the previous one. With fengshui open the square appears even if the player's
  // setting is off.
  SelectFloor = nullptr;
  if (!known || (!openFengshui && !PlayerSettings::MapMouseIcon.on())) return;
  SelectFloor = make<MapSprite>();
  SelectFloor->sprite = Engine::Pictures::get("icon/square");
  SelectFloor->layer = Engine::SortingLayer::Marker;
  SelectFloor->color = Color{1, 1, 1, 0.6f};  // what is told at the foot of the screen is about this cell
  // Dividing by the picture's own width makes the square 1.1 wide whatever its size: a picture 2.2
  // wide is scaled by 0.5.
  SelectFloor->scale = Vec2{1, 1} * (1.1f / SelectFloor->sprite->size().x);
  const int size = GridMgr::Inst->Size;
  // A key holds row times size plus column. With a size of 100, key 305 is column 5 in row 3, and
  // the ground's height there lifts the square to where the cell is seen.
  SelectFloor->moveTo(toPicture(GridMgr::Inst->Grid2Pos(key)) +
                      Vec2{0, UI_WorldLayer::heightAt(key % size, key / size)});
}

void Wnd_GameMain::showElements(int key) {
  auto& view = *UIInfo->m_ElementShow;
  auto shares = currentMap()->GetElementProportion(key);
  // The first element of the shares is passed over: bar E0 takes share 1 and E4 takes share 5, so
  // the list needs at least six. A share of 0.25 fills a bar to 25. The bars are found by these
  // names, which the layout has to keep.
  for (int i = 0; i < 5; ++i) as<UI::ProgressBar>(view.getChild(formatText("E{0}", i)))->set_value(shares[i + 1] * 100);
  view.lingText()->set_visible(GameWatch::Instance()->Mode == g_emGameMode::Build);
  view.lingText()->set_text(
      formatText(TFMgr::Get("灵气:{0}"), GameUlt::GetPlusFlagString(currentMap()->GetLing(key), 0, 100)));
}

// --- Fengshui

void Wnd_GameMain::updateBagua() {
  bool taught = !GameMain::Instance->TeachMode || !GameWatch::Instance()->LoadTeachKey.empty();
  // An open view is enough by itself. Otherwise all the conditions must hold: no fight, teaching
  // off or a lesson key loaded, InferiorFengShui not above 0, and at least one FengShui building.
  bool shown = openFengshui || (World::Instance->GameMode != g_emGameMode::Fight && taught &&
                                RuntimeVar::get_Var()->InferiorFengShui <= 0 &&
                                World::Instance->Warehouse->GetBuildingCount("FengShui"));
  UIInfo->m_guanxing->set_visible(shown);
  if (shown) UIInfo->m_guanxing->m_Fs->set_selectedIndex(int(SchoolMgr::Instance->get_FengShui()));
}

// Switches the view over and brings buildings, sky, roofs, buttons and pause into line with it.
// InferiorFengShui bars only the opening, so a view that is already open can still be closed. The
// flag is turned before the rest, as everything below reads its new value.
void Wnd_GameMain::OpenOrCloseFengShui() {
  if (!openFengshui && RuntimeVar::get_Var()->InferiorFengShui > 0) return;
  openFengshui = !openFengshui;
  for (auto& thing : ThingMgr::Instance->GetThingList(g_emThingType::Building))
    if (auto view = thing->IsValid && thing->AtG ? as<BuildingView>(thing->picture()) : nullptr)
      openFengshui ? view->ShowFengshui() : view->CloseShowFengshui();
  if (auto render = MapRender::Instance) {
    // The white sky is a count, not a switch: a value of 1 set elsewhere goes to 2 and comes back
    // to 1. Opening and closing must therefore stay paired.
    render->set_SetWhiteSky(render->get_SetWhiteSky() + (openFengshui ? 1 : -1));
    render->HideRoofs(openFengshui);
  }
  UIInfo->m_guanxing->set_selected(openFengshui);
  UIInfo->m_ElementShow->set_visible(openFengshui);
  // This answers the Pause(true) of the opening. The speed buttons pass false for the player's own
  // pause, so the flag has to be the same in both calls here.
  if (!openFengshui) return MainManager::Instance->Play(0, true);
  MainManager::Instance->Pause(true);
  TreasureBookMgr::Instance->AddCount(g_emTreasureBookCountKind::OpenPage, 1, {"CheckFengshui"});
  showElements(lastkey);
}

}  // namespace Tolvaran
