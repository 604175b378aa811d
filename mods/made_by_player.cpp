#include "mods/made_by_player.h"

#include <filesystem>

#include "core/files/file_io.h"
#include "core/files/file_util.h"
#include "core/files/there.h"
#include "mods/made_folders.h"

namespace Tolvaran {

namespace fs = std::filesystem;

// The folders of what he makes lie among his saves, and mods don't.
bool MadeByPlayer::holds(std::string_view path) { return path.starts_with(GFileUtil::GetSaveFolder() + "/"); }

static bool isOfEditors(const fs::path& folder) {
  const std::string place = folder.string() + "/";
  const auto isHere = [&](std::string_view kind) { return place.ends_with(kind); };
  return std::ranges::any_of(MadeFolders::All, isHere) || std::ranges::any_of(MadeFolders::OfItems, isHere);
}

// Editors call each file like what it holds: a definition's first Name, or the first cell of a table's row.
static std::string nameIn(const fs::path& file) {
  const std::string text = readFile(file.string()).value_or("");
  if (file.extension() == ".xml") {
    constexpr std::string_view Opening = " Name=\"";
    const size_t at = text.find(Opening);
    return at == text.npos
               ? ""
               : text.substr(at + Opening.size(), text.find('"', at + Opening.size()) - at - Opening.size());
  }
  const size_t end = text.find_last_not_of("\r\n"), line = text.rfind('\n', end) + 1;
  return end == text.npos ? "" : text.substr(line, text.find('\t', line) - line);
}

void MadeByPlayer::dropCopies(std::vector<std::string>& files) {
  std::erase_if(files, [](const fs::path file) {
    if (!isOfEditors(file.parent_path())) return true;
    try {
      const std::string name = nameIn(file);
      const fs::path original = file.parent_path() / (name + file.extension().string());
      return !name.empty() && original != file && isFile(original);
    } catch (const std::exception&) { return false; }  // whoever reads it tells
  });
}

}  // namespace Tolvaran
