/*
 * Turns clicks and dragged shapes into actions on cells or on the things there. A click acts at
 * once; a drag passes through OnDragBegin, OnDraging and OnDragEnd, after which LastGrid holds the
 * cells and InWaitConfirm is set until DoSelectGrids applies them or CancelLastGrind drops them.
 * Both the marks on the map and the work itself go through forAccepted, so they follow the same
 * checks, made once while drawing and again on confirming. The corners beginkey and endkey outlive
 * the drag, which lets a waiting shape be moved.
 */
#include "ui/logic/ui_logic_mode_select_things_base.h"

#include "assets/tf_mgr.h"
#include "defs/enums/thing_type.h"
#include "game/kinds_of_game.h"
#include "game/world.h"
#include "map/enums/grid_dir.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "ui/framework/input_mgr.h"
#include "ui/logic/mode_screen.h"
#include "ui/teaching/teaching_mgr.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/teaching/wnd_teach_mash.h"
#include "view/npc/npc_view.h"

namespace Tolvaran {

void UILogicMode_SelectThingsBase::OnModeEnter(const List<Value>& objs) {
  UILogicModeBase::OnModeEnter(objs);
  CancelLastGrind();
  ModeScreen::enterPicking();
}

void UILogicMode_SelectThingsBase::OnModeLeave() {
  CancelLastGrind();
  // A limit set for one stay in the mode does not last into the next.
  MaxArea = 9999;
  planning_.reset();
  ModeScreen::leavePicking();
  UILogicModeBase::OnModeLeave();
}

void UILogicMode_SelectThingsBase::pauseGame(bool lit) {
  if (!planning_) planning_.emplace(lit);
}

// While a frame waits for its answer no other can be drawn.
static Str howToDrawAnew() {
  Str key = inLesson() ? Str() : InputMgr::captionOf("Redraw");
  return key.empty() ? Str() : TFMgr::Get("想重画，先按{0}或“取消”", {key});
}

ModeButtons UILogicMode_SelectThingsBase::buttons() {
  Str redraw = InWaitConfirm ? howToDrawAnew() : Str();
  return {.confirm = InWaitConfirm,
          .cancel = InWaitConfirm,
          .dragging = IsDraging,
          .note = InWaitConfirm && foundNone_ ? TFMgr::Get(foundNoneText(), {redraw}) : redraw};
}

// --- What is accepted ---

// The top of what stands on the cell below may be lit.
bool UILogicMode_SelectThingsBase::liesInFog(int key) const {
  auto& map = *World::Instance->map;
  int above = GridMgr::Inst->GetGrid(key, g_emGridDir::Up);
  // Both the cell and the one above must be dark; the one above is checked against the map before
  // IsInDark is asked about it.
  return CheckFog && map.CheckKeyVaild(above) && map.IsInDark(key) && map.IsInDark(above);
}

bool UILogicMode_SelectThingsBase::DoCheckThing(int key, Thing* t, bool ignoreInDark) {
  return (ignoreInDark || !liesInFog(key)) && CheckThing(key, t);
}

// Things are gathered as references before any is acted on, so act may change what stands on the
// cell without upsetting the loop. Type None yields a single null, which CheckThing and
// Apply2Thing must then accept.
bool UILogicMode_SelectThingsBase::forAccepted(int key, const std::function<void(Thing*)>& act) {
  auto& map = *World::Instance->map;
  if (CheckMapVaild && !map.CheckKeyVaild(key)) return false;
  std::vector<Ref<Thing>> things;
  auto type = SelectThing ? GetThingType() : g_emThingType::None;
  if (type == g_emThingType::None)
    things.push_back(nullptr);
  else if (type == g_emThingType::Npc)
    for (auto& npc : map.Things->GetNpcByKey(key)) things.push_back(npc);
  else
    things.push_back(map.Things->GetThingAtGrid(key, type));
  bool any = false;
  for (auto& t : things) {
    // Tested at each thing's turn, since act on an earlier one may have made it invalid.
    if (type != g_emThingType::None && (!t || !t->IsValid)) continue;
    if (!DoCheckThing(key, t)) continue;
    act(t.get());
    any = true;
  }
  return any;
}

void UILogicMode_SelectThingsBase::OnClickMap(Vec3 pos, int key, int bnt) {
  TeachingMgr* lesson = TeachingMgr::Instance;
  if (bnt != 0 || IsDraging || (lesson && !lesson->acceptsKeys())) return;
  if (CheckMapVaild && !World::Instance->map->CheckKeyVaild(key)) return;
  if (!SelectThing || GetThingType() != g_emThingType::Npc)
    return OnApplyFinish(forAccepted(key, [&](Thing* t) { Apply2Thing(key, t); }));
  // A click acts on the first accepted npc at the position only, while a confirmed shape takes
  // each accepted one on its cells.
  for (auto& npc : NpcView::At(pos)) {
    if (!npc->get_IsSelectAble() || !DoCheckThing(key, npc)) continue;
    Apply2Thing(key, npc);
    return OnApplyFinish(true);
  }
  OnApplyFinish(false);
}

// --- Shapes ---

List<int> UILogicMode_SelectThingsBase::GetShape(int ox, int oy, int ex, int ey) const {
  return SelectMode == g_emSelectMode::Path ? pathKeys.copy() : GridMgr::Inst->GetShape(ox, oy, ex, ey, SelectMode);
}

int UILogicMode_SelectThingsBase::nearestCell(Vec3 pos) { return GridMgr::Inst->Pos2Grid(pos, true); }

Str UILogicMode_SelectThingsBase::sizeText(int width, int height) const {
  return std::to_string(width) + "x" + std::to_string(height);
}

void UILogicMode_SelectThingsBase::showCells(const List<int>& cells) {
  LastGrid = cells;
  marks_.clear();
  DoMapRender(LastGrid);
}

void UILogicMode_SelectThingsBase::showShape() {
  auto& grid = *GridMgr::Inst;
  int ox, oy, ex, ey;
  grid.Key2P(beginkey, ox, oy);
  grid.Key2P(endkey, ex, ey);
  auto shape = GetShape(ox, oy, ex, ey);
  // A shape of MaxArea cells or more leaves the last smaller one in LastGrid and on the map, while
  // the size text goes on: corners at x 3 and 7 read as 7 - 3 + 1 = 5 wide.
  if (shape.Count() < MaxArea) {
    showCells(shape);
    if (drawsShapes()) marks_.frame(beginkey, endkey);
  }
  if (!drawsShapes()) return;
  const Str size = sizeText(std::abs(ex - ox) + 1, std::abs(ey - oy) + 1);
  if (laysOut())
    ModeScreen::sizeTip(size, Vec3(float(ox + ex) / 2, float(oy + ey) / 2));
  else if (IsDraging)
    ModeScreen::sizeTip(size);
}

void UILogicMode_SelectThingsBase::MoveShape(int key) {
  auto& grid = *GridMgr::Inst;
  // endkey moves by the same offset as beginkey and so is worked out first, from the old beginkey.
  // Moving the start from (2,2) to (4,2) takes an end at (5,4) to (7,4).
  endkey = nearestCell(grid.Grid2Pos(endkey) + grid.Grid2Pos(key) - grid.Grid2Pos(beginkey));
  beginkey = key;
  showShape();
}

void UILogicMode_SelectThingsBase::MoveBuildPos(Vec3 offset) {
  if (InWaitConfirm) MoveShape(nearestCell(GridMgr::Inst->Grid2Pos(beginkey) + offset));
}

void UILogicMode_SelectThingsBase::OnDragBegin(Vec3 pos, int, int bnt) {
  if (bnt != 0 || !drawsShapes() || IsDraging || InWaitConfirm) return;
  IsDraging = true;
  beginkey = nearestCell(pos);
  // -1 means no cell yet: OnDraging then draws its line from beginkey and does not take the first
  // cell for an unchanged one.
  endkey = -1;
  pathKeys = {beginkey};
  sayDrag();
}

void UILogicMode_SelectThingsBase::OnDraging(Vec3 pos, int, int bnt) {
  int key = nearestCell(pos);
  if (bnt != 0 || !IsDraging || SelectLock || key == endkey || !Wnd_TeachMash::CheckTouchEnable()) return;
  auto& grid = *GridMgr::Inst;
  int ox, oy, ex, ey;
  grid.Key2P(endkey < 0 ? beginkey : endkey, ox, oy);
  grid.Key2P(key, ex, ey);
  for (int passed : grid.GetLineEx(ox, oy, ex, ey))  // a fast pointer skips cells
    if (!pathKeys.Contains(passed)) pathKeys.Add(passed);
  endkey = key;
  showShape();
}

void UILogicMode_SelectThingsBase::OnDragEnd(Vec3, int, int) {
  if (!std::exchange(IsDraging, false)) return;
  if (!laysOut()) ModeScreen::hideSizeTip();
  if (ModeScreen::pointerOverCancel() || LastGrid.empty()) return CancelLastGrind();
  InWaitConfirm = true;
  ModeScreen::say(*confirmText() ? TFMgr::Get(confirmText()) : Str());
}

void UILogicMode_SelectThingsBase::sayDrag() {
  ModeScreen::say(onDark(TFMgr::Get("[color=#ff0000]拖动框选范围[/color]")));
}

void UILogicMode_SelectThingsBase::DoMapRender(const List<int>& grids) {
  const bool tints = icon.empty() || icon.sv().ends_with("icon_ban");
  // Stays true when no cell is accepted, and buttons() then shows foundNoneText() while the shape
  // waits.
  foundNone_ = true;
  for (int key : grids)
    if (forAccepted(key, [&](Thing*) { tints ? marks_.tint(key, MapMarks::Good) : marks_.addIcon(key, icon); }))
      foundNone_ = false;
}

void UILogicMode_SelectThingsBase::CancelLastGrind() {
  marks_.clear();
  LastGrid = List<int>::make();
  IsDraging = InWaitConfirm = foundNone_ = false;
  ModeScreen::hideSizeTip();
  ModeScreen::say();
}

void UILogicMode_SelectThingsBase::DoSelectGrids() {
  // Taken before CancelLastGrind gives LastGrid a new list; the mode is thus no longer waiting
  // when Apply2Thing runs.
  auto cells = LastGrid;
  CancelLastGrind();
  if (cells.empty()) return;
  bool did = false;
  for (int key : cells) did |= forAccepted(key, [&](Thing* t) { Apply2Thing(key, t); });
  OnApplyFinish(did);
  if (TeachingMgr* lesson = TeachingMgr::Instance; lesson && lesson->IsTeachArea) lesson->CheckTeachArea();
}

}  // namespace Tolvaran

#include "ui/logic/ui_logic_mode_select_things_base.inc"
