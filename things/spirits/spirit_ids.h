#pragma once
// Achievements that concern the spirits of things.

namespace Tolvaran::AchievementId {

constexpr int SpiritsCrystal = 3014;

}  // namespace Tolvaran::AchievementId
