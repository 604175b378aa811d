#pragma once

namespace Tolvaran {

class JobBase;
class Npc;
enum class g_emBehaviourKind;
enum class g_emBehaviourWorkKind;

// One thing that an NPC may do by itself. Its engine asks the behaviours in the order of their priorities, smaller ones
// first, until one gives a job.
class BehaviourBase : public Object {
  GAME_CLASS(BehaviourBase)
 public:
  g_emBehaviourKind BehaviourKind = {};
  g_emBehaviourWorkKind BehaviourWorkKind = {};
  int MainPriority = 0;
  int ChildPriority = 0;
  int Priority = 0;
  bool IsEnable = true;
  bool IsBan = false;
  bool NotChangeP = false;

  BehaviourBase() = default;
  BehaviourBase(g_emBehaviourKind kind, g_emBehaviourWorkKind workkind, int mainpriority)
      : BehaviourKind(kind), BehaviourWorkKind(workkind), MainPriority(mainpriority) {
    UpdatePriority();
  }

  // The job to do now, not yet registered, or null.
  virtual Ref<JobBase> Check(Npc* npc, int seachr, bool tryfind = false) = 0;
  void ChangeMainPriority(int p) {
    MainPriority = p;
    UpdatePriority();
  }
  void ChangeChildPriority(int p) {
    ChildPriority = p;
    UpdatePriority();
  }
  void UpdatePriority();
};

}  // namespace Tolvaran
