/*
 * Tells C2S_SetObjectLayer its reach; sent as a number, so order matters.
 */
#pragma once

namespace Tolvaran::RemoteDebugger {

enum class BatchOption { eContainChildren, eOnlySelf, eCancle };

}  // namespace Tolvaran::RemoteDebugger
