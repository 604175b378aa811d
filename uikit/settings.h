#pragma once
#include "core/object/fn.h"

namespace Tolvaran::UI {

// What the program tells the toolkit.
struct Settings {
  static constexpr float width = 1440;           // of the screen, in units
  static inline bool simplifiedChinese = false;  // page 0 of the controllers "lang"
  static inline Fn<Str(Str)> translate;          // captions of the layout, written in Chinese
  static inline Fn<Str(Str)> filterInput;        // replaces forbidden words in typed text
  static inline Fn<Str(Str)> tipColours;         // makes the colours within a text fit the plate of tooltips
  // Where a word that is longer than its line may be divided with a hyphen: bytes, ascending.
  static inline std::function<std::vector<size_t>(std::string_view word)> syllables;
  // Where the words of a text without blanks begin: bytes, ascending.
  static inline std::function<std::vector<size_t>(std::string_view text)> words;
  static inline Fn<void(Str)> playSound;  // a click on a button
  static inline float soundVolume = 1;

  // Takes the captions' translation from the text of a UIText.xml. False when it cannot be read.
  static bool readTexts(std::string_view xml);
  static Str branch() { return simplifiedChinese ? Str() : Str("en"); }  // of the package
  static Str translated(const Str& text) { return translate && !text.empty() ? translate(text) : text; }
};

}  // namespace Tolvaran::UI
