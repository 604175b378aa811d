// The definitions and tables of Settings/LingShou.
#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "core/text/format.h"
#include "defs/def_table.h"
#include "defs/defs_loader.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "online/player_cosmetics_mgr.h"
#include "practice/beasts/ling_shou_mgr.h"
#include "practice/beasts/ls_tree_info.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

void LingShouMgr::LoadSetting() {
  LoopManager::LoadSetting();
  DefsLoader::LoadTabFolder("Settings/LingShou/FoodNutrition", 2, dicFoodNutri);
  DefsLoader::LoadTabFolder("Settings/LingShou/Justice", 2, dicActionJustice);
  DefsLoader::LoadTabFolder("Settings/LingShou/RebornBuild", 2, dicLsRaceInfo);
  DefsLoader::LoadXmlInheritDefs<DefsBase<LsRaceInfoDef>>("Settings/LingShou/LsRace", dicRacePossible);
  DefsLoader::LoadXmlInheritDefs<DefsBase<LsActionDef>>("Settings/LingShou/Action", dicLsAction);
  DefsLoader::LoadXmlInheritDefs<DefsBase<LsActionTypeDef>>("Settings/LingShou/ActionType", dicActionType);
  DefsLoader::LoadXmlInheritDefs<DefsBase<LsPropertyExtraDef>>(
      "Settings/LingShou/Extra", dicPropertyExtra, {.each = [](LsPropertyExtraDef* def, auto) {
        PlayerCosmeticsMgr::Instance()->LoadInUsingCosmetics(g_emCosmeticsType::LsAnimal, def);
      }});
  // Made afresh because the rows below are appended to lists; loading again into the old
  // dictionary would enter each value twice.
  dicAWV = Dict<Str, List<Ref<ActionWeightCValue>>>::make();
  for (auto row : DefsLoader::LoadTabFolder("Settings/LingShou/CValue", 2)) {
    auto value = make<ActionWeightCValue>();
    value->CValue = row["CValue"];
    value->L = List<int>::make();
    // Level 1 lands at index 0 and level 5 at index 4, which is the order GetLevelV counts on when
    // it subtracts 1 from the level.
    for (auto level : {"L1", "L2", "L3", "L4", "L5"}) value->L.Add(row.Get<int>(level));
    auto& ofAction = dicAWV[row["ActionWeight"]];
    // The first row of an action finds no list yet, so one is made before the row goes in.
    if (!ofAction) ofAction = List<Ref<ActionWeightCValue>>::make();
    ofAction.Add(value);
  }
  DefsLoader::LoadTabFolder("Settings/LingShou/State", 2, dicStateInfo);
  DefsLoader::LoadTabFolder("Settings/LingShou/Event", 2, dicEventInfo);
  DefsLoader::LoadTabFolder("Settings/LingShou/Job2Action", 2, dicJobp2Action);
  DefsLoader::LoadTabFolder("Settings/LingShou/Fun", 2, dicFunTypeInfo);
  DefsLoader::LoadTabFolder("Settings/LingShou/CD", 2, dicLsCD);
  DefsLoader::LoadTabFolder("Settings/LingShou/Jobp", 2, dicJobProp);
  DefsLoader::LoadTabFolder("Settings/LingShou/Talk", 2, dicTalkInfo);
  DefsLoader::LoadTabFolder("Settings/LingShou/FoodType", 2, dicFoodTypeSummary);
  dicAction2Flag = Dict<Str, Str>::make();
  dicFlag2Action = Dict<Str, Str>::make();
  for (auto row : DefsLoader::LoadTabFolder("Settings/LingShou/Flag2Action", 2)) {
    Str action = row["Action"], flag = row["Flag"];
    // A row is entered in both directions and so needs both names. When names repeat, the later
    // row wins: with A to x and then B to x, both actions give x, but x gives only B.
    if (action.empty() || flag.empty()) continue;
    dicAction2Flag[action] = flag;
    dicFlag2Action[flag] = action;
  }
  dicTreeInfo = Dict<Str, Ref<LsTreeInfo>>::make();
  ModsMgr::Instance->LoadTxts("Settings/LingShou/Tree",
                              [this](const std::string& text, const Str& flag) { _LoadTree(text, flag); });
}

void LingShouMgr::CheckSetting() {
  // This only reports. A row whose action has no definition stays in the table, and GetJobpAction
  // still returns that name.
  for (auto& [jobp, row] : dicJobp2Action)
    if (!GetActionDef(row->Action))
      KLog::Err("jobp:{0} Action:{1} rJob:{2} Error! No Action", jobp, row->Action, row->RJob);
}

void LingShouMgr::_LoadTree(const Str& txt, const Str& frommod) {
  // One text may hold several trees. They are stored by tname, so a tree loaded later replaces an
  // earlier one of the same name.
  for (auto& tree : LsTreeInfo::Parse(txt, frommod)) dicTreeInfo[tree->tname] = tree;
}

