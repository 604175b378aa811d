#pragma once
// People in a formation: the core gathers the others around it and fights; they hold their places.
#include "practice/formations/zhen.h"
#include "work/jobs/fight_jobs.h"
#include "work/toils/idle_toils.h"

namespace Tolvaran {

class JobZhenStart : public JobBase {
  GAME_CLASS(JobZhenStart)
 public:
  Toils GetToilList() override;
  void OnInit(const List<Value>&) override { CantInterruptJob = true; }
  void OnEnterJob(KStateQUnit* unit) override;
  void OnLeaveJob(KStateQUnit* unit) override;
  HIDDEN bool onAct(const Str& act, ToilDo* toil, bool did) override;
  int GetWorkerMoveToSpace() const;  // out of doors; -1: there is no way
};

// After somebody else has become the core
class JobRebuildZhen : public JobBase {
  GAME_CLASS(JobRebuildZhen)
 public:
  Toils GetToilList() override;
  void OnInit(const List<Value>&) override { CantInterruptJob = true; }
};

class JobStayInZhen : public JobBase {
  GAME_CLASS(JobStayInZhen)
 public:
  List<Str> toilEvents;  // in turn an event and its value

  Toils GetToilList() override;
  void OnInit(const List<Value>&) override { toilEvents = nullptr; }
  void AddEvent(const Str& info, const Str& v);
  void HandleEvent(const Action<Str, Str>& handler);
};

class JobZhenFighting : public JobFighting {
  GAME_CLASS(JobZhenFighting)
 public:
  void OnInit(const List<Value>& objs) override;
  void OnToilFinish(ToilBase* toil, g_emJobToilState how) override;

 private:
  void AddNextFightToil(ToilBase* toil);
  void findTarget();
  bool choosesSkillOrFollowsTreasure();  // false: it follows
  bool AddToilWithWaitCast(bool onlyAddCast);
};

// Tells the members what the core is about to do.
class ToilCore2Node : public ToilBase {
  GAME_CLASS(ToilCore2Node)
 public:
  SAVED Str type;
  SAVED Str v;

  ToilCore2Node() = default;
  explicit ToilCore2Node(const Str& type) : type(type) {}
  void OnEnterToil(KStateQUnit* unit) override;
};

// Brings all members to the core, each to its place around it.
class ToilZhenMove : public ToilBase {
  GAME_CLASS(ToilZhenMove)
 public:
  SAVED int nZhenId = 0;
  SAVED float movet = 0;
  Ref<Zhen> z;
  Vec3 target;

  void OnAfterLoad(SL_Toil*) override { begin(); }
  void OnEnterToil(KStateQUnit* unit) override;
  void OnStepToil(float dt, KStateQUnit* unit) override;
  virtual float get_totalt() const { return 0.5f; }
  virtual float get_speed() const { return 8; }
  virtual bool get_useSpeed() const { return false; }
  virtual Vec3 GetViewOffset(Node*) const { return {}; }

 private:
  void begin();
  bool move(Npc* member, Vec3 offset, float dt);
};
class ToilZhenStart : public ToilZhenMove {
  GAME_CLASS(ToilZhenStart)
 public:
  Vec3 GetViewOffset(Node* node) const override;
};
class ToilZhenReunion : public ToilZhenMove {
  GAME_CLASS(ToilZhenReunion)
};

class ToilStayInZhen : public ToilIdle {
  GAME_CLASS(ToilStayInZhen)
 public:
  SAVED int statae = 0;  // -1: waits for the core, 1: at work
  SAVED Str ani;
  SAVED int anilevel = 0;  // what matters less doesn't replace it

  ToilStayInZhen();
  void OnAfterLoad(SL_Toil* data) override;
  void OnStepToil(float dt, KStateQUnit* unit) override;

 private:
  void HandleEvent(const Str& type, const Str& v);
  void PlayAni(const Str& name, int checklevel, int level);
};

}  // namespace Tolvaran
