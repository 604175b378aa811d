/*
 * Runs the herd of tame animals: what they yield, how long they carry, and how their young come,
 * alive or as eggs. OnStep goes round the animals a batch at a time, lets TryProduct drop what is
 * due, and begins a birth job for those that CheckBirth finds ready. GiveBirth then ends the
 * pregnancy and either lays an egg or has bearLitter add young. Waits are kept on each animal as a
 * start and a drawn length, and measured against the world's total seconds.
 */
#include "npc/breeding_mgr.h"

#include <cmath>

#include "assets/tf_mgr.h"
#include "core/log/assert.h"
#include "defs/enums/fight_camp.h"
#include "defs/enums/npc_race_type.h"
#include "game/enums/event.h"
#include "game/enums/game_mode.h"
#include "game/world.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/npc_mgr.h"
#include "things/item_thing.h"
#include "things/steps/item_steps.h"
#include "things/thing_mgr.h"
#include "work/job_npc_engine.h"
#include "work/jobs/animal_jobs.h"
#include "work/jobs/new_job.h"
#include "work/orders/animal_commands.h"
#include "work/orders/command.h"
#include "work/orders/give.h"
#include "world/rpg/rpg_map_mgr.h"

namespace Tolvaran {

namespace {

double now() { return World::Instance->TolSecondD; }
// Null both for an unknown race and for one that bears no young, so callers need only one check.
RacePregnant* pregnancyOf(const Str& race) {
  RaceDef* def = NpcMgr::Instance->GetRaceDef(race);
  return def ? def->racePregnant.get() : nullptr;
}
// Both bounds count, but v isn't rounded: with a range of 10 to 25, 25 passes and 25.5 doesn't.
bool within(float v, int min, int max) { return v >= min && v <= max; }

// Both ways of laying an egg end here. The step carries the race and the time, so the egg doesn't
// need its mother for them; mother is her ID, or 0 if there is none.
void layEgg(ItemThing* egg, int key, Map* map, const Str& race, float time, int mother) {
  egg->setNamePrefix("一窝孕育中的");
  map->DropItem(egg, key, {.found = false, .click = true, .apart = true});
  auto step = make<ThingStep::EggBirthStep>();
  step->RaceDefName = race;
  step->PregnentTime = time;
  egg->AddStep(step);
  egg->SetNoStackFlag(0);
  if (Command* order = give<CommandBirthMe>(egg, mother, race)) order->DisCheckAct = true;
}

}  // namespace

constexpr float Spread = 0.6f;  // between the shortest time and the longest

// Half a sine wave spends more of its length near 1 than near 0, so long times come up more often
// than short ones. For a dur of 100 the result runs from 70 to 130, but averages about 108.
float BreedingMgr::RandScaleTime(float dur) {
  constexpr int Entries = 100;
  float r = std::sin(3.1415927f * World::RandomRange(0, Entries) / (Entries - 1));
  return dur * (1 + Spread * (r - 0.5f));
}

// Caps each stored wait at the longest that RandScaleTime could draw today. With a ProductTime of
// 100, a stored 5000 becomes 130, while 90 stays as it is.
void BreedingMgr::shortenWaits(Npc* npc) {
  constexpr float MostScale = 1 + Spread * 0.5f;
  auto& products = npc->get_Race()->raceProducts;
  // Waits and products belong together by index. The race may have gained or lost products since,
  // so only the pairs that both lists have are looked at.
  for (int i = 0; i < std::min(npc->npcProducts.Count(), products.Count()); ++i) {
    float& wait = npc->npcProducts[i]->durProduct;
    wait = std::min(wait, products[i]->ProductTime * MostScale);
  }
  if (RacePregnant* race = npc->npcPregnant ? pregnancyOf(npc->RaceDefName) : nullptr) {
    auto& waits = *npc->npcPregnant;
    waits.durPregnant = std::min(waits.durPregnant, race->PregnantTime * MostScale);
    // This is a point in time and not a length, so its cap counts from now.
    waits.NextCanPregnantTime = std::min(waits.NextCanPregnantTime, now() + race->PregnantInterval);
  }
}

// Serves at most 50 animals a round; those passed over don't count. With 120 animals that all
// qualify, the first round serves 0 to 49, the second 50 to 99, and the third 100 to 119 and then
// 0 to 29.
void BreedingMgr::OnStep(float) {
  auto npcs = ThingMgr::Instance->NpcList.copy();
  int count = npcs.Count(), served = 0;
  // The list may have become shorter since the last round.
  if (lastindex >= count) lastindex = 0;
  List<Ref<Npc>> births = List<Ref<Npc>>::make();
  for (int i = 0, begin = lastindex; i < count && served < max_runnpc_in_step; ++i) {
    int at = (begin + i) % count;
    Npc* npc = npcs[at];
    if (!npc || !npc->IsValid || !npc->AtG || npc->Camp != g_emFightCamp::Player || !npc->BrAnimalData ||
        npc->get_RaceType() != g_emNpcRaceType::Animal)
      continue;
    TryProduct(npc);
    if (CheckBirth(npc)) births.Add(npc);
    // Only a full batch moves the start. With fewer animals the loop has gone round all of them,
    // and it doesn't matter where the next one begins.
    if (++served == max_runnpc_in_step) lastindex = (at + 1) % count;
  }
  for (auto& npc : births) StartGiveBirthJob(npc);
}

// Yields at most once a call, however late it is: with a last time of 1000, a wait of 100 and the
// clock at 1350, one yield falls and the next wait starts at 1350.
void BreedingMgr::TryProduct(Npc* npc) {
  auto& products = npc->get_Race()->raceProducts;
  if (products.empty() || !npc->get_CanDoAction()) return;
  if (!npc->npcProducts) npc->npcProducts = List<Ref<AnimalProduct>>::make();
  for (int i = 0; i < products.Count(); ++i) {
    RaceProduct* product = products[i];
    if (npc->npcProducts.Count() <= i) {
      auto fresh = make<AnimalProduct>();
      // A new entry starts its wait now, so an animal doesn't yield as soon as it joins the herd.
      fresh->LastProductTime = now();
      fresh->durProduct = RandScaleTime(product->ProductTime);
      npc->npcProducts.Add(fresh);
    }
    AnimalProduct* mine = npc->npcProducts[i];
    if (now() - mine->LastProductTime <= mine->durProduct) continue;
    // The zero value, None, means that either sex yields it.
    if (product->Sex != g_emNpcSex{} && product->Sex != npc->get_Sex()) continue;
    mine->LastProductTime = now();
    mine->durProduct = RandScaleTime(product->ProductTime);
    if (!product->ProductItems.empty()) npc->get_map()->DropItems(product->ProductItems, npc, npc->Key);
  }
}

bool BreedingMgr::CheckBirth(Npc* npc) {
  if (!npc->get_CanDoAction() || !npc->get_IsBrPregnant()) return false;
  RacePregnant* race = pregnancyOf(npc->RaceDefName);
  if (!race) return false;
  auto& pregnancy = npc->npcPregnant;
  // Zero means that no length has been drawn yet. It is drawn for egg layers too, though they
  // needn't wait, because the egg takes it over as its own time.
  if (pregnancy->durPregnant <= 0) pregnancy->durPregnant = RandScaleTime(race->PregnantTime);
  return now() - pregnancy->PregnantTime >= pregnancy->durPregnant || !race->PregnantItem.empty();
}

void BreedingMgr::StartGiveBirthJob(Npc* npc) {
  if (!pregnancyOf(npc->RaceDefName)) return;
  if (Ref<JobBase> job = newJob<JobBAnimalGiveBirth>(pregnancyOf(npc->RaceDefName)->PregnantItem))
    npc->JobEngine->BeginJob(job);
}

// Needs a pregnancy record and a race that bears young, and asserts both. Whether an egg or a
// litter comes depends only on whether the race names a PregnantItem.
void BreedingMgr::GiveBirth(Npc* npc) {
  RacePregnant* race = pregnancyOf(npc->RaceDefName);
  GException::G_Assert(bool(npc->npcPregnant) && race, "gives birth without being pregnant");
  npc->npcPregnant->IsPregnant = false;
  npc->npcPregnant->NextCanPregnantTime = now() + race->PregnantInterval;
  if (!race->PregnantItem.empty())
    DoBirthNewAnimalEgg(npc, race->PregnantItem);
  else
    bearLitter(npc->RaceDefName, npc->Key, npc->get_map());
  // Must come after the egg is laid, since DoBirthNewAnimalEgg still reads the old length. This
  // one is for the next pregnancy.
  npc->npcPregnant->durPregnant = RandScaleTime(race->PregnantTime);
  npc->raise(g_emEvent::ThingUpdate);
}

void BreedingMgr::bearLitter(const Str& race, int key, Map* map) {
  RacePregnant* litter = pregnancyOf(race);
  if (!litter) return;
  // The cap comes before the + 1, which lets the greatest count itself be drawn; a huge
  // MaxBirthCount would overflow otherwise.
  const int drawn = World::RandomRange(litter->MinBirthCount, std::min(litter->MaxBirthCount, MostInLitter) + 1);
  const int room = MostAnimals - map->Things->GetPlayerActiveNpcs(g_emNpcRaceType::Animal).Count();
  // MinBirthCount has no cap of its own, hence MostInLitter again. With 8 drawn and room for 3, 3
  // are born; if the herd is already over its limit, room is negative and none are.
  for (int left = std::min({drawn, MostInLitter, room}); left > 0; --left) DoBirthNewAnimal(race, key, map);
}

Npc* BreedingMgr::DoBirthNewAnimal(const Str& raceDefName, int key, Map* map) {
  Npc* young = ThingMgr::Instance->AddNpc(raceDefName, key, map, g_emFightCamp::Player);
  if (!young) return nullptr;
  // The lowest draw, -1/366, plus 1/365 is just above 0, so no young starts with an age of 0 or
  // less. The highest is about 0.503.
  young->PropertyMgr->Age = World::RandomRange(-1 / 366.f, 0.5f) + 1 / 365.f;
  young->ChangeToBreedingAnimal(g_emFightCamp::Player);
  return young;
}

void BreedingMgr::DoBirthNewAnimalEgg(Npc* npc, const Str& birthItem) {
  if (Ref<ItemThing> egg = ThingMgr::Instance->AddItemThing(0, birthItem, npc->get_map()))
    layEgg(egg, npc->Key, npc->get_map(), npc->RaceDefName, npc->npcPregnant ? npc->npcPregnant->durPregnant : 0,
           npc->ID);
}

// For eggs without a mother: the time is the race's plain PregnantTime, not a drawn one, and the
// map is the world's current one.
void BreedingMgr::DoBirthNewAnimalEgg(const Str& race, int key, const Str& birthItem) {
  RacePregnant* pregnancy = pregnancyOf(race);
  if (!pregnancy) return;
  Map* map = World::Instance->map;
  Ref<ItemThing> egg = ThingMgr::Instance->AddItemThing(0, birthItem, map);
  if (!egg) return;
  layEgg(egg, key, map, race, pregnancy->PregnantTime, 0);
  if (World::Instance->GameMode == g_emGameMode::RPG && RPGMapMgr::Instance)
    RPGMapMgr::Instance->SetMapThingPickAndEQUIP(egg);
}

// All demands must hold at once. Without a condition the answer is no, and an ElementKind of zero
// asks for no element.
bool BreedingMgr::CheckEggBirthCondition(EggBirthCondition* c, int key, Map* map) {
  return c && within(map->GetTemperature(key), c->TempMin, c->TempMax) &&
         within(map->GetLight(key), c->LightMin, c->LightMax) && within(map->GetLing(key), c->LingMin, c->LingMax) &&
         (c->ElementKind == g_emElementKind{} || map->GetElementPower(key, c->ElementKind) >= c->ElementPower);
}

}  // namespace Tolvaran

#include "npc/breeding_mgr.inc"
