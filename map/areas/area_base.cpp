/*
 * Keeps the cells of an area together with what hangs on them: a storage slot for each cell if
 * SpaceName is set, the lists of free slots, the drawn tiles and the center. AddGrid and
 * RemoveGrid change all of these in step and then fire AreaChange. While foreaching is set they
 * only note the change, and DoForeachAdd carries it out later. Loading takes two passes:
 * LoadSaveData reads keys and slot ids, and AfterLoad turns the ids into things.
 */
#include "map/areas/area_base.h"

#include "core/log/log.h"
#include "defs/area_type_def.h"
#include "defs/enums/thing_dir.h"
#include "defs/enums/thing_type.h"
#include "game/enums/event.h"
#include "game/enums/game_mode.h"
#include "game/event_mgr.h"
#include "game/game_ult.h"
#include "game/world.h"
#include "map/areas/area_mgr.h"
#include "map/enums/path_end_mode.h"
#include "map/map.h"
#include "map/running.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "story/enums/treasure_book_count_kind.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "things/plants/plant_thing.h"
#include "things/player_news.h"
#include "things/space_thing.h"
#include "things/thing_mgr.h"
#include "work/lock_tool.h"

namespace Tolvaran {

constexpr int ShownTile = 2;  // a covered cell

void AreaBase::Init(AreaTypeDef* type, int id) {
  // def and ID are set before OnInit, so that the hook of a kind can use them.
  def = type;
  ID = id;
  OnInit(type);
  if (type->NeedCount >= 1 && World::Instance->GameMode != g_emGameMode::Fight)
    PlayerNews::note(g_emTreasureBookCountKind::CreateArea, 1, {type->Name});
}

// Older saves have areas without a kind: their class tells it.
void AreaBase::FixDef() {
  // The first kind whose Class matches wins; !def keeps later matches from replacing it.
  if (def) return;
  std::string_view name = getClass()->shortName();
  for (auto& [key, type] : AreaMgr::m_mapAreaTypes)
    if (type->Class == name && !def) def = AreaMgr::GetDef(key);
}

Map* AreaBase::get_map() const { return currentMap(); }

void AreaBase::nameIt(const Str& name) {
  // LoadInit runs OnInit again, and a name that was saved or given by ChangeName must outlast
  // that.
  if (Name.empty()) Name = name;
}

void AreaBase::ChangeName(const Str& name) {
  Name = name;
  EventMgr::Instance->EventTrigger(g_emEvent::AreaUpdate, nullptr, {this});
}

// --- Cells ---

bool AreaBase::GridInArea(int key) const {
  // Loading fills the list but not the set, so a differing count rebuilds the set. A change that
  // keeps the count is not noticed: whoever edits m_lisGrids must edit m_gridcheck too.
  if (m_gridcheck.Count() != m_lisGrids.Count()) {
    m_gridcheck = Set<int>::make();
    for (int cell : m_lisGrids) m_gridcheck.Add(cell);
  }
  return m_gridcheck.Contains(key);
}

SpaceThing* AreaBase::slotAt(int key) const {
  return m_lisSpace.Find([key](auto& slot) { return slot->Key == key; });
}

void AreaBase::AddGrid(int x, int y) { AddGrid(GridMgr::Inst->P2Key(x, y)); }

void AreaBase::AddGrid(int key) {
  if (!GridMgr::Inst->KeyVaild(key) || GridInArea(key)) return;
  if (def->IsSingle >= 1 && AreaMgr::Instance->CheckArea(key, def->Name)) return;
  // A cell has one slot: where goods are stored, nothing is sown.
  if (!SpaceName.empty() && get_map()->Things->GetThingAtGrid(key, g_emThingType::Space)) return;
  // Changing the list now would disturb whoever is walking over it. The checks above run again
  // when DoForeachAdd repeats the call.
  if (foreaching) {
    ++ForeachAdd[key];
    return;
  }
  if (!SpaceName.empty()) {
    SpaceThing* slot = ThingMgr::Instance->AddSpaceThing(0, SpaceName, get_map());
    slot->Index = m_lisSpace.Count();
    slot->InitArea(this);
    // The position comes before _AddToFree, which sorts the slot by its Key.
    slot->SetPostion(key);
    m_lisSpace.Add(slot);
    _AddToFree(slot);
  }
  m_lisGrids.Add(key);
  m_gridcheck.Add(key);
  OnAddGird(key);
  AreaMgr::Instance->indexCell(this, key);
  Draw(key, false);
  // Loading leaves the flag alone; AfterLoad sets it once for all cells.
  updateCenter = updateCenter || !isLoading();
  EventMgr::Instance->EventTrigger(g_emEvent::AreaChange, nullptr, {this});
}

void AreaBase::RemoveGrid(SpaceThing* slot) {
  if (slot) RemoveGrid(slot->Key);
}

void AreaBase::RemoveGrid(int key) {
  if (!GridInArea(key)) return;
  if (foreaching) {
    --ForeachAdd[key];
    return;
  }
  // Holds the area until the last line, even if leaveCell drops other references to it once its
  // last cell is gone.
  Ref<AreaBase> keep = this;
  m_lisGrids.Remove(key);
  m_gridcheck.Remove(key);
  OnRemoveGird(key);
  // The Ref keeps the slot alive between its removal from m_lisSpace and RemoveThing.
  if (Ref<SpaceThing> slot = SpaceName.empty() ? nullptr : slotAt(key)) {
    _RemoveFromFree(slot);
    m_lisSpace.Remove(slot);
    ThingMgr::Instance->RemoveThing(slot);
  }
  AreaMgr::Instance->leaveCell(this, key, m_lisGrids.empty() && def->Name != "Trap");
  Draw(key, true);
  updateCenter = updateCenter || !isLoading();
  EventMgr::Instance->EventTrigger(g_emEvent::AreaChange, nullptr, {this});
}

void AreaBase::RemoveAllGrid() {
  Ref<AreaBase> keep = this;
  BeforeRemoveAllGrid();
  // RemoveGrid shortens m_lisGrids, so the loop needs a copy of its own.
  List<int> cells = m_lisGrids.copy();
  for (int key : cells) RemoveGrid(key);
  AfterRemoveAllGrid();
}

void AreaBase::DoForeachAdd() {
  if (ForeachAdd.empty()) return;
  // Hooks may ask for more changes meanwhile; these land in the new Dict, not in the one being
  // walked. foreaching must be off by now, or the calls below would only be noted again.
  auto changes = std::exchange(ForeachAdd, Dict<int, int>::make());
  for (auto& [key, count] : changes) {
    if (count > 0) AddGrid(key);
    if (count < 0) RemoveGrid(key);
  }
}

int AreaBase::RandomGrid() const {
  return m_lisGrids.empty() ? 0 : m_lisGrids[World::RandomRange(0, m_lisGrids.Count())];
}

int AreaBase::RandomGridWableAble(Npc* npc) const {
  // Starts at a random cell and goes round once, so a reachable cell is found if there is one:
  // with 5 cells and start 3 the order is 3, 4, 0, 1, 2.
  int count = m_lisGrids.Count(), start = count ? World::RandomRange(0, count) : 0;
  for (int i = 0; i < count; ++i) {
    int key = m_lisGrids[(start + i) % count];
    if (get_map()->CheckPath(npc, key) > 0) return key;
  }
  return 0;
}

void AreaBase::MakeCenter() {
  updateCenter = false;
  // An empty area keeps its last Center.
  if (m_lisGrids.empty()) return;
  Vec3 sum;
  for (int key : m_lisGrids) sum += GridMgr::Inst->Grid2Pos(key);
  // The mean of the cells, which in a bent area can lie outside of it.
  Center = sum / float(m_lisGrids.Count());
}

// --- Who comes and goes ---

void AreaBase::ThingEnter(int key, Thing* thing) {
  OnThingEnter(key, thing);
  switch (thing->ThingType) {
    case g_emThingType::Npc: return OnNpcEnter(key, as<Npc>(thing));
    case g_emThingType::Item: return OnItemEnter(key, as<ItemThing>(thing));
    case g_emThingType::Plant: return OnPlantEnter(key, as<PlantThing>(thing));
    case g_emThingType::Building: return OnBuildingEnter(key, as<BuildingThing>(thing));
    default: return;
  }
}

void AreaBase::ThingLeave(int key, Thing* thing) {
  OnThingLeave(key, thing);
  switch (thing->ThingType) {
    case g_emThingType::Npc: return OnNpcLeave(key, as<Npc>(thing));
    case g_emThingType::Item: return OnItemLeave(key, as<ItemThing>(thing));
    case g_emThingType::Plant: return OnPlantLeave(key, as<PlantThing>(thing));
    case g_emThingType::Building: return OnBuildingLeave(key, as<BuildingThing>(thing));
    default: return;
  }
}

void AreaBase::NpcEnterArea(Npc* npc, int key) {
  EventMgr::Instance->EventTrigger(g_emEvent::NpcEnterArea, npc, {key, ID});
  OnNpcEnterArea(npc, key);
}
void AreaBase::NpcLeaveArea(Npc* npc, int key) {
  EventMgr::Instance->EventTrigger(g_emEvent::NpcLeaveArea, npc, {key, ID});
  OnNpcLeaveArea(npc, key);
}

// --- Slots ---

int AreaBase::SpaceThingCompare(SpaceThing* a, SpaceThing* b) {
  // Orders by column, then by row. With Size 100, key 301 (column 1, row 3) comes before 205
  // (column 5, row 2), and 105 before 205.
  int size = GridMgr::Inst->Size, dx = a->Key % size - b->Key % size;
  return dx ? dx : a->Key / size - b->Key / size;
}

static void insertSorted(List<Ref<SpaceThing>>& slots, SpaceThing* slot) {
  auto& items = slots.items();
  auto before = [](const Ref<SpaceThing>& a, const Ref<SpaceThing>& b) {
    return AreaBase::SpaceThingCompare(a, b) < 0;
  };
  items.insert(std::lower_bound(items.begin(), items.end(), Ref<SpaceThing>(slot), before), slot);
}

void AreaBase::_AddToFree(SpaceThing* slot) {
  if (!slot || m_lisFreeSpace.Contains(slot)) return;
  m_lisFreeSpace.Add(slot);
  // The slot is filed under the item its lock names at this moment. _RemoveFromFree looks under
  // the current name, so a change of lock has to go through SpaceLockChange.
  insertSorted(lock2freeSpace[slot->get_LockThingDefName()], slot);
}
void AreaBase::_RemoveFromFree(SpaceThing* slot) {
  if (!slot) return;
  m_lisFreeSpace.Remove(slot);
  lock2freeSpace.get(slot->get_LockThingDefName()).Remove(slot);
}

void AreaBase::SpaceLockChange(SpaceThing* slot, const Str& previous, const Str& now) {
  // Remove also tells whether the slot was free; a full one is not put into the new list.
  if (previous.sv() == now.sv() || !lock2freeSpace.get(previous).Remove(slot)) return;
  insertSorted(lock2freeSpace[now], slot);
}

// --- Shown ---

void AreaBase::Draw(int key, bool clean) {
  // Kinds with tile 0 are not drawn.
  if (get_TiledID() == 0) return;
  constexpr Color White{1, 1, 1, 1};
  mapPicture().SetTileData(g_emTileMapType::Area, key, 0, clean ? 0 : get_TiledID());
  mapPicture().SetTileColor(g_emTileMapType::Area, key, 0, clean ? White : get_TiledColor().value_or(White));
}

void AreaBase::Show(bool on, bool clean, g_emTileMapType tileMapType) {
  if (clean) mapPicture().CleanTileData(tileMapType);
  // Cells are painted again only when newly shown or changed. The base OnAddGird and OnRemoveGird
  // set gridShowChange, so overrides must call them.
  if (on && (!show || gridShowChange)) {
    for (int key : m_lisGrids)
      mapPicture().SetTileData(tileMapType, key, 0, ShownTile, g_emThingDir::Down, {0, 1, 0, 1});
    gridShowChange = false;
  }
  show = on;
}

// --- Saving ---

Ref<SL_AreaBase> AreaBase::GetSaveData() {
  auto record = make<SL_AreaBase>();
  auto slots = List<int>::make();
  for (auto& slot : m_lisSpace) slots.Add(slot->ID);
  record->SpaceList = nullptr;
  record->_SpaceListZip = GameUlt::SaveIntList(slots);
  // Sorts the live list, not a copy, so saving can change the order of the cells.
  m_lisGrids.Sort();
  _gridsave = GameUlt::SaveIntList(m_lisGrids);
  return record;
}

void AreaBase::LoadSaveData(SL_AreaBase* record) {
  loadTempAreas = List<int>::make();
  // A plain SpaceList is preferred; GetSaveData writes the packed form and leaves the plain one
  // null.
  if (record && !record->SpaceList.empty()) {
    loadTempAreas = record->SpaceList;
  } else if (record && record->_SpaceListZip) {
    GameUlt::LoadIntList(loadTempAreas, record->_SpaceListZip);
  }
  if (m_lisGrids.empty() && _gridsave) GameUlt::LoadIntList(m_lisGrids, _gridsave);
}

void AreaBase::AfterLoad() {
  for (int id : loadTempAreas) {
    auto slot = as<SpaceThing>(ThingMgr::Instance->FindThingByID(id));
    if (!slot) {
      KLog::Err("{1} spacething is null {0}", id, Name);
      continue;
    }
    // Counts only the slots found: if the second of three ids is missing, the others get 0 and 1.
    slot->Index = m_lisSpace.Count();
    m_lisSpace.Add(slot);
    // Older saves hold empty places that are still kept for an item nobody brings.
    if (slot->Lock && !slot->get_CurThing() && slot->Lock->get_LockCount() == 0) slot->set_LockThingDef(nullptr);
    // Follows the clearing of the lock, so that the slot is filed under the name it ends up with.
    if (slot->Lock && slot->Lock->get_FreeCount() > 0) _AddToFree(slot);
  }
  loadTempAreas = nullptr;
  for (int key : m_lisGrids) Draw(key, false);
  updateCenter = true;
  OnAfterLoad();
}

}  // namespace Tolvaran

#include "map/areas/area_base.inc"
