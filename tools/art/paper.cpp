/*
 * Computes a 512 by 512 square of grey paper grain whose pattern meets itself at opposite edges,
 * and hands it out as a Cairo surface. Soft noise and random strokes are summed as brightness
 * offsets, then turned into opaque pixels. The first caller builds the pixels; later calls and
 * other threads reuse them.
 */
#include "noise.h"
#include "palette.h"

namespace Art {
namespace {

constexpr int SIZE = 512;

std::vector<uint32_t> makeGrain() {
  std::vector<double> value(SIZE * SIZE);
  for (int y = 0; y < SIZE; y++) {
    for (int x = 0; x < SIZE; x++) {
      double u = x / double(SIZE), v = y / double(SIZE);
      value[y * SIZE + x] =
          34 * (clouds(u, v, 4, 4, 4) - 0.5) + 9 * (hashed(x, y, 19) - 0.5) + 7 * (hashed(x / 2, y / 2, 20) - 0.5);
    }
  }
  std::mt19937 numbers(4);
  auto random = [&](double from, double to) { return from + (to - from) * (numbers() / 4294967296.0); };
  for (int i = 0; i < 460; i++) {
    double x = random(0, SIZE), y = random(0, SIZE), angle = random(0, 2 * PI), bend = random(-0.08, 0.08);
    double tone = random(0, 1) < 0.5 ? -7 : 6;
    for (int step = int(random(8, 34)); step > 0; step--) {
      // Wrapping lets a fibre that leaves one edge go on at the opposite one.
      value[wrapped(int(y), SIZE) * SIZE + wrapped(int(x), SIZE)] += tone;
      x += std::cos(angle), y += std::sin(angle), angle += bend;
    }
  }
  std::vector<uint32_t> pixels(SIZE * SIZE);
  for (int i = 0; i < SIZE * SIZE; i++) {
    uint32_t v = uint32_t(std::clamp(233 + value[i], 0.0, 255.0));
    pixels[i] = 0xff000000u | v << 16 | v << 8 | v;
  }
  return pixels;
}

}  // namespace

cairo_surface_t* paperGrain() {
  static std::vector<uint32_t> pixels = makeGrain();
  // Cairo does not copy this memory, so the vector must outlive the surfaces.
  thread_local cairo_surface_t* surface = cairo_image_surface_create_for_data(reinterpret_cast<uint8_t*>(pixels.data()),
                                                                              CAIRO_FORMAT_RGB24, SIZE, SIZE, SIZE * 4);
  return surface;
}

}  // namespace Art
