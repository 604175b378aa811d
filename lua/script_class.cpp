/*
 * Asks a script module for its classes by name, and keeps the texts of classes apart by the mod
 * that made them. A key is "mod/name": classWithMod builds it with the module's MakerOf, and
 * modAndName takes it apart again. chooseText compares a kept key with the class of now and swaps
 * texts with those set aside.
 */
#include "lua/script_class.h"

#include "core/log/log.h"
#include "core/script/g_lua_table.h"
#include "lua/lua_mgr.h"
#include "mods/mods_mgr.h"

namespace Tolvaran {

Ref<LuaTable> makeScriptClass(const Str& module, const char* function, const Str& name) {
  Ref<LuaTable> scripts = LuaMgr::Instance->GetModule(module);
  Ref<LuaFunction> make = scripts ? scripts->GetFunction(function) : nullptr;
  // The module goes first, as a Lua call with a colon would pass it.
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

static std::pair<Str, Str> modAndName(const Str& keeper) {
  // The last slash divides them, so a mod's name may hold slashes: "A/B/C" is class "C" of mod
  // "A/B".
  const size_t end = keeper.sv().rfind('/');
  if (end == std::string::npos) return {{}, keeper};  // the game's own, or of an older save
  return {ModsMgr::NameNow(Str(keeper.sv().substr(0, end))), keeper.sv().substr(end + 1)};
}

// Say "Bells/Foundry" kept "a" and Foundry now comes from Drums: "a" goes to ofOthers, text is
// emptied, and what "Drums/Foundry" had set aside comes back.
void chooseText(Str& text, const Str& keeper, Dict<Str, Str>& ofOthers, const Str& module, const Str& present) {
  const Str presentMod = modOfClass(module, present);
  // A key without a mod fits whichever mod has the class now.
  const auto isOfPresentMod = [&](const Str& mod) { return mod.empty() || mod == presentMod; };
  const auto [mod, name] = modAndName(keeper);
  if (name == present && (isOfPresentMod(mod) || presentMod.empty()))
    return;  // empty: perhaps its script has a mistake
  if (!name.empty()) {
    if (!text.empty()) ofOthers[keeper] = text;
    if (!isOfPresentMod(mod) || isScriptClass(module, name)) text = "";
  }
  // Walks over a copy, as the entry found is removed from the real dictionary while its key is
  // still in use.
  for (auto& [other, kept] : ofOthers.copy()) {
    const auto [otherMod, otherName] = modAndName(other);
    if (otherName != present || !isOfPresentMod(otherMod)) continue;
    text = kept;
    ofOthers.Remove(other);
    return;
  }
}

}  // namespace Tolvaran
