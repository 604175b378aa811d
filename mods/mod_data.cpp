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
#include "mods/mods_mgr.h"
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

static bool isNumber(std::string_view text) {
  return !text.empty() && std::ranges::all_of(text, [](char c) { return c >= '0' && c <= '9'; });
}

static bool isVersion(std::string_view text) {
  const size_t dot = text.find('.');
  return isNumber(text.substr(0, dot)) && (dot == text.npos || isNumber(text.substr(dot + 1)));
}

// Names and authors may hold commas, so it is read from the right. The head of a save adds a field, and by hand the
// last ones are often left out.
ModEntry ModEntry::parse(const Str& text) {
  auto fields = splitText(text, ",");
  const size_t count = fields.size();
  const bool hasLast = count > 5 && isNumber(fields[count - 2]) && fields[count - 1].size() <= 1;
  const size_t id = hasLast ? count - 2 : count - 1;
  const auto joined = [&](size_t from, size_t end) {
    return Str(std::string_view(fields[from].data(), fields[end - 1].data() + fields[end - 1].size()));
  };
  for (size_t version = isNumber(fields[id]) ? id : 0; version-- > 1;) {
    if (version + 2 >= id || !isVersion(fields[version])) continue;
    // Most are shown by their names, which parts the author's commas from theirs.
    const Str name = joined(0, version);
    const size_t asNamed = id - version;
    const size_t shown = asNamed > version + 1 && joined(asNamed, id) == name ? asNamed : version + 2;
    return {name, Str(fields[version]), joined(version + 1, shown), joined(shown, id), toValue<uint64_t>(fields[id])};
  }
  size_t version = 1;
  while (version < count && !fields[version].empty() && !isVersion(fields[version])) ++version;
  const Str name = joined(0, version);
  fields.erase(fields.begin() + 1, fields.begin() + ptrdiff_t(version));
  fields.resize(5);
  return {name, Str(fields[1]), Str(fields[2]), fields[3].empty() ? name : Str(fields[3]),
          toValue<uint64_t>(fields[4])};
}

Str ModEntry::tip() const { return formatText("{0}\nVersion:{1}\nBy:{2}", shown, version, author); }

// Definitions and their translations can hold some, too, and the maps of fights in "Assets". Blueprints and pictures
// can't.
bool ModData::hasScripts() const {
  if (MadeByPlayer::holds(Path.sv())) return false;  // none of them would run
  constexpr const char* MayHoldSome[] = {"Settings", "Language", "Assets"};
  if (!hasScripts_)
    hasScripts_ = isFolder(GFileUtil::Join(Path, "Scripts")) || std::ranges::any_of(MayHoldSome, [&](auto folder) {
                    return holdsScripts(GFileUtil::Join(Path, folder));
                  });
  return *hasScripts_;
}

bool ModData::needs(const Str& mod) const {
  return std::ranges::any_of(ParentModInfo, [&](auto& needed) {
    const ModEntry entry = ModEntry::parse(needed);
    if (entry.name == mod || entry.id == 0) return entry.name == mod;
    const ModData* there = ModsMgr::Instance->FindMod(entry.name, std::to_string(entry.id), true);
    return there && there->Name == mod;
  });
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
