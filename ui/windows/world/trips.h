#pragma once

namespace Tolvaran {

class Npc;
class PlaceDef;
class Wnd_PublicTips;

inline constexpr float VisitSeconds = 120;

// Asks who goes, and for a trip how often; then gives the orders.
void sendDisciples(const Str& place, bool stay);
Wnd_PublicTips* tellWhereIs(Npc& traveller, const Str& hint = {});  // and for how long
Str tellOfTrip(Npc& traveller);                                     // what, where and how long
Str refusalInSeclusion(Npc& npc);                                   // empty: he isn't in any
Str tellIfTired(Npc& npc);                                          // he rests before he leaves
Str tellIfDown(Npc& npc);                                           // he can't go before he is up again
Str whatDelays(Npc& npc);              // who was sent out and is still here; empty: nothing
Str tellOfDeparture(Npc& npc);         // the same, and where to
void tellIfAway(Npc& npc);             // who was given an order: he sees to it when he is back
Str whoIsLeaving();                    // a line for each of them
Str whoComesToCamp(const Str& place);  // and isn't there yet
Str inHours(float seconds);  // beside seconds, as the game's clock tells them; empty where it says hours or days
bool drawsStrangers(const PlaceDef& place);  // who have heard a rumour about it, however strong
Str whoRoamsAt(PlaceDef& place);             // how strong they are; empty: nobody, or a sect that has its own words

}  // namespace Tolvaran
