#pragma once
// Texts of settings as values. A decimal point is always a point, whatever the machine's language.
#include <charconv>
#include <concepts>
#include <limits>
#include <optional>
#include <string>
#include <string_view>

#include "core/object/class.h"

namespace Tolvaran {

std::optional<int64_t> parseInteger(std::string_view text);  // blanks around and a sign, digits only
std::optional<double> parseReal(std::string_view text);      // also "1,500.5" and "1e3"
std::optional<float> parseFloat(std::string_view text);
// A member's name or number; several, with commas between, are combined.
std::optional<int> parseEnum(const EnumInfo* info, std::string_view text);

template <class T>
std::optional<T> parseValue(std::string_view text) {
  if constexpr (std::same_as<T, bool>) {
    text = text.substr(std::min(text.find_first_not_of(' '), text.size()));
    if (text.starts_with("True") || text.starts_with("true") || text.starts_with("TRUE")) return true;
    if (text.starts_with("False") || text.starts_with("false") || text.starts_with("FALSE")) return false;
    return std::nullopt;
  } else if constexpr (std::same_as<T, uint64_t>) {
    std::optional<int64_t> small = parseInteger(text);
    if (small) return *small >= 0 ? std::optional<T>(*small) : std::nullopt;
    uint64_t value = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    return error == std::errc() && end == text.data() + text.size() ? std::optional(value) : std::nullopt;
  } else if constexpr (std::integral<T>) {
    std::optional<int64_t> value = parseInteger(text);
    if (!value || *value < int64_t(std::numeric_limits<T>::min()) || *value > int64_t(std::numeric_limits<T>::max()))
      return std::nullopt;
    return T(*value);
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

}  // namespace Tolvaran
