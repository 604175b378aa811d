#pragma once
// Where something stands on the screen, and whether a window covers it.
#include "core/math/rect.h"

namespace Tolvaran {

namespace UI {
class Element;
}  // namespace UI

Rect boxOf(const UI::Element& element);  // within what holds it
Rect placeOnScreen(const UI::Element& element);
// Layers of lessons and of the main screen have no button that closes them, windows do.
bool windowLiesAt(const Rect& place);

}  // namespace Tolvaran
