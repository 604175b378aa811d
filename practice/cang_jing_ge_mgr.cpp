/*
 * Keeps the library's stock of secret arts within the room its shelves give. Shelves set
 * _maxmemorySize, stored arts raise _usememorySize and announced ones _waitMemorySize.
 * AddEsoterica and AddGong measure first, ask fits() for room, enter the names in allesolist and
 * esodic, and end in store(), which books the size and sets needUpdate. ShowBookSelf waits for
 * that flag before it redraws the shelves. Save and Load carry the arts, the used size and the
 * marked names, while ResetBookSelf counts the room again from the buildings.
 */
#include "practice/cang_jing_ge_mgr.h"

#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "core/text/format.h"
#include "defs/enums/building_state.h"
#include "defs/enums/npc_base_property_type.h"
#include "game/game_main.h"
#include "game/stage/building_picture.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "npc/npc_base_property.h"
#include "npc/npc_property_mgr.h"
#include "npc/npc_skill_tree.h"
#include "npc/population/npc_trait_defs.h"
#include "practice/esoterica_mgr.h"
#include "practice/npc_practice.h"
#include "practice/practice_mgr.h"
#include "save/records/sl_cang_jing_ge.h"
#include "save/records/sl_game.h"
#include "story/enums/achievement_count_kind.h"
#include "story/progress/achievement_ids.h"
#include "story/progress/achievement_mgr.h"
#include "things/buildings/building_thing.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

// An art without a definition counts as visible. Hidden ones are neither stored with a gong nor
// offered by newToMe.
static bool isHidden(EsotericaData* art) {
  EsotericaDef* def = EsotericaMgr::Instance->GetEsotericaDef(art->TID, true);  // that of the lost, if it was made up
  return def && def->Hide != 0;
}
static EsotericaData* known(const Str& name) { return EsotericaMgr::Instance->GetSysEsoterica(name, true); }
static void showShortage(int needed, int room) {
  KLog::Dbg("{0}", formatText(TFMgr::Get("存储空间不足，共需要 {0}DaoHang, 仅剩余 {1}DaoHang"), needed, room));
}

// --- Room that is kept for those to come ---

void CangJingGeMgr::set_WaitMemorySize(int v) {
  // Reservations change through this setter, so that the stage hears of each new value.
  _waitMemorySize = v;
  Stage::Get().Changed("CangJingGe");
}

void CangJingGeMgr::SetWaitGong(const Str& gname) {
  // Add is false for a gong that already waits, so asking twice reserves its room once.
  // RemoveWaitGong relies on the same test to give back what was taken.
  if (waitgonglist.Add(gname)) set_WaitMemorySize(_waitMemorySize + GetGongEsoInfos(gname));
}
void CangJingGeMgr::RemoveWaitGong(const Str& gname) {
  if (waitgonglist.Remove(gname)) set_WaitMemorySize(_waitMemorySize - GetGongEsoInfos(gname));
}
// Returns the room newly reserved, or 0 if the art was waiting already. The name has to belong to
// a known art, as its Difficulty is read without a check.
int CangJingGeMgr::SetWaitEso(const Str& name) {
  if (!waitesolist.Add(name)) return 0;
  int size = known(name)->Difficulty;
  set_WaitMemorySize(_waitMemorySize + size);
  return size;
}
void CangJingGeMgr::RemoveWaitEso(const Str& name) {
  if (waitesolist.Remove(name)) set_WaitMemorySize(_waitMemorySize - known(name)->Difficulty);
}

// --- What is stored ---

int CangJingGeMgr::GetGongEsoInfos(const Str& name, List<Str> esolist, bool add) {
  // Sums the Difficulty of the visible arts that a gong's tree teaches. The caller's esolist is
  // filled in place, since a List is a handle to shared contents. With add, arts already stored
  // cost nothing and the others are marked as learned; without it the full size comes back, which
  // is what the reservations use.
  NpcSkillTree* tree = PracticeMgr::Instance->SkillTree;
  int size = 0;
  for (auto& node : tree->GetGongTree(name)) {
    NpcSkillTreeDef* def = tree->GetDef(node);
    if (!def || def->Esoterica.empty()) continue;
    EsotericaData* art = EsotericaMgr::Instance->GetSysEsoterica(def->Esoterica);
    if (isHidden(art)) continue;
    if (!esolist.isNull()) esolist.Add(art->Name);
    // This stands after the listing above: an art that is stored already still belongs to the
    // gong, but its room is taken.
    if (add && allesolist.Contains(art->Name)) continue;
    size += art->Difficulty;
    if (add) art->Learned = true;
  }
  return size;
}

