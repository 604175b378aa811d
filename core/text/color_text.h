#pragma once
// Colours as rich text and definitions write them: "#FF8000" or "FF800080".
#include <string>
#include <string_view>

#include "core/math/color.h"

namespace Tolvaran {

struct ColorHelper {
  static bool TryParseHtmlString(std::string_view text, Color& color);  // opaque black when it is no colour
  static std::string ToHtmlStringRGB(const Color& color);
  static std::string ToHtmlStringRGBA(const Color& color);
};

}  // namespace Tolvaran
