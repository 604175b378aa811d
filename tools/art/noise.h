#pragma once
#include <array>
#include <cmath>
#include <cstdint>
#include <vector>

// Value noise that repeats, so that whatever is made of it can be laid side by side.
namespace Art {

inline double hashed(int x, int y, int seed) {
  uint32_t h = uint32_t(x) * 374761393u + uint32_t(y) * 668265263u + uint32_t(seed) * 2246822519u;
  h = (h ^ (h >> 13)) * 1274126177u;
  return ((h ^ (h >> 16)) & 0xffffff) / double(0xffffff);
}

inline int wrapped(int value, int period) { return ((value % period) + period) % period; }

inline double noise(double x, double y, int period, int seed) {
  int left = int(std::floor(x)), top = int(std::floor(y));
  double u = x - left, v = y - top;
  u = u * u * (3 - 2 * u);
  v = v * v * (3 - 2 * v);
  auto corner = [&](int i, int j) { return hashed(wrapped(left + i, period), wrapped(top + j, period), seed); };
  return (corner(0, 0) * (1 - u) + corner(1, 0) * u) * (1 - v) + (corner(0, 1) * (1 - u) + corner(1, 1) * u) * v;
}

// Layers of noise over the unit square, from 0 to 1; `cells` is the coarsest layer's grid.
inline double clouds(double u, double v, int cells, int layers, int seed) {
  double sum = 0, weight = 0.5, total = 0;
  for (int i = 0; i < layers; i++, cells *= 2, weight *= 0.55) {
    sum += weight * noise(u * cells, v * cells, cells, seed + i);
    total += weight;
  }
  return sum / total;
}

struct Cell {
  double edge;  // distance to the next cell's border, 0 on the border
  double x, y;  // from the cell's centre
  int id;
};

// Irregular cells, as of paving stones.
inline Cell cells(double u, double v, int count, int seed, double disorder = 0.7) {
  double x = u * count, y = v * count, nearest = 9, second = 9;
  Cell found{};
  for (int j = -1; j <= 1; j++) {
    for (int i = -1; i <= 1; i++) {
      int column = int(std::floor(x)) + i, row = int(std::floor(y)) + j;
      int c = wrapped(column, count), r = wrapped(row, count);
      double dx = x - column - 0.5 - disorder * (hashed(c, r, seed) - 0.5);
      double dy = y - row - 0.5 - disorder * (hashed(c, r, seed + 1) - 0.5);
      double distance = std::hypot(dx, dy);
      if (distance < nearest) {
        second = nearest;
        nearest = distance;
        found = {0, dx, dy, c + count * r};
      } else if (distance < second) {
        second = distance;
      }
    }
  }
  found.edge = second - nearest;
  return found;
}

}  // namespace Art
