/*
 * Makes a random UUID of version 4 from four numbers of Machine::chance(), setting the version and
 * variant bits.
 */
#include "core/random/guid.h"
#include "core/time/machine.h"

#include <cstdio>

namespace Tolvaran {

std::string newGuid() {
  unsigned a = Machine::chance(), b = Machine::chance(), c = Machine::chance(), d = Machine::chance();
  b = (b & 0xffff0fff) | 0x4000;      // made at random
  c = (c & 0x3fffffff) | 0x80000000;  // in the usual form
  // 32 digits, four dashes and the closing zero.
  char text[37];
  std::snprintf(text, sizeof text, "%08x-%04x-%04x-%04x-%04x%08x", a, b >> 16, b & 0xffff, c >> 16, c & 0xffff, d);
  return text;
}

}  // namespace Tolvaran
