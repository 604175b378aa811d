#pragma once
// Windows of services, editors and developers that are still to come.
// Only a class derived from Window counts for windowExists.

namespace Tolvaran {

class Wnd_GameSafeArea : public Object {
  GAME_CLASS(Wnd_GameSafeArea)
 public:
  static void Show() { LATER("black bars beside the safe area of a screen with cut-outs"); }
};

class Wnd_RPGSave : public Object {
  GAME_CLASS(Wnd_RPGSave)
 public:
  static void ShowSaveWnd(int /*mode*/, const Str& /*folder*/) { LATER("saving an adventure's map"); }
};

class Wnd_MapDebug : public Object {
  GAME_CLASS(Wnd_MapDebug)
 public:
  static void ShowDebug() { LATER("trying an adventure's map"); }
};

}  // namespace Tolvaran
