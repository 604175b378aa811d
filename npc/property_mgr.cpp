/*
 * Reads the property definitions, keeps them by name and by hash, and works out what a property is
 * worth for an NPC. InitConfig fills the static maps that the lookups use, so it has to run first.
 * The GetProperty overloads and GetFlagProperty end in GetProperty2, which hands over to a formula
 * or multiplies the base by factor, then applies the caller's additions and the limits. Since
 * factor asks the NPC for further properties, depth_ bounds how far values may nest.
 */
#include "npc/property_mgr.h"

#include "assets/tf_mgr.h"
#include "core/random/general_random.h"
#include "core/script/given_names.h"
#include "core/state/puts_back.h"
#include "core/text/name_hash.h"
#include "defs/defs_loader.h"
#include "defs/enums/npc_base_property_type.h"
#include "game/game_watch.h"
#include "game/world.h"
#include "mods/mod_faults.h"
#include "npc/npc.h"
#include "npc/npc_base_property.h"
#include "npc/npc_property_mgr.h"
#include "npc/npc_skill_data.h"
#include "npc/property_rings.h"

namespace Tolvaran {

Str PropertyMgr::get_Desc() const { return TFMgr::Get("角色属性数据"); }
// The static maps stay filled, so a later InitConfig returns at once unless ReloadSettings is set.
void PropertyMgr::Destroy() { Instance = nullptr; }

// A mod that writes a property anew and forgets the value it starts from would leave everybody without a life's length.
// That of the game counts.
static void keepBase(PropertyDef* def, const PropertyDef* usual) {
  // A base named in BaseValueS or a formula makes BaseValue unused, so neither case needs the
  // game's figure. If the game has 80 and a mod's definition leaves the element out, the property
  // gets 80 and the mod is told of.
  if (!usual || usual->BaseValue == 0 || !DefsLoader::lacks(def, "BaseValue") || !def->BaseValueS.empty() ||
      def->MathProperty || def->BaseValue != 0)
    return;
  def->BaseValue = usual->BaseValue;
  ModFaults::tellOf(def->FromMod, formatText("{0} has no <BaseValue>; it stays at {1}", def->Name, def->BaseValue),
                    "Property", def->Name);
}

void PropertyMgr::InitConfig() {
  if (s_mapProperties && !GameWatch::Instance()->ReloadSettings) return;
  lisRandomlist = List<Str>::make();
  PropertyRings::forget();
  std::unordered_map<std::string, Ref<PropertyDef>> ofGame;
  DefsLoader::LoadXmlInheritDefs<PropertyDefs>("Settings/Property", s_mapProperties,
                                               {.each = [&](PropertyDef* def, auto) {
                                                 // Null until the game's own definition of this name
                                                 // has been read; for a property that only a mod has,
                                                 // it stays null and keepBase changes nothing.
                                                 Ref<PropertyDef>& usual = ofGame[def->Name.str()];
                                                 if (def->FromMod.empty()) {
                                                   usual = def;
                                                 } else {
                                                   keepBase(def, usual);
                                                   PropertyRings::note(def, usual);
                                                 }
                                                 // A name is listed once even if it is read
                                                 // repeatedly, or it would be drawn more often than
                                                 // others.
                                                 if (def->GenerateRandom >= 1 && !lisRandomlist.Contains(def->Name))
                                                   lisRandomlist.Add(def->Name);
                                               }});
  KLog::Dbg("Load Properties Count:{0}", s_mapProperties.Count());

  s_mapProperties_Int = Dict<int, Ref<PropertyDef>>::make();
  s_PropertyHashCode2Name = Dict<int, Str>::make();
  for (auto& [name, def] : s_mapProperties) {
    int hash = nameHash(name);
    // A clash is only logged: the later name takes the place of the earlier one in both maps.
    if (auto earlier = s_PropertyHashCode2Name.find(hash)) {
      KLog::Err("Property HashConflict: {0} {1}", name, *earlier);
    }
    s_mapProperties_Int[hash] = def;
    s_PropertyHashCode2Name[hash] = name;
  }
  // A formula keeps what was read of it, and a child that is completed later would work with that instead of its own.
  for (auto& [name, def] : s_mapProperties) DefsLoader::GetDef(name, s_mapProperties);
  // Comes last because it follows links through the maps by hash and needs definitions that are
  // already completed.
  PropertyRings::end();
}

PropertyDef* PropertyMgr::GetDef(const Str& name) { return GetDef(nameHash(name)); }

PropertyDef* PropertyMgr::GetDef(int name) {
  PropertyDef* def = s_mapProperties_Int.get(name);
  if (!def || def->_Init) return def;
  return DefsLoader::GetDef(def->Name, s_mapProperties);
}

// Each missing property is reported once, and counts as 0.
PropertyDef* PropertyMgr::need(int name) {
  if (PropertyDef* def = GetDef(name)) return def;
  // A hash can't be turned back into a name, so the given names are searched for one that has this
  // hash. If deny accepts it, the general message below is left out.
  const std::string given = GivenNames::find([&](std::string_view text) { return nameHash(text) == name; });
  if (!given.empty() && GivenNames::deny(given, s_mapProperties)) return nullptr;
  static Set<int> missing;
  if (!missing.Contains(name)) {
    missing.Add(name);
    KLog::Err("There is no property with the key {0}.", name);
  }
  return nullptr;
}

// Gives an empty name if no property was listed for random choice. A seed of 0 means no seed, and
// the World's own random numbers are used.
Str PropertyMgr::RandomProperty(int seed) {
  int count = lisRandomlist.Count();
  if (count == 0) return {};
  if (seed == 0) return lisRandomlist[World::RandomRange(0, count)];
  SeededRandom seeded(seed);
  for (int i = 0; i < World::RandomRange(0, 3); ++i) seeded.range(0, count);
  return lisRandomlist[seeded.range(0, count)];
}

float PropertyMgr::GetProperty(PropertyDef* def, Npc* npc, float addv, float addp, float basev, float basep,
                               bool getreal) {
  return GetProperty2(def, npc, addv, addp, basev, basep, getreal, None);
}
float PropertyMgr::GetProperty(const Str& name, Npc* npc, float addv, float addp, float basev, float basep,
                               bool getreal) {
  return GetProperty(nameHash(name), npc, addv, addp, basev, basep, getreal);
}
float PropertyMgr::GetProperty(int name, Npc* npc, float addv, float addp, float basev, float basep, bool getreal) {
  return GetFlagProperty(name, npc, addv, addp, basev, basep, getreal, None);
}
float PropertyMgr::GetFlagProperty(int name, Npc* npc, float addv, float addp, float basev, float basep, bool getreal,
                                   int noCalc) {
  PropertyDef* def = need(name);
  return def ? GetProperty2(def, npc, addv, addp, basev, basep, getreal, noCalc) : 0;
}

float PropertyMgr::GetProperty2(PropertyDef* def, Npc* npc, float addv, float addp, float basev, float basep,
                                bool getreal, int noCalcProperty) {
  // A formula is tried before the NPC is checked, since it may need none. The caller's additions,
  // noCalcProperty and the limits don't apply to it.
  if (def->MathProperty) return _GetMathematicaProperty(def, npc);
  if (!npc || !npc->PropertyMgr) return 0;
  const Meanwhile deeper(depth_, depth_ + 1);
  if (depth_ > MostDepth) throw std::runtime_error("properties that depend on each other");
  float whole = baseOf(def, npc) * factor(def, npc, noCalcProperty) + def->AddValue;
  // Base 100, factor 1.2 and AddValue 5 make a whole of 125. With basep 0.2 and basev 10 that is
  // 160, and with addp 0.5 and addv 3 it ends at 243.
  float v = (1 + addp) * ((1 + basep) * whole + basev) + addv;
  return getreal ? v : std::max(std::min(v, def->MaxValue), def->MinValue);
}

float PropertyMgr::baseOf(PropertyDef* def, Npc* npc) {
  // The NPC is needed only if BaseValueS is set; callers check it and its PropertyMgr beforehand.
  return def->BaseValueS.empty() ? def->BaseValue : npc->PropertyMgr->GetBaseProperty(def->BaseValueS);
}

// How much of the base value the NPC reaches by what it is and can do.
float PropertyMgr::factor(PropertyDef* def, Npc* npc, int without) {
  NpcPropertyMgr* mgr = npc->PropertyMgr;
  // The bits in without skip whole groups: 5 leaves out FiveBase and Skill. Functions, skills and
  // properties each start at 1 and add value minus weight per term, then multiply the total. So a
  // function at 1 changes nothing, while one at 0.5 with weight 0.4 brings its group to 0.8.
  float all = 1;
  if (!(without & FiveBase)) {
    for (auto& term : def->FiveBase) all += term->GetValue(int(mgr->BaseData->GetValue(term->Name))) - term->Weight;
  }
  if (!(without & Function)) {
    float functions = 1;
    for (auto& term : def->Functions) {
      float v = mgr->GetBodyFunction(term->Name);
      if (term->Name == g_emNpcBasePropertyType::Pain) v /= mgr->GetProperty("PainTolerance");
      functions += v * term->Weight - term->Weight;
    }
    all *= functions;
  }
  if (!(without & Skill)) {
    float skills = 1;
    for (auto& term : def->Skills) {
      skills += term->GetValue(mgr->SkillData->GetSkillLevel(term->Name)) - term->Weight;
    }
    all *= skills;
  }
  if (!(without & Property)) {
    float others = 1;
    for (auto& term : def->Properties) {
      others += mgr->GetProperty(term->get_NameHash()) * term->Weight - term->Weight;
    }
    all *= others;
  }
  if (!(without & ParallelProperty)) {
    // Unlike the groups above, each of these multiplies the total directly: a single one at 0
    // makes everything 0, and a weight of 0.5 halves the total even at value 1.
    for (auto& term : def->ParallelProperties) all *= mgr->GetProperty(term->get_NameHash()) * term->Weight;
  }
  if (!(without & Mood) && def->MoodWeight) all *= def->MoodWeight->GetValue(int(npc->get_RealMoodValue()));
  if (!(without & PracticeStage) && def->PracticeStage) all *= def->PracticeStage->GetValue(npc->get_LogicStage());
  if (!(without & Luck) && def->LuckWeight != 0) {
    float luck = mgr->BaseData->GetValue(g_emNpcBasePropertyType::Luck);
    // Luck is blended in, not multiplied, so its place after the other groups matters. With a
    // total of 1 and a weight of 0.2, luck 10 leaves 1 and luck 5 gives 0.8 + 0.1 = 0.9.
    all = all * (1 - std::abs(def->LuckWeight)) + luck / 10 * def->LuckWeight;
  }
  return all;
}

}  // namespace Tolvaran

#include "npc/property_mgr.inc"
