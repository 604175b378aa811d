// People as text, and back. Those of the party keep their ids in every world; copies get new ones.
#include "core/json/json.h"
#include "core/log/log.h"
#include "core/state/raised.h"
#include "defs/enums/fight_camp.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/stand_ins.h"
#include "fight/fight_body.h"
#include "fight/fight_mgr.h"
#include "fight/fight_skil_template.h"
#include "fight/fight_skill_def.h"
#include "game/runtime_var.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "game/world_mgr.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "npc/mind/npc_mood_mgr.h"
#include "npc/npc.h"
#include "npc/npc_equip_data.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/race_def.h"
#include "npc/property_mgr.h"
#include "online/arena/strangers_pack.h"
#include "practice/body_practice.h"
#include "practice/esoterica_mgr.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"
#include "practice/practice_mgr.h"
#include "practice/random_gongs/r_gong_info.h"
#include "practice/random_gongs/random_gong_mgr.h"
#include "save/records/sl_bag.h"
#include "save/records/sl_equip_data.h"
#include "save/records/sl_npc.h"
#include "save/records/sl_npc_equip.h"
#include "save/records/sl_thing.h"
#include "story/modifiers/modifier_base.h"
#include "story/modifiers/modifier_mgr.h"
#include "things/item_thing.h"
#include "things/spirits/tong_ling_mgr.h"
#include "things/thing.h"
#include "things/thing_mgr.h"
#include "things/things_bag.h"
#include "work/job_npc_engine.h"
#include "world/fight_maps/equipment.h"
#include "world/fight_maps/fight_map_mgr.h"
#include "world/fight_maps/sl_npc_pack.h"
#include "world/rpg/adventure_screen.h"
#include "world/rpg/name_matches.h"
#include "world/rpg/rpg_map_mgr.h"
#include "world/rpg/sl_rpg.h"

