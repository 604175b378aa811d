#pragma once

namespace Tolvaran {

class Npc;
class Thing;

// First meetings, mourning, farewells: how people take what happens to others.
class NpcEvent : public Object {
  GAME_CLASS(NpcEvent)
 public:
  NpcEvent();
  GAMES_OWN void Destroy();
  void DNDeath(int seed, int school);  // a great elder of another sect died

 private:
  void listen(bool on);
  void onPutDown(Thing* t, const List<Value>& objs);
  void onFirstMeeting(Thing* t, const List<Value>& objs);
  void onDayChange(Thing* t, const List<Value>& objs);
  void onDeath(Thing* t, const List<Value>& objs);
  void onExpelled(Thing* t, const List<Value>& objs);
  void onDefection(Thing* t, const List<Value>& objs);
  void strangerDied(Npc* dead, bool wasGuest);
  void mourn(Npc* dead, Npc* killer);
};

}  // namespace Tolvaran
