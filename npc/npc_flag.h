#pragma once
#include "npc/npc.h"
#include "things/thing_flag.h"

namespace Tolvaran {

// What happens to an NPC when one of its special flags changes.
class NpcFlag : public ThingFlag<Npc> {
  GAME_CLASS(NpcFlag)
 public:
  NpcFlag();
};

// Hands changes of flags to whoever reacts to them for that kind of thing.
class SpecialFlagHandler : public Object {
  GAME_CLASS(SpecialFlagHandler)
 public:
  static void HandleFlag(Thing* thing, int flag, int value, int oldvalue);
  static void HandleFlag(Thing* thing, g_emNpcSpecailFlag flag, int value, int oldvalue) {
    HandleFlag(thing, int(flag), value, oldvalue);
  }
};

}  // namespace Tolvaran
