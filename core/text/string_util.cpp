/*
 * Cuts, replaces and formats small texts without keeping any state between calls. splitText,
 * replaceAll and shortHex are the base for several of the methods. The two classes called
 * KStringUtl aren't interchangeable: a day has 24 hours in the outer one and 12 in that of VUD.
 */
#include "core/text/string_util.h"

#include "core/crypto/crypto.h"
#include "core/text/unicode.h"

namespace Tolvaran {

// Any one character of separators ends a part, so "a,,b" gives "a", "" and "b", and an empty text
// gives one empty part. The parts are views and mustn't outlive the text.
std::vector<std::string_view> splitText(std::string_view text, std::string_view separators) {
  std::vector<std::string_view> parts;
  for (size_t from = 0;;) {
    size_t to = text.find_first_of(separators, from);
    parts.push_back(text.substr(from, to - from));
    if (to == text.npos) return parts;
    from = to + 1;
  }
}

std::string replaceAll(std::string text, std::string_view from, std::string_view to) {
  if (from.empty()) return text;  // it would be found for ever
  // The search goes on behind what was put in, so it ends even when the new text contains the old
  // one.
  for (size_t at = 0; (at = text.find(from, at)) != text.npos; at += to.size()) text.replace(at, from.size(), to);
  return text;
}

// Drops the leading zero of each byte, not of the whole: the bytes 0A FF 00 become "aff0". The
// length varies, and the bytes can't be told from the text again.
std::string shortHex(std::string_view bytes, bool upper) {
  std::string text;
  for (char byte : bytes) {
    std::string two = hexText({&byte, 1}, upper);
    text += two[0] == '0' ? two.substr(1) : two;
  }
  return text;
}

bool KStringUtl::Parse(std::string_view text, std::span<float> numbers) {
  if (text.empty()) return false;
  auto parts = splitText(trimmed(text, "(){}[]\r\n\""), ",;\t");
  // Places without a part keep what they held, and parts beyond the last place are ignored.
  for (size_t i = 0; i < std::min(parts.size(), numbers.size()); ++i) numbers[i] = toValue<float>(parts[i]);
  return true;
}

// 25 gives "z", 26 "za" and 52 "zza"; a negative index gives an empty text.
std::string KStringUtl::Index2SortString(int index) {
  std::string text;
  for (; index >= 0; index -= 26) text += char('a' + std::min(index, 25));
  return text;
}

std::string KStringUtl::FormatTimeCustom(int64_t time, std::string_view minutes, std::string_view seconds) {
  return formatText("{0}{1}{2:00}{3}", time / 60 % 60, minutes, time % 60, seconds);
}

std::string KStringUtl::FormatTimeCustomWithHour(int64_t time, std::string_view hours, std::string_view minutes) {
  return formatText("{0}{1}{2}{3}", time / 3600 % 12, hours, time / 60 % 60, minutes);
}

// Parts that are zero are left out, so 0 gives an empty text. 3725 seconds show 1 hour and 2
// minutes; the 5 seconds go because there are hours.
std::string KStringUtl::FormatTimeCustomAll(int64_t time, std::string_view days, std::string_view hours,
                                            std::string_view minutes, std::string_view seconds) {
  int64_t d = time / 86400, h = time / 3600 % 24, m = time / 60 % 60, s = time % 60;
  std::string text;
  if (d > 0) text += formatText("{0}{1}", d, days);
  if (h > 0) text += formatText("{0}{1}", h, hours);
  if (m > 0 && d == 0) text += formatText("{0}{1}", m, minutes);
  if (s > 0 && h == 0) text += formatText("{0}{1}", s, seconds);
  return text;
}

// "[ff0000]Hi[-] you" becomes "Hi you". A text with unequal numbers of opening and closing
// brackets comes back unchanged, and a nested bracket throws.
std::string KStringUtl::CleanStringColor(std::string_view text) {
  auto count = [&](char c) { return std::count(text.begin(), text.end(), c); };
  if (count('[') != count(']')) return std::string(text);
  std::string out;
  bool inside = true;  // what stands before the first tag goes too
  bool within = false;
  for (char c : text) {
    if (c == '[') {
      if (within) throw std::invalid_argument("a bracket within a bracket: " + std::string(text));
      inside = within = true;
    } else if (c == ']') {
      inside = within = false;
    } else if (!inside) {
      out += c;
    }
  }
  return out;
}

std::string KStringUtl::ReplaceWrap(std::string_view text) {
  return replaceAll(replaceAll(std::string(text), "/n", "\n"), "\\n", "\n");
}

// 40 is 四十 and 45 is 四十五; numbers outside 0 to 99 give an empty text.
std::string KStringUtl::ConvertNumb(int number) {
  static constexpr std::string_view Numerals[] = {"零", "一", "二", "三", "四", "五", "六", "七", "八", "九", "十"};
  if (number < 0 || number > 99) return {};
  if (number <= 10) return std::string(Numerals[number]);
  std::string text = std::string(Numerals[number / 10]) + "十";
  if (number % 10 != 0) text += Numerals[number % 10];
  return text;
}

namespace VUD {

// 45296 seconds are one d of 43200, no h, 34 m and 56 s; the zero is left out, which gives
// "1d34m56s".
std::string KStringUtl::FormatTime(int64_t time) {
  const std::pair<int64_t, char> parts[] = {
      {time / 43200, 'd'}, {time / 3600 % 12, 'h'}, {time / 60 % 60, 'm'}, {time % 60, 's'}};
  std::string text;
  for (auto [count, unit] : parts) {
    if (count > 0) text += std::to_string(count) + unit;
  }
  return text;
}

bool KStringUtl::IsChinaString(std::string_view text) {
  for (size_t at = 0; at < text.size();) {
    if (!isChinese(nextChar(text, at))) return false;
  }
  return true;
}

std::string KStringUtl::EscapeString(std::string_view text, std::string_view special, char escape) {
  std::string out;
  for (char c : text) {
    // The escape character is escaped as well, or UnEscapeString couldn't restore the text.
    if (c == escape || special.find(c) != special.npos) out += escape;
    out += c;
  }
  return out;
}

std::string KStringUtl::UnEscapeString(std::string_view text, char escape) {
  std::string out;
  for (size_t i = 0; i < text.size(); ++i) {
    // Steps over the escape and takes the next character as it is, even another escape. A lone one
    // at the end is dropped.
    if (text[i] == escape && ++i == text.size()) break;
    out += text[i];
  }
  return out;
}

std::string KStringUtl::MD5(std::string_view bytes, bool lower) { return shortHex(md5(bytes), !lower); }

std::string KStringUtl::MD5_2Bit(std::string_view bytes, bool lower) { return hexText(md5(bytes), !lower); }

// Unsigned, so that long texts wrap around at 32 bits. "ab" gives (98 * 256 + 2 * 97) * 98 =
// 2477636. Different texts can share a number.
int KStringUtl::UniqueShortString(std::string_view text) {
  if (text.empty()) return 0;
  uint32_t sum = 0, count = uint32_t(text.size());
  for (uint32_t i = 0; i < count; ++i) sum += uint8_t(text[i]) * i * 256;
  return int((sum + count * uint8_t(text[0])) * uint8_t(text[count - 1]));
}

}  // namespace VUD
}  // namespace Tolvaran
