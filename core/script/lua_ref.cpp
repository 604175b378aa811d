/*
 * Lets the game keep Lua values, call functions and index tables. A LuaSlot holds its value by a
 * reference in Lua's registry and shares the link, so it can outlive the environment; LuaFunction
 * and LuaTable work through one. They ask Lua::stateOf first, which gives null for a lost
 * environment, answered with empty results, and throws for an ended one. Calls and indexing run in
 * a ScriptLimits::Stretch with addCalls as the message handler, and errorOf turns a failure into a
 * LuaError. Tables handed over as containers are copied by copyInto, and takeBack writes later
 * changes back.
 */
#include "core/script/lua_ref.h"

#include "core/files/script_reach.h"
#include "core/script/binding.h"
#include "core/system/stack.h"

namespace Tolvaran {

lua_State* LuaSlot::mainOf(lua_State* L) { return Lua::linkOf(L).state; }

LuaSlot::LuaSlot(lua_State* L, int index) {
  link_ = Lua::linkOf(L).shared_from_this();
  // luaL_ref pops what it stores, so it gets a copy and the caller's stack stays as it was.
  lua_pushvalue(L, index);
  slot_ = luaL_ref(L, LUA_REGISTRYINDEX);
}
LuaSlot::~LuaSlot() {
  // Once the environment has ended its registry is gone, and there is nothing to release.
  if (link_->state) luaL_unref(link_->state, LUA_REGISTRYINDEX, slot_);
}

lua_State* Lua::stateOf(const LuaSlot& slot) { return slot.isLost() ? nullptr : slot.state(); }

static constexpr const char* TooDeep = "script calls are nested too deeply";

// Lua's own check raises a script error, which would end the program where no script is running.
static void needStack(lua_State* L, int places) {
  if (!lua_checkstack(L, places)) throw LuaError(TooDeep, "");
}

void Lua::checkDepth() {
  thread_local const std::span<const char> stack = stackOfThread();
  // On another one, such as that of the signals, a very high number
  const uintptr_t left = uintptr_t(__builtin_frame_address(0)) - uintptr_t(stack.data());
  if (left < stack.size() / 2) throw LuaError(TooDeep, "");
}

bool LuaSlot::isLost() const { return static_cast<Lua::Link&>(*link_).limits.isLost(); }

lua_State* LuaSlot::state() const {
  if (isLost()) throw std::runtime_error(static_cast<Lua::Link&>(*link_).limits.excess());
  if (!link_->state) throw std::runtime_error("the script environment has ended");
  // Callers may push a few values without a check of their own; whoever needs more, such as
  // LuaFunction::call with its arguments, asks again.
  needStack(link_->state, 20);
  Lua::checkDepth();
  return link_->state;
}
void LuaSlot::push(lua_State* L) const { lua_rawgeti(L, LUA_REGISTRYINDEX, slot_); }

bool LuaSlot::same(const LuaSlot& other) const {
  // Values of different environments, or of an ended one, can't be compared in Lua, so there a
  // slot equals only itself. Otherwise the comparison is raw and runs no __eq.
  if (link_ != other.link_ || !link_->state) return this == &other;
  lua_State* L = state();
  push(L);
  other.push(L);
  bool equal = lua_rawequal(L, -1, -2);
  lua_pop(L, 2);
  return equal;
}

// The first line of the calls tells whose script was running: a script can write what it likes into the message, and
// into the names of its functions.
static int addCalls(lua_State* L) {
  // A message handler runs before the stack is unwound, so the traceback can still see the calls
  // that failed. It may return just one value, hence the table: the message at 1, the calls at 2.
  Lua::explainError(L);
  const char* message = luaL_tolstring(L, -1, nullptr);
  const std::string author = ScriptLimits::authorAtWork(L);
  luaL_traceback(L, L, author.empty() ? nullptr : author.c_str(), 1);
  lua_newtable(L);
  lua_pushstring(L, message);
  lua_rawseti(L, -2, 1);
  lua_pushvalue(L, -2);
  lua_rawseti(L, -2, 2);
  return 1;
}

// What `addCalls` or the game left on top of the stack
static LuaError errorOf(lua_State* L, const std::string& excess) {
  if (!excess.empty()) return {excess, ScriptLimits::authorOf(excess)};
  // No table means that addCalls didn't run or finish, as when memory runs out, for which Lua
  // calls no handler.
  if (!lua_istable(L, -1)) return {lua_isstring(L, -1) ? lua_tostring(L, -1) : "a script error without a message", ""};
  // Each push moves the table down by one: it is at -1 for the first part and at -2 for the
  // second. Then the message is at -2 and the calls at -1; the caller clears them away.
  for (int part = 1; part <= 2; ++part) lua_rawgeti(L, -part, part);
  return {lua_tostring(L, -2), lua_tostring(L, -1)};
}

void LuaFunction::visitReferences(ReferenceVisitor& visitor) const {
  if (bearer && bearer->newThing) visitor.visit(bearer->newThing);
}

// With LUA_MULTRET it returns whatever the function gives. A lost environment or a retired
// function gives as many empty values as were asked for, so that `run` can take the first one.
std::vector<Value> LuaFunction::call(const Value* arguments, int count, int results) {
  const Meanwhile its(scriptBearer, bearer.value_or(scriptBearer));
  lua_State* L = Lua::stateOf(slot);
  if (!L) return std::vector<Value>(std::max(results, 0));
  int top = lua_gettop(L);
  ScriptActs same(ScriptActs::now());  // a script's error passes over what would put it back
  ScriptLimits& limits = Lua::linkOf(L).limits;
  needStack(L, count + 8);
  lua_pushcfunction(L, addCalls);
  slot.push(L);
  ScriptLimits::Stretch stretch(L, limits.isOfOther(L));  // one mod's limits aren't another's
  if (limits.isRetired(L)) {
    lua_settop(L, top);
    return std::vector<Value>(std::max(results, 0));
  }
  for (int i = 0; i < count; ++i) Lua::push(L, arguments[i]);
  const int status = stretch.call(count, results, top + 1);
  if (status != LUA_OK) {
    const std::string excess = stretch.excessOf(status);
    if (!excess.empty()) {
      // The failed call has removed the function from the stack, and limits.retire gets it on top,
      // as isRetired did. errorOf doesn't look at the stack when there is an excess, so the extra
      // value doesn't disturb it.
      slot.push(L);
      if (stretch.isWhole()) limits.retire(L);
    }
    const LuaError error = errorOf(L, excess);
    lua_settop(L, top);
    throw error;
  }
  std::vector<Value> values;
  // The handler stays at top + 1. If top was 3, it is at 4, and two results are at 5 and 6.
  for (int i = top + 2; i <= lua_gettop(L); ++i) values.push_back(Lua::pull(L, i));
  lua_settop(L, top);
  return values;
}

bool LuaFunction::equals(const Callable& other) const {
  auto o = dynamic_cast<const LuaFunction*>(&other);
  return o && slot.same(o->slot);
}

// Indexing may run a metatable's functions, and these may fail.
static Value indexed(const LuaSlot& slot, const Value& key, const Value* newValue) {
  lua_State* L = Lua::stateOf(slot);
  if (!L) return {};
  int top = lua_gettop(L);
  // Both run as the called function, with the table at 1, the key at 2 and, for `set`, the new
  // value at 3, so an error in a metamethod ends in the protected call.
  lua_CFunction get = [](lua_State* L) { return lua_gettable(L, 1), 1; };
  lua_CFunction set = [](lua_State* L) { return lua_settable(L, 1), 0; };
  ScriptActs same(ScriptActs::now());
  ScriptLimits::Stretch stretch(L);
  lua_pushcfunction(L, addCalls);
  lua_pushcfunction(L, newValue ? set : get);
  slot.push(L);
  Lua::push(L, key);
  if (newValue) Lua::push(L, *newValue);
  if (const int status = stretch.call(newValue ? 3 : 2, newValue ? 0 : 1, top + 1)) {
    const LuaError error = errorOf(L, stretch.excessOf(status));
    lua_settop(L, top);
    throw error;
  }
  Value result = newValue ? Value() : Lua::pull(L, -1);
  lua_settop(L, top);
  return result;
}
Value LuaTable::Get(const Value& key) const { return indexed(slot, key, nullptr); }
void LuaTable::Set(const Value& key, const Value& value) { indexed(slot, key, &value); }

Ref<LuaFunction> LuaTable::GetFunction(std::string_view name) const {
  Value value = Get(name);
  // A callable of another kind than a Lua function gives null as well.
  return value.kind() == Kind::Func ? dynamic_cast<LuaFunction*>(value.toCallable()) : nullptr;
}

int LuaTable::Length() const {
  lua_State* L = Lua::stateOf(slot);
  if (!L) return 0;
  slot.push(L);
  // The raw length: __len isn't asked, and in a table with gaps it may be any border.
  int length = int(lua_rawlen(L, -1));
  lua_pop(L, 1);
  return length;
}

void LuaTable::ForEach(const std::function<void(const Value&, const Value&)>& use) const {
  std::vector<std::pair<Value, Value>> entries;  // taken first, since `use` may change the table
  lua_State* L = Lua::stateOf(slot);
  if (!L) return;
  slot.push(L);
  lua_pushnil(L);
  while (lua_next(L, -2)) {
    entries.emplace_back(Lua::pull(L, -2), Lua::pull(L, -1));
    // Removes the value but leaves the key, from which lua_next goes on. At the end lua_next takes
    // the key, too, and just the table remains.
    lua_pop(L, 1);
  }
  lua_pop(L, 1);
  for (auto& [key, value] : entries) use(key, value);
}

// Keys and values in turn. Those of lists and sets are numbered, as in a table.
static List<Value> contentOf(Container& c) {
  // A list of a and b gives 1, a, 2, b; a dictionary gives its own keys.
  auto content = List<Value>::make();
  const void* key;
  void* element;
  int number = 0;
  for (size_t at = 0; c.next(at, key, element);) {
    content.Add(c.type->kind == Kind::Dict ? load(*c.type->key, key) : Value(++number));
    content.Add(c.type->kind == Kind::Set ? load(*c.type->key, key) : load(*c.type->element, element));
  }
  return content;
}

// Old pairs that changed are removed before new ones are written, or a key that changed its place
// would be lost. If b is taken out of a, b, c, entries 2 and 3 are set to nil, and then 2 becomes
// c. Pairs that stayed the same aren't written.
void Lua::Arguments::takeBack() const {
  for (size_t at = firstGiven_; at < link_.given.size(); ++at) {
    // A copy, so that scripts run by Set can't change the entry midway.
    const Link::Given given = link_.given[at];
    if (!given.list) continue;
    const List<Value>&before = given.content, now = contentOf(*given.list);
    const int both = std::min(before.Count(), now.Count());
    const auto isSame = [&](int i) { return i < both && before[i] == now[i] && before[i + 1] == now[i + 1]; };
    for (int i = 0; i < before.Count(); i += 2)
      if (!isSame(i)) given.table->Set(before[i], {});
    for (int i = 0; i < now.Count(); i += 2)
      if (!isSame(i)) given.table->Set(now[i], now[i + 1]);
  }
}

Container* LuaTable::copyInto(const Type& type) const {
  Container* copy = type.create(&type);
  const Ref<Object> held = copy;
  if (type.kind == Kind::Dict) {
    ForEach([&](const Value& key, const Value& value) {
      store(*type.element, copy->add(Stored(*type.key, key).place()), value);
    });
  } else {
    for (int i = 1, n = Length(); i <= n; ++i)
      if (type.kind == Kind::Set)
        copy->add(Stored(*type.key, Get(i)).place());
      else
        store(*type.element, copy->add(nullptr), Get(i));
  }
  // Remembers the content as it was right after the conversion, the state with which takeBack
  // compares.
  if (lua_State* L = Lua::stateOf(slot))
    for (auto& given : Lua::linkOf(L).given)
      if (given.table == this) given.list = copy, given.content = contentOf(*copy);
  return copy;  // nobody else may hold it yet, but it stays until the end of the step
}

}  // namespace Tolvaran

#include "core/script/lua_ref.inc"
