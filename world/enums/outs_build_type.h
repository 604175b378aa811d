/*
 * Numbers the build types by position, None at 0 to Wonder at 3.
 */
#pragma once

namespace Tolvaran {

enum class OutsBuildType { None, Point, Region, Wonder };

}  // namespace Tolvaran
