/*
 * Two movements with paths of their own, given to create() as functions that read the start when
 * the movement begins. Both set linear easing, as the default would distort their rhythm.
 */
#include <numbers>

#include "engine/app/random.h"
#include "engine/tween/tween.h"

namespace Tolvaran::Engine {

Tween* Tween::jump(SceneObject* object, Vec3 to, float height, int count, float seconds) {
  auto begin = [=]() -> Show {
    return [=, from = object->position()](float t) {
      // With 2 hops, t = 0.25 gives 0.5, the top, where 4 * 0.5 * 0.5 = 1. At t = 1 the fraction
      // is 0, so the object lands exactly.
      float hop = t * std::max(count, 1);
      hop -= std::floor(hop);
      object->setPosition(between(from, to, t) + Vec3{0, height * 4 * hop * (1 - hop)});
    };
  };
  return create(object, seconds, begin)->ease(Ease::Linear);
}

Tween* Tween::shake(SceneObject* object, Vec3 strength, float seconds, int perSecond, float randomness, bool fading) {
  auto begin = [=]() -> Show {
    int count = std::max(int(perSecond * seconds), 2);
    // Starts and ends with no offset, so the object returns to its place; count steps need count +
    // 1 offsets.
    std::vector<Vec3> offsets{{}};
    float angle = Random::range(0.f, 360.f);
    for (int i = 1; i < count; ++i) {
      angle += 180 + Random::range(-randomness, randomness);
      float radians = angle * std::numbers::pi_v<float> / 180, power = fading ? 1 - float(i) / count : 1;
      offsets.push_back(
          Vec3{std::cos(radians) * strength.x, std::sin(radians) * strength.y, Random::range(-strength.z, strength.z)} *
          power);
    }
    offsets.push_back({});
    return [=, from = object->localPosition()](float t) {
      float place = t * count;
      // At t = 1 place equals count; the limit keeps i + 1 within the offsets.
      int i = std::min(int(place), count - 1);
      object->setLocalPosition(from + between(offsets[i], offsets[i + 1], place - i));
    };
  };
  return create(object, seconds, begin)->ease(Ease::Linear);
}

}  // namespace Tolvaran::Engine
