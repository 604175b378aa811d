/*
 * Numbers that tell the event manager which sect event to run and the player's news which
 * achievement to grant.
 */
#pragma once

namespace Tolvaran::EventId {

constexpr int SectSurrenders = 29006;
constexpr int SeatSealed = 29007;
constexpr int MemberAvenged = 29010;
constexpr int MemberMourned = 29011;

}  // namespace Tolvaran::EventId

namespace Tolvaran::AchievementId {

constexpr int IntoTheWilds = 3085;
constexpr int AtAnotherGate = 3086;
constexpr int LordOfAllSects = 3101;

}  // namespace Tolvaran::AchievementId
