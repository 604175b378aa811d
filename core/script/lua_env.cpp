/*
 * Owns one Lua state for the game: it sets the state up, compiles and runs text in it, swaps
 * globals and tables with it, and closes it. Text goes through Lua::loadText, becomes a
 * LuaFunction and runs by that class's call, while `require` comes back through loadModule to the
 * loader that SetLoader stored. State, loader and limits sit in a shared Lua::Link, which can
 * outlive the environment; Dispose sets its state to null, and the entry points look at that, or
 * at whether the environment is lost, before they touch the stack.
 */
#include "core/script/lua_env.h"

#include "core/log/log.h"
#include "core/script/before_call.h"
#include "core/script/binding.h"

namespace Tolvaran {

namespace {

int print(lua_State* L) {
  constexpr size_t Longest = 1 << 20;
  std::string line;
  // The length is looked at before each argument and each piece is cut to 1 MiB, so the line ends
  // at 2 MiB at most: up to 1 MiB less a byte, a tab, and one more piece.
  for (int i = 1, n = lua_gettop(L); i <= n && line.size() < Longest; ++i) {
    if (i > 1) line += '\t';
    line += std::string_view(luaL_tolstring(L, i, nullptr)).substr(0, Longest);
    lua_pop(L, 1);
  }
  return Lua::guarded(L, [&] { return KLog::Info("{0}", line), 0; });
}

// A searcher for `require`, which expects a function that makes the module, and may get a second
// value to hand to that function. A module that is at hand as a value comes first; otherwise the
// loader's text is compiled, and the chunk goes back with the module's name.
int loadModule(lua_State* L) {
  const char* name = luaL_checkstring(L, 1);
  return Lua::guarded(L, [&] {
    if (const Value* given = givenByRequired(name)) {
      // `require` calls what it gets, so a finished value is wrapped in a closure that returns it.
      constexpr auto handOver = [](lua_State* L) { return lua_pushvalue(L, lua_upvalueindex(1)), 1; };
      Lua::push(L, *given);
      lua_pushcclosure(L, handOver, 1);
      return 1;
    }
    std::string text = Lua::linkOf(L).loader(name);
    if (!Lua::loadText(L, text, "@" + nameOfRequired(name))) throw LuaError(lua_tostring(L, -1), "");
    lua_pushvalue(L, 1);
    return 2;
  });
}

}  // namespace

// Leaves one value on the stack: the compiled chunk if it returns true, else the message. The name
// must begin with a mark, "=" or "@", since the first character is cut off wherever the name is
// shown here. Mode "t" refuses precompiled chunks.
bool Lua::loadText(lua_State* L, std::string_view text, const std::string& name) {
  struct Source {
    std::string_view rest;
    const char* name;
  } source{text, name.c_str()};
  lua_pushcfunction(L, [](lua_State* L) {
    constexpr auto next = [](lua_State* L, void* data, size_t* size) {
      constexpr size_t Piece = 4096;  // short enough for the limits to be looked at in time
      linkOf(L).limits.check(L);
      // A text of 10000 bytes is read as 4096, 4096 and 1808; then the rest is empty, and a size
      // of 0 tells lua_load that the text has ended.
      std::string_view& rest = static_cast<Source*>(data)->rest;
      const std::string_view piece = rest.substr(0, Piece);
      rest.remove_prefix(piece.size());
      *size = piece.size();
      return piece.data();
    };
    auto source = static_cast<Source*>(lua_touserdata(L, 1));
    return lua_load(L, next, source, source->name, "t") == LUA_OK ? 1 : lua_error(L);
  });
  lua_pushlightuserdata(L, &source);
  ScriptLimits::Stretch stretch(L);
  const int status = stretch.call(1, 1, 0, std::string_view(name).substr(1));
  // If a limit stopped the compiling, its explanation takes the place of Lua's message, so there
  // is still just one value on the stack.
  if (std::string excess = stretch.excessOf(status); status != LUA_OK && !excess.empty()) {
    excess = name.substr(1) + ": " + excess;
    lua_pop(L, 1);
    lua_pushlstring(L, excess.data(), excess.size());
  }
  return status == LUA_OK;
}

// Takes the value on top of the stack and stores it without metamethods.
void Lua::setGlobal(lua_State* L, std::string_view name) {
  lua_pushcfunction(L, [](lua_State* L) {  // the table may have a metatable, and nobody waits for its script here
    lua_pushglobaltable(L);
    lua_insert(L, 1);
    lua_rawset(L, 1);
    return 0;
  });
  lua_pushlstring(L, name.data(), name.size());
  // The stack holds value, function, name; the rotation moves the value to the top and gives
  // function, name, value, the order for a call with two arguments.
  lua_rotate(L, -3, -1);
  const lua_Hook hook = lua_gethook(L);
  const int mask = lua_gethookmask(L), count = lua_gethookcount(L);
  ScriptLimits::Stretch stretch(L);
  lua_sethook(L, nullptr, 0, 0);  // a script that has passed a limit gets its own values back, too
  int status;
  try {
    status = stretch.call(2, 0, 0);
  } catch (const LuaError& e) {  // the environment is lost, and the game goes on without scripts
    return KLog::Err("{0}", e.what());
  }
  lua_sethook(L, hook, mask, count);
  if (status == LUA_OK) return;
  // Copied before the pop, after which Lua may collect the string.
  const std::string fault = lua_tostring(L, -1);
  lua_pop(L, 1);
  throw LuaError(fault, "");
}

LuaEnv::LuaEnv() {
  auto link = std::make_shared<Lua::Link>();
  link_ = link;
  lua_State* L = lua_newstate(ScriptLimits::allocate, &link->limits);
  if (!L) throw std::bad_alloc();
  // Lua ends the program if a panic handler returns, so this one leaves by an exception.
  lua_atpanic(L, [](lua_State* L) -> int {
    throw std::runtime_error(lua_isstring(L, -1) ? lua_tostring(L, -1) : "an error outside of any script");
  });
  *static_cast<Lua::Link**>(lua_getextraspace(L)) = link.get();  // and so of each coroutine
  link_->state = L;
  link_->env = this;
  luaL_openlibs(L);
  lua_register(L, "print", print);
  // A registry table with weak values, under the address of cacheKey: being listed in it keeps no
  // value from being collected.
  lua_newtable(L);
  lua_newtable(L);
  lua_pushliteral(L, "v");
  lua_setfield(L, -2, "__mode");
  lua_setmetatable(L, -2);
  lua_rawsetp(L, LUA_REGISTRYINDEX, &Lua::cacheKey);
  Lua::openNames(L);
}

LuaEnv::~LuaEnv() { Dispose(); }

// Clearing `env` first makes a second call, such as the destructor's after an explicit one, do
// nothing. The state is null in the link before lua_close runs, so a LuaSlot that is destroyed
// from then on leaves the registry alone.
void LuaEnv::Dispose() {
  if (!std::exchange(link_->env, nullptr)) return;
  auto& link = static_cast<Lua::Link&>(*link_);
  lua_State* L = std::exchange(link.state, nullptr);
  link.firstValues.putBack();
  link.hasEnded = true;
  if (L && !link.limits.isBusy()) lua_close(L);
}

Str LuaEnv::whyLost() const {
  const ScriptLimits& limits = static_cast<Lua::Link&>(*link_).limits;
  return limits.isLost() ? Str(limits.excess()) : Str();
}

// A script was stuck: the game goes on without any.
static bool isLost(LuaLink& link) { return static_cast<Lua::Link&>(link).limits.isLost(); }

static lua_State* alive(lua_State* L) {
  if (!L) throw std::runtime_error("the script environment has ended");
  return L;
}

std::vector<Value> LuaEnv::DoString(std::string_view text, const Str& chunkName, LuaTable* globals) {
  if (isLost(*link_)) return {};
  lua_State* L = alive(state());
  // Behind "@" stands a file: of a long name, messages keep the end.
  const std::string name = (chunkName.sv().starts_with('@') ? "" : "=") + chunkName.str();
  if (!Lua::loadText(L, text, name)) {
    std::string message = lua_tostring(L, -1);
    lua_pop(L, 1);
    throw LuaError(message, "");
  }
  // The first upvalue of a loaded chunk is its _ENV, so the given table serves as the globals of
  // this chunk alone.
  if (globals) {
    globals->slot.push(L);
    lua_setupvalue(L, -2, 1);
  }
  // Asked while the chunk is on top of the stack, as in LuaFunction::call; the error waits until
  // the stack is as it was.
  const bool rests = Lua::linkOf(L).limits.isRetired(L);
  auto chunk = make<LuaFunction>(L, -1);
  lua_pop(L, 1);
  if (rests) throw LuaError(name.substr(1) + ": the scripts of its mod have taken too long, and rest", name.substr(1));
  return chunk->call(nullptr, 0, LUA_MULTRET);
}

Value LuaEnv::GetGlobal(std::string_view name) {
  if (isLost(*link_)) return {};
  lua_State* L = alive(state());
  lua_pushglobaltable(L);
  lua_pushlstring(L, name.data(), name.size());
  lua_rawget(L, -2);
  Value value = Lua::pull(L, -1);
  lua_pop(L, 2);
  return value;
}

void LuaEnv::SetGlobal(std::string_view name, const Value& value) {
  if (isLost(*link_)) return;
  lua_State* L = alive(state());
  Lua::push(L, value);
  Lua::setGlobal(L, name);
}

Ref<LuaTable> LuaEnv::NewTable() {
  lua_State* L = alive(state());
  lua_newtable(L);
  auto table = make<LuaTable>(L, -1);
  lua_pop(L, 1);
  return table;
}

void LuaEnv::SetLoader(Loader loader) {
  lua_State* L = alive(state());
  link_->loader = std::move(loader);
  lua_getglobal(L, "package");
  // The whole list is replaced, not extended: Lua's own searchers, which look through files and
  // libraries, go with the old one.
  lua_newtable(L);
  lua_pushcfunction(L, loadModule);
  lua_rawseti(L, -2, 1);
  lua_setfield(L, -2, "searchers");
  // Scripts come from players: none may load a library of machine code.
  lua_pushnil(L);
  lua_setfield(L, -2, "loadlib");
  lua_pop(L, 1);
}

void LuaEnv::Tick() {
  if (!state()) return;
  ScriptGarbage& garbage = Lua::linkOf(state()).limits.garbage;
  if (garbage.isDue()) return garbage.step(state());
  garbage.limitWeakTables();
  lua_gc(state(), LUA_GCSTEP, 0);
}

size_t LuaEnv::lookedAt() const { return state() ? Lua::linkOf(state()).lookedAt.count() : 0; }

// With no state lookedAt gives 0, so the first line covers an ended environment, too. Garbage is
// collected before isHeld is asked, for a value that is merely waiting for collection could still
// count as held.
std::vector<Ref<Object>> LuaEnv::takeForgotten() {
  if (lookedAt() == 0) return {};
  lua_State* L = state();
  Lua::Link& link = Lua::linkOf(L);
  link.limits.garbage.collect(L);
  return link.lookedAt.takeForgotten([L](const Object* object) { return Lua::isHeld(L, object); });
}

}  // namespace Tolvaran

#include "core/script/lua_env.inc"
