// People and animals on the map.
#include "defs/enums/fight_camp.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "game/picking_score.h"
#include "map/areas/area_mgr.h"
#include "map/map.h"
#include "map/running.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"
#include "things/tag_data.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

// --- From cell to cell ---

void ThingsData::enterNpc(Thing* thing) {
  auto npc = as<Npc>(thing);
  // Parts are passed over here and likewise in leaving and moving, so nothing is taken off for
  // them that was never added.
  if (npc->get_IsPart()) return;
  if (AreaMgr::Instance) AreaMgr::Instance->ThingEnter(npc->Key, npc);
  currentMap()->AddBeauty(npc->Key, float(npc->get_Beauty()));
  npc->SetLightObstacle(false);
  m_lisNpcs.Add(npc);
  // With true, the areas are told of a move from key 0, which stands for no cell.
  AddNpc2Key(npc, true);
  // The list holds ids instead of references; the check keeps a boss that enters again from being
  // listed twice.
  if (npc->get_IsBoss() && !BossList.Contains(npc->ID)) BossList.Add(npc->ID);
}

void ThingsData::leaveNpc(Thing* thing) {
  auto npc = as<Npc>(thing);
  if (npc->get_IsPart()) return;
  BossList.Remove(npc->ID);
  // Frees the cell and reports a move to key 0; RemoveNpc then undoes the area entry, the beauty
  // and the obstacles.
  RemoveNpc2Key(npc, npc->Key, true);
  RemoveNpc(npc);
}

void ThingsData::RemoveNpc(Npc* npc) {
  // Being in m_lisNpcs is the guard: a second call finds nothing to remove and so does not
  // subtract the beauty again. The cell grid and BossList are not touched here but in leaveNpc.
  if (npc->get_IsPart() || !m_lisNpcs.Remove(npc)) return;
  if (AreaMgr::Instance) AreaMgr::Instance->ThingLeave(npc->Key, npc);
  currentMap()->AddBeauty(npc->Key, -float(npc->get_Beauty()));
  npc->SetLightObstacle(true);
  npc->SetFogObstacle(true);
}

// Key already holds the new cell. The NPC stays in m_lisNpcs throughout; only cells, areas and
// beauty change.
void ThingsData::moveNpc(Thing* thing, int oldkey) {
  auto npc = as<Npc>(thing);
  if (!npc->IsThingsDataAdd || npc->get_IsPart()) return;  // enters when it is added
  if (oldkey > 0) {
    if (AreaMgr::Instance) AreaMgr::Instance->ThingLeave(oldkey, npc);
    // Beauty moves along with the NPC: with 5, the old cell loses 5 and the new one gains 5. With
    // 0 both calls are spared.
    if (float beauty = float(npc->get_Beauty())) {
      currentMap()->AddBeauty(oldkey, -beauty);
      currentMap()->AddBeauty(npc->Key, beauty);
    }
    // False, because the whole move is reported once at the end with both keys; true would tell
    // the areas of a departure to key 0 as well.
    RemoveNpc2Key(npc, oldkey, false);
  }
  if (AreaMgr::Instance) AreaMgr::Instance->ThingEnter(npc->Key, npc);
  // Keys of 0 and below are no cells, so the NPC is then listed in none.
  if (npc->Key > 0) AddNpc2Key(npc, false);
  if (AreaMgr::Instance) AreaMgr::Instance->UpdateNpcKey(npc, oldkey, npc->Key);
}

void ThingsData::AddNpc2Key(Npc* npc, bool checkareaupdate) {
  if (npc->Key <= 0) return;
  List<Ref<Npc>>& there = npcs_.getOrMake(npc->Key, [] { return List<Ref<Npc>>::make(); });
  // AddNpc2Key can be called from outside as well, so an NPC that is already listed in the cell is
  // not added twice.
  if (!there.Contains(npc)) there.Add(npc);
  if (checkareaupdate && AreaMgr::Instance) AreaMgr::Instance->UpdateNpcKey(npc, 0, npc->Key);
}

void ThingsData::RemoveNpc2Key(Npc* npc, int key, bool checkareaupdate) {
  // Only an NPC that was really listed in the cell is reported to the areas as leaving it.
  if (!npcs_.GetGridData(key).Remove(npc)) return;
  if (checkareaupdate && AreaMgr::Instance) AreaMgr::Instance->UpdateNpcKey(npc, key, 0);
}

