#pragma once
// Waiting, timed actions, and toils that set another job going.
#include "things/item_thing.h"
#include "work/orders/ex_param.h"
#include "work/toils/toil_on.h"

namespace Tolvaran {

class ToilIdle : public ToilBase {
  GAME_CLASS(ToilIdle)
 public:
  SAVED float keeptime = 0;  // 0: until somebody ends it
  SAVED bool down = false;   // lies on the ground, hardly conscious
  SAVED Str desc;
  SAVED Str aniname;
  SAVED float aniL = 0;  // length of a movement that is made once
  SAVED int _facekey = 0;
  bool fristtalk = false;

  ToilIdle() = default;
  explicit ToilIdle(float t, bool down = false, const Str& des = {}, const Str& ani = {}, bool noloop = false,
                    float anil = 0, int facekey = 0);
  Str get_ToilAnimation() const override { return aniname; }
  void OnNpcStoryTrigger() override {}
  void OnEnterToil(KStateQUnit* unit) override;
  void OnStepToil(float dt, KStateQUnit* unit) override;
  void OnLeaveToil(KStateQUnit* unit) override;
  Str GetDesc() override;
  Str GetToilKey() override { return "idle"; }
};

class ToilBirth : public ToilIdle {
  GAME_CLASS(ToilBirth)
 public:
  SAVED int BirthTargetId = 0;

  ToilBirth() = default;
  ToilBirth(float t, ItemThing* egg, const Str& ani = {});
  void OnEnterToil(KStateQUnit* unit) override;
  void OnStepToil(float dt, KStateQUnit* unit) override;
  void OnLeaveToil(KStateQUnit* unit) override;

 private:
  void setBirth(bool on);
};

// For scripts and journeys, which end it from outside.
class ToilDoNothing : public ToilBase {
  GAME_CLASS(ToilDoNothing)
 public:
  SAVED float RunTime = 0;
  SAVED float NeedTime = 0;
  SAVED int NoEnd = 0;
  SAVED Str desc;

  void FinishNextStep() { NeedTime = 0, NoEnd = 0; }
  bool get_NoToilAni() const override { return true; }
  void OnStepToil(float dt, KStateQUnit* unit) override;
  Str GetDesc() override { return desc; }
};

// A timed action; its job is told by the action's name when it ends.
class ToilDo : public ToilBase {
  GAME_CLASS(ToilDo)
 public:
  SAVED Str act;
  SAVED float Duration = 0;
  SAVED Str Desc;
  SAVED Str Ani;
  SAVED Ref<ExParam> P1, P2, P3;

  ToilDo() = default;
  explicit ToilDo(const Str& act, float duration = 0, const Str& desc = {}, const Str& ani = {})
      : act(act), Duration(duration), Desc(desc), Ani(ani) {}
  HIDDEN ToilDo* with(const Value& p1, const Value& p2 = {});
  Str get_ToilAnimation() const override { return Ani; }
  void OnEnterToil(KStateQUnit* unit) override;
  void OnStepToil(float dt, KStateQUnit* unit) override;
  void OnLeaveToil(KStateQUnit* unit) override;
  Str GetDesc() override { return Desc; }
};

// Runs another job as one step of this one.
class ToilDoJob : public ToilBase {
  GAME_CLASS(ToilDoJob)
 public:
  SAVED int JobID = 0;
  Ref<JobBase> ToilJob;

  ToilDoJob() = default;
  explicit ToilDoJob(OrNull<JobBase> job);
  bool get_AlwaysSave() const override { return true; }
  void OnAfterLoad(SL_Toil* data) override;
  void OnEnterToil(KStateQUnit* unit) override;
  void OnStepToil(float, KStateQUnit*) override {}
  void OnLeaveToil(KStateQUnit* unit) override;
  Str GetDesc() override;

 private:
  void jobFinish(JobBase* job, g_emJobToilState end);
  void drop();
};

// Has somebody else turn to a thing and wait there.
class ToilFaceIdle : public ToilBase {
  GAME_CLASS(ToilFaceIdle)
 public:
  SAVED int WhoID = 0;
  SAVED int TargetID = 0;
  SAVED float T = 0;
  SAVED Str desc;
  SAVED bool only = false;  // in place of what it does, not as a break
  SAVED Str actani;
  SAVED Str jobflag;
  SAVED bool nomove = false;

  ToilFaceIdle() = default;
  ToilFaceIdle(int who, int faceto, float t, const Str& des = {}, bool only = false, const Str& ani = {},
               const Str& flag = {}, bool nomove = false)
      : WhoID(who), TargetID(faceto), T(t), desc(des), only(only), actani(ani), jobflag(flag), nomove(nomove) {}
  void OnEnterToil(KStateQUnit* unit) override;
  void OnStepToil(float, KStateQUnit*) override {}
  Str GetDesc() override { return desc; }
};

// Straight to a cell, without a path.
class ToilMoveTo : public ToilBase {
  GAME_CLASS(ToilMoveTo)
 public:
  SAVED int nextgrid = 0;

  ToilMoveTo() = default;
  explicit ToilMoveTo(int key) : nextgrid(key) {}
  void OnEnterToil(KStateQUnit* unit) override;
  void OnStepToil(float dt, KStateQUnit* unit) override;
};

}  // namespace Tolvaran
