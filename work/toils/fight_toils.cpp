/*
 * Carries out skills in phases: singing, casting and coming to rest. ToilSkillCast takes the
 * waiting cast from the fight body, shares it with the body through Casting while the toil runs,
 * and clears it on leaving. ToilSkillAction leads a script helper through enter, cast, step and
 * leave, and rebuilds that helper from saved parameters after loading. The phases are timed by
 * unit->keeptime, which is not reset between them.
 */
#include "work/toils/fight_toils.h"

#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "core/state/state_queue.h"
#include "core/tasks/coroutine.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/enums/weapon_kind.h"
#include "defs/equip_data.h"
#include "defs/item_data.h"
#include "defs/thing_def.h"
#include "fight/enums/skill_action_state.h"
#include "fight/enums/skill_state.h"
#include "fight/fabao_base.h"
#include "fight/fabao_mgr.h"
#include "fight/fight_mgr.h"
#include "fight/fight_skil_template.h"
#include "fight/fight_skill_def.h"
#include "fight/npc_fight_driver.h"
#include "game/enums/fight_driver_event.h"
#include "game/event_mgr.h"
#include "game/world.h"
#include "npc/npc.h"
#include "npc/npc_equip_data.h"
#include "npc/population/race_def.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"
#include "save/records/sl_toil.h"
#include "things/item_thing.h"

