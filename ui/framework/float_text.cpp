/*
 * Shows changes of values as numbers rising from their elements. RecordPopupValue adds up the
 * changes of each element, OnStep turns the sums into texts about every 0.1 seconds and moves
 * those already rising, and a text is disposed of after its second. OnStep has to be called
 * steadily, as nothing moves or appears from the sums without it.
 */
#include "ui/framework/float_text.h"

#include "core/containers/sweep.h"
#include "core/log/log.h"
#include "core/text/format.h"
#include "uikit/text_field.h"

namespace Tolvaran {
namespace {

constexpr float rise = 30, gather = 0.1f;  // units each second; seconds

// Where a number stands: over the middle of an element, at the middle of a text's letters.
Vec2 anchorOf(const UI::Element& element) {
  float width = element.get_width(), height = element.get_height();
  auto text = dynamic_cast<const UI::TextField*>(&element);
  if (!text) return {width / 2, -height / 2};
  float w = text->get_textWidth(), h = text->get_textHeight();
  // Indexed by the alignment: for a text 20 wide in a field of 100, the middle of the letters is
  // at 10, 50 or 90.
  const float xs[] = {w / 2, width / 2, width - w / 2}, ys[] = {h / 2, height / 2, height - h / 2};
  return {xs[int(text->get_align())], ys[int(text->get_verticalAlign())]};
}

}  // namespace

Wnd_FloatText::Wnd_FloatText() : UIInfo(UI::InGame::UI_FloatText::CreateInstance()) { UIInfo->set_visible(false); }

void Wnd_FloatText::Popup(UI::Component* Root, float x, float y, const Str& text) {
  Timer = 0;
  BeginPos = {x, y};
  UIInfo->set_visible(true);
  UIInfo->set_text(text);
  Root->addChild(UIInfo);
  UIInfo->setPosition(x, y);
}

void Wnd_FloatText::OnStep(float dt) {
  if (get_IsFinish()) return;
  Timer += dt;
  // Counted from the start and not from the last place, so steps of uneven length add no error.
  UIInfo->set_y(BeginPos.y - rise * Timer);
}

void EasyFloatText::RecordPopupValue(UI::Element* gObj, float v, bool immediately) {
  if (!gObj) return;
  if (immediately) return DoPopup(gObj, v);
  for (auto& [element, sum] : needPopupValue)
    if (element == gObj) {
      sum += v;
      return;
    }
  needPopupValue.emplace_back(gObj, v);
}

void EasyFloatText::DoPopup(UI::Element* gObj, float v) {
  // Changes that cancel out, such as +3 and -3, show nothing.
  if (v == 0) return;
  Vec2 at = gObj->toObject(anchorOf(*gObj), Root);
  auto text = make<Wnd_FloatText>();
  text->Popup(Root, at.x, at.y, formatText("{0:+#;-#;0}", v));
  AllFloatTexts.push_back(text);
}

void EasyFloatText::OnStep(float dt) {
  sweep(AllFloatTexts, [&](auto& text) {
    text->OnStep(dt);
    if (text->get_IsFinish()) text->Dispose();
    return text->get_IsFinish();
  });
  Timer += dt;
  if (Timer < gather) return;
  Timer = 0;
  // The list is emptied before the texts are made, so the next changes start new sums.
  for (auto& [element, sum] : std::exchange(needPopupValue, {}))
    if (!element->get_disposed()) DoPopup(element, sum);
}

void EasyFloatText::Dispose() {
  for (auto& text : AllFloatTexts) text->Dispose();
  AllFloatTexts.clear();
  needPopupValue.clear();
  Root = nullptr;
}

}  // namespace Tolvaran

#include "ui/framework/float_text.inc"
