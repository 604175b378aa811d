#pragma once
#include "things/thing.h"
#include "things/thing_by_id.h"
#include "work/toils/toil_base.h"

namespace Tolvaran {

// A toil at one thing, which is saved by its id.
template <class T>
class ToilOn : public ToilBase {
 public:
  Ref<T> target;

  ToilOn() = default;  // for loading
  explicit ToilOn(T* t) : target(t) {}
  void OnGetSaveData(SL_Toil* data) override { data->nP1 = idOf(target); }
  void OnAfterLoad(SL_Toil* data) override {
    if (data) target = thingOf<T>(data->nP1);
  }

  // Members of templates are not described.
  void visitReferences(ReferenceVisitor& visitor) const override {
    ToilBase::visitReferences(visitor);
    if (target) visitor.visit(target);
  }
  void dropReferences() override {
    ToilBase::dropReferences();
    target = nullptr;
  }
};

// A toil that needs its target. After loading, the target may be missing: it ended just before the save, or its mod was
// removed.
template <class T>
class ToilNeeding : public ToilOn<T> {
 public:
  using ToilOn<T>::ToilOn;
  bool lacksItsTarget() const override { return !this->target; }
};

}  // namespace Tolvaran
