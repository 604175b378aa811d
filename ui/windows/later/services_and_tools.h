#pragma once
// Windows of services, editors and developers that are still to come.
// Only a class derived from Window counts for windowExists.

namespace Tolvaran {

class Wnd_GameSafeArea : public Object {
  GAME_CLASS(Wnd_GameSafeArea)
 public:
  static void Show() { LATER("black bars beside the safe area of a screen with cut-outs"); }
};

}  // namespace Tolvaran
