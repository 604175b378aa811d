#pragma once
// Strokes on a talisman, and how alike two figures are.
#include <bitset>

namespace Tolvaran {

// Points run from 0 to 100 across and down the paper.
struct Brushwork {
  using Stroke = std::vector<Vec2>;
  std::vector<Stroke> strokes;

  static Brushwork parse(std::string_view text);  // "10,10 90,10; 50,10 50,90"
  static Brushwork ofTemplate(const Str& t);      // such a text, or the name of a mod's picture, dark where it is inked

  float similarity(const Brushwork& other) const;  // the share of all inked places that both have inked
  int key() const;                                 // ten binary digits, the same for figures that look alike

 private:
  static constexpr int Side = 32;
  std::bitset<Side * Side> ink() const;
};

}  // namespace Tolvaran
