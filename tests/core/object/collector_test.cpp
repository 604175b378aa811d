/*
 * Builds rings of objects, drops the outside references and checks by count what collectRings ends
 * and what it leaves. Counts are global, so the tests that use them collect first to be rid of
 * what earlier tests left.
 */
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
  // The three are held itself, which lies in its own bag, the list behind that bag, and kept.
  EXPECT_EQ(collectRings(), 3u);
  EXPECT_EQ(objectCount(), before);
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
  // Only the lambda still holds the object, so plain is valid until this line cuts the ring.
  plain->OnDie = nullptr;
  releaseEnded();
}

TEST(UnknownTypes, AreFoundWithTheirMembers) {
  EXPECT_THAT(findUnknownTypes(), testing::Contains("Tolvaran::Undescribed (Thing.Odd)"));
}

}  // namespace Tolvaran
