#pragma once
#include "uikit/component.h"

namespace Tolvaran::UI {

enum class ProgressTitle : uint8_t { Percent, ValueAndMax, Value, Max, None };

class ProgressBar : public Component {
  GAME_CLASS(ProgressBar)
 public:
  float get_min() const;
  void set_min(float v);
  float get_max() const;
  void set_max(float v);
  float get_value() const;
  void set_value(float v);
  ProgressTitle get_titleType() const;
  void set_titleType(ProgressTitle v);
  void tweenValue(float v, float seconds);
  void refresh();
};

}  // namespace Tolvaran::UI
