#pragma once
// What the loaders of people's definitions share.
#include "core/json/lost_names.h"
#include "core/script/given_names.h"
#include "defs/defs_loader.h"
#include "game/game_watch.h"

namespace Tolvaran {

// Definitions outlive a game.
template <class Table>
bool needsLoading(const Table& table) {
  return !table || GameWatch::Instance()->ReloadSettings;
}

// Definitions whose parent is unknown inherit from the stand-in.
template <class Def>
void mendParents(const Dict<Str, Ref<Def>>& defs, const char* lost) {
  for (auto& [name, def] : defs) {
    if (!def->Parent.empty() && !defs.ContainsKey(def->Parent)) def->Parent = name == lost ? Str() : Str(lost);
  }
}

template <class Def>
Def* defOr(const char* lost, const Str& name, const Dict<Str, Ref<Def>>& defs) {
  if (Def* def = DefsLoader::GetDef(name, defs)) return def;
  GivenNames::deny(name, defs);
  LostNames::note(Def::classInfo()->shortName(), name);
  return DefsLoader::GetDef(Str(lost), defs);
}

// Reads a folder in which a name may be defined again only by some: replaces(old, new).
template <class Defs, class Def, class Replaces, class Use>
void loadGuarded(std::string_view folder, Dict<Str, Ref<Def>>& defs, Replaces replaces, Use use) {
  defs = Dict<Str, Ref<Def>>::make();
  std::vector<Ref<Def>> read;
  ModsMgr::Instance->LoadXmlDefs<Defs>(folder, [&](Defs* file, const Str& flag) {
    for (auto& def : file->Defs) {
      def->FromMod = flag;
      Def* old = defs.get(def->Name);
      DefsLoader::takeAfter(def.get(), old, folder);
      if (!old || replaces(old, def.get())) {
        defs[def->Name] = def;
        read.push_back(def);
      }
      use(def.get(), old);
    }
  });
  DefsLoader::endRings(defs, read, folder);
  ModsMgr::Instance->DoXmlDefsLanguage(folder, defs);
}

}  // namespace Tolvaran
