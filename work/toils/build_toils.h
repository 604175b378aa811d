/*
 * Declares the timed work a unit does at a building, from raising it to working in it. ToilBuild,
 * ToilFixBuilding, ToilSetupBuilding and ToilMakeItem share the pace, the job check and the leave
 * step of ToilConstruction. ToilDismantle derives straight from ToilNeeding, so changes to
 * ToilConstruction do not reach it. Progress is made in OnStepToil, between an enter and a leave
 * step.
 */
#pragma once
// Building, repairing, setting up, taking down, and making things in a workshop.
#include "things/buildings/building_thing.h"
#include "work/toils/toil_on.h"

namespace Tolvaran {

// Used below only through pointers and references, so a forward declaration is enough here.
class BuildingProduceData;
// Declared without a base, a scoped enum has int beneath it; the full definition must keep int, or
// the two declarations conflict.
enum class g_emProduceKind;

// What toils at buildings share: the rate of work, a look for better jobs now and then, and what the worker learns.
class ToilConstruction : public ToilNeeding<BuildingThing> {
  GAME_CLASS(ToilConstruction)
 public:
  // Saved, unlike newjobT, which starts again from 0 in a restored toil.
  SAVED float Workload = 0;
  float newjobT = 0;

  using ToilNeeding::ToilNeeding;
  // ToilFixBuilding uses this as it is. An override in another derived toil replaces it, so its
  // effect is lost there unless the override calls it.
  void OnLeaveToil(KStateQUnit* unit) override;

 protected:
  float rate() const;
  bool betterJob(KStateQUnit* unit);  // more important work waits
};

class ToilBuild : public ToilConstruction {
  GAME_CLASS(ToilBuild)
 public:
  ToilBuild() = default;
  explicit ToilBuild(BuildingThing* building) : ToilConstruction(building) {}
  Str get_ToilAnimation() const override;
  void OnEnterToil(KStateQUnit* unit) override;
  void OnStepToil(float dt, KStateQUnit* unit) override;
  void OnLeaveToil(KStateQUnit* unit) override;
  void OnNpcStoryTrigger() override;
  Str GetDesc() override;
  Str GetToilKey() override { return "build"; }
};

class ToilFixBuilding : public ToilConstruction {
  GAME_CLASS(ToilFixBuilding)
 public:
  ToilFixBuilding() = default;
  explicit ToilFixBuilding(BuildingThing* building) : ToilConstruction(building) {}
  Str get_ToilAnimation() const override { return "CutStone"; }
  void OnStepToil(float dt, KStateQUnit* unit) override;
  Str GetDesc() override;
  Str GetToilKey() override { return "fixbuilding"; }
};

class ToilSetupBuilding : public ToilConstruction {
  GAME_CLASS(ToilSetupBuilding)
 public:
  ToilSetupBuilding() = default;
  // The building is looked up by id once, at construction; the toil keeps the result, not the id.
  explicit ToilSetupBuilding(int id) : ToilConstruction(thingOf<BuildingThing>(id)) {}
  Str get_ToilAnimation() const override;
  void OnAfterLoad(SL_Toil* data) override;
  void OnEnterToil(KStateQUnit* unit) override;
  void OnStepToil(float dt, KStateQUnit* unit) override;
  void OnLeaveToil(KStateQUnit* unit) override;
  Str GetDesc() override;
  Str GetToilKey() override { return "setupbuilding"; }
};

class ToilDismantle : public ToilNeeding<BuildingThing> {
  GAME_CLASS(ToilDismantle)
 public:
  // Not saved, so it is false again in a restored toil.
  bool fristtalk = false;

  ToilDismantle() = default;
  explicit ToilDismantle(BuildingThing* building) : ToilNeeding(building) {}
  Str get_ToilAnimation() const override { return "CutStone"; }
  void OnEnterToil(KStateQUnit* unit) override;
  void OnStepToil(float dt, KStateQUnit* unit) override;
  void OnLeaveToil(KStateQUnit* unit) override;
  Str GetDesc() override;
  Str GetToilKey() override { return "dismantle"; }
};

// One batch of the first task of a workshop, in which the worker sits.
class ToilMakeItem : public ToilConstruction {
  GAME_CLASS(ToilMakeItem)
 public:
  // No enumerator can be named from the declaration above, so {} gives the value 0 until the
  // constructor or a load sets it.
  SAVED g_emProduceKind kind = {};
  SAVED Str Target;       // what a recipe of pills or treasures makes
  float secondsLeft = 0;  // at the present pace

  ToilMakeItem() = default;
  // In kind(kind) the outer name is the member and the inner one the parameter. Target stays empty
  // here and has to be set separately.
  ToilMakeItem(BuildingThing* building, g_emProduceKind kind) : ToilConstruction(building), kind(kind) {}
  void OnEnterToil(KStateQUnit* unit) override;
  void OnStepToil(float dt, KStateQUnit* unit) override;
  void OnLeaveToil(KStateQUnit* unit) override;
  void OnNpcStoryTrigger() override;
  Str GetDesc() override;
  Str GetToilKey() override;

 private:
  struct Chances {
    float success = 1, yield = 1;
  };
  float speedFactor() const;
  Chances chances(BuildingProduceData* task) const;
  void NpcStory(const char* outcome, const Str& text);
  void succeeded(const List<Ref<ItemThing>>& items, const Str& name);
  void failed(const BuildingProduceData& task);
  void dropFailure(const Str& item, const Str& stuff, int count);
};

}  // namespace Tolvaran
