#pragma once
// Texts of settings as values. A decimal point is always a point, whatever the machine's language.
#include <charconv>
#include <concepts>
#include <limits>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>

#include "core/object/class.h"
#include "core/text/unicode.h"

namespace Tolvaran {

std::optional<bool> parseBool(std::string_view text);  // "True" and "false", or a number: yes above 0
// The number with its sign, and nothing else but blanks around it.
template <class T>
requires std::is_arithmetic_v<T> std::optional<T> parseNumber(std::string_view text) {
  text = trimmed(text);
  if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
  T value{};
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  return error == std::errc() && end == text.data() + text.size() ? std::optional(value) : std::nullopt;
}
inline std::optional<int64_t> parseInteger(std::string_view text) { return parseNumber<int64_t>(text); }
std::optional<double> parseReal(std::string_view text);  // also "1,500.5" and "1e3"
std::optional<float> parseFloat(std::string_view text);
// A member's name or number; several, with commas between, are combined.
std::optional<int> parseEnum(const EnumInfo* info, std::string_view text);

template <class T>
std::optional<T> parseValue(std::string_view text) {
  if constexpr (std::same_as<T, bool>) {
    return parseBool(text);
  } else if constexpr (std::integral<T>) {
    return parseNumber<T>(text);
  } else if constexpr (std::same_as<T, float>) {
    return parseFloat(text);
  } else if constexpr (std::same_as<T, double>) {
    return parseReal(text);
  } else if constexpr (std::is_enum_v<T>) {
    auto value = parseEnum(enumOf<T>(), text);
    return value ? std::optional(T(*value)) : std::nullopt;
  } else {
    return T(text);
  }
}

// A cell of a table or a value of a settings file; whatever doesn't fit reads as the default.
template <class T>
T toValue(std::string_view text, T otherwise = T{}) {
  return parseValue<T>(text).value_or(std::move(otherwise));
}

// For values that have to be there: only an empty text gives the default.
struct TypeConverter {
  template <class T>
  static T ChangeType(std::string_view text) {
    if (text.empty()) return T{};
    if (auto value = parseValue<T>(text)) return *value;
    throw std::invalid_argument("not a value of this kind: " + std::string(text));
  }
};

}  // namespace Tolvaran
