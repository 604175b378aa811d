#pragma once

namespace Tolvaran {

enum class Message_RemoveType { Auto, Condition, Lookover, Chain, Remove = 1000 };

}  // namespace Tolvaran
