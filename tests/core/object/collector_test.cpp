#include "core/object/collector.h"

#include "core/object/unknown_types.h"
#include "tests/core/object/thing.h"

namespace Tolvaran {

TEST(Collector, FreesRingsAndKeepsWhatIsHeld) {
  collectRings();
  const size_t before = objectCount();
  auto held = make<Npc>();
  held->Bag = {make<Thing>(), held};
  Thing* kept = held->Bag[0];
  for (int i = 0; i < 10; ++i) {
    auto a = make<Npc>(), b = make<Npc>();
    a->Carried = b;
    b->Bag.Add(a);
    b->Carried = kept;
    a->OnDie = method(a.get(), &Npc::Mourn);
    b->def = held;
    b->SpecialFlag[1] = 2;
  }
  // 10 rings of two people, a list, a dictionary and a callback
  EXPECT_EQ(collectRings(), 50u);
  EXPECT_EQ(held->Bag[0], kept);
  EXPECT_EQ(objectCount(), before + 3);
  held = nullptr;
  EXPECT_EQ(collectRings(), 3u);
  EXPECT_EQ(objectCount(), before);
}

// Whoever still has a plain pointer finds nothing, or another object of the class.
TEST(ClassMemory, OnlyObjectsOfOneClassLieInAPlace) {
#if __has_feature(address_sanitizer)
  GTEST_SKIP() << "it finds such pointers";
#endif
  releaseEnded();
  auto npc = make<Npc>();
  npc->Bag = {make<Thing>()};
  Npc* plain = npc;
  npc = nullptr;
  releaseEnded();
  std::vector<Ref<Thing>> things(1000);
  std::vector<std::string> texts(1000, std::string(sizeof(Npc) - 1, 'A'));
  for (auto& thing : things) thing = make<Thing>();
  EXPECT_TRUE(plain->Bag.empty());
  retain(plain);
  release(plain);  // doesn't end it a second time
  releaseEnded();
  EXPECT_EQ(make<Npc>(), plain);
  things.clear();
  releaseEnded();
}

TEST(ClassMemory, AHeldPlaceStaysEmpty) {
#if __has_feature(address_sanitizer)
  GTEST_SKIP() << "it finds such pointers";
#endif
  releaseEnded();
  auto npc = make<Npc>();
  Npc* plain = npc;
  npc = nullptr;
  releaseEnded();
  auto holder = make<Npc>();  // takes the place
  ASSERT_EQ(holder, plain);
  holder = nullptr;
  releaseEnded();
  Ref<Npc> held = plain;
  holder = make<Npc>();
  EXPECT_NE(holder, plain);
  holder->Carried = plain;
  collectRings();
  EXPECT_EQ(holder->Carried, plain);
}

// A lambda is opaque: what it captured stays.
TEST(Collector, UnknownReferencesOnlyKeepObjects) {
  collectRings();
  auto npc = make<Npc>();
  Ref<Npc> captured = npc;
  npc->OnDie = [captured](Npc*) {};
  captured = nullptr;
  Npc* plain = npc;
  npc = nullptr;
  EXPECT_EQ(collectRings(), 0u);
  plain->OnDie = nullptr;
  releaseEnded();
}

TEST(UnknownTypes, AreFoundWithTheirMembers) {
  EXPECT_THAT(findUnknownTypes(), testing::Contains("Tolvaran::Undescribed (Thing.Odd)"));
}

}  // namespace Tolvaran
