#pragma once
#include <functional>
#include <stdexcept>
#include <string>
#include <string_view>

namespace Tolvaran::SevenZip {

// Packed data: properties, length, LZMA. A head may stand in front, in a block of at least 2000 bytes.
struct SevenZipHelper {
  static constexpr size_t HeadBlock = 2000;

  using Progress = std::function<void(size_t bytesDone)>;

  static std::string Zip(std::string_view bytes, std::string_view head = {}, const Progress& progress = {});
  static uint64_t lengthOf(std::string_view packed);  // unpacked, as it says; 0 if it is no packed data
  // Throws std::runtime_error, also for a text that would be longer than this.
  static std::string Unzip(std::string_view packed, size_t head = 0, uint64_t most = uint64_t(2) << 30);
};

}  // namespace Tolvaran::SevenZip
