/*
 * Keeps the first item of the building's bag placed on the shelf's own cell. Putting down
 * registers for bag updates and picking up removes the same handler. An update throws out the old
 * item when another has joined it, while loading and the first step after it see that the item
 * stands on its cell.
 */
#include "things/buildings/building_helper_item_shelf.h"

#include "core/state/raised.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "map/map.h"
#include "map/things_data.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "things/things_bag.h"

namespace Tolvaran {

// What stands in it is drawn on its cell.
void BuildingHelperItemShelf::showFirst(bool updateTime) {
  auto& items = building->Bag->m_lisItems;
  if (items.empty()) return;
  ItemThing* item = items[0];
  item->SetPostion(building->Key, true, /*udpatepos=*/true, updateTime);
  if (loading() && item->def->VisualAble >= 1) item->Draw();  // SetPostion draws nothing then
  item->SetHide(true);
  if (item->View) item->View->SendViewMessage("Shelved", true);
}

void BuildingHelperItemShelf::OnPutDown() {
  EventMgr::Instance->RegisterEvent(g_emEvent::BagUpdate, method(this, &BuildingHelperItemShelf::OnBagUpdate));
}

// Loading the bag has taken the item off the map, and the game may stay paused or be saved before its next step.
void BuildingHelperItemShelf::OnAfterLoad2() {
  if (working() && !building->get_map()->Things->GetThingAtGrid(building->Key, g_emThingType::Item)) showFirst(false);
}

void BuildingHelperItemShelf::OnStep(float) {
  // update lets this run through once, on the first step outside loading.
  if (update || loading()) return;
  update = true;
  if (!working() || building->Bag->m_lisItems.empty()) return;
  Map* map = building->get_map();
  Ref<ItemThing> other = as<ItemThing>(map->Things->GetThingAtGrid(building->Key, g_emThingType::Item));
  if (other && other != building->Bag->m_lisItems[0]) {
    // Another item on the cell is moved beside it before the shelved one takes the place.
    other->PickUp();
    map->DropItem(other, building->Key, {.beside = true});
  }
  showFirst(false);
}

static void takeOff(ItemThing* item) {
  item->PickUp();
  item->SetHide(false);
}

void BuildingHelperItemShelf::OnBagUpdate(Thing* t, const List<Value>&) {
  // An update raised while this one is still at work is turned away by doing.
  if (doing || t != building || !working()) return;
  const Raised tidying(doing);
  auto& items = building->Bag->m_lisItems;
  if (items.Count() > 1) {
    // With A and B in the bag, A is taken off and dropped, and B is shown. The Ref holds A after
    // the bag lets go of it.
    Ref<ItemThing> old = items[0];
    takeOff(old);
    building->Bag->DropItem(old);
  }
  showFirst(true);
}

void BuildingHelperItemShelf::OnPickUp() {
  if (auto& items = building->Bag->m_lisItems; !items.empty()) takeOff(items[0]);
  EventMgr::Instance->RemoveEvent(g_emEvent::BagUpdate, method(this, &BuildingHelperItemShelf::OnBagUpdate));
}

}  // namespace Tolvaran

#include "things/buildings/building_helper_item_shelf.inc"
