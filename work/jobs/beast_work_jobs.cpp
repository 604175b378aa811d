/*
 * Here spirit beasts work for the player: they mine and fell by spell, haul, cure and feed. Spell
 * work claims several commands at once, casts a single time, and then reaps or releases them all
 * in OnLeaveJob. JobLsMine and JobLsCutoff supply only what differs: the order type, the yield,
 * the removal and the look. The other jobs find their target, walk there and act through their
 * steps.
 */
#include "work/jobs/beast_work_jobs.h"

#include "defs/enums/npc_specail_flag.h"
#include "game/stage/effect_ids.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/enums/map_property.h"
#include "map/enums/path_end_mode.h"
#include "map/grid_mgr.h"
#include "map/things_data.h"
#include "npc/npc_body_data.h"
#include "story/events/game_event_mgr.h"
#include "things/item_thing.h"
#include "things/plants/plant_thing.h"
#include "work/behaviours/haul_behaviours.h"
#include "work/enums/job_toil_state.h"
#include "work/jobs/beast_job_tools.h"
#include "work/orders/command_mgr.h"
#include "work/toils/carry_toils.h"
#include "work/toils/eating_toils.h"

namespace Tolvaran {

using namespace BeastJobs;

constexpr int Anywhere = 99999;

// --- Mining and felling ---

void JobLsSpellWork::given(int more) {
  morecut = more;
  // GetToilList adds to this list, so it must be made first.
  cmdids = List<int>::make();
}

JobBase::Toils JobLsSpellWork::GetToilList() {
  auto orders =
      CommandMgr::Instance->FindCommandList(orderType(), Worker->Key, Anywhere, Worker, std::max(morecut, 0) + 1);
  GException::G_Assert(!orders.empty(), "others have done the work");
  for (auto& order : orders) {
    // The ids are the only record of what was claimed. OnLeaveJob undoes the lock, the work mark
    // and the picture through them.
    cmdids.Add(order->ID);
    order->Lock(Worker, 1);
    order->AddWorkOn(Worker);
    if (auto plant = as<PlantThing>(order->get_OwnerThing())) showWork(plant, true);
  }
  auto toils = Toils::make();
  Thing* first = orders[0]->get_OwnerThing();
  // Only the first target is walked to; the others are worked on from the same spot. If it can't
  // be reached, the beast casts from where it is.
  if (canTouch(Worker, first)) toils.Add(ToilGoto::GotoAndSeeThing(first, 5));
  const bool sits = toils.empty() && sitsIfFar();
  // About 20 seconds of casting, however many orders were claimed.
  for (auto [seconds, ani] : {std::pair{0.1f, "ShiFaStart"}, {20.f, "ShiFaLoop"}, {0.1f, "ShiFaEnd"}})
    toils.Add(pose(seconds, sits ? "dazuo" : ani));
  return toils;
}

void JobLsSpellWork::OnEnterJob(KStateQUnit*) { Worker->AddModifier(Casting); }

void JobLsSpellWork::OnLeaveJob(KStateQUnit*) {
  Worker->RemoveModifier(Casting);
  for (int id : cmdids) {
    Ref<Command> order = CommandMgr::Instance->FindCommandByID(id);
    if (!order) continue;  // taken back meanwhile
    // Released however the job ended, or the order would stay claimed by this worker.
    order->UnLock(Worker, 1);
    order->RemoveWorkOn(Worker);
    Ref<PlantThing> plant = as<PlantThing>(order->get_OwnerThing());
    if (!plant || !plant->IsValid) continue;
    // Before the check of Did, so that the picture stops after broken-off work too.
    showWork(plant, false);
    if (!Did || !order->IsValid()) continue;
    // Reaping and the effect both need the plant, so its removal comes last.
    reap(plant);
    order->FinishCommand(true);
    Stage::Get().ShowEffect(EffectId::Harvest, plant->Pos, 1);
    remove(plant);
  }
}

bool JobLsMine::CanMine(Npc* npc) { return CommandMgr::Instance->FindCommand("Mine", npc->Key, Anywhere, npc); }
void JobLsMine::reap(PlantThing* plant) {
  // The worker's and the weather's shares are added, then multiplied: 1 and 0.2 with a drop factor
  // of 2 give 2.4.
  float yield = Worker->GetProperty("MiningYieldEfficiency") +
                World::SafeGetWeatherProperty(g_emMapProperty::MiningYieldEfficiency);
  plant->DoDrop(Worker, true, yield * GameEventMgr::Instance->dropFactor());
}
void JobLsMine::remove(PlantThing* plant) { ThingMgr::Instance->RemoveThing(plant); }

bool JobLsCutoff::CanCutOff(Npc* npc) { return CommandMgr::Instance->FindCommand("Log", npc->Key, Anywhere, npc); }
void JobLsCutoff::reap(PlantThing* plant) {
  // A felled plant gives its harvest as well as its drops, both by the same factor.
  plant->DoHarvest(Worker, true, GameEventMgr::Instance->dropFactor());
  plant->DoDrop(Worker, true, GameEventMgr::Instance->dropFactor());
}
void JobLsCutoff::remove(PlantThing* plant) { plant->CutRemove(); }
void JobLsCutoff::showWork(PlantThing* plant, bool on) {
  // A plant whose picture is of another kind, or that has none, is passed over.
  if (auto picture = as<PlantPicture>(plant->picture())) on ? picture->BeginCut() : picture->CutEnd();
}

// --- Hauling ---

JobBase::Toils JobLsCarry::GetToilList() {
  auto load = BehaviourCarry::FindJob(Worker, 10000);
  GException::G_Assert(load, "nothing to carry");
  return {new ToilDoJob(load)};
}
void JobLsCarry::OnToilFinish(ToilBase*, g_emJobToilState) {
  // With morecarry at 2 the beast takes up to three loads. A load that failed counts too, and the
  // job runs out when no further load is found.
  if (morecarry < 1) return;
  --morecarry;
  if (auto load = BehaviourCarry::FindJob(Worker, 10000)) AddToil(new ToilDoJob(load));
}

// --- Care ---

static Npc* nearestOfOurs(int key, const std::function<bool(Npc*)>& fits) {
  // Squared distances are enough for comparing.
  auto far = [key](Npc* npc) { return GridMgr::Inst->sqrDistance(key, npc->Key); };
  Npc* nearest = nullptr;
  for (auto& npc : World::Instance->map->Things->GetPlayerActiveNpcs())
    if (!npc->get_IsHide() && fits(npc) && (!nearest || far(npc) < far(nearest))) nearest = npc;
  return nearest;
}
Npc* JobLsCure::FindNearestNpcWithDamage(const Str& damage, int key) {
  return nearestOfOurs(key, [&](Npc* npc) { return npc->get_BodyData()->HasDamage(damage); });
}
Npc* JobLsCure::FindNearestNpcWithMagicDamage(int key) {
  return nearestOfOurs(key, [](Npc* npc) { return npc->HasSpecialFlag(g_emNpcSpecailFlag::FLAG_MAGICDAMAGE); });
}

void JobLsCure::given(GivenThing patient, const Str& wound) {
  tNpcId = patient.id;
  damage = wound;
}
JobBase::Toils JobLsCure::GetToilList() {
  Npc* patient = thingOf<Npc>(tNpcId);
  GException::G_Assert(patient, "nobody to cure");
  Toils toils{ToilGoto::GotoThing(patient, g_emPathEndMode::OnPos)->SetMinDis(0.7f)};
  // A patient able to act is made to sit for far longer than the three seconds of the cure, so as
  // not to get up before it is done.
  if (patient->get_Actable())
    toils.Add(new ToilFaceIdle(tNpcId, Worker->ID, 99999, TFMgr::Get("被治疗"), false, "dazuo"));
  toils.Add(pose(0.1f, "ShiFaStart"));
  toils.Add(pose(3, "ShiFaLoop", TFMgr::Get("治疗"))->SetFlag("Cure"));
  return toils;
}
void JobLsCure::OnToilFinish(ToilBase* toil, g_emJobToilState how) {
  // An interrupted cure heals nothing, and the patient may have gone meanwhile.
  Npc* patient = succeeded(toil, how, "Cure") ? thingOf<Npc>(tNpcId) : nullptr;
  if (!patient) return;
  NpcBodyData* body = patient->get_BodyData();
  // "[Magic]" is a keyword for all magic damage; other words name one kind of wound. Every wound
  // found is removed, and the loop walks a copy because the removal can change the list.
  if (auto wounds = damage == "[Magic]" ? body->FindMagicDamage() : body->FindDamage(damage))
    for (auto& wound : wounds.copy()) body->RemoveDamage(wound.get());
}

void JobLsFeedHim::given(GivenThing hungry, GivenThing food) {
  npcid = hungry.id;
  itemid = food.id;
}
JobBase::Toils JobLsFeedHim::GetToilList() {
  auto hungry = thingOf<Npc>(npcid);
  auto food = thingOf<ItemThing>(itemid);
  // Both are needed before the food is locked, since the steps below use them directly.
  GException::G_Assert(hungry && food, "nobody to feed, or nothing to eat");
  // The food is locked before the walk, so that nobody else takes it, and is in hand before the
  // beast turns to the hungry one.
  return {new ToilLockThing(food, 1),       ToilGoto::GotoThing(food),
          new ToilLockThing(food, 1, true), (new ToilPickUp(food, 1))->SetFlag("PickUp"),
          ToilGoto::GotoThing(hungry),      new ToilFeed(hungry)};
}

}  // namespace Tolvaran

#include "work/jobs/beast_work_jobs.inc"
