#pragma once
#include "core/script/lua_ref.h"

namespace Tolvaran {

// The game's handle of one table of a script: the class of a thing, a job, a magic, or a module.
class GLuaTable : public Object {
  GAME_CLASS(GLuaTable)
 public:
  GLuaTable() = default;
  explicit GLuaTable(LuaTable* table) { Init(table); }
  HIDDEN void Init(LuaTable* table);
  HIDDEN void runFor(const ScriptBearer& bearer) { bearer_ = bearer; }  // else for whoever runs at each call
  LuaTable* GetTable() const { return tbMain; }
  void Set(const Str& name, const Value& obj);
  HIDDEN LuaFunction* GetFunction(const Str& name);  // null if there is none, which is logged
  // Calls it with the table first. Without such a function the result is empty.
  template <class R = Value, class... A>
  R CallFunction(const Str& name, const A&... a) {
    return call(name, {Value(a)...}).template to<R>();
  }
  template <class... A>
  void CallFunctionNoRs(const Str& name, const A&... a) {
    call(name, {Value(a)...});
  }
  // The same for what goes on whether the script fails or not. Each of its errors is logged once.
  HIDDEN void tell(const Str& name, std::initializer_list<Value> arguments = {});
  template <class R>
  R ask(const Str& name, std::initializer_list<Value> arguments = {}, R otherwise = {}) {
    try {
      return call(name, arguments).template to<R>();
    } catch (const std::exception& e) { noteFailure(name, e); }
    return otherwise;
  }
  // What its function of this name wants to keep. The game is worth more than that: a faulty one keeps what it had.
  Str GetSaveData();
  void Destory();

 protected:
  virtual void OnDestory() {}  // derived classes let go of what they hold
  // Gives what a save has kept to the function LoadData.
  void takeBack(const Str& text, std::initializer_list<Value> arguments);

  Ref<LuaTable> tbMain;
  Dict<Str, Ref<LuaFunction>> Func;

 private:
  Value call(const Str& name, std::initializer_list<Value> arguments);
  void noteFailure(const Str& name, const std::exception& e);
  bool isRetired(const Str& name) const;

  HIDDEN std::optional<ScriptBearer> bearer_;
  Str kept_;
  bool isTaken_ = true;  // else no script describes it, or it has failed: a mod may have a mistake in one version
  Tolvaran::Set<Str> failed_;
};

}  // namespace Tolvaran
