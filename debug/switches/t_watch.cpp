#include "debug/switches/t_watch.h"

#include "core/files/file_io.h"
#include "core/files/file_util.h"
#include "core/files/write_fence.h"

namespace Tolvaran {

std::string TWatch::swa::log(std::string_view name) const {
  Clock::duration time = began ? sum + (Clock::now() - *began) : sum;
  return formatText("{0} use time {1}ms call:{2}", name,
                    std::chrono::duration_cast<std::chrono::milliseconds>(time).count(), c);
}

void TWatch::StartWatch(const Str& name) {
  laststartname = name.str();
  swa& watch = dictSw[laststartname];
  ++watch.c;
  if (!watch.began) watch.began = Clock::now();
}

void TWatch::StopWatch(const Str& name) {
  auto found = dictSw.find(name.isNull() ? laststartname : name.str());
  if (found == dictSw.end() || !found->second.began) return;
  swa& watch = found->second;
  watch.sum += Clock::now() - *std::exchange(watch.began, std::nullopt);
}

Str TWatch::GetLog(const Str& name) {
  auto found = dictSw.find(name.sv());
  return found == dictSw.end() ? Str() : Str(found->second.log(name));
}

void TWatch::Log(const Str& name) {
  if (Str text = GetLog(name); !text.isNull()) KLog::Err("{0}", text);
}

void TWatch::Clear(const Str& name) { dictSw.erase(name.str()); }

void TWatch::ShowAll(const Str& file) {
  std::vector<std::pair<std::string, swa>> all(dictSw.begin(), dictSw.end());
  std::ranges::stable_sort(all, std::greater(), [](auto& entry) { return entry.second.c; });
  std::string text;
  for (auto& [name, watch] : all) text += (text.empty() ? "" : "\n") + watch.log(name);
  KLog::Err("{0}", text);
  dictSw.clear();
  if (file.isNull()) return;
  if (file.sv().find('/') != std::string_view::npos) throw std::invalid_argument("a plain name is expected");
  std::string folder = GFileUtil::LocateFile("Logs");
  makeFolders(folder);
  writeFile(folder + "/" + file.str(), text);
}

}  // namespace Tolvaran

#include "debug/switches/t_watch.inc"
