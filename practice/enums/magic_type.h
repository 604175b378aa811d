#pragma once

namespace Tolvaran {

enum class MagicType { None, Class };

}  // namespace Tolvaran
