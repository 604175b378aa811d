#pragma once

namespace Tolvaran {

namespace MessageId {
constexpr int ArenaStonesFell = 34101;
constexpr int ArenaDefenceWon = 34102;  // its stones wait to be claimed
constexpr int ArenaStonesCondense = 34103;
}  // namespace MessageId

namespace EventId {
constexpr int ArenaStonesCondense = 30117;
}  // namespace EventId

}  // namespace Tolvaran
