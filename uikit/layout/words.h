#pragma once
#include "core/prelude.h"

// The words of layout files. words.cpp says what each takes.
namespace Tolvaran::UI {

// clang-format off
enum class Word : uint8_t {
  // place and size
  W, H, MinW, MinH, MaxW, MaxH, L, T, R, B, CX, CY, Fill,
  Flow, Gap, Pad, PadTop, PadRight, PadBottom, Align, Pack, Self, Fit, Cols,
  // looks
  Skin, ItemSkin, Ink, Font, Size, Color, Bold, Glow, TextAlign, VerticalAlign, Lead, Wrap, One, Shrink,
  Text, Icon, Tip, Alpha, Grey, Flip, Px,
  // behaviour
  Mode, Sets, Select, Item, ItemW, ItemH, Count, Names, Bar, Prompt, Max, Lines, Show, Whole, Through, Rest, Hidden,
  End
};
// clang-format on
constexpr int WordCount = int(Word::End);
using WordSet = uint64_t;
static_assert(WordCount <= 64);
template <class... W>
constexpr WordSet bit(W... w) {
  return ((WordSet(1) << int(w)) | ...);
}

enum class FlowKind : uint8_t { Box, Row, Column, Wrap, Grid };
enum class AlignTo : uint8_t { Start, Center, End, Stretch };
enum class PackTo : uint8_t { Start, Center, End, Between };

// The words of one line with their values. Choices are kept as numbers.
class Spec {
 public:
  static constexpr float Share = std::numeric_limits<float>::infinity();  // "*"

  Spec() { numbers_.fill(std::numeric_limits<float>::quiet_NaN()); }
  bool has(Word w) const { return !std::isnan(numbers_[int(w)]); }
  bool hasLength(Word w) const { return std::isfinite(numbers_[int(w)]); }
  bool share(Word w) const { return std::isinf(numbers_[int(w)]); }
  float number(Word w, float otherwise = 0) const { return has(w) ? numbers_[int(w)] : otherwise; }
  template <class T>
  T choice(Word w, T otherwise = T(0)) const {
    return has(w) ? T(int(numbers_[int(w)])) : otherwise;
  }
  const std::string& text(Word w) const;

  // Takes the value as it stands in a file; answers what is wrong with it, or an empty text.
  std::string set(std::string_view word, std::string_view value);
  void set(Word w, float v) { numbers_[int(w)] = v; }
  WordSet words() const;
  void take(const Spec& other);  // its words replace those here

 private:
  void setText(Word w, std::string_view value);
  std::array<float, WordCount> numbers_;
  std::vector<std::pair<Word, std::string>> texts_;
};

}  // namespace Tolvaran::UI
