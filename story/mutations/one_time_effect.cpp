/*
 * Carries out effects that strike once. The method happen switches on the effect's Kind, does the
 * short cases itself and hands the others to private methods, which each read nParam and sParam in
 * their own way. Weighted id lists go through GetRandomInfos and amounts through drawAmount; both
 * use MutationStream, so a living SeededDraws with a seed fixes their results. Settings that can't
 * be used are logged or skipped. Many of the methods tell `reached` the names of what they struck.
 * The struct holds references, so card, def, effect and reached must outlive it.
 */
#include "story/mutations/one_time_effect.h"

#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "defs/enums/thing_type.h"
#include "defs/item_data.h"
#include "defs/most_made.h"
#include "defs/thing_def.h"
#include "game/runtime_var.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/map.h"
#include "map/things_data.h"
#include "map/weather_map_data.h"
#include "npc/enums/npc_sex.h"
#include "npc/evolution/animal_thoughts.h"
#include "npc/npc.h"
#include "npc/npc_body_data.h"
#include "npc/npc_property_mgr.h"
#include "npc/npc_skill_data.h"
#include "practice/formations/zhen_mgr.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"
#include "practice/practice_mgr.h"
#include "story/enums/mutation_effect_kind.h"
#include "story/events/event_defs.h"
#include "story/events/game_event_mgr.h"
#include "story/events/map_story_defs.h"
#include "story/events/map_story_mgr.h"
#include "story/mutations/card_defs.h"
#include "story/mutations/mutation_card.h"
#include "story/mutations/weight_list.h"
#include "story/mutations/weighted_draw.h"
#include "things/item_thing.h"
#include "things/plants/plant_thing.h"
#include "things/thing_mgr.h"
#include "world/enums/school_score_type.h"
#include "world/schools/school_globle_mgr.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {
namespace {

using EffectKind = g_emMutationEffectKind;

// May only be called while a world with a map exists, as neither pointer is checked.
Map& homeMap() { return *World::Instance->map; }

void reportUnreadable(const MutationEffectDef& def, const Str& text) {
  KLog::Err("{0}, {1}: {2}", def.Name, text, TFMgr::Get("数据格式有问题,解析失败，请检查配置数据!"));
}

// From a list such as "12,3; 15,1": ids with their weights.
List<int> GetRandomInfos(const MutationEffectDef& def, const Str& list, int count, bool repeatable,
                         const std::function<bool(int)>& exists) {
  // The draw runs over places in the list instead of ids, so an id that is listed twice keeps a
  // separate weight for each entry.
  List<int> ids, weights, places;
  for (auto& [name, weight] : readWeightList(list)) {
    auto id = parseNumber<int>(name);
    if (!id) reportUnreadable(def, name);
    // A missing weight counts as 1. Entries with an id below 1, a weight of 0 or less, or an id
    // that `exists` refuses drop out without a log entry.
    if (!id || *id < 1 || weight.value_or(1) <= 0 || !exists(*id)) continue;
    places.Add(ids.Count());
    ids.Add(*id);
    weights.Add(weight.value_or(1));
  }
  auto weigh = [&](int place) { return weights[place]; };
  List<int> drawn;
  // Repeatable draws are separate rounds of one item each, so an id can come again, and MostMade
  // caps their number. Otherwise a single round draws up to `count` different places. With "12,3;
  // 15,1", a repeatable draw brings 12 three times out of four on average.
  for (int round = 0; round < (repeatable ? std::min(count, MostMade) : 1); ++round)
    for (int place : WeightMultiRandom(places, repeatable ? 1 : count, weigh)) drawn.Add(ids[place]);
  return drawn;
}

// Among the living who are on their feet.
Npc* drawCreature(const std::function<bool(Npc&)>& admits) {
  std::vector<Npc*> all;
  for (auto& npc : homeMap().Things->GetActiveNpcs())
    if (npc->get_CanDoActionNoMagic() && !npc->get_IsPuppet() && !npc->get_IsZombie() && admits(*npc))
      all.push_back(npc);
  // Each candidate has the same chance. The upper bound is not drawn itself, so the index stays
  // inside the list; callers must expect null when nobody qualifies.
  return all.empty() ? nullptr : all[World::RandomRange(0, int(all.size()), MutationStream)];
}

}  // namespace

