// The slots that the whole party shares, and what it takes away from a map.
#include "core/json/json.h"
#include "core/script/lua_ref.h"
#include "core/state/raised.h"
#include "defs/enums/equip_type.h"
#include "defs/thing_def.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/world.h"
#include "game/world_mgr.h"
#include "map/map.h"
#include "npc/npc.h"
#include "npc/npc_equip_data.h"
#include "practice/esoterica_mgr.h"
#include "things/heaps.h"
#include "things/item_thing.h"
#include "things/thing.h"
#include "things/thing_mgr.h"
#include "things/things_bag.h"
#include "world/fight_maps/fight_map_mgr.h"
#include "world/fight_maps/item_pack.h"
#include "world/rpg/adventure_screen.h"
#include "world/rpg/rpg_map_mgr.h"
#include "world/rpg/sl_rpg.h"

namespace Tolvaran {

namespace {

// Whether an item can be found only once. It must be gone from its map for good, so it has to stay the thing that it
// is.
bool isUnique(ItemThing* item) {
  auto object = RPGMapMgr::Instance->GetInteractiveObjectForThingID(item->ID);
  return object && object->LuaPostProcessing.get("PickAndRemove") == "1";
}

}  // namespace

void RPGMapMgr::AddBagThing(ItemThing* thing, int idx) {
  if (idx >= 0 && idx < BAG_COUNT) bags[idx] = thing;
}

bool RPGMapMgr::PickBagThing(ItemThing* thing) {
  for (int slot = 0; slot < BAG_COUNT; ++slot) {
    if (!bags[slot]) {
      bags[slot] = thing;
    } else if (Heaps::fitTogether(*bags[slot], *thing) && !isUnique(bags[slot]) && !isUnique(thing)) {
      bags[slot]->ChangeCount(bags[slot]->Count + thing->Count);
      carriedOut_.Add(thing->ID);
    } else {
      continue;
    }
    thing->PickUp();
    thing->InWhoseBag = thing->InWhoseHand = 0;
    EventMgr::Instance->EventTrigger(g_emEvent::RPGBagsItemChange, nullptr, {thing});
    return true;
  }
  return false;
}

void RPGMapMgr::KeepThing(ItemThing* thing) {
  if (!PickBagThing(thing) && !toTakeAlong_.Contains(thing)) toTakeAlong_.Add(thing);
}

bool RPGMapMgr::DeleBagThing(int idx, bool Drop, bool Destroy) {
  Thing* selected = AdventureScreen::Get().SelectedThing();
  if (idx < 0 || idx >= BAG_COUNT || !bags[idx] || !selected) return false;
  Ref<ItemThing> item = std::exchange(bags[idx], nullptr);
  if (isUnique(item)) removeitem.Add(item->ID);
  if (Drop) {
    if (ItemThing* lying = World::Instance->map->DropItem(item, selected->Key)) SetMapThingPickAndEQUIP(lying);
  } else if (Destroy) {
    ThingMgr::Instance->RemoveThing(item);
  }
  EventMgr::Instance->EventTrigger(g_emEvent::RPGBagsItemChange);
  return true;
}

void RPGMapMgr::NpcPickItem(Npc* npc, ItemThing* item, int key) {
  if (rules().NpcPickItemNotify >= 1) DoRPGLua("NpcPickItem", {npc, item, key});
}

// --- What somebody carries can be taken up again once it is dropped ---

void RPGMapMgr::ItemUpdate(Thing* sender, const List<Value>& objects) {
  auto npc = as<Npc>(sender);
  auto item = objects.empty() ? nullptr : as<ItemThing>(objects[0].toObject());
  if (!RPGNow || !npc || !item) return;
  auto cell = g_emEquipType(npc->CheckEquipCell(item));
  bool worn = cell >= g_emEquipType::Weapon && cell <= g_emEquipType::Horse && cell != g_emEquipType::Esoterica;
  SetMapThing(item, worn ? List<Str>{PICKUP_OPT, EQUIP_OPT} : List<Str>{PICKUP_OPT});
}

void RPGMapMgr::SetMapNpcEquip(Npc* npc) {
  if (!npc) return;
  for (auto& item : npc->Bag->m_lisItems) ItemUpdate(npc, {item});
}

void RPGMapMgr::BagUpdate() {
  for (auto& npc : members()) SetMapNpcEquip(npc);
}

// --- From map to map ---

// A book takes its art along even if it came from home: the maps on the way know nothing of it. A god knows his relic
// by its id, so it stays the thing that it is.
void RPGMapMgr::SerializeBag() {
  if (!RPGNow) return;
  for (auto& item : std::exchange(toTakeAlong_, {})) {
    if (!item->IsValid || !item->AtG || PickBagThing(item)) continue;
    item->PickUp();
    bags.Add(item);
  }
  RPGNow->itemPacks = Dict<int, Ref<ItemPack>>::make();
  for (int slot = 0; slot < bags.Count(); ++slot)
    if (bags[slot] && bags[slot]->IsValid)
      RPGNow->itemPacks[slot] = new ItemPack(bags[slot], !bags[slot]->get_IsGodFabao());
}

static bool isKnownHere(const Str& art) {
  Ref packed = art.empty() ? nullptr : fromJson<EsotericaData>(art);
  EsotericaData* here = packed ? EsotericaMgr::Instance->m_mapEsoterica.get(packed->Name) : nullptr;
  return here && here->TID == packed->TID && here->DisplayName == packed->DisplayName;
}

void RPGMapMgr::DeserializeBag() {
  if (!RPGNow) return;
  Raised fromAnotherMap(WorldMgr::Instance->FightLoading);
  for (auto& [slot, pack] : RPGNow->itemPacks) {
    if (isKnownHere(pack->Esoterica)) pack->Esoterica = pack->FightSkill = Str();  // else the book would teach a copy
    Ref item = FightMapMgr::MakeItem(pack, true, pack->New ? 0 : pack->ID);
    if (slot < BAG_COUNT)
      AddBagThing(item, slot);
    else
      bags.Add(item);
  }
}

void RPGMapMgr::MarkCarryOutItem(Npc* npc) {
  for (auto& item : npc->Bag->m_lisItems)
    if (item->RPGSourceItemID > 0 && !npc->Equip->IsNormalWeapon(item)) carriedOut_.Add(item->RPGSourceItemID);
}

void RPGMapMgr::WriteCarryOutItem2Table(LuaTable* tb) {
  if (!tb) return;
  for (int id : carriedOut_) tb->Set(id, 1);
  for (auto& item : bags)
    if (item && item->get_IsEditRPGItem()) tb->Set(item->ID, 1);
  for (int id : removeitem) tb->Set(id, 1);
  removeitem.Clear();
}

}  // namespace Tolvaran
