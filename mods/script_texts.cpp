#include "mods/script_texts.h"

#include <filesystem>
#include <lua5.3/lua.hpp>
#include <pugixml.hpp>

#include "core/files/file_util.h"
#include "core/log/log.h"
#include "core/object/class.h"
#include "core/script/allowance.h"
#include "core/text/convert.h"
#include "core/text/format.h"
#include "core/text/string_util.h"

namespace Tolvaran {

namespace {

bool isOfName(char c) { return std::isalnum(static_cast<unsigned char>(c)) || c == '_'; }

// Hands over the name behind each `start` that is no end of a longer name, as far as it is a call.
void forEachCall(std::string_view text, std::string_view start, const std::function<void(std::string_view)>& use) {
  for (size_t at = text.find(start); at != text.npos; at = text.find(start, at + 1)) {
    if (at > 0 && isOfName(text[at - 1])) continue;
    const std::string_view rest = text.substr(at + start.size());
    const auto end = std::ranges::find_if_not(rest, isOfName);
    if (end != rest.begin() && end != rest.end() && (*end == '(' || *end == '"'))
      use(rest.substr(0, size_t(end - rest.begin())));
  }
}

// Conditions are expressions, results are statements. Nothing is run.
std::string syntaxFault(const std::string& text) {
  const std::unique_ptr<lua_State, void (*)(lua_State*)> lua(luaL_newstate(), lua_close);
  const auto reads = [&](const std::string& script) {
    return luaL_loadbufferx(lua.get(), script.data(), script.size(), "=script", "t") == LUA_OK;
  };
  if (!lua || reads("return " + text) || reads(text)) return {};
  return lua_tostring(lua.get(), -1);
}

// Translations show where values go: {0}, {1:N0}. To Lua these would be tables.
std::string withoutPlaces(std::string_view text) {
  std::string plain;
  while (!text.empty()) {
    const size_t close = text[0] == '{' && text.size() > 1 && std::isdigit(static_cast<unsigned char>(text[1]))
                             ? text.find_first_of("}(){\"'", 1)
                             : text.npos;
    const bool isPlace = close != text.npos && text[close] == '}';
    plain += isPlace ? '0' : text[0];
    text.remove_prefix(isPlace ? close + 1 : 1);
  }
  return plain;
}

// "Sword (old)" and "Insert \"he\"" read as calls, but nothing that a text could call has such a name.
bool callsAnything(std::string_view text) {
  constexpr std::string_view Words[] = {"and", "or", "not", "in", "return", "then", "else", "do"};
  for (size_t at = 0; at < text.size(); ++at) {
    const char sign = text[at];
    if (sign == '[' && !text.substr(at + 1).starts_with('[') && !text.substr(at + 1).starts_with('=')) continue;
    if (std::string_view("({\"'[").find(sign) == std::string_view::npos) continue;
    const std::string_view before = trimmed(text.substr(0, at));
    size_t from = before.size();
    while (from > 0 && isOfName(before[from - 1])) --from;
    const std::string_view name = before.substr(from), front = trimmed(before.substr(0, from));
    const bool isMember = front.ends_with('.') || front.ends_with(':');
    const bool isPlainName = !name.empty() && !isMember && std::isupper(static_cast<unsigned char>(name[0]));
    const bool isCalled = name.empty()
                              ? !before.empty() && std::string_view(")]}\"'").find(before.back()) != before.npos
                              : !isPlainName && std::ranges::find(Words, name) == std::end(Words);
    if (isCalled) return true;
    if (sign == '"' || sign == '\'') at = std::min(text.find(sign, at + 1), text.size() - 1);
  }
  return false;
}

bool goesRound(std::string_view text) {
  constexpr std::string_view Loops[] = {"while", "repeat", "for", "goto"};
  for (size_t at = 0; at < text.size(); ++at) {
    if (text[at] == '"' || text[at] == '\'') at = text.find(text[at], at + 1);
    if (at == text.npos) return false;
    size_t end = at;
    while (end < text.size() && isOfName(text[end])) ++end;
    if (std::ranges::find(Loops, text.substr(at, end - at)) != std::end(Loops)) return true;
    at = std::max(at, end);
  }
  return false;
}

bool holdsMore(pugi::xml_node node, bool numbersToo) {
  constexpr double Small = 1000;  // it may be a word, as that of a year
  for (pugi::xml_attribute attribute : node.attributes())
    if (mayRun(attribute.value())) return true;
  const char* text = node.text().get();
  return mayRun(text) || (numbersToo && std::abs(toValue<double>(text)) > Small);
}

// Whether a member of the JSON text is called after scripts. Nobody writes plain letters by their numbers but to hide
// one.
bool namesScript(std::string_view text) {
  for (std::string_view word : {"lua", "Lua", "Script"})
    for (size_t at = 0; (at = text.find(word, at)) != text.npos; ++at) {
      const size_t end = text.find('"', at);
      if (end != text.npos && trimmed(text.substr(end + 1, 100)).starts_with(':')) return true;
    }
  return text.find("\\u00") != text.npos;
}

bool holdsScript(const std::filesystem::path& file, bool numbersToo) {
  const std::string extension = file.extension();
  if (extension == ".lua") return true;
  if (extension != ".xml" && extension != ".txt" && extension != ".json") return false;
  const std::string text = GFileUtil::ReadTXT(file.string(), true).value_or("");
  if (extension == ".json") return namesScript(text);
  if (extension == ".txt") {
    const std::string plain = replaceAll(replaceAll(replaceAll(text, "\\n", " "), "\\r", " "), "\\t", " ");
    for (auto line : splitText(plain, "\n"))
      if (std::ranges::any_of(splitText(line, "\t"), mayRun)) return true;
    return false;
  }
  struct Walker : pugi::xml_tree_walker {
    bool numbersToo;
    bool for_each(pugi::xml_node& node) override { return !holdsMore(node, numbersToo); }
  } walker;
  walker.numbersToo = numbersToo;
  pugi::xml_document document;
  return document.load_buffer(text.data(), text.size(), pugi::parse_default, pugi::encoding_utf8) &&
         !document.traverse(walker);
}

bool knows(std::string_view helper, std::string_view operation) {
  const Class* known = findClass(helper);
  return !known || known->findMethod(operation);
}

}  // namespace

std::string faultOfScriptText(std::string_view text) {
  if (text.find("[lua=") != text.npos) return {};  // a text for players, with values in it
  bool isScript = text.find("GMod.") != text.npos || text.find("GameMain:") != text.npos;
  std::string unknown;
  const auto check = [&](std::string_view whose, std::initializer_list<std::string_view> helpers) {
    forEachCall(text, std::string(whose) + ":", [&](std::string_view operation) {
      isScript = true;
      if (std::ranges::none_of(helpers, [&](auto helper) { return knows(helper, operation); }))
        unknown = formatText("{0} has no {1}", whose, operation);
    });
  };
  check("me", {"Tolvaran.NpcLuaHelper", "Tolvaran.PlantLuaHelper"});
  check("world", {"Tolvaran.WorldLuaHelper"});
  if (!isScript) return {};
  const std::string fault = syntaxFault(std::string(text));
  return fault.empty() ? unknown : fault;
}

// Whatever does something calls a function or goes round in a loop, and reads as a script in one of the ways in which
// the game runs texts: as statements, as a value, or as the first of several values.
bool mayRun(std::string_view text) {
  constexpr size_t Longest = 10'000;  // reading a script can take long
  constexpr std::string_view Tag = "[lua";
  const auto isLetter = [](char a, char b) { return std::tolower(static_cast<unsigned char>(a)) == b; };
  if (std::ranges::search(text, Tag, isLetter)) return true;
  const std::string plain = withoutPlaces(trimmed(text));
  if (!goesRound(plain) && !callsAnything(plain)) return false;
  if (plain.size() > Longest) return true;
  static const std::unique_ptr<lua_State, void (*)(lua_State*)> lua(luaL_newstate(), lua_close);
  const auto reads = [&](const std::string& script) {
    const bool isScript = luaL_loadbufferx(lua.get(), script.data(), script.size(), "=script", "t") == LUA_OK;
    lua_settop(lua.get(), 0);
    return isScript;
  };
  return reads(plain) || reads("return " + plain) || reads("return ({" + plain + "\n})[1]");
}

static bool holdsAny(const std::string& folder, bool numbersToo) {
  bool any = false;
  try {
    Allowance::use(folder, [&] {
      std::error_code ignored;
      for (auto& entry : std::filesystem::recursive_directory_iterator(folder, ignored))
        if (entry.is_regular_file(ignored) && holdsScript(entry.path(), numbersToo)) {
          KLog::Dbg("{0} holds more than words", entry.path().string());
          any = true;
          return;
        }
    });
  } catch (const std::exception& e) {
    KLog::Warn("{0}", e.what());
    return true;
  }
  return any;
}
bool holdsScripts(const std::string& folder) { return holdsAny(folder, false); }
bool holdsMoreThanWords(const std::string& folder) { return holdsAny(folder, true); }

}  // namespace Tolvaran
