/*
 * Holds the state of a progress display: a range, a value, the kind of title and the elements for
 * bar and title. refresh() passes the stored value to show(), which is virtual, so a derived class
 * can draw it in its own way.
 */
#pragma once
#include "uikit/component.h"

namespace Tolvaran::UI {

enum class ProgressTitle { Percent, ValueAndMax, Value, Max, None };

class ProgressBar : public Component {
  GAME_CLASS(ProgressBar)
 public:
  float get_min() const { return min_; }
  void set_min(float v);
  float get_max() const { return max_; }
  void set_max(float v);
  float get_value() const { return value_; }
  void set_value(float v);
  ProgressTitle get_titleType() const { return titleType_; }
  void set_titleType(ProgressTitle v);
  void tweenValue(float v, float seconds);
  void refresh() { show(value_); }

 protected:
  void assemble() override;
  void style(const Spec& spec, WordSet words) override;
  float part(float value) const;  // of the whole way, 0 to 1; a maximum of 0 shows an empty bar
  virtual void show(float value);

  Ref<Element> bar_, title_;
  bool upright_ = false;
  // Until something is set, a bar stands at 50 of 0 to 100.
  float min_ = 0, max_ = 100, value_ = 50;
  ProgressTitle titleType_ = ProgressTitle::Percent;
};

}  // namespace Tolvaran::UI
