#pragma once
#include "uikit/progress_bar.h"

namespace Tolvaran::UI {

// Setting the value by code raises no change notice.
class Slider : public ProgressBar {
  GAME_CLASS(Slider)
 public:
  bool get_wholeNumbers() const { return whole_; }
  void set_wholeNumbers(bool v) { whole_ = v; }
  Element* get_titleObject() const { return title_; }
  void set_titleObject(Element* v);  // may stand outside the slider
  bool get_dragging() const { return dragging_; }
  void setLimits(float low, float high);  // the grip stays between them
  Listeners& onGripTouchEnd() { return on(EventType::GripTouchEnd); }

 protected:
  void assemble() override;
  void arrange() override;
  void style(const Spec& spec, WordSet words) override;
  void show(float value) override;
  void react(Event& event) override;

 private:
  void moveTo(Vec2 pixels);

  Ref<Element> grip_;
  std::optional<std::pair<float, float>> limits_;
  bool whole_ = false, dragging_ = false;
};

}  // namespace Tolvaran::UI
