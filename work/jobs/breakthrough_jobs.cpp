/*
 * Plays out breakthroughs, ascensions and the thunder that makes an animal human. Both jobs go to
 * the place of their order through goThere and carry the BrokenNeck flag from entering to leaving,
 * which is how others on the same cell are noticed. An ordinary breakthrough is left to
 * ToilBrokenNeck, while an ascension is three flagged idles whose effects follow in OnToilFinish.
 * The thunder job settles success or failure only in OnLeaveJob.
 */
#include "work/jobs/breakthrough_jobs.h"

#include "assets/tf_mgr.h"
#include "core/log/assert.h"
#include "defs/enums/element_kind.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/npc_specail_flag.h"
#include "game/main_manager.h"
#include "game/stage/effect_ids.h"
#include "game/stage/stage.h"
#include "map/affix_mgr.h"
#include "map/enums/effect_affix_type.h"
#include "map/enums/path_end_mode.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/evolution/animal_thoughts.h"
#include "npc/npc_records.h"
#include "practice/ascension/ascension.h"
#include "practice/enums/broken_neck_type.h"
#include "practice/enums/gong_bottle_neck_type.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"
#include "story/events/game_event_mgr.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "things/things_bag.h"
#include "work/enums/job_toil_state.h"
#include "work/jobs/new_job.h"
#include "work/jobs/water_jobs.h"
#include "work/orders/place_commands.h"
#include "work/toils/breakthrough_toil.h"
#include "work/toils/idle_toils.h"
#include "work/toils/lock_toils.h"
#include "work/toils/toil_goto.h"

