#pragma once
// Texts with numbered places, as the game's own texts and translations write them:
// formatText("{0}天后的{1:N0}点", days, hour). See format.cpp for the forms a number can take.
#include <concepts>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>

#include "core/object/class.h"

namespace Tolvaran {

struct FormatError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// One value to fill in. It only looks at texts, which live as long as the call does.
class Arg {
 public:
  Arg(std::nullptr_t) {}
  Arg(bool v) : value_(v) {}
  Arg(float v) : value_(v) {}
  Arg(double v) : value_(v) {}
  template <std::integral T>
  requires(!std::same_as<T, bool>) Arg(T v) : value_(int64_t(v)), bytes_(sizeof(T)) {}
  template <class T>
  requires std::convertible_to<const T&, std::string_view> Arg(const T& text) : value_(std::string_view(text)) {}
  template <class E>
  requires std::is_enum_v<E> Arg(E v) : Arg(enumText(enumOf<E>(), int(v))) {}
  Arg(std::string&& text) : value_(std::move(text)) {}
  Arg(const Value& value);  // objects read as the name of their class

  std::string text(std::string_view form = {}) const;

 private:
  static std::string enumText(const EnumInfo* info, int value);

  std::variant<std::monostate, bool, int64_t, float, double, std::string_view, std::string> value_;
  int bytes_ = 8;  // size of a whole number, for the hexadecimal form of negative ones
};

std::string formatArgs(std::string_view format, std::span<const Arg> args);

template <class... A>
std::string formatText(std::string_view format, const A&... args) {
  const Arg list[] = {Arg(args)..., Arg(nullptr)};
  return formatArgs(format, std::span(list, sizeof...(args)));
}

}  // namespace Tolvaran
