#include "game/runtime_var.h"

#include "core/object/class.h"

namespace Tolvaran {

namespace {
Ref<RuntimeVar>& current() {
  static Ref<RuntimeVar> var;
  return var;
}
}  // namespace

RuntimeVar* RuntimeVar::get_Var() {
  if (!current()) {
    current() = new RuntimeVar;
    classInfo()->applyDefaults(current());
  }
  return current();
}

void RuntimeVar::set_Var(RuntimeVar* v) { current() = v; }

void RuntimeVar::Load() { LATER("effects of a loaded game"); }

Ref<RuntimeVar> RuntimeVar::CopyToRPG() const {
  Ref copy = new RuntimeVar;
  copy->ToHumanThunderDelay = ToHumanThunderDelay;
  copy->ExtraFuActive = ExtraFuActive;
  copy->ZhuJiValueAddP = ZhuJiValueAddP;
  copy->StageValueAddP = StageValueAddP;
  copy->ThunderComingIncreaseAddp = ThunderComingIncreaseAddp;
  return copy;
}

}  // namespace Tolvaran

#include "game/runtime_var.inc"