// An unknown tree is logged and still comes back as null, so the caller has to check.
LsTreeInfo* LingShouMgr::GetTreeInfo(const Str& treeName) const {
  LsTreeInfo* info = dicTreeInfo.get(treeName);
  if (!info) KLog::Err("No Tree {0}", treeName);
  return info;
}

Str LingShouMgr::GetJobpAction(const Str& jobp) const {
  JobPAction* row = dicJobp2Action.get(jobp);
  return row ? row->Action : Str();
}
// RJob takes the place of the job only where the row names one. A job without a row, or with an
// empty RJob, comes back unchanged.
Str LingShouMgr::GetRealJobp(const Str& jobp) const {
  JobPAction* row = dicJobp2Action.get(jobp);
  return row && !row->RJob.empty() ? row->RJob : jobp;
}

List<Str> LingShouMgr::GetActionListOfType(const Str& type) const {
  List<Str> actions = dicLsAction.Keys();
  // The names are the keys of dicLsAction itself, which is why the definition is used without a
  // null check.
  actions.RemoveAll([&](const Str& action) { return GetActionDef(action)->Type != type; });
  return actions;
}

LsActionDef* LingShouMgr::GetActionDef(const Str& action) const { return DefsLoader::GetDef(action, dicLsAction); }
LsActionTypeDef* LingShouMgr::GetActionType(const Str& type) const { return DefsLoader::GetDef(type, dicActionType); }
// Scripts get a table whose lookups go through DefsLoader::GetDef, the same way GetRacePossible
// takes.
Ref<DefTable> LingShouMgr::get_RacePossibleV() {
  return tableForScripts(dicRacePossible, [](const Str& race) { return DefsLoader::GetDef(race, dicRacePossible); });
}
LsRaceInfoDef* LingShouMgr::GetRacePossible(const Str& race) const { return DefsLoader::GetDef(race, dicRacePossible); }
LsFoodNutrition* LingShouMgr::GetLsFoodNutrition(const Str& food) const { return dicFoodNutri.get(food); }
Str LingShouMgr::GetRaceBdTag(const Str& race) const {
  LsRaceInfo* info = GetLsRaceInfo(race);
  return info ? info->bdtag : Str();
}

LsPropertyExtraLv* LingShouMgr::FindExtra(const Str& k, int value, const Str& race) const {
  LsPropertyExtraDef* def = DefsLoader::GetDef(k, dicPropertyExtra);
  if (!def || !def->RaceExtra) return nullptr;
  // The race's own entry wins over the one without a race wherever the two stand in the list. They
  // are not merged, so an own entry has to carry all its levels.
  LsRacePropertyExtra *own = nullptr, *others = nullptr;
  for (auto& extra : def->RaceExtra) {
    if (extra->Race.empty())
      others = extra;
    else if (extra->Race == race)
      own = extra;
  }
  LsRacePropertyExtra* levels = own ? own : others;
  if (!levels || levels->Lv.empty()) return nullptr;
  // The first level with MaxV above the value is taken, so the list has to rise by MaxV. With
  // limits 10, 20 and 30, a value of 10 gives the second level, and 30 or more falls through to
  // the last.
  for (auto& level : levels->Lv)
    if (level->MaxV > value) return level;
  return levels->Lv.last();
}

// --- Food ---

Dict<int, List<Str>> LingShouMgr::GetTypeFood(const Str& foodType) const {
  auto byLevel = Dict<int, List<Str>>::make();
  for (auto& [name, food] : dicFoodNutri) {
    if (food->Type != foodType) continue;
    // A level gets a key only when some food has it, so readers must ask ContainsKey before they
    // index, as GetFoodTypeDetailDesc does.
    if (!byLevel.ContainsKey(food->Lv)) byLevel[food->Lv] = List<Str>::make();
    byLevel[food->Lv].Add(name);
  }
  return byLevel;
}

Str LingShouMgr::GetFoodTypeName(const Str& foodType) const {
  LsFoodTypeSummary* type = dicFoodTypeSummary.get(foodType);
  return type ? type->DisplayName : Str();
}

Str LingShouMgr::GetFoodTypeDetailDesc(const Str& foodType) const {
  LsFoodTypeSummary* type = dicFoodTypeSummary.get(foodType);
  if (!type) return {};
  // Each heading stands at the index of its level, 0 to 2, and the loop below covers just these
  // three.
  const Str headings[]{TFMgr::Get("低级：{0}。\n"), TFMgr::Get("中级：{0}。\n"), TFMgr::Get("高级：{0}。\n")};
  auto byLevel = GetTypeFood(foodType);
  Str text = "";
  for (int level = 0; level < 3; ++level) {
    // A level without food is left out together with its heading.
    if (!byLevel.ContainsKey(level)) continue;
    Str names = "";
    for (auto& food : byLevel[level])
      if (ThingDef* def = ThingMgr::Instance->GetDef(g_emThingType::Item, food))
        names = names + (names.empty() ? "" : ",") + def->get_ThingName();
    text = text + Str(formatText(headings[level], names));
  }
  return text + type->Desc;
}

}  // namespace Tolvaran
