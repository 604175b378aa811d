#pragma once
// Those who are on a journey to another map, and what becomes of their classes in scripts there and at home.

namespace Tolvaran {

class Npc;
class Thing;

// A party is away, or on its way there or back: the sect's game waits, and goes on afterwards.
bool isPartyAway();

void noteTravellers(const List<Ref<Npc>>& party);  // who set out, and what they carry

// Home is loaded as it was at the start of a journey, and then gets whoever comes back, and what he carries, as they
// are by now. So the classes of these, and of people's effects, begin only then: each would count twice.
inline bool awaitsTravellers = false;
bool isComingHome(int thing);
void beginClassesLeftOut();  // where none has begun yet

bool isAtHomeToo(const Thing& thing);  // on a journey: the way home decides what has become of it
void endClassesLeftHere();             // of whatever doesn't come home

}  // namespace Tolvaran
