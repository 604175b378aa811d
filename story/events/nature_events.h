#pragma once
// Things that fall or come to the map, plants and the sky.
#include "story/events/event_base.h"

namespace Tolvaran {

class EventItemDrop : public EventBase {
  GAME_CLASS(EventItemDrop)
 public:
  bool Enter(EventData* event, EventSaveData* data) override;
};

class EventJGComing : public EventBase {
  GAME_CLASS(EventJGComing)
 public:
  bool Enter(EventData* event, EventSaveData* data) override;
};

class EventLingUpWave : public EventBase {
  GAME_CLASS(EventLingUpWave)
 public:
  bool Enter(EventData* event, EventSaveData* data) override;
};

class EventWeather : public EventBase {
  GAME_CLASS(EventWeather)
 public:
  bool Check(EventData* event) override;
  bool Enter(EventData* event, EventSaveData* data) override;
};

}  // namespace Tolvaran
