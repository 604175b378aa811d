#pragma once
// Durations, numerals, lists and colours as texts.
#include <array>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "core/text/convert.h"
#include "core/text/format.h"

namespace Tolvaran {

std::vector<std::string_view> splitText(std::string_view text, std::string_view separators);  // keeps empty parts
std::string replaceAll(std::string text, std::string_view from, std::string_view to);
std::string shortHex(std::string_view bytes,
                     bool upper = false);  // without leading zeros: lists of files are written so

template <class Items>
std::string joinText(std::string_view separator, const Items& items) {
  std::string text;
  bool first = true;
  for (const auto& item : items) {
    if (!first) text += separator;
    text += Arg(item).text();
    first = false;
  }
  return text;
}

class KStringUtl {
 public:
  // The numbers of "(1, 2)" or "[1;2;3]" into as many places as there are; false for an empty text.
  static bool Parse(std::string_view text, std::span<float> numbers);

  static std::string Index2SortString(int index);  // a to z, za, zb ...: sorts like the index

  // Seconds as a player reads them.
  static std::string FormatTime(int64_t time) { return FormatTimeCustomAll(time, "天", "小时", "分", "秒"); }
  static std::string FormatTimeToEnglish(int64_t time) { return FormatTimeCustom(time, ":", ""); }
  static std::string FormatTimeCustom(int64_t time, std::string_view minutes, std::string_view seconds);
  static std::string FormatTimeCustomWithHour(int64_t time, std::string_view hours, std::string_view minutes);
  static std::string FormatTimeCustomAll(int64_t time, std::string_view days, std::string_view hours,
                                         std::string_view minutes, std::string_view seconds);

  static std::string CleanStringColor(std::string_view text);  // drops colour tags in square brackets
  static std::string ReplaceWrap(std::string_view text);       // "/n" and "\n" as typed become line feeds
  static std::string ConvertNumb(int number);                  // 0 to 99 in Chinese

  template <class T>
  static T toValue(std::string_view text, T otherwise = T{}) {
    return Tolvaran::toValue<T>(text, std::move(otherwise));
  }
  template <class T>
  static std::vector<T> SplitArray(std::string_view text, std::string_view separators, T otherwise = T{}) {
    std::vector<T> values;
    for (std::string_view part : splitText(text, separators)) values.push_back(toValue<T>(part, otherwise));
    return values;
  }
};

namespace VUD {

class KStringUtl {
 public:
  static std::string FormatTime(int64_t time);  // "1d34m56s"; a "d" has twelve hours
  static bool IsChinaString(std::string_view text);
  static std::string EscapeString(std::string_view text, std::string_view special, char escape);
  static std::string UnEscapeString(std::string_view text, char escape);
  static std::string MD5(std::string_view bytes, bool lower);       // without leading zeros
  static std::string MD5_2Bit(std::string_view bytes, bool lower);  // the usual 32 digits
  static int UniqueShortString(std::string_view text);
};

}  // namespace VUD
}  // namespace Tolvaran
