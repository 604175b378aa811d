#pragma once
#include "ui/bindings/UI_ActiveModList.h"
#include "ui/bindings/UI_ModPreviewWindow.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

// Reminds the player in the menu which mods are in use. It is shown with the list of them.
class Wnd_ActiveModList : public SingletonWindowEx<Wnd_ActiveModList, UI::InGame::UI_ActiveModList> {
  GAME_CLASS(Wnd_ActiveModList)
 public:
  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
};

// One picture of a mod, large, until the next click.
class Wnd_ModPreviewWindow : public SingletonWindowEx<Wnd_ModPreviewWindow, UI::InGame::UI_ModPreviewWindow> {
  GAME_CLASS(Wnd_ModPreviewWindow)
 public:
  void ShowPreview(const Str& path);
  void OnInit() override;
};

}  // namespace Tolvaran
