#include "core/object/str.h"

#include <ostream>

namespace Tolvaran {

Str::Rep* Str::copy(std::string_view s) {
  auto rep = static_cast<Rep*>(::operator new(sizeof(Rep) + s.size() + 1));
  rep->count = 1;
  rep->size = uint32_t(s.size());
  if (!s.empty()) memcpy(rep->chars(), s.data(), s.size());
  rep->chars()[s.size()] = 0;
  return rep;
}

void Str::free(Rep* rep) { ::operator delete(rep); }

Str join(std::initializer_list<std::string_view> pieces) {
  size_t size = 0;
  for (auto piece : pieces) size += piece.size();
  auto rep = static_cast<Str::Rep*>(::operator new(sizeof(Str::Rep) + size + 1));
  rep->count = 1;
  rep->size = uint32_t(size);
  char* end = rep->chars();
  for (auto piece : pieces) end = std::copy(piece.begin(), piece.end(), end);
  *end = 0;
  Str result;
  result.rep_ = rep;
  return result;
}

Str::Str(const char* s) : rep_(s ? copy(s) : nullptr) {}

Str operator+(const Str& a, const Str& b) { return join({a, b}); }
Str operator+(const Str& a, const char* b) { return join({a, b}); }
Str operator+(const char* a, const Str& b) { return join({a, b}); }
Str operator+(const Str& a, std::string_view b) { return join({a, b}); }
Str operator+(std::string_view a, const Str& b) { return join({a, b}); }
Str operator+(const Str& a, const std::string& b) { return join({a, b}); }
Str operator+(const std::string& a, const Str& b) { return join({a, b}); }
Str& operator+=(Str& a, std::string_view b) { return a = join({a, b}); }

std::ostream& operator<<(std::ostream& out, const Str& s) { return out << s.sv(); }

}  // namespace Tolvaran
