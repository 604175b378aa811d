#pragma once
// The achievements of the great beasts. The phoenix's is among the shared ones.

namespace Tolvaran::AchievementId {

constexpr int DragonFalls = 2024;
constexpr int TorchDragonFalls = 2026;

}  // namespace Tolvaran::AchievementId
