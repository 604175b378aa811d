#include "core/script/sandbox.h"

#include "core/script/lua_env.h"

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

void makeSandbox(LuaEnv& env) { env.DoString(Sandbox, "sandbox"); }

}  // namespace Tolvaran
