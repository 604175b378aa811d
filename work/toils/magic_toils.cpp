#include "work/toils/magic_toils.h"

#include "assets/tf_mgr.h"
#include "core/log/assert.h"
#include "core/text/format.h"
#include "core/text/string_util.h"
#include "defs/command_type_def.h"
#include "defs/enums/fabao_even_type.h"
#include "defs/enums/fengshui_rank.h"
#include "defs/enums/npc_base_property_type.h"
#include "defs/thing_def.h"
#include "fight/fabao_event_mgr.h"
#include "fight/fight_body.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/stage/effect_ids.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/areas/area_room.h"
#include "map/map.h"
#include "map/things_data.h"
#include "map/weather_map_data.h"
#include "npc/enums/need_type.h"
#include "npc/enums/npc_health_state.h"
#include "npc/enums/npc_specail_flag.h"
#include "npc/mind/npc_mood_mgr.h"
#include "npc/mind/npc_needs.h"
#include "npc/npc_base_property.h"
#include "npc/npc_body_data.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/body_def.h"
#include "npc/population/npc_mgr.h"
#include "practice/body_practice.h"
#include "practice/enums/body_part_kind.h"
#include "practice/enums/gong_kind.h"
#include "practice/enums/magic_target.h"
#include "practice/gods/god_practice.h"
#include "practice/npc_practice.h"
#include "practice/practice_mgr.h"
#include "story/enums/achievement_count_kind.h"
#include "story/events/map_story_mgr.h"
#include "story/modifiers/modifier_kinds.h"
#include "story/progress/achievement_mgr.h"
#include "things/elixir_gas_mgr.h"
#include "things/item_random_machine.h"
#include "things/plants/plant_thing.h"
#include "things/remote_storage.h"
#include "things/spirits/spirit_ids.h"
#include "things/spirits/tong_ling_mgr.h"
#include "things/things_bag.h"
#include "things/world_warehouse.h"
#include "work/enums/job_toil_state.h"
#include "work/enums/practice_behaviour_kind.h"
#include "work/job_npc_engine.h"
#include "work/jobs/job_mgr.h"
#include "work/orders/magic_commands.h"
#include "work/toils/divining.h"
#include "work/toils/toil_on.h"
#include "world/enums/school_data.h"
#include "world/enums/school_score_type.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

using Flag_ = g_emNpcSpecailFlag;
using Need_ = g_emNeedType;
using Base_ = g_emNpcBasePropertyType;
using Count_ = g_emAchievementCountKind;

// --- All magic ---

static MagicDef* magicOf(JobBase* job) {
  GException::G_Assert(job->CMD && job->CMD->_WP3, "no magic");
  auto def = PracticeMgr::Instance->GetMagicDef(job->CMD->get_WorkParam3().to<Str>());
  GException::G_Assert(def, "no magic");
  return def;
}

void MagicToil::OnAfterLoad(SL_Toil*) { magic = magicOf(Job); }

bool MagicToil::affordable(MagicExtraCost* extra) const {
  auto practice = npc->get_Practice();
  float age = magic->RealCostAge(npc);
  return npc->get_LingV() >= magic->RealCostLing(npc) && npc->get_MaxLing() >= magic->RealCostMaxLing(npc) &&
         (age <= 0 || npc->get_MaxAge() - npc->get_Age() >= age) && practice->StageValue >= magic->CostGong &&
         practice->get_GodFaith() >= magic->RealCostFaith(npc) && (!extra || MagicCostCheck::Check(extra, npc));
}

// What lies in the remote storage is only shown as a stack.
static void takeFrom(ItemThing* stack, int count) {
  if (stack->get_IsInRemote())
    stack->get_map()->SpaceRing->AddStorage(stack->def->Name, -count);
  else
    stack->SubCount(count);
}