// The object stays const, but the world changes, so a second call strikes again.
void OneTimeEffect::happen() const {
  switch (effect.Kind) {
    case EffectKind::HealthRecoverAtOnce:
      if (hasPerson()) npc->Resurrection();
      return;
    case EffectKind::AllSkillsLevelUp:
      if (hasPerson()) npc->PropertyMgr->SkillData->AddAllSkillLevelAddion(effect.nParam1);
      return;
    case EffectKind::ModifierChange:
      // A modifier needs one person to carry it, so a def with OneOnly below 1 gives none here.
      if (def.OneOnly >= 1 && !effect.sParam1.empty() && hasPerson()) npc->AddModifier(effect.sParam1);
      return;
    case EffectKind::MapFogRemoval:
      if (!homeMap().NoFog) homeMap().SetNoFog();
      return;
    case EffectKind::EventTrigger:
      // With nParam2 above 0 the event is not triggered here.
      if (effect.nParam1 >= 1 && effect.nParam2 <= 0) GameEventMgr::Instance->TriggerEvent(effect.nParam1);
      return;
    case EffectKind::UnlockZhenNode: return ZhenMgr::Instance->UnlockAllZhenNode();
    case EffectKind::HealthRecoverDuration: return takeElixir();
    case EffectKind::RandomCreatureInjured: return injureSomebody();
    case EffectKind::RandomEnemyDies: return killEnemy();
    case EffectKind::SexTransformation: return changeSex();
    case EffectKind::RandomFiveElementsRootMaxed: return swaySpiritPlant();
    case EffectKind::RandomDrugToleranceCleared: return clearTolerance();
    case EffectKind::BeginWeather: return beginWeather();
    case EffectKind::TriggerMapSecretAtOnce: return revealSecrets();
    case EffectKind::GetSchoolRelation: return changeRelations();
    case EffectKind::GetSchoolScore: return addScores();
    case EffectKind::GetItemThing: return dropItems();
    case EffectKind::GetZhuJiValue:
    // Both kinds share a method, which looks at Kind again to tell them apart.
    case EffectKind::GetStageValue: return addCultivation();
    case EffectKind::UnlockGong: return unlockGongs();
    case EffectKind::DelayToHumanThunder: return delayOwnThunder();
    default: return;
  }
}

// Also serves as the null check for npc: callers may use the pointer only after it returns true. A
// missing person is passed over silently, but a spirit beast is logged as an error and then
// treated as nobody.
bool OneTimeEffect::hasPerson() const {
  if (npc && npc->get_IsLingShou()) KLog::Err("{0}: {1}", def.Name, TFMgr::Get("该效果不能对灵兽起作用!"));
  return npc && !npc->get_IsLingShou();
}

int OneTimeEffect::drawAmount() const {
  if (effect.nParam2 < effect.nParam1)
    KLog::Err("defName=>{0} effect.nParam2 must be greater than effect.nParam1! {1} ", def.Name, effect.ToString());
  // Bounds in the wrong order are reported and then swapped, so 20 and 10 still draw from 10 up
  // to, but not including, 20.
  auto [least, most] = std::minmax(effect.nParam1, effect.nParam2);
  return World::RandomRange(least, most, MutationStream);
}

