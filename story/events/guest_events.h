#pragma once
// Events in which people come in peace.
#include "story/events/event_base.h"

namespace Tolvaran {

// fParam1 people of the race sParam1 want to join; without a race, humans.
class EventJoin : public EventBase {
  GAME_CLASS(EventJoin)
 public:
  bool Enter(EventData* event, EventSaveData* data) override;
};

// fParam1 guests of the race sParam3 come by and stay a while. fParam2 is what they wait for: 1 (or nothing) help, 2 to
// join, 3 shelter. With "RandomDamage" as sParam2 they are wounded.
class EventWalker : public EventBase {
  GAME_CLASS(EventWalker)
 public:
  bool Enter(EventData* event, EventSaveData* data) override;
};

// One guest of the race sParam2 comes by; without a race, a human. fParam1 is what he waits for.
class EventVisitor : public EventBase {
  GAME_CLASS(EventVisitor)
 public:
  bool Enter(EventData* event, OrNull<EventSaveData> data) override;
};

class EventVisitorSeed : public EventBase {
  GAME_CLASS(EventVisitorSeed)
 public:
  bool Enter(EventData* event, EventSaveData* data) override;
};

// An animal of the race sParam1 comes to stay.
class EventAnimalJoin : public EventBase {
  GAME_CLASS(EventAnimalJoin)
 public:
  bool Enter(EventData* event, EventSaveData* data) override;
};

// A spirit of spring crosses the map.
class EventSpringXiaoYao : public EventBase {
  GAME_CLASS(EventSpringXiaoYao)
 public:
  bool Enter(EventData* event, EventSaveData* data) override;
};

}  // namespace Tolvaran
