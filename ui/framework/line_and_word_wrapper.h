#pragma once
#include "ui/enums/wrap_mode.h"

namespace Tolvaran {

// Tells the toolkit where English words may be divided, and where Chinese ones begin. It asks when a text is longer
// than its line.
class UILineAndWordWrapper : public Object {
  GAME_CLASS(UILineAndWordWrapper)
 public:
  static constexpr const char* Language = "OfficialEnglish";  // words of other languages are never divided

  static void Init();
  static void Term();
  static void SetWrapMode(WrapMode mode) { wrapMode = mode; }
  static bool IsWordWrappedBySyllableDivisionRules() { return wrapMode == WrapMode::Syllable; }
  // Where syllables begin, ascending, by prefixes, suffixes, teams of vowels and blends of consonants.
  static List<int> WordWrapStrategy(const Str& word);
  // The starts of syllables where a hyphen reads well.
  static std::vector<size_t> placesForHyphens(std::string_view word);

 private:
  static inline WrapMode wrapMode = WrapMode::Syllable;
};

}  // namespace Tolvaran
