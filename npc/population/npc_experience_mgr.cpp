/*
 * Reads the pieces of earlier life once into a static table, spends a person's points on them, and
 * hands out what a chosen one brings to a new game. RandomNpcExperiences describes what may be
 * bought as a check, RandomExperience finds a definition that passes it, and the name goes to the
 * person's NpcPropertyMgr. DoExperience stands apart from the buying and works on the world's map
 * and the schools.
 */
#include "npc/population/npc_experience_mgr.h"

#include "defs/enums/thing_type.h"
#include "defs/enums/wisdom_race_kind.h"
#include "defs/stand_ins.h"
#include "defs/thing_def.h"
#include "game/load_defs.h"
#include "game/world.h"
#include "map/map.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/race_def.h"
#include "things/item_random_machine.h"
#include "things/item_thing.h"
#include "things/spirits/tong_ling_mgr.h"
#include "things/thing_mgr.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

namespace {

constexpr const char* SPECIAL = "G3";  // the group drawn first

// None and Any both fit everybody; any other kind has to equal that of the person's race.
bool fitsRace(NpcExperienceDef* def, Npc* npc) {
  using Kind = g_emWisdomRaceKind;
  return def->RaceKind == Kind::None || def->RaceKind == Kind::Any || def->RaceKind == npc->get_Race()->WisdomRaceKind;
}

void awaken(ItemThing* item, ItemGroup* group) {
  if (group->IsJingGuai > 0 && TongLingMgr::Instance) TongLingMgr::Instance->SetItemLife(item->ID, false);
}

}  // namespace

NpcExperienceMgr::NpcExperienceMgr() {
  if (!needsLoading(s_mapcExperienceDefs)) return;
  // mayReplace looks at the former definition: one of the game's own stays, and only one that came
  // from a mod gives way.
  DefsLoader::LoadXmlInheritDefs<NpcExperienceDefs>(
      "Settings/Npc/Experience", s_mapcExperienceDefs,
      {.each = [](NpcExperienceDef* def, auto) { def->IsMod = !def->FromMod.empty(); },
       .mayReplace = [](auto, NpcExperienceDef* former) { return !former->FromMod.empty(); }});
  mendParents(s_mapcExperienceDefs, StandIn::Usual);
}

NpcExperienceDef* NpcExperienceMgr::GetDef(const Str& name) {
  return defOr(StandIn::Usual, name, s_mapcExperienceDefs);
}

void NpcExperienceMgr::RandomNpcExperiences(Npc* npc, int points, bool vip, bool noG3) {
  NpcPropertyMgr* his = npc->PropertyMgr;
  auto gain = [&](NpcExperienceDef* def) {
    his->AddExperience(def->Name);
    // A definition with negative points adds to what is left: 3 points and a cost of -2 make 5.
    points -= def->Point;
  };
  // One of the special group is drawn before anything else is bought. CheckExperienceVaild is
  // asked only afterwards, so a refused one isn't drawn again.
  NpcExperienceDef* special = RandomExperience(
      [&](NpcExperienceDef* def) { return def->Point <= points && !(vip && def->Point < 0) && fitsRace(def, npc); },
      SPECIAL);
  if (special && !noG3 && his->CheckExperienceVaild(special->Name)) gain(special);
  while (points > 0) {
    NpcExperienceDef* def = RandomExperience([&](NpcExperienceDef* def) {
      // Nothing dearer than what is left passes, so the points never fall below zero in this loop.
      return def->Point <= points && def->Hide < 1 && his->CheckExperienceVaild(def->Name) &&
             !(noG3 && def->Group == SPECIAL) && fitsRace(def, npc);
    });
    if (!def) return;
    gain(def);
  }
}

NpcExperienceDef* NpcExperienceMgr::RandomExperience(const Check& check, const Str& group) {
  List<Str> names = s_mapcExperienceDefs.Keys();
  int count = names.Count();
  if (!group.empty()) {
    auto fitting = List<Ref<NpcExperienceDef>>::make();
    for (auto& name : names) {
      NpcExperienceDef* def = GetDef(name);
      if (def->Group == group && (!check || check(def))) fitting.Add(def);
    }
    // Within a group all that fit are gathered first, so each has the same chance.
    return fitting.empty() ? nullptr : fitting[World::RandomRange(0, fitting.Count())].get();
  }
  if (!count) return nullptr;
  // Starts at a random place and goes round once. The chances are uneven: if only places 1 and 4
  // of five pass, starts 2, 3 and 4 end at 4, and starts 0 and 1 end at 1.
  int start = World::RandomRange(1, count + 1) - 1;
  for (int i = 0; i < count; ++i) {
    NpcExperienceDef* def = GetDef(names[(start + i) % count]);
    if (!check || check(def)) return def;
  }
  return nullptr;
}

void NpcExperienceMgr::DoExperience(Npc* npc, NpcExperienceDef* def) {
  for (auto& group : def->Equips) {
    ItemThing* item =
        ItemRandomMachine::RandomItem(group->Name, group->Stuff, group->MinRate, group->MaxRate, group->Quality, 1);
    if (!item) continue;
    npc->EquipItem(item);
    awaken(item, group);
  }
  Map* map = World::Instance->map;
  for (auto& group : def->Items) {
    ThingDef* thing = ThingMgr::Instance->GetDef(g_emThingType::Item, group->Name);
    // A count below 1 stands for one full stack of that item.
    int count = group->Count < 1 ? thing->MaxStack : group->Count;
    for (auto& item :
         map->DropItems(group->Name, group->Stuff, count, map->BornCenter, {.quality = group->Quality, .click = true}))
      awaken(item, group);
  }
  for (auto& name : def->Gongs) SchoolMgr::Instance->UnLockGong(name);
  for (auto& name : def->Esoterics) {
    if (ItemThing* book = ThingMgr::Instance->AddSysEsotericaItem(0, name, map))
      map->DropItem(book, map->BornCenter, {.click = true});
  }
}

}  // namespace Tolvaran

#include "npc/population/npc_experience_mgr.inc"
