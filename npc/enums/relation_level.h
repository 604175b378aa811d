/*
 * Kinds of relation; the numbers don't measure goodwill, as Enemy is above Friend.
 */
#pragma once

namespace Tolvaran {

enum class g_emRelationLevel { None, School, Practice2, Practice1, Family2, Friend, Fancy, Lover, Enemy, Family1 };

}  // namespace Tolvaran
