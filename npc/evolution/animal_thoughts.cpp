/*
 * Keeps the thoughts by which an animal comes nearer to human shape. Thoughts made of fragments
 * lie in a current list and a cache; FinishThink turns selected ones that share a fragment into an
 * aggregate, and aggregates make up the final insights. Beside them NoEffectFrag records which
 * fragments came before each aggregate and insight. That record follows from the two lists and is
 * built anew from them after loading.
 */
#include "npc/evolution/animal_thoughts.h"

#include "core/log/log.h"
#include "game/world.h"
#include "npc/evolution/humanoid_evolution_mgr.h"
#include "npc/npc.h"
#include "things/player_news.h"

namespace Tolvaran {

using Mgr = HumanoidEvolutionMgr;

static void addAll(Set<Str>& to, const Set<Str>& frags) {
  for (auto& frag : frags) to.Add(frag);
}

// --- Final nodes ---

Set<Str> ThinkFinal::mainFragments() const {
  auto frags = Set<Str>::make();
  for (auto& aggregate : aggregates) frags.Add(aggregate->frag);
  return frags;
}

// Each fragment with the tag adds its FeatureValue times two scales: that of its aggregate's place
// in the final's combination and that of its own place in the aggregate's. With 0.5, 2 and a value
// of 3 it adds 3. An unknown combination, or a place beyond its types, scales to 0.
float ThinkFinal::GetFragTypeLv(const Str& fragTag) const {
  auto scale = [](const Str& combination, int position) {
    HECombineDef* def = Mgr::Combines.GetDef(combination);
    return def && position < def->Type.Count() ? def->Type[position]->Scale : 0;
  };
  float sum = 0;
  for (int i = 0; i < aggregates.Count(); ++i)
    for (int j = 0; j < aggregates[i]->frags.Count(); ++j) {
      HEFragmentDef* frag = Mgr::Fragments.GetDef(aggregates[i]->frags[j]);
      if (frag && !frag->FeatureTag.empty() && frag->FeatureTag == fragTag)
        sum += scale(Combine, i) * scale(aggregates[i]->Combine, j) * float(frag->FeatureValue);
    }
  return sum;
}

// --- Fragments that have had their effect ---

void NoEffectFragT::Clear() {
  aggregates_.clear();
  finals_.clear();
  all_.Clear();
}

// An entry's before holds what was there ahead of it. For a final that is the fragments of earlier
// finals only; for an aggregate, all recorded so far, and later finals are added as well. After
// final A, aggregate B and final C, the aggregate has A and C before it, and the second final has
// only A.
void NoEffectFragT::AddNoEffectFrag(int key, const Set<Str>& nef) {
  auto before = Set<Str>::make();
  for (auto& entry : entries(key)) addAll(before, entry.own);
  if (key == FLAG_AGG)
    addAll(before, all_);
  else
    for (auto& entry : aggregates_) addAll(entry.before, nef);
  addAll(all_, nef);
  entries(key).push_back({nef, before});
}

// Null if there is no such entry.
Set<Str> NoEffectFragT::GetNoEffectFrag(int key, int idx) const {
  auto& list = key == FLAG_AGG ? aggregates_ : finals_;
  return idx >= 0 && idx < int(list.size()) ? list[idx].before : nullptr;
}

// Takes out just this entry; what it added to the sets of others stays there until Clear.
void NoEffectFragT::RemoveNoEffectFrag(int key, int idx) {
  if (auto& list = entries(key); idx >= 0 && idx < int(list.size())) list.erase(list.begin() + idx);
}

// The last final's before and own together cover all finals recorded up to it, so one look there
// is enough. True means that the fragment is in neither, or that there is no final yet.
bool NoEffectFragT::IsNoEffectFrag(const Str& frag) const {
  return finals_.empty() || !(finals_.back().before.Contains(frag) || finals_.back().own.Contains(frag));
}

void AToHFrom::takeShape(const AToHFrom& from) {
  bodyType = from.bodyType;
  shapeSkills = from.shapeSkills;
  shapeMagics = from.shapeMagics;
  shapeModifiers = from.shapeModifiers;
}

// Order counts: each insight's before is gathered from those already recorded.
void AToHFrom::BuildNoEffectFrag() {
  NoEffectFrag->Clear();
  for (auto& insight : thinkFinals) NoEffectFrag->AddNoEffectFrag(NoEffectFragT::FLAG_FNODE, insight->mainFragments());
}

// --- The mind of an animal ---

void AnimalToHuman::SetConsiderS(int n, Npc* npc) {
  // Setting the same state again does nothing, so the player isn't told twice and the count isn't
  // reset.
  if (std::exchange(ConsiderS, n) == n) return;
  if (n == Waiting) PlayerNews::message(MessageId::WaitsToThink, npc);
  if (n == Gathering) CanThinkCount = 0;
}

// A new list of the same thoughts: callers may remove from the real lists while they go through
// it, and a change to a thought shows in both.
List<Ref<ThinkFrag>> AnimalToHuman::allThoughts() const {
  auto all = thinkFrags.copy();
  all.AddRange(thinkFragCaches);
  return all;
}

ThinkAggregate* AnimalToHuman::FindAgg(const Str& aggCombine) const {
  return thinkAggregates.Find([&](auto& one) { return one->Combine == aggCombine; });
}

ThinkAggregate* AnimalToHuman::FindAgg(const Str& aggCombine, Out<int> index) const {
  ThinkAggregate* found = FindAgg(aggCombine);
  index = thinkAggregates.IndexOf(found);
  return found;
}

void AnimalToHuman::AddThinkAgg(ThinkAggregate* agg) {
  thinkAggregates.Add(agg);
  recordAggregate(agg);
}

void AnimalToHuman::AddThinkFinal(ThinkFinal* final) {
  final->CreateYear = World::Instance->YearCount;
  final->CreateYearDay = World::Instance->YearDayCount;
  thinkFinals.Add(final);
  recordFinal(final);
}

// Apart from AddThinkAgg, as AfterLoad has to record aggregates that are already in the list.
void AnimalToHuman::recordAggregate(ThinkAggregate* agg) {
  NoEffectFrag->AddNoEffectFrag(NoEffectFragT::FLAG_AGG, {agg->frag});
}

void AnimalToHuman::recordFinal(ThinkFinal* final) {
  NoEffectFrag->AddNoEffectFrag(NoEffectFragT::FLAG_FNODE, final->mainFragments());
}

// Within each list the order shapes the record. Between the two it doesn't, since finals recorded
// later are added to the aggregates too.
void AnimalToHuman::AfterLoad() {
  NoEffectFrag->Clear();
  for (auto& insight : thinkFinals) recordFinal(insight);
  for (auto& aggregate : thinkAggregates) recordAggregate(aggregate);
}

void AnimalToHuman::RemoveThink(ThinkFrag* frag) {
  thinkFrags.Remove(frag);
  thinkFragCaches.Remove(frag);
}

void AnimalToHuman::MoveThink_Think2Cache(ThinkFrag* frag) {
  thinkFrags.Remove(frag);
  // By now the thought has left thinkFrags, so it ends up once in the cache either way.
  if (thinkFragCaches.Contains(frag)) return KLog::Err("why try to add same?");
  thinkFragCaches.Add(frag);
}

void AnimalToHuman::MoveThink_Cache2Think(ThinkFrag* frag) {
  thinkFragCaches.Remove(frag);
  thinkFrags.Add(frag);
}

void AnimalToHuman::RemoveThinkInCache(int idx) {
  if (idx >= 0 && idx < thinkFragCaches.Count()) thinkFragCaches.RemoveAt(idx);
}

// Each call takes one off, so a count of 3 lasts through two calls and goes at the third. Thoughts
// in thinkFrags don't fade.
void AnimalToHuman::DeleteCountDown() {
  auto fades = [](auto& one) { return --one->RemoveCountDown < 1; };
  thinkFragCaches.RemoveAll(fades);
  thinkAggregates.RemoveAll(fades);
}

void AnimalToHuman::RemoveAllTState() {
  for (auto& thought : allThoughts()) thought->TState = 0;
}

List<Ref<ThinkFrag>> AnimalToHuman::selectedThoughts() const {
  auto selected = allThoughts();
  selected.RemoveAll([](auto& thought) { return !thought->IsSelected(); });
  return selected;
}

// Counts over all the thoughts together and keeps the fragments that appear at least ThreeToOne
// times.
List<Str> AnimalToHuman::sharedFragments(const List<Ref<ThinkFrag>>& thoughts) {
  Dict<Str, int> counts;
  for (auto& thought : thoughts)
    for (auto& frag : thought->frags) ++counts[frag];
  auto shared = counts.Keys();
  shared.RemoveAll([&](auto& frag) { return counts.get(frag) < ThreeToOne; });
  return shared;
}

// Makes at most one aggregate, from the first shared fragment whose type leads to a combination.
// If none does, the selected thoughts aren't used up, but the round ends all the same.
void AnimalToHuman::FinishThink(Npc* npc) {
  auto selected = selectedThoughts();
  for (auto& frag : sharedFragments(selected)) {
    HEFragmentDef* def = Mgr::Fragments.GetDef(frag);
    Str combination = def ? Mgr::F2A(def->Type) : Str();
    if (combination.empty()) continue;
    HERaceInfoDef* race = Mgr::RaceInfos.GetDef(npc->RaceDefName);
    if (auto aggregate = Mgr::Instance->GetAggregate(selected, combination); aggregate && race) {
      // DeleteCountDown below already takes one off this: with an AggLast of 3, the aggregate
      // leaves this call with 2.
      aggregate->RemoveCountDown = race->AggLast;
      AddThinkAgg(aggregate);
    }
    // They are spent even if no aggregate came of them.
    for (auto& thought : selected) RemoveThink(thought);
    break;
  }
  RemoveAllTState();
  ClearThink();
  DeleteCountDown();
  SetConsiderS(Gathering, npc);
}

}  // namespace Tolvaran

#include "npc/evolution/animal_thoughts.inc"
