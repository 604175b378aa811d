/*
 * Carries out what scripts ask on behalf of a thing: its flags, the player's sect, remains of the
 * old sect, arrivals on the map, secrets and places. The thing comes from thing(), which derived
 * classes supply, and its map is where newcomers appear. Flags and new practice methods are handed
 * to MapStoryMgr::TryRecordWait, while lines of the story's result are told at once. Names go
 * through existing or discover in several places, so that a wrong one shows up as a script error.
 */
#include "lua/thing_lua_helper_base.h"

#include "assets/tf_mgr.h"
#include "core/log/assert.h"
#include "core/text/format.h"
#include "game/define/game_define.h"
#include "game/game_time.h"
#include "game/game_ult.h"
#include "game/stage/script_stage.h"
#include "game/stage/stage.h"
#include "lua/scripting.h"
#include "map/areas/area_room.h"
#include "map/map.h"
#include "npc/npc.h"
#include "npc/population/npc_mgr.h"
#include "practice/gong_def.h"
#include "practice/practice_mgr.h"
#include "story/events/game_event_mgr.h"
#include "story/events/map_story_mgr.h"
#include "things/item_thing.h"
#include "things/thing_mgr.h"
#include "world/enums/school_score_type.h"
#include "world/outer/places_mgr.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

using namespace Scripting;

// Scripts count their flags from 0: index 5 is flag 100005 of the thing. A negative index would
// reach into the game's own, as -1 is 99999.
int ThingLuaHelperBase::GetFlag(int index) { return thing()->CheckSpecialFlag(index + FirstFlag); }

void ThingLuaHelperBase::SetFlag(int index, int value) {
  // Holds a Ref to the thing, so that it is still there when the step is carried out. Until then
  // GetFlag goes on giving the old value.
  MapStoryMgr::TryRecordWait([thing = Ref(thing()), index, value] { thing->SetSpecialFlag(index + FirstFlag, value); });
}

void ThingLuaHelperBase::ShowMsgBox(const Str& txt, const Str& title) {
  if (!test) ScriptStage::Instance->ShowMessage(txt, title);
}

// The fraction is cut off, and a thing outside of any room has 0.
int ThingLuaHelperBase::GetRoomFengshui() { return thing()->AtRoom ? int(thing()->AtRoom->get_FengShui()) : 0; }

// --- Sects ---

Str ThingLuaHelperBase::GetSchoolName(int id) { return schoolName(id); }

float ThingLuaHelperBase::GetSchoolScore(int kind) {
  auto& sect = *SchoolMgr::Instance;
  // Without a sect the answer is 0, the same as for a kind outside 0 to 3, so a script can't tell
  // these apart.
  if (!sect.Created) return 0;
  switch (kind) {
    case 0: return sect.get_Score();
    case 1: return sect.get_BaseScore();
    case 2: return sect.get_GoodScore();
    case 3: return sect.get_BadScore();
    default: return 0;
  }
}

int ThingLuaHelperBase::GetSchoolRank(int id) {
  // Number 0 means the player's own sect, which has a rank only once it is founded; other numbers
  // are looked up among the sects of the world.
  if (id == 0) return SchoolMgr::Instance->Created ? int(SchoolMgr::Instance->PrestigeRank) : 0;
  return schoolRank(id);
}

float ThingLuaHelperBase::GetSchoolRelation(int id) { return SchoolMgr::Instance->GetSchoolRelation(id); }

void ThingLuaHelperBase::UnLockGong(const Str& name) {
  if (name.empty() || SchoolMgr::Instance->IsGongUnLocked(name)) return;
  // A wrong name throws while the line is being put together, so neither the line nor the
  // unlocking is left behind.
  tell("[color=#306BC7]获得了新的修炼功法：{0}[/color]",
       existing(PracticeMgr::Instance->GetGongDef(name), name).DisplayName);
  MapStoryMgr::TryRecordWait([name] { SchoolMgr::Instance->UnLockGong(name, true); });
}