namespace Tolvaran {

using Mode_ = g_emPathEndMode;
using Toil_ = g_emJobToilState;
using Flag_ = g_emNpcSpecailFlag;
using Neck = g_emGongBottleNeckType;

// To the order's cell, or into its building.
static void goThere(JobBase::Toils toils, PlaceCommand* order, Npc* npc, const std::function<void()>& between = {}) {
  auto building = order->building();
  bool enters = building && npc->InBuilding != building;
  int place = enters ? building->CheckWorkSpace() : 0;
  if (enters) toils.Add(new ToilLockWorkSpace(building, place));
  if (between) between();
  if (enters) {
    toils.Add(ToilGoto::GotoThing(building, Mode_::Touch, place));
    toils.Add(new ToilJump2Building(building, place));
  } else {
    toils.Add(ToilGoto::GotoGrid(order->targetkey));
  }
}

CommandBrokenNeck* JobBrokenNeck::order() const { return as<CommandBrokenNeck>(CMD.get()); }

void JobBrokenNeck::given(bool ascends) {
  god = ascends;
  // A job that is given anew must not inherit the refusal of an earlier try, as
  // OnCheckFaildCondition reads this flag.
  skipbroken = false;
}

JobBase::Toils JobBrokenNeck::GetToilList() {
  auto toils = Toils::make();
  goThere(toils, order(), Worker, [&] {
    // Only the Normal kind brings its costs along; for other kinds nothing is fetched.
    if (BrokenNeckType(order()->brokenkind) == BrokenNeckType::Normal) fetchCosts(toils);
  });
  if (god) {
    // The flags God1 to God3 tie these idles to the steps in OnToilBegin and OnToilFinish; rename
    // one and its step is silently lost.
    toils.Add((new ToilIdle(110, false, TFMgr::Get("感悟天地"), "dazuo"))->SetFlag("God1"));
    toils.Add((new ToilIdle(3, false, TFMgr::Get("飞升"), "dazuo"))->SetFlag("God2"));
    toils.Add((new ToilIdle(5, false, TFMgr::Get("飞升"), "dazuo"))->SetFlag("God3"));
  } else {
    toils.Add(new ToilBrokenNeck);
    toils.Add(new ToilIdle(5, false, TFMgr::Get("感悟天地"), "dazuo"));
  }
  return toils;
}

// Adds one fetching job for each cost that the Worker's bag lacks. An item counts only if name,
// tag and level range all fit.
void JobBrokenNeck::fetchCosts(Toils toils) {
  GongStageNeck* neck = Worker->get_Practice()->get_CurNeck();
  if (!neck) return;
  for (auto& cost : neck->ItemCost) {
    int missing = 0;
    auto own = Worker->Bag->FindItem(cost->name, 1, missing, false, cost->tag, cost->minlevel, cost->maxlevel);
    if (!own.empty()) continue;
    auto item = Worker->get_map()->Things->FindItem(Worker, 9999, cost->name, 0, true, cost->tag, cost->minlevel,
                                                    cost->maxlevel);
    // By now the map must hold what the bag does not; the job cannot be built without it.
    GException::G_Assert(item, "what the breakthrough takes is gone");
    auto fetch = newJob<JobObtainThing>(false, JobObtainThing::AnItem, item, 1);
    toils.Add(new ToilDoJob(fetch));
  }
}

void JobBrokenNeck::OnEnterJob(KStateQUnit*) {
  // The order holds its locks under its negated id, so order 57 owns them as -57. They are
  // released here because the Worker is about to lock a place for himself.
  if (auto building = order()->building()) building->Lock->UnLockAllByOwner(-CMD->ID);
  Worker->AddSpecialFlag(Flag_::BrokenNeck);
  auto neck = Worker->get_Practice()->neckKind();
  bool normal = BrokenNeckType(order()->brokenkind) == BrokenNeckType::Normal;
  // Only a Normal breakthrough whose neck is neither Thunder nor God may be interrupted.
  CantInterruptJob = !normal || neck == Neck::Thunder || neck == Neck::God;
}

void JobBrokenNeck::OnToilBegin(ToilBase* toil) {
  if (!toil || toil->Flag != "God1") return;
  // The Worker has carried this flag himself since OnEnterJob, so he must be left out. Anyone else
  // with it on the cell sets skipbroken, and OnCheckFaildCondition then turns false.
  for (auto& npc : Worker->get_map()->Things->GetNpcByKey(Worker->Key))
    skipbroken = skipbroken || (npc != Worker && npc->HasSpecialFlag(Flag_::BrokenNeck));
  // Onlookers are called only when the ascension really goes on.
  if (!skipbroken) Worker->AddSimpleActionCommand(120, "ketou", TFMgr::Get("观礼"), "God", 0, CMD);
}

// Light after God1, the figure hidden after God2, the outcome after God3. A toil that did not
// succeed triggers nothing, so a broken-off ascension has no outcome.
void JobBrokenNeck::OnToilFinish(ToilBase* toil, Toil_ how) {
  if (how != Toil_::Succeeded) return;
  if (toil->Flag == "God1") Stage::Get().ShowEffect(EffectId::AscensionLight, Worker->Pos, 10);
  if (toil->Flag == "God2" && Worker->view) Worker->view->SetVisable(false);
  if (toil->Flag != "God3") return;
  // Those who practise the God kind leave through ascend(); for the rest the practice itself makes
  // the breakthrough.
  if (Worker->get_GongKind() == g_emGongKind::God)
    ascend(*Worker);
  else
    Worker->get_Practice()->BrokenNeck(god);
}

// The order is finished even after a failure, so it is not taken up again.
void JobBrokenNeck::OnLeaveJob(KStateQUnit*) {
  Worker->RemoveSpecialFlag(Flag_::BrokenNeck);
  if (CMD) CMD->FinishCommand();
}

// --- Becoming human ---

void JobToHumanThunder::given(float strength) {
  CantInterruptJob = true;
  thunderValue = strength;
  auto fate = GameEventMgr::Instance ? GameEventMgr::Instance->GetCurDriver() : nullptr;
  if (fate) thunderValue *= fate->FightDifficultCoefficient;
  thunderValue *= 1 + AffixMgr::Instance->GetEffectValue(g_emEffectAffixType::JieDifficultyAdd);
}

JobBase::Toils JobToHumanThunder::GetToilList() {
  using Element = g_emElementKind;
  auto toils = Toils::make();
  // Without an order there is no place to go to, and the thunder strikes where the animal stands.
  if (CMD) goThere(toils, as<PlaceCommand>(CMD.get()), Worker);
  toils.Add(ToilThunder::AddThunder(thunderValue, Element::Jin, 5)->SetFlag("ThunderStart"));
  // All five elements come with the same thunderValue; they are separate toils, so each must be
  // withstood in turn.
  for (auto element : {Element::Mu, Element::Shui, Element::Huo, Element::Tu})
    toils.Add(ToilThunder::AddThunder(thunderValue, element, -1));
  toils.Add(new ToilIdle(5, false, TFMgr::Get("感悟天地"), "dazuo"));
  return toils;
}

void JobToHumanThunder::OnEnterJob(KStateQUnit*) {
  Worker->AddSpecialFlag(Flag_::BrokenNeck);
  // Not every Worker has this record, hence the test.
  if (Worker->AnimalHumanFrom) Worker->AnimalHumanFrom->state = AToHFrom::InThunder;
}

void JobToHumanThunder::OnLeaveJob(KStateQUnit*) {
  Worker->RemoveSpecialFlag(Flag_::BrokenNeck);
  if (CMD) CMD->FinishCommand();
  // This must stand before the verdict: on shutdown the job is left with Did unset, which would
  // otherwise count as a failed transformation.
  if (MainManager::Instance->Destroying) return;  // to leave the game is no failure
  Worker->get_Practice()->KillCloud();
  Did ? Worker->ToHumanThunderSuccess() : Worker->ToHumanThunderFail();
}

}  // namespace Tolvaran

#include "work/jobs/breakthrough_jobs.inc"
