#include "mods/mod_data.h"

#include <filesystem>

#include "core/files/file_util.h"
#include "core/files/there.h"
#include "core/json/json.h"
#include "core/text/convert.h"
#include "core/text/format.h"
#include "core/text/name_hash.h"
#include "core/text/string_util.h"
#include "game/define/game_define.h"
#include "game/game_watch.h"
#include "mods/made_by_player.h"
#include "mods/script_texts.h"

namespace Tolvaran {

uint64_t ModData::get_uID() const { return toValue<uint64_t>(ID); }
// What players make with the editors is called alike everywhere. What friends have made stands beside one's own, and
// beside each other.
int ModData::get_Modhash() const {
  const std::string whose = MadeByPlayer::holds(Path.sv()) ? "own"
                            : ofOtherWorld()               ? std::filesystem::path(Path.str()).filename().string()
                                                           : "";
  return nameHash(Name + ID + (Local ? "1" : "0") + whose);
}
bool ModData::get_IsActive() const {
  return Enable && GameVersion >= OldestActive && GameVersion <= GameWatch::get_AppVersion();
}
bool ModData::get_IsValid() const {
  return GameVersion >= GameDefine::Mod_Valid && GameVersion <= GameWatch::get_AppVersion();
}

ModEntry ModEntry::parse(const Str& text) {
  auto fields = splitText(text, ",");
  fields.resize(5);
  Str name(fields[0]);
  return {name, Str(fields[1]), Str(fields[2]), fields[3].empty() ? name : Str(fields[3]),
          toValue<uint64_t>(fields[4])};
}

Str ModEntry::tip() const { return formatText("{0}\nVersion:{1}\nBy:{2}", shown, version, author); }

// Definitions and their translations can hold some, too, and the maps of fights in "Assets". Blueprints and pictures
// can't.
bool ModData::hasScripts() const {
  constexpr const char* MayHoldSome[] = {"Settings", "Language", "Assets"};
  if (!hasScripts_)
    hasScripts_ = isFolder(GFileUtil::Join(Path, "Scripts")) || std::ranges::any_of(MayHoldSome, [&](auto folder) {
                    return holdsScripts(GFileUtil::Join(Path, folder));
                  });
  return *hasScripts_;
}

bool ModData::needs(const Str& mod) const {
  return std::ranges::any_of(ParentModInfo, [&](auto& needed) { return ModEntry::parse(needed).name == mod; });
}

Str ModData::entry() const { return formatText("{0},{1},{2},{3},{4}", Name, Version, Author, DisplayName, get_uID()); }

Ref<ModData> ModData::GetClone(ModData* mod) {
  Ref<ModData> copy = fromJson<ModData>(toJson(mod), "a mod");
  copy->Enable = mod->Enable;
  copy->Path = mod->Path;
  copy->Local = mod->Local;
  copy->IsInstall = mod->IsInstall;
  return copy;
}

List<Str> ModData::pictureFiles() const {
  auto files = List<Str>::make();
  auto add = [&](const Str& name) {
    // The names come from a stranger's file: a path would lead out of the folder.
    if (name.sv().find_first_of("/\\") != std::string_view::npos) return;
    if (Str file = Path + "/" + name; isFile(file.str()) && !files.Contains(file)) files.Add(file);
  };
  constexpr int MostPictures = 12;
  add(MainPicture);
  for (int i = 0; i < std::min(Previews.Count(), MostPictures); ++i) add(Previews[i]);
  return files;
}

List<Str> ModData::pictureAddresses() const {
  List<Str> addresses;
  if (!Path.empty())
    for (auto& file : pictureFiles()) addresses.Add("file://" + file);
  else if (!PreviewUrl.empty())
    addresses.Add(PreviewUrl);
  if (!Local)
    for (auto& address : itempreviewlist) addresses.Add(address);
  return addresses;
}

}  // namespace Tolvaran

#include "mods/mod_data.inc"
