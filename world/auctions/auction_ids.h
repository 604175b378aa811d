/*
 * Numbers for the auction achievements, two of them unlocked by AuctionBill.
 */
#pragma once

namespace Tolvaran::AchievementId {

constexpr int AttendedAuction = 3072;
constexpr int BoughtEveryLot = 3073;
constexpr int BoughtHiddenLot = 3074;
constexpr int BargainAtAuction = 3075;

}  // namespace Tolvaran::AchievementId
