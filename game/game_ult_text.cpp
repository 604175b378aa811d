// GameUlt: numbers, names and descriptions as texts.
#include "assets/tf_mgr.h"
#include "core/files/file_util.h"
#include "core/text/date.h"
#include "core/text/lines.h"
#include "core/text/unicode.h"
#include "core/text/word_filter.h"
#include "core/time/machine.h"
#include "game/game_time.h"
#include "game/game_ult.h"
#include "game/world.h"

namespace Tolvaran {
namespace {

// Turns numbers, rates, times and comparisons into short texts for the player, and checks, masks,
// cuts or converts texts that come in. Wording goes through TFMgr, whose language also decides
// between Chinese numerals and others and whether the word filter is used at all. The word list
// and the table of traditional forms are read at first use and then kept, so later changes of
// those files show only after a restart.
std::string chineseNumber(int64_t n) {
  static constexpr std::string_view Digits[] = {"零", "一", "二", "三", "四", "五", "六", "七", "八", "九"};
  static constexpr std::pair<int64_t, std::string_view> Units[] = {
      {100000000, "亿"}, {10000, "万"}, {1000, "千"}, {100, "百"}, {10, "十"}};
  // The 64-bit parameter lets even the lowest int be negated without overflow.
  if (n < 0) return "负" + chineseNumber(-n);
  if (n == 10) return "十";
  // The first unit that fits splits the number, so they must stand from large to small: 230 gives
  // 二百 and then the text of 30, 三十.
  for (auto [size, unit] : Units) {
    if (n < size) continue;
    std::string text = chineseNumber(n / size) + std::string(unit);
    return n % size == 0 ? text : text + chineseNumber(n % size);
  }
  return std::string(Digits[n]);
}

// `n` counts characters from 0, not bytes; outside the numerals at() throws std::out_of_range.
Str nth(std::string_view numerals, int n) {
  std::u32string chars = toChars(numerals);
  std::string text;
  appendChar(text, chars.at(n));
  return text;
}

const WordFilter& wordFilter() {
  static const WordFilter filter = [] {
    std::string words = GFileUtil::ReadTXT("Settings/CensorWords.txt").value_or("");
    return WordFilter(splitText(words, "|"));
  }();
  return filter;
}

// Each simplified character with its traditional form: the file has one line for each kind.
std::unordered_map<char32_t, char32_t> traditionalForms() {
  std::string text = GFileUtil::ReadTXT("Settings/Language/Traditional.txt").value_or("");
  std::string_view rest = text, simplified, traditional;
  nextLine(rest, simplified);
  nextLine(rest, traditional);
  std::u32string from = toChars(simplified), to = toChars(traditional);
  std::unordered_map<char32_t, char32_t> forms;
  // Pairs by position: the surplus of a longer line is ignored, and of a repeated character the
  // last form stays.
  for (size_t i = 0; i < std::min(from.size(), to.size()); ++i) forms[from[i]] = to[i];
  return forms;
}

// An opening sign without a closing one stays, and so does an empty pair: "a<b>c<>" becomes
// "ac<>".
std::string withoutTags(std::string_view text, char open, char close) {
  std::string out;
  for (size_t i = 0; i < text.size(); ++i) {
    size_t end = text[i] == open ? text.find(close, i + 1) : text.npos;
    if (end != text.npos && end > i + 1) {
      i = end;
    } else {
      out += text[i];
    }
  }
  return out;
}

Str marked(bool good, int count) {
  return formatText("[color={0}]{1}[/color]", good ? "#00FF00" : "#FF0000", std::string(count, good ? '+' : '-'));
}

}  // namespace

Str GameUlt::Num2Chinese(int number) {
  return TFMgr::Instance->get_IsSimpleChinese() ? chineseNumber(number) : std::to_string(number);
}

Str GameUlt::Num2BigString(int num) {
  if (num < 0 || num > 10) return std::to_string(num);  // a mod's levels can go beyond the numerals
  return TFMgr::Instance->get_IsSimpleChinese() ? nth("零壹贰叁肆伍陆柒捌玖拾", num) : Num2BigString_EN(num);
}

Str GameUlt::Num2BigString_EN(int num) { return nth("NⅠⅡⅢⅣⅤⅥⅦⅧⅨⅩ", num); }

// Goes digit by digit, so 10 becomes 壹零, not 拾, and the sign is dropped.
Str GameUlt::Nums2BigString(int number) {
  Str text = "";
  for (char digit : std::to_string(std::abs(int64_t(number)))) text += Num2BigString(digit - '0');
  return text;
}

Str GameUlt::GetRateString(float rate) {
  if (rate < 0.1f) return TFMgr::Get("微乎其微");
  if (rate >= 1) return TFMgr::Get("十成");
  return formatText(TFMgr::Get("{0}成"), Num2Chinese(int(std::floor(rate * 10))));
}

Str GameUlt::Second2String(float s) { return timeFromNow(s, World::Instance ? World::Instance->DaySecond : 0); }

Str GameUlt::timeFromNow(float s, float secondOfDay) {
  if (s <= DaySeconds - secondOfDay) return formatText(TFMgr::Get("今天的{0:N0}点"), (secondOfDay + s) / HourSeconds);
  if (s < DaySeconds) return formatText(TFMgr::Get("{0:N0}个小时后"), s / HourSeconds);
  int days = int(s / DaySeconds);
  float hour = (secondOfDay + s - DaySeconds * days) / HourSeconds;
  // The hours can run past midnight: 20 hours into a day, 30 hours ahead gives 1 day and 26 hours,
  // which becomes 2 days and 2 o'clock.
  if (hour > 24) {
    hour -= 24;
    ++days;
  }
  return formatText(TFMgr::Get("{0}天后的{1:N0}点"), days, hour);
}

// The result is centred on `range`, which stands for no difference, and ends at 0 and twice
// `range`. With v 13, b 10, offset 2 and range 3 the quotient 1.5 rounds up to 2 steps, giving 5.
int GameUlt::GetPlusFlag(float v, float b, float offset, int range) {
  const float difference = std::ceil(std::abs(v - b) / offset);
  // Limited while still a float, since a huge or infinite quotient doesn't fit an int. An offset
  // of 0 gives infinity and so the full range, or NaN if v equals b, which fails both comparisons
  // and gives 0.
  const int steps = difference >= float(range) ? std::max(range, 0) : difference > 0 ? int(difference) : 0;
  return v >= b ? range + steps : range - steps;
}

Str GameUlt::GetPlusFlagString(float v, float b, float offset, bool needcolor, int range) {
  int step = GetPlusFlag(v, b, offset, range) - range;
  if (step == 0) return TFMgr::Get("无");
  return needcolor ? marked(step > 0, std::abs(step)) : Str(std::string(std::abs(step), step > 0 ? '+' : '-'));
}

Str GameUlt::GetFabaoValueDesc(float v, float bv, bool fan) {
  // `fan` mirrors the ratio at 1, so that less counts as better: 1.3 becomes 0.7 and gets two
  // minus signs.
  float x = fan ? 2 - v / bv : v / bv;
  if (x < 1) return marked(false, x <= 0.6f ? 3 : x <= 0.8f ? 2 : 1);
  return marked(true, x >= 1.4f ? 3 : x >= 1.2f ? 2 : 1);
}

bool GameUlt::WordCheck(const Str& s) { return TFMgr::Instance->get_IsSimpleChinese() && wordFilter().finds(s); }

Str GameUlt::GetNewWord(const Str& s, bool needCheck) {
  return needCheck && WordCheck(s) ? Str(wordFilter().masked(s)) : s;
}

bool GameUlt::CheckSpecialChar(const Str& s) { return s.sv().find_first_of("\\/:*?'\"<>|") != std::string_view::npos; }

Str GameUlt::GetDefaultSaveName() { return formatDate(Machine::now(), "MMddHHmm"); }

// `l` doesn't count the added …, so a cut text has l + 1 characters.
Str GameUlt::CutString(const Str& txt, int l, bool fixlang, int scale) {
  if (fixlang && TFMgr::Instance->get_SpaceConnect()) l *= scale;
  return l < int(charCount(txt)) ? Str(firstChars(txt, l)) + "…" : txt;
}

Str GameUlt::RemoveHtmlAndUBBTag(const Str& html, int length) {
  if (html.empty()) return html;
  // Tags go first, so they don't use up `length`; 0 or less means no limit.
  std::string text = withoutTags(withoutTags(html, '<', '>'), '[', ']');
  return length > 0 ? Str(firstChars(text, length)) : Str(text);
}

bool GameUlt::IsChinese(const Str& input) {
  for (size_t at = 0; at < input.size();) {
    if (isChinese(nextChar(input, at))) return true;
  }
  return false;
}

Str GameUlt::Cn2Tw(const Str& txt) {
  static const auto forms = traditionalForms();
  std::string out;
  for (char32_t c : toChars(txt)) {
    auto form = forms.find(c);
    appendChar(out, form == forms.end() ? c : form->second);
  }
  return out;
}

// "50%" gives 50, not 0.5. A text without the sign or without a readable number throws.
float GameUlt::ConvertToPercentage(const Str& valueStr) {
  std::string_view text = valueStr;
  if (text.ends_with('%')) {
    if (auto number = parseFloat(text.substr(0, text.size() - 1))) return *number;
  }
  throw std::invalid_argument("The provided string is not in the correct format for conversion.");
}

}  // namespace Tolvaran
