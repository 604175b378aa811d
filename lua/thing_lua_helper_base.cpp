#include "lua/thing_lua_helper_base.h"

#include "assets/tf_mgr.h"
#include "core/log/assert.h"
#include "core/text/format.h"
#include "defs/game_define.h"
#include "defs/thing_aspects.h"
#include "fight/fabao_data.h"
#include "game/stage/stage.h"
#include "map/map.h"
#include "practice/practice_mgr.h"
#include "story/events/map_story_mgr.h"
#include "story/messages/message_mgr.h"
#include "things/item_random_machine.h"
#include "things/item_thing.h"
#include "things/thing_mgr.h"
#include "world/outer/places_mgr.h"
#include "world/schools/school_globle_mgr.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

namespace {

constexpr int FirstFlag = 100000;  // of scripts
constexpr float Day = 600;

using Tally = std::vector<std::pair<Str, int>>;

void count(Tally& tally, ItemThing* item) {
  Str name = item->GetName();
  auto known = std::ranges::find(tally, name, &Tally::value_type::first);
  if (known == tally.end())
    tally.emplace_back(name, item->Count);
  else
    known->second += item->Count;
}
void tell(const Tally& tally, const char* separator) {
  std::string line;
  for (auto& [name, sum] : tally) line += formatText("{0} X {1:N0}", name, sum) + separator;
  GameDefine::AddTempDescLine(line);
}

int strengthOfEnemies() {
  return GameDefine::GetValueByMap(GameDefine::SchoolScore2EnemeyLevel, SchoolMgr::Instance->get_Score());
}

}  // namespace

int ThingLuaHelperBase::GetFlag(int index) { return thing()->CheckSpecialFlag(index + FirstFlag); }

void ThingLuaHelperBase::SetFlag(int index, int value) {
  MapStoryMgr::TryRecordWait([thing = Ref(thing()), index, value] { thing->SetSpecialFlag(index + FirstFlag, value); });
}

void ThingLuaHelperBase::ShowMsgBox(const Str& txt, const Str& title) {
  if (!test) Stage::Get().ShowMessage(txt, title);
}

// --- Sects ---

Str ThingLuaHelperBase::GetSchoolName(int id) {
  SchoolData* school = SchoolGlobleMgr::Instance->GetSchoolData(id);
  return school ? school->Name : Str();
}

float ThingLuaHelperBase::GetSchoolScore(int kind) {
  auto& sect = *SchoolMgr::Instance;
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
  if (id == 0) return SchoolMgr::Instance->Created ? int(SchoolMgr::Instance->PrestigeRank) : 0;
  SchoolData* school = SchoolGlobleMgr::Instance->GetSchoolData(id);
  return school ? int(school->Rank) : 0;
}

float ThingLuaHelperBase::GetSchoolRelation(int id) { return SchoolMgr::Instance->GetSchoolRelation(id); }

void ThingLuaHelperBase::UnLockGong(const Str& name) {
  MapStoryMgr::TryRecordWait([name] { SchoolMgr::Instance->UnLockGong(name, true); });
}

void ThingLuaHelperBase::addSchoolScore(int type, float v) {
  if (!SchoolMgr::Instance->Created) return;
  GException::G_Assert(type != 0, "AddSchoolScore");
  auto kind = type >= 1 && type <= 3
                  ? std::array{g_emSchoolScoreType::Base, g_emSchoolScoreType::Good, g_emSchoolScoreType::Bad}[type - 1]
                  : g_emSchoolScoreType{};
  bool changed = SchoolMgr::Instance->TryDoAddScoreRandom(kind, v);
  SchoolMgr::Instance->AddScoreRaw(kind, v);
  GameDefine::AddTempDescLine(
      formatText(changed ? TFMgr::Get("{0:F0}点 {1}（受到天道异动影响）") : TFMgr::Get("{0}点 {1}"), v,
                 SchoolMgr::GetSchoolScoreTypeDesc(kind)));
}

// --- Arrivals and secrets ---

void ThingLuaHelperBase::AddJoiners(int count, int level, float delay, float fb1, float fb2, float fb3, float fb4,
                                    float fb5, Str race) {
  if (level == 0) level = strengthOfEnemies() + 2;
  if (race.empty()) race = "Human";
  List<float> gifts{fb1, fb2, fb3, fb4, fb5};
  if (delay != 0)
    thing()->get_map()->AddDelayJoiner(race, count, level, delay * Day, gifts);
  else
    thing()->get_map()->AddJoiner(race, count, level, 0, gifts);
  GameDefine::AddTempDescLine(formatText(TFMgr::Get("{0}引荐了几个弟子"), thing()->GetName()));
}

void ThingLuaHelperBase::AddEnemy(int Powerlevel, float delay, int school, float atktime, const Str& rachlable,
                                  Str race) {
  int power = Powerlevel + strengthOfEnemies();
  if (race.empty()) race = "Human";
  auto rich = g_emNpcRichLable(findEnum("g_emNpcRichLable")->find(rachlable).value_or(0));
  Map* map = thing()->get_map();
  if (delay != 0) return map->AddDelayEnemy(race, 1, power, delay * Day, rich, atktime, school);
  map->AddEnemyAtSide(race, g_emThingDir(World::RandomRange(1, 5)), power, rich, 60, atktime, 0, school);
}

bool ThingLuaHelperBase::HasSecret(int id) { return MapStoryMgr::Instance->HasSecret(id); }
void ThingLuaHelperBase::AddSecret(int id) { MapStoryMgr::Instance->AddSecret(id); }
void ThingLuaHelperBase::AddSecretFromCache(const List<int>& cache) {
  if (!cache.empty()) AddSecret(cache[World::RandomRange(0, cache.Count())]);
}

