/*
 * Steps children by different rules and remembers the place, so that a later step resumes the
 * child in progress. ControlNodeBase::OnStep minds the budget and hands on to CStep, which steps
 * children through run or runWhile; these keep runningNode. FirstDecisionNode stands apart and
 * keeps its place in state instead. What SaveData writes, LoadSave reads in the same order.
 */
#include "practice/beasts/tree/control_nodes.h"

#include "core/random/weight_random.h"
#include "defs/enums/npc_specail_flag.h"
#include "practice/beasts/ling_shou_mgr.h"
#include "work/job_npc_engine.h"
#include "work/jobs/beast_life_jobs.h"
#include "work/jobs/job_base.h"
#include "work/jobs/new_job.h"

namespace Tolvaran {

using enum NodeState;

constexpr int Parked = -2;

void ControlNodeBase::SaveData(TreeSaveData* record) {
  record->Write(int(prevStatus));
  record->Write(runningNode.get() == this ? Parked : Children.IndexOf(runningNode));
}

bool ControlNodeBase::LoadSave(TreeSaveData* record) {
  if (!record->CheckDataCount(0, 2, 0)) return false;
  prevStatus = NodeState(record->ReadInt());
  int child = record->ReadInt();
  if (child >= Children.Count()) return false;
  // A negative index other than Parked means that no child was in progress.
  runningNode = child == Parked ? this : child < 0 ? nullptr : Children[child].get();
  return true;
}

NodeBase* ControlNodeBase::rawrunning() {
  return !runningNode ? nullptr : runningNode.get() == this ? this : runningNode->rawrunning();
}

NodeState ControlNodeBase::OnStep(int& cstep) {
  if (!runningNode && cstep <= 0) {
    runningNode = this;
    return processing;
  }
  // A parked node goes on here even if the budget is at zero again. The mark must go before CStep,
  // or WeightRandomNode would take the node for its own child.
  if (runningNode.get() == this) runningNode = nullptr;
  return prevStatus = Children.empty() ? fail : CStep(cstep);
}

// Children aren't told here, since NodeBase::Stop climbs from the deepest node and calls this on
// each.
void ControlNodeBase::OnInterrupt() {
  runningNode = nullptr;
  prevStatus = none;
}

NodeState ControlNodeBase::run(NodeBase* child, int& cstep) {
  NodeState state = child->Step(cstep);
  runningNode = state == processing ? child : nullptr;
  return state;
}

// With goOn as success this is a sequence, as fail a selector. If child 1 was in progress, the
// loop starts at 1 without a new Check, and child 2 is checked before it runs. A failed Check
// counts as the child's fail.
NodeState ControlNodeBase::runWhile(NodeState goOn, int& cstep) {
  const int resumed = Children.IndexOf(runningNode);
  runningNode = nullptr;
  for (int i = std::max(resumed, 0); i < Children.Count(); ++i) {
    NodeState state = i == resumed || Children[i]->Check() ? run(Children[i], cstep) : fail;
    if (state != goOn) return state;
  }
  return goOn;
}

NodeState WeightRandomNode::CStep(int& cstep) {
  // The draw is made once; the chosen child keeps its turn until it ends, and its fail isn't
  // followed by another draw.
  Ref<NodeBase> child = runningNode;
  if (!child)
    child = WeightRander::Random(
        Children, [](auto& node) { return node->Check(); }, 0, [](auto& node) { return node->GetWeight(); });
  return child ? run(child, cstep) : fail;
}

// --- If, then, else ---

void IfElseNode::SaveData(TreeSaveData* record) {
  ControlNodeBase::SaveData(record);
  record->Write(state);
}

bool IfElseNode::LoadSave(TreeSaveData* record) {
  if (!ControlNodeBase::LoadSave(record) || !record->CheckDataCount(0, 1, 0)) return false;
  state = record->ReadInt();
  return state >= 0 && state <= 2;
}

NodeState IfElseNode::CStep(int& cstep) {
  if (Children.Count() < 3) return fail;
  const bool entering = state == 0;
  if (entering) {
    NodeState condition = Children[0]->Check() ? run(Children[0], cstep) : fail;
    if (condition == processing) return processing;
    // Kept before the branch runs, so that later steps go straight to the branch and don't ask the
    // condition again.
    state = condition == success ? 1 : 2;
  }
  NodeState branch = !entering || Children[state]->Check() ? run(Children[state], cstep) : fail;
  // A branch refused by its Check never went through run, so runningNode is cleared here too.
  if (branch != processing) runningNode = nullptr, state = 0;
  return branch;
}

void IfElseNode::OnInterrupt() {
  ControlNodeBase::OnInterrupt();
  state = 0;
}

// --- The player's word ---

constexpr int Idle = 0, Asking = 1, Answered = 2, FirstChild = 3;

void FirstDecisionNode::SaveData(TreeSaveData* record) {
  record->Write(state);
  record->Write(k);
  record->Write(talk);
}

bool FirstDecisionNode::LoadSave(TreeSaveData* record) {
  if (!record->CheckDataCount(2, 1, 0)) return false;
  state = record->ReadInt();
  k = record->ReadString();
  talk = record->ReadString();
  return !k.isNull() && state >= Idle && state < FirstChild + Children.Count();
}

// The question may outlast an interruption. Its answer then counts when the beast comes back to this node.
void FirstDecisionNode::jobFinish(bool) {
  if (state < FirstChild) state = Answered;
}

void FirstDecisionNode::OnInterrupt() {
  int before = std::exchange(state, Idle);
  // Stop begins at rawrunning, which is this node, so the child that follows the answer has to be
  // stopped from here.
  if (before >= FirstChild) Children[before - FirstChild]->Stop();
}

NodeState FirstDecisionNode::OnStep(int& cstep) {
  if (state == Idle && !Tree->data->ReadRecord(k).isNull()) return success;
  // Written before the answer is known, so an interrupted question isn't asked again.
  Tree->data->WriteRecord(k, "1");
  Npc* npc = get_npc();
  if (state == Idle) {
    npc->RemoveSpecialFlag(g_emNpcSpecailFlag::LingShouDecide);  // older games may have left an answer
    auto job = newJob<JobLsDecide>(GetTalk(talk), LingShouMgr::Instance->GetActionByFlag(k));
    job->FromNodeIdx = NodeIdx;
    // Set before the job begins, so that a jobFinish during the start isn't overwritten.
    state = Asking;
    npc->JobEngine->BeginChildJob(job);
    return processing;
  }
  if (state == Asking && npc->JobEngine->get_CurJob()) return processing;
  if (state < FirstChild) {
    // 0 and 1 stay, 5 becomes 2, and so does -1, which is huge as unsigned.
    int answer = int(std::min(unsigned(npc->CheckSpecialFlag(g_emNpcSpecailFlag::LingShouDecide)), 2U));
    npc->RemoveSpecialFlag(g_emNpcSpecailFlag::LingShouDecide);
    state = Idle;
    if (Children.Count() != 3 || !Children[answer]->Check()) return success;
    state = FirstChild + answer;
  }
  NodeState outcome = Children[state - FirstChild]->Step(cstep);
  if (outcome != processing) state = Idle;
  return outcome;
}

}  // namespace Tolvaran

#include "practice/beasts/tree/control_nodes.inc"