// sParam1: the type of thing; sParam2: the elixir whose healing it brings.
void OneTimeEffect::takeElixir() const {
  // The checks run from the texts down to the elixir's data, and the first that fails logs its
  // reason and ends the effect. AddElixir therefore only gets a def that has a recovery label.
  if (!hasPerson()) return;
  auto report = [&](const Str& text) { KLog::Err(text, def.Name, effect.ToString()); };
  if (effect.sParam1.empty()) return report(TFMgr::Get("defName=>{0} {1}_effect.sParam1 配置为空,应该配置物品类型！"));
  auto type = parseValue<g_emThingType>(effect.sParam1);
  if (!type) return reportUnreadable(def, effect.sParam1);
  if (effect.sParam2.empty()) return report(TFMgr::Get("defName=>{0} {1}_effect.sParam2 配置为空,应该配置物品名字！"));
  ThingDef* item = ThingMgr::Instance->GetDef(*type, effect.sParam2, false);
  if (!item) return report(TFMgr::Get("defName=>{0} {1} 该物品未找到，请重新检查配置！"));
  if (!item->Item || !item->Item->Elixir || item->Item->Elixir->RecoveryLable.empty())
    return report(TFMgr::Get("defName=>{0} {1} 缺少丹药相关配置项，请重新检查配置！"));
  npc->get_BodyData()->AddElixir(item, 1);
}

// sParam1: the part of the body; sParam2: the wound.
void OneTimeEffect::injureSomebody() const {
  // Spirit beasts are spared; otherwise friend and foe alike can be hit.
  Npc* victim = drawCreature([](Npc& npc) { return !npc.get_IsLingShou(); });
  if (!victim) return;
  victim->get_BodyData()->AddDamage(effect.sParam1, effect.sParam2);
  reached.Add(victim->GetName());
}

// sParam1: the cause of death.
void OneTimeEffect::killEnemy() const {
  Npc* victim = drawCreature([](Npc& npc) { return !npc.get_IsAlly(); });
  if (!victim) return;
  // The name is taken before the kill, so it doesn't depend on what death does to the victim.
  reached.Add(victim->GetName());
  victim->get_BodyData()->Kill(TFMgr::Get(effect.sParam1));
}

void OneTimeEffect::changeSex() const {
  if (!hasPerson()) return;
  npc->PropertyMgr->SetSex(npc->get_Sex() == g_emNpcSex::Female ? g_emNpcSex::Male : g_emNpcSex::Female);
  // An npc may have no view; one that exists has to be refreshed to show the change.
  if (npc->view) npc->view->UpdateData();
}

// nParam1: 1 towards its kind nature, 2 towards its fierce one, else either.
void OneTimeEffect::swaySpiritPlant() const {
  auto plant = as<PlantThing>(ThingMgr::Instance->FindThingByID(ThingMgr::Instance->RandomLingPlantLing()));
  if (!plant) return;
  // The random choice is made only if nParam1 is neither 1 nor 2, and then both directions are
  // equally likely.
  bool kind = effect.nParam1 == 1 || (effect.nParam1 != 2 && World::RandomRange(0, 2) == 0);
  plant->AddLingSha(kind ? 200 : -200);
}

void OneTimeEffect::clearTolerance() const {
  if (!hasPerson()) return;
  List<Str> elixirs = npc->ElixirFesistance.Keys();
  if (elixirs.empty()) return KLog::Dbg(TFMgr::Get("npc无丹药耐必信息，没有条目可以删除!"));
  // One entry is picked with equal chances and removed whole, however high the tolerance was.
  Str name = elixirs[World::RandomRange(0, elixirs.Count())];
  npc->ElixirFesistance.Remove(name);
  reached.Add(ThingMgr::Instance->GetDef(g_emThingType::Item, name)->get_ThingName());
}

void OneTimeEffect::beginWeather() const {
  if (effect.sParam1.empty()) return;
  // The name is passed on only if the weather did begin.
  if (World::Instance->Weather->BeginWeather(effect.sParam1, true))
    reached.Add(GameEventMgr::Instance->GeWeatherDef(effect.sParam1)->DisplayName);
}

// sParam1: secrets with weights; nParam2: how many.
void OneTimeEffect::revealSecrets() const {
  MapStoryMgr& stories = *MapStoryMgr::Instance;
  auto exists = [&](int id) { return stories.GetSecretDef(id) && stories.GetSecretDef(id)->IsInstalled(); };
  // The same secret may be drawn more than once, but its name is noted only when AddSecret
  // succeeds. An nParam2 below 1 counts as 1.
  for (int id : GetRandomInfos(def, effect.sParam1, std::max(effect.nParam2, 1), true, exists))
    if (stories.AddSecret(id, true)) reached.Add(stories.GetSecretDef(id)->Name);
}

