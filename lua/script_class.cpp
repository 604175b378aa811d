#include "lua/script_class.h"

#include "core/log/log.h"
#include "core/script/g_lua_table.h"
#include "lua/lua_mgr.h"
#include "mods/mods_mgr.h"

namespace Tolvaran {

Ref<LuaTable> makeScriptClass(const Str& module, const char* function, const Str& name) {
  Ref<LuaTable> scripts = LuaMgr::Instance->GetModule(module);
  Ref<LuaFunction> make = scripts ? scripts->GetFunction(function) : nullptr;
  const Value arguments[] = {Value(scripts), Value(name)};
  Ref made = make ? as<LuaTable>(make->call(arguments, 2, 1)[0].toObject()) : nullptr;
  if (!made) KLog::Err("{0} Error: no script describes it by GameMain:GetMod(\"{1}\"):Class(\"{0}\")", name, module);
  return made;
}

static bool isScriptClass(const Str& module, const Str& name) {
  try {
    Ref<LuaTable> scripts = LuaMgr::Instance->GetModule(module);
    Ref classes = scripts ? as<LuaTable>(scripts->Get("classes").toObject()) : nullptr;
    return classes && as<LuaTable>(classes->Get(Value(name)).toObject());
  } catch (const LuaError&) { return false; }  // a mod may have it fail for what it lacks
}

static Str modOfClass(const Str& module, const Str& name) {
  try {
    return Ref(new GLuaTable(LuaMgr::Instance->GetModule(module)))->CallFunction<Str>("MakerOf", name);
  } catch (const std::exception&) { return {}; }  // likewise
}

Str classWithMod(const Str& module, const Str& name) {
  const Str mod = modOfClass(module, name);
  return mod.empty() ? name : Str(mod + "/" + name);
}

void chooseText(Str& text, const Str& keeper, Dict<Str, Str>& ofOthers, const Str& module, const Str& present) {
  const size_t end = keeper.sv().rfind('/');
  const Str mod = end == std::string::npos ? Str() : Str(keeper.sv().substr(0, end));  // older saves don't say
  const Str name = keeper.sv().substr(end + 1);
  if (name == present) return;
  if (!name.empty()) {
    if (!text.empty()) ofOthers[name] = text;
    const bool isOfSameMod = mod.empty() || ModsMgr::NameNow(mod) == modOfClass(module, present);
    if (!isOfSameMod || isScriptClass(module, name)) text = "";
  }
  if (!ofOthers.ContainsKey(present)) return;
  text = ofOthers.get(present);
  ofOthers.Remove(present);
}

}  // namespace Tolvaran
