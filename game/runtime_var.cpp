#include "game/runtime_var.h"

#include "core/object/class.h"
#include "story/mutations/world_effects.h"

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

// Only these two kinds keep anything that isn't saved.
void RuntimeVar::Load() {
  dicBanWorkKind = nullptr;
  ThunderComingIncreaseAddp = 0;
  BanNpcJob.Load();
  ThunderComingIncrease.Load();
}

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
