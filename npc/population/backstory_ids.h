#pragma once

// Stories of Settings/Npc/Backstories that the code names.
namespace Tolvaran::BackstoryId {

// Of who took another's body
constexpr int InAnothersBody = 100000;
constexpr int ChangedBodies = 100001;

// Of those who come to join: what brought them
constexpr int BroughtHere = 100002;  // the first of five
constexpr int WaysHere = 5;

// Of those who lived before: one for each, in turn
constexpr int OfFormerLives[] = {100007, 100008, 100009};

// Of spirits that became human: how they woke, what they were, and how they got their shape
constexpr int WokeByItself = 300001;
constexpr int WokenByWeather = 300002;  // the first of six, in the order of TongLingMgr::tonglingweather
constexpr int WokenByCultivator = 300008;
constexpr int WasElixir = 300009;
constexpr int WasFood = 300010;
constexpr int WasSoulCrystal = 300011;
constexpr int WasLingStone = 300012;
constexpr int WasTalisman = 300013;
constexpr int WasEquipment = 300014;
constexpr int WasFengshuiItem = 300015;
constexpr int WasMaterial = 300016;
constexpr int WasTreasure = 300017;
constexpr int WasBuilding = 300018;
constexpr int WasPlant = 300019;
constexpr int WasSomethingElse = 300020;
constexpr int MadeHuman = 300022;

}  // namespace Tolvaran::BackstoryId
