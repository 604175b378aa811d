/*
 * Gives the region code names for the numbers of its messages and achievements, as compile-time
 * constants in two separate namespaces.
 */
#pragma once
// The messages and achievements of the regions.

namespace Tolvaran::MessageId {

constexpr int AgentArrived = 30001;
constexpr int HallBuilt = 30002;
constexpr int BuiltInRegion = 30003;
constexpr int HallUpgraded = 30004;
constexpr int RegionEvent = 30005;
constexpr int RegionDisaster = 30006;
constexpr int WonderBuilt = 30008;
constexpr int FaithFull = 30009;
// TakeProductFromStorage removes this message by id and region name; OutspreadMgr repeats it as
// MSG_STORAGE_FULL.
constexpr int StorageFull = 30010;
constexpr int NoPolicy = 30011;

}  // namespace Tolvaran::MessageId

namespace Tolvaran::AchievementId {

constexpr int FirstRegion = 3065;
constexpr int AllRegions = 3066;
constexpr int FirstWonder = 3067;
constexpr int AllWonders = 3068;
constexpr int LeadsARegion = 3070;
constexpr int LeadsAllRegions = 3071;
constexpr int LeadsTheWorld = 3102;
constexpr int LivingStatue = 3119;

}  // namespace Tolvaran::AchievementId
