#pragma once
// The everyday road of cultivation: sitting in meditation, and exercise for those who have no method yet.
#include "work/enums/practice_behaviour_kind.h"
#include "work/jobs/job_base.h"

namespace Tolvaran {

class BuildingThing;

// At a place to practise, until something more important turns up.
class PracticeJob : public JobBase {
  GAME_CLASS(PracticeJob)
 public:
  float newjobT = 0;

  void OnInit(const List<Value>&) override { newjobT = 0; }
  bool OnCheckFaildCondition() override;
  Toils GetToilList() override;
  void OnEnterJob(KStateQUnit* unit) override;
  void OnLeaveJob(KStateQUnit* unit) override;

 protected:
  virtual ToilBase* exercise() = 0;
  BuildingThing* findPlace() const;
};

class JobPractice : public PracticeJob {
  GAME_CLASS(JobPractice)
 public:
  SAVED bool isRest = false;  // in place of sleep, whatever it was told to practise

  HIDDEN void given(bool rests = false);
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  bool OnCheckFaildCondition() override;

 protected:
  ToilBase* exercise() override;
};

class JobPracticeSkill : public PracticeJob {
  GAME_CLASS(JobPracticeSkill)
 public:
  SAVED g_emPracticeBehaviourKind kind = {};

  bool OnCheckFaildCondition() override;
  Toils GetToilList() override;
  void OnEnterJob(KStateQUnit* unit) override;

 protected:
  ToilBase* exercise() override;
};

class JobBodyPractice : public PracticeJob {
  GAME_CLASS(JobBodyPractice)
 protected:
  ToilBase* exercise() override;
};

class JobBodyTuna : public PracticeJob {
  GAME_CLASS(JobBodyTuna)
 public:
  Toils GetToilList() override;
  void OnLeaveJob(KStateQUnit* unit) override;

 protected:
  ToilBase* exercise() override;
};

class JobGodPractice : public PracticeJob {
  GAME_CLASS(JobGodPractice)
 public:
  bool OnCheckFaildCondition() override;

 protected:
  virtual g_emPracticeBehaviourKind mode() const { return g_emPracticeBehaviourKind::None; }
  ToilBase* exercise() override;
};

class JobGodPractice_Renunciation : public JobGodPractice {
  GAME_CLASS(JobGodPractice_Renunciation)
 protected:
  g_emPracticeBehaviourKind mode() const override { return g_emPracticeBehaviourKind::God_Renunciation; }
  ToilBase* exercise() override;
};

class JobBasePractice : public JobBase {
  GAME_CLASS(JobBasePractice)
 public:
  SAVED bool freepractice = false;  // in its free time
  float newjobT = 0;

  HIDDEN void given(bool inFreeTime = false);
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  bool OnCheckFaildCondition() override;
  Toils GetToilList() override;
  HIDDEN static bool isGround(BuildingThing* building);  // where one exercises; null is none
};

}  // namespace Tolvaran
