#pragma once
// What happens to the other sects, and between them. The sects come with the planned event: param1 and param2.
#include "story/events/event_base.h"

namespace Tolvaran {

// Of one sect. fParam1: its relation to us; fParam2: its power; sParam3: AddElder, DelElder, Close or Open;
// sParam4: places.
class EventPower : public EventBase {
  GAME_CLASS(EventPower)
 public:
  bool Enter(EventData* event, EventSaveData* data) override;
};

// Of two. fParam1: their relation; sParam4: places. With "PowerCheck" as sParam3 they fight for fParam2 of power, and
// sParam1 tells how the first wins, sParam2 how the second does.
class EventSocial : public EventBase {
  GAME_CLASS(EventSocial)
 public:
  bool Enter(EventData* event, EventSaveData* data) override;
};

}  // namespace Tolvaran
