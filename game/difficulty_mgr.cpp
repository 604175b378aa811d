/*
 * Reads the settings for difficulty, rules and levels, and applies a chosen set of rules to a
 * game. InitConfig fills the definition tables, in which the other methods look names up. For a
 * new game Init turns the names of rules in the DifficultyPack into a RuntimeVar, a sum of points
 * and a level; for a save, Load takes the RuntimeVar from the file, and AfterLoad works out points
 * and level again. OnBeginRun then brings recipe costs in line and settles what a load has left
 * over. The rules in force are static, so a new game has to set them anew.
 */
#include "game/difficulty_mgr.h"

#include "assets/tf_mgr.h"
#include "core/log/assert.h"
#include "core/log/log.h"
#include "core/tables/members.h"
#include "defs/building_data.h"
#include "defs/def_table.h"
#include "defs/enums/thing_type.h"
#include "defs/item_data.h"
#include "defs/npc_damage_pack_unit.h"
#include "defs/thing_def.h"
#include "engine/scene/scenes.h"
#include "game/enums/constraint_type.h"
#include "game/game_watch.h"
#include "game/immortal_achievement_def.h"
#include "game/kinds_of_game.h"
#include "game/scenes.h"
#include "game/world.h"
#include "lua/lua_mgr.h"
#include "mods/mod_faults.h"
#include "save/records/sl_difficult.h"
#include "save/records/sl_eventdriver.h"
#include "save/records/sl_game.h"
#include "story/events/game_event_mgr.h"
#include "story/events/map_story_mgr.h"
#include "things/thing_mgr.h"
#include "world/fight_maps/travellers.h"
#include "world/outer/places_mgr.h"
#include "world/schools/school_schedule_mgr.h"

