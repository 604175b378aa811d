#pragma once

namespace Tolvaran {

enum class g_emPlantKind { None, HighPlant, LowPlant, Mine, Object };

// Fills its cell: nobody walks there, nothing is built.
inline bool isSolid(g_emPlantKind kind) { return kind == g_emPlantKind::HighPlant || kind == g_emPlantKind::Mine; }

}  // namespace Tolvaran
