#pragma once
// The events, effects and achievements of breakthroughs, ascension and the end of the game.

namespace Tolvaran::EventId {

constexpr int ImmortalAscends = 10018;
constexpr int GodAscends = 10077;
constexpr int BodyAscends = 10122;
constexpr int EndBySubmission = 10127;
constexpr int EndByImmortals = 10128;
constexpr int EndByNinthThunder = 10129;
constexpr int EndByTime = 10130;
constexpr int EndBySecret = 10131;

}  // namespace Tolvaran::EventId

namespace Tolvaran::EffectId {

constexpr int CoreForms = 90013;
constexpr int CoreIsFormed = 90014;
constexpr int BreakthroughSucceeds = 90016;
constexpr int BreakthroughFails = 90017;

}  // namespace Tolvaran::EffectId

namespace Tolvaran::AchievementId {

constexpr int OddImmortal = 3153;

}  // namespace Tolvaran::AchievementId