namespace Tolvaran {

namespace {

using Flag = g_emNpcSpecailFlag;

// Packs people into text and settles them in another world. ReserializePlayerNpc writes the party
// into RPGNow->BaseEnterNpcs, and PlaceRPGRole reads it from there on the next map. Members,
// copies and strangers all go through settle, whose makeCopy decides whether ids are kept or given
// anew. Times are shifted by the difference between two worlds' clocks, and a PackNpcEsoAndSkillR
// records which art or skill has which name here. The steered party is set by lead, while lineUps_
// keeps earlier line-ups until control goes back to them.
FightSkilTemplate& skills() { return *FightMgr::Instance->SkillTemplate; }

// Null for somebody without body practice; the loops that use it then have nothing to do.
Dict<Str, Ref<SuperPart>> superPartsOf(Npc* npc) {
  auto body = npc->get_Practice() ? npc->get_Practice()->BodyPracticeData.get() : nullptr;
  return body ? body->SuperParts : nullptr;
}

// A map has its own clock, by which whatever began at home goes on there, and the other way round.
void moveTimes(Npc* npc, double seconds) {
  // The same call with the opposite sign undoes the shift, on which ReserializePlayerNpc relies. A
  // further kind of stored time would have to be moved here as well.
  npc->get_Practice()->AddTimeEnterNeck(float(seconds));
  npc->PropertyMgr->MoodData->moveTimes(float(seconds));
  for (auto& effect : npc->PropertyMgr->m_lisModifiers) effect->moveTimes(seconds);
}

void giveBareWeapon(Npc* npc) {
  if (const Str& name = npc->get_Race()->NormalAttack; !name.empty())
    npc->Equip->SetNormalAttackWeapon(ThingMgr::Instance->GetNormalWeapon(name)->GetRPGNormalItem(npc));
}

// The map has numbered its modifiers without regard to those that arrive.
void registerModifiers(SL_NpcPack& pack, bool makeCopy) {
  auto& all = *ModifierMgr::Instance;
  // With 4 and 9 arriving, the next free id becomes at least 10, so a modifier that gets a new
  // number can't take that of one still to come.
  for (auto& modifier : pack.Modifiers) all.MID = std::max(all.MID, modifier->ID + 1);
  auto ids = List<int>::make();
  for (auto& modifier : pack.Modifiers) {
    // With 0 the modifier gets a fresh number on registration. A member's keeps its own unless
    // that is taken here.
    if (makeCopy || all.FindByID(modifier->ID)) modifier->ID = 0;
    all.RegisterModifier(modifier);
    // Unchanged ids are listed too, so that the list follows the order of the pack's modifiers.
    ids.Add(modifier->ID);
  }
  pack.npc->PropertyMgr->RewriteTempModifierId(ids);
}

// A name stays if it is free here, or means the same: so it still holds at home, after any number of maps.
void keepNames(SL_NpcPack& pack, PackNpcEsoAndSkillR& r) {
  // Skills are compared by their whole content, arts only by TID and DisplayName. A name that
  // means something else here gets no match, and settle then has it imported under a new one.
  for (auto& skill : pack.Skills)
    if (FightSkillDef* here = skills().m_mapSkillDefs.get(skill->Name); !here || toJson(here) == toJson(skill))
      r.AddMatchSkill(skill->Name, skill->Name);
  for (auto& art : pack.Esotericas)
    if (EsotericaData* here = EsotericaMgr::Instance->m_mapEsoterica.get(art->Name);
        !here || (here->TID == art->TID && here->DisplayName == art->DisplayName))
      r.AddMatchEso(art->Name, art->Name);
}

void importGong(SL_NpcPack& pack) {
  Ref<RGongInfo> local;
  // The method may get another name here than it had in the pack, so what was learned has to
  // follow it.
  GongDef* gong = PracticeMgr::Instance->RGongMgr->ImportOutRGong(pack.rGong, local);
  if (!gong) throw std::runtime_error("the pack holds a method that can't be made here");
  auto& practice = *pack.npc->get_Practice();
  practice.SetGong_4RPG(gong);
  auto learned = Dict<Str, int>::make();
  // If the method was "A1" and is now "B2", the node "A1_3" becomes "B2_3" with the same version.
  // A new dictionary is filled, as keys can't be renamed while looping over them.
  for (auto& [node, version] : practice.LearnedTreeV)
    learned[replaceAll(node.str(), pack.rGongName.str(), gong->Name.str())] = version;
  practice.LearnedTreeV = learned;
  // The cache is built from the learned nodes, so it is refreshed after they are replaced.
  practice.RefreshLearnCache();
}

void followNewIds(Npc* npc, const Dict<int, int>& ids) {
  // With 12 now 530, a bag of 12 and 15 becomes 530 and 15: ids without an entry stay.
  for (int& id : npc->Bag->loaddata->Items.items()) id = ids.get(id, id);
  SL_NpcEquip& equipment = *npc->tempdata->Npc->Equip;
  // Loops over the keys of a copy, because the dictionary itself is written to.
  for (int slot : equipment.Equips.copy().Keys())
    equipment.Equips[slot] = ids.get(equipment.Equips[slot], equipment.Equips[slot]);
  // Filled anew rather than in place. If 5 became 8 and 8 became 11, writing the first would
  // overwrite the second before it was moved.
  Dict<int, List<Ref<SL_EquipData>>> given;
  for (auto& [id, data] : equipment.EquptDatas) given[ids.get(id, id)] = data;
  equipment.EquptDatas = given;
  Dict<int, Ref<SL_WornGifts>> gifts;
  for (auto& [id, data] : equipment.Gifts) gifts[ids.get(id, id)] = data;
  equipment.Gifts = gifts;
  // Unlike above, the old id isn't kept when that thing wasn't in the pack, since here it could
  // belong to something else.
  if (npc->ThingToHuman) npc->ThingToHuman->thingid = ids.get(npc->ThingToHuman->thingid);
  // The person's own new id, which settle needs right afterwards to mark the items as his.
  npc->ID = ThingMgr::Instance->mid++;
}

// Removes what a failed arrival has left behind.
void removeSince(int firstThing, int firstModifier) {
  // Ids are handed out in rising order, so whatever lies between the noted number and the present
  // one came with the arrival.
  for (int id = firstThing; id < ThingMgr::Instance->mid; ++id) {
    // The reference holds the thing after it has left the list, so that it can still be marked
    // invalid.
    Ref thing = ThingMgr::Instance->FindThingByID(id);
    if (!thing) continue;
    ThingMgr::Instance->RemoveThingInList(thing);
    thing->IsValid = false;
  }
  auto& modifiers = ModifierMgr::Instance->m_mapModifiers;
  for (int id : modifiers.Keys())
    if (id >= firstModifier) modifiers.Remove(id);
}

}  // namespace

// In the order of the stored packs, which is also the order in which they are placed. Whoever is
// gone is skipped here, though his pack remains stored.
List<Ref<Npc>> RPGMapMgr::members() {
  List<Ref<Npc>> npcs;
  if (RPGNow)
    for (auto& [id, pack] : RPGNow->BaseEnterNpcs)
      if (Npc* npc = Npc::byId(id); npc && npc->IsValid) npcs.Add(npc);
  return npcs;
}

// --- Packing ---

Str RPGMapMgr::GetNpcPackString(Npc* npc) {
  Ref pack = FightMapMgr::GetNpcPack(npc, false);
  for (auto& art : pack->Esotericas) {
    // An art may name a skill that it teaches. That skill has to travel along, once, or the art
    // would refer to nothing in the next world.
    FightSkillDef* taught = art->SValue.empty() ? nullptr : skills().m_mapSkillDefs.get(art->SValue).get();
    if (taught && taught->Name != StandIn::Usual && !pack->Skills.Contains(taught)) pack->Skills.Add(taught);
  }
  GongDef* gong = npc->get_IsDisciple() ? npc->get_Practice()->get_Gong() : nullptr;
  if (RGongInfo* made = gong ? PracticeMgr::Instance->RGongMgr->GetRGongInfo(gong->Name) : nullptr) {
    pack->rGong = new RGongInfo;
    // BeforeSave works on this copy and leaves the method in use here alone.
    pack->rGong->CopyFrom(made);
    pack->rGong->BeforeSave();
    pack->rGongName = gong->Name;
  }
  return toJson(pack);
}

// Does nothing once ForbidSerialize is set, as it is by ImportNpc.
void RPGMapMgr::ReserializePlayerNpc() {
  if (!RPGNow || ForbidSerialize) return;
  // With the map's clock at 500 and home's at 200, times are moved back by 300 for the pack and
  // forward by 300 after it, so the person in play ends up unchanged.
  const double aheadOfHome = World::Instance->TolSecondD - RPGNow->TolSecond;
  for (auto& npc : members()) {
    if (leaving_) FightMapMgr::standDown(npc);
    // The pack must hold the waiting times of home, so they are put back before it is written and
    // set aside again afterwards.
    RevertCacheBodyFireTo(npc);
    npc->SprintCD = 0;
    moveTimes(npc, -aheadOfHome);
    RPGNow->BaseEnterNpcs[npc->ID] = GetNpcPackString(npc);
    moveTimes(npc, aheadOfHome);
    CacheAndResetBodyFireTo(npc);
    MarkCarryOutItem(npc);
    if (ItemThing* relic = relicLeftBy(npc)) KeepThing(relic);
  }
  // The party is a ring. Whoever leads it now is placed first on the next map, and so leads there; the fallen don't.
  Ref next = Leader;
  for (auto& npc : members())
    if (!next || !next->get_CanDoActionNoMagic()) next = npc;
  auto& packs = RPGNow->BaseEnterNpcs;
  // With the ids 3, 5, 8 and 5 to lead, 3 goes to the end and the order is 5, 8, 3. This relies on
  // the dictionary keeping the order of insertion. The test for the key keeps the loop from
  // running forever.
  while (next && packs.ContainsKey(next->ID) && packs.begin()->first != next->ID) {
    // Id and text are copied out, because the entry is gone after Remove.
    auto [id, pack] = *packs.begin();
    packs.Remove(id);
    packs[id] = pack;
  }
  SerializeBag();
  // The number can only rise. PlaceRPGRole hands it to the next map, so that source ids go on from
  // there.
  RPGNow->NextSourceID = std::max(RPGNow->NextSourceID, ThingMgr::Instance->rpgsourcemid);
  ++RPGNow->SerializeDataV;
}

// A map has its own clock, so the waiting times of home are put aside.
void RPGMapMgr::CacheAndResetBodyFireTo(Npc* npc) {
  // Two calls in a row, without the one below between them, would store the map's times over those
  // of home.
  for (auto& [name, part] : superPartsOf(npc))
    waitsAtHome_[{npc->ID, name.str()}] = {std::exchange(part->LastCast, 0.f), std::exchange(part->FireTo, 0.f)};
}

void RPGMapMgr::RevertCacheBodyFireTo(Npc* npc) {
  // What the map has done to these two times is discarded here.
  for (auto& [name, part] : superPartsOf(npc))
    std::tie(part->LastCast, part->FireTo) = waitsAtHome_[{npc->ID, name.str()}];
}

void RPGMapMgr::SaveNpcShareCode() {
  // An empty code doesn't erase one noted earlier. Without an adventure members() is empty, so
  // RPGNow isn't touched.
  for (auto& npc : members())
    if (!npc->ShareCode.empty()) RPGNow->Npc2ShareCodeAdd[npc->ID] = npc->ShareCode;
}

void RPGMapMgr::WriteBackShareCode() {
  if (!RPGNow) return;
  for (auto& [id, code] : RPGNow->Npc2ShareCodeAdd)
    if (Npc* npc = Npc::byId(id)) npc->ShareCode = code;
}

// --- Unpacking ---

Npc* RPGMapMgr::MakeNpc(const Str& txt, int key, PackNpcEsoAndSkillR* r, bool makeCopy) {
  // Both flags stay raised until the method returns, so the shift of the times below still counts
  // as loading.
  Raised loading(WorldMgr::Instance->IsLoading), fromAnotherMap(WorldMgr::Instance->FightLoading);
  Npc* npc = settle(npcPackIn(txt), key, r, makeCopy);
  if (!RPGNow) return npc;
  // The counterpart of the shift made when packing: a map 300 seconds ahead of home moves the
  // times forward by 300.
  const double ahead = World::Instance->TolSecondD - RPGNow->TolSecond;
  npc->get_Practice()->SetDifWorldT(float(ahead));
  moveTimes(npc, ahead);
  return npc;
}

// The order is fixed by what refers to what: modifiers and names first, then the made-up method,
// the belongings, the person and at last his behaviour. The matcher r must not be null.
Npc* RPGMapMgr::settle(SL_NpcPack* pack, int key, PackNpcEsoAndSkillR* r, bool makeCopy) {
  Ref<Npc> npc = pack->npc;
  registerModifiers(*pack, makeCopy);
  keepNames(*pack, *r);
  // Without a match these give null, which tells the import that the name is still to be made; the
  // callbacks below then record the new one.
  Rename knownSkill = [r](Str name) { return r->GetNewSkill(name, true); };
  Rename knownArt = [r](Str name) { return r->GetNewEso(name, true); };
  // Skills go before arts, because importing the arts looks up the new names of skills.
  ReimportNpcSkill(pack->Skills, knownSkill, [r](Str was, Str is) { r->AddMatchSkill(was, is); });
  ReimportNpcEso(pack->Esotericas, knownArt, knownSkill, [r](Str was, Str is) { r->AddMatchEso(was, is); });
  if (makeCopy && pack->rGong) importGong(*pack);  // before anybody asks for his realm

  Dict<int, int> newIds;
  auto enter = [&](Thing* thing) {
    // An id of 0 lets a copy's thing get a new number on entering, and newIds notes old and new. A
    // member's things keep theirs.
    int old = makeCopy ? std::exchange(thing->ID, 0) : thing->ID;
    enterOffMap(thing);
    newIds[old] = thing->ID;
  };
  for (auto& item : pack->Items) {
    renameArts(item, knownArt);
    enter(item);
  }
  if (pack->jgThing) enter(pack->jgThing);
  if (makeCopy) followNewIds(npc, newIds);
  // Must come after followNewIds, which gives a copy its own id; earlier, the items would be
  // marked as the original's.
  for (auto& item : pack->Items) item->InWhoseBag = item->EquipByWho = npc->ID;

  // Movement, guard area, job and hiding belong to the world he left and would refer to places
  // that aren't here.
  npc->IsMoving = false;
  npc->GuardAreaId = 0;
  npc->JobEngine->RestEngine(npc);
  npc->ResetAni4Loading();
  npc->SetPostionOnly(0);
  for (Flag flag : {Flag::FLAG_FIGHTHIDE, Flag::MapExploring, Flag::FLAG_EXPLORESTAY}) npc->RemoveSpecialFlag(flag);
  npc->SetHide(false);
  enterOffMap(npc);

  // The waiting times are stored under his id, so this has to wait until a copy has its new one.
  CacheAndResetBodyFireTo(npc);
  npc->SprintCD = 0;
  OverrideNpcEsoAndSkill(npc, knownArt, knownSkill);
  if (npc->FightBody) {
    for (auto& name : npc->FightBody->Skills.copy().Keys()) npc->FightBody->Skills[name] = 0;
    npc->FightBody->FabaoIDs.Clear();
  }
  // From here to the end the world counts as running again, so that behaviour and position start
  // as they would in play.
  Raised running(WorldMgr::Instance->IsLoading, false);
  if (makeCopy) npc->SetCamp(g_emFightCamp::None);
  npc->InitBehaviour();
  // Without a key above 0 he stays off the map.
  if (key > 0) npc->SetPostion(key);
  if (npc->view) npc->view->UpdateData();
  return npc;
}

List<Ref<Npc>> RPGMapMgr::PlaceRPGRole(int akey, SL_RPG* sL_RPG) {
  constexpr int Farthest = 50;
  if (!sL_RPG->RPGEsoSkillInfo) sL_RPG->RPGEsoSkillInfo = new PackNpcEsoAndSkillR;
  sL_RPG->RPGEsoSkillInfo->BeginMap();
  ThingMgr::Instance->UpdateMidInRunningRPG(sL_RPG->NextSourceID);
  std::vector<int> cells;
  // The search goes on until there are as many walkable cells as members, or the distance is used
  // up.
  GridMgr::Inst->DoAroundKey(akey, Farthest, [&](int, int cell) {
    if (cell > 0 && World::Instance->map->CheckGridWalkAble(cell)) cells.push_back(cell);
    return std::ssize(cells) < sL_RPG->BaseEnterNpcs.Count();
  });
  auto placed = List<Ref<Npc>>::make();
  for (auto& [id, pack] : sL_RPG->BaseEnterNpcs) {
    // If fewer cells were found than there are members, the rest aren't placed on this map.
    if (cells.empty()) break;
    // Cells are taken from the end of the list: with 10, 11 and 12 found, the first member stands
    // on 12.
    int cell = cells.back();
    cells.pop_back();
    // A member who can't be made is logged and left out, and the others still arrive.
    try {
      Npc* npc = MakeNpc(pack, cell, sL_RPG->RPGEsoSkillInfo, false);
      npc->ShareCode = sL_RPG->Npc2ShareCodeAdd.get(id, npc->ShareCode);
      giveBareWeapon(npc);
      npc->FightBody->RunAway = 0;
      npc->SprintCD = World::now();
      placed.Add(npc);
    } catch (const std::exception& e) { KLog::Err("member {0} of the party: {1}", id, e.what()); }
  }
  RuntimeVar::get_Var()->endStart();
  // Only after the last member, since it closes the matches that MakeNpc has been adding. The next
  // map finds the names of home through them.
  sL_RPG->RPGEsoSkillInfo->MatchFinish();
  ModifierMgr::Instance->UpdateMID();
  EsotericaMgr::Instance->UpdateMID();
  lead(placed);
  BagUpdate();
  return placed;
}

// The copy is made from the stored pack, so it shows the member as he was when last packed, not as
// he is now.
Npc* RPGMapMgr::MakeEnterNpcCopy(int akey, int npcid) {
  if (!RPGNow || !RPGNow->RPGEsoSkillInfo || !RPGNow->BaseEnterNpcs.ContainsKey(npcid)) return nullptr;
  Npc* copy = MakeNpc(RPGNow->BaseEnterNpcs[npcid], akey, RPGNow->RPGEsoSkillInfo, true);
  if (Npc* member = Npc::byId(npcid)) copy->ShareCode = member->ShareCode;
  giveBareWeapon(copy);
  SetMapNpcEquip(copy);
  originals_[copy->ID] = npcid;
  return copy;
}

Npc* RPGMapMgr::ImportNpc(int akey, const Str& npctxt) {
  // Nothing that happens beside a stranger is real, so the flags stay as they are, too.
  if (RPGNow && !ForbidSerialize) RPGNow->WorldFlags = World::Instance->WorldFlags.copy();
  ForbidSerialize = true;
  // Noted before anything is made, so that removeSince can tell what came with a failed arrival.
  const int firstThing = ThingMgr::Instance->mid, firstModifier = ModifierMgr::Instance->MID;
  try {
    Raised loading(WorldMgr::Instance->IsLoading), fromAnotherMap(WorldMgr::Instance->FightLoading);
    // The stranger gets a matcher of his own, which keeps his names out of the party's.
    Npc* npc = settle(readStrangersPack(npctxt), akey, make<PackNpcEsoAndSkillR>(), true);
    giveBareWeapon(npc);
    npc->SetCamp(g_emFightCamp::Friend);
    return npc;
  } catch (...) {
    removeSince(firstThing, firstModifier);
    throw;
  }
}

// Over there all others had other numbers. So he comes without what he had to do with them, as a stranger does.
void RPGMapMgr::takeIn(const Str& npctxt) {
  constexpr int Farthest = 5;
  Map& map = *World::Instance->map;
  const int gate = map.GetWalkableAround(map.GetRandomSideKey(g_emThingDir::None), Farthest);
  Raised loading(WorldMgr::Instance->IsLoading), fromAnotherMap(WorldMgr::Instance->FightLoading);
  Ref pack = npcPackIn(npctxt);
  forgetAllElse(*pack->npc);
  pack->npc->PropertyMgr->tempdata->RelationData = nullptr;
  // Without a walkable cell near the chosen edge he appears at the centre where the map's people
  // start.
  Npc* npc = settle(pack, gate > 0 ? gate : map.BornCenter, make<PackNpcEsoAndSkillR>(), true);
  giveBareWeapon(npc);
  Raised running(WorldMgr::Instance->IsLoading, false);
  npc->SetCamp(g_emFightCamp::Player, false);
  // settle doesn't move times, and MakeNpc isn't used here, so the shift is made separately,
  // measured from the main map's clock.
  moveTimes(npc, World::Instance->TolSecondD - FightMapMgr::MainMap->TolSecond);
}

// --- Whom the player steers ---

void RPGMapMgr::lead(const List<Ref<Npc>>& all) {
  // An empty list changes nothing, so the former leader stays.
  if (all.empty()) return;
  // Three people get the indices 0, 1 and 2, each with the count 3.
  for (int i = 0; i < all.Count(); ++i) all[i]->RPGIdx = i, all[i]->RPGIdxC = all.Count();
  Leader = all[0];
  if (Leader->IsFlying) Leader->LeaveFlying();
  Stage::Get().LookAt(Leader->Key);
  AdventureScreen::Get().ShowParty(Leader, all.copy());
}

void RPGMapMgr::MakeNpcOverrideControl(Npc* npc) {
  auto lineUp = party();
  // The line-up is stored with its leader first, because lead will take the first: A, B, C under C
  // becomes C, A, B. A result of -1 or 0 needs no turning.
  if (int first = lineUp.IndexOf(Leader); first > 0)
    std::ranges::rotate(lineUp.items(), lineUp.items().begin() + first);
  // Line-ups are stacked, so control can be taken over again before it was given back.
  lineUps_.Add(lineUp);
  for (auto& other : lineUp) {
    if (other == npc) continue;
    FightMapMgr::standDown(other);
    other->PickUp();
  }
  npc->SetCamp(g_emFightCamp::Player);
  npc->JobEngine->ClearJob();
  lead({npc});
}

void RPGMapMgr::BackLastControl() {
  if (lineUps_.empty()) return;
  List<Ref<Npc>> lineUp = lineUps_.last();
  auto there = party();
  if (Leader && Leader->IsValid && !there.Contains(Leader)) there.Add(Leader);  // the dead aren't among them
  // Whoever was steered in the meantime leaves the map, unless he belongs to the line-up that
  // returns.
  for (auto& npc : there)
    if (!lineUp.Contains(npc)) ThingMgr::Instance->RemoveThing(npc);
  lineUps_.RemoveAt(lineUps_.Count() - 1);
  for (auto& npc : lineUp)
    if (!npc->AtG) npc->SetPostion(npc->LastWalkable);
  lead(lineUp);
}

}  // namespace Tolvaran
