/*
 * Names four kinds of weather after None, which is zero.
 */
#pragma once

namespace Tolvaran {

enum class g_emWeatherKind { None, Rain, Snow, Hail, SandMist };

}  // namespace Tolvaran
