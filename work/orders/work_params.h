#pragma once
// What the five WorkParams of an order hold, by name and type: order->get(Param::Bed). Scripts and saves know them by
// number, and one number means different things to different kinds of orders.

namespace Tolvaran {

class BuildingThing;
class ItemThing;
class Thing;

// Number: as in WorkParam0 to WorkParam3; -1 is WorkParam itself.
template <int Number, class T>
struct WorkParam {};

namespace Param {

// Needs: how urgent the need is, and what the search found.
inline constexpr WorkParam<0, int> Urgency;
inline constexpr WorkParam<1, Thing*> Source;
inline constexpr WorkParam<1, int> SourceCell;  // in place of a thing
inline constexpr WorkParam<2, int> SourceKind;  // CommandEatFood::Where, CommandDrinkWater::Where, CommandOutFire::Way
inline constexpr WorkParam<1, int> Fun;

// Carrying
inline constexpr WorkParam<0, int> WaterKind;  // JobCarryWater::Where; the water itself is the source
inline constexpr WorkParam<1, Thing*> Destination;
inline constexpr WorkParam<2, ItemThing*> Item;
inline constexpr WorkParam<3, List<int>> MoreItems;

// Care
inline constexpr WorkParam<0, int> Wound;
inline constexpr WorkParam<1, ItemThing*> Drug;
inline constexpr WorkParam<0, BuildingThing*> Bed;
inline constexpr WorkParam<-1, BuildingThing*> Tomb;
inline constexpr WorkParam<0, Thing*> Person;

// Magic
inline constexpr WorkParam<3, Str> Magic;       // its name
inline constexpr WorkParam<1, Value> ForMagic;  // what its script wants to know
inline constexpr WorkParam<2, int> Sought;      // whom a divination looks for
inline constexpr WorkParam<2, int> Cost;        // an item that it uses up

// Work
inline constexpr WorkParam<-1, int> Workplace;  // a furnace or bookshelf
inline constexpr WorkParam<1, bool> Clears;     // leaves no stumps
inline constexpr WorkParam<0, int> EdgeOfDark;  // where the way there enters it
inline constexpr WorkParam<-1, int> Mother;     // of an egg
inline constexpr WorkParam<0, Str> Race;

}  // namespace Param

}  // namespace Tolvaran
