/*
 * Keeps the living boxes in order of creation and has the stage show the last one's text, or an
 * empty one when none is left.
 */
#include "online/net/waiting_box.h"

#include "game/stage/stage.h"

namespace Tolvaran {

std::vector<WaitingBox*>& WaitingBox::all() {
  static std::vector<WaitingBox*> boxes;
  return boxes;
}

void WaitingBox::show() { Stage::Get().Changed("waiting", all().empty() ? Str("") : all().back()->text_); }

WaitingBox::WaitingBox(const Str& text) : text_(text) {
  all().push_back(this);
  show();
}

void WaitingBox::say(const Str& text) {
  text_ = text;
  show();
}

}  // namespace Tolvaran
