#pragma once
// Into the dark, and into the outer world.
#include "things/item_thing.h"
#include "work/jobs/ordered_job.h"

namespace Tolvaran {

// Step by step into the dark, towards the order's cell.
class JobExplore : public OrderedJob {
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
class JobLeave2Explore : public OrderedJob {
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
  Str GetDesc() override;

 private:
  void setOut();
  bool survives();
  void comeBack();
};

}  // namespace Tolvaran
