#pragma once
// Files that the program reads once and later writes back whole, with what has changed: settings, what was reached.
#include <optional>
#include <string>
#include <string_view>

namespace Tolvaran {

// A disk or its connection can fail for a moment. The file is whole then, and what the program knows instead is
// nothing: so a record that couldn't be read is neither written over nor taken for damaged.
struct RecordFile {
  static std::optional<std::string> read(const std::string& path);  // nothing when there is no such file
  // Throws if the record couldn't be read, but can be now: the next start will know it.
  static void write(const std::string& path, std::string_view bytes);
  static void putAside(const std::string& path);  // what was read makes no sense
  static void remove(const std::string& path);    // if it is still what this program knows
  // What it was when this program last read or wrote it, and what somebody else has written since: another machine, if
  // the player keeps his folders in step.
  struct Change {
    std::string before, now;
  };
  static std::optional<Change> changeByOthers(const std::string& path);
  // The file with the keys can't be read: so what makes no sense now may be whole, and stays as well.
  static inline bool lacksKeys = false;
};

}  // namespace Tolvaran
