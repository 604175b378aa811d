#pragma once

namespace Tolvaran {

// What the beast of a lair does when its sleep begins: it watches over boxes, given as "12,13".
std::string lairScript(std::string_view boxes);
bool isLairScript(std::string_view script);

}  // namespace Tolvaran
