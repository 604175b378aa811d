#include "work/toils/breakthrough_toil.h"

#include "assets/tf_mgr.h"
#include "defs/enums/element_kind.h"
#include "defs/game_define.h"
#include "fight/enums/fight_skill_target_team.h"
#include "fight/fabao_base.h"
#include "fight/fabao_mgr.h"
#include "fight/fight_body.h"
#include "fight/fight_mgr.h"
#include "fight/fight_skill_def.h"
#include "fight/fight_toils.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/stage/effect_ids.h"
#include "game/world.h"
#include "map/map.h"
#include "map/weather_map_data.h"
#include "npc/enums/npc_specail_flag.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/npc_mgr.h"
#include "practice/enums/gong_kind.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"
#include "story/enums/achievement_count_kind.h"
#include "story/messages/message_ids.h"
#include "story/progress/achievement_ids.h"
#include "story/progress/achievement_mgr.h"
#include "things/item_thing.h"
#include "things/player_news.h"
#include "work/enums/job_toil_state.h"
#include "work/jobs/job_base.h"
#include "work/jobs/job_func.h"
#include "work/orders/practice_commands.h"

namespace Tolvaran {

using Flag_ = g_emNpcSpecailFlag;
using Kind_ = BrokenNeckType;

GongStageNeck* ToilBrokenNeck::neck() const { return npc->get_Practice()->get_CurNeck(); }
g_emGongBottleNeckType ToilBrokenNeck::neckKind() const { return neck() ? neck()->Kind : Neck::None; }
bool ToilBrokenNeck::underThunder() const {
  return kind() != Kind_::Normal || neckKind() == Neck::Thunder || neckKind() == Neck::God;
}
void ToilBrokenNeck::showEffect(int id, float seconds) { effectobj = npc->BindEffect(id, "RotHandle", seconds); }

// --- The cloud ---

FabaoBase* ToilBrokenNeck::cloud() const {
  return FightMgr::Instance->FabaoMgr->GetFaBao(npc->get_Practice()->JieCloudID);
}
FabaoBase* ToilBrokenNeck::cloudOf(g_emElementKind element) {
  FabaoBase* there = cloud();
  return there ? there : npc->get_Practice()->AddJieCloud(element);
}
float ToilBrokenNeck::thunderScale(g_emElementKind element) const {
  bool any = element == g_emElementKind::None;
  return JobFunc::GetThunderScale(npc, any ? 1 : npc->get_map()->GetAvgElementPower(npc->Key, element, 5, 1));
}

// Charges it; it gathers for a while, the less the more it has gathered before.
void ToilBrokenNeck::gather(float thunder, g_emElementKind element, float wait) {
  FabaoBase* it = cloudOf(element);
  if (!it) return;
  if (it->FromItem) element = it->FromItem->get_ElementKind();
  float more = thunder * thunderScale(element);
  it->AddLing(more);
  it->CloudDamage = fromHeaven() ? more : it->get_Ling();
  waitcloud = waitcloudMax = wait > 0 ? std::max((1 - it->CloudP) * wait, 1.f) : 0.01f;
}

float ToilBrokenNeck::heavenlyThunder() const {
  auto practice = npc->get_Practice();
  GongDef* gong = practice->get_Gong();
  auto last = gong && !gong->Stages.empty() ? gong->Stages.last().get() : nullptr;
  auto end = last && !last->Necks.empty() ? last->Necks.last().get() : nullptr;
  float thunder = end && end->Kind == Neck::God ? end->ThunderValue : 0;
  if (thunder <= 0) thunder = 520000;
  if (kind() == Kind_::Age) return thunder * std::exp2(float(practice->AgeJieCount));
  if (kind() == Kind_::DaoHang) return thunder * std::exp2(float(practice->DaoHangJieCount));
  LATER("how faith strengthens tribulations");
  return thunder;
}

void ToilBrokenNeck::stepThunder(float dt, KStateQUnit* unit) {
  FabaoBase* it = cloud();
  if (waitcloud > 0) {
    waitcloud -= dt;
    if (it) it->SetJieCloudProgress(1 - std::max(waitcloud, 0.f) / 50);
    if (waitcloud <= 0) {
      npc->SetSpecialFlag(Flag_::FLAG_THUNDERING, 1);
      World::Instance->Weather->BeginWeather("Overcast");
      npc->FightBody->CastFabao();
      npc->get_Practice()->BeginBroken(kind() != Kind_::Normal);
    }
  } else if (it && it->IsVaild) {
    if (it->CloudDamage < 0) it->CloudDamage = 100;
    SetProgress(1 - it->get_Ling() / it->CloudDamage);
  } else {
    end(unit, true);
  }
  castSkills(dt);
  if (!fromHeaven() && npc->get_GongKind() == g_emGongKind::Body) LATER("leaping at the clouds");
}

// What the player has it cast goes at the cloud.
void ToilBrokenNeck::castSkills(float dt) {
  auto body = npc->FightBody;
  if (body->Casting) {
    if ((castting -= dt) > 0) return;
    {
      FightSkillDef* skill = FightMgr::Instance->GetSkillDef(body->Casting->Skill);
      ToilSkillCast::Cast(
          npc, skill && skill->TargetCamp == g_emFightSkillTargetTeam::Enemy ? npc->get_Practice()->JieCloudID : 0);
    }
    body->Casting = nullptr;
    npc->PlayAnimation("dazuo");
  } else if (body->WaitCast) {
    body->Casting = body->WaitCast;
    body->WaitCast = nullptr;
    castting = FightMgr::Instance->GetSkillCastTime(body->Casting->Skill, npc);
    npc->PlayAnimation(World::RandomRate(0.5f) ? "zzsf02" : "zzsf03");
    body->CostSkillLing(body->Casting->Skill);
  }
}

// --- Beginning ---

void ToilBrokenNeck::OnEnterToil(KStateQUnit*) {
  npc->PropertyMgr->ClearFightModifier();
  if (kind() != Kind_::ToHuman)
    if (auto order = as<CommandBrokenNeck>(Job->CMD.get())) brokenkind = order->brokenkind;
  if (kind() == Kind_::Normal) {
    beginNeck();
  } else if (kind() == Kind_::ToHuman) {
    gather(basethunder, thunderElement, maxwaitt);
  } else {
    gather(heavenlyThunder(), g_emElementKind::None, 50);
    showEffect(EffectId::PillarOfLight);
  }
  npc->AddSpecialFlag(Flag_::FLAG_CANNOT_UNEQUPT);
  npc->AddSpecialFlag(Flag_::FLAG_NOCOMMUNICATE);
  npc->AddSpecialFlag(Flag_::LostEye, 2);
  npc->IsBrokenNeck = true;
}

void ToilBrokenNeck::beginNeck() {
  auto practice = npc->get_Practice();
  practice->BrokenNeckCost();
  if (underThunder())
    gather(neck()->ThunderValue * (neckKind() == Neck::God ? std::exp2(float(practice->GodCount)) : 1),
           g_emElementKind::None, 50);
  else
    practice->BeginBroken();
  if (neckKind() == Neck::Chance) npc->AddLing(-npc->get_LingV());
  if (neckKind() == Neck::Gold) npc->AddSpecialFlag(Flag_::FLAG_NOLING);
  showEffect(neckKind() == Neck::Gold ? 90013 : 90015);
}

void ToilBrokenNeck::OnAfterLoad(SL_Toil*) {
  bool running = State == g_emJobToilState::Runing;
  if (kind() == Kind_::ToHuman) return npc->get_Practice()->BeginBroken(true);
  if (!running) return;
  if (underThunder() && waitcloud <= 0) npc->get_Practice()->BeginBroken(fromHeaven());
  showEffect(neckKind() == Neck::Gold && !fromHeaven() ? 90013 : 90015);
}

// --- Going on ---

void ToilBrokenNeck::OnStepToil(float dt, KStateQUnit* unit) {
  if (!npc->get_CanDoAction()) return end(unit, false);
  if (underThunder())
    stepThunder(dt, unit);
  else
    stepNeck(dt, unit);
}

void ToilBrokenNeck::stepNeck(float dt, KStateQUnit* unit) {
  switch (neckKind()) {
    case Neck::Chance: return spend(unit, neck()->CostTime);
    case Neck::Gold: return stepGold(dt, unit);
    case Neck::GodCity: LATER("building a city of gods"); return spend(unit, 1800);
    case Neck::FuPractice: LATER("talismans in a breakthrough"); return spend(unit, neck()->CostTime);
    default: return end(unit, false);
  }
}

// The core grows while the ling lasts, and slower once it is perfect.
void ToilBrokenNeck::stepGold(float dt, KStateQUnit* unit) {
  auto practice = npc->get_Practice();
  auto grow = [&](float& core, std::optional<g_emElementKind> element, float share) {
    float speed = practice->GoldEffectSpeed(npc->Key, element, share);
    bool perfect = GameDefine::GetValueByMap(GameDefine::GoldDanLevel, core) == 1;
    core += (perfect ? speed / (core / 100000) : speed) * dt;
  };
  npc->AddLing(-practice->BaseAbsorbEffectGold() * dt);
  if (practice->get_Gong()->YinYang == 1) {
    float light = (World::Instance->Weather->GetLight() / 100 - 0.1f) / 0.9f;
    grow(gold, g_emElementKind::Huo, light);
    grow(yingold, g_emElementKind::Shui, 1 - light);
    if (yingold == 0) yingold = 0.01f;
  } else {
    grow(gold, {}, 1);
  }
  SetProgress(1 - npc->get_LingV() / npc->get_MaxLing());
  if (npc->get_LingV() <= 0) end(unit, true);
}

// --- What comes of it ---

void ToilBrokenNeck::OnLeaveToil(KStateQUnit*) {
  bool core = kind() == Kind_::Normal && neckKind() == Neck::Gold;
  bool city = kind() == Kind_::Normal && neckKind() == Neck::GodCity;
  npc->SubSpecialFlag(Flag_::FLAG_THUNDERING);
  npc->RemoveSpecialFlag(Flag_::FLAG_CANNOT_UNEQUPT);
  npc->SubSpecialFlag(Flag_::FLAG_NOCOMMUNICATE);
  npc->SubSpecialFlag(Flag_::LostEye, 2);
  if (core) npc->SubSpecialFlag(Flag_::FLAG_NOLING);
  npc->FightBody->WaitCast = npc->FightBody->Casting = nullptr;
  npc->FightBody->RecallFaBao(kind() == Kind_::ToHuman);
  npc->IsBrokenNeck = false;
  if (core || city) m_bDid = true;
  if (effectobj) effectobj->Kill();
  effectobj = nullptr;
  npc->BindEffect(core ? 90014 : m_bDid ? 90016 : EffectId::TakesHumanForm, "RotHandle", 5);
  if (kind() != Kind_::Normal) {
    if (FabaoBase* it = cloud()) it->CloudKillSelf();
    npc->get_Practice()->JieCloudID = 0;
  }
  if (underThunder()) World::Instance->Weather->StopWeather("Overcast");
  if (!m_bDid)
    fail();
  else if (kind() == Kind_::Normal)
    succeed();
  else
    survive();
  EventMgr::Instance->EventTrigger(g_emEvent::BrokenNeckFinish, npc, {kind(), m_bDid ? 1 : 0});
}

void ToilBrokenNeck::succeed() {
  auto practice = npc->get_Practice();
  auto was = neckKind();
  if (was == Neck::Gold)
    practice->MakeGold(gold, yingold);
  else if (was == Neck::GodCity)
    practice->BrokenNeck();
  else
    practice->TryBrokenNeck(1);
  if (was == Neck::God) {
    AchievementMgr::unlock(AchievementId::UnderHeavensLightning);
    AchievementMgr::count(g_emAchievementCountKind::GodNeck);
  }
  if (practice->TouchNeck) return;
  AchievementMgr::unlock(AchievementId::OneStepHigher);
  AchievementMgr::count(g_emAchievementCountKind::BrokenNeck);
}

void ToilBrokenNeck::survive() {
  if (kind() == Kind_::Age) npc->get_Practice()->AgeTianJieSuc();
  if (kind() == Kind_::DaoHang) npc->get_Practice()->DaoHangTianJieSuc();
  if (kind() == Kind_::Faith || kind() == Kind_::BreakFaith || kind() == Kind_::GodPracticeFeisheng)
    LATER("tribulations of faith");
  if (fromHeaven()) PlayerNews::message(MessageId::ThunderOver, npc);
}

void ToilBrokenNeck::fail() {
  npc->get_Practice()->AddObsessionMindValue(1, 1);
  npc->get_Practice()->BrokenNeckFailed(brokenkind);
}

// --- Words ---

void ToilBrokenNeck::OnNpcStoryTrigger() {
  if (underThunder()) return NpcMgr::Instance->TriggerNpcStory("Thundering", npc);
  if (neckKind() != Neck::GodCity)
    NpcMgr::Instance->TriggerNpcStory(neckKind() == Neck::Gold ? "Golding" : "Brokening", npc);
}

Str ToilBrokenNeck::GetDesc() {
  static const char* const thunders[] = {"渡劫", "金劫", "木劫", "水劫", "火劫", "土劫"};
  size_t element = size_t(thunderElement);
  if (kind() == Kind_::ToHuman) return TFMgr::Get(thunders[element < std::size(thunders) ? element : 0]);
  if (kind() != Kind_::Normal) return TFMgr::Get("渡劫");
  auto at = npc ? neckKind() : Neck::None;
  return TFMgr::Get(at == Neck::GodCity ? "建立神国" : at == Neck::Gold ? "结丹" : "突破瓶颈");
}

ToilBase* ToilThunder::AddThunder(float thunderv, g_emElementKind element, float waitSec) {
  auto toil = new ToilThunder;
  toil->thunderElement = element;
  toil->basethunder = thunderv;
  toil->maxwaitt = waitSec;
  toil->brokenkind = int(Kind_::ToHuman);
  return toil;
}

}  // namespace Tolvaran

#include "work/toils/breakthrough_toil.inc"
