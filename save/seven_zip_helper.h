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
  static std::string Unzip(std::string_view packed, size_t head = 0);  // throws std::runtime_error
};

}  // namespace Tolvaran::SevenZip
