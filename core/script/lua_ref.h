#pragma once
#include "core/object/marks.h"
#include "core/script/script_bearer.h"

struct lua_State;

namespace Tolvaran {

class LuaEnv;

// Shared by an environment and what refers to its values; the state is null once the environment has ended.
struct LuaLink {
  lua_State* state = nullptr;
  LuaEnv* env = nullptr;
  std::function<std::string(const Str&)> loader;
};

// A script's value kept by the game.
class LuaSlot {
 public:
  LuaSlot(lua_State* L, int index);
  LuaSlot(const LuaSlot&) = delete;
  ~LuaSlot();

  lua_State* state() const;  // throws if the environment has ended
  bool isLost() const;       // with it, by a script that was stuck
  void push(lua_State* L) const;
  bool same(const LuaSlot& other) const;
  bool isOf(lua_State* L) const { return link_->state && mainOf(L) == link_->state; }

 private:
  static lua_State* mainOf(lua_State* L);
  std::shared_ptr<LuaLink> link_;
  int slot_;
};

class LuaFunction final : public Callable {
 public:
  LuaFunction(lua_State* L, int index) : slot(L, index) {}
  std::vector<Value> call(const Value* arguments, int count, int results);
  void visitReferences(ReferenceVisitor& visitor) const override;

  LuaSlot slot;
  std::optional<ScriptBearer> bearer;  // else it runs for whoever does at each call

 private:
  Value run(const Value* arguments, int count) override { return call(arguments, count, 1)[0]; }
  bool equals(const Callable& other) const override;
};

class LuaTable final : public Object, public ContainerSource {
  GAME_CLASS(LuaTable)
 public:
  HIDDEN LuaTable(lua_State* L, int index) : slot(L, index) {}

  // Ordinary indexing: what a metatable adds is found too.
  HIDDEN Value Get(const Value& key) const;
  HIDDEN void Set(const Value& key, const Value& value);
  HIDDEN Ref<LuaFunction> GetFunction(std::string_view name) const;  // null if there is none
  HIDDEN int Length() const;
  HIDDEN void ForEach(const std::function<void(const Value& key, const Value& value)>& use) const;
  HIDDEN Container* copyInto(const Type& type) const override;

  HIDDEN LuaSlot slot;
};

}  // namespace Tolvaran
