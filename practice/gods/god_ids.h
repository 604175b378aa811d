#pragma once
// The messages and achievements of those who cultivate as gods.

namespace Tolvaran::MessageId {

constexpr int MindDeepened = 66;
constexpr int FaithTrialNears = 67;
constexpr int GodhoodNears = 70;
constexpr int NewGodName = 72;

}  // namespace Tolvaran::MessageId

namespace Tolvaran::AchievementId {

constexpr int GuardianEnshrined = 3120;
constexpr int PerfectMind = 3125;

}  // namespace Tolvaran::AchievementId
