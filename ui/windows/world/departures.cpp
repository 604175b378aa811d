// Who was sent out and is still here: what they wait for.
#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "defs/enums/npc_specail_flag.h"
#include "game/world.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/enums/npc_health_state.h"
#include "npc/npc.h"
#include "ui/windows/panels/panel_thing_info.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/prompt.h"
#include "ui/windows/world/trips.h"
#include "work/behaviours/move_behaviours.h"
#include "work/job_npc_engine.h"
#include "work/jobs/exploring_jobs.h"
#include "work/jobs/formation_jobs.h"
#include "work/jobs/rest_jobs.h"
#include "work/orders/move_commands.h"
#include "world/outer/places_mgr.h"

namespace Tolvaran {

// The order of somebody who hasn't left our land yet.
static CommandGoMapExplore* orderToLeave(Npc& npc) {
  // Somebody already exploring has no order left to wait for. An order whose place has no
  // definition counts as none, so tellOfDeparture can use the definition of order->place without a
  // check.
  if (PlacesMgr::Instance->IsInExplore(npc.ID)) return nullptr;
  auto order = as<CommandGoMapExplore>(npc.CheckCommandSingle("GoMapExplore"));
  return order && PlacesMgr::Instance->GetPlaceDef(order->place) ? order : nullptr;
}

Str refusalInSeclusion(Npc& npc) {
  if (!npc.HasSpecialFlag(g_emNpcSpecailFlag::FLAG_CANTEXPLORESTAY)) return {};
  return TFMgr::Get("{0}正在静修中，不能外出历练。", {npc.GetName()});
}

// Whether he first ends what he is at. Meditation makes way for a journey, but not where it takes the place of sleep.
static bool goesOnWith(JobBase& job, Npc& npc) {
  // A job that doesn't make way is finished first. Otherwise the smaller number goes first: a job
  // with BehavioursSort 3 goes on against a journey of Priority 5, but at 5 against 5 it yields.
  // Without a journey behaviour it yields too.
  if (!job.makesWay) return true;
  for (auto& behaviour : npc.JobEngine->m_lisBehaviours)
    if (as<BehaviourGoMapExplore>(behaviour)) return job.BehavioursSort < behaviour->Priority;
  return false;
}

// FLAG_NOSLEEP only rules out the waiting need for rest; somebody already in a rest job is still
// told as tired.
Str tellIfTired(Npc& npc) {
  Command* need = npc.HasSpecialFlag(g_emNpcSpecailFlag::FLAG_NOSLEEP) ? nullptr : npc.CheckCommandSingle("TakeRest");
  const bool rests = as<JobTakeRest>(npc.JobEngine->get_CurJob()) || (need && need->CouldBeFind(&npc));
  return rests ? TFMgr::Get("累了，先歇息，也许要大半天。") : Str();
}

Str tellIfDown(Npc& npc) {
  if (npc.HealthState == g_emNpcHealthState::Normal) return {};
  return TFMgr::Get("眼下动不了身：{0}", {Panel_ThingInfo::GetNpcJobDesc(&npc)});
}

// The first reason that holds is the one told, so the order of the checks matters. Empty text
// means either no order or nothing in the way, which is why tellOfDeparture looks for the order
// itself first.
Str whatDelays(Npc& npc) {
  auto order = orderToLeave(npc);
  if (!order) return {};
  JobBase* job = npc.JobEngine->get_CurJob();
  if (as<JobLeave2Explore>(job)) return {};  // on the way out
  if (const Str state = tellIfDown(npc); !state.empty()) return state;
  if (npc.get_CanDoAction() && !npc.get_CanDoMagic()) return TFMgr::Get("眼下过着凡人的日子，过后才能动身。");
  if (const Str refusal = refusalInSeclusion(npc); !refusal.empty()) return refusal;
  if (!order->CouldBeFind(&npc)) return TFMgr::Get("屋子没有门，出不去。");
  // A resting order has two possible reasons, and waitsForMod tells them apart.
  if (order->isResting())
    return TFMgr::Get(order->waitsForMod() ? "那里来自未启用的模组，重新启用后再动身。"
                                           : "找不到出山的路，过一个钟头再试。");
  if (as<JobStayInZhen>(job)) return TFMgr::Get("身在阵中，收了阵才能动身。");
  // A job that makes way, or has no description, falls through to tiredness, which may be empty as
  // well.
  const Str doing = job && goesOnWith(*job, npc) ? job->GetDesc() : Str();
  return doing.empty() ? tellIfTired(npc) : TFMgr::Get("先做完手头的事：{0}", {doing});
}

Str tellOfDeparture(Npc& npc) {
  auto order = orderToLeave(npc);
  if (!order) return {};
  const Str place = PlacesMgr::Instance->GetPlaceDef(order->place)->DisplayName, delay = whatDelays(npc);
  return delay.empty() ? TFMgr::Get("这就动身前往{0}", {place}) : TFMgr::Get("要去{0}。{1}", {place, delay});
}

void tellIfAway(Npc& npc) {
  if (as<JobLeave2Explore>(npc.JobEngine->get_CurJob()))
    Prompt::tip(TFMgr::Get("{0}已经上路，回来才会照办。", {npc.GetName()}));
}

static void addLine(std::string& text, Npc& npc, const Str& what) {
  text += (text.empty() ? "" : "\n") + formatText(TFMgr::Get("{0}：{1}"), npc.GetName(), what);
}

Str whoIsLeaving() {
  std::string text;
  for (auto& npc : World::Instance->map->Things->GetPlayerActiveNpcs())
    if (const Str departure = tellOfDeparture(*npc); !departure.empty()) addLine(text, *npc, departure);
  return text;
}

// Gathers those on the way and those still to set out. Somebody with a journey is judged by it
// alone, so nobody is listed twice. The place must match exactly; a neighbouring one doesn't
// count.
Str whoComesToCamp(const Str& place) {
  std::string text;
  for (auto& npc : World::Instance->map->Things->GetPlayerActiveNpcs()) {
    if (auto trip = PlacesMgr::Instance->journeyOf(npc->ID)) {
      // Trips without a stay, and stays past the Outward stage, are left out.
      const bool comes = trip->IsStay && trip->Stage == MapExploreData::Outward && trip->Place == place;
      if (comes) addLine(text, *npc, tellOfTrip(*npc));
    } else if (auto order = orderToLeave(*npc); order && order->istary && order->place == place) {
      addLine(text, *npc, tellOfDeparture(*npc));
    }
  }
  return text;
}

}  // namespace Tolvaran
