#include "save/day_copies.h"

#include <mutex>

#include "core/files/file_io.h"
#include "core/files/file_util.h"
#include "core/files/listing.h"
#include "core/files/script_reach.h"
#include "core/files/there.h"
#include "core/files/write_fence.h"
#include "core/state/puts_back.h"
#include "core/text/date.h"
#include "core/time/machine.h"
#include "save/globle_data_mgr.h"
#include "save/player_file.h"
#include "save/save_mgr.h"
#include "world/rpg/rpg_map_mgr.h"

namespace Tolvaran {

namespace fs = std::filesystem;

namespace {

fs::path folderOfSaves() { return GlobleDataMgr::get_path().str(); }
fs::path copiesIn(const fs::path& saves) { return saves / "BeforeMods"; }
fs::path copiesOfToday() { return copiesIn(folderOfSaves()) / formatDate(Machine::now(), "yyyy-MM-dd"); }

// What lies there by a link is no copy, and mustn't end like one: it may be anything of the player's.
bool liesWithin(const fs::path& folder, const fs::path& path) {
  return liesIn(resolved(path.parent_path()), resolved(folder)) && !fs::is_symlink(path);
}

// The earliest first. What the player has put beside them, or renamed, is his.
std::vector<fs::path> daysIn(const fs::path& copies) {
  constexpr size_t LengthOfDate = 10;
  std::vector<fs::path> days;
  for (auto& entry : entriesIn(copies)) {
    const std::string name = entry.path().filename();
    if (name.size() == LengthOfDate && name.starts_with("20") && liesWithin(copies, entry.path()))
      days.push_back(entry.path());
  }
  std::ranges::sort(days);
  return days;
}

void removeIfEmpty(const fs::path& folder) {
  std::error_code isKept;
  fs::remove(folder, isKept);
}

// What he keeps beside the saves himself is none of the game's records, and may be large.
bool isRecord(const fs::path& file) {
  constexpr std::string_view Endings[] = {".gsave", ".set", ".dat", ".data"};
  return isFile(file) && std::ranges::count(Endings, file.extension().string()) > 0;
}

// Before the number of one more copy. A map called "Lake2" is another one than "Lake", and each number may be a slot's.
constexpr char OneMore = '~';

std::string withoutNumber(const std::string& name) {
  const size_t end = name.rfind(OneMore);
  return end != name.npos && name.find_first_not_of("0123456789", end + 1) == name.npos ? name.substr(0, end) : name;
}

// Each copy is whole or missing: one that there was no room for is made the next time.
void keepRecordsOf(const fs::path& folder, const fs::path& kept) {
  for (auto& entry : entriesIn(folder)) {
    const std::string copy = (kept / entry.path().filename()).string();
    if (!isRecord(entry.path()) || isThere(copy)) continue;
    makeFolders(kept.string());
    if (auto bytes = readFile(entry.path().string())) writeFile(copy, *bytes);
  }
}

// Those of the last days played, and of the first in each month, are enough.
void dropOldRecords() {
  constexpr size_t Latest = 30, LengthOfMonth = 7;
  auto days = daysIn(copiesIn(folderOfSaves()));
  std::erase_if(days, [today = copiesOfToday()](auto& day) { return day > today; });
  const auto monthOf = [](const fs::path& day) { return day.filename().string().substr(0, LengthOfMonth); };
  for (size_t i = 1; i + Latest < days.size(); ++i) {
    if (monthOf(days[i]) != monthOf(days[i - 1])) continue;
    for (auto& folder : {days[i] / "PlayerData", days[i]}) {
      for (auto& entry : entriesIn(folder))
        if (isRecord(entry.path()) && liesWithin(days[i], entry.path())) fs::remove(writable(entry.path().string()));
      removeIfEmpty(folder);
    }
  }
}

std::vector<fs::path> savesOf(const fs::path& day) {
  std::vector<fs::path> files;
  for (auto& slot : entriesIn(day)) {
    if (!SaveMgr::slotIn(withoutNumber(slot.path().filename().string()))) continue;
    for (auto& entry : entriesIn(slot))
      if (const fs::path ending = entry.path().extension(); ending == ".save" || ending == ".qmnb")
        files.push_back(entry.path());
  }
  return files;
}

std::vector<fs::path> mapsOf(const fs::path& day) {
  std::vector<fs::path> files;
  for (const fs::path file : filesBelow(day))
    if (std::ranges::count(RPGMapMgr::FilesOfMap, file.filename()) > 0) files.push_back(file);
  return files;
}

// Dialogues, and what the player has deleted of all that he has made
std::vector<fs::path> othersOf(const fs::path& day) {
  std::vector<fs::path> files;
  for (const fs::path file : filesBelow(day, {".xml", ".txt", ".json", ".png"}))
    if (file.parent_path() != day && !std::ranges::count(RPGMapMgr::FilesOfMap, file.filename())) files.push_back(file);
  return files;
}

// Below the day, a copy has the same path as in the player's folder, also if his saves or mods lie on another disk.
// Nothing for what isn't his.
fs::path pathInCopies(const fs::path& original) {
  for (const fs::path folder : {"saves", "Mods", ""})
    if (const fs::path all = resolved(fs::path(GFileUtil::DataFolder()) / folder); liesIn(original, all))
      return folder / original.lexically_relative(all);
  return {};
}

// Who draws all day has one more after each half hour: what a mod has spoiled may be noticed late.
fs::path nameOfDrawn(const fs::path& original, std::chrono::minutes pause, const fs::path& ending = {}) {
  const std::string whole = original.string(), start = whole.substr(0, whole.size() - ending.string().size());
  fs::path latest = original, next = original;
  for (int n = 2; isThere(copiesOfToday() / next); ++n) {
    latest = std::move(next);
    next = start + OneMore + std::to_string(n) + ending.string();
  }
  std::error_code isFirst;
  const auto keptAt = fs::last_write_time(copiesOfToday() / latest, isFirst);
  return isFirst || fs::file_time_type::clock::now() - keptAt < pause ? latest : next;
}

// They are large: those of the last days on which there were any are enough.
void dropOld(const fs::path& copies, const fs::path& today, std::vector<fs::path> (*filesOf)(const fs::path& day)) {
  constexpr size_t Latest = 7;
  const auto copiesOf = [filesOf](const fs::path& day) {
    auto files = filesOf(day);
    std::erase_if(files, [&](auto& file) { return !liesWithin(day, file); });
    return files;
  };
  auto days = daysIn(copies);
  // If the clock was set back, there are days to come. They take nobody's place.
  std::erase_if(days, [&](auto& day) { return day >= today || copiesOf(day).empty(); });
  for (size_t i = 0; i + Latest <= days.size(); ++i)
    for (auto& file : copiesOf(days[i])) {
      fs::remove(writable(file.string()));
      for (fs::path folder = file.parent_path(); folder != copies; folder = folder.parent_path()) removeIfEmpty(folder);
    }
}

// A second name for the file would do, and take no room, if nobody wrote into it where it stands: but whoever copies
// something over a save does. Where there is little room it is better than nothing, and than taking the last of it.
void keepFile(const std::string& file, const std::string& copy) {
  const auto bytes = readFile(file);
  if (!bytes) return;
  try {
    if (leavesRoom(copy, int64_t(bytes->size()))) return writeFile(copy, *bytes);
  } catch (const std::system_error&) {}  // the player may have less of the disk than is free
  fs::create_hard_link(resolved(file), writable(copy));
}

}  // namespace

void DayCopies::keepRecords() {
  GameActs itself;
  const fs::path kept = copiesOfToday();
  try {
    keepRecordsOf(folderOfSaves(), kept);
    keepRecordsOf(folderOfSaves() / "PlayerData", kept / "PlayerData");
    dropOldRecords();
  } catch (const std::exception& e) { PlayerFile::tellUnwritten(kept.string(), e); }
}

DayCopies::Copy::Copy(const fs::path& name, const std::function<std::vector<std::string>()>& files)
    : folderOfSaves_(folderOfSaves()), today_(copiesOfToday()), kept_(today_ / name) {
  GameActs itself;
  try {
    if (!isThere(kept_)) files_ = files();
  } catch (const std::exception& e) { failure_.emplace(e.what()); }
}

DayCopies::Copy::Copy(const fs::path& slot, int64_t id)
    : Copy(std::to_string(id), [&] { return SlotSaves(slot, id).filesToPack(); }) {}

void DayCopies::Copy::make() {
  static std::mutex one;  // another game's may come from elsewhere meanwhile
  if (files_.empty()) return;
  GameActs itself;
  const HeldLock guard(one);
  if (isThere(kept_)) return;
  const fs::path part = copiesIn(folderOfSaves_) / ".writing";
  std::error_code gone;
  try {
    fs::remove_all(part, gone);  // of a program that was ended meanwhile
    makeFolders(part.string());
    for (auto& file : files_) keepFile(file, part / fs::path(file).filename());
    makeFolders(kept_.parent_path().string());
    fs::rename(part, kept_);
    for (auto filesOf : {savesOf, mapsOf, othersOf}) dropOld(copiesIn(folderOfSaves_), today_, filesOf);
  } catch (const std::exception& e) {
    fs::remove_all(part, gone);
    failure_.emplace(e.what());
  }
}

bool DayCopies::Copy::tellIfFailed() const {
  if (failure_) PlayerFile::tellUnwritten(kept_.string(), *failure_);
  return failure_.has_value();
}

static bool keep(DayCopies::Copy copy) {
  copy.make();
  return !copy.tellIfFailed();
}

void DayCopies::keepSaves(const fs::path& slot, int64_t id) { keep({slot, id}); }

// The slot's own name is that of the game as the day began.
bool DayCopies::keepReplaced(const fs::path& slot, int64_t id) {
  const auto name = [id](int n) { return std::to_string(id) + OneMore + std::to_string(n); };
  int n = 2;
  while (isThere(copiesOfToday() / name(n))) ++n;
  return keep({name(n), [&] { return SlotSaves(slot, id).filesToPack(); }});
}

void DayCopies::keepMap(const fs::path& folder, std::chrono::minutes after) {
  if (ScriptActs::now()) return;
  const fs::path map = resolved(folder), path = pathInCopies(map);
  if (path.empty()) return;
  keep({nameOfDrawn(path, after), [&] {
          std::vector<std::string> files;
          for (auto name : RPGMapMgr::FilesOfMap)
            if (liesHere(map / name)) files.push_back(map / name);
          return files;
        }});
}

void DayCopies::keepEdited(const fs::path& file, std::chrono::minutes after) {
  const fs::path original = resolved(file), path = pathInCopies(original);
  if (path.empty() || !liesHere(original)) return;
  const fs::path kept = copiesOfToday() / nameOfDrawn(path, after, original.extension());
  if (isThere(kept)) return;
  GameActs itself;
  try {
    makeFolders(kept.parent_path().string());
    keepFile(original.string(), kept.string());
  } catch (const std::exception& e) { PlayerFile::tellUnwritten(kept.string(), e); }
}

void DayCopies::keepDeleted(const fs::path& file) {
  if (!ScriptActs::now()) keepEdited(file, AtOnce);
}

// What lies in a friend's folder may be called alike, and lead anywhere among the player's files.
fs::path DayCopies::originOf(const fs::path& map) {
  constexpr std::string_view Maps = "/Settings/RPG/Maps";
  const fs::path places[] = {copiesIn(folderOfSaves()), copiesIn(GFileUtil::LocateFile("saves"))};  // with an account
  for (auto& copies : places) {
    if (!liesIn(map, copies)) continue;
    const fs::path inDay = map.lexically_relative(copies);
    const fs::path origin = inDay.lexically_relative(*inDay.begin());
    const std::string folder = "/" + origin.parent_path().string();
    if (folder.ends_with(Maps) && folder.find("/Settings/") + Maps.size() == folder.size())
      return GFileUtil::LocateFile(withoutNumber(origin.string()));
  }
  return {};
}

}  // namespace Tolvaran
