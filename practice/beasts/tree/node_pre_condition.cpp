/*
 * Answers named questions about the world for the trees. A registry maps names to functions of two
 * sorts: conditions, which test a row of a node and may store what they find in the tree's data,
 * and states, which return an id. Names that it lacks go to the searches of TreeThingFunc and then
 * to the scripts. NodePreCondition::Check works through a node's rows with the first sort, while
 * CheckOutState uses the second and remembers the ids.
 */
#include "practice/beasts/tree/node_pre_condition.h"

#include <map>

#include "core/text/convert.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/npc_race_type.h"
#include "defs/enums/npc_specail_flag.h"
#include "game/world.h"
#include "map/areas/area_base.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/ls_data.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "practice/beasts/ling_shou_mgr.h"
#include "practice/beasts/tree/node_base.h"
#include "practice/beasts/tree/tree_thing_func.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "things/thing_mgr.h"
#include "world/outer/places_mgr.h"

namespace Tolvaran {

namespace {

using Find = TreeThingFunc;
using Row = const StringArray&;
using Holds = std::function<bool(NodeBase*, Row)>;
using Seen = std::function<int(Tree*)>;  // an id

constexpr int Near = 20;

// Stores the find under the name in the given cell and tells whether there was one. Finding
// nothing leaves an earlier datum under that name as it was. A row without the cell still tests,
// since AddIData ignores an empty name.
bool keep(NodeBase* node, Row p, Object* found, int cell = 2) {
  if (found) node->Tree->data->AddIData(cellOf(p, cell), found);
  return found;
}
ThingsData& thingsOf(NodeBase* node) { return *node->get_npc()->get_map()->Things; }

Npc* withoutModifier(NodeBase* node, Row p, bool practising) {
  // Cell 3 names the modifier, so a shorter row finds nobody.
  if (p.Count() < 4) return nullptr;
  auto found = Find::FindNpcs(node->Tree, 9999, g_emNpcRaceType::Wisdom, 1, [&](Npc* n) {
    if (n->PropertyMgr->FindModifier(p[3])) return false;
    // For practising, only disciples with the practice flag count, and those of the Body kind are
    // left out.
    return !practising || (n->get_IsDisciple() && n->HasSpecialFlag(g_emNpcSpecailFlag::FLAG_PRACTIVING) &&
                           n->get_GongKind() != g_emGongKind::Body);
  });
  return found.empty() ? nullptr : found[0].get();
}

// Of the kind that the player has chosen for it, the plain or the best first.
ItemThing* findFood(NodeBase* node) {
  LingShouMgr* beasts = LingShouMgr::Instance;
  LsData* own = node->get_npc()->LsInfo;
  List<Str> types = beasts->GetAllFoodType();
  if (types.empty()) return nullptr;
  auto foods =
      beasts->GetTypeFood(types[own->EatTypeIdx >= 0 && own->EatTypeIdx < types.Count() ? own->EatTypeIdx : 0]);
  // The levels come in the order of EatSort, and the first food found ends the search; levels
  // without food are passed over.
  for (int level : beasts->GetEatSortK(own->EatSort))
    if (foods.ContainsKey(level))
      for (auto& name : foods.get(level))
        if (ItemThing* food = thingsOf(node).FindItem(node->get_npc(), Find::FOOD_R, name)) return food;
  return nullptr;
}

Npc* anyExplorer() {
  // The draw below needs at least one entry.
  if (!PlacesMgr::Instance || PlacesMgr::Instance->MapExplors.empty()) return nullptr;
  auto& away = PlacesMgr::Instance->MapExplors;
  return Npc::byId(away[World::RandomRange(0, away.Count())]->NpcID);
}

class Registry {
 public:
  // The transparent std::less<> lets find take a string_view without building a std::string.
  std::map<std::string, Holds, std::less<>> conditions;
  std::map<std::string, Seen, std::less<>> states;

