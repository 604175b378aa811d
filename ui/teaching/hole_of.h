#pragma once
#include "ui/teaching/teach_task.h"
#include "ui/windows/teaching/wnd_teach_mash.h"
#include "ui/windows/tips/wnd_arrow.h"

namespace Tolvaran {

// The mask's hole over what a step of a lesson names.
template <class Data>
MaskHole holeOf(const TeachTask& step, const Data& data) {
  return {.framed = step.framed(),
          .arrow = step.direction(Wnd_Arrow::Above),
          .height = float(data.Height),
          .width = float(data.Width),
          .x = data.Fx,
          .y = data.Fy};
}

}  // namespace Tolvaran
