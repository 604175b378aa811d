#pragma once
// An ordered list of states with what to do on entering, at each step and on leaving. Every job and toil has one;
// it is saved with them.
#include "core/object/fn.h"
#include "core/object/list.h"
#include "core/object/marks.h"

namespace Tolvaran {

class KStateQUnit : public Object {
  GAME_CLASS(KStateQUnit)
 public:
  using dOnlyEvent = Action<KStateQUnit*>;
  using dEventWithDT = Action<float, KStateQUnit*>;

  Str Flag;
  SAVED Str Param;
  SAVED bool IsFinished = false;  // set by the owner to end the state
  SAVED bool IsEnter = false;
  dOnlyEvent EnterState, LeaveState;
  dEventWithDT StateStep, StateUpdate;
  SAVED float toltime = -1;  // seconds it may last, -1 for as long as it takes
  SAVED float keeptime = 0;
};

class KStateQ : public Object {
  GAME_CLASS(KStateQ)
 private:
  SAVED List<Ref<KStateQUnit>> m_states;
  SAVED int curStateId = -1;
  mutable Ref<KStateQUnit> present_;  // the unit of curStateId, once it was asked for: every job asks each step

 public:
  SAVED bool IsRuning = false;

  KStateQ() = default;
  explicit KStateQ(const List<Ref<KStateQUnit>>& states, bool autorun = false) : m_states(states), IsRuning(autorun) {}

  void Run();
  void Step(float dt);
  void Update(float dt);
  void Next() { Jump2Step(std::max(curStateId, 0) + 1); }
  void Jump2Step(int step);  // only forward; the present state is left in any case
  void Jump2End();
  void Restart();
  void AddStateUnit(KStateQUnit* unit) { m_states.Add(unit); }
  void LoadFrom(const KStateQ* saved);  // the values of a queue with the same states
  KStateQUnit* get_CurState() const { return present_ ? present_.get() : findPresent(); }

 private:
  KStateQUnit* findPresent() const;
  void turnTo(int step) { curStateId = step, present_ = nullptr; }
  static void call(const KStateQUnit::dOnlyEvent& event, KStateQUnit* unit) {
    if (event) event(unit);
  }
};

}  // namespace Tolvaran
