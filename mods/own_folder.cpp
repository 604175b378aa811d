/*
 * Makes records for the folders of what players make, and enters them in the lists of ModsMgr. A
 * new folder gets its Info.json from describe, while known builds a fresh record from one that was
 * read, taking over little more than its words. Then enter reads the folder again through
 * GetModDataFromPath and replaces what was listed for the same path, so the record has to be on
 * disk before.
 */
#include "mods/own_folder.h"

#include "assets/tf_mgr.h"
#include "core/files/file_util.h"
#include "core/files/made_folders.h"
#include "core/json/json.h"
#include "core/text/unicode.h"
#include "game/game_watch.h"
#include "mods/mods_mgr.h"

namespace Tolvaran {

Ref<ModData> OwnFolder::describe(uint64_t id, const Str& folder, const List<Str>& tags, const Str& name,
                                 const Str& desc) {
  // A translation may be empty or of any length. The folder can't be used without a name, or with a text of megabytes.
  constexpr size_t LongestName = 200, LongestText = 100'000;
  // Without a name the last part of the path serves: "Mods/Bells" gives "Bells". A path that ends
  // in a slash would give nothing.
  const Str known = name.empty() ? Str(std::filesystem::path(folder.str()).filename().string()) : name;
  auto mod = make<ModData>();
  mod->Name = mod->DisplayName = firstChars(known, LongestName);
  mod->GameVersion = GameWatch::get_AppVersion();
  mod->Version = 1;
  mod->Author = "Dwy";
  mod->ID = std::to_string(id);
  mod->Tags = tags.copy();
  mod->Desc = firstChars(desc, LongestText);
  mod->IncreasedDesc = "";
  mod->IsInsideCreat = true;
  // Write answers with an error text, empty on success.
  if (std::string error = FileTools::Write(toJson(mod), folder.str(), "Info.json"); !error.empty())
    throw std::runtime_error(error);
  return mod;
}

Ref<ModData> OwnFolder::known(const ModData& record, const Str& folder) {
  auto mod = make<ModData>();
  // Identity comes from the folder, not from the record: its name, and the id that MadeFolders has
  // for that name.
  const std::string name = std::filesystem::path(folder.str()).filename().string();
  for (auto& made : MadeFolders::All)
    if (made.name == name) mod->ID = std::to_string(made.id);
  mod->Name = name;  // in every language
  mod->DisplayName = record.DisplayName.empty() ? record.Name : record.DisplayName;
  mod->Author = record.Author;
  mod->Desc = record.Desc;
  mod->Tags = record.Tags;
  if (!mod->ofOtherWorld()) mod->Tags.Insert(0, ModData::OtherWorld);
  mod->GameVersion = GameWatch::get_AppVersion();
  mod->Version = 1;
  mod->IsInsideCreat = true;
  return mod;
}

// A folder without a readable record changes nothing in the lists.
void OwnFolder::enter(const Str& folder, bool alwaysOn) {
  Ref<ModData> mod = ModsMgr::GetModDataFromPath(folder);
  if (!mod) return;
  mod->Enable = true;
  mod->alwaysOn = alwaysOn;
  auto& mods = *ModsMgr::Instance;
  // The loops go over copies, as entries are removed from the lists meanwhile.
  for (auto& [key, earlier] : mods.AllMods.copy())
    if (earlier->Path == folder) {
      if (!alwaysOn) mod->Enable = earlier->Enable;
      mods.AllMods.Remove(key);
      for (auto& [name, listed] : mods.Mods.copy())
        if (listed->Path == folder) mods.Mods.Remove(name);
    }
  mods.AllMods[mod->get_Modhash()] = mod;
  // Only the key changes, not the mod's own name: if "Bells" is taken it is listed as "Bells'",
  // then as "Bells''". A mod that is off stands in AllMods alone.
  Str name = mod->Name;
  while (mods.Mods.ContainsKey(name)) name += "'";  // a friend's
  if (mod->Enable) mods.Mods[name] = mod;
  if (!alwaysOn) mods.SaveWorkShopInfos();  // a folder from elsewhere has no such record
}

Str OwnFolder::whyNoFileName(const Str& name) {
  std::string_view text = name.sv();
  // The length is given because the zero character would otherwise end the list of forbidden ones.
  // A leading dot is refused, which also rules out "." and "..".
  bool plain = !text.empty() && text[0] != '.' && text.find_first_of(std::string_view("/\\:\0", 4)) == text.npos;
  return plain ? Str("") : TFMgr::Get("“{0}”不能用作文件名", {name});
}

}  // namespace Tolvaran
