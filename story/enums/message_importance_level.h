#pragma once

namespace Tolvaran {

enum class Message_ImportanceLevel { Tip, Notice, Warning, Other };

}  // namespace Tolvaran
