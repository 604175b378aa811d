// What scripts unlock for the sect, and what they know of the outer world.
#include "lua/world_lua_helper.h"

#include "core/script/lua_ref.h"
#include "defs/thing_def.h"
#include "game/enums/game_mode.h"
#include "game/game_time.h"
#include "game/game_ult.h"
#include "game/game_watch.h"
#include "game/main_manager.h"
#include "game/on_fight_map.h"
#include "lua/scripting.h"
#include "npc/npc.h"
#include "npc/population/sp_npc_mgr.h"
#include "practice/formations/zhen_mgr.h"
#include "practice/gong_def.h"
#include "practice/practice_mgr.h"
#include "practice/random_gongs/random_gong_mgr.h"
#include "story/events/game_event_mgr.h"
#include "story/events/great_beasts.h"
#include "story/events/map_story_mgr.h"
#include "story/handbook/all_illustrated_hand_mgr.h"
#include "story/progress/achievement_mgr.h"
#include "things/item_defs.h"
#include "things/thing_mgr.h"
#include "world/enums/school_state.h"
#include "world/fight_maps/fight_map_helper.h"
#include "world/fight_maps/fight_map_mgr.h"
#include "world/outer/places_mgr.h"
#include "world/people/jianghu_mgr.h"
#include "world/rpg/rpg_map_mgr.h"
#include "world/schools/school_globle_mgr.h"
#include "world/schools/school_mgr.h"
#include "world/schools/school_power.h"

