/*
 * Tests cells of the map with verdict(), draws which of them fit, and turns a confirmed place into
 * a plan with plan(). A single building goes from the pointer or a click through DoSetBuildKey,
 * which keeps lastkey and canbuilding, to DoBuildBuilding and then stepOn. Shapes of many cells
 * are drawn by DoMapRender and reach the same two methods through CheckThing and Apply2Thing. Both
 * ways need coldata to match def and dir, so ChangeDir has to run after either changes and before
 * a cell is tested. The last name, material and key, and picked_, outlive the mode, so that it can
 * be entered again where it was left.
 */
#include "ui/logic/ui_logic_mode_build.h"

#include "assets/tf_mgr.h"
#include "core/object/values_as.h"
#include "defs/building_data.h"
#include "defs/enums/building_state.h"
#include "defs/enums/element_kind.h"
#include "defs/enums/fight_camp.h"
#include "defs/enums/select_mode.h"
#include "defs/item_data.h"
#include "defs/thing_collider_data.h"
#include "defs/thing_def.h"
#include "engine/input/input.h"
#include "engine/input/pointer.h"
#include "game/define/game_define.h"
#include "game/enums/game_mode.h"
#include "game/game_main.h"
#include "game/world.h"
#include "map/enums/tile_map_type.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/things_data.h"
#include "save/player_settings.h"
#include "things/buildings/building_move.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "things/spirits/tong_ling_mgr.h"
#include "things/thing_mgr.h"
#include "ui/framework/input_mgr.h"
#include "ui/logic/mode_screen.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/teaching/teaching_mgr.h"
#include "ui/windows/tips/wnd_public_tips.h"
#include "uikit/interface.h"
#include "view/map/map_camera.h"
#include "view/things/building_view.h"
#include "work/orders/building_commands.h"
#include "work/orders/give.h"
#include "world/rpg/rpg_map_mgr.h"

