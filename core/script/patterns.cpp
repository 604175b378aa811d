/*
 * Puts its own find, match, gmatch and gsub into Lua's string table, with a backtracking matcher
 * that counts its steps, so that the script's limits are looked at even in the middle of one long
 * match. Matcher walks the pattern's text directly. Its at() tries a single starting place, and
 * the callers move that place along the text themselves. The captures of a match stay in the
 * Matcher until the next at() clears them, so they have to be pushed before that.
 */
#include "core/script/patterns.h"

#include <cctype>
#include <cstring>

#include "core/script/binding.h"

namespace Tolvaran::Lua {

namespace {

constexpr char Escape = '%';
// DeepestCalls bounds how far match() may nest, and so how much of the C stack a pattern can use.
constexpr int MostCaptures = 32, DeepestCalls = 200;
constexpr size_t StepsBetweenLooks = 1 << 20;

class Matcher {
 public:
  // Keeps pointers and copies nothing, so the text and the pattern must stay alive in Lua as long
  // as the matcher is used.
  Matcher(lua_State* L, const char* text, size_t size, const char* pattern, size_t patternSize)
      : L_(L), text_(text), end_(text + size), patternEnd_(pattern + patternSize) {}

  // Where the match that begins here ends, or null.
  const char* at(const char* s, const char* pattern) {
    // steps_ isn't reset here: many short attempts on a long text add up to a look at the limits
    // just like one long attempt.
    count_ = 0;
    calls_ = DeepestCalls;
    return match(s, pattern);
  }
  const char* end() const { return end_; }
  // So many characters are about to be read. Nothing else would end what reads without an end.
  void spend(ptrdiff_t steps) {
    // Looks at the limits after about a million steps (1 << 20), which keeps the look itself
    // cheap.
    if ((steps_ += size_t(steps)) < StepsBetweenLooks) return;
    steps_ = 0;
    linkOf(L_).limits.check(L_);
  }

  // All captures, or the whole match if there are none and `whole` is given.
  int pushCaptures(const char* whole, const char* wholeEnd) {
    // search() passes null for find, which has already pushed two positions and wants nothing more
    // if the pattern has no captures.
    int count = count_ == 0 && whole ? 1 : count_;
    luaL_checkstack(L_, count, "too many captures");
    for (int i = 0; i < count; ++i) pushCapture(i, whole, wholeEnd);
    return count;
  }
  void pushCapture(int i, const char* whole, const char* wholeEnd) {
    // Index 0 stands for the whole match if there are no captures, so "%1" works in a replacement
    // for a pattern without brackets. Higher indexes are errors.
    if (i >= count_) {
      if (i != 0) luaL_error(L_, "invalid capture index %%%d", i + 1);
      lua_pushlstring(L_, whole, size_t(wholeEnd - whole));
    } else if (captures_[i].size == Position) {
      // Positions count from 1, as everywhere in Lua: "()" at the very beginning gives 1.
      lua_pushinteger(L_, captures_[i].start - text_ + 1);
    } else {
      if (captures_[i].size == Open) luaL_error(L_, "unfinished capture");
      lua_pushlstring(L_, captures_[i].start, size_t(captures_[i].size));
    }
  }

 private:
  // Negative, so that they can't be mistaken for the length of a finished capture, which may be 0.
  static constexpr ptrdiff_t Open = -1, Position = -2;
  struct Capture {
    const char* start;
    ptrdiff_t size;
  };

  // A capital letter turns the class round: %D is all but digits. What is no class letter stands
  // for itself, so "%." fits just a dot. Callers pass c as 0 to 255, which the ctype functions
  // need.
  static bool isOfClass(int c, int letter) {
    bool is;
    switch (tolower(letter)) {
      case 'a': is = isalpha(c); break;
      case 'c': is = iscntrl(c); break;
      case 'd': is = isdigit(c); break;
      case 'g': is = isgraph(c); break;
      case 'l': is = islower(c); break;
      case 'p': is = ispunct(c); break;
      case 's': is = isspace(c); break;
      case 'u': is = isupper(c); break;
      case 'w': is = isalnum(c); break;
      case 'x': is = isxdigit(c); break;
      case 'z': is = c == 0; break;
      default: return letter == c;
    }
    return isupper(letter) ? !is : is;
  }

