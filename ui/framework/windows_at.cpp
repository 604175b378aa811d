/*
 * Gives an element's rectangle within its parent or on the root, and looks through the root's
 * direct children for a window with a close button that overlaps a place.
 */
#include "ui/framework/windows_at.h"

#include "ui/framework/window.h"
#include "uikit/root.h"

namespace Tolvaran {

Rect boxOf(const UI::Element& element) {
  return {element.get_x(), element.get_y(), element.get_width(), element.get_height()};
}

Rect placeOnScreen(const UI::Element& element) {
  // Only the corner is converted; width and height are the element's own.
  const Vec2 at = element.toObject({}, Root::instance());
  return {at.x, at.y, element.get_width(), element.get_height()};
}

bool windowLiesAt(const Rect& place) {
  auto root = Root::instance();
  for (int i = 0; i < root->get_childCount(); ++i) {
    auto window = as<Window>(root->getChildAt(i));
    if (!window || !window->get_closeButton()) continue;
    const UI::Element* content = window->get_contentPane();  // null in some windows of mods
    if (placeOnScreen(content ? *content : *window).overlaps(place)) return true;
  }
  return false;
}

}  // namespace Tolvaran
