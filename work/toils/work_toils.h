/*
 * Declares the toils for work on plants, rocks, free spaces, floors and animals. A job gives each
 * its target or cell key in the constructor, and the default constructors leave the fields to be
 * filled later, as when loading. The enter, step and leave overrides then do the work in that
 * order. ToilMine and ToilPlant use their target without a null check, while ToilCutoff, ToilSeach
 * and ToilSlaughter test it before use.
 */
#pragma once
// The work itself, at a thing that the worker stands beside.
#include "things/buildings/building_thing.h"
#include "things/plants/plant_thing.h"
#include "things/space_thing.h"
#include "work/toils/toil_on.h"

namespace Tolvaran {

// Wears a rock down; the wear stays with the rock.
class ToilMine : public ToilNeeding<PlantThing> {
  GAME_CLASS(ToilMine)
 public:
  ToilMine() = default;
  explicit ToilMine(PlantThing* rock) : ToilNeeding(rock) {}
  Str get_ToilAnimation() const override;
  void OnEnterToil(KStateQUnit* unit) override;
  void OnStepToil(float dt, KStateQUnit* unit) override;
  void OnLeaveToil(KStateQUnit* unit) override;
  void OnNpcStoryTrigger() override;
  Str GetDesc() override;
  Str GetToilKey() override { return "mine"; }
};

// Fells a tree or clears a smaller plant. It ends when its time is up or the plant's health runs
// out, whichever comes first.
class ToilCutoff : public ToilOn<PlantThing> {
  GAME_CLASS(ToilCutoff)
 public:
  // Matters only for a living plant, since a dead one is removed either way.
  SAVED bool remove = false;  // leaves no stump

  ToilCutoff() = default;
  ToilCutoff(PlantThing* plant, bool remove) : ToilOn(plant), remove(remove) {}
  Str get_ToilAnimation() const override;
  void OnAfterLoad(SL_Toil* data) override;
  void OnEnterToil(KStateQUnit* unit) override;
  void OnStepToil(float dt, KStateQUnit* unit) override;
  void OnLeaveToil(KStateQUnit* unit) override;
  void OnNpcStoryTrigger() override;
  Str GetDesc() override;
  Str GetToilKey() override { return "cutoff"; }

 private:
  // Decides whether an axe is wanted, so the animation, the mood loss and the CutTree event all
  // hang on it.
  bool isTree() const;
};

// Takes a fixed time, then drops what the plant holds and removes it.
class ToilSeach : public ToilOn<PlantThing> {
  GAME_CLASS(ToilSeach)
 public:
  ToilSeach() = default;
  explicit ToilSeach(PlantThing* plant) : ToilOn(plant) {}
  Str get_ToilAnimation() const override { return "gain"; }
  void OnStepToil(float dt, KStateQUnit* unit) override;
  void OnLeaveToil(KStateQUnit* unit) override;
  Str GetDesc() override;
  Str GetToilKey() override { return "seach"; }
};

// Brings in the crop but, unlike ToilCutoff, does not itself remove the plant.
class ToilHarvest : public ToilNeeding<PlantThing> {
  GAME_CLASS(ToilHarvest)
 public:
  // Set when the story call at half time has been made, so that later steps don't repeat it.
  bool isfristtalk = false;

  ToilHarvest() = default;
  explicit ToilHarvest(PlantThing* plant) : ToilNeeding(plant) {}
  HIDDEN static float yieldFor(Npc* npc);  // how many times what a plant bears somebody brings home
  Str get_ToilAnimation() const override { return "gain"; }
  void OnEnterToil(KStateQUnit* unit) override;
  void OnStepToil(float dt, KStateQUnit* unit) override;
  void OnLeaveToil(KStateQUnit* unit) override;
  Str GetDesc() override;
  Str GetToilKey() override { return "harvest"; }
};

// Sows a plant in a free space. The space gives the cell, plantdef the kind and the amount of
// work.
class ToilPlant : public ToilNeeding<SpaceThing> {
  GAME_CLASS(ToilPlant)
 public:
  // OnCheckCondition refuses a null def or one without Plant data; the step and leave code rely on
  // that and read it unchecked.
  SAVED Ref<ThingDef> plantdef;

  ToilPlant() = default;
  ToilPlant(SpaceThing* space, ThingDef* plant) : ToilNeeding(space), plantdef(plant) {}
  bool OnCheckCondition() override;
  Str get_ToilAnimation() const override;
  void OnEnterToil(KStateQUnit* unit) override;
  void OnStepToil(float dt, KStateQUnit* unit) override;
  void OnLeaveToil(KStateQUnit* unit) override;
  void OnNpcStoryTrigger() override;
  Str GetDesc() override;
  Str GetToilKey() override { return "plant"; }
};

// Has no target thing, as a floor is terrain: the cell key is all it works with.
class ToilRemoveFloor : public ToilBase {
  GAME_CLASS(ToilRemoveFloor)
 public:
  SAVED int key = 0;

  ToilRemoveFloor() = default;
  explicit ToilRemoveFloor(int key) : key(key) {}
  Str get_ToilAnimation() const override { return "wakeng"; }
  void OnStepToil(float dt, KStateQUnit* unit) override;
  void OnLeaveToil(KStateQUnit* unit) override;
  Str GetDesc() override;
  Str GetToilKey() override { return "removefloor"; }
};

// The target is an Npc, not a plant; if it is gone by the end, nothing happens.
class ToilSlaughter : public ToilOn<Npc> {
  GAME_CLASS(ToilSlaughter)
 public:
  ToilSlaughter() = default;
  explicit ToilSlaughter(Npc* animal) : ToilOn(animal) {}
  Str get_ToilAnimation() const override { return "slaughter"; }
  void OnStepToil(float dt, KStateQUnit* unit) override;
  void OnLeaveToil(KStateQUnit* unit) override;
  Str GetDesc() override;
  Str GetToilKey() override { return "slaughter"; }
};

}  // namespace Tolvaran
