#pragma once
// Events in which people come in peace.
#include "story/events/event_base.h"

namespace Tolvaran {

class EventJoin : public EventBase {
  GAME_CLASS(EventJoin)
 public:
  bool Enter(EventData* event, EventSaveData* data) override;
};

class EventWalker : public EventBase {
  GAME_CLASS(EventWalker)
 public:
  bool Enter(EventData* event, EventSaveData* data) override;
};

class EventVisitor : public EventBase {
  GAME_CLASS(EventVisitor)
 public:
  bool Enter(EventData* event, EventSaveData* data) override;
};

class EventVisitorSeed : public EventBase {
  GAME_CLASS(EventVisitorSeed)
 public:
  bool Enter(EventData* event, EventSaveData* data) override;
};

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
