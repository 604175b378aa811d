#pragma once
// The game's own small generator: the same seed gives the same jianghu, the same body, the same mutation.
// Each draw takes one step, and results of stored seeds depend on every detail of it.
#include <cstdint>

#include "core/object/marks.h"

namespace Tolvaran::Dwy {

class GRandom : public Object {
  GAME_CLASS(GRandom)
 public:
  explicit GRandom(uint32_t seed) : m_uSeed(seed) {}
  uint32_t get_Seed() const { return m_uSeed; }
  void set_Seed(uint32_t seed) { m_uSeed = seed; }

  uint32_t Rand();
  uint32_t Rand(uint32_t most);  // 0 to most
  // Both bounds are possible, and may come in either order.
  int RandRange(int a, int b);
  uint32_t RandRange(uint32_t a, uint32_t b);
  float RandRange(float a, float b);
  bool RandomPermillage(int value);  // value in 1001

 private:
  double part();  // 0 to 1, both possible
  int64_t whole(int64_t low, int64_t high);

  uint32_t m_uSeed;
};

}  // namespace Tolvaran::Dwy
