// Whether a building of a god's city can be had, and paying for it.
#include "assets/tf_mgr.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "game/game_ult.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/property_def.h"
#include "npc/property_mgr.h"
#include "practice/gods/god_practice.h"
#include "practice/npc_practice.h"
#include "practice/practice_mgr.h"
#include "story/messages/msg_show_mgr.h"
#include "things/item_thing.h"
#include "things/thing_mgr.h"
#include "things/things_bag.h"

namespace Tolvaran {

namespace {

using Def = GodCityBuildingDef;

// A line for each demand; those that are not met are red.
struct Demands {
  Str text = "";
  // One unmet demand settles it; later ones can't set it back.
  bool met = true;

  // In a format {0} is the need, {1} what the god has, {2} and {3} wrap the text in red when the
  // demand fails, and {4} and {5} name the thing and the comparison.
  void add(bool ok, const Str& format, const Arg& need, const Arg& has, const Str& what = "", const Str& how = "") {
    met = met && ok;
    text = text + formatText(format, need, has, ok ? "" : "[color=#FF0000]", ok ? "" : "[/color]", what, how);
  }
};

// The sign of GodPenalty picks the test: 50 asks for at least 50, -50 for at most -50, and 0 asks
// nothing.
void addConditions(Demands& demands, Def::ConditionData& condition, Npc& npc) {
  const float penalty = npc.get_Practice()->GodPenalty, limit = condition.GodPenalty;
  if (limit > 0) demands.add(penalty >= limit, TFMgr::Get("{2}天谴大于：{0:F0}({1:F0}){3}\n"), limit, penalty);
  if (limit < 0) demands.add(penalty <= limit, TFMgr::Get("{2}天谴小于：{0:F0}({1:F0}){3}\n"), limit, penalty);
  if (!condition.FiveBase.empty()) {
    const NpcPropertyMgr& own = *npc.PropertyMgr;
    // The order must match both GetFiveBaseNeed and g_emNpcBasePropertyType, as one index serves
    // all three.
    const float has[] = {own.get_Perception(), own.get_Physique(), own.get_Charisma(), own.get_Intelligence(),
                         own.get_Luck()};
    for (int i = 0; i < 5; ++i) {
      const float need = float(condition.GetFiveBaseNeed()[i]);
      // A need of 0 stays unlisted unless the value is negative, which fails it.
      if (need > 0 || has[i] < need)
        demands.add(has[i] >= need, TFMgr::Get("{2}{4}：{0:N1}({1:N1}){3}\n"), need, has[i],
                    GameDefine::GetBasePropertyName(g_emNpcBasePropertyType(i)));
    }
  }
  for (auto& one : condition.Properties) {
    using Test = Def::PropertyCondition;
    // An unknown property counts as 0 and appears under its raw name, so AtLeast 5 fails and
    // AtMost 5 passes.
    PropertyDef* property = PropertyMgr::Instance->GetDef(one->Name);
    const float has = property ? npc.GetProperty(one->Name) : 0;
    const bool fails = (one->Type == Test::Equal && has != one->Value) ||
                       (one->Type == Test::AtLeast && has < one->Value) ||
                       (one->Type == Test::AtMost && has > one->Value);
    const Str how = one->Type == Test::AtLeast  ? TFMgr::Get("大于")
                    : one->Type == Test::AtMost ? TFMgr::Get("小于")
                                                : TFMgr::Get("等于");
    demands.add(!fails, TFMgr::Get("{2}{4}{5}：{0:N1}({1:N1}){3}\n"), one->Value, has,
                property ? property->DisplayName : one->Name, TFMgr::Instance->get_SpaceConnectStr() + how);
  }
}

void addPrice(Demands& demands, const Def::CostData& cost, const GodPractice& god) {
  if (cost.Faith > 0)
    demands.add(god.Faith >= cost.Faith, TFMgr::Get("{2}信仰：{0:F0}({1:F0}){3}\n"), cost.Faith, god.Faith);
  for (auto& item : cost.Items) {
    // Receives how many are missing: with 10 needed and 3 lacking the line shows 7. An empty
    // result from FindItem counts as not enough.
    int lacking = 0;
    const bool enough = !god.me->Bag->FindItem(item->Name, item->Count, lacking).empty();
    ThingDef* def = ThingMgr::Instance->GetDef(g_emThingType::Item, item->Name);
    demands.add(enough, TFMgr::Get("{2}{4}：{0}({1}){3}\n"), item->Count, item->Count - lacking,
                def ? def->get_ThingName() : item->Name);
  }
}

}  // namespace

// A definition with Locked 0 is open from the start; others need their name in UnLockBuildings.
bool GodPractice::IsBuildingUnLock(const Str& name) const {
  return PracticeMgr::Instance->GetGodCityBuildingDef(name)->Locked == 0 || UnLockBuildings.Contains(name);
}

// Returns false for a repeated unlock, so it isn't announced again. The list may be null until the
// first one.
bool GodPractice::UnLockBuilding(const Str& name, bool msg) {
  if (!UnLockBuildings) UnLockBuildings = List<Str>::make();
  if (UnLockBuildings.Contains(name)) return false;
  UnLockBuildings.Add(name);
  Def* def = PracticeMgr::Instance->GetGodCityBuildingDef(name);
  if (msg)
    MsgShowMgr::Instance->tellOfOurs(
        me, TFMgr::Get("{0}解锁神国建筑:[{1}]\n{2}", {me->GetName(), def->DisplayName, def->get_Desc()}), true);
  return true;
}

// Goes on after an unmet demand so that msg lists them all; only a missing level ends it early.
// With a ring below 1 the place isn't judged here.
bool GodPractice::CheckLevelData(const Str& name, int level, InOut<Str> msg, int ring) {
  Def* def = PracticeMgr::Instance->GetGodCityBuildingDef(name);
  Def::LevelData* data = def->levelAt(level);
  if (!data || !data->IsInstalled()) {
    msg = TFMgr::Get("[color=#FF0000]已达到最大等级[/color]");
    return false;
  }
  Demands demands;
  if (ring >= 1 && !def->fitsRing(ring))
    demands.add(false, TFMgr::Get("[color=#FF0000]只能建筑在{0}环到{1}环[/color]\n"),
                GameUlt::Num2Chinese(std::max(def->RingMin, 1)),
                GameUlt::Num2Chinese(std::min(def->RingMax, LastRing)));
  // Only a new building counts against the limit, as an upgrade adds none. With a MaxCount of 2
  // and two standing, allowed is 0 and the demand fails.
  if (level == 0 && def->MaxCount > 0) {
    int allowed = def->MaxCount;
    for (auto& [id, building] : Buildings) allowed -= building->name == name;
    demands.add(allowed > 0, TFMgr::Get("{2}数量限制：{0}({1}){3}\n"), def->MaxCount, std::max(allowed, 0));
  }
  if (data->Population > 0) {
    // An upgrade hands back the old level's people, so going from 10 to 15 only 5 more must be
    // idle. Levels must follow each other without a gap.
    const int need = data->Population - (level > 0 ? def->levelAt(level - 1)->Population : 0);
    const int idle = Population - CostPopulation;
    demands.add(idle >= need, TFMgr::Get("{2}占用神民：{0}({1}){3}\n"), need, idle);
  }
  if (data->Condition) addConditions(demands, *data->Condition, *me);
  if (data->Cost) addPrice(demands, *data->Cost, *this);
  msg = demands.text;
  return demands.met;
}

// Each entry added to obs is a cell id and its mark, 0, 1 or 2. An id outside the city returns
// before any is added.
bool GodPractice::CheckBuildAble(const Str& name, int id, InOut<List<List<int>>> obs, int level) {
  constexpr int Free = 0, Refused = 1, WrongRing = 2;
  if (id < 0 || id > LastCell) return false;
  Def* def = PracticeMgr::Instance->GetGodCityBuildingDef(name);
  Str why;
  // No ring is passed; the loop judges it for each covered cell.
  const bool affordable = CheckLevelData(name, level, why);
  bool possible = true;
  List<List<int>>& marks = obs;  // null: only the answer is wanted
  for (int covered : GetNearlyCellIDs(id, def->Size)) {
    GCityCell* cell = GetCell(covered);
    // Refused outranks WrongRing, so when the level can't be had every covered cell is Refused.
    const int mark = !affordable || !cell || cell->BuildingID > 0 ? Refused
                     : def->fitsRing(GetRing(covered))            ? Free
                                                                  : WrongRing;
    if (marks) marks.Add(List<int>{covered, mark});
    possible = possible && mark == Free;
  }
  return possible;
}

// Takes the price without checking it: CheckLevelData must have agreed first, as in AddBuilding
// and BuildingLevelUp.
void GodPractice::DoCost(const Str& name, int level) {
  Def::LevelData* data = PracticeMgr::Instance->GetGodCityBuildingDef(name)->levelAt(level);
  if (!data || !data->Cost) return;
  Faith -= data->Cost->Faith;
  for (auto& item : data->Cost->Items) {
    int lacking = 0, owed = item->Count;
    // An amount may span stacks: 10 from stacks with 6 and 8 free takes 6, then 4.
    for (auto& stack : me->Bag->FindItem(item->Name, item->Count, lacking)) {
      const int taken = std::min(owed, stack->get_FreeCount());
      stack->SubCount(taken);
      if ((owed -= taken) <= 0) break;
    }
  }
}

}  // namespace Tolvaran
