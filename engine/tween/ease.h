#pragma once

namespace Tolvaran::Engine {

// clang-format off
enum class Ease : uint8_t { Linear, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic, InBack, OutBack, InBounce, OutBounce, OutElastic };
// clang-format on

// How far a movement has come after a part t of its time, both from 0 to 1.
float eased(Ease ease, float t);

}  // namespace Tolvaran::Engine
