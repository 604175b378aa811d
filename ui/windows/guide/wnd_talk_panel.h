#pragma once
#include "core/tasks/task.h"
#include "ui/bindings/UI_WindowTalk.h"
#include "ui/framework/window_ex.h"
#include "ui/logic/ui_logic_mode_global.h"

namespace Tolvaran {

// Somebody speaks at the foot of the screen, letter by letter. One click anywhere completes the text, the next ends it.
class Wnd_TalkPanel : public SingletonWindowEx<Wnd_TalkPanel, UI::InGame::UI_WindowTalk>, public IEscOverride {
  GAME_CLASS(Wnd_TalkPanel)
 public:
  HIDDEN static void opensWith(const Str& title, const Str& text, const Action<>& closed);

  // The first two end when the talk does. A voice is a file of the language's folder, or a whole path.
  static Task<> ShowTalk(Str title, Str txt, Str voice);
  static Task<> ShowTalkAllPath(Str title, Str txt, Str voice);
  static void Talk(const Str& title, const Str& txt, const Str& voice);
  // Hints, one after the other
  static void ShowMiniHelp(int id);
  bool ShowHelp();
  static inline List<int> MiniHelps = List<int>::make();

  static Str voiceOf(const Str& name);  // its path in the player's language; null for no name
  static void PlayVoice(const Str& path);

  bool get_PauseWhenUiOpen() const override { return true; }
  void Esc() override;
  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnUpdate() override;
  void OnHide() override;
  void DoHideAnimation() override;

 private:
  void Click();
  void typeUpTo(size_t bytes);
  void GoNextIndex();

  Str text_;
  size_t typed_ = 0;  // bytes of it
  int frames_ = 0;
  float whole_ = 0;  // seconds since all of it could be read
  bool leaving_ = false, help_ = false;
  Action<> closed_;
};

}  // namespace Tolvaran
