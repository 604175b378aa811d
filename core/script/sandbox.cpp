#include "core/script/sandbox.h"

#include "core/log/log.h"
#include "core/script/before_call.h"
#include "core/script/binding.h"
#include "core/script/patterns.h"
#include "core/tables/members.h"

namespace Tolvaran {

namespace {

// A library must also leave package.loaded, where `require` would find it. Bytecode can break out of any sandbox. What
// runs on and on without an instruction of Lua can't be ended, so a function that yields code is called by one.
constexpr const char* Sandbox = R"(
for _, library in ipairs{"io", "os", "debug"} do _G[library], package.loaded[library] = nil end
dofile, loadfile, string.dump = nil
package.loadlib, package.searchpath, package.cpath, package.path = nil
package.searchers = {}

local loadAnything, type, sub = load, type, string.sub
function load(chunk, name, _, ...)
  -- The limits know each script by its file. A text can't pass for one: errors call it [string "NAME"].
  while type(name) == "string" and (sub(name, 1, 1) == "=" or sub(name, 1, 1) == "@") do name = sub(name, 2) end
  local text, more, behind = chunk, nil, 1
  if type(chunk) == "function" then
    name = name or '(load)'  -- Lua's own name for it would pass for that of a file
    chunk, more = "", chunk
  elseif type(chunk) == "string" then
    name = name or chunk
  end
  if type(chunk) == "string" then  -- in pieces, between which the limits are looked at
    text = function()
      if more and behind > #chunk then
        local new = more()
        if type(new) ~= "string" then return new end
        chunk, behind = new, 1
      end
      local from = behind
      behind = behind + 4096
      return sub(chunk, from, behind - 1)
    end
  end
  return loadAnything(text, name, "t", ...)
end
)";

// Finalizers run where nothing can end them, and see objects that are gone.
int setMetatable(lua_State* L) {
  luaL_checktype(L, 1, LUA_TTABLE);
  luaL_argcheck(L, lua_isnoneornil(L, 2) || lua_istable(L, 2), 2, "nil or table expected");
  lua_settop(L, 2);
  if (luaL_getmetafield(L, 1, "__metatable") != LUA_TNIL) return luaL_error(L, "cannot change a protected metatable");
  if (lua_istable(L, 2)) {
    lua_pushliteral(L, "__gc");
    if (lua_rawget(L, 2) != LUA_TNIL) return luaL_error(L, "scripts can't have finalizers");
    lua_pop(L, 1);
  }
  if (lua_istable(L, 2)) Lua::linkOf(L).limits.garbage.note(L, 1, 2);
  lua_setmetatable(L, 1);
  return 1;
}

// One script could keep the others' garbage from being collected.
int collectGarbage(lua_State* L) {
  const std::string_view what = lua_isnoneornil(L, 1) ? "collect" : luaL_tolstring(L, 1, nullptr);
  if (what == "collect") Lua::linkOf(L).limits.garbage.collect(L);
  lua_pushnumber(L, what == "count" ? lua_gc(L, LUA_GCCOUNT, 0) + lua_gc(L, LUA_GCCOUNTB, 0) / 1024. : 0);
  return 1;
}

// The function that the running one stands for goes on in its place, so that errors name the script's line.
int goOn(lua_State* L) { return lua_tocfunction(L, lua_upvalueindex(1))(L); }

// Functions over many elements at once, whose number can be made up: by arguments, or by a metatable's __len.
constexpr lua_Integer MostElements = 10'000'000;

int useTable(lua_State* L) {
  const int count = lua_gettop(L);
  if (lua_istable(L, 1) && luaL_getmetafield(L, 1, "__len") != LUA_TNIL)
    return luaL_error(L, "a table with a __len of its own can't be used here");
  lua_Integer from = 1, to = lua_istable(L, 1) ? lua_Integer(lua_rawlen(L, 1)) : 0;
  const int range = int(lua_tointeger(L, lua_upvalueindex(2)));  // the place of its first argument, or 0
  if (range && !lua_isnoneornil(L, range)) from = luaL_checkinteger(L, range);
  if (range && !lua_isnoneornil(L, range + 1)) to = luaL_checkinteger(L, range + 1);
  if (to > from && lua_Unsigned(to) - lua_Unsigned(from) > lua_Unsigned(MostElements))
    return luaL_error(L, "too many elements at once");
  lua_settop(L, count);
  return goOn(L);
}

// Comparing texts can take as long as many instructions.
int compare(lua_State* L) {
  Lua::linkOf(L).limits.check(L);
  lua_pushboolean(L, lua_compare(L, 1, 2, LUA_OPLT));
  return 1;
}

bool hasLongText(lua_State* L) {
  constexpr size_t Long = 1000;
  bool any = false;
  for (lua_Unsigned i = 1, count = lua_rawlen(L, 1); i <= count && !any; ++i) {
    any = lua_rawgeti(L, 1, lua_Integer(i)) == LUA_TSTRING && lua_rawlen(L, -1) > Long;
    lua_pop(L, 1);
  }
  return any;
}

int sort(lua_State* L) {
  luaL_checktype(L, 1, LUA_TTABLE);
  if (lua_isnoneornil(L, 2) && lua_rawlen(L, 1) <= lua_Unsigned(MostElements) && hasLongText(L)) {
    lua_settop(L, 1);
    lua_pushcfunction(L, compare);
  }
  return useTable(L);
}

int repeat(lua_State* L) {
  size_t size, separator;
  luaL_checklstring(L, 1, &size);
  luaL_optlstring(L, 3, "", &separator);
  if (size + separator == 0) return lua_pushliteral(L, ""), 1;  // however often
  return goOn(L);
}

// Of coroutine.create and coroutine.wrap: the clock knows only the first thread.
int makeCoroutine(lua_State* L) {
  goOn(L);
  const bool isWrapped = lua_isfunction(L, -1) && lua_getupvalue(L, -1, 1);
  ScriptLimits::watch(lua_tothread(L, -1));
  if (isWrapped) lua_pop(L, 1);
  return 1;
}

void boundFunctions(lua_State* L) {
  const auto replace = [&](const char* library, const char* name, lua_CFunction by, int upvalue) {
    lua_getglobal(L, library);
    lua_getfield(L, -1, name);
    lua_pushinteger(L, upvalue);
    lua_pushcclosure(L, by, 2);
    lua_setfield(L, -2, name);
    lua_pop(L, 1);
  };
  for (auto name : {"insert", "remove"}) replace("table", name, useTable, 0);
  replace("table", "sort", sort, 0);
  for (auto name : {"move", "unpack"}) replace("table", name, useTable, 2);
  replace("table", "concat", useTable, 3);
  replace("string", "rep", repeat, 0);
  for (auto name : {"create", "wrap"}) replace("coroutine", name, makeCoroutine, 0);
}

// Leaves the error with whose script was running.
int noteAuthor(lua_State* L) {
  Lua::explainError(L);
  lua_createtable(L, 2, 0);
  lua_insert(L, -2);
  lua_rawseti(L, -2, 1);
  lua_pushstring(L, ScriptLimits::authorAtWork(L).c_str());
  lua_rawseti(L, -2, 2);
  return 1;
}

// Whoever calls it apart only logs the error. The answer is what is known of its place beyond the text.
std::string hear(const std::string& error, const std::string& author) {
  try {
    return LuaError::heard ? LuaError::heard(error, author) : "";
  } catch (const std::exception& e) { return KLog::Err("{0}", e.what()), ""; }
}

// Puts the error alone in the place of what `noteAuthor` left.
void takeError(lua_State* L) {
  if (!lua_istable(L, -1)) return;
  lua_rawgeti(L, -1, 1);
  lua_rawgeti(L, -2, 2);
  if (lua_type(L, -2) == LUA_TSTRING) {
    const std::string error = lua_tostring(L, -2), whole = hear(error, lua_tostring(L, -1)) + error;
    lua_pushlstring(L, whole.data(), whole.size());
    lua_replace(L, -3);
  }
  lua_pop(L, 1);
  lua_remove(L, -2);
}

// apart(f, ...): like pcall, but the call has limits of its own. So one part of the scripts that never ends doesn't
// take the others' time. A function that has gone beyond them isn't called again: it gives nil, and why. Of the call in
// which that happens, a third result says so.
int callApart(lua_State* L) {
  luaL_checkany(L, 1);
  ScriptLimits& limits = Lua::linkOf(L).limits;
  lua_pushvalue(L, 1);
  const bool retired = limits.isRetired(L);
  lua_pop(L, 1);
  if (retired) return lua_pushnil(L), lua_pushliteral(L, "it has passed a limit, or its mod has, and isn't called"), 2;
  lua_pushvalue(L, 1);
  lua_insert(L, 1);  // below what the call takes and gives
  lua_pushcfunction(L, noteAuthor);
  lua_insert(L, 2);
  std::string excess;
  int status = LUA_OK;
  try {
    ScriptLimits::Stretch stretch(L, true);
    status = stretch.call(lua_gettop(L) - 3, LUA_MULTRET, 2);
    excess = stretch.excessOf(status);
  } catch (const LuaError&) {}
  if (limits.isLost()) limits.leaveLost();
  if (status == LUA_OK) {
    lua_remove(L, 2);
    lua_pushboolean(L, true);
    lua_replace(L, 1);
    return lua_gettop(L);
  }
  ScriptLimits::GameRuns unhindered(limits, L);
  bool isRetired = false;
  if (!excess.empty()) {
    KLog::Err("{0}", excess);
    hear(excess, ScriptLimits::authorOf(excess));
    lua_pushlstring(L, excess.data(), excess.size());
    lua_pushvalue(L, 1);
    limits.retire(L);
    isRetired = limits.isRetired(L);
    lua_pop(L, 1);
  } else {
    takeError(L);
  }
  lua_pushboolean(L, false);
  lua_insert(L, -2);
  lua_pushboolean(L, isRetired);
  return 3;
}

// standIn(f, act): of the game's scripts, whose f calls a mod's act.
int standIn(lua_State* L) {
  lua_settop(L, 2);
  Lua::linkOf(L).limits.standIn(L);
  return 0;
}

}  // namespace

