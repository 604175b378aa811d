#include "ui/framework/slider_h_common.h"

#include "engine/app/time.h"
#include "uikit/tweens.h"

namespace Tolvaran {
namespace {

using UI::EventType;
using Slider = Wnd_SliderHCommon::Slider;

constexpr float repeatEvery = 0.25f;  // seconds, of whole numbers
constexpr int fastest = 5;
constexpr float longestFrame = 0.1f;  // a short press in a slow one doesn't count as holding

// One step towards `direction`; the longer the button is held, the larger.
void step(Slider* slider, float unit, int direction, float held, float factor) {
  UI::Slider* bar = slider->bar();
  float pace = std::clamp(std::ceil(held), 1.f, float(fastest));
  float value = bar->get_value() + pace * unit * float(direction) * factor;
  auto changed = slider->get_data5().to<Wnd_SliderHCommon::ValueChange>();
  if (changed) {
    changed(1, value <= bar->get_max());
    changed(-1, value >= bar->get_min());
  }
  bar->set_value(std::clamp(value, bar->get_min(), bar->get_max()));
  bar->send(EventType::Changed);
}

// A button that steps once when pressed, and on and on while it is held.
void wire(Slider* slider, UI::Element* button, UI::Button* look, float unit, int direction) {
  struct Press {
    bool down = false;
    float held = 0, sinceStep = 0;
  };
  auto press = std::make_shared<Press>();
  button->onTouchBegin().set([=] {
    *press = {true};
    step(slider, unit, direction, 0, 1);
    look->press(true);
    UI::Tweens::number(slider, 0, 1, 3600, [=](float) {
      if (!press->down) return;
      float passed = std::min(Engine::Time::realDelta(), longestFrame);
      press->held += passed;
      press->sinceStep += passed;
      if (!slider->bar()->get_wholeNumbers()) return step(slider, unit, direction, press->held, 4 * passed);
      if (press->sinceStep <= repeatEvery) return;
      press->sinceStep = 0;
      step(slider, unit, direction, press->held, 1);
    });
  });
  button->onTouchEnd().set([=] {
    press->down = false;
    look->click(true, /*callHandlers=*/false);  // a short press is seen, too
    UI::Tweens::kill(slider);
  });
}

}  // namespace

void Wnd_SliderHCommon::Init(Slider* slider, UI::ProgressTitle titleType, bool showTitle, float unit, const Str& tips,
                             bool wholeNumber) {
  UI::Slider* bar = slider->bar();
  bar->set_titleObject(slider->m_title);
  slider->titleRow()->set_visible(showTitle);
  slider->m_title->set_visible(showTitle);
  bar->set_wholeNumbers(wholeNumber);
  if (showTitle) bar->set_titleType(titleType);
  wire(slider, slider->m_addClick, slider->m_add, unit, 1);
  wire(slider, slider->m_reduceClick, slider->m_reduce, unit, -1);
  if (!tips.empty()) slider->set_tooltip(tips);
  slider->m_title->set_align(UI::Align(slider->m_style->get_selectedIndex()));
}

void Wnd_SliderHCommon::SetValueClick(Slider* slider, const ValueChange& valueChange) {
  slider->set_data5(valueChange);
}

}  // namespace Tolvaran

#include "ui/framework/slider_h_common.inc"
