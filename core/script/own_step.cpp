#include "core/script/own_step.h"

#include "core/log/log.h"
#include "core/script/faults.h"
#include "core/script/limits.h"

namespace Tolvaran {

namespace {

int mostTicks() { return int(ScriptLimits::mostSeconds * 20); }  // one for each twentieth of a second
Object* volatile stuck = nullptr;                                // noted by a signal, which can't do more

std::vector<Ref<Object>>& resting() {
  static auto& all = *new std::vector<Ref<Object>>;
  return all;
}

}  // namespace

void OwnStep::letRest(Object* whose) {
  KLog::Err("A {0} never ends its turn, and gets no other one", whose->getClass()->name);
  resting().push_back(whose);
  anyRests_ = true;
}

bool OwnStep::isResting(Object* whose) {
  if (Object* late = std::exchange(stuck, nullptr)) letRest(late);
  return std::ranges::any_of(resting(), [&](auto& one) { return one == whose; });
}

// Abandons a turn that has computed for too long, in the middle of its work. Turns that ask for memory end earlier, by
// an exception from check(), which cleans up.
void OwnStep::tick(void* context) {
  ++ticks_;
  const Turn turn = now_;
  if (!turn.whose || !Faults::afterMods || ticks_ - turn.begun < 2 * mostTicks()) return;
  stuck = turn.whose;
  anyRests_ = true;
  // A part of the turn fails alone. If the next one goes on like that, the whole step fails.
  constexpr int RestOfTurn = 20;
  now_ = turn.hasFailed ? Turn() : Turn{turn.whose, ticks_ - 2 * mostTicks() + RestOfTurn, true};
  Faults::abandon(context);
  now_ = turn;  // it couldn't be left here
}

void OwnStep::wakeAll() {
  resting().clear();
  stuck = nullptr;
  anyRests_ = false;
}

void OwnStep::check() {
  if (!now_.whose || !Faults::afterMods || ticks_ - now_.begun < mostTicks()) return;
  if (!isResting(now_.whose)) letRest(now_.whose);
  throw std::runtime_error("this turn has lasted for ten seconds");
}

}  // namespace Tolvaran
