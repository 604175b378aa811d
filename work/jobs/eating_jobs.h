/*
 * Declares the jobs in which a worker eats or drinks something on an order, each building its own
 * toil list. JobEatFood, JobDrinkWater and JobEatPracticeFood keep where the meal is as a number,
 * next to references to what is consumed.
 */
#pragma once
// Food and drink.
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "work/jobs/ordered_job.h"

namespace Tolvaran {

class JobEatFood : public OrderedJob {
  GAME_CLASS(JobEatFood)
 public:
  int where = 0;  // CommandEatFood::Where
  Ref<ItemThing> item;
  // A cell key rather than a reference, as terrain is no Thing that a Ref could hold.
  int terrainkey = 0;

  void OnInit(const List<Value>& objs) override;
  Toils GetToilList() override;
  void OnEnterJob(KStateQUnit* unit) override;
  void OnToilFinish(ToilBase* toil, g_emJobToilState how) override;
};

class JobDrinkWater : public OrderedJob {
  GAME_CLASS(JobDrinkWater)
 public:
  int where = 0;  // CommandDrinkWater::Where
  Ref<ItemThing> item;
  Ref<BuildingThing> building;
  int terrainkey = 0;

  void OnInit(const List<Value>& objs) override;
  Toils GetToilList() override;
  void OnLeaveJob(KStateQUnit* unit) override;
};

class JobEatPracticeFood : public OrderedJob {
  GAME_CLASS(JobEatPracticeFood)
 public:
  int where = 0;  // 1: in the bag
  Ref<ItemThing> item;

  void OnInit(const List<Value>& objs) override;
  Toils GetToilList() override;
};

// Has no fields and no OnInit of its own, so whatever its toils and its enter and leave steps
// share must sit in the order, the worker or the base class.
class JobEatItem : public OrderedJob {
  GAME_CLASS(JobEatItem)
 public:
  Toils GetToilList() override;
  void OnEnterJob(KStateQUnit* unit) override;
  void OnLeaveJob(KStateQUnit* unit) override;
};

}  // namespace Tolvaran
