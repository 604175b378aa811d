#include "game/runtime_var.h"

#include <cfloat>
#include <cmath>
#include <span>

#include "core/object/class.h"
#include "core/script/limits.h"
#include "defs/npc_damage_pack_unit.h"
#include "game/added_effects.h"
#include "game/effect_of_mod.h"
#include "game/kinds_of_game.h"
#include "game/rule_of_mod.h"
#include "game/set_by_mods.h"
#include "lua/lua_mgr.h"
#include "mods/mod_faults.h"
#include "mods/mods_mgr.h"
#include "story/mutations/card_defs.h"
#include "story/mutations/effects.h"
#include "story/mutations/lasting_effects.h"
#include "story/mutations/world_effects.h"

// What mods make of the rules is noted beside the game's own values, so that it can rest while a mod is off. What a mod
// sets while a game begins isn't saved, as it does so each time, nor is what it makes of the same rules later. What
// else it sets later is saved, waits while the game is loaded, and is laid over the rest in endStart. The class of a
// thing or an effect, the bearer, may do with each load what it did before, or remember that it has: what it sets anew
// takes the place of what it had set. At the bearer's end its script takes that back; endBearer sees to what it can't.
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

static bool isOfMod(NpcDamagePackUnit* harm) { return harm && !harm->Mod.empty(); }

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

void RuntimeVar::Load() {
  SetsAnew = true;
  RulesOfMods.RemoveAll([](auto& one) { return !one || isAuthorLost(one->Mod); });
  for (auto& one : RulesOfMods) one->isInForce = false;  // a journey goes on with the record of home
  for (auto& [name, rule] : std::exchange(OfMods, nullptr)) {
    const Member* member = rule && !isAuthorLost(rule->Mod) ? ruleCalled(name) : nullptr;
    if (!member) continue;
    rule->Rule = name;
    rule->From = member->get(this).toDouble();
    RulesOfMods.Add(rule);
  }
  const auto noteUpdate = [](auto& one) {
    if (!one) return;
    one->Mod = ModsMgr::NameNow(one->Mod);
    one->IsFormer = one->IsFormer || goneMods.changed.contains(one->Mod);
  };
  for (auto& one : RulesOfMods)
    if (one->Sum == 0) one->Sum = one->Value - one->From;  // older saves don't have it
  std::ranges::for_each(RulesOfMods, noteUpdate);
  std::ranges::for_each(EffectsOfMods, noteUpdate);
  std::ranges::for_each(EnvDamage, noteUpdate);
  waitingHarms = List<Ref<NpcDamagePackUnit>>::make();
  EnvDamage.RemoveAll([&](auto& harm) {
    if (!isOfMod(harm)) return false;
    harm->isOfStart = !IsWithoutStart;  // or perhaps not: endStart sees
    if (!isAuthorLost(harm->Mod)) waitingHarms.Add(harm);
    return true;
  });
  AddedEffects::load(*this);
  IsWithoutStart = false;
  // Of all effects only these two kinds keep sums that aren't saved.
  dicBanWorkKind = nullptr;
  ThunderComingIncreaseAddp = 0;
  BanNpcJob.Load();
  ThunderComingIncrease.Load();
}

static bool isScale(const Member& member) {
  static const Ref<RuntimeVar> untouched = usual();
  return member.get(untouched).toDouble() == 1;
}

// What somebody who made `value` of `from` makes of `now`: of what is usually 1 a part of it, of other numbers a sum
static double changed(const Member& member, double now, double from, double value) {
  if (now == from) return value;
  const double scaled = isScale(member) && from != 0 ? now * value / from : INFINITY;
  return std::abs(scaled) < FLT_MAX ? scaled : now + value - from;
}

static bool isSameNumber(double a, double b) {
  constexpr double Rounding = 1e-5;
  return std::abs(a - b) <= Rounding * std::max(1.0, std::abs(b));
}