  // addOthers has to come last, because it also removes the entries that the other steps leave
  // under the empty name.
  Registry() {
    addSearches();
    addPeople("Outer", "NotDisciple", "NotDisciple", "CarryWai");
    addPeople("Inner", "Disciple", "Disciple", "CarryNei");
    // The search key is spelled "Vistor" and the filter "Visitor": HasDizzyVisitor looks for
    // "DizzyVistor". These strings have to match the names that TreeThingFunc is asked for, so
    // they can't be evened out here alone.
    addPeople("Visitor", "Visitor", "Vistor", "CarryVistor");
    addPeople("Incoming", "Incoming", "Incoming", "CarryIncoming");
    addPeople("Enemy", "Enemy", "Enemy", "CarryEnemy");
    // Mortals get the carrying checks only, without those for the dizzy and the dead that
    // addPeople adds.
    addCarrying("Mortal", "CarryMortal");
    addOthers();
  }

 private:
  // Adds a search under its names as a condition and as a state; either may be empty.
  void search(const std::string& condition, const std::string& state, const std::string& key) {
    // Both functions hold their own copy of the key, as they outlive this call.
    conditions[condition] = [=](NodeBase* n, Row p) { return keep(n, p, Find::FindMatchThing(n->Tree, key)); };
    states[state] = [=](Tree* t) { return Find::FindMatchThingId(t, key); };
  }
  void area(const std::string& condition, const std::string& state, const char* type) {
    // The type is captured as a bare pointer, so it must be text that lasts, such as a literal.
    conditions[condition] = [=](NodeBase* n, Row p) { return keep(n, p, Find::FindArea(type)); };
    // No area gives 0, which CheckOutState takes as not found.
    states[state] = [=](Tree*) { return Find::FindArea(type) ? Find::FindArea(type)->ID : 0; };
  }

  void addSearches() {
    for (std::string key : {"Shit", "Drug", "Wheat", "Pear", "DryMeat", "Meat", "Cook"})
      search("Has" + key, "Check" + key, key);
    for (std::string key : {"ShitPlace", "Tree", "DogHouse"}) search("Has" + key, "", key);
    search("HasBuildingToAtk", "CheckBuildingToAtk", "BuildingCanAtk");
    search("HasClothToAtk", "CheckClothToAtk", "Cloth");
    search("HasOuterDisipleToAtk", "CheckOuter", "NotDisciple");
    search("HasInnerDisipleToAtk", "CheckInner", "Disciple");
    search("HasVisitorToAtk", "CheckVisitor", "Visitor");
    search("HasIncomingToAtk", "CheckIncoming", "Incoming");
    search("HasEnemyToAtk", "CheckCanAtkEnemy", "CanAtkEnemy");
    // With no condition name the function lands under the empty key, where the next such call
    // replaces it.
    search("", "CheckEnemy", "Enemy");
    search("", "CheckDeath", "ComaFriend");
    search("HasPick", "", "CanSearch");
    search("HasBodyToKill", "", "CanBeSlaughter");
    // A condition in spite of its name; CheckOutState doesn't find it among the states.
    search("CheckBadMood", "", "BadMood");
    search("HasToy", "", "Shit");
    area("HasStorage", "CheckStorageAreaID", "Storage");
    area("HasFarm", "CheckFarmAreaID", "Plant");
    area("HasDFarm", "", "DisciplePlant");
    states["CheckBed"] = Find::FindBed;
    conditions["HasBed"] = [](NodeBase* n, Row p) {
      // FindBed yields an id, which is turned into the thing so that keep can store it.
      return keep(n, p, ThingMgr::Instance->FindThingByID(Find::FindBed(n->Tree)));
    };
  }

