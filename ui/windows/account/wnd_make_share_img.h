#pragma once
#include "core/tasks/task.h"
#include "ui/bindings/UI_MakeShareImg.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

// Sets a picture before one of the game's landscapes and saves that, for whoever wants to share it.
class Wnd_MakeShareImg : public SingletonWindowEx<Wnd_MakeShareImg, UI::InGame::UI_MakeShareImg> {
  GAME_CLASS(Wnd_MakeShareImg)
 public:
  void Make(const Str& picture);  // for scripts: begins MakeImg
  Task<> MakeImg(Str picture);    // an address, as icons have

  Str ResultPath;  // of the saved picture; null while it is being made
};

}  // namespace Tolvaran