List<Ref<Npc>> ThingsData::GetNpcByKey(int key) const {
  auto there = npcs_.find(key);
  // A cell whose list has run empty gives null just like one that never had a list.
  return there && !there->empty() ? *there : nullptr;
}
Thing* ThingsData::firstNpc(int key) const {
  auto there = npcs_.find(key);
  return there && !there->empty() ? there->first().get() : nullptr;
}

// The highest score wins, and on a tie the NPC listed first stays. Nobody in the cell gives null.
Npc* ThingsData::GetAttackTargetByKey(int key, Npc* caster) const {
  Npc* best = nullptr;
  for (auto& npc : GetNpcByKey(key))
    if (!best || pickingScore(*npc, caster) > pickingScore(*best, caster)) best = npc;
  return best;
}

// --- Filters ---

List<Ref<Npc>> ThingsData::GetANpcs(g_emNpcRaceType raceType, g_emFightCamp camp, int npcStateFlag,
                                    const NpcTest& Func) {
  // The shared list is taken out of its member while it is being filled. If Func calls a filter in
  // turn, that call finds null and makes its own list instead of clearing this one.
  auto found = std::exchange(playeractivenpc, nullptr);  // a test may ask as well
  if (!found) found = List<Ref<Npc>>::make();
  found.Clear();
  // Goes by index and reads the count anew each round, because Func may change m_lisNpcs and that
  // could spoil an iterator.
  for (int i = 0; i < m_lisNpcs.Count(); ++i) {
    Npc* npc = m_lisNpcs[i];
    // The flag is a pair of bits: 1 for the living, 2 for corpses, 3 for both. With flag 2, a
    // living NPC gives 2 & 1 = 0 and is passed over.
    if (!(npcStateFlag & (npc->IsCorpse ? 2 : 1)) || !npc->IsValid || npc->get_RaceType() != raceType) continue;
    // Camp None means that the camp does not matter.
    if (camp != g_emFightCamp::None && npc->Camp != camp) continue;
    // Func comes last, so it sees only NPCs that have passed all the other conditions.
    if (npc->InTomb || npc->get_IsPuppet() || npc->get_IsZombie() || (Func && !Func(npc))) continue;
    found.Add(npc);
  }
  return playeractivenpc = found;
}

// Makes a new list on each call, so it is not overwritten by later ones as that of GetANpcs is.
// Puppets, zombies and those in tombs are included.
List<Ref<Npc>> ThingsData::GetActiveNpcs() const {
  auto found = List<Ref<Npc>>::make();
  for (auto& npc : m_lisNpcs)
    if (npc->IsValid && !npc->IsCorpse) found.Add(npc);
  return found;
}

// Corpses are included here; without a test, all valid NPCs are returned.
List<Ref<Npc>> ThingsData::GetNpcsLua(const NpcTest& func) const {
  auto found = List<Ref<Npc>>::make();
  for (auto& npc : m_lisNpcs)
    if (npc->IsValid && (!func || func(npc))) found.Add(npc);
  return found;
}

Npc* ThingsData::GetNpcByID(int id) const {
  for (auto& npc : m_lisNpcs)
    if (npc->ID == id) return npc;
  return nullptr;
}
Npc* ThingsData::GetNpcByIndex(int index) const {
  return index >= 0 && index < m_lisNpcs.Count() ? m_lisNpcs[index].get() : nullptr;
}

// --- By chance ---

Npc* ThingsData::RandomNpc(const NpcTest& Con) {
  int count = m_lisNpcs.Count();
  if (count == 0) return nullptr;
  int start = World::RandomRange(1, count + 1) - 1;
  // Walks once around the list from the random start: with five NPCs and start 3, the order is 3,
  // 4, 0, 1, 2. Null means that nobody passed.
  for (int i = 0; i < count; ++i)
    if (Npc* npc = m_lisNpcs[(start + i) % count]; !Con || Con(npc)) return npc;
  return nullptr;
}

