#pragma once
// What the illustrated handbook says of an entry.
#include "story/handbook/all_illustrated_hand_mgr.h"

namespace Tolvaran {

class CommentUIDef;

struct HandbookEntry {
  explicit HandbookEntry(const IllHandData& data);

  Str title, icon;
  Str tip;  // its description, or how it is discovered
  bool lit = false;
  int frame = 0;  // its colour: 0 plain, 1 animal, 2 spirit beast, 3 great beast or way, 4 fierce beast, 5 thinking one

  Ref<CommentUIDef> topic(const IllHandData& data) const;  // null if nobody can comment on it
};

}  // namespace Tolvaran
