#pragma once
// Messages of Settings/Ui/NpcUIEvent about what is made for fights.

namespace Tolvaran::MessageId {

constexpr int DivineTreasureMade = 68;

}  // namespace Tolvaran::MessageId
