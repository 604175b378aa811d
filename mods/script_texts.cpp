#include "mods/script_texts.h"

#include <lua5.3/lua.hpp>
#include <regex>

#include "core/object/class.h"
#include "core/text/format.h"

namespace Tolvaran {

namespace {

// Conditions are expressions, results are statements. Nothing is run.
std::string syntaxFault(const std::string& text) {
  const std::unique_ptr<lua_State, void (*)(lua_State*)> lua(luaL_newstate(), lua_close);
  const auto reads = [&](const std::string& script) {
    return luaL_loadbufferx(lua.get(), script.data(), script.size(), "=script", "t") == LUA_OK;
  };
  if (!lua || reads("return " + text) || reads(text)) return {};
  return lua_tostring(lua.get(), -1);
}

bool knows(std::string_view helper, const std::string& operation) {
  const Class* known = findClass(helper);
  return !known || known->findMethod(operation);
}

}  // namespace

std::string faultOfScriptText(std::string_view text) {
  static const std::regex script(R"(\b(me|world):(\w+)[("]|\bGMod\.|\bGameMain:)");
  const std::string whole(text);
  if (whole.find("[lua=") != whole.npos || !std::regex_search(whole, script)) return {};
  if (auto fault = syntaxFault(whole); !fault.empty()) return fault;
  for (std::sregex_iterator call(whole.begin(), whole.end(), script), end; call != end; ++call) {
    const std::string whose = (*call)[1], operation = (*call)[2];
    const bool known = whose.empty() || (whose == "world" ? knows("Tolvaran.WorldLuaHelper", operation)
                                                          : knows("Tolvaran.NpcLuaHelper", operation) ||
                                                                knows("Tolvaran.PlantLuaHelper", operation));
    if (!known) return formatText("{0} has no {1}", whose, operation);
  }
  return {};
}

}  // namespace Tolvaran
