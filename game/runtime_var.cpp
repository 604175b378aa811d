#include "game/runtime_var.h"

#include "core/object/class.h"
#include "story/mutations/world_effects.h"

namespace Tolvaran {

namespace {

Ref<RuntimeVar>& current() {
  static Ref<RuntimeVar> var;
  return var;
}

Ref<RuntimeVar> usual() {
  Ref var = new RuntimeVar;
  RuntimeVar::classInfo()->applyDefaults(var);
  return var;
}

}  // namespace

RuntimeVar* RuntimeVar::get_Var() {
  if (!current()) current() = usual();
  return current();
}

void RuntimeVar::set_Var(RuntimeVar* v) { current() = v; }

// Of all values only these two kinds keep anything that isn't saved.
void RuntimeVar::Load() {
  dicBanWorkKind = nullptr;
  ThunderComingIncreaseAddp = 0;
  BanNpcJob.Load();
  ThunderComingIncrease.Load();
}

Ref<RuntimeVar> RuntimeVar::CopyToRPG() const {
  Ref copy = usual();
  copy->ToHumanThunderDelay = ToHumanThunderDelay;
  copy->ExtraFuActive = ExtraFuActive;
  copy->ZhuJiValueAddP = ZhuJiValueAddP;
  copy->StageValueAddP = StageValueAddP;
  copy->ThunderComingIncreaseAddp = ThunderComingIncreaseAddp;
  return copy;
}

}  // namespace Tolvaran

#include "game/runtime_var.inc"
