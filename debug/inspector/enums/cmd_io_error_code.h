/*
 * Names the reasons that a CmdIOError carries beside its text.
 */
#pragma once

namespace Tolvaran::RemoteDebugger {

enum class CmdIOErrorCode { ReadOverflow, WriteOverflow, TypeMismatched };

}  // namespace Tolvaran::RemoteDebugger
