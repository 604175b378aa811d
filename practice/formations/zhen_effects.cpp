/*
 * Turns the suits and slot links of a formation into effects on people and into numbers. One path
 * hands magics, skills and modifiers to somebody and takes them back in reverse; the other adds up
 * property bonuses from suits and slot suits, and DicValue2ZhenEffectV computes the named values
 * from such sums. slotSuitsOf decides for both which slot suits count. GetEffectValueCoeByChain
 * stands apart: it reads a list of elements such as FillZhenNpcElement makes and weighs a node by
 * its way to the core.
 */
#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "defs/enums/element_relation.h"
#include "fight/fight_body.h"
#include "npc/npc.h"
#include "practice/enums/zhen_suit_type.h"
#include "practice/formations/zhen_mgr.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"

namespace Tolvaran {

// As an active count it passes any RequireCount: a slot suit is decided by its conditions alone.
constexpr int EVERY_EFFECT = 2147483647;

// --- Values ---

void SuitInfo::Add(int v) {
  // Below 0 each call counts, else a value counts once: -1, -1, 3 and 3 leave nCommonCount at 2
  // and vInfo with only 3.
  if (v < 0) {
    ++nCommonCount;
    return;
  }
  if (!vInfo) vInfo = Set<int>::make();
  vInfo.Add(v);
}
void SuitInfo::Clear() {
  if (vInfo) vInfo.Clear();
  nCommonCount = 0;
}

void ZhenEffectV::Set(const Str& name, float v) {
  if (!pValue) pValue = Dict<Str, float>::make();
  pValue[name] = v;
}
void ZhenEffectV::Set(int k, float v) {
  if (!aryIntV) {
    aryIntV = List<float>::make();
    // -1 marks a place not yet filled, so TryGet takes negative values for missing and TempGet
    // looks them up by name again.
    for (int i = 0; i < MaxAryN; ++i) aryIntV.Add(-1);
  }
  aryIntV[k] = v;
}
bool ZhenEffectV::TryGet(int k, Out<float> v) const {
  v = aryIntV ? aryIntV[k] : 0;
  return aryIntV && v >= 0;
}
float ZhenEffectV::TempGet(int k, const Str& sk) {
  float v;
  if (!TryGet(k, v)) Set(k, v = get(sk));
  return v;
}
void ZhenEffectV::Reset() {
  if (pValue) pValue.Clear();
  ResetAryIntV();
}
// Set by name leaves these copies alone, so they must be dropped after such a change before
// TempGet is asked again.
void ZhenEffectV::ResetAryIntV() { aryIntV = nullptr; }

// --- Suits act on people ---

void ZhenMgr::ActiveSuitEffect(const SuitEffects& effects, int activeCount, Npc* npc) {
  if (!effects) return;
  for (auto& effect : effects)
    if (effect->RequireCount <= activeCount) ActiveZhenSuitEffect(effect, npc);
}
void ZhenMgr::DeactiveSuitEffect(const SuitEffects& effects, int activeCount, Npc* npc) {
  if (!effects) return;
  for (int i = effects.Count() - 1; i >= 0; --i)
    if (effects[i]->RequireCount <= activeCount) DeactiveZhenSuitEffect(effects[i], npc);
}

void ZhenMgr::ActiveZhenSuitEffect(ZhenSuitEffect* effect, Npc* npc) {
  switch (effect->SuitType) {
    case g_emZhenSuitType::AddMagic: npc->get_Practice()->AddMagic(effect->SParam1); break;
    case g_emZhenSuitType::AddSkill:
      if (npc->FightBody) npc->FightBody->AddZhenSkill(effect->SParam1, effect->Cost);
      break;
    case g_emZhenSuitType::AddModifier: npc->AddModifier(effect->SParam1, effect->fParam1); break;
    // The type AddZhenProperty does nothing to a person; the function of that name sums it for the
    // formation.
    default: break;
  }
}
void ZhenMgr::DeactiveZhenSuitEffect(ZhenSuitEffect* effect, Npc* npc) {
  switch (effect->SuitType) {
    case g_emZhenSuitType::AddMagic: npc->get_Practice()->RemoveMagic(effect->SParam1); break;
    case g_emZhenSuitType::AddSkill:
      if (npc->FightBody) npc->FightBody->RemoveZhenSkill(effect->SParam1);
      break;
    case g_emZhenSuitType::AddModifier: npc->RemoveModifier(effect->SParam1); break;
    default: break;
  }
}

bool ZhenMgr::CheckZhenSlotCondition(const List<Ref<ZhenSlotSuitCondition>>& conditions,
                                     const Dict<Str, int>& info) const {
  // Without info every link counts 0, which meets only conditions with a Count of 0 or less.
  if (conditions)
    for (auto& condition : conditions)
      if ((info ? info.get(ABLink2K(condition->A, condition->B)) : 0) < condition->Count) return false;
  return true;
}

// The suits that a formation can use now: those that its main node names, and those that every formation can have.
List<Ref<SlotSuitDef>> ZhenMgr::slotSuitsOf(const List<Str>& useable, const Dict<Str, int>& info, bool baseFirst) {
  auto found = List<Ref<SlotSuitDef>>::make();
  auto gather = [&](const List<Str>& names, bool base) {
    if (!names) return;
    for (auto& name : names) {
      SlotSuitDef* def = GetSlotSuitDef(name);
      // The test of Base keeps a base suit that the main node names too from being found twice.
      if (def && (def->Base == 1) == base && CheckZhenSlotCondition(def->Conditions, info)) found.Add(def);
    }
  };
  if (baseFirst) gather(s_lstBaseSlotSuit, true);
  gather(useable, false);
  if (!baseFirst) gather(s_lstBaseSlotSuit, true);
  return found;
}

void ZhenMgr::ActiveZhenSlotSuitEffect(const List<Str>& useable, const Dict<Str, int>& info, Npc* npc) {
  for (auto& def : slotSuitsOf(useable, info, false)) ActiveSuitEffect(def->SuitEffect, EVERY_EFFECT, npc);
}
// Searches anew, so it must get the same names and links that were used for the giving.
void ZhenMgr::DeactiveZhenSlotSuitEffect(const List<Str>& useable, const Dict<Str, int>& info, Npc* npc) {
  auto defs = slotSuitsOf(useable, info, false);
  defs.Reverse();
  for (auto& def : defs) DeactiveSuitEffect(def->SuitEffect, EVERY_EFFECT, npc);
}

// --- What a formation gains ---

void ZhenMgr::FillZhenNpcElement(List<int> npcElement, const List<Ref<Npc>>& npcs, const Set<int>& missnpcidx) {
  npcElement.Clear();
  for (int i = 0; i < npcs.Count(); ++i) {
    Npc* npc = missnpcidx.Contains(i) ? nullptr : npcs[i].get();
    GongDef* gong = npc && npc->get_IsDisciple() ? npc->get_Practice()->get_Gong() : nullptr;
    // One entry for each place, even an empty one, so that indexes stay in step with npcs; -1
    // stands for nobody, or for somebody without an element.
    npcElement.Add(gong ? int(gong->ElementKind) : -1);
  }
}

// The elements along the chain from a node to the core strengthen or weaken each other.
float ZhenMgr::GetEffectValueCoeByChain(const List<int>& npcElement, ZhenShape* shape, int idx, bool getstr,
                                        Out<Str> str) {
  // 0 means that no chain leads to the core; a node that has one starts from a neutral 1.
  if (!shape->shortest_chain_idx || idx < 0 || idx >= shape->shortest_chain_idx.Count()) return 0;
  if (shape->shortest_chain_idx[idx] < 0) return 0;
  auto elementAt = [&](int i) { return i < npcElement.Count() ? npcElement[i] : -1; };
  auto nameOf = [](int element) {
    return element < 0 ? TFMgr::Get("无") : GameDefine::Element2Txt.get(g_emElementKind(element));
  };

  const List<int> chain = shape->chains[shape->shortest_chain_idx[idx]];
  int element = elementAt(idx);
  float factor = 1;
  if (getstr) str += nameOf(element);
  // The chain begins at the core, so the walk goes down to index 0, and each step compares
  // neighbours only. Same and then Contrary give 1.2 * 0.5 = 0.6; a place with -1 leaves the
  // factor alone, both on the way in and on the way out.
  for (int n = chain.IndexOf(idx) - 1; n >= 0; --n) {
    int next = elementAt(chain[n]);
    auto relation = g_emElementRelation::None;
    if (element >= 0 && next >= 0)
      relation = GameDefine::CheckElementRelation(g_emElementKind(next), g_emElementKind(element));
    switch (relation) {
      case g_emElementRelation::Same: factor *= 1.2f; break;
      case g_emElementRelation::Born: factor *= 1.25f; break;
      case g_emElementRelation::Contrary: factor *= 0.5f; break;
      default: break;
    }
    if (getstr) {
      bool bad = relation == g_emElementRelation::Contrary, good = relation == g_emElementRelation::Born;
      str += bad || good ? formatText("[color=#{0}]>[/color]{1}", bad ? "FF0000" : "00FF00", nameOf(next))
                         : formatText(">{0}", nameOf(next));
    }
    element = next;
  }
  return factor;
}

void ZhenMgr::AddZhenProperty(const SuitEffects& effects, int activeCount, Properties suitProperty) {
  if (!effects) return;
  for (auto& effect : effects)
    if (effect->RequireCount <= activeCount && effect->SuitType == g_emZhenSuitType::AddZhenProperty)
      suitProperty[effect->TypeExtra] += effect->fParam1;
}

ZhenMgr::Properties ZhenMgr::GetSuitEffectV(const SuitInfos& suitinfo, int huajieCount) {
  auto sums = Properties::make();
  if (suitinfo)
    for (auto& [name, info] : suitinfo)
      if (ZhenSuitDef* def = GetSuitDef(name)) AddZhenProperty(def->SuitEffect, huajieCount + info->get_Count(), sums);
  // Null when nothing was added; slotp2v skips such sums.
  return sums.empty() ? nullptr : sums;
}

ZhenMgr::Properties ZhenMgr::GetSlotSuitEffectV(ZhenShape* shape, const List<Str>& useable) {
  auto sums = Properties::make();
  for (auto& def : slotSuitsOf(useable, shape->node_slotlink_count, true))
    AddZhenProperty(def->SuitEffect, EVERY_EFFECT, sums);
  return sums.empty() ? nullptr : sums;
}

float ZhenMgr::slotp2v(const Str& p, const List<Properties>& dics) {
  // An empty name gives 0, so a definition without p4 loses its whole growing part and keeps p3.
  if (p.empty()) return 0;
  SlotPropertyDef* def = GetSlotPropertyDef(p);
  float v = def ? def->BaseValue : 0;
  for (auto& sums : dics)
    if (sums) v += sums.get(p);
  return v;
}
float ZhenMgr::GetSlotEffectV_CType1(float bv, const Str& p1, const Str& p2, const Str& p3, const Str& p4,
                                     const List<Properties>& dics) {
  // With p1 at 10, p2 at 2, p3 at 5, p4 at 1.5 and bv at 6 this is 5 + (10 + 2 * 6) * 1.5 = 38.
  return slotp2v(p3, dics) + (slotp2v(p1, dics) + slotp2v(p2, dics) * bv) * slotp2v(p4, dics);
}

Ref<ZhenEffectV> ZhenMgr::DicValue2ZhenEffectV(Zhen* z, const List<Properties>& dics) {
  auto values = make<ZhenEffectV>();
  if (!s_mapSlotPropertyV) return values;
  for (auto& [name, def] : s_mapSlotPropertyV) {
    if (def->Type < 1 || def->Type > 3) continue;
    float grows = def->Type == 1 ? def->BaseV : def->Type == 2 ? float(z->shape->nodes.Count()) : z->fBasePressureValue;
    float v = GetSlotEffectV_CType1(grows, def->p1, def->p2, def->p3, def->p4, dics);
    // Min counts only beside a Max above 0: 38 with a Max of 30 becomes 30, and without a Max the
    // floor is 0 and there is no ceiling.
    values->Set(name, def->Max > 0 ? std::min(std::max(v, def->Min), def->Max) : std::max(v, 0.f));
  }
  return values;
}

}  // namespace Tolvaran
