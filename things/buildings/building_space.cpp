// Work spaces, owners, and who is inside.
#include "core/log/log.h"
#include "defs/enums/plant_kind.h"
#include "defs/enums/thing_dir.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_collider_data.h"
#include "defs/thing_def.h"
#include "game/world.h"
#include "game/world_mgr.h"
#include "map/areas/area_mgr.h"
#include "map/areas/small_areas.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "things/buildings/building_helper_base.h"
#include "things/buildings/building_thing.h"
#include "things/collier_data.h"
#include "things/tag_data.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

// The space stores only IDs, so each call looks the thing up afresh and no pointer to a removed
// thing is kept.
Thing* BuildingWorkSpace::get_ThingLock() const { return ThingMgr::Instance->FindThingByID(LockID); }
Thing* BuildingWorkSpace::get_Chair() const { return ThingMgr::Instance->FindThingByID(ChairID); }

// Whoever really holds the space. A null space and a thing that is no longer valid both give null,
// so a stale lock counts as free.
static Thing* holder(BuildingWorkSpace* space) {
  Thing* t = space ? space->get_ThingLock() : nullptr;
  return t && t->IsValid ? t : nullptr;
}

// Only real buildings and solid plants stand in the way of a worker. Items and people never do
// here.
static bool blocks(Thing* t) {
  if (t->ThingType == g_emThingType::Building) return !as<BuildingThing>(t)->IsVirtualBuilding;
  PlantData* plant = t->ThingType == g_emThingType::Plant ? t->def->Plant.get() : nullptr;
  return plant && isSolid(plant->Kind);
}

void BuildingThing::InitWorkSpace() {
  if (!ColliderData) return;
  for (int i = 0; i < ColliderData->Workspaces.Count(); ++i) {
    int key = ColliderData->GetKey(Key, ColliderData->Workspaces[i]);
    // Cells outside the map are left out, but i still counts them, so Index keeps matching the
    // Workspaces and WorkOffset of the definition.
    if (!GridMgr::Inst->KeyVaild(key)) continue;
    // While loading, or where the cell already has a space, none is made, so locks and chairs stay
    // as they are. The area below is filled in any case.
    if (!WorldMgr::Instance->IsLoading && !m_mapWorkSpace.ContainsKey(key)) {
      auto space = make<BuildingWorkSpace>();
      space->Index = i;
      for (auto& t : get_map()->Things->GetThingsAtGrid(key)) {
        // Something to sit on becomes the chair and doesn't lock the space, even if it is a
        // building. The building never blocks itself.
        if (t->TagData && t->TagData->GetTagLevel("Sitable") > 0)
          space->set_Chair(t);
        else if (t != this && blocks(t))
          space->set_ThingLock(t);
      }
      m_mapWorkSpace[key] = space;
    }
    // The first valid cell creates the area, and the following ones join it.
    if (AreaWorkSpace) {
      AreaWorkSpace->AddGrid(key);
    } else {
      AreaWorkSpace = as<AreaBuildingWorkSpace>(AreaMgr::Instance->CreateArea("BuildingWorkSpace", key, get_map()));
      AreaWorkSpace->Building = this;
    }
  }
}

void BuildingThing::RemoveWorkSpace() {
  // Only the area loses its cells. The spaces in m_mapWorkSpace stay, with their locks and chairs.
  if (AreaWorkSpace) AreaWorkSpace->RemoveAllGrid();
}

// Gives the key of a free space, or -1 if all are held or MaxWorker is reached; a MaxWorker of 0
// sets no limit.
int BuildingThing::CheckWorkSpace(bool check) {
  if (def->Building->MaxWorker > 0 && WorkerCount >= def->Building->MaxWorker) return -1;
  int free = -1;
  for (auto& [key, space] : m_mapWorkSpace) {
    if (holder(space)) continue;
    // With check the first free space will do. Otherwise a space with a chair is taken at once and
    // one without by a coin toss, the last one seen being the fallback. Three free spaces without
    // chairs get 1/2, 1/4 and 1/4 of the visits.
    if (check || space->get_Chair() || World::RandomRate(0.5f)) return key;
    free = key;
  }
  return free;
}