namespace Tolvaran {

using namespace Scripting;

Str WorldLuaHelper::RandomGong() { return PracticeMgr::Instance->RandomUnLockGong(); }

void WorldLuaHelper::UnlockRandomGong(int level) {
  auto rule = make<RandomRuleInfo>();
  // Only levels 1 to 4 narrow the draw. A level of 3 sets lv to 3, while 0 or 5 leaves the rule as
  // it was made. If nothing matches, nothing is unlocked.
  if (level >= 1 && level <= 4) rule->lv = level;
  if (GongDef* gong = PracticeMgr::Instance->RGongMgr->Random({}, rule))
    SchoolMgr::Instance->UnLockGong(gong->Name, true);
}

bool WorldLuaHelper::IsGongUnLocked(const Str& name) { return SchoolMgr::Instance->IsGongUnLocked(name); }
bool WorldLuaHelper::IsBuildingUnlocked(const Str& name) { return SchoolMgr::Instance->IsBuildingInUnLockList(name); }
void WorldLuaHelper::UnlockBuilding(const Str& name) { SchoolMgr::Instance->UnLockBuilding(name); }

void WorldLuaHelper::UnlockMade(const Str& name) {
  ThingDef* def = itemDefOrNull(name);
  // An unknown item stops here, before anything is unlocked or announced. For a known one the
  // message appears on each call, even if it was unlocked before.
  if (!def) return;
  ThingMgr::Instance->UnlockMade(name);
  tell("解锁制作：{0}", def->get_ThingName());
}

void WorldLuaHelper::UnLockZhenNode(const Str& nodeName) { ZhenMgr::Instance->UnlockZhenNode(nodeName); }
void WorldLuaHelper::ImportZhenShape(const Str& shapeName, const Str& szZhenShape, const Str& szShapeDescript) {
  ZhenMgr::Instance->ImportShape(shapeName, szZhenShape, szShapeDescript);
}

void WorldLuaHelper::UnLockAchievement(int id) {
  // The achievement object can be absent; the call then does nothing.
  if (auto& achievements = GameWatch::Instance()->Achievement) achievements->UnLockAchievement(id);
}
void WorldLuaHelper::AddAchievementCount(const Str& lable, int count) {
  // The label is converted before the test for achievements, so it is parsed even where there is
  // nothing to count in.
  auto kind = GameUlt::String2Enum<g_emAchievementCountKind>(lable);
  if (auto& achievements = GameWatch::Instance()->Achievement) achievements->AddCount(kind, float(count));
}
void WorldLuaHelper::UnLockIllHand_MapStory(int id) {
  // The id is copied into the closure, which therefore does not depend on this call still running.
  MapStoryMgr::TryRecordWait([id] { AllIllustratedHandMgr::Instance->SetLighten_MapStory(id); });
}
void WorldLuaHelper::NeedSave() {
  // In other game modes the request is dropped without a word.
  if (World::Instance->GameMode == g_emGameMode::HardCore) MainManager::Instance->NeedSave();
}

// --- Sects and places ---

int WorldLuaHelper::GetSchoolRank(int id) { return schoolRank(id); }
Str WorldLuaHelper::GetSchoolName(int id) { return schoolName(id); }
int WorldLuaHelper::RandomSchool(int rankmin, int rankmax) {
  return PlacesMgr::Instance->RandomPlaceSchool(rankmin, rankmax);
}
bool WorldLuaHelper::IsSchoolSubmissionToPlayer(int id) { return SchoolGlobleMgr::Instance->IsSubmissionToPlayer(id); }
bool WorldLuaHelper::IsSchoolClosed(int id) {
  // The id is checked before the next line follows GetSchoolPower's pointer, so this check must
  // stay first.
  existing(SchoolGlobleMgr::Instance->GetSchoolData(id), id);
  return SchoolGlobleMgr::Instance->GetSchoolPower(id)->State == g_emSchoolState::Close;
}
int WorldLuaHelper::GetScoreEnemeyLevel() { return GameEventMgr::enemyLevel(); }

Str WorldLuaHelper::GetPlaceName(const Str& place) {
  PlaceDef* def = PlacesMgr::Instance->GetPlaceDef(place);
  return def ? def->DisplayName : Str();
}
int WorldLuaHelper::GetPlaceSchool(const Str& place) {
  PlaceData* data = PlacesMgr::Instance->GetPlaceData(place);
  // An unknown place gives 0, the same answer as a place whose School is 0.
  return data ? data->School : 0;
}
// An empty name answers false without asking the places manager, so false does not prove that a
// place is open.
bool WorldLuaHelper::CheckPlaceUnLock(const Str& name) { return !name.empty() && PlacesMgr::Instance->IsLocked(name); }
bool WorldLuaHelper::UnLockPlace(const Str& name) { return discover(name); }
void WorldLuaHelper::UnLockWorld(const Str& world) {
  RPGWorldInfoDef* info = world.empty() ? nullptr : RPGMapMgr::WorldInfos.get(world);
  if (!info) return;
  // This must be read before UnlockWorld, which would make the world known and so suppress the
  // message. A known world is still passed to UnlockWorld but not announced again.
  bool known = RPGMapMgr::Instance->IsWorldUnlock(world);
  RPGMapMgr::Instance->UnlockWorld(world);
  if (known) return;
  std::string text = formatText(TFMgr::Get("解锁新的冒险：{0}"), info->Title), places;
  for (auto& place : info->Places)
    places += (places.empty() ? "" : "，") + PlacesMgr::Instance->GetPlaceDef(place)->DisplayName.str();
  // A world with no places is announced by its title alone, without empty brackets.
  if (!places.empty()) text = formatText("{0}({1})", text, formatText(TFMgr::Get("可从以下地点进入：{0}"), places));
  GameDefine::AddTempDescLine(text);
}

void WorldLuaHelper::UnLockJianghuClue(int id) {
  JianghuMgr::Instance->UnLockClue(id, false);
  tell("【解锁线索·{0}】", JianghuMgr::Instance->GetClueTitle(id));
}
void WorldLuaHelper::UnLockJianghuSecret(int id) {
  // The lookup comes first, so the id is checked before anything is unlocked. The reference is
  // used again for the message, so unlocking must leave the secret's data in place.
  auto& secret = existing(JianghuMgr::Instance->GetSecretData(id), id);
  JianghuMgr::Instance->UnlockSecrect(id, false);
  tell("【解锁隐秘·{0}】", secret.Name);
}
bool WorldLuaHelper::IsJianghuSecretUnLocked(int id) { return JianghuMgr::Instance->IsSecretUnLocked(id); }
void WorldLuaHelper::UnLockJianghuNpc(const Str& name) {
  // A seed of 0 means there is nobody to announce; any other value is the key to the character's
  // name.
  if (int seed = JianghuMgr::Instance->UnLockJiangHuNpc(name))
    tell("【解锁重要角色·{0}】", JianghuMgr::Instance->GetJHNpcName(seed, true));
}

// --- The map of a fight ---

static FightMapMgr* fightMap() { return onFightMap() ? FightMapMgr::Instance.get() : nullptr; }

void WorldLuaHelper::TrackNpc(Npc* npc) {
  constexpr int Tracked = 103;
  // Away from a fight map the call ends before npc is checked. On one, a character whose seed is 0
  // is not tracked.
  if (!fightMap() || existing(npc, "npc").get_JiangHuSeed() == 0) return;
  auto data = make<EventSaveData>();
  // The event stores the seed and not the pointer, so it does not depend on the Npc object still
  // existing when it comes due.
  data->param1 = npc->get_JiangHuSeed();
  // The float bounds allow parts of a day: a draw of 4.5 sets the event 4.5 * DaySeconds from now.
  GameEventMgr::Instance->AddEvent(Tracked, World::now() + World::RandomRange(3.f, 7.f) * DaySeconds, data);
}

Str WorldLuaHelper::GetFightMapPlace() {
  // Both the fight and its main map must be there before FromMap is read; otherwise the place is
  // empty.
  return fightMap() && FightMapMgr::MainMap ? FightMapMgr::MainMap->FromMap : Str();
}
int WorldLuaHelper::GetFightMapSchoolID() { return fightMap() ? fightMap()->MapSchool : 0; }
Object* WorldLuaHelper::GetFightMapHelper() {
  // Each link is tested before the next is followed, so a fight without a helper gives null.
  return fightMap() && fightMap()->Helper ? fightMap()->Helper->GetTable() : nullptr;
}

// --- The great ones ---

void WorldLuaHelper::AddDaNeng(Rest dropKey) {
  auto keys = List<Str>::make();
  for (auto& key : dropKey) keys.Add(key.toText());
  // If no master is added, nothing is announced. The pattern shows its second argument first, so
  // the title stands before the name.
  if (SpNpcInfo* master = SpNpcMgr::Instance->AddSpNpc(keys))
    tell("上古时期叱咤风云的[{1}]·[{0}]出世了！", master->get_Name(), master->Title);
}

void WorldLuaHelper::GetDaNeng(Object* tb) {
  int place = 0;
  // The index is raised before use, so entries start at 1 as Lua lists do: three masters fill 1, 2
  // and 3. The table is not cleared, so higher entries from an earlier, longer fill remain.
  for (auto& master : SpNpcMgr::Instance->m_SpNpcInfo) existing(as<LuaTable>(tb), "table").Set(++place, master);
}

void WorldLuaHelper::CallDaNeng(int idx) { SpNpcMgr::Instance->CallSpNpc(idx); }
void WorldLuaHelper::CallDaNeng(const Str& name) { SpNpcMgr::Instance->CallSpNpc(name); }

// The beast's name is fixed here, so a script supplies only the key.
void WorldLuaHelper::FengSi(int key) { countGreatBeast("Boss_Feng", key); }

}  // namespace Tolvaran
