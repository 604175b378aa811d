/*
 * Numbers the targets from 0, so a zeroed value means Self.
 */
#pragma once

namespace Tolvaran {

enum class SchoolTaskTargetType { Self, Other, Enemy };

}  // namespace Tolvaran
