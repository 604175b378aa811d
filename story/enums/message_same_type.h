#pragma once

namespace Tolvaran {

enum class Message_SameType { SameR_DiffA, Add, Refresh };

}  // namespace Tolvaran
