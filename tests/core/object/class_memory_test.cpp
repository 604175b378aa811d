#include "core/object/class_memory.h"

#include "core/object/collector.h"
#include "tests/core/object/thing.h"

namespace Tolvaran {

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

}  // namespace Tolvaran
