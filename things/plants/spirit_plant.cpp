// Spirit plants: they bend what is around them for good or ill, cost ling, nurture what lies near, and tell stories.
#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "core/text/format.h"
#include "defs/enums/element_kind.h"
#include "defs/enums/element_relation.h"
#include "defs/enums/map_effect_kind.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "game/enums/game_mode.h"
#include "game/game_time.h"
#include "game/game_watch.h"
#include "game/kinds_of_game.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "lua/lua_mgr.h"
#include "lua/plant_lua_helper.h"
#include "map/areas/area_mgr.h"
#include "map/areas/area_plant.h"
#include "map/enums/map_property.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/weather_map_data.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "practice/npc_practice.h"
#include "story/enums/treasure_book_count_kind.h"
#include "story/events/map_story_mgr.h"
#include "story/progress/achievement_ids.h"
#include "things/item_thing.h"
#include "things/plants/plant_thing.h"
#include "things/player_news.h"
#include "things/steps/day_check.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

Str PlantYunYangTargetInfo::ToString() const {
  return formatText("Name:{0} RaceDefName:{1} Rate:{2} ElementKind:{3}", Name, DefName, Rate, ElementKind);
}

// Runs once per plant, as the flag turns later calls away. The area must exist before its ID is
// stored and before the cells within LingZhiR are added to it. The entry in the task book is left
// out in fight mode; the achievement isn't.
void PlantThing::ChangeToLingPlant() {
  if (bLingPlant) return;
  bLingPlant = true;
  PlayerNews::achieve(AchievementId::SpiritPlant);
  ClearRoomAtObstacle();
  areaLingPlant = as<AreaLingPlant>(AreaMgr::Instance->CreateArea("LingPlant", Key, get_map()));
  LingPlantAreaID = areaLingPlant->ID;
  areaLingPlant->plant = this;
  areaLingPlant->PlantID = ID;
  GridMgr::Inst->DoAroundKey(Key, plant()->LingZhiR, [this](int, int key) {
    areaLingPlant->AddGrid(key);
    return true;
  });
  DayC = new DayCheck;
  AddLing(1000);
  ThingMgr::Instance->RecordLingPlant(this);
  if (get_world()->GameMode != g_emGameMode::Fight)
    PlayerNews::note(g_emTreasureBookCountKind::Plant, 1, {"LingZhi", def->Name});
}

// --- Good and evil ---

void PlantThing::AddLingSha(float delta) {
  bool wasGood = LingShaValue >= 0;
  LingShaValue = std::clamp(LingShaValue + delta, -100.f, 100.f);
  if (wasGood != (LingShaValue >= 0)) ResetMapEffectAura_LingSha();
  if (std::abs(LingShaValue) < 100) return;
  TriggerLingStory("Story_LingZhi_LingSha", true);
  PlayerNews::achieve(AchievementId::BalefulGrowth);
}

void PlantThing::ResetMapEffectAura_LingSha() {
  ResetMapEffectAura({g_emMapEffectKind::Fertility, g_emMapEffectKind::Tempture, g_emMapEffectKind::LingAddion});
}

// Scales an effect by LingShaValue. At 50 temperature keeps its strength, ling is doubled and
// fertility is 1.5 times; at -50 temperature is doubled, ling becomes -2.5 times and fertility -2
// times, so both turn against the surroundings. Exactly 0 leaves everything as it is, though the
// formulas would give temperature 1.5.
float PlantThing::GetEffectSourceValue(g_emMapEffectKind kind, float value) {
  float s = LingShaValue;
  if (!bLingPlant || s == 0) return value;
  switch (kind) {
    case g_emMapEffectKind::Tempture: return (1.5f - 0.01f * s) * value;
    case g_emMapEffectKind::LingAddion: return (s > 0 ? 1 + 0.02f * s : 0.03f * s - 1) * value;
    case g_emMapEffectKind::Fertility: return (s > 0 ? 1 + 0.01f * s : 0.02f * s - 1) * value;
    default: return value;
  }
}

// Tells how another element acts on the plant, from 2 for Born to -2 for Contrary. Without an
// element on either side it is 0, which removes the influence altogether.
float PlantThing::GetElemCoe(g_emElementKind other) const {
  auto own = get_ElementKind();
  if (own == g_emElementKind::None || other == g_emElementKind::None) return 0;
  switch (GameDefine::CheckElementRelation(own, other)) {
    case g_emElementRelation::Same: return 1;
    case g_emElementRelation::Born: return 2;
    case g_emElementRelation::Contrary: return -2;
    default: return -1;
  }
}

