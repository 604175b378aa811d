#pragma once
#include "core/math/vec.h"

namespace Tolvaran::Engine {

struct PointerEvent {
  int button = 0;    // 0 left or a touch, 1 right, 2 middle
  int pointer = -1;  // number of the touch; -1, -2 and -3 for the buttons of a mouse
  Vec2 position;
  Vec2 pressPosition;
  Vec2 delta;   // since the last event of this pointer
  Vec2 scroll;  // of the wheel
  bool dragging = false;
};

struct MoveEvent {
  Vec2 direction;
};

// What a component can handle. Further bases of components, one for each kind of event.
// clang-format off
struct PointerEnterHandler { virtual void OnPointerEnter(const PointerEvent&) = 0; };
struct PointerExitHandler { virtual void OnPointerExit(const PointerEvent&) = 0; };
struct PointerDownHandler { virtual void OnPointerDown(const PointerEvent&) = 0; };
struct PointerUpHandler { virtual void OnPointerUp(const PointerEvent&) = 0; };
struct PointerClickHandler { virtual void OnPointerClick(const PointerEvent&) = 0; };
struct BeginDragHandler { virtual void OnBeginDrag(const PointerEvent&) = 0; };
struct PotentialDragHandler { virtual void OnInitializePotentialDrag(const PointerEvent&) = 0; };
struct DragHandler { virtual void OnDrag(const PointerEvent&) = 0; };
struct EndDragHandler { virtual void OnEndDrag(const PointerEvent&) = 0; };
struct DropHandler { virtual void OnDrop(const PointerEvent&) = 0; };
struct ScrollHandler { virtual void OnScroll(const PointerEvent&) = 0; };
// The last six are for controls that have the keyboard. No control of ours does: the UI toolkit has its own.
struct UpdateSelectedHandler { virtual void OnUpdateSelected() = 0; };
struct SelectHandler { virtual void OnSelect() = 0; };
struct DeselectHandler { virtual void OnDeselect() = 0; };
struct MoveHandler { virtual void OnMove(const MoveEvent&) = 0; };
struct SubmitHandler { virtual void OnSubmit() = 0; };
struct CancelHandler { virtual void OnCancel() = 0; };
// clang-format on

}  // namespace Tolvaran::Engine
