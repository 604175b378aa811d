#pragma once
// What loaders of definitions share.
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

}  // namespace Tolvaran
