#include "core/json/json_writer.h"

#include <charconv>

namespace Tolvaran {

namespace {

// 0: stands as it is; 'u': as \u00XX; else the letter after the backslash.
constexpr auto ESCAPES = [] {
  std::array<char, 256> table{};
  for (int i = 0; i < 0x20; ++i) table[i] = 'u';
  table['\b'] = 'b';
  table['\t'] = 't';
  table['\n'] = 'n';
  table['\f'] = 'f';
  table['\r'] = 'r';
  table['"'] = '"';
  table['\\'] = '\\';
  return table;
}();

}  // namespace

void JsonWriter::quoted(std::string_view value) {
  out_.push_back('"');
  size_t done = 0;
  for (size_t i = 0; i < value.size(); ++i) {
    const auto byte = static_cast<unsigned char>(value[i]);
    const char escape = ESCAPES[byte];
    if (!escape) continue;
    out_.append(value.substr(done, i - done));
    done = i + 1;
    out_.push_back('\\');
    out_.push_back(escape);
    if (escape == 'u') {
      constexpr char HEX[] = "0123456789abcdef";
      const char code[] = {'0', '0', HEX[byte >> 4], HEX[byte & 15]};
      out_.append(code, 4);
    }
  }
  out_.append(value.substr(done));
  out_.push_back('"');
}

void JsonWriter::name(std::string_view name) {
  separate();
  quoted(name);
  out_.push_back(':');
  comma_ = false;
}

void JsonWriter::text(std::string_view value) {
  separate();
  quoted(value);
}

void JsonWriter::integer(int64_t value) {
  char digits[24];
  raw({digits, std::to_chars(digits, std::end(digits), value).ptr});
}

void JsonWriter::unsignedInteger(uint64_t value) {
  char digits[24];
  raw({digits, std::to_chars(digits, std::end(digits), value).ptr});
}

template <class Real>
void JsonWriter::writeReal(Real value) {
  if (!std::isfinite(value)) return raw(std::isnan(value) ? "\"NaN\"" : value > 0 ? "\"Infinity\"" : "\"-Infinity\"");
  char digits[64];
  const std::string_view shortest(digits, std::to_chars(digits, std::end(digits), value).ptr);
  raw(shortest);
  if (shortest.find_first_of(".e") == shortest.npos) out_.append(".0");
}

void JsonWriter::real(float value) { writeReal(value); }
void JsonWriter::real(double value) { writeReal(value); }

}  // namespace Tolvaran
