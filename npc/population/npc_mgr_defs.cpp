// Definitions of races, bodies, wounds, moods, relations and small talk.
#include <set>

#include "assets/tf_mgr.h"
#include "core/json/json.h"
#include "core/log/log.h"
#include "core/text/format.h"
#include "core/text/nearest.h"
#include "defs/enums/npc_race_type.h"
#include "defs/stand_ins.h"
#include "defs/time_between.h"
#include "game/game_time.h"
#include "game/load_defs.h"
#include "game/world.h"
#include "mods/mod_faults.h"
#include "npc/breeding_mgr.h"
#include "npc/enums/npc_sex.h"
#include "npc/npc.h"
#include "npc/population/drawn_races.h"
#include "npc/population/name_files.h"
#include "npc/population/npc_mgr.h"
#include "npc/property_rings.h"
#include "online/enums/cosmetics_type.h"
#include "online/player_cosmetics_mgr.h"

namespace Tolvaran {

namespace {

// Goes down the tree of parts and notes each by its name, however deep it lies. If a name comes
// twice, the one met later counts; a child is met after its parent.
void nameParts(BodyDef* body, BodyPartDef* part) {
  if (!part) return;
  body->Name2Part[part->Name] = part;
  for (auto& child : part->Parts) nameParts(body, child);
}

// The definition, or its stand-in. Scripts also name what comes into being only later, when none of them waits for it.
template <class Def>
Def* namedOr(const char* lost, const Str& name, const Dict<Str, Ref<Def>>& defs) {
  // Every kind of definition has a set of its own, and with it a limit of its own.
  static std::set<std::string> told;
  constexpr size_t Most = 100;
  // Empty names and given names pass in silence. The size is tested before the insertion, so after
  // a hundred different names nothing more is told or stored. An insertion that finds the name
  // already there isn't told again.
  if (!name.empty() && !defs.ContainsKey(name) && !GivenNames::isGiven(name) && told.size() < Most &&
      told.insert(name.str()).second) {
    std::vector<std::string_view> known;
    for (auto& [other, _] : defs) known.push_back(other.sv());
    KLog::Warn("there is no {0} {1}{2}", Def::classInfo()->shortName(), name, didYouMean(name.sv(), known));
  }
  return defOr(lost, name, defs);
}

}  // namespace

// A mod's race that forgets its parent. Nobody could be of it.
static bool lacksBody(const RaceDef* race) {
  return !race->FromMod.empty() && race->Parent.empty() && race->Body.empty();
}

// Whether those of a race are people, by itself or by its parents. Those that a mod tells of later may be.
static bool isOfPeople(const RaceDef* race) {
  // The limit on steps ends a ring of parents, which would otherwise go round for ever.
  for (int steps = MostAncestors; race && steps > 0; --steps) {
    // The nearest race with a type of its own decides. One with neither a type nor a parent isn't
    // taken for people.
    if (race->RaceType != g_emNpcRaceType{} || race->Parent.empty()) return race->RaceType == g_emNpcRaceType::Wisdom;
    race = NpcMgr::m_mapRaceDefs.get(race->Parent);
  }
  // Reached when a named parent isn't in the table yet or the steps have run out. The answer
  // favours the mod, since a parent read later may still make them people.
  return true;
}

// What keeps a mod's race from taking the place of the game's: a sect would lose all of that race for good.
static Str faultOf(const RaceDef* race, const RaceDef* former) {
  if (lacksBody(race)) return race->Name + " has neither a Parent nor a <Body>";
  // Only asked where people would be replaced: a new race, or one in place of a beast, may have
  // any type.
  if (!race->FromMod.empty() && former && isOfPeople(former) && !isOfPeople(race))
    return race->Name + " has to stay people: by its Parent or <RaceType>Wisdom</RaceType>";
  return {};
}

// Of a mod's race that names what doesn't exist, only that name is left out.
static void leaveOutUnknown(RaceDef* race, const RaceDef* former) {
  if (race->FromMod.empty()) return;
  // The pointer to a member lets one check serve the body and the three name lists. An unknown
  // name gives way to that of the former race, or to an empty one if there is none.
  const auto check = [&](Str RaceDef::*name, auto isKnown) {
    if (!(race->*name).empty() && !isKnown(race->*name)) race->*name = former ? former->*name : Str();
  };
  // This one is put right without a message; for the name lists the mod is told.
  check(&RaceDef::Body, [](const Str& body) { return NpcMgr::m_mapBodyDefs.ContainsKey(body); });
  for (auto file :
       {&RaceDef::NameGeneratorPrefix, &RaceDef::NameGeneratorMaleSuffix, &RaceDef::NameGeneratorFemaleSuffix})
    check(file, [race](const Str& names) {
      const bool areThere = hasNames(names);
      if (!areThere)
        ModFaults::tellOf(race->FromMod, formatText("{0}: there is no list of names {1}", race->Name, names),
                          "Npc/Race", race->Name);
      return areThere;
    });
}

// Before the race is completed with all that they have. A copy, as a ring may end in it for this race alone.
template <class Table>
static void takeFromParents(RaceDef* race, Table RaceDef::*table) {
  const RaceDef* owner = race;
  // Climbs to the nearest ancestor that has the table, within the limit on steps. A race with a
  // table of its own stays its own owner, and nothing is copied.
  for (int steps = MostAncestors; owner && !(owner->*table) && steps > 0; --steps)
    owner = NpcMgr::m_mapRaceDefs.get(owner->Parent);
  if (owner && owner != race) race->*table = (owner->*table).copy();
}

void NpcMgr::loadRaces() {
  if (needsLoading(m_mapRaceDefs)) {
    // Made anew together with the table, so they hold names from this reading alone.
    GentrateNpcRaces = List<Str>::make();
    GentrateNpcRaceWithOutHuman = List<Str>::make();
    const auto tellsFault = [](RaceDef* race, RaceDef* former) {
      // Has to come before faultOf: an unknown body of a race without Parent or former becomes
      // empty here, and only then does lacksBody notice that it has none.
      leaveOutUnknown(race, former);
      const Str fault = faultOf(race, former);
      if (!fault.empty()) ModFaults::tellOf(race->FromMod, fault.str(), "Npc/Race", race->Name);
      return !fault.empty();
    };
    // A fault keeps the former race in place. Asking also mends the new one and tells of its
    // fault, so it isn't a mere question.
    const auto mayReplace = [&](RaceDef* race, RaceDef* former) { return !tellsFault(race, former); };
    const auto note = [&](RaceDef* race, RaceDef* former) {
      const Str& mod = race->FromMod;
      if (mod.empty()) racesOfGame.Add(race->Name);
      // With a former, mayReplace has already told of the fault. A new race is checked here, and
      // only told of, as the answer isn't used.
      if (!former) tellsFault(race, former);
      // Only told of; the number in the definition isn't changed here.
      if (auto litter = race->racePregnant; litter && litter->MaxBirthCount > BreedingMgr::MostInLitter)
        ModFaults::tellOf(mod,
                          formatText("{0}: no litter has more than {1} young", race->Name, BreedingMgr::MostInLitter),
                          "Npc/Race", race->Name);
      for (auto& product : race->raceProducts)
        mendTimeBetween(product->ProductTime, DaySeconds, "ProductTime", *race, "Npc/Race");
      auto skins = PlayerCosmeticsMgr::Instance();
      skins->LoadInUsingCosmetics(g_emCosmeticsType::LsAnimal, race);
      skins->LoadInUsingCosmetics(g_emCosmeticsType::Race, race);
      race->indexValues();
      // What follows is only for races that people may be drawn from.
      if (race->GentrateNpc < 1) return;
      GentrateNpcRaces.Add(race->Name);
      if (race->Name != "Human") GentrateNpcRaceWithOutHuman.Add(race->Name);
    };
    DefsLoader::LoadXmlInheritDefs<RaceDefs>("Settings/Npc/Race", m_mapRaceDefs,
                                             {.each = note, .mayReplace = mayReplace});
    mendParents(m_mapRaceDefs, StandIn::Usual);
    for (auto& [name, race] : m_mapRaceDefs) {
      if (!race->BaseProperties && !race->ReplaceHashProperties) continue;  // its parent's rings are its own
      // A race that has just one of the two tables gets the other from an ancestor, so that both
      // are in place when the rings are ended.
      takeFromParents(race, &RaceDef::BaseProperties);
      takeFromParents(race, &RaceDef::ReplaceHashProperties);
      PropertyRings::end(race);
    }
  }
  if (needsLoading(m_mapRaceSpecialModDefs)) {
    DefsLoader::LoadXmlInheritDefs<RaceSpecialModDefs>("Settings/Display/RaceSpecialMod", m_mapRaceSpecialModDefs);
    KLog::Dbg("Load RaceSpecialModDefs:{0}", m_mapRaceSpecialModDefs.Count());
  }
}

void NpcMgr::loadBodies() {
  if (!needsLoading(m_mapBodyDefs)) return;
  // Done while each body is read, so that GetPartNameByBody can look a part up by name without
  // walking the tree.
  DefsLoader::LoadXmlInheritDefs<BodyDefs>("Settings/Npc/Body", m_mapBodyDefs,
                                           {.each = [](BodyDef* body, auto) { nameParts(body, body->Part); }});
  mendParents(m_mapBodyDefs, StandIn::Usual);
}

void NpcMgr::loadSmallDefinitions() {
  if (needsLoading(m_mapDamageDefs)) {
    DefsLoader::LoadXmlInheritDefs<NpcDamageDefs>("Settings/Npc/Damages", m_mapDamageDefs);
    mendParents(m_mapDamageDefs, StandIn::Usual);
    KLog::Dbg("Load Damage Count:{0}", m_mapDamageDefs.Count());
  }
  if (needsLoading(m_mapMoodDefs)) {
    m_lisRandomMoods = List<Ref<NpcMoodDef>>::make();
    const auto note = [](NpcMoodDef* mood, NpcMoodDef* former) {
      // The former goes first, so a replaced mood can't be drawn any more, and one whose new
      // HappenChance is 0 drops out altogether.
      m_lisRandomMoods.Remove(former);
      if (mood->HappenChance > 0) m_lisRandomMoods.Add(mood);
    };
    DefsLoader::LoadXmlInheritDefs<NpcMoodDefs>("Settings/Npc/Moods", m_mapMoodDefs, {.each = note});
    mendParents(m_mapMoodDefs, "Mood_Sys_Lost");
    KLog::Dbg("Load Mood Count:{0}", m_mapMoodDefs.Count());
  }
  if (needsLoading(s_mapRelationDefs)) {
    // Here the new definition is looked at, not the former: whatever comes from a mod may replace
    // what was there.
    const auto modsMay = [](NpcRelationDef* def, auto) { return !def->FromMod.empty(); };
    DefsLoader::LoadXmlInheritDefs<NpcRelationDefs>("Settings/Npc/Relation", s_mapRelationDefs,
                                                    {.mayReplace = modsMay});
    mendParents(s_mapRelationDefs, StandIn::Usual);
  }
  if (needsLoading(s_mapFavourDefs)) {
    DefsLoader::LoadXmlInheritDefs<NpcFavourDefs>("Settings/Npc/Favour", s_mapFavourDefs,
                                                  {.each = [](NpcFavourDef* favour, auto) {
                                                    // GetRealDef can hand out a layer in place of the
                                                    // favour itself, and the mark for an unset value
                                                    // would then be taken for a number.
                                                    for (auto& layer : favour->Layers)
                                                      if (layer->Value == UNSET) layer->Value = 0;
                                                  }});
    mendParents(s_mapFavourDefs, StandIn::Usual);
  }
  if (needsLoading(m_mapNpcStoryDefs)) {
    DefsLoader::LoadXmlInheritDefs<NpcStoryDefs>("Settings/NpcStories", m_mapNpcStoryDefs);
    mendParents(m_mapNpcStoryDefs, "Normal");
  }
}

RaceDef* NpcMgr::GetRaceDef(const Str& name) {
  RaceDef* race = namedOr(StandIn::Usual, name, m_mapRaceDefs);
  // Goes on only for a race that is lost; one that exists is given back at once.
  if (!race || !race->isLost()) return race;
  auto& ofPeople = StandIn::withNames<RaceDef>();  // a save had somebody of that race
  auto known = ofPeople.find({"Human", name});
  return known == ofPeople.end() ? race : known->second.get();
}
BodyDef* NpcMgr::GetBodyDef(const Str& name) { return defOr(StandIn::Usual, name, m_mapBodyDefs); }
// Saves name definitions.
template <class Def>
static JsonConverter<Def> byName(Def* (NpcMgr::*find)(const Str&)) {
  // Only the name is written. Reading looks the definition up again, so the definitions have to be
  // loaded first.
  return {[](JsonWriter& out, const Def* def) { out.text(def->Name); },
          [find](JsonReader& in) {
            const Str name = in.text();
            return StandIn::keepingName(name, (NpcMgr::Instance.get()->*find)(name));
          }};
}
// Built while the program starts, when there may be no manager yet. They keep only which lookup to
// use, and ask for Instance each time something is read.
static const auto damageByName = byName(&NpcMgr::GetDamageDef);
static const auto moodByName = byName(&NpcMgr::GetMoodDef);
static const auto favourByName = byName(&NpcMgr::GetFavourDef);

NpcDamageDef* NpcMgr::GetDamageDef(const Str& name) { return namedOr(StandIn::Usual, name, m_mapDamageDefs); }
NpcMoodDef* NpcMgr::GetMoodDef(const Str& name) { return namedOr("Mood_Sys_Lost", name, m_mapMoodDefs); }
// This and the next go without the warning that wounds and moods give for an unknown name.
NpcRelationDef* NpcMgr::GetRelationDef(const Str& name) { return defOr(StandIn::Usual, name, s_mapRelationDefs); }
NpcFavourDef* NpcMgr::GetFavourDef(const Str& name) { return defOr(StandIn::Usual, name, s_mapFavourDefs); }

NpcStoryDef* NpcMgr::GetNpcStoryDef(const Str& name) {
  // Warns at every call, where namedOr tells of a name once.
  if (!HasNpcStoryDef(name)) KLog::Warn("CantFind NpcStory :{0}", name);
  return defOr("Normal", name, m_mapNpcStoryDefs);
}

Str NpcMgr::GetPartNameByBody(const Str& body, const Str& part) {
  BodyDef* def = GetBodyDef(body);
  // An unknown part, or no body at all, ends in the text for "unknown" rather than in a null.
  BodyPartDef* found = def ? def->Name2Part.get(part).get() : nullptr;
  return found ? found->DisplayName : TFMgr::Get("未知");
}

RaceSpecialModDef* NpcMgr::GetRaceSpecialModDef(const Str& race, g_emNpcSex sex) {
  auto named = [&](g_emNpcSex s) {
    return DefsLoader::GetDef(race + "_" + enumOf<g_emNpcSex>()->nameOf(int(s)), m_mapRaceSpecialModDefs);
  };
  RaceSpecialModDef* def = named(sex);
  // The entry for the very sex comes first, then the one for None. If there is neither, the result
  // is null, so callers have to allow for that.
  return def ? def : named(g_emNpcSex::None);
}

Str NpcMgr::GetRandomRace(const Str& name, RandomType t) {
  auto oneOf = [&](const List<Str>& races) {
    // An empty list has no place to draw, so "Human" stands in.
    return races.empty() ? Str("Human") : races[World::RandomRange(0, races.Count(), t)];
  };
  if (name.empty()) return "Human";
  // "Human" can be in the list as well, which raises its share: among ten races it comes to 0.6 +
  // 0.4 / 10 = 0.64.
  if (name == AnyRace) return World::RandomRate(0.6f, t) ? Str("Human") : oneOf(GentrateNpcRaces);
  if (name == AnyBeast) return oneOf(GentrateNpcRaceWithOutHuman);
  return name;
}

bool NpcMgr::HasRacePlayerNpc(const Str& name) const {
  if (name.empty()) return false;
  for (auto& npc : m_lisNpc) {
    if (!npc->get_IsEnemyThing() && npc->RaceDefName == name) return true;
  }
  return false;
}

NpcMoodDef* NpcMgr::GetRandomMood() {
  for (auto& mood : m_lisRandomMoods) {
    // Each mood has a throw of its own and the first that succeeds is taken, so those further back
    // come up less often. Two moods with a chance of 0.5 give 50% and 25%, and in the other 25%
    // the result is null.
    if (mood->HappenChance >= World::RandomRange(0.f, 1.f)) return mood;
  }
  return nullptr;
}

}  // namespace Tolvaran
