#pragma once
// What an NPC does: its behaviours with the player's settings, the present job, and the search for the next one.
#include "work/enums/behaviour_work_kind.h"
#include "work/jobs/job_base.h"

namespace Tolvaran {

class BehaviourBase;

// A job that was asked for by name; for NPCs with a behaviour tree.
class NextJob : public Object {
  GAME_CLASS(NextJob, RECORD)
 public:
  Str job;
  List<Value> ps;
};

// After a task that the player gave, a selected NPC waits for the next one.
class Wait4PlayerControl : public Object {
  GAME_CLASS(Wait4PlayerControl)
 public:
  float waitsec = -1;
};

class JobNpcEngine : public Object {
  GAME_CLASS(JobNpcEngine)
 public:
  using WorkKind = g_emBehaviourWorkKind;

  SAVED int NpcID = 0;
  SAVED Dict<WorkKind, int> BehaviouSetting = Dict<WorkKind, int>::make();  // main priority; below 0: disabled
  SAVED List<WorkKind> BehaviouBan = List<WorkKind>::make();
  SAVED int CurJobID = 0;
  SAVED WorkKind VipWork = {};
  SAVED Ref<NextJob> next;
  SAVED int PrevDay = 0;
  SAVED float PrevHour = 0;
  SAVED float WorkHour = 0;  // spent at work today
  bool Inited = false;
  List<Ref<BehaviourBase>> m_lisBehaviours = List<Ref<BehaviourBase>>::make();
  List<Ref<BehaviourBase>> m_SearchTreeBehaviours;
  Ref<Wait4PlayerControl> waitC = make<Wait4PlayerControl>();
  float treestept = 0;

  JobNpcEngine() = default;  // for loading
  explicit JobNpcEngine(Npc* npc);
  void RestEngine(Npc* npc);
  void AddBehaviour(BehaviourBase* bh);
  void ClearBehaviour(bool clearjob);
  void AfterLoad();
  void Destroy() { InterruptJob("Destroy"); }
  Npc* get_Npc() const;
  JobBase* get_CurJob() const { return curJob_; }
  void set_CurJob(OrNull<JobBase> job);
  Tree* get_SearchTree() const { return tree_; }
  void set_SearchTree(OrNull<Tree> tree);

  // --- The player's settings ---
  bool SetVipWork(WorkKind kind);
  void SetWorkMainPriority(WorkKind kind, int v);
  void ChangeBehaviourEnable(WorkKind kind, bool v);
  void ChangeBehaviourBan(WorkKind kind, bool v);
  bool CheckBehaviourEnable(WorkKind kind) const { return BehaviouSetting.get(kind, 1) > 0; }
  bool CheckBehaviourBan(WorkKind kind) const { return BehaviouBan.Contains(kind); }
  HIDDEN bool isAvailableFor(WorkKind kind) const;  // here, able, and one of those who do such work for the sect
  int EnableBehaviourCount() const;

  // --- Jobs ---
  void Step(float dt);
  bool FindAndStartJob();
  Ref<JobBase> FindJob(bool tryfind);
  Ref<JobBase> TryFindJob() { return FindJob(true); }  // only what is more important than the present job
  Ref<JobBase> FindJobFromBehaviour(List<Ref<BehaviourBase>> list, bool tryfind);
  void BeginJob(JobBase* job);
  void BeginChildJob(JobBase* job, JobBase* parent = nullptr);
  void BeginJobImmediately(JobBase* job);
  bool InterruptJob(const Str& msg, bool checkInterrupt = false, bool forceSuccess = false);
  HIDDEN bool ForceEnd(const Str& msg) { return InterruptJob(msg, false, true); }  // also of a job that is paused
  void ClearJob();
  bool CanInterruptJob() const { return !curJob_ || curJob_->CanInterruptJob(); }
  void CheckImportant(Command* cmd);
  void SetNextJob(const Str& name, const List<Value>& param);
  bool IsInJob(const Str& name) const;
  bool IsJobKeyStay() const;
  void SetWaitC(float dt) { waitC->waitsec = dt; }
  bool NeedWait() const;
  bool CheckCmd(OrNull<Command> cmd) const;
  void OnEventCurJobFinish(JobBase* job, g_emJobToilState state);
  HIDDEN void treeJobFinish(int node, bool did);
  HIDDEN void treeAddIData(int node, int idx, float v);

 private:
  void run(JobBase* job);
  void follow(JobBase* job);
  JobBase* childOf(JobBase* waiting) const;
  void ParentAfterLoad(JobBase* job);
  void favour(WorkKind kind, int priority);
  bool stepTree(float dt);
  bool mayTry(BehaviourBase* behaviour, Npc* npc, bool tryfind) const;

  Ref<JobBase> curJob_;
  Ref<Tree> tree_;
  float treeRests_ = 0;  // seconds, since it has failed
};

}  // namespace Tolvaran
