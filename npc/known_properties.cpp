/*
 * Gives each new hash the next number, doubling the table before it is over half full: 1024 places
 * become 2048 at the 513th.
 */
#include "npc/known_properties.h"

namespace Tolvaran {

int KnownProperties::enter(int hash) {
  if (2 * size_t(++count_) > places_.size()) {
    --shift_;
    for (auto& place : std::exchange(places_, std::vector<Place>(2 * places_.size())))
      if (place.number) placeFor(place.hash) = place;
  }
  placeFor(hash) = {hash, count_};
  return count_;
}

}  // namespace Tolvaran
