#pragma once
#include "core/script/script_bearer.h"

namespace Tolvaran {

// Whose scripts run: "12" is a thing, "12 Fasting" an effect or a magic of a person, and "card 12" a card of heaven.
// What they do to the rules of the game is noted with it. Empty without mods: then nobody asks, and saves needn't tell.
Str bearerAtWork();
inline bool areBearersNoted = false;  // in this game
inline Str bearerOf(int thing) { return std::to_string(thing); }
inline Str bearerOf(int person, const Str& power) { return std::to_string(person) + " " + power.str(); }

// While it is raised, things are read only to be looked at: their classes don't begin.
inline bool isOnlyRead = false;

}  // namespace Tolvaran
