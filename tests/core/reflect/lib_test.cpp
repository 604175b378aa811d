/*
 * Checks helpers for timed work, sorted lists, calls by name and observers. Each test sets up its
 * own data, and failures by name are expected as null values instead of exceptions.
 */
#include "core/reflect/lib.h"

#include "core/events/observable.h"
#include "core/text/list_fix.h"

using namespace Tolvaran;
using namespace Tolvaran::VUD;

TEST(KMiscUtil, WorkThatIsDueFromTimeToTime) {
  float time = 0;
  std::vector<bool> due;
  // The time runs 25, 50, 75, which is due and leaves 15, then 40, 65, which is due and leaves 5.
  for (int i = 0; i < 5; ++i) due.push_back(KMiscUtil::NeedUpdate(60, 25, time));
  EXPECT_THAT(due, testing::ElementsAre(false, false, true, false, true));
  EXPECT_EQ(time, 5);
}

TEST(KMiscUtil, SortedLists) {
  std::vector<int> sorted{1, 3, 5, 5, 7};
  auto compare = [](int a, int b) { return a - b; };
  // Left gives the place before equal values, otherwise the one after them. A value above all
  // others goes to the end, 5.
  const std::tuple<int, bool, int> cases[] = {{5, true, 2}, {5, false, 4}, {0, true, 0}, {9, false, 5}};
  for (auto [value, left, place] : cases) EXPECT_EQ(KMiscUtil::BinarySearchInsert(sorted, value, compare, left), place);
  EXPECT_EQ(KMiscUtil::BinarySearchEx(sorted, 4, compare), -1);
  int shared = 0;
  EXPECT_TRUE(KLib::FindValueInSortLists(sorted, std::vector<int>{2, 4, 5}, shared));
  EXPECT_EQ(shared, 5);
}

TEST(KReflection, ObjectsAndMethodsByName) {
  auto list = KReflection::GetClassInstance("ListFix", {false}, "Tolvaran");
  ASSERT_TRUE(as<ListFix>(list));
  Value item = KReflection::CallObjectMethod(list, "AddItem", {"name", 1.5, "text", nullptr});
  EXPECT_EQ(as<ListFixItem>(item.toObject())->value, 1.5f);
  // "much" can't become the number that is asked for, so the call gives null.
  EXPECT_TRUE(KReflection::CallObjectMethod(list, "AddItem", {"name", "much"}).isNull());
  EXPECT_TRUE(KReflection::CallObjectMethod(list, "NoSuchThing").isNull());
  EXPECT_FALSE(KReflection::GetClassInstance("NoSuchClass"));
}

TEST(KObservable, ObserversAreNotKept) {
  KObservable<int> observable;
  auto a = std::make_shared<int>(), b = std::make_shared<int>();
  std::string told;
  observable.AddObserver(a, [&](int n) {
    told += "a" + std::to_string(n);
    if (n > 1) return;
    observable.AddObserver(b, [&](int m) { told += "b" + std::to_string(m); });
    observable.Notify(2);
  });
  EXPECT_THROW(observable.AddObserver(a, {}), std::invalid_argument);
  observable.Notify(1);
  // b joins while the first round is running. The inner Notify reaches it, but the outer one
  // doesn't, so there is no b1.
  EXPECT_EQ(told, "a1a2b2");
  b.reset();
  // The observable doesn't keep b alive, so its callback falls silent with it.
  observable.Notify(3);
  EXPECT_EQ(told, "a1a2b2a3");
}
