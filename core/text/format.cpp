/*
 * Fills places such as {0:N2} in a text with arguments. format copies the text and hands each
 * single brace to fillPlace, which reads index, width and form and asks Arg::text for the words.
 * Finite numbers become a Decimal there, which number lays out by a standard form or a drawn one.
 * A place that doesn't fit raises a FormatError, which format passes on or answers by copying the
 * brace.
 */
#include "core/text/format.h"

#include <charconv>

#include "core/text/strict_format.h"
#include "core/text/unicode.h"

namespace Tolvaran {
namespace {

// A number as decimal digits: 0.d1d2d3... times ten to the power of `point`.
struct Decimal {
  bool negative = false;
  std::string digits;
  // 1234.5 has the digits 12345 and point 4; 0.05 has the digit 5 and point -1. Zero has no digits
  // and point 0.
  int point = 0;

  bool zero() const { return digits.empty(); }
  void trim() {
    while (!digits.empty() && digits.back() == '0') digits.pop_back();
    if (digits.empty()) point = 0;
  }
  // Half a step goes away from zero, as players expect of rounded numbers.
  void round(int decimals) {
    // The number of digits that stay. 1234.5 without decimals keeps 4, and the 5 behind them makes
    // it 1235. Below 0, the value is too small to reach the last place and becomes zero.
    int keep = point + decimals;
    if (keep >= int(digits.size())) return;
    bool up = keep >= 0 && digits[keep] >= '5';
    digits.resize(std::max(keep, 0));
    if (up) {
      int i = keep - 1;
      while (i >= 0 && digits[i] == '9') digits[i--] = '0';
      if (i >= 0) {
        ++digits[i];
      } else {
        // The carry ran past the first digit: 9.99 to one decimal goes from 99 to 00 to 100, and
        // with point 2 that is 10.0. With no digit kept, 0.5 becomes 1 in the same way.
        digits.insert(digits.begin(), '1');
        ++point;
      }
    }
    trim();
  }
  std::string whole() const {
    // Empty for values below 1, so the callers supply a 0 where they want one. Zeros that trim
    // dropped come back here: 12 with point 4 gives 1200.
    std::string text = digits.substr(0, std::clamp(point, 0, int(digits.size())));
    if (point > int(text.size())) text.append(point - text.size(), '0');
    return text;
  }
  std::string fraction() const {
    if (point >= int(digits.size())) return {};
    // A negative point counts the zeros before the first digit: 5 with point -1 gives 05.
    return point >= 0 ? digits.substr(point) : std::string(-point, '0') + digits;
  }
};

// A float is worth 7 digits, a double 15: more would show 0.1f as 0.100000001.
Decimal decimalOf(double value, int precision) {
  char text[40];
  snprintf(text, sizeof text, "%.*e", precision - 1, std::fabs(value));
  Decimal d{std::signbit(value), {}, 0};
  char* exponent = strchr(text, 'e');
  // The e notation has one digit before its point and Decimal has none, hence the 1: 1.2345e+03
  // gets point 4.
  d.point = atoi(exponent + 1) + 1;
  for (char* c = text; c < exponent; ++c) {
    if (*c != '.') d.digits += *c;
  }
  d.trim();
  return d;
}

Decimal decimalOf(int64_t value) {
  // Negating as unsigned also works for the smallest int64_t, whose magnitude doesn't fit into an
  // int64_t.
  Decimal d{value < 0, std::to_string(value < 0 ? 0 - uint64_t(value) : uint64_t(value)), 0};
  d.point = int(d.digits.size());
  d.trim();
  return d;
}

std::string grouped(const std::string& whole) {
  std::string text;
  for (size_t i = 0; i < whole.size(); ++i) {
    // A comma goes where a multiple of three digits is left: 1234567 becomes 1,234,567.
    if (i > 0 && (whole.size() - i) % 3 == 0) text += ',';
    text += whole[i];
  }
  return text;
}

std::string fixed(Decimal d, int decimals, bool groups) {
  d.round(decimals);
  std::string whole = d.whole();
  // Decided after rounding, so that -0.001 with two decimals is 0.00 without a sign.
  std::string text = d.negative && !d.zero() ? "-" : "";
  text += whole.empty() ? "0" : groups ? grouped(whole) : whole;
  if (decimals > 0) {
    std::string fraction = d.fraction();
    // After rounding there are at most this many digits, so this only adds zeros: 1.5 with two
    // decimals becomes 1.50.
    fraction.resize(decimals, '0');
    text += "." + fraction;
  }
  return text;
}

std::string general(const Decimal& d, int precision) {
  if (d.zero()) return "0";
  int exponent = d.point - 1;
  // Plain digits from 0.0001 up to the precision, an exponent outside: with 7 digits 1234567 stays
  // as it is, and 12345678 becomes 1.234568E+07.
  if (exponent > -5 && exponent < precision) return fixed(d, std::max(0, int(d.digits.size()) - d.point), false);
  std::string text = d.negative ? "-" : "";
  text += d.digits[0];
  if (d.digits.size() > 1) text += "." + d.digits.substr(1);
  char power[16];
  snprintf(power, sizeof power, "E%c%02d", exponent < 0 ? '-' : '+', std::abs(exponent));
  return text + power;
}

// Forms drawn by hand: 0 is a digit always shown, # one shown when there is one, the rest stands as it is.
std::string drawn(Decimal d, std::string_view form) {
  // Up to three sections count, parted by semicolons: for positive numbers, negative ones and
  // zero.
  std::vector<std::string_view> sections;
  for (size_t from = 0; from <= form.size();) {
    size_t to = std::min(form.find(';', from), form.size());
    sections.push_back(form.substr(from, to - from));
    from = to + 1;
  }
  std::string_view section = sections[0];
  if (d.negative && sections.size() > 1) {
    section = sections[1];
    // The second section shows in its own way that the number is negative: 0;(0) turns -5 into
    // (5).
    d.negative = false;
  }
  // Shifted before rounding, so 0.256 in the form 0% is 26%. A zero must keep point 0, or whole()
  // would write it as 00.
  if (section.find('%') != section.npos && !d.zero()) d.point += 2;
  size_t dot = std::min(section.find('.'), section.size());
  auto places = [&](std::string_view part) {
    return int(std::count_if(part.begin(), part.end(), [](char c) { return c == '0' || c == '#'; }));
  };
  std::string_view left = section.substr(0, dot), right = section.substr(dot);
  d.round(places(right));
  // Asked after rounding, so 0.001 in a form with two decimals counts as zero here.
  if (d.zero() && sections.size() > 2) return std::string(sections[2]);

  std::string whole = d.whole(), fraction = d.fraction();
  size_t firstZero = left.find('0');
  // From the first 0 on, each # counts as well: #0## shows 5 as 005.
  size_t least = firstZero == left.npos ? 0 : places(left.substr(firstZero));
  if (whole.size() < least) whole.insert(0, least - whole.size(), '0');
  if (left.find(',') != left.npos) whole = grouped(whole);

  std::string text = d.negative && !d.zero() ? "-" : "";
  bool written = false;
  for (char c : left) {
    if (c != '0' && c != '#' && c != ',') {
      text += c;
    } else if (!written) {
      // The whole part is written at the first digit sign or comma, and later ones add nothing:
      // #,##0 turns 1234 into 1,234.
      text += whole;
      written = true;
    }
  }
  size_t digit = 0;
  // Missing decimals are filled with zeros up to this place only: 1.5 in 0.00# is 1.50. Without
  // any 0 here, the point goes too when there is no fraction, so 5 in 0.## is 5.
  size_t lastZero = right.rfind('0');
  for (size_t i = 0; i < right.size(); ++i) {
    char c = right[i];
    if (c == '.') {
      if (!fraction.empty() || lastZero != right.npos) text += '.';
    } else if (c == '0' || c == '#') {
      if (digit < fraction.size()) {
        text += fraction[digit];
      } else if (lastZero != right.npos && i <= lastZero) {
        text += '0';
      }
      ++digit;
    } else {
      text += c;
    }
  }
  return text;
}

std::string hexadecimal(int64_t value, int bytes, int least, bool upper) {
  // Keeps only the bytes of the argument's own type: -1 in 4 bytes is FFFFFFFF, not sixteen Fs. 8
  // bytes go apart, since shifting a 64-bit value by 64 is undefined.
  uint64_t bits = bytes < 8 ? uint64_t(value) & ((uint64_t(1) << (bytes * 8)) - 1) : uint64_t(value);
  char text[32];
  snprintf(text, sizeof text, upper ? "%0*llX" : "%0*llx", least, (unsigned long long)bits);
  return text;
}

// F2 1234.50, N2 1,234.50, P2 12.34%, D3 007, X2 0F, G as short as it goes; anything else is a drawn form.
std::string number(const Decimal& d, int precision, std::string_view form, const int64_t* whole, int bytes) {
  if (form.empty()) return general(d, precision);
  // Clearing this bit makes an ASCII letter a capital, so n2 works like N2. Only X looks at the
  // letter's case again.
  char kind = form[0] & ~0x20;
  int places = -1;
  std::string_view rest = form.substr(1);
  // One letter with at most two signs behind it, which must read as a number. Lv0 fails this and
  // is drawn, while a lone letter unknown to the switch ends in the error below.
  bool standard = isalpha((unsigned char)form[0]) && rest.size() <= 2 &&
                  (rest.empty() ||
                   std::from_chars(rest.data(), rest.data() + rest.size(), places).ptr == rest.data() + rest.size());
  if (!standard) return drawn(d, form);
  int decimals = places < 0 ? 2 : places;
  switch (kind) {
    case 'F': return fixed(d, decimals, false);
    case 'N': return fixed(d, decimals, true);
    case 'G': return general(d, precision);
    case 'P': {
      Decimal percent = d;
      if (!d.zero()) percent.point += 2;
      return fixed(percent, decimals, true) + "%";
    }
    case 'D':
      if (whole) {
        std::string text = d.whole();
        if (int(text.size()) < std::max(places, 1)) text.insert(0, std::max(places, 1) - text.size(), '0');
        return d.negative ? "-" + text : text;
      }
      // D and X need a whole number; floats and doubles pass null and get the error.
      break;
    case 'X':
      if (whole) return hexadecimal(*whole, bytes, std::max(places, 1), form[0] == 'X');
      break;
  }
  throw FormatError("Format specifier was invalid: " + std::string(form));
}

std::string real(double value, int precision, std::string_view form) {
  if (std::isnan(value)) return "NaN";
  // NaN and the infinities have no digits for decimalOf to take apart, so their names are given
  // before it and the form is ignored.
  if (std::isinf(value)) return value < 0 ? "-Infinity" : "Infinity";
  return number(decimalOf(value, precision), precision, form, nullptr, 8);
}

int readNumber(std::string_view s, size_t& at) {
  int n = 0;
  auto [end, error] = std::from_chars(s.data() + at, s.data() + s.size(), n);
  if (error != std::errc()) throw FormatError("Input string was not in a correct format.");
  at = end - s.data();
  return n;
}

// What English asks for before a name, which then begins with a small letter: {0:a} is "an otter", {0:A} "An otter".
std::string named(std::string_view name, std::string_view form) {
  if (name.empty() || (form != "a" && form != "A")) return std::string(name);
  char first = name[0] >= 'A' && name[0] <= 'Z' ? char(name[0] - 'A' + 'a') : name[0];
  bool vowel = std::string_view("aeiou").find(first) != std::string_view::npos;
  return std::string(form) + (vowel ? "n " : " ") + first + std::string(name.substr(1));
}

}  // namespace

std::string Arg::enumText(const EnumInfo* info, int value) {
  const char* name = info ? info->nameOf(value) : nullptr;
  return name ? name : std::to_string(value);
}

Arg::Arg(const Value& value) {
  switch (value.kind()) {
    case Kind::None: break;
    case Kind::Bool: value_ = value.toBool(); break;
    case Kind::Int64: value_ = value.toWhole(); break;
    case Kind::Double: {
      double number = value.toDouble();
      // A number that survives the way through float is shown with 7 digits: a boxed 0.1f gives
      // 0.1, where 15 digits would give 0.100000001490116.
      if (double(float(number)) == number) {
        value_ = float(number);  // it was one before it was boxed
      } else {
        value_ = number;
      }
      break;
    }
    // Only a view, so the text inside value has to outlive this Arg.
    case Kind::Text: value_ = std::string_view(value.textOf()); break;
    case Kind::Object: value_ = std::string(value.toObject()->getClass()->name); break;
    default: value_ = value.describe();
  }
}

std::string Arg::text(std::string_view form) const {
  // Words behind the form count what the number counts: {0:N0|day|days} is "1 day" or "3 days".
  if (size_t one = form.find('|'), many = form.rfind('|'); one != many) {
    // Needs two bars: with one or none, both searches agree and the form is used whole. The word
    // goes by the finished text, so 1 in N0 takes the first word, but 1.00 in N2 the second.
    std::string number = text(form.substr(0, one));
    auto word = number == "1" ? form.substr(one + 1, many - one - 1) : form.substr(many + 1);
    return number + " " + std::string(word);
  }
  struct Visitor {
    std::string_view form;
    int bytes;
    std::string operator()(std::monostate) const { return {}; }
    std::string operator()(bool v) const { return v ? "True" : "False"; }
    // No int64_t has more than 19 digits, so with a precision of 20 general writes them all and
    // needs no exponent.
    std::string operator()(int64_t v) const { return number(decimalOf(v), 20, form, &v, bytes); }
    std::string operator()(float v) const { return real(v, 7, form); }
    std::string operator()(double v) const { return real(v, 15, form); }
    std::string operator()(std::string_view v) const { return named(v, form); }
    std::string operator()(const std::string& v) const { return named(v, form); }
  };
  return std::visit(Visitor{form, bytes_}, value_);
}

namespace {

// Fills the place that begins at i, and returns what comes behind it.
size_t fillPlace(std::string& out, std::string_view s, size_t i, std::span<const Arg> args) {
  // format sends single closing braces here, too, and they begin no place.
  if (s[i] == '}') throw FormatError("Input string was not in a correct format.");
  const int index = readNumber(s, ++i);
  if (index < 0 || index >= int(args.size())) {
    throw FormatError(
        "Index (zero based) must be greater than or equal to zero and less than the size of the argument list.");
  }
  int width = 0;
  constexpr int Widest = 1000;  // translators are strangers, too
  // A positive width puts the blanks in front, a negative one behind: 7 in {0,3} gets two blanks
  // before it, in {0,-3} two after it.
  if (i < s.size() && s[i] == ',') width = std::clamp(readNumber(s, ++i), -Widest, Widest);
  const size_t close = s.find('}', i);
  if (close == s.npos || (close > i && s[i] != ':')) throw FormatError("Input string was not in a correct format.");
  const std::string text = args[index].text(close > i ? s.substr(i + 1, close - i - 1) : std::string_view());
  // A text wider than its place gets no blanks and isn't cut.
  const size_t blanks = std::max(0, std::abs(width) - int(charCount(text)));
  if (width > 0) out.append(blanks, ' ');
  out += text;
  if (width < 0) out.append(blanks, ' ');
  return close + 1;
}

std::string format(std::string_view s, std::span<const Arg> args, bool strictly) {
  constexpr size_t Longest = 1 << 20;  // a place can be repeated thousands of times, and so can those in what it takes
  std::string out;
  out.reserve(s.size() + args.size() * 8);
  for (size_t i = 0; i < s.size();) {
    const char c = s[i];
    const bool isBrace = c == '{' || c == '}', isDouble = isBrace && i + 1 < s.size() && s[i + 1] == c;
    // Once out has reached Longest, places are no longer filled but copied as written.
    if (isBrace && !isDouble && out.size() < Longest) {
      try {
        // fillPlace adds to out only after everything that can raise a FormatError, and i changes
        // only on its return. After a failure the brace is therefore copied below, and the text
        // goes on right behind it.
        i = fillPlace(out, s, i, args);
        continue;
      } catch (const FormatError&) {
        if (strictly) throw;
      }
    }
    out += c;
    // A doubled brace stands for one, so {{0}} comes out as {0}.
    i += isDouble ? 2 : 1;
  }
  return out;
}

}  // namespace

// Definitions and translations come from strangers. A place that doesn't fit stays as they wrote it: an error would end
// whatever shows the text, up to the whole game.
std::string formatArgs(std::string_view s, std::span<const Arg> args) { return format(s, args, /*strictly=*/false); }
std::string formatStrictly(std::string_view s, std::span<const Arg> args) { return format(s, args, /*strictly=*/true); }

}  // namespace Tolvaran
