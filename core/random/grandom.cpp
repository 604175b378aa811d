/*
 * Turns each step of a 32-bit state into a number of the asked range: part() makes it a share from
 * 0 to 1, and whole() spreads that share over whole numbers.
 */
#include "core/random/grandom.h"

namespace Tolvaran::Dwy {

uint32_t GRandom::Rand() {
  m_uSeed = m_uSeed * 1103515245 + 12345;
  m_uSeed = m_uSeed << 16 | m_uSeed >> 16;
  return m_uSeed;
}

double GRandom::part() { return Rand() / 4294967295.0; }

int64_t GRandom::whole(int64_t low, int64_t high) {
  if (low > high) std::swap(low, high);
  // From 1 to 6, a share of 0.5 gives 1 + 3 = 4. A share of 1 would give 7, which the limit brings
  // back to 6.
  return std::min(low + int64_t(part() * double(high - low + 1)), high);
}

uint32_t GRandom::Rand(uint32_t most) { return uint32_t(whole(0, most)); }
int GRandom::RandRange(int a, int b) { return int(whole(a, b)); }
uint32_t GRandom::RandRange(uint32_t a, uint32_t b) { return uint32_t(whole(a, b)); }
float GRandom::RandRange(float a, float b) {
  float width = std::max(a, b) - std::min(a, b);
  return std::min(a, b) + float(part() * width);
}
bool GRandom::RandomPermillage(int value) { return whole(0, 1000) < value; }

}  // namespace Tolvaran::Dwy

#include "core/random/grandom.inc"
