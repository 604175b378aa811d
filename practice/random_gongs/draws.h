#pragma once
// The draws that make a gong. Their order decides what a seed gives, so each stands in a statement of its own.
#include "core/random/weight_random.h"
#include "game/world.h"

namespace Tolvaran::GongDraws {

constexpr auto Stream = GMathUtl::RandomType::emRandomGong;

inline int upTo(int least, int most) { return World::RandomRange(least, most + 1, Stream); }
inline float between(float a, float b) { return World::RandomRange(a, b, Stream); }
inline bool chance(float p) { return World::RandomRate(p, Stream); }

// A rule that lacks something makes no gong.
template <class T>
T& needed(T* part, const char* what) {
  if (!part) throw std::runtime_error(std::string("the rule lacks ") + what);
  return *part;
}

template <class T>
T anyOf(const List<T>& items, const char* what) {
  needed(items.empty() ? nullptr : &items, what);
  return items[upTo(0, items.Count() - 1)];
}

// With a `fixed` number nothing is drawn: the choice follows from it.
template <class T, class Test = decltype(WeightRander::all)>
T& weighted(const List<Ref<T>>& items, const char* what, int fixed = 0, Test admits = {}) {
  auto weigh = [](const Ref<T>& item) { return item->Weight; };
  Ref<T> chosen = WeightRander::Random(items, admits, fixed, weigh, Stream);
  // Once in a long while the draw is the very sum of the weights.
  for (int i = items.Count() - 1; !chosen && i >= 0; --i)
    if (admits(items[i]) && items[i]->Weight > 0) chosen = items[i];
  return needed(chosen.get(), what);
}

}  // namespace Tolvaran::GongDraws
