#pragma once

namespace Tolvaran {

enum class g_emPlantKind { None, HighPlant, LowPlant, Mine, Object };

}  // namespace Tolvaran
