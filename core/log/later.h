#pragma once
// LATER("in plain words") marks an operation that is declared but not built yet. In an operation with a result:
//   int Count() { return LATER("counting the guests"); }      which gives the empty value of any type.
#include <functional>
#include <source_location>
#include <string_view>

namespace Tolvaran {

struct NothingYet {
  template <class T>
  operator T() const {
    return T{};
  }
};

NothingYet notBuiltYet(std::string_view what, std::source_location where = std::source_location::current());

// Called each time such an operation is used; the log's own notes each place once.
using LaterHook = std::function<void(std::string_view what, const std::source_location& where)>;
LaterHook& laterHook();

}  // namespace Tolvaran

#define LATER(what) ::Tolvaran::notBuiltYet(what)