bool MagicToil::payItems() {
  BodyPractice* body =
      npc->get_GongKind() == g_emGongKind::Body ? npc->get_Practice()->BodyPracticeData.get() : nullptr;
  for (auto& cost : magic->ItemCost) {
    int held = cost->quenching < 1 ? World::Instance->Warehouse->GetItemCount(cost->name)
               : body              ? body->GetQuenchingItemCount(cost->name)
                                   : -1;
    if (held < cost->get_rcount()) return false;
  }
  for (auto& cost : magic->ItemCost) {
    if (cost->quenching > 0) {
      body->CostQuenchingItem(cost->name, cost->get_rcount());
      continue;
    }
    int left = cost->get_rcount();
    auto stacks = npc->get_map()->Things->FindItems(nullptr, 9999, left, cost->name, 0, {}, 0, 9999, {}, true, true);
    if (stacks.empty()) return false;
    for (auto& stack : stacks) {
      int taken = std::min(left, stack->get_FreeCount());
      Stage::Get().Fly(stack->get_ViewPos(), npc->get_ViewPos(), {}, {});
      takeFrom(stack, taken);
      if ((left -= taken) <= 0) break;
    }
  }
  return true;
}

void MagicToil::pay(MagicExtraCost* extra) {
  auto practice = npc->get_Practice();
  if (float faith = magic->RealCostFaith(npc); faith > 0 && practice->GodPracticeData)
    practice->GodPracticeData->AddFaith(-faith);
  if (extra) MagicCostCheck::Cost(extra, npc);
  float ling = magic->RealCostLing(npc), most = magic->RealCostMaxLing(npc), age = magic->RealCostAge(npc);
  npc->AddLing(-ling);
  if (most != 0) npc->PropertyMgr->ModifierProperty("NpcLingMaxValue", -most);
  if (age != 0) npc->PropertyMgr->AddMaxAge(-age);
  practice->AddPractice(-magic->CostGong);
  practice->AddPenalty(magic->Penalty);
  if (npc->get_GongKind() == g_emGongKind::God) npc->Needs->AddNeedValue(Need_::GodPower, magic->GodPower);
  using Score = g_emSchoolScoreType;
  for (auto [kind, value] :
       {std::pair{Score::Base, magic->ScoreBase}, {Score::Bad, magic->ScoreBad}, {Score::Good, magic->ScoreGood}})
    if (value != 0) SchoolMgr::Instance->AddScore(kind, value);
}

void MagicToil::OnEnterToil(KStateQUnit* unit) {
  magic = magicOf(Job);
  npc->AddSpecialFlag(Flag_::FLAG_NOCOMMUNICATE);
  npc->AddSpecialFlag(Flag_::LostEye, 2);
  prepare();
  auto extra = magic->GetECost(npc);
  if (!affordable(extra) || (paysItems() && !payItems())) return end(unit, false);
  pay(extra);
  npc->AddSpecialFlag(Flag_::FLAG_USEMAGIC);
  if (!magic->Ani.empty()) npc->PlayAnimation(magic->Ani);
  begin();
  EventMgr::Instance->EventTrigger(g_emEvent::MagicCast, npc, {magic->Name});
}

void MagicToil::OnLeaveToil(KStateQUnit*) {
  finish();
  npc->SubSpecialFlag(Flag_::FLAG_NOCOMMUNICATE);
  npc->SubSpecialFlag(Flag_::LostEye, 2);
  npc->SubSpecialFlag(Flag_::FLAG_USEMAGIC);
  m_bDid = true;
  SchoolMgr::Instance->AddSchoolData(g_emSchoolData::Magic, 1);
  if (!magic || !npc->get_IsRealPlayerThing()) return;
  AchievementMgr::count(Count_::UseMagic);
  AchievementMgr::check(Count_::UseMagic, 0, magic->Name);
}

// Whoever meets him while the magic lasts becomes its witness.
static void letSee(Command* cmd, Npc* caster, Npc* him, bool on) {
  auto order = as<CommandCanSeeBase>(cmd);
  if (!him || !order) return;
  him->WantSee = on ? order : nullptr;
  order->Caster = on ? caster : nullptr;
}

void MagicToil::watch(Thing* target, bool on) {
  if (!target) return;
  if (target != npc)
    on ? (void)target->AddSpecialFlag(Flag_::FLAG_MAGICING) : target->SubSpecialFlag(Flag_::FLAG_MAGICING);
  letSee(Job->CMD.get(), npc, as<Npc>(target), on);
}

void MagicToil::OnNpcStoryTrigger() {
  NpcMgr::Instance->TriggerNpcStory("CastMagic", npc, nullptr, magic->DisplayName);
}
Str MagicToil::GetDesc() { return magic ? magic->get_Desc() : TFMgr::Get("施法"); }

