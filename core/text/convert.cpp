/*
 * Reads decimals, truth values and enum members from text, with an empty optional for whatever
 * doesn't fit. parseReal and parseFloat share parseDecimal, which settles special names and commas
 * before parseNumber reads the digits.
 */
#include "core/text/convert.h"

#include "core/text/string_util.h"
#include "core/text/unicode.h"

namespace Tolvaran {
namespace {

template <class T>
std::optional<T> parseDecimal(std::string_view text) {
  text = trimmed(text);
  if (text == "Infinity") return std::numeric_limits<T>::infinity();
  if (text == "-Infinity") return -std::numeric_limits<T>::infinity();
  if (text == "NaN") return std::numeric_limits<T>::quiet_NaN();
  if (text.find_first_of("inIN") != text.npos) return std::nullopt;  // names that from_chars would take
  if (text.find(',') == text.npos) return parseNumber<T>(text);
  // Commas separate thousands, so they stand before the point.
  size_t point = std::min(text.find_first_of(".eE"), text.size());
  // 1,500.5 goes on as 1500.5, while 1.5,0 and ,5 are refused.
  if (text.find(',', point) != text.npos || text.starts_with(',')) return std::nullopt;
  std::string plain(text);
  std::erase(plain, ',');
  return parseNumber<T>(plain);
}

}  // namespace

std::optional<int> parseEnum(const EnumInfo* info, std::string_view text) {
  int combined = 0;
  for (std::string_view name : splitText(text, ",")) {
    auto value = info ? info->find(trimmed(name)) : std::nullopt;
    if (!value) return std::nullopt;
    // Members are joined bit by bit: 1 and 4 give 5, which mayBe has to accept below.
    combined |= *value;
  }
  return info && info->mayBe(combined) ? std::optional(combined) : std::nullopt;
}

std::optional<bool> parseBool(std::string_view text) {
  // 2 is true, 0 and -1 are false. 0.5 is no integer and neither word, so it gives nothing.
  if (auto number = parseInteger(text)) return *number > 0;
  if (sameWord(trimmed(text), "true")) return true;
  return sameWord(trimmed(text), "false") ? std::optional(false) : std::nullopt;
}

std::optional<double> parseReal(std::string_view text) { return parseDecimal<double>(text); }
std::optional<float> parseFloat(std::string_view text) { return parseDecimal<float>(text); }

}  // namespace Tolvaran
