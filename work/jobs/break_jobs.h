/*
 * Declares the order, the behaviour and the jobs for the time when an NPC has lost control of
 * itself. DemonJob holds what the fits share: entering, the clock and leaving. A subclass adds its
 * toils and a Kind with the limits of its duration and its texts. JobConfuse stands apart, with a
 * countdown that a blow ends early.
 */
#pragma once
// When the inner demon wins: for minutes an NPC stares, shuts itself up, sits or wails. And confusion by magic.
#include "work/behaviours/behaviour_base.h"
#include "work/jobs/job_base.h"

namespace Tolvaran {

class CommandIamDemon : public Command {
  GAME_CLASS(CommandIamDemon)
 public:
  // Narrows the general rule: the NPC's health state must also be Normal.
  bool CouldBeFind(Npc* npc) override;
};

class BehaviourIamDemon : public BehaviourBase {
  GAME_CLASS(BehaviourIamDemon)
 public:
  using BehaviourBase::BehaviourBase;
  Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) override;
};

class DemonJob : public JobBase {
  GAME_CLASS(DemonJob)
 public:
  SAVED float overtime = 0;  // second of the world at which it ends

  // The end is not known yet; OnEnterJob sets overtime when the fit begins.
  void OnInit(const List<Value>&) override { CantInterruptJob = true, overtime = 0; }
  void OnEnterJob(KStateQUnit* unit) override;
  void OnStepJob(float dt, KStateQUnit* unit) override;
  void OnLeaveJob(KStateQUnit* unit) override;

 protected:
  // OnEnterJob draws the duration between least and most; both texts are keys that go through
  // TFMgr::Get.
  struct Kind {
    float least, most;  // seconds
    const char* modifier;
    const char* name;
  };
  // The default has zero seconds and null texts, so a usable fit must override it, as the four
  // below do.
  virtual Kind kind() const { return {}; }
  Str name() const;
  void toOwnRoom(Toils toils, bool anyRoom) const;
};

class JobDemonBlank : public DemonJob {
  GAME_CLASS(JobDemonBlank)
 public:
  Toils GetToilList() override;
  void OnToilFinish(ToilBase* toil, g_emJobToilState how) override;

 protected:
  // Between 10 and 25 minutes, the longest of the fits.
  Kind kind() const override { return {600, 1500, "魔(茫然)", "茫然"}; }
};

class JobDemonClaustrophobia : public DemonJob {
  GAME_CLASS(JobDemonClaustrophobia)
 public:
  Toils GetToilList() override;
  bool OnCheckFaildCondition() override;  // there is a room to hide in

 protected:
  Kind kind() const override { return {300, 600, "魔(幽闭)", "幽闭"}; }
};

class JobDemonLoseSoul : public DemonJob {
  GAME_CLASS(JobDemonLoseSoul)
 public:
  Toils GetToilList() override;

 protected:
  Kind kind() const override { return {300, 600, "魔(封闭)", "封闭"}; }
};

class JobDemonWail : public DemonJob {
  GAME_CLASS(JobDemonWail)
 public:
  // Replaces the version in DemonJob and leaves out CantInterruptJob, so this fit does not set
  // that bar as the others do.
  void OnInit(const List<Value>&) override { overtime = 0; }
  Toils GetToilList() override;

 protected:
  Kind kind() const override { return {200, 600, "魔(恸哭)", "恸哭"}; }
};

// Until the time is over, or somebody hits it.
class JobConfuse : public JobBase {
  GAME_CLASS(JobConfuse)
 public:
  // Seconds left; OnStepJob counts it down, and at zero or below no further idle is added.
  SAVED float keep = 0;

  HIDDEN void given(float seconds) { keep = seconds; }
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  Toils GetToilList() override { return {Toil()}; }
  void OnToilFinish(ToilBase* toil, g_emJobToilState how) override;
  void OnEnterJob(KStateQUnit* unit) override;
  void OnStepJob(float dt, KStateQUnit* unit) override;
  void OnLeaveJob(KStateQUnit* unit) override;
  // Below zero at once, so the idle now running is the last.
  void BeenHit(Npc*) override { keep = -1; }

 private:
  ToilBase* Toil() const;
};

}  // namespace Tolvaran
