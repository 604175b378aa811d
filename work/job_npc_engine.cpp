/*
 * Keeps one NPC at work: it picks jobs, steps them, and tidies up when they end. FindJob walks the
 * behaviours by priority and takes the first job offered; run makes it current and subscribes
 * OnEventCurJobFinish, which gives control back to a waiting parent at the end. Jobs form a chain
 * through ParentJobID, with the active one in curJob_. An NPC with a behaviour tree is fed by
 * stepTree instead of that search. The player's settings and bans decide which behaviours are
 * tried, and AfterLoad rebuilds the chain from the saved ids.
 */
#include "work/job_npc_engine.h"

#include "core/log/log.h"
#include "core/log/repeated_errors.h"
#include "core/script/faults.h"
#include "core/text/format.h"
#include "defs/enums/npc_base_property_type.h"
#include "game/enums/event.h"
#include "game/enums/game_mode.h"
#include "game/event_mgr.h"
#include "game/game_watch.h"
#include "game/runtime_var.h"
#include "game/world.h"
#include "game/world_mgr.h"
#include "map/running.h"
#include "npc/enums/behaviour_kind.h"
#include "npc/enums/npc_health_state.h"
#include "npc/enums/npc_rank.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/npc_mgr.h"
#include "practice/beasts/tree.h"
#include "save/save_losses.h"
#include "story/enums/treasure_book_count_kind.h"
#include "things/buildings/building_thing.h"
#include "things/player_news.h"
#include "things/thing_mgr.h"
#include "work/behaviours/art_behaviours.h"
#include "work/behaviours/move_behaviours.h"
#include "work/behaviours/need_behaviours.h"
#include "work/enums/job_toil_state.h"
#include "work/jobs/leaving_jobs.h"
#include "work/jobs/new_job.h"
#include "work/jobs/ordered_job.h"
#include "work/jobs/practice_jobs.h"
#include "work/jobs/rest_jobs.h"
#include "work/orders/command_mgr.h"
#include "work/orders/place_commands.h"

