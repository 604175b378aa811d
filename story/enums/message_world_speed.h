#pragma once

namespace Tolvaran {

enum class Message_WorldSpeed { None, Pause, Lv1, Lv2, Lv3 };

}  // namespace Tolvaran
