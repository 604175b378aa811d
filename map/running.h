#pragma once
// Short questions about the running game that many of the map's files ask.
#include "game/game_main.h"
#include "game/game_watch.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "game/world_mgr.h"
#include "map/grid_mgr.h"

namespace Tolvaran {

inline bool isLoading() { return WorldMgr::Instance && WorldMgr::Instance->IsLoading; }
inline bool isFogOff() { return !GameMain::Instance || GameMain::Instance->get_NoFog(); }
inline Map* currentMap() { return World::Instance ? World::Instance->map.get() : nullptr; }
inline MapPicture& mapPicture() { return *Stage::Get().get_MapPicture(); }

}  // namespace Tolvaran