static bool hasTakenBack(const RuleOfMod& one) { return isSameNumber(one.Value, one.From) || isSameNumber(one.Sum, 0); }

// As the rule itself can hold it: else the difference would count as a change by the game.
static double rounded(const Member& member, double value) {
  return member.type->kind == Kind::Float ? float(value) : value;
}

static void layOver(RuleOfMod& one, const Member& member, double now) {
  constexpr double AlmostNothing = 0x1p-100;  // of 0 nobody could tell any more which part the mod had made of it
  now = rounded(member, now);
  if (now == 0 && isScale(member)) now = AlmostNothing;
  one.Value = rounded(member, one.adds ? now + one.Sum : changed(member, now, one.From, one.Value));
  one.From = now;
}

static void putInForce(RuleOfMod& one, const Member& member, RuntimeVar* rules) {
  layOver(one, member, member.get(rules).toDouble());
  member.set(rules, one.Value);
  one.Value = member.get(rules).toDouble();
  one.isInForce = true;
}

// Those that follow a change of a rule lie on what it has become.
static double settle(std::span<const Ref<RuleOfMod>> following, const Member& member, double now) {
  for (auto& one : following) {
    layOver(*one, member, now);
    now = one->Value;
  }
  return now;
}

// All that mods have made of a rule now. What the game has added to it since then goes beneath.
static std::vector<Ref<RuleOfMod>> changesOf(RuntimeVar* rules, const Member& member) {
  std::vector<Ref<RuleOfMod>> all;
  for (auto& one : rules->RulesOfMods)
    if (one->isInForce && one->Rule == member.name) all.push_back(one);
  const double added = all.empty() ? 0 : member.get(rules).toDouble() - all.back()->Value;
  if (added != 0 && std::isfinite(added)) {  // a mod may have made it infinite
    member.set(rules, settle(all, member, all.front()->From + added));
    all.back()->Value = member.get(rules).toDouble();
  }
  return all;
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
  const Str mod = ModFaults::modAtWork(), bearer = bearerAtWork();
  const double now = member->get(this).toDouble();
  const double value = member->type->kind == Kind::Float ? float(written.toDouble()) : double(int(written.toWhole()));
  const auto all = changesOf(this, *member);
  auto own = std::ranges::find_if(all, [&](auto& one) { return one->Mod == mod && one->Bearer == bearer; });
  const bool isOfStart = setsAtStart(*this) || (own != all.end() && (*own)->isOfStart);
  if (own != all.end() && isSameNumber((*own)->Value / (*own)->From, 1)) {  // all taken back: it begins anew, on top
    RulesOfMods.Remove(*own);
    own = all.end();
  }
  if (own != all.end()) {
    (*own)->isOfStart = isOfStart;
    const double added = value - now, scaled = changed(*member, (*own)->Value, now, value);
    (*own)->Sum += added;
    if ((*own)->adds || (isSameNumber((*own)->Sum, 0) && !isSameNumber(scaled, (*own)->From))) {
      const auto shift = [&](double& number) { number = rounded(*member, number + added); };
      shift((*own)->Value);
      for (auto& one : std::span(own + 1, all.end())) {
        shift(one->From);
        shift(one->Value);
      }
    } else {
      (*own)->Value = rounded(*member, scaled);
      settle({own + 1, all.end()}, *member, (*own)->Value);
    }
    all.back()->Value = value;
    return;
  }
  Ref one = new RuleOfMod;
  one->Rule = name;
  one->Mod = mod;
  one->Bearer = bearer;
  one->From = now;
  one->Value = value;
  one->Sum = value - now;
  one->isOfStart = isOfStart;
  one->isInForce = true;
  RulesOfMods.Add(one);
}

void RuntimeVar::settleMods() {
  for (auto& one : RulesOfMods)
    if (const Member* member = one->isInForce ? ruleCalled(one->Rule) : nullptr) changesOf(this, *member);
}

