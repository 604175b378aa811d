/*
 * Casts a magic as one toil: checks and takes its price, runs its script step by step, and frees
 * the targets at the end. MagicToil holds the common frame, in which OnEnterToil sets the caster's
 * flags, pays unless the order is already paid, and calls begin(), while OnLeaveToil calls
 * finish() before it removes the flags. ToilMagicNormal fills that frame with a script object,
 * which receives MagicEnter, MagicStep and MagicLeave in this order. FLAG_USEMAGIC is the shared
 * sign that the casting got past payment, and the freeing of targets depends on it.
 */
#include "work/toils/magic_toils.h"

#include "assets/tf_mgr.h"
#include "core/log/assert.h"
#include "core/log/log.h"
#include "core/state/puts_back.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/thing_def.h"
#include "fight/fight_body.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/runtime_var.h"
#include "game/script_bearer.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/areas/area_room.h"
#include "map/map.h"
#include "map/things_data.h"
#include "map/weather_map_data.h"
#include "npc/enums/need_type.h"
#include "npc/mind/npc_mood_mgr.h"
#include "npc/mind/npc_needs.h"
#include "npc/npc.h"
#include "npc/npc_body_data.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/npc_mgr.h"
#include "practice/body_practice.h"
#include "practice/enums/magic_target.h"
#include "practice/gods/god_practice.h"
#include "practice/npc_practice.h"
#include "practice/practice_mgr.h"
#include "story/enums/achievement_count_kind.h"
#include "story/events/map_story_mgr.h"
#include "story/modifiers/modifier_kinds.h"
#include "story/progress/achievement_mgr.h"
#include "things/crowd.h"
#include "things/plants/plant_thing.h"
#include "things/remote_storage.h"
#include "things/things_bag.h"
#include "things/world_warehouse.h"
#include "work/enums/job_toil_state.h"
#include "work/jobs/job_base.h"
#include "work/jobs/job_mgr.h"
#include "work/orders/magic_commands.h"
#include "work/toils/toil_on.h"
#include "world/enums/school_data.h"
#include "world/enums/school_score_type.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

using Flag_ = g_emNpcSpecailFlag;
using Need_ = g_emNeedType;

using Count_ = g_emAchievementCountKind;

static MagicDef* magicOf(JobBase* job) {
  GException::G_Assert(job->CMD && job->CMD->has(Param::Magic), "no magic");
  auto def = PracticeMgr::Instance->GetMagicDef(job->CMD->get(Param::Magic));
  GException::G_Assert(def, "no magic");
  return def;
}

void MagicToil::OnAfterLoad(SL_Toil*) { magic = magicOf(Job); }

// Only tests; pay() takes the price. The age cost is held against the life left: at 90 of 100, a
// cost of 12 is refused, while a cost of 0 skips the test, so that a person past his maximum can
// still cast.
bool MagicToil::affordable(MagicExtraCost* extra) const {
  auto practice = npc->get_Practice();
  float age = magic->RealCostAge(npc);
  return npc->get_LingV() >= magic->RealCostLing(npc) && npc->get_MaxLing() >= magic->RealCostMaxLing(npc) &&
         (age <= 0 || npc->get_MaxAge() - npc->get_Age() >= age) && practice->StageValue >= magic->CostGong &&
         practice->get_GodFaith() >= magic->RealCostFaith(npc) && (!extra || MagicCostCheck::Check(extra, npc));
}

// A stack in the remote storage only displays a count, so that count is reduced.
void MagicToil::takeFrom(ItemThing* stack, int count) {
  if (stack->get_IsInRemote())
    stack->get_map()->SpaceRing->AddStorage(stack->def->Name, -count);
  else
    stack->SubCount(count);
}

