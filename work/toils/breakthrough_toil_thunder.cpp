// The cloud of a tribulation is charged, gathers, and strikes until it is spent.
#include "defs/enums/element_kind.h"
#include "defs/enums/npc_specail_flag.h"
#include "fight/enums/fight_skill_target_team.h"
#include "fight/fabao_base.h"
#include "fight/fabao_mgr.h"
#include "fight/fight_body.h"
#include "fight/fight_mgr.h"
#include "fight/fight_skill_def.h"
#include "game/world.h"
#include "map/affix_mgr.h"
#include "map/enums/effect_affix_type.h"
#include "map/map.h"
#include "map/weather_map_data.h"
#include "npc/npc.h"
#include "practice/body_practice.h"
#include "practice/enums/broken_neck_type.h"
#include "practice/gods/god_practice.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"
#include "things/item_thing.h"
#include "work/jobs/job_func.h"
#include "work/toils/breakthrough_toil.h"
#include "work/toils/fight_toils.h"

namespace Tolvaran {

// The cloud is looked up by its ID at each use instead of being held. Null means that there is
// none or that it is no longer valid, and callers must expect it.
FabaoBase* ToilBrokenNeck::cloud() const {
  FabaoBase* it = FightMgr::Instance->FabaoMgr->GetFaBao(npc->get_Practice()->JieCloudID);
  return it && it->IsVaild ? it : nullptr;
}

void ToilBrokenNeck::showCloud(FabaoBase& it) const {
  if (it.cloudview) it.cloudview->SetMode(kind() == BrokenNeckType::Faith || kind() == BrokenNeckType::BreakFaith);
}

// A thundercloud gathers the shorter, the more it has gathered before.
void ToilBrokenNeck::EnterThunderToil(float thunder, g_emElementKind element, float wait) {
  auto practice = npc->get_Practice();
  auto elementOf = [&](FabaoBase* it) { return it->FromItem ? it->FromItem->get_ElementKind() : element; };
  FabaoBase* it = cloud();
  // A cloud can't change its element, so one of another element gives way to a new one. If None is
  // asked for, the old cloud stays and its own element counts from here on.
  if (it && element != g_emElementKind::None && elementOf(it) != element) {
    practice->KillCloud();
    it = nullptr;
  }
  if (!it) it = practice->AddJieCloud(element);
  // With waitcloud still 0, ThunderStep() finds neither a wait nor a cloud and ends the toil.
  if (!it) return;
  element = elementOf(it);
  const float around =
      element == g_emElementKind::None ? 1 : npc->get_map()->GetAvgElementPower(npc->Key, element, 5, 1);
  const float charge = thunder * JobFunc::GetThunderScale(npc, around);
  // A thunder that stands alone is brought to exactly its charge: a cloud with 300 gets 700 for a
  // charge of 1000. Otherwise the charge comes on top, making 1300.
  it->AddLing(standsAlone() ? charge - it->get_Ling() : charge);
  // The amount against which ThunderStep() measures how far the cloud is spent.
  it->CloudDamage = fromHeaven() ? charge : it->get_Ling();
  showCloud(*it);
  constexpr float AtOnce = 0.01f;
  const float gathered = standsAlone() ? 0 : it->CloudP;
  // With a CloudP of 0.4 a wait of 50 becomes 30 s. Without a wait it is 0.01 rather than 0,
  // because the thunder is started by the countdown running out.
  waitcloud = waitcloudMax = wait > 0 ? std::max((1 - gathered) * wait, standsAlone() ? AtOnce : 1.f) : AtOnce;
  watchDefence(true);
  if (leaper()) leaper()->ChangeAttitude("SYS_NORMAL");
}

// What the window has told him to prepare for
g_emElementKind ToilBrokenNeck::heavenlyElement() const {
  auto practice = npc->get_Practice();
  return kind() == BrokenNeckType::Age       ? practice->get_AgeJieElement()
         : kind() == BrokenNeckType::DaoHang ? practice->get_DaoHangJieElement()
                                             : g_emElementKind::None;
}

float ToilBrokenNeck::heavenlyThunder() const {
  // The base is the thunder of the method's very last neck if that is a God neck with a value of
  // its own. Each earlier trial of age or DaoHang doubles it, so three make it 8 times as strong;
  // two of faith make it 1.22 * 1.22 = 1.49 times.
  constexpr float WithoutLastThunder = 520000, PerFaithTrial = 1.22f;
  auto practice = npc->get_Practice();
  GongDef* gong = practice->get_Gong();
  auto last = gong && !gong->Stages.empty() ? gong->Stages.last().get() : nullptr;
  auto end = last && !last->Necks.empty() ? last->Necks.last().get() : nullptr;
  float thunder = end && end->Kind == Neck::God && end->ThunderValue > 0 ? end->ThunderValue : WithoutLastThunder;
  if (kind() == BrokenNeckType::Age) thunder *= std::exp2(float(practice->AgeJieCount));
  if (kind() == BrokenNeckType::DaoHang) thunder *= std::exp2(float(practice->DaoHangJieCount));
  if (GodPractice* godhood = practice->GodPracticeData; godhood && ofFaith())
    thunder *= std::pow(PerFaithTrial, float(godhood->FaithJieCount)) *
               (1 + npc->GetProperty("GodCity_ThunderAddion")) * godhood->GetPopulationThunderAddion();
  return thunder * (1 + AffixMgr::Instance->GetEffectValue(g_emEffectAffixType::JieDifficultyAdd));
}

// A loaded cloud doesn't know that it was striking.
void ToilBrokenNeck::ThunderAfterLoad() {
  watchDefence(true);
  // What needs the cloud is put off to the first step after loading.
  resumed_ = true;
  castting = 0;  // the cast itself isn't saved
}

void ToilBrokenNeck::ThunderStep(float dt, KStateQUnit* unit) {
  auto practice = npc->get_Practice();
  FabaoBase* it = cloud();
  if (std::exchange(resumed_, false) && it) {
    showCloud(*it);
    // While the cloud still gathers, the countdown below will call this itself.
    if (waitcloud <= 0) practice->BeginBroken(kind() != BrokenNeckType::Normal);
  }
  if (waitcloud > 0) {
    waitcloud -= dt;
    // Measured against the full 50 s, so a cloud that was 0.4 gathered and has 30 s to go starts
    // at 0.4 and not at 0.
    if (it) it->SetJieCloudProgress(1 - std::max(waitcloud, 0.f) / (standsAlone() ? waitcloudMax : GatheringSeconds));
    // True in a single step, the one in which the wait runs out, so the thunder is started once.
    if (waitcloud <= 0) {
      npc->SetSpecialFlag(g_emNpcSpecailFlag::FLAG_THUNDERING, 1);
      World::Instance->Weather->BeginWeather("Overcast");
      npc->FightBody->CastFabao();
      practice->BeginBroken(kind() != BrokenNeckType::Normal);
    }
  } else if (it) {
    if (it->CloudDamage < 0) it->CloudDamage = 100;
    SetProgress(1 - it->get_Ling() / it->CloudDamage);
  } else {
    // A cloud that is gone has spent itself, which counts as having stood it.
    end(unit, true);
  }
  NeckSkill(dt);
  // He doesn't leap during a cast, and NeckSkill() starts none during a leap, so the two don't
  // disturb each other's animation.
  if (leaper() && castting <= 0) BodyAttack(dt);
}

// Hostile skills that the player has the NPC cast are aimed at the thundercloud.
void ToilBrokenNeck::NeckSkill(float dt) {
  if (BP_step != Ready && BP_step != Defending) return;
  auto body = npc->FightBody;
  if (body->Casting) {
    // A cast takes two stages: the waiting skill is taken up and its ling paid below, and it takes
    // effect here when its time is over.
    if ((castting -= dt) > 0) return;
    FightSkillDef* skill = FightMgr::Instance->GetSkillDef(body->Casting->Skill);
    const bool hostile = skill && skill->TargetCamp == g_emFightSkillTargetTeam::Enemy;
    ToilSkillCast::Cast(npc, hostile ? npc->get_Practice()->JieCloudID : 0);
    body->Casting = nullptr;
    npc->PlayAnimation("dazuo");
  } else if (body->WaitCast) {
    body->Casting = std::exchange(body->WaitCast, nullptr);
    castting = FightMgr::Instance->GetSkillCastTime(body->Casting->Skill, npc);
    npc->PlayAnimation(World::RandomRange(0, 2) == 0 ? "zzsf02" : "zzsf03");
    body->CostSkillLing(body->Casting->Skill);
  }
}

}  // namespace Tolvaran
