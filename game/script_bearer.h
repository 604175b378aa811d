#pragma once

namespace Tolvaran {

// Whose class in a script the game calls: "12" is a thing, "12 Fasting" an effect or a magic of a person, and "card 12"
// a card of heaven. What that does to the rules of the game is noted with it.
inline Str scriptBearer;
inline Str bearerOf(int thing) { return std::to_string(thing); }
inline Str bearerOf(int person, const Str& power) { return std::to_string(person) + " " + power.str(); }

// A thing that has no number yet while its class begins
inline Ref<Object> newBearer;

// While it is raised, things are read only to be looked at: their classes don't begin.
inline bool isOnlyRead = false;

}  // namespace Tolvaran
