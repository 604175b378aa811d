#pragma once
#include "map/areas/area_base.h"

namespace Tolvaran {

class RPG_Element_Area_Condition;

// Tells an adventure who walks in, leaves, and stays for some time.
class AreaTrap : public AreaBase {
  GAME_CLASS(AreaTrap)
 public:
  class StayEvent : public Object {
    GAME_CLASS(StayEvent)
   public:
    Str p;
    float StaySec = 0;
    Set<int> HasEvent = Set<int>::make();  // told already
  };

  Dict<int, double> enterNpc = Dict<int, double>::make();  // when each came in, the first one first
  Ref<RPG_Element_Area_Condition> EventCondition;
  List<Ref<StayEvent>> Stays;

  void SetAreaCondition(OrNull<RPG_Element_Area_Condition> condition);
  void AddEventP(const Str& eventname, const Str& eventp);
  void OnNpcEnterArea(Npc* npc, int key) override;
  void OnNpcLeaveArea(Npc* npc, int key) override;
  void Step(float dt) override;

 private:
  bool CheckEventCondition(Npc* npc) const;
  void report(const char* event, const Str& parameter, Npc* npc, float seconds);
};

}  // namespace Tolvaran
