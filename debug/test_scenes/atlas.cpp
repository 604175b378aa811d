/*
 * Lays pictures out left to right in rows, then copies them into one image. Corners are settled
 * first because the final height is known only after the last row.
 */
#include "debug/test_scenes/atlas.h"

namespace Tolvaran {

using Engine::Image;

int Atlas::get2Pow(int into) {
  // 300 gives 512; above 1024 the result stays 1024.
  int side = 2;
  while (side < into && side < 1024) side *= 2;
  return side;
}

// In rows, as they come.
Atlas Atlas::pack(const std::vector<Image>& pictures, int width, int height) {
  constexpr int Largest = 2048;
  for (auto& picture : pictures) width = std::max(width, picture.width);
  std::vector<std::pair<int, int>> corners;
  int x = 0, y = 0, row = 0;
  for (auto& picture : pictures) {
    // A full row moves y down by its tallest picture: at width 512, a 300 by 80 picture after one
    // of 300 by 100 lands at (0, 100).
    if (x + picture.width > width) y += std::exchange(row, 0), x = 0;
    corners.emplace_back(x, y);
    x += picture.width;
    row = std::max(row, picture.height);
  }
  while (height < y + row) height *= 2;
  if (std::max(width, height) > Largest) throw std::runtime_error("the pictures are too large for one texture");

  Atlas atlas{Image(width, height), {}};
  for (size_t i = 0; i < pictures.size(); ++i) {
    const Image& picture = pictures[i];
    auto [left, low] = corners[i];
    for (int line = 0; line < picture.height; ++line)
      std::copy_n(&picture.at(0, line), picture.width, &atlas.image.at(left, low + line));
    // Fractions of the final size, after any growth.
    atlas.places.push_back(
        {float(left) / width, float(low) / height, float(picture.width) / width, float(picture.height) / height});
  }
  return atlas;
}

}  // namespace Tolvaran
