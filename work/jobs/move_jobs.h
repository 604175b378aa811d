#pragma once
// Going somewhere for its own sake: where the player points, off a bad cell, to a shrine, away from the map.
#include "things/item_thing.h"
#include "work/jobs/job_base.h"

namespace Tolvaran {

class ToilGoto;

// To a cell, or on and on in a direction that the player holds.
class JobMoveTo : public JobBase {
  GAME_CLASS(JobMoveTo)
 public:
  SAVED int LastTarget = 0;

  void OnInit(const List<Value>&) override { LastTarget = 0; }
  Toils GetToilList() override;
  void OnStepJob(float dt, KStateQUnit* unit) override;
  void OnLeaveJob(KStateQUnit* unit) override;

 private:
  ToilGoto* walk() const;
  Vec3 stepInDirection(int key, Vec3 dir) const;
  void send(Vec3 step, int dirx, int diry);
  Vec3 WorkerDirEndPos(float mx, float my) const;
};

class JobGotoAndStay : public JobBase {
  GAME_CLASS(JobGotoAndStay)
 public:
  Toils GetToilList() override;
  void OnLeaveJob(KStateQUnit* unit) override;
  Str GetDesc() override;
};

class JobGoToWalkable : public JobBase {
  GAME_CLASS(JobGoToWalkable)
 public:
  int target = -1;

  void OnPreStart(Npc* npc) override;
  Toils GetToilList() override;
  Str GetDesc() override;
};

// Out of a place that it can't leave on foot.
class JobNpcLeaveDanger_Special : public JobBase {
  GAME_CLASS(JobNpcLeaveDanger_Special)
 public:
  SAVED int target = -1;

  void OnInit(const List<Value>&) override { target = -1; }
  void OnPreStart(Npc* npc) override;
  Toils GetToilList() override;
  void OnToilFinish(ToilBase* toil, g_emJobToilState how) override;
  Str GetDesc() override;
  int GetWalkableAndStayOkNode(Npc* npc, int r) const;
};

// Whoever doesn't belong here walks off the map and is gone. Raiders take something along.
class JobLeaveMap : public JobBase {
  GAME_CLASS(JobLeaveMap)
 public:
  bool Rob = false;
  SAVED int BuildingId = 0;  // to be set on fire
  SAVED int ItemID = 0;      // to be robbed

  void OnInit(const List<Value>& objs) override;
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

  void OnInit(const List<Value>& objs) override;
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

  void OnInit(const List<Value>& objs) override;

 protected:
  void tellStory() override;
};

// --- Exploring ---

// Step by step into the dark, towards the order's cell.
class JobExplore : public JobBase {
  GAME_CLASS(JobExplore)
 public:
  SAVED bool gohome = false;
  SAVED bool needgohome = false;  // nothing left to eat or drink, or tired
  SAVED List<int> lisKey = List<int>::make();
  SAVED float eat = 0;  // seconds left of a meal
  Ref<ItemThing> food;

  void OnInit(const List<Value>& objs) override;
  Toils GetToilList() override;
  void OnToilFinish(ToilBase* toil, g_emJobToilState how) override;
  void OnToilBegin(ToilBase* toil) override;
  void OnEnterJob(KStateQUnit* unit) override;
  void OnStepJob(float dt, KStateQUnit* unit) override;
  void OnLeaveJob(KStateQUnit* unit) override;
  void OnAfterLoad(SL_Job* data) override;
  void OnGetSaveData(SL_Job* data) override;
  Str GetDesc() override;

 private:
  int nextStep();
  float darkCost(const List<int>& path) const;
  ItemThing* provision(const char* tag) const;
  bool goesOn() const;
  void listen();
  void OnChangeKey(int);
};

// A journey into the outer world and back.
class JobLeave2Explore : public JobBase {
  GAME_CLASS(JobLeave2Explore)
 public:
  SAVED bool backing = false;
  SAVED bool point = false;  // back to where the gains are put down

  void OnInit(const List<Value>& objs) override;
  Toils GetToilList() override;
  void OnToilFinish(ToilBase* toil, g_emJobToilState how) override;
  void OnToilBegin(ToilBase* toil) override;
  void OnEnterJob(KStateQUnit* unit) override;
  void OnStepJob(float dt, KStateQUnit* unit) override;
  void OnLeaveJob(KStateQUnit* unit) override;

 private:
  void setOut();
  void comeBack();
};

// --- Rituals ---

class JobDiMuWish : public JobBase {
  GAME_CLASS(JobDiMuWish)
 public:
  class Pick : public Object {
    GAME_CLASS(Pick, RECORD)
   public:
    int thingid = 0;
    int count = 0;

    UNSAVED ItemThing* get_item() const;
  };
  SAVED List<Ref<Pick>> picks = List<Ref<Pick>>::make();

  void OnPreStart(Npc* npc) override;
  Toils GetToilList() override;
  void OnLeaveJob(KStateQUnit* unit) override;
};

class JobJGTunShi : public JobBase {
  GAME_CLASS(JobJGTunShi)
 public:
  Toils GetToilList() override;
  void OnLeaveJob(KStateQUnit* unit) override;
  HIDDEN bool onAct(const Str& act, ToilDo* toil, bool did) override;
};

}  // namespace Tolvaran
