#include "ui/windows/practice/brushwork.h"

#include <numeric>

#include "core/text/string_util.h"

namespace Tolvaran {

Brushwork Brushwork::parse(std::string_view text) {
  Brushwork figure;
  for (std::string_view part : splitText(text, ";")) {
    Stroke stroke;
    for (std::string_view point : splitText(part, " "))
      if (auto numbers = KStringUtl::SplitArray<float>(point, ","); numbers.size() == 2)
        stroke.push_back({std::clamp(numbers[0], 0.f, 100.f), std::clamp(numbers[1], 0.f, 100.f)});
    if (!stroke.empty()) figure.strokes.push_back(stroke);
  }
  return figure;
}

std::bitset<Brushwork::Side * Brushwork::Side> Brushwork::ink() const {
  constexpr float Radius = 1.5f, Cell = 100.f / Side;
  constexpr int Reach = 2;
  std::bitset<Side * Side> inked;
  auto dab = [&](Vec2 at) {
    for (int y = std::max(int(at.y) - Reach, 0); y <= std::min(int(at.y) + Reach, Side - 1); ++y)
      for (int x = std::max(int(at.x) - Reach, 0); x <= std::min(int(at.x) + Reach, Side - 1); ++x)
        if (std::hypot(float(x) + 0.5f - at.x, float(y) + 0.5f - at.y) <= Radius) inked.set(y * Side + x);
  };
  for (auto& stroke : strokes)
    for (size_t i = 0; i < stroke.size(); ++i) {
      Vec2 from = stroke[i ? i - 1 : 0] / Cell, way = stroke[i] / Cell - from;
      int dabs = int(std::hypot(way.x, way.y) * 4) + 1;
      for (int step = 1; step <= dabs; ++step) dab(from + way * (float(step) / float(dabs)));
    }
  return inked;
}

float Brushwork::similarity(const Brushwork& other) const {
  auto mine = ink(), theirs = other.ink();
  size_t either = (mine | theirs).count();
  return either ? float((mine & theirs).count()) / float(either) : 0;
}

int Brushwork::key() const {
  constexpr int Coarse = 8, Block = Side / Coarse, Digits = 10, PerDigit = 6;
  auto inked = ink();
  std::bitset<Coarse * Coarse> coarse;
  for (int i = 0; i < Side * Side; ++i)
    if (inked[i]) coarse.set(i / Side / Block * Coarse + i % Side / Block);
  std::array<int, Digits> counts{};
  for (int i = 0; i < Digits * PerDigit; ++i) counts[i / PerDigit] += coarse[i];
  int mean = std::accumulate(counts.begin(), counts.end(), 0) / Digits, digits = 0;
  for (int count : counts) digits = digits * 10 + (count > 0 && count >= mean);
  return digits;
}

}  // namespace Tolvaran
