/*
 * Starts a trial of the map that is open in the editor. EnterDebug() writes the map to text, has
 * strangers() make and pack a party at the first arrival point, and hands both to
 * RPGMapMgr::DebugEnterWorld(). The names of world and map pass from one RPGDebug to the next
 * through two static strings.
 */
#include "world/rpg/rpg_debug.h"

#include "core/json/json.h"
#include "game/enums/game_mode.h"
#include "game/game_watch.h"
#include "game/world.h"
#include "map/map.h"
#include "npc/enums/npc_rich_lable.h"
#include "npc/npc.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/npc_random_mechine.h"
#include "save/records/sl_game.h"
#include "save/records/sl_rpg_map.h"
#include "things/thing_mgr.h"
#include "world/rpg/rpg_elements.h"
#include "world/rpg/rpg_map_mgr.h"
#include "world/rpg/sl_rpg_info.h"

namespace Tolvaran {

RPGDebug::RPGDebug() {
  // A null string leaves the default from the header in place.
  if (!s_world.isNull()) world = s_world;
  if (!s_map.isNull()) map = s_map;
}

RPGDebug::~RPGDebug() {
  s_world = world;
  s_map = map;
}

static Dict<int, Str> strangers(int count, int key) {
  constexpr int FirstSeed = 10000, Levels = 12;
  auto packs = Dict<int, Str>::make();
  for (int i = 0; i < count; ++i) {
    Ref<Npc> npc = NpcRandomMechine::RandomNpc("Human", {}, FirstSeed + i);
    ThingMgr::Instance->EquptNpc(npc, World::RandomRange(0, Levels), g_emNpcRichLable::Normal);
    NpcMgr::Instance->AddNpc(npc, key, World::Instance->map, g_emFightCamp::Player);
    // Packed last, so that the text includes what EquptNpc() gave.
    packs[npc->ID] = RPGMapMgr::Instance->GetNpcPackString(npc);
  }
  return packs;
}

// The party is made when the map has been written: it doesn't belong there. Its ids are those of people from home.
void RPGDebug::EnterDebug() {
  auto& maps = *RPGMapMgr::Instance;
  if (GameWatch::Instance()->Mode != g_emGameMode::EditorRPG) return;
  maps.CheckBornPoint();
  Str record = toJson(maps.GetEditRPG(make<SL_GAME>()));
  ThingMgr::Instance->mid = 1;
  auto& arrivals = maps.info().BornPoint;
  // Without an arrival point the party is empty, and the trial starts all the same.
  auto party = arrivals.empty() ? Dict<int, Str>::make() : strangers(npccount, arrivals[0]->key);
  // The exchange resets allgod, so it holds for one trial only.
  maps.DebugEnterWorld(world, map, party, World::Instance->map->Size, record, std::exchange(allgod, false));
}

}  // namespace Tolvaran

#include "world/rpg/rpg_debug.inc"
