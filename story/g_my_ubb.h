#pragma once

namespace Tolvaran {

// Tags in stories that are filled from the people in them.
class GMyUBB : public Object {
  GAME_CLASS(GMyUBB)
 public:
  static Str ParseStory(const Str& /*txt*/, Thing* /*me*/, Thing* /*other*/ = nullptr, const Str& /*obj*/ = {}) {
    return LATER("tags of stories");
  }
};

}  // namespace Tolvaran
