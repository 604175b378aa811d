#pragma once
// A generator whose whole sequence follows from a seed of 32 bits.
#include <cstdint>

namespace Tolvaran {

class SeededRandom {
 public:
  explicit SeededRandom(uint32_t seed) : state_(seed) {}
  static SeededRandom fromClock();

  uint64_t next() {
    uint64_t z = state_ += 0x9E3779B97F4A7C15;
    z = (z ^ z >> 30) * 0xBF58476D1CE4E5B9;
    z = (z ^ z >> 27) * 0x94D049BB133111EB;
    return z ^ z >> 31;
  }
  float below1() { return float(next() >> 40) * 0x1p-24f; }  // 0 is possible, 1 is not
  int range(int from, int end) {                             // never gives the end, unless both are the same
    uint64_t width = int64_t(end) - from;
    return end <= from ? from : int(from + int64_t((next() >> 32) * width >> 32));
  }

 private:
  uint64_t state_;
};

}  // namespace Tolvaran
