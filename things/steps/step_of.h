/*
 * Adapts the untyped calls of ThingStepBase to one class of things. Each entry point casts the
 * thing through own and hands it to a typed hook that subclasses override; on a mismatch the hook
 * is skipped, and Step ends the step. Owner is reported to the reference visitor and released with
 * the other references.
 */
#pragma once
#include "things/thing.h"

namespace Tolvaran {

// A step for one class of things; on any other it goes at once.
template <class T>
class StepOf : public ThingStepBase {
 public:
  Ref<T> Owner;

  void AfterLoad(Thing* t) override {
    if (T* mine = own(t)) OnAfterLoad(mine);
  }
  void Enter(Thing* t, const List<Value>& objs) override {
    if (T* mine = own(t)) OnEnter(mine, objs);
  }
  void Leave(Thing* t) override {
    if (T* mine = own(t)) OnLeave(mine, {});
  }
  ThingStepRes Step(Thing* thing, float dt) override {
    T* mine = own(thing);
    return mine ? OnStep(mine, dt) : ThingStepRes::emDestroySelf;
  }
  virtual void OnEnter(T*, const List<Value>&) {}
  virtual void OnLeave(T*, const List<Value>&) {}
  virtual void OnAfterLoad(T*) {}
  virtual ThingStepRes OnStep(T*, float /*dt*/) { return ThingStepRes::emDestroySelf; }
  static void MarkDirty(Thing* thing) { thing->tellUpdate(); }

  // Members of templates are not described.
  void visitReferences(ReferenceVisitor& visitor) const override {
    ThingStepBase::visitReferences(visitor);
    if (Owner) visitor.visit(Owner);
  }
  void dropReferences() override {
    ThingStepBase::dropReferences();
    Owner = nullptr;
  }

 private:
  T* own(Thing* t) {
    T* mine = as<T>(t);
    // Only the first thing of the right class is kept; after a mismatch Owner stays null.
    if (!Owner) Owner = mine;
    return mine;
  }
};

}  // namespace Tolvaran
