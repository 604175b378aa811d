#include "ui/logic/ui_world_layer.h"

#include "engine/app/time.h"
#include "map/grid_mgr.h"
#include "ui/logic/ui_logic_mgr.h"
#include "uikit/root.h"
#include "view/map/map_camera.h"
#include "view/map/map_render.h"

namespace Tolvaran {

using namespace Engine;

UI_WorldLayer* UI_WorldLayer::open() {
  if (Instance) return Instance;
  auto object = SceneObject::create("world layer");
  object->add<PointerArea>([](PointerArea& area) { area.order = -1; });
  return object->add<UI_WorldLayer>();
}

void UI_WorldLayer::onCreate() { Instance = this; }

void UI_WorldLayer::DoUpdateKey() { lookAt(Input::pointer()); }

void UI_WorldLayer::lookAt(Vec2 screen) {
  if (!MapCamera::Instance || !MapCamera::Instance->MainCamera) return;
  MousePostion = MapCamera::Instance->MainCamera->screenToWorld(screen);
  MouseGridKey = GridMgr::Inst->P2Key(int(std::floor(MousePostion.x)), int(std::floor(MousePostion.y)));
}

void UI_WorldLayer::tell(Notice notice, int button, Vec2 screen) {
  auto root = UI::Root::instance();
  if (!UILogicMgr::Instance || root->get_hasAnyPopup() || root->get_hasModalWindow()) return;
  lookAt(screen);
  (UILogicMgr::Instance.get()->*notice)(MousePostion, MouseGridKey, button);
}

void UI_WorldLayer::OnPointerDown(const PointerEvent& event) {
  OnDownState = true;
  if (UILogicMgr::Instance) UILogicMgr::Instance->StartInUi = UI::Root::instance()->get_hasAnyPopup();
  tell(&UILogicMgr::OnMapBntDown, event.button, event.position);
}

// The end of a drag is none.
void UI_WorldLayer::OnPointerClick(const PointerEvent& event) {
  if (std::exchange(OnDownState, false) && !event.dragging) tell(&UILogicMgr::OnMapClick, event.button, event.position);
}

// It began where the button went down, not where it became a drag.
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
  if (MapRender::Instance && MapRender::Instance->MouseLight)
    MapRender::Instance->MouseLight->setPosition({MousePostion.x, MousePostion.y, 0});
  if (!UILogicMgr::Instance) return;
  followView();
  UILogicMgr::Instance->OnUpdate(Time::delta());
}

// Keys may move the map while a selection is drawn: it reaches to what is under the pointer then.
void UI_WorldLayer::followView() {
  if (!MapCamera::Instance) return;
  Vec3 from = std::exchange(seenFrom_, MapCamera::Instance->get_Pos());
  if (from != seenFrom_) UILogicMgr::Instance->OnMapDraging(MousePostion, MouseGridKey, 0);
}
void UI_WorldLayer::onLateFrame() {
  if (UILogicMgr::Instance) UILogicMgr::Instance->OnLateUpdate();
}

}  // namespace Tolvaran

#include "ui/logic/ui_world_layer.inc"
