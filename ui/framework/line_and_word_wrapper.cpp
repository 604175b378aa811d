/*
 * Supplies the toolkit with two callbacks, one that finds places for hyphens in English words and
 * one that finds the starts of Chinese words. For English, a prefix and a suffix are cut off
 * first, then each vowel between them decides by the consonants before it where its syllable
 * starts. placesForHyphens drops starts too near an end of the word and lets betterPlace move or
 * refuse the rest. Init installs the callbacks and Term takes both out.
 */
#include "ui/framework/line_and_word_wrapper.h"

#include <set>

#include "assets/tf_mgr.h"
#include "core/text/segmenter.h"
#include "core/text/string_util.h"
#include "core/text/unicode.h"
#include "uikit/settings.h"

namespace Tolvaran {
namespace {

using Word = std::string_view;

// A star stands for any vowel.
constexpr Word VowelGroups =
    "* *r ay ai ee ea oa ow ue ui ou aw au oy oi oo ew *nk *ng ind ild ost old olt *ch *ck *sh *ss *tch";
// The star is the vowel after the consonants, so a blend is looked up together with that vowel.
constexpr Word Blends =
    "bl* cl* fl* gl* pl* sl* br* cr* dr* fr* gr* pr* tr* sc* sk* sm* sn* sp* st* sw* tw* ch* ck* gh* ng* ph* qu* "
    "sh* th* wh* wr* nth* sch* scr* shr* spl* spr* squ* str* thr*";
constexpr Word Prefixes =
    "nano milli circum centi kilo mega giga tera epi para endo eu intra hemi hetero trans sub poly tetra iso di "
    "mono hyper hypo peri de inter pro ex un re mis con pre im ad anti auto pan dia neo post ab bi co en fore retro "
    "tele be an com contra a in homo magn tri";
constexpr Word Suffixes =
    "itis pathy penia tomy otomy logy lysis osis centisis algia cardia emia oma ism ous al ist able ic ion tion ed "
    "ly ment ness er ate as ar ary ical ile";
constexpr int FewestForAffixes = 5;
constexpr int FewestBefore = 3, FewestAfter = 2;  // letters on both sides of a hyphen

bool isOneOf(Word letters, char c) { return letters.find(c) != Word::npos; }
bool isVowel(char c) { return isOneOf("aeiouy", c); }

// A rule must fit the whole of `letters`: "st*" fits "sta", but neither "st" nor "star".
bool isListed(Word rules, Word letters) {
  auto same = [](char rule, char c) { return rule == '*' ? isVowel(c) : rule == c; };
  for (Word rule : splitText(rules, " "))
    if (std::equal(rule.begin(), rule.end(), letters.begin(), letters.end(), same)) return true;
  return false;
}

// Tries the longest piece first, so the order of the lists doesn't matter: "interest" yields
// "inter", not "in". It starts one letter short of the word, which therefore is never all affix.
int longestAffix(Word rules, Word word, bool atEnd) {
  int size = int(word.size());
  for (int n = size < FewestForAffixes ? 0 : size - 1; n > 0; --n)
    if (isListed(rules, word.substr(atEnd ? size - n : 0, n))) return n;
  return 0;
}

// Where the syllable of the vowel at `at` begins, after this many consonants; 0: it begins none.
int syllableStart(Word word, int at, int consonants) {
  auto blend = [&](int n) { return isListed(Blends, word.substr(at - n, n + 1)); };
  // Two vowels in a row stay together if they are a listed team, as in "rain"; otherwise the
  // second begins a syllable, as in "li-on".
  if (consonants == 0) return isListed(VowelGroups, word.substr(at - 1, 2)) ? 0 : at;
  if (consonants == 1) return at - 1;
  if (consonants > 3 && blend(3)) return at - 3;
  if (consonants > 2 && word.substr(at - 1, 2) == "le" && word[at - 2] == word[at - 3]) return at - 2;  // bot-tle-neck
  // Consonants that form a team with the vowel before them stay with it: "tick-et". The caller
  // counts consonants only after a vowel, so the index can't fall below 0.
  if (isListed(VowelGroups, word.substr(at - consonants - 1, consonants + 1))) return at;
  // A blend moves on whole, "pil-grim"; otherwise just the last consonant does, "nap-kin".
  return blend(2) ? at - 2 : at - 1;
}

// By the rules alone it would be "hundr-ed", "timb-er", "tali-sman", "sto-nes" and "gathe-ring".
int betterPlace(Word word, int start) {
  const Word rest = word.substr(start);
  const size_t vowel = std::min(rest.find_first_of("aeiouy"), rest.size());
  const Word ending = rest.substr(vowel);
  // 0 refuses the hyphen.
  if (vowel == 0 || (rest[0] == 's' && vowel > 1) || ending == "es" || ending == "ed") return 0;
  // A doubled consonant is divided, "run-ning". Other words in "ing" go on to the tests below, and
  // mostly break before it: "gathe-ring" becomes "gather-ing".
  if (ending != "ing" || word[start - 1] == rest[0]) return start;
  const int root = int(word.size() - ending.size());
  const bool lightning = isOneOf("lnr", word[root - 1]) && !isOneOf("aeiouwyr", word[root - 2]);
  // "any-thing" keeps its start, while "brea-thing" becomes "breath-ing".
  const bool anything = rest == "thing" && isOneOf("ey", word[start - 1]);
  return lightning || anything ? start : root;
}

}  // namespace

List<int> UILineAndWordWrapper::WordWrapStrategy(const Str& text) {
  const std::string lower = lowerCase(text.sv());
  const Word word = lower;
  const int size = int(word.size());
  int stem = longestAffix(Prefixes, word, false), end = size - longestAffix(Suffixes, word, true);
  // The affixes overlap in "antic", where "anti" and "ic" share the i; then neither is cut off.
  if (stem > end) stem = 0, end = size;

  // The set keeps the starts ascending and free of duplicates; 0 and the word's size may get in
  // and are dropped at the end.
  std::set<int> starts{stem, end};
  // Stays -1 until the first vowel, since the consonants before that belong to the first syllable
  // and begin no new one.
  int consonants = -1;  // since the last vowel
  for (int at = stem; at < end; ++at) {
    if (!isVowel(word[at]) || (at == 0 && word[at] == 'y')) {
      consonants += consonants >= 0;
    } else if (at == size - 1 && word[at] == 'e') {  // silent, but for sim-ple
      if (consonants >= 2 && word[at - 1] == 'l') starts.insert(at - 2);
    } else {
      if (consonants >= 0) starts.insert(syllableStart(word, at, consonants));
      consonants = 0;
    }
  }
  auto inside = List<int>::make();
  for (int start : starts)
    if (start > 0 && start < size) inside.Add(start);
  return inside;
}

std::vector<size_t> UILineAndWordWrapper::placesForHyphens(Word text) {
  std::string word;
  for (char c : text) {
    // Stops at the first character that isn't a letter, so the places found are also byte offsets
    // into `text`. The cast is needed because isalpha is undefined for negative values.
    if (!std::isalpha(static_cast<unsigned char>(c))) break;
    word += char(c | 0x20);
  }
  std::vector<size_t> places;
  for (int start : WordWrapStrategy(word))
    if (start >= FewestBefore && int(word.size()) - start >= FewestAfter)
      if (int place = betterPlace(word, start)) places.push_back(place);
  return places;
}

void UILineAndWordWrapper::Init() {
  // Mode and language are read at each call, so changing them needs no new Init. Whether Chinese
  // is segmented is settled once, below.
  UI::Settings::syllables = [](Word text) {
    const bool divided = IsWordWrappedBySyllableDivisionRules() && TFMgr::Instance->get_Language() == Language;
    return divided ? placesForHyphens(text) : std::vector<size_t>{};
  };
  if (!TFMgr::Instance->get_IsSimpleChinese()) return;
  JiebaHelper::InitSegmenter();
  UI::Settings::words = [](Word text) {
    std::vector<size_t> places;
    JiebaHelper::BeginWordSegment(text);
    // The segmenter counts characters but the toolkit gets byte offsets, so both run side by side:
    // after two Chinese characters of three bytes, `character` is 2 and `at` is 6.
    int character = 0;
    for (size_t at = 0; at < text.size(); nextChar(text, at))
      if (JiebaHelper::NewWordBegin(character++)) places.push_back(at);
    JiebaHelper::EndWordSegment();
    return places;
  };
}

void UILineAndWordWrapper::Term() { UI::Settings::syllables = UI::Settings::words = nullptr; }

}  // namespace Tolvaran

#include "ui/framework/line_and_word_wrapper.inc"
