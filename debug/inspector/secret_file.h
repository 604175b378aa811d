#pragma once

namespace Tolvaran::RemoteDebugger {

// Into a new file that nobody but its owner can read. An older file of that name goes.
void writeSecret(const std::string& path, const std::string& secret);

}  // namespace Tolvaran::RemoteDebugger
