#pragma once
// News, moods and rumours.
#include "story/events/event_base.h"

namespace Tolvaran {

class EventMsg : public EventBase {
  GAME_CLASS(EventMsg)
 public:
  bool Enter(EventData* event, EventSaveData* data) override;
};

class EventNpc : public EventBase {
  GAME_CLASS(EventNpc)
 public:
  bool Enter(EventData* event, EventSaveData* data) override;
};

class EventWeight : public EventBase {
  GAME_CLASS(EventWeight)
 public:
  bool Enter(EventData* event, EventSaveData* data) override;
};

class EventSecret : public EventBase {
  GAME_CLASS(EventSecret)
 public:
  bool Check(EventData* event) override { return !event->sParam1.empty(); }
  bool Enter(EventData* event, EventSaveData* data) override;
};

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
