#pragma once

namespace Tolvaran {

// A button that a script adds to a thing's panel.
class LuaBtnData : public Object {
  GAME_CLASS(LuaBtnData, RECORD)
 public:
  Str name;
  Str icon;
  Str desc;
  Str lua;  // run on a click
  Str cmd;  // or: the command that a click adds and removes
  int gray = 0;
  Str graydesc;
  bool rests = false;                  // while the mod of its script is off
  SAVED HIDDEN Str Bearer;             // whose script added it, unless its thing's class did
  SAVED HIDDEN bool isOfInit = false;  // its thing's class adds it anew with each load
};

}  // namespace Tolvaran
