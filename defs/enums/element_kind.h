#pragma once

namespace Tolvaran {

enum class g_emElementKind { None, Jin, Mu, Shui, Huo, Tu, Chaos };

// The element's name, as used in the names of properties and definitions.
inline const char* nameOf(g_emElementKind kind) {
  constexpr const char* Names[] = {"None", "Jin", "Mu", "Shui", "Huo", "Tu", "Chaos"};
  return Names[int(kind)];
}

}  // namespace Tolvaran
