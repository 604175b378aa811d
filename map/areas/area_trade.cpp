/*
 * Collects the items lying in a trade area and makes them unusable for other work while they are
 * there. Items come in one by one or with a cell that is added, and both ways end in OnItemEnter.
 * Removing a cell empties its slot, drops the item from the set and makes it usable again.
 */
#include "map/areas/area_trade.h"

#include "assets/tf_mgr.h"
#include "game/world.h"
#include "game/world_mgr.h"
#include "map/map.h"
#include "map/things_data.h"
#include "things/item_thing.h"
#include "things/space_thing.h"
#include "work/orders/command.h"

namespace Tolvaran {

void AreaTrade::OnInit(AreaTypeDef*) {
  HasHUD = true;
  nameIt(TFMgr::Get("交易区"));
}

void AreaTrade::OnItemEnter(int, ItemThing* item) {
  Things.Add(item);
  if (WorldMgr::Instance->IsLoading) return;  // what was bought stays free to be carried in
  Command* carry = item->CheckCommandSingle("Carry");
  // At second 100, a carry order with CreateTime 130 leaves the item usable, while one with 90
  // doesn't.
  bool isPassing = carry && World::Instance->get_TolSecond() < carry->CreateTime;
  if (!isPassing) item->SetActable(false);
}
void AreaTrade::OnItemLeave(int, ItemThing* item) { Things.Remove(item); }

void AreaTrade::OnAddGird(int key) {
  AreaBase::OnAddGird(key);
  if (ItemThing* item = get_map()->Things->GetItemAtGrid(key)) OnItemEnter(key, item);
}
void AreaTrade::OnRemoveGird(int key) {
  AreaBase::OnRemoveGird(key);
  SpaceThing* slot = slotAt(key);
  if (Thing* held = slot ? slot->get_CurThing() : nullptr; held && held->IsValid) held->set_SpaceThing(nullptr);
  ItemThing* item = get_map()->Things->GetItemAtGrid(key);
  if (!item) return;
  OnItemLeave(key, item);
  item->SetActable(true);
  item->FixItem();
}

}  // namespace Tolvaran

#include "map/areas/area_trade.inc"
