#include "core/script/own_step.h"

#include "core/log/log.h"
#include "core/script/faults.h"
#include "core/script/limits.h"

namespace Tolvaran {

namespace {

int mostTicks() { return int(ScriptLimits::mostSeconds * 20); }  // one for each twentieth of a second

// Once for each turn that has failed
std::vector<Ref<Object>>& failures() {
  static auto& all = *new std::vector<Ref<Object>>;
  return all;
}

}  // namespace

bool OwnStep::isResting(Object* whose) {
  return std::ranges::count_if(failures(), [&](auto& one) { return one == whose; }) > 1;
}

void OwnStep::noteLate() {
  now_.begun = ticks_;  // a turn isn't late because another one within it was
  Object* whose = std::exchange(late_, nullptr);
  failures().push_back(whose);
  if (isResting(whose)) rest(whose);
}

void OwnStep::rest(Object* whose) {
  while (!isResting(whose)) failures().push_back(whose);
  anyRests_ = true;
  KLog::Err("A {0} never ends its turn, and gets no other one", whose->getClass()->name);
}

size_t OwnStep::restingCount() { return failures().size() / 2; }

// Abandons a turn that has computed for too long, in the middle of its work. Turns that ask for memory end earlier, by
// an exception from check(), which cleans up.
void OwnStep::tick(void* context) {
  ++ticks_;
  const Turn turn = now_;
  if (!turn.whose || !Faults::afterMods || ticks_ - turn.begun < 2 * mostTicks()) return;
  late_ = turn.whose;
  // A part of the turn fails alone. If the next one goes on like that, the whole step fails.
  constexpr int RestOfTurn = 20;
  now_ = turn.hasFailed ? Turn() : Turn{turn.whose, ticks_ - 2 * mostTicks() + RestOfTurn, true};
  Faults::abandon(context);
  now_ = turn;  // it couldn't be left here
}

void OwnStep::wakeAll() {
  failures().clear();
  anyRests_ = false;
  late_ = nullptr;
}

void OwnStep::check() {
  if (!now_.whose || !Faults::afterMods || ticks_ - now_.begun < mostTicks()) return;
  late_ = now_.whose;
  throw std::runtime_error("this turn has lasted for ten seconds");
}

}  // namespace Tolvaran