bool CangJingGeMgr::fits(int size, bool reserved) const {
  // What was reserved may use the room kept for those to come. With 100 in all, 60 used and 30
  // waiting, a reserved art of 20 fits into the 40 not yet used, while an unannounced one finds
  // just 10 free.
  return (reserved && _maxmemorySize - _usememorySize >= size) || get_GetFreeMemorySize() >= size;
}

// Books a size that fits() has already accepted; there is no test here. The giver may be null, and
// then nobody is rewarded.
void CangJingGeMgr::store(int size, Npc* giver) {
  _usememorySize += size;
  AchievementMgr::check(g_emAchievementCountKind::CangJingGeMemory, float(_usememorySize));
  if (giver) {
    float intelligence = giver->PropertyMgr->BaseData->GetValue(g_emNpcBasePropertyType::Intelligence);
    NpcPractice* practice = giver->get_Practice();
    // Bringing arts earns experience: intelligence 5, size 3 and logic stage 2 give 5 * 30 * 2 =
    // 300.
    practice->AddTreeExp(intelligence * float(size * 10) * float(practice->get_LogicStage()));
  }
  needUpdate = true;
  AchievementMgr::unlock(AchievementId::ForThoseToCome);
}

// Stores a single art under "None". False means that it was there already or found no room, and in
// both cases the stock is unchanged.
bool CangJingGeMgr::AddEsoterica(const Str& name, Npc* npc) {
  if (allesolist.Contains(name)) return false;
  int size = known(name)->Difficulty;
  if (!fits(size, waitesolist.Contains(name))) {
    showShortage(size, get_GetFreeMemorySize());
    return false;
  }
  // A reference into the dictionary, so that a list made on first use is stored there as well.
  List<Str>& single = esodic["None"];
  if (single.isNull()) single = List<Str>::make();
  if (!single.Contains(name)) single.Add(name);
  allesolist.Add(name);
  store(size, npc);
  return true;
}

// Stores the arts of a gong under its name. If they measure 4, 6 and 5 and the 6 is stored
// already, 9 more is needed, yet all three are listed in esodic.
bool CangJingGeMgr::AddGong(const Str& name, Npc* npc) {
  auto arts = List<Str>::make();
  int size = GetGongEsoInfos(name, arts, true);
  if (!fits(size, waitgonglist.Contains(name))) {
    showShortage(size, get_GetFreeMemorySize());
    return false;
  }
  esodic[name] = arts;
  for (auto& art : arts) allesolist.Add(art);
  store(size, npc);
  return true;
}

List<Str> CangJingGeMgr::newToMe(Npc* npc) {
  auto arts = List<Str>::make();
  // Shared by both sources below: arts that were learned directly, and those taught by nodes of
  // the skill tree.
  auto look = [&](const Str& name) {
    if (!allesolist.Contains(name) && !isHidden(known(name))) arts.Add(name);
  };
  NpcPractice* practice = npc->get_Practice();
  // Somebody without a practice has nothing to bring, so the list comes back empty rather than
  // null.
  if (!practice) return arts;
  for (auto& name : practice->get_LearnedEsotericaList()) look(name);
  for (auto& node : practice->get_LearnedTreeList()) {
    NpcSkillTreeDef* def = PracticeMgr::Instance->SkillTree->GetDef(node);
    if (def && !def->Esoterica.empty()) look(def->Esoterica);
  }
  return arts;
}

int CangJingGeMgr::GetNpcLearnEso(Npc* npc) {
  int size = 0;
  for (auto& name : newToMe(npc)) size += known(name)->Difficulty;
  return size;
}

// Tests the sum of all new arts before storing the first. No giver is passed on, so this way of
// bringing arts earns the NPC no experience.
bool CangJingGeMgr::AddNpcGong(Npc* npc) {
  int size = GetNpcLearnEso(npc);
  if (!fits(size, true)) {
    showShortage(size, get_GetFreeMemorySize());
    return false;
  }
  // newToMe returns a list of its own, so allesolist may grow during the loop.
  for (auto& name : newToMe(npc)) AddEsoterica(name);
  needUpdate = true;
  return true;
}

// --- Shelves ---

void CangJingGeMgr::SetBookSelf(BuildingThing* building) {
  // Can be called again whenever the state of a shelf changes. bookSelfState remembers whether its
  // room is in the total, and just a difference moves the total.
  if (bookSelfs.isNull()) bookSelfs = List<int>::make();
  if (!bookSelfs.Contains(building->ID)) bookSelfs.Add(building->ID);
  bool counts = building->CanWork() || (building->AtG && GameMain::Instance->QuickBuild);
  bool counted = bookSelfState.get(building->ID);
  // A shelf that begins to count adds 100, one that ceases takes 100 away, and a repeated call
  // with the same state changes nothing.
  if (counts != counted) _maxmemorySize += counts ? BOOK_SHELF_MEMORY : -BOOK_SHELF_MEMORY;
  bookSelfState[building->ID] = counts;
  if (counts) AchievementMgr::unlock(AchievementId::LibraryBegins);
  needUpdate = true;
}

