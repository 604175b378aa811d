/*
 * Names three choices, numbered 0 to 2 in order of declaration.
 */
#pragma once

namespace Tolvaran {

enum class BatchOption { eContainChildren, eOnlySelf, eCancle };

}  // namespace Tolvaran
