#pragma once
// Achievements that concern the spirits of things.

namespace Tolvaran::AchievementId {

constexpr int WokeByItself = 3013;
constexpr int SpiritsCrystal = 3014;
constexpr int WokenByLing = 3015;
constexpr int WokenByWeather = 3016;

}  // namespace Tolvaran::AchievementId
