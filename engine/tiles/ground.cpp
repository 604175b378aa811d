/*
 * Helpers for a ground painted by mask: one stamps a colour into the mask, one gives the colour
 * that stands for a ground, and one packs four pictures into a single texture.
 */
#include "engine/tiles/ground.h"

namespace Tolvaran::Engine {

void stampGround(Image& mask, const Image& brush, int cellX, int cellY, Color32 color) {
  // A brush 16 wide leaves a mark of 8: for cell 3 it starts at 12 - 2 = 10 and ends at 17, two
  // pixels beyond the cell on both sides.
  int left = cellX * maskPixelsPerCell - (brush.width / 2 - maskPixelsPerCell) / 2;
  int low = cellY * maskPixelsPerCell - (brush.height / 2 - maskPixelsPerCell) / 2;
  for (int y = 0; y < brush.height; y += 2)
    for (int x = 0; x < brush.width; x += 2) {
      int px = left + x / 2, py = low + y / 2;
      if (px < 0 || py < 0 || px >= mask.width || py >= mask.height) continue;
      Color32& p = mask.at(px, py);
      // Full alpha gives the colour 1020 of 1275 parts, or four fifths: a 0 stamped with 255
      // becomes 204, and 245 after a second stamp.
      int full = 255 * 5, share = brush.at(x, y).a * 4;
      auto mix = [&](int a, int b) { return uint8_t((a * (full - share) + b * share + full / 2) / full); };
      p = {mix(p.r, color.r), mix(p.g, color.g), mix(p.b, color.b), mix(p.a, color.a)};
    }
}

Color32 groundWeights(int ground) {
  // Ground 3 is told by the lack of the other three; numbers out of range count as ground 0.
  constexpr Color32 weights[] = {{255, 0, 0, 255}, {0, 255, 0, 255}, {0, 0, 255, 255}, {0, 0, 0, 0}};
  return weights[ground >= 1 && ground <= 3 ? ground : 0];
}

Ref<Texture> combineGrounds(const std::array<Ref<Texture>, 4>& grounds) {
  // The first round checks grounds[0] itself, before later rounds measure against it.
  for (const Ref<Texture>& g : grounds)
    if (!g || !g->readable() || g->width() != grounds[0]->width() || g->height() != grounds[0]->height()) return {};
  auto grey = [](Color32 c) { return uint8_t(std::lround(0.299f * c.r + 0.587f * c.g + 0.114f * c.b)); };
  Image image(grounds[0]->width(), grounds[0]->height());
  for (size_t i = 0; i < image.pixels.size(); i++)
    image.pixels[i] = {grey(grounds[0]->image().pixels[i]), grey(grounds[1]->image().pixels[i]),
                       grey(grounds[2]->image().pixels[i]), grey(grounds[3]->image().pixels[i])};
  auto texture = make<Texture>(std::move(image));
  texture->setWrap(Wrap::Repeat);
  texture->setFilter(Filter::Reduced);
  return texture;
}

}  // namespace Tolvaran::Engine
