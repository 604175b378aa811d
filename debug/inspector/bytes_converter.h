#pragma once
// Numbers as they travel: little-endian, as on every machine that runs the game.
#include <bit>

namespace Tolvaran::RemoteDebugger {

static_assert(std::endian::native == std::endian::little);

template <class T>
concept Travelling = std::is_same_v<T, int16_t> || std::is_same_v<T, int32_t> || std::is_same_v<T, float>;

struct Generic {
  template <Travelling T>
  static std::string Convert(T value) {
    return std::string(reinterpret_cast<const char*>(&value), sizeof value);
  }
  template <Travelling T>
  static T Convert(std::string_view buffer, size_t startIndex) {
    T value;
    std::memcpy(&value, buffer.substr(startIndex, sizeof value).data(), sizeof value);
    return value;
  }
  // Pieces of so many elements; the last one may be shorter.
  template <class T>
  static std::vector<std::vector<T>> Slice(const std::vector<T>& list, size_t slice) {
    std::vector<std::vector<T>> pieces;
    for (size_t i = 0; i < list.size(); i += slice)
      pieces.emplace_back(list.begin() + i, list.begin() + std::min(i + slice, list.size()));
    return pieces;
  }
};

}  // namespace Tolvaran::RemoteDebugger
