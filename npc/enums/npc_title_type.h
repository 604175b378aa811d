/*
 * Kinds of title; zero is Normal, so no None is needed.
 */
#pragma once

namespace Tolvaran {

enum class g_emNpcTitleType { Normal, Tang, TangMaster, GodName };

}  // namespace Tolvaran
