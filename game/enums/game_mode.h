/*
 * Numbers the game modes from Normal, 0, to EditorRPG, 7.
 */
#pragma once

namespace Tolvaran {

enum class g_emGameMode { Normal, HardCore, Challenge, Build, Create, Fight, RPG, EditorRPG };

}  // namespace Tolvaran
