/*
 * Makes formations stand, runs them and ends them. form() matches people to nodes with placeOn,
 * sums up what they give in FillZhenData and, unless it's a preview, lets begin() register the
 * formation and prepare its people. OnStep then drains ling and evens it out, adds points, brings
 * the first core back and cancels what can't go on. The shape's nodes, the people passed in and
 * aryZhenNpcId share one index, with the first core at 0. The getters of Zhen keep their results
 * in TotalEffectV, so a change to what they read calls for a reset.
 */
#include "core/log/log.h"
#include "defs/enums/npc_specail_flag.h"
#include "fight/fight_body.h"
#include "game/enums/game_mode.h"
#include "game/game_watch.h"
#include "game/stage/npc_picture.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/grid_mgr.h"
#include "npc/npc.h"
#include "practice/formations/zhen_mgr.h"
#include "story/handbook/all_illustrated_hand_mgr.h"
#include "story/progress/achievement_ids.h"
#include "things/player_news.h"
#include "things/thing_mgr.h"
#include "work/job_npc_engine.h"
#include "work/jobs/fight_jobs.h"
#include "work/jobs/new_job.h"
#include "world/fight_maps/fight_map_mgr.h"

namespace Tolvaran {

using Flag = g_emNpcSpecailFlag;

// --- A formation ---

template <class F>
float Zhen::kept(int slot, F compute) const {
  // Without TotalEffectV there is nowhere to keep a value, so it's computed at each call.
  // Otherwise it's computed once per slot, and each getter needs a slot number of its own, or two
  // of them would read each other's result.
  if (!TotalEffectV) return compute();
  float v;
  if (!TotalEffectV->TryGet(slot, v)) TotalEffectV->Set(slot, v = compute());
  return v;
}

// Losing the person at index 0 ends the formation even while somebody else is its core. The list
// is empty until FillZhenData has filled it, hence the test before the index.
bool Zhen::get_NeedBroken() const {
  return !coreNpc || fStability <= 0 || (!aryZhenNpcId.empty() && IsNodeNpcBroken(aryZhenNpcId[0]));
}
// The sum is held at 0 or above before the bonus applies: 0 base, 80 from effects and 20 from the
// core, with StabilityAddp 0.2, give 1.2 * 100 = 120.
float Zhen::get_fTotalStability() const {
  return (StabilityAddp + 1) * std::max(0.f, fBaseStability + effect("Stability") + fStabilityCoreNpcAddv);
}

// A value that grows ever more slowly: `full` is its strength, `slow` how soon it weakens.
static float lessWith(float v, float full, float slow, float half) { return 1 - full * v / (slow * v + half); }

float Zhen::get_MagicPowerK_Normal() const {
  // Grows with the cube root, so 27 gives 3. The joint factor below is linear and starts from 1:
  // 50 gives 2.
  return kept(1, [&] { return std::cbrt(get_fMagicPowerValue()); });
}
float Zhen::get_MagicPowerK_Joint() const {
  return kept(2, [&] { return get_fMagicPowerValue() / 50 + 1; });
}
float Zhen::get_FabaoPowerK_Normal() const {
  return kept(3, [&] { return std::sqrt(get_fFabaoAtkPowerValue()); });
}
float Zhen::get_FabaoPowerK_Joint() const {
  return kept(4, [&] { return get_fFabaoAtkPowerValue() / 50 + 1; });
}
float Zhen::get_EffectDamageP() const {
  // A factor that is 1 at a value of 0 and falls as the value rises: 50 gives 1 - 3.75 / (3.5 +
  // 5), about 0.56.
  return kept(5, [&] { return lessWith(get_fZhenSheildValue(), 0.075f, 0.07f, 5); });
}
float Zhen::get_EffectCostP() const {
  return kept(6, [&] { return lessWith(get_fReduceCostValue(), 0.051f, 0.05f, 3); });
}
float Zhen::get_EffectZrPointCDP() const {
  return kept(7, [&] { return lessWith(get_fZhenSkillCooldownValue(), 0.052f, 0.048f, 3); });
}
int Zhen::get_MaxZRPoint() const { return TotalEffectV ? TotalEffectV->get_TotalZRPoint() : 0; }
// What each member pays in one OnStep. Pressure counts squared: 5 gives 25 / 5 = 5, and a cost
// value of 30 lowers that by the factor 1 - 1.53 / 4.5 = 0.66 to 3.3.
float Zhen::get_CostLingPerSec() const {
  return kept(9, [&] { return get_EffectCostP() * (get_fPressureValue() * get_fPressureValue() / 5); });
}
float Zhen::get_fPressureValue() const {
  // Rounded up before it's squared in the cost, so 4.2 already counts as 5.
  return kept(10, [&] { return std::ceil(effect("NpcZhenPressurePowerup")); });
}
float Zhen::get_fZhenNodeCount() const {
  return kept(11, [&] { return std::ceil(effect("NpcNodeCountNumPowerup")); });
}

// Turns the shape so that the present core is on node 0. With 5 nodes and the core at index 2,
// member 2 gets node 0, member 4 node 2 and member 0 node 3. Adding `count` keeps the number from
// going negative before the remainder is taken, and an unknown core (-1) counts as index 0.
Node* Zhen::nodeOf(int memberIndex) const {
  const int count = shape->nodes.Count();
  return shape->nodes[(count + memberIndex - std::max(nCoreNpcIdx, 0)) % count];
}

// Works out what follows from the shape, the IDs and the suits. begin() needs it before it turns
// to the members, because coreNpc and npcInZhen are filled here.
void Zhen::LoadJsonIgnoreData() {
  ZhenMgr& mgr = *ZhenMgr::Instance;
  mgr.ParseShape(shape);
  nCoreNpcIdx = -1;
  coreNpc = Npc::byId(nCoreNpcId);
  npcInZhen = List<Ref<Npc>>::make();
  while (aryZhenNpcId.Count() < shape->nodes.Count()) aryZhenNpcId.Add(0);  // fewer came than there are nodes
  for (int i = 0; i < aryZhenNpcId.Count(); ++i) {
    int id = aryZhenNpcId[i];
    // Empty places and lost people are left out of npcInZhen but keep their index in aryZhenNpcId,
    // so that one still matches the nodes.
    if (id == 0 || IsNodeNpcBroken(id)) continue;
    if (id == nCoreNpcId) nCoreNpcIdx = i;
    if (Npc* npc = Npc::byId(id)) npcInZhen.Add(npc);
  }

  // The center is the mean of the node offsets, and the radius is the distance of the farthest
  // node from it, without height. Two nodes at x = 0 and x = 2 give center 1 and radius 1.
  CenterDifFromZero = {};
  for (auto& node : shape->nodes) CenterDifFromZero += ZhenMgr::offsetOf(node) / float(shape->nodes.Count());
  fZhenR = 0;
  for (auto& node : shape->nodes)
    fZhenR = std::max(fZhenR, (ZhenMgr::offsetOf(node) - CenterDifFromZero).xy().length());

  // Keeps what FillZhenData has already worked out. Only a formation that comes without these two
  // gets them computed here, while the total is put together each time.
  if (!SuitEffectV) SuitEffectV = mgr.GetSuitEffectV(dicSuitInfo, nHuaJieCount);
  if (!SlotSuitEffectV) {
    ZhenNodeDef* main = shape->nodes[0]->get_def();
    SlotSuitEffectV = mgr.GetSlotSuitEffectV(shape, main ? main->SlotSuits : List<Str>());
  }
  TotalEffectV = mgr.DicValue2ZhenEffectV(this, {EffectSlotProperty, SuitEffectV, SlotSuitEffectV});
}

Vec3 Zhen::GetCenterPos() const {
  // get_NeedBroken also covers a missing core, so the other branch can use coreNpc without a test.
  return get_NeedBroken() ? Vec3() : CenterDifFromZero + coreNpc->get_ViewPos() - coreNpc->GetModelOffset();
}

// Null if fewer than two are left, even when the core would be allowed. If the core is drawn but
// excluded, a second draw leaves out the last index, and hitting the core again stands for that
// last one. With 4 people and the core at 1, the draws 0, 1 and 2 mean 0, 3 and 2, so the others
// keep equal chances.
Npc* Zhen::RandomNpc(bool exceptCore) const {
  const int count = npcInZhen.Count();
  if (count < 2) return nullptr;
  int i = World::RandomRange(0, count);
  if (!exceptCore || npcInZhen[i] != coreNpc) return npcInZhen[i];
  int other = World::RandomRange(0, count - 1);
  return npcInZhen[other == i ? count - 1 : other];
}

// --- Forming one ---

// Who fits on which node; false: too many nodes stay empty.
bool ZhenMgr::placeOn(ZhenShape* shape, const List<Ref<Npc>>& npcs, bool run4test, Zhen* z, Set<int> missing) {
  // Collects suit values without a suit name. Their count goes to GetSuitEffectV separately from
  // the named suits.
  auto forAll = make<SuitInfo>();
  z->dicSuitInfo = SuitInfos::make();
  for (int i = 0; i < shape->nodes.Count(); ++i) {
    Npc* npc = i < npcs.Count() ? npcs[i].get() : nullptr;
    ZhenNodeDef* def = shape->nodes[i]->get_def();
    if (!npc || !def || !CheckCondition(npc, def->NpcCondition, run4test, shape->Enemy == 1)) {
      missing.Add(i);
      // A real formation gives up as soon as too many nodes are empty, while a preview goes
      // through all of them, so its nMiss is the full number.
      if (missing.Count() > GameDefine::ZHEN_MAX_MISS_THING_COUNT && !run4test) return false;
      continue;
    }
    if (!def->Suit) continue;
    for (auto& suit : def->Suit) {
      if (!CheckCondition(npc, suit->Condition, run4test, shape->Enemy == 1)) continue;
      if (suit->SuitName.empty()) {
        forAll->Add(suit->V);
        continue;
      }
      Ref<SuitInfo>& info = z->dicSuitInfo[suit->SuitName];
      if (!info) info = make<SuitInfo>();
      info->Add(suit->V);
    }
  }
  z->nHuaJieCount = forAll->get_Count();
  z->nMiss = missing.Count();
  // Node 0 is the core's and can't stay empty. form() and begin() rely on this when they use
  // npcs[0] without a null test.
  return run4test || !missing.Contains(0);
}

Ref<Zhen> ZhenMgr::CreateZhen(bool run4test, ZhenShape* shape, const List<Ref<Npc>>& npcs) {
  Ref<Zhen> z = form(run4test, shape, npcs);
  // Called whatever form() returned, so also with a preview or with null.
  if (auto handbook = AllIllustratedHandMgr::Instance.get()) handbook->SetLighten_Zhen(z);
  return z;
}

Ref<Zhen> ZhenMgr::form(bool run4test, ZhenShape* shape, const List<Ref<Npc>>& npcs) {
  // Only a preview may use a shape that isn't Legal.
  if (!shape || !shape->nodes || npcs.empty() || (!run4test && !shape->Legal)) return nullptr;
  auto z = make<Zhen>();
  auto missing = Set<int>::make();
  if (!placeOn(shape, npcs, run4test, z, missing)) return nullptr;
  z->shape = shape->Clone();
  FillZhenData(z, shape, npcs, missing);
  if (run4test) {
    // A preview skips begin(), which would have looked up the core, so that is done here.
    z->coreNpc = Npc::byId(z->nCoreNpcId);
    return z;
  }
  // Also refuses three empty nodes, whatever ZHEN_MAX_MISS_THING_COUNT allows, since FillZhenData
  // then leaves no stability.
  if (z->fStability <= 0) return nullptr;

  begin(z, npcs[0]);
  if (GameWatch::Instance()->Mode == g_emGameMode::Fight && npcs[0]->get_IsPlayerThing())
    FightMapMgr::Instance->BeginSchoolAttack(npcs[0], true);
  if (shape->Enemy == 0) {
    PlayerNews::achieve(AchievementId::InFormation);
    if (shape->nSystem > 0) PlayerNews::achieve(AchievementId::OldFormation);
  }
  return z;
}

static void startInFight(Npc* core, const char* job) {
  core->FightWith(nullptr);
  // Somebody without a job gets a JobFight first, so that the job named by the caller has one to
  // be the child of.
  if (!core->JobEngine->get_CurJob()) core->JobEngine->BeginJobImmediately(newJob<JobFight>());
  core->JobEngine->BeginChildJob(JobMgr::Instance->CreateJob(job));
}

void ZhenMgr::begin(Zhen* z, Npc* core) {
  core->SetSpecialFlag(Flag::Is_ZhenCore, 1);
  core->AddModifier("Zhen_LinkEffectCore");
  z->ID = CreateZhenID();
  // Registered before the members get their flag, so GetZhen finds the formation as soon as
  // In_ZhenId is set.
  m_mapZhen[z->ID] = z;
  z->LoadJsonIgnoreData();
  for (Ref npc : z->npcInZhen) {  // what one of them gives up for it may change the list
    npc->SetSpecialFlag(Flag::In_ZhenId, z->ID);
    npc->AddModifier("Zhen_LinkEffect");
    npc->JobEngine->InterruptJob("beginzhen", true);
    npc->SetFightPartsFightState(true);
    // The core stays out of this. _ChangeZhen keeps to the same rule: the old core enters, the new
    // one leaves.
    if (npc != core) npc->EnterZhen();
  }
  // Has to follow the loop, which interrupts the jobs of all members, the core's included.
  startInFight(core, "JobZhenStart");
  z->StabilityAddp = ZhenStabilityAddp;
  // fStability was computed before StabilityAddp was set, so it gets the same factor to stay in
  // step with get_fTotalStability: 100 becomes 120 at 0.2.
  z->fStability *= 1 + ZhenStabilityAddp;
  AddZhenEffect(z, core);
  AddZhenVfx(z);
  core->ListenLing(true);
}

void ZhenMgr::FillZhenData(Zhen* z, ZhenShape* shape, const List<Ref<Npc>>& npcs, const Set<int>& missing) {
  z->fBasePressureValue = GetPressure(shape);
  // Counting starts now, so the first point takes a full GetZRAddDuration.
  z->fLastRPointTime = World::Instance->get_TolSecond();
  auto elements = List<int>::make();
  FillZhenNpcElement(elements, npcs, missing);

  auto sums = Properties::make();
  for (int i = 0; i < shape->nodes.Count(); ++i) {
    ZhenNodeDef* def = shape->nodes[i]->get_def();
    bool taken = !missing.Contains(i) && i < npcs.Count() && npcs[i];
    if (!taken || !def || !def->Slots || !shape->shortest_chain_idx || shape->shortest_chain_idx[i] < 0) continue;
    Str unused;
    const float factor = GetEffectValueCoeByChain(elements, shape, i, false, unused);
    for (auto& slot : def->Slots) {
      // A slot gives something only if its position is linked, and nothing if that link was
      // matched as MathWithoutEffect.
      if (!shape->IsNodePosLink(i, slot->Pos)) continue;
      Ref<SlotMatchExtra> extra = shape->node_link_matchextrainfo.get(i, slot->Pos);
      if (extra && extra->matchType == MatchType::MathWithoutEffect) continue;
      ZhenSlotDef* kind = GetSlotDef(slot->SlotName);
      if (!kind) continue;
      // The main node draws on CoreEffect, the others on Effect. Values of one Type add up over
      // all nodes: 10 at a factor of 0.5 and 4 at a factor of 1 make 9.
      auto effects = def->get_IsMain() ? kind->CoreEffect : kind->Effect;
      if (effects)
        for (auto& effect : effects) sums[effect->Type] += factor * effect->Value;
    }
  }

  ZhenNodeDef* main = shape->nodes[0]->get_def();
  z->fBaseStability = GetStability(shape);
  z->EffectSlotProperty = sums.empty() ? nullptr : sums;
  z->SuitEffectV = GetSuitEffectV(z->dicSuitInfo, z->nHuaJieCount);
  z->SlotSuitEffectV = GetSlotSuitEffectV(shape, main ? main->SlotSuits : List<Str>());
  z->TotalEffectV = DicValue2ZhenEffectV(z, {z->EffectSlotProperty, z->SuitEffectV, z->SlotSuitEffectV});
  if (Npc* core = npcs[0]) {
    z->fRunnerReduceCostAdd = core->GetZhenPowerCostCoe(z->get_fPressureValue());
    z->fStabilityCoreNpcAddv = core->GetStabilityNpcAddv(int(z->get_fZhenNodeCount()));
    // The getters called just above have already kept their results, so those are reset once the
    // core's own additions are in place.
    z->TotalEffectV->ResetAryIntV();
    z->nCoreNpcId = core->ID;
  }
  // Each empty node takes 40 percent of the total: one leaves 0.6 of it, two leave 0.2 and three
  // leave nothing.
  z->fStability = z->get_fTotalStability() * std::max(0.f, 1 - 0.4f * float(z->nMiss));
  z->fZhenSheild = z->get_fZhenSheildValue();
  z->aryZhenNpcId = List<int>::make();
  for (int i = 0; i < npcs.Count(); ++i) z->aryZhenNpcId.Add(npcs[i] && !missing.Contains(i) ? npcs[i]->ID : 0);
}

// --- While it stands ---

Zhen* ZhenMgr::GetZhen(Npc* npc) const {
  // IDs start at 1 and CancelZhen sets the flag back to 0, so only a number above 0 stands for a
  // formation.
  int id = npc ? npc->CheckSpecialFlag(Flag::In_ZhenId) : 0;
  return id > 0 ? GetZhen(id) : nullptr;
}

Zhen* formationOf(Npc* npc) { return npc && npc->get_InZhen() ? ZhenMgr::Instance->GetZhen(npc) : nullptr; }

void ZhenMgr::OnStep(float) {
  const float now = World::Instance->get_TolSecond();
  // CancelZhen removes entries from m_mapZhen, so it has to wait until the walk over that map is
  // done.
  auto ending = List<Ref<Zhen>>::make();
  for (auto& z : m_mapZhen.Values()) {
    if (const float cost = z->get_CostLingPerSec(); cost > 0) {
      // Walks over a copy, as BrokenZhenNode may take people out of the list. Everybody pays
      // first, then those with no ling left drop out; `goesOn` keeps the formation from being
      // cancelled in the middle of the walk.
      auto members = z->npcInZhen.copy();
      for (auto& npc : members) npc->AddLing(-cost, 7);
      for (auto& npc : members)
        if (npc->get_LingV() <= 0) BrokenZhenNode(z, npc, {.unchecked = true, .goesOn = true});
    }
    if (!z->get_NeedBroken()) {
      if (now - z->fLastRPointTime >= GetZRAddDuration(z)) {
        z->fLastRPointTime = now;
        z->nRPoint = std::max(0, std::min(z->nRPoint + 1, z->get_MaxZRPoint()));
      }
      if (now > z->fAverageLingStopTime) {
        _AverageLing(z);
        // 15 seconds until the next time with a cooldown value of 0, and fewer as that value
        // rises.
        z->fAverageLingStopTime = now + z->get_EffectZrPointCDP() * 15;
      }
    }
    if (z->get_NeedBroken()) {
      ending.Add(z);
    } else if (z->fLastChangeZhenTime > 0 && now - z->fLastChangeZhenTime >= 30) {
      // Cleared before the attempt, so the return is tried once and not at every step.
      z->fLastChangeZhenTime = -1;
      if (Npc* first = Npc::byId(z->aryZhenNpcId[0]); first && first != z->coreNpc) _ChangeZhen(z, first);
    }
  }
  for (auto& z : ending) CancelZhen(z, true);
}

// Gives everybody the same share of their own maximum. With 80 of 100 and 40 of 300 the share is
// 120 / 400 = 0.3, so they end at 30 and 90 and the total stays the same.
void ZhenMgr::_AverageLing(Zhen* z) {
  float total = 0, room = 0;
  for (auto& npc : z->npcInZhen) {
    total += npc->get_LingV();
    room += npc->get_MaxLing();
  }
  if (room <= 0) return;
  for (auto& npc : z->npcInZhen.copy()) npc->AddLing(total / room * npc->get_MaxLing() - npc->get_LingV(), 0);
}

bool ZhenMgr::ChangeZhen(Zhen* z, Npc* newNpc) {
  if (!_ChangeZhen(z, newNpc)) return false;
  // Noted only after a real change; OnStep counts its 30 seconds from here.
  z->fLastChangeZhenTime = World::Instance->get_TolSecond();
  return true;
}

bool ZhenMgr::_ChangeZhen(Zhen* z, Npc* newNpc) {
  if (!newNpc || newNpc->ID == z->nCoreNpcId || z->IsNodeNpcBroken(newNpc->ID)) return false;
  const int place = z->aryZhenNpcId.IndexOf(newNpc->ID);
  if (place < 0) return false;

  // Held by a Ref because z->coreNpc is overwritten below, while the old core is still needed for
  // the message to Stage.
  Ref<Npc> old = z->coreNpc;
  if (old) {
    if (old->FightBody->IsFighting) old->FightBody->InterruptFight();
    // The old core gives up all that goes with the role while z->coreNpc still names them, and
    // becomes an ordinary member through EnterZhen.
    RemoveZhenEffect(z, old);
    old->FightBody->DeleteJointFabao();
    old->FightBody->RecallFaBao(true);
    old->EnterZhen();
    old->ListenLing(false);
    old->RemoveCommand("MoveTo");
    old->JobEngine->ClearJob();
    old->RemoveSpecialFlag(Flag::Is_ZhenCore);
    for (auto modifier : {"Zhen_LinkEffectCore", "Zhen_FashuhejiEffect", "Zhen_ChangeEffect"})
      old->RemoveModifier(modifier);
  }
  z->nCoreNpcId = newNpc->ID;
  z->coreNpc = newNpc;
  // nodeOf counts from this index, so the nodes of all members shift with the core.
  z->nCoreNpcIdx = place;
  AddZhenEffect(z, newNpc);
  newNpc->ListenLing(true);
  newNpc->LeaveZhen(true);
  newNpc->JobEngine->InterruptJob("changezhen");
  newNpc->SetSpecialFlag(Flag::Is_ZhenCore, 1);
  newNpc->AddModifier("Zhen_LinkEffectCore");
  // Only for somebody who fills in; the first core takes the role back without it.
  if (newNpc->ID != z->aryZhenNpcId[0]) newNpc->AddModifier("Zhen_ChangeEffect", 1, false, 1, 30);
  startInFight(newNpc, "JobRebuildZhen");
  Stage::Get().Changed("select instead", List<Ref<Thing>>{old.get(), newNpc});

  for (Ref npc : z->npcInZhen) {
    // A change of core hides all nodes again. The list of revealed ones is emptied only after the
    // loop has asked about each member.
    if (npc != newNpc && IsZhenNodeReveal(z, npc)) npc->PickUpFightBody();
    npc->RemoveModifier("Zhen_RevealEffect");
  }
  if (z->revealNpcIds) z->revealNpcIds.Clear();
  return true;
}

void ZhenMgr::CancelZhen(Zhen* z, bool broken) {
  // The map may hold the last Ref, and `z` is used to the end of this method.
  Ref<Zhen> keep = z;
  // If it's no longer in the map, it has been cancelled already, and nobody is hit or released
  // twice.
  if (!m_mapZhen.Remove(z->ID)) return;
  RemoveZhenVfx(z);
  if (z->coreNpc) {
    RemoveZhenEffect(z, z->coreNpc);
    z->coreNpc->ListenLing(false);
  }
  for (int id : z->aryZhenNpcId) {
    Ref<Npc> npc = id ? Npc::byId(id) : nullptr;
    if (!npc || z->IsNodeNpcBroken(id)) continue;
    npc->SetSpecialFlag(Flag::In_ZhenId, 0);
    for (auto modifier : {"Zhen_RevealEffect", "Zhen_LinkEffect", "Zhen_FashuhejiEffect"})
      npc->RemoveModifier(modifier);
    npc->JobEngine->InterruptJob("cancel zhen");
    npc->nextSkillModifyInfo = nullptr;
    if (npc == z->coreNpc) {
      npc->RemoveSpecialFlag(Flag::Is_ZhenCore);
      npc->RemoveModifier("Zhen_LinkEffectCore");
      npc->FightBody->DeleteJointFabao();
    }
    npc->LeaveZhen(false);
    broken ? giveHitOfFormation(npc) : void(npc->AddModifier("Zhen_CancelZhenRecover"));
  }
  // Only breaking an enemy formation in a fight leads to Submission; an orderly end doesn't.
  if (z->shape->Enemy == 1 && broken && GameWatch::Instance()->Mode == g_emGameMode::Fight)
    FightMapMgr::Instance->Submission();
}

void ZhenMgr::OnZhenNpcPosChange(Npc* npc) {
  Zhen* z = GetZhen(npc);
  // Only the core pulls the others along, and not while it has the flag ZhenStarting. Members
  // moved by FollowCoreNpc aren't the core, so their moves pull nobody.
  if (z && z->coreNpc == npc && !npc->HasSpecialFlag(Flag::ZhenStarting)) FollowCoreNpc(z);
}
void ZhenMgr::FollowCoreNpc(Zhen* z) {
  for (auto& npc : z->npcInZhen) {
    if (npc == z->coreNpc) continue;
    npc->Face2Ang(z->coreNpc->Ang);
    npc->SetPostion(z->coreNpc->Pos);
  }
}

Vec3 ZhenMgr::SetAvaliablePos(Npc* npc, Vec3 pos) {
  if (GridMgr::Inst->KeyVaild(GridMgr::Inst->Pos2Grid(pos, false)))
    npc->SetPostion(pos);
  else
    npc->SetPostion(GridMgr::Inst->Pos2Grid(pos, true));
  // The place really taken, which differs from `pos` if that wasn't on a valid cell.
  return npc->Pos;
}

}  // namespace Tolvaran

#include "practice/formations/zhen.inc"
