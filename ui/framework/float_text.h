#pragma once
#include "ui/bindings/UI_FloatText.h"

namespace Tolvaran {

// A text that rises for a second.
class Wnd_FloatText : public Object {
  GAME_CLASS(Wnd_FloatText)
 public:
  Wnd_FloatText();
  void Popup(UI::Component* Root, float x, float y, const Str& text);
  void OnStep(float dt);
  void Dispose() { UIInfo->Dispose(); }
  bool get_IsFinish() const { return Timer >= 1; }

  Ref<UI::InGame::UI_FloatText> UIInfo;
  float Timer = 0;
  Vec2 BeginPos;
};

// Numbers that rise from the elements whose values changed. Changes of a moment show as one number.
class EasyFloatText : public Object {
  GAME_CLASS(EasyFloatText)
 public:
  explicit EasyFloatText(UI::Component* Root) : Root(Root) {}
  void RecordPopupValue(OrNull<UI::Element> gObj, float v, bool immediately = false);
  void DoPopup(UI::Element* gObj, float v);
  void OnStep(float dt);
  void Dispose();

 private:
  Ref<UI::Component> Root;
  std::vector<std::pair<Ref<UI::Element>, float>> needPopupValue;
  std::vector<Ref<Wnd_FloatText>> AllFloatTexts;
  float Timer = 0;
};

}  // namespace Tolvaran
