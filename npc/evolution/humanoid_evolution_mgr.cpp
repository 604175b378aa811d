/*
 * Lets animals that can reason gather thoughts over time. Each step advances the timers of the
 * listed animals; when one is due, a way is drawn from the rule of its race, a fragment is drawn
 * for each kind in it, and the thought is stored if nothing speaks against it, until a full head
 * moves the animal on to waiting. How well its pen suits it sets the pace. The definitions and
 * tables are static and must be loaded and checked before the first draw, and the list of animals
 * is rebuilt after a load. Animals caught elsewhere are created here as well.
 */
#include "npc/evolution/humanoid_evolution_mgr.h"

#include "core/random/weight_random.h"
#include "defs/enums/fight_camp.h"
#include "defs/item_data.h"
#include "game/enums/event.h"
#include "game/enums/game_mode.h"
#include "game/event_mgr.h"
#include "game/game_watch.h"
#include "game/stage/npc_picture.h"
#include "game/world.h"
#include "map/areas/area_breeding.h"
#include "map/areas/area_mgr.h"
#include "map/map.h"
#include "npc/enums/he_envir_light.h"
#include "npc/enums/npc_health_state.h"
#include "npc/npc.h"
#include "npc/population/noted_lists.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/npc_random_mechine.h"
#include "npc/population/race_def.h"
#include "story/events/map_story_mgr.h"
#include "things/thing_mgr.h"
#include "work/jobs/evolution_jobs.h"
#include "work/orders/ritual_commands.h"