// Walks five map properties and five elements in step, so both enums must list them in the same
// order without gaps.
float PlantThing::GetLingShaWeatherIncreaseSpeed() const {
  float sum = 0;
  for (int i = 0; i < 5; ++i)
    sum += get_map()->GetMapProperty(g_emMapProperty(int(g_emMapProperty::JinAddP) + i)) *
           GetElemCoe(g_emElementKind(int(g_emElementKind::Jin) + i));
  return sum;
}

// Slow-changing speeds are refreshed once per 60 seconds and reused in between; the season and the
// area's nearby people are read on every step.
void PlantThing::stepLingPlant(float dt) {
  if (!bLingPlant) return;
  PlantData& p = *plant();
  if ((update_cache_t += dt) >= 60) {
    update_cache_t = 0;
    // Tested only at a refresh, so nurturing can last up to a minute beyond its stop time.
    if (InYunYang && get_world()->get_TolSecond() > YunYangLingShaSpeedStopTime) {
      InYunYang = false;
      GrowSpeedDownByYunYang = YunYangLingShaSpeed = 0;
      TriggerLingStory("Story_LingZhi_YunYangEnd", false);
    }
    WeatherSpeed = GetLingShaWeatherIncreaseSpeed() * 0.0005f;
    AreaElemPowerAverage = areaLingPlant ? areaLingPlant->GetAreaElementPowerAverage() * 0.001f : 0;
    // Ripeness weighs twice as much as growth, and evil makes it dearer. With growth 50, no crop
    // and value 0 it is 101 * 1.75 = 176.75 times BaseLingCost; at value 100 the last factor falls
    // to 0.75, at -100 it rises to 2.75.
    LzLingCostSpeed = p.BaseLingCost * (1 + 2 * GrowProgress + 4 * HarvestProgress) * (1.75f - 0.01f * LingShaValue);
  }
  JiaoGanIncreaseSpeed = areaLingPlant ? areaLingPlant->JiaoGanNpcLingShaIncreaseSpeed : 0;
  WeatherMapData* weather = get_world()->Weather;
  float season =
      weather ? weather->GetSeasonLingShaIncreaseSpeed(int(get_ElementKind()), get_world()->YearDayCount) : 0;
  float speed =
      p.LingShaSpeed + YunYangLingShaSpeed + WeatherSpeed + season + AreaElemPowerAverage + JiaoGanIncreaseSpeed;
  LingPlantAddvSpeed = lastWither ? 0 : speed * p.LingShaSpeedCoefficient;
  AddLingSha(LingPlantAddvSpeed * dt);
  set_LingV(std::max(get_LingV() - LzLingCostSpeed * dt, 0.f));  // GetAddLingSpeed counts it by itself
}

// --- Nurturing ---

bool PlantThing::CanYunYang() const {
  return bLingPlant && !InYunYang &&
         (YunYangLingShaSpeedStopTime <= 0 ||
          get_world()->get_TolSecond() >= YunYangLingShaSpeedStopTime + plant()->YunYangInterval);
}

// People must be dead. Items need a free piece and must not lie in anyone's bag.
bool PlantThing::CanYunYang(Thing* thing) const {
  if (auto npc = as<Npc>(thing)) return npc->get_IsDeath();
  auto item = as<ItemThing>(thing);
  return item && item->get_FreeCount() > 0 && item->InWhoseBag < 1;
}

// For the player's own smart people there is grief, nine times in ten; for all others the mood is
// NiceThing2. An animal of the player's causes both NotBury and NiceThing2.
static void mourn(Npc* dead) {
  World& world = *World::Instance;
  Str name = dead->GetName();
  if (dead->get_IsPlayerThing()) world.AddMood2AllPlayerNpc("NotBury", name);
  if (!dead->get_IsPlayerThing() || !dead->get_IsSmartRace())
    world.AddMood2AllPlayerNpc("NiceThing2", name);
  else if (World::RandomRate(0.9f))
    world.AddMood2AllPlayerNpc("TerribleThing6", name);
}

// The script decides the length. If it fails or returns no number, the fallback uses whole halves
// of the rate: 4 and 5 both give 5 days, 1 gives 3.
static float nurtureSeconds(const Str& defName, int rate) {
  try {
    const Value result = LuaMgr::Instance->NpcDoLuaWithResult(nullptr, "GameUlt.GetYunYangDuration(itemName, itemRate)",
                                                              {{"itemName", defName}, {"itemRate", rate}});
    if (result.isNumber()) return float(result.toDouble());
  } catch (const std::exception& e) { KLog::Err(e.what()); }
  return (rate / 2 + 3) * DaySeconds;
}

