#pragma once
// When nothing else claims an NPC.
#include "assets/tf_mgr.h"
#include "work/jobs/job_base.h"

namespace Tolvaran {

class JobFree : public JobBase {
  GAME_CLASS(JobFree)
 public:
  SAVED bool runaway = false;
  SAVED int puppetwalk = 0;
  SAVED float fullSpeed = 0;  // as fast as the worker could walk
  float newjobT = 0;
  bool idle = false;
  int hotp = 0;  // where somebody dances

  bool OnCheckFaildCondition() override;
  Toils GetToilList() override;
  void OnToilFinish(ToilBase* toil, g_emJobToilState how) override;
  void OnToilBegin(ToilBase* toil) override;
  HIDDEN void given(bool flees = false);
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  void OnEnterJob(KStateQUnit* unit) override;
  void OnStepJob(float dt, KStateQUnit* unit) override;
  void OnLeaveJob(KStateQUnit* unit) override;

 protected:
  bool lanternNight(int key) const;  // one of the sect died today
  ToilBase* lantern() const;
  ToilBase* GetFreeIdle();

 private:
  Str GetFreeAni() const;
  Str GetFreeAni(RaceDef* race, Out<float> length);
  Toils puppetToils();
  int chooseWalk(Out<g_emPathEndMode> mode);
  bool forbidden(int key) const;
  void AddBaiFeng();
};

// The same for defenders at home: among their buildings.
class JobPerformFree : public JobFree {
  GAME_CLASS(JobPerformFree)
 public:
  bool OnCheckFaildCondition() override { return Worker->get_CanDoAction(); }
  Toils GetToilList() override;
  void OnToilFinish(ToilBase*, g_emJobToilState) override {}
  void OnEnterJob(KStateQUnit* unit) override;
  void OnStepJob(float, KStateQUnit*) override;
  void OnLeaveJob(KStateQUnit* unit) override;
};

class JobIdle : public JobBase {
  GAME_CLASS(JobIdle)
 public:
  SAVED float keep = 0;
  SAVED Str ani;
  SAVED Str desc;

  Toils GetToilList() override;
  HIDDEN void given(float seconds, const Str& animation, const Str& doing);
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  void OnLeaveJob(KStateQUnit* unit) override;
  Str GetDesc() override { return desc; }
};

// Turns to a thing and holds still while another NPC's job needs it to; then it goes back.
class JobFaceIdle : public JobBase {
  GAME_CLASS(JobFaceIdle)
 public:
  Ref<Thing> Target;
  SAVED float T = 0;
  SAVED Str Desc;
  SAVED int FromJob = 0;
  SAVED Str toilani;
  SAVED Str Flag;
  SAVED bool nomove = false;
  SAVED bool Idling = false;
  SAVED int Okey = 0;
  SAVED Str ani;

  static bool CheckToilFaceToToil(ToilBase* t);
  bool OnCheckFaildCondition() override;
  Toils GetToilList() override;
  void OnToilFinish(ToilBase* toil, g_emJobToilState how) override;
  void OnToilBegin(ToilBase* toil) override;
  HIDDEN void given(Thing* to = nullptr, float seconds = 0, const Str& doing = TFMgr::Get("面向"), int forJob = 0,
                    const Str& animation = {}, const Str& flag = {}, bool stays = false);
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  void OnEnterJob(KStateQUnit* unit) override;
  void OnLeaveJob(KStateQUnit* unit) override;
  void OnAfterLoad(SL_Job* data) override;
  void OnGetSaveData(SL_Job* data) override;

 private:
  JobBase* source() const;
  void sourceEnded(JobBase* job, g_emJobToilState how);
  void goBack();
};

}  // namespace Tolvaran
