#pragma once
// Choices by weight, and draws without repetition.
#include "core/object/dict.h"
#include "core/object/list.h"
#include "core/random/math_util.h"
#include "core/random/weight.h"

namespace Tolvaran {

struct IWeight {
  virtual ~IWeight() = default;
  virtual int get_Weight() const = 0;
};

class WeightRander {
 public:
  using RandomType = GMathUtl::RandomType;

  // An item whose weight is w is chosen with the chance w / sum; one of weight 0 never. With a `fixed` number of 1 or
  // more the choice follows from it. Nothing to choose from gives the empty value; of items that are all refused, a
  // number is drawn all the same.
  template <class T, class Check, class Weight>
  static T Random(const List<T>& items, Check admits, int fixed, Weight weigh, RandomType t = {}) {
    std::vector<std::pair<T, float>> candidates;
    for (const T& item : items) {
      if (admits(item)) candidates.emplace_back(item, asWeight(float(weigh(item))));
    }
    return items.empty() ? T{} : choose(candidates, fixed, t);
  }
  template <class T>
  static T Random(const List<T>& items, RandomType t = {}) {
    return Random(items, all, 0, ownWeight, t);
  }
  template <class K, class V, class Check, class Weight>
  static V Random(const Dict<K, V>& items, Check admits, int fixed, Weight weigh, RandomType t = {}) {
    std::vector<std::pair<V, float>> candidates;
    for (const auto& [key, item] : items) {
      if (admits(item)) candidates.emplace_back(item, asWeight(float(weigh(item))));
    }
    return items.empty() ? V{} : choose(candidates, fixed, t);
  }

  static constexpr auto all = [](const auto&) { return true; };
  static constexpr auto ownWeight = [](const auto& item) { return item->get_Weight(); };

 private:
  static float target(float sum, int fixed, RandomType t) {
    return fixed < 1 ? GMathUtl::RandomRange(0.f, sum, t) : std::fmod(float(fixed), sum);
  }
  template <class T>
  static T choose(const std::vector<std::pair<T, float>>& candidates, int fixed, RandomType t) {
    float sum = 0;
    for (auto& [item, weight] : candidates) sum += weight;
    float left = target(sum, fixed, t);
    for (auto& [item, weight] : candidates) {
      if ((left -= weight) < 0) return item;
    }
    return T{};
  }
};

// The numbers from 0 to count - 1 in random order, one at a time.
class MultiRandomObj {
 public:
  void Start(int count) {
    count_ = count;
    drawn_ = 0;
    moved_.clear();
  }
  int Next(GMathUtl::RandomType t = {}) {  // -1 when all have been drawn
    if (drawn_ >= count_) return -1;
    int last = count_ - ++drawn_;
    int place = GMathUtl::RandomRange(0, last + 1, t);
    int result = at(place);
    moved_[place] = at(last);
    return result;
  }
  void Stop() { Start(0); }

 private:
  int at(int place) const {
    auto found = moved_.find(place);
    return found == moved_.end() ? place : found->second;
  }
  int count_ = 0, drawn_ = 0;
  std::unordered_map<int, int> moved_;  // places that no longer hold their own number
};

struct MultiRandom {
  // Adds up to `count` different elements. One more number is drawn than needed: seeds depend on it.
  template <class T>
  static void GetMulti(const List<T>& sources, int count, List<T>& results) {
    MultiRandomObj drawer;
    drawer.Start(sources.Count());
    for (int index; (index = drawer.Next()) >= 0 && count > 0; --count) results.Add(sources[index]);
  }
};

}  // namespace Tolvaran
