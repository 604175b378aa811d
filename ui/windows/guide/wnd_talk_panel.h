#pragma once
#include "ui/bindings/UI_WindowTalk.h"
#include "ui/framework/window_ex.h"
#include "ui/logic/ui_logic_mode_global.h"

namespace Tolvaran {

// Somebody speaks at the foot of the screen, letter by letter. One click anywhere completes the text, the next ends it.
class Wnd_TalkPanel : public SingletonWindowEx<Wnd_TalkPanel, UI::InGame::UI_WindowTalk>, public IEscOverride {
  GAME_CLASS(Wnd_TalkPanel)
 public:
  HIDDEN static void opensWith(const Str& title, const Str& text, const Action<>& closed);
  static Wnd_TalkPanel* get_Instance() { return SingletonWindowEx::get_Instance(); }

  bool get_PauseWhenUiOpen() const override { return true; }
  void Esc() override { Hide(); }
  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnUpdate() override;
  void OnHide() override;

 private:
  void Click();
  void typeUpTo(size_t bytes);

  Str text_;
  size_t typed_ = 0;  // bytes of it
  int frames_ = 0;
  Action<> closed_;
};

}  // namespace Tolvaran
