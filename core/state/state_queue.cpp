/*
 * Runs a list of states one after the other. Step enters the present state if needed, adds to its
 * time, calls its StateStep and moves on once it is finished or its time is up. The index is -1
 * before the first state, and changes go through turnTo, which also drops the remembered unit.
 */
#include "core/state/state_queue.h"

namespace Tolvaran {

constexpr float FirstStep = 0.01f;

KStateQUnit* KStateQ::findPresent() const {
  return present_ = curStateId >= 0 && curStateId < m_states.Count() ? m_states[curStateId].get() : nullptr;
}

void KStateQ::Run() {
  IsRuning = true;
  Step(FirstStep);
}

void KStateQ::Step(float dt) {
  if (!IsRuning) return;
  if (curStateId < 0 && m_states.Count() > 0) turnTo(0);
  KStateQUnit* unit = get_CurState();
  if (!unit) return;
  if (!unit->IsEnter) {
    call(unit->EnterState, unit);
    unit->IsEnter = true;
  }
  unit->keeptime += dt;
  if (!unit->IsFinished && unit->StateStep) unit->StateStep(dt, unit);
  // With toltime 2 and steps of 0.5 the fourth step reaches the limit, and StateStep has still run
  // for it.
  bool late = unit->toltime > -1 && unit->keeptime >= unit->toltime;
  if (late || unit->IsFinished) Jump2Step(curStateId + 1);
}

void KStateQ::Update(float dt) {
  KStateQUnit* unit = get_CurState();
  if (unit && unit->StateUpdate) unit->StateUpdate(dt, unit);
}

void KStateQ::Jump2Step(int step) {
  if (KStateQUnit* unit = get_CurState()) call(unit->LeaveState, unit);
  if (curStateId >= step || step >= m_states.Count()) return;
  turnTo(step);
  KStateQUnit* unit = get_CurState();
  call(unit->EnterState, unit);
  // A state entered by a jump gets a short first step at once, which isn't added to keeptime.
  // IsEnter then keeps Step from entering it again.
  if (unit->StateStep) unit->StateStep(FirstStep, unit);
  unit->IsEnter = true;
}

void KStateQ::Jump2End() {
  int count = m_states.Count();
  if (curStateId + 1 != count) {
    // With 3 states, a jump to 3 from the first one just leaves it, as there is no such state. The
    // index is then set to 3, where get_CurState finds nothing.
    Jump2Step(count);
    turnTo(count);
  } else if (KStateQUnit* unit = get_CurState(); unit && unit->IsEnter && !unit->IsFinished) {
    call(unit->LeaveState, unit);
  }
}

// The queue stands still until Run is called. Param and toltime keep their values.
void KStateQ::Restart() {
  turnTo(-1);
  IsRuning = false;
  for (auto& unit : m_states) {
    unit->IsFinished = unit->IsEnter = false;
    unit->keeptime = 0;
  }
}

void KStateQ::LoadFrom(const KStateQ* saved) {
  // Checked before anything is changed, so a failure leaves this queue as it was.
  if (!saved || saved->m_states.Contains(nullptr)) throw std::runtime_error("saved states are missing");
  turnTo(saved->curStateId);
  IsRuning = saved->IsRuning;
  for (int i = 0; i < std::min(m_states.Count(), saved->m_states.Count()); ++i) {
    KStateQUnit *to = m_states[i], *from = saved->m_states[i];
    to->Param = from->Param;
    to->IsFinished = from->IsFinished;
    to->IsEnter = from->IsEnter;
    to->toltime = from->toltime;
    to->keeptime = from->keeptime;
  }
}

}  // namespace Tolvaran

#include "core/state/state_queue.inc"