void PlantThing::LingPlantYunYang(Thing* thing) {
  if (!thing) return;
  // Holds the thing to the end of the method, since SubCount may take its last piece.
  Ref<Thing> kept = thing;
  auto element = g_emElementKind::None;
  int rate = 0;
  if (auto npc = as<Npc>(thing)) {
    // Only a disciple brings an element and a stage; anyone else counts as rate 1 without element,
    // which gives a speed of 0.
    if (npc->get_IsDisciple()) {
      element = npc->get_Practice()->gongElement();
      rate = npc->get_LogicStage();
    }
    mourn(npc);
  } else {
    element = thing->get_ElementKind();
    rate = thing->get_Rate();
  }
  rate = std::max(rate, 1);
  InYunYang = true;
  // The bracket is integer arithmetic: rate 6 gives 36 / 5 + 5 = 12, so with a Born element the
  // speed is 2 * 12 * 0.0001 = 0.0024 per second before the def's coefficient.
  YunYangLingShaSpeed = GetElemCoe(element) * (rate * rate / 5 + 5) * 0.0001f;
  if (!YunYangTargetInfo) YunYangTargetInfo = new PlantYunYangTargetInfo;
  ElixirData* elixir = thing->def->Item ? thing->def->Item->Elixir.get() : nullptr;
  YunYangTargetInfo->Name = thing->GetName();
  YunYangTargetInfo->DefName = thing->def->Name;
  YunYangTargetInfo->Rate = rate;
  YunYangTargetInfo->ElementKind = int(element);
  // A stack of 5 holding 100 ling counts as 20.
  YunYangTargetInfo->LingV = thing->get_LingV() / thing->Count + (elixir ? elixir->Ling : 0);
  YunYangLingShaSpeedStopTime = get_world()->get_TolSecond() + nurtureSeconds(thing->def->Name, rate);
  GrowSpeedDownByYunYang = 0.05f * rate;
  const bool ofElement = element >= g_emElementKind::Jin && element <= g_emElementKind::Tu;
  Stage::Get().Fly(thing->Pos, Pos, 0.2f,
                   GameDefine::GetElementColor(ofElement ? get_ElementKind() : g_emElementKind::None));
  // Comes after the name, position and ling per piece were read, because it changes the count they
  // depend on.
  thing->SubCount(1);
  TriggerLingStory("Story_LingZhi_YunYangBegin", false, 0.05f);
}

// --- Stories ---

void PlantThing::TriggerLingStory(const Str& story, bool setFlag, float rate, bool must) {
  if (!bLingPlant || StoryFlag.Contains(story) || !World::RandomRate(rate)) return;
  if (!must && isAdventure(GameWatch::Instance()->Mode)) return;
  if (setFlag) StoryFlag.Add(story);
  MapStoryMgr::Instance->TriggerStorySelection(story, nullptr, {}, nullptr, {}, get_LuaHelper(),
                                               GetLingPlantStoryExtxt());
}

Dict<Str, Str> PlantThing::GetLingPlantStoryExtxt() {
  return {{"[NAME]", GetName()}, {"[HENAME]", YunYangTargetInfo ? YunYangTargetInfo->Name : Str()}};
}

// Can be called repeatedly: the flags let each of the two stories through once.
void PlantThing::UpdateGrowAndHarvestStory() {
  if (!bLingPlant) return;
  if (GrowProgress >= 100) TriggerLingStory("Story_LingZhi_Grow", true);
  if (HarvestProgress >= 100) TriggerLingStory("Story_LingZhi_Ripe", true);
}

// Finds the area by its saved ID, so it also works while the pointer is null. Clearing the ID
// makes a second call harmless.
void PlantThing::RemoveLingPlantArea() {
  if (!bLingPlant || LingPlantAreaID == 0) return;
  if (auto area = as<AreaLingPlant>(AreaMgr::Instance->FindAreaByID(LingPlantAreaID))) area->RemoveAllGrid();
  LingPlantAreaID = 0;
  areaLingPlant = nullptr;
}

Str PlantThing::GetNameSuffix() {
  if (!InYunYang || !areaLingPlant) return Thing::GetNameSuffix();
  // Whole days, rounded down: 1.9 days show as 1. The clamp covers the time between the stop time
  // and the refresh that ends nurturing.
  float left = YunYangLingShaSpeedStopTime - get_world()->get_TolSecond();
  return formatText(TFMgr::Get("蕴养中，剩余:{0}天"), std::max(0, int(std::floor(left / DaySeconds))));
}

}  // namespace Tolvaran
