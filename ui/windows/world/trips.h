#pragma once

namespace Tolvaran {

class Npc;
class PlaceDef;

inline constexpr float VisitSeconds = 120;

// Asks who goes, and for a trip how often; then gives the orders.
void sendDisciples(const Str& place, bool stay);
Str tellOfTrip(Npc& npc);  // where, and for how long; empty: at home
void tellWhereIs(Npc& traveller);
Str whoRoamsAt(PlaceDef& place);  // how strong they are; empty: nobody, or a sect that has its own words

}  // namespace Tolvaran
