#pragma once
#include "ui/bindings/UI_SetPreviewWindow.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

// The player chooses up to nine pictures for a mod, and the main one among them.
class Wnd_SetPreviewWindow : public SingletonWindowEx<Wnd_SetPreviewWindow, UI::InGame::UI_SetPreviewWindow> {
  GAME_CLASS(Wnd_SetPreviewWindow)
 public:
  // However it is closed, the action gets the files, the main one first.
  void AddPreview(const List<Str>& pathlist, const Action<List<Str>>& backaction);

  void OnInit() override;
  void OnHide() override;

 private:
  void ShowPreview();
  void chooseFile();
  void add(const Str& path);
  void RemovePre(const Str& path);

  List<Str> _pathlist;
  Str _mainpre;
  Action<List<Str>> _backaction;
  std::string folder_;  // in which the last picture was found
};

}  // namespace Tolvaran
