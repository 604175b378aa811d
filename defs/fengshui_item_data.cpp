// When a fengshui item does its work.
#include "defs/building_data.h"
#include "defs/enums/element_kind.h"
#include "defs/enums/fengshui_item_local.h"
#include "defs/enums/fengshui_rank.h"
#include "defs/enums/thing_type.h"
#include "defs/equip_data.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "game/runtime_var.h"
#include "game/world.h"
#include "map/areas/area_room.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/running.h"
#include "map/things_data.h"
#include "map/walls.h"
#include "things/buildings/fengshui_item_special.h"
#include "things/item_thing.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

// Looks at the four direct neighbours only; a wall that touches the cell at a corner doesn't
// count.
static int wallsAround(int key) {
  int walls = 0;
  for (int side : GridMgr::Inst->GetFourWay(key)) walls += wallsAt(*currentMap()->Things, side);
  return walls;
}

// Localtion names one demand. The first few values are handled by name, those about kinds of rooms
// by their range, and any other value asks for nothing.
bool FengshuiItemData::wellPlaced(int key, const Dict<g_emRoomKind, List<int>>& kinds) const {
  using enum g_emFengshuiItemLocal;
  // Squared, a distance of 5 is 25 and still near, while 6 is 36 and isn't.
  constexpr int Near = 31;  // square of a distance
  // The cells are kept in a local because both iterators have to come from the same list.
  auto anyAround = [&](auto test) {
    auto around = GridMgr::Inst->GetAroundGrid(key);
    return std::any_of(around.begin(), around.end(), test);
  };
  switch (Localtion) {
    // Exactly two, so a cell with three walls isn't a Corner but a CornerThree.
    case Corner: return wallsAround(key) == 2;
    case CornerThree: return wallsAround(key) == 3;
    case StickingWall: return wallsAround(key) >= 1;
    case DontStickingWall: return wallsAround(key) == 0;
    case BesideDoor:
      return anyAround([](int cell) {
        Thing* door = currentMap()->Things->GetThingAtGrid(cell, g_emThingType::Building);
        return door && door->def->Building->IsDoor >= 1;
      });
    default: break;
  }
  // Less 100, the value is the number of a bit in g_emRoomKind: 103 gives 1 << 3, which is 8. Both
  // enums must therefore keep the same order.
  if (Localtion >= BesideBedRoom && Localtion <= BesideKitchen) {
    auto cells = kinds.get(g_emRoomKind(1 << (int(Localtion) - 100)));
    // Without cells of that kind there is nothing to be beside, so the demand fails.
    return cells && anyAround([&](int cell) { return cells.Contains(cell); });
  }
  // The same with 200: 203 gives 8. This isn't the plain opposite of the range above: it keeps a
  // distance by Near instead of looking at the adjoining cells only. Without cells of that kind it
  // is met.
  if (Localtion >= DnotBesideBedRoom && Localtion <= DnotBesideKitchen) {
    auto cells = kinds.get(g_emRoomKind(1 << (int(Localtion) - 200)));
    return std::none_of(cells.begin(), cells.end(),
                        [&](int cell) { return GridMgr::Inst->sqrDistance(cell, key) <= Near; });
  }
  return true;
}

// Every demand has to be met, and the first that isn't ends the test. The tests of the room come
// before those that search around the cell or run the special checks.
bool FengshuiItemData::CheckActive(ItemThing* item, const Dict<g_emRoomKind, List<int>>& RoomKindKeys) {
  // ForceBadZhenWu switches off all fengshui items at once. An item that isn't AtG never works.
  if (RuntimeVar::get_Var()->ForceBadZhenWu >= 1 || !item->AtG) return false;
  AreaRoom* room = item->AtRoom;
  if (!room || room->get_FengShui() == g_emFengshuiRank::None) return false;
  if (RoomFengshui != g_emFengshuiRank::None && room->get_FengShui() != RoomFengshui) return false;
  // A kind of 0, of the item or of the room, skips this test; otherwise one common bit will do.
  if (int(RoomKind) && int(room->RoomKind) && !(int(RoomKind) & int(room->RoomKind))) return false;
  // The level follows from the number of cells in the room, by way of the table FSItemRoomLevel.
  int level = GameDefine::GetValueByMap(GameDefine::FSItemRoomLevel, room->m_lisGrids.Count());
  if (RoomLevel > 0 && level != RoomLevel) return false;
  if (ElementKind != g_emElementKind::None && item->get_map()->GetElementPower(item->Key, ElementKind) < ElementPower)
    return false;
  if (!wellPlaced(item->Key, RoomKindKeys)) return false;
  // all_of is true for an empty list, so an item without Specials works once it gets here.
  return std::all_of(Specials.begin(), Specials.end(), [&](int id) {
    return FengshuiItemSpecialCheck::Check(item, ThingMgr::Instance->GetFengshuiItemSpecial(id));
  });
}

}  // namespace Tolvaran
