#include "game/runtime_var.h"

#include <set>

#include "core/object/class.h"
#include "core/script/limits.h"
#include "defs/npc_damage_pack_unit.h"
#include "game/effect_of_mod.h"
#include "game/rule_of_mod.h"
#include "mods/mod_faults.h"
#include "mods/mods_in_saves.h"
#include "mods/mods_mgr.h"
#include "story/mutations/card_defs.h"
#include "story/mutations/effects.h"
#include "story/mutations/lasting_effects.h"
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

// What a script adds anew with each start has acted before: that is in the save. The answer is its former number, or 0.
int takeFormer(RuntimeVar& rules, const char* collection, IRvEffect* added) {
  if (rules.haveScriptsBegun || rules.EffectsOfMods.empty()) return 0;
  const Str mod = ModFaults::modAtWork();
  for (int i = 0; i < rules.EffectsOfMods.Count(); ++i) {
    const Ref<EffectOfMod> one = rules.EffectsOfMods[i];
    if (one->isInForce || !one->AtStart || one->Collection != collection || one->Mod != mod) continue;
    if (toJson(one->effect.get()) != toJson(added)) continue;
    rules.EffectsOfMods.RemoveAt(i);
    return one->ID;
  }
  return 0;
}

template <class T>
Ref<EffectCollection> forScripts(RuntimeVar* owner, const char* name, RuntimeVarMultiEffectCollect<T>& effects) {
  auto view = make<EffectCollection>();
  view->all = [keep = Ref(owner), &effects] {
    auto copy = Dict<int, Ref<IRvEffect>>::make();
    for (auto& [id, effect] : effects) copy[id] = effect;
    return copy;
  };
  view->add = [keep = Ref(owner), name, &effects](IRvEffect* given) {
    auto effect = as<T>(given);
    if (!effect) throw std::invalid_argument("an effect of another kind");
    const int former = takeFormer(*keep, name, effect);
    const int id = former ? effects.bringBack(effect, former) : effects.Add(effect);
    keep->noteScript(name, id, effect);
    return id;
  };
  view->remove = [keep = Ref(owner), name, &effects](int id) {
    keep->EffectsOfMods.RemoveAll(
        [&](auto& one) { return one->isInForce && one->ID == id && one->Collection == name; });
    return effects.Remove(id);
  };
  return view;
}

template <class Use>
void eachCollection(RuntimeVar& rules, Use use) {
  use("EventIds", rules.EventIds);
  use("SpecialAbilities", rules.SpecialAbilities);
  use("EatFoodDrops", rules.EatFoodDrops);
  use("SchoolNpcModifier", rules.SchoolNpcModifier);
  use("BanNpcJob", rules.BanNpcJob);
  use("BanFightmapItem", rules.BanFightmapItem);
  use("AnimalToMonster", rules.AnimalToMonster);
  use("ThunderComingIncrease", rules.ThunderComingIncrease);
}

Ref<EffectCollection> collectionOf(RuntimeVar* rules, std::string_view wanted) {
  Ref<EffectCollection> found;
  eachCollection(*rules, [&](const char* name, auto& effects) {
    if (name == wanted) found = forScripts(rules, name, effects);
  });
  return found;
}

}  // namespace

Ref<EffectCollection> RuntimeVar::get_EventIds() { return collectionOf(this, "EventIds"); }
Ref<EffectCollection> RuntimeVar::get_SpecialAbilities() { return collectionOf(this, "SpecialAbilities"); }
Ref<EffectCollection> RuntimeVar::get_EatFoodDrops() { return collectionOf(this, "EatFoodDrops"); }
Ref<EffectCollection> RuntimeVar::get_SchoolNpcModifier() { return collectionOf(this, "SchoolNpcModifier"); }
Ref<EffectCollection> RuntimeVar::get_BanNpcJob() { return collectionOf(this, "BanNpcJob"); }
Ref<EffectCollection> RuntimeVar::get_BanFightmapItem() { return collectionOf(this, "BanFightmapItem"); }
Ref<EffectCollection> RuntimeVar::get_AnimalToMonster() { return collectionOf(this, "AnimalToMonster"); }
Ref<EffectCollection> RuntimeVar::get_ThunderComingIncrease() { return collectionOf(this, "ThunderComingIncrease"); }

RuntimeVar* RuntimeVar::get_Var() {
  if (!current()) current() = usual();
  return current();
}

void RuntimeVar::set_Var(RuntimeVar* v) { current() = v; }

// Whose it is can't always be told: then it goes with the first mod that had scripts.
static bool isThere(const Str& mod) { return mod.empty() || ModsMgr::Instance->FindMod(mod, {}, true); }
static bool isLost(const Str& mod) { return mod.empty() && goneMods.hadScripts; }

