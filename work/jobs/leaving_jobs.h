#pragma once
// Off the map, for good or for a while.
#include "work/jobs/job_base.h"

namespace Tolvaran {

// Whoever doesn't belong here walks off the map and is gone. Raiders take something along.
class JobLeaveMap : public JobBase {
  GAME_CLASS(JobLeaveMap)
 public:
  bool Rob = false;
  SAVED int BuildingId = 0;  // to be set on fire
  SAVED int ItemID = 0;      // to be robbed

  HIDDEN void given(bool robs = false);
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  bool OnCheckFaildCondition() override { return Worker->get_CanDoAction(); }
  Toils GetToilList() override;
  void OnToilFinish(ToilBase* toil, g_emJobToilState how) override;
  void OnLeaveJob(KStateQUnit* unit) override;

 private:
  void planRobbery(Toils toils);
  void gone();
};

// Unseen for a while, as if it were in another place; a story tells of it afterwards.
class JobLcOutpread : public JobBase {
  GAME_CLASS(JobLcOutpread)
 public:
  SAVED Str rname;
  SAVED float waitsec = 0;
  SAVED Str mapstory;
  SAVED Str desc;
  SAVED int effectid = 0;

  HIDDEN void given(const Str& place, float seconds, const Str& story, const Str& doing, int effect);
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  Toils GetToilList() override;
  void OnEnterJob(KStateQUnit* unit) override;
  void OnLeaveJob(KStateQUnit* unit) override;
  Str GetDesc() override { return desc; }

 protected:
  virtual void tellStory();
};

class JobLcSchool : public JobLcOutpread {
  GAME_CLASS(JobLcSchool)
 public:
  SAVED int schoolid = 0;

  HIDDEN void given(const Str& school, float seconds, const Str& story, const Str& doing, int effect);
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }

 protected:
  void tellStory() override;
};

}  // namespace Tolvaran
