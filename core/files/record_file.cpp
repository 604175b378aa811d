/*
 * Remembers for each record what this program last read or wrote, and keeps it from replacing one
 * whose content it never got. read marks a path as unread and clears the mark when bytes arrive;
 * write, remove and putAside go by that mark. A path that was never read has no mark and is
 * written at once, so read has to come first.
 */
#include "core/files/record_file.h"

#include <filesystem>
#include <map>
#include <set>
#include <system_error>
#include <thread>

#include "core/files/file_io.h"
#include "core/files/script_reach.h"
#include "core/files/unread_files.h"

namespace Tolvaran {

// Only the main thread reads and writes records.
static std::set<std::string>& unread() {
  static std::set<std::string> paths;
  return paths;
}

// Nothing is taken out of here, so such a record stays closed to write until the program ends.
static std::set<std::string>& locked() {
  static std::set<std::string> paths;
  return paths;
}

static std::map<std::string, std::string>& known() {
  static std::map<std::string, std::string> bytes;
  return bytes;
}

std::optional<std::string> RecordFile::read(const std::string& path) {
  if (ScriptActs::now()) return readFile(path);  // what is closed to a script may be whole
  constexpr auto Moment = std::chrono::milliseconds(100);
  // Marked before the attempt, so that the mark stays when readFile throws.
  unread().insert(path);
  std::optional<std::string> bytes;
  try {
    bytes = readFile(path);
  } catch (const std::system_error&) {
    std::this_thread::sleep_for(Moment);
    try {
      bytes = readFile(path);
    } catch (const std::system_error& e) {
      UnreadFiles::note(e.what());
      throw;
    }
  }
  // One that is missing may lie on a disk that comes later.
  if (bytes) {
    unread().erase(path);
    known()[path] = *bytes;
  }
  return bytes;
}

std::optional<RecordFile::Change> RecordFile::changeByOthers(const std::string& path) {
  const auto before = known().find(path);
  if (before == known().end()) return std::nullopt;
  auto now = readFile(path);
  if (!now || *now == before->second) return std::nullopt;
  return Change{before->second, std::move(*now)};
}

static bool canBeRead(const std::string& path) {
  try {
    // A missing file counts as one that can't be read, so write may go on and create it.
    return readFile(path).has_value();
  } catch (const std::system_error&) { return false; }
}

void RecordFile::write(const std::string& path, std::string_view bytes) {
  if (locked().contains(path)) throw std::runtime_error(path + " couldn't be read without its key, and stays as it is");
  if (unread().contains(path)) {
    if (canBeRead(path)) throw std::runtime_error(path + " couldn't be read before, and stays as it is");
    // The qualified name is needed: inside this struct, plain putAside would be the member below.
    Tolvaran::putAside(path);  // it is lost, or no file at all
    unread().erase(path);
  }
  writeFile(path, bytes);
  // Only after writeFile has returned: if it throws, the bytes known before still stand for
  // comparison.
  known()[path] = bytes;
}

void RecordFile::remove(const std::string& path) {
  if (!unread().contains(path) && !changeByOthers(path)) std::filesystem::remove(path);
}

void RecordFile::putAside(const std::string& path) {
  // Without the keys, a file that can be read is locked where it lies. Otherwise it is put aside
  // as damaged, unless it was never read, as then nothing is known against it.
  if (lacksKeys && canBeRead(path))
    locked().insert(path);
  else if (!unread().contains(path))
    UnreadFiles::noteDamaged(Tolvaran::putAside(path));
}

}  // namespace Tolvaran
