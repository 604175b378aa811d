/*
 * Turns a name into a marked word and back: an animal still under its usual name is kept by race
 * and looked up when told, any other name stays literal.
 */
#include "things/name_words.h"

#include "assets/tf_mgr.h"
#include "npc/npc.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/race_def.h"

namespace Tolvaran {

Str nameWordOf(Npc& npc) {
  const Str name = npc.GetName();
  return npc.get_RaceType() == g_emNpcRaceType::Animal && name == npc.usualName() ? "@" + npc.RaceDefName : "=" + name;
}

Str toldName(const Str& word) {
  if (word.sv().starts_with('=')) return word.str().substr(1);
  if (word.sv().starts_with('@')) return NpcMgr::Instance->GetRaceDef(word.str().substr(1))->DisplayName;
  return TFMgr::Get(word);
}

}  // namespace Tolvaran
