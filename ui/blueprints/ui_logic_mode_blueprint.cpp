/*
 * Lets the player move and turn a blueprint over the map and plans its buildings where he
 * confirms. OnModeEnter turns the entries into parts, and from then on SetBuildKey is the centre:
 * moving, dragging, turning and planning all end in it. It sets the place, tests the parts there,
 * redraws the preview and decides whether confirming is possible. Two cells describe the place:
 * lastkey, which the player moves, and buildkey, the lower left corner derived from it. After
 * planning, the mode stays on for another copy until it is left.
 */
#include "ui/blueprints/ui_logic_mode_blueprint.h"

#include <set>

#include "assets/tf_mgr.h"
#include "core/object/values_as.h"
#include "core/text/format.h"
#include "defs/building_data.h"
#include "defs/enums/fight_camp.h"
#include "defs/enums/plant_kind.h"
#include "defs/enums/select_mode.h"
#include "defs/enums/thing_dir.h"
#include "defs/enums/thing_type.h"
#include "defs/enums/ui_command_type.h"
#include "defs/item_data.h"
#include "defs/plant_data.h"
#include "defs/thing_collider_data.h"
#include "defs/thing_def.h"
#include "game/game_main.h"
#include "game/world.h"
#include "map/enums/tile_map_type.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/terrain_data.h"
#include "map/things_data.h"
#include "things/buildings/building_thing.h"
#include "things/thing_mgr.h"
#include "things/things_bag.h"
#include "ui/logic/mode_screen.h"
#include "ui/logic/ui_logic_mode_build.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/prompt.h"
#include "ui/windows/teaching/wnd_teach_mash.h"
#include "view/map/map_camera.h"
#include "view/things/building_view.h"

