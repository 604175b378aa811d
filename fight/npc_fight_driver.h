/*
 * Declares the driver that picks an NPC's skills during a fight, the record of a cast that waits,
 * and the step that ties a part to its parent. The saved fields hold the stage, the cast times and
 * the queue; the definition, the lists by skill type and the listener are rebuilt from them by
 * InitDriver after entering or loading. A new field that can't be rebuilt there has to be marked
 * SAVED.
 */
#pragma once
#include "fight/fight_driver_mgr.h"
#include "npc/npc.h"
#include "things/steps/step_of.h"

namespace Tolvaran {

enum class g_emFightDriverEvent;

class NeedCastData : public Object {
  GAME_CLASS(NeedCastData, RECORD)
 public:
  // Stage and position in def->Stages name the skill, so that the cast can be saved without a
  // reference to it.
  int sindex = 0;
  int index = 0;
  int from = 0;
  // The World::now() from which it may be cast; 0 when it need not wait.
  float Wait = 0;
  int fkey = 0;
};

// The mind of a boss in its fight.
class NpcFightDriver : public StepOf<Npc> {
  GAME_CLASS(NpcFightDriver)
 public:
  Ref<FightDriverDef> def;
  Ref<Npc> me;
  SAVED Str drivername;
  // -1 until the first stage is entered, which ChangeState uses to tell a new driver from a loaded
  // one.
  SAVED int stageIndex = -1;
  SAVED Dict<Str, float> SkillCastTime = Dict<Str, float>::make();
  SAVED List<Ref<NeedCastData>> NeedCasts = List<Ref<NeedCastData>>::make();
  SAVED Dict<Str, float> TempSave = Dict<Str, float>::make();
  SAVED float StageStartTime = 0;
  SAVED bool Dying = false;

  void OnEnter(Npc* t, const List<Value>& objs) override;
  void OnLeave(Npc* t, const List<Value>& objs) override;
  void OnAfterLoad(Npc* t) override;
  ThingStepRes OnStep(Npc* t, float dt) override;
  void InitDriver();
  void ChangeState(int index, bool load = false);
  void SetTempSave(const Str& name, float v) { TempSave[name] = v; }
  float GetTempSave(const Str& name) const { return TempSave.get(name); }
  void OnFightDriverEvent(Thing* t, const List<Value>& objs);
  bool CheckSkillCast(FightDriverStageSkill* skill) const;
  void CheckSkill();
  FightDriverStageSkill* FindSkill(Out<int> from, Out<int> fkey);
  void DoSkill(FightDriverStageSkill* skill, int from, bool die, int fkey);
  void CheckAndDoSkill() {}

 private:
  bool conditionHolds(FightDriverStageSkill* skill) const;
  bool queued(FightDriverStageSkill* skill) const;
  void queue(FightDriverStageSkill* skill, int from, int fkey);
  FightDriverStageSkill* chooseNormal();
  bool partIsThere(FightDriverStageSkill* skill) const;

  List<Ref<FightDriverStageSkill>> normal_;
  List<Ref<FightDriverStageSkill>> checks_;
  Dict<g_emFightDriverEvent, List<Ref<FightDriverStageSkill>>> events_;
  // Sum of the rates in normal_; both must change together, or chooseNormal draws from a wrong
  // range.
  float weight_ = 0;
  bool shown_ = false;
  Action<Thing*, List<Value>> listener_;
};

// Keeps a fighting part with the body it belongs to.
class NpcFightPartStep : public StepOf<Npc> {
  GAME_CLASS(NpcFightPartStep)
 public:
  SAVED int PID = 0;
  SAVED Str L;  // bone
  SAVED Str N;

  Npc* get_Parent();
  ThingStepRes OnStep(Npc* t, float dt) override;

 private:
  Ref<Npc> parent_;
  bool bound_ = false;
};

}  // namespace Tolvaran
