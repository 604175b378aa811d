#pragma once
// Through a fight: which target, which skill, how near. What blows do is decided by the fight body.
#include "fight/fight_body.h"
#include "work/jobs/job_base.h"
#include "work/jobs/ordered_job.h"

namespace Tolvaran {

// Takes a weapon if one lies near, then fights in its own way.
class JobFight : public JobBase {
  GAME_CLASS(JobFight)
 public:
  SAVED int TargetID = 0;
  SAVED bool hunting = false;  // to the death

  HIDDEN void given(int target = 0, bool hunts = false);
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  Toils GetToilList() override;
  void OnEnterJob(KStateQUnit* unit) override;
  void OnLeaveJob(KStateQUnit* unit) override;

 private:
  ToilBase* fetchWeapon();
};

class JobFighting : public JobBase {
  GAME_CLASS(JobFighting)
 public:
  SAVED float NpcStoryT = 0;

  bool OnCheckFaildCondition() override;
  Toils GetToilList() override;
  void OnToilFinish(ToilBase* toil, g_emJobToilState how) override;
  void OnEnterJob(KStateQUnit* unit) override;
  void OnStepJob(float dt, KStateQUnit* unit) override;
  void OnLeaveJob(KStateQUnit* unit) override;
  virtual bool IsTargetIllegal(OrNull<Thing> thing) const;
  HIDDEN virtual float rangeOf(const FightSkillDef& skill) const;
  bool NoActiveFabao() const;

 protected:
  bool obeysOrder();  // to go somewhere
  bool leavesBadCell();
  bool keepsTarget();                    // or has found another
  bool choosesSkill();                   // false: nothing to do, or something else comes first
  bool shiftsAfterCast(ToilBase* toil);  // now and then, in the air
  void cast();
  bool castOrApproach(bool mayApproach);  // true: the waiting skill is cast

 private:
  enum class GivenUp { Flies, NoWay };
  void tellGivenUp(Thing* target, GivenUp why) const;
};

// Bosses: a step of their own chooses the skills.
class JobFightDriver : public JobBase {
  GAME_CLASS(JobFightDriver)
 public:
  Toils GetToilList() override;
  void OnToilFinish(ToilBase* toil, g_emJobToilState how) override;
  void OnToilBegin(ToilBase* toil) override;
  void OnEnterJob(KStateQUnit* unit) override;
  void OnLeaveJob(KStateQUnit* unit) override;
  bool CanDoSkill() const;

 private:
  void die();
};

class JobHunting : public OrderedJob {
  GAME_CLASS(JobHunting)
 public:
  bool OnCheckFaildCondition() override;
  Toils GetToilList() override;
  void OnToilFinish(ToilBase* toil, g_emJobToilState how) override;
  void OnEnterJob(KStateQUnit* unit) override;
  HIDDEN bool onAct(const Str& act, ToilDo* toil, bool did) override;
};

// The end of one who is down.
class JobKill : public JobBase {
  GAME_CLASS(JobKill)
 public:
  SAVED int Npcid = 0;

  HIDDEN void given(Npc* victim);
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  Toils GetToilList() override;
  void OnLeaveJob(KStateQUnit* unit) override;
  HIDDEN bool onAct(const Str& act, ToilDo* toil, bool did) override;
};

}  // namespace Tolvaran
