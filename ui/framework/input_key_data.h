#pragma once
#include "engine/input/key_code.h"

namespace Tolvaran {

// Shift, Control, Alt
inline bool isModifier(Engine::KeyCode key) {
  return key >= Engine::KeyCode::RightShift && key <= Engine::KeyCode::LeftAlt;
}

// One binding. Of a combination's keys the last one triggers, and the others must be held.
class InputKeyData : public Object {
  GAME_CLASS(InputKeyData, RECORD)
 public:
  using Keys = List<Engine::KeyCode>;

  Str _ID;
  Str _Name;
  Str _Des;
  Keys _InitialKey1 = Keys::make();
  Keys _InitialKey2 = Keys::make();
  Keys _NewKey1;  // in force
  Keys _NewKey2;
  Str _Other;
  Keys _IgnoreCombinationkeys = Keys::make();  // Shift and the like that don't matter
  bool _Lock = false;                          // can't be changed
  Str _Type;
  UNSAVED Str mod;  // that has added it, also in the place of one of the game's

  Str GetKeyCodeStr() const { return captionOf(_NewKey1.empty() ? _NewKey2 : _NewKey1); }
  static Str captionOf(const Keys& keys);  // "LCtrl+S"
};

}  // namespace Tolvaran