// --- Scripts ---

CommandMagicNormal* ToilMagicNormal::order() const { return static_cast<CommandMagicNormal*>(Job->CMD.get()); }

template <class F>
void ToilMagicNormal::eachPerson(F use) {
  if (!order()->isthing || !magic->CheckTarget(g_emMagicTarget::Npc)) return;
  for (int id : order()->keys)
    if (auto him = thingOf<Npc>(id)) use(him);
}

void ToilMagicNormal::makeScript() {
  MagicBase = PracticeMgr::Instance->NewMagicClass(magic->Name);
  GException::G_Assert(MagicBase, "no script");
  MagicBase->Set("bind", npc);
  MagicBase->Set("magic", magic);
  MagicBase->Set("workdparam1", Job->CMD->get_WorkParam1());
}

void ToilMagicNormal::begin() {
  auto& keys = order()->keys;
  if (!keys.empty()) {
    Thing* first = order()->isthing ? thingOf<Thing>(keys[0]) : nullptr;
    if (auto item = as<ItemThing>(first)) item->Lock->Lock(item, 1);
    if (first)
      npc->Face2Pos(first->get_ViewPos(), true);
    else if (!order()->isthing)
      npc->Face2Pos(World::Instance->Key2Position(keys[0]), true);
  }
  eachPerson([&](Npc* him) { watch(him, true); });
  MagicBase->MagicEnter(keys, order()->isthing);
}

void ToilMagicNormal::OnStepToil(float dt, KStateQUnit* unit) {
  int state = MagicBase->MagicStep(dt, unit->keeptime);
  if (state == 0) return SetProgress(MagicBase->GetProgress());
  end(unit, state != -1);
}

void ToilMagicNormal::finish() {
  if (!MagicBase) return;
  bool began = npc->HasSpecialFlag(Flag_::FLAG_USEMAGIC);
  auto& keys = order()->keys;
  if (auto item = began && order()->isthing && !keys.empty() ? thingOf<ItemThing>(keys[0]) : nullptr)
    item->Lock->UnLock(item, 1);
  MagicBase->MagicLeave(m_bDid);
  MagicBase->Destory();
  MagicBase = nullptr;
  if (!began) return;
  eachPerson([&](Npc* him) {
    if (m_bDid && him->get_CanDoAction()) PracticeMgr::Instance->AddMagicMood(magic, him, npc);
    watch(him, false);
  });
}

void ToilMagicNormal::OnGetSaveData(SL_Toil* data) {
  if (MagicBase) data->sP1 = MagicBase->GetSaveData();
}
void ToilMagicNormal::OnAfterLoad(SL_Toil* data) {
  MagicToil::OnAfterLoad(data);
  if (State != g_emJobToilState::Runing) return;
  makeScript();
  if (data) MagicBase->LoadData(data->sP1, order()->keys, order()->isthing);
  eachPerson([&](Npc* him) { letSee(order(), npc, him, true); });
}

// --- Ling, life and time ---

int ToilAbsorbLing::kind() const { return Job->CMD->def->Param; }

void ToilAbsorbLing::OnAfterLoad(SL_Toil* data) {
  MagicToil::OnAfterLoad(data);
  if (State == g_emJobToilState::Runing) letSee(Job->CMD.get(), npc, thingOf<Npc>(targetid), true);
}

void ToilAbsorbLing::begin() {
  npc->get_Practice()->SetBehavourKind(g_emPracticeBehaviourKind::Practice);
  if (kind() == Place) npc->PropertyMgr->ModifierProperty("LingAbsorbSpeed", 0, magic->Param1);
  if (kind() == Retreat) {
    param = float(static_cast<CommandAbsorbLing*>(Job->CMD.get())->age);
    npc->AddSpecialFlag(Flag_::FLAG_NONEED);
    npc->AddSpecialFlag(Flag_::FLAG_NOMOOD);
    npc->PropertyMgr->SetPropertyOverwrite("LingAbsorbSpeed", 1);
  }
  auto him = thingOf<Npc>(targetid);
  if (!him) return;
  npc->Face2Pos(him->get_ViewPos());
  PracticeMgr::Instance->AddMagicMood(magic, him, npc);
  watch(him, true);
}

