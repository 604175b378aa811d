/*
 * Draws different items by weight from MutationStream, taking each one out of the pool once it is
 * chosen.
 */
#pragma once
#include "core/random/weight_random.h"
#include "story/mutations/seeded_draws.h"

namespace Tolvaran {

// Up to `needCount` different items, by weight. One that `takes` refuses is out of the draw.
template <class T, class Weigh>
List<T> WeightMultiRandom(const List<T>& items, int needCount, Weigh weigh,
                          const std::type_identity_t<std::function<bool(const T&)>>& takes = nullptr) {
  auto drawn = List<T>::make();
  if (items.empty() || needCount < 1) return drawn;
  // The whole list comes back in its own order, without using up a random number.
  if (!takes && needCount >= items.Count()) return items.copy();

  std::vector<T> left(items.begin(), items.end());
  float sum = 0;
  for (const T& item : left) sum += float(weigh(item));
  while (!left.empty() && drawn.Count() < needCount) {
    float rest = GMathUtl::RandomRange(0.f, sum, MutationStream);
    // With weights 3 and 1, a rest of 2.5 picks the first item and 3.5 the second.
    auto chosen = std::ranges::find_if(left, [&](const T& item) { return (rest -= float(weigh(item))) < 0; });
    if (chosen == left.end()) break;
    T item = *chosen;
    *chosen = left.back();
    left.pop_back();
    sum -= float(weigh(item));
    // A refused item has already left the pool, so it can't come again and fills no slot.
    if (!takes || takes(item)) drawn.Add(item);
  }
  return drawn;
}

}  // namespace Tolvaran