namespace Tolvaran {

namespace {

constexpr float DarkBelow = 50;

Str anyOf(const List<Str>& texts) { return texts[World::RandomRange(0, texts.Count())]; }

Ref<ThinkFrag> thoughtOf(const Str& format, const List<Str>& frags) {
  auto thought = make<ThinkFrag>();
  thought->DescFormat = format;
  thought->frags = frags;
  return thought;
}

// A named fragment overrides the level. With Level 3, Levelp 1 takes 3 and above, 2 takes 3 and
// below, and any other value takes 3 alone.
bool passes(const FragWeight& candidate, ThinkFragInfo* wish) {
  enum { AtLeast = 1, AtMost };
  if (!wish) return true;
  if (!wish->Frag.empty()) return candidate.frag == wish->Frag;
  return wish->Levelp == AtLeast  ? candidate.level >= wish->Level
         : wish->Levelp == AtMost ? candidate.level <= wish->Level
                                  : candidate.level == wish->Level;
}

// LiveRace, if it has entries, decides alone; otherwise type and size must both fit. An empty list
// of types or sizes allows everything, but a race without a definition is refused.
bool likesCompany(Npc& animal, HERacePerferEnviroment& wishes, AreaBreeding& pen) {
  if (pen.GetNpcCount() < wishes.MinLiveCount || pen.GetNpcCount() > wishes.MaxLiveCount) return false;
  auto allows = [](const List<Str>& allowed, const Str& what) { return allowed.empty() || allowed.Contains(what); };
  for (auto& [race, count] : pen.raceCount) {
    // The animal itself doesn't count as company: one of its own race is passed over, but with two
    // its own race has to be welcome too.
    if (count <= (race == animal.RaceDefName ? 1 : 0)) continue;
    HERaceInfoDef* other = HumanoidEvolutionMgr::RaceInfos.GetDef(race);
    bool welcome = !wishes.LiveRace.empty()
                       ? wishes.LiveRace.Contains(race)
                       : other && allows(wishes.LiveType, other->Type) && allows(wishes.LiveSize, other->Size);
    if (!welcome) return false;
  }
  return true;
}

}  // namespace

void HumanoidEvolutionMgr::Init() {
  LoopManager::Init();
  EventMgr::Instance->RegisterEvent(g_emEvent::SecretAnimalBeenRemove,
                                    method(this, &HumanoidEvolutionMgr::SecretAnimalBeenCatch));
}

void HumanoidEvolutionMgr::Destroy() {
  if (EventMgr::Instance)
    EventMgr::Instance->RemoveEvent(g_emEvent::SecretAnimalBeenRemove,
                                    method(this, &HumanoidEvolutionMgr::SecretAnimalBeenCatch));
  LoopManager::Destroy();
}

void HumanoidEvolutionMgr::AfterLoad(SL_GAME* data) {
  LoopManager::AfterLoad(data);
  thinkableAnimals.Clear();
  for (auto& npc : ThingMgr::Instance->NpcList)
    if (npc->get_ThinkableAnimal() && !npc->get_IsDeath()) {
      enlist(npc);
      npc->RefreshPerferLevel();
      if (npc->A2H->AwaitsName) JobYsToHuman::askForName(npc);
    }
}

// By their ids, so that they think in the same order after a load.
void HumanoidEvolutionMgr::enlist(Npc* npc) {
  thinkableAnimals.Add(npc);
  thinkableAnimals.Sort([](auto& a, auto& b) { return a->ID < b->ID; });
}

void HumanoidEvolutionMgr::AddThinkableAnimal(Npc* npc) {
  // The test for duplicates also keeps the modifier from being added twice; AfterLoad calls enlist
  // directly and adds none.
  if (!npc || !npc->A2H || thinkableAnimals.Contains(npc)) return;
  enlist(npc);
  npc->AddModifier("Animal2HumanFeelLing");
}

// --- Thinking ---

void HumanoidEvolutionMgr::OnStep(float dt) {
  for (auto& npc : thinkableAnimals) {
    _NpcMayThink(npc, dt);
    // _NpcMayThink has just refreshed PerferLevel through GetThinkInterval, so it has to come
    // first. The time runs at 0.4 of dt at level 0 and at 1.6 of dt at level 3.
    npc->A2H->QiZhiPassTime += (float(npc->PerferLevel) * 0.4f + 0.4f) * dt;
  }
}

void HumanoidEvolutionMgr::_NpcMayThink(Npc* npc, float dt) {
  auto& mind = *npc->A2H;
  mind.thinkInterval += dt;
  // The timer isn't reset on this return, so time keeps adding up during a coma, and a thought
  // that is overdue comes in the first step after it.
  if (mind.thinkInterval < GetThinkInterval(npc) || !npc->IsValid || !npc->AtG || npc->get_IsDeath() || npc->IsCorpse ||
      npc->CheckHealthState(g_emNpcHealthState::Coma))
    return;
  // From here on the turn is used up, even if the animal isn't gathering and gets no thought.
  mind.thinkInterval = 0;
  HERaceInfoDef* race = RaceInfos.GetDef(npc->RaceDefName);
  if (!race || mind.ConsiderS != AnimalToHuman::Gathering || mind.get_BeRob()) return;
  // Attempts are counted, not thoughts kept: with MaxThink 3 the count goes 3, 2, 1, 0, and the
  // third attempt sets Waiting and still draws its thought. A thought that is refused has used its
  // attempt as well.
  if (mind.CanThinkCount == 0) mind.CanThinkCount = race->MaxThink;
  if (--mind.CanThinkCount <= 0) mind.SetConsiderS(AnimalToHuman::Waiting, npc);
  _NpcAddThink(npc);
}

void HumanoidEvolutionMgr::_NpcAddThink(Npc* npc) { _NpcAddThink(npc, CreateThink(npc->RaceDefName), true); }

float HumanoidEvolutionMgr::GetThinkInterval(Npc* npc) const {
  // Each liking that is met saves 48 seconds. The index relies on a level from 0 to 3, which is
  // the range of GetPerferLevel with its three bits.
  static constexpr float secondsByLevel[] = {192, 144, 96, 48};
  npc->RefreshPerferLevel();
  return secondsByLevel[npc->PerferLevel];
}

ThinkFrag* HumanoidEvolutionMgr::_NpcAddThink(Npc* npc, OrNull<ThinkFrag> newThink, bool needCheck) {
  HERaceInfoDef* race = RaceInfos.GetDef(npc->RaceDefName);
  if (!newThink || !race || !npc->A2H || (needCheck && _CheckThinkConflict(npc, newThink))) return nullptr;
  auto& mind = *npc->A2H;
  if (mind.thinkFrags.Count() >= race->MaxThink) return nullptr;
  mind.thinkFrags.Add(newThink);
  // With BeRob set the thought is stored, but nothing is said and the state stays as it is.
  if (mind.get_BeRob()) return newThink;
  if (GameWatch::Instance()->Mode != g_emGameMode::Fight && newThink->Conflict == 0)
    say(npc, GetThinkTalk(npc, newThink));
  // A new thought doesn't interrupt an animal that is thinking the others over.
  if (mind.thinkFrags.Count() >= race->MaxThink && mind.ConsiderS != AnimalToHuman::Considering)
    mind.SetConsiderS(AnimalToHuman::Waiting, npc);
  return newThink;
}

// Both thoughts must be marked: an unmarked one may repeat a fragment that is already held. Only
// the main fragments are compared.
bool HumanoidEvolutionMgr::_CheckThinkConflict(Npc* npc, ThinkFrag* newThink) const {
  auto same = [&](auto& held) { return held->Conflict > 0 && held->mainFragment() == newThink->mainFragment(); };
  return newThink->Conflict > 0 && npc->A2H->allThoughts().Find(same);
}

Str HumanoidEvolutionMgr::GetThinkTalk(Npc* npc, ThinkFrag* newThink) const {
  return npc->get_Race()->GetSpecTalk(newThink->GetNormalDesc(nullptr, true));
}

void HumanoidEvolutionMgr::say(Npc* npc, const Str& text) {
  if (npc->view && !text.empty()) npc->view->Say(text, 10);
}

void HumanoidEvolutionMgr::AddThink(Npc* npc, ThinkData* thinkData, bool conflict) {
  for (auto& wish : thinkData->Frags) {
    auto thought = CreateSingleFragThink(npc->RaceDefName, wish);
    if (thought) thought->Conflict = conflict;
    _NpcAddThink(npc, thought, true);
  }
}

ThinkFrag* HumanoidEvolutionMgr::AddThink(Npc* npc, const Str& frag, int conflict, bool needCheck) {
  auto thought = CreateSingleFragThink(frag);
  if (thought) thought->Conflict = conflict;
  return _NpcAddThink(npc, thought, needCheck);
}

void HumanoidEvolutionMgr::ClearAllThink(Npc* npc) const {
  if (npc->A2H) npc->A2H->ClearThink();
}

bool HumanoidEvolutionMgr::CanStudy(Npc* from, Thing* toStudy) const {
  if (!toStudy) return false;
  for (auto& command : from->CheckCommand("StudyThing"))
    if (auto study = as<CommandStudyThing>(command); study && study->thingId == toStudy->ID) return false;
  return true;
}

// --- Drawing thoughts ---

Ref<ThinkFrag> HumanoidEvolutionMgr::CreateThink(const Str& race, const Dict<Str, Ref<ThinkFragInfo>>& fragRs) {
  HumanoidEvoRuleDef* rule = ruleOf(race);
  if (!rule || !rule->Fragment) return nullptr;
  auto& ways = rule->Fragment->Random;
  auto way = ways.Count() == 1 ? ways[0] : WeightRander::Random(ways);
  if (!way || way->R.empty() || way->Format.empty()) return nullptr;
  auto frags = List<Str>::make();
  for (auto& kind : way->R) {
    Str frag = RandomRaceFrag(kind, RaceInfos.GetDef(race), fragRs.get(kind));
    // One kind without a fragment spoils the whole thought, since the fragments after it would
    // move into the wrong places of the sentence.
    if (frag.empty()) return nullptr;
    frags.Add(frag);
  }
  // The definition is certain to exist, as RandomRaceFrag returns just names that Fragments
  // contains. Its own sentences replace those of the way, but only if the thought has no other
  // fragment.
  auto ownFormats = frags.Count() == 1 ? Fragments.GetDef(frags[0])->SingleFormat : nullptr;
  return thoughtOf(anyOf(ownFormats.empty() ? way->Format : ownFormats), frags);
}

// All of a kind, each as "tag|name"
static List<Str> taggedFragments(const Str& kind, bool withoutMods = false) {
  auto tagged = List<Str>::make();
  for (auto& [tag, names] : HumanoidEvolutionMgr::TypeRandomTagFrag.get(kind))
    for (auto& name : names)
      if (!withoutMods || HumanoidEvolutionMgr::fragmentsOfGame.Contains(name)) tagged.Add(tag + "|" + name);
  return tagged;
}

static Str listOfThoughts(const Str& kind) { return "Thoughts/" + kind; }

void NotedLists::addThoughts(bool withoutMods) {
  for (auto& kind : HumanoidEvolutionMgr::TypeRandomTagFrag.Keys())
    add(listOfThoughts(kind), [&] { return taggedFragments(kind, withoutMods); });
}

static List<Ref<FragWeight>> thoughtsOpenTo(HERaceInfoDef* race, const Str& kind, const List<Str>& tagged) {
  auto candidates = List<Ref<FragWeight>>::make();
  for (auto& entry : tagged) {
    // The last bar separates, so "a|b|c" is the name c with the tag "a|b". Without a bar, end + 1
    // wraps to 0 and the whole entry serves as both name and tag.
    const size_t end = entry.sv().rfind('|');
    auto candidate = make<FragWeight>();
    candidate->frag = entry.sv().substr(end + 1);
    // If a race has no table of weights, each fragment gets weight 1; a weight below 1 shuts a
    // fragment out.
    candidate->Weight = race->Frag ? race->Frag->GetWeight(kind, entry.sv().substr(0, end)) : 1;
    candidate->Type = kind;
    if (auto def = HumanoidEvolutionMgr::Fragments.GetDef(candidate->frag)) candidate->level = def->Level;
    if (candidate->Weight >= 1) candidates.Add(candidate);
  }
  return candidates;
}

Str HumanoidEvolutionMgr::RandomRaceFrag(const Str& fragtype, HERaceInfoDef* raceinfo, ThinkFragInfo* fragR,
                                         RandomType rtype) {
  if (!raceinfo) return {};
  List<Ref<FragWeight>> candidates;
  // A noted list goes first and is worked out anew on each call; the candidates from the current
  // definitions are kept in RaceTypeFrag for the next one.
  if (const List<Str> noted = NotedLists::of(listOfThoughts(fragtype), nullptr); !noted.empty()) {
    candidates = thoughtsOpenTo(raceinfo, fragtype, noted);
  } else {
    auto& present = RaceTypeFrag[raceinfo->Name][fragtype];
    if (!present) present = thoughtsOpenTo(raceinfo, fragtype, taggedFragments(fragtype));
    candidates = present;
  }
  auto drawn = WeightRander::Random(
      candidates, [&](auto& one) { return passes(*one, fragR); }, 0, WeightRander::ownWeight, rtype);
  // If the drawn name has no definition any more, the search goes on from its place and round the
  // end: of three candidates with the last drawn, the order is 2, 0, 1. An empty list never
  // reaches the division.
  const int place = candidates.IndexOf(drawn), count = candidates.Count();
  for (int i = 0; drawn && i < count; ++i)  // it may be gone
    if (const Str& frag = candidates[(place + i) % count]->frag; Fragments.ForEachKey().ContainsKey(frag)) return frag;
  return {};
}

Ref<ThinkFrag> HumanoidEvolutionMgr::CreateSingleFragThink(const Str& race, ThinkFragInfo* frag) {
  Str name = frag->Frag.empty() ? RandomRaceFrag(frag->Type, RaceInfos.GetDef(race), frag) : frag->Frag;
  return name.empty() ? nullptr : CreateSingleFragThink(name);
}

Ref<ThinkFrag> HumanoidEvolutionMgr::CreateSingleFragThink(const Str& frag) {
  HEFragmentDef* def = Fragments.GetDef(frag);
  if (!def) return nullptr;
  return thoughtOf(def->SingleFormat.empty() ? Str("{0}") : anyOf(def->SingleFormat), {frag});
}

// --- Where it likes to live ---

g_emHEEnvirLight HumanoidEvolutionMgr::GetThingEnvirLight(Npc* npc) const {
  using Light = g_emHEEnvirLight;
  Light place = npc->AtRoom ? Light::InRoom : Light::OutRoom;
  Light brightness = npc->get_map()->GetLight(npc->Key) < DarkBelow ? Light::Dark : Light::Light;
  return Light(int(place) | int(brightness));
}

int HumanoidEvolutionMgr::GetPerferEnviroment(Npc* npc) const {
  HERaceInfoDef* race = npc->get_ThinkableAnimal() ? RaceInfos.GetDef(npc->RaceDefName) : nullptr;
  if (!race || !race->PeferEnvironment || !npc->BrAnimalData) return 0;
  auto pen = as<AreaBreeding>(AreaMgr::Instance->FindAreaByID(npc->BrAnimalData->BAreaID));
  if (!pen) return 0;
  auto& wishes = *race->PeferEnvironment;
  int light = int(GetThingEnvirLight(npc)), met = 0;
  if (likesCompany(*npc, wishes, *pen)) met |= LikesCompany;
  // all_of holds for an empty list, so a race without wishes for plants is content.
  if (std::ranges::all_of(wishes.Plant, [&](auto& plant) { return pen->HasPlant(plant); })) met |= LikesPlants;
  // Every entry is a set of bits that must be met in full, and one such entry is enough. Company
  // and light without plants give 1 + 4 = 5, which GetPerferLevel counts as 2.
  if (wishes.lightOrC.empty() || std::ranges::any_of(wishes.lightOrC, [&](int all) { return (light & all) == all; }))
    met |= LikesLight;
  return met;
}

// --- Animals that are caught elsewhere ---

void HumanoidEvolutionMgr::SecretAnimalBeenCatch(Thing*, const List<Value>& obs) {
  // The secret comes first and the caught animal second; anything else ends the call without a
  // change.
  if (obs.Count() < 2) return;
  auto secret = as<SecretData>(obs[0].to<Object*>());
  auto caught = as<CatchAnimalInfo>(obs[1].to<Object*>());
  if (!secret || !caught || !secret->animalInfos) return;
  secret->animalInfos.Remove(
      secret->animalInfos.Find([&](auto& one) { return one->race == caught->race && one->seed == caught->seed; }));
  if (secret->animalInfos.empty()) MapStoryMgr::Instance->RemoveSecret(secret);
}

Npc* HumanoidEvolutionMgr::CreateThinkAnimal(CatchAnimalInfo* catchAnimal) {
  Npc* animal = NpcRandomMechine::RandomNpc(catchAnimal->race, catchAnimal->sex, catchAnimal->seed);
  animal->QiZhi(catchAnimal->thinks);
  return animal;
}

Npc* HumanoidEvolutionMgr::AddCatchThinkAnimal(CatchAnimalInfo* catchAnimal, int key, Map* map) {
  Npc* animal = CreateThinkAnimal(catchAnimal);
  // CreateThinkAnimal gives the animal no place; it joins the map here, before it turns into a
  // breeding animal.
  NpcMgr::Instance->AddNpc(animal, key, map, g_emFightCamp::Player);
  animal->ChangeToBreedingAnimal(g_emFightCamp::Player);
  return animal;
}

}  // namespace Tolvaran

#include "npc/evolution/humanoid_evolution_mgr.inc"
