// Three thoughts that share a fragment make an aggregate; three aggregates make a final node.
#include "npc/evolution/humanoid_evolution_mgr.h"

namespace Tolvaran {

namespace {

using Mgr = HumanoidEvolutionMgr;

// The first fragment stands for the whole aggregate: it is the one whose effects
// ModifyNpcPropertyByThinkFinals applies.
Ref<ThinkAggregate> aggregateOf(const Str& combination, const List<Str>& frags) {
  auto aggregate = make<ThinkAggregate>();
  aggregate->Combine = combination;
  aggregate->frags = frags;
  if (!frags.empty()) aggregate->frag = frags[0];
  return aggregate;
}

Str kindOf(const Str& frag) {
  HEFragmentDef* def = Mgr::Fragments.GetDef(frag);
  return def ? def->Type : Str();
}

// Comparing with the last fragment is enough: CheckMergeFrag asks for equal merge tags, so all the
// chosen ones share a single tag.
bool mayFollow(const List<Str>& chosen, const Str& frag) {
  return chosen.empty() || Mgr::CheckMergeFrag(chosen.last(), frag);
}

// Follows the tree with one fragment of each thought; later fragments first.
void collect(CombineMatchInfo& node, const List<Ref<ThinkFrag>>& thoughts, List<Str>& chosen, Mgr::Aggregates& found) {
  if (chosen.Count() == thoughts.Count()) {
    // chosen is changed again as the search steps back, so the aggregate needs a copy of its own.
    if (!node.Result.empty()) found.Add(aggregateOf(node.Result, chosen.copy()));
    return;
  }
  auto& frags = thoughts[chosen.Count()]->frags;
  for (int i = frags.Count() - 1; i >= 0; --i) {
    auto next = node.Next.get(kindOf(frags[i]));
    if (!next || !mayFollow(chosen, frags[i])) continue;
    chosen.Add(frags[i]);
    collect(*next, thoughts, chosen, found);
    // Takes the fragment back so that the next one of the same thought can be tried in its place.
    chosen.RemoveAt(chosen.Count() - 1);
  }
}

RuleCombineInfo* treesOf(HERaceInfoDef* race) { return race ? Mgr::ruleCombine.get(race->RaceRule) : nullptr; }

}  // namespace

Str HumanoidEvolutionMgr::F2A(const Str& fragmentKind) {
  return fragmentKind == FRAG_SCENE     ? AGG_SCENE
         : fragmentKind == FRAG_TARGET  ? AGG_TARGET
         : fragmentKind == FRAG_EMOTION ? AGG_EMOTION
                                        : Str();
}

// An unknown fragment goes with nothing, not even with itself.
bool HumanoidEvolutionMgr::CheckMergeFrag(const Str& fragA, const Str& fragB) {
  HEFragmentDef *a = Fragments.GetDef(fragA), *b = Fragments.GetDef(fragB);
  return a && b && a->get_MergeTag() == b->get_MergeTag();
}

// The order of the thoughts matters: thought i has to supply the kind in Type[i]. The first
// fragment that fits is taken and not reconsidered, so there is one aggregate or null, whereas the
// search by race below gathers all it can reach.
Ref<ThinkAggregate> HumanoidEvolutionMgr::GetAggregate(const List<Ref<ThinkFrag>>& thinkFrags, const Str& CombineName) {
  HECombineDef* combination = Combines.GetDef(CombineName);
  if (!thinkFrags || !combination || combination->Type.Count() != thinkFrags.Count()) return nullptr;
  auto chosen = List<Str>::make();
  for (int i = 0; i < thinkFrags.Count(); ++i) {
    Str frag = thinkFrags[i]->frags.Find(
        [&](auto& one) { return kindOf(one) == combination->Type[i]->T && mayFollow(chosen, one); });
    if (frag.empty()) return nullptr;
    chosen.Add(frag);
  }
  return aggregateOf(CombineName, chosen);
}

Mgr::Aggregates HumanoidEvolutionMgr::GetAggregate(const List<Ref<ThinkFrag>>& thinkFrags, HERaceInfoDef* raceinfo) {
  Aggregates found;
  auto chosen = List<Str>::make();
  // Without trees for the race's rule, the result is an empty list and not null.
  if (auto trees = treesOf(raceinfo); trees && thinkFrags) collect(*trees->frag2agg, thinkFrags, chosen, found);
  return found;
}

// Walks one step of the tree for each aggregate, in list order, by the T of its combination. Null
// if a step is missing, if a combination is unknown, or if the walk ends at a node without a
// Result.
Ref<ThinkFinal> HumanoidEvolutionMgr::GetThinkFinal(const Aggregates& aggregates, HERaceInfoDef* raceinfo) {
  RuleCombineInfo* trees = treesOf(raceinfo);
  if (!aggregates || !trees) return nullptr;
  CombineMatchInfo* node = trees->agg2final;
  for (auto& aggregate : aggregates) {
    HECombineDef* combination = Combines.GetDef(aggregate->Combine);
    node = combination ? node->Next.get(combination->T).get() : nullptr;
    if (!node) return nullptr;
  }
  if (node->Result.empty()) return nullptr;
  auto insight = make<ThinkFinal>();
  insight->Combine = node->Result;
  insight->aggregates = aggregates;
  return insight;
}

// Builds an insight directly, without asking the trees or comparing merge tags. Each fragment is
// repeated three times, as if three thoughts had shared it, and the aggregates are stored as
// scene, target, emotion, the reverse of the parameters.
Ref<ThinkFinal> HumanoidEvolutionMgr::Frag2FinalNode(const Str& emotion, const Str& target, const Str& scene) {
  auto thrice = [](const char* combination, const Str& frag) { return aggregateOf(combination, {frag, frag, frag}); };
  auto insight = make<ThinkFinal>();
  insight->Combine = "FNode";
  insight->aggregates = {thrice(AGG_SCENE, scene), thrice(AGG_TARGET, target), thrice(AGG_EMOTION, emotion)};
  return insight;
}

}  // namespace Tolvaran
