#pragma once
#include "mods/mod_data.h"

namespace Tolvaran {

// The folders in which the game keeps what players make. Each is a mod, so that its files are read like all others.
struct OwnFolder {
  // Writes the record that makes a folder a mod; throws std::runtime_error if that fails.
  static Ref<ModData> describe(uint64_t id, const Str& folder, const List<Str>& tags, const Str& name, const Str& desc);
  // What the game makes of such a record. Friends hand these folders round, and nobody switches them on: so they are no
  // more than what the editors make, and pass for no mod. Only words are taken from the record.
  static Ref<ModData> known(const ModData& record, const Str& folder);
  // From now on its record stands for the folder. A switch that the player has set stays as it is.
  static void enter(const Str& folder, bool alwaysOn);
  // Names of definitions come from anybody's mods, and become names of files. Empty: this one can.
  static Str whyNoFileName(const Str& name);
};

}  // namespace Tolvaran
