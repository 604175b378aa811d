/*
 * Reads and writes UTF-8 one character at a time, and turns it into UTF-16 and back. Counting,
 * cutting and decoding all go through nextChar, which moves the caller's position by at least one
 * byte, so that their loops end on broken input too. What comes back as a view points into the
 * caller's text and is good only as long as that text.
 */
#include "core/text/unicode.h"

#include <strings.h>

namespace Tolvaran {

char32_t nextChar(std::string_view text, size_t& at) {
  // Past the end this reads 0, which is no continuation byte, so a character cut off by the end of
  // the text counts as broken. Callers must keep `at` below the size, or they get a 0 that isn't
  // in the text.
  auto byte = [&](size_t i) { return i < text.size() ? uint8_t(text[i]) : 0; };
  uint8_t first = byte(at);
  int more = first < 0x80             ? 0
             : (first & 0xE0) == 0xC0 ? 1
             : (first & 0xF0) == 0xE0 ? 2
             : (first & 0xF8) == 0xF0 ? 3
                                      : -1;
  // The mask leaves the payload bits of the first byte. E4 B8 AD: more is 2, E4 & 0F gives 4, and
  // two rounds of six bits make it 0x138 and then 0x4E2D.
  char32_t c = more <= 0 ? first : first & (0x3F >> more);
  for (int i = 1; i <= more; ++i) {
    if ((byte(at + i) & 0xC0) != 0x80) more = -1;
    c = c << 6 | (byte(at + i) & 0x3F);
  }
  static constexpr char32_t least[] = {0, 0x80, 0x800, 0x10000};
  // Refuses overlong forms, surrogates and what lies beyond Unicode: C0 80 would give 0, less than
  // the 0x80 that two bytes must reach. `more` is tested first, as -1 is no index. Only one byte
  // is skipped, so a sound character right after a broken byte is still read.
  if (more < 0 || c < least[more] || c > 0x10FFFF || (c >= 0xD800 && c < 0xE000)) {
    ++at;
    return 0xFFFD;
  }
  at += more + 1;
  return c;
}

// Doesn't check c, so surrogates have to be replaced before, as fromUtf16 does.
void appendChar(std::string& text, char32_t c) {
  if (c < 0x80) {
    text += char(c);
  } else if (c < 0x800) {
    text += {char(0xC0 | c >> 6), char(0x80 | (c & 63))};
  } else if (c < 0x10000) {
    text += {char(0xE0 | c >> 12), char(0x80 | (c >> 6 & 63)), char(0x80 | (c & 63))};
  } else {
    text += {char(0xF0 | c >> 18), char(0x80 | (c >> 12 & 63)), char(0x80 | (c >> 6 & 63)), char(0x80 | (c & 63))};
  }
}

size_t charCount(std::string_view text) {
  size_t count = 0;
  for (size_t at = 0; at < text.size(); ++count) nextChar(text, at);
  return count;
}

std::string_view firstChars(std::string_view text, size_t count) {
  size_t at = 0;
  while (count-- > 0 && at < text.size()) nextChar(text, at);
  return text.substr(0, at);
}

std::u32string toChars(std::string_view text) {
  std::u32string chars;
  for (size_t at = 0; at < text.size();) chars += nextChar(text, at);
  return chars;
}

std::u16string toUtf16(std::string_view text) {
  std::u16string units;
  // Enough for any text: no character takes more units than it had bytes.
  units.reserve(text.size());
  for (size_t at = 0; at < text.size();) {
    char32_t c = nextChar(text, at);
    if (c < 0x10000) {
      units += char16_t(c);
    } else {
      // 0xD7C0 is 0xD800 less 0x40, the part that 0x10000 adds to c >> 10. U+1F600 becomes D83D
      // DE00.
      units += char16_t(0xD7C0 + (c >> 10));
      units += char16_t(0xDC00 + (c & 0x3FF));
    }
  }
  return units;
}

std::string fromUtf16(std::u16string_view units) {
  std::string text;
  for (size_t i = 0; i < units.size(); ++i) {
    char32_t c = units[i];
    bool high = c >= 0xD800 && c < 0xDC00, low = c >= 0xDC00 && c < 0xE000;
    // Only a high half followed by a low one makes a character; a half left alone becomes U+FFFD,
    // which keeps the result valid UTF-8.
    if (high && i + 1 < units.size() && units[i + 1] >= 0xDC00 && units[i + 1] < 0xE000) {
      c = 0x10000 + ((c - 0xD800) << 10) + (units[++i] - 0xDC00);
    } else if (high || low) {
      c = 0xFFFD;
    }
    appendChar(text, c);
  }
  return text;
}

std::string_view trimmed(std::string_view text, std::string_view blanks) {
  size_t from = text.find_first_not_of(blanks);
  if (from == text.npos) return {};
  return text.substr(from, text.find_last_not_of(blanks) + 1 - from);
}

std::string_view withoutMark(std::string_view text) { return text.starts_with("\xEF\xBB\xBF") ? text.substr(3) : text; }

bool isChinese(char32_t c) { return c >= 0x4E00 && c <= 0x9FBB; }

std::string lowerCase(std::string_view text) {
  std::string lower(text);
  // Bytes of longer characters are 0x80 or more and never fall between A and Z, so they stay
  // whole.
  for (char& c : lower)
    if (c >= 'A' && c <= 'Z') c += 'a' - 'A';
  return lower;
}

bool sameWord(std::string_view a, std::string_view b) {
  return a.size() == b.size() && strncasecmp(a.data(), b.data(), a.size()) == 0;
}

}  // namespace Tolvaran
