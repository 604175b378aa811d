/*
 * Gives each reason its own bit, so one value can hold several.
 */
#pragma once

namespace Tolvaran {

enum class g_emPlantWitherReason { None, Temp = 2, Ling = 4, Fertility = 8, Sesson = 16, Element = 32, LingLack = 64 };

}  // namespace Tolvaran
