/*
 * Makes, finds, loads, saves and removes the areas of the map. Each area stands in m_lisAreas and,
 * by its id, in m_Id2Areas, while atGrid_ lists the areas over a cell and rooms_ and m_RoomWall
 * lead from a cell to its room or to the rooms it walls in. New areas are registered by make, and
 * indexCell and leaveCell keep the tables by cell in step with the areas' own cells. PreRun has to
 * come before cells are entered, since it sizes rooms_. Loading runs through LoadSaveData,
 * AfterLoad and AfterLoad2.
 */
#include "map/areas/area_mgr.h"

#include <map>
#include <unordered_set>

#include "assets/tf_mgr.h"
#include "core/json/json.h"
#include "core/json/lost_names.h"
#include "core/log/log.h"
#include "core/object/make_named.h"
#include "core/state/raised.h"
#include "core/text/format.h"
#include "defs/area_type_def.h"
#include "defs/defs_loader.h"
#include "defs/enums/thing_dir.h"
#include "defs/enums/thing_type.h"
#include "defs/stand_ins.h"
#include "defs/thing_def.h"
#include "engine/app/random.h"
#include "map/areas/area_room.h"
#include "map/areas/area_storage.h"
#include "map/effect_map_data.h"
#include "map/enums/path_end_mode.h"
#include "map/enums/tile_map_type.h"
#include "map/map.h"
#include "map/running.h"
#include "map/things_data.h"
#include "map/walls.h"
#include "mods/mod_faults.h"
#include "npc/npc.h"
#include "save/records/sl_areas.h"
#include "save/save_losses.h"
#include "things/item_thing.h"
#include "things/space_thing.h"
#include "work/lock_tool.h"

