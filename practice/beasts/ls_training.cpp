/*
 * Keeps the trained weights of the beasts' actions and derives levels, property values and justice
 * from them. The data are shared by race: GetLsData copies them from a template on first use and
 * works out the derived values once. From then on SetActionWeight stores a weight and, if its
 * level changes, updates those values, tells the beast's tree of a drop and corrects its justice.
 * A weight written past it would leave the derived values as they were.
 */
#include "assets/tf_mgr.h"
#include "game/runtime_var.h"
#include "game/world.h"
#include "npc/ls_data.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "practice/beasts/ling_shou_mgr.h"

namespace Tolvaran {

void LsPropertyExtraInfo::Add(LsPropertyExtraInfo* other) {
  Addv += other->Addv;
  Addp += other->Addp;
  BAddp += other->BAddp;
  BAddv += other->BAddv;
}

// A trained weight goes first, even if it is 0, then the default of the race, then the general
// one. So a weight needs no entry until it changes.
float LsActionDef::GetExp(LsData* data, Npc* npc) const {
  if (data->LsActionWeight && data->LsActionWeight.ContainsKey(Name)) return data->LsActionWeight.get(Name);
  if (npc && RaceDefExp)
    for (auto& own : RaceDefExp)
      if (own->Race == npc->RaceDefName) return float(own->Exp);
  return float(DefExp);
}

// The Exp of a row is where its level ends. With rows of 10, 20 and 30, a weight of 9 gives level
// 1, 10 gives 2, and 20 or more gives 3, whatever the last row says. No rows give 0, and rows
// after the fifth don't count.
int LsActionDef::GetLv(float awv) const {
  const int levels = std::min(LevelUp.Count(), 5);
  for (int i = 0; i < levels; ++i)
    if (float(LevelUp[i]->Exp) > awv) return i + 1;
  return levels;
}
int LsActionDef::GetLv(float awv, Out<Ref<LsActionLv>> lvInfo) const {
  const int level = GetLv(awv);
  // Levels count from 1 and rows from 0; level 0 means that there is no row to give.
  lvInfo = level > 0 ? LevelUp[level - 1] : nullptr;
  return level;
}

int LsFoodNutrition::GetBaseHungryNeed() const { return Npc::GetNeedV(DefName); }

// All beasts of a race know the same.
LsData* LingShouMgr::GetLsData(Npc* npc) {
  Ref<LsData> data = lsData;
  if (npc) {
    data = raceLsData.get(npc->RaceDefName);
    if (!data) {
      raceLsData[npc->RaceDefName] = data = make<LsData>();
      data->CopySerialized(lsData);
    }
  }
  if (data->preInit) return data;
  data->LsProperty = Dict<Str, int>::make();
  // Asks the definition directly: GetActionLevel would call GetLsData again while preInit is still
  // false, without end.
  auto levelOf = [&](const Str& action) {
    LsActionDef* def = GetActionDef(action);
    return def ? def->GetLv(def->GetExp(data, npc)) : 0;
  };
  if (dicLsAction && dicAWV)
    for (auto& [action, def] : dicLsAction)
      if (List<Ref<ActionWeightCValue>> values = dicAWV.get(action))
        for (auto& value : values) data->LsProperty[value->CValue] = value->GetLevelV(levelOf(action));
  data->Fight_FriendSkill_Level = levelOf(LsData::FRIEND_SKILL_CAST_LV_KEY);
  data->Fight_EnemySkill_Level = levelOf(LsData::ENEMY_SKILL_CAST_LV_KEY);
  data->preInit = true;
  return data;
}

float LingShouMgr::GetActionExp(Npc* npc, const Str& action) {
  LsActionDef* def = GetActionDef(action);
  return def ? def->GetExp(GetLsData(npc), npc) : 0;
}
int LingShouMgr::GetActionLevel(Npc* npc, const Str& action) {
  LsActionDef* def = GetActionDef(action);
  return def ? def->GetLv(GetActionExp(npc, action)) : 0;
}

// v is a change, not the new weight: at 40, a v of -5 asks for 35.
void LingShouMgr::AddActionWeight(Npc* npc, const Str& aw, float v) {
  if (LsActionDef* def = GetActionDef(aw)) {
    float before = GetActionExp(npc, aw);
    SetActionWeight(npc, def, before + v, before);
  }
}
void LingShouMgr::SetActionWeight(Npc* npc, const Str& aw, float v) {
  if (LsActionDef* def = GetActionDef(aw)) SetActionWeight(npc, def, v, -1);
}

void LingShouMgr::SetActionWeight(Npc* npc, LsActionDef* def, float v, float before) {
  LsData* data = GetLsData(npc);
  // Has to happen before the store below, after which GetExp returns the new weight. A negative
  // value means that the caller didn't look it up.
  if (before < 0) before = def->GetExp(data, npc);
  if (!data->LsActionWeight) data->LsActionWeight = Dict<Str, float>::make();
  data->LsActionWeight[def->Name] = std::min(std::max(v, float(def->MinExp)), float(def->MaxExp));
  const int old = def->GetLv(before), now = def->GetLv(v);
  // What follows depends on the level alone.
  if (old == now) return;
  if (def->Name == LsData::ENEMY_SKILL_CAST_LV_KEY) data->Fight_EnemySkill_Level = now;
  if (def->Name == LsData::FRIEND_SKILL_CAST_LV_KEY) data->Fight_FriendSkill_Level = now;
  if (List<Ref<ActionWeightCValue>> values = dicAWV.get(def->Name))
    for (auto& value : values) data->LsProperty[value->CValue] = value->GetLevelV(now);
  // Handlers made from "Reset" decorations wait for this name. With a null npc, AddEvent finds no
  // tree and does nothing.
  if (now < old) AddEvent(npc, "LvDown_" + def->Name, nullptr, {});
  if (npc) ResetLingShouJustice(npc);
}

// The beast's own value comes before that of its race. With FreePet set, a property that an action
// governs takes the value of a random level, so two calls may differ.
float LingShouMgr::GetLsProperty(const Str& property, Npc* npc) {
  if (npc && npc->LsInfo && LsData::HasP(property)) return npc->LsInfo->get(property, npc);
  if (RuntimeVar::get_Var()->FreePet >= 1)  // beasts that can't be trained do as they please
    for (auto& [action, values] : dicAWV)
      for (auto& value : values)
        if (value->CValue == property) return float(value->L[World::RandomRange(0, 5)]);
  return float(GetLsData(npc)->LsProperty.get(property));
}

Str LingShouMgr::GetPName(const Str& p) {
  static const Dict<Str, Str> names{{"GrowPercent", "成长值"}, {"NeiDan", "御丹"}, {"ShuFa", "术法"},
                                    {"QiGan", "灵气"},         {"HuTi", "护体"},   {"LingZhi", "灵智"}};
  return names.ContainsKey(p) ? TFMgr::Get(names.get(p)) : Str();
}
Str LingShouMgr::GetPNuName(const Str& p) {
  Str name = GetPName(p);
  // An unknown property stays empty instead of becoming a bare suffix.
  return name.empty() ? name : name + TFMgr::Instance->get_SpaceConnectStr() + TFMgr::Get("营养");
}

// A level outside 1 to 5 gets the text of level 1.
Str LingShouMgr::GetActionExtraDesc(const Str& action, int lv) const {
  LsJobProperty* row = GetLsActionProp(action);
  return row ? row->GetDesc(lv) : Str();
}

int LingShouMgr::GetJustice(Npc* npc) {
  int sum = 0;
  if (dicActionJustice)
    for (auto& [action, row] : dicActionJustice) sum += row->GetJustice(GetActionLevel(npc, action));
  return sum;
}

// Passes on the difference, as the property is changed by an amount: with 9 in addv and a justice
// of 12 it is 3. A second call changes nothing. npc must not be null.
void LingShouMgr::ResetLingShouJustice(Npc* npc) {
  const int justice = GetJustice(npc);
  const Str property = LsData::GetPropertyNameByP("Justice");
  PropertyExData* data = npc->PropertyMgr->GetGetPropertyData(property);
  const float now = data ? data->addv : 0;
  if (now == float(justice)) return;
  npc->PropertyMgr->ModifierProperty(property, float(justice) - now);
  npc->RefreshLsPExtra("Justice", justice, false);
}

// Foods without a nutrition row are ignored, and a known one isn't listed twice.
void LingShouMgr::AddFoodNutrition(const Str& food) {
  if (GetLsFoodNutrition(food) && !knowFoods.Contains(food)) knowFoods.Add(food);
}
void LingShouMgr::ForeachAction(const Action<Str>& doAct) {
  if (dicLsAction)
    for (auto& [name, def] : dicLsAction) doAct(name);
}

}  // namespace Tolvaran
