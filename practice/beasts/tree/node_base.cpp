/*
 * Carries out what all nodes share. Step spends the budget, gives a replacement the first turn,
 * calls the node's own OnStep and applies the NOT decoration. Stop unwinds whatever is in
 * progress, and the remaining methods turn the node's decorations into data, speech and weight.
 */
#include "practice/beasts/tree/node_base.h"

#include "core/log/assert.h"
#include "core/text/convert.h"
#include "core/text/format.h"
#include "npc/npc.h"
#include "npc/population/race_def.h"
#include "practice/beasts/ling_shou_mgr.h"
#include "practice/beasts/tree/node_pre_condition.h"

namespace Tolvaran {

bool NodeBase::Check() { return NodePreCondition::Check(this); }

NodeBase* NodeBase::get_running() { return replace ? replace->get_running() : rawrunning(); }
NodeBase* NodeBase::get_Root() { return Parent ? Parent->get_Root() : this; }

void NodeBase::AddChild(NodeBase* node) {
  // Stop and get_Root climb by Parent, so a node can hang in one place only.
  GException::G_Assert(!node->Parent, "invalid state");
  Children.Add(node);
  node->Parent = this;
}

NodeState NodeBase::Step(int& cstep) {
  --cstep;
  NodeState state = NodeState::none;
  // Held by its own reference, because the step may change replace, and compared with it
  // afterwards.
  Ref<NodeBase> other = replace;
  if (other) {
    state = other->Step(cstep);
    if (state == NodeState::processing) return state;
    if (replace != other) return NodeState::processing;  // it has set off another handler
    replace = nullptr;
  }
  // After a replacement has ended, a node that was in progress goes on within the same step. One
  // that wasn't takes the replacement's outcome as its own.
  if (!other || rawrunning()) state = OnStep(cstep);
  // NOT swaps success and fail only; processing and none pass unchanged.
  bool ended = state == NodeState::success || state == NodeState::fail;
  return ended && decos.ContainsKey("NOT") ? result(state == NodeState::fail) : state;
}

void NodeBase::Stop() {
  // The deepest node comes first and this node last; with nothing in progress nobody is told.
  for (NodeBase* node = rawrunning(); node && node != Parent; node = node->Parent) node->OnInterrupt();
}

TreeIntermediateData* NodeBase::GetLoadIData(int idx) const {
  Str name = GetLoadV(idx);
  size_t dot = name.sv().find('.');
  if (dot == std::string_view::npos) return Tree->data->GetIData(name);
  // The first dot divides: "A.b.c" reads "b.c" from the tree of race A.
  auto other = Tolvaran::Tree::of(LingShouMgr::Instance->GetRaceLs(Str(name.sv().substr(0, dot))));
  return other ? other->data->GetIData(Str(name.sv().substr(dot + 1))) : nullptr;
}

static Str talkAbout(const LsTalkInfo& info, TreeIntermediateData* about) {
  if (!about) return info.notargettalk;
  // A thing that can no longer be found falls through to the text for no target.
  if (Thing* thing = about->thing()) return formatText(info.thingtalk, thing->GetName());
  if (about->get_IsString()) return formatText(info.stringtalk, about->s);
  if (about->get_IsInt()) return formatText(info.inttalk, about->n);
  if (about->get_IsFloat()) return formatText(info.floattalk, about->f);
  return info.notargettalk;
}

Str NodeBase::GetTalk(const Str& talk) const {
  LsTalkInfo* info = talk.empty() ? nullptr : LingShouMgr::Instance->GetTalkDef(talk);
  Str text = info ? talkAbout(*info, GetLoadIData(1)) : Str();
  return text.empty() ? text : get_npc()->get_Race()->GetSpecTalk(text);
}

void NodeBase::Talk(const Str& talk, float t) const {
  Str text = GetTalk(talk);
  if (!text.empty() && get_npc()->view) get_npc()->view->Say(text, t > 0 ? t : 15);
}

float NodeBase::GetWeight() const {
  // W of 3 gives 3. Without a readable W the -1 leads to the property named by LsW, and W of 0
  // skips that and gives 1.
  float fixed = numberOf(decos.get("W"), 1, -1);
  if (fixed > 0) return fixed;
  Str property = fixed < 0 ? GetDecoV("LsW", 1) : Str();
  return property.empty() ? 1 : LingShouMgr::Instance->GetLsProperty(property, get_npc());
}

float NodeBase::numberOf(const StringArray& ps, int i, float otherwise) {
  return parseFloat(cellOf(ps, i).sv()).value_or(otherwise);
}

g_emNeedType NodeBase::needOf(const StringArray& ps, int i) {
  auto need = parseEnum(findEnum("g_emNeedType"), cellOf(ps, i).sv());
  // A wrong name in a row stops here instead of passing as some other need.
  if (!need) throw std::runtime_error(formatText("{0} is no need", cellOf(ps, i)));
  return g_emNeedType(*need);
}

}  // namespace Tolvaran

#include "practice/beasts/tree/node_base.inc"