// sParam1: sects with weights; nParam3: how many.
void OneTimeEffect::changeRelations() const {
  // The number of sects comes from nParam3 because nParam1 and nParam2 hold the range of the
  // amount. Each sect gets an amount of its own.
  for (int id : GetRandomInfos(def, effect.sParam1, std::max(effect.nParam3, 1), false, WeightRander::all)) {
    SchoolMgr::Instance->AddSchoolRelation(id, float(drawAmount()));
    reached.Add(SchoolGlobleMgr::Instance->GetSchoolName(id));
  }
}

// sParam1: the kinds of score.
void OneTimeEffect::addScores() const {
  Str names = effect.sParam1.empty() ? Str("Base") : effect.sParam1;
  for (std::string_view name : splitText(names, ",")) {
    auto type = parseValue<g_emSchoolScoreType>(name);
    if (!type) reportUnreadable(def, name);
    // An unreadable kind gets 0 and is skipped below, while the remaining kinds still receive
    // their scores. Amounts of 0 or less add nothing.
    int amount = type ? drawAmount() : 0;
    if (amount > 0) SchoolMgr::Instance->AddScore(*type, float(amount));
  }
}

// nParam1: the mode of dropping.
void OneTimeEffect::dropItems() const {
  if (effect.Drops.empty()) return;
  int key = npc ? npc->Key : homeMap().RandomBronGrid();
  // Other modes are pulled into the range, so 5 acts as 1 and -3 as 0.
  for (auto& item : homeMap().DropItems(effect.Drops, npc, key, {.mode = std::clamp(effect.nParam1, 0, 1)}))
    reached.Add(item->GetName());
}

void OneTimeEffect::addCultivation() const {
  // With OneOnly below 1 all active npcs of the player gain, from a copy, so that the loop doesn't
  // run over the map's own list. Otherwise only npc gains, and without one nobody does.
  List<Ref<Npc>> gainers = def.OneOnly < 1 ? homeMap().Things->GetPlayerActiveNpcs().copy() : nullptr;
  if (def.OneOnly >= 1 && npc) gainers.Add(npc);
  for (auto& gainer : gainers) {
    // GetZhuJiValue goes to every gainer, the other kind only to disciples. The amount is drawn
    // anew for each.
    if (effect.Kind == EffectKind::GetZhuJiValue)
      gainer->get_Practice()->AddZhuJi(float(drawAmount()));
    else if (gainer->get_IsDisciple())
      gainer->get_Practice()->AddPractice(float(drawAmount()));
  }
}

// nParam1: whether the player is told in a window of its own.
void OneTimeEffect::unlockGongs() const {
  List<Str> titles;
  Str last;
  for (Str name : splitText(effect.sParam1, ",")) {
    // Names that UnLockGong turns down are neither noted nor announced.
    if (!SchoolMgr::Instance->UnLockGong(name)) continue;
    titles.Add(PracticeMgr::Instance->GetGongDef(name)->DisplayName);
    reached.Add(titles.last());
    last = name;
  }
  // Sent once after the loop, with all titles on separate lines and the name of the last one
  // unlocked.
  if (!titles.empty() && effect.nParam1 >= 1)
    Stage::Get().Changed("new gongs", List<Str>{joinText("\n", titles), last});
}

// nParam1: days.
void OneTimeEffect::delayOwnThunder() const {
  if (def.OneOnly < 1) return;
  if (!npc)
    return KLog::Err("No Npc But Has DelayToHumanThunder. Condition:[{0}]. Effect:[{1}]", card.ConditionName, def.Name);
  // Only a beast whose state is still 0 is delayed. With nParam1 at 3 and a scale of 1,
  // ThunderComing grows by 3 * DaySeconds.
  if (AToHFrom* beast = npc->AnimalHumanFrom; beast && beast->state == 0)
    beast->ThunderComing += float(effect.nParam1) * DaySeconds * RuntimeVar::get_Var()->get_ThunderComingScale();
}

}  // namespace Tolvaran
