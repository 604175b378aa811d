/*
 * Checks the containers by small sequences whose results can be followed by hand, and the
 * singletons by letting threads compete for one. Pools and singletons outlive a test, so what is
 * left in them is seen by whatever runs later in the same program.
 */
#include <thread>

#include "core/containers/bit_set.h"
#include "core/containers/order_dict.h"
#include "core/containers/pools.h"
#include "core/containers/priority_queue.h"
#include "core/containers/singleton.h"
#include "core/containers/sparse_array.h"
#include "core/containers/two_key.h"

using namespace Tolvaran;
using Two = TwoKeyDictExtension;

TEST(TwoKeyDictExtension, CountsAndTwoLevels) {
  Dict<Str, int> counts;
  EXPECT_EQ(Two::AddCount(counts, Str("a"), 3), 3);
  // A count that falls to 0 loses its key, so the dictionary is empty again.
  EXPECT_EQ(Two::AddCount(counts, Str("a"), -3), 0);
  EXPECT_EQ(counts.Count(), 0);

  Dict<int, Dict<int, float>> map;
  Two::Set(map, 1, 2, 0.5f);
  EXPECT_EQ(Two::Get(map, 1, 2), 0.5f);
  // The given default comes back if the inner key is missing, and below also if the outer one is.
  EXPECT_EQ(Two::Get(map, 1, 3, 7.f), 7.f);
  EXPECT_EQ(Two::Get(map, 2, 3, 7.f), 7.f);

  Dict<int, List<int>> groups;
  Two::GetOrCreate(groups, 5).Add(1);
  Two::GetOrCreate(groups, 5).Add(2);
  EXPECT_EQ(groups[5].Count(), 2);
  // An index beyond the two entries gives 0 instead of an error.
  EXPECT_EQ(Two::SafeGet(groups[5], 9), 0);
}

TEST(OrderDic, ItsLogRepeatsEveryChange) {
  OrderDic<int> dict([](int v) { return v == 100; });
  int told = 0;
  dict.OnVersionChange = [&] { ++told; };
  dict.Add(5, 1);
  dict.Add(7, 1);
  dict.Add(5, 2);
  dict.Remove(7);
  dict.Add(9, 100);
  // The log holds positions from 1, negative for a removal. 5 enters at 1 and 7 behind it at 2;
  // moving 5 takes it from 1 and puts it back at 2; 7 leaves from 1; 9 meets the condition given
  // to the constructor and goes to the front.
  EXPECT_THAT(dict.opers(), testing::ElementsAre(1, 2, -1, 2, -1, 1));
  EXPECT_THAT(std::vector(dict.begin(), dict.end()), testing::ElementsAre(9, 5));
  // Five calls, five notices: the move made two log entries but told once.
  EXPECT_EQ(told, 5);
  dict.set_NoEvent(true);
  dict.Add(1, 1);
  dict.Add(2, 1);
  dict.set_NoEvent(false);
  // The two changes made in silence are told together when it ends.
  EXPECT_EQ(told, 6);
}

TEST(Containers, SmallOnes) {
  SparseTwoArray<int> cells;
  cells.at(1, 2) = 5;
  EXPECT_EQ(cells.get(1, 2) + cells.get(3, 3), 5);

  KBitSet bits{5};
  EXPECT_EQ(bits.ToString(), "101");
  // Turns 101 into 110, which is 6.
  bits.ReplaceBits(1, 2);
  EXPECT_TRUE(bits.OnlyHasBits(6));

  FastPriorityQueue<int> queue;
  for (int n : {5, 1, 4, 1}) queue.Push(n);
  std::vector<int> sorted;
  while (queue.Count()) sorted.push_back(queue.Pop());
  EXPECT_THAT(sorted, testing::ElementsAre(1, 1, 4, 5));

  // The second handle shares the list, so it can show what releasing did to it.
  List<int> a = ListPool::Get<int>(), kept = a;
  a.Add(1);
  ListPool::Release(a);
  EXPECT_TRUE(a.isNull());
  EXPECT_EQ(ListPool::Get<int>(), kept);
  EXPECT_TRUE(kept.empty());
}

namespace {
struct Service : Singleton<Service> {
  // Atomic, as the constructor may run in any of the threads.
  static inline std::atomic<int> made = 0;
  Service() { ++made; }
};
struct Renewed : Object, SingletonReInstance<Renewed> {};
}  // namespace

TEST(Singleton, OneForAllThreads) {
  std::vector<std::thread> threads;
  for (int i = 0; i < 8; ++i) threads.emplace_back([] { Service::Instance(); });
  for (auto& thread : threads) thread.join();
  EXPECT_EQ(Service::made, 1);
  // Holding the old one keeps its address from being used again, so the comparison below means
  // something.
  Ref<Renewed> old = Renewed::Instance();
  SingletonResetHelper::ReInstance();
  EXPECT_NE(Renewed::Instance(), old);
  Service::Instance();
  // Renewing touched only the kind made for it.
  EXPECT_EQ(Service::made, 1);
  SingletonResetHelper::destroyAll();
}
