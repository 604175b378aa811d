/*
 * Splits text into words and keeps those of the last text for questions by character position.
 * Runs of Chinese go through the dictionary first, where the row of words with the highest sum of
 * logarithms wins. Single characters left over in a row then go through a model of places in a
 * word. InitSegmenter has to come before BeginWordSegment, whose result stays in the shared
 * wordData until the next call replaces it.
 */
#include "core/text/segmenter.h"

#include <map>

#include "core/files/file_util.h"
#include "core/json/json_reader.h"
#include "core/text/lines.h"
#include "core/text/string_util.h"
#include "core/text/unicode.h"

namespace Tolvaran {
namespace {

// Stands for the logarithm of zero: far below real sums, yet finite, so that sums with it can
// still be compared.
constexpr double Impossible = -1e100;
// In the order of the enum Place, since a position found here is used as an index into follows_
// and stands_.
constexpr std::string_view PlaceNames = "BMES";

bool isLatin(char32_t c) { return c < 0x80 && isalnum(int(c)); }

std::optional<std::string> fileIn(const std::string& folder, const char* name) {
  return GFileUtil::ReadTXT(GFileUtil::Join(folder, name), /*fullPath=*/folder.starts_with('/'));
}

// {"B": {"E": -0.5, ...}, ...}
template <class Use>
void readTable(const std::string& json, const char* name, Use use) {
  JsonReader in(json, name);
  in.beginObject();
  while (in.nextMember()) {
    size_t place = PlaceNames.find(in.name());
    if (place == PlaceNames.npos) in.fail("a place in a word is B, M, E or S");
    in.beginObject();
    while (in.nextMember()) {
      std::string key(in.name());
      use(place, key, in.real());
    }
  }
}

}  // namespace

WordSegmenter::WordSegmenter(const std::string& folder) {
  readWords(fileIn(folder, "dict.txt").value_or(""));
  // A step that the file doesn't name must stay impossible: 0 would be the logarithm of a
  // certainty.
  for (auto& row : follows_) row.fill(Impossible);
  auto follows = fileIn(folder, "prob_trans.json"), stands = fileIn(folder, "prob_emit.json");
  // Leaves stands_ empty, which is how cutUnknown knows that it has no model.
  if (!follows || !stands) return;
  readTable(*follows, "prob_trans.json", [&](size_t place, const std::string& next, double chance) {
    if (PlaceNames.find(next) < Places) follows_[place][PlaceNames.find(next)] = chance;
  });
  readTable(*stands, "prob_emit.json", [&](size_t place, const std::string& character, double chance) {
    size_t at = 0;
    stands_[place][nextChar(character, at)] = chance;
  });
}

// Turns counts into logarithms of their share: counts of 3 and 1 become ln 0.75 = -0.29 and ln
// 0.25 = -1.39.
void WordSegmenter::readWords(std::string_view text) {
  double sum = 0;
  for (std::string_view line; nextLine(text, line);) {
    auto parts = splitText(line, " ");
    double count = parts.size() > 1 ? toValue<double>(parts[1]) : 0;
    if (count <= 0) continue;
    std::u32string word = toChars(parts[0]);
    words_[word] = count;
    sum += count;
    // Beginnings are stored so that cutChinese can look on past them. try_emplace spares a
    // beginning that is already a word, and a word read later overwrites the 0 above.
    for (size_t length = 1; length < word.size(); ++length) words_.try_emplace(word.substr(0, length), 0);
  }
  for (auto& [word, chance] : words_) {
    if (chance > 0) chance = std::log(chance / sum);
  }
  // The chance of a word counted once, used for unknown characters; the 1.0 avoids the logarithm
  // of 0 when the dictionary is empty.
  rarest_ = -std::log(std::max(sum, 1.0));
}

// The words together must give back the whole text, because BeginWordSegment adds up their lengths
// to get positions. "3.5%" is one word, but in "3. " the point stands alone.
std::vector<std::u32string> WordSegmenter::cut(std::u32string_view text) const {
  std::vector<std::u32string> words;
  for (size_t from = 0, to; from < text.size(); from = to) {
    to = from + 1;
    if (isChinese(text[from])) {
      while (to < text.size() && isChinese(text[to])) ++to;
      cutChinese(text.substr(from, to - from), words);
      continue;
    }
    if (isLatin(text[from])) {  // a number keeps its point and its percent sign
      while (to < text.size() &&
             (isLatin(text[to]) || (text[to] == '.' && to + 1 < text.size() && isLatin(text[to + 1]))))
        ++to;
      if (to < text.size() && text[to] == '%') ++to;
    }
    words.emplace_back(text.substr(from, to - from));
  }
  return words;
}

// The most likely row of words, found from the end.
void WordSegmenter::cutChinese(std::u32string_view text, std::vector<std::u32string>& words) const {
  std::vector<std::pair<double, size_t>> best(text.size() + 1);  // from here on: how likely, and where this word ends
  for (size_t from = text.size(); from-- > 0;) {
    best[from] = {rarest_ + best[from + 1].first, from + 1};
    for (size_t to = from + 1; to <= text.size(); ++to) {
      auto word = words_.find(std::u32string(text.substr(from, to - from)));
      // Every beginning of a word is stored, so if this piece is missing no longer one can match.
      if (word == words_.end()) break;
      double chance = word->second + best[to].first;
      // A value below 0 is a real word, 0 a mere beginning. A single character from the dictionary
      // replaces the rarest_ guess in any case.
      if (word->second < 0 && (chance > best[from].first || to == from + 1)) best[from] = {chance, to};
    }
  }
  size_t unknown = 0;  // single characters in a row may make a word that the dictionary lacks
  auto flush = [&](size_t end) {
    if (end > unknown) cutUnknown(text.substr(unknown, end - unknown), words);
  };
  for (size_t at = 0; at < text.size(); at = best[at].second) {
    size_t end = best[at].second;
    if (end - at == 1) continue;
    // The characters gathered so far go out before the word behind them, which keeps the order of
    // the text.
    flush(at);
    words.emplace_back(text.substr(at, end - at));
    unknown = end;
  }
  flush(text.size());
}

// The Viterbi method: chance holds the best sum for each place of the current character, and
// before the place it came from. Read back from the end, the places Begin, End, Single give a word
// of two characters and one of one.
void WordSegmenter::cutUnknown(std::u32string_view text, std::vector<std::u32string>& words) const {
  if (text.size() == 1 || stands_[Begin].empty()) {
    for (char32_t c : text) words.emplace_back(1, c);
    return;
  }
  auto stands = [&](int place, size_t i) {
    auto found = stands_[place].find(text[i]);
    // A character that the table lacks gets -1e50, so bad a fit, but still far better than a
    // forbidden step.
    return found == stands_[place].end() ? Impossible / 1e50 : found->second;
  };
  std::vector<std::array<int, Places>> before(text.size());
  std::array<double, Places> chance{stands(Begin, 0), Impossible, Impossible, stands(Single, 0)};
  for (size_t i = 1; i < text.size(); ++i) {
    std::array<double, Places> next;
    for (int place = 0; place < Places; ++place) {
      next[place] = 2 * Impossible;
      for (int from = 0; from < Places; ++from) {
        double sum = chance[from] + follows_[from][place];
        if (sum > next[place]) {
          next[place] = sum;
          before[i][place] = from;
        }
      }
      next[place] += stands(place, i);
    }
    chance = next;
  }
  std::vector<int> places(text.size());
  // A word has to end with the text; otherwise the loop below would leave out the last characters.
  places.back() = chance[End] > chance[Single] ? End : Single;
  for (size_t i = text.size() - 1; i > 0; --i) places[i - 1] = before[i][places[i]];
  for (size_t from = 0, i = 0; i < text.size(); ++i) {
    if (places[i] != End && places[i] != Single) continue;
    words.emplace_back(text.substr(from, i + 1 - from));
    from = i + 1;
  }
}

namespace {
std::unique_ptr<WordSegmenter> segmenter;
std::map<int, JiebaWordData> wordData;  // by their first character
}  // namespace

void JiebaHelper::InitSegmenter() { segmenter = std::make_unique<WordSegmenter>("Settings/Jieba"); }

bool JiebaHelper::IsSpecialChar(char32_t c) {
  static const std::u32string special = U"!#$%^&*()-_+=[]{};:'\\|,.<>/?@\" ！￥…（）—【】、；：‘’“”，。《》？";
  return special.find(c) != special.npos;
}

void JiebaHelper::BeginWordSegment(std::string_view text) {
  if (!segmenter) return;
  inWordSegment = true;
  wordData.clear();
  int at = 0;
  for (const std::u32string& word : segmenter->cut(toChars(text))) {
    int end = at + int(word.size());
    bool whole = word.size() > 1 && (word.back() == '.' || word.back() == '%');
    wordData[at] = {at, end, whole, word.size() == 1 && IsSpecialChar(word[0])};
    at = end;
  }
}

bool JiebaHelper::NewWordBegin(int charIndex) { return wordData.contains(charIndex); }

// The word that begins last at or before charIndex is the candidate: with words at 0 to 2 and 2 to
// 5, index 3 finds the second. The pointer leads into wordData and is void after the next
// BeginWordSegment.
const JiebaWordData* JiebaHelper::GetInWord(int charIndex) {
  auto next = wordData.upper_bound(charIndex);
  if (next == wordData.begin()) return nullptr;
  const JiebaWordData& word = std::prev(next)->second;
  return charIndex < word.end ? &word : nullptr;
}

}  // namespace Tolvaran
