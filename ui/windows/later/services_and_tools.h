#pragma once
// Windows of services, editors and developers that are still to come.
// Only a class derived from Window counts for windowExists.

namespace Tolvaran {

class Wnd_Notice : public Object {
  GAME_CLASS(Wnd_Notice)
 public:
  static void CheckNewNotice() { LATER("notices of the makers"); }
};

class Wnd_Grade : public Object {
  GAME_CLASS(Wnd_Grade)
 public:
  static constexpr bool CanPopup = false;  // the game never asks for a rating
};

class Wnd_GameSafeArea : public Object {
  GAME_CLASS(Wnd_GameSafeArea)
 public:
  static void Show() { LATER("black bars beside the safe area of a screen with cut-outs"); }
};

class Wnd_ConsoleWindow : public Object {
  GAME_CLASS(Wnd_ConsoleWindow)
 public:
  static inline bool DoShowing = false;
  static Wnd_ConsoleWindow* ToShow() { return LATER("the console"); }
};

}  // namespace Tolvaran
