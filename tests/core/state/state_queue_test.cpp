/*
 * Follows a queue of states by a log: "a+ " for entering, "a " for a step and "a- " for leaving.
 * The units carry the callbacks, while the queue decides when to call them. Nothing happens before
 * Run, which enters the first state and steps it at once.
 */
#include "core/state/state_queue.h"

#include "core/json/json.h"

using namespace Tolvaran;

namespace {

struct Steps {
  std::string told;
  // With the default of -1 the count moves away from 0 and the unit never finishes by itself. With
  // 2 the second step sets IsFinished.
  Ref<KStateQUnit> unit(std::string name, int stepsUntilDone = -1) {
    Ref<KStateQUnit> unit = new KStateQUnit;
    unit->EnterState = [=, this](KStateQUnit*) { told += name + "+ "; };
    unit->LeaveState = [=, this](KStateQUnit*) { told += name + "- "; };
    unit->StateStep = [=, this, left = stepsUntilDone](float, KStateQUnit* u) mutable {
      told += name + " ";
      u->IsFinished = --left == 0;
    };
    return unit;
  }
};

Ref<KStateQ> queueOf(List<Ref<KStateQUnit>> units) { return new KStateQ(units); }

}  // namespace

TEST(KStateQ, EachStateEntersStepsAndLeaves) {
  Steps s;
  auto queue = queueOf({s.unit("a", 2), s.unit("b")});
  queue->Step(1);
  EXPECT_EQ(s.told, "");
  queue->Run();
  queue->Step(1);
  queue->Step(1);
  // Entering a state also steps it, so Run and two calls of Step give four steps, two for each
  // state.
  EXPECT_EQ(s.told, "a+ a a a- b+ b b ");
  queue->Jump2Step(0);
  queue->Jump2End();
  EXPECT_EQ(s.told, "a+ a a a- b+ b b b- b- ");
}

TEST(KStateQ, TimeRunsOut) {
  Steps s;
  auto unit = s.unit("a");
  unit->toltime = 1;
  auto queue = queueOf({unit});
  queue->Run();
  queue->Step(0.5f);
  EXPECT_EQ(s.told, "a+ a a ");
  queue->Step(0.5f);
  EXPECT_EQ(s.told, "a+ a a a a- ");
  queue->Restart();
  queue->Run();
  EXPECT_EQ(s.told, "a+ a a a a- a+ a ");
}

TEST(KStateQ, ALoadedStateIsNotEnteredAgain) {
  Steps before, after;
  auto running = queueOf({before.unit("a")}), loaded = queueOf({after.unit("a")});
  running->Run();
  std::string saved = toJson(running);
  EXPECT_EQ(saved, R"({"m_states":[{"IsEnter":true,"toltime":-1.0,"keeptime":0.01}],"IsRuning":true})");
  // The saved text holds flags and times but no callbacks. LoadFrom puts them into a queue that
  // has its own, and since IsEnter was saved as true, no "a+ " follows.
  loaded->LoadFrom(fromJson<KStateQ>(saved));
  loaded->Step(1);
  EXPECT_EQ(after.told, "a ");
}

TEST(KStateQ, NothingIsLeftToRun) {
  Steps s;
  auto ended = queueOf({s.unit("a")});
  ended->Jump2End();
  ended->Run();
  queueOf({})->Run();
  EXPECT_EQ(s.told, "");
}
