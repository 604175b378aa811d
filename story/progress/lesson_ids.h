/*
 * Numbers the beginners' tasks as ten times the row, counted from 0, plus a place from 1 to 6:
 * Charm, 15, is fifth in row 1. TeachMgr::GetLevel relies on this pattern.
 */
#pragma once
// What beginners are to do. TeachMgr has the texts.

namespace Tolvaran::LessonId {

constexpr int Timber = 1;
constexpr int Beds = 2;
constexpr int Wheat = 3;
constexpr int Well = 4;
constexpr int Provisions = 5;
constexpr int FirstDisciple = 6;

constexpr int FoundSect = 11;
constexpr int Herbs = 12;
constexpr int Fengshui = 13;
constexpr int Bottleneck = 14;
constexpr int Charm = 15;
constexpr int IntoTheWorld = 16;

constexpr int PeaceOfMind = 21;
constexpr int Insight = 22;
constexpr int SecretArt = 23;
constexpr int Treasure = 24;
constexpr int Elixir = 25;
constexpr int GoldenCore = 26;

}  // namespace Tolvaran::LessonId