namespace Tolvaran {

// A def is written as its name alone and looked up again on reading. The name as read is passed on
// beside the def, because GetDef answers an unknown name with the def called Lost.
static const JsonConverter<AreaTypeDef> converter([](JsonWriter& out, const AreaTypeDef* def) { out.text(def->Name); },
                                                  [](JsonReader& in) {
                                                    const Str name = in.text();
                                                    return StandIn::keepingName(name, AreaMgr::GetDef(name));
                                                  });

AreaMgr::AreaMgr() = default;
Str AreaMgr::get_Desc() const { return TFMgr::Get("区域数据"); }

void AreaMgr::InitConfig() {
  // The cache goes even when the defs are kept and the next line returns.
  ClearStorageItemCharCache();
  if (m_mapAreaTypes && !GameWatch::Instance()->ReloadSettings) return;
  std::map<std::string, const Class*> ofGame;  // which relies on what they do
  DefsLoader::LoadXmlInheritDefs<AreaTypeDefs>(
      "Settings/AreaTypeDef", m_mapAreaTypes, {.each = [&](AreaTypeDef* def, auto) {
        const Str& mod = def->FromMod;
        // CheckType compares this group, so a def that names none is grouped under its own name.
        if (def->AreaType.empty()) def->AreaType = def->Name;  // not inherited
        const Class* kind = findClassByShortName(def->Class);
        // The first def met under a name decides: one of the game fixes the class, one of a mod
        // stores null and leaves later ones free. try_emplace does not overwrite, so a mod's def
        // of the same name is measured against the game's class.
        const Class* own = ofGame.try_emplace(def->Name.str(), mod.empty() ? kind : nullptr).first->second;
        // A class derived from the game's passes, as it can still do what the game expects of it.
        if (!own || (kind && kind->isA(own))) return;
        ModFaults::tellOf(
            mod, formatText("the area {0} has to be an {1}, and no {2}", def->Name, own->shortName(), def->Class));
        // The def stays in use, but with the game's class instead of the mod's.
        def->Class = Str(own->shortName());
      }});
  KLog::Dbg("Load AreaType Count:{0}", m_mapAreaTypes.Count());
}

AreaTypeDef* AreaMgr::GetDef(const Str& name) {
  AreaTypeDef* def = DefsLoader::GetDef(name, m_mapAreaTypes);
  if (!def) {
    LostNames::note("AreaTypeDef", name);
    def = DefsLoader::GetDef("Lost", m_mapAreaTypes);
  }
  return def;
}

void AreaMgr::PreRun() {
  atGrid_.ClearUp();
  // One entry for each cell, so that indexCell and leaveCell can write by key without checking the
  // range.
  rooms_.assign(GridMgr::Inst->GridCount, nullptr);
  m_RoomWall = Dict<int, Areas>::make();
  // LoadSaveData appends to this list, so a PreRun after it would lose the kept names.
  formerRooms_ = List<Ref<SL_FormerRoom>>::make();
}

void AreaMgr::Destroy() {
  ClearStorageItemCharCache();
  dropReferences();
  // Instance refers to this manager, so it is let go last, when no member is needed any more.
  Instance = nullptr;
}

void AreaMgr::Step(float dt) {
  // Step of an area may add or remove areas, so the count is read anew each turn and the Ref keeps
  // the current area alive.
  for (int i = 0; i < m_lisAreas.Count(); ++i) {
    Ref<AreaBase> area = m_lisAreas[i];
    if (area->updateCenter) area->MakeCenter();
    if (area->NeedUpdate) area->Step(dt);
  }
}

void AreaMgr::visitReferences(ReferenceVisitor& visitor) const {
  Object::visitReferences(visitor);
  atGrid_.visitReferences(visitor);
  visitor.visit(m_RoomWall.container());
  visitor.visit(m_Id2Areas.container());
}
void AreaMgr::dropReferences() {
  m_lisAreas = Areas::make();
  m_Id2Areas = Dict<int, Ref<AreaBase>>::make();
  // PreRun empties the tables by cell. It reads GridMgr::Inst, which therefore still has to exist
  // when references are dropped.
  PreRun();
}

// --- Making and removing ---

AreaBase* AreaMgr::make(AreaTypeDef* type, int id) {
  Ref area = makeNamed<AreaBase>(findClassByShortName(type->Class));
  // A def may name a class that does not exist; this stops before anything is registered.
  if (!area) throw std::runtime_error("no class for areas of the kind " + type->Name.str());
  area->Init(type, id);
  m_lisAreas.Add(area);
  m_Id2Areas[id] = area;
  return area;
}

AreaBase* AreaMgr::CreateArea(const Str& typename_, int key, Map*) {
  AreaTypeDef* type = GetDef(typename_);
  // The cell is refused if a single area of the same group covers it, even one of another name. No
  // id is spent on a refusal.
  if (!GridMgr::Inst->KeyVaild(key) || CheckType(key, type->AreaType)) return nullptr;
  AreaBase* area = make(type, MID++);
  area->AddGrid(key);
  return area;
}
AreaBase* AreaMgr::MustCreateArea(const Str& typename_) { return make(GetDef(typename_), MID++); }

AreaBase* AreaMgr::CreateOrAddArea(const Str& typename_, int key, Map* map) {
  AreaBase* there = CheckArea(key, typename_);
  return there ? there : CreateArea(typename_, key, map);
}

AreaBase* AreaMgr::AddAreaFromFightMap(const Str& typename_, int id, const List<int>& grids, Map*) {
  // An id of 0 asks for a fresh one. A given id is kept and does not move MID, which is what
  // UpdateMID makes up for.
  AreaBase* area = make(GetDef(typename_), id ? id : MID++);
  area->m_lisGrids = grids;
  // The cells were set directly and not through AddGrid, so they are entered in the tables here.
  for (int key : grids) indexCell(area, key);
  area->updateCenter = true;  // its name stands there
  return area;
}

void AreaMgr::UpdateMID() {
  // With a highest id of 1000007, MID becomes at least 1000008; it is never lowered.
  for (auto& area : m_lisAreas) MID = std::max(MID, area->ID + 1);
}

void AreaMgr::RemoveArea(AreaBase* area) {
  // Removing the cells can take the area out of both lists, so this reference keeps it alive to
  // the end.
  Ref<AreaBase> keep = area;
  area->RemoveAllGrid();
  // If the last cell has already taken the area out through leaveCell, OnRemove has run and must
  // not run again. An area without cells is still listed and goes on from here.
  if (!m_Id2Areas.Remove(area->ID)) return;
  m_lisAreas.Remove(keep);
  area->OnRemove();
}
void AreaMgr::RemoveArea(int key, const Str& typename_) {
  for (auto& area : CheckAreas(key, typename_).copy()) area->RemoveAllGrid();
}

void AreaMgr::RandomKillSchool() {
  // Areas that lose their last cell drop out of m_lisAreas, so the loop walks a copy.
  List<Ref<AreaBase>> all = m_lisAreas.copy();
  for (auto& area : all)
    if (area->def->IsStorage >= 1 || area->def->IsPlant >= 1) area->RemoveAllGrid();
}

// Light and warmth stop at the walls.
static void tellEffects() {
  if (Map* map = currentMap(); map && map->Effect) map->Effect->roomsChanged();
}

void AreaMgr::indexCell(AreaBase* area, int key) {
  // Of a single kind, only one area of the same name is entered at a cell; the one already there
  // keeps it.
  if (area->def->IsSingle > 0 && CheckArea(key, area->def->Name)) return;
  atGrid_.getOrMake(key, [] { return Areas::make(); }).Add(area);
  auto room = as<AreaRoom>(area);
  if (!room) return;
  // This is a plain pointer that keeps nothing alive, so leaveCell has to clear it before the room
  // goes.
  rooms_[key] = room;
  tellEffects();
}

void AreaMgr::leaveCell(AreaBase* area, int key, bool empty) {
  Areas there = atGrid_.GetGridData(key);
  if (!there.Remove(area)) KLog::Err("key:{0}-{1}", key, GridMgr::Inst->GridCount);
  // Another room may have taken over the entry, and then it stays.
  if (rooms_[key] == area) {
    rooms_[key] = nullptr;
    tellEffects();
  }
  // The caller says whether this was the area's last cell; if so, the area leaves both lists and
  // is told last.
  if (!empty) return;
  m_lisAreas.Remove(area);
  m_Id2Areas.Remove(area->ID);
  area->OnRemove();
}

// --- Looking up ---

bool AreaMgr::CheckType(int key, const Str& type) const {
  auto there = atGrid_.find(key);
  // Only kinds marked as single exclude each other, so any number of other areas may share the
  // cell.
  return there && std::any_of(there->begin(), there->end(), [&](const Ref<AreaBase>& area) {
           return area->def->IsSingle >= 1 && area->def->AreaType == type;
         });
}

AreaBase* AreaMgr::CheckArea(int key, std::string_view typename_) const {
  if (!GridMgr::Inst->KeyVaild(key)) return nullptr;
  if (auto there = atGrid_.find(key)) {
    for (auto& area : *there)
      if (area->def->Name == typename_) return area;
  }
  return nullptr;
}

List<Ref<AreaBase>> AreaMgr::CheckAreas(int key, std::string_view typename_) const {
  Areas found;
  if (auto there = GridMgr::Inst->KeyVaild(key) ? atGrid_.find(key) : nullptr) {
    for (auto& area : *there)
      if (area->def->Name == typename_) found.Add(area);
  }
  return found;
}

List<Ref<AreaBase>> AreaMgr::GetAreas(const Str& typename_) const {
  Areas found = Areas::make();
  for (auto& area : m_lisAreas)
    if (area->def->Name == typename_) found.Add(area);
  return found;
}

AreaBase* AreaMgr::CheckAreaObj(const AreaTest& predicate) const {
  for (Ref area : m_lisAreas)  // the function may change the list
    if (predicate(area)) return area;
  return nullptr;
}
int AreaMgr::GetAreaCount(const AreaTest& predicate) const {
  // Unlike in CheckAreaObj, the function must not change the list, since iterators into it are
  // held here.
  return int(std::count_if(m_lisAreas.begin(), m_lisAreas.end(), [&](auto& area) { return predicate(area); }));
}

int AreaMgr::RandomAreaSpace(const Str& type, Npc* npc, bool walkable, const AreaTest& predicate) {
  // The search starts at a random area and goes round once: with 5 areas and a start at 3, the
  // order is 3, 4, 0, 1, 2.
  int count = m_lisAreas.Count(), start = count ? World::RandomRange(0, count) : 0;
  for (int i = 0; i < count; ++i) {
    AreaBase* area = m_lisAreas[(start + i) % count];
    if (area->def->Name != type || area->m_lisGrids.empty() || (predicate && !predicate(area))) continue;
    int key = area->RandomGrid();
    // Only one random cell is tried in each area; if it cannot be reached, the next area gets its
    // turn. With walkable set, npc must not be null.
    if (!walkable || currentMap()->CheckPath(key, npc->Key)) return key;
  }
  // 0 means that nothing was found.
  return 0;
}

// --- Who comes and goes ---

template <class F>
void AreaMgr::tell(int key, F&& notice) {
  auto there = atGrid_.find(key);
  if (!there || there->empty()) return;
  // A notice may change which areas lie here, so they are held in a copy.
  std::vector<Ref<AreaBase>> areas(there->begin(), there->end());
  for (auto& area : areas) {
    {
      // The inner block lowers foreaching again before DoForeachAdd is called.
      const Raised telling(area->foreaching);
      notice(*area);
    }
    area->DoForeachAdd();
  }
}

// What is built where no wall is left is another house.
static void forgetRuins(List<Ref<SL_FormerRoom>>& rooms) {
  const ThingsData& things = *currentMap()->Things;
  auto isWalled = [&](int cell) {
    return std::ranges::any_of(GridMgr::Inst->GetNeighbor(cell), [&](int next) { return wallsAt(things, next) > 0; });
  };
  // A former room is kept while at least one of its cells still has a wall beside it.
  rooms.RemoveAll([&](auto& room) { return std::ranges::none_of(room->Cells, isWalled); });
}

void AreaMgr::ThingEnter(int key, Thing* thing) {
  tell(key, [&](AreaBase& area) { area.ThingEnter(key, thing); });
}

void AreaMgr::ThingLeave(int key, Thing* thing) {
  tell(key, [&](AreaBase& area) { area.ThingLeave(key, thing); });
  if (Areas walls = m_RoomWall.get(key)) {
    // A room may unregister its walls while it is told, which would change the list being walked.
    walls = walls.copy();
    // The cast holds because RegiestWall enters nothing but rooms.
    for (auto& room : walls) static_cast<AreaRoom&>(*room).OnWallLeave(thing);
  }
  // Only the loss of a wall can turn a former room into a ruin, so other things skip the search.
  if (!formerRooms_.empty() && isWall(thing)) forgetRuins(formerRooms_);
}

void AreaMgr::UpdateNpcKey(Npc* npc, int okey, int tkey) {
  // A key of 0 or less stands for no cell, as when an npc appears or disappears.
  Areas from = okey > 0 ? atGrid_.GetGridData(okey) : nullptr, to = tkey > 0 ? atGrid_.GetGridData(tkey) : nullptr;
  if (from.empty() && to.empty()) return;
  from = from.copy();
  to = to.copy();
  // Areas that cover both cells hear nothing. Going from a cell in areas 1 and 2 to one in 2 and 3
  // leaves 1 and then enters 3.
  for (auto& area : from)
    if (!to.Contains(area)) area->NpcLeaveArea(npc, okey);
  for (auto& area : to)
    if (!from.Contains(area)) area->NpcEnterArea(npc, tkey);
}

void AreaMgr::RegiestWall(AreaRoom* area, const List<Ref<Thing>>& things, bool remove) {
  for (auto& thing : things) {
    if (remove) {
      mapPicture().SetTileData(g_emTileMapType::PlantBuildingRoof, thing->Key, 0, 0);
      m_RoomWall.get(thing->Key).Remove(area);
    } else {
      // A building keeps a roof it already has, while a plant is always given the cave roof.
      if (thing->ThingType == g_emThingType::Building && thing->RoofDef.empty()) thing->RoofDef = "GrassRoof";
      if (thing->ThingType == g_emThingType::Plant) thing->RoofDef = "CaveRoof";
      Areas& rooms = m_RoomWall[thing->Key];
      // Each room stands here once, so a single Remove is enough to take it out.
      if (!rooms.Contains(area)) rooms.Add(area);
    }
    thing->ShowRoof();
  }
}

// Whether they share at least half of the cells of either: of two halves of a room, only one can be it.
static bool isSameRoom(const List<int>& one, const List<int>& other) {
  const std::unordered_set<int> cells(one.begin(), one.end());
  const auto shared = std::count_if(other.begin(), other.end(), [&](int key) { return cells.contains(key); });
  // Sharing 6 cells, rooms of 10 and 12 count as the same (12 >= 12); sharing 5, they do not (10 <
  // 12).
  return 2 * shared >= std::max(one.Count(), other.Count());
}

void AreaMgr::keepName(const AreaRoom& room) {
  Ref former = new SL_FormerRoom;
  former->Name = room.Name;
  // The room's own list goes on changing, so the cells are copied as they are now.
  former->Cells = room.m_lisGrids.copy();
  formerRooms_.Add(former);
}

Str AreaMgr::takeKeptName(const List<int>& cells) {
  Ref former = formerRooms_.Find([&](auto& room) { return isSameRoom(cells, room->Cells); });
  if (!former) return {};
  // A kept name is given out once, so a second room on the same cells does not get it too.
  formerRooms_.Remove(former);
  return former->Name;
}

static Color randomColour() {
  using Engine::Random;
  float hue = Random::range(0.f, 6.f), saturation = Random::value(), brightness = Random::value();
  auto part = [&](float shift) {
    // This turns hue, saturation and brightness into one colour part. At hue 0 the shifts 5, 3 and
    // 1 give k = 5, 3 and 1: the first part gets full brightness, the others lose the share set by
    // saturation, which makes a red.
    float k = std::fmod(hue + shift, 6.f);
    return brightness * (1 - saturation * std::clamp(std::min(k, 4 - k), 0.f, 1.f));
  };
  return {part(5), part(3), part(1), 1};
}

void AreaMgr::ShowAllArea(const Str& type) {
  mapPicture().CleanTileData(g_emTileMapType::SelectUI);
  Showing = type.empty() ? Str() : type;
  // An empty type only hides what was shown before.
  if (type.empty()) return;
  for (auto& area : GetAreas(type)) {
    // All zeros mean that no colour was chosen yet. A chosen one has an alpha of 1 and is kept for
    // the next time.
    if (area->ShowColor == Color{0, 0, 0, 0}) area->ShowColor = randomColour();
    for (int key : area->m_lisGrids)
      mapPicture().SetTileData(g_emTileMapType::SelectUI, key, 0, -1, g_emThingDir::Down, area->ShowColor);
  }
}

// --- Where items are stored ---

static std::unordered_map<int, List<Ref<AreaStorage>>>& storagesByItem() {
  // The lists are shared by all managers and hold references to the storages, so Destroy has to
  // clear them too.
  static std::unordered_map<int, List<Ref<AreaStorage>>> known;
  return known;
}
void AreaMgr::ClearStorageItemCharCache() { storagesByItem().clear(); }

// The more important first, then the nearer.
void AreaMgr::sortStorages(List<Ref<AreaStorage>> storages, Npc* npc) const {
  Vec2 from = npc->Pos.xy();
  auto away = [&](AreaStorage* area) {
    Vec2 d = area->Center.xy() - from;
    return d.dot(d);
  };
  auto before = [&](const Ref<AreaStorage>& a, const Ref<AreaStorage>& b) {
    // Priority 2 at a distance of 30 comes before priority 1 at a distance of 3. Squared distances
    // are enough to compare.
    return a->Priority != b->Priority ? a->Priority > b->Priority : away(a) < away(b);
  };
  // Mostly they are in order, since the same person asks for many items.
  if (!std::is_sorted(storages.begin(), storages.end(), before)) storages.Sort(before);
}

SpaceThing* AreaMgr::FindStorageSpace(int okey, const Str&, Npc* npc, int, int, ItemThing* thing, bool needsort) {
  if (!thing) return nullptr;
  int kind = AreaStorage::GetItemStorageCharValue(thing);
  // The storages that accept a kind of item are gathered once. One that is added or changes its
  // rules later is not noticed until the cache is cleared.
  auto [found, isNew] = storagesByItem().try_emplace(kind);
  if (isNew) {
    found->second = List<Ref<AreaStorage>>::make();
    for (auto& area : m_lisAreas)
      if (auto storage = as<AreaStorage>(area.get()); storage && storage->CheckItemValid(kind))
        found->second.Add(storage);
  }
  if (npc && needsort && found->second.Count() > 1) sortStorages(found->second, npc);
  Map* map = currentMap();
  auto takes = [&](SpaceThing* slot) {
    // The slot at okey is never offered.
    if (!slot->IsValid || slot->Lock->get_FreeCount() <= 0 || slot->Key == okey) return false;
    // A slot locked for some thing takes only more of the same def, and only if both sides can
    // stack.
    if (ThingDef* locked = slot->get_LockThingDef())
      if (locked != thing->def || !thing->get_CanStack() || slot->get_LockThingCantStack()) return false;
    if (!slot->takesMore()) return false;
    // The path is looked up last, just for slots that passed everything else.
    return !npc || map->CheckPath(npc, slot->Key) != 0;
  };
  static const Str Unlocked = "";
  // The order of storages outweighs stacking: a free slot in an earlier storage wins over a
  // matching pile in a later one.
  for (auto& storage : found->second) {
    if (storage->m_lisFreeSpace.empty()) continue;
    // First where such items lie already.
    for (const Str* name : std::initializer_list<const Str*>{&thing->def->Name, &Unlocked})
      for (auto& slot : storage->GetFreeSpaces(*name))
        if (takes(slot)) return slot;
  }
  return nullptr;
}

// --- Saving ---

Ref<SL_Areas> AreaMgr::GetSaveData() {
  Ref<SL_Areas> data = new SL_Areas;
  data->MID = MID;
  data->FormerRooms = formerRooms_.copy();
  for (auto& area : m_lisAreas)
    SaveLosses::gather(area, [&] {
      // Areas of these two kinds are left out of the save.
      if (area->def->Name != "Life" && area->def->Name != "BuildingWorkSpace") data->Areas.Add(area);
    });
  return data;
}

void AreaMgr::LoadSaveData(SL_Areas* data) {
  if (!data) return;
  MID = data->MID;
  for (auto& room : data->FormerRooms)
    if (room) formerRooms_.Add(room);
  for (auto& area : data->Areas) {
    if (!area) continue;
    area->FixDef();
    if (!area->def) {
      KLog::Err("AreaDef Missing!");
      continue;
    }
    m_lisAreas.Add(area);
    m_Id2Areas[area->ID] = area;
    Set<int> seen;  // a script may have written one cell any number of times
    // indexCell writes by key without a check, so bad keys have to go first. Add fails on a
    // repeated key: 5, 5, -1, 7 becomes 5, 7.
    area->m_lisGrids.RemoveAll([&](int key) { return key < 0 || key >= GridMgr::Inst->GridCount || !seen.Add(key); });
    area->LoadInit();
    for (int key : area->m_lisGrids) indexCell(area, key);
  }
}

void AreaMgr::AfterLoad() {
  // Removing slots below can make an area lose its last cell and leave m_lisAreas, so both loops
  // use a copy.
  Areas all = m_lisAreas.copy();
  for (auto& area : all) area->AfterLoad();
  // In older saves a field may lie over a store. The map knows only one slot of a cell, and whose that is keeps it.
  for (auto& area : all)
    for (auto& slot : area->m_lisSpace.copy())
      if (Thing* there = currentMap()->Things->GetThingAtGrid(slot->Key, g_emThingType::Space);
          there && there != slot.get()) {
        area->RemoveGrid(slot);
        if (AreaBase* keeper = as<SpaceThing>(there)->get_ParentArea()) keeper->Draw(there->Key, false);
      }
}
void AreaMgr::AfterLoad2() {
  // This walks the live list, so no area may be added or removed from within AfterLoad2.
  for (auto& area : m_lisAreas) area->AfterLoad2();
}

}  // namespace Tolvaran

#include "map/areas/area_mgr.inc"