namespace Tolvaran {

using Flag = g_emNpcSpecailFlag;

namespace {

// Turns a movement's HitPoint into time: a HitPoint of 12 gives about 0.4.
constexpr float AnimationStep = 0.033333f;

// The other half of a split spirit casts the same a moment later.
Task<> castAgain(Ref<Npc> npc, int fid, Vec3 begin) {
  co_await Seconds(0.5);
  // Half a second later the NPC may be gone or dead, or the toil may have been left, which clears
  // Casting. What is cast is whatever the body holds now, not a cast remembered from before the
  // pause.
  if (npc->IsValid && !npc->get_IsDeath() && npc->FightBody->Casting)
    npc->FightBody->DoCastSkill(npc->FightBody->Casting, nullptr, fid, begin);
}

}  // namespace

void ToilSkillCast::CastStart(Npc* npc, int fid, SkillCastData* Casting) {
  // The body's current cast goes first; the argument counts only when the body has none.
  npc->FightBody->PreCastSkill(npc->FightBody->Casting ? npc->FightBody->Casting.get() : Casting, nullptr, fid);
}
void ToilSkillCast::CastFail(Npc* npc, int fid, SkillCastData* Casting) {
  npc->FightBody->CastSkillFail(npc->FightBody->Casting ? npc->FightBody->Casting.get() : Casting, nullptr, fid);
}
void ToilSkillCast::Cast(Npc* npc, int fid, Vec3 beginpos) {
  if (!npc->FightBody) return;
  // Held in a local Ref, so the cast stays alive through the calls below even if the body lets go
  // of it.
  Ref<SkillCastData> cast = npc->FightBody->Casting;
  if (!cast) return;
  npc->FightBody->RecoverCD(cast->Skill);
  npc->FightBody->DoCastSkill(cast, nullptr, fid, beginpos);
  // The gong is looked up for disciples only; for anyone else it stays null and there is no second
  // cast.
  GongDef* gong = npc->get_IsDisciple() ? npc->get_Practice()->get_Gong() : nullptr;
  if (gong && gong->YinYang == 1 && npc->HasSpecialFlag(Flag::FLAG_YINYANGSPILT))
    KCoroutine::StartCoroutine(castAgain(npc, fid, beginpos));
}

AtkAniData* ToilSkillCast::movement() const {
  // Null means that no weapon movement applies, and callers then use the skill's own animation and
  // a hit moment of 0. The index is saved, so it is checked against the list as it is now.
  if (normalAtkIndex < 0 || !WeaponDef || !WeaponDef->Item || !WeaponDef->Item->Equip) return nullptr;
  auto& all = WeaponDef->Item->Equip->AtkAnis;
  return normalAtkIndex < all.Count() ? all[normalAtkIndex].get() : nullptr;
}
float ToilSkillCast::hitMoment() const { return movement() ? movement()->HitPoint * AnimationStep : 0; }

void ToilSkillCast::OnEnterToil(KStateQUnit* unit) {
  FightBody* body = npc->FightBody;
  // Taking the cast out of WaitCast keeps it from being started twice. Toil and body now hold the
  // same cast.
  Casting = body->Casting = std::exchange(body->WaitCast, nullptr);
  // With Casting null, OnLeaveToil returns at once and leaves the body's fields alone.
  if (!Casting) return end(unit, false);
  skilldef = FightMgr::Instance->GetSkillDef(Casting->Skill);
  if (Casting->Skill == body->NormalAttack) {
    ItemThing* weapon = npc->Equip->GetWeapon();
    WeaponDef = weapon ? weapon->def : nullptr;
    int count = WeaponDef && WeaponDef->Item && WeaponDef->Item->Equip ? WeaponDef->Item->Equip->AtkAnis.Count() : 0;
    // With LostHand at 2 or more the choice is fixed: index 3, or the last one in a shorter list,
    // so 6 movements give 3 and 2 give 1. Without movements the index stays -1 and the attack runs
    // like a spell.
    if (count > 0)
      normalAtkIndex =
          npc->CheckSpecialFlag(Flag::LostHand) >= 2 ? std::min(count - 1, 3) : World::RandomRange(0, count);
  }
  // The cost is taken before the singing; OnLeaveToil gives nothing back if the cast is broken
  // off.
  body->CostSkillLing(Casting->Skill);
  CastState = emSkillState::Sing;
  // Needs exactly one matching SubSpecialFlag: beginCast does it when the singing is over,
  // OnLeaveToil when the toil is left before that.
  npc->AddSpecialFlag(Flag::SkillSing);
  npc->PlayAnimation(skilldef->SingAni);
}

// Runs on every step, so the NPC keeps facing a treasure that moves, and any skill but
// NormalShield keeps the shield hidden.
void ToilSkillCast::showShields() {
  if (skilldef->Name == "NormalFabao")
    if (FabaoBase* treasure = FightMgr::Instance->FabaoMgr->GetFaBao(npc->FightBody->get_FabaoID()))
      npc->Face2Pos(treasure->Pos);
  if (!npc->view) return;
  skilldef->Name == "NormalShield" ? npc->view->OpenShield() : npc->view->HideShield();
}

void ToilSkillCast::OnStepToil(float, KStateQUnit* unit) {
  // WaitBreak names the skill to be broken off, so a request meant for another skill doesn't stop
  // this one.
  if (!skilldef || npc->FightBody->WaitBreak == skilldef->Name) return end(unit, false);
  showShields();
  float passed = unit->keeptime, sing = skilldef->SingTime;
  switch (CastState) {
    case emSkillState::Sing:
      // A SingTime of 0 shows full progress instead of dividing by zero, and the cast begins in
      // this same step.
      SetProgress(sing > 0 ? passed / sing : 1);
      if (passed >= sing) beginCast();
      break;
    case emSkillState::Cast:
      // Counted from the start of the toil, so the singing is included: SingTime 1, CastTime 0.5
      // and a hit moment of 0.4 release at 1.9.
      if (passed >= hitMoment() + sing + skilldef->CastTime) release();
      break;
    case emSkillState::CastEnd: {
      float rest = movement() ? hitMoment() + 0.1f : 0;
      if (passed >=
          rest + skilldef->CastTime + skilldef->CastEndTime + FightMgr::Instance->GetSkillCastTime(skilldef->Name, npc))
        end(unit, true);
      break;
    }
  }
}

void ToilSkillCast::beginCast() {
  npc->SubSpecialFlag(Flag::SkillSing);
  CastState = emSkillState::Cast;
  npc->PlayAnimation(movement() ? movement()->Name : skilldef->CastAni);
  CastStart(npc, 0, Casting);
  Npc* target = as<Npc>(npc->FightBody->get_Target());
  bool bow = movement() && WeaponDef->Item->Equip->WeaponKind == g_emWeaponKind::Bow;
  // Only a blow leaps: the NPC must have LsInfo, be on the ground and not use a bow, and the
  // target must be a flying NPC. A spell has no movement and never gets here.
  if (movement() && npc->LsInfo && !npc->IsFlying && !bow && target && target->IsFlying && npc->view)
    npc->view->SendViewMessage("leap", target);
}

void ToilSkillCast::release() {
  const bool fromLimb = movement() && !movement()->Bip.empty();
  const bool fromPaw = npc->LsInfo && !npc->get_Race()->LcHand.empty();
  // The NPC's own position is passed when the movement names a Bip or the race has an LcHand;
  // otherwise a default Vec3 goes through.
  Cast(npc, 0, fromLimb || fromPaw ? npc->Pos : Vec3());  // the fight mustn't depend on pictures
  CastState = emSkillState::CastEnd;
}

void ToilSkillCast::OnLeaveToil(KStateQUnit*) {
  if (!Casting) return;
  // In the Cast state CastStart has run but Cast has not, so the body must be told of the failure.
  // During singing nothing was started yet, and in CastEnd the skill is already out.
  if (!m_bDid && CastState == emSkillState::Cast) CastFail(npc, 0, Casting);
  if (CastState == emSkillState::Sing) npc->SubSpecialFlag(Flag::SkillSing);
  npc->PlayAnimation("Idle");
  npc->FightBody->Casting = nullptr;
  // A request left standing would break off the next cast of the same skill at its first step.
  npc->FightBody->WaitBreak = nullptr;
  Casting = nullptr;
  // Such a skill counts as done even when broken off. This has to come after the CastFail check
  // above, which reads m_bDid.
  if (skilldef && skilldef->CanBreakCast > 0) m_bDid = true;
}
void ToilSkillCast::OnAfterLoad(SL_Toil*) {
  if (!Casting) return;
  // skilldef isn't saved and is looked up again; then the body is given the toil's cast, so both
  // share one object as before.
  skilldef = FightMgr::Instance->GetSkillDef(Casting->Skill);
  npc->FightBody->Casting = Casting;
}
Str ToilSkillCast::GetDesc() { return TFMgr::Get("施放"); }

ToilSkillSing::ToilSkillSing(const Str& skill) : skillname(skill), skilldef(FightMgr::Instance->GetSkillDef(skill)) {}
Str ToilSkillSing::get_ToilAnimation() const { return skilldef ? skilldef->SingAni : Str(); }
void ToilSkillSing::OnStepToil(float, KStateQUnit* unit) {
  // An unknown skill ends at once, and as done.
  if (!skilldef || unit->keeptime >= skilldef->SingTime) end(unit, true);
}
void ToilSkillSing::OnAfterLoad(SL_Toil*) { skilldef = FightMgr::Instance->GetSkillDef(skillname); }
Str ToilSkillSing::GetDesc() { return TFMgr::Get("聚气"); }
Str ToilFight::GetDesc() { return TFMgr::Get("战斗中"); }

// --- Actions of scripts ---

ToilSkillAction::ToilSkillAction(const Str& name, float fp1, float fp2, const Str& sp1, const Str& sp2, int from,
                                 int fkey)
    : skillname(name), sP1(sp1), sP2(sp2), fP1(fp1), fP2(fp2), F(from), Fkey(fkey) {
  makeScript();
}

// Called by the constructor and again after loading, since the helper itself isn't saved. "bind"
// is left out here and set by OnEnterToil or OnAfterLoad.
void ToilSkillAction::makeScript() {
  Skill = new SkillActionHelper;
  Skill->Init(skillname);
  Skill->Set("fParam1", fP1);
  Skill->Set("fParam2", fP2);
  Skill->Set("sParam1", sP1);
  Skill->Set("sParam2", sP2);
  Skill->Set("EventFromID", F);
  Skill->Set("EventFromKey", Fkey);
}

// An exception from the script is logged and ends the toil as not done, instead of passing on to
// the caller.
void ToilSkillAction::OnEnterToil(KStateQUnit* unit) try {
  Driver = npc->GetStep<NpcFightDriver>();
  Skill->Set("bind", npc);
  npc->PlayAnimation(Skill->GetAnimation(), false);
  state_ = SkillActionState::Singing;
  Skill->Enter();
} catch (const std::exception& error) {
  KLog::Err("skillaction Enter:{0}\n{1}", skillname, error.what());
  end(unit, false);
}

void ToilSkillAction::OnStepToil(float dt, KStateQUnit* unit) try {
  // A missing driver ends the toil as not done, a dying one as done. With Flag set to "die" the
  // action goes on in both cases.
  if (Flag != "die" && (!Driver || Driver->Dying)) return end(unit, bool(Driver));
  if (casttime == -1) casttime = Skill->GetSingTime();
  // The phases run on within one call: a casttime of 0 sings, casts and makes its first Step in
  // the same step of the toil.
  if (state_ == SkillActionState::Singing && unit->keeptime >= casttime) state_ = SkillActionState::Cast;
  if (state_ == SkillActionState::Cast) {
    Skill->Cast();
    state_ = SkillActionState::Casting;
  }
  if (state_ != SkillActionState::Casting) return;
  // 0 means go on, -1 ends as not done, and any other result ends as done.
  if (int result = Skill->Step(dt, unit->keeptime)) end(unit, result != -1);
} catch (const std::exception& error) {
  KLog::Err("skillaction Step:{0}\n{1}", skillname, error.what());
  end(unit, false);
}

void ToilSkillAction::OnLeaveToil(KStateQUnit*) try {
  // Skill is emptied before the script's Leave runs, so leaving again cannot call Leave or Destory
  // a second time.
  if (Ref<SkillActionHelper> script = std::exchange(Skill, nullptr)) {
    script->Leave(m_bDid);
    script->Destory();
  }
  EventMgr::Instance->FightDriverEventTrigger(g_emFightDriverEvent::CastSkill, npc, 0, 0, skillname, {}, nullptr, 0);
} catch (const std::exception& error) { KLog::Err("skillaction Level:{0}\n{1}", skillname, error.what()); }

void ToilSkillAction::OnGetSaveData(SL_Toil* data) {
  // This is the record's sP1, not the toil's parameter of that name; OnAfterLoad hands it back to
  // the helper.
  if (Skill) data->sP1 = Skill->GetSaveData();
}
void ToilSkillAction::OnAfterLoad(SL_Toil* data) {
  makeScript();
  Skill->Set("bind", npc);
  // The script's own data goes in last, on a helper that already has its parameters and its NPC.
  if (data) Skill->LoadData(data->sP1);
  Driver = npc->GetStep<NpcFightDriver>();
}
Str ToilSkillAction::GetDesc() { return Skill ? Skill->GetName() : ToilBase::GetDesc(); }

}  // namespace Tolvaran

#include "work/toils/fight_toils.inc"
