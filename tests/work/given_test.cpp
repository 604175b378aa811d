// What orders and jobs are given, as a list from scripts and replays.
#include "work/given.h"

#include <gtest/gtest.h>

#include "work/orders/command.h"

using namespace Tolvaran;

namespace {

struct Taker {
  int count = -1;
  Str name;
  bool whole = true;
  int whom = -1;
  void given(int n, const Str& text, bool all = false, GivenThing person = {}) {
    count = n, name = text, whole = all, whom = person.id;
  }
};

}  // namespace

TEST(Given, AListFillsTheParameters) {
  struct Case {
    List<Value> values;
    int count;
    const char* name;
    bool whole;
    int whom;
  } const cases[] = {
      {{3, "Plank"}, 3, "Plank", false, 0},
      {{3, "Plank", true}, 3, "Plank", true, 0},
      {{Value(), Value(), Value(), 17}, 0, "", false, 17},
      {{"3", 4, 1, Value(), "more"}, 3, "4", true, 0},
  };
  for (auto& c : cases) {
    Taker taker;
    takeGiven(&taker, c.values);
    EXPECT_EQ(taker.count, c.count);
    EXPECT_EQ(taker.name.sv(), c.name);
    EXPECT_EQ(taker.whole, c.whole);
    EXPECT_EQ(taker.whom, c.whom);
  }
  Taker taker;
  EXPECT_ANY_THROW(takeGiven(&taker, List<Value>{3}));
  EXPECT_ANY_THROW(takeGiven(&taker, List<Value>()));
  EXPECT_EQ(taker.count, -1);
}

TEST(Given, AnOrderKeepsItsParametersByNameAndNumber) {
  Ref order = new Command;
  EXPECT_FALSE(order->has(Param::Magic));
  order->set_WorkParam3("Magic_Sample");
  EXPECT_EQ(order->get(Param::Magic), "Magic_Sample");
  order->set(Param::Urgency, 3);
  EXPECT_EQ(order->get_WorkParam0().to<int>(), 3);
  order->set(Param::MoreItems, {4, 5});
  EXPECT_EQ(order->get(Param::MoreItems).Count(), 2);
  order->clear(Param::Urgency);
  EXPECT_EQ(order->get(Param::Urgency), 0);
}
