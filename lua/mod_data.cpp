/*
 * Derives a mod's keys and its fitness for the running game anew from the record's fields at each
 * call.
 */
#include "lua/mod_data.h"

#include "core/text/convert.h"
#include "core/text/name_hash.h"
#include "game/game_watch.h"

namespace Tolvaran {

uint64_t ModData::get_uID() const { return toValue<uint64_t>(ID); }
int ModData::get_Modhash() const { return nameHash(Name + ID + (Local ? "1" : "0")); }
// An enabled mod made for 0.94 can be active, yet isn't valid.
bool ModData::get_IsActive() const {
  return Enable && GameVersion >= OldestActive && GameVersion <= GameWatch::get_AppVersion();
}
bool ModData::get_IsValid() const { return GameVersion >= OldestValid && GameVersion <= GameWatch::get_AppVersion(); }

}  // namespace Tolvaran

#include "lua/mod_data.inc"
