#include "mods/script_texts.h"

#include <array>
#include <filesystem>
#include <lua5.3/lua.hpp>
#include <pugixml.hpp>

#include "core/files/file_util.h"
#include "core/json/json_reader.h"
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

// Why Lua can't read a text; empty if it can. Nothing is run.
std::string syntaxFault(const std::string& script) {
  static const std::unique_ptr<lua_State, void (*)(lua_State*)> lua(luaL_newstate(), lua_close);
  const bool reads = luaL_loadbufferx(lua.get(), script.data(), script.size(), "=script", "t") == LUA_OK;
  const std::string fault = reads ? "" : lua_tostring(lua.get(), -1);
  lua_settop(lua.get(), 0);
  return fault;
}
bool isScript(const std::string& text) { return syntaxFault(text).empty(); }

// Translations show where values go: {0}, {1:N0}. To Lua these would be tables.
std::string withoutPlaces(std::string_view text) {
  constexpr auto isOfForm = [](unsigned char c) { return std::isalnum(c) || c == '.' || c == '#' || c == '%'; };
  std::string plain;
  while (!text.empty()) {
    size_t end = text[0] == '{' ? text.find_first_not_of("0123456789", 1) : text.npos;
    if (end == 1) end = text.npos;
    if (end < text.size() && text[end] == ':')
      end = size_t(std::ranges::find_if_not(text.substr(end + 1), isOfForm) - text.begin());
    const bool isPlace = end < text.size() && text[end] == '}';
    plain += isPlace ? '0' : text[0];
    text.remove_prefix(isPlace ? end + 1 : 1);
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

bool runsAnything(pugi::xml_node node) {
  return mayRun(node.text().get()) ||
         std::ranges::any_of(node.attributes(), [](auto attribute) { return mayRun(attribute.value()); });
}

// Whatever stands in a member that is called after scripts counts as one, also what they have kept.
bool holdsScript(JsonReader& in, bool isOfScript = false) {
  constexpr auto isCalledAfterScripts = [](std::string_view name) {
    return std::ranges::any_of(std::array{"lua", "Lua", "Script", "ModSave"},
                               [&](std::string_view word) { return name.find(word) != name.npos; });
  };
  bool any = false;
  switch (in.peek()) {
    case JsonReader::Kind::Text: {
      const std::string text(in.text());
      return !text.empty() && (isOfScript || mayRun(text));
    }
    case JsonReader::Kind::Object:
      for (in.beginObject(); in.nextMember();) any |= holdsScript(in, isCalledAfterScripts(in.name()));
      return any;
    case JsonReader::Kind::Array:
      for (in.beginArray(); in.nextElement();) any |= holdsScript(in, isOfScript);
      return any;
    default: in.skip(); return false;
  }
}

// By its text: the game reads JSON from files of several kinds.
bool holdsScriptAsJson(std::string_view text) try {
  JsonReader in(text);
  return holdsScript(in);
} catch (const JsonError&) { return false; }  // then the game can't read it either

bool holdsScript(const std::filesystem::path& file) {
  const std::string extension = file.extension();
  constexpr std::string_view Harmless[] = {".png", ".jpg", ".jpeg", ".ogg", ".wav", ".ttf", ".otf", ".md"};
  if (std::ranges::find(Harmless, extension) != std::end(Harmless)) return false;
  const bool isTable = extension == ".txt" || extension.empty();  // a dictionary may have none
  if (extension != ".xml" && extension != ".json" && !isTable) return true;
  const std::string text = GFileUtil::ReadTXT(file.string(), true).value_or("");
  if (holdsScriptAsJson(text)) return true;
  if (isTable) {
    const std::string plain = replaceAll(replaceAll(replaceAll(text, "\\n", " "), "\\r", " "), "\\t", " ");
    for (auto line : splitText(plain, "\n"))
      if (std::ranges::any_of(splitText(line, "\t"), mayRun)) return true;
    return false;
  }
  struct Walker : pugi::xml_tree_walker {
    bool for_each(pugi::xml_node& node) override { return !runsAnything(node); }
  } walker;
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
  bool runs = text.find("GMod.") != text.npos || text.find("GameMain:") != text.npos;
  std::string unknown;
  const auto check = [&](std::string_view whose, std::initializer_list<std::string_view> helpers) {
    forEachCall(text, std::string(whose) + ":", [&](std::string_view operation) {
      runs = true;
      if (std::ranges::none_of(helpers, [&](auto helper) { return knows(helper, operation); }))
        unknown = formatText("{0} has no {1}", whose, operation);
    });
  };
  check("me", {"Tolvaran.NpcLuaHelper", "Tolvaran.PlantLuaHelper"});
  check("world", {"Tolvaran.WorldLuaHelper"});
  if (!runs) return {};
  const std::string script(text);  // a result is a statement, a condition an expression
  return isScript("return " + script) || isScript(script) ? unknown : syntaxFault(script);
}

// Whatever does something gives a value to a name, calls a function or goes round in a loop, and reads as a script in
// one of the ways in which the game runs texts: as statements, as a value, or as the first of several values.
bool mayRun(std::string_view text) {
  constexpr size_t Longest = 10'000;        // reading a script can take long
  constexpr std::string_view Tag = "lua=";  // also inside of other marks, which may leave it over
  const auto isLetter = [](char a, char b) { return std::tolower(static_cast<unsigned char>(a)) == b; };
  if (std::ranges::search(text, Tag, isLetter)) return true;
  const std::string plain = withoutPlaces(trimmed(text));
  if (plain.find('=') == plain.npos && !goesRound(plain) && !callsAnything(plain)) return false;
  if (plain.size() > Longest) return true;
  return isScript(plain) || isScript("return " + plain) || isScript("return ({" + plain + "\n})[1]");
}

bool holdsScripts(const std::string& folder) {
  bool any = false;
  try {
    Allowance::use(folder, [&] {
      std::error_code ignored;
      for (auto& entry : std::filesystem::recursive_directory_iterator(folder, ignored))
        if (entry.is_regular_file(ignored) && holdsScript(entry.path())) {
          KLog::Dbg("{0} holds a script", entry.path().string());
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

}  // namespace Tolvaran
