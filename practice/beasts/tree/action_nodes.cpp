/*
 * Carries out the actions that beasts take as leaves of their trees. ActionNode supplies the
 * course from Enter to Leave, and the simple actions do their work in Enter, on the beast, on the
 * data of its race or on the data of the tree. LastAction links the trees: one beast saves values
 * there and another reads copies of them.
 */
#include "practice/beasts/tree/action_nodes.h"

#include "map/map.h"
#include "map/things_data.h"
#include "npc/ls_data.h"
#include "npc/mind/npc_needs.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/npc_steps.h"
#include "practice/beasts/ling_shou_mgr.h"
#include "practice/enums/node_state.h"

namespace Tolvaran {

bool ActionNode::LoadSave(TreeSaveData* record) {
  // A record that doesn't match what SaveData writes makes Tree::Load give up.
  if (!record->CheckDataCount(0, 1, 0)) return false;
  State = record->ReadInt();
  return true;
}

NodeState ActionNode::OnStep(int&) {
  // Enter runs once for each run of the node. A node loaded with State 1 goes on with Run and
  // isn't entered again.
  if (std::exchange(State, 1) == 0) Enter();
  Run();
  if (!NeedStop()) return NodeState::processing;
  Leave();
  State = 0;
  return NodeState::success;
}

void ActionNode::OnInterrupt() {
  // Leave is called only for a node that was entered, and State goes back to 0 for the next run.
  if (std::exchange(State, 0) == 1) Leave();
}

void StartAutoFun::Enter() {
  // Removes an earlier step first, so that they don't pile up and the new speed counts.
  get_npc()->RemoveStep<ThingStep::AutoAddFun_ForLingShou>();
  auto fun = make<ThingStep::AutoAddFun_ForLingShou>();
  fun->speed = speed;
  get_npc()->AddStep(fun);
}
void StopAutoFun::Enter() { get_npc()->RemoveStep<ThingStep::AutoAddFun_ForLingShou>(); }

void PropertyModify::Enter() {
  if (!property.empty()) get_npc()->PropertyMgr->ModifierProperty(property, addv, addp);
}
void ActionWeightModify::Enter() { LingShouMgr::Instance->AddActionWeight(get_npc(), actionweightname, addv); }
void ActionHappenNode::Enter() { LingShouMgr::Instance->GetLsData(get_npc())->AddHappenAction(action); }
void AddNeedNode::Enter() { get_npc()->Needs->AddNeedValue(needType, v); }
void AddTimeNode::Enter() { get_npc()->LsInfo->AddActionCount(action); }

void AddModifierToAllPlayerNode::Enter() {
  // Walks a copy, so the list may change while modifiers are added.
  for (auto& npc : get_npc()->get_map()->Things->GetActiveNpcs().copy()) npc->AddModifier(modifiername);
}

void AddEventNode::Enter() {
  // Without a race, or with no beast of it to be found, the beast hears its own event.
  Npc* hearer = race.empty() ? nullptr : LingShouMgr::Instance->GetRaceLs(race);
  LingShouMgr::Instance->AddEvent(hearer ? hearer : get_npc(), eventname, get_npc(), "ENpc");
}

void SaveLastAction::InitByDef(const StringArray& ps) {
  // Cells go in pairs of a name to keep and the name it has now; an odd one at the end is ignored.
  for (int i = 1; i + 1 < ps.Count(); i += 2) kvs[ps[i]] = ps[i + 1];
}
void SaveLastAction::Enter() {
  // Starts afresh, so values from an earlier save are gone even if nothing new is found.
  auto kept = Tree->data->LastAction = make<TreeActionSaveData>();
  for (auto& [name, from] : kvs)
    if (auto value = Tree->data->GetIData(from)) kept->savedata[name] = value;
}
void ReadLastAction::Enter() {
  auto other = Tolvaran::Tree::of(LingShouMgr::Instance->GetRaceLs(fromRace));
  if (!other || !other->data->LastAction) return;
  // Copies the values, so that this beast's changes don't reach the other's.
  for (auto& [name, value] : other->data->LastAction->savedata)
    if (value) Tree->data->AddIData(name, value->Copy());
}
void ClearLastAction::Enter() {
  if (Tree->data->LastAction) Tree->data->LastAction->savedata.Clear();
}

}  // namespace Tolvaran

#include "practice/beasts/tree/action_nodes.inc"