namespace Tolvaran {

constexpr const char* TurnHint = "(按[keycode]RotBuilding[/keycode]旋转)";

// Empty while no key is bound to RotBuilding, so that the player isn't told to press one.
static Str turnHint() {
  Str hint = TFMgr::Get(TurnHint);
  auto binding = InputMgr::Instance ? InputMgr::Instance->GetInputKeyData("RotBuilding") : nullptr;
  return binding && binding->_NewKey1.Count() ? hint : "";
}

// Without arguments it goes on with what was built last.
void UILogicMode_Build::OnModeEnter(const List<Value>& objs) {
  UILogicMode_SelectThingsBase::OnModeEnter(objs);
  auto [name, stuff, building, box] = valuesAs<Str, ThingDef*, BuildingThing*, ItemThing*>(objs);
  buildname = objs.empty() ? LastBuildName : name;
  // With no arguments and nothing built before there is no name to look up.
  if (buildname.empty()) return UILogicMgr::Instance->ToDefaultMode();
  // Without arguments the last material is taken even if it is null; with arguments a null
  // material becomes wood.
  StuffDef = objs.empty() ? LastStuff.get() : stuff ? stuff : ThingMgr::WoodDef.get();
  MoveBuilding = building;
  MoveBuildingItem = box;
  const bool isSame = buildname == LastBuildName;
  // stepOn() measures its step from LastBuildKey. The key of another building would give a step of
  // the wrong size, and 0 tells it that there is none.
  if (!isSame) LastBuildKey = 0;
  // A move leaves the remembered name and material alone, so a later entry without arguments goes
  // on with what was last built anew.
  if (!MoveBuilding) {
    LastBuildName = buildname;
    LastStuff = StuffDef;
  }
  def = ThingMgr::Instance->GetDef(g_emThingType::Building, buildname, true);
  // The same building in another material keeps its direction and its place, if it waited for a
  // confirmation when the mode was left. The exchange stands first so that the flag is used up
  // even when a later condition fails.
  const bool staysThere = std::exchange(NoChangeMode, false) && isSame && !MoveBuilding && picked_ > 0;
  if (!staysThere) {
    dir = uirotdir = MoveBuilding ? MoveBuilding->Dir : g_emThingDir::Down;
    offered_ = List<int>::make();
  }
  SelectThing = CheckFog = canbuilding = SureAutoBuild = false;
  // A building that is moved is a single one, even a piece of wall. BuildMode itself stays in def,
  // where isLine() reads it again.
  SelectMode = !MoveBuilding && def->Building->BuildMode > g_emSelectMode::Single ? g_emSelectMode::Rect
                                                                                  : g_emSelectMode::Single;
  lastkey = Stagenum = 0;
  planned_ = List<int>::make();
  MaxArea = GridMgr::Inst->GridCount + 1;
  pauseGame(/*lit=*/true);
  // ChangeDir() fills this only for a def with a collider. Without a new object, a def that has
  // none would keep the shape of the building before it.
  coldata = new CollierData;
  ChangeDir();
  ModeScreen::beginHead(def->Building->CanMakeRoom > 0 ? TFMgr::Get("房间最小面积为4，最大面积为400")
                        : drawsShapes()                ? TFMgr::Get("框选铺设范围")
                                                       : Str(TFMgr::Get("选择建造地点 ") + turnHint()));
  if (drawsShapes()) return beginShapes();
  if (MapCamera::Instance) MapCamera::Instance->ShowGridMask(PlayerSettings::ShowBuildLine.on());
  // putAt() also fixes the building there, while DoSetBuildKey() lets it go on following the
  // pointer. A moved building starts from its own cell if it stands on the ground, anything else
  // from the middle of the view.
  if (staysThere)
    putAt(picked_);
  else if (MoveBuilding && MoveBuilding->AtG)
    DoSetBuildKey(MoveBuilding->Key);
  else if (auto camera = MapCamera::get_Instance())
    DoSetBuildKey(nearestCell(camera->get_Pos()));
}

void UILogicMode_Build::OnModeLeave() {
  // Has to come before MoveBuilding is cleared below. Only a new single building that was waiting
  // is remembered; otherwise 0.
  picked_ = InWaitConfirm && !drawsShapes() && !MoveBuilding ? lastkey : 0;
  if (auto cancelling = std::exchange(m_CommandMode, nullptr)) {
    // BuildDrawMode is static, so the next visit would start with cancelling instead of drawing.
    BuildDrawMode = DrawTool;
    cancelling->OnModeLeave();
  }
  AutoBuildBtns.clear();
  if (MapCamera::Instance) MapCamera::Instance->ShowGridMask(false);
  area_ = nullptr;
  MoveBuilding = nullptr;
  MoveBuildingItem = nullptr;
  ModeScreen::showDrawTools(false, BuildDrawMode, false);
  ModeScreen::showEnd(0);
  UILogicMode_SelectThingsBase::OnModeLeave();
}

// A single building follows the pointer until its place is picked.
void UILogicMode_Build::OnUpdate(int key, float) {
  // A letter typed into a text field must not turn the building.
  if (!UI::Interface::isTyping() && InputMgr::Instance && InputMgr::Instance->GetInputKeyDown("RotBuilding"))
    DoBuildRot();
  bool overMap = !Engine::Pointer::overInterface || !Engine::Pointer::overInterface(Engine::Input::pointer());
  // The comparison with lastkey spares a new test and drawing in frames where the pointer stays on
  // its cell.
  if (!drawsShapes() && !InWaitConfirm && overMap && key > 0 && key != lastkey) DoSetBuildKey(key);
  const bool waits = m_CommandMode ? m_CommandMode->buttons().confirm : LastGrid.Count() > 0;
  ModeScreen::showDrawTools(drawsShapes(), BuildDrawMode, waits);
  // Only with Stretching can a line be grabbed by its end, so only there is the end marked.
  ModeScreen::showEnd(drawsShapes() && BuildType == Stretching && !SureAutoBuild && LastGrid.Count() ? endkey : 0);
  AutoBuildBtns.follow();
}

// --- One building ---

void UILogicMode_Build::ChangeDir() {
  if (def->Collider) coldata->Init(def->Collider->GetGridsData(dir, def), def->Collider->GetOffset(dir, def));
}

// uirotdir goes through all directions while dir takes what the building allows. If its
// orientations lack Down, Up and Down both become Left, and the other two become Right. From Left,
// for example, uirotdir wraps to Up, and dir goes from Right to Left. Kept apart, the two don't
// disturb the round.
void UILogicMode_Build::DoBuildRot() {
  if (!def) return;
  using enum g_emThingDir;
  uirotdir = uirotdir >= Left ? Up : g_emThingDir(int(uirotdir) + 1);
  dir = def->Building->get_Orientation().Contains(Down) ? uirotdir : uirotdir == Up || uirotdir == Down ? Left : Right;
  ChangeDir();
  if (!drawsShapes()) return DoSetBuildKey(lastkey);
  // The cells of a whole room don't follow from beginkey and endkey, so they are shown again as
  // they are.
  if (LastGrid.empty() || SureAutoBuild) return showCells(LastGrid);
  tool() == CellTool ? showPickedCells(LastGrid) : showShape();
}

// Asks CheckThing() first. A positive answer or -3 is final; after -1 or -2 CheckPutDown() looks
// at the place itself. When the limit is reached, a new building gets -2 even on a good place,
// while a moved one gets 1 if it fits there and -3 if not.
int UILogicMode_Build::verdict(int key, std::vector<Cell>* cells) {
  if (!def) return -1;
  Rules rules;
  rules.SkipCheck = [this, key](int cell) { return DoCheckSkip(key, cell); };
  rules.Moved = MoveBuilding;
  auto map = World::Instance->map.get();
  int answer = CheckThing(def, key, map, coldata, StuffDef, dir, rules, cells);
  if (answer > 0 || answer == -3) return answer;
  const bool fits = CheckPutDown(def, key, map, coldata, StuffDef, dir, rules, cells);
  if (answer == -2 && MoveBuilding) return fits ? 1 : -3;  // moving it makes no more of them
  return answer;
}

// True for a refused place alone, not when the limit of the building is reached. canbuilding comes
// first, so a place that fits isn't tested again.
bool UILogicMode_Build::lacksRoom() { return !canbuilding && verdict(lastkey) == -3; }

void UILogicMode_Build::DoSetBuildKey(int key) {
  if (key <= 0) return;
  lastkey = key;
  if (MapCamera::Instance) MapCamera::Instance->SetGridMaskPos(GridMgr::Inst->Grid2Pos(key));
  int answer = verdict(key);
  // Set before showGhost(), which colours the picture by it.
  canbuilding = answer > 0;
  showCells({key});
  for (int done : planned_) marks_.addIcon(done, "icon/check-mark");
  showGhost(key);
  // canbuilding is false here too, so this has to be asked first; otherwise the player would read
  // that the place is unsuitable.
  if (answer == -2)
    return ModeScreen::say(TFMgr::Get("[color=#ff0000]已达到最大拥有个数:{0}[/color]", {def->Building->MaxCount}));
  if (!canbuilding) {
    Str tip = GameDefine::GetBuildingTerrainTip(def->Building);
    return tip.empty() ? ModeScreen::say(TFMgr::Get("<font color=#FF0000>地点不适合</font>"))
                       : ModeScreen::say(tip, true);
  }
  if (DoCheckSkip(key, key)) return ModeScreen::say(TFMgr::Get("更换建筑原材料"));
  if (def->Building->NoFengshui <= 0 && World::Instance->get_Fengshui()) return UpdateFengshui(key);
  ModeScreen::say();
}

void UILogicMode_Build::UpdateFengshui(int key) {
  auto cells = coldata->GetObstacle(key);
  // At least one cell, or the mean below would divide by zero.
  if (cells.empty()) cells = {key};
  // The element of the building itself goes before that of its material.
  auto kind = def->ElementKind == g_emElementKind::None && StuffDef ? StuffDef->ElementKind : def->ElementKind;
  float sum = 0;
  for (int cell : cells) sum += World::Instance->map->GetElementPower(cell, kind);
  // The mean, so that size doesn't count: four cells with 1, 1, 2 and 0 sum up to 4 and are ranked
  // as 1.
  Str rank = GameDefine::FengshuiTxts.get(GameDefine::GetBuildingFengshui(sum / float(cells.Count())));
  ModeScreen::say(TFMgr::Get("风水:") + TFMgr::Get(rank) + "  " + turnHint());
}

void UILogicMode_Build::DoMapRender(const List<int>& grids) {
  if (!def) return;
  constexpr float Faint = 0.85f;
  auto look = BuildingView::tilesOf(*def, materialOf(StuffDef));
  // A single building that has a picture is left to showGhost(); here it gets only coloured cells.
  bool asTiles = look.id != 0 && (drawsShapes() || def->TexPath.empty());
  // Counts keys and not the cells a building covers, since note() multiplies it by the cost of one
  // building.
  fitting_ = 0;
  for (int key : grids) {
    std::vector<Cell> cells;
    const int answer = verdict(key, &cells);
    const bool tooMany = answer == -2;
    fitting_ += answer > 0;
    // The first cell of a line that goes on already holds its plan, so verdict() may refuse it. It
    // is shown as good all the same, but isn't added to fitting_.
    bool planned = Stagenum == 1 && key == beginkey && key != endkey;  // where the last stretch ended
    for (auto& cell : cells) {
      // Beyond the limit even cells that would fit are shown as bad.
      bool fits = planned || (cell.fits && !tooMany);
      if (fits && asTiles) {
        marks_.addTile(cell.key, look.layer, look.id, look.color.withAlpha(Faint));
        if (look.layer == g_emTileMapType::PlantBuilding)
          marks_.addTile(cell.key, g_emTileMapType::PlantBuildingTop, look.id, look.color.withAlpha(Faint));
        continue;
      }
      marks_.tint(cell.key,
                  !fits            ? MapMarks::Bad
                  : cell.workspace ? MapMarks::Workspace
                                   : MapMarks::Good,
                  cell.workspace);
    }
  }
  if (!drawsShapes() || BuildType != PointToPoint || SureAutoBuild || grids.empty()) return;
  marks_.add(beginkey, "mark/select", MapMarks::Good);
  if (Stagenum == 1 && endkey != beginkey) marks_.add(endkey, "mark/select", MapMarks::Good);
}

void UILogicMode_Build::showGhost(int key) {
  if (def->TexPath.empty()) return;
  auto covered = coldata->GetObstacle(key);
  auto view = BuildingView::drawnDir(*def, dir);
  Str path = BuildingView::GetBaseSprPath(def->GetTexPath(), StuffDef, view, def);
  // Without obstacle cells the picture is placed by the cells that are marked.
  if (covered.empty()) covered = LastGrid;
  ElementAreaShow::placeUnder(key, *def, StuffDef, area_);
  marks_.addPicture(BuildingView::placeOn(covered) + coldata->fromMiddle, path, def->TexScale,
                    BuildingView::offsetOf(covered, path), BuildingView::isMirrored(*def, view),
                    canbuilding ? Color{1, 1, 1, 0.85f} : Color{1, 0.3f, 0.3f, 0.85f});
}

void UILogicMode_Build::DoBuildBuilding(bool) {
  if (m_CommandMode) return m_CommandMode->DoSelectGrids();
  if (drawsShapes()) return DoRectOrLineBiuld();
  // Asked again, because the map can have changed since canbuilding was set.
  if (!canbuilding || verdict(lastkey) < 1) return;
  // Also false when only a material was changed or a lesson refused the place; then the same place
  // is shown anew.
  if (!plan(lastkey)) return DoSetBuildKey(lastkey);
  _did = true;
  planned_.Add(lastkey);
  if (UILogicMgr::Instance->GetCurMode() != this) return;  // what stands at once may have ended it
  MoveBuilding ? UILogicMgr::Instance->ToDefaultMode() : stepOn(lastkey);
}

// The next one is offered beside it, or as far on as it stands from the one before.
void UILogicMode_Build::stepOn(int planned) {
  constexpr float FarthestStep = 4;
  auto& grid = *GridMgr::Inst;
  // From key 0 this step means nothing; the test below throws it away.
  Vec3 at = grid.Grid2Pos(planned), step = at - grid.Grid2Pos(LastBuildKey);
  float length = std::abs(step.x + step.y);
  // The exchange comes first, so the new key is kept whichever way this goes. From (10,5) to
  // (13,5) the step is 3 along x and the next building is offered at (16,5). From (10,5) to (12,7)
  // it is diagonal and not used. One of the two parts is 0 in a usable step, so their sum is its
  // length.
  if (!std::exchange(LastBuildKey, planned) || (step.x != 0 && step.y != 0) || length == 0 || length > FarthestStep) {
    auto range = coldata->GetRange(planned);
    // Its own width to the right: a building from x = 4 to x = 5 gives 5 - 4 + 1 = 2.
    step = {range.Count() == 2 ? range[1].x - range[0].x + 1 : 1, 0, 0};
  }
  DoSetBuildKey(nearestCell(at + step));
  // awaitsWord() compares with this, to tell an offer from a choice of the player.
  offered_ = LastGrid.copy();
  if (lacksRoom()) ModeScreen::say(TFMgr::Get("已规划好"));  // nobody has asked for the next one yet
  if (auto camera = MapCamera::get_Instance()) camera->LookPos(camera->get_Pos() + step);  // so it stays at the pointer
}

// --- Planning ---

// Walls and doors can get another material where they stand.
bool UILogicMode_Build::DoCheckSkip(int key, int cell) const {
  if (!def || !def->Building || (def->Building->IsDoor <= 0 && def->Building->IsWall <= 0)) return false;
  auto there = as<BuildingThing>(World::Instance->map->Things->GetThingAtGrid(cell, g_emThingType::Building));
  // The building found in the cell must belong to this key. A door at key 7 that also covers cell
  // 8 gives true for key 7 with cell 8, but false for key 8.
  if (!there || there->def != def || there->Key != key || !there->StuffDef || there->StuffDef == StuffDef) return false;
  auto state = there->get_BuildingState();
  return (state == g_emBuildingState::Working || state == g_emBuildingState::WaitChangeMats) &&
         !TongLingMgr::Instance->IsJingGuai(there->ID);
}

// Once for all cells of a frame
static void tellMisplaced() {
  const Str text = TFMgr::Get("这里不用造：请画在标出的位置上。");
  const bool isTold = Wnd_PublicTips::allTips.Find([&](auto& tip) { return tip->get_name() == text; }) != nullptr;
  if (!isTold) Wnd_PublicTips::PopupToCheterSimple(text);
}

// One plan for one key, for single buildings and for each cell of a shape. False means that no
// building was added, though a material may have been changed.
bool UILogicMode_Build::plan(int key) {
  if (!def) return false;
  if (TeachingMgr* lesson = TeachingMgr::Instance; lesson && lesson->IsTeachBlueprint) {
    if (!lesson->CheckBlueprintKey(key)) return tellMisplaced(), false;
    lesson->RemoveBlueprintKey(key);
    // For a shape this waits until all its cells are planned, in DoRectOrLineBiuld().
    if (!drawsShapes()) lesson->CheckTeachBlueprint();
  }
  auto map = World::Instance->map.get();
  auto& things = *ThingMgr::Instance;
  bool quick = GameMain::Instance && GameMain::Instance->QuickBuild;
  if (DoCheckSkip(key, key)) {
    auto there = as<BuildingThing>(map->Things->GetThingAtGrid(key, g_emThingType::Building));
    there->AddChangeMatsNeed(StuffDef->Name);
    if (quick) there->BuildFinish();
    return false;
  }
  auto& data = *def->Building;
  if (data.IsVirtualBuilding > 0) {
    // RemoveThing() is called inside the loop, so it walks a copy. A floor replaces a floor and a
    // roof a roof, but a floor and a roof share a cell. The same def in the same material leaves
    // nothing to do.
    for (auto& there : map->Things->GetVirtualBuildings(key).copy()) {
      auto& other = *there->def->Building;
      if (there->def == def && there->StuffDef == StuffDef) return false;
      if ((data.IsFloor > 0 && other.IsFloor > 0) || (data.IsRoof > 0 && other.IsRoof > 0)) things.RemoveThing(there);
    }
  } else if (auto wall = map->Things->GetThingAtGrid(key, g_emThingType::Building); wall && wall != MoveBuilding) {
    things.RemoveThing(wall);  // only a plan: a door comes there
  }
  auto building = things.AddBuildingThing(key, def->Name, map, StuffDef ? StuffDef->Name : Str(), dir,
                                          g_emFightCamp::Player, MoveBuilding);
  if (!building) return false;
  if (quick && data.IsVirtualBuilding > 0) return things.RemoveThing(building), true;  // it is laid already
  if (quick && data.IsDoor > 0) building->ShowRoof();
  if (!MoveBuilding) {
    if (World::Instance->GameMode == g_emGameMode::EditorRPG && !RPGMapMgr::Instance->addMarked(building))
      building->SetCamp(g_emFightCamp::Enemy);
    return true;
  }
  if (quick && !MoveBuildingItem) return moveAtOnce(building), true;
  // The building stays what it is until the move is carried out; the new one only holds its place.
  // If it is in an item, that item gets the order.
  MoveBuilding->WaitMove(building, MoveBuildingItem != nullptr);
  if (MoveBuildingItem) give<CommandMoveBuilding>(MoveBuildingItem, building->ID);
  return true;
}

// A point of an adventure's map goes along with its marker.
void UILogicMode_Build::moveAtOnce(BuildingThing* place) {
  auto& maps = *RPGMapMgr::Instance;
  // Both keys are read before takePlace(), and the points are looked up while they still have the
  // old key.
  int from = MoveBuilding->Key, to = place->Key;
  Ref arrival = maps.GetBornPointForKey(from), point = maps.GetPointForKey(from);
  MoveBuilding->WaitMove(place, true);
  MoveBuilding->PickUp();
  takePlace(*MoveBuilding, place);
  MoveBuilding->IsWorking = MoveBuilding->IsDrive = false;
  if (arrival) arrival->key = to;
  // Added only if it isn't found under its new key already, so it isn't entered twice.
  if (arrival && !maps.GetBornPointForKey(to)) maps.AddBornPoint(arrival);
  if (point) point->key = to;
  if (point && !maps.GetPointForKey(to)) maps.AddPoint(point);
}

// InWaitConfirm is true for an offered building or line as well, so the cells decide: the same as
// offered_ means that the player has chosen nothing yet.
bool UILogicMode_Build::awaitsWord() const {
  return InWaitConfirm && !MoveBuilding && !std::ranges::equal(LastGrid, offered_);
}

void UILogicMode_Build::QuitThisMode() {
  UILogicMgr::Instance->ToDefaultMode();
  ModeScreen::closeBuildList();
}

}  // namespace Tolvaran

#include "ui/logic/ui_logic_mode_build.inc"
