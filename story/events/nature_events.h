#pragma once
// Things that fall or come to the map, plants and the sky.
#include "story/events/event_base.h"

namespace Tolvaran {

// Between fParam1 and fParam2 pieces of one of the items in sParam2 lie about the map. Where sParam2 is empty, any
// items of the kind sParam1 (g_emItemLable) do: Food, or Food|2|5 for two to four.
class EventItemDrop : public EventBase {
  GAME_CLASS(EventItemDrop)
 public:
  bool Enter(EventData* event, EventSaveData* data) override;
};

// One of the things in sParam2 comes to the map by itself; sParam1 is their type: Item, Building or Plant.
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
