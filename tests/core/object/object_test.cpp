/*
 * Pins down how long objects live and how the basic types Str, List, Dict and Action behave. An
 * object whose last reference goes is not ended at once but at the next releaseEnded, so the
 * lifetime tests drop references, call it, and then look at a counter or at objectCount. The
 * container tests mostly change something while it is shared, looped over or partly emptied.
 */
#include "core/object/collector.h"
#include "tests/core/object/thing.h"

#include <set>

namespace Tolvaran {

// Counts its ends in the caller's variable, which must therefore outlive the leaf.
struct Leaf : Object {
  explicit Leaf(int& ended) : ended(ended) {}
  ~Leaf() override { ++ended; }
  int& ended;
  Ref<Leaf> next;
};

TEST(Object, IsFreedAtTheEndOfTheStepUnlessHeldAgain) {
  int ended = 0;
  Ref<Leaf> a = make<Leaf>(ended);
  Leaf* plain = a;
  a = nullptr;
  EXPECT_EQ(ended, 0);
  // Taking it back through the plain pointer is allowed here because releaseEnded hasn't run since
  // the last reference went.
  a = plain;
  releaseEnded();
  EXPECT_EQ(ended, 0);
  a = nullptr;
  releaseEnded();
  EXPECT_EQ(ended, 1);
}

TEST(Object, OneThatFailsToBeMadeIsGone) {
  struct Failing : Object {
    Failing() {
      // Holding and dropping itself brings the count of references back to zero while the
      // constructor still runs. That must not lead to a second end once the exception has removed
      // the object.
      Ref<Object> held = this;
      held = nullptr;
      throw std::runtime_error("no clay");
    }
  };
  struct FailingLater : Object {
    explicit FailingLater(Ref<Object>& holder) {
      holder = this;
      throw std::runtime_error("no clay");
    }
    int clay[100] = {};
  };
  const size_t before = objectCount();
  EXPECT_THROW(make<Failing>(), std::runtime_error);
  releaseEnded();
  EXPECT_EQ(objectCount(), before);
  Ref<Object> holder;
  EXPECT_THROW(make<FailingLater>(holder), std::runtime_error);
  // The holder still refers to something after the constructor has failed, and what it finds there
  // is a plain Object.
  EXPECT_EQ(holder->getClass(), Object::classInfo());
  holder = nullptr;
  collectRings();
}

// If each leaf ended the next from within its destructor, half a million calls would nest and fill
// the stack.
TEST(Object, LongChainsAreFreedWithoutDeepCalls) {
  int ended = 0;
  Ref<Leaf> first;
  for (int i = 0; i < 500000; ++i) {
    auto leaf = make<Leaf>(ended);
    leaf->next = first;
    first = leaf;
  }
  first = nullptr;
  releaseEnded();
  EXPECT_EQ(ended, 500000);
}

TEST(Object, WhoeverMakesAnotherAtHisEndHoldsNobodyUp) {
  // Static because a local struct can't use the ordinary variables of the function around it.
  static bool goesOn = true;
  struct Again : Object {
    ~Again() override {
      if (goesOn) make<Again>();
    }
  };
  releaseEnded();  // what other tests have left
  const size_t before = objectCount();
  make<Again>();
  // Ends the first object, whose destructor makes another. Going on until nothing is left would
  // never return, so the new one has to wait for the next call.
  releaseEnded();  // comes back
  goesOn = false;
  releaseEnded();
  EXPECT_EQ(objectCount(), before);
}

TEST(Str, NullDiffersFromEmpty) {
  Str null, empty = "", word = "石头";
  EXPECT_TRUE(null.empty() && empty.empty() && null == nullptr && null != empty && empty == "");
  EXPECT_EQ(null + word + "!", "石头!");
  EXPECT_EQ(std::string("a") + word, Str("a石头"));
  EXPECT_TRUE(Str("a") < Str("b"));
}

TEST(List, ReadsAsEmptyWhileNullAndIsSharedWhenCopied) {
  List<int> a;
  for (int x : a) FAIL() << x;
  EXPECT_TRUE(a.isNull() && a.Count() == 0 && !a.Contains(1));
  a.Add(3);
  // The list is now 1, 3. b shares it, so adding 2 through b and sorting through a gives 1, 2, 3
  // in both.
  a.Insert(0, 1);
  List<int> b = a;
  b.Add(2);
  a.Sort();
  EXPECT_THAT(b, testing::ElementsAre(1, 2, 3));
  EXPECT_TRUE(b.Remove(2) && !b.Remove(2));
  // Only 3 is above 1, as 2 has just been removed. One element stays, so place 1 is already
  // outside.
  EXPECT_EQ(a.RemoveAll([](int x) { return x > 1; }), 1);
  EXPECT_THROW(a[1], std::out_of_range);
  EXPECT_THROW(List<int>()[0], std::out_of_range);
}

TEST(List, SortsFromAnyOrderAndKeepsThatOfEquals) {
  std::vector<int> order = {10, 11, 20, 30, 31, 40};
  auto byTens = [](int a, int b) { return a / 10 < b / 10; };
  // The order starts sorted, so next_permutation passes through all 720 arrangements. 10 and 11
  // count as equal, as do 30 and 31, and must keep the order they came in.
  do {
    List<int> list(order.begin(), order.end());
    list.Sort(byTens);
    auto expected = order;
    std::stable_sort(expected.begin(), expected.end(), byTens);
    ASSERT_THAT(list.items(), testing::ElementsAreArray(expected));
  } while (std::next_permutation(order.begin(), order.end()));
}

TEST(List, LoopsStayInsideWhileItChanges) {
  List<bool> flags{true, false, true, true};
  int steps = 0;
  for (bool& flag : flags) {
    flag = !flag;
    ++steps;
    // Round one flips place 0 and leaves three flags, round two flips place 1 and leaves two.
    // Place 2 is then past the end, so the loop stops after two steps.
    flags.RemoveAt(flags.Count() - 1);
  }
  EXPECT_EQ(steps, 2);
  EXPECT_THAT(flags, testing::ElementsAre(false, true));
}

TEST(Dict, KeepsOrderThroughRemovalAndGrowth) {
  Dict<Str, int> d;
  EXPECT_EQ(d.get("x", 5), 5);
  for (int i = 0; i < 1000; ++i) d[std::to_string(i)] = i;
  for (auto& [key, value] : d)
    if (value % 10) d.Remove(key);
  EXPECT_EQ(d.Count(), 100);
  for (int i = 2000; i < 2100; ++i) d[std::to_string(i)] = i;
  int last = -1, count = 0;
  // The 100 multiples of ten come first, then the 100 keys added after the removal, so values must
  // rise all the way.
  for (auto& [key, value] : d) {
    EXPECT_LT(last, value);
    EXPECT_EQ(*d.find(key), value);
    last = value, ++count;
  }
  EXPECT_EQ(count, 200);
  EXPECT_FALSE(d.ContainsKey("11"));
  d.Clear();
  EXPECT_TRUE(d.empty() && d.begin() == d.end());
}

// As a stranger would choose them who knows how keys are usually spread.
TEST(Dict, NoChosenKeysShareOnePlace) {
  constexpr uint64_t Usual = 0x9E3779B97F4A7C15u;
  uint64_t inverse = Usual;
  // Each round doubles the number of correct low bits of the inverse modulo 2^64. An odd number is
  // its own inverse in the lowest 3 bits, so five rounds give 96, more than the 64 needed.
  // Multiplying a key i * inverse by Usual then gives just i, and small numbers like these share
  // their high bits.
  for (int i = 0; i < 5; ++i) inverse *= 2 - Usual * inverse;
  std::set<uint32_t> places;
  for (uint64_t i = 0; i < 1000; ++i) places.insert(hashKey(i * inverse) & 0xffff);
  // With 65536 places, a good spread of 1000 keys loses only about eight to chance.
  EXPECT_GT(places.size(), 900u);
  std::set<uint32_t> texts;  // they have one std::hash
  for (auto text : {"OoAo4j0jTolvaran", "QrgyaI4MkB5xM8eH", "hRAfCp443OhO002Q", "VgggGOxqP2hKe7So"})
    texts.insert(hashKey(std::string_view(text)));
  EXPECT_GT(texts.size(), 1u);
}

// A queue of entries that come and go must not grow.
TEST(Dict, GapsAreClosed) {
  Dict<int, int> d;
  for (int i = 0; i < 100000; ++i) {
    d[i] = i;
    if (i >= 20) d.Remove(i - 20);
  }
  EXPECT_EQ(d.Count(), 20);
  EXPECT_EQ(d.begin()->first, 99980);
  auto data = static_cast<DictData<int, int>*>(d.container());
  // 100000 entries have passed through and 20 remain. If removed ones kept their room, the
  // capacity would be far above 200.
  EXPECT_LT(data->entries.capacity(), 200u);
}

TEST(Fn, MethodsOfTheSameObjectAreEqual) {
  auto a = make<Thing>(), b = make<Thing>();
  Action<int> event;
  event += method(a.get(), &Thing::SetSpecialFlag, 7);
  event += method(b.get(), &Thing::SetSpecialFlag, 7);
  event += method(a.get(), &Thing::SetSpecialFlag, 8);
  event(5);
  // This is a newly made callback, so it is found by comparing object, method and bound argument.
  // Only the entry for a and 7 goes, which is why a keeps 5 there while the other two receive 6.
  event -= method(a.get(), &Thing::SetSpecialFlag, 7);
  event(6);
  EXPECT_EQ(a->CheckSpecialFlag(7), 5);
  EXPECT_EQ(a->CheckSpecialFlag(8), 6);
  EXPECT_EQ(b->CheckSpecialFlag(7), 6);
  EXPECT_THROW(Action<int>()(1), std::runtime_error);
}

}  // namespace Tolvaran
