/*
 * Names three blur types; zero is Gaussian3, not an empty value.
 */
#pragma once

namespace Tolvaran {

enum class FogOfWarBlurType { Gaussian3, Gaussian5, Antialias };

}  // namespace Tolvaran
