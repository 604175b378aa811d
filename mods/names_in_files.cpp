#include "mods/names_in_files.h"

#include "core/files/file_io.h"
#include "core/files/listing.h"
#include "core/files/script_reach.h"
#include "core/log/log.h"
#include "core/object/class.h"
#include "core/script/allowance.h"
#include "core/text/string_util.h"
#include "mods/mod_files.h"

namespace Tolvaran {

NamesInFiles::NamesInFiles() {
  const GameActs itself;
  for (auto folder : {"Settings", "Scripts"})
    for (auto& place : ModsMgr::Instance->GetPath(folder, true)) {
      names_.emplace(place.mod.sv());
      if (ModFiles::isOfGame(place)) {
        addFolder(place.path);
        continue;
      }
      const std::string owner = "names in " + place.path;
      Allowance::renew(owner);
      try {
        Allowance::use(owner, [&] { addFolder(place.path); });
      } catch (const std::exception& e) { KLog::Warn("{0}", e.what()); }
    }
  for (auto type : allClasses()) {
    names_.emplace(type->name);
    names_.emplace(type->shortName());
    for (auto& member : type->saved) names_.emplace(member.name);
  }
  for (auto info : allEnums())
    for (int i = 0; i < info->count; ++i) names_.emplace(info->values[i].first);
}

void NamesInFiles::addFolder(const std::string& folder) {
  constexpr const char* Drawn = "/RPG/Maps/";  // with whatever came into them
  for (auto& file : filesBelow(folder, {".xml", ".txt", ".json", ".lua"}))
    if (file.find(Drawn) == file.npos) add(readFile(file).value_or(""));
}

void NamesInFiles::add(std::string_view text) {
  constexpr std::string_view Between = "<>\"'|,;:=()[]{} \t\r\n";
  for (size_t at = 0, end; at < text.size(); at = end + 1) {
    end = std::min(text.find_first_of(Between, at), text.size());
    if (end > at) names_.emplace(text.substr(at, end - at));
  }
}

// What is made up in play is called by numbers, and by a letter or a known name: "TDamageSkill-7", "g33-Qi-1".
bool NamesInFiles::contain(std::string_view name) const {
  return std::ranges::all_of(splitText(name, "|"), [&](std::string_view part) {
    if (names_.contains(std::string(part))) return true;
    if (part.size() > 1 && part[0] == 'g' && std::isdigit(uint8_t(part[1]))) part.remove_prefix(1);
    part = trimmed(part, "0123456789-_.");
    return part.size() < 2 || names_.contains(std::string(part));
  });
}

}  // namespace Tolvaran