void RuntimeVar::Load() {
  haveScriptsBegun = false;
  for (auto& [name, rule] : OfMods.copy())
    if (!rule || isLost(rule->Mod)) OfMods.Remove(name);
  waitingHarms = List<Ref<NpcDamagePackUnit>>::make();
  EnvDamage.RemoveAll([&](auto& harm) {
    const bool isOfMod = harm && !harm->Mod.empty();
    if (isOfMod) waitingHarms.Add(harm);
    return isOfMod;
  });
  dicBanWorkKind = nullptr;  // of all values only these two kinds keep anything that isn't saved
  ThunderComingIncreaseAddp = 0;
  eachCollection(*this, [&]<class T>(const char* name, RuntimeVarMultiEffectCollect<T>& effects) {
    for (auto& one : EffectsOfMods) {
      if (!one || one->Collection != name) continue;
      one->effect = effects.get(one->ID);
      effects.Dict<int, Ref<T>>::Remove(one->ID);
    }
  });
  EffectsOfMods.RemoveAll([](auto& one) { return !one || !one->effect || isLost(one->Mod); });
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

// The game's own script changes rules for cards alone, and takes each change back when the card leaves. What a mod's
// effect has it change is that mod's.
static bool isChangeOfCard(lua_State* script) {
  if (!ScriptLimits::isCalledByGame(script)) return false;
  if (!scriptedEffect)
    throw LuaError(ScriptLimits::placeOfAuthor(script) + "there is no card of which this would be the effect", "");
  return scriptedEffect->LuaClass == "Tuning";
}

void RuntimeVar::noteScript(std::string_view name, const Value& written) {
  const Member* member = ruleCalled(name);
  lua_State* script = ScriptLimits::caller();
  if (!member || !script || isChangeOfCard(script)) return;
  if (!OfMods) OfMods = Dict<Str, Ref<RuleOfMod>>::make();
  auto& rule = OfMods[name];
  if (!rule) rule = new RuleOfMod;
  putInForce(*rule, *member, this, written);
  rule->Mod = ModFaults::modAtWork();
}

bool RuntimeVar::bringBackRulesOfMods() {
  bool any = false;
  for (auto& [name, rule] : OfMods) {
    const Member* member = rule && !rule->isInForce ? ruleCalled(name) : nullptr;
    if (!member || !isThere(rule->Mod)) continue;
    putInForce(*rule, *member, this, rule->Value);
    member->set(this, rule->last);
    any = true;
  }
  return any;
}

void RuntimeVar::noteScript(const char* collection, int id, IRvEffect* added) {
  lua_State* script = ScriptLimits::caller();
  if (!script || ScriptLimits::isCalledByGame(script)) return;
  Ref one = new EffectOfMod;
  one->Collection = collection;
  one->ID = id;
  one->effect = added;
  one->Mod = ModFaults::modAtWork();
  one->isInForce = true;
  one->AtStart = !haveScriptsBegun;
  if (!EffectsOfMods) EffectsOfMods = List<Ref<EffectOfMod>>::make();
  EffectsOfMods.Add(one);
}

static void bringBack(RuntimeVar& rules, EffectOfMod& one, bool stays) {
  eachCollection(rules, [&]<class T>(const char* name, RuntimeVarMultiEffectCollect<T>& effects) {
    auto effect = name == one.Collection ? as<T>(one.effect) : nullptr;
    if (!effect) return;
    one.ID = effects.bringBack(effect, one.ID);
    if (!stays) effects.Remove(one.ID);
  });
}

void RuntimeVar::bringBackEffectsOfMods() {
  haveScriptsBegun = true;
  std::set<std::pair<Str, Str>> setAnew;
  for (auto& one : EffectsOfMods)
    if (one->isInForce) setAnew.emplace(one->Mod, one->Collection);
  auto replaced = List<Ref<EffectOfMod>>::make();
  EffectsOfMods.RemoveAll([&](auto& one) {
    const bool isReplaced = !one->isInForce && one->AtStart && setAnew.contains({one->Mod, one->Collection});
    if (isReplaced) replaced.Add(one);
    return isReplaced;
  });
  for (auto& one : replaced) bringBack(*this, *one, /*stays=*/false);  // so that it takes back what it gave the sect
  for (auto& one : EffectsOfMods) {
    if (one->isInForce || !isThere(one->Mod)) continue;
    one->isInForce = true;
    one->AtStart = false;  // its script did so once
    bringBack(*this, *one, /*stays=*/true);
  }
}

static void addUnlessThere(List<Ref<NpcDamagePackUnit>>& harms, NpcDamagePackUnit* harm) {
  const auto parts = [](auto& of) { return std::tie(of->PartKind, of->PartName, of->Name, of->Rate, of->Mod); };
  if (!harms) harms = List<Ref<NpcDamagePackUnit>>::make();
  if (std::ranges::none_of(harms, [&](auto& one) { return parts(one) == parts(harm); })) harms.Add(harm);
}

void RuntimeVar::bringBackHarmsOfMods() {
  waitingHarms.RemoveAll([&](auto& harm) {
    const bool comesBack = isThere(harm->Mod);
    if (comesBack) addUnlessThere(EnvDamage, harm);
    return comesBack;
  });
}

Ref<RuntimeVar> RuntimeVar::forSave() {
  if (OfMods.empty() && EffectsOfMods.empty() && waitingHarms.empty()) return this;
  Ref saved = new RuntimeVar(*this);
  if (EnvDamage) saved->EnvDamage = EnvDamage.copy();
  for (auto& harm : waitingHarms) addUnlessThere(saved->EnvDamage, harm);
  eachCollection(*saved, [&]<class T>(const char* name, RuntimeVarMultiEffectCollect<T>& effects) {
    Dict<int, Ref<T>>& all = effects;
    all = all ? all.copy() : Dict<int, Ref<T>>::make();
    for (auto& one : EffectsOfMods) {
      if (one->isInForce || one->Collection != name) continue;
      while (all.ContainsKey(one->ID)) ++one->ID;
      all[one->ID] = as<T>(one->effect);
    }
  });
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