  // Checks, filters and searches each spell a kind of people in their own way.
  void addPeople(const std::string& who, const std::string& filter, const std::string& key, const std::string& place) {
    // For "Outer" this gives HasDizzyOuter and CheckDizzyOuter, which search for
    // "DizzyNotDisciple"; the body checks below search for "NotDiscipleBody".
    search("HasDizzy" + who, "CheckDizzy" + who, "Dizzy" + key);
    search("Has" + who + "Body", "Check" + who + "Body", key + "Body");
    search("Has" + who + "Dest", "", place);
    search("Has" + who + "DestBody", "", place + "Body");
    search("", "CheckCarryableDizzy" + who, "CarryableDizzy" + key);
    conditions["HasCarryableDizzy" + who] = [=](NodeBase* n, Row p) {
      TreeIntermediateData* given = p.Count() > 3 ? n->Tree->data->GetIData(p[2]) : nullptr;
      Thing* dest = given ? as<BuildingThing>(given->thing()) : nullptr;
      return keep(n, p,
                  dest ? Find::FindCarryable(n->Tree, dest, "Dizzy" + filter, Near)
                       : Find::FindMatchThing(n->Tree, "CarryableDizzy" + key));
    };
    // These names are built from the filter, not from who: for "Outer" they end in NotDisciple.
    addCarrying(filter, place);
  }

  void addCarrying(const std::string& who, const std::string& place) {
    for (std::string dead : {"", "Body"}) {
      // "Disciple" gives HasCarryableDestDisciple with the filter "DizzyDisciple", then
      // HasCarryableDestDiscipleBody with "DiscipleBody". The place gets the same ending, so the
      // dead have destinations of their own.
      std::string name = "HasCarryableDest" + who + dead, filter = dead.empty() ? "Dizzy" + who : who + dead;
      conditions[name] = [=](NodeBase* n, Row p) {
        Thing* dest = Find::FindMatchThing(n->Tree, place + dead);
        // Whoever is to be carried goes under the name in cell 2 and the destination under that in
        // cell 3. The destination is stored only if there is someone to carry.
        return keep(n, p, Find::FindCarryable(n->Tree, dest, filter, Find::SEARCH_R)) && keep(n, p, dest, 3);
      };
      states[name] = [=](Tree* t) {
        Npc* found = Find::FindCarryable(t, Find::FindMatchThing(t, place + dead), filter, Near);
        return found ? found->ID : 0;
      };
    }
  }