void ThingLuaHelperBase::addSchoolScore(int type, float v) {
  if (!SchoolMgr::Instance->Created) return;
  GException::G_Assert(type != 0, "AddSchoolScore");
  // Types count from 1 and the array from 0: type 2 takes entry 1, Good. Numbers outside 1 to 3
  // must not reach the array and get the enum's zero value.
  auto kind = type >= 1 && type <= 3
                  ? std::array{g_emSchoolScoreType::Base, g_emSchoolScoreType::Good, g_emSchoolScoreType::Bad}[type - 1]
                  : g_emSchoolScoreType{};
  // The answer decides between the two lines below: a changed score is told without decimals and
  // with a note on the cause.
  bool changed = SchoolMgr::Instance->TryDoAddScoreRandom(kind, v);
  SchoolMgr::Instance->AddScoreRaw(kind, v);
  GameDefine::AddTempDescLine(
      formatText(changed ? TFMgr::Get("{0:F0}点 {1}（受到天道异动影响）") : TFMgr::Get("{0}点 {1}"), v,
                 SchoolMgr::GetSchoolScoreTypeDesc(kind)));
}

// --- What is left of the old sect ---

bool ThingLuaHelperBase::HasOldSchoolFabao() { return SchoolMgr::Instance->OldFbao > 0; }

void ThingLuaHelperBase::DropOldSchoolFabao() {
  auto item =
      HasOldSchoolFabao() ? as<ItemThing>(ThingMgr::Instance->FindThingByID(SchoolMgr::Instance->OldFbao)) : nullptr;
  // The number is kept if no item is found under it, so HasOldSchoolFabao still says yes. It is
  // cleared only when there is something to hand over, and then a second call finds nothing.
  if (!item) return;
  SchoolMgr::Instance->OldFbao = 0;
  gain(nullptr, "{0} X {1}", item);
}

Str ThingLuaHelperBase::RandomOldSchoolNpcName() {
  auto& names = SchoolMgr::Instance->OldNames;
  // The upper end is left out of the draw: three names give an index from 0 to 2. The name stays
  // in the list until RemoveOldSchoolNpcName is called.
  if (!names.empty()) return names[World::RandomRange(0, names.Count())];
  // Gives 1 or 2. Both parts of the invented name are drawn for this one sex, so that they fit
  // together.
  auto sex = g_emNpcSex(World::RandomRange(1, 3));
  Str family = NpcMgr::Instance->GetRandomPrefixName("Human", sex);
  return TFMgr::Instance->GetNpcFullName(family, NpcMgr::Instance->GetRandomSuffixName("Human", sex));
}

void ThingLuaHelperBase::RemoveOldSchoolNpcName(const Str& name) {
  if (auto& names = SchoolMgr::Instance->OldNames; !names.empty()) names.Remove(name);
}

void ThingLuaHelperBase::UnLockOldGong() {
  // Methods already known are passed over without a line. An unknown name throws and ends the
  // loop, so those after it are not reached.
  for (auto& name : SchoolMgr::Instance->GongListBak) UnLockGong(name);
}

// --- Arrivals and secrets ---

void ThingLuaHelperBase::AddJoiners(int count, int level, float delay, float fb1, float fb2, float fb3, float fb4,
                                    float fb5, Str race) {
  // Level 0 means "fit for now": with an enemy level of 4 the newcomers get 6.
  if (level == 0) level = GameEventMgr::enemyLevel() + 2;
  if (race.empty()) race = "Human";
  List<float> gifts{fb1, fb2, fb3, fb4, fb5};
  // The delay is given in days, so 0.5 is half of DaySeconds. The line below is told right away in
  // both cases.
  if (delay != 0)
    thing()->get_map()->AddDelayJoiner(race, count, level, delay * DaySeconds, gifts);
  else
    thing()->get_map()->AddJoiner(race, count, level, 0, gifts);
  tell("{0}引荐了几个弟子", thing()->GetName());
}