void ToilAbsorbLing::finish() {
  npc->get_Practice()->SetBehavourKind(g_emPracticeBehaviourKind::None);
  if (!npc->HasSpecialFlag(Flag_::FLAG_USEMAGIC)) return;  // it never began
  if (kind() == Place) npc->PropertyMgr->ModifierProperty("LingAbsorbSpeed", 0, -magic->Param1);
  if (kind() == Retreat) {
    npc->SubSpecialFlag(Flag_::FLAG_NONEED);
    npc->SubSpecialFlag(Flag_::FLAG_NOMOOD);
    npc->PropertyMgr->RemovePropertyOverwrite("LingAbsorbSpeed");
    if (auto moods = npc->get_MoodData())
      for (auto group : {"SitCrosslegged", "PracticeLing", "PracticeElement"}) moods->RemoveMoodByGroup(group);
    if (npc->view) npc->view->SetSpeed(1);
  }
  Thing* target = thingOf<Thing>(targetid);
  if ((kind() == Puppet || kind() == Reborn) && m_bDid)
    if (auto item = as<ItemThing>(target)) item->SubCount(1);
  if (as<Npc>(target)) watch(target, false);
}

void ToilAbsorbLing::OnStepToil(float dt, KStateQUnit* unit) {
  Thing* target = thingOf<Thing>(targetid);
  if (targetid && (!target || !target->IsValid)) return end(unit, true);
  switch (kind()) {
    case Place:
      if (npc->get_LingV() >= npc->get_MaxLing()) end(unit, true);
      return;
    case Drain: return drain(as<Npc>(target), dt, unit);
    case Consume: return consume(as<Npc>(target), unit);
    case Draw:
    case Draw2: return draw(target, dt, unit);
    case Retreat: return retreat(dt, unit);
    default: break;
  }
  SetProgress(magic->Param1 > 0 ? unit->keeptime / magic->Param1 : 1);
  if (unit->keeptime < magic->Param1) return;
  if (kind() == Grow) {
    float rate = float(std::max(1, target->get_Rate()));
    if (auto plant = as<PlantThing>(target))
      plant->SetGrowEffectAddP(magic->Param2 / (rate * rate) + 1, magic->Param3, true);
    end(unit, true);
  } else if (kind() == Puppet) {
    makePuppet(as<ItemThing>(target));
    end(unit, true);
  } else if (kind() == Reborn) {
    m_bDid = true;  // the rebirth interrupts this job, and the item is used up all the same
    NpcMgr::Instance->RebornNpc(npc);
  } else if (powerUp(as<ItemThing>(target))) {
    end(unit, true);
  }
}

// The victim's life becomes ling.
void ToilAbsorbLing::drain(Npc* victim, float dt, KStateQUnit* unit) {
  if (!victim || victim->get_IsDeath() || npc->get_LingV() >= npc->get_MaxLing()) return end(unit, true);
  if (victim->FightBody) victim->FightBody->SetLastHit(npc);
  victim->PropertyMgr->AddMaxAge(-dt);
  AchievementMgr::count(Count_::RobAge_Count, dt);
  npc->AddLing(npc->GetProperty("LingAbsorbSpeed") * victim->PropertyMgr->get_Physique() * 50 * dt);
  npc->get_Practice()->AddPenalty(magic->Param1 * dt);
}

void ToilAbsorbLing::consume(Npc* victim, KStateQUnit* unit) {
  SetProgress(magic->Param1 > 0 ? unit->keeptime / magic->Param1 : 1);
  if (!victim || npc->get_LingV() >= npc->get_MaxLing()) return end(unit, true);
  if (unit->keeptime < magic->Param1) return;
  npc->AddLing(1000 * float(victim->get_LogicStage()) + 5000);
  ThingMgr::Instance->AddDust(victim->Key);
  ThingMgr::Instance->RemoveThing(victim);
  AchievementMgr::count(Count_::RefiningBody_Count);
  end(unit, true);
}

void ToilAbsorbLing::draw(Thing* thing, float dt, KStateQUnit* unit) {
  param = 0.01f * thing->get_LingV() + 0.01f * npc->get_MaxLing();
  thing->AddLing(-param * dt, 6);
  npc->AddLing(param * dt);
  if (thing->get_LingV() <= 1) end(unit, true);
}

