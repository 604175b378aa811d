#pragma once
#include "npc/npc.h"
#include "things/steps/step_of.h"

namespace Tolvaran::ThingStep {

class EnterFightMapRealStep : public StepOf<Npc> {
  GAME_CLASS(EnterFightMapRealStep)
 public:
  SAVED float FightMapStayTime = 0;

  void OnEnter(Npc* npc, const List<Value>& objs) override;
  void OnLeave(Npc* npc, const List<Value>& objs) override;
  void OnAfterLoad(Npc* npc) override;
  ThingStepRes OnStep(Npc* npc, float dt) override;
};

// A newcomer who feels at home teaches the school his gong.
class BelongSenseStep : public StepOf<Npc> {
  GAME_CLASS(BelongSenseStep)
 public:
  SAVED float sense = 0;
  SAVED Str gong;

  ThingStepRes OnStep(Npc* npc, float dt) override;
};

class AddModifierStep : public StepOf<Npc> {
  GAME_CLASS(AddModifierStep)
 public:
  SAVED Str modifierName;
  SAVED Str afterAdd;        // a script; "m" is the modifier
  SAVED bool rests = false;  // while the mod of its script is off
  SAVED HIDDEN Str Bearer;   // who has it run

  void OnEnter(Npc* npc, const List<Value>& objs) override;
  ThingStepRes OnStep(Npc* npc, float dt) override;
};

class RunJobWhenHide : public StepOf<Npc> {
  GAME_CLASS(RunJobWhenHide)
 public:
  ThingStepRes OnStep(Npc* npc, float dt) override;
};

class LingShouStepBase : public StepOf<Npc> {
  GAME_CLASS(LingShouStepBase)
};

class AutoAddFun_ForLingShou : public LingShouStepBase {
  GAME_CLASS(AutoAddFun_ForLingShou)
 public:
  SAVED float speed = 0;

  ThingStepRes OnStep(Npc* npc, float dt) override;
};

}  // namespace Tolvaran::ThingStep
