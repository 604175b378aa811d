#pragma once
// Jobs out of doors: the worker goes there, works, and finishes the order.
#include "things/plants/plant_thing.h"
#include "work/jobs/ordered_job.h"

namespace Tolvaran {

// The order is done when the job is.
class WorkJob : public OrderedJob {
  GAME_CLASS(WorkJob)
 public:
  void OnLeaveJob(KStateQUnit* unit) override;

 protected:
  template <class T>
  T* target() const {
    auto found = ownerAs<T>();
    requireTarget(found);
    return found;
  }

 private:
  static void requireTarget(bool found);
};

class JobMine : public WorkJob {
  GAME_CLASS(JobMine)
 public:
  Ref<PlantThing> Mine;
  void OnInit(const List<Value>&) override { Mine = target<PlantThing>(); }
  Toils GetToilList() override;
};

class JobHarvest : public WorkJob {
  GAME_CLASS(JobHarvest)
 public:
  Ref<PlantThing> Plant;
  void OnInit(const List<Value>&) override { Plant = target<PlantThing>(); }
  Toils GetToilList() override;
};

class JobCleanFloor : public WorkJob {
  GAME_CLASS(JobCleanFloor)
 public:
  Toils GetToilList() override;
};

// Felling and clearing; also without an order, when something stands in the way of other work.
class JobCutoff : public JobBase {
  GAME_CLASS(JobCutoff)
 public:
  Ref<PlantThing> Plant;
  List<Ref<PlantThing>> Plants;
  bool remove = false;
  HIDDEN void given(const List<Ref<PlantThing>>& more = {}, const Value& clears = {});
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  Toils GetToilList() override;
  void OnLeaveJob(KStateQUnit* unit) override;
};

class JobPlant : public WorkJob {
  GAME_CLASS(JobPlant)
 public:
  Toils GetToilList() override;
};

class JobRemoveFloor : public WorkJob {
  GAME_CLASS(JobRemoveFloor)
 public:
  Ref<SpaceThing> space;
  void OnInit(const List<Value>&) override;
  Toils GetToilList() override;
};

class JobSlaughter : public WorkJob {
  GAME_CLASS(JobSlaughter)
 public:
  Toils GetToilList() override;
  void OnLeaveJob(KStateQUnit* unit) override;
  HIDDEN bool onAct(const Str& act, ToilDo* toil, bool did) override;
};

}  // namespace Tolvaran
