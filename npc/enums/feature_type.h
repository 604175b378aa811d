#pragma once

namespace Tolvaran {

enum class g_emFeatureType { Normal, Backstory };

}  // namespace Tolvaran
