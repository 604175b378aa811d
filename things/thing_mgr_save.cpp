// The things of a world in its save. Small plants, storage slots and finished walls are kept in columns.
#include "defs/enums/building_state.h"
#include "defs/enums/thing_type.h"
#include "defs/item_data.h"
#include "defs/thing_def.h"
#include "game/world.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "save/records/sl_compress_space_things.h"
#include "save/records/sl_compress_walls.h"
#include "save/records/sl_things.h"
#include "save/save_check.h"
#include "save/save_losses.h"
#include "story/events/map_story_mgr.h"
#include "things/buildings/building_thing.h"
#include "things/flammability.h"
#include "things/item_thing.h"
#include "things/plants/plant_thing.h"
#include "things/space_thing.h"
#include "things/spirits/tong_ling_mgr.h"
#include "things/thing_class_base.h"
#include "things/thing_kinds.h"
#include "things/thing_mgr.h"
#include "things/things_bag.h"
#include "work/lock_tool.h"
#include "work/orders/command_mgr.h"

namespace Tolvaran {

using namespace SaveLoad;

// What a class keeps, buttons and steps of its own have no place in the columns.
static bool hasOwnScript(Thing* thing) {
  // Asked for plants by isPlain and for walls by QuickSaveWall. A yes makes GetSaveData keep the
  // thing whole.
  return ThingClassBase::isAwaited(thing) || !thing->def->ClassName.empty() || !thing->savebtns.empty() ||
         !thing->m_listStep.empty();
}

// Whether a plant's definition and cell are all that a save has to keep of it.
static bool isPlain(PlantThing* plant) {
  if (hasOwnScript(plant)) return false;
  bool unseen = plant->get_map()->IsInDark(plant->Key, true);
  // A plant that can be selected or glows is kept whole once its cell is out of the dark. While
  // unseen it is judged by the tests below like any other.
  if ((plant->get_IsSelectAble() || plant->GlowPlant) && !unseen) return false;
  // The columns keep the cell and not the ID. A plant that is locked, belongs to a space, is
  // recorded as a ling plant, has a command or has TongLing data needs more than that, or is known
  // to others by its ID.
  return plant->Lock->get_LockCount() == 0 && plant->CMDLock->get_LockCount() == 0 && plant->m_SpaceID == 0 &&
         !plant->bLingPlant && !CommandMgr::Instance->ThingHaveCommand(plant) &&
         !TongLingMgr::Instance->HasTongLingData(plant->ID);
}

Ref<SL_CompressSpaceThings> ThingMgr::GetSLSpaceThings(const List<Ref<Thing>>& list) {
  // Slots are sorted by definition, lock definition and parent area, and then into up to eight
  // groups by three yes-or-no facts. What is common to a group needn't be stored for each slot.
  auto store = make<SL_CompressSpaceThings>();
  for (auto& thing : list) {
    auto slot = as<SpaceThing>(thing);
    if (!slot) continue;
    SaveLosses::gather(slot, [&] {
      auto& groups = store->def_lockdef_canstack_spacething[slot->def->Name][slot->LockDefName][slot->ParentAreaID];
      // One place for each combination of the three facts. A place stays empty until a slot needs
      // it.
      if (!groups) groups.items().resize(8);
      // Both locks are prepared before any column grows, so a failure here leaves the columns
      // equally long.
      auto lock = LockTool::SaveLock(slot->Lock, 1), cmdlock = LockTool::SaveLock(slot->CMDLock, 1);
      // The index tells which facts hold. A slot with LockCantStack and a lock but no command lock
      // goes to 0 + 0 + 4 = 4, and one with none of them to 1 + 2 + 4 = 7.
      auto& group = groups[(slot->LockCantStack ? 0 : 1) + (lock ? 0 : 2) + (cmdlock ? 0 : 4)];
      if (!group) group = make<SL_CompressSpaceThingGroup>();
      group->ids.Add(slot->ID);
      group->keys.Add(slot->Key);
      group->sorts.Add(slot->sort);
      // Within a group either all slots have a lock or none has, so the entry at a place in locks
      // belongs to the ID at the same place in ids.
      if (lock) group->locks.Add(lock);
      if (cmdlock) group->cmdlocks.Add(cmdlock);
    });
  }
  return store;
}

// Shelves, benches and beds that close a room as walls do hold more than the columns below have room for.
static bool isFurniture(BuildingThing* wall) {
  // One such trait is enough to keep the wall whole. A bag counts only if something is in it.
  const BuildingData& data = *wall->def->Building;
  return !data.HelperClass.empty() || data.Drive || data.ProduceKind != g_emProduceKind{} ||
         data.Produces.Count() > 0 || data.IsBed > 0 || data.OwnerCount > 0 || data.MaxWorker > 0 ||
         (wall->Bag && !wall->Bag->m_lisItems.empty());
}

// Scripts can leave a note on a wall, warm it, adorn it and keep it from burning.
static bool isAdorned(BuildingThing* wall) {
  ItemDataBeMaterial* material = materialOf(wall->StuffDef);
  // What the wall would have if nobody had touched it. A definition with Beauty 2 and a material
  // that adds 3 give 5, so a wall with 6 is saved whole.
  const int usual = wall->def->Beauty + (material ? material->BeautyWhenBeMain : 0);
  // The material decides the usual rate if there is one, and the definition only if there is none.
  const int usualRate = material ? material->RateWhenBeMain : wall->def->Rate;
  return wall->m_nBeauty != usual || wall->m_fFlammability != flammabilityOf(*wall->def, wall->StuffDef) ||
         wall->get_Rate() != usualRate || !wall->m_sDesc.empty() || !wall->m_sMod.empty() || !wall->Author.empty() ||
         !wall->SpecialFlag.empty() || !wall->lstExtraMapEffectData.empty();
}

// Puts a finished, ordinary wall into the columns and returns true. False means that nothing was
// written and the caller has to save the wall whole.
bool ThingMgr::QuickSaveWall(SL_CompressWalls* store, BuildingThing* wall) {
  BuildingData* data = wall->def->Building;
  if ((!data->IsWall && !wall->standsForWall) || data->IsDoor == 1 ||
      wall->get_BuildingState() != g_emBuildingState::Working || wall->Charred || wall->JGBack == 1 ||
      hasOwnScript(wall) || isFurniture(wall) || isAdorned(wall))
    return false;
  // A missing definition is stored under an empty name.
  auto nameOf = [](ThingDef* def) { return def ? def->Name : Str(); };
  // The path through these maps holds what many walls share, so none of it is repeated in the
  // columns. The first wall of its sort creates the path, and GetSaveData judges by the outer map
  // whether there are any walls.
  auto& leaf = store->def_stuff_roofdef_roofstuff_newstuff_element_stuffcount_walls[wall->def->Name][nameOf(
      wall->StuffDef)][wall->RoofDef][wall->RoofStuff][nameOf(wall->NewStuffDef)][int(wall->m_mElementKind)]
                                                                                   [wall->StuffCount];
  if (!leaf) leaf = make<SL_CompressWallKeyGroups>();

  int locked = wall->Lock->get_LockCount() > 0, cmdlocked = wall->CMDLock->get_LockCount() > 0;
  // A wall with no name, or just the one its making gives it, has no entry in the name column.
  int unnamed = wall->m_szName.empty() || wall->m_szName == BuildingThing::GetMakeName(wall->def, wall->StuffDef);
  // Likewise hit points are stored only for damaged walls: one with 80 of 100 adds 80 to hp, one
  // with 100 adds nothing.
  int whole = wall->Hp == wall->get_MaxHp();
  const auto ling = wall->get_LingV();  // whatever may fail comes before the columns, which have to stay even
  Ref<SL_CompressWallKey> key;
  Ref<SL_CompressWallGroup> group;
  // The eight facts form one flag, and walls with the same flag share a group. When the call
  // returns true, the key is filled in from this wall, and later walls of the group rely on it.
  if (leaf->GetCompressWall(SL_CompressWallKey::MakeFlag(locked, cmdlocked, wall->ActDisable, wall->ActLogicDisable,
                                                         wall->Hide, wall->IsValid, unnamed, whole),
                            key, group)) {
    key->islock = locked;
    key->iscmdlock = cmdlocked;
    key->actdisable = wall->ActDisable;
    key->actlogicdisable = wall->ActLogicDisable;
    key->hide = wall->Hide;
    key->isvalid = wall->IsValid;
    key->nochangename = unnamed;
    key->fullhp = whole;
  }
  // These two columns can be shorter than ids without losing their order, because the facts are
  // part of the key: in one group all walls add an entry or none does.
  if (!whole) group->hp.Add(wall->Hp);
  if (!unnamed) group->name.Add(wall->m_szName);
  group->createtime.Add(wall->CreateTime);
  group->priority.Add(wall->Priority);
  group->spaceid.Add(wall->m_SpaceID);
  group->keys.Add(wall->Key);
  group->ids.Add(wall->ID);
  group->sorts.Add(wall->sort);
  group->camp.Add(int(wall->Camp));
  group->ling.Add(ling);
  // Locks follow the same rule as hp and name, with islock and iscmdlock in the key to tell
  // whether the columns are filled.
  if (locked) group->locks.Add(wall->Lock);
  if (cmdlocked) group->cmdlocks.Add(wall->CMDLock);
  return true;
}

// A script may write where something stands, or that it doesn't. The map still has it where it was put.
static void standWhereItIs(Thing& thing) {
  const ThingsData& map = *thing.get_map()->Things;
  auto building = as<BuildingThing>(&thing);
  // Asks the map whether this very thing is at the cell. Virtual buildings are kept apart from the
  // grid and need a lookup of their own.
  const auto isAt = [&](int key) {
    if (building && building->IsVirtualBuilding) return map.GetVirtualBuildings(key).Contains(building);
    return map.GetThingAtGrid(key, thing.ThingType) == &thing;
  };
  // Key is believed first, and the cell under Pos is tried only if the map denies it. If neither
  // holds the thing, Key and AtG stay as they are.
  if (!isAt(thing.Key)) {
    const int cell = GridMgr::Inst->Pos2Grid(thing.Pos);
    if (!isAt(cell)) return;
    thing.Key = cell;
  }
  thing.AtG = true;
}

Ref<SL_Things> ThingMgr::GetSaveData() {
  auto data = make<SL_Things>();
  data->HotKeyEx = HotKeyEx;
  data->NormalWeapons = mapNormalWeapon;
  // Each thing is gathered by itself. Its place is put right before part runs, because part reads
  // Key and AtG.
  const auto gather = [&](g_emThingType type, auto&& part) {
    for (auto& thing : GetThingList(type))
      SaveLosses::gather(thing, [&] {
        standWhereItIs(*thing);
        part(thing.get());
      });
  };
  gather(g_emThingType::Item, [&](Thing* item) {
    // Used-up stacks, invalid items and those a story may take back are not saved.
    if (item->Count > 0 && item->IsValid && !MapStoryMgr::mayBeTakenBack(item)) data->Things.Add(item);
  });
  gather(g_emThingType::Plant, [&](Thing* thing) {
    auto plant = as<PlantThing>(thing);
    if (!plant->IsValid) return;
    // A plain plant is reduced to its cell under its definition's name, and hidden ones go to a
    // list of their own. All others are saved whole.
    if (isPlain(plant))
      (plant->get_IsHide() ? data->SmallHides : data->SmallPlants)[plant->def->Name].Add(plant->Key);
    else
      data->Things.Add(thing);
  });
  if (auto slots = GetThingList(g_emThingType::Space); !slots.empty()) {
    // Has to be done before GetSLSpaceThings, which copies Key into its columns.
    for (auto& slot : slots) standWhereItIs(*slot);
    data->spThings = GetSLSpaceThings(slots);
  }
  data->spWalls = make<SL_CompressWalls>();
  auto refused = List<Ref<Thing>>::make();  // where others stood: loaded first, they would take the place
  gather(g_emThingType::Building, [&](Thing* thing) {
    // Thrown inside gather, so it ends the work on this building alone. The check comes before the
    // cast, since the code below uses the result as a building.
    if (!fitsItsKind(*thing)) throw std::invalid_argument("it has become something else");
    auto building = as<BuildingThing>(thing);
    // A building off the map is kept only while it waits to be moved.
    if (!building->AtG && building->get_BuildingState() != g_emBuildingState::WaitMove) return;
    if (building->AtG && !building->IsThingsDataAdd)
      refused.Add(thing);
    else if (!QuickSaveWall(data->spWalls, building))
      data->Things.Add(thing);
  });
  // Added after the buildings that hold their place, so the order of this list matters.
  data->Things.AddRange(refused);
  if (data->spWalls->def_stuff_roofdef_roofstuff_newstuff_element_stuffcount_walls.empty()) data->spWalls = nullptr;
  data->Things.AddRange(GetThingList(g_emThingType::CMD));
  for (auto& npc : NpcList)
    SaveLosses::gather(npc, [&] {
      // An NPC that is no longer valid is kept only if it is whole and a command still refers to
      // it.
      if (npc->IsValid || (isWhole(*npc) && CommandMgr::Instance->ThingHaveCommand(npc)))
        data->Things.Add(npc);  // others are as good as gone
    });
  // New things take their ID from mid, so it is saved with them. A lower value would hand out
  // numbers that saved things already have.
  data->MID = mid;
  data->Sort = thingsort;
  data->LingPlants = m_mapLingPlant;
  data->YaoShous = m_hsYaoShou;
  data->UnlockMade = m_hsUnlockMade;
  return data;
}

}  // namespace Tolvaran