void makeSandbox(LuaEnv& env) {
  lua_State* L = env.state();
  env.DoString(Sandbox, "sandbox");
  lua_register(L, "setmetatable", setMetatable);
  lua_register(L, "collectgarbage", collectGarbage);
  boundFunctions(L);
  lua_pushliteral(L, "");  // all texts share a metatable: one script could spoil them for the others
  lua_getmetatable(L, -1);
  lua_pushboolean(L, false);
  lua_setfield(L, -2, "__metatable");
  lua_pop(L, 2);
  Lua::openPatterns(L);
  Lua::Link& link = Lua::linkOf(L);
  link.isSandbox = true;
  link.limits.begin(L);
}

void offerApart(LuaEnv& env, bool offered) {
  lua_State* L = env.state();
  if (!L) return;  // lost
  for (auto& [name, act] : {luaL_Reg{"apart", callApart}, {"standIn", standIn}}) {
    offered ? lua_pushcfunction(L, act) : lua_pushnil(L);
    Lua::setGlobal(L, name);
  }
}

std::string placeOf(const LuaFunction& function) {
  lua_State* L = Lua::stateOf(function.slot);
  if (!L || !lua_checkstack(L, 1)) return {};
  lua_Debug info;
  function.slot.push(L);
  lua_getinfo(L, ">S", &info);
  return ScriptLimits::placeIn(info, info.linedefined);
}

bool Lua::isClosed(lua_State* L, const Class& owner, std::string_view member) {
  return linkOf(L).isSandbox && isClosedToScripts(owner, member);
}

void Lua::refuseWrong(lua_State* L, int index, const Type& type, const char* place) {
  // Lua values that the game can't represent, such as coroutines, would reach it as null, just like nil.
  if (linkOf(L).isSandbox && (type.kind == Kind::Object || type.getEnum())) refuseValue(type, pull(L, index), place);
  if (Object* given = objectAt(L, index); given && linkOf(L).isSandbox && isPlayersAlone(given))
    throw std::invalid_argument("this " + given->getClass()->name + " is for the player, and no script");
}

}  // namespace Tolvaran
