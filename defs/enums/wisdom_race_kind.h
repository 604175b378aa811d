/*
 * Tells which races are meant; Any (3) has the bits of both Human (1) and YaoGuai (2).
 */
#pragma once

namespace Tolvaran {

enum class g_emWisdomRaceKind { None, Human, YaoGuai, Any };

}  // namespace Tolvaran
