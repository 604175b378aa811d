// Breathing in the hours of the plan: what is around condenses into materials. So does what one eats.
#include "core/random/math_util.h"
#include "defs/enums/element_kind.h"
#include "defs/enums/fengshui_rank.h"
#include "defs/enums/npc_race_type.h"
#include "defs/enums/npc_skill_type.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/thing_def.h"
#include "game/event_mgr.h"
#include "game/world.h"
#include "map/areas/area_room.h"
#include "map/enums/season.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/things_data.h"
#include "map/weather_map_data.h"
#include "npc/enums/need_type.h"
#include "npc/mind/npc_needs.h"
#include "npc/npc.h"
#include "npc/npc_skill_data.h"
#include "practice/body_practice.h"
#include "practice/npc_practice.h"
#include "story/events/event_defs.h"
#include "story/events/game_event_mgr.h"
#include "things/buildings/building_thing.h"
#include "things/has_tag.h"
#include "things/item_thing.h"
#include "things/spirits/tong_ling_mgr.h"
#include "things/tag_data.h"

namespace Tolvaran {

using Element = g_emElementKind;

static Str material(const char* name) { return Str("Item_BodyPractice_") + name; }
// The element's registered name becomes part of the item's name, so the two must match.
static Str material(Element element) { return material(std::string(enumOf<Element>()->nameOf(int(element))).c_str()); }

// --- Where and how well ---

void BodyPractice::SaveTunaGrid(int key) {
  // Staying on the same cell keeps the time gathered there; a new cell starts it from zero.
  if (float(key) == LTunaKey) return;
  LTunaKey = float(key);
  LTunaKeep = 0;
}

void BodyPractice::AddTunaKeep(float dt) {
  LTunaKeep += dt;
  TunaDt += dt;
  // Gains are settled in batches of 5 and the rest carries over: 4.5 plus a dt of 1 settles 5 and
  // leaves 0.5. One call settles one batch at most.
  if (TunaDt < 5) return;
  TunaDt -= 5;
  CheckSpecialTunaItem(5);
}

float BodyPractice::TunaLingEffect(int key) const {
  // Runs from 0.5 with no ling to 1.5 at 2000 and above; 1000 gives 1. A key below 1 means the
  // cell one stands on.
  return std::min(me->get_map()->GetLing(key < 1 ? me->Key : key) / 2000, 1.f) + 0.5f;
}
float BodyPractice::TunaMindStateEffect() const {
  // A mind state of 50 is neutral, giving 1.
  return me->Needs->GetNeedValue(g_emNeedType::MindState) / 100 + 0.5f;
}
float BodyPractice::TunaOtherEffect() const { return me->GetProperty("BodyPractice_Other_TunaAddp"); }

// --- What it brings ---

// Life and death close by.
static std::pair<int, int> around(Npc* npc) {
  int lives = 0, deaths = 0;
  auto& things = *npc->get_map()->Things;
  GridMgr::Inst->DoAroundKey(npc->Key, 5, [&](int, int key) {
    for (auto& other : things.GetNpcByKey(key)) {
      auto kind = other->get_RaceType();
      // Tested before the race, so a dead animal counts as death and not as life. Living people
      // count as neither.
      if (other->IsCorpse || other->get_IsZombie()) {
        ++deaths;
      } else if (kind == g_emNpcRaceType::Animal || kind == g_emNpcRaceType::Monster) {
        ++lives;
      }
    }
    for (auto& thing : things.GetThingsAtGrid(key)) {
      auto grave = as<BuildingThing>(thing.get());
      if (!grave || !grave->TagData || grave->TagData->GetTagLevel("Bury") <= 0) continue;
      // A grave adds 10 deaths once, however many of its spaces are taken; an empty one adds
      // nothing.
      bool isTaken = false;
      for (auto& [index, space] : grave->m_mapWorkSpace) isTaken |= space->LockID != 0;
      if (isTaken) deaths += 10;
    }
    return true;
  });
  return {lives, deaths};
}

void BodyPractice::CheckSpecialTunaItem(float dt) {
  Map* map = me->get_map();
  WeatherMapData* sky = World::Instance->Weather;
  // All gains below scale with this. With ling 1000, mind state 50, a grid effect of 1, no other
  // bonus and dt 5, e is 5.
  float e = TunaLingEffect() * TunaMindStateEffect() * TunaGridEffect() * (1 + TunaOtherEffect()) * dt;
  auto gain = [&](const char* name, float v) { AddSpecialTunaItem(material(name), e * v); };
  // Sun counts above 80 and moon below 20; between them both are zero. With e at 5, light 90 adds
  // 50 towards TaiYang.
  float light = sky->GetLight(), sun = std::max(light - 80, 0.f), moon = std::max(20 - light, 0.f);
  gain("TaiYang", sun);
  gain("TaiYin", moon);
  auto elements = map->GetElement(me->Key);
  for (Element element : {Element::Jin, Element::Mu, Element::Shui, Element::Huo, Element::Tu})
    AddSpecialTunaItem(material(element), e * elements[int(element)]);
  for (auto& weather : sky->Weathers) {
    WeatherDef* def = GameEventMgr::Instance->GeWeatherDef(weather->Name);
    if (!def || def->TunaItem.empty()) continue;
    // Weather without an element brings its fixed count; otherwise the amount follows that element
    // on this cell.
    float v = def->TunaElement == Element::None ? float(def->TunaItemCount) : elements[int(def->TunaElement)];
    AddSpecialTunaItem(def->TunaItem, e * v);
  }
  auto [lives, deaths] = around(me);
  gain("ShengMingLv2", float(lives));
  gain("SiWang", float(deaths));
  // Applies indoors only, and the ranks between the good and the bad ones bring nothing.
  if (me->AtRoom) {
    switch (me->AtRoom->get_FengShui()) {
      case g_emFengshuiRank::Best: gain("FengShuiLing", 10); break;
      case g_emFengshuiRank::VeryGood: gain("FengShuiLing", 5); break;
      case g_emFengshuiRank::VeryBad: gain("FengShuiSha", 5); break;
      case g_emFengshuiRank::Worst: gain("FengShuiSha", 10); break;
      default: break;
    }
  }
  switch (sky->GetSeason()) {
    case g_emSeason::Spring: gain("Chun", 5); break;
    case g_emSeason::Summer: gain("Xia", 5); break;
    case g_emSeason::Autumn: gain("Qiu", 5); break;
    case g_emSeason::Winter: gain("Dong", 5); break;
    default: break;
  }
  // These rare gains are rolled once per batch. The last two also depend on the light, so JiuYang
  // yields nothing unless light is above 80, nor XuanYue unless it is below 20.
  if (World::RandomRate(0.001f)) gain("TaiXu", 300);
  if (World::RandomRate(0.001f)) gain("XuanTian", 300);
  if (World::RandomRate(0.004f)) gain("JiuYang", sun * 30);
  if (World::RandomRate(0.004f)) gain("XuanYue", moon * 30);
  if (me->HasSpecialFlag(g_emNpcSpecailFlag::FLAG_THUNDERING))
    gain("JieMie", float(me->get_Practice()->GodCount + 1) * 10);
}

void BodyPractice::AddSpecialTunaItem(const Str& name, float count) {
  // Zero and negative gains stop here, which lets callers pass them in unchecked.
  if (count <= 0) return;
  float& progress = TunaItems[name];
  progress += count;
  // 1000 points make one item and the remainder is kept. A call makes one item at most: reaching
  // 2300 gives one and leaves 1300 for the next gain.
  if (progress < 1000) return;
  progress -= 1000;
  AddQuenchingItem(name, 1);
}

// --- Eating ---

bool BodyPractice::DevourItem(ItemThing* item) {
  // All that is fetched as food, or who fetches it stays hungry
  bool food = hasTag(item, "Food") || hasTag(item, "DiscipleFood") || hasTag(item, "PracticeFood");
  // The refusal comes before any experience or product is given, so a refused item has no effect.
  if (float(item->get_Rate()) > me->GetProperty("BodyPractice_EatItemMaxRate") && !food) return false;
  me->PropertyMgr->SkillData->AddSkillExp(g_emNpcSkillType::Manual, 10);
  // An item made of some stuff yields what the stuff yields, at half the amount: 10 units count as
  // 5. Others count as 1.
  ThingDef* source = item->StuffDef ? item->StuffDef.get() : item->def.get();
  float amount = item->StuffDef ? float(item->StuffCount) * 0.5f : 1;
  if (TongLingMgr::Instance && TongLingMgr::Instance->IsJingGuai(item->ID))
    AddQuenchingItem(material("ShengMingLv3"), 1);
  float scale = 1 + me->GetProperty("BodyPractice_EatItemProduceCountAddp");
  auto units = [](float v) { return std::max(int(std::floor(v)), 1); };
  if (source->Item) {
    for (auto& product : source->Item->DevourDatas) {
      float x = amount * (1 + me->GetProperty("BodyPractice_EatItemProduceRateAddp")) * product->Rate;
      // The fraction becomes a chance: x of 2.3 gives 2, and a third in 30 of 100 cases.
      int n = int(x) + World::RandomRate(x - std::floor(x));
      if (n >= 1) AddQuenchingItem(product->Name, units(scale * float(product->Count * n)));
    }
  }
  ElementData* element = item->def->Element;
  if (!element || element->Value <= 0) return true;
  // The def's element comes first; the item's own is used when the def names none.
  Element kind = element->Kind == Element::None ? item->get_ElementKind() : element->Kind;
  if (kind == Element::None || kind == Element::Chaos) return true;
  // The upper bound grows with rate above 8: a value of 4 at rate 10 draws from 1 to 6, as 4 * 3 *
  // 0.5. At rate 8 or less the factor stays 1.
  scale *= World::RandomRange(1.f, element->Value * float(std::max(item->get_Rate() - 7, 1)) * 0.5f);
  if (scale > 0) AddQuenchingItem(material(kind), units(scale));
  return true;
}

}  // namespace Tolvaran
