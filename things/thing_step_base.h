#pragma once
// Small objects that are stepped with a thing until they ask to go, or ask for the thing to go.
#include "core/json/live_object.h"
#include "save/records/sl_thing_step.h"

namespace Tolvaran {

class Thing;

enum class ThingStepRes { emContinue, emDestroySelf, emDestroyThing };

class ThingStepBase : public SLClassDataAddion<SLThingStep> {
  GAME_CLASS(ThingStepBase)
 public:
  ThingStepBase();
  ~ThingStepBase() override;
  Ref<SLThingStep> GetSaveData() override;
  void LoadSaveData(SLThingStep*) override {}
  virtual void AfterLoad(Thing*) {}
  virtual void Enter(Thing*, const List<Value>&) {}
  virtual void Leave(Thing*) {}
  virtual ThingStepRes Step(Thing*, float /*dt*/) { return ThingStepRes::emDestroySelf; }
};

}  // namespace Tolvaran
