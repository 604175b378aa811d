#pragma once

namespace Tolvaran {

enum class g_emNpcSex { None, Male, Female };

}  // namespace Tolvaran
