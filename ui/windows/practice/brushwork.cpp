/*
 * Turns a text or a picture into strokes, and compares figures by the places of a 32 by 32 grid
 * that the strokes cover. Both similarity() and key() go through ink(), so a drawn figure and a
 * template are measured with the same brush.
 */
#include "ui/windows/practice/brushwork.h"

#include <numeric>

#include "core/text/string_util.h"
#include "engine/assets/loose_assets.h"
#include "view/texture_files.h"

namespace Tolvaran {

Brushwork Brushwork::parse(std::string_view text) {
  Brushwork figure;
  for (std::string_view part : splitText(text, ";")) {
    Stroke stroke;
    // A point must give exactly two numbers or it is dropped; what lies off the paper is pulled to
    // its edge, so "120,50" becomes 100,50.
    for (std::string_view point : splitText(part, " \r\n\t"))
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
      // Dabs lie at most a quarter of a cell apart, so a line has no gaps. From 10,10 to 90,10 is
      // 25.6 cells and takes 103 dabs; a lone point takes one.
      int dabs = int(std::hypot(way.x, way.y) * 4) + 1;
      for (int step = 1; step <= dabs; ++step) dab(from + way * (float(step) / float(dabs)));
    }
  return inked;
}

float Brushwork::similarity(const Brushwork& other) const {
  auto mine = ink(), theirs = other.ink();
  size_t either = (mine | theirs).count();
  // Two blank figures count as unlike, which also avoids dividing by zero.
  return either ? float((mine & theirs).count()) / float(either) : 0;
}

int Brushwork::key() const {
  // Blocks of 4 by 4 cells give 64 coarse places. The first 60 are counted in groups of six, and
  // the last four are left out.
  constexpr int Coarse = 8, Block = Side / Coarse, Digits = 10, PerDigit = 6;
  auto inked = ink();
  std::bitset<Coarse * Coarse> coarse;
  for (int i = 0; i < Side * Side; ++i)
    if (inked[i]) coarse.set(i / Side / Block * Coarse + i % Side / Block);
  std::array<int, Digits> counts{};
  for (int i = 0; i < Digits * PerDigit; ++i) counts[i / PerDigit] += coarse[i];
  // A digit is 1 where its group has ink and is not below the mean, which is rounded down. Ten
  // ones still fit in an int; a blank figure gives 0.
  int mean = std::accumulate(counts.begin(), counts.end(), 0) / Digits, digits = 0;
  for (int count : counts) digits = digits * 10 + (count > 0 && count >= mean);
  return digits;
}

// Strokes begin with a point, as in "50,90 50,10"; the name of a picture may begin with a digit, too.
static bool isStrokes(std::string_view text) {
  const size_t end = text.find_first_not_of("0123456789.");
  return text.empty() || (end > 0 && end < text.size() && text[end] == ',');
}

Brushwork Brushwork::ofTemplate(const Str& t) {
  if (isStrokes(t.sv())) return parse(t.sv());
  auto picture =
      TextureFiles::LoadTexture2D("Resources/" + t.str() + (Engine::LooseAssets::namesAFile(t.sv()) ? "" : ".png"));
  Brushwork traced;
  if (!picture) return traced;
  const Engine::Image& image = picture->image();
  auto middle = [](int cell) { return (float(cell) + 0.5f) / Side; };
  // The picture is read with its rows in reverse, hence 1 - middle(y).
  auto pixelAt = [&](int x, int y) {
    return image.at(int(middle(x) * float(image.width)), int((1 - middle(y)) * float(image.height)));
  };
  // On a transparent ground strokes may have any colour, on paper they are dark.
  bool paper = true;
  for (int i = 0; i < Side * Side; ++i) paper &= pixelAt(i % Side, i / Side).a > 0.5f;
  auto inked = [&](int x, int y) {
    const Color pixel = pixelAt(x, y);
    return paper ? pixel.r + pixel.g + pixel.b < 1.5f : pixel.a > 0.5f;
  };
  // Each run of inked places in a row is a stroke.
  for (int y = 0; y < Side; ++y)
    for (int x = 0; x < Side; ++x) {
      if (!inked(x, y)) continue;
      Vec2 point = Vec2{middle(x), middle(y)} * 100;
      // A run starts with two equal points, and the second is then moved along to the run's end.
      if (x == 0 || !inked(x - 1, y)) traced.strokes.push_back({point, point});
      traced.strokes.back().back() = point;
    }
  return traced;
}

}  // namespace Tolvaran