void RuntimeVar::takeOverStart(RuntimeVar* former) {
  if (former == this || former->IsWithoutStart) return;
  for (auto& one : former->RulesOfMods) {
    putInForce(*one, *ruleCalled(one->Rule), this);
    RulesOfMods.Add(one);
  }
  AddedEffects::takeOverStart(*this, *former);
  for (auto& harm : former->EnvDamage)
    if (isOfMod(harm)) EnvDamage.Add(harm);
}

// The map has just begun, or the game at home was loaded as it was at the party's departure. What mods have set since
// comes along, and waits for endStart.
void RuntimeVar::takeOverLater(RuntimeVar* former, int firstNewThing) {
  const auto waits = [](auto& one) { return !one->isOfStart && !one->isInForce; };
  RulesOfMods.RemoveAll(waits);
  for (auto& one : former->RulesOfMods) {
    if (one->isOfStart) continue;
    one->isInForce = false;
    markFound(*one, firstNewThing);
    RulesOfMods.Add(one);
  }
  waitingHarms.RemoveAll([](auto& harm) { return !harm->isOfStart; });
  for (auto& harm : former->EnvDamage) {
    if (!isOfMod(harm)) continue;
    markFound(*harm, firstNewThing);
    waitingHarms.Add(harm);
  }
  AddedEffects::takeOverLater(*this, *former, firstNewThing);
}

static void eachThatWaits(RuntimeVar& rules, const auto& use) {
  use(rules.RulesOfMods);
  use(rules.waitingHarms);
  use(rules.EffectsOfMods);
}

// What the former one has changed is the other's from now on, and so is what it has left for later, such as a planned
// script.
void passToBearer(RuntimeVar& rules, const Str& former, const Str& now) {
  rules.heirs.Remove(now);  // it may have gone there and back
  rules.heirs[former] = now;
  const auto pass = [&](auto& all) {
    for (auto& one : all)
      if (one && one->Bearer == former) one->Bearer = now;
  };
  eachThatWaits(rules, pass);
  pass(rules.EnvDamage);
}

void RuntimeVar::followFound(int formerNumber, int number) {
  passToBearer(*this, foundBearer(bearerOf(formerNumber)), bearerOf(number));
}

static void takeOut(RuntimeVar& rules, const Ref<RuleOfMod>& rule) {
  if (const Member* member = rule->isInForce ? ruleCalled(rule->Rule) : nullptr) {
    const auto all = changesOf(&rules, *member);
    member->set(&rules, settle({std::ranges::find(all, rule) + 1, all.end()}, *member, rule->From));
  }
  rules.RulesOfMods.Remove(rule);
}

static bool isRuleRepeatedBy(const RuleOfMod& old, const RuleOfMod& one) {
  return !old.isInForce && one.isInForce && one.Rule == old.Rule && one.Mod == old.Mod && one.Bearer == old.Bearer;
}

// What a mod does at the start, and a thing's class with each load, takes the place of what the save has of it. Older
// saves don't tell what a mod did at the start.
static void dropRepeated(RuntimeVar& rules) {
  const auto drop = [](auto& olds, const auto& all, const auto& isRepeatedBy) {
    olds.RemoveAll([&](auto& old) {
      return std::ranges::any_of(all, [&](auto& one) { return one && isRepeatedBy(*old, *one); });
    });
  };
  AddedEffects::dropRepeated(rules);
  for (auto& one : rules.RulesOfMods.copy()) {
    Ref old = one->isOfStart ? nullptr : rules.RulesOfMods.Find([&](auto& o) { return isRuleRepeatedBy(*o, *one); });
    if (!old) continue;
    // What it does to two different numbers tells whether it adds or multiplies.
    const bool isSamePart = isSameNumber(one->Value / one->From, old->Value / old->From);
    const bool isSameSum = isSameNumber(one->Sum, old->Sum);
    takeOut(rules, one);                         // and follows in the place of the old one: saves keep their order
    if (!isSamePart && !isSameSum) *old = *one;  // else the old numbers stay: new ones are rounded anew
    old->adds = !isSamePart && isSameSum;
    old->IsFormer = one->IsFormer;
    old->isInForce = false;
  }
  drop(rules.RulesOfMods, rules.RulesOfMods, isRuleRepeatedBy);
  drop(rules.waitingHarms, rules.EnvDamage,
       [](auto& old, auto& one) { return (old.isOfStart || haveOneBearer(old, one)) && one.Mod == old.Mod; });
}

