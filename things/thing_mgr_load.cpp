// Bringing the things of a save back into the world.
#include <algorithm>
#include <map>
#include <vector>

#include "core/json/lost_names.h"
#include "core/log/log.h"
#include "core/script/allowance.h"
#include "core/script/faults.h"
#include "defs/enums/building_state.h"
#include "defs/enums/plant_kind.h"
#include "defs/enums/thing_dir.h"
#include "defs/enums/thing_type.h"
#include "defs/terrain_def.h"
#include "defs/thing_def.h"
#include "fight/enums/fight_body_type.h"
#include "fight/fight_body.h"
#include "game/once_begun.h"
#include "game/world.h"
#include "map/map.h"
#include "map/terrain_data.h"
#include "npc/npc.h"
#include "save/records/sl_compress_space_things.h"
#include "save/records/sl_compress_walls.h"
#include "save/records/sl_things.h"
#include "save/save_losses.h"
#include "things/buildings/building_thing.h"
#include "things/buildings/standing_def.h"
#include "things/item_thing.h"
#include "things/plants/plant_thing.h"
#include "things/space_thing.h"
#include "things/tag_data.h"
#include "things/thing_mgr.h"
#include "things/things_bag.h"
#include "work/lock_tool.h"

namespace Tolvaran {

using namespace SaveLoad;

namespace {
// What all compactly stored things share.
void place(Thing* thing, ThingDef* def, SL_CompressThingBasic* group, int i, g_emThingType type) {
  // The arrays of a group run in parallel: entry i of ids, sorts and keys belongs to one and the
  // same thing.
  thing->ID = group->ids[i];
  thing->sort = group->sorts[i];
  thing->Key = thing->LastWalkable = group->keys[i];
  thing->Count = 1;
  thing->def = def;
  thing->AtG = true;
  thing->ThingType = type;
  thing->Dir = g_emThingDir::Down;
}

// One that was lost with its part of the save held nothing.
LockTool* lockAt(const List<Ref<LockTool>>& saved, int i, int owner) {
  // A null entry gives way to a new lock that names the thing as its owner, so the ID has to be
  // set before this is called.
  LockTool* lock = saved[i];
  return lock ? lock : new LockTool(1, owner);
}

// Withered plants are random in age, so that not all of them ripen at once.
void guessGrowth(PlantThing* plant, int key) {
  // Fertility times 10, at most 100, is the lower bound of the draw: 0.4 lets growth start
  // anywhere from 4 to 100, and 10 or more gives 100. Ling then sets a ceiling of a fifth of
  // itself plus 100, so only negative ling lowers the result: -100 holds it to 80.
  Map* map = plant->get_map();
  float fertility = map->GetFertility(key) * 10;
  plant->GrowProgress = std::min(World::RandomRange(std::min(fertility, 100.f), 100.f), map->GetLing(key) / 5 + 100);
  if (plant->GrowProgress >= 100) plant->HarvestProgress = World::RandomRange(50.f, 100.f);
  // The draw runs from the present growth to 200, so the further a plant has grown, the likelier
  // it is to be ripe at once. From 50, an even draw passes 100 two times in three.
  if (plant->def->bears() && World::RandomRange(plant->GrowProgress, 200.f) > 100)
    plant->HarvestProgress = plant->GrowProgress = 100;
}

// Plants with no glow texture and those on cells that can be walked on drop out first. The dice
// are thrown last, and only for the two kinds that can glow, one in twenty for high ones and one
// in ten for low ones on LingSoil.
void makeGlow(PlantThing* plant, int key) {
  PlantData* data = plant->def->Plant;
  if (data->GlowTexPath.empty() || plant->get_map()->CheckGridWalkAble(key, true)) return;
  TerrainDef* ground = plant->get_map()->Terrain->GetTerrain(key);
  bool glows =
      (data->Kind == g_emPlantKind::HighPlant && World::RandomRate(0.05f)) ||
      (data->Kind == g_emPlantKind::LowPlant && ground && ground->Name == "LingSoil" && World::RandomRate(0.1f));
  if (!glows) return;
  plant->GlowPlant = true;
  plant->AddLing(100);
}
}  // namespace

// The maps are nested by definition, lock definition and parent area. The place of a group in the
// innermost list is itself data: its bits tell what the slots of that group share.
void ThingMgr::LoadSLSpaceThings(SL_CompressSpaceThings* store) {
  if (!store) return;
  for (auto& [name, byLock] : store->def_lockdef_canstack_spacething) {
    ThingDef* def = GetDef(g_emThingType::Space, name);
    if (!def) continue;  // they came with a mod
    for (auto& [lockdef, byArea] : byLock)
      for (auto& [area, groups] : byArea)
        for (int bits = 0; bits < groups.Count(); ++bits) {
          // Bit 1 means that the lock can stack, bit 2 that Lock is a fresh one, bit 4 the same
          // for CMDLock. Group 5 (4 + 1) can stack, reads its Lock from the save and gets a new
          // CMDLock. Empty groups may be null, which the loop below checks.
          auto& group = groups[bits];
          for (int i = 0; group && i < group->ids.Count(); ++i) {
            auto slot = make<SpaceThing>();
            place(slot, def, group, i, g_emThingType::Space);
            slot->LockCantStack = !(bits & 1);
            slot->LockDefName = lockdef;
            slot->ParentAreaID = area;
            slot->IsValid = true;
            slot->Lock = bits & 2 ? new LockTool(1, slot->ID) : lockAt(group->locks, i, slot->ID);
            slot->CMDLock = bits & 4 ? new LockTool(1, slot->ID) : lockAt(group->cmdlocks, i, slot->ID);
            AddThing(slot);
            slot->Init(def, true);
          }
        }
  }
}

// The key holds flags shared by a whole group, and the group holds one value for each wall. Where
// a flag says that a value is the usual one (name, locks, full hit points), it is worked out here
// and the array isn't read.
void ThingMgr::loadWall(BuildingThing* wall, SL_CompressWallKey* key, SL_CompressWallGroup* group, int i) {
  ThingDef* def = wall->def;
  wall->ActDisable = key->actdisable == 1;
  wall->ActLogicDisable = key->actlogicdisable == 1;
  wall->Hide = key->hide == 1;
  wall->IsValid = key->isvalid == 1;
  wall->CreateTime = group->createtime[i];
  wall->Priority = group->priority[i];
  wall->Camp = g_emFightCamp(group->camp[i]);
  wall->m_SpaceID = group->spaceid[i];
  // This comes before Hp is set below, where a whole wall takes whatever get_MaxHp() gives by
  // then.
  wall->SetPropertyByDefAndStuff(def, wall->StuffDef, wall->StuffCount, true);
  wall->m_szName = key->nochangename == 1 ? BuildingThing::GetMakeName(def, wall->StuffDef) : group->name[i];
  wall->set_LingV(group->ling[i]);
  wall->Lock = key->islock == 1 ? lockAt(group->locks, i, wall->ID) : new LockTool(1, wall->ID);
  wall->CMDLock = key->iscmdlock == 1 ? lockAt(group->cmdlocks, i, wall->ID) : new LockTool(1, wall->ID);
  wall->Hp = key->fullhp == 1 ? wall->get_MaxHp() : group->hp[i];
  wall->Bag = new ThingsBag(wall);
  wall->FightBody = new FightBody;
  wall->FightBody->Init(wall, g_emFightBodyType::Building);
  wall->FightBody->SetCamp(wall->Camp, true);
  wall->_BuildingState = g_emBuildingState::Working;
  AddThing(wall);
  wall->Init(def, true);
  wall->TagData->SetTag("_Rate", wall->TempRate);
}

// As hard as its definition and material make it
static float hardnessOf(const BuildingThing& wall) { return maxHitPointsOf(*wall.def, wall.StuffDef, wall.StuffCount); }

// Moves the maximum by the given difference, which may be negative. With a maximum of 500 and 100
// more, a whole wall goes to 600 of 600, while one at 300 stays at 300. With 250 less, the one at
// 300 is cut to 250.
static void harden(BuildingThing& wall, float more) {
  // Asked before the maximum changes; afterwards a whole wall would look damaged.
  const bool isWhole = wall.Hp == wall.get_MaxHp();
  wall.m_nMaxHp += more;
  if (isWhole) wall.Hp = wall.get_MaxHp();
  wall.Hp = std::min(wall.Hp, wall.get_MaxHp());  // it was stronger with a mod that is off
}

// Unfolds the nested maps, whose keys are what many walls have in common, down to leaves in which
// keys[k] and groups[k] belong together. Each wall is remembered with its hardness as it is now,
// for the correction at the end.
void ThingMgr::LoadQuickSaveWall(SL_CompressWalls* store) {
  if (!store) return;
  std::vector<std::pair<Ref<BuildingThing>, float>> walls;
  auto material = [this](const Str& name) { return name.empty() ? nullptr : savedDef(g_emThingType::Item, name); };
  for (auto& [name, byStuff] : store->def_stuff_roofdef_roofstuff_newstuff_element_stuffcount_walls) {
    const Ref<ThingDef> def = standingDef(savedDef(g_emThingType::Building, name));
    // If the definition in use isn't the one found under the saved name, another stands in for it,
    // and the wall is marked so.
    const bool isLost = def != GetDef(g_emThingType::Building, name, false);
    for (auto& [stuff, byRoof] : byStuff)
      for (auto& [roof, byRoofStuff] : byRoof)
        for (auto& [roofStuff, byNewStuff] : byRoofStuff)
          for (auto& [newStuff, byElement] : byNewStuff)
            for (auto& [element, byCount] : byElement)
              for (auto& [count, leaf] : byCount) {
                const Ref<ThingDef> own = material(stuff), next = material(newStuff);
                for (int k = 0; k < leaf->keys.Count(); ++k)
                  for (int i = 0; leaf->keys[k] && leaf->groups[k] && i < leaf->groups[k]->ids.Count(); ++i) {
                    auto wall = make<BuildingThing>();
                    place(wall, def, leaf->groups[k], i, g_emThingType::Building);
                    wall->StuffDef = own;
                    wall->NewStuffDef = next;
                    wall->RoofDef = roof;
                    wall->RoofStuff = roofStuff;
                    wall->m_mElementKind = g_emElementKind(element);
                    wall->StuffCount = count;
                    wall->standsForWall = isLost;
                    loadWall(wall, leaf->keys[k], leaf->groups[k], i);
                    walls.emplace_back(wall, hardnessOf(*wall));
                  }
              }
  }
  // Hardness is worked out a second time when this runs, and only the difference is added: nothing
  // changes if definition and material are as they were. The list is copied into the function
  // because the local one is gone by then.
  OnceBegun::act([walls] {
    for (auto& [wall, before] : walls) harden(*wall, hardnessOf(*wall) - before);
  });
}

// A script can have given it a number that nothing has, or another's: nobody would find it by that.
static void addSaved(ThingMgr& things, Thing* thing) {
  // Of two things saved with number 50, the first keeps it and the second is added with 0. Its
  // locks still name 50 as their owner, so they are given the number that it has after AddThing.
  const bool isFound = thing->ID > 0 && !things.FindThingByID(thing->ID);
  if (!isFound) thing->ID = 0;
  things.AddThing(thing);
  if (isFound) return;
  for (LockTool* lock : {thing->Lock.get(), thing->CMDLock.get()})
    if (lock) lock->OwenerID = thing->ID;
}

// Puts back walls, then all other stored things, then space slots, and after them the tables that
// refer to things by ID. The data stays in loaddata because AfterLoad still needs its plain
// plants.
void ThingMgr::LoadSaveData(SL_Things* data) {
  loaddata = data;
  // Items, plants and buildings are left out if they have no definition; things of other types are
  // taken even without one.
  auto known = [](Thing* t) {
    return t->def || (t->ThingType != g_emThingType::Item && t->ThingType != g_emThingType::Plant &&
                      t->ThingType != g_emThingType::Building);
  };
  std::map<g_emThingType, int> counts;
  for (auto& thing : data->Things)
    if (known(thing)) ++counts[thing->ThingType];
  for (auto& [type, count] : counts) AddThingIncreasement(type, count);
  mid = data->MID;
  LoadQuickSaveWall(data->spWalls);  // first: a script can have planned something where one stands
  for (auto& thing : data->Things)
    if (known(thing)) addSaved(*this, thing);
  // Only now can these be looked up, as the things have just been added. Numbers that nothing has
  // are passed over.
  for (int id : data->Unneeded)
    if (Thing* thing = FindThingByID(id)) thing->DestoryNextStep();
  LoadSLSpaceThings(data->spThings);
  // Sorted once the three sources are all in, since each of them added its things in an order of
  // its own.
  sortthings.Sort([](auto& a, auto& b) { return a->sort < b->sort; });

  HotKeyEx = data->HotKeyEx;
  mapNormalWeapon = data->NormalWeapons;
  thingsort = data->Sort;
  if (mid >= FirstPlainId) {            // adventures used to push it there, where the ids of plants would meet it
    constexpr int EndedSince = 100000;  // ids that may still be remembered somewhere aren't given again
    mid = 0;
    UpdateMid();
    // If UpdateMid() brings the counter to 5000, it goes on from 105000.
    mid += EndedSince;
  }
  m_mapLingPlant = data->LingPlants;
  m_hsYaoShou = data->YaoShous;
  m_hsUnlockMade = data->UnlockMade;
  for (auto& [name, ids] : m_mapLingPlant) CheckRemove(ids);
  CheckRemove(m_hsYaoShou);
}

// What scripts have spoilt can fail here. Then it is lost alone.
static void takeUp(Thing* thing, void (Thing::*act)()) {
  try {
    Faults::contain([&] { (thing->*act)(); });
  } catch (const std::exception& e) {
    // Unless lost names are being listened for and some allowance is left, the error goes on to
    // the caller and nothing is noted as lost.
    if (!LostNames::listening || Allowance::isUsedUp()) throw;
    KLog::Err("{0} {1}: {2}", thing->def->Name, thing->ID, e.what());
    LostNames::note("ThingDef", thing->def->Name.sv());
    SaveLosses::some = true;
    // AfterLoad2 looks at this flag, so the thing isn't taken up again in the time before it is
    // destroyed.
    thing->runAfterLoad = false;
    thing->DestoryNextStep();
  }
}

// Needs the loaddata that LoadSaveData has set. Stored things come first, then the plants of which
// only kind and cell were saved, then hot keys.
void ThingMgr::AfterLoad() {
  for (auto& [type, things] : m_mapThings)
    for (Ref<Thing> thing : things) {
      if (!thing->def) continue;
      auto kind = thing->ThingType;
      auto building = as<BuildingThing>(thing);
      // Things must be valid and lie on a cell to be taken up. People, items and buildings that
      // wait to be moved are exempt, as they may have no place on the map.
      if ((thing->IsValid && thing->Key != 0 && thing->AtG) || kind == g_emThingType::Npc ||
          kind == g_emThingType::Item || (building && building->get_BuildingState() == g_emBuildingState::WaitMove))
        takeUp(thing, &Thing::AfterLoad);
    }
  for (auto& [name, keys] : loaddata->SmallPlants)
    for (int key : keys) {
      // These plants are made after the loop above, so their AfterLoad is called here, once growth
      // and glow are settled.
      PlantThing* plant = restorePlant(key, name);
      guessGrowth(plant, key);
      makeGlow(plant, key);
      plant->AfterLoad();
    }
  // Hidden plants get no growth, glow or AfterLoad; they are only put back and withered.
  for (auto& [name, keys] : loaddata->SmallHides)
    for (int key : keys) restorePlant(key, name)->WitherHide();
  for (auto& [key, ids] : HotKeyEx)
    for (int id : ids)
      if (Thing* t = FindThingByID(id)) t->HotKey = key;
  // Nothing reads it after this. Another AfterLoad needs another LoadSaveData before it.
  loaddata = nullptr;
}

// The second round, for things that ask for it by runAfterLoad. It starts when all have been
// through the first, so links between things can be mended here.
void ThingMgr::AfterLoad2() {
  for (auto& [type, things] : m_mapThings)
    for (Ref<Thing> thing : things)
      if (thing->runAfterLoad) takeUp(thing, &Thing::AfterLoad2);
  for (auto& [name, id] : mapNormalWeapon)
    if (auto item = as<ItemThing>(FindThingByID(id))) item->IsNormalWeapon = true;
  for (auto& thing : GetThingList(g_emThingType::Npc)) {
    auto npc = as<Npc>(thing.get());
    // Older saves have people whose own place knows nothing of them, so that anybody takes it. If others have, it is
    // theirs.
    for (Ref<BuildingThing>* own : {&npc->MyBed, &npc->MyPractice}) {
      if (!*own || (*own)->CheckOwner(npc)) continue;
      if ((*own)->HaveFreeOwner())
        (*own)->AddOwner(npc);
      else
        *own = nullptr;
    }
    // Numbers below 1 mean that the body is no building. Otherwise there are three outcomes: if
    // the thing is gone, so is the person; if it is a building, it learns the person's ID; if it
    // is anything else, both stay as they are.
    if (npc->BodyBuildingID < 1) continue;
    Thing* body = FindThingByID(npc->BodyBuildingID);
    if (!body)
      npc->DestoryNextStep();
    else if (auto building = as<BuildingThing>(body))
      building->BodyNpcID = npc->ID;
  }
}

}  // namespace Tolvaran
