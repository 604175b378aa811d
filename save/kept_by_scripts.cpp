#include "save/kept_by_scripts.h"

#include "mods/mods_mgr.h"
#include "save/player_settings.h"

namespace Tolvaran {

// While its mod is there, a value is of whoever has written it. Else, and before that, it is of the mod after which it
// is called. If that isn't there either, it is free: a mod may go on under another name. One that is off waits for what
// it has kept, but takes nothing from one that is on. The one that asks counts as such: the player may have switched it
// off while its scripts still run.
static Str keeperOf(const Str& name, const KeptByScripts::Keepers& keepers, const Str& asking) {
  const Str writer = keepers.get(name);
  const ModData* namesake = nullptr;
  const auto rank = [&](const ModData& mod) {
    return std::pair(mod.get_IsActive() || mod.Name == asking, mod.Name.size());
  };
  for (auto& [key, mod] : ModsMgr::Instance->AllMods) {
    if (mod->Name == writer) return writer;
    const bool isNamesake = (name + ".").sv().starts_with(("Mod." + mod->Name + ".").sv());
    if (isNamesake && (!namesake || rank(*mod) > rank(*namesake))) namesake = mod;  // "Bell 1.2", not "Bell 1"
  }
  return namesake ? namesake->Name : Str();
}

static std::string_view withoutVersion(std::string_view mod) {
  mod = mod.substr(0, mod.find_last_not_of("0123456789. ") + 1);
  return mod.ends_with(" v") ? mod.substr(0, mod.size() - 2) : mod;
}

// "Bells 2" goes on with what "Bells" has kept, or "Bells v1.2", once that one is off.
static bool goesOnWith(const Str& mod, const Str& keeper) {
  const std::string_view name = withoutVersion(keeper.sv());
  return !name.empty() && withoutVersion(mod.sv()) == name && !ModsMgr::Instance->FindMod(keeper, {}, true);
}

bool KeptByScripts::isLeft(const Str& name, const Keepers& keepers) {
  if (!keeperOf(name, keepers, {}).empty()) return false;
  const Str writer = keepers.get(name);
  for (auto& [key, mod] : ModsMgr::Instance->AllMods)
    if (goesOnWith(mod->Name, writer)) return false;
  return true;
}

bool KeptByScripts::mayChange(const Str& name, const Keepers& keepers) {
  if (!PlayerSettings::maySet(name)) return false;
  if (!ScriptActs::now() || !isOne(name)) return true;
  // The game's own scripts keep nothing here. Where only they wait for it, a mod lets them do what it may not.
  const Str mod = ModFaults::modAtWork(), keeper = keeperOf(name, keepers, mod);
  if (keeper.empty() || keeper == mod || goesOnWith(mod, keeper)) return true;
  // A library may keep the settings of those that have chosen it.
  if (const ModData* its = ModsMgr::Instance->FindMod(keeper, {}, true); its && its->needs(mod)) return true;
  KLog::Warn("{0} is kept by the mod {1}, and no other can change it", name, keeper);
  return false;
}

}  // namespace Tolvaran
