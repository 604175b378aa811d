#pragma once
// News, moods and rumours.
#include "story/events/event_base.h"

namespace Tolvaran {

// Only a message.
class EventMsg : public EventBase {
  GAME_CLASS(EventMsg)
 public:
  bool Enter(EventData* event, EventSaveData* data) override;
};

// All people of the sect get the mood sParam1, or with fParam1 = 1 the effect sParam1; with fParam2 = 1 everybody
// on the map.
class EventNpc : public EventBase {
  GAME_CLASS(EventNpc)
 public:
  bool Enter(EventData* event, EventSaveData* data) override;
};

// The events whose numbers stand in sParam1 get fParam1 more weight for fParam2 seconds.
class EventWeight : public EventBase {
  GAME_CLASS(EventWeight)
 public:
  bool Enter(EventData* event, EventSaveData* data) override;
};

// One of the rumours whose numbers stand in sParam1 waits at its place.
class EventSecret : public EventBase {
  GAME_CLASS(EventSecret)
 public:
  bool Check(EventData* event) override { return !event->sParam1.empty(); }
  bool Enter(EventData* event, EventSaveData* data) override;
};

// Word comes of an animal of the race sParam1 that has begun to think. sParam2 tells it; sParam3 is the place.
class EventA2HAnimal : public EventBase {
  GAME_CLASS(EventA2HAnimal)
 public:
  bool Check(EventData* event) override { return !event->sParam1.empty(); }
  bool Enter(EventData* event, EventSaveData* data) override;
};

class EventTrackNpc : public EventBase {
  GAME_CLASS(EventTrackNpc)
 public:
  bool Enter(EventData* event, EventSaveData* data) override;
};

class EventTest : public EventBase {
  GAME_CLASS(EventTest)
 public:
  bool Enter(EventData* event, EventSaveData* data) override;
};

}  // namespace Tolvaran
