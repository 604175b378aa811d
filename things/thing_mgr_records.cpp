// What the registry notes beside the things, and questions over all of them.
#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "core/text/string_util.h"
#include "defs/art_item_def.h"
#include "defs/defs_loader.h"
#include "defs/enums/fight_camp.h"
#include "defs/enums/thing_type.h"
#include "defs/special_names.h"
#include "defs/thing_def.h"
#include "fight/fight_body.h"
#include "game/world.h"
#include "npc/mind/npc_relation.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "practice/esoterica_mgr.h"
#include "practice/formations/zhen.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"
#include "things/item_thing.h"
#include "things/plants/plant_thing.h"
#include "things/player_news.h"
#include "things/thing_mgr.h"
#include "things/world_warehouse.h"

namespace Tolvaran {

// --- Spirit plants and elite enemies ---

void ThingMgr::RecordLingPlant(PlantThing* plant) {
  // An ID is listed once, because RandomLingPlantLing gives each entry the same chance and a
  // double would count twice.
  auto& ids = m_mapLingPlant[plant->def->Name];
  if (!ids.Contains(plant->ID)) ids.Add(plant->ID);
}

void ThingMgr::RemoveLingPlant(PlantThing* plant) {
  // The plant has to carry bLingPlant still when this is called, otherwise its ID stays in the
  // list.
  if (plant->bLingPlant) m_mapLingPlant[plant->def->Name].Remove(plant->ID);
}

// Gives each recorded plant the same chance, however the plants are spread over the names, and
// returns its ID, or -1 if there are none.
int ThingMgr::RandomLingPlantLing() const {
  int count = 0;
  for (auto& [name, ids] : m_mapLingPlant) count += ids.Count();
  if (count == 0) return -1;
  int r = World::RandomRange(0, count);
  // Walks the lists as if they were one. With lists of 2 and 3 IDs and r = 3, the first list takes
  // off 2, and r = 1 picks the second ID of the second list.
  for (auto& [name, ids] : m_mapLingPlant) {
    if (r < ids.Count()) return ids[r];
    r -= ids.Count();
  }
  return -1;
}

void ThingMgr::RecordYaoShou(Npc* npc) {
  // Other NPCs are ignored without a word, so callers needn't ask first.
  if (npc->get_IsEliteEnemy()) m_hsYaoShou.Add(npc->ID);
}

void ThingMgr::RemoveYaoShou(Npc* npc) {
  if (npc->get_IsEliteEnemy()) m_hsYaoShou.Remove(npc->ID);
}

// --- What may be made ---

void ThingMgr::UnlockMade(const Str& thingname, int msgid) {
  // Add fails for a name already unlocked, so the news comes once at most. A msgid of 0 or less
  // unlocks silently.
  if (!m_hsUnlockMade.Add(thingname) || msgid <= 0) return;
  // A name without an item definition is unlocked all the same and only goes without a message.
  if (ThingDef* def = GetDef(g_emThingType::Item, thingname)) PlayerNews::message(msgid, nullptr, def->get_ThingName());
}

bool ThingMgr::IsMadeUnlock(ThingDef* def) const {
  if (!def) return false;
  // Only an item whose BeMade data sets NeedUnlock can be locked. Anything else counts as unlocked
  // without a look at the recorded names.
  bool locked = def->Type == g_emThingType::Item && def->Item && def->Item->BeMade && def->Item->BeMade->NeedUnlock > 0;
  return !locked || IsMadeUnlock(def->Name);
}

bool ThingMgr::GetItemNotChangeColorInfo(const Str& itemName) const {
  return itemName == "Item_Water" && World::Instance->Warehouse->GetBuildingCount("Well") >= 1;
}

// --- NPCs ---

void ThingMgr::CleanNpcMask(Npc* npc) {
  // Goes through the whole NpcList and passes over those that have no property manager or no
  // relation data.
  for (auto& other : NpcList)
    if (auto relations = other->PropertyMgr ? other->PropertyMgr->RelationData.get() : nullptr)
      relations->CleanNpcMask(npc);
}

void ThingMgr::SearchAllNpc(InOut<Dict<g_emFightCamp, List<Ref<Npc>>>> npcList, g_emGongKind searchGongKind) {
  // The caller's dictionary is emptied first. Afterwards a camp has an entry only if somebody was
  // found for it, so readers can't rely on all camps being there.
  npcList.Clear();
  for (auto& npc : NpcList)
    if (npc->IsValid && npc->AtG) CheckNpc(npcList, npc, searchGongKind);
}

void ThingMgr::CheckNpc(InOut<Dict<g_emFightCamp, List<Ref<Npc>>>> npcList, Npc* item, g_emGongKind searchGongKind) {
  Zhen* formation = formationOf(item);
  // The core NPC of a formation is left out as long as IsNodeNpcBroken denies it for that NPC.
  if (formation && formation->coreNpc == item && !formation->IsNodeNpcBroken(item->ID)) return;
  auto gong = item->PropertyMgr->Practice ? item->PropertyMgr->Practice->get_Gong() : nullptr;
  if (!gong || gong->GongKind != searchGongKind || item->get_IsLingShou() || !item->get_IsSmartRace() ||
      item->get_IsPuppet() || item->get_IsZombie())
    return;
  // The order decides for those who fit more than one camp: a visitor is a friend even if it is
  // also the player's. An enemy in the dark counts only while it is fighting.
  auto camp = g_emFightCamp::None;
  if (item->Camp == g_emFightCamp::Friend || item->get_IsVistor())
    camp = g_emFightCamp::Friend;
  else if (item->get_IsPlayerThing())
    camp = g_emFightCamp::Player;
  else if (item->get_IsEnemyThing() && !(item->get_InDark() && !item->FightBody->IsFighting))
    camp = g_emFightCamp::Enemy;
  // Whoever fits none of the three camps is left out rather than listed under None.
  if (camp != g_emFightCamp::None) npcList[camp].Add(item);
}

// --- Names and works of art ---

Str ThingMgr::GetSpecialRandomName(ThingDef* item, ThingDef* stuff) {
  // Without a material the names are looked up under the word "None".
  return SpecialNamesDatas::GetRandomName(item->Name, stuff ? stuff->Name : Str("None"));
}

Str ThingMgr::GetSpecialNameDesc(const Str& name) { return SpecialNamesDatas::GetDesc(name); }

Ref<Object> ThingMgr::RandomArtData(const Str& name) { return ArtItemDatas::RandomData(name); }
Ref<Object> ThingMgr::GetArtData(const Str& name, int index) { return ArtItemDatas::GetData(name, index); }

// --- Mending names of items ---

template <class NewName>
static std::pair<int, std::string> rename(const List<Ref<Thing>>& items, const NewName& newName) {
  // Holds the number of items renamed and one line of log for each.
  std::pair<int, std::string> done;
  for (auto& thing : items) {
    auto item = as<ItemThing>(thing.get());
    // newName gives back the present name to leave an item alone. Such items are neither counted
    // nor logged.
    Str name = newName(item);
    if (name == item->m_szName) continue;
    // Written before SetName, while the item still has its old name.
    done.second += formatText("{0}->{1}\n", item->m_szName, name);
    ++done.first;
    item->SetName(name);
  }
  return done;
}

// Gives books the display name of their esoterica as it is now. Items that aren't such books, and
// books whose esoterica isn't found, keep their name.
void ThingMgr::ReloadEsotericalItemDisplay() {
  auto [count, lines] = rename(GetThingList(g_emThingType::Item), [](ItemThing* item) {
    auto art = item->get_IsEsoterica() ? EsotericaMgr::Instance->GetSysEsoterica(item->EsotericaID, true) : nullptr;
    return art ? art->DisplayName : item->m_szName;
  });
  KLog::Dbg("修复了{0}个秘籍物品,日志为:\n{1}", count, lines);
}

void ThingMgr::ReloadItemThingDisplay(const Dict<Str, Str>& replace) {
  auto [count, lines] = rename(GetThingList(g_emThingType::Item), [&](ItemThing* item) {
    // Words are looked for in the present name, but replaced in this copy. With A to B and B to A,
    // an item named A becomes B and stays so, since its present name has no B.
    Str name = item->m_szName;
    if (item->def && !name.empty())
      for (auto& [old, now] : replace)  // so that two words can change places
        if (!old.empty() && item->m_szName.str().find(old.str()) != std::string::npos)
          name = replaceAll(name.str(), old, now);
    return name;
  });
  KLog::Dbg("修复了{0}个物品,日志为:\n{1}", count, lines);
}

}  // namespace Tolvaran
