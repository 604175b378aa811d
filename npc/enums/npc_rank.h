/*
 * Standing of a character, from Normal at 0 to Joiner at 3.
 */
#pragma once

namespace Tolvaran {

enum class g_emNpcRank { Normal, Worker, Disciple, Joiner };

}  // namespace Tolvaran
