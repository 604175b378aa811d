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

std::ostream& operator<<(std::ostream& out, const Str& s) { return out << s.sv(); }

}  // namespace Tolvaran
