/*
 * Runs a beast's tree, lets events and states interrupt it, and saves and loads where it stands. A
 * round first refreshes the data, then lets a state handler step in, then steps the root; once the
 * root is no longer in progress, the round's data are finished. Events come in between rounds or
 * from nodes and look for a handler from the deepest running node upwards. Jobs report back by
 * node index, and saves use the same indices, so the order of the nodes must not change once a
 * tree is built.
 */
#include "practice/beasts/tree.h"

#include "core/state/raised.h"
#include "npc/npc.h"
#include "npc/npc_steps.h"
#include "practice/beasts/tree/node_base.h"
#include "practice/beasts/tree/node_pre_condition.h"
#include "practice/enums/node_state.h"
#include "things/thing_mgr.h"
#include "work/job_npc_engine.h"

namespace Tolvaran {

constexpr int StepsInARound = 100;

Tree* Tree::of(Npc* beast) { return beast && beast->JobEngine ? beast->JobEngine->get_SearchTree() : nullptr; }

// Needs npc to be set; takes away steps left from before the tree.
void Tree::Start() { npc->RemoveStep<ThingStep::LingShouStepBase>(); }

void Tree::process() {
  data->update();
  // Comes before the root's step, so that an answer to a state takes effect in this same round.
  enterState(data->outState);
  int cstep = StepsInARound;
  if (root->Step(cstep) == NodeState::processing) return;
  data->finishRound();
  npc->RemoveStep<ThingStep::LingShouStepBase>();
}

// --- Events and states ---

// The deepest node in progress is asked first.
bool Tree::doProcessor(Handlers handlers, const std::function<bool(NodeHandler*)>& accepts, NodeEvent* event) {
  // At most one handler answers; the result says whether one did.
  for (NodeBase* cur = root->get_running(); cur; cur = cur->Parent) {
    auto& own = (cur->*handlers).items();
    auto found = std::find_if(own.begin(), own.end(), accepts);
    if (found == own.end()) continue;
    NodeHandler* handler = *found;
    // If the answering tree can't run now, the search goes on with the parent, not with the next
    // handler of this node. Reset handlers have no tree and pass.
    if (handler->node && !handler->node->Check()) continue;
    // Copied only now, so an event that nobody answers leaves the data alone.
    if (event && event->eventtid)
      for (auto& [name, value] : event->eventtid) data->IntermediateData[name] = value;
    if (handler->runstate == NodeHandler::Run::Stacked) {
      cur->replace = handler->node;
    } else if (handler->runstate == NodeHandler::Run::TakeOver) {
      cur->get_Root()->Stop();
      cur->get_Root()->replace = handler->node;
    } else {
      // Reset: the node is stopped and stepped again at once, outside the budget of the round. If
      // it doesn't stay in progress, the root is stopped too.
      int cstep = NodeBase::Unlimited;
      cur->Stop();
      if (cur->Step(cstep) != NodeState::processing) cur->get_Root()->Stop();
    }
    return true;
  }
  return false;
}

// Answers the event here, then passes it to the hearers, whether or not it was answered. A tree
// that is busy with an event isn't handed another this way: if A and B hear each other, B doesn't
// send it back to A.
void Tree::enterEvent(NodeEvent* e) {
  Ref<NodeEvent> keep = e;
  const Raised processing(eventProcessing);
  auto named = [e](NodeHandler* h) { return e->s == (h->checkfun == "CheckTouch" ? Str("Touch") : h->checkfun); };
  doProcessor(&NodeBase::eventProcessor, named, e);
  if (eventBoardcastNpcs)
    for (auto& hearer : eventBoardcastNpcs)
      if (Tree* other = of(hearer); other && !other->eventProcessing) other->enterEvent(e);
}

bool Tree::enterState(NodeOutState* e) {
  auto holds = [&](NodeHandler* h) { return NodePreCondition::CheckOutState(e, this, h->checkfun); };
  return doProcessor(&NodeBase::stateProcessor, holds, nullptr);
}

// A null list keeps the present hearers, an empty one removes them. Ids that find nobody are
// skipped.
void Tree::SetEventBoardcastNpcs(const List<int>& npcids) {
  if (!npcids) return;
  eventBoardcastNpcs = List<Ref<Npc>>::make();
  for (int id : npcids)
    if (auto hearer = Npc::byId(id)) eventBoardcastNpcs.Add(hearer);
}

// --- What jobs report ---

NodeBase* Tree::listening(int nodeIdx) const {
  // Null means that the report is dropped: the job belongs to a loaded game, or the index isn't
  // one of this tree's.
  return clearjob || nodeIdx < 0 || nodeIdx >= nodes.Count() ? nullptr : nodes[nodeIdx].get();
}
void Tree::jobFinish(int nodeIdx, bool did) {
  if (NodeBase* node = listening(nodeIdx)) node->jobFinish(did);
}
void Tree::AddIData(int nodeIdx, int idx, float v) {
  if (NodeBase* node = listening(nodeIdx)) data->AddIData(node->GetSaveV(idx), v);
}

// --- Saves ---

// Handlers are built after their nodes, and stand alone: anything else, which only a script can make, would run in a
// ring.
static bool canReplace(const NodeBase* handler, const NodeBase* node) {
  return handler && handler->NodeIdx > node->NodeIdx && !handler->Parent;
}

// Writes the index and class of the node with those of its parent and replacement, -1 for none, so
// that Load can tell whether the tree is still the same. What SaveData adds, the node's LoadSave
// has to take back.
void Tree::SaveNode(NodeBase* node, TreeSaveData* record) {
  auto saved = make<TreeSaveData::N>();
  saved->I = node->NodeIdx;
  saved->P = node->Parent ? node->Parent->NodeIdx : -1;
  saved->R = canReplace(node->replace, node) ? node->replace->NodeIdx : -1;
  saved->T = Str(node->getClass()->shortName());
  record->D.Add(saved);
  node->SaveData(record);
}

Ref<TreeSaveData> Tree::Save() {
  auto record = make<TreeSaveData>();
  record->D = List<Ref<TreeSaveData::N>>::make();
  std::vector<NodeBase*> queue{root};
  // Goes by index because the queue grows inside the loop.
  for (size_t i = 0; i < queue.size(); ++i) {
    NodeBase* node = queue[i];
    // Leaves out idle nodes together with what is below them.
    if (!node->replace && !node->rawrunning()) continue;
    SaveNode(node, record);
    for (auto& child : node->Children) queue.push_back(child);
    if (canReplace(node->replace, node)) queue.push_back(node->replace);
  }
  record->treeName = treeName;
  record->tdata = data;
  if (eventBoardcastNpcs) {
    record->eventBoardcastNpcs = List<int>::make();
    for (auto& hearer : eventBoardcastNpcs)
      if (hearer) record->eventBoardcastNpcs.Add(hearer->ID);
  }
  return record;
}

// Stops at the first entry that doesn't fit; nodes read before it keep what they were given. A
// record without nodes is fine and restores just the data.
bool Tree::Load(TreeSaveData* record) {
  if (record->tdata) data = record->tdata;
  data->inTree = this;
  if (!record->D) return true;
  for (auto& saved : record->D) {
    if (!saved || saved->I < 0 || saved->I >= nodes.Count() || saved->R >= nodes.Count()) return false;
    NodeBase* node = nodes[saved->I];
    // The index alone proves little: after a change to the description it may belong to another
    // node, so parent and class have to agree as well.
    if (saved->P >= 0 && (!node->Parent || node->Parent->NodeIdx != saved->P)) return false;
    if (saved->T.sv() != node->getClass()->shortName()) return false;
    if (saved->R >= 0) {
      if (!canReplace(nodes[saved->R], node)) return false;
      node->replace = nodes[saved->R];
    }
    if (!node->LoadSave(record)) return false;
  }
  return true;
}

}  // namespace Tolvaran

#include "practice/beasts/tree.inc"
