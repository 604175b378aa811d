#pragma once
#include "ui/bindings/UI_WindowMessage.h"
#include "ui/framework/window.h"

namespace Tolvaran {

class Npc;

// The game's messages and small questions. Each call makes a new dialog; its answer comes as a text:
// the value of the button, what was typed, or the value of the slider.
class Wnd_Message : public Window {
  GAME_CLASS(Wnd_Message)
 public:
  enum Mode { Message, Input, Name, Slider, SliderAndNumber };
  enum Buttons { NoButton, Ok, OkCancel, OkCancelCheckBox };

  static inline Ref<Wnd_Message> Newest;
  Ref<UI::InGame::UI_WindowMessage> UIInfo;

  static Wnd_Message* Show(const Str& promptText, int bnt = NoButton, const Action<Str>& act = {}, bool modal = false,
                           const Str& title = {}, int mode = Message, int minlenght = 0, const Str& txt = {},
                           bool needPause = false, bool autoClose = true);
  static Wnd_Message* ShowSlider(const Str& tit, int bnt = NoButton, const Action<float>& act = {}, bool modal = false,
                                 const Fn<Str(float)>& Desc = {}, const Fn<bool(float)>& OkCon = {}, float max = 100,
                                 bool intmode = false, float curnum = 0);
  static Wnd_Message* ShowInputSlider(const Str& tit, int bnt, const Action<float>& act, bool modal = false,
                                      const Fn<Str(float)>& Desc = {}, const Fn<bool(float)>& OkCon = {},
                                      float max = 100, bool intmode = false, float defaultV = 0);
  static Wnd_Message* ShowInput(const Str& title, const Str& tt, const Action<Str>& act = {},
                                const Fn<bool(Str)>& textCheck = {});
  // `act` hears name and suffix. Type 0: a sect, else an agent's temple.
  static Wnd_Message* ShowSchoolNamed(const Action<Str, Str>& act = {}, bool changesuff = false, int type = 0);
  // Goes to the list of messages instead if the player has hidden this person's messages.
  static void ShowNpcMsgByShowMgr(OrNull<Npc> npc, const Str& promptText, int bnt = NoButton,
                                  const Action<Str>& act = {}, bool modal = false, const Str& title = {},
                                  int mode = Message, int minlenght = 0, const Str& txt = {});

  // Fills this dialog anew and shows it again.
  void UpdateShow(const Str& pt, int b = NoButton, const Action<Str>& a = {}, const Str& tt = {}, int m = Message,
                  int ml = 0, const Str& t = {}, const Str& tip = {}, bool needPause = false, bool close = true);
  Wnd_Message* SetInputRestrict(const Str& name);
  void SetInputLength(int l);
  void SetMaxLenght(int max) { maxlenght = max; }
  void SetRandomInput(const Fn<Str()>& randomInput);
  void SetRot(float Rotate);
  void Close();
  void EscDown();

  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnUpdate() override;
  void OnHide() override;

  HIDDEN static bool tells(const Str& text);                   // one that is open
  HIDDEN static Wnd_Message* inFront();                        // the question that lets nothing cover it
  HIDDEN bool asksPlayer() const { return act && !ofScript; }  // what he has answered stays his, too

  int nametype = 0;  // in mode 2: 0 a sect, 1 a temple

 private:
  void press(int value);
  void pressClose();
  void chooseSuffix();
  void answer(const Str& text);
  bool isCovered() const;
  bool isTypingElsewhere() const;
  UI::Element* confirmButton() const;
  void enableConfirming(bool v);
  UI::Slider* slider() const;

  Str promptText, txt, title;
  int bnt = NoButton, mode = Message, minlenght = 0, maxlenght = 0;
  Action<Str> act;
  Fn<bool(Str)> check;
  Fn<Str()> RandomInput;
  bool needPause = false, autoClose = true;
  bool ofScript = false;  // a script has asked, and the answer is its doing
  bool clicked = false;   // the answer was given since the last showing
  bool pause = false, needupdatehight = false;
  double typedElsewhere_ = -1;  // when he last did
};

// The button beside an input that fills in a random text; without a source it is hidden.
class InputHelper : public Object {
  GAME_CLASS(InputHelper)
 public:
  static void SetRandomInput(UI::InGame::UI_InputTextField* input, const Fn<Str()>& random);
};

}  // namespace Tolvaran
