// The sect's game has been loaded as it was when the party set out; its latest packs are laid over those at home.
#include "defs/enums/equip_type.h"
#include "defs/enums/fight_camp.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/enums/thing_type.h"
#include "fight/fight_body.h"
#include "fight/fight_mgr.h"
#include "fight/fight_skil_template.h"
#include "fight/fight_skill_def.h"
#include "game/world.h"
#include "map/map.h"
#include "npc/npc.h"
#include "npc/npc_body_data.h"
#include "npc/npc_equip_data.h"
#include "npc/property_mgr.h"
#include "practice/esoterica_mgr.h"
#include "practice/npc_practice.h"
#include "save/records/sl_equip_data.h"
#include "save/records/sl_npc.h"
#include "save/records/sl_npc_equip.h"
#include "save/records/sl_thing.h"
#include "story/modifiers/modifier_mgr.h"
#include "things/item_data.h"
#include "things/item_thing.h"
#include "things/thing_class_base.h"
#include "things/thing_mgr.h"
#include "things/things_bag.h"
#include "world/fight_maps/equipment.h"
#include "world/fight_maps/fight_map_mgr.h"
#include "world/fight_maps/sl_npc_pack.h"
#include "world/outer/places_mgr.h"
#include "world/rpg/name_matches.h"
#include "world/rpg/rpg_map_mgr.h"
#include "world/rpg/sl_rpg.h"
#include "world/trade/school_trade_data.h"
#include "world/trade/trade_mgr.h"