void CangJingGeMgr::RemoveBookSelf(BuildingThing* building) {
  if (!bookSelfs.isNull()) bookSelfs.Remove(building->ID);
  // Takes back room only if this shelf had added it; one that was never finished gave none.
  if (bookSelfState.get(building->ID)) _maxmemorySize -= BOOK_SHELF_MEMORY;
  bookSelfState.Remove(building->ID);
  needUpdate = true;
}

// Counts the room afresh from the shelves on the map instead of adjusting it: three shelves of
// which two work give 200. Without a map the former total stays.
void CangJingGeMgr::ResetBookSelf() {
  Map* map = World::Instance ? World::Instance->map : nullptr;
  auto shelves = map ? map->Things->FindBuildingForTag("BookShelf") : List<Ref<BuildingThing>>();
  if (!shelves.isNull()) {
    bookSelfs = List<int>::make();
    _maxmemorySize = 0;
    for (auto& shelf : shelves) {
      bool works = shelf->get_BuildingState() == g_emBuildingState::Working;
      if (works) _maxmemorySize += BOOK_SHELF_MEMORY;
      bookSelfState[shelf->ID] = works;
      bookSelfs.Add(shelf->ID);
    }
  }
  needUpdate = true;
  KLog::Dbg("{0}", formatText(TFMgr::Get("获取书架：{0}，存储空间：{1} DaoHang"), shelves.Count(), _maxmemorySize));
}

// Shows how full each shelf of the library is. They fill up one after the other.
void CangJingGeMgr::ShowBookSelf() {
  // Runs only after something changed, so it is cheap to call often.
  if (!needUpdate || bookSelfs.isNull()) return;
  needUpdate = false;
  int left = _usememorySize;
  // Walks a copy, because shelves that no longer exist are removed from bookSelfs on the way.
  for (int id : bookSelfs.copy()) {
    auto shelf = as<BuildingThing>(ThingMgr::Instance->FindThingByID(id));
    if (!shelf) {
      bookSelfs.Remove(id);
    } else if (shelf->View && shelf->get_BuildingState() == g_emBuildingState::Working) {
      // Picture 1 is empty, 2 partly filled, 3 full. With 250 used, four working shelves see 250,
      // 150, 50 and -50 left and show 3, 3, 2 and 1. Shelves that don't work are passed over and
      // use up nothing.
      int look = left < 1 ? 1 : left < BOOK_SHELF_MEMORY ? 2 : 3;
      shelf->View->ChangeSpr(formatText("res/Sprs/building_drevan/building_CJshujia0{0}", look), true);
      left -= BOOK_SHELF_MEMORY;
    }
  }
  Stage::Get().Changed("CangJingGe");
}

// --- Saving ---

void CangJingGeMgr::Save(SL_GAME* data) {
  auto saved = make<SaveLoad::SL_CangJingGe>();
  data->CangJingGe = saved;
  saved->UseMemorySize = _usememorySize;
  // Lists are copied, so later changes to the library don't reach the record. Reservations and
  // shelf room aren't written.
  saved->EsotericaDic = Dict<Str, List<Str>>::make();
  for (auto& [gong, arts] : esodic)
    if (!arts.isNull()) saved->EsotericaDic[gong] = arts.copy();
  saved->Collectlist = List<Str>::make();
  for (auto& name : collectlist) saved->Collectlist.Add(name);
}

void CangJingGeMgr::Load(SL_GAME* data) {
  Ref<SaveLoad::SL_CangJingGe> saved = data->CangJingGe;
  // Without a record of the arts the library stays as it is.
  if (!saved || saved->EsotericaDic.isNull()) return;
  allesolist = Set<Str>::make();
  esodic = Dict<Str, List<Str>>::make();
  for (auto& [gong, arts] : saved->EsotericaDic) {
    if (arts.isNull()) continue;
    // A copy, so that adding arts below leaves the loaded record alone.
    auto own = arts.copy();
    // Two gongs taught less once
    for (auto [which, added] :
         {std::pair("Gong_1_Shui", "Magic_MakeHorse_1"), {"Gong_4_None", "Magic_JieHuiDaoPowerUp"}})
      if (gong == which && !own.Contains(added)) own.Add(added);
    for (auto& name : own) {
      known(name);
      allesolist.Add(name);
    }
    esodic[gong] = own;
  }
  // The total is taken as saved, not summed again from the arts.
  _usememorySize = saved->UseMemorySize;
  AchievementMgr::check(g_emAchievementCountKind::CangJingGeMemory, float(_usememorySize));
  for (auto& name : saved->Collectlist) collectlist.Add(name);
}

}  // namespace Tolvaran

#include "practice/cang_jing_ge_mgr.inc"
