#pragma once

namespace Tolvaran {

constexpr const char* LeapModifier = "SysJumpingModifier";  // on whoever is in the air

}  // namespace Tolvaran