  // The set stands between `p`, its opening bracket, and `last`, the closing one.
  static bool isInSet(int c, const char* p, const char* last) {
    auto byte = [](const char* at) { return int(uint8_t(*at)); };
    const bool wanted = p[1] != '^';
    if (!wanted) ++p;
    while (++p < last) {
      if (*p == Escape) {
        if (isOfClass(c, byte(++p))) return wanted;
      } else if (p[1] == '-' && p + 2 < last) {
        // In "[a-f]" the range ends before the closing bracket and is taken as one. In "[a-]"
        // nothing follows the '-' but the bracket, so both characters stand for themselves.
        if (byte(p) <= c && c <= byte(p + 2)) return wanted;
        p += 2;
      } else if (byte(p) == c) {
        return wanted;
      }
    }
    return !wanted;
  }

  // Behind the one character, class or set that begins here.
  const char* behindItem(const char* p) {
    const char* behind = endOfItem(p);
    spend(behind - p);
    return behind;
  }
  const char* endOfItem(const char* p) const {
    char first = *p++;
    if (first == Escape) {
      if (p == patternEnd_) luaL_error(L_, "malformed pattern (ends with '%%')");
      return p + 1;
    }
    if (first != '[') return p;
    if (*p == '^') ++p;
    // The first character is taken before a ']' is looked for, so "[]]" is a set that holds just
    // the bracket. The end is tested on each round, since a set may be left unclosed.
    do {
      if (p == patternEnd_) luaL_error(L_, "malformed pattern (missing ']')");
      if (*p++ == Escape && p < patternEnd_) ++p;
    } while (*p != ']');
    return p + 1;
  }

  // Costs as many steps as the item is long, because a set may be read to its end for each
  // character.
  bool fits(const char* s, const char* p, const char* behind) {
    spend(behind - p);
    if (s >= end_) return false;
    const int c = uint8_t(*s);
    switch (*p) {
      case '.': return true;
      case Escape: return isOfClass(c, uint8_t(p[1]));
      case '[': return isInSet(c, p, behind - 1);
      default: return uint8_t(*p) == c;
    }
  }

  // Counts how many calls are open, not how many were made: the step is given back on return. The
  // 201st nested call raises the error.
  const char* match(const char* s, const char* p) {
    if (calls_-- == 0) luaL_error(L_, "pattern too complex");
    const char* found = go(s, p);
    ++calls_;
    return found;
  }

  // Returns where the match ends, or null. Items with just one way to go on are handled in the
  // loop and cost no nesting; match() is called only where another way may have to be tried or a
  // capture undone.
  const char* go(const char* s, const char* p) {
    while (p != patternEnd_) {
      spend(1);
      if (*p == '(') return p[1] == ')' ? begin(s, p + 2, Position) : begin(s, p + 1, Open);
      if (*p == ')') return close(s, p + 1);
      // Only a '$' at the very end is an anchor. Elsewhere it is an ordinary character.
      if (*p == '$' && p + 1 == patternEnd_) return s == end_ ? s : nullptr;
      if (*p == Escape && p[1] == 'b') {
        if (!(s = balanced(s, p + 2))) return nullptr;
        p += 4;
        continue;
      }
      if (*p == Escape && p[1] == 'f') {
        p += 2;
        if (*p != '[') luaL_error(L_, "missing '[' after '%%f' in pattern");
        const char* behind = behindItem(p);
        // Beyond either end of the text a zero byte is assumed, so "%f[%a]" fits before the first
        // letter of "cat", and "%f[%A]" behind its last one.
        const int before = s == text_ ? 0 : uint8_t(s[-1]), here = s == end_ ? 0 : uint8_t(*s);
        if (isInSet(before, p, behind - 1) || !isInSet(here, p, behind - 1)) return nullptr;
        p = behind;
        continue;
      }
      if (*p == Escape && isdigit(uint8_t(p[1]))) {
        if (!(s = sameAgain(s, p[1]))) return nullptr;
        p += 2;
        continue;
      }
      const char* behind = behindItem(p);
      const char times = behind == patternEnd_ ? '\0' : *behind;
      if (times == '*') return most(s, p, behind);
      if (times == '+') return fits(s, p, behind) ? most(s + 1, p, behind) : nullptr;
      if (times == '-') return least(s, p, behind);
      const bool here = fits(s, p, behind);
      // First with the character, then without it. The second way needs no call, as nothing is
      // left to come back to.
      if (times == '?') {
        if (here)
          if (const char* found = match(s + 1, behind + 1)) return found;
        p = behind + 1;
        continue;
      }
      if (!here) return nullptr;
      ++s;
      p = behind;
    }
    return s;
  }

