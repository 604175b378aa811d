#pragma once
#include <compare>
#include <concepts>
#include <cstdint>
#include <functional>
#include <iosfwd>
#include <string>
#include <string_view>
#include <utility>

#include "core/object/main_thread.h"

namespace Tolvaran {

// Immutable shared text of 8 bytes. It can be null, which differs from empty: empty() is true for both.
class Str {
 public:
  Str() = default;
  Str(std::nullptr_t) {}
  Str(const char* s);
  Str(std::string_view s) : rep_(copy(s)) {}
  Str(const std::string& s) : rep_(copy(s)) {}
  Str(const Str& o) : rep_(o.rep_) {
    checkMainThread();
    if (rep_) ++rep_->count;
  }
  Str(Str&& o) noexcept : rep_(std::exchange(o.rep_, nullptr)) {}
  Str& operator=(Str o) noexcept {
    std::swap(rep_, o.rep_);
    return *this;
  }
  ~Str() {
    if (rep_ && --rep_->count == 0) free(rep_);
  }

  bool isNull() const { return !rep_; }
  bool empty() const { return size() == 0; }
  size_t size() const { return rep_ ? rep_->size : 0; }
  char operator[](size_t i) const { return c_str()[i]; }
  const char* c_str() const { return rep_ ? rep_->chars() : ""; }
  std::string_view sv() const { return {c_str(), size()}; }
  std::string str() const { return std::string(sv()); }
  operator std::string_view() const { return sv(); }

  friend bool operator==(const Str& a, const Str& b) {
    return a.rep_ == b.rep_ || (a.rep_ && b.rep_ && a.sv() == b.sv());
  }
  friend bool operator==(const Str& a, std::nullptr_t) { return a.isNull(); }
  template <class T>
  requires(!std::same_as<T, Str> && std::convertible_to<const T&, std::string_view>) friend bool operator==(
      const Str& a, const T& b) {
    return a.rep_ && a.sv() == std::string_view(b);
  }
  friend std::strong_ordering operator<=>(const Str& a, const Str& b) { return a.sv() <=> b.sv(); }

 private:
  struct Rep {
    int32_t count;
    uint32_t size;
    char* chars() { return reinterpret_cast<char*>(this + 1); }
  };
  static Rep* copy(std::string_view s);
  static void free(Rep* rep);
  friend Str join(std::initializer_list<std::string_view> pieces);

  Rep* rep_ = nullptr;
};

// Puts pieces together in one go.
Str join(std::initializer_list<std::string_view> pieces);

Str operator+(const Str& a, const Str& b);
Str operator+(const Str& a, const char* b);
Str operator+(const char* a, const Str& b);
Str operator+(const Str& a, std::string_view b);
Str operator+(std::string_view a, const Str& b);
Str operator+(const Str& a, const std::string& b);
Str operator+(const std::string& a, const Str& b);
Str& operator+=(Str& a, std::string_view b);

std::ostream& operator<<(std::ostream& out, const Str& s);

}  // namespace Tolvaran

template <>
struct std::hash<Tolvaran::Str> {
  size_t operator()(const Tolvaran::Str& s) const { return std::hash<std::string_view>()(s.sv()); }
};
