#pragma once
// Cuts Chinese text into words: those of a dictionary by how common they are, others by where characters tend to stand
// in a word.
#include <array>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace Tolvaran {

class WordSegmenter {
 public:
  // Reads "dict.txt" (word, count), "prob_trans.json" and "prob_emit.json"; without the latter two every character that
  // is in no known word stands alone.
  explicit WordSegmenter(const std::string& folder);
  std::vector<std::u32string> cut(std::u32string_view text) const;  // all of the text, in order

 private:
  enum Place { Begin, Middle, End, Single, Places };  // of a character in its word

  void readWords(std::string_view text);
  void cutChinese(std::u32string_view text, std::vector<std::u32string>& words) const;
  void cutUnknown(std::u32string_view text, std::vector<std::u32string>& words) const;

  std::unordered_map<std::u32string, double> words_;  // how likely; 0 for the mere beginning of a word
  double rarest_ = 0;
  std::array<std::array<double, Places>, Places> follows_;
  std::array<std::unordered_map<char32_t, double>, Places> stands_;
};

// For text layouts: which word a character belongs to, so that lines break between words.
struct JiebaWordData {
  int begin, end;      // in characters
  bool needWholeWarp;  // goes to the next line as a whole
  bool onlySpecial;    // a lone punctuation character
  int len() const { return end - begin; }
};

class JiebaHelper {
 public:
  static void InitSegmenter();  // until then no text has words
  static void BeginWordSegment(std::string_view text);
  static void EndWordSegment() { inWordSegment = false; }
  static bool NewWordBegin(int charIndex);
  static const JiebaWordData* GetInWord(int charIndex);
  static bool IsSpecialChar(char32_t c);

 private:
  static inline bool inWordSegment = false;
};

}  // namespace Tolvaran
