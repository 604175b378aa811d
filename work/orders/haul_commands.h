#pragma once
// Orders by which things are hauled and equipped.
#include "things/things_bag.h"
#include "work/orders/base_commands.h"

namespace Tolvaran {

class BuildingThing;
class SpaceThing;

// A bag asks for items, or for water.
class CommandBagBegItem : public CommandCarry {
  GAME_CLASS(CommandBagBegItem)
 public:
  SAVED List<int> getdataID;  // owner and number of the request
  SAVED ThingsBag::emBegType BegType = {};
  SAVED g_emBehaviourWorkKind Workkind = {};

  ThingsBag::GetingData* get_getdata() const { return getdata_; }
  void set_getdata(ThingsBag::GetingData* data);
  // Finds water in a building or on a cell; false if there is none.
  bool FindWater(Npc* npc, Out<BuildingThing*> building, Out<int> terrainkey, int need);

  bool get_UseQuickFind() const override { return true; }
  HIDDEN void given(ThingsBag::GetingData* wanted, ThingsBag::emBegType kind = {}, g_emBehaviourWorkKind work = {});
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  void OnAfterLoad() override;
  void OnFinished(bool did) override;
  void Lock(Thing* t, int count) override { m_cLock->Lock(t, count); }
  void UnLock(Thing* t, int count) override { m_cLock->UnLock(t, count); }
  bool CouldBeFind(Npc* npc) override;

 private:
  bool choosesByLables() const;
  ItemThing* choose(Npc* npc);
  bool findWater(Npc* npc);

  Ref<ThingsBag::GetingData> getdata_;
};

// Marks a container into which an item is being carried; the carrying itself is another order.
class CommandBagCarryItem : public Command {
  GAME_CLASS(CommandBagCarryItem)
 public:
  SAVED int LinkCMD = 0;

  Command* get_LinkCommand() const;
  void OnLinkFinish(bool deleted);
  int get_GridKey() override;
  HIDDEN void given(Command* carrying);
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  void OnAfterLoad() override;
  void OnFinished(bool did) override;
  bool CouldBeFind(Npc*) override { return false; }

 private:
  void countShelf();
};

class CommandTradeCarry : public _CommandCarry {
  GAME_CLASS(CommandTradeCarry)
 public:
  Str get_CarryJobName() const override { return "JobCarry"; }
  bool CouldBeFind(Npc* npc) override;
  static SpaceThing* FindStorageSpace(int okey, OrNull<Npc> npc, int r, int count, ItemThing* thing,
                                      bool needsort = true);
  void SetTotal(int total);
};

class CommandClearedCarry : public Command {
  GAME_CLASS(CommandClearedCarry)
 public:
  SAVED int TargetID = 0;
  SAVED int Stage = 0;

  HIDDEN void given(int target = 0) { TargetID = target; }
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  bool CheckThing(OrNull<Thing> thing, Npc* npc);
  bool CouldBeFind(Npc* npc) override { return CheckThing(get_OwnerThing(), npc); }
};

// Trips that bring water to a tank.
class CommandCarryWater : public CommandMulCount {
  GAME_CLASS(CommandCarryWater)
 public:
  void AddCount(int count);
  void Lock(Thing* t, int count) override { m_cLock->Lock(t, count); }
  void UnLock(Thing* t, int count) override { m_cLock->UnLock(t, count); }
  bool CouldBeFind(Npc* npc) override;
};

// Bring a thing to the owner, or only go there.
class CommandMoveThingTo : public Command {
  GAME_CLASS(CommandMoveThingTo)
 public:
  SAVED int STargetId = 0;
  SAVED int Need = 0;
  SAVED int DoNpcId = 0;  // 0: anybody

  Thing* get_moveItem() const;
  HIDDEN void given(int thing = 0, int count = 0, int carrier = 0);
  // A thing without a count isn't brought.
  void OnInit(const List<Value>& objs) override { objs.Count() > 1 ? takeGiven(this, objs) : given(); }
  bool waitsForMod() override;
  bool CheckThing(OrNull<Thing> thing, Npc* npc);
  bool CouldBeFind(Npc* npc) override;
};

class CommandEquipItem : public ItemCommand {
  GAME_CLASS(CommandEquipItem)
 public:
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  bool CheckRemoveAble() override;
  bool CouldBeFind(Npc* npc) override;
};

}  // namespace Tolvaran
