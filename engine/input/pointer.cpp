/*
 * Turns the frame's input events into calls on the handler components of scene objects. sendEvents
 * reads Input::events(), so Input::beginFrame has to run first. A press stays in presses_ from
 * down to up, and its moves and release go to the object it began on, wherever the pointer is by
 * then. Hovering is tracked apart from presses, and only for the mouse.
 */
#include "engine/input/pointer.h"

#include "engine/app/guarded.h"
#include "engine/scene/scenes.h"

namespace Tolvaran::Engine {

// Walks a copy of the component list, so a handler may add or remove components. Whether one is
// running is asked just before its call, as an earlier handler may have changed that.
template <class Handler>
static void send(SceneObject* target, void (Handler::*method)(const PointerEvent&), const PointerEvent& event) {
  if (!target) return;
  for (auto& component : std::vector(target->components()))
    if (auto handler = dynamic_cast<Handler*>(component.get()); handler && component->running())
      guarded("pointer event", [&] { (handler->*method)(event); });
}

SceneObject* Pointer::areaAt(Vec2 position) {
  if (overInterface) {
    bool isFree = false;  // nor is it where the interface fails, which may have to ask scripts what is there
    guarded("the interface", [&] { isFree = !overInterface(position); });
    if (!isFree) return nullptr;
  }
  return areaBelow(position);
}

// Among equal orders the one found last wins: with 0, 2, 2 it is the third.
SceneObject* Pointer::areaBelow(Vec2 position) {
  PointerArea* top = nullptr;
  for (auto area : Scenes::findAll<PointerArea>())
    if (area->running() && area->contains(position) && (!top || area->order >= top->order)) top = area;
  return top ? top->object() : nullptr;
}

void Pointer::down(int pointer, int button, Vec2 position) {
  auto target = areaAt(position);  // null on the interface, which may pass it on
  PointerEvent event{.button = button, .pointer = pointer, .position = position, .pressPosition = position};
  // Kept even when the target is null, so that passOn can find the press and give it one.
  presses_[pointer] = {target, event};
  send(target, &PointerDownHandler::OnPointerDown, event);
  send(target, &PotentialDragHandler::OnInitializePotentialDrag, event);
}

void Pointer::passOn(int pointer) {
  auto press = presses_.find(pointer);
  if (press == presses_.end()) return;
  auto& [target, event] = press->second;
  target = areaBelow(event.pressPosition);
  // Lets the next move that is far enough from the press position send OnBeginDrag to the new
  // target.
  event.dragging = false;
}

void Pointer::move(int pointer, Vec2 position) {
  auto press = presses_.find(pointer);
  if (press == presses_.end()) return;
  auto& [target, event] = press->second;
  event.delta = position - event.position;
  event.position = position;
  // Measured from the press, not from the last move: pressed at 0, moves to 6 and then 12 begin
  // the drag at 12, with a delta of 6.
  if (!event.dragging && distance(position, event.pressPosition) >= DragDistance) {
    event.dragging = true;
    send(target.get(), &BeginDragHandler::OnBeginDrag, event);
  }
  if (event.dragging) send(target.get(), &DragHandler::OnDrag, event);
}

void Pointer::up(int pointer, Vec2 position) {
  auto found = presses_.find(pointer);
  if (found == presses_.end()) return;
  // Copied, because erasing the entry would leave references dangling.
  auto [target, event] = found->second;
  presses_.erase(found);
  event.delta = position - event.position;
  event.position = position;
  auto under = areaAt(position);
  send(target.get(), &PointerUpHandler::OnPointerUp, event);
  if (under && under == target.get()) send(under, &PointerClickHandler::OnPointerClick, event);
  if (!event.dragging || !target) return;
  // The drop reaches the receiving object before the dragged one hears that the drag ended.
  if (under) send(under, &DropHandler::OnDrop, event);
  send(target.get(), &EndDragHandler::OnEndDrag, event);
}

void Pointer::hover(Vec2 position) {
  auto under = areaAt(position);
  if (under == hovered_.get()) return;
  PointerEvent event{.position = position};
  send(hovered_.get(), &PointerExitHandler::OnPointerExit, event);
  hovered_ = under;
  send(under, &PointerEnterHandler::OnPointerEnter, event);
}

void Pointer::sendEvents() {
  using Kind = InputEvent::Kind;
  for (auto& event : Input::events()) {
    // Mouse0 to Mouse2 give 0 to 2; other keys fall outside and are ignored here.
    int button = int(event.key) - int(KeyCode::Mouse0);
    bool isButton = button >= 0 && button < 3;
    switch (event.kind) {
      case Kind::Move:
        position_ = event.position;
        // The buttons share one position but have separate presses, under -1 to -3; move skips
        // those not pressed.
        for (int mouse : {-1, -2, -3}) move(mouse, position_);
        hover(position_);
        break;
      case Kind::KeyDown:
        if (isButton) down(-1 - button, button, position_);
        break;
      case Kind::KeyUp:
        if (isButton) up(-1 - button, position_);
        break;
      case Kind::Wheel:
        send(areaAt(position_), &ScrollHandler::OnScroll, {.position = position_, .scroll = event.position});
        break;
      case Kind::TouchDown: down(event.touch, 0, event.position); break;
      case Kind::TouchMove: move(event.touch, event.position); break;
      case Kind::TouchUp: up(event.touch, event.position); break;
      default: break;
    }
  }
}

void Pointer::reset() {
  presses_.clear();
  hovered_ = {};
  position_ = {};
}

}  // namespace Tolvaran::Engine
#include "engine/input/pointer.inc"