static void bringBackRules(RuntimeVar* rules) {
  // Those that wait follow the others.
  rules->RulesOfMods.Sort([](auto& a, auto& b) { return a->isInForce > b->isInForce; });
  for (auto& one : rules->RulesOfMods) {
    const Member* member = one->isInForce || !isAuthorThere(one->Mod) ? nullptr : ruleCalled(one->Rule);
    if (!member) continue;
    changesOf(rules, *member);
    putInForce(*one, *member, rules);
  }
}

void RuntimeVar::endStart() {
  if (!std::exchange(SetsAnew, false)) return;
  IsWithoutStart = true;
  for (auto& harm : EnvDamage)
    if (isOfMod(harm)) harm->isOfStart = true;
  dropRepeated(*this);
  if (!onSpecialMap())  // whatever else was found has got its number by now
    eachThatWaits(*this, [](auto& all) { all.RemoveAll([](auto& one) { return isOfFoundThing(*one); }); });
  bringBackRules(this);
  waitingHarms.RemoveAll([&](auto& harm) {
    if (!isAuthorThere(harm->Mod)) return false;
    harm->isOfStart = false;
    EnvDamage.Add(harm);
    return true;
  });
  AddedEffects::bringBack(*this);
}

// As long as its script hasn't changed, that has taken back what it had to, maybe by a button. What it set before an
// update, or what waits for a mod that isn't there, nobody else can end.
void RuntimeVar::endBearer(const Str& bearer, bool isUntold) {
  const auto isIts = [&](auto& one) { return one && one->Bearer == bearer; };
  const auto ends = [&](auto& one) { return isIts(one) && (isUntold || isForsaken(*one) || hasTakenBack(*one)); };
  bool isTakenBack = true;
  while (Ref rule = RulesOfMods.Find(ends)) {
    isTakenBack = isTakenBack && hasTakenBack(*rule);
    takeOut(*this, rule);
  }
  if (!isTakenBack && LuaMgr::Instance) LuaMgr::Instance->endBearer(bearer);
  AddedEffects::endBearer(*this, bearer, isUntold);
  EnvDamage.RemoveAll([&](auto& harm) { return isIts(harm) && (isUntold || harm->IsFormer); });
  waitingHarms.RemoveAll(isIts);
}

void RuntimeVar::beginAnew() {
  *this = *forSave();
  Load();
}

Ref<RuntimeVar> RuntimeVar::forSave() {
  Ref saved = new RuntimeVar(*this);
  saved->IsWithoutStart = true;
  const auto isOfStart = [](auto& one) { return one && one->isOfStart; };
  const auto isTakenBack = [](auto& one) { return one->Value == one->From; };
  if (EnvDamage) saved->EnvDamage = EnvDamage.copy();
  saved->EnvDamage.RemoveAll(isOfStart);
  if (!waitingHarms.empty()) saved->EnvDamage.AddRange(waitingHarms);
  AddedEffects::forSave(*saved);
  for (auto& one : RulesOfMods)
    if (const Member* member = one->isInForce ? ruleCalled(one->Rule) : nullptr)
      member->set(saved, changesOf(this, *member).front()->From);
  saved->RulesOfMods = RulesOfMods.copy();
  saved->RulesOfMods.RemoveAll([&](auto& one) { return isOfStart(one) || isTakenBack(one); });
  return saved;
}

}  // namespace Tolvaran

#include "game/runtime_var.inc"
