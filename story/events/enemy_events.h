#pragma once
// What comes to harm the sect. Each event reads its row's parameters; bars part lists.
#include "story/events/event_base.h"

namespace Tolvaran {

// Raiders of the race sParam2 come from one side, by fParam1 stronger than those of these days and as rich as
// sParam1 says (g_emNpcRichLable).
class EventAttack : public EventBase {
  GAME_CLASS(EventAttack)
 public:
  bool Enter(EventData* event, EventSaveData* data) override;
  static void SetEnemyNeedKill(const List<Ref<Npc>>& enemies, const Str& target);

 protected:
  bool attack(EventData* event, EventSaveData* data, bool sparing, Out<List<Ref<Npc>>> enemies);
};

// Attackers who stop at nothing, however young the sect is.
class EventSpecialAttack : public EventAttack {
  GAME_CLASS(EventSpecialAttack)
 public:
  bool Enter(EventData* event, EventSaveData* data) override;
};

// Between fParam1 and fParam2 animals attack, of one of the races in sParam1.
class EventAnimalAttack : public EventBase {
  GAME_CLASS(EventAnimalAttack)
 public:
  bool Enter(EventData* event, EventSaveData* data) override;
};

// A monster of the race sParam1 attacks with fParam3 followers.
class EventYaoShouAttack : public EventBase {
  GAME_CLASS(EventYaoShouAttack)
 public:
  bool Enter(EventData* event, EventSaveData* data) override;
};

// fParam1 masters attack.
class EventDNAttack : public EventBase {
  GAME_CLASS(EventDNAttack)
 public:
  bool Enter(EventData* event, EventSaveData* data) override;
};

// A great beast of the race sParam1 strays to the map.
class EventMonster : public EventBase {
  GAME_CLASS(EventMonster)
 public:
  bool Enter(EventData* event, EventSaveData* data) override;
};

}  // namespace Tolvaran
