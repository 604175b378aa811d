/*
 * A state holds its own id and counters, while the transitions lie in an FSMSystem that is passed
 * to each call, under the pair of state and occasion. GetOutputState only looks the next state up;
 * changing to it is left to the caller. Derived classes fill in Do and OnStep, and Step wraps the
 * latter.
 */
#pragma once
// A state of a machine that changes by a table: from this state, on that occasion, to another one.
#include <map>

#include "core/log/log.h"
#include "core/object/list.h"

namespace Tolvaran {

enum class g_emNpc_StateId { NullID, Idle, SkillBeginID, SkillActiveID, SkillEndID, MoveID, Num };
enum class g_emNpc_Transtion { Null, Idle, SkillBegin, SkillActive, SkillEnd, Move, Num };

struct FSMSystem {
  std::map<std::pair<g_emNpc_StateId, g_emNpc_Transtion>, g_emNpc_StateId> StateRelation;
  Ref<Object> BindObj;
};

class KFSMState {
 public:
  explicit KFSMState(g_emNpc_StateId id = {}) : stateID_(id) {}
  virtual ~KFSMState() = default;

  g_emNpc_StateId ID() const { return stateID_; }
  int ActiveFrame() const { return frames_; }
  float ActiveTime() const { return time_; }

  // A second call for the same occasion replaces the target. NullID is refused as a target because
  // GetOutputState returns it for "no transition".
  void AddTransition(FSMSystem& system, g_emNpc_Transtion occasion, g_emNpc_StateId to) {
    if (occasion == g_emNpc_Transtion::Null) {
      KLog::Err("FSMState ERROR: NullTransition is not allowed for a real transition");
    } else if (to == g_emNpc_StateId::NullID) {
      KLog::Err("FSMState ERROR: NullStateID is not allowed for a real ID");
    } else {
      system.StateRelation[{stateID_, occasion}] = to;
    }
  }
  void DeleteTransition(FSMSystem& system, g_emNpc_Transtion occasion) {
    system.StateRelation.erase({stateID_, occasion});
  }
  g_emNpc_StateId GetOutputState(const FSMSystem& system, g_emNpc_Transtion occasion) const {
    auto found = system.StateRelation.find({stateID_, occasion});
    return found == system.StateRelation.end() ? g_emNpc_StateId::NullID : found->second;
  }

  virtual void OnBeforeEntering(g_emNpc_StateId /*from*/) {}
  virtual void OnBeforeLeaving(g_emNpc_StateId /*to*/) {}
  virtual void OnRenderUpdate(float /*dt*/) {}
  virtual bool OnOverlay(const List<Value>&) { return false; }
  virtual void Do(const List<Value>&) = 0;
  virtual bool OnBeforeStep(float /*dt*/) { return true; }
  virtual void OnStep(float dt) = 0;
  // The counters grow after OnStep, so the first one still sees frame 0 and time 0. A step that
  // OnBeforeStep holds back isn't counted.
  void Step(float dt) {
    if (!OnBeforeStep(dt)) return;
    OnStep(dt);
    ++frames_;
    time_ += dt;
  }

 private:
  g_emNpc_StateId stateID_;
  int frames_ = 0;
  float time_ = 0;
};

}  // namespace Tolvaran
