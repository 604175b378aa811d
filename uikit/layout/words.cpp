/*
 * Translates the words of a layout line, such as w=120 or align=center, into the numbers and texts
 * of a Spec. Spec::set looks the word up in one table, whose kind tells how to read the value. The
 * result lands in numbers_, where NaN means not given and infinity means *. Texts lie in a list
 * beside it, with a 1 in numbers_ so that has() and words() know of them too. take() lays one Spec
 * over another by the same rule: what is not given leaves the old value.
 */
#include "uikit/layout/words.h"

#include <charconv>

namespace Tolvaran::UI {
namespace {

enum Kind : uint8_t { Number, Length, Edge, Flag, Pads, Text, Choice };

struct WordInfo {
  const char* name;
  Word word;
  Kind kind;
  // Separated by single blanks. The position is the number kept, so the order must match the enum
  // that choice() is asked for: col is 2, as is FlowKind::Column.
  const char* choices = "";
};

// PadTop, PadRight and PadBottom have no row, since pad fills them.
constexpr WordInfo words[] = {
    {"w", Word::W, Length},
    {"h", Word::H, Length},
    {"minw", Word::MinW, Number},
    {"minh", Word::MinH, Number},
    {"maxw", Word::MaxW, Number},
    {"maxh", Word::MaxH, Number},
    {"l", Word::L, Edge},
    {"t", Word::T, Edge},
    {"r", Word::R, Edge},
    {"b", Word::B, Edge},
    {"cx", Word::CX, Edge},
    {"cy", Word::CY, Edge},
    {"fill", Word::Fill, Edge},
    {"flow", Word::Flow, Choice, "box row col wrap grid"},
    {"gap", Word::Gap, Number},
    {"pad", Word::Pad, Pads},
    {"align", Word::Align, Choice, "start center end stretch"},
    {"pack", Word::Pack, Choice, "start center end between"},
    {"self", Word::Self, Choice, "start center end stretch"},
    {"fit", Word::Fit, Flag},
    {"cols", Word::Cols, Number},
    {"skin", Word::Skin, Text},
    {"iskin", Word::ItemSkin, Text},
    {"ink", Word::Ink, Text},
    {"font", Word::Font, Text},
    {"size", Word::Size, Number},
    {"color", Word::Color, Text},
    {"bold", Word::Bold, Flag},
    {"glow", Word::Glow, Text},
    {"ta", Word::TextAlign, Choice, "left center right"},
    {"va", Word::VerticalAlign, Choice, "top middle bottom"},
    {"lead", Word::Lead, Number},
    {"wrap", Word::Wrap, Flag},
    {"one", Word::One, Flag},
    {"shrink", Word::Shrink, Flag},
    {"text", Word::Text, Text},
    {"icon", Word::Icon, Text},
    {"tip", Word::Tip, Text},
    {"alpha", Word::Alpha, Number},
    {"grey", Word::Grey, Flag},
    {"flip", Word::Flip, Flag},
    {"px", Word::Px, Number},
    {"mode", Word::Mode, Choice, "plain check radio"},
    {"sets", Word::Sets, Text},
    {"select", Word::Select, Choice, "none one many"},
    {"item", Word::Item, Text},
    {"iw", Word::ItemW, Length},
    {"ih", Word::ItemH, Length},
    {"count", Word::Count, Number},
    {"names", Word::Names, Text},
    {"bar", Word::Bar, Flag},
    {"prompt", Word::Prompt, Text},
    {"max", Word::Max, Number},
    {"lines", Word::Lines, Flag},
    {"show", Word::Show, Choice, "percent both value max none"},
    {"whole", Word::Whole, Flag},
    {"through", Word::Through, Flag},
    {"rest", Word::Rest, Flag},
    {"hidden", Word::Hidden, Flag},
};

const WordInfo* find(std::string_view name) {
  static const auto byName = [] {
    std::unordered_map<std::string_view, const WordInfo*> map;
    for (auto& w : words) map[w.name] = &w;
    return map;
  }();
  auto it = byName.find(name);
  return it == byName.end() ? nullptr : it->second;
}

// True only if the whole text is a number within the limit: 12px and an empty text fail. A NaN or
// an infinity let through would read as not given or as * in a Spec.
bool readNumber(std::string_view text, float& out) {
  constexpr float Most = 100'000;  // and no "nan" or "inf", which from_chars takes
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), out);
  return error == std::errc() && end == text.data() + text.size() && std::abs(out) <= Most;
}

int indexIn(std::string_view list, std::string_view value) {
  for (int i = 0; !list.empty(); ++i) {
    auto word = list.substr(0, list.find(' '));
    if (word == value) return i;
    list.remove_prefix(std::min(list.size(), word.size() + 1));
  }
  return -1;
}

}  // namespace

const std::string& Spec::text(Word w) const {
  static const std::string none;
  for (auto& [word, text] : texts_)
    if (word == w) return text;
  return none;
}

void Spec::setText(Word w, std::string_view value) {
  set(w, 1);
  for (auto& [word, text] : texts_)
    if (word == w) {
      text = value;
      return;
    }
  texts_.emplace_back(w, value);
}

WordSet Spec::words() const {
  WordSet set = 0;
  // The shift is done in 64 bits, since an int could not hold the bits of the later words.
  for (int i = 0; i < WordCount; ++i)
    if (!std::isnan(numbers_[i])) set |= WordSet(1) << i;
  return set;
}

void Spec::take(const Spec& other) {
  for (int i = 0; i < WordCount; ++i)
    if (!std::isnan(other.numbers_[i])) numbers_[i] = other.numbers_[i];
  for (auto& [word, text] : other.texts_) setText(word, text);
}

// On a complaint nothing has been stored, as each case checks its value before it sets anything.
std::string Spec::set(std::string_view word, std::string_view value) {
  auto info = find(word);
  if (!info) return "unknown word \"" + std::string(word) + "\"";
  auto wrong = [&](const char* wanted) {
    return std::string(word) + "=" + std::string(value) + ": " + wanted + " expected";
  };
  float number = 0;
  switch (info->kind) {
    case Text: setText(info->word, value); return {};
    case Choice: {
      int i = indexIn(info->choices, value);
      if (i < 0) return wrong(info->choices);
      set(info->word, float(i));
      return {};
    }
    case Pads: {
      float pads[4];
      int count = 0;
      for (auto rest = value; count < 4; ++count) {
        auto piece = rest.substr(0, rest.find(','));
        if (!readNumber(piece, pads[count])) return wrong("1, 2 or 4 numbers");
        if (piece.size() == rest.size()) {
          ++count;
          break;
        }
        rest.remove_prefix(piece.size() + 1);
      }
      if (count == 3) return wrong("1, 2 or 4 numbers");
      // One or two numbers repeat in the order left, top, right, bottom: pad=8,4 gives 8 left, 4
      // top, 8 right and 4 bottom. Three would not go round evenly. The four Pad words must stay
      // neighbours in Word, as they are reached by counting on from Pad.
      for (int i = 0; i < 4; ++i) set(Word(int(Word::Pad) + i), pads[i % count]);
      return {};
    }
    case Length:
      if (value == "*") {
        set(info->word, Share);
        return {};
      }
      break;
    case Edge:
      if (value.empty()) value = "0";
      break;
    // A bare flag counts as 1. With bold=0 the word is still given, so take() can switch off a 1
    // set before.
    case Flag:
      if (value.empty()) value = "1";
      break;
    case Number: break;
  }
  if (!readNumber(value, number)) return wrong("a number");
  set(info->word, number);
  return {};
}

}  // namespace Tolvaran::UI
