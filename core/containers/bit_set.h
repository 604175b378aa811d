/*
 * Keeps flags in one int; arguments are masks of bits, not the index of one.
 */
#pragma once
#include <string>

namespace Tolvaran {

struct KBitSet {
  int bits = 0;

  bool operator==(const KBitSet&) const = default;
  void AddBits(int b) { bits |= b; }
  void SetBits(int b) { bits = b; }
  void RemoveBits(int b) { bits &= ~b; }
  void ReplaceBits(int from, int to) { bits = (bits & ~from) | to; }
  void RemoveAllBits() { bits = 0; }
  // All bits of b must be set, so HasBits(0) is true.
  bool HasBits(int b) const { return (bits & b) == b; }
  bool OnlyHasBits(int b) const { return bits == b; }
  std::string ToString() const {
    std::string digits;
    // Unsigned, so that a negative value also shifts down to 0.
    for (uint32_t rest = bits; rest != 0 || digits.empty(); rest >>= 1) digits.insert(0, 1, char('0' + (rest & 1)));
    return digits;
  }
};

}  // namespace Tolvaran