namespace Tolvaran {

namespace {

using Dir = g_emThingDir;

// Directions count from 1 to 4 and wrap both ways: one step on from 4 gives 1. One step back from
// 1 gives -1 % 4 = -1, then 3, then 4; without the added 4 it would end at 0.
Dir StepDir(int step, Dir dir) { return Dir(((int(dir) - 1 + step) % 4 + 4) % 4 + 1); }

}  // namespace

bool UILogicMode_Blueprint::Part::isTile() const {
  return def->TileID != 0 || def->Building->IsFloor > 0 || def->TexPath.empty();
}

// Made anew on each call, because it depends on the direction the part has at that moment.
Ref<CollierData> UILogicMode_Blueprint::Part::footprint() const {
  auto cells = make<CollierData>();
  if (def->Collider) cells->Init(def->Collider->GetGridsData(dir, def), def->Collider->GetOffset(dir, def));
  return cells;
}

g_emThingType UILogicMode_Blueprint::GetThingType() { return g_emThingType::None; }

void UILogicMode_Blueprint::OnModeEnter(const List<Value>& objs) {
  UILogicMode_SelectThingsBase::OnModeEnter(objs);
  SelectMode = g_emSelectMode::Single;
  // -1 means that nothing has been planned since the mode was entered.
  plannedAt_ = -1;
  auto [type, plan] = valuesAs<g_emUICommandType, Value>(objs);
  // Any other command leaves this null. The methods that can be called from outside test for that
  // before they use it.
  blueprintData = type == g_emUICommandType::BlueprintBuilding ? plan.to<BlueprintData*>() : nullptr;
  if (!blueprintData) return;

  // Locked buildings are left out, not refused: the rest can still be planned, and leftOut_ has
  // the player told when he confirms.
  auto locked = blueprintData->CheckBuildUnLockOnlyName();
  leftOut_ = !locked.empty();
  // On a cell each floor, roof or door takes the place of the one before. A stranger's blueprint may have thousands.
  std::map<std::tuple<int, int, int>, size_t> places;
  for (auto& entry : blueprintData->blueprintBuildDatas) {
    auto def = entry->building();
    if (!def || locked.Contains(entry->name)) continue;
    auto& data = *def->Building;
    const int kind = data.IsFloor > 0 ? 1 : data.IsRoof > 0 ? 2 : data.IsDoor > 0 ? 3 : 0;
    const Part part{entry, def, entry->material(), entry->dir == Dir::None ? Dir::Down : entry->dir};
    // The number offered is the one the part would get if appended. If a floor at 3, 4 is part 7,
    // a second floor there finds 7 and overwrites it, keeping its place in the order. Kind 0 is
    // appended even when the place is known.
    const auto [place, isFirst] = places.try_emplace({entry->x, entry->y, kind}, parts_.size());
    if (kind && !isFirst)
      parts_[place->second] = part;
    else
      parts_.push_back(part);
  }
  uirotdir = Dir::Down;
  ModeScreen::beginHead(TFMgr::Get("请选择建筑蓝图建造地点"));
  Vec3 seen = MapCamera::Instance ? MapCamera::Instance->get_Pos() : Vec3();
  // The start is at least half the blueprint away from the map's left and lower edges. Nearer, the
  // corner would lie off the map, and SetBuildKey would return without showing anything.
  lastkey = nearestCell({std::max(seen.x, half().x), std::max(seen.y, half().y), 0});
  SetBuildKey(lastkey);
}

void UILogicMode_Blueprint::OnModeLeave() {
  DisDragging();
  blueprintData = nullptr;
  parts_.clear();
  ischeckenble = false;
  UILogicMode_SelectThingsBase::OnModeLeave();
}

// --- Where its parts stand ---

Vec2 UILogicMode_Blueprint::extent() const {
  // The distance between the corner cells, one less than the number of cells: from 10 to 14 it is
  // 4, for five cells.
  return {float(blueprintData->maxx - blueprintData->minx), float(blueprintData->maxy - blueprintData->miny)};
}

Vec2 UILogicMode_Blueprint::half() const { return {std::trunc(extent().x / 2), std::trunc(extent().y / 2)}; }

Vec2 UILogicMode_Blueprint::turned(Vec2 size) const {
  return uirotdir == Dir::Left || uirotdir == Dir::Right ? Vec2{size.y, size.x} : size;
}

// Turns the part's place within the blueprint, then adds the corner. With width 4 and height 2, a
// part at 1, 0 goes to 2, 1 for Right, 3, 2 for Up and 0, 3 for Left. The result never leaves the
// turned rectangle, but it can leave the map, which gives -1.
int UILogicMode_Blueprint::cellOf(const Part& part) const {
  int x = part.entry->x, y = part.entry->y, width = int(extent().x), height = int(extent().y), left, low;
  auto [across, up] = uirotdir == Dir::Right  ? std::pair{height - y, x}
                      : uirotdir == Dir::Up   ? std::pair{width - x, height - y}
                      : uirotdir == Dir::Left ? std::pair{y, width - x}
                                              : std::pair{x, y};
  auto& grid = *GridMgr::Inst;
  grid.Key2P(buildkey, left, low);
  return grid.onMap(left + across, low + up) ? grid.P2Key(left + across, low + up) : -1;
}

// --- The preview ---

void UILogicMode_Blueprint::SetBuildKey(int key) {
  auto& grid = *GridMgr::Inst;
  // A place that can't be used changes nothing: the last one stays with its preview.
  if (!blueprintData || !grid.KeyVaild(key)) return;
  // half() isn't turned along with the blueprint, so on a turn the corner stays on its cell.
  Vec2 corner = grid.Grid2Pos(key).xy() - half();
  if (!grid.onMap(int(corner.x), int(corner.y))) return;
  lastkey = key;
  buildkey = grid.P2Key(int(corner.x), int(corner.y));

  marks_.clear();
  ischeckenble = true;
  // Both sets fill up as the loop runs, so they depend on floors coming before the buildings on
  // them.
  std::set<int> floored, trees;
  for (auto& part : parts_) {
    if (part.def->Building->IsRoof > 0) continue;  // their walls aren't there yet
    int cell = cellOf(part);
    auto footprint = part.footprint();
    UILogicMode_Build::Rules rules;
    rules.IsBlueprint = true;
    // A floor from this same blueprint counts as laid, though the map doesn't have it yet.
    rules.HadFloor = floored.contains(cell);
    // The cell is tested first, so CheckThing isn't asked about one off the map.
    bool fits = cell > 0 && UILogicMode_Build::CheckThing(part.def, cell, World::Instance->map, footprint,
                                                          part.material, part.dir, rules) > 0;
    // A tall tree on a floor's cell would stay standing, so the cell is noted. If a later part
    // covers it, the tree goes when that is built, and the cell is struck off.
    if (fits && part.def->Building->IsFloor > 0) {
      floored.insert(cell);
      auto plant = World::Instance->map->Things->GetThingAtGrid(cell, g_emThingType::Plant);
      if (plant && plant->def->Plant->Kind == g_emPlantKind::HighPlant) trees.insert(cell);
    } else if (cell > 0) {
      for (int covered : footprint->GetObstacle(cell)) trees.erase(covered);  // they go when it is built
    }
    // One part that doesn't fit blocks the whole blueprint. The loop still goes on, since the
    // player should see each part that is in the way.
    ischeckenble &= fits;
    // A part off the map isn't drawn and lets go of the area it had at the previous place.
    if (cell > 0)
      show(part, cell, *footprint, fits);
    else
      part.area = nullptr;
  }
  holdsTrees_ = !trees.empty();
  if (plannedAt_ >= 0) marks_.add(plannedAt_, "icon/check-mark", Color{0.5f, 1, 0.5f, 1});
  Str refusal = onDark(TFMgr::Get("[color=#ff0000]未满足蓝图建造需求地形[/color]"));
  // Right after planning, the same place is tested again and fails because of the new plans. The
  // player is told that it worked, and only then that a second copy has no room.
  if (plannedAt_ == lastkey)  // by what has just been planned
    refusal = formatText("[color=#8FE08F]{0}[/color]\n[size=14]{1}[/size]", TFMgr::Get("已规划好。这里放不下第二份："),
                         refusal);
  ModeScreen::say(ischeckenble ? Str() : refusal);
}

void UILogicMode_Blueprint::show(Part& part, int cell, CollierData& footprint, bool fits) {
  constexpr float Faint = 0.85f, AboveShelf = 0.7f, ItemScale = 0.6f;
  constexpr Color Plain{1, 1, 1, Faint}, Refused{1, 0.15f, 0.15f, Faint};
  ThingDef& def = *part.def;
  if (part.isTile()) {
    auto look = BuildingView::tilesOf(def, materialOf(part.material));
    // Without a tile of its own, the cell is only tinted by whether the part fits.
    if (look.id == 0) return marks_.tint(cell, fits ? MapMarks::Good : MapMarks::Bad);
    Color color = fits ? look.color.withAlpha(Faint) : Refused;
    marks_.addTile(cell, look.layer, look.id, color);
    if (look.layer == g_emTileMapType::PlantBuilding)
      marks_.addTile(cell, g_emTileMapType::PlantBuildingTop, look.id, color);
    return;
  }
  List<int> covered;
  for (int key : footprint.GetObstacle(cell))
    if (key > 0) covered.Add(key);
  // If no covered cell is on the map, the part's own cell stands in, so that a position can be
  // worked out.
  if (covered.empty()) covered.Add(cell);
  auto view = BuildingView::drawnDir(def, part.dir);
  Str path = BuildingView::GetBaseSprPath(def.GetTexPath(), part.material, view, &def);
  Vec2 place = BuildingView::placeOn(covered) + footprint.fromMiddle;
  ElementAreaShow::placeUnder(cell, def, part.material, part.area);
  marks_.addPicture(place, path, def.TexScale, BuildingView::offsetOf(covered, path),
                    BuildingView::isMirrored(def, view), fits ? Plain : Refused);
  if (auto item = part.entry->item())
    marks_.addPicture(place, item->GetTexPath(), ItemScale, {0, AboveShelf}, false, item->get_Color());
}

// A building that can't face the next way may still be turned if it covers the same cells then.
bool UILogicMode_Blueprint::CheckCanRot() const {
  return std::ranges::all_of(parts_, [](const Part& part) {
    if (part.isTile() || part.def->Building->get_Orientation().Contains(StepDir(1, part.dir))) return true;
    auto cells = part.footprint();
    // A full square covers the same cells after a turn: with MaxX and MaxY at 1 the side is 2, and
    // 4 covered cells fill it. Three cells in an L don't, so that shape is refused.
    int covered = cells->BaseWall.Count(), side = cells->MaxX + 1;
    return covered <= 1 || (cells->MaxX == cells->MaxY && covered == side * side);
  });
}

void UILogicMode_Blueprint::DoBuildRot(int step) {
  if (!blueprintData) return;
  if (!CheckCanRot()) return Prompt::tip(TFMgr::Get("蓝图中有不能转向的建筑"));
  uirotdir = StepDir(step, uirotdir);
  // cellOf moves the parts according to uirotdir, and this turns each building by the same step.
  // Tiles keep the direction they were saved with.
  for (auto& part : parts_)
    if (!part.isTile()) part.dir = StepDir(step, part.dir);
  SetBuildKey(lastkey);
}

// --- Moving it ---

void UILogicMode_Blueprint::MoveBuildPos(Vec3 offset) {
  SetBuildKey(nearestCell(GridMgr::Inst->Grid2Pos(lastkey) + offset));
}

// Remembers where pointer and blueprint were at the start. OnDraging works from these two, so
// rounding to cells doesn't add up along the way.
void UILogicMode_Blueprint::grab(Vec3 pos) {
  lastdragpos = pos;
  lastbuildpos = GridMgr::Inst->Grid2Pos(lastkey);
  IsDraging = true;
  if (MapCamera::Instance) MapCamera::Instance->Mode = 1;
}

void UILogicMode_Blueprint::OnDragBegin(Vec3 pos, int, int bnt) {
  if (!blueprintData || bnt != 0) return;
  auto& grid = *GridMgr::Inst;
  Vec2 at = grid.Grid2Pos(nearestCell(pos)).xy() - grid.Grid2Pos(buildkey).xy(), size = turned(extent());
  // The far edges count, because the extent reaches to the last cell and not beyond: at 4, the
  // offsets 0 to 4 are its five cells.
  if (at.x >= 0 && at.y >= 0 && at.x <= size.x && at.y <= size.y) grab(pos);
}

void UILogicMode_Blueprint::OnDraging(Vec3 pos, int, int) {
  if (!IsDraging || !Wnd_TeachMash::CheckTouchEnable()) return;
  // The whole blueprint is tested for each new place, so nothing is done until the pointer reaches
  // another cell.
  if (int key = GridMgr::Inst->Pos2Grid(pos - lastdragpos + lastbuildpos, false); key != lastkey) SetBuildKey(key);
}

void UILogicMode_Blueprint::OnDragEnd(Vec3, int, int) {
  // The camera is set back only if a drag was going on, so calling this twice does no harm.
  if (std::exchange(IsDraging, false) && MapCamera::Instance) MapCamera::Instance->Mode = 0;
}

ModeButtons UILogicMode_Blueprint::buttons() {
  if (!blueprintData) return {};
  constexpr Vec2 Apart{2, 2};
  const Vec2 corner = GridMgr::Inst->Grid2Pos(buildkey).xy();
  return {.confirm = ischeckenble,
          .rotate = true,
          .arrows = MapArrows{corner - Apart, corner + turned(extent()) + Apart, corner},
          .note = note()};
}

Str UILogicMode_Blueprint::note() const {
  // The warning about trees comes before the other hints, as it matters only while the player can
  // still confirm.
  if (ischeckenble && holdsTrees_) return TFMgr::Get("这里有树，建好后仍会立着；不想要，就先砍掉");
  if (plannedAt_ < 0) return ischeckenble ? TFMgr::Get("点别处只是挪动，圆箭头可以转向，按“确定”才会建") : Str();
  return plannedAt_ == lastkey ? TFMgr::Get("再建一份，就点别处；不再建了，就按Esc")
                               : TFMgr::Get("上一个已规划好，这是下一个。不再建了，就按Esc");
}

// --- Planning ---

void UILogicMode_Blueprint::DoBuildBlueprint() {
  SetBuildKey(lastkey);  // the game may have run since the last test
  if (!std::exchange(ischeckenble, false)) return;
  if (leftOut_) Prompt::tip(TFMgr::Get("未解锁建筑无法加入建造队列！"));
  _did = true;
  plannedAt_ = lastkey;
  // A building that stands at once can set off something that ends this mode.
  std::vector<std::pair<Part, int>> places;
  // Leaving the mode empties parts_ and clears blueprintData, which cellOf reads. So the parts are
  // copied and their cells worked out before the first one is planned.
  for (auto& part : parts_) places.emplace_back(part, cellOf(part));
  // Roofs aren't tested in the preview, so one of them can still lie off the map here.
  for (auto& [part, cell] : places)
    if (cell > 0) plan(part, cell);
  // Shows the place with the new plans on it. If the mode has ended meanwhile, this returns at
  // once.
  SetBuildKey(lastkey);
}

void UILogicMode_Blueprint::plan(const Part& part, int cell) {
  Map* map = World::Instance->map;
  auto& things = *ThingMgr::Instance;
  auto& data = *part.def->Building;
  Str name = part.def->Name, stuff = part.material ? part.material->Name : Str();
  auto there = map->Things->GetThingAtGrid(cell, g_emThingType::Building);
  // A roof needs a building under it, which may have been planned a moment ago by an earlier part.
  // The same roof in the same material isn't planned twice.
  if (data.IsRoof > 0 && (!part.material || !there || (there->RoofDef == name && there->RoofStuff == stuff))) return;
  if (data.IsFloor > 0 && !map->Terrain->CheckTerrain(cell, name, stuff, part.dir)) return;
  if (data.IsVirtualBuilding > 0) {
    // The list is copied because RemoveThing changes it. The same plan in the same material stays
    // as it is; a different floor or roof gives way to the new one.
    for (auto& planned : map->Things->GetVirtualBuildings(cell).copy()) {
      auto& other = *planned->def->Building;
      if (planned->def == part.def && planned->StuffDef == part.material) return;
      if ((data.IsFloor > 0 && other.IsFloor > 0) || (data.IsRoof > 0 && other.IsRoof > 0)) things.RemoveThing(planned);
    }
  } else if (there) {
    // A wall may stand there already, and a door takes the place of one that is only planned.
    if (data.IsDoor <= 0 || !UILogicMode_Command::isMerePlan(as<BuildingThing>(there))) return;
    things.RemoveThing(there);
  }

  Ref<BuildingThing> building = things.AddBuildingThing(cell, name, map, stuff, part.dir, g_emFightCamp::Player);
  bool quick = GameMain::Instance->QuickBuild;
  if (quick && data.IsVirtualBuilding > 0) return things.RemoveThing(building);  // it is laid already
  if (quick && data.IsDoor > 0) building->ShowRoof();
  Str item = part.entry->itemdefname;
  if (!part.entry->item()) return;
  // A planned building only notes which item it waits for. With quick building it stands already,
  // so the item is put into its bag at once.
  if (!quick) {
    building->WaittingItem = item;
  } else if (building->Bag) {
    building->Bag->RemoveBeg();
    building->Bag->AddItem(item, 1);
  }
}

}  // namespace Tolvaran

#include "ui/blueprints/ui_logic_mode_blueprint.inc"