bool MagicToil::payItems() {
  BodyPractice* body =
      npc->get_GongKind() == g_emGongKind::Body ? npc->get_Practice()->BodyPracticeData.get() : nullptr;
  // Counts the items before any is taken, so that a shortage found here costs nothing.
  for (auto& cost : magic->ItemCost) {
    // A person without body practice gets -1 for a quenching item, which is below even a count of
    // 0, so he is refused before the second loop relies on body.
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
    auto stacks = npc->get_map()->Things->FindItems(nullptr, 9999, left, cost->name, 0, {}, 0, 9999, {}, true,
                                                    /*nocheckAct=*/true);
    if (stacks.empty()) return false;
    for (auto& stack : stacks) {
      // What is left carries over from stack to stack: for 5 needed, free counts of 3 and 4 give 3
      // and then 2.
      int taken = std::min(left, stack->get_FreeCount());
      Stage::Get().Fly(stack->get_ViewPos(), npc->get_ViewPos(), 0.5f);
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
  // Read together before the deductions that follow, since each is worked out for the person whom
  // those deductions change.
  float ling = magic->RealCostLing(npc), most = magic->RealCostMaxLing(npc), age = magic->RealCostAge(npc);
  npc->AddLing(-ling);
  if (most != 0) npc->PropertyMgr->ModifierProperty("NpcLingMaxValue", -most);
  // Life is paid by lowering the maximum age; the present age stays.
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
  // These marks are set before payment can be refused, and OnLeaveToil takes them off without a
  // test, so the two lists must match.
  npc->AddSpecialFlag(Flag_::FLAG_NOCOMMUNICATE);
  npc->AddSpecialFlag(Flag_::LostEye, 2);
  try {
    prepare();
    if (!takePaid()) {
      auto extra = magic->GetECost(npc);
      if (!affordable(extra) || (paysItems() && !payItems())) return end(unit, false);
      pay(extra);
    }
    // Set after payment and before begin(), so that finish() also undoes a begin() that broke off
    // halfway.
    npc->AddSpecialFlag(Flag_::FLAG_USEMAGIC);
    if (!magic->Ani.empty()) npc->PlayAnimation(magic->Ani);
    begin();
  } catch (const std::exception& e) {  // its script failed: the marks set so far go as the toil ends
    KLog::Err("{0}: {1}", magic->Name, e.what());
    return end(unit, false);
  }
  EventMgr::Instance->EventTrigger(g_emEvent::MagicCast, npc, {magic->Name});
}

void MagicToil::OnLeaveToil(KStateQUnit*) {
  // Comes first because finish() reads m_bDid as the real result and FLAG_USEMAGIC as the sign of
  // a begun casting; both are changed below.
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

// NPCs who see him while the magic lasts become its witnesses.
void MagicToil::letSee(Npc* him, bool on) {
  auto order = as<CommandCanSeeBase>(Job->CMD.get());
  if (!him || !order) return;
  him->WantSee = on ? order : nullptr;
  Crowd::changed();
  order->Caster = on ? npc.get() : nullptr;
}

void MagicToil::watch(Thing* target, bool on) {
  if (!target) return;
  // A caster who is his own target does not get the mark, but still goes through letSee.
  if (target != npc)
    on ? (void)target->AddSpecialFlag(Flag_::FLAG_MAGICING) : target->SubSpecialFlag(Flag_::FLAG_MAGICING);
  letSee(as<Npc>(target), on);
}

void MagicToil::OnNpcStoryTrigger() {
  NpcMgr::Instance->TriggerNpcStory("CastMagic", npc, nullptr, magic->DisplayName);
}
Str MagicToil::GetDesc() { return magic ? magic->get_Desc() : TFMgr::Get("施法"); }

// --- Scripts ---

CommandMagicNormal* ToilMagicNormal::order() const { return as<CommandMagicNormal>(Job->CMD.get()); }

template <class F>
void ToilMagicNormal::eachPerson(F use) {
  // Keys name persons only if they are not things and the magic takes persons; otherwise they may
  // be cells. With magic missing the loop still runs, so that finish() can free the targets.
  if (!order()->isthing || (magic && !magic->CheckTarget(g_emMagicTarget::Npc))) return;
  for (int id : order()->keys)
    if (auto him = thingOf<Npc>(id)) use(him);
}

// Reading the mark clears it, so a payment covers one casting.
bool ToilMagicNormal::takePaid() { return std::exchange(order()->IsPaid, false); }

Str ToilMagicNormal::bearer() const { return bearerOf(npc->ID, order()->get(Param::Magic)); }

void ToilMagicNormal::makeScript() {
  MagicBase = PracticeMgr::Instance->NewMagicClass(magic->Name);
  GException::G_Assert(MagicBase, "no script");
  // The script gets its inputs again after loading, before LoadData hands it its saved state.
  MagicBase->Set("bind", npc);
  MagicBase->Set("magic", magic);
  MagicBase->Set("workdparam1", Job->CMD->get(Param::ForMagic));
}

void ToilMagicNormal::begin() {
  auto& keys = order()->keys;
  if (!keys.empty()) {
    Thing* first = order()->isthing ? thingOf<Thing>(keys[0]) : nullptr;
    // The item itself is the owner of this lock, so finish() has to unlock with the same owner and
    // count.
    if (auto item = as<ItemThing>(first)) item->Lock->Lock(item, 1);
    if (first)
      npc->Face2Pos(first->get_ViewPos(), true);
    else if (!order()->isthing)
      npc->Face2Pos(World::Instance->Key2Position(keys[0]), true);
  }
  eachPerson([&](Npc* him) { watch(him, true); });
  const Meanwhile its(scriptBearer, bearer());
  MagicBase->MagicEnter(keys, order()->isthing);
}

void ToilMagicNormal::OnStepToil(float dt, KStateQUnit* unit) {
  const Meanwhile its(scriptBearer, bearer());
  // 0 goes on, -1 ends as failed, and any other value ends as done.
  int state = MagicBase->MagicStep(dt, unit->keeptime);
  if (state == 0) return SetProgress(MagicBase->GetProgress());
  end(unit, state != -1);
}

// After loading, the magic and its script may have gone with their mod: its targets are set free all the same.
void ToilMagicNormal::finish() {
  bool began = npc->HasSpecialFlag(Flag_::FLAG_USEMAGIC);
  auto& keys = order()->keys;
  if (auto item = began && order()->isthing && !keys.empty() ? thingOf<ItemThing>(keys[0]) : nullptr)
    item->Lock->UnLock(item, 1);
  // Taken out of the member first; an exception from MagicLeave is only logged, so the script is
  // still destroyed and the targets below are still freed.
  if (auto script = std::exchange(MagicBase, nullptr)) {
    const Meanwhile its(scriptBearer, bearer());
    try {
      script->MagicLeave(m_bDid);
    } catch (const std::exception& e) { KLog::Err("{0}: {1}", magic->Name, e.what()); }
    script->Destory();
  } else if (began) {
    // The casting had begun but has no script: an order that waits for its mod is marked as paid,
    // so the next attempt does not charge again.
    order()->IsPaid = order()->waitsForMod();
    RuntimeVar::get_Var()->endBearer(bearer());
  }
  if (!began) return;
  eachPerson([&](Npc* him) {
    if (m_bDid && magic && him->get_CanDoAction()) PracticeMgr::Instance->AddMagicMood(magic, him, npc);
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
  const Meanwhile its(scriptBearer, bearer());
  if (data) MagicBase->LoadData(data->sP1, order()->keys, order()->isthing);
  // Restores WantSee and Caster alone; watch() would also add FLAG_MAGICING once more.
  eachPerson([&](Npc* him) { letSee(him, true); });
}

}  // namespace Tolvaran

#include "work/toils/magic_toils.inc"
