#pragma once
#include <cctype>

namespace Tolvaran {

// Whether a text holds what the player typed into a search field, in capitals or not.
inline bool mentions(const Str& text, const Str& typed) {
  auto same = [](unsigned char a, unsigned char b) { return a < 128 && b < 128 ? tolower(a) == tolower(b) : a == b; };
  return typed.empty() || !std::ranges::search(text.sv(), typed.sv(), same).empty();
}

}  // namespace Tolvaran
