/*
 * Fixes the results of the random generators, curves and weighted choices, many of them as exact
 * numbers. GMathUtl keeps its streams and its default stream in static state, so the test that
 * replaces them puts them back before going on. Where chance remains, only properties that hold
 * for each outcome or nearly each are checked.
 */
#include "core/random/bezier.h"
#include "core/random/weight_random.h"

using namespace Tolvaran;
using Dwy::GRandom;
using RandomType = GMathUtl::RandomType;

TEST(GRandom, StoredSeedsKeepTheirResults) {
  GRandom one(1);
  EXPECT_EQ(one.Rand(), 2124825030u);
  EXPECT_EQ(one.Rand(), 2240264696u);
  EXPECT_EQ(one.Rand(), 4006675267u);
  EXPECT_EQ(GRandom(0).Rand(), 809041920u);
  EXPECT_EQ(GRandom(1).RandRange(0, 9), 4);
  // Bounds given the wrong way round mean the same range.
  EXPECT_EQ(GRandom(1).RandRange(9, 0), 4);
}

TEST(GRandom, WideRangesKeepTheirBounds) {
  GRandom r(7);
  int low = 0, high = 0;
  for (int i = 0; i < 1000; ++i) {
    // The range spans 4000000001 numbers, more than an int can count.
    int n = r.RandRange(-2000000000, 2000000000);
    ASSERT_TRUE(n >= -2000000000 && n <= 2000000000);
    low += n < -1000000000;
    high += n > 1000000000;
  }
  // A quarter of the range lies below -1000000000, so about 250 of 1000 draws are expected there.
  // The fixed seed makes the count the same in each run.
  EXPECT_GT(low, 200);
  EXPECT_GT(high, 200);
  EXPECT_NE(r.RandRange(0u, UINT32_MAX), r.RandRange(0u, UINT32_MAX));
}

TEST(GMathUtl, StreamsAnswerForThemselves) {
  GMathUtl::SetRander(RandomType::emJianghu, make<GRandom>(1u));
  EXPECT_EQ(GMathUtl::Random(0, 10, RandomType::emJianghu), 4);
  EXPECT_EQ(GMathUtl::Random(7, 7, RandomType::emJianghu), 7);
  GMathUtl::SetDefRt(RandomType::emJianghu);
  // Starts the stream afresh, so that the default stream must give the same 4 as above.
  GMathUtl::SetRander(RandomType::emJianghu, make<GRandom>(1u));
  EXPECT_EQ(GMathUtl::RandomRange(0, 10), 4);
  GMathUtl::SetDefRt({});
  GMathUtl::SetRander(RandomType::emJianghu, nullptr);

  auto draws = [] {
    GMathUtl::SetRandomSeed(42);
    std::vector<float> all;
    for (int i = 0; i < 100; ++i) all.push_back(GMathUtl::Random(RandomType::emJianghu));
    return all;
  };
  auto first = draws();
  EXPECT_EQ(first, draws());
  EXPECT_THAT(first, testing::Each(testing::AllOf(testing::Ge(0.f), testing::Lt(1.f))));
}

TEST(GMathUtl, Numbers) {
  EXPECT_EQ(GMathUtl::HashString("abc"), 3841431666u);
  // Only the low 16 bits of -1 are kept, 0xFFFF, and the 1 goes above them.
  EXPECT_EQ(GMathUtl::MakeLong(-1, 1), 0x1FFFF);
  EXPECT_EQ(GMathUtl::HighWord(0x12345678), 0x1234);
  // The point lies (1, 0, 0) from the centre. A quarter turn makes that (0, 1, 0), and adding the
  // centre gives (1, 1, 0).
  Vec3 turned = GMathUtl::RotateAround({2, 0, 0}, {1, 0, 0}, {0, 0, 1}, 90);
  EXPECT_LT(distance(turned, Vec3(1, 1, 0)), 1e-6f);
  EXPECT_EQ(GMathUtl::CatmullRomPoint({0, 0}, {1, 2}, {3, 4}, {5, 5}, 1), Vec3(3, 4));
  // The handles are relative to their own ends, so the control points are 0, 1, 2, 3 and the
  // middle is 1.5. Taken as absolute they would give 0.375.
  EXPECT_EQ(Bezier({0, 0}, {1, 0}, {-1, 0}, {3, 0}).GetPointAtTime(0.5f), Vec3(1.5f, 0));
}

TEST(WeightRander, FixedNumbersChooseTheSameItem) {
  List<int> items{10, 20, 30};
  auto two = [](int) { return 2; };
  // Weights of 2 each add up to 6. Number 5 falls into the last share, 4 to 5, and 6 starts again
  // at the first.
  EXPECT_EQ(WeightRander::Random(items, WeightRander::all, 5, two), 30);
  EXPECT_EQ(WeightRander::Random(items, WeightRander::all, 6, two), 10);
  EXPECT_EQ(WeightRander::Random(
                items, [](int i) { return i == 20; }, 0, two),
            20);
  EXPECT_EQ(WeightRander::Random(items, WeightRander::all, 0, [](int) { return 0; }), 0);
  Dict<Str, int> named{{"a", 1}, {"b", 2}};
  EXPECT_EQ(WeightRander::Random(named, WeightRander::all, 0, [](int i) { return i - 1; }), 2);
  // Negative weights must count as nothing. Added up as they are, they would give a total of -9.
  auto lessThanNothing = [](int i) { return i == 20 ? 1 : -5; };
  for (int i = 0; i < 20; ++i) EXPECT_EQ(WeightRander::Random(items, WeightRander::all, 0, lessThanNothing), 20);
}

TEST(MultiRandom, EachOneOnce) {
  MultiRandomObj drawer;
  drawer.Start(50);
  std::vector<int> drawn;
  // A negative number says that all have been drawn.
  for (int n; (n = drawer.Next()) >= 0;) drawn.push_back(n);
  EXPECT_FALSE(std::is_sorted(drawn.begin(), drawn.end()));
  std::sort(drawn.begin(), drawn.end());
  ASSERT_EQ(drawn.size(), 50u);
  for (int i = 0; i < 50; ++i) EXPECT_EQ(drawn[i], i);

  List<int> some;
  MultiRandom::GetMulti(List<int>{1, 2, 3, 4, 5}, 2, some);
  ASSERT_EQ(some.Count(), 2);
  EXPECT_NE(some[0], some[1]);
}
