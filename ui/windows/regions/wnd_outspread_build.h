/*
 * A notice window about one building, opened by name or by def; both ShowBuild overloads come down
 * to the name, which is also what opensWith declares.
 */
#pragma once
#include "ui/bindings/UI_WindowWonder.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

class OutspreadBuildDef;

// Presents a wonder that has just been finished.
class Wnd_OutspreadBuild : public SingletonWindowEx<Wnd_OutspreadBuild, UI::InGame::UI_WindowWonder> {
  GAME_CLASS(Wnd_OutspreadBuild)
 public:
  HIDDEN static void opensWith(const Str& build);
  void ShowBuild(const Str& build);
  void ShowBuild(OrNull<OutspreadBuildDef> build);

  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
};

}  // namespace Tolvaran
