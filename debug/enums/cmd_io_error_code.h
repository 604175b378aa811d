/*
 * Names three input and output errors, numbered 0 to 2.
 */
#pragma once

namespace Tolvaran {

enum class CmdIOErrorCode { ReadOverflow, WriteOverflow, TypeMismatched };

}  // namespace Tolvaran
