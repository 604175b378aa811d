/*
 * Needs of a character, numbered from Food at 1 to Demons at 8.
 */
#pragma once

namespace Tolvaran {

enum class g_emNeedType { None, Food, Water, Rest, Fun, Practice, GodPower, MindState, Demons };

}  // namespace Tolvaran