  void addOthers() {
    auto& all = conditions;
    all["HasFood"] = [](NodeBase*, Row) { return true; };
    // Asks whether there is a record, not what it says. FirstDecisionNode writes its record when
    // it begins to ask, so this may hold before the player has answered.
    all["HasDecision"] = [](NodeBase* n, Row p) { return p.Count() > 2 && !n->Tree->data->ReadRecord(p[2]).isNull(); };
    all["CheckCD"] = [](NodeBase* n, Row p) {
      // Cell 3 may give the waiting time; without a readable number the -1 makes TreeData::CheckCD
      // look up the usual one.
      return p.Count() > 2 && n->Tree->data->CheckCD(p[2], parseReal(cellOf(p, 3).sv()).value_or(-1));
    };
    // Partly a matter of chance, so two checks in a row may differ.
    all["CheckLastDecision"] = [](NodeBase* n, Row) { return n->Tree->data->CheckDecisionRPassTime(); };
    // Cell 2 is the race to compare with here, not a name to store under.
    all["CheckRace"] = [](NodeBase* n, Row p) { return n->get_npc()->RaceDefName == cellOf(p, 2); };
    all["HasModifier"] = [](NodeBase* n, Row p) {
      return p.Count() > 2 && n->get_npc()->PropertyMgr->FindModifier(p[2]);
    };
    all["FindNoModifier"] = [](NodeBase* n, Row p) { return keep(n, p, withoutModifier(n, p, false)); };
    all["FindNoModifierPracticeDisciple"] = [](NodeBase* n, Row p) { return keep(n, p, withoutModifier(n, p, true)); };
    all["FindFood"] = [](NodeBase* n, Row p) { return keep(n, p, findFood(n)); };
    all["FindTagItem"] = [](NodeBase* n, Row p) {
      return p.Count() > 3 && keep(n, p, thingsOf(n).FindItem(n->get_npc(), 50, {}, 0, true, p[3]));
    };
    all["FindItem"] = [](NodeBase* n, Row p) {
      return p.Count() > 3 && keep(n, p, thingsOf(n).FindItem(n->get_npc(), 50, p[3]));
    };
    all["HasUsedTomb"] = [](NodeBase* n, Row p) {
      // Owners may be empty, so that is asked before the first one is looked at.
      auto ours = [](BuildingThing* b) { return !b->Owners.empty() && b->Owners[0]->get_IsPlayerThing(); };
      return keep(n, p, thingsOf(n).FindBuilding(n->get_npc(), 9999, "Bury", {.test = ours, .anyOwner = true}));
    };
    // Drawn anew at each check, so a repeated check may store another person.
    all["ExploreNpc"] = [](NodeBase* n, Row p) { return keep(n, p, anyExplorer()); };
    all["HasRaceLs"] = [](NodeBase* n, Row p) {
      return p.Count() > 3 && keep(n, p, LingShouMgr::Instance->GetRaceLs(p[3]));
    };
    // Otherwise a row with an empty check name would run whichever search was added last under it.
    conditions.erase("");
    states.erase("");
  }
};

const Registry& registry() {
  // Built at the first use and shared by all trees from then on; nothing changes it afterwards.
  static const Registry made;
  return made;
}

bool holds(NodeBase* node, Row p) {
  Str name = cellOf(p, 1);
  auto& known = registry().conditions;
  // The registry goes first, so its entry wins over a TreeThingFunc search of the same name.
  if (auto check = known.find(name.sv()); check != known.end()) return check->second(node, p);
  if (Find::HasTInfo(name)) return keep(node, p, Find::FindMatchThing(node->Tree, name));
  // Any result but null counts as a yes from the script.
  return !LingShouMgr::Instance->callScript("GameUlt.CheckPreConditionCheck", node, name, p).isNull();
}

// Under which name scripts find what a check has found. Most go by their own.
const Str& keyOf(const Str& check) {
  static const std::map<std::string_view, Str> others{
      {"CheckDeath", "Death"},          {"CheckClothToAtk", "Cloth2Atk"},      {"CheckBuildingToAtk", "Build2Atk"},
      {"CheckFarmAreaID", "FindPlant"}, {"CheckStorageAreaID", "FindStorage"}, {"CheckDryMeat", "CheckEneDryMeat"},
  };
  auto other = others.find(check.sv());
  // May return the argument itself, so the reference is good only as long as the name passed in.
  return other == others.end() ? check : other->second;
}

}  // namespace

bool NodePreCondition::Check(NodeBase* node) {
  // Rows are tested in order and the first that fails ends the check, but finds already stored
  // stay, even that of a CNOT row which fails by finding something. No rows means yes.
  for (auto& row : node->preCondition)
    if (holds(node, row) == (row[0] == "CNOT")) return false;
  return true;
}

bool NodePreCondition::CheckOutState(NodeOutState* state, Tree* tree, const Str& name) {
  auto& known = registry().states;
  auto check = known.find(name.sv());
  // Names left to the scripts bypass the ids kept below.
  if (check == known.end() && !Find::HasTInfo(name))
    return !LingShouMgr::Instance->callScript("GameUlt.CheckOutStateCheck", state, name, tree).isNull();
  bool changes = name.sv().starts_with("HasCarryableDest");  // with everyone who is carried there
  const Str& key = keyOf(name);
  // 0 stands both for not yet searched and for nothing found, so only a find spares the next
  // search. If CheckDeath finds id 37, it is kept under "Death" and the next call returns true at
  // once.
  int id = changes ? 0 : state->GetKvs(key);
  if (id == 0) id = check == known.end() ? Find::FindMatchThingId(tree, name) : check->second(tree);
  state->kvs[key] = id;
  return id > 0;
}

}  // namespace Tolvaran
