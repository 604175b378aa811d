#pragma once
#include "work/jobs/job_base.h"

namespace Tolvaran {

namespace MessageId {
constexpr int SpringSpirit = 31001;
}

// A spirit of spring crosses the map and vanishes at the far border. On its way it looks in on the sect.
class JobSpringXiaoYao : public JobBase {
  GAME_CLASS(JobSpringXiaoYao)
 public:
  SAVED int remove = 0;  // other than 0: it stays when its walk ends
  SAVED int fromkey = 0;
  SAVED int tokey = 0;
  SAVED float addsec = 0;

  HIDDEN void given(int to = 0);
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  void OnEnterJob(KStateQUnit* unit) override;
  void OnStepJob(float dt, KStateQUnit*) override { addsec += dt; }
  Toils GetToilList() override;
  void OnToilFinish(ToilBase* toil, g_emJobToilState how) override;
  void OnLeaveJob(KStateQUnit* unit) override;
  int RandomNearKey(int key) const;

 private:
  ToilBase* wander() const;  // null where nothing is free
  void vanish();
};

// Somebody startled it: it jumps, and runs off the map.
class JobSpringXiaoYaoEscape : public JobBase {
  GAME_CLASS(JobSpringXiaoYaoEscape)
 public:
  Str nextani;

  void OnInit(const List<Value>&) override { nextani = {}; }
  void OnEnterJob(KStateQUnit* unit) override;
  Toils GetToilList() override;
  void OnToilBegin(ToilBase* toil) override;
  void OnStepJob(float dt, KStateQUnit* unit) override;
  void OnLeaveJob(KStateQUnit* unit) override;
};

}  // namespace Tolvaran
