#pragma once
// Sects have numbers: 0 is none, SchoolPower::Player the player's own, and those of the world begin at 1.

namespace Tolvaran::SectNumber {

constexpr int FirstVillage = 500;     // what lives outside of all sects
constexpr int FirstFounded = 100000;  // by the player, in earlier games
constexpr int Last = 999999;

inline bool isSect(int number) { return number >= 1 && number <= Last; }

}  // namespace Tolvaran::SectNumber