void ThingLuaHelperBase::AddEnemy(int Powerlevel, float delay, int school, float atktime, const Str& rachlable,
                                  Str race) {
  // Always counted from the present enemy level, unlike the level of joiners: at level 5, a
  // Powerlevel of -2 gives 3.
  int power = Powerlevel + GameEventMgr::enemyLevel();
  if (race.empty()) race = "Human";
  auto rich = GameUlt::String2Enum<g_emNpcRichLable>(rachlable);
  Map* map = thing()->get_map();
  if (delay != 0) return map->AddDelayEnemy(race, 1, power, delay * DaySeconds, rich, atktime, school);
  // Without a delay the enemy comes at once, from one of the directions 1 to 4.
  map->AddEnemyAtSide(race, g_emThingDir(World::RandomRange(1, 5)), power, rich, 60, atktime, 0, school);
}

void ThingLuaHelperBase::AddYaoShou(const Str& race, int powerlevel, int glevel, float scale, const Str& extraDrop) {
  // A glevel replaces the powerlevel altogether. The 1 added here is taken off again in the call
  // below: if the level is worth 7, this makes 8 and 7 is passed on.
  if (glevel != 0) powerlevel = Npc::GLevel2ElitePower(glevel) + 1;
  NpcMgr::Instance->CreateEliteEnemysAtSide(race, {}, thing()->get_map(), 0, powerlevel - 1, 0, scale, extraDrop);
}

void ThingLuaHelperBase::AddManyYaoShou(const Str& race, int powerlevel, int powerdiff, float scale,
                                        const Str& extraDrop) {
  // From 0 to 3 followers, where AddYaoShou passes 0.
  int followers = World::RandomRange(0, 4);
  NpcMgr::Instance->CreateEliteEnemysAtSide(race, {}, thing()->get_map(), followers, powerlevel - 1, powerdiff, scale,
                                            extraDrop);
}

bool ThingLuaHelperBase::HasSecret(int id) { return MapStoryMgr::Instance->HasSecret(id); }
void ThingLuaHelperBase::AddSecret(int id) { MapStoryMgr::Instance->AddSecret(id, true); }
void ThingLuaHelperBase::AddSecretFromCache(const List<int>& cache) {
  if (!cache.empty()) AddSecret(cache[World::RandomRange(0, cache.Count())]);
}

// --- Places ---

bool ThingLuaHelperBase::UnLockPlace(const Str& name) { return discover(name); }
void ThingLuaHelperBase::OpenPlaceLinks(const Str& place) {
  if (place.empty()) return;
  // Each link gets a line of its own, also when the place was known already. A wrong place throws
  // before any link is opened.
  for (auto& link : existing(PlacesMgr::Instance->GetPlaceDef(place), place).Links) UnLockPlace(link);
}
void ThingLuaHelperBase::UnLockRandomChild(const Str& place, int count) {
  // Draws anew in each round, after the place before it was handed on. An empty name is passed
  // over without a line, so fewer than count places may be opened.
  for (int i = 0; i < count; ++i) UnLockPlace(PlacesMgr::Instance->GetRandomUnLockPlace(place));
}
bool ThingLuaHelperBase::UnLockPlaceFromCache(const List<Str>& cache) {
  Str place = cache.empty() ? Str() : cache[World::RandomRange(0, cache.Count())];
  // Says nothing if the place drawn is known already, whereas UnLockPlace would tell so. An empty
  // cache ends here too.
  if (place.empty() || !PlacesMgr::Instance->UnLockPlace(place)) return false;
  tell("发现新的地点：{0}", PlacesMgr::Instance->GetPlaceDef(place)->DisplayName);
  return true;
}
void ThingLuaHelperBase::UnLockPlaceFromSchool(int id) { UnLockPlace(PlacesMgr::Instance->GetSchoolPlace(id)); }

}  // namespace Tolvaran

#include "lua/thing_lua_helper_base.inc"