  // Takes as many as fit, then gives them back one by one. For "a*ab" on "aaab" it takes three,
  // finds no "ab" behind them, gives one back and matches up to the end.
  const char* most(const char* s, const char* p, const char* behind) {
    ptrdiff_t count = 0;
    while (fits(s + count, p, behind)) ++count;
    for (; count >= 0; --count)
      if (const char* found = match(s + count, behind + 1)) return found;
    return nullptr;
  }
  // Tries the rest first and takes one more character only if that fails. It ends at the latest
  // with the text, where fits() is false.
  const char* least(const char* s, const char* p, const char* behind) {
    for (;; ++s) {
      if (const char* found = match(s, behind + 1)) return found;
      if (!fits(s, p, behind)) return nullptr;
    }
  }

  const char* begin(const char* s, const char* p, ptrdiff_t size) {
    if (count_ >= MostCaptures) luaL_error(L_, "too many captures");
    // Captures are numbered by their opening brackets. If the rest fails, the slot is given back
    // for the next attempt.
    captures_[count_++] = {s, size};
    const char* found = match(s, p);
    if (!found) --count_;
    return found;
  }
  const char* close(const char* s, const char* p) {
    // Closes the innermost one still open. In "((a)b)" the first ')' closes the second capture;
    // the next one skips that and closes the first.
    int last = count_ - 1;
    while (last >= 0 && captures_[last].size != Open) --last;
    if (last < 0) luaL_error(L_, "invalid pattern capture");
    captures_[last].size = s - captures_[last].start;
    const char* found = match(s, p);
    // Open again, so that another attempt can close it at another place.
    if (!found) captures_[last].size = Open;
    return found;
  }
  const char* sameAgain(const char* s, char digit) {
    const int i = digit - '1';
    // "%0" gives -1 and is refused here, as is a capture that refers to itself before it is
    // closed.
    if (i < 0 || i >= count_ || captures_[i].size == Open) luaL_error(L_, "invalid capture index %%%d", i + 1);
    const ptrdiff_t size = captures_[i].size;
    if (size == Position) return nullptr;
    spend(size);
    return end_ - s >= size && !memcmp(captures_[i].start, s, size_t(size)) ? s + size : nullptr;
  }
  const char* balanced(const char* s, const char* p) {
    if (p >= patternEnd_ - 1) luaL_error(L_, "malformed pattern (missing arguments to '%%b')");
    if (s >= end_ || *s != *p) return nullptr;
    for (int depth = 1; ++s < end_;) {
      spend(1);
      // The closing character is asked for first, so with two equal ones, as in "%b''", the next
      // quote ends the match. With "%b()" on "(a(b)c)" the depth goes 1, 2, 1, 0.
      if (*s == p[1]) {
        if (--depth == 0) return s + 1;
      } else if (*s == *p) {
        ++depth;
      }
    }
    return nullptr;
  }

