#include "lua/script_class.h"

#include "core/log/log.h"
#include "lua/lua_mgr.h"

namespace Tolvaran {

Ref<LuaTable> makeScriptClass(const Str& module, const char* function, const Str& name) {
  Ref<LuaTable> scripts = LuaMgr::Instance->GetModule(module);
  Ref<LuaFunction> make = scripts ? scripts->GetFunction(function) : nullptr;
  const Value arguments[] = {Value(scripts), Value(name)};
  Ref made = make ? as<LuaTable>(make->call(arguments, 2, 1)[0].toObject()) : nullptr;
  if (!made) KLog::Err("{0} Error: no script describes it by GameMain:GetMod(\"{1}\"):Class(\"{0}\")", name, module);
  return made;
}

bool isScriptClass(const Str& module, const Str& name) {
  try {
    Ref<LuaTable> scripts = LuaMgr::Instance->GetModule(module);
    Ref classes = scripts ? as<LuaTable>(scripts->Get("classes").toObject()) : nullptr;
    return classes && as<LuaTable>(classes->Get(Value(name)).toObject());
  } catch (const LuaError&) { return false; }  // a mod may have it fail for what it lacks
}

}  // namespace Tolvaran
