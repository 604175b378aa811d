#pragma once

namespace Tolvaran {

class Npc;

inline constexpr float VisitSeconds = 120;

// Asks who goes, and for a trip how often; then gives the orders.
void sendDisciples(const Str& place, bool stay);
Str tellOfTrip(Npc& npc);  // where, and for how long; empty: at home

}  // namespace Tolvaran
