#include "game/runtime_var.h"

#include "core/object/class.h"
#include "story/mutations/effects.h"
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

template <class T>
Ref<EffectCollection> forScripts(RuntimeVar* owner, RuntimeVarMultiEffectCollect<T>& effects) {
  auto view = make<EffectCollection>();
  view->all = [keep = Ref(owner), &effects] {
    auto copy = Dict<int, Ref<IRvEffect>>::make();
    for (auto& [id, effect] : effects) copy[id] = effect;
    return copy;
  };
  view->add = [keep = Ref(owner), &effects](IRvEffect* given) {
    if (auto effect = as<T>(given)) return effects.Add(effect);
    throw std::invalid_argument("an effect of another kind");
  };
  view->remove = [keep = Ref(owner), &effects](int id) { return effects.Remove(id); };
  return view;
}

}  // namespace

Ref<EffectCollection> RuntimeVar::get_EventIds() { return forScripts(this, EventIds); }
Ref<EffectCollection> RuntimeVar::get_SpecialAbilities() { return forScripts(this, SpecialAbilities); }
Ref<EffectCollection> RuntimeVar::get_EatFoodDrops() { return forScripts(this, EatFoodDrops); }
Ref<EffectCollection> RuntimeVar::get_SchoolNpcModifier() { return forScripts(this, SchoolNpcModifier); }
Ref<EffectCollection> RuntimeVar::get_BanNpcJob() { return forScripts(this, BanNpcJob); }
Ref<EffectCollection> RuntimeVar::get_BanFightmapItem() { return forScripts(this, BanFightmapItem); }
Ref<EffectCollection> RuntimeVar::get_AnimalToMonster() { return forScripts(this, AnimalToMonster); }
Ref<EffectCollection> RuntimeVar::get_ThunderComingIncrease() { return forScripts(this, ThunderComingIncrease); }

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
