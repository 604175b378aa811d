#pragma once

namespace Tolvaran {

enum class ConstraintType { None, Immortal, Env };

}  // namespace Tolvaran