namespace Tolvaran {

using Kind_ = g_emBehaviourKind;
using Work = g_emBehaviourWorkKind;

JobNpcEngine::JobNpcEngine(Npc* npc) : NpcID(npc->ID) {}

// The job is dropped without being interrupted, so its finish event doesn't fire from here.
void JobNpcEngine::RestEngine(Npc* npc) {
  set_CurJob(nullptr);
  NpcID = npc->ID;
}

// The worker is kept by id, so the lookup can fail, and callers must be ready for null.
Npc* JobNpcEngine::get_Npc() const { return NpcID ? Npc::byId(NpcID) : nullptr; }

// Hours at work count against the daily limit.
void JobNpcEngine::set_CurJob(JobBase* job) {
  int day = World::Instance->DayCount;
  float hour = World::Instance->get_DayHour();
  // The digits above the hundred thousands hold the kind of behaviour: a sort of 312345 gives kind
  // 3. FindJobFromBehaviour copies the sort from the behaviour's priority.
  bool worked = curJob_ && curJob_->BehavioursSort / 100000 == int(Kind_::Work);
  const bool sameDay = day == PrevDay;
  if (!sameDay) WorkHour = 0;
  // Work from 9 to 11.5 adds 2.5 hours. Begun at 22 and ended at 3 the next day, it counts 3,
  // since the total was just reset for the new day. The tests for above 0 skip the first call,
  // which has no earlier time to compare with.
  if (worked && PrevDay > 0 && PrevHour > 0) WorkHour += sameDay ? hour - PrevHour : hour;
  PrevDay = day;
  PrevHour = hour;
  curJob_ = job;
  // The id goes along with the pointer because AfterLoad finds the job by it.
  CurJobID = job ? job->ID : 0;
}

// --- Behaviours and the player's settings ---

void JobNpcEngine::AddBehaviour(BehaviourBase* bh) {
  m_lisBehaviours.Add(bh);
  // The child priority is the place in the list, counted from 1: the third behaviour added gets 3.
  bh->ChangeChildPriority(m_lisBehaviours.Count());
  // In a running game the behaviour supplies the setting. While loading it is the other way round:
  // settings and bans already there are applied to the behaviour.
  if (!WorldMgr::Instance->IsLoading) {
    BehaviouSetting[bh->BehaviourWorkKind] = bh->MainPriority;
    return;
  }
  if (int* setting = BehaviouSetting.find(bh->BehaviourWorkKind)) bh->IsEnable = *setting > 0;
  if (CheckBehaviourBan(bh->BehaviourWorkKind)) bh->IsBan = true;
}

void JobNpcEngine::ClearBehaviour(bool clearjob) {
  // The job may refuse to be interrupted, and then it goes on although the behaviours are gone.
  if (clearjob) InterruptJob("System", true);
  m_lisBehaviours = List<Ref<BehaviourBase>>::make();
  BehaviouSetting.Clear();
}

void JobNpcEngine::SetWorkMainPriority(Work kind, int v) {
  for (auto& behaviour : m_lisBehaviours) {
    if (behaviour->BehaviourWorkKind != kind) continue;
    behaviour->ChangeMainPriority(v);
    int& setting = BehaviouSetting[kind];
    // A negative setting means switched off, with the priority kept in its size. Setting 2 on a
    // kind that stands at -3 gives -2, so it stays off.
    setting = setting < 0 ? -v : v;
  }
}

// Cleaning goes with carrying.
void JobNpcEngine::favour(Work kind, int priority) {
  SetWorkMainPriority(kind, priority);
  if (kind == Work::Carry) SetWorkMainPriority(Work::Clean, priority);
}

bool JobNpcEngine::isAvailableFor(Work kind) const {
  Npc* npc = get_Npc();  // none once he has left this world
  return npc && npc->AtG && npc->Rank == g_emNpcRank::Worker && !npc->get_IsVistor() && npc->get_CanDoAction() &&
         CheckBehaviourEnable(kind) && !CheckBehaviourBan(kind);
}

bool JobNpcEngine::SetVipWork(Work kind) {
  if (kind == VipWork) return false;
  // The old favourite has to be reset before the new one is raised. From Carry to Clean, this
  // first puts both at 3 and then Clean at 2; the other way round Clean would end at 3.
  if (VipWork != Work::None) favour(VipWork, 3);
  // A kind that this NPC has no setting for clears the favourite.
  VipWork = BehaviouSetting.ContainsKey(kind) ? kind : Work::None;
  if (VipWork == Work::None) return true;
  favour(kind, 2);
  PlayerNews::note(g_emTreasureBookCountKind::SetVipWork, 1, {formatText("{0}", kind)});
  return true;
}

void JobNpcEngine::ChangeBehaviourEnable(Work kind, bool v) {
  int* setting = BehaviouSetting.find(kind);
  // The sign is flipped below, 3 to -3 or back, so a call that asks for the present state must
  // stop here or it would reverse it.
  if (!setting || (*setting > 0) == v) return;
  *setting = -*setting;
  for (auto& behaviour : m_lisBehaviours)
    if (behaviour->BehaviourWorkKind == kind) behaviour->IsEnable = v;
  // Whoever no longer treats others doesn't keep the medicine for it.
  if (Npc* npc = get_Npc(); npc && kind == Work::Treat && !v) JobTreatHim::layDownMedicine(npc);
  if (NpcMgr::Instance) NpcMgr::Instance->CheckWorkFree();
}

void JobNpcEngine::ChangeBehaviourBan(Work kind, bool v) {
  // Taken before the list changes, so that a repeated ban neither enters the kind twice nor lays
  // down medicine again.
  const bool isNew = v && !CheckBehaviourBan(kind);
  if (!v) BehaviouBan.Remove(kind);
  if (isNew) BehaviouBan.Add(kind);
  for (auto& behaviour : m_lisBehaviours)
    if (behaviour->BehaviourWorkKind == kind) behaviour->IsBan = v;
  if (Npc* npc = get_Npc(); npc && kind == Work::Treat && isNew && !isLoading()) JobTreatHim::layDownMedicine(npc);
  if (NpcMgr::Instance) NpcMgr::Instance->CheckWorkFree();
}

int JobNpcEngine::EnableBehaviourCount() const {
  int count = 0;
  // Banned behaviours count even if they are switched off.
  for (auto& behaviour : m_lisBehaviours) count += behaviour->IsEnable || behaviour->IsBan;
  return count;
}

// --- Stepping ---

void JobNpcEngine::Step(float dt) {
  // Runs down to -1 and no further; NeedWait treats 0 and below as over.
  waitC->waitsec = std::max(waitC->waitsec - dt, -1.f);
  try {
    Faults::contain([&] {
      // Without a job to go on with, the tree has used up this step.
      if (tree_ && !stepTree(dt)) return;
      // The job is held because its own Step can end it or begin another. That is why curJob_ is
      // read again afterwards.
      Ref<JobBase> job = curJob_;
      if (!job) return;
      job->Step(dt);
      if (curJob_ && curJob_->get_IsFinished()) set_CurJob(nullptr);
    });
  } catch (const std::exception& e) {
    KLog::Err(e.what());
    InterruptJob("Catch");
    // The interruption may have been refused or have brought back a parent; either way the NPC
    // starts afresh.
    set_CurJob(nullptr);
  }
}

// --- Searching ---

bool JobNpcEngine::FindAndStartJob() {
  // With a tree, jobs come from stepTree.
  if (tree_) return false;
  auto job = FindJob(false);
  if (job) BeginJob(job);
  return job;
}

Ref<JobBase> JobNpcEngine::FindJob(bool tryfind) {
  Npc* npc = get_Npc();
  if (ThingMgr::Instance->EditRPGMap || !npc || !npc->get_CanDoAction()) return nullptr;
  // Leaving comes before every behaviour.
  if (npc->Leave > 0) return newJob<JobLeaveMap>();
  auto byPriority = [](auto& a, auto& b) { return a->Priority < b->Priority; };
  auto& all = m_lisBehaviours.items();
  // Priorities can change between searches, so the order is checked each time. The stable sort
  // keeps equal ones in the order in which they were added.
  if (!std::is_sorted(all.begin(), all.end(), byPriority)) std::stable_sort(all.begin(), all.end(), byPriority);
  return FindJobFromBehaviour(m_lisBehaviours, tryfind);
}

// If FreeWorker is set, workers do as they please: these kinds of work are switched from on to off, or back.
static Set<Work> drawKinds() {
  static const Work kinds[] = {Work::OutFire, Work::Treat,  Work::Cooking,  Work::Hunting, Work::Build,    Work::Plant,
                               Work::Mine,    Work::Cutoff, Work::Smithing, Work::Sew,     Work::Handwork, Work::Carry};
  Set<Work> drawn;
  // Twelve draws from twelve kinds, and repeats fall together in the set, so anything from one to
  // twelve kinds is drawn.
  for (size_t i = 0; i < std::size(kinds); ++i) drawn.Add(kinds[World::RandomRange(0, int(std::size(kinds)))]);
  return drawn;
}

bool JobNpcEngine::mayTry(BehaviourBase* behaviour, Npc* npc, bool tryfind) const {
  auto var = RuntimeVar::get_Var();
  if (behaviour->IsBan || var->IsWorkKindBan(behaviour->BehaviourWorkKind)) return false;
  // A smaller number is more urgent. When looking for something better than the current job, only
  // a truly smaller priority will do.
  if (tryfind && curJob_ && behaviour->Priority >= curJob_->BehavioursSort) return false;
  auto kind = behaviour->BehaviourKind;
  // A limit below 1 means that there is none.
  if (kind == Kind_::Work && var->WorkTimeLimit >= 1 && WorkHour >= float(var->WorkTimeLimit)) return false;
  // Anyone not in normal health sees to needs and nothing else.
  return npc->HealthState == g_emNpcHealthState::Normal || kind == Kind_::Need;
}

Ref<JobBase> JobNpcEngine::FindJobFromBehaviour(List<Ref<BehaviourBase>> list, bool tryfind) {
  Ref<Npc> npc = get_Npc();
  bool noMagic = npc->Rank == g_emNpcRank::Disciple && !npc->get_CanDoMagic();
  bool ableBodied = npc->PropertyMgr->GetBodyFunction(g_emNpcBasePropertyType::Operation) > 0 &&
                    npc->PropertyMgr->GetBodyFunction(g_emNpcBasePropertyType::Movement) > 0;
  Set<Work> flipped;
  if (RuntimeVar::get_Var()->FreeWorker > 0) flipped = drawKinds();
  for (auto& behaviour : list) {
    // Skips what is on but drawn, and what is off and not drawn. What is on and not drawn, or off
    // but drawn, goes on.
    if (behaviour->IsEnable == flipped.Contains(behaviour->BehaviourWorkKind)) continue;
    if (!mayTry(behaviour, npc, tryfind)) continue;
    auto kind = behaviour->BehaviourKind;
    if (kind == Kind_::Magic && noMagic) continue;
    // These kinds need both hands and legs: Operation and Movement must each be above 0.
    if ((kind == Kind_::None || kind == Kind_::Work) && !ableBodied) continue;
    try {
      Ref<JobBase> job;
      // A behaviour that throws is logged and passed over, so that it doesn't keep the NPC from
      // the ones after it.
      Faults::contain([&] { job = behaviour->Check(npc, 10000, false); });
      if (job) {
        job->BehaviourWorkKind = behaviour->BehaviourWorkKind;
        // The job remembers its rank for mayTry and for the count of hours in set_CurJob.
        job->BehavioursSort = behaviour->Priority;
        return job;
      }
    } catch (const std::exception& e) { KLog::Err("{0}: {1}", behaviour->getClass()->shortName(), e.what()); }
  }
  return nullptr;
}

// --- Beginning and ending jobs ---

void JobNpcEngine::follow(JobBase* job) {
  // The subscription also marks the job as taken: resume passes over a job that already has a
  // listener.
  job->EventJobFinish += method(this, &JobNpcEngine::OnEventCurJobFinish);
  JobMgr::Instance->RegisterJob(job);
}

void JobNpcEngine::run(JobBase* job) {
  Ref<Npc> npc = get_Npc();
  Ref<JobBase> keep = job;
  if (!npc) return KLog::Err("{0}: its worker is gone", job->jobdef ? job->jobdef->Name : Str());
  set_CurJob(job);
  // The time and the subscription must be in place before Start, as a job can end within it and
  // the finish handler reads both.
  job->begunAt = World::Instance->get_TolSecond();
  follow(job);
  job->Start(npc);
  EventMgr::Instance->EventTrigger(g_emEvent::JobEvent, npc, {job, 0});
}

// After an exercise, a retreat or a breakthrough he keeps his place, in case the next job is done there, too.
static void leavePlace(Npc* npc, JobBase* job) {
  BuildingThing* place = npc ? npc->InBuilding.get() : nullptr;
  if (!place || npc->get_InBed()) return;
  auto order = as<PlaceCommand>(job->CMD.get());
  const bool exercises = as<JobBasePractice>(job) && JobBasePractice::isGround(place);
  // He stays inside if an exercise goes on at a practice ground, or if the new order is for this
  // same building.
  if (!exercises && !(order && order->building() == place)) npc->JumpOutFromBuilding(false);
}

void JobNpcEngine::BeginJob(JobBase* job) {
  Ref<JobBase> keep = job;
  // If the current job refuses to stop, the new one isn't begun.
  if (curJob_ && !InterruptJob("BeginNew", true)) return;
  leavePlace(get_Npc(), job);
  run(job);
}

void JobNpcEngine::BeginChildJob(JobBase* job, JobBase* parent) {
  // The parent isn't interrupted but waits, to be taken up again by OnEventCurJobFinish. With no
  // parent at all this is an ordinary beginning.
  if (!parent) parent = curJob_;
  if (!parent) return BeginJob(job);
  job->SetParentJob(parent);
  run(job);
}

void JobNpcEngine::BeginJobImmediately(JobBase* job) {
  if (get_Npc()->get_CanDoAction()) BeginJob(job);
}

// The job for which another one waits. It goes on if that one ends meanwhile: somebody may have called the worker.
JobBase* JobNpcEngine::childOf(JobBase* waiting) const {
  JobBase* job = curJob_;
  // Climbs from the current job towards its ancestors. If A waits for B and B for C, the current
  // one, then the child of A is B, and C has none.
  while (job && job->ParentJobID != waiting->ID)
    job = job->ParentJobID > 0 ? JobMgr::Instance->FindJobByID(job->ParentJobID) : nullptr;
  return job;
}

void JobNpcEngine::OnEventCurJobFinish(JobBase* job, g_emJobToilState state) {
  bool done = state == g_emJobToilState::Succeeded;
  if (Command* order = job->CMD; order && order->IsValid()) {
    // A job that failed, or broke off in less than a second, counts against its order. Any other
    // end clears the count.
    if (!done && (job->hasFailed || World::Instance->get_TolSecond() - job->begunAt < 1))
      order->takenInVain();
    else
      order->timesInVain = 0;
  }
  if (JobBase* child = childOf(job)) {
    // When B ends in a chain from A through B to C, C goes on and now has A as its parent.
    child->ParentJobID = job->ParentJobID;
  } else if (curJob_) {
    curJob_->EventJobFinish -= method(this, &JobNpcEngine::OnEventCurJobFinish);
    set_CurJob(nullptr);
  }
  Ref<JobBase> parent = job->ParentJobID > 0 ? JobMgr::Instance->FindJobByID(job->ParentJobID) : nullptr;
  // An interrupted child takes its parent down with it, unless that refuses.
  bool resume = parent && (done || !parent->InterruptJob("Interrupt", true));
  Npc* npc = get_Npc();
  // The parent takes over only if nothing else has become current, as in the case above.
  if (resume && !curJob_) {
    set_CurJob(parent);
    ToilBase* toil = parent->GetCurToil();
    // An animation named by the child comes first, then that of the parent's present toil; if both
    // are empty, the NPC keeps the one he has.
    Str animation = !job->ParentAni.empty() || !toil ? job->ParentAni : toil->get_ToilAnimation();
    if (npc && !animation.empty()) npc->PlayAnimation(animation);
  }
  // Listeners get 0 for a beginning, 1 for success and 2 for any other end. The job is removed
  // only after they have heard of it.
  EventMgr::Instance->EventTrigger(g_emEvent::JobEvent, npc, {job, done ? 1 : 2});
  JobMgr::Instance->RemoveJob(job);
}

bool JobNpcEngine::InterruptJob(const Str& msg, bool checkInterrupt, bool forceSuccess) {
  if (!curJob_) return false;
  Ref<JobBase> job = curJob_;
  // Read beforehand, because a child's end may already have made its parent current, and that must
  // not be cleared below.
  bool child = job->ParentJobID > 0;
  if (!job->InterruptJob(msg, checkInterrupt, forceSuccess)) return false;
  if (!child) set_CurJob(nullptr);
  return true;
}

void JobNpcEngine::ClearJob() {
  // A job goes on with its parent, and a script that hears of an end may begin another one each time.
  for (int most = 50; curJob_; --most) {
    Ref<JobBase> job = curJob_;
    ForceEnd("ClearJob");
    // Clears by hand a job that is still there after its forced end, and whatever is left when the
    // rounds are used up.
    if (curJob_ == job || most <= 0) set_CurJob(nullptr);
  }
}

// A smaller LowOrder is more important: an order with 1 interrupts a job with 5, while equal
// values leave it running.
void JobNpcEngine::CheckImportant(Command* cmd) {
  if (curJob_ && curJob_->jobdef && !curJob_->get_IsFinished() && cmd->def->LowOrder < curJob_->jobdef->LowOrder)
    InterruptJob("CheckImportant", true);
}

// There is room for one job. A second call before stepTree collects it replaces the first.
void JobNpcEngine::SetNextJob(const Str& name, const List<Value>& param) {
  next = make<NextJob>();
  next->job = name;
  next->ps = param;
}

bool JobNpcEngine::IsInJob(const Str& name) const {
  if (!curJob_) return false;
  // Jobs without a definition go by the name of their class.
  return name == (curJob_->jobdef ? curJob_->jobdef->Name.sv() : std::string_view(curJob_->getClass()->name));
}

// Having no job counts as staying.
bool JobNpcEngine::IsJobKeyStay() const { return !curJob_ || (curJob_->jobdef && curJob_->jobdef->CheckStay > 0); }

// The wait holds for a selected NPC of a smart race who isn't fighting, and is ignored in fight
// mode.
bool JobNpcEngine::NeedWait() const {
  if (waitC->waitsec <= 0 || GameWatch::Instance()->Mode == g_emGameMode::Fight) return false;
  Npc* npc = get_Npc();
  return npc && npc->get_IsSelectByPlayer() && npc->get_IsSmartRace() && npc->FightBody && !npc->isFighting();
}

// An order marked SelectAddCommand is let through during the wait.
bool JobNpcEngine::CheckCmd(Command* cmd) const { return !cmd || cmd->SelectAddCommand || !NeedWait(); }

// --- Loading ---

// A job of this NPC to go on with, or null. One whose order was lost can't go on, nor one that somebody else does.
static Ref<JobBase> resume(int id, Npc* npc) {
  Ref<JobBase> job = id > 0 ? JobMgr::Instance->FindJobByID(id) : nullptr;
  if (!job || job->EventJobFinish) return nullptr;
  // A job whose recorded worker can't be found is taken over by this NPC.
  if (!Npc::byId(job->WorkerId)) job->WorkerId = npc->ID;
  if (job->WorkerId != npc->ID) return nullptr;
  job->LoadStart(npc);
  if (!OrderedJob::lacksItsOrder(job)) return job;
  // Released, so that it no longer counts as his, and the loss is noted for the whole save.
  job->WorkerId = 0;
  SaveLosses::some = true;
  return nullptr;
}

void JobNpcEngine::AfterLoad() {
  curJob_ = resume(CurJobID, get_Npc());
  if (!curJob_) CurJobID = 0;  // the hours it has worked go on counting
  if (curJob_) {
    follow(curJob_);
    ParentAfterLoad(curJob_);
  }
  // Applies the favourite's priority of 2 once more to the behaviours, and with Carry to Clean as
  // well.
  if (VipWork != Work::None) favour(VipWork, 2);
}

void JobNpcEngine::ParentAfterLoad(JobBase* job) {
  while (job->ParentJobID > 0) {
    Ref<JobBase> parent = resume(job->ParentJobID, get_Npc());
    // A parent that exists but can't go on is cut off, or the child would hand control back to it
    // at its end.
    if (!parent && JobMgr::Instance->FindJobByID(job->ParentJobID)) job->ParentJobID = 0;
    if (!parent) return;
    follow(parent);
    job = parent;
  }
}

// --- Behaviour trees ---

void JobNpcEngine::set_SearchTree(Tree* tree) {
  tree_ = tree;
  if (!tree) return;
  // These come before the tree itself and are tried in this order, as FindJobFromBehaviour doesn't
  // sort.
  m_SearchTreeBehaviours = {make<BehaviourMoveTo>(Kind_::Need, Work::None, 0),
                            make<BehaviourEatItem>(Kind_::Need, Work::None, 1),
                            make<BehaviourAbsorbLing>(Kind_::Magic, Work::None, 2)};
}

// Counted down by dt, in the same unit as the steps.
constexpr float RestAfterFault = 5;

// Whether there is a job to go on with.
bool JobNpcEngine::stepTree(float dt) {
  // A tree that has thrown is in no known state: it is built anew. With a slip in a job of a mod it throws each time,
  // so it rests in between, and the mod's author is told of it once.
  treeRests_ = std::max(0.f, treeRests_ - dt);
  auto round = [this] {
    if (treeRests_ > 0) return;
    try {
      // Held for the length of the call, in case the tree is replaced while it runs.
      Ref(tree_)->process();
    } catch (const std::exception& e) {
      treeRests_ = RestAfterFault;
      RepeatedErrors::tell(formatText("{0}: {1}", tree_->treeName, e.what()));  // all whose tree it is fail alike
      get_Npc()->RebuildLsTree(true);
    }
  };
  if (tree_->clearjob) {
    ClearJob();
    tree_->clearjob = false;
  }
  if (curJob_) {
    treestept += dt;
    // While a job that came from a node runs, the tree is asked again after every half unit of
    // time. With steps of 0.2 that is at the third, when the sum reaches 0.6.
    if (treestept >= 0.5f && curJob_->FromNodeIdx >= 1) {
      treestept = 0;
      round();
    }
    return true;
  }
  get_Npc()->RebuildLsTree();
  Ref<JobBase> job;
  // It is forgotten first: a job that a mod has taken along would fail in each step.
  if (auto queued = std::exchange(next, nullptr)) job = JobMgr::Instance->CreateJob(queued->job, nullptr, queued->ps);
  // A queued job comes first, then moving, eating and absorbing, and the tree's own choice last.
  if (!job) job = FindJobFromBehaviour(m_SearchTreeBehaviours, false);
  if (job)
    BeginJob(job);
  else
    round();
  // The tree may have begun a job in its round, which Step then steps at once.
  return curJob_;
}

void JobNpcEngine::treeJobFinish(int node, bool did) {
  // A job can outlast the tree it came from, so the report is dropped if there is none.
  if (tree_) tree_->jobFinish(node, did);
}
void JobNpcEngine::treeAddIData(int node, int idx, float v) {
  if (tree_) tree_->AddIData(node, idx, v);
}

}  // namespace Tolvaran

#include "work/job_npc_engine.inc"