void ToilAbsorbLing::retreat(float dt, KStateQUnit* unit) {
  if (npc->Needs->GetNeedValue(Need_::Practice) <= 0) return end(unit, true);
  if (npc->view) npc->view->SetSpeed(5);
  constexpr float TreasureReport = 5;
  if ((CheckFabaoTime += dt) >= TreasureReport) {
    float span = std::exchange(CheckFabaoTime, 0.f) * magic->Param2;
    FabaoEventMgr::SetNpcFabaoActive(npc, FabaoEvenType::Trance, span, int(npc->get_Sex()), npc->get_Age(),
                                     npc->RaceDefName, npc->get_Practice()->get_GongStateLevel());
    for (auto& item : npc->Bag->m_lisItems) item->SetCarryTime(npc->ID, 0, span);
  }
  float years = magic->Param2 * dt;
  AchievementMgr::count(Count_::ClosedDoor_Count, years);
  param -= years;
  npc->PropertyMgr->AddAge(years);
  npc->get_Practice()->DoPractice(magic->Param1 * dt, true);
  npc->get_Practice()->AddTreeExp(magic->Param1 * dt);
  npc->get_Practice()->spendNeed(magic->Param3 * dt);
  constexpr int Youngest = 1;  // some retreats make younger
  if (param <= 0 || npc->get_Age() <= Youngest) end(unit, true);
}

static void dropOldPuppet(Npc* npc) {
  if (auto old = thingOf<Npc>(npc->CheckSpecialFlag(Flag_::NpcBindPuppet)))
    old->get_BodyData()->Kill(TFMgr::Get("被替换"));
}
static void awaken(Npc* puppet, Npc* maker) {
  Stage::Get().ShowEffect(EffectId::PuppetRises, puppet->Pos, 5);
  if (auto job = JobMgr::Instance->CreateJob("JobIdle", nullptr, {20.f, "Bodybuilding", TFMgr::Get("激活中")}))
    puppet->JobEngine->BeginJob(job);
  maker->SetSpecialFlag(Flag_::NpcBindPuppet, puppet->ID);
  puppet->SetSpecialFlag(Flag_::PuppetBindNpc, maker->ID);
  puppet->Author = maker->GetName();
}

void ToilAbsorbLing::makePuppet(ItemThing* item) {
  if (!item) return;
  dropOldPuppet(npc);
  if (auto puppet = ThingMgr::Instance->AddPuppet(0, item->Key, item)) awaken(puppet, npc);
}

// Evil places help.
bool ToilAbsorbLing::powerUp(ItemThing* item) {
  auto order = static_cast<CommandAbsorbLing*>(Job->CMD.get());
  bool used = false;
  for (auto& cost : order->GetCostItems()) {
    auto stack = thingOf<ItemThing>(cost->id);
    if (!stack || !stack->IsValid) continue;
    stack->Lock->UnLockAllByOwner(-order->ID);
    if (item) Stage::Get().Fly(stack->get_ViewPos(), item->get_ViewPos(), {}, {});
    takeFrom(stack, cost->count);
    used = true;
  }
  if (!used || !item) return false;
  int rank = npc->AtRoom ? int(npc->AtRoom->get_FengShui()) : 0;
  float bonus = rank >= int(g_emFengshuiRank::Bad) ? float(rank - 3) * 0.01f : 0;
  float more = float(npc->CheckSpecialFlag(Flag_::UpgradeCuiLian) + 1);
  Ref<ItemThing> made;
  Vec3 at = item->Pos;
  bool did = kind() == LingPower ? item->DoSoulCrystalLingPowerUp(made, bonus, more, 0)
                                 : item->DoSoulCrystalYouPowerUp(made, bonus, 0, 1, more, kind() == DaoPower);
  bool goesOn = kind() == LingPower || order->youtomax || (made && made->get_Rate() <= 11);
  if (made && goesOn) order->tid = made->ID;
  Stage::Get().ShowEffect(did ? EffectId::MagicSucceeds : EffectId::MagicFails, at, 5);
  return true;
}

// --- Progress from others, healing, divining ---

