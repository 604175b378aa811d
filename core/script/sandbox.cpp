#include "core/script/sandbox.h"

#include "core/script/binding.h"

namespace Tolvaran {

// A library must also leave package.loaded, where `require` would find it. Bytecode can break out of any sandbox.
static constexpr const char* Sandbox = R"(
for _, library in ipairs{"io", "os", "debug"} do _G[library], package.loaded[library] = nil end
dofile, loadfile, string.dump = nil
package.loadlib, package.searchpath, package.cpath, package.path = nil
package.searchers = {}

local loadAnything = load
function load(chunk, name, _, ...) return loadAnything(chunk, name, "t", ...) end
)";

static const char sandboxKey = 0;  // its entry in the registry holds the ClosedMethods

void makeSandbox(LuaEnv& env, ClosedMethods closed) {
  env.DoString(Sandbox, "sandbox");
  *static_cast<ClosedMethods*>(lua_newuserdata(env.state(), sizeof closed)) = closed;
  lua_rawsetp(env.state(), LUA_REGISTRYINDEX, &sandboxKey);
}

// Null outside of a sandbox
static const ClosedMethods* limitsOf(lua_State* L) {
  lua_rawgetp(L, LUA_REGISTRYINDEX, &sandboxKey);
  auto limits = static_cast<const ClosedMethods*>(lua_touserdata(L, -1));
  lua_pop(L, 1);
  return limits;
}

bool Lua::isClosed(lua_State* L, const Class& owner, std::string_view method) {
  const ClosedMethods* closed = limitsOf(L);
  return closed && *closed && (*closed)(owner, method);
}

void Lua::refuseNil(lua_State* L, int index, const Type& type, const char* place) {
  // What the game has no value for, such as a coroutine, would arrive as nil too.
  if (type.kind == Kind::Object && limitsOf(L) && pull(L, index).isNull())
    throw std::invalid_argument(std::string(place) + " must not be nil");
}

}  // namespace Tolvaran
