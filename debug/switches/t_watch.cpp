/*
 * Sums the time between starts and stops under a name, in a static table shared by all callers,
 * and writes the sums to the log as error lines.
 */
#include "debug/switches/t_watch.h"

#include "core/files/file_io.h"
#include "core/files/file_util.h"
#include "core/log/log.h"
#include "core/text/format.h"

namespace Tolvaran {

void TWatch::StartWatch(const Str& name) {
  last_ = name;
  auto& watch = watches_[name.str()];
  ++watch.starts;
  // A start while running is counted but keeps the first moment: starts at 0 and 5 ms and a stop
  // at 8 give 8 ms and two calls.
  if (!watch.since) watch.since = Clock::now();
}

void TWatch::StopWatch(const Str& name) {
  auto found = watches_.find((name.isNull() ? last_ : name).str());
  if (found == watches_.end() || !found->second.since) return;
  // Emptying the start moment makes a second stop add nothing.
  found->second.total += Clock::now() - *std::exchange(found->second.since, std::nullopt);
}

Str TWatch::GetLog(const Str& name) {
  auto found = watches_.find(name.str());
  if (found == watches_.end()) return {};
  auto total = found->second.total;
  // A running watch is read without being stopped.
  if (found->second.since) total += Clock::now() - *found->second.since;
  return formatText("{0} use time {1}ms call:{2}", name, total / std::chrono::milliseconds(1), found->second.starts);
}

void TWatch::Log(const Str& name) {
  if (Str line = GetLog(name); !line.isNull()) KLog::Err("{0}", line);
}

void TWatch::ShowAll(const Str& file) {
  if (file.sv().find_first_of("/\\") != file.sv().npos) throw std::invalid_argument("a plain name is expected");
  std::vector<std::pair<int, std::string>> order;
  // Negated counts sort the largest first; equal counts go by name.
  for (auto& [name, watch] : watches_) order.emplace_back(-watch.starts, name);
  std::ranges::sort(order);
  std::string report;
  for (auto& [starts, name] : order) report += (report.empty() ? "" : "\n") + GetLog(name).str();
  KLog::Err("{0}", report);
  if (!file.isNull()) writeFile(GFileUtil::LocateFile(file), report);
  watches_.clear();
}

}  // namespace Tolvaran

#include "debug/switches/t_watch.inc"