ToilAbsorbGong::ToilAbsorbGong(Npc* target, Thing* thing) : targetid(idOf(target)), targetthingid(idOf(thing)) {}
int ToilAbsorbGong::kind() const { return Job->CMD->def->Param; }
Npc* ToilAbsorbGong::target() const { return thingOf<Npc>(targetid); }
Str ToilAbsorbGong::get_ToilAnimation() const {
  if (magic && !magic->Ani.empty()) return magic->Ani;
  return targetid || targetthingid ? "chuangong1" : "dazuo";
}

void ToilAbsorbGong::OnAfterLoad(SL_Toil* data) {
  MagicToil::OnAfterLoad(data);
  if (State == g_emJobToilState::Runing) letSee(Job->CMD.get(), npc, thingOf<Npc>(targetid), true);
}

void ToilAbsorbGong::begin() {
  auto him = target();
  Thing* it = him ? him : thingOf<Thing>(targetthingid);
  if (him) him->AddSpecialFlag(Flag_::FLAG_NONEED);
  if (him && kind() == 5) {
    param = std::min(0.005f * npc->get_MaxLing(), 100.f) * 0.05f + 0.5f;
    him->PropertyMgr->ModifierProperty("MagicDamageRecoveryPowerAddV", param);
  }
  if (!it) return;
  npc->Face2Pos(it->get_ViewPos());
  watch(it, true);
}

void ToilAbsorbGong::finish() {
  static constexpr std::pair<int, Count_> counted[] = {{3, Count_::Ghost_Count},
                                                       {4, Count_::RefiningSoul_Count},
                                                       {11, Count_::Parasitic_Count},
                                                       {12, Count_::Sacrifice_Count},
                                                       {23, Count_::SeachSoul_Count}};
  for (auto [work, counter] : counted)
    if (kind() == work) AchievementMgr::count(counter);
  if (!npc->HasSpecialFlag(Flag_::FLAG_USEMAGIC)) return;  // it never began
  auto him = target();
  if (!him) return watch(thingOf<Thing>(targetthingid), false);
  if (kind() == 5) him->PropertyMgr->ModifierProperty("MagicDamageRecoveryPowerAddV", -param);
  him->SubSpecialFlag(Flag_::FLAG_NONEED);
  watch(him, false);
  if (m_bDid && him->get_CanDoAction()) PracticeMgr::Instance->AddMagicMood(magic, him, npc);
}

float ToilAbsorbGong::GetAddP() const {
  if (!npc->AtRoom) return 1;
  switch (npc->AtRoom->get_FengShui()) {
    case g_emFengshuiRank::Bad: return 1.1f;
    case g_emFengshuiRank::VeryBad: return 1.2f;
    case g_emFengshuiRank::Worst: return 1.5f;
    default: return 1;
  }
}
void ToilAbsorbGong::progress(float more) { npc->get_Practice()->AddPractice(GetAddP() * more); }
void ToilAbsorbGong::experience(float more) { npc->get_Practice()->AddTreeExp(GetAddP() * more); }
void ToilAbsorbGong::kill(Npc* victim) {
  victim->get_BodyData()->Kill(formatText(TFMgr::Get("{0}的{1}"), npc->GetName(), magic->DisplayName));
}

