/*
 * Gives a field a new crop, counts the choice for the treasure book and teaches the lesson for
 * wheat or magic herbs; with QuickBuild on, the cells are replanted at once as well.
 */
#include "ui/actions/sowing.h"

#include "defs/enums/thing_type.h"
#include "defs/plant_data.h"
#include "defs/terrain_def.h"
#include "defs/thing_def.h"
#include "game/game_main.h"
#include "game/world.h"
#include "map/areas/area_plant.h"
#include "map/map.h"
#include "map/terrain_data.h"
#include "story/enums/treasure_book_count_kind.h"
#include "story/progress/lesson_ids.h"
#include "story/progress/treasure_book_mgr.h"
#include "things/player_news.h"
#include "things/thing_mgr.h"
#include "ui/logic/orders/order.h"

namespace Tolvaran {

static void replant(AreaPlant& field) {
  auto& things = *ThingMgr::Instance;
  auto map = World::Instance->map.get();
  auto needs = things.GetDef(g_emThingType::Plant, field.PlantName, true)->Plant->SowPlaceKind;
  // A copy, in case removing or adding plants changes the field's own list. The old plant goes
  // even where the new crop can't stand, so such a cell ends up bare.
  for (int key : field.m_lisGrids.copy()) {
    if (auto old = Orders::thingAt(key, g_emThingType::Plant)) things.RemoveThing(old);
    if (map->Terrain->GetTerrain(key)->CheckVaild(needs)) things.AddPlantThing(key, field.PlantName, map);
  }
}

void sow(AreaPlant& field, const Str& crop) {
  // Set before replant, which reads the crop from the field.
  field.PlantName = crop;
  TreasureBookMgr::Instance->AddCount(g_emTreasureBookCountKind::Plant, 1, {crop});
  if (crop == "Wheat") PlayerNews::learn(LessonId::Wheat);
  if (crop == "MagicHerb") PlayerNews::learn(LessonId::Herbs);
  if (GameMain::Instance->QuickBuild) replant(field);
}

}  // namespace Tolvaran
