#pragma once
// What many kinds of orders have in common: an amount that several NPCs share, carrying, work that others watch, and
// a timed action that several may do once each.
#include "work/orders/command.h"

namespace Tolvaran {

class ItemThing;
enum class g_emNpcRank;

class CommandMulCount : public Command {
  GAME_CLASS(CommandMulCount)
 public:
  SAVED int TotalCount = 0;
  SAVED int DidCount = 0;

  int get_NeedCount() const { return TotalCount - m_cLock->get_LockCount(); }
  int get_FreeCount() const { return get_NeedCount() - DidCount; }
  bool FinishCount(int count);  // whether that ended the order

  HIDDEN void given(int count = 0);
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  bool CheckRemoveAble() override { return DidCount >= TotalCount && !get_OnlyWorkOn(); }
};

class _CommandCarry : public CommandMulCount {
  GAME_CLASS(_CommandCarry)
 public:
  virtual Str get_CarryJobName() const = 0;
};

// Carry the owner, an item, to a thing, or to wherever it can be stored.
class CommandCarry : public _CommandCarry {
  GAME_CLASS(CommandCarry)
 public:
  SAVED int TargetID = 0;
  SAVED bool MaybeCarryOut = false;  // anywhere else will do

  Str get_CarryJobName() const override { return MaybeCarryOut ? "JobCarryOut" : "JobCarry"; }
  void AddCount(int count);
  void ChangeDid(int add) { DidCount += add; }
  HIDDEN void given(int count = 0, Thing* to = nullptr, bool anywhere = false);
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  bool CouldBeFind(Npc* npc) override;
};

// About one item, which nobody else takes meanwhile.
class ItemCommand : public Command {
  GAME_CLASS(ItemCommand)
 public:
  SAVED int ItemId = 0;

  ItemThing* get_item() const;
  int get_GridKey() override;
  bool waitsForMod() override;
  HIDDEN void given(ItemThing* item);
  void OnFinished(bool did) override;
};

// An order whose work others may see, and think something of it.
class CommandCanSeeBase : public Command {
  GAME_CLASS(CommandCanSeeBase)
 public:
  SAVED List<int> Seers = List<int>::make();
  Ref<Npc> Caster;

  virtual void OnSee(Npc*) {}
  bool isOwnArt() const override { return true; }
  bool CheckSee(Npc* npc) const;
  void AddSeer(Npc* npc);
};

class CommandSimpleAction : public Command {
  GAME_CLASS(CommandSimpleAction)
 public:
  SAVED float Dt = 0;
  SAVED Str Ani;
  SAVED Str Dec;
  SAVED Str Flag;
  SAVED int MaxDid = 0;  // 0: any number
  SAVED List<int> DidNpcs = List<int>::make();
  SAVED float Keep = 0;   // second of the world at which it expires; 0: never
  SAVED int bingcmd = 0;  // ends with this command
  SAVED Ref<ExParam> P1, P2;
  SAVED bool WorkSpace = false;
  SAVED int BindNpc = 0;
  SAVED g_emNpcRank Rank = {};  // Normal: any
  SAVED bool NotOnce = false;
  SAVED bool DontCheckNpcAct = false;
  SAVED float MinDis = 0;
  SAVED Str DidScript;
  SAVED HIDDEN bool scriptRests = false;  // until its mod is back

  void NpcDid(Npc* npc);
  HIDDEN void given(int times = 0);
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  bool CheckRemoveAble() override;
  bool CouldBeFind(Npc* npc) override;
  bool waitsForMod() override { return scriptRests || Command::waitsForMod(); }
};

}  // namespace Tolvaran