void ToilAbsorbGong::OnStepToil(float dt, KStateQUnit* unit) {
  auto him = target();
  Thing* it = thingOf<Thing>(targetthingid);
  bool mayBeDead = kind() >= 23 && kind() <= 25;
  bool lives = him && him->IsValid && (mayBeDead || !him->get_IsDeath());
  if ((targetid || targetthingid) && !lives && !(it && it->IsValid)) return end(unit, true);
  float stage = float(npc->get_Practice()->get_CurStageValue());
  auto own = npc->PropertyMgr.get();
  if (him && kind() >= 1 && kind() <= 4 && him->FightBody) him->FightBody->SetLastHit(npc);

  if (him && kind() == 1) {
    bool kin = npc->get_Race() == him->get_Race();
    him->PropertyMgr->AddMaxAge(-dt);
    AchievementMgr::count(Count_::RobAge_Count, dt);
    progress(him->PropertyMgr->get_Physique() * stage * (kin ? magic->Param2 : magic->Param3) * dt);
    experience(own->get_Physique() * (kin ? magic->Param4 : magic->Param5) * dt);
    return npc->get_Practice()->AddPenalty(magic->Param1 * dt);
  }
  if (him && kind() == 2) {
    him->PropertyMgr->AddMaxAge(-dt);
    progress(him->PropertyMgr->get_Charisma() * stage * magic->Param2 * dt);
    experience(own->get_Charisma() * magic->Param3 * dt);
    return npc->get_Practice()->AddPenalty(magic->Param1 * dt);
  }
  if (him && kind() == 4) {
    param += dt;
    SetProgress(param / magic->Param1);
    if (param < magic->Param1) return;
    if (him->HealthState != g_emNpcHealthState::Normal) return end(unit, true);
    him->AddModifier("Gong_DevilBlood_LianHun");
    npc->AddMood("DevilBlood_Satisfy");
    param = 0;
    return;
  }
  if (him && kind() == 5) {
    if (npc->get_LingV() <= 5 || !him->HasSpecialFlag(Flag_::FLAG_MAGICDAMAGE)) return end(unit, true);
    float ling = std::min(0.005f * npc->get_MaxLing(), 100.f) * dt;
    npc->get_Practice()->AddPractice(0.05f * ling);
    return npc->AddLing(-ling);
  }
  if (kind() == 16) {
    savet += dt;
    SetProgress(savet / magic->Param1);
    if (savet >= magic->Param1) makeSpiritStones(unit);
    return;
  }
  SetProgress(magic->Param1 > 0 ? unit->keeptime / magic->Param1 : 1);
  if (unit->keeptime >= magic->Param1 && once(him)) end(unit, true);
}

// The thing stays, without its spirit. False if it has none.
static bool drawOutSpirit(Thing* thing) {
  if (!thing || !TongLingMgr::Instance->IsJingGuai(thing->ID)) return false;
  AchievementMgr::unlock(AchievementId::SpiritsCrystal);
  TongLingMgr::Instance->RemoveTongLingData(thing->ID);
  if (Ref<ItemThing> crystal = ItemRandomMachine::RandomItem("Item_SoulCrystalYuanLing")) {
    crystal->Author = thing->GetName();
    thing->get_map()->DropItem(crystal, thing->Key, true, true, true, true);
  }
  return true;
}

// A bond feeds the one who made it.
static void tieTo(Npc* caster, ModifierBase* bond) {
  if (auto steady = as<Modifier_AbsorbGong_5>(bond))
    steady->npcid = caster->ID;
  else if (auto daily = as<Modifier_AbsorbGong_6>(bond))
    daily->npcid = caster->ID;
  else
    return;
  bond->Desc = bond->GetDesc().str() + formatText(TFMgr::Get("\n来自：{0}"), caster->GetName());
}

