/*
 * Composes a text about one map cell and keeps it in a text field on the UI root. On each update,
 * text() gathers the lines from the world, the map and a plant on the cell, or returns null, which
 * takes the field off the screen. The helpers append to a shared Lines object, so their order is
 * the order on the screen. They read the cell without checks of their own and rely on text() to
 * have validated the key.
 */
#include "debug/test_overlay.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "defs/enums/element_kind.h"
#include "defs/enums/map_effect_kind.h"
#include "defs/enums/thing_type.h"
#include "defs/terrain_def.h"
#include "game/game_main.h"
#include "game/world.h"
#include "map/areas/area_mgr.h"
#include "map/areas/area_room.h"
#include "map/effect_map_data.h"
#include "map/fog_of_war.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/map_touch_cache.h"
#include "map/snow_data.h"
#include "map/terrain_data.h"
#include "map/things_data.h"
#include "map/weather_map_data.h"
#include "things/plants/plant_thing.h"
#include "things/world_warehouse.h"
#include "ui/logic/ui_world_layer.h"
#include "uikit/root.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

namespace {

using Effect = g_emMapEffectKind;

// Joins formatted lines; each one ends with a line break, the last included.
class Lines {
 public:
  template <class... Args>
  void add(const Str& format, const Args&... values) {
    text_ += formatText(format.sv(), values...) + "\n";
  }
  Str text() const { return text_; }

 private:
  std::string text_;
};

// Days, stock and ways
void tellWays(Lines& lines, Map& map, int key) {
  // A key counts cells row by row: with a Size of 100, key 1205 is x 5, y 12.
  auto [x, y] = std::pair(key % GridMgr::Inst->Size, key / GridMgr::Inst->Size);
  lines.add("{0} LockScore:{1} Food:{2}", GameMain::Instance->GetFPS(), SchoolMgr::Instance->UnLockScore,
            World::Instance->Warehouse->FoodCount);
  // W and Cost come from the default form of the queries, FW and FCost from the form with true as
  // the second argument.
  lines.add("{0} W:{1} FW:{2} Cost:{3} FCost:{4} Lock:{5}", key, map.CheckGridWalkAble(key),
            map.CheckGridWalkAble(key, true), map.GetNodeWalkCost(key), map.GetNodeWalkCost(key, true),
            map.Effect->GetEffect(key, Effect::MoveLock, 0));
  lines.add("X:{0} Y:{1}", x, y);
  // Before the comma stand the flag and the check of the fog variant, after it those of the plain
  // one. Nothing separates the two values of a pair.
  lines.add("PathFlag:{0}{1},{2}{3}", map.pathTouchFog->GetFlag(key), map.CheckDatakeyWalkAbleFog(key),
            map.pathTouch->GetFlag(key), map.CheckDatakeyWalkAble(key));
  lines.add("{0},{1}", x, y);
}

// One line per element kind up to Chaos: its share, its power and the raw value. The first two are
// fractions, so 0.25 is shown as 25.00%.
Str elements(Map& map, int key) {
  auto raw = map.GetElement(key), shares = map.GetElementProportion(key);
  std::string text;
  for (int kind = 0; kind <= int(g_emElementKind::Chaos); ++kind)
    text += formatText("{0}:{1:N2}% {2:N2}% {3}\n", g_emElementKind(kind), shares[kind] * 100,
                       map.GetElementPower(key, g_emElementKind(kind)) * 100, raw[kind]);
  return text;
}

void tellSurroundings(Lines& lines, Map& map, int key) {
  // What TFMgr::Get returns is used as the format, so a changed text must keep the placeholder
  // numbers. They choose the argument, whatever their order in the text.
  lines.add(TFMgr::Get("季节:{0} 温度:{1:N2} 光照:{2}% 水数量:{3}"), World::Instance->Weather->GetSeason(),
            map.GetTemperature(key), map.GetLight(key), map.Terrain->WaterCount);
  lines.add(TFMgr::Get("美观:{0:N2} 平美:{1:N2} 雪:{2} HOT:{3}"), map.GetBaseBeauty(key), map.GetBeauty(key),
            map.Snow->GetSnow(key), map.IsHotPoint(key));
  // Taken at the pointer's position, not from the key, so it still follows the pointer while
  // another cell is pinned.
  lines.add("{0}", map.Fog->GetFogValue(UI_WorldLayer::get_Instance()->MousePostion));
  lines.add(TFMgr::Get("地表:{3}\n肥沃:{0} 灵气:{1} LA:{4}\n五行:{2}"), map.GetFertility(key), map.GetLing(key),
            elements(map, key), map.Terrain->GetTerrainName(key), map.Effect->GetEffect(key, Effect::LingAddion, 0));
  // Cells for which no AreaRoom is found get no room line.
  if (auto room = as<AreaRoom>(AreaMgr::Instance->CheckArea(key, "Room")))
    lines.add(TFMgr::Get("房间: ID:{0} 大小:{1} 墙:{2} 门:{3} 美观:{4} 室温:{5}"), room->ID, room->RoomSize,
              room->m_lisWalls.Count(), room->get_IsConnected(), room->BeautyValue, room->get_Temperature());
}

void tellPlant(Lines& lines, const PlantThing& plant) {
  lines.add(
      "LingShaValue: {0}\nbLingPlant: {1}\nLingPlantAreaID: {2}\nYunYangLingShaSpeed: {3}\n"
      "YunYangLingShaSpeedStopTime: {4}\nInYunYang: {5}\nJiaoGanIncreaseSpeed: {6}\nLastYunYangItemName: {7}\n"
      "GrowSpeedDownByYunYang: {8}\nWeatherSpeed: {9}\nAreaElemPowerAverage: {10}\nJiaoGanIncreaseSpeed: {11}",
      plant.LingShaValue, plant.bLingPlant, plant.LingPlantAreaID, plant.YunYangLingShaSpeed,
      plant.YunYangLingShaSpeedStopTime, plant.InYunYang, plant.JiaoGanIncreaseSpeed,
      plant.YunYangTargetInfo ? plant.YunYangTargetInfo->ToString() : Str(), plant.GrowSpeedDownByYunYang,
      plant.WeatherSpeed, plant.AreaElemPowerAverage, plant.JiaoGanIncreaseSpeed);
}

}  // namespace