// A walk favours NPCs that stand behind a gap: if only 0 and 3 of four pass, starts 1, 2 and 3 all
// end at 3, which gives it three chances in four. Short lists are therefore filtered first and
// then drawn from evenly.
Npc* ThingsData::RandomNpcEven(const NpcTest& Con) {
  constexpr int Many = 100;  // then the walk from a random start is even enough
  int count = m_lisNpcs.Count();
  if (count == 0) return nullptr;
  if (!Con) return m_lisNpcs[World::RandomRange(0, count)];
  if (count > Many) return RandomNpc(Con);
  std::vector<Npc*> fit;
  for (auto& npc : m_lisNpcs)
    if (Con(npc)) fit.push_back(npc);
  return fit.empty() ? nullptr : fit[World::RandomRange(0, int(fit.size()))];
}

// --- Bosses ---

List<Ref<Npc>> ThingsData::bosses() const {
  // BossList keeps ids, so each is looked up anew; those that no longer lead to an NPC are skipped
  // and stay in the list.
  auto found = List<Ref<Npc>>::make();
  for (int id : BossList)
    if (auto npc = Npc::byId(id); npc && npc->AtG && !npc->get_IsDeath()) found.Add(npc);
  return found;
}
// True as soon as one of the bosses is alive; other NPCs on the map are not considered.
bool ThingsData::OnlyBossExist() const {
  return bosses().Find([](auto& npc) { return npc->get_IsAlive(); });
}
// Compares with the name of the race definition, not with the NPC's own name.
Npc* ThingsData::FindBoss(const Str& name) const {
  return bosses().Find([&](auto& npc) { return npc->RaceDefName == name; });
}

// --- What the years leave of an old sect ---

void ThingsData::RandomKillSchool() {
  // Everything that is to go is gathered first, since removing it at once would change the lists
  // that are being walked through.
  List<Ref<Thing>> gone = List<Ref<Thing>>::make();
  for (auto& [kind, things] : m_TypeThings) {
    // Relies on the order of the enum: kinds whose value is above Building are spared.
    if (kind > g_emThingType::Building) continue;
    for (auto& held : things) {
      Thing* thing = held;
      if (!thing->IsValid || !thing->AtG) continue;
      bool isRuin =
          thing->ThingType == g_emThingType::Building && thing->TagData && thing->TagData->CheckTag("Excavation") > 0;
      // Ruins are exempt from the draw because they go in any case, as do items that rot.
      bool unlucky = !isRuin && World::RandomRate(0.4f);
      ItemData* item = thing->def->Item;
      if (isRuin || unlucky || (item && item->Rot && item->Rot->RotSpeed > 0)) {
        gone.Add(thing);
      } else if (World::RandomRate(0.4f)) {
        // Reached by 0.6 × 0.4 = 24 percent of the things that neither rot nor are ruins. With 200
        // Hp such a thing loses between 60 and 140.
        thing->ReduceDamage(thing->Hp * World::RandomRange(0.3f, 0.7f), nullptr);
        if (thing->RoofStuff.empty()) continue;
        // The roof material is cleared before ShowRoof, so that the roof is shown according to the
        // new state.
        thing->RoofStuff = nullptr;
        thing->ShowRoof();
      }
    }
  }
  for (auto& npc : m_lisNpcs)
    if (npc->IsValid && npc->AtG && npc->get_IsDeath()) gone.Add(npc);
  for (auto& thing : gone) {
    // The player's own dead are picked up and not removed through ThingMgr like everything else.
    if (auto npc = as<Npc>(thing.get()); npc && npc->get_IsPlayerThing()) {
      npc->PickUp();
      npc->InvokeMessageRemoveEven();
    } else {
      ThingMgr::Instance->RemoveThing(thing, true);
    }
  }
}

Str ThingsData::GetPlayerBestNpcGongName() {
  // Starts below zero so that a DaoHang of 0 still counts. On a tie the NPC found first stays.
  int best = -1;
  Str name;
  for (auto& npc : GetPlayerActiveNpcs()) {
    NpcPractice* practice = npc->get_Practice();
    if (npc->get_IsDisciple() || !practice || practice->DaoHang <= best) continue;
    best = practice->DaoHang;
    // If the best one has no gong, the name becomes empty again instead of keeping that of a
    // weaker NPC.
    name = practice->get_Gong() ? practice->get_Gong()->Name : Str();
  }
  return name;
}

}  // namespace Tolvaran
