#include "mods/script_texts.h"

#include <lua5.3/lua.hpp>

#include "core/object/class.h"
#include "core/text/format.h"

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

}  // namespace Tolvaran
