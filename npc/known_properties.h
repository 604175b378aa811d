#pragma once
// Properties that were worked out lately, by the hash of their name. A property has the same place for everybody: who
// reads one touches its value and nothing else.

namespace Tolvaran {

class KnownProperties {
 public:
  const float* find(int hash) const {
    size_t place = placeOf(hash);
    return place < values_.size() && values_[place].round == round_ ? &values_[place].value : nullptr;
  }
  float keep(int hash, float v) {
    size_t place = placeOf(hash);
    if (place >= values_.size()) values_.resize(place + 1);
    values_[place] = {v, round_};
    return v;
  }
  void forget(int hash) {
    if (size_t place = placeOf(hash); place < values_.size()) values_[place].round = 0;
  }
  void clear() { ++round_; }

 private:
  struct Known {
    float value = 0;
    uint32_t round = 0;
  };

  struct Place {
    int hash, number;  // from 1; 0: free
  };

  // Where a hash stands in the table, or would stand.
  static Place& placeFor(int hash) {
    size_t at = uint32_t(hash) * 0x9E3779B1u >> shift_;
    while (places_[at].number && places_[at].hash != hash) at = (at + 1) % places_.size();
    return places_[at];
  }
  static size_t placeOf(int hash) {
    int number = placeFor(hash).number;
    return (number ? number : enter(hash)) - 1;
  }
  static int enter(int hash);

  static inline std::vector<Place> places_{1024};
  static inline int shift_ = 22;  // leaves as many bits as the table has places for
  static inline int count_ = 0;

  std::vector<Known> values_;
  uint32_t round_ = 1;
};

}  // namespace Tolvaran