// Null means that nothing should be shown. The checks come before the world and map are
// dereferenced, so the overlay may be asked at any stage of a game.
Str TestOverlay::text() {
  auto layer = UI_WorldLayer::get_Instance();
  if (!layer || !GameMain::Instance || !GameMain::Instance->ShowDebug || !GameMain::Instance->get_Running()) return {};
  auto& world = *World::Instance;
  auto& map = *world.map;
  // A ShowDebugKey above 0 pins that cell; 0 or less follows the pointer. Cell 0 can thus be
  // reached by the pointer but not pinned.
  int pinned = GameMain::Instance->ShowDebugKey, key = pinned > 0 ? pinned : layer->MouseGridKey;
  Lines lines;
  lines.add("Days:{0} Hour:{1}Frame:{2}", world.DayCount, world.get_DayHour(), world.FrameCount);
  // Off the map only the date line remains, since the lookups below need a valid cell.
  if (!map.KeyVaild(key)) return lines.text();
  tellWays(lines, map, key);
  tellSurroundings(lines, map, key);
  lines.add("{0}", world.Warehouse->GetGroundDEBUG());
  if (auto plant = as<PlantThing>(map.Things->GetThingAtGrid(key, g_emThingType::Plant))) tellPlant(lines, *plant);
  return lines.text();
}

void TestOverlay::update() {
  Str now = text();
  if (now.isNull()) return close();
  auto root = UI::Root::instance();
  // Built once and kept; closing merely detaches it.
  if (!field_) {
    field_ = new UI::TextField;
    // Keeps the text from catching the pointer over what lies beneath.
    field_->set_touchable(false);
    field_->set_fontSize(13);
    field_->set_color({1, 1, 1, 1});
    field_->setOutline(1, {0, 0, 0, 1});
    // Divided by the root's unit: a unit of 2 gives 150.
    field_->setPosition(300 / root->get_unit(), 0);
  }
  // Needed the first time and again after each close.
  if (!field_->get_parent()) root->addChild(field_);
  field_->set_text(now);
}

void TestOverlay::close() {
  if (field_) field_->removeFromParent();
}

}  // namespace Tolvaran

#include "debug/test_overlay.inc"
