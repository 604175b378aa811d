#include "core/script/frame_watch.h"

#include "core/script/faults.h"
#include "core/script/frame_memory.h"
#include "core/script/limits.h"
#include "core/script/own_code.h"
#include "core/script/way_back.h"
#include "core/state/puts_back.h"

namespace Tolvaran {

void FrameWatch::run(const std::function<void()>& frame) {
  constexpr int Long = 6;  // so many in a row are as bad as one that never ends
  const int before = std::exchange(ofLongFrames_, 0);
  ticks_ = before;
  mustFinish = false;
  const FrameMemory memory;
  Faults::contain([&] {
    const Meanwhile way(wayBack_, Faults::afterMods ? Faults::wayBack() : nullptr);
    frame();
  });
  if (!mustFinish && ticks_ - before >= mostTicks() / Long) ofLongFrames_ = ticks_;
}

// A library may be in the middle of something that others rely on. But one that is never done is no better.
void FrameWatch::leaveLate(void* context) {
  if (isLate() && (isOwnCode(placeOf(context)) || ticks_ > mostTicks() / 2 * 3)) leave(placeOf(context));
}

void FrameWatch::leave(uintptr_t place) {
  if (!ScriptLimits::mustFinish && !mustFinish) Faults::leaveTo(wayBack_, place);
}

}  // namespace Tolvaran