namespace Tolvaran {

namespace {

// Builds a new table rather than changing the one it walks through. A name that rename doesn't
// know keeps its entry, so nothing is lost; if two names end up the same, the later entry wins.
template <class T>
Dict<Str, T> renamed(const Dict<Str, T>& table, const RPGMapMgr::Rename& rename) {
  auto result = Dict<Str, T>::make();
  for (auto& [name, value] : table) {
    Str local = rename(name);
    result[local.empty() ? name : local] = value;
  }
  return result;
}

// Also accepts an NPC without a fighting body, and leaves a missing table missing. AutoSkills
// keeps its order.
void renameSpells(FightBody* body, const RPGMapMgr::Rename& rename) {
  if (!body) return;
  if (body->Skills) body->Skills = renamed(body->Skills, rename);
  if (!body->AutoSkills) return;
  auto own = List<Str>::make();
  for (auto& name : body->AutoSkills) {
    const Str local = rename(name);
    own.Add(local.empty() ? name : local);
  }
  body->AutoSkills = own;
}

// Nothing is put on anew: the NPC has come back with all that these things give.
void dress(Npc* npc, SL_NpcPack& pack, const SL_NpcEquip& there, int firstNewID) {
  Dict<int, List<Ref<SL_EquipData>>> given;
  Dict<int, Ref<SL_WornGifts>> gifts;
  for (auto& item : pack.Items) {
    // The pack's tables go by this number. Entering the item may give it another, so id serves to
    // look things up and item->ID, read afterwards, to store them.
    const int id = item->ID;
    Thing* here = ThingMgr::Instance->FindThingByID(id);
    Ref old = as<ItemThing>(here);
    // True if the number belongs here to something that isn't an item, or to an item outside the
    // bags of those who set out.
    const bool isOthers = here && !(old && RPGMapMgr::RPGNow->EnterNpcsBackup.ContainsKey(old->InWhoseBag));
    // With firstNewID 500, item 512 counts as found. Item 120 does too if 120 is a building at
    // home, but not if it is in a party member's bag.
    const bool isFound = id >= firstNewID || isOthers;  // a map may have things with the numbers of those at home
    // The party's old copy has to leave before the pack's copy enters under the same number. It
    // may be with another member, if things changed hands on the way.
    if (old && !isFound) old->InWhoseBag == npc->ID ? withdraw(old) : withdrawFromWearer(old);
    isFound ? enterFound(item) : enterOffMap(item);
    ThingClassBase::begin(item);
    npc->Bag->AdditemInList(item);
    item->EquipByWho = npc->ID;
    for (auto& [slot, worn] : there.Equips)
      if (worn == id) npc->Equip->RepalceItem(g_emEquipType(slot), item);
    if (auto data = there.EquptDatas.get(id)) given[item->ID] = data;
    if (auto data = there.Gifts.get(id)) gifts[item->ID] = data;
  }
  npc->Equip->EquptDatas = given;
  npc->Equip->Gifts = gifts;
  npc->Equip->UpdateAtkFabaoCount();
  if (npc->view) npc->view->UpdateData();
}

// What the party wears that other sects have lent.
std::vector<Ref<ItemThing>> lentTo(const List<Ref<Npc>>& party) {
  // Held by reference, as the override takes worn things away before the lent ones are checked.
  std::vector<Ref<ItemThing>> lent;
  for (auto& npc : party)
    for (auto& worn : wornBy(npc))
      if (worn.item->get_IsRent()) lent.push_back(worn.item);
  return lent;
}

// Those that have a name here come first, so that none of the others gets it as a new one.
template <class T>
List<Ref<T>> namedFirst(const List<Ref<T>>& all, const RPGMapMgr::Rename& known) {
  List<Ref<T>> sorted = all.copy();
  std::ranges::stable_partition(sorted.items(), [&](auto& one) { return !known(one->Name).empty(); });
  return sorted;
}

// What has come home in the party's bag is a new thing.
bool hasComeHome(ItemThing* lent) {
  // Goes by lender and kind, since the number may have changed. Ask only after the bag has been
  // handed out.
  return bool(ThingMgr::Instance->GetThingList(g_emThingType::Item).Find([&](auto& item) {
    return item->IsValid && item->RentFrom == lent->RentFrom && item->def == lent->def;
  }));
}

}  // namespace

// --- Names of arts and spells ---

void RPGMapMgr::ReimportNpcSkill(const List<Ref<FightSkillDef>>& skills, const Rename& known, const Record& addrecord) {
  auto& all = *FightMgr::Instance->SkillTemplate;
  for (auto& skill : namedFirst(skills, known)) {
    // Asked anew for each skill, so a name recorded for one also serves a later one with the same
    // old name.
    Str name = known(skill->Name);
    if (name.empty()) {
      name = all.GetNewDefName(skill->Parent);
      addrecord(skill->Name, name);
    }
    skill->Name = name;
    all.addMadeUp(skill);
  }
}

// The skills have to be in already, since an art can name one in SValue. An art that exists here
// only gains what was learned of it; one with a known name is added under that name; any other
// gets a new name, which is recorded.
void RPGMapMgr::ReimportNpcEso(const List<Ref<EsotericaData>>& arts, const Rename& knownArt, const Rename& knownSkill,
                               const Record& addrecord) {
  auto& all = *EsotericaMgr::Instance;
  for (auto& art : namedFirst(arts, knownArt)) {
    const Str old = art->Name, name = knownArt(old);
    if (EsotericaData* here = all.GetEsoterica(name)) {
      here->Learned |= art->Learned;
      continue;
    }
    if (Str taught = art->SValue.empty() ? Str() : knownSkill(art->SValue); !taught.empty()) art->SValue = taught;
    if (name.empty()) {
      all.UpdateMID();
      addrecord(old, all.AddEsotericaData(art, true)->Name);
    } else {
      art->Name = name;
      all.AddEsotericaData(art, false);
    }
  }
}

void RPGMapMgr::renameArts(ItemThing* item, const Rename& art) {
  auto rename = [&](Str& name) {
    if (Str local = name.empty() ? Str() : art(name); !local.empty()) name = local;
  };
  rename(item->EsotericaID);
  if (item->HelianValue) rename(item->HelianValue->sparam);
}

void RPGMapMgr::OverrideNpcEsoAndSkill(Npc* npc, const Rename& art, const Rename& skill) {
  renameSpells(npc->FightBody, skill);
  if (auto practice = npc->get_Practice(); practice && practice->EsotericaV) {
    practice->EsotericaV = renamed(practice->EsotericaV, art);
    practice->RefreshLearnCache();
  }
}

Ref<PackNpcEsoAndSkillAnalysis> RPGMapMgr::GetPackAnalysis(const Dict<int, Str>& enterV) {
  auto names = make<PackNpcEsoAndSkillAnalysis>();
  for (auto& [id, text] : enterV) {
    Ref pack = readNpcPack(text);
    for (auto& art : pack->Esotericas) names->Esotericas.Add(art->Name);
    for (auto& skill : pack->Skills) names->Skills.Add(skill->Name);
  }
  return names;
}

// --- People ---

void RPGMapMgr::DeserializeAndOverrideNpcByPackString(const Str& packdata, PackNpcEsoAndSkillR* r,
                                                      PackNpcEsoAndSkillAnalysis* ana) {
  Ref pack = readNpcPack(packdata);
  Ref<Npc> npc = Npc::byId(pack->npc->ID);
  if (!npc || !RPGNow) return;

  // Arts and skills that the party had at home get their old names back; new ones get new names.
  Dict<Str, Str> gainedArts, gainedSkills;
  // Asks first what the name was at home. Say a map calls an art B that was A at home: if A is in
  // the packs from the departure, the answer is A. Otherwise it is the name given to B during this
  // call, or empty if there is none yet.
  Rename art = [&](Str name) {
    Str old = r->GetOldEso(name, true);
    return ana->Esotericas.Contains(old) ? old : gainedArts.get(name);
  };
  Rename skill = [&](Str name) {
    Str old = r->GetOldSkill(name, true);
    return ana->Skills.Contains(old) ? old : gainedSkills.get(name);
  };
  // The order matters: the lambdas see each record at once, so arts can refer to skills just
  // named, and items to arts just named.
  ReimportNpcSkill(pack->Skills, skill, [&](Str was, Str is) { gainedSkills[was] = is; });
  ReimportNpcEso(pack->Esotericas, art, skill, [&](Str was, Str is) { gainedArts[was] = is; });
  for (auto& item : pack->Items) renameArts(item, art);

  const SL_NpcEquip& there = *pack->npc->tempdata->Npc->Equip;
  // What is still in the same slot is left for dress to exchange; the rest comes off now.
  for (auto& worn : wornBy(npc))
    if (there.Equips.get(int(worn.slot)) != worn.item->ID) withdrawFromWearer(worn.item);
  FightMapMgr::DeserializeAndOverrideNpcByPackString(packdata);
  dress(npc, *pack, there, RPGNow->OriMapMid);
  renameSpells(pack->npc->FightBody, skill);
  npc->RPGOverride(pack->npc);
  // The spells were renamed in the pack above, so they pass through as they are. A second renaming
  // could take a name from home for one from a map and change it again.
  OverrideNpcEsoAndSkill(npc, art, [](Str name) { return name; });
  if (!npc->HasSpecialFlag(g_emNpcSpecailFlag::MapExploring)) npc->get_BodyData()->CheckWaitDie();
}

void RPGMapMgr::DoOverrideNpc(bool bag, bool overridenpc) {
  if (!RPGNow) return;
  // False if nobody was packed again after setting out; people and bag then stay as the loaded
  // game has them.
  const bool changed = RPGNow->SerializeDataV > 0 && RPGNow->RPGEsoSkillInfo;
  const auto lent = lentTo(members());
  if (overridenpc && changed) {
    Ref known = GetPackAnalysis(RPGNow->EnterNpcsBackup);
    for (auto& [id, pack] : RPGNow->BaseEnterNpcs)
      DeserializeAndOverrideNpcByPackString(pack, RPGNow->RPGEsoSkillInfo, known);
    // Waits for the last member, since each of them looks up old names in the same table.
    RPGNow->RPGEsoSkillInfo->MatchFinish();
  }
  Set<int> onTheirWay;
  for (auto& [id, pack] : RPGNow->EnterNpcsBackup)
    if (PlacesMgr::Instance->CallBackNpc(Npc::byId(id))) onTheirWay.Add(id);
  if (auto npcs = members(); bag && changed && !npcs.empty()) {
    DeserializeBag();
    for (auto& slot : bags) {
      Ref<ItemThing> item = std::exchange(slot, nullptr);
      if (!item) continue;
      item->SetCamp(g_emFightCamp::Player);
      // The first member gets the whole bag: directly if just called back, otherwise on the ground
      // at their feet.
      if (onTheirWay.Contains(npcs[0]->ID))
        npcs[0]->AddAwardItem(item);
      else
        World::Instance->map->DropItem(item, npcs[0]->Key);
    }
  }
  for (auto& item : lent)
    if (!hasComeHome(item)) TradeMgr::Instance->SchoolTrade->RentFabaoOnDestroy(item);
  // Comes last, when all things, effects and arts from the packs and the bag are in.
  ThingMgr::Instance->UpdateMid();
  ModifierMgr::Instance->UpdateMID();
  EsotericaMgr::Instance->UpdateMID();
}

}  // namespace Tolvaran
