/*
 * Turns the name of something a beast may look for into a search of the map around it. Two tables,
 * each built on first use, carry this: one tests what state a person is in, the other maps a
 * search name to a function that takes the tree. The second is filled from the first and then with
 * searches for items, buildings and plants. FindMatchThing looks up a name and runs its search at
 * once, so results reflect the map at that moment. FindCarryable skips the second table and uses
 * the tests directly, since it also needs a destination.
 */
#include "practice/beasts/tree/tree_thing_func.h"

#include <map>

#include "core/random/weight_random.h"
#include "defs/area_type_def.h"
#include "defs/building_data.h"
#include "defs/enums/fight_camp.h"
#include "defs/enums/npc_race_type.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/enums/plant_kind.h"
#include "defs/enums/thing_type.h"
#include "defs/item_data.h"
#include "defs/plant_data.h"
#include "defs/thing_def.h"
#include "fight/fight_body.h"
#include "game/define/game_define.h"
#include "map/areas/area_base.h"
#include "map/areas/area_mgr.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/enums/damage_lable.h"
#include "npc/enums/npc_health_state.h"
#include "npc/mind/npc_mood_mgr.h"
#include "npc/npc_body_data.h"
#include "npc/npc_equip_data.h"
#include "npc/population/npc_mgr.h"
#include "practice/beasts/ling_shou_mgr.h"
#include "practice/beasts/tree.h"
#include "practice/enums/gong_bottle_neck_type.h"
#include "practice/npc_practice.h"
#include "things/buildings/building_thing.h"
#include "things/enums/item_lable.h"
#include "things/item_thing.h"
#include "things/remote_storage.h"
#include "things/tag_data.h"
#include "work/job_npc_engine.h"
#include "work/jobs/job_base.h"

