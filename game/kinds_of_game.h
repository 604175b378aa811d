#pragma once
#include "game/enums/game_mode.h"
#include "game/game_main.h"
#include "game/on_fight_map.h"

namespace Tolvaran {

// Building costs nothing there, and nothing happens by itself.
inline bool isSandbox(g_emGameMode mode) {
  return mode == g_emGameMode::Build || mode == g_emGameMode::Create || mode == g_emGameMode::EditorRPG;
}
inline bool isAdventure(g_emGameMode mode) { return mode == g_emGameMode::RPG || mode == g_emGameMode::EditorRPG; }

// The people are on an adventure now.
inline bool inAdventure() { return GameWatch::Instance()->Mode == g_emGameMode::RPG; }

// The current map isn't that of the sect, but of a fight or an adventure.
inline bool onSpecialMap() { return onFightMap() || isAdventure(GameWatch::Instance()->Mode); }

// Journeys and the editors aren't: their maps would take the place of the sect's saves.
inline bool isSavedKind() { return GameWatch::Instance()->Mode <= g_emGameMode::Build; }

// A lesson or the prologue is played.
inline bool inLesson() { return GameMain::Instance && GameMain::Instance->TeachMode; }

}  // namespace Tolvaran
