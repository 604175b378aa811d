#pragma once
#include "uikit/text/markup.h"

namespace Tolvaran::UI {

// The fonts that layouts name.
struct FontLook {
  Engine::TextStyle style;
  std::optional<Color32> color;
  std::optional<Color32> glow;  // a soft rim for texts over the map

  static const FontLook& find(const std::string& name);  // "body" when there is none of that name
  static void set(const std::string& name, const FontLook& look);
};

}  // namespace Tolvaran::UI
