/*
 * Turns values into JSON text at the end of one growing buffer. Each piece first goes through
 * separate(), which puts a comma where one is due; characters are then written straight into room
 * taken from the buffer, and advance() tells how far they went. Floats try shortReal() first and
 * fall back on to_chars.
 */
#include "core/json/json_writer.h"

#include <charconv>

#include "core/json/written_size.h"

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

// Two for the quotation marks, then 1, 2 or 6 for each byte: an a, a line break and a byte 1 take
// 2 + 1 + 2 + 6 = 11. It must agree with quoted().
size_t writtenSize(std::string_view text) {
  size_t size = 2;
  for (const char c : text) {
    const char escape = ESCAPES[static_cast<unsigned char>(c)];
    size += !escape ? 1 : escape == 'u' ? 6 : 2;
  }
  return size;
}

void JsonWriter::quoted(std::string_view value) {
  char* to = out_.room(value.size() * 6 + 2);  // if every character needed an escape
  *to++ = '"';
  for (const char c : value) {
    // A signed char from 0x80 up would be a negative index. Such bytes have no escape, so UTF-8
    // goes through unchanged.
    const auto byte = static_cast<unsigned char>(c);
    const char escape = ESCAPES[byte];
    if (!escape) {
      *to++ = c;
      continue;
    }
    *to++ = '\\';
    *to++ = escape;
    if (escape == 'u') {
      constexpr char HEX[] = "0123456789abcdef";
      for (char digit : {'0', '0', HEX[byte >> 4], HEX[byte & 15]}) *to++ = digit;
    }
  }
  *to++ = '"';
  out_.advance(to);
}

void JsonWriter::name(std::string_view name) {
  separate();
  quoted(name);
  out_.add(':');
  comma_ = false;
}

void JsonWriter::text(std::string_view value) {
  separate();
  quoted(value);
}

template <class Number>
void JsonWriter::number(Number value) {
  constexpr size_t LONGEST = 64;
  separate();
  char* to = out_.room(LONGEST);
  out_.advance(std::to_chars(to, to + LONGEST, value).ptr);
}

void JsonWriter::integer(int64_t value) { number(value); }
void JsonWriter::unsignedInteger(uint64_t value) { number(value); }

template <class Real>
void JsonWriter::writeReal(Real value) {
  if (!std::isfinite(value)) return raw(std::isnan(value) ? "\"NaN\"" : value > 0 ? "\"Infinity\"" : "\"-Infinity\"");
  const size_t start = size();
  number(value);
  const std::string_view written = str().substr(start);
  // to_chars writes 5.0 as 5, which gets its .0 here; 1e+20 stays as it is.
  if (written.find_first_of(".e") == written.npos) out_.add(".0");
}

// Most values have few digits. Up to six, a decimal number belongs to one float only, so it is the shortest text for
// it.
bool JsonWriter::shortReal(float value) {
  if (!(std::abs(value) < 1000)) return false;
  const float magnitude = std::abs(value);
  const int thousandths = int(magnitude * 1000 + 0.5f);
  // 0.1f gives 100 thousandths, and 100 / 1000 is 0.1f again, so it is written; 0.12345f gives 123
  // and is turned away.
  if (thousandths >= 1000000 || float(thousandths) / 1000 != magnitude) return false;
  separate();
  char* to = out_.room(16);
  if (std::signbit(value)) *to++ = '-';
  to = std::to_chars(to, to + 4, thousandths / 1000).ptr;
  *to++ = '.';
  int rest = thousandths % 1000;
  for (int unit = 100; unit; unit /= 10) {
    *to++ = char('0' + rest / unit);
    rest %= unit;
    // At least one digit has been written by now: 2 becomes 2.0, and 12.05 gives 0, then 5.
    if (!rest) break;
  }
  out_.advance(to);
  return true;
}

void JsonWriter::real(float value) {
  if (!shortReal(value)) writeReal(value);
}
void JsonWriter::real(double value) { writeReal(value); }

}  // namespace Tolvaran
