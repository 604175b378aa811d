/*
 * Takes the time between Start and End from the steady clock, which changes of the system's hour
 * don't touch, and the growth of the heap from two readings of the allocator.
 */
#include "core/time/cost_printer.h"

#include <malloc.h>

#include "core/log/console.h"
#include "core/text/format.h"

namespace Tolvaran {

void CostTimePrinter::Start(std::string name) {
  name_ = std::move(name);
  cost_ = Running;
  start_ = std::chrono::steady_clock::now();
}

int CostTimePrinter::elapsed() const {
  // Once ended, the figure stays fixed until Start sets cost_ back to Running, so a second End
  // gives the same number.
  if (cost_ != Running) return cost_;
  return int(std::chrono::duration_cast<std::chrono::milliseconds>(std::chrono::steady_clock::now() - start_).count());
}

std::string CostTimePrinter::line() const { return formatText("[CostTimePrinter] [{0}] [{1} ms]", name_, elapsed()); }

int CostTimePrinter::End() {
  cost_ = elapsed();
  if (printLog_) Console::write(ConsoleKind::Message, line());
  return cost_;
}

void CostTimePrinter::AssertCostTimeLessThan(int milliseconds) {
  if (elapsed() > milliseconds) Console::write(ConsoleKind::Error, line());
}

static int64_t memoryInUse() {
  // Large blocks are mapped on their own and counted in hblkhd; uordblks alone would miss them.
  struct mallinfo2 info = mallinfo2();
  return int64_t(info.uordblks + info.hblkhd);
}

void CostGcPrinter::Start() { start_ = memoryInUse(); }
std::string CostGcPrinter::End() { return FormatMemory(memoryInUse() - start_); }

std::string CostGcPrinter::FormatMemory(int64_t bytes) {
  double kilobytes = bytes / 1024.0;
  // 1536 bytes are shown as "1.50K", 3 MiB as "3.00" without a letter.
  return kilobytes <= 1024 ? formatText("{0:F2}K", kilobytes) : formatText("{0:F2}", kilobytes / 1024);
}

}  // namespace Tolvaran
