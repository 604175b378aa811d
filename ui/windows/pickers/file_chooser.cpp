/*
 * Lets the player walk through folders in the common selection window. open() lists one folder; a
 * row that leads on calls open() again for its path, while any other hands its path to `chosen`
 * and ends the walk. The callbacks carry copies of the chooser and of the entries, so neither has
 * to live on until he answers.
 */
#include "ui/windows/pickers/file_chooser.h"

#include <filesystem>

#include "assets/tf_mgr.h"
#include "core/files/listing.h"
#include "core/text/name_order.h"
#include "core/text/unicode.h"
#include "ui/windows/pickers/wnd_select_common.h"

namespace Tolvaran {

namespace fs = std::filesystem;

namespace {

// One row of the list. leadsOn means that picking it opens `path`; the row for choosing the
// present folder has it false although its path is a folder.
struct Entry {
  Str caption;
  fs::path path;
  bool leadsOn;
  std::string place = {};  // among names, which takes a while to tell
};

std::vector<Entry> entriesOf(const fs::path& folder, const std::vector<std::string>& extensions) {
  std::vector<Entry> entries;
  std::error_code unreadable;
  for (auto& found : entriesIn(folder)) {
    const std::string name = found.path().filename(), extension = lowerCase(found.path().extension().string());
    bool isFolder = found.is_directory(unreadable);
    // Extensions are compared in small letters, so "A.PNG" passes for ".png". With no extensions
    // given, only folders remain.
    if (name.starts_with('.') || (!isFolder && std::ranges::count(extensions, extension) == 0)) continue;
    const std::string caption = isFolder ? name + "/" : name;
    entries.push_back({caption, found.path(), isFolder, placeAmongNames(caption)});
  }
  // false sorts before true, so folders come before files, each by name.
  std::ranges::sort(entries, {}, [](const Entry& entry) { return std::pair(!entry.leadsOn, entry.place); });
  // Inserted after sorting to stay on top; the row for the present folder, added next, goes above
  // this one. A root has no relative path and gets no way up.
  if (folder.has_relative_path()) entries.insert(entries.begin(), {TFMgr::Get("上一级"), folder.parent_path(), true});
  if (extensions.empty()) entries.insert(entries.begin(), {TFMgr::Get("选择此文件夹"), folder, false});
  return entries;
}

}  // namespace

void FileChooser::open(const std::string& folder) const {
  auto entries = entriesOf(fs::absolute(folder).lexically_normal(), extensions);
  List<Str> names, paths;
  for (const Entry& entry : entries) {
    names.Add(entry.caption);
    paths.Add(entry.path.string());
  }
  Action<List<int>> picked = [chooser = *this, entries](List<int> picks) {
    if (picks.empty()) return;
    const Entry& entry = entries[picks[0]];
    if (entry.leadsOn)
      chooser.open(entry.path);
    else
      chooser.chosen(entry.path.string());
  };
  Action<Wnd_SelectCommon::Entry*, int> showIcon = [entries](Wnd_SelectCommon::Entry* row, int index) {
    // Each picture is kept up to the size of a screen: a folder of photos would take all memory.
    constexpr int MostShown = 40;
    constexpr uintmax_t LargestShown = 1 << 20;
    const fs::path& path = entries[index].path;
    std::error_code gone;
    const bool isPicture = path.extension() == ".png" || path.extension() == ".jpg";
    // Size is asked only for pictures among the first 40 rows. If that fails, file_size() returns
    // the largest number there is, so a file that has vanished gets the plain icon.
    const bool isShown = isPicture && index < MostShown && fs::file_size(path, gone) <= LargestShown;
    row->m_icon->set_icon(isShown ? "file://" + path.string() : "res/sprs/ui/icon_dakai01");
  };
  Wnd_SelectCommon::get_Instance()->Select(
      names, picked, {.title = title, .tips = paths, .draw = showIcon, .modal = true, .ofFiles = true});
}

}  // namespace Tolvaran
