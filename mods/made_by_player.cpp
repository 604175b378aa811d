/*
 * Sorts out the definitions in the folders of the player's editors, where a file should hold the
 * one that it is named after. For reading, dropOthers passes over files in other folders, and
 * withoutCopies cuts definitions that have a file of their own. Before an editor rewrites or
 * deletes a file, keepOthers moves whatever else it holds into a new file beside it. All this
 * cutting goes through one helper, which handles XML elements or table rows and counts what stays.
 */
#include "mods/made_by_player.h"

#include <sys/xattr.h>

#include <functional>
#include <pugixml.hpp>
#include <sstream>

#include "core/files/file_io.h"
#include "core/files/file_util.h"
#include "core/files/listing.h"
#include "core/files/made_folders.h"
#include "core/files/there.h"
#include "core/files/write_fence.h"
#include "core/text/convert.h"
#include "core/text/format.h"
#include "core/text/string_util.h"
#include "core/text/unicode.h"
#include "mods/mod_faults.h"
#include "mods/mod_files.h"
#include "save/day_copies.h"

namespace Tolvaran {

namespace fs = std::filesystem;

// The folders of what he makes lie among his saves, and mods don't.
bool MadeByPlayer::holds(std::string_view path) { return path.starts_with(GFileUtil::GetSaveFolder() + "/"); }

// Only the end of the path is compared, so a folder below one of the editors' folders, such as one
// for backups, doesn't count.
static bool isOfEditors(const fs::path& folder) {
  const std::string place = folder.string() + "/";
  return std::ranges::any_of(MadeFolders::All, [&](auto& made) {
    return std::ranges::any_of(
        made.kinds, [&](auto kind) { return place.ends_with(formatText("/{0}/Settings{1}", made.name, kind)); });
  });
}

void MadeByPlayer::dropOthers(std::vector<std::string>& files) {
  std::erase_if(files, [](const fs::path file) { return !isOfEditors(file.parent_path()); });
}

using Drops = std::function<bool(std::string_view name)>;

// Null if nothing goes. `left` counts the definitions that stay.
static std::optional<std::string> withoutElements(const std::string& text, const Drops& drops, int& left) {
  constexpr unsigned AsItStands = pugi::parse_full | pugi::parse_ws_pcdata;  // with his comments
  pugi::xml_document document;
  if (!document.load_buffer(text.data(), text.size(), AsItStands, pugi::encoding_utf8)) return {};  // its reader tells
  // Collected first and removed after the loop, since removing a node would upset the walk over
  // its siblings.
  std::vector<pugi::xml_node> dropped;
  for (auto list : document.document_element())
    for (auto definition : list)
      if (const auto name = definition.attribute("Name"))
        drops(name.value()) ? dropped.push_back(definition) : void(++left);
  if (dropped.empty()) return {};
  for (auto definition : dropped) definition.parent().remove_child(definition);
  std::ostringstream out;
  // Blanks and comments were parsed as nodes, so raw output gives back the layout of what stays
  // instead of indenting it anew.
  document.save(out, "", pugi::format_raw);
  return out.str();
}

static std::optional<std::string> withoutRows(const std::string& text, const Drops& drops, int& left) {
  constexpr int Titles = 2;  // and their explanations
  std::string kept;
  int line = 0;
  bool any = false;
  for (auto row : splitText(text, "\n")) {
    const std::string_view name = trimmed(row.substr(0, row.find('\t')));
    // The first two lines and rows without a name are kept but not counted: a table with nothing
    // else has left at 0.
    if (++line > Titles && !name.empty()) {
      const bool goes = drops(name);
      any |= goes;
      if (goes) continue;
      ++left;
    }
    kept += std::string(row) + "\n";
  }
  return any ? std::optional(kept) : std::nullopt;
}

static std::optional<std::string> without(const fs::path& file, const std::string& text, const Drops& drops,
                                          int& left) {
  return lowerCase(file.extension().string()) == ".xml" ? withoutElements(text, drops, left)
                                                        : withoutRows(text, drops, left);
}

// If Tea.xml lies beside Friends.xml, which holds Tea and Jam, reading Friends.xml yields only
// Jam. The files themselves stay as they are.
std::string MadeByPlayer::withoutCopies(const fs::path& file, const std::string& text) {
  const auto isCopy = [&](std::string_view name) {
    const fs::path original = file.parent_path() / (std::string(name) + lowerCase(file.extension().string()));
    std::error_code gone;
    // Where capitals don't matter, a definition "tea" in Tea.xml would find its own file as the
    // original and be cut; comparing the files themselves prevents that.
    return isFile(original) && !fs::equivalent(original, file, gone);  // some disks don't tell capitals apart
  };
  int left = 0;
  return without(file, text, isCopy, left).value_or(text);
}

void MadeByPlayer::tellOfLeftOut(const Str& flag, std::string_view folder, const Str& name) {
  // Settings/ThingDef becomes ThingDef. Without a slash, npos + 1 wraps round to 0 and nothing is
  // cut.
  folder.remove_prefix(folder.find('/') + 1);
  ModFaults::tellOf(flag, formatText("{0} is left out: the game or a mod has this name", name), std::string(folder),
                    name);
}

// No other file there brings back what this one holds. One that holds nothing else is kept under another name.
static void dropFromOthers(const fs::path& file) {
  for (auto& entry : entriesIn(file.parent_path())) {
    const fs::path& other = entry.path();
    const bool isAlike = lowerCase(other.extension().string()) == lowerCase(file.extension().string());
    if (other == file || !isAlike || !isFile(other)) continue;
    const auto text = ModFiles::read(other.string(), /*needed=*/false);
    if (!text) continue;
    int left = 0;
    const auto rest = without(
        other, *text, [&](auto name) { return name == file.stem().string(); }, left);
    if (!rest) continue;
    // With Tea to be removed, a file with Tea and Jam is written again with Jam alone; one with
    // only Tea has left at 0 and is renamed whole.
    if (left) {
      writeFile(other.string(), *rest);
      continue;
    }
    fs::rename(removable(other.string()), formerName(other.string()));  // a backup, or what is left of a friend's file
  }
}

// What else the file holds goes into one beside it.
static void keepOthers(const fs::path& file) {
  const auto text = isFile(file) ? ModFiles::read(file.string(), /*needed=*/false) : std::nullopt;
  if (!text) return;
  int left = 0;
  const auto others = without(
      file, *text, [&](auto name) { return name == file.stem().string(); }, left);
  if (!left) return;
  fs::path beside;
  // The empty path forces a first round, so numbers start at 2: Tea 2.xml, then Tea 3.xml, until a
  // name is free. No existing file is overwritten.
  for (int i = 2; beside.empty() || isThere(beside); ++i)
    beside = file.parent_path() / formatText("{0} {1}{2}", file.stem().string(), i, file.extension().string());
  // Null means that the file doesn't hold the definition it is named after; then its whole text is
  // kept.
  writeFile(beside.string(), others.value_or(*text));
}

// The order matters: the copy is made before anything changes, and the other files are searched
// even if this one is gone. If keepOthers throws, the deletion isn't reached, so the other
// definitions aren't lost.
std::string MadeByPlayer::remove(const fs::path& file) {
  try {
    DayCopies::keepDeleted(file);
    dropFromOthers(file);
    if (!isThere(file)) return {};
    keepOthers(file);
    return FileTools::DeleFile(file.string());
  } catch (const std::exception& e) { return e.what(); }
}

// Backup and sync programs go by a file's time, so that has to change with it.
static constexpr const char* MadeAt = "user.tolvaran.made";
// As the greatest value it sorts last, and it also tells the destructor below that there is no
// earlier time to note.
static constexpr int64_t Missing = std::numeric_limits<int64_t>::max();

// The noted time comes first; a file without one counts by its last change. Both are ticks of the
// same clock, so they can be compared. The array leaves room for the closing zero, and the longest
// int64_t takes 20 characters.
int64_t MadeByPlayer::madeAt(const fs::path& file) {
  char noted[24] = {};
  if (getxattr(file.c_str(), MadeAt, noted, sizeof noted - 1) > 0) return toValue<int64_t>(noted);
  std::error_code missing;
  auto written = fs::last_write_time(file, missing);
  return missing ? Missing : int64_t(written.time_since_epoch().count());
}

// The time has to be read before the editor writes, which changes it. It is read through file_,
// since file has been moved from by then; this relies on file_ being declared before madeAt_.
MadeByPlayer::WrittenAnew::WrittenAnew(fs::path file) : file_(std::move(file)), madeAt_(madeAt(file_)) {
  keepOthers(file_);
}

// Noted only after the writing, so that it is on the file that now lies there. A file that is new
// gets no note, and its own time of writing counts until it is next written anew.
MadeByPlayer::WrittenAnew::~WrittenAnew() {
  const std::string noted = std::to_string(madeAt_);
  if (madeAt_ != Missing) setxattr(file_.c_str(), MadeAt, noted.data(), noted.size(), 0);
}

}  // namespace Tolvaran
