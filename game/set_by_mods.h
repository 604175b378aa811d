#pragma once
#include "game/runtime_var.h"
#include "game/script_bearer.h"
#include "mods/mods_in_saves.h"

// Whose is what mods' scripts have made of the rules: a RuleOfMod, an EffectOfMod, or a harm of the land.

namespace Tolvaran {

// Whose it is can't always be told: then it goes with the first mod that had scripts.
inline bool isAuthorLost(const Str& mod) { return mod.empty() && goneMods.hadScripts; }
inline bool isAuthorThere(const Str& mod) { return !goneMods.haveLeft(mod); }

inline bool haveOneBearer(const auto& a, const auto& b) { return !a.Bearer.empty() && a.Bearer == b.Bearer; }
inline Str foundBearer(const Str& bearer) { return "found " + bearer.str(); }  // see RuntimeVar::takeOverLater
inline bool isOfFoundThing(const auto& one) { return one.Bearer.sv().starts_with("found "); }
inline void markFound(auto& one, int firstNewThing) {
  if (std::atoi(one.Bearer.c_str()) >= firstNewThing) one.Bearer = foundBearer(one.Bearer);
}
void passToBearer(RuntimeVar& rules, const Str& former, const Str& now);
inline bool isForsaken(const auto& one) { return one.IsFormer || !one.isInForce; }  // its bearer can't take it back

// What a thing or an effect does while a game is loaded is saved all the same, and takes the place of what it did
// before: it may also remember that, and leave it as it is. What it only plans then comes too late for that.
inline bool setsAtStart(const RuntimeVar& rules) {
  return rules.SetsAnew && (rules.IsWithoutStart || bearerAtWork().empty());
}

}  // namespace Tolvaran
