// Buildings that a step wants: they are shown on the map until the player has planned them there.
#include "defs/building_data.h"
#include "defs/enums/thing_dir.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_collider_data.h"
#include "defs/thing_def.h"
#include "map/enums/tile_map_type.h"
#include "things/collier_data.h"
#include "things/item_thing.h"
#include "things/thing_mgr.h"
#include "ui/teaching/teaching_mgr.h"
#include "ui/windows/tips/wnd_arrow.h"
#include "view/things/building_view.h"

namespace Tolvaran {

// Marks one wanted building at its cell in one of three ways: as map tiles, as a mere tint, or as
// a picture. The area reference belongs to the ghost itself, so whatever placeUnder stores in it
// stays with that ghost between redraws.
static void draw(MapMarks& marks, int key, ThingDef& def, ThingDef* stuff, Ref<ElementAreaShow>& area) {
  constexpr Color Planned{0.55f, 0.8f, 1, 0.7f};
  if (auto look = BuildingView::tilesOf(def, materialOf(stuff)); look.id != 0) {
    marks.addTile(key, look.layer, look.id, look.color.withAlpha(Planned.a));
    if (look.layer == g_emTileMapType::PlantBuilding)
      marks.addTile(key, g_emTileMapType::PlantBuildingTop, look.id, look.color.withAlpha(Planned.a));
    return marks.tint(key, Planned);  // walls are higher than their ground
  }
  if (def.TexPath.empty()) return marks.tint(key, Planned);
  auto view = def.Building->GetViewDir(g_emThingDir::Down);
  Ref shape = new CollierData;
  if (def.Collider)
    shape->Init(def.Collider->GetGridsData(g_emThingDir::Down, &def),
                def.Collider->GetOffset(g_emThingDir::Down, &def));
  auto covered = shape->GetObstacle(key);
  // Without a collider the shape is never initialised, so the ghost falls back to its own cell;
  // placeOn and offsetOf are thus always given at least one cell.
  if (covered.empty()) covered = {key};
  Str path = BuildingView::GetBaseSprPath(def.GetTexPath(), stuff, view, &def);
  ElementAreaShow::placeUnder(key, def, stuff, area);
  marks.addPicture(BuildingView::placeOn(covered) + shape->fromMiddle, path, def.TexScale,
                   BuildingView::offsetOf(covered, path), false, Planned);
}

void TeachingMgr::drawGhosts() {
  // The marks are rebuilt from nothing on each call, so a ghost taken out of ghosts_ disappears at
  // the next redraw.
  ghostMarks_.clear();
  for (auto& [key, ghost] : ghosts_) draw(ghostMarks_, key, *ghost.building, ghost.stuff, ghost.area);
}

// Replaces the earlier ghosts as well as the permitted floor cells. Null data therefore just
// clears both.
void TeachingMgr::SetBlueprintView(OrNull<TeachBlueprintData> data, int dir) {
  ghosts_.clear();
  floor.Clear();
  for (auto& building : data ? data->Bulids : List<Ref<TeachBulidData>>()) {
    auto def = ThingMgr::Instance->GetDef(g_emThingType::Building, building->Name);
    // An unknown building gets no ghost, so placeBuildings does not wait for it.
    if (!def) {
      KLog::Err("a lesson wants the unknown building {0}", building->Name);
      continue;
    }
    if (data->ShowArrow == 1) arrowAtCell(building->Key, dir == -1 ? int(Wnd_Arrow::UpperLeft) : dir);
    auto stuff =
        building->Stuffname.empty() ? nullptr : ThingMgr::Instance->GetDef(g_emThingType::Item, building->Stuffname);
    ghosts_[building->Key] = {def, stuff};
  }
  drawGhosts();
}

// A cell counts if a ghost stands on it or if clickCells has put it into floor.
bool TeachingMgr::CheckBlueprintKey(int key) const { return ghosts_.contains(key) || floor.Contains(key); }

void TeachingMgr::RemoveBlueprintKey(int key) {
  if (ghosts_.erase(key)) drawGhosts();
}

// Lowers the flag once the last ghost is gone, which ends the wait in placeBuildings. It never
// raises the flag; placeBuildings does that.
void TeachingMgr::CheckTeachBlueprint() {
  if (ghosts_.empty()) IsTeachBlueprint = false;
}

}  // namespace Tolvaran
