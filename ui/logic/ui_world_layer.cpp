#include "ui/logic/ui_world_layer.h"

#include "engine/app/time.h"
#include "engine/tiles/map_layers.h"
#include "game/enums/ui_logic_mode.h"
#include "map/enums/tile_map_type.h"
#include "map/grid_mgr.h"
#include "ui/logic/target_mode.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/teaching/teach_ex_mgr.h"
#include "uikit/pointer.h"
#include "uikit/root.h"
#include "view/map/map_camera.h"
#include "view/map/map_render.h"
#include "view/overlay.h"

namespace Tolvaran {

using namespace Engine;

UI_WorldLayer* UI_WorldLayer::open() {
  if (Instance) return Instance;
  auto object = SceneObject::create("world layer");
  object->add<PointerArea>([](PointerArea& area) { area.order = -1; });
  return object->add<UI_WorldLayer>();
}

float UI_WorldLayer::heightAt(int x, int y) {
  auto tops = MapRender::Instance ? MapRender::Instance->GetTilemap(g_emTileMapType::PlantBuildingTop) : nullptr;
  auto mode = UILogicMgr::Instance ? UILogicMgr::Instance->Mode : g_emUILogicMode::None;
  bool picks = mode == g_emUILogicMode::Select || mode == g_emUILogicMode::Command;
  return picks && tops && tops->at(x, y).number != 0 ? wallHeight : 0;
}

// The top of a rock or wall covers the lower part of the cell behind it: pointing there means the rock.
static int cellSeenAt(Vec3 place) {
  constexpr float BelowTheMiddle = 0.4f;
  int x = int(std::floor(place.x)), y = int(std::floor(place.y));
  if (place.y - float(y) < BelowTheMiddle && UI_WorldLayer::heightAt(x, y - 1) > 0) --y;
  return GridMgr::Inst->P2Key(x, y);
}

void UI_WorldLayer::onCreate() { Instance = this; }

void UI_WorldLayer::DoUpdateKey() {
  if (!UI::Pointer::instance().locks.mouse) pointer_ = Input::pointer();
  lookAt(pointer_);
}

void UI_WorldLayer::lookAt(Vec2 screen) {
  if (!MapCamera::Instance || !MapCamera::Instance->MainCamera) return;
  MousePostion = MapCamera::Instance->MainCamera->screenToWorld(screen);
  MouseGridKey = cellSeenAt(MousePostion);
}

// A frame round things begins and ends at cells: at those that are seen.
Vec3 UI_WorldLayer::placeOfDrag(int button) const {
  Vec3 place = MousePostion;
  if (button == 0 && MouseGridKey >= 0 && UILogicMgr::Instance->Mode == g_emUILogicMode::Command)
    place.y -= std::floor(place.y) - float(MouseGridKey / GridMgr::Inst->Size);
  return place;
}

// Whoever lets go has ended the drag, even if a note has come up meanwhile.
void UI_WorldLayer::tell(Notice notice, int button, Vec2 screen) {
  auto root = UI::Root::instance();
  const bool covered = root->get_hasAnyPopup() || root->get_hasModalWindow();
  const bool unseen = button == 0 && Overlay::get().hidesTheMap();  // nobody points at what isn't drawn
  if (!UILogicMgr::Instance || ((covered || unseen) && notice != &UILogicMgr::OnMapDragEnd)) return;
  lookAt(screen);
  const bool click = notice == &UILogicMgr::OnMapClick || notice == &UILogicMgr::OnMapBntDown;
  (UILogicMgr::Instance.get()->*notice)(click ? MousePostion : placeOfDrag(button), MouseGridKey, button);
}

void UI_WorldLayer::OnPointerDown(const PointerEvent& event) {
  OnDownState = true;
  if (UILogicMgr::Instance) UILogicMgr::Instance->StartInUi = UI::Root::instance()->get_hasAnyPopup();
  tell(&UILogicMgr::OnMapBntDown, event.button, event.position);
}

// The second of two quick clicks takes what the first has pointed at, even if the map glides to it by then.
static bool takesTarget(const PointerEvent& event) {
  constexpr double Quick = 0.3;
  constexpr float Near = 5;
  static double clickedAt = -1;  // in real seconds
  static Vec2 clicked;
  const double now = Time::real();
  const bool isQuick = now - std::exchange(clickedAt, now) <= Quick;
  const bool isNear = (event.position - std::exchange(clicked, event.position)).length() < Near;
  const bool again = event.button == 0 && isQuick && isNear;
  if (!again || !UILogicMgr::Instance || UI::Root::instance()->get_hasModalWindow()) return false;
  auto mode = as<TargetMode>(UILogicMgr::Instance->GetCurMode());
  return mode && mode->take();
}

// The end of a drag is none.
void UI_WorldLayer::OnPointerClick(const PointerEvent& event) {
  if (!std::exchange(OnDownState, false) || event.dragging || takesTarget(event)) return;
  tell(&UILogicMgr::OnMapClick, event.button, event.position);
}

// For the map a drag begins where the button went down, not where it became a drag.
void UI_WorldLayer::OnBeginDrag(const PointerEvent& event) {
  tell(&UILogicMgr::OnMapDragBegin, event.button, event.pressPosition);
}
void UI_WorldLayer::OnDrag(const PointerEvent& event) { tell(&UILogicMgr::OnMapDraging, event.button, event.position); }
void UI_WorldLayer::OnEndDrag(const PointerEvent& event) {
  tell(&UILogicMgr::OnMapDragEnd, event.button, event.position);
}
void UI_WorldLayer::OnScroll(const PointerEvent& event) {
  if (UILogicMgr::Instance) UILogicMgr::Instance->OnScroll(event.scroll);
}

void UI_WorldLayer::onFrame() {
  DoUpdateKey();
  const bool locked = TeachExMgr::Instance && TeachExMgr::Instance->get_IsLockInput();
  if (!locked && MapRender::Instance && MapRender::Instance->MouseLight)
    MapRender::Instance->MouseLight->setPosition({MousePostion.x, MousePostion.y, 0});
  if (!UILogicMgr::Instance) return;
  followView();
  UILogicMgr::Instance->OnUpdate(Time::delta());
}

// Keys may move the map while a selection is drawn: it reaches to what is under the pointer then.
void UI_WorldLayer::followView() {
  if (!MapCamera::Instance) return;
  Vec3 from = std::exchange(seenFrom_, MapCamera::Instance->get_Pos());
  if (from != seenFrom_) UILogicMgr::Instance->OnMapDraging(placeOfDrag(0), MouseGridKey, 0);
}
void UI_WorldLayer::onLateFrame() {
  if (UILogicMgr::Instance) UILogicMgr::Instance->OnLateUpdate();
}

}  // namespace Tolvaran

#include "ui/logic/ui_world_layer.inc"