namespace Tolvaran {

namespace {

using Flag = g_emNpcSpecailFlag;
using Race = g_emNpcRaceType;
using Search = std::function<Thing*(Tree*)>;
using Filter = std::function<bool(Npc*)>;
using Searches = std::map<std::string, Search, std::less<>>;

// Living and Corpses are bits, so they can be or-ed to search both. Near and Anywhere are search
// radii.
constexpr int Living = 1, Corpses = 2, Near = 20, Anywhere = 10000;

// Nothing is checked on the way, so a search may run only for a tree whose beast is on a map.
ThingsData& thingsOf(Tree* t) { return *t->npc->get_map()->Things; }
bool awake(Npc* n) { return !TreeThingFunc::IsComa(n) && !n->get_IsDeath(); }

// Each kind of people: awake, moving, dizzy, or dead.
const std::map<std::string, Filter, std::less<>>& filters() {
  // Built once, on the first call. The stored tests copy what they need from the local array,
  // which is gone once this returns.
  static const auto all = [] {
    // Visitor and Incoming share one test and are split by the seed: zero for the first, above
    // zero for the second.
    const std::pair<std::string, bool (*)(Npc*)> kinds[]{
        {"Disciple", [](Npc* n) { return n->get_IsDisciple() && n->get_IsPlayerThing(); }},
        {"NotDisciple", [](Npc* n) { return !n->get_IsDisciple() && n->get_IsPlayerThing(); }},
        {"Visitor", [](Npc* n) { return n->get_IsVistor() && n->get_JiangHuSeed() == 0; }},
        {"Incoming", [](Npc* n) { return n->get_IsVistor() && n->get_JiangHuSeed() > 0; }},
        {"Enemy", [](Npc* n) { return n->get_IsEnemyThing(); }},
        {"Mortal", [](Npc* n) { return n->get_IsMortal() && !n->get_IsPlayerThing(); }}};
    std::map<std::string, Filter, std::less<>> made;
    for (auto& kind : kinds) {
      auto is = kind.second;
      // Worked out here because the tests below capture them by value, which spares a comparison
      // of names for each person tested.
      bool disciple = kind.first == "Disciple", mortal = kind.first == "Mortal";
      // A disciple with the BrokenNeck flag is dropped here, yet can still pass as MovingDisciple
      // or DizzyDisciple.
      made[kind.first] = [=](Npc* n) {
        return is(n) && awake(n) && !(disciple && n->HasSpecialFlag(Flag::BrokenNeck));
      };
      made["Moving" + kind.first] = [=](Npc* n) { return is(n) && awake(n) && n->IsMoving; };
      made["Dizzy" + kind.first] = [=](Npc* n) { return is(n) && TreeThingFunc::IsComa(n) && !n->get_IsDeath(); };
      // Bodies already in a tomb are passed over. A mortal who counts as an enemy is left to
      // EnemyBody, so that one corpse does not answer to both names.
      made[kind.first + "Body"] = [=](Npc* n) {
        return is(n) && n->get_IsDeath() && !n->InTomb && !(mortal && n->get_IsEnemyThing());
      };
    }
    return made;
  }();
  return all;
}

// Draws one of the NPCs found. Those whom the player watches are chosen more often.
Thing* anyOf(const List<Ref<Npc>>& found) {
  // None gives null, and a single candidate needs no draw. Otherwise a hot NPC weighs 3 and
  // another 1: one hot among three people is drawn with 3 parts in 5.
  if (found.Count() < 2) return found.empty() ? nullptr : found[0].get();
  return WeightRander::Random(
             found, [](auto&) { return true; }, 0, [](auto& n) { return NpcMgr::Instance->IsHotNpc(n->ID) ? 3 : 1; })
      .get();
}

// The test is captured by copy, because the search stays in the static table long after the
// caller's lambda is gone. By default it looks for living members of the Wisdom race within
// SEARCH_R.
Search npcs(const Filter& fits, int states = Living, Race race = Race::Wisdom, int r = TreeThingFunc::SEARCH_R) {
  return [=](Tree* t) { return anyOf(TreeThingFunc::FindNpcs(t, r, race, states, [&](Npc* n) { return fits(n); })); };
}

// Derives the names for people from filters(), then adds the searches that need a test of their
// own.
void addPeople(Searches& all) {
  for (auto& [name, fits] : filters()) {
    // Two names are spelled differently in this table: it knows "DizzyVistor" and "VistorBody",
    // while filters(), and so FindCarryable, knows "DizzyVisitor" and "VisitorBody". Both
    // spellings are keys that callers pass in as text.
    std::string key = name == "DizzyVisitor" ? "DizzyVistor" : name == "VisitorBody" ? "VistorBody" : name;
    // The dead must be asked for by state, or the Body tests would be given only living people and
    // never pass.
    all[key] = npcs(fits, key.ends_with("Body") ? Corpses : Living);
    // Adds names such as "CarryableDizzyEnemy". No destination is known at this point, so null is
    // passed in its place; FindCarryable passes a real one.
    if (key.starts_with("Dizzy"))
      all["Carryable" + key] =
          npcs([dizzy = fits](Npc* n) { return dizzy(n) && LingShouMgr::Instance->IsNpcNeedCarry(n, nullptr); });
  }
  all["ComaFriend"] = npcs([](Npc* n) { return n->get_IsAlly() && TreeThingFunc::IsComa(n); });
  all["CanExpelNpc"] = npcs(&Npc::get_CanExpel);
  // Written out instead of going through npcs(), because the test needs the beast as well as the
  // target.
  all["CanAtkEnemy"] = [](Tree* t) {
    return anyOf(TreeThingFunc::FindNpcs(t, TreeThingFunc::SEARCH_R, Race::Wisdom, Living, [t](Npc* n) {
      return n->get_IsEnemyThing() && awake(n) && TreeThingFunc::CanAttack(t->npc, n);
    }));
  };
  all["DfoodNpc"] = npcs([](Npc* n) { return n->get_BodyData()->HasDamage(g_emDamageLable::Dfood); });
  // A person may have no job, and a job no def, so both are tested before TianJie is read.
  all["JieNpc"] = npcs([](Npc* n) {
    JobBase* job = n->JobEngine->get_CurJob();
    return job && job->jobdef && job->jobdef->TianJie > 0;
  });
  // Either the flag is enough, or a broken neck whose kind is Chance. The practice data is read
  // only once IsBrokenNeck holds.
  all["PracticeNpc"] = npcs([](Npc* n) {
    return n->get_IsPlayerThing() &&
           (n->HasSpecialFlag(Flag::FLAG_PRACTIVING) ||
            (n->IsBrokenNeck && n->get_Practice()->neckKind() == g_emGongBottleNeckType::Chance));
  });
  // Takes the living and the dead alike, provided they have equipment. A "Seach" order rules a
  // person out only while it is locked; one that nobody has locked does not.
  all["CanSearch"] = npcs(
      [](Npc* n) {
        Command* order = n->CheckCommandSingle("Seach");
        return n->get_CanSearch() && n->Equip->HasEquip() && !(order && order->get_IsLocked());
      },
      Living | Corpses);
  // Hunting wants live animals and slaughter dead ones, hence the different states for the same
  // race.
  all["CanBeHunting"] = npcs(&Npc::get_CanBeHunting, Living, Race::Animal);
  all["CanBeSlaughter"] = npcs(&Npc::get_CanBeSlaughter, Corpses, Race::Animal);
  // Mood must be below 40, so exactly 40 does not count. Whoever already has the LsHelpPlay mood
  // is skipped, and the radius is Near, not SEARCH_R.
  all["BadMood"] = npcs(
      [](Npc* n) {
        NpcMoodMgr* mood = n->get_MoodData();
        return n->get_IsPlayerThing() && mood && mood->RealMoodValue < 40 && !mood->CheckMood("LsHelpPlay");
      },
      Living, Race::Wisdom, Near);
}

// The nearest that fits, cell by cell.
Thing* scan(Tree* t, int r, g_emThingType type, const std::function<bool(Thing*)>& fits) {
  Thing* found = nullptr;
  // The callback returns true while nothing has been found and false after the first hit, which
  // ends the walk. Without that, a later cell would overwrite the nearer find.
  GridMgr::Inst->DoAroundKey(t->npc->Key, r, [&](int, int key) {
    if (Thing* thing = thingsOf(t).GetThingAtGrid(key, type); thing && fits(thing)) found = thing;
    return !found;
  });
  return found;
}

// A null name or tag becomes an empty Str and a null test lets all items pass. The pointers
// themselves are captured, so callers must pass string literals or others that live as long as the
// table.
Search items(int r, const char* name, const char* tag, bool (*fits)(ItemThing*) = nullptr) {
  return [=](Tree* t) {
    return thingsOf(t).FindItem(t->npc, r, name ? Str(name) : Str(), 0, false, tag ? Str(tag) : Str(), 0, 9999,
                                [=](ItemThing* item) { return !fits || fits(item); });
  };
}

// Looks in the map's SpaceRing first, if there is one, and on the ground within Near only when
// that yields nothing. Stored items need just the label; those on the ground must also be actable.
Search labelled(g_emItemLable label) {
  return [=](Tree* t) -> Thing* {
    auto fits = [=](Thing* item) { return item->def->Item->Lable == label; };
    RemoteStorage* ring = t->npc->get_map()->SpaceRing;
    if (ItemThing* stored = ring ? ring->FindItem({}, {}, 0, 9999, [&](ItemThing* i) { return fits(i); }) : nullptr)
      return stored;
    return scan(t, Near, g_emThingType::Item, [&](Thing* item) { return item->get_Actable() && fits(item); });
  };
}

// Tag and name are captured as copies, since addThings passes strings that it builds in a loop.
// The optional test gets the beast too, which freeBed needs.
Search buildings(int r, const std::string& tag, const std::string& name, bool (*fits)(BuildingThing*, Npc*) = nullptr) {
  return [=](Tree* t) {
    return thingsOf(t).FindBuilding(
        t->npc, r, tag.empty() ? Str() : Str(tag),
        {.test = [&](BuildingThing* b) { return !fits || fits(b, t->npc); }, .name = name.empty() ? Str() : Str(name)});
  };
}
// A bed must have room for another owner and also be one this beast can share.
bool freeBed(BuildingThing* bed, Npc* beast) {
  return bed->HaveFreeOwner() && GameDefine::CanShareThisBed(bed, beast) > 0;
}

void addThings(Searches& all) {
  constexpr int Far = TreeThingFunc::FOOD_R;
  all["Shit"] = items(Near, nullptr, "_SHIT");
  all["HasEssence"] = items(Near, nullptr, "ESSENCE");
  all["Drug"] = labelled(g_emItemLable::Drug);
  all["Cloth"] = labelled(g_emItemLable::Clothes);
  all["Wheat"] = items(Far, "Item_Wheat", nullptr);
  all["Pear"] = items(Far, "Item_Pear", nullptr);
  all["DryMeat"] = items(Far, "Item_Jerky", nullptr);
  all["Laxative"] = items(Near, "Item_Laxative", nullptr);
  all["Meat"] = items(Far, nullptr, "Food", [](ItemThing* i) { return i->def->Item->Lable == g_emItemLable::Meat; });
  all["Cook"] = items(Far, nullptr, "BowlFood", [](ItemThing* i) { return i->TagData->CheckTag("BowlFood") > 0; });
  all["Building"] = buildings(Near, "", "");
  all["BuildingCanAtk"] =
      buildings(Near, "", "", [](BuildingThing* b, Npc*) { return b->def->Building->NoFight <= 0; });
  all["Bed"] = buildings(Anywhere, "Sleep", "", freeBed);
  all["ShitPlace"] = buildings(Anywhere, "_LSSHITPLACE", "LingShouShitPlace");
  all["DogHouse"] = buildings(Anywhere, "_LsDogHouse", "LsDogHouse");
  // For "Nei" this adds "CarryNei", with tag _LSCARRYBODY_NEI and name LSNeiCarryPlace, and
  // "CarryNeiBody", with tag _LSCARRYBODY_NEI_BODY and name LSNeiBodyCarryPlace. Only the tag is
  // in capitals.
  for (std::string whom : {"Vistor", "Incoming", "Enemy", "Wai", "Nei", "Mortal"}) {
    std::string tag = "_LSCARRYBODY_";
    for (char c : whom) tag += char(std::toupper(c));
    all["Carry" + whom] = buildings(Anywhere, tag, "LS" + whom + "CarryPlace");
    all["Carry" + whom + "Body"] = buildings(Anywhere, tag + "_BODY", "LS" + whom + "BodyCarryPlace");
  }
  // Looks no further than 4 cells and accepts HighPlant alone, so smaller plants do not count as
  // trees.
  all["Tree"] = [](Tree* t) {
    return scan(t, 4, g_emThingType::Plant, [](Thing* p) { return p->def->Plant->Kind == g_emPlantKind::HighPlant; });
  };
}

const Searches& findInfos() {
  static const Searches all = [] {
    Searches made;
    addPeople(made);
    addThings(made);
    return made;
  }();
  return all;
}

}  // namespace

// Tells whether the name is known, not whether such a thing is there now.
bool TreeThingFunc::HasTInfo(const Str& k) { return findInfos().contains(k.sv()); }

// Null means either an unknown name or an empty search; HasTInfo tells the two apart.
Thing* TreeThingFunc::FindMatchThing(Tree* t, const Str& findinfoKey) {
  auto search = findInfos().find(findinfoKey.sv());
  return search == findInfos().end() ? nullptr : search->second(t);
}
int TreeThingFunc::FindMatchThingId(Tree* t, const Str& findinfoKey) {
  Thing* found = FindMatchThing(t, findinfoKey);
  return found ? found->ID : 0;
}

AreaBase* TreeThingFunc::FindArea(const Str& areaType) {
  return AreaMgr::Instance->CheckAreaObj([&](AreaBase* area) { return area->def->Name == areaType; });
}

// The order of names is an order of preference: a free "Bed" far away wins over a "DoubleBed"
// close by.
int TreeThingFunc::FindBed(Tree* t) {
  for (auto name : {"Bed", "DoubleBed", "BambooBed"})
    if (Thing* bed = buildings(Anywhere, "", name, freeBed)(t)) return bed->ID;
  return 0;
}

// The beast itself, hidden people and those with the FLAG_BEPICK flag are left out. The radius is
// inclusive, and the caller's check runs last, on those who passed the rest.
List<Ref<Npc>> TreeThingFunc::FindNpcs(Tree* t, int r, g_emNpcRaceType race, int npcStateFlag, const NpcTest& check) {
  Npc* beast = t->npc;
  return thingsOf(t).GetANpcs(race, g_emFightCamp::None, npcStateFlag, [&](Npc* n) {
    return n != beast && n->AtG && !n->Hide && !n->HasSpecialFlag(Flag::FLAG_BEPICK) &&
           GridMgr::Inst->Distance(n->Key, beast->Key) <= float(r) && check(n);
  });
}

// An unknown filter or a null destination gives null. A name ending in "Body" switches the search
// to corpses, and the first match is taken without a draw.
Npc* TreeThingFunc::FindCarryable(Tree* t, Thing* dest, const Str& filter, int r) {
  auto fits = filters().find(filter.sv());
  if (!dest || fits == filters().end()) return nullptr;
  auto found = FindNpcs(t, r, Race::Wisdom, filter.sv().ends_with("Body") ? Corpses : Living,
                        [&](Npc* n) { return fits->second(n) && LingShouMgr::Instance->IsNpcNeedCarry(n, dest); });
  return found.empty() ? nullptr : found[0].get();
}

bool TreeThingFunc::IsComa(Npc* npc) { return npc->CheckHealthState(g_emNpcHealthState::Coma); }
// The second argument is false just for the target that the beast's KillNpc names. A target
// without a FightBody cannot be attacked.
bool TreeThingFunc::CanAttack(Npc* beast, Npc* target) {
  return target->FightBody && target->FightBody->FB_IsVaild(beast, target->ID != beast->KillNpc);
}

}  // namespace Tolvaran

#include "practice/beasts/tree/tree_thing_func.inc"
