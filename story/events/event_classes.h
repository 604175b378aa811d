#pragma once
// What events do. Each reads its row's parameters; bars part lists.
#include "story/events/event_base.h"

namespace Tolvaran {

// Raiders come from one side.
class EventAttack : public EventBase {
  GAME_CLASS(EventAttack)
 public:
  bool Enter(EventData* event, EventSaveData* data) override;
  static void SetEnemyNeedKill(const List<Ref<Npc>>& enemies, const Str& target);

 protected:
  bool attack(EventData* event, EventSaveData* data, bool sparing, Out<List<Ref<Npc>>> enemies);
};
// They stop at nothing, however young the sect is.
class EventSpecialAttack : public EventAttack {
  GAME_CLASS(EventSpecialAttack)
 public:
  bool Enter(EventData* event, EventSaveData* data) override;
};
class EventAnimalAttack : public EventBase {
  GAME_CLASS(EventAnimalAttack)
 public:
  bool Enter(EventData* event, EventSaveData* data) override;
};
class EventYaoShouAttack : public EventBase {
  GAME_CLASS(EventYaoShouAttack)
 public:
  bool Enter(EventData* event, EventSaveData* data) override;
};
class EventDNAttack : public EventBase {
  GAME_CLASS(EventDNAttack)
 public:
  bool Enter(EventData* event, EventSaveData* data) override;
};
class EventMonster : public EventBase {
  GAME_CLASS(EventMonster)
 public:
  bool Enter(EventData* event, EventSaveData* data) override;
};

// --- Those who come in peace ---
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

// --- Things and the sky ---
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

// --- News and moods ---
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