bool BuildingThing::CheckWorkSpaceVaild(int key) const {
  BuildingWorkSpace* space = m_mapWorkSpace.get(key);
  return space && !holder(space);
}

// A space held by a person still counts as usable, while one held by a building or plant doesn't.
// A building without work spaces is always in order.
bool BuildingThing::CheckWorkSpaceOK() const {
  auto usable = [](auto& entry) {
    Thing* t = holder(entry.second);
    return !t || t->ThingType == g_emThingType::Npc;
  };
  return m_mapWorkSpace.empty() || std::any_of(m_mapWorkSpace.begin(), m_mapWorkSpace.end(), usable);
}

// Where nothing may grow. What bars nobody's way, such as a mat, covers no cell, but stands on one all the same.
List<int> BuildingThing::site() const {
  return m_lisObstacles.empty() && !IsVirtualBuilding ? List<int>{Key} : m_lisObstacles;
}

// Builders fell what grows on their own site, such as in a doorway.
bool BuildingThing::isClearedByBuilders() const {
  // The states are compared by their order in the enum: from Working on, the builders are done.
  // Before that, a plant matters only on a cell that is both site and work space.
  if (_BuildingState >= g_emBuildingState::Working) return false;
  return std::ranges::any_of(site(), [this](int key) {
    return m_mapWorkSpace.ContainsKey(key) && get_map()->Things->GetThingAtGrid(key, g_emThingType::Plant);
  });
}

bool BuildingThing::IsAnyWorkSpaceLock() const { return !NpcsInBuilding().empty(); }

void BuildingThing::LockWorkSpace(Thing* thing, int key, bool unlock) {
  BuildingWorkSpace* space = IsValid ? m_mapWorkSpace.get(key).get() : nullptr;
  // Locking what the thing already holds and unlocking what it doesn't hold both end here, so
  // WorkerCount changes only once per coming and going.
  if (!space || !thing || (space->LockID == thing->ID) != unlock) return;
  auto countNpc = [this](Thing* t, int change) {
    if (t && t->ThingType == g_emThingType::Npc) WorkerCount += change;
  };
  // If one person takes the space of another, the count goes down by one and up again. If a thing
  // that is no person takes it, the count stays one lower.
  if (!unlock) countNpc(space->get_ThingLock(), -1);  // whoever is pushed out
  space->LockID = unlock ? 0 : thing->ID;
  countNpc(thing, unlock ? -1 : 1);
}

void BuildingThing::LockWorkSpace(int id, int key, bool unlock) {
  LockWorkSpace(ThingMgr::Instance->FindThingByID(id), key, unlock);
}

void BuildingThing::SetWorkSpaceChair(int key, Thing* thing) {
  // Keys below 1 stand for no cell and are passed over in silence. Any other key without a work
  // space is logged.
  if (key < 1) return;
  if (BuildingWorkSpace* space = m_mapWorkSpace.get(key))
    space->set_Chair(thing);
  else
    KLog::Err("SetWorkSpaceChair-NoKey-To:{0} Thing:{1} Key:{2}", ToString(), thing ? thing->ToString() : Str(), key);
}

bool BuildingThing::WorkSpaceHaveChair(int key) const {
  BuildingWorkSpace* space = m_mapWorkSpace.get(key);
  Thing* chair = space ? space->get_Chair() : nullptr;
  return chair && chair->IsValid;
}

// --- Where one stands in it ---

WorkOffsetData* BuildingThing::standOffset(int key) const {
  BuildingWorkSpace* space = m_mapWorkSpace.get(key);
  if (!space || !def->Collider) return nullptr;
  // An offset without a direction holds for all of them. The first match is taken, so the order in
  // the definition matters if both kinds are given.
  return def->Collider->WorkOffset.Find([&](auto& offset) {
    return offset->Index == space->Index && (offset->Dir == g_emThingDir::None || offset->Dir == Dir);
  });
}

