#pragma once
#include "ui/bindings/UI_WindowEmpty.h"
#include "ui/windows/scripted/script_window.h"

namespace Tolvaran {

// A frame with a title and a rich text. Its classes are those of the module "SimpleWindow".
class Wnd_Simple : public ScriptWindow {
  GAME_CLASS(Wnd_Simple)
 public:
  Ref<UI::InGame::UI_WindowEmpty> UIInfo;

  static Value CreateWindow(const Str& name);  // the script's object
  void Init(const Str& name) { makeScript("SimpleWindow", name); }
  void SetTitle(const Str& t);
  // The buttons in it, <input type='button' name='yes' value='Yes'/>, stand in a row at the foot of the window.
  void SetHtml(const Str& text);

  void OnInit() override;
  void OnUpdate() override;

 private:
  UI::InGame::UI_WindowEmpty& content();  // a script may fill it before the first showing
  void placeButtons();

  struct Placed {
    Ref<Element> button;
    float x = 0, y = 0;
  };
  std::vector<Placed> buttons_;
};

}  // namespace Tolvaran
