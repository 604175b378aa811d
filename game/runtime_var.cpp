#include "game/runtime_var.h"

#include "core/object/class.h"
#include "core/script/limits.h"
#include "game/rule_of_mod.h"
#include "mods/mod_faults.h"
#include "mods/mods_mgr.h"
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

// Null unless it is a number
static const Member* ruleCalled(std::string_view name) {
  const Member* member = RuntimeVar::classInfo()->find(name);
  const bool isNumber = member && (member->type->kind == Kind::Int32 || member->type->kind == Kind::Float);
  return isNumber ? member : nullptr;
}

static double ownValue(const RuleOfMod& rule, double now) {
  return now == rule.last ? rule.own : rule.own + (now - rule.last);
}

static void putInForce(RuleOfMod& rule, const Member& member, RuntimeVar* rules, const Value& value) {
  const double now = member.get(rules).toDouble();
  rule.own = rule.isInForce ? ownValue(rule, now) : now;
  rule.isInForce = true;
  rule.last = member.type->kind == Kind::Float ? float(value.toDouble()) : int(value.toWhole());
}

void RuntimeVar::noteScript(std::string_view name, const Value& written) {
  const Member* member = ruleCalled(name);
  lua_State* script = ScriptLimits::caller();
  if (!member || !script || ScriptLimits::isCalledByGame(script)) return;  // a card's, which ends by itself
  if (!OfMods) OfMods = Dict<Str, Ref<RuleOfMod>>::make();
  auto& rule = OfMods[name];
  if (!rule) rule = new RuleOfMod;
  putInForce(*rule, *member, this, written);
  rule->Mod = ModFaults::modAtWork();
}

void RuntimeVar::bringBackRulesOfMods() {
  for (auto& [name, rule] : OfMods) {
    const Member* member = rule && !rule->isInForce ? ruleCalled(name) : nullptr;
    if (!member || !ModsMgr::Instance->FindMod(rule->Mod, {}, true)) continue;
    putInForce(*rule, *member, this, rule->Value);
    member->set(this, rule->last);
  }
}

Ref<RuntimeVar> RuntimeVar::forSave() {
  if (OfMods.empty()) return this;
  Ref saved = new RuntimeVar(*this);
  for (auto& [name, rule] : OfMods) {
    if (!rule || !rule->isInForce) continue;
    const Member* member = ruleCalled(name);
    rule->Value = member->get(this).toDouble();
    member->set(saved, ownValue(*rule, rule->Value));
  }
  return saved;
}

}  // namespace Tolvaran

#include "game/runtime_var.inc"
