#pragma once
// Journeys to the regions of the outer world and back. Past the edge of the map the traveller waits there, unseen.
#include "work/jobs/job_base.h"

namespace Tolvaran {

// The values of Npc::OutsType.
struct OutsTravel {
  enum { AtHome, ToTheEdge, AgentOnTheWay, InOffice, MemberOnTheWay, TurnedAway };
};

class JobOutsBase : public JobBase {
  GAME_CLASS(JobOutsBase)
 public:
  virtual Str get_RegionName() const = 0;
  virtual float get_Percent() const = 0;            // of the way from the sect to the region
  virtual float get_LastTime() const { return 0; }  // seconds still to go

 protected:
  void setOut();
  void setHidden(bool hidden);
  void leaveTheSect();
  void turnHome(const Str& region);
};

// An agent opens a region or takes it over.
class JobGoOutspread : public JobOutsBase {
  GAME_CLASS(JobGoOutspread)
 public:
  SAVED Str GotoName;
  SAVED int ResourcesLevel = 0;  // money for the road, 0 to 2; below 0: the region is open already
  SAVED Str RName;
  bool TurnsBack = false;  // the way home follows this job

  void OnInit(const List<Value>& objs) override;
  Toils GetToilList() override;
  void OnEnterJob(KStateQUnit*) override { setOut(); }
  void OnToilFinish(ToilBase* toil, g_emJobToilState how) override;
  void OnLeaveJob(KStateQUnit* unit) override;
  Str get_RegionName() const override { return GotoName; }
  float get_Percent() const override;
  float get_LastTime() const override;

 private:
  void arrive(int followers);
};

// The agent's road. Its stories know it as `story.target`: they may hold the agent up or win people over.
class ToilGotoOutspread : public ToilBase {
  GAME_CLASS(ToilGotoOutspread)
 public:
  SAVED Str GotoName;
  SAVED int ResourcesLevel = 0;
  SAVED float RunTime = 0;
  SAVED float NeedTime = 0;
  SAVED float NeedWait = 0;
  SAVED double NextStoryTime = 0;
  SAVED int AddPerson = 0;

  bool get_NoToilAni() const override { return true; }
  void OnStepToil(float dt, KStateQUnit* unit) override;
  Str GetDesc() override;

 private:
  void meetStories();
};

class JobGoOutsMember : public JobOutsBase {
  GAME_CLASS(JobGoOutsMember)
 public:
  enum Progress { Started, PastTheEdge, Arrived, Back };

  SAVED Str to;
  SAVED int stp = 0;

  HIDDEN void given(const Str& place = {});
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  Toils GetToilList() override;
  void OnEnterJob(KStateQUnit*) override { setOut(); }
  void OnToilFinish(ToilBase* toil, g_emJobToilState how) override;
  void OnLeaveJob(KStateQUnit* unit) override;
  Str get_RegionName() const override { return to; }
  float get_Percent() const override;
  float get_LastTime() const override;
};

class JobLeaveOutspread : public JobOutsBase {
  GAME_CLASS(JobLeaveOutspread)
 public:
  SAVED Str From;
  SAVED float p = 0;  // share of the whole way
  SAVED Str desc;

  static Ref<JobBase> Leave(const Str& from, float share, const Str& desc);
  HIDDEN void given(const Str& place, float share, const Str& doing = {});
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  Toils GetToilList() override;
  void OnEnterJob(KStateQUnit* unit) override;
  void OnLeaveJob(KStateQUnit* unit) override;
  Str GetDesc() override { return desc.isNull() ? JobOutsBase::GetDesc() : desc; }
  Str get_RegionName() const override { return From; }
  float get_Percent() const override;
  float get_LastTime() const override;
};

}  // namespace Tolvaran
