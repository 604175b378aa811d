#include "mods/names_in_files.h"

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
      names_.insert(texts_.emplace_back(place.mod.sv()));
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
    names_.insert({type->name, type->shortName()});
    for (auto& member : type->saved) names_.insert(member.name);
  }
  for (auto info : allEnums())
    for (int i = 0; i < info->count; ++i) names_.insert(info->values[i].first);
}

void NamesInFiles::addFolder(const std::string& folder) {
  constexpr const char* Drawn = "/RPG/Maps/";  // with whatever came into them
  for (auto& file : filesBelow(folder, {".xml", ".txt", ".json", ".lua"}))
    if (file.find(Drawn) == file.npos) add(ModFiles::read(file, false).value_or(""));
}

// A mod's name can have spaces; others stand in lists and in scripts.
void NamesInFiles::add(std::string text) {
  for (std::string_view value : splitText(texts_.emplace_back(std::move(text)), "<>\"\t\r\n")) {
    names_.insert(value);
    for (std::string_view name : splitText(value, "'|,;:=()[]{} ")) names_.insert(name);
  }
}

// What is made up in play is called by numbers, and by a letter or a known name: "TDamageSkill-7", "g33-Qi-1".
bool NamesInFiles::contain(std::string_view name) const {
  return std::ranges::all_of(splitText(name, "|"), [&](std::string_view part) {
    if (names_.contains(part)) return true;
    if (part.size() > 1 && part[0] == 'g' && std::isdigit(uint8_t(part[1]))) part.remove_prefix(1);
    part = trimmed(part, "0123456789-_.");
    return part.size() < 2 || names_.contains(part);
  });
}

}  // namespace Tolvaran
