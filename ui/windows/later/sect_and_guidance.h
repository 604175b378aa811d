#pragma once
// Windows of the sect, of help and of tutorials that are still to come.
// Only a class derived from Window counts for windowExists.

namespace Tolvaran {

class Wnd_Teaching : public Object {
  GAME_CLASS(Wnd_Teaching)
 public:
  static Wnd_Teaching* ShowTeaching() { return LATER("the menu of tutorials"); }
};

class Wnd_TeachMash : public Object {
  GAME_CLASS(Wnd_TeachMash)
 public:
  static bool CheckTouchEnable() { return LATER("the mask of a tutorial"); }
};

}  // namespace Tolvaran
