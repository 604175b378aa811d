#include "debug/inspector/profiler.h"

#include <fstream>

#include "core/files/write_fence.h"
#include "debug/inspector/cmd.h"
#include "game/step_timer.h"

namespace Tolvaran::RemoteDebugger {

namespace {

using Milliseconds = std::chrono::duration<float, std::milli>;

std::ofstream file;
StepTimer::Accounts accounts;
std::chrono::steady_clock::time_point last;

// Leaves the accounts of another running measurement alone.
void keepAccounts(bool on) {
  if (on && !StepTimer::accounts) StepTimer::accounts = &accounts;
  if (!on && StepTimer::accounts == &accounts) StepTimer::accounts = nullptr;
}

}  // namespace

void Profiler::setLogFile(const std::string& path) {
  file = path.empty() ? std::ofstream() : std::ofstream(writable(path), std::ios::binary);
  accounts.clear();
  keepAccounts(!path.empty());  // from the first frame on
  last = std::chrono::steady_clock::now();
}

void Profiler::frame() {
  keepAccounts(enabled && enableBinaryLog);
  if (!enabled || !enableBinaryLog || !file.is_open()) return;
  auto now = std::chrono::steady_clock::now();
  Cmd record(1 << 16);
  record.WriteFloat(Milliseconds(now - std::exchange(last, now)).count());
  record.WriteInt32(int32_t(accounts.size()));
  for (auto& [type, time] : accounts) {
    record.WriteString(type->shortName());
    record.WriteFloat(Milliseconds(time).count());
  }
  accounts.clear();
  file.write(record.written().data(), record.get_WrittenLen()).flush();
}

}  // namespace Tolvaran::RemoteDebugger
