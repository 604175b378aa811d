#pragma once
// Texts are UTF-8. Lengths that a player sees, and digests of saves, count characters or UTF-16 units instead.
#include <string>
#include <string_view>

namespace Tolvaran {

// Reads the character at `at` and steps over it; a broken byte reads as U+FFFD.
char32_t nextChar(std::string_view text, size_t& at);
void appendChar(std::string& text, char32_t c);

size_t charCount(std::string_view text);
std::string_view firstChars(std::string_view text, size_t count);
std::u32string toChars(std::string_view text);
std::u16string toUtf16(std::string_view text);
std::string fromUtf16(std::u16string_view units);

std::string_view trimmed(std::string_view text, std::string_view blanks = " \t\r\n\v\f");
std::string_view withoutMark(std::string_view text);  // drops a leading byte-order mark
bool isChinese(char32_t c);
std::string lowerCase(std::string_view text);           // Latin letters only
bool sameWord(std::string_view a, std::string_view b);  // whatever the case of Latin letters

}  // namespace Tolvaran
