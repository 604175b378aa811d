#pragma once

namespace Tolvaran {

enum class g_emGameError { None, LoadFail };

}  // namespace Tolvaran
