#include "core/script/g_lua_table.h"

#include "core/log/assert.h"
#include "core/log/log.h"
#include "core/script/asked_last.h"
#include "core/script/binding.h"
#include "core/state/puts_back.h"

namespace Tolvaran {

// It has passed a limit, or no script runs any more: a call does nothing, and gives null.
bool GLuaTable::isRetired(const Str& name) const {
  if (tbMain && !Lua::stateOf(tbMain->slot)) return true;
  Ref<LuaFunction> function = Func.get(name);
  if (!function && tbMain) function = tbMain->GetFunction(name);
  if (!function) return false;
  lua_State* L = function->slot.state();
  function->slot.push(L);
  const bool retired = Lua::linkOf(L).limits.isRetired(L);
  lua_pop(L, 1);
  return retired;
}

void GLuaTable::Init(LuaTable* table) {
  GException::G_Assert(table);
  tbMain = table;
}

void GLuaTable::Set(const Str& name, const Value& obj) {
  if (tbMain) tbMain->Set(name, obj);
}

LuaFunction* GLuaTable::GetFunction(const Str& name) {
  if (!tbMain) return nullptr;  // no script describes it, which was told when it was made
  if (!Lua::stateOf(tbMain->slot)) return nullptr;
  if (auto known = Func.find(name)) return *known;
  Ref<LuaFunction> found = tbMain->GetFunction(name);
  if (!found) {
    KLog::Err("Cant Find Func:" + name);
    return nullptr;
  }
  return Func[name] = found;
}

Value GLuaTable::call(const Str& name, std::initializer_list<Value> arguments) {
  Ref<LuaFunction> function = GetFunction(name);
  if (!function) return {};
  std::vector<Value> all{Value(tbMain)};
  all.insert(all.end(), arguments);
  const Meanwhile its(scriptBearer, bearer_.value_or(scriptBearer));
  return function->invoke(all.data(), int(all.size()));
}

void GLuaTable::tell(const Str& name, std::initializer_list<Value> arguments) { ask<Value>(name, arguments); }

void GLuaTable::noteFailure(const Str& name, const std::exception& e) {
  if (failed_.Add(name + e.what())) KLog::Err("{0}", e.what());
}

void GLuaTable::takeBack(const Str& text, std::initializer_list<Value> arguments) {
  kept_ = text;
  isTaken_ = tbMain && text.empty();  // whatever comes of it, there was nothing to lose
  if (!isTaken_ && isRetired("LoadData")) return;
  call("LoadData", arguments);
  isTaken_ = tbMain;
}

Str GLuaTable::GetSaveData() {
  return AskedLast::text([self = Ref(this)] {
    try {
      // Another script that was asked may have ended it.
      const bool isThere = self->isTaken_ && self->tbMain && !self->isRetired("GetSaveData");
      if (!isThere) return self->kept_;
      const Value given = self->call("GetSaveData", {});
      self->kept_ = given == Value(false) ? Str() : given.toText();  // return self.lit and "lit"
    } catch (const std::exception& e) { KLog::Err("{0}", e.what()); }
    return self->kept_;
  });
}

void GLuaTable::Destory() {
  OnDestory();
  Func.Clear();
  tbMain = nullptr;
}

}  // namespace Tolvaran

#include "core/script/g_lua_table.inc"