// --- Places ---

bool ThingLuaHelperBase::UnLockPlace(const Str& name) {
  if (name.empty()) return false;
  bool found = PlacesMgr::Instance->UnLockPlace(name);
  GameDefine::AddTempDescLine(
      found ? Str(formatText(TFMgr::Get("发现新的地点：{0}"), PlacesMgr::Instance->GetPlaceDef(name)->DisplayName))
            : TFMgr::Get("但是这个地点你已经知道了"));
  return found;
}
void ThingLuaHelperBase::OpenPlaceLinks(const Str& place) {
  if (place.empty()) return;
  for (auto& link : PlacesMgr::Instance->GetPlaceDef(place)->Links) UnLockPlace(link);
}
void ThingLuaHelperBase::UnLockRandomChild(const Str& place, int count) {
  for (int i = 0; i < count; ++i) UnLockPlace(PlacesMgr::Instance->GetRandomUnLockPlace(place));
}
bool ThingLuaHelperBase::UnLockPlaceFromCache(const List<Str>& cache) {
  Str place = cache.empty() ? Str() : cache[World::RandomRange(0, cache.Count())];
  return !place.empty() && PlacesMgr::Instance->IsLocked(place) && UnLockPlace(place);
}
void ThingLuaHelperBase::UnLockPlaceFromSchool(int id) { UnLockPlace(PlacesMgr::Instance->GetSchoolPlace(id)); }

// --- Gains ---

void ThingLuaHelperBase::putDown(ItemThing* item, bool needclick) {
  thing()->get_map()->DropItem(item, thing()->Key, true, true, false, needclick);
}

void ThingLuaHelperBase::gain(const char* record, const char* line, ItemThing* item, bool needclick) {
  Str name = item->GetName();  // a stack on the ground may take it in
  int count = item->Count;
  putDown(item, needclick);
  GameDefine::AddTempDescLine(formatText(TFMgr::Get(line), name, count));
  MapStoryMgr::TryRecord(record, {item});
}

List<Ref<ItemThing>> ThingLuaHelperBase::DropAwardItem(const Str& name, int count, const Str& stuff, int ArtIndex,
                                                       float q) {
  auto& things = *ThingMgr::Instance;
  Ref<Object> art;
  if (ArtIndex >= 0) art = ArtIndex == 0 ? things.RandomArtData(name) : things.GetArtData(name, ArtIndex - 1);
  auto items = thing()->get_map()->DropItems(name, stuff, count, 0, false, false);
  if (!items) return nullptr;
  Tally tally;
  List<Ref<Thing>> dropped;
  for (auto& item : items) {
    if (art) item->SetArtData(art);
    if (q > 0) item->SetQuality(q);
    Tolvaran::count(tally, item);
    putDown(item, true);
    dropped.Add(item);
  }
  tell(tally, "");
  MapStoryMgr::TryRecord("DropAwardItem", dropped);
  return items;
}

ItemThing* ThingLuaHelperBase::DropRandomItem(const Str& lable, int minr, int maxr, bool FsItem) {
  auto label = findEnum("g_emItemLable")->find(lable);
  Ref item = label ? ItemRandomMachine::RandomItem(g_emItemLable(*label), minr, maxr) : nullptr;
  if (!item) return nullptr;
  if (FsItem) {
    constexpr int Unidentified = 62;
    item->FSItemState = 1;
    MessageMgr::Instance->AddMessage(Unidentified, {item});
  }
  gain("DropRandomItem", "{0} X {1}", item, false);
  return item;
}

ItemThing* ThingLuaHelperBase::DropEsoteric(const Str& name) {
  Ref item = ThingMgr::Instance->AddSysEsotericaItem(0, name, World::Instance->map);
  if (item) gain("DropEsoteric", "获得秘籍：{0} X {1}", item);
  return item;
}

void ThingLuaHelperBase::DropFabao(int kind, const Str& oitemname, const Str& osutff, const Str& name, const Str& desc,
                                   float q, int rate, int godcount) {
  auto label = kind == 0 ? g_emItemLable::FightFabao : g_emItemLable::TreasureFabao;
  Ref item = ItemRandomMachine::RandomFabao(label, 0, 12, q, oitemname, osutff, rate, true);
  if (!item) return;
  if (!name.empty()) item->SetName(name);
  if (!desc.empty()) item->SetDesc(desc);
  item->Fabao->AddGodCount(godcount);
  gain("DropFabao", "{0} X {1}", item);
}

void ThingLuaHelperBase::DropSpell(int level, const Str& name, float p) {
  float seed = name.empty() ? float(World::RandomRange(-1000000, 1000000)) : p;
  Ref item = PracticeMgr::Instance->RandomSpellItem({}, name, seed, name.empty() ? p : -1, level);
  if (item) gain("DropSpell", "获得符咒：{0} X {1}", item);
}

void ThingLuaHelperBase::DropAwardItemFromCache(const List<Ref<DropItemData>>& cache, int mode, int count) {
  if (!cache) return;
  Tally tally;
  List<Ref<Thing>> dropped;
  for (int i = 0; i < count; ++i)
    for (auto& item : thing()->get_map()->DropItems(cache, thing(), 0, 1, false, false, 0, mode)) {
      Tolvaran::count(tally, item);
      putDown(item, false);
      dropped.Add(item);
    }
  tell(tally, " ");
  MapStoryMgr::TryRecord("DropAwardItemFromCache", dropped);
}

}  // namespace Tolvaran

#include "lua/thing_lua_helper_base.inc"
