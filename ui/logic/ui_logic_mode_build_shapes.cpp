// Walls, floors and roofs: the three ways of drawing them, and whole rooms at once.
#include "assets/tf_mgr.h"
#include "defs/building_data.h"
#include "defs/enums/select_mode.h"
#include "defs/enums/ui_command_type.h"
#include "defs/item_data.h"
#include "defs/making_data.h"
#include "defs/thing_def.h"
#include "engine/app/desktop.h"
#include "game/world.h"
#include "map/areas/area_mgr.h"
#include "map/areas/area_room.h"
#include "map/grid_mgr.h"
#include "things/thing.h"
#include "things/world_warehouse.h"
#include "ui/logic/mode_screen.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/logic/ui_logic_mode_build.h"
#include "ui/teaching/teaching_mgr.h"
#include "ui/windows/teaching/wnd_teach_mash.h"
#include "view/map/map_camera.h"
#include "view/map/places.h"
#include "view/map/render_pool.h"

namespace Tolvaran {

// OnModeEnter() calls this last for shapes, when def and StuffDef are set. Rectangles start empty
// with a tool; the other schemes start with one cell in the middle of the view.
void UILogicMode_Build::beginShapes() {
  if (BuildType == Rectangles) takeTool();
  bool floor = def->Building->IsFloor > 0;
  // The lambda keeps its own copy of floor, since it runs on a later click, when this method has
  // returned.
  if (floor || def->Building->IsRoof > 0)
    AutoBuildBtns.show(StuffDef, !floor, [this, floor](int room) { floor ? FullFloors(room) : FullRoof(room); });
  if (auto camera = MapCamera::get_Instance(); camera && BuildType != Rectangles)
    pickCell(nearestCell(camera->get_Pos()));
}

bool UILogicMode_Build::isLine() const { return def && def->Building->BuildMode == g_emSelectMode::Line; }

// A wall is one straight run, except with Rectangles, where it too is drawn as a rectangle and the
// last argument says that it is a line.
List<int> UILogicMode_Build::GetShape(int ox, int oy, int ex, int ey) const {
  auto& grid = *GridMgr::Inst;
  return isLine() && BuildType != Rectangles ? grid.GetLinearGrid(ox, oy, ex, ey)
                                             : grid.GetRectGrid(ox, oy, ex, ey, isLine());
}

Str UILogicMode_Build::sizeText(int width, int height) const {
  Str text = UILogicMode_SelectThingsBase::sizeText(width, height);
  if (BuildType != Rectangles && isLine()) return text;
  // The walls take one cell on each side: 5x4 outside leaves 3x2 inside. With a width or height of
  // 2 nothing is left, so no area is told.
  if (isLine() && width > 2 && height > 2) text = TFMgr::Get("{0}\n(面积:{1}x{2})", {text, width - 2, height - 2});
  return def->Building->CanMakeRoom > 0 ? Str(text + TFMgr::Get("\n房间最小面积为4，最大面积为400")) : text;
}

// A line ends in the row or the column in which it begins.
void UILogicMode_Build::stretch(int from, int to) {
  auto& grid = *GridMgr::Inst;
  Vec3 begin = grid.Grid2Pos(from), end = grid.Grid2Pos(to);
  if (isLine() && BuildType != Rectangles) {
    // The longer way wins: from (3,3) to (9,5) the line ends at (9,3). If both are equal it stays
    // in the column.
    bool alongX = std::abs(end.y - begin.y) < std::abs(end.x - begin.x);
    (alongX ? end.y : end.x) = alongX ? begin.y : begin.x;
  }
  beginkey = from;
  // For a line this can be another cell than `to`, so callers must go on from endkey.
  endkey = nearestCell(end);
  showShape();
}

// --- Tools ---

Str UILogicMode_Build::GetMainHeadTxt() {
  // Also puts the text into the head of the screen, which is why callers drop the result. A room
  // that waits goes before the tool in use.
  if (!def) return nullptr;
  Str text = TFMgr::Get(SureAutoBuild                 ? "请确认是否建造!"
                        : BuildDrawMode == CellTool   ? "请选择建造点!"
                        : BuildDrawMode == CancelTool ? "单击选择目标，长按框选范围!"
                                                      : "请长按并框选范围!");
  ModeScreen::beginHead(text);
  return text;
}

void UILogicMode_Build::SetDrawMode(int mode) {
  if (mode < DrawTool || mode > CancelTool) return;  // later games would be without one
  // The choice is kept even when no shapes are drawn now, and holds for the next ones. Choosing
  // the same tool again leaves the drawing alone.
  if (std::exchange(BuildDrawMode, mode) == mode || !drawsShapes()) return;
  SureAutoBuild = false;
  CancelLastGrind();
  takeTool();
}

// Runs after BuildDrawMode is set. The old command mode is taken out before a new one is made, so
// its marks don't stay on the map.
void UILogicMode_Build::takeTool() {
  if (auto cancelling = std::exchange(m_CommandMode, nullptr)) {
    cancelling->dropMarks();
    RenderPool::outlineOrders(false);
  }
  if (BuildDrawMode == CancelTool) {
    // While this is set, clicks, drags, buttons, confirming and taking back are passed on to it,
    // and this mode plans nothing.
    m_CommandMode = new UILogicMode_Command;
    m_CommandMode->OnModeEnter({g_emUICommandType::ClearBuildingCMD});
  }
  GetMainHeadTxt();
}

ModeButtons UILogicMode_Build::buttons() {
  if (m_CommandMode) return m_CommandMode->buttons();
  if (!drawsShapes())
    return {.confirm = InWaitConfirm && canbuilding,
            .cancel = InWaitConfirm,
            .rotate = true,
            .done = placedOne(),
            .arrows = arrows(),
            .note = note()};
  // Undo takes back one step, the last picked cell or the start of a line; cancel drops the whole.
  // Both end in ReSetBuild(), which chooses by the same state, so the two must be changed
  // together.
  bool undo = !SureAutoBuild && (tool() == CellTool || (BuildType == PointToPoint && Stagenum == 1));
  return {.confirm = InWaitConfirm,
          .undo = InWaitConfirm && undo,
          .cancel = InWaitConfirm && !undo,
          .dragging = IsDraging,
          .arrows = arrows(),
          .note = note()};
}

// For a first single building there is nothing to say. From the second on it tells how to stop,
// and for shapes what they cost.
Str UILogicMode_Build::note() {
  const bool isRoof = def && def->Building->IsRoof > 0;
  const Str onWalls = isRoof ? TFMgr::Get("墙围成屋，便自有屋顶；想换样子，只算有墙的格子") : Str();
  if (!InWaitConfirm) return onWalls;
  if (!drawsShapes() && !placedOne()) return {};
  if (!drawsShapes())
    return TFMgr::Get(lacksRoom() ? "再建一份，就点别处；不再建了，就按Esc"
                                  : "上一个已规划好，这是下一个。不再建了，就按Esc");
  // The rule about roofs is told only if some of the cells were refused.
  const Str reason = fitting_ < LastGrid.Count() ? onWalls : Str();
  if (!StuffDef || !def->Building->BeMade || fitting_ < 1) return reason;
  // Only cells that fit are paid for: if one building takes 2 pieces, 12 fitting cells of 15 need
  // 24.
  const int amount = fitting_ * piecesOf(StuffDef, def->Building->BeMade->get_RealCostStuffCount());
  auto stock = World::Instance->Warehouse->GetItemData(StuffDef->Name);
  const Str cost = TFMgr::Get("共用{1}：{0}（库存{2}，已有安排{3}）",
                              {amount, StuffDef->get_ThingName(),
                               World::Instance->Warehouse->GetItemCount(StuffDef->Name), stock ? stock[1] : 0});
  return reason.empty() ? cost : Str(cost + "\n" + reason);
}

// A line that goes on from where one ended stays in its row or column.
std::optional<MapArrows> UILogicMode_Build::arrows() const {
  auto camera = MapCamera::get_Instance();
  // Separately picked cells and whole rooms can't be moved, so they get no arrows.
  if (!InWaitConfirm || SureAutoBuild || tool() == CellTool || !camera) return {};
  if (drawsShapes() && BuildType == Stretching && !isLine()) return {};
  auto placeOf = [](int key) { return GridMgr::Inst->Grid2Pos(key).xy(); };
  const Vec2 begin = placeOf(beginkey), end = placeOf(endkey);
  // The end can lie to the left of the begin or below it, so the corners are sorted.
  MapArrows around{.low = {std::min(begin.x, end.x), std::min(begin.y, end.y)},
                   .high = {std::max(begin.x, end.x), std::max(begin.y, end.y)},
                   .begin = begin};
  if (!drawsShapes()) {
    auto range = coldata->GetRange(lastkey);
    around = {range[0], range[1], range[0]};
  } else if (BuildType == PointToPoint) {
    // Here the arrows move the end alone. A line from (4,7) to (9,7) gets only the sideways ones;
    // with begin and end in one cell its direction is still open and it gets both.
    around.low = around.high = end;
    around.upright = !isLine() || begin.y != end.y || begin == end;
    around.sideways = !isLine() || begin.x != end.x || begin == end;
  }
  around.handle = !drawsShapes() || BuildType == Rectangles;
  // A share of the camera's size: 2 at size 11, 4 at size 22.
  const float apart = camera->get_OSize() * 2 / 11;  // the same on the screen from near and far
  around.low -= Vec2{apart, apart};
  around.high += Vec2{apart, apart};
  return around;
}

// --- The pointer ---

// Long walls can go on where the screen ends.
static void bringIn(int key) {
  auto camera = MapCamera::get_Instance();
  if (!camera || !camera->MainCamera) return;
  constexpr float Edge = 120, TopOfFullScreen = 180;
  const Vec3 place = GridMgr::Inst->Grid2Pos(key);
  const Vec2 picture = toPicture(place);
  const Vec3 at = camera->MainCamera->worldToScreen({picture.x, picture.y, 0});  // from the lower left corner
  const float right = float(camera->MainCamera->pixelWidth()) - at.x,
              above = float(camera->MainCamera->pixelHeight()) - at.y;
  // In pixels: in a picture 1920 wide, a cell at x = 1850 has 70 to its right, less than 120, so
  // the camera glides to it. In full screen the upper edge counts from farther off.
  if (std::min({at.x, right, at.y}) < Edge || above < (Engine::Desktop::fullScreen() ? TopOfFullScreen : Edge))
    camera->GlideTo(place);
}

void UILogicMode_Build::OnClickMap(Vec3 pos, int key, int bnt) {
  if (m_CommandMode) return m_CommandMode->OnClickMap(pos, key, bnt);
  // A whole room waits for its answer, and a click must not change it.
  if (bnt != 0 || key <= 0 || SureAutoBuild) return;
  if (drawsShapes()) return pickCell(key);
  if (BuildType != Rectangles) bringIn(key);
  putAt(key);
}

void UILogicMode_Build::putAt(int key) {
  DoSetBuildKey(key);
  InWaitConfirm = true;  // it no longer follows the pointer
}

// Clicks, arrows and drags with CellTool all come here. InWaitConfirm has to be still the old
// value when it chooses between moving a shape and beginning one.
void UILogicMode_Build::pickCell(int key) {
  if (BuildType != Rectangles) bringIn(key);
  if (tool() == CellTool) {
    // A drag comes over the same cell many times; it is taken once. Refused cells don't get into
    // LastGrid at all.
    if (LastGrid.Contains(key)) return;
    if (verdict(key) < 1) return ModeScreen::say(TFMgr::Get("此处不可建造！"));
    ModeScreen::say(TFMgr::Get("多次点击可批量建造！"));
    LastGrid.Add(key);
    return showPickedCells(LastGrid);
  }
  // Once the start is planned, the cell becomes the end of the line; before that, it is a new
  // start. In the other schemes a shape that waits is moved there as a whole.
  if (BuildType == PointToPoint)
    stretch(Stagenum == 1 ? beginkey : key, key);
  else if (InWaitConfirm)
    MoveShape(key);
  else if (BuildType == Rectangles)
    return;  // they are drawn
  else
    stretch(key, key);
  InWaitConfirm = true;
}

void UILogicMode_Build::showPickedCells(const List<int>& cells) {
  // The last cell was taken back.
  if (cells.empty()) return CancelLastGrind();
  showCells(cells);
  // Frame and tip belong to the cell picked last, and the tip gives the number of cells instead of
  // a size.
  beginkey = endkey = cells.last();
  marks_.frame(endkey, endkey);
  ModeScreen::sizeTip(std::to_string(cells.Count()), GridMgr::Inst->Grid2Pos(endkey));
  InWaitConfirm = true;
}

void UILogicMode_Build::MoveBuildPos(Vec3 offset) {
  // The cell that the arrows push: the single building, the end of a line whose start is planned,
  // or else the begin of the shape.
  int from = !drawsShapes() ? lastkey : BuildType == PointToPoint && Stagenum == 1 ? endkey : beginkey;
  int key = nearestCell(GridMgr::Inst->Grid2Pos(from) + offset);
  if (!drawsShapes()) {
    putAt(key);
  } else if (InWaitConfirm && !SureAutoBuild) {
    pickCell(key);
  }
}

// The handle has one size on the screen, and covers more cells the farther the map is away.
static bool isAtHandle(Vec3 pos, int key) {
  auto camera = MapCamera::get_Instance();
  // Half the width of nothing fixed: 0.7 at camera size 11, 1.4 at size 22.
  const float reach = (camera ? camera->get_OSize() : 10) / 11 * 0.7f;
  return distance(pos.xy(), toPicture(GridMgr::Inst->Grid2Pos(key))) <= reach;
}

// Dragging the end of a planned line stretches it, and dragging another of its cells moves it. A rectangle that waits
// is moved by a click.
void UILogicMode_Build::OnDragBegin(Vec3 pos, int key, int bnt) {
  if (m_CommandMode) return m_CommandMode->OnDragBegin(pos, key, bnt);
  if (bnt != 0 || SureAutoBuild || !def) return;
  // Taken from the position instead of the given key, so a drag past the edge of the map still has
  // a cell.
  key = nearestCell(pos);
  // A single building or a picked cell has nothing to stretch, so the first moment of the drag is
  // treated like the rest of it.
  if (!drawsShapes() || tool() != DrawTool) return OnDraging(pos, key, bnt);
  const bool holdsEnd = BuildType == Stretching && isAtHandle(pos, endkey),
             holds = holdsEnd || (BuildType == Stretching && LastGrid.Contains(key));
  // A drag beside a shape that waits must not destroy it. With PointToPoint a drag anywhere sets
  // the start or the end.
  if (InWaitConfirm && BuildType != PointToPoint && !holds) return;
  IsDraging = true;
  if (BuildType == Rectangles) sayDrag();
  // 0 makes OnDraging() stretch, another key makes it move the shape. The end is a cell of the
  // line too, so it has to be ruled out here.
  grabbed_ = holds && !holdsEnd ? key : 0;
  // A line that is held, or whose start is planned, keeps its begin.
  if (!InWaitConfirm || (BuildType == PointToPoint && Stagenum == 0)) stretch(key, key);
  InWaitConfirm = false;
}

void UILogicMode_Build::OnDraging(Vec3 pos, int key, int bnt) {
  if (m_CommandMode) return m_CommandMode->OnDraging(pos, key, bnt);
  key = nearestCell(pos);
  if (bnt != 0 || SureAutoBuild) return;
  if (!drawsShapes()) return putAt(key);
  if (tool() == CellTool) return pickCell(key);
  if (!IsDraging || !Wnd_TeachMash::CheckTouchEnable()) return;
  auto& grid = *GridMgr::Inst;
  if (!grabbed_) {
    // Until its start is planned, a PointToPoint line is one cell that goes along with the
    // pointer. Later the begin stays and only the end follows.
    if (key != endkey) stretch(BuildType == PointToPoint && Stagenum == 0 ? key : beginkey, key);
  } else if (key != grabbed_) {
    // The shape moves as far as the pointer did: begin (2,3), grabbed at (4,3) and now at (5,5),
    // gives (3,5). grabbed_ then follows, or the next move would count this one again.
    MoveShape(nearestCell(grid.Grid2Pos(beginkey) + grid.Grid2Pos(key) - grid.Grid2Pos(grabbed_)));
    grabbed_ = key;
  }
}

void UILogicMode_Build::OnDragEnd(Vec3 pos, int key, int bnt) {
  if (m_CommandMode) return m_CommandMode->OnDragEnd(pos, key, bnt);
  UILogicMode_SelectThingsBase::OnDragEnd(pos, key, bnt);
  // If nothing waits after the drag, the line was given up, and the next one needs a new start.
  if (!InWaitConfirm) Stagenum = 0;
}

// --- Confirming and taking back ---

// Lines go on from where they ended.
void UILogicMode_Build::DoRectOrLineBiuld() {
  if (LastGrid.empty()) return;
  // Taken before the planning, because SureAutoBuild and the two ends change below.
  bool goesOn = BuildType != Rectangles && !SureAutoBuild, lone = beginkey == endkey;
  UILogicMode_SelectThingsBase::DoSelectGrids();
  // Not before: the rest of what was drawn would be planned beside the places that a lesson shows.
  if (TeachingMgr* lesson = TeachingMgr::Instance) lesson->CheckTeachBlueprint();
  if (std::exchange(SureAutoBuild, false)) GetMainHeadTxt();
  if (!goesOn) return;
  // A first point planned alone at (6,2) offers the line from (6,2) to (7,2), to show that an end
  // is wanted. Afterwards, a line that ended at (12,2) goes on with that cell alone. Stagenum
  // becomes 1 in both cases.
  bool first = std::exchange(Stagenum, 1) == 0 && BuildType == PointToPoint && lone;
  stretch(endkey, first ? nearestCell(GridMgr::Inst->Grid2Pos(endkey) + Vec3(1, 0)) : endkey);
  // A suggestion, which awaitsWord() doesn't count as laid out by the player.
  offered_ = LastGrid.copy();
  InWaitConfirm = true;
}

// Goes back by one step, the innermost first: the tool for cancelling, a whole room, the start of
// a line, and then the mode itself or, with Rectangles, the last cell or the drawing. The
// exchanges clear their flags even where another branch is taken.
void UILogicMode_Build::ReSetBuild() {
  if (m_CommandMode) return m_CommandMode->CancelCommand();
  if (std::exchange(SureAutoBuild, false)) {
    CancelLastGrind();
    GetMainHeadTxt();
  } else if (std::exchange(Stagenum, 0) == 1 && BuildType == PointToPoint) {
    // The line shrinks to its end, which becomes a start that isn't planned yet.
    stretch(endkey, endkey);
  } else if (!drawsShapes() || BuildType != Rectangles) {
    UILogicMgr::Instance->leaveMode();
  } else if (tool() == CellTool && LastGrid.Count()) {
    LastGrid.RemoveAt(LastGrid.Count() - 1);
    showPickedCells(LastGrid);
  } else {
    CancelLastGrind();
  }
}

// --- Whole rooms ---

void UILogicMode_Build::fill(const List<int>& cells) {
  // A room without cells would leave the player asked to confirm nothing.
  if (cells.empty() || m_CommandMode) return;
  CancelLastGrind();
  Stagenum = 0;
  // Set after the old drawing is dropped. From here clicks, drags and arrows are refused until the
  // room is confirmed or taken back.
  InWaitConfirm = SureAutoBuild = true;
  showCells(cells);
  GetMainHeadTxt();
}

void UILogicMode_Build::FullFloors(int id) {
  // A copy, so that changes of the room's own list don't reach the drawing.
  if (auto room = AreaMgr::Instance->FindAreaByID(id)) fill(room->m_lisGrids.copy());
}

// A roof is planned at the keys of the room's walls, not over its inner cells. An area that isn't
// a room gives no cells, and fill() then does nothing.
void UILogicMode_Build::FullRoof(int id) {
  List<int> cells;
  if (auto room = as<AreaRoom>(AreaMgr::Instance->FindAreaByID(id)))
    for (auto& wall : room->m_lisWalls)
      if (wall) cells.Add(wall->Key);
  fill(cells);
}

}  // namespace Tolvaran