Vec3 BuildingThing::GetWorkSpacePos(int key) const {
  if (!m_mapWorkSpace.ContainsKey(key)) return {};
  Vec3 centre = GridMgr::Inst->Grid2Pos(key);
  WorkOffsetData* offset = standOffset(key);
  if (!offset) return centre;
  Vec3 o(offset->X, offset->Y, offset->Z);
  // An offset with its own direction is used as given; only the general one is turned with the
  // building. An offset of x 1, y 0 becomes x -1 for Up, y 1 for Right and y -1 for Left, while z
  // stays.
  if (offset->Dir != g_emThingDir::None) return centre + o;
  switch (Dir) {
    case g_emThingDir::Up: return centre + Vec3(-o.x, -o.y, o.z);
    case g_emThingDir::Right: return centre + Vec3(-o.y, o.x, o.z);
    case g_emThingDir::Left: return centre + Vec3(o.y, -o.x, o.z);
    default: return centre + o;
  }
}

float BuildingThing::GetWorkSpaceAng(int key) const {
  WorkOffsetData* offset = standOffset(key);
  if (!offset) return 0;
  // The turn is added even if the offset has a direction of its own, unlike in GetWorkSpacePos.
  float turn = Dir == g_emThingDir::Up ? 180 : Dir == g_emThingDir::Right ? -90 : Dir == g_emThingDir::Left ? 90 : 0;
  return offset->Ang + turn;
}

// --- Guests and owners ---

void BuildingThing::NpcJumpIn(Npc* npc, int key) {
  if (key < 1) return;
  LockWorkSpace(npc, key);
  if (Helper) Helper->OnNpcJumpIn(npc);
  const Str& modifier = def->Building->WorkModifier;
  if (!modifier.empty()) npc->AddModifier(modifier);
  // The space remembers which modifier was given, so that NpcJumpOut can take back that one.
  if (BuildingWorkSpace* space = m_mapWorkSpace.get(key)) space->Modifier = modifier;
  if (View) View->OnWorkBegin();
}

void BuildingThing::NpcJumpOut(Npc* npc, int key) {
  if (key < 1) return;
  LockWorkSpace(npc, key, true);
  if (Helper) Helper->OnNpcJumpOut(npc);
  // The definition may have changed meanwhile, or be gone with its mod.
  BuildingWorkSpace* space = m_mapWorkSpace.get(key);
  // Taken out of the space so that it isn't left for the next guest. If nothing was noted there,
  // the modifier of today's definition is removed.
  const Str given = space ? std::exchange(space->Modifier, {}) : Str();
  if (const Str& modifier = given.empty() ? def->Building->WorkModifier : given; !modifier.empty())
    npc->RemoveModifier(modifier);
  if (View) View->OnWorkEnd();
}

List<Ref<Npc>> BuildingThing::NpcsInBuilding() const {
  auto npcs = List<Ref<Npc>>::make();
  for (auto& [key, space] : m_mapWorkSpace)
    if (auto npc = as<Npc>(holder(space))) npcs.Add(npc);
  return npcs;
}

// Frees spaces whose person is not, by his own InBuilding, in this building. Unlocking changes the
// entry and not the map, so the loop can go on.
void BuildingThing::FixBed() {
  for (auto& [key, space] : m_mapWorkSpace) {
    auto npc = as<Npc>(space->get_ThingLock());
    if (npc && npc->InBuilding != this) LockWorkSpace(npc, key, true);
  }
}

bool BuildingThing::HaveFreeOwner() const {
  return def->Building->OwnerCount <= 0 || Owners.Count() < def->Building->OwnerCount;
}

void BuildingThing::AddOwner(Npc* npc) {
  // Nothing happens if all places are taken, if he is an owner already, or if OwnerCount is 0, as
  // 0 < 0 is false.
  if (Owners.Count() < def->Building->OwnerCount && !Owners.Contains(npc)) Owners.Add(npc);
}

}  // namespace Tolvaran
