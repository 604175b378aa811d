#pragma once
// What an animal that thinks does at the player's wish: it watches things, thinks its thoughts over, and awakens.
#include "work/jobs/job_base.h"

namespace Tolvaran {

class CommandStudyThing;

// Watching a thing may give it one of the thing's fragments. An item loses a piece by it.
class JobStudyThing : public JobBase {
  GAME_CLASS(JobStudyThing)
 public:
  SAVED int lockCount = 0;
  SAVED int watch = 0;  // 1 once it has watched to the end

  CommandStudyThing* get_cmdStudy() const;
  void OnInit(const List<Value>&) override { lockCount = watch = 0; }
  Toils GetToilList() override;
  void OnToilFinish(ToilBase* toil, g_emJobToilState end) override;
  void OnLeaveJob(KStateQUnit* unit) override;

 private:
  Thing* studied() const;
  Str learnFrom(Thing& thing);  // tells what came of it
};

// A thinking animal in a trance lies still for the seconds that the job is made with; it needs nothing meanwhile and
// can't be disturbed.
class JobTrance : public JobBase {
  GAME_CLASS(JobTrance)
 public:
  SAVED float keep = 0;

  float get_Progress() const;  // 0 to 1
  float get_SecondsLeft() const { return keep - keep * get_Progress(); }
  HIDDEN void given(float seconds);
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  void OnEnterJob(KStateQUnit* unit) override;
  void OnLeaveJob(KStateQUnit* unit) override;
};

class JobYsThink : public JobTrance {
  GAME_CLASS(JobYsThink)
 public:
  Toils GetToilList() override;
  Str GetDesc() override;
  void OnLeaveJob(KStateQUnit* unit) override;
};

class JobYsToHuman : public JobTrance {
  GAME_CLASS(JobYsToHuman)
 public:
  HIDDEN static void askForName(Npc* awakened);
  Toils GetToilList() override;
  Str GetDesc() override;
  void OnEnterJob(KStateQUnit* unit) override;
  void OnLeaveJob(KStateQUnit* unit) override;
};

}  // namespace Tolvaran
