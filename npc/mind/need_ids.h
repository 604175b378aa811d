#pragma once
// Messages of Settings/Ui/NpcUIEvent about needs

namespace Tolvaran::MessageId {

constexpr int Starving = 46;
constexpr int DyingOfThirst = 47;
constexpr int Bored = 48;
constexpr int Exhausted = 49;

}  // namespace Tolvaran::MessageId
