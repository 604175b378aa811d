#pragma once
#include "game/effect_of_mod.h"
#include "game/runtime_var.h"
#include "game/script_bearer.h"
#include "mods/mods_in_saves.h"

namespace Tolvaran {

// What mods' scripts add to the collections in RuntimeVar, such as SchoolNpcModifier: its operations of these names
// call them.
namespace AddedEffects {
void load(RuntimeVar& rules);
void takeOverStart(RuntimeVar& rules, const RuntimeVar& former);
void takeOverLater(RuntimeVar& rules, const RuntimeVar& former, int firstNewThing);
void dropRepeated(RuntimeVar& rules);  // in endStart, as the next
void bringBack(RuntimeVar& rules);
void endBearer(RuntimeVar& rules, const Str& bearer, bool isUntold);
void forSave(RuntimeVar& saved);
}  // namespace AddedEffects

// --- Whatever mods have done to the rules ---

// Whose it is can't always be told: then it goes with the first mod that had scripts.
inline bool isLost(const Str& mod) { return mod.empty() && goneMods.hadScripts; }
inline bool isThere(const Str& mod) { return !goneMods.haveLeft(mod); }

inline bool haveOneBearer(const auto& a, const auto& b) { return !a.Bearer.empty() && a.Bearer == b.Bearer; }
inline Str foundBearer(const Str& bearer) { return "found " + bearer.str(); }  // see RuntimeVar::takeOverLater
inline bool isFound(const auto& one) { return one.Bearer.sv().starts_with("found "); }
inline void markFound(auto& one, int firstNewThing) {
  if (std::atoi(one.Bearer.c_str()) >= firstNewThing) one.Bearer = foundBearer(one.Bearer);
}
inline bool isForsaken(const auto& one) { return one.IsFormer || !one.isInForce; }  // its bearer can't take it back

// What a thing or an effect does while a game is loaded is saved all the same, and takes the place of what it did
// before: it may also remember that, and leave it as it is.
inline bool isAtStart(const RuntimeVar& rules) { return rules.SetsAnew && scriptBearer.empty(); }

}  // namespace Tolvaran
