#pragma once
// How people move on the map of an adventure: its own by their kind of movement, the party behind its leader.
#include "work/jobs/move_jobs.h"

namespace Tolvaran {

class JobAIPathMove : public JobBase {
  GAME_CLASS(JobAIPathMove)
 public:
  SAVED List<int> keys;

  HIDDEN void given(const List<int>& path = {}) { keys = path; }
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  Toils GetToilList() override;
};

class JobRPGAIStay : public JobBase {
  GAME_CLASS(JobRPGAIStay)
 public:
  Toils GetToilList() override { return {NextToil()}; }
  void OnToilFinish(ToilBase* toil, g_emJobToilState how) override;

 private:
  ToilBase* NextToil();
};

class JobRPGAIPatrol : public JobBase {
  GAME_CLASS(JobRPGAIPatrol)
 public:
  void OnPreStart(Npc* npc) override { ResetPartolKey(npc); }
  void OnAfterLoad(SL_Job*) override { ResetPartolKey(Worker); }
  Toils GetToilList() override { return {NextToil()}; }
  void OnToilFinish(ToilBase* toil, g_emJobToilState how) override;

 private:
  void ResetPartolKey(Npc* npc);
  ToilBase* NextToil();

  List<int> partolkeys;
};

// Walks the NPC's route once; the behaviour starts the next round.
class JobRPGAIRoute : public JobBase {
  GAME_CLASS(JobRPGAIRoute)
 public:
  Toils GetToilList() override;
};

// From cell to cell, mostly in one direction.
class JobRPGAIFree : public JobBase {
  GAME_CLASS(JobRPGAIFree)
 public:
  void OnInit(const List<Value>&) override { lastk = 0, heading_ = -1; }
  Toils GetToilList() override { return {NextToil()}; }
  void OnStepJob(float dt, KStateQUnit* unit) override;
  void OnToilFinish(ToilBase* toil, g_emJobToilState how) override;

 private:
  int GetNextKey();
  ToilBase* NextToil();

  int lastk = 0;
  int heading_ = -1;  // eighths of a turn from up
};

// The leader waits for the player's orders; the others follow.
class JobRPGPlayerMove : public JobBase {
  GAME_CLASS(JobRPGPlayerMove)
 public:
  void OnInit(const List<Value>&) override { run = 0; }
  Toils GetToilList() override;
  void OnStepJob(float dt, KStateQUnit* unit) override;
  Str GetDesc() override;
  void MovePassive(Npc* tofollow, float dt);  // straight along its trail

 private:
  int run = 0;  // 1 running, -1 standing
};

class JobRPGMoveTo : public JobMoveTo {
  GAME_CLASS(JobRPGMoveTo)
};

class JobRPGPassiveMove : public JobBase {
  GAME_CLASS(JobRPGPassiveMove)
 public:
  void OnInit(const List<Value>&) override { LastTarget = needpos = {}, needdis = 0; }
  Toils GetToilList() override;
  void OnStepJob(float dt, KStateQUnit* unit) override;
  void OnToilFinish(ToilBase* toil, g_emJobToilState how) override;

 private:
  ToilGoto* walk() const;
  void setOff(ToilGoto* toil);
  bool chase(Npc* leader);  // these two tell whether it is on its way
  bool takePlace(Npc* leader, Vec3 place, Vec3 face, Vec3& target);
  void keepPace(Npc* leader);
  void keepFlying(Npc* leader, bool moving, Vec3 target, float dt);

  Vec3 LastTarget;    // where the leader was
  float needdis = 0;  // near enough
  Vec3 needpos;       // a spot aside, if its own is taken
};

}  // namespace Tolvaran
