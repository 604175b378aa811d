#pragma once
// LATER("in plain words") marks an operation that is declared but not built yet. It gives the empty value of any type:
//   int Count() { return LATER("counting the guests"); }     void Ride() { return LATER("riding"); }
#include <functional>
#include <source_location>
#include <string_view>
#include <type_traits>

#define LATER(what) ::Tolvaran::notBuiltYet<::Tolvaran::laterResult(__PRETTY_FUNCTION__)>(what)

namespace Tolvaran {

// Called each time such an operation is used; the log's own notes each place once.
using LaterHook = std::function<void(std::string_view what, const std::source_location& where)>;
LaterHook& laterHook();

enum class LaterResult { Nothing, Value, Reference };

// Read from the function's printed signature: "virtual const Str& Npc::name() const".
constexpr LaterResult laterResult(std::string_view signature) {
  size_t depth = 0, end = 0;
  for (size_t i = 0; i < signature.size() && !(signature[i] == '(' && depth == 0); ++i) {
    if (signature[i] == '<') ++depth;
    if (signature[i] == '>') --depth;
    if (signature[i] == ' ' && depth == 0) end = i;
  }
  auto result = signature.substr(0, end);
  char next = signature[end + 1];  // clang prints "const Str &Npc::name() const"
  if (result.ends_with('&') || next == '&') return LaterResult::Reference;
  return result.ends_with("void") && next != '*' ? LaterResult::Nothing : LaterResult::Value;
}

struct EmptyValue {
  template <class T>
  operator T() const {
    if constexpr (requires { T::make(); })
      return T::make();  // lists are empty, not null
    else
      return T{};
  }
};
struct EmptyReference {
  template <class T>
  operator T&() const {
    static std::remove_const_t<T> value = EmptyValue();
    return value;
  }
};

template <LaterResult R>
auto notBuiltYet(std::string_view what, std::source_location where = std::source_location::current()) {
  if (laterHook()) laterHook()(what, where);
  if constexpr (R == LaterResult::Value) return EmptyValue();
  if constexpr (R == LaterResult::Reference) return EmptyReference();
}

}  // namespace Tolvaran
