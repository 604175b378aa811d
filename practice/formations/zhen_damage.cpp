/*
 * Spreads a hit on a formation over the ling of its members, wears its stability down and takes
 * out members who can't go on. HitZhen makes a revealed member pay alone and otherwise shares the
 * damage; who fails goes to BrokenZhenNode, and the whole may end in CancelZhen. Ling lost by the
 * core becomes stability points in OnZhenLingAdd, and ReduceStability may in turn reveal members,
 * who then lose the cover of the others. The suit effects rest on the core, so they are given,
 * taken back and, after a load, compared and given again here.
 */
#include "assets/tf_mgr.h"
#include "core/json/json.h"
#include "defs/enums/npc_specail_flag.h"
#include "fight/damage_info.h"
#include "fight/fight_body.h"
#include "game/sine_vfx_mgr.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "npc/npc.h"
#include "npc/npc_body_data.h"
#include "npc/npc_property_mgr.h"
#include "practice/enums/zhen_suit_type.h"
#include "practice/formations/zhen_mgr.h"
#include "things/enums/damage_source.h"

namespace Tolvaran {

using Flag = g_emNpcSpecailFlag;

bool ZhenMgr::IsZhenNodeReveal(Zhen* z, Npc* npc) const { return z->revealNpcIds && z->revealNpcIds.Contains(npc->ID); }

float ZhenMgr::HitZhen(Zhen* z, float v, DamageInfo* info, Npc* hit) {
  if (v <= 0) return v;
  // Breaking or cancelling may let go of the last other reference, while z is still read below.
  Ref<Zhen> keep = z;
  if (IsZhenNodeReveal(z, hit) && hit != z->coreNpc) {
    float rest = 0;
    if (hit->CostLingFromDamage(v, info, rest)) BrokenZhenNode(z, hit, {});
    v = rest;
  } else {
    // All pay alike, the weakest first: what one can't pay the others do.
    if (info && info->Source != g_emDamageSource::Thunder) v *= z->get_EffectDamageP();
    auto members = z->npcInZhen.copy();
    members.Sort([](auto& a, auto& b) { return a->get_LingV() < b->get_LingV(); });
    auto empty = List<Ref<Npc>>::make();
    // Each pays an equal part of what is still open. If one ling paid for one damage, 90 on
    // members with 10, 50 and 100 would go so: the first owes 30, pays 10 and hands 20 back,
    // leaving 80; the others pay 40 each. What the last can't pay stays in v and is returned.
    for (int k = 0, count = members.Count(); k < count; ++k) {
      float share = v / float(count - k), rest = 0;
      v -= share;
      if (!members[k]->CostLingFromDamage(share, info, rest)) continue;
      v += rest;
      empty.Add(members[k]);
    }
    for (auto& npc : empty) BrokenZhenNode(z, npc, {.goesOn = true});
    if (z->get_NeedBroken()) CancelZhen(z, true);
  }
  if (!z->get_NeedBroken()) z->coreNpc->FightBody->OnBeReduceDamage(info ? info->get_From() : nullptr);
  return v;
}

// --- Stability ---

void ZhenMgr::OnZhenLingAdd(Zhen* z, float add, Npc*) {
  if (add > 0 || !z->coreNpc) return;
  // A point is 4% of the core's greatest ling. With 1000 it is 40: 30 already stored and a loss of
  // 60 make 90, so 2 points go to ReduceStability and 10 stay in fCoreCostLing for next time.
  const float lost = z->fCoreCostLing - add, point = 0.04f * z->coreNpc->get_MaxLing();
  if (lost < point || point <= 0) {
    z->fCoreCostLing = lost;
    return;
  }
  const float points = std::floor(lost / point);
  z->fCoreCostLing = lost - points * point;
  ReduceStability(z, points);
}

void ZhenMgr::ReduceStability(Zhen* z, float reduce) {
  // Taken from the stability before this loss: 60 with a loss of 2 gives each hidden member a
  // chance of 0.1. At 0 or below it is 1, which also keeps the division valid.
  const float chance = z->fStability > 0 ? 3 / z->fStability * reduce : 1;
  for (auto& npc : z->npcInZhen.copy())
    if (!IsZhenNodeReveal(z, npc) && World::RandomRate(chance)) RevealNode(z, npc);
  z->fStability -= reduce;
}
void ZhenMgr::AddStability(Zhen* z, float add) {
  if (z) z->fStability = std::max(0.f, std::min(z->fStability + add, z->get_fTotalStability()));
}

// --- Members show themselves ---

void ZhenMgr::RevealNode(Zhen* z, Npc* npc) {
  if (!npc || npc == z->coreNpc || npc->ID == z->aryZhenNpcId[0]) return;
  z->RevealTime = World::Instance->TolSecondD;
  if (!z->npcInZhen.Contains(npc)) return;
  if (!z->revealNpcIds) z->revealNpcIds = Set<int>::make();
  z->revealNpcIds.Add(npc->ID);
  npc->AddModifier("Zhen_RevealEffect");
  npc->PutDownFightBody();
}

void ZhenMgr::RevealNode(Zhen* z, float rate) {
  if (!World::RandomRate(rate)) return;
  if (z->revealNpcIds.empty()) return RevealNode(z, z->RandomNpc(true));
  // The 1 is the core, which RevealNode does not put into revealNpcIds. Of 6 members with 2
  // revealed, hidden is 3 and the search starts at 0, 1 or 2; 4 are unrevealed, so one is found
  // from there on. If it is the core, RevealNode leaves it as it is.
  const int members = z->npcInZhen.Count(), hidden = members - z->revealNpcIds.Count() - 1;
  if (hidden < 1) return;
  for (int i = World::RandomRange(0, hidden); i < members; ++i)
    if (!IsZhenNodeReveal(z, z->npcInZhen[i])) return RevealNode(z, z->npcInZhen[i].get());
}

void ZhenMgr::RevealNode_Random(Zhen* z) {
  if (z && !z->npcInZhen.empty()) RevealNode(z, z->npcInZhen[World::RandomRange(0, z->npcInZhen.Count())].get());
}

// --- Members leave for good ---

void ZhenMgr::giveHitOfFormation(Npc* npc) {
  npc->PropertyMgr->BodyData->AddDamage("TheWholeBody", "Damage_ZhenFaZhenDang", World::RandomRange(0.5f, 0.8f),
                                        {.from = TFMgr::Get("阵法")});
}

void ZhenMgr::BrokenZhenNode(Zhen* z, Npc* npc, bool nocheck, bool nocancel) {
  if (!nocheck && !z->npcInZhen.Contains(npc)) return;
  Ref<Zhen> keepFormation = z;
  Ref<Npc> keep = npc;
  const bool wasCore = npc == z->coreNpc;
  npc->nextSkillModifyInfo = nullptr;
  z->npcInZhen.Remove(npc);
  if (z->revealNpcIds) z->revealNpcIds.Remove(npc->ID);
  if (!z->brokenNpcIds) z->brokenNpcIds = Set<int>::make();
  z->brokenNpcIds.Add(npc->ID);
  if (wasCore) {
    npc->RemoveSpecialFlag(Flag::Is_ZhenCore);
    npc->RemoveModifier("Zhen_LinkEffectCore");
    npc->ListenLing(false);
    RemoveZhenEffect(z, npc);
    z->coreNpc = nullptr;
    z->nCoreNpcId = 0;
    z->nCoreNpcIdx = -1;
  }
  // Costs the share of two nodes: with a total of 100 and 8 nodes it is 25, so losing 4 uses up a
  // full stability.
  z->fStability -= 2 * z->get_fTotalStability() / float(z->shape->nodes.Count());
  npc->SetSpecialFlag(Flag::In_ZhenId, 0);
  for (auto modifier : {"Zhen_FashuhejiEffect", "Zhen_RevealEffect", "Zhen_LinkEffect"}) npc->RemoveModifier(modifier);
  if (npc->IsValid) {  // who is being removed must not come back onto the map
    npc->LeaveZhen(false);
    giveHitOfFormation(npc);
  }
  if (!nocancel && z->get_NeedBroken()) CancelZhen(z, true);
}

void ZhenMgr::CheckBrokenZhenNode(Npc* npc) {
  if (Zhen* z = GetZhen(npc)) BrokenZhenNode(z, npc, {});
}
void ZhenMgr::BrokenNpcNode(Npc* npc) {
  if (Zhen* z = GetZhen(npc)) BrokenZhenNode(z, npc, {.unchecked = true});
}

// --- What its core has of it ---

void ZhenMgr::AddZhenEffect(Zhen* z, Npc* npc) {
  if (!z || !npc) return;
  if (z->dicSuitInfo)
    for (auto& [name, info] : z->dicSuitInfo)
      if (ZhenSuitDef* def = GetSuitDef(name))
        ActiveSuitEffect(def->SuitEffect, info->get_Count() + z->nHuaJieCount, npc);
  ZhenNodeDef* main = z->shape->nodes[0]->get_def();
  if (!main) return;
  ActiveZhenSlotSuitEffect(main->SlotSuits, z->shape->node_slotlink_count, npc);
  if (main->DefaultSkillList)
    for (auto& skill : main->DefaultSkillList) npc->FightBody->AddZhenSkill(skill->Name, skill->Cost);
}

// Lists what AddZhenEffect would give, apart from the default skills, without giving it. The
// thresholds must stay the same in both, or Save would record something that the core doesn't
// have.
List<Ref<ZhenSuitEffect>> ZhenMgr::suitEffectsOf(Zhen* z) {
  auto all = List<Ref<ZhenSuitEffect>>::make();
  auto gather = [&](const SuitEffects& effects, int count) {
    if (!effects) return;
    for (auto& effect : effects)
      if (effect->RequireCount <= count) all.Add(effect);
  };
  if (z->dicSuitInfo)
    for (auto& [name, info] : z->dicSuitInfo)
      if (ZhenSuitDef* def = GetSuitDef(name)) gather(def->SuitEffect, info->get_Count() + z->nHuaJieCount);
  if (ZhenNodeDef* main = z->shape->nodes[0]->get_def())
    for (auto& def : slotSuitsOf(main->SlotSuits, z->shape->node_slotlink_count, false))
      gather(def->SuitEffect, ZhenShape::UNREACHABLE);
  return all;
}

// Saves keep magics and modifiers of the core, but not its skills. Mods may have changed what the suits give.
void ZhenMgr::giveAgain(Zhen* z) {
  Npc* core = z->coreNpc;
  if (!core) return;
  auto effects = suitEffectsOf(z);
  // No record counts as unchanged. Otherwise the old effects are taken off by their saved type and
  // parameters, as the present definitions may not name them any more.
  if (z->given && !sayTheSame(z->given, effects)) {
    for (auto& effect : z->given) DeactiveZhenSuitEffect(effect, core);
    return AddZhenEffect(z, core);
  }
  for (auto& effect : effects)
    if (effect->SuitType == g_emZhenSuitType::AddSkill) ActiveZhenSuitEffect(effect, core);
  if (ZhenNodeDef* main = z->shape->nodes[0]->get_def(); main && main->DefaultSkillList)
    for (auto& skill : main->DefaultSkillList) core->FightBody->AddZhenSkill(skill->Name, skill->Cost);
}

// Undoes AddZhenEffect from back to front. The suit counts and the links of the shape must still
// be those of the giving, else the thresholds pick other effects and some stay behind.
void ZhenMgr::RemoveZhenEffect(Zhen* z, Npc* npc) {
  if (!z || !npc) return;
  if (npc->FightBody) npc->FightBody->RemoveZhenSkill();  // one who is being removed has none left
  if (ZhenNodeDef* main = z->shape->nodes[0]->get_def())
    DeactiveZhenSlotSuitEffect(main->SlotSuits, z->shape->node_slotlink_count, npc);
  if (z->dicSuitInfo)
    for (auto& [name, info] : z->dicSuitInfo)
      if (ZhenSuitDef* def = GetSuitDef(name))
        DeactiveSuitEffect(def->SuitEffect, info->get_Count() + z->nHuaJieCount, npc);
}

void ZhenMgr::AddZhenVfx(Zhen* z) {
  if (SineVFXMgr::Instance)
    SineVFXMgr::Instance->AddSineVFX("Effect/dwy/Zhen/zhenshield/Sfx_ZhengFa", z->fZhenR + 1, "Zhen",
                                     std::to_string(z->ID));
}
void ZhenMgr::RemoveZhenVfx(Zhen* z) {
  if (SineVFXMgr::Instance) SineVFXMgr::Instance->RemoveSineVFX("Zhen", std::to_string(z->ID));
}

}  // namespace Tolvaran
