#pragma once
// Carries out one class of event. There is one object of each class for all events.
#include "story/events/game_event_mgr.h"

namespace Tolvaran {

class EventBase : public Object {
  GAME_CLASS(EventBase)
 public:
  virtual bool Check(EventData*) { return true; }           // whether it may happen now
  virtual bool Enter(EventData*, EventSaveData* data) = 0;  // false: it did not happen
};

}  // namespace Tolvaran
