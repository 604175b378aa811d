#pragma once
// An ancestor whose remains are worshipped grants favours for their incense.

namespace Tolvaran {
class BuildingThing;
class JobBase;
class Npc;
class Thing;
}  // namespace Tolvaran

namespace Tolvaran::Orders::Ancestor {

constexpr float SmallFavour = 9, GreatFavour = 25, Descent = 49;  // what they cost
constexpr int Insight = 50, Radiance = 90016;                     // effects

Npc* of(BuildingThing& shrine);  // null if there is none
void descend(BuildingThing& shrine, int key, const char* modifier, JobBase* job);
void sendPower(Thing* from, Thing* to, int effect = 0);

}  // namespace Tolvaran::Orders::Ancestor
