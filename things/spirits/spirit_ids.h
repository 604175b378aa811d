#pragma once
// Achievements and events that concern the spirits of things.

namespace Tolvaran::AchievementId {

constexpr int WokeByItself = 3013;
constexpr int SpiritsCrystal = 3014;
constexpr int WokenByLing = 3015;
constexpr int WokenByWeather = 3016;

}  // namespace Tolvaran::AchievementId

namespace Tolvaran::EventId {

constexpr int WokeByItself = 10096;
constexpr int WokenByWeather = 10097;
constexpr int WokenByLing = 10098;

}  // namespace Tolvaran::EventId