bool ToilAbsorbGong::once(Npc* him) {
  auto map = npc->get_map();
  float stage = float(npc->get_Practice()->get_CurStageValue());
  bool needsHim = kind() <= 15 || (kind() >= 22 && kind() <= 24);
  if (needsHim && !him) return false;
  switch (kind()) {
    case 3:
      progress(him->PropertyMgr->get_Intelligence() * stage * magic->Param2);
      experience(npc->PropertyMgr->get_Intelligence() * magic->Param3);
      kill(him);
      return true;
    case 6: return heal(him, Base_::Physique, Flag_::FLAG_Healing_Physique), true;
    case 7: return heal(him, Base_::Intelligence, Flag_::FLAG_Healing_Intelligence), true;
    case 8: return heal(him, Base_::Charisma, Flag_::FLAG_Healing_Charisma), true;
    case 9: return heal(him, Base_::Perception, Flag_::FLAG_Healing_Perception), true;
    case 10:
    case 11: {
      Str bond = kind() == 10 ? "Sys_AbsorbGong_5" : "Sys_AbsorbGong_6";
      bool bound = him->HasSpecialFlag(kind() == 10 ? Flag_::FLAG_AbsorbGong_5 : Flag_::FLAG_AbsorbGong_6);
      if (bound)
        him->RemoveModifier(bond);
      else
        tieTo(npc, him->AddModifier(bond));
      return true;
    }
    case 12: return cutParts(him), true;
    case 13: return him->AddMood("Magic1"), true;
    case 14:
      him->AddModifier("Gong_LifeBurning");
      him->AddLing(0.6f * him->get_MaxLing());
      return true;
    case 15:
      if (him->get_MoodData()) him->get_MoodData()->RemoveTimeMood();
      return true;
    case 17: return map->DropItems("Item_LingCrystal", {}, 1, npc->Key, true, true, 0, -1, true), true;
    case 18: return divineEvent(npc), true;
    case 19: return divineJourney(npc), true;
    case 20: {
      auto names = splitText(magic->sParam1, ",");
      if (!names.empty() && !names[0].empty())
        World::Instance->Weather->BeginWeather(Str(names[size_t(World::RandomRange(0, int(names.size())))]), true, 0,
                                               false, npc);
      return true;
    }
    case 22:
      for (auto& part : him->get_BodyData()->RemovedParts.copy())
        if (part->def && part->def->Kind != g_emBodyPartKind::Meridian &&
            (!part->Parent || part->Parent->Integrity > 0))
          him->get_BodyData()->RevivePart(part);
      EventMgr::Instance->EventTrigger(g_emEvent::NpcHealthChanged, him);
      return true;
    case 23:
      him->AddSpecialFlag(Flag_::FLAG_SeachSoul);
      if (him->FightBody) him->FightBody->SetLastHit(npc);
      MapStoryMgr::Instance->TriggerStorySelection("Story_SoulSeach", npc, "_InMap", SecretData::about(him, npc), {},
                                                   him);
      kill(him);
      return true;
    case 24: return makePuppet(him), true;
    case 25:
      if (!him) return drawOutSpirit(thingOf<Thing>(targetthingid));
      him->DropSoulCrystal();
      kill(him);
      return true;
    case 28: return ElixirGasMgr::Instance->ClearGas(), true;
    default: GException::G_Assert(false, "a magic without work"); return true;
  }
}

void ToilAbsorbGong::heal(Npc* him, Base_ what, Flag_ mark) {
  auto mgr = him->PropertyMgr.get();
  float now = what == Base_::Physique       ? mgr->get_Physique()
              : what == Base_::Intelligence ? mgr->get_Intelligence()
              : what == Base_::Charisma     ? mgr->get_Charisma()
                                            : mgr->get_Perception();
  float more = std::max(std::floor(float(World::RandomRange(8, 10)) - now), 2.f);
  mgr->BaseData->AddAddion(what, more);
  him->AddSpecialFlag(mark);
  if (what == Base_::Perception) EventMgr::Instance->EventTrigger(g_emEvent::NpcPracticeChange, him, {"VisionRadius"});
  npc->get_Practice()->AddPractice(0.05f * float(npc->get_Practice()->get_CurStageValue()));
}

void ToilAbsorbGong::cutParts(Npc* victim) {
  auto body = victim->get_BodyData();
  auto mgr = victim->PropertyMgr.get();
  if (victim->FightBody) victim->FightBody->SetLastHit(npc);
  int cut = 0;
  for (int tries = World::RandomRange(1, 6); tries > 0 && !victim->get_IsDeath(); --tries) {
    auto part = body->RandomPart(World::RandomRate(0.6f) ? g_emBodyPartKind::Bone : g_emBodyPartKind::Organ);
    if (!part) continue;
    body->CutPart(part);
    ++cut;
  }
  if (victim->get_IsDeath())
    victim->DieCause = formatText(TFMgr::Get("{0}对其施展的{1}"), npc->GetName(), magic->DisplayName);
  float worth = (mgr->get_Physique() + mgr->get_Intelligence() + mgr->get_Charisma()) * float(cut);
  progress(magic->Param2 * float(npc->get_Practice()->get_CurStageValue()) * worth);
  experience(magic->Param3 * worth);
}

void ToilAbsorbGong::makeSpiritStones(KStateQUnit* unit) {
  npc->get_map()->DropItems("Item_LingStone", {}, 1, npc->Key, true, true, 0, -1, true);
  if (npc->get_LingV() < magic->CostLing) return end(unit, true);
  savet = 0;
  npc->AddLing(-magic->CostLing);
}

void ToilAbsorbGong::makePuppet(Npc* corpse) {
  dropOldPuppet(npc);
  corpse->Change2Puppet();
  awaken(corpse, npc);
}

}  // namespace Tolvaran

#include "work/toils/magic_toils.inc"
