#pragma once
#include <functional>

#include "core/random/weight.h"
#include "game/world.h"

namespace Tolvaran {

// Draws a place among the items: the first at which the running sum of the weights reaches a random share of their sum.
// -1: there is none.
template <class Items, class Weigh = std::identity>
int placeByWeight(const Items& items, Weigh weigh = {}) {
  float sum = 0;
  for (auto& item : items) sum += asWeight(weigh(item));
  float share = World::RandomRange(0.f, sum);
  sum = 0;
  int place = 0;
  for (auto& item : items) {
    if ((sum += asWeight(weigh(item))) >= share) return place;
    ++place;
  }
  return -1;
}

constexpr auto byRate = [](const auto& item) { return item->Rate; };

}  // namespace Tolvaran
