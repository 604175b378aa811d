#pragma once
// Dialogs of a single purpose.
#include "ui/bindings/UI_InputWindow2.h"
#include "ui/bindings/UI_WindowBodyMessage.h"
#include "ui/bindings/UI_WindowBug.h"
#include "ui/bindings/UI_WindowShowPic.h"
#include "ui/bindings/UI_WindowShowTips.h"
#include "ui/bindings/UI_colorselect.h"
#include "ui/framework/window_ex.h"
#include "ui/logic/ui_logic_mode_global.h"

namespace Tolvaran {

// Made for one question, modal, and gone when it closes.
template <class T>
class OneTimeDialog : public WindowEx<T> {
 public:
  OneTimeDialog() { this->set_modal(true); }
  void OnInit() override {
    WindowEx<T>::OnInit();
    this->CenterOn(Root::instance(), true);
  }
  void OnHide() override { this->Dispose(); }
};

// Asks before an effect goes onto a part of a body cultivator.
class Wnd_MessageBody : public OneTimeDialog<UI::InGame::UI_WindowBodyMessage> {
  GAME_CLASS(Wnd_MessageBody)
 public:
  static Wnd_MessageBody* DoShow(OrNull<UI::InGame::UI_item_RollLabel> roll, const Str& tt, const Action<bool>& action);
};

// A text of several lines. The answer always comes: the old text unless the player confirms.
class Wnd_InputDes : public OneTimeDialog<UI::InGame::UI_InputWindow2> {
  GAME_CLASS(Wnd_InputDes)
 public:
  static Wnd_InputDes* DoShow(const Str& des, const Action<Str>& back);
  void OnHide() override;

 private:
  Str answer_;
  Action<Str> backaction;
};

// A text with up to two buttons, which are handed the context.
class Wnd_WindowShowTips : public OneTimeDialog<UI::InGame::UI_WindowShowTips> {
  GAME_CLASS(Wnd_WindowShowTips)
 public:
  static Wnd_WindowShowTips* DoShow(const Str& tipname, OrNull<Component> context, const Str& tipdesc = {},
                                    const Action<Component*>& lck = {}, const Action<Component*>& rck = {});
};

// Answers with six hexadecimal digits; not at all when the player presses Escape or clicks beside it.
class Wnd_ColorSelect : public OneTimeDialog<UI::InGame::UI_colorselect>, public IEscOverride {
  GAME_CLASS(Wnd_ColorSelect)
 public:
  static Wnd_ColorSelect* DoShow(const Action<Str>& act = {});
  void Close() { Hide(); }
  void Esc() override { Hide(); }
  void OnHide() override;
};

// A picture over the whole screen, filled by whoever opens it.
class Wnd_PicMsg : public SingletonWindowEx<Wnd_PicMsg, UI::InGame::UI_WindowShowPic> {
  GAME_CLASS(Wnd_PicMsg)
 public:
  void OnInit() override;
  void OnShowUpdate(const Objects&) override { SetFull(); }
};

// The form for reporting a problem.
class Wnd_Bug : public SingletonWindowEx<Wnd_Bug, UI::InGame::UI_WindowBug> {
  GAME_CLASS(Wnd_Bug)
 public:
  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void ClearForm();
  void FinishSubmitting();
};

}  // namespace Tolvaran