namespace Tolvaran {

Ref<DifficultyMgr> DifficultyMgr::Instance;
Dict<Str, Ref<DifficultyLabelDef>> DifficultyMgr::defs;
DefLoaderT<DefsBase<ImmortalConstraintDef>, ImmortalConstraintDef> DifficultyMgr::IConstraints;
DefLoaderT<DefsBase<ImmortalAchievementDef>, ImmortalAchievementDef> DifficultyMgr::IAchievement;
DefLoaderT<DefsBase<ImmortalLevelDef>, ImmortalLevelDef> DifficultyMgr::ILevel;
DefLoaderT<DefsBase<DifficultySetDef>, DifficultySetDef> DifficultyMgr::IDifficultySet;
List<Str> DifficultyMgr::ImmortalConstraintC;
std::vector<std::pair<Str, int>> DifficultyMgr::SortedLevels;
Set<Str> DifficultyMgr::Constraints = Set<Str>::make();
int DifficultyMgr::ImmortalPoint = 0;
Str DifficultyMgr::ConstraintLevel;
Str DifficultyMgr::ConstraintLevelDisplayName;
int DifficultyMgr::ConstraintRate = 0;
Set<DLC> DifficultyMgr::ClosedDLC = Set<DLC>::make();

Str DifficultyMgr::get_Desc() const { return TFMgr::Get("难度管理器"); }

Ref<DefTable> DifficultyMgr::get_IConstraints() { return tableForScripts(IConstraints); }
Ref<DefTable> DifficultyMgr::get_IAchievement() { return tableForScripts(IAchievement); }
Ref<DefTable> DifficultyMgr::get_ILevel() { return tableForScripts(ILevel); }
Ref<DefTable> DifficultyMgr::get_IDifficultySet() { return tableForScripts(IDifficultySet); }

constexpr const char* ConstraintFolder = "World/Immortal/Constraint";

// A rule that can't be set would take all others that the player has chosen with it.
static void leaveOutUnreadable(ImmortalConstraintDef* def, const ImmortalConstraintDef*) {
  // Only rules from mods are tested; for one of the game's own an unreadable value makes
  // applyConstraint throw.
  if (def->FromMod.empty() || !def->PSet) return;
  Ref trial = new RuntimeVar;
  def->PSet.RemoveAll([&](auto& set) {
    auto member = trial->getClass()->find(set->P);
    // A comma anywhere makes the value unfit, so "1,5" is reported and dropped. A P that names no
    // field is kept, because applyConstraint passes over it.
    const bool isDecimalComma = set->V.sv().find(',') != std::string_view::npos;
    if (!member || !member->field || (!isDecimalComma && readText(*member->type, set->V, member->place(trial))))
      return false;
    ModFaults::tellOf(def->FromMod, formatText("{0}: {1} can't be {2}", def->Name, set->P, set->V), ConstraintFolder,
                      def->Name);
    return true;
  });
}

void DifficultyMgr::InitConfig() {
  // The tables outlive a game, so a second call returns here unless ReloadSettings asks for a
  // fresh read.
  if (defs && !GameWatch::Instance()->ReloadSettings) return;
  KLog::Dbg("Load DifficultyLabel");
  loadLabels();
  KLog::Dbg("Load DifficultyLabel Count:{0}", defs.Count());
  IConstraints.LoadDef(std::string("Settings/") + ConstraintFolder, {.each = leaveOutUnreadable});
  loadAchievements();
  ILevel.LoadDef("Settings/World/Immortal/ImmortalLevel");
  IDifficultySet.LoadDef("Settings/World/DifficultySet");
  // Both steps look names up in the tables, so they come after the loads.
  sortSettings();
  indexAchievements();
}

// A label needs values to choose from. One that a mod has without any, perhaps for another title, gets the former ones.
void DifficultyMgr::loadLabels() {
  constexpr const char* Folder = "World/DufficultyLabel";
  // Keeps for each name the last list that wasn't empty as the definitions are read, so that it is
  // still there when a later definition of that name has none.
  auto values = Dict<Str, List<Ref<DifficultyLabelDef::ValueData>>>::make();
  DefsLoader::LoadXmlInheritDefs<DifficultyLabelDefs>(std::string("Settings/") + Folder, defs,
                                                      {.each = [&](DifficultyLabelDef* def, auto) {
                                                        if (!def->Values.empty()) values[def->Name] = def->Values;
                                                        for (auto& value : def->Values) value->nameInFile = value->Name;
                                                      }});
  // Runs over a copy, because a label for which no list was ever found is removed on the way.
  // HasLabelDef then denies it.
  for (auto& [name, unused] : defs.copy()) {
    Ref def = DefsLoader::GetDef(name, defs);
    if (!def->Values.empty()) continue;
    ModFaults::tellOf(def->FromMod, formatText("{0} has no Values to choose from", name), Folder, name);
    def->Values = values.get(name);
    if (!def->Values) defs.Remove(name);
  }
}

// What the player has to do for an achievement is the game's to say: a mod's rule could always hold, and he would keep
// what it gives him.
void DifficultyMgr::loadAchievements() {
  constexpr const char* Folder = "World/Immortal/Achievement";
  // Used twice, as mods can get in by two ways: mayReplace keeps them from replacing a definition
  // of the game, and the loop below removes those that they add under new names.
  const auto isOfGame = [](ImmortalAchievementDef* def) {
    if (def->FromMod.empty()) return true;
    const std::string fault = formatText("{0}: only the game has rules for achievements", def->Name);
    return ModFaults::tellOf(def->FromMod, fault, Folder, def->Name), false;
  };
  IAchievement.LoadDef(std::string("Settings/") + Folder,
                       {.mayReplace = [&](auto def, auto) { return isOfGame(def); }});
  for (auto& def : IAchievement.ForEachKey().Values())
    if (!isOfGame(def)) IAchievement.RemoveDef(def->Name);
}

static void dropUnknown(const Str& group, List<Str>& members) {
  // A missing list stays missing: which of Collection and Selector is there tells what sort of
  // group a rule is.
  if (!members) return;
  auto known = List<Str>::make();
  for (auto& name : members)
    if (DifficultyMgr::IConstraints.GetDef(name))
      known.Add(name);
    else
      KLog::Err("{0}: there is no rule {1}", group, name);
  members = known;
}

// Groups of which one is chosen come first, the latest foremost; then those that need all their members.
void DifficultyMgr::sortSettings() {
  ImmortalConstraintC = List<Str>::make();
  // If the groups with a Selector are read as A, B and those with a Collection as C, D, the list
  // becomes B, A, C, D. Rules that aren't ImmortalOnly or belong to neither sort stay out of it,
  // but their members are checked before that.
  for (auto& [name, unused] : IConstraints.ForEachKey()) {
    auto def = IConstraints.GetDef(name);
    dropUnknown(name, def->Collection);
    dropUnknown(name, def->Selector);
    if (def->get_CType() != ConstraintType::Immortal) continue;
    if (def->Collection)
      ImmortalConstraintC.Add(name);
    else if (def->Selector)
      ImmortalConstraintC.Insert(0, name);
  }
  SortedLevels.clear();
  for (auto& [name, unused] : ILevel.ForEachKey()) SortedLevels.emplace_back(name, ILevel.GetDef(name)->Point);
  // GetFitImmortalLevel and GetMaxImmortalLevelPoint rely on rising points.
  std::stable_sort(SortedLevels.begin(), SortedLevels.end(), [](auto& a, auto& b) { return a.second < b.second; });
}

void DifficultyMgr::Init() {
  Instance = this;
  RuntimeVar::set_Var(nullptr);
  if (DifficultyPack* pack = GameWatch::Instance()->DifPack) {
    SetRuntimeVar(pack->Constraints);
    ParseDriverImmortalConstraints(pack->Constraints);
    ParseClosedDLC(pack->ClosedDLC, pack->DifPackVersion);
  } else {
    // ParseDriverImmortalConstraints takes a reference and replaces Constraints before it reads
    // the names, so without the copy it would find its own new, empty set.
    ParseDriverImmortalConstraints(Set<Str>(Constraints));  // those from home, as they are called now
  }
}

// Neither the rules nor the points are written here: AfterLoad takes the names from the DifPack in
// EventDriver and counts again.
void DifficultyMgr::Save(SL_GAME* data) {
  data->DImmortal = RuntimeVar::get_Var()->forSave();
  data->slDifficult = new SL_Difficult;
  data->slDifficult->ac = ac;
}

void DifficultyMgr::Load(SL_GAME* data) {
  // Held here because set_Var below replaces it, while takeOverStart still needs it.
  Ref former = RuntimeVar::get_Var();
  RuntimeVar::set_Var(data->DImmortal);
  RuntimeVar::get_Var()->Load();
  RuntimeVar::get_Var()->takeOverStart(former);
  ac = data->slDifficult ? data->slDifficult->ac : nullptr;
  if (!ac) ac = new ImmortalAchievementC;
}

void DifficultyMgr::AfterLoad(SL_GAME* data) {
  DifficultyPack* pack = data->EventDriver ? data->EventDriver->DifPack : nullptr;
  // A save without a pack has no rules and 0 points. The rules come first, as nameHarms and
  // MakeAlreadyFailAndUnlock go by them.
  ParseDriverImmortalConstraints(pack ? pack->Constraints : nullptr);
  nameHarms();
  ParseClosedDLC(pack ? pack->ClosedDLC : nullptr, pack ? pack->DifPackVersion : 0);
  // The exchange empties the request, so it serves for one load. Each name is taken out of the
  // pack too, since ParseClosedDLC reads the closed ones from there. Only packs that were closed
  // are kept for reopenPacks.
  for (DLC opened : std::exchange(GameWatch::Instance()->OpenDLC, nullptr)) {
    if (pack) pack->ClosedDLC.Remove(findEnum("DLC")->nameOf(int(opened)));
    if (ClosedDLC.Remove(opened)) readOpenDLC.Add(opened);
  }
  MakeAlreadyFailAndUnlock();
  loadedFrom_ = isPartyAway() ? Source::Journey : Source::File;
}

// Older saves count the harms of the land without saying which they are.
void DifficultyMgr::nameHarms() {
  auto& harms = RuntimeVar::get_Var()->EnvDamage;
  // One named harm is enough to leave the list alone. Otherwise it is filled again from the rules
  // in force, which lets RemovePBiemeDamage find harms by name.
  if (harms.empty() || std::ranges::any_of(harms, [](auto& harm) { return !harm->Name.empty(); })) return;
  harms.Clear();
  for (auto& name : Constraints)
    if (auto def = IConstraints.GetDef(name)) harms.AddRange(def->PBiomeDamage);
}

void DifficultyMgr::OnBeginRun() {
  if (!inAdventure()) RuntimeVar::get_Var()->endStart();  // there the party only comes once the map runs
  RefreshImmortalDifficulty();
  settleLoaded();
  reopenPacks();
  pointOutSouthMount();
}

// A sect that has been told of the south, but knows no way there, learns of the way now.
void DifficultyMgr::pointOutSouthMount() {
  constexpr int ToldOfSouth = 2, WayToSouth = 9000;
  if (SchoolScheduleMgr::Instance && SchoolScheduleMgr::Instance->IsSchoolScheduleFinish(ToldOfSouth) &&
      !MapStoryMgr::Instance->HasSecret(WayToSouth) && PlacesMgr::Instance->IsLocked("Place_SouthMount"))
    MapStoryMgr::Instance->AddSecret(WayToSouth, true);
}

void DifficultyMgr::reopenPacks() {
  for (DLC pack : readOpenDLC)
    LuaMgr::Instance->NpcDoLua(nullptr, "GameMain:GetMod('_OpenDLC'):OpenDLC(pack)",
                               {{"pack", Str(formatText("{0}", pack))}});
}

DifficultyLabelDef* DifficultyMgr::GetLabelDef(const Str& name) {
  GException::G_Assert(HasLabelDef(name), name);
  return DefsLoader::GetDef(name, defs);
}

Ref<EventDriverDef> DifficultyMgr::MakeDriver(DifficultyPack* pack) {
  Ref driver = GameEventMgr::Instance->GetNewDriverDef("Template");
  auto take = [&](float EventDriverDef::*member, const char* label, int index = 0) {
    driver.get()->*member = pack->GetSelectValue(label, index);
  };
  take(&EventDriverDef::ThunderAddion, "ThunderAddion");
  take(&EventDriverDef::FightDifficultCoefficient, "FightDifficultCoefficient");
  take(&EventDriverDef::GrowAddp, "LiveDifficulty");
  // Takes a second number from the same label: place 0 went to GrowAddp, place 1 goes to DropAddp.
  take(&EventDriverDef::DropAddp, "LiveDifficulty", 1);
  take(&EventDriverDef::BaseMood, "BaseMood");
  take(&EventDriverDef::WorkAddp, "WorkAddp");
  take(&EventDriverDef::PracticeAddp, "PracticeAddp");
  take(&EventDriverDef::TreeExpAddtion, "TreeExpAddtion");
  take(&EventDriverDef::AverageTimePerEvent, "AverageTimePerEvent");
  take(&EventDriverDef::DoubleRate, "DoubleRate");
  take(&EventDriverDef::TripleRate, "TripleRate");
  take(&EventDriverDef::BlankWeight, "BlankWeight");
  take(&EventDriverDef::MapExploringAddp, "MapExploringAddp");
  // A type may go without labels of its own: the value from the template stays unless the pack has
  // a selection for the type's name with, say, "_IntervalMin" and such a label exists.
  for (auto& type : driver->Types)
    for (auto [member, suffix] : {std::pair(&EventDriverTypeData::ProtectTime, "_ProtectTime"),
                                  {&EventDriverTypeData::IntervalMin, "_IntervalMin"},
                                  {&EventDriverTypeData::IntervalMax, "_IntervalMax"}})
      if (std::string label = type->Name.str() + suffix; pack->HasLableSelect(label) && HasLabelDef(label))
        type.get()->*member = pack->GetSelectValue(label);
  // Sorted last, since the loop may have changed IntervalMax; the longest comes first.
  driver->Types.Sort([](auto& a, auto& b) { return a->IntervalMax > b->IntervalMax; });
  return driver;
}

void DifficultyMgr::SetRuntimeVar(const Set<Str>& constraints) {
  // Null constraints end with no var set, so no rule of a former game stays in force. After this
  // call get_Var gives the fresh var that the rules are applied to.
  RuntimeVar::set_Var(nullptr);
  if (!constraints) return;
  Ref var = RuntimeVar::get_Var();
  RuntimeVar::set_Var(nullptr);  // rules that can't be read leave none half in force
  for (auto& name : constraints)
    if (auto def = IConstraints.GetDef(name)) applyConstraint(var, def);
  RuntimeVar::set_Var(var);
}

// Order matters for PSet, where a later rule overwrites the value of an earlier one, while plants,
// buildings, animals and harms are added to those already there.
void DifficultyMgr::applyConstraint(RuntimeVar* var, ImmortalConstraintDef* def) {
  for (auto& set : def->PSet) {
    auto member = var->getClass()->find(set->P);
    if (member && member->field && !readText(*member->type, set->V, member->place(var)))
      throw std::invalid_argument(formatText("{0}: {1} can't be {2}", def->Name, set->P, set->V));
  }
  for (auto& flag : def->PFlag) {
    // A flag "X" gives X = 1 and NO_X = -1. RemoveRuntimePFlag takes back both.
    var->RuntimeFlag[flag] = 1;
    var->RuntimeFlag["NO_" + flag] = -1;
  }
  for (auto& plant : def->PPlant) var->AddPlants.Add(plant);
  for (auto& building : def->PBuild) var->AddBuildings.Add(building);
  var->Animals.AddRange(def->PAnimal);
  var->EnvDamage.AddRange(def->PBiomeDamage);
}

void DifficultyMgr::ParseDriverImmortalConstraints(const Set<Str>& constraints) {
  Constraints = Set<Str>::make();
  ImmortalPoint = 0;
  for (auto& name : constraints) {
    // A name without a definition, say from a mod that is no longer there, stays among the rules
    // but adds no points.
    Constraints.Add(name);
    if (auto def = IConstraints.GetDef(name)) ImmortalPoint += def->Point;
  }
  ConstraintLevel = GetFitImmortalLevel(ImmortalPoint);
  auto level = ILevel.GetDef(ConstraintLevel);
  ConstraintLevelDisplayName = level ? level->DisplayName : nullptr;
  ConstraintRate = level ? level->Rate : 0;
}

// The same sum as in ParseDriverImmortalConstraints, but it leaves the running game alone, so it
// can be asked about rules that aren't in force.
Str DifficultyMgr::GetDriverImmortalConstraints(const Set<Str>& constraints) {
  if (!constraints) return nullptr;
  int points = 0;
  for (auto& name : constraints)
    if (auto def = IConstraints.GetDef(name)) points += def->Point;
  auto level = ILevel.GetDef(GetFitImmortalLevel(points));
  return level ? level->DisplayName : nullptr;
}

// Walks up through the rising points and keeps the last level that is reached: with levels from 0,
// 10 and 25 points, 12 gives the second. Below the lowest the result stays unset.
Str DifficultyMgr::GetFitImmortalLevel(int point) {
  Str fit;
  for (auto& [name, least] : SortedLevels)
    if (least <= point) fit = name;
  return fit;
}

bool DifficultyMgr::IsConstraintActive(ImmortalConstraintDef* def, const Test& func) {
  bool unused = false;
  return IsConstraintActive(def, func, unused);
}

// If func is given, it answers for a name instead of Constraints. A group is judged by its
// members, not by its own name: of three members with two active, a Collection is inactive and a
// Selector active, and hasActiveChild is true for both. A rule without members leaves it false.
bool DifficultyMgr::IsConstraintActive(ImmortalConstraintDef* def, const Test& func, Out<bool> hasActiveChild) {
  auto active = [&](const Str& name) { return func ? func(name) : IsConstraintActive(name); };
  hasActiveChild = false;
  if (!def->Collection && !def->Selector) return active(def->Name);
  auto& members = def->Collection ? def->Collection : def->Selector;
  int count = int(std::count_if(members.begin(), members.end(), active));
  hasActiveChild = count > 0;
  return def->Collection ? count == members.Count() : count > 0;
}

void DifficultyMgr::ParseClosedDLC(const Set<Str>& dlcs, int version) {
  ClosedDLC = Set<DLC>::make();
  if (version < 1 || Engine::Scenes::active() == SceneNameDef::MainMenu) return;
  for (auto& name : dlcs)
    if (auto pack = findEnum("DLC")->find(name)) ClosedDLC.Add(DLC(*pack));
}

void DifficultyMgr::RemoveRuntimePFlag(const Str& flag) {
  RuntimeVar::get_Var()->RuntimeFlag.Remove(flag);
  RuntimeVar::get_Var()->RuntimeFlag.Remove("NO_" + flag);
}

void DifficultyMgr::RemovePBiemeDamage(const Str& name) {
  auto harms = RuntimeVar::get_Var()->EnvDamage;
  // Goes from the end, because RemoveAt moves the later ones down by a place.
  for (int i = harms.Count() - 1; i >= 0; --i)
    if (harms[i]->Name == name) harms.RemoveAt(i);
}

void DifficultyMgr::RefreshImmortalDifficulty(RuntimeVar*) {
  RuntimeVar::get_Var();
  scaleRecipes();
}

// The definitions outlive the game, so every game sets them anew.
void DifficultyMgr::scaleRecipes() {
  // Sets the factor instead of multiplying by it, so a second run with 1.5 leaves 1.5, not 2.25.
  auto scale = [](ThingBeMadeData* recipe, float by) {
    if (!recipe) return;
    recipe->CostStuffScale = by;
    for (auto& cost : recipe->CostItems) cost->countscale = by;
  };
  auto& var = *RuntimeVar::get_Var();
  for (auto& [name, def] : ThingMgr::s_mapThingDefs.get(int(g_emThingType::Item)))
    if (def->Item && def->Item->Elixir) scale(def->Item->BeMade, var.RefineDanCostScale);
  for (auto& [name, def] : ThingMgr::s_mapThingDefs.get(int(g_emThingType::Building)))
    if (def->Building) scale(def->Building->BeMade, var.BuildMatCostScale);
}

}  // namespace Tolvaran

#include "game/difficulty_mgr.inc"
