#pragma once
// Things that fall or come to the map, plants and the sky.
#include "story/events/event_base.h"

namespace Tolvaran {

// Between fParam1 and fParam2 pieces of one of the items in sParam2 lie about the map.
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

// Some trees and herbs begin to glow, and bear more.
class EventLingUpWave : public EventBase {
  GAME_CLASS(EventLingUpWave)
 public:
  bool Enter(EventData* event, EventSaveData* data) override;
};

// The weather sParam1 begins, if the season allows it; with fParam1 above 0 in any case.
class EventWeather : public EventBase {
  GAME_CLASS(EventWeather)
 public:
  bool Check(EventData* event) override;
  bool Enter(EventData* event, EventSaveData* data) override;
};

}  // namespace Tolvaran
