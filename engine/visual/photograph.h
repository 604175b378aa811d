#pragma once
#include "engine/draw/image.h"

namespace Tolvaran::Engine {

class Camera;

inline constexpr int largestPhotograph = 8192;

// What a camera sees, in a size that may be larger than the screen. None without graphics, or beyond the largest size.
std::optional<Image> photograph(Camera& camera, int width, int height);

}  // namespace Tolvaran::Engine
