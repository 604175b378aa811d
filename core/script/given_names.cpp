#include "core/script/given_names.h"

#include <lua5.3/lua.hpp>
#include <set>

#include "core/log/log.h"
#include "core/script/limits.h"
#include "core/script/lua_env.h"

namespace Tolvaran {

std::string GivenNames::find(const std::function<bool(std::string_view)>& fits) {
  constexpr int Most = 20;
  lua_State* L = ScriptLimits::caller();
  for (int i = 1, count = L ? std::min(lua_gettop(L), Most) : 0; i <= count; ++i) {
    if (lua_isinteger(L, i))  // a number in place of a name reads as one
      if (const std::string number = std::to_string(lua_tointeger(L, i)); fits(number)) return number;
    size_t size = 0;
    const char* text = lua_type(L, i) == LUA_TSTRING ? lua_tolstring(L, i, &size) : nullptr;
    if (size > 0 && fits({text, size})) return {text, size};
  }
  return {};
}

bool GivenNames::isGiven(std::string_view name) {
  const bool isOfGame = name.starts_with('_');  // made when it is needed, or a sign between the game's own scripts
  return !name.empty() && !isOfGame && !find([&](std::string_view text) { return text == name; }).empty();
}

void GivenNames::miss(const Str& name, const std::string& lack) {
  missed = {name.str(), lack, ScriptLimits::authorAtWork(ScriptLimits::caller())};
}

// The first value is the object whose operation it is.
bool GivenNames::isNilGiven() {
  lua_State* L = ScriptLimits::caller();
  return L && lua_isnil(L, 2) && isByMod();
}

static std::set<std::string>& told() {
  static auto& all = *new std::set<std::string>;
  return all;
}

void GivenNames::tellAnew() { told().clear(); }

bool GivenNames::isByMod() {
  lua_State* L = ScriptLimits::caller();
  if (!L) return false;
  const bool isMain = lua_pushthread(L);
  lua_pop(L, 1);
  // The game's own scripts make no coroutines: whoever has made one doesn't stand in it.
  return !isMain || !ScriptLimits::placeOfAuthor(L).starts_with("Scripts/");
}

void GivenNames::tell(const std::string& lack, const std::function<std::string()>& hint) {
  constexpr size_t Most = 1000;
  std::string fault = ScriptLimits::placeOfAuthor(ScriptLimits::caller()) + lack;
  const bool isTyped = fault.starts_with("chunk:");  // in the console: whoever tries again wants an answer again
  if (!isTyped && (told().size() >= Most || !told().insert(fault).second)) return;
  fault += hint();  // takes long where there are many names
  KLog::Err("{0}", (LuaError::heard ? LuaError::heard(fault, "") : "") + fault);
}

}  // namespace Tolvaran
