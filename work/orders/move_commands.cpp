/*
 * Decides whether an NPC may set out to explore, stay somewhere or walk to a cell, and which cell
 * comes next. The checks run from cheap ones on the NPC to a search for a way.
 */
#include "work/orders/move_commands.h"

#include "core/text/convert.h"
#include "core/text/string_util.h"
#include "defs/command_type_def.h"
#include "defs/enums/npc_specail_flag.h"
#include "game/kinds_of_game.h"
#include "map/areas/area_room.h"
#include "map/enums/path_end_mode.h"
#include "map/map.h"
#include "npc/enums/need_type.h"
#include "npc/mind/npc_needs.h"
#include "npc/npc.h"
#include "things/item_thing.h"
#include "work/jobs/job_func.h"
#include "world/outer/places_mgr.h"

namespace Tolvaran {

using Mode_ = g_emPathEndMode;
using Flag = g_emNpcSpecailFlag;
using Need = g_emNeedType;

bool CommandExplore::CouldBeFind(Npc* npc) {
  // One need above level 2 is enough to keep the NPC at home.
  for (auto need : {Need::Food, Need::Water, Need::Rest})
    if (npc->Needs->GetNeedLevel(need) > 2) return false;
  return true;
}

bool CommandGotoAndStay::CouldBeFind(Npc* npc) {
  // Param is a set of bits: 2 admits disciples, 1 everybody else, and 3 both.
  if (!(def->Param & (npc->get_IsDisciple() ? 2 : 1))) return false;
  if (!CheckTouchPath(npc, nullptr, Mode_::OnPos)) return false;
  auto parts = splitText(def->SParam, "|");
  // At least three parts are needed, and the second must be a number from 0 up. "a|5|b" is kept,
  // while "a|5" and "a|x|b" mark the order for removal.
  needRemove = parts.size() < 3 || toValue<int>(parts[1], -1) < 0;
  return !needRemove;
}

int CommandMoveTo::GetNext(Npc* npc, Out<g_emGridDir> nextdir) {
  nextdir = {};
  // Without a direction, or when no step that way is possible, the target itself is next.
  int next = get_IsMoveDir() ? JobFunc::GetNextMove(npc, npc->Key, dirx, diry, nextdir) : 0;
  return next > 0 ? next : target;
}

bool CommandMoveTo::CouldBeFind(Npc* npc) {
  g_emGridDir dir{};
  if (get_IsMoveDir() && JobFunc::GetNextMove(npc, npc->Key, dirx, diry, dir) > 0) return true;
  // At home our people don't walk through land that nobody knows: where only such a way leads there, they go on with
  // their day.
  const bool seen = npc->get_IsPlayerThing() && !inAdventure();
  return npc->get_map()->CheckPath(npc, target, Mode_::OnPos, {.seen = seen}) > 0;
}

void CommandGoMapExplore::given(const Str& where, bool stays, int trips) {
  place = where;
  istary = stays;
  count = trips;
}

bool CommandGoMapExplore::waitsForMod() { return !place.empty() && !PlacesMgr::m_mapPlaces.ContainsKey(place); }

bool CommandGoMapExplore::CouldBeFind(Npc* npc) {
  // Someone in a room can leave only if it is connected.
  bool out = !npc->AtRoom || npc->AtRoom->get_IsConnected();
  return out && !npc->HasSpecialFlag(Flag::FLAG_CANTEXPLORESTAY);
}

}  // namespace Tolvaran

#include "work/orders/move_commands.inc"
