#pragma once
// The player's own notes. They are kept by the world, and saved with it.
#include "ui/bindings/UI_WindowNotebook.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

class Wnd_NoteBook : public SingletonWindowEx<Wnd_NoteBook, UI::InGame::UI_WindowNotebook> {
  GAME_CLASS(Wnd_NoteBook)
 public:
  void ShowIndex(int index);

  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;

 private:
  int curindex = 0;
};

}  // namespace Tolvaran
