/*
 * Reads JSON through one pointer, at_, which each call moves past what it has checked. Callers
 * open a bracket and ask for the next member or element until there is none, which also passes the
 * closing bracket. Numbers in plain short form are read by hand; the rest goes through parsed and
 * std::from_chars. Names and texts come back as views, into the source or into a buffer of their
 * own kind, so reading a text value doesn't spoil the member's name. Whatever doesn't fit ends in
 * failAt, which throws JsonError.
 */
#include "core/json/json_reader.h"

#include "core/text/unicode.h"

#include <charconv>

namespace Tolvaran {

JsonReader::JsonReader(std::string_view text, std::string_view source)
    : begin_(text.data()), at_(begin_), end_(begin_ + text.size()), source_(source) {
  // A byte order mark is passed over, but begin_ stays before it, so columns in the first line
  // count its three bytes.
  if (text.starts_with("\xEF\xBB\xBF")) at_ += 3;
}

void JsonReader::failAt(const char* place, const std::string& what) const {
  const std::string_view before(begin_, place);
  // Without a line break before the place, rfind gives npos, and adding 1 wraps to 0, the start of
  // the text. Columns count bytes from 1: in "a\nbc" the c is at 2:2.
  const size_t lineStart = before.rfind('\n') + 1;
  const auto line = std::count(before.begin(), before.end(), '\n') + 1;
  throw JsonError(source_ + ":" + std::to_string(line) + ":" + std::to_string(before.size() - lineStart + 1) + ": " +
                  what);
}

void JsonReader::failSeparator(char bracket) const { fail(std::string("expected , or ") + bracket); }

JsonReader::Kind JsonReader::peek() {
  blanks();
  if (at_ == end_) return Kind::End;
  switch (*at_) {
    case '{': return Kind::Object;
    case '[': return Kind::Array;
    case '"': return Kind::Text;
    case 't':
    case 'f': return Kind::Boolean;
    case 'n': return Kind::Null;
    default:
      // The first character alone decides the kind. Whether the rest fits is found out when the
      // value is read.
      if (*at_ == '-' || (*at_ >= '0' && *at_ <= '9')) return Kind::Number;
      fail("a value is missing");
  }
}

bool JsonReader::isWhole() const {
  const char* digits = at_;
  if (digits != end_ && *digits == '-') ++digits;
  while (digits != end_ && *digits >= '0' && *digits <= '9') ++digits;
  return digits == end_ || (*digits != '.' && *digits != 'e' && *digits != 'E');
}

bool JsonReader::isFirstMember(std::string_view name) const {
  // A copy looks ahead, so this reader stays where it is. An empty object gives false; anything
  // but an object throws.
  JsonReader ahead = *this;
  ahead.beginObject();
  return ahead.nextMember() && ahead.name() == name;
}

void JsonReader::open(char bracket) {
  blanks();
  if (at_ == end_ || *at_ != bracket) fail(bracket == '{' ? "expected an object" : "expected a list");
  // Readers call themselves for each level, so this limit also keeps deep text from using up the
  // stack. The closing bracket lowers the depth again.
  if (++depth_ > MAX_DEPTH) fail("nested too deeply");
  ++at_;
  first_ = true;
}

void JsonReader::readName() {
  // The comma has been passed by now, so a bracket here means text such as {"a":1,}.
  if (at_ != end_ && *at_ == '}') fail("there is a comma too many before this }");
  name_ = quoted(nameBuffer_);
  blanks();
  if (at_ == end_ || *at_ != ':') fail("expected : after the name");
  ++at_;
}

void JsonReader::word(std::string_view expected) {
  if (!std::string_view(at_, end_).starts_with(expected)) fail("expected " + std::string(expected));
  at_ += expected.size();
}

bool JsonReader::boolean() {
  switch (peek()) {
    case Kind::Boolean: {
      const bool value = *at_ == 't';
      word(value ? "true" : "false");
      return value;
    }
    case Kind::Number: return real() != 0;
    default: fail("expected true or false");
  }
}

std::string_view JsonReader::number() {
  const char* start = at_;
  const auto belongs = [](char c) {
    // Letters are taken along so that "1x" fails as a whole instead of being read as 1 with
    // something left over.
    return (c >= '0' && c <= '9') || c == '.' || c == '-' || c == '+' || ((c | 32) >= 'a' && (c | 32) <= 'z');
  };
  while (at_ != end_ && belongs(*at_)) ++at_;
  return {start, at_};
}

// Texts such as "NaN" stand for numbers too.
template <class Number>
Number JsonReader::parsed() {
  const Kind kind = peek();
  if (kind != Kind::Number && kind != Kind::Text) fail("expected a number");
  const char* start = at_;
  const std::string_view digits = kind == Kind::Number ? number() : text();
  Number value{};
  const char* last = digits.data() + digits.size();
  const auto [rest, error] = std::from_chars(digits.data(), last, value);
  if (rest == last && error == std::errc()) return value;
  if constexpr (std::is_integral_v<Number>) {  // a whole number written as 5.0 or 1e3
    double real = 0;
    const auto [realRest, realError] = std::from_chars(digits.data(), last, real);
    if (realRest != last || realError != std::errc()) failAt(start, "expected a number");
    // So 5.0 gives 5 and 1e3 gives 1000, while 2.5 is refused. The bound of 9e18 lies below the
    // largest int64_t, so the cast can't overflow, and the last condition refuses negative numbers
    // for unsigned types.
    if (std::trunc(real) == real && std::abs(real) < 9e18 && real >= double(std::numeric_limits<Number>::min())) {
      return static_cast<Number>(real);
    }
    failAt(start, "expected a whole number");
  } else if (rest == last && error == std::errc::result_out_of_range) {
    // Too large or too small isn't an error for a real: 1e999 becomes infinity.
    return static_cast<Number>(std::strtod(std::string(digits).c_str(), nullptr));
  }
  failAt(start, "expected a number");
}

uint64_t JsonReader::unsignedInteger() { return parsed<uint64_t>(); }
int64_t JsonReader::integer() {
  // Most are short and plain.
  blanks();
  const char* digit = at_;
  const bool negative = digit != end_ && *digit == '-';
  digit += negative;
  int64_t value = 0;
  // Eighteen digits can't overflow an int64_t. If the loop gets as far as this, more may follow,
  // and parsed starts again from at_, which hasn't moved past the number.
  const char* last = std::min(end_, digit + 18);
  const char* first = digit;
  while (digit != last && *digit >= '0' && *digit <= '9') value = value * 10 + (*digit++ - '0');
  if (digit == first || digit == last || *digit == '.' || (*digit | 32) == 'e') return parsed<int64_t>();
  at_ = digit;
  return negative ? -value : value;
}
// Numbers of few digits: digits and power of ten are exact, so that one division gives the nearest value.
template <class Real>
bool JsonReader::shortReal(Real& value) {
  constexpr int MOST_DECIMALS = std::is_same_v<Real, float> ? 10 : 18;
  // Up to this power of two each whole number is exact in Real: 2^24 for float, 2^53 for double.
  // The loop stops once digits reaches it, so the multiplication stays far from overflow.
  constexpr int64_t MOST = int64_t(1) << std::numeric_limits<Real>::digits;
  static constexpr Real POWERS[] = {1e0,  1e1,  1e2,  1e3,  1e4,  1e5,  1e6,  1e7,  1e8, 1e9,
                                    1e10, 1e11, 1e12, 1e13, 1e14, 1e15, 1e16, 1e17, 1e18};
  blanks();
  const char* at = at_;
  const bool negative = at != end_ && *at == '-';
  at += negative;
  int64_t digits = 0;
  // Stays -1 until the point is met; then it counts the digits behind it.
  int decimals = -1;
  for (; at != end_ && digits < MOST && decimals < MOST_DECIMALS; ++at) {
    if (*at >= '0' && *at <= '9') {
      digits = digits * 10 + (*at - '0');
      decimals += decimals >= 0;
    } else if (*at == '.' && decimals < 0) {
      decimals = 0;
    } else {
      break;
    }
  }
  // Whole numbers, exponents, too many digits and numbers not directly followed by a separator go
  // the long way. Since at_ is still at the start, parsed can read them afresh.
  if (decimals < 1 || digits >= MOST || at == end_ || (*at != ',' && *at != '}' && *at != ']')) return false;
  at_ = at;
  // "0.25," gives 25 / 100. The sign comes after the division, so that -0.0 keeps it.
  value = Real(digits) / POWERS[decimals];
  if (negative) value = -value;
  return true;
}

double JsonReader::real() {
  double value;
  return shortReal(value) ? value : parsed<double>();
}
float JsonReader::real32() {
  float value;
  return shortReal(value) ? value : parsed<float>();
}

std::string_view JsonReader::text() { return quoted(textBuffer_); }

// A text without escapes is handed out where it stands.
std::string_view JsonReader::quoted(std::string& buffer) {
  blanks();
  if (at_ == end_ || *at_ != '"') fail("expected a text");
  const char* opening = at_++;
  const char* start = at_;
  while (at_ != end_ && *at_ != '"' && *at_ != '\\') ++at_;
  if (at_ != end_ && *at_ == '"') return {start, at_++};

  // From the first backslash on the text must be built in the buffer, beginning with what was
  // already passed. This overwrites an earlier text that was handed out from there.
  buffer.assign(start, at_);
  while (at_ != end_ && *at_ != '"') {
    if (*at_ == '\\') {
      escape(buffer);
    } else {
      buffer.push_back(*at_++);
    }
  }
  // Reported at the opening quotation mark, since the search has run to the end of the whole text.
  if (at_ == end_) failAt(opening, "the text has no end");
  ++at_;
  return buffer;
}

void JsonReader::escape(std::string& buffer) {
  ++at_;
  if (at_ == end_) fail("the text has no end");
  constexpr std::string_view LETTERS = "\"\\/bfnrt";
  constexpr std::string_view MEANINGS = "\"\\/\b\f\n\r\t";
  // Both strings run in step: n is at index 5, and so is the line break.
  if (const size_t letter = LETTERS.find(*at_); letter != LETTERS.npos) {
    buffer.push_back(MEANINGS[letter]);
    ++at_;
    return;
  }
  if (*at_ != 'u') fail("unknown escape in a text");
  ++at_;
  unsigned code = hex4();
  const bool high = code >= 0xD800 && code < 0xDC00;
  if (high && std::string_view(at_, end_).starts_with("\\u")) {
    const char* second = at_;
    at_ += 2;
    const unsigned low = hex4();
    if (low >= 0xDC00 && low < 0xE000) {
      // Two halves make one character: D83D and DE00 give 10000 + F400 + 200 = 1F600, in
      // hexadecimal.
      code = 0x10000 + ((code - 0xD800) << 10) + (low - 0xDC00);
    } else {
      // The second escape is no low half, so it is left to be read as a character of its own.
      at_ = second;
    }
  }
  if (code >= 0xD800 && code < 0xE000) code = 0xFFFD;  // half a pair
  appendChar(buffer, code);
}

unsigned JsonReader::hex4() {
  unsigned code = 0;
  // The length is checked first, so that nothing is read past the end. from_chars stops at the
  // first character that is no digit, hence the comparison with the fourth place.
  if (end_ - at_ < 4 || std::from_chars(at_, at_ + 4, code, 16).ptr != at_ + 4)
    fail("expected four hexadecimal digits");
  at_ += 4;
  return code;
}

std::string_view JsonReader::skip() {
  const Kind kind = peek();
  // Taken after peek, which has passed the blanks, so the returned text begins with the value
  // itself.
  const char* start = at_;
  switch (kind) {
    case Kind::Object:
      beginObject();
      while (nextMember()) skip();
      break;
    case Kind::Array:
      beginArray();
      while (nextElement()) skip();
      break;
    case Kind::Text: text(); break;
    case Kind::Number: real(); break;
    case Kind::Boolean: boolean(); break;
    case Kind::Null: word("null"); break;
    case Kind::End: fail("a value is missing");
  }
  return {start, at_};
}

void JsonReader::finish() {
  blanks();
  if (at_ != end_) fail("more text after the end");
}

}  // namespace Tolvaran