  lua_State* L_;
  const char *text_, *end_, *patternEnd_;
  int count_ = 0, calls_ = 0;
  size_t steps_ = 0;
  Capture captures_[MostCaptures];
};

int search(lua_State* L, bool find) {
  size_t size, patternSize;
  const char* text = luaL_checklstring(L, 1, &size);
  const char* pattern = luaL_checklstring(L, 2, &patternSize);
  lua_Integer from = luaL_optinteger(L, 3, 1);
  // Counts from the end: with 5 characters, -2 becomes 4, and -9 becomes 0 and then 1. The
  // unsigned subtraction can't overflow, even for the smallest integer.
  if (from < 0) from = lua_Unsigned(0) - lua_Unsigned(from) > size ? 0 : lua_Integer(size) + from + 1;
  if (from < 1) from = 1;
  // One place behind the last character is still allowed, as an empty match can stand there.
  if (from > lua_Integer(size) + 1) return lua_pushnil(L), 1;
  const char* s = text + from - 1;
  if (find && (lua_toboolean(L, 4) ||
               std::string_view(pattern, patternSize).find_first_of("^$*+?.([%-") == std::string_view::npos)) {
    auto found = static_cast<const char*>(memmem(s, size_t(text + size - s), pattern, patternSize));
    if (!found) return lua_pushnil(L), 1;
    lua_pushinteger(L, found - text + 1);
    lua_pushinteger(L, found - text + lua_Integer(patternSize));
    return 2;
  }
  Matcher matcher(L, text, size, pattern, patternSize);
  // The matcher must be made before the '^' is skipped, since it finds the pattern's end from its
  // beginning and full size.
  const bool anchored = *pattern == '^';
  if (anchored) ++pattern;
  do {
    if (const char* end = matcher.at(s, pattern)) {
      if (!find) return matcher.pushCaptures(s, end);
      lua_pushinteger(L, s - text + 1);
      lua_pushinteger(L, end - text);
      return matcher.pushCaptures(nullptr, nullptr) + 2;
    }
  } while (s++ < matcher.end() && !anchored);
  return lua_pushnil(L), 1;
}
int find(lua_State* L) { return search(L, true); }
int match(lua_State* L) { return search(L, false); }

// One step of string.gmatch. The upvalues are the text, the pattern, where to go on, and where the last match ended (a
// match there again would be empty).
int nextMatch(lua_State* L) {
  size_t size, patternSize;
  const char* text = lua_tolstring(L, lua_upvalueindex(1), &size);
  const char* pattern = lua_tolstring(L, lua_upvalueindex(2), &patternSize);
  const lua_Integer last = lua_tointeger(L, lua_upvalueindex(4));
  Matcher matcher(L, text, size, pattern, patternSize);
  // The '^' isn't skipped here as in search(), so in gmatch it stands for itself.
  for (const char* s = text + lua_tointeger(L, lua_upvalueindex(3)); s <= matcher.end(); ++s) {
    const char* end = matcher.at(s, pattern);
    // With "a*" on "ab" the first match ends at 1. The empty one at 1 is passed over, and the next
    // is the empty one at 2.
    if (!end || end - text == last) continue;
    lua_pushinteger(L, end - text);
    lua_copy(L, -1, lua_upvalueindex(3));
    lua_replace(L, lua_upvalueindex(4));
    return matcher.pushCaptures(s, end);
  }
  return 0;
}
int eachMatch(lua_State* L) {
  luaL_checkstring(L, 1);
  luaL_checkstring(L, 2);
  // These two and the numbers below become the four upvalues in the order that nextMatch() reads.
  // No match ends at -1, so an empty one at the very beginning counts.
  lua_settop(L, 2);
  lua_pushinteger(L, 0);
  lua_pushinteger(L, -1);
  lua_pushcclosure(L, nextMatch, 4);
  return 1;
}

void addTemplate(lua_State* L, luaL_Buffer& out, Matcher& matcher, const char* s, const char* end) {
  size_t size;
  const char* text = lua_tolstring(L, 3, &size);
  matcher.spend(ptrdiff_t(size));
  for (size_t i = 0; i < size; ++i) {
    if (text[i] != Escape) {
      luaL_addchar(&out, text[i]);
      continue;
    }
    // Behind a lone '%' at the end Lua's closing zero byte is read, which is no digit and raises
    // the error below.
    const char c = text[++i];
    if (c == Escape) {
      luaL_addchar(&out, c);
    } else if (c == '0') {
      luaL_addlstring(&out, s, size_t(end - s));
    } else {
      if (!isdigit(uint8_t(c))) luaL_error(L, "invalid use of '%c' in replacement string", Escape);
      matcher.pushCapture(c - '1', s, end);
      luaL_tolstring(L, -1, nullptr);  // a position becomes a text
      lua_remove(L, -2);
      luaL_addvalue(&out);
    }
  }
}

// A function gets all captures, a table is asked for the first one only, and a string or number is
// a template.
void addReplacement(lua_State* L, luaL_Buffer& out, Matcher& matcher, const char* s, const char* end) {
  switch (lua_type(L, 3)) {
    case LUA_TFUNCTION:
      lua_pushvalue(L, 3);
      lua_call(L, matcher.pushCaptures(s, end), 1);
      break;
    case LUA_TTABLE:
      matcher.pushCapture(0, s, end);
      lua_gettable(L, 3);
      break;
    default: return addTemplate(L, out, matcher, s, end);
  }
  // Nil or false leaves the match as it was in the text, but replaceAll() has counted it all the
  // same.
  if (!lua_toboolean(L, -1)) {
    lua_pop(L, 1);
    lua_pushlstring(L, s, size_t(end - s));
  } else if (!lua_isstring(L, -1)) {
    luaL_error(L, "invalid replacement value (a %s)", luaL_typename(L, -1));
  }
  luaL_addvalue(&out);
}

int replaceAll(lua_State* L) {
  size_t size, patternSize;
  const char* s = luaL_checklstring(L, 1, &size);
  const char* pattern = luaL_checklstring(L, 2, &patternSize);
  const int kind = lua_type(L, 3);
  // No text can have more matches than this: the empty pattern fits "abc" four times, once before
  // each character and once at the end.
  const lua_Integer most = luaL_optinteger(L, 4, lua_Integer(size) + 1);
  luaL_argcheck(L, kind == LUA_TNUMBER || kind == LUA_TSTRING || kind == LUA_TFUNCTION || kind == LUA_TTABLE, 3,
                "string/function/table expected");
  Matcher matcher(L, s, size, pattern, patternSize);
  const bool anchored = *pattern == '^';
  if (anchored) ++pattern;
  luaL_Buffer out;
  luaL_buffinit(L, &out);
  lua_Integer count = 0;
  for (const char* last = nullptr; count < most;) {
    const char* end = matcher.at(s, pattern);
    // With "%w*" on "abc" the whole text is replaced first. The empty match at 3 then ends where
    // the last one did, so it is dropped and the count stays 1.
    if (end && end != last) {
      ++count;
      addReplacement(L, out, matcher, s, end);
      s = last = end;
    } else if (s < matcher.end()) {
      luaL_addchar(&out, *s++);
    } else {
      break;
    }
    if (anchored) break;
  }
  // Whatever wasn't looked at, because of the '^' or the given maximum, is added unchanged.
  luaL_addlstring(&out, s, size_t(matcher.end() - s));
  luaL_pushresult(&out);
  lua_pushinteger(L, count);
  return 2;
}

}  // namespace

// Needs the string library to be open already, as it replaces four functions in that table and
// leaves the others. Calls like s:find() reach the new ones too, since strings look up their
// methods there.
void openPatterns(lua_State* L) {
  const luaL_Reg functions[] = {
      {"find", find}, {"match", match}, {"gmatch", eachMatch}, {"gsub", replaceAll}, {nullptr, nullptr}};
  lua_getglobal(L, "string");
  luaL_setfuncs(L, functions, 0);
  lua_pop(L, 1);
}

}  // namespace Tolvaran::Lua
