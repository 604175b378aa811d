#pragma once
#include "core/object/set.h"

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

// Home is loaded as it was at the start of a journey, and then gets whoever comes back, and what he carries, as they
// are by now. So the classes of these, and of people's effects, begin only then: each would count twice.
inline bool awaitsTravellers = false;
inline Set<int> travellers;  // the party that set out last, and what it carried
inline bool isComingHome(int thing) { return awaitsTravellers && travellers.Contains(thing); }

}  // namespace Tolvaran
