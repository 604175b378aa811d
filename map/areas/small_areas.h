#pragma once
// Areas that do one small thing each.
#include "map/areas/area_base.h"

namespace Tolvaran {

class DamageInfo;
class RPG_Element_Area_Condition;
class Tang;

class AreaAura : public AreaBase {
  GAME_CLASS(AreaAura)
};

// Marks the things in it as being at home.
class AreaLife : public AreaBase {
  GAME_CLASS(AreaLife)
 public:
  void OnThingEnter(int key, Thing* thing) override;
  void OnThingLeave(int key, Thing* thing) override;
};

// Ground that the player gives a name.
class AreaFlag : public AreaBase {
  GAME_CLASS(AreaFlag)
 public:
  void OnInit(AreaTypeDef* type) override;
};

// The cells from which people work at a building.
class AreaBuildingWorkSpace : public AreaBase {
  GAME_CLASS(AreaBuildingWorkSpace)
 public:
  Ref<BuildingThing> Building;

  void OnThingEnter(int key, Thing* thing) override;
  void OnThingLeave(int key, Thing* thing) override;
  void OnNpcEnterArea(Npc* npc, int key) override;
  void OnNpcLeaveArea(Npc* npc, int key) override;
  void OnNpcEnter(int key, Npc* npc) override;
  void OnNpcLeave(int key, Npc* npc) override;
};

// A hall of the sect: its members grow better at its craft while they are here.
class AreaTang : public AreaBase {
  GAME_CLASS(AreaTang)
 public:
  SAVED int BindTang = 0;
  SAVED float T = 5;
  List<int> Npcs = List<int>::make();

  AreaTang() { NeedUpdate = true; }
  void SetTang(Tang* tang);  // null: none
  void OnInit(AreaTypeDef* type) override;
  void OnAddGird(int key) override;
  void OnRemoveGird(int key) override;
  void OnNpcEnterArea(Npc* npc, int key) override;
  void OnNpcLeaveArea(Npc* npc, int key) override;
  void OnRemove() override;
  void Step(float dt) override;
};

// Where goods for trade are laid down; nobody uses them for anything else.
class AreaTrade : public AreaBase {
  GAME_CLASS(AreaTrade)
 public:
  Set<Ref<ItemThing>> Things = Set<Ref<ItemThing>>::make();

  AreaTrade() : AreaBase("TradeSpace") {}
  int get_TiledID() const override { return -34; }
  void OnInit(AreaTypeDef* type) override;
  void OnItemEnter(int key, ItemThing* item) override;
  void OnItemLeave(int key, ItemThing* item) override;
  void OnAddGird(int key) override;
  void OnRemoveGird(int key) override;
};

// Somebody protects the things in it with their own ling.
class AreaSheild : public AreaBase {
  GAME_CLASS(AreaSheild)
 public:
  SAVED int nNpcID = 0;

  Npc* get_Runner() const { return _RawRunner; }
  void set_Runner(Npc* npc);
  float ReduceDamage(float v, DamageInfo* damageinfo);  // what is left of it
  void OnAfterLoad() override;

 private:
  Ref<Npc> _RawRunner;
};

// Something happens when one of the sect's people walks in.
class AreaWarning : public AreaBase {
  GAME_CLASS(AreaWarning)
 public:
  SAVED int eventid = 0;
  SAVED int msgid = 0;
  SAVED bool destoryWhenTrigger = false;

  void OnNpcEnterArea(Npc* npc, int key) override;
};

// Ground that guards watch over.
class AreaGuard : public AreaBase {
  GAME_CLASS(AreaGuard)
 public:
  SAVED Set<int> GuardIds;
  SAVED bool IsEnemyArea = false;
  SAVED bool IsLock = false;
  SAVED bool BornYs = false;  // of a beast that was here before the sect

  void AddGuard(Npc* npc);
  void RemoveGuard(Npc* npc);
  void AttackIntruder();
  void OnNpcEnterArea(Npc* npc, int key) override;
  void OnNpcLeaveArea(Npc* npc, int key) override;

 private:
  bool overlooks(Npc* guard, Npc* intruder) const;
};

// The player's people carry certain modifiers while they are here.
class AreaModifier : public AreaBase {
  GAME_CLASS(AreaModifier)
 public:
  class ModifierToAdd : public Object {
    GAME_CLASS(ModifierToAdd, RECORD)
   public:
    Str modifierName;
    float modifierScale = 0;
  };

  SAVED List<Ref<ModifierToAdd>> modifierInfo = List<Ref<ModifierToAdd>>::make();
  SAVED Dict<int, List<int>> npcModifierIDs = Dict<int, List<int>>::make();

  void AddModifierInfo(const Str& modifierName, float scale = 1);
  void AddModifier(Npc* npc);
  void RemoveModifier(Npc* npc);
  void OnNpcEnterArea(Npc* npc, int key) override;
  void OnNpcLeaveArea(Npc* npc, int key) override;
  void OnAddGird(int key) override;
  void OnRemoveGird(int key) override;
};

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

  void SetAreaCondition(RPG_Element_Area_Condition* condition);
  void AddEventP(const Str& eventname, const Str& eventp);
  void OnNpcEnterArea(Npc* npc, int key) override;
  void OnNpcLeaveArea(Npc* npc, int key) override;
  void Step(float dt) override;

 private:
  bool CheckEventCondition(Npc* npc) const;
  void report(const char* event, const Str& parameter, Npc* npc, float seconds);
};

}  // namespace Tolvaran
