#pragma once
#include "story/events/event_base.h"

namespace Tolvaran {

class Npc;

// A great beast comes for the sect. sParam1 is its race; with fParam1 above 0 it comes back after it has been slain.
class EventBoss : public EventBase {
  GAME_CLASS(EventBoss)
 public:
  bool Check(EventData* event) override;
  bool Enter(EventData* event, EventSaveData* data) override;
};

// What the death of one of the three brings the sect; nothing for other races.
void countGreatBeast(const Str& race, int key);

// Of whom a chronicle tells, as long as it is here.
Npc* greatBeastOf(int chronicle);

}  // namespace Tolvaran
