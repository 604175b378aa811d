// Values on their way between the game and Lua.
#include "core/script/before_call.h"
#include "core/script/binding.h"

namespace Tolvaran::Lua {

// Only its address counts: it is the registry key of the table that isHeld searches.
const char cacheKey = 0;

// Null for whatever isn't one of the game's boxes. The size is compared first, so that reading the
// kind stays within the block; the kind must then lie between Object and Vector, so a new kind has
// to be placed inside that range.
Box* boxAt(lua_State* L, int index) {
  if (lua_type(L, index) != LUA_TUSERDATA || lua_rawlen(L, index) < sizeof(Box)) return nullptr;
  auto box = static_cast<Box*>(lua_touserdata(L, index));
  return box->kind >= BoxKind::Object && box->kind <= BoxKind::Vector ? box : nullptr;
}
Object* objectAt(lua_State* L, int index) {
  Box* box = boxAt(L, index);
  return box && box->kind == BoxKind::Object ? box->object : nullptr;
}

Box& checkBox(lua_State* L, int index, BoxKind kind) {
  Box* box = boxAt(L, index);
  if (!box || box->kind != kind) luaL_argerror(L, index, "it is of another kind");
  // A vector has no object to lose, so it passes here; for the other kinds a caller may use the
  // object without asking again.
  if (!box->object && kind != BoxKind::Vector) luaL_argerror(L, index, "its object has ended");
  return *box;
}

// Keys are the bare pointers of objects. The lookup is raw, so no metamethod runs, and both the
// table and what was found in it are popped again.
bool isHeld(lua_State* L, const Object* object) {
  lua_rawgetp(L, LUA_REGISTRYINDEX, &cacheKey);
  const bool isHeld = lua_rawgetp(L, -1, object) != LUA_TNIL;
  lua_pop(L, 2);
  return isHeld;
}

int releaseBox(lua_State* L) {
  // The box is emptied before the release runs, so from then on it counts as one whose object has
  // ended and leads nowhere.
  if (Box* box = boxAt(L, 1)) release(std::exchange(box->object, nullptr));
  return 0;
}

// A cheap test that spares the hooks plain texts: "me:Ring()" has a bracket and passes, "bell"
// doesn't.
static bool mayBeScript(std::string_view text) { return text.find('(') != text.npos || text.find('=') != text.npos; }

static void pushText(lua_State* L, const Str& s) {
  // A null text becomes nil in Lua, while one that is merely empty stays a text.
  if (s.isNull()) return lua_pushnil(L);
  if (beforeTextIsTaken && linkOf(L).isSandbox && mayBeScript(s.sv())) beforeTextIsTaken(s.sv());
  lua_pushlstring(L, s.c_str(), s.size());
}

void pushError(lua_State* L, const std::exception& error) {
  // Nothing is pushed in this case, so a caller can't count on a message being on the stack.
  if (linkOf(L).limits.isLost()) return;
  if (auto ofScript = dynamic_cast<const LuaError*>(&error)) {
    lua_pushlstring(L, ofScript->message.data(), ofScript->message.size());
  } else {
    // Other exceptions know no line of the script, so the place of the calling function is put in
    // front, such as "bell.lua:12: ". A LuaError goes as it stands.
    luaL_where(L, 1);
    lua_pushstring(L, error.what());
    lua_concat(L, 2);
  }
}

void push(lua_State* L, const Value& value) {
  linkOf(L).limits.refuseLost();  // the operation that gives it may have called a script
  switch (value.kind()) {
    case Kind::None: return lua_pushnil(L);
    case Kind::Bool: return lua_pushboolean(L, value.toBool());
    case Kind::Int64: return lua_pushinteger(L, value.toWhole());
    case Kind::Double: return lua_pushnumber(L, value.toDouble());
    case Kind::Text: return pushText(L, value.toText());
    case Kind::Object: return pushObject(L, value.toObject());
    case Kind::List:
    case Kind::Set:
    case Kind::Dict: return pushContainer(L, static_cast<Container*>(value.counted()));
    case Kind::Func: return pushFunction(L, value.toCallable());
    default: pushVector(L, value);
  }
}

// Reads a value where it lies, so the type must fit what is stored there: an enum is read as an
// int and must have its size. Kinds without a case are loaded into a Value and take the way above.
void push(lua_State* L, const Type& type, const void* place) {
  switch (type.kind) {
    case Kind::Bool: return lua_pushboolean(L, *static_cast<const bool*>(place));
    case Kind::Int32:
    case Kind::Enum: return lua_pushinteger(L, *static_cast<const int*>(place));
    case Kind::Float: return lua_pushnumber(L, *static_cast<const float*>(place));
    case Kind::Text: return pushText(L, *static_cast<const Str*>(place));
    case Kind::Object: return pushObject(L, *static_cast<Object* const*>(place));
    case Kind::List:
    case Kind::Set:
    case Kind::Dict: return pushContainer(L, *static_cast<Container* const*>(place));
    default: push(L, load(type, place));
  }
}

// The game makes cells of places, and whole numbers have an end.
static void checkPlace(const VectorBox& box) {
  constexpr float Furthest = 1e9f;
  for (float v : box.v)
    if (!(std::abs(v) <= Furthest)) throw std::out_of_range("a vector leads nowhere");
}

namespace {

// A function of the game's that a script has handed on acts for the script, however late it is called, and by whom.
class HandedOn : public Callable {
 public:
  explicit HandedOn(Callable* function) : Callable(0, function) {}

 protected:
  Value run(const Value* arguments, int count) override {
    // Must live until invoke has returned.
    const ScriptActs inItsName;
    return inner_->invoke(arguments, count);
  }
};

}  // namespace

// What has no counterpart, such as a coroutine, foreign userdata or a box whose object has ended,
// comes out as an empty Value, just like nil. A caller who must tell them apart has to look at the
// Lua value itself.
Value pull(lua_State* L, int index) {
  switch (lua_type(L, index)) {
    case LUA_TBOOLEAN: return bool(lua_toboolean(L, index));
    case LUA_TNUMBER:
      // Lua's two kinds of number stay apart: 3 arrives as a whole number, 3.0 as a double.
      if (lua_isinteger(L, index)) return int64_t(lua_tointeger(L, index));
      return lua_tonumber(L, index);
    case LUA_TSTRING: {
      size_t size = 0;
      const std::string_view text(lua_tolstring(L, index, &size), size);
      if (beforeTextIsGiven && mayBeScript(text)) beforeTextIsGiven(text, linkOf(L).isSandbox);
      return text;
    }
    case LUA_TTABLE: return new LuaTable(L, index);
    case LUA_TFUNCTION: return {Kind::Func, new LuaFunction(L, index)};
    case LUA_TUSERDATA:
      if (Box* box = boxAt(L, index); box && (box->object || box->kind == BoxKind::Vector)) {
        if (linkOf(L).lookedAt.count() > 0) useLookedAt(L, index);
        switch (box->kind) {
          case BoxKind::Object: return {Kind::Object, box->object};
          case BoxKind::Container: {
            Container* container = pullContainer(L, index);
            return {container->type->kind, container};
          }
          case BoxKind::Function:
            if (linkOf(L).isSandbox) return {Kind::Func, new HandedOn(static_cast<Callable*>(box->object))};
            return {Kind::Func, box->object};
          case BoxKind::Vector:
            if (linkOf(L).isSandbox) checkPlace(*static_cast<VectorBox*>(box));
            return pullVector(*static_cast<VectorBox*>(box));
        }
      }
      return {};
    default: return {};
  }
}

Value pullGiven(lua_State* L, int index) {
  const Value value = pull(L, index);
  // It asks for the Lua type, not the kind of the value: a boxed function of the game's is a Func
  // too, but no LuaFunction, and the cast would be wrong for it.
  if (lua_type(L, index) == LUA_TFUNCTION) static_cast<LuaFunction*>(value.toCallable())->bearer = scriptBearer;
  return value;
}

// It is whole before the first is pulled: if one of them throws, those before it are released.
Arguments::Arguments(lua_State* L, int first) : Arguments(linkOf(L)) {
  int count = std::max(0, lua_gettop(L) - first + 1);
  // Raw memory, in which each Value is constructed in place. As count_ grows only afterwards, the
  // destructor touches none that was never made: if the third throws, count_ is 2.
  if (count > Few) values_ = static_cast<Value*>(::operator new(count * sizeof(Value)));
  while (count_ < count) {
    const auto value = new (values_ + count_) Value(pullGiven(L, first + count_));
    if (lua_istable(L, first + count_)) link_.given.push_back({static_cast<LuaTable*>(value->toObject()), {}, {}});
    ++count_;
  }
}
Arguments::~Arguments() {
  // Everything from firstGiven_ on goes, so with nested calls the inner Arguments must end before
  // the outer ones.
  link_.given.erase(link_.given.begin() + firstGiven_, link_.given.end());
  for (int i = 0; i < count_; ++i) values_[i].~Value();
  if (values_ != reinterpret_cast<Value*>(few_)) ::operator delete(values_);
}

static int callFunction(lua_State* L) {
  // Stays outside of guarded, as it raises a Lua error by itself, and no C++ object that needs
  // cleaning up exists yet. Index 1 is the called box, so the arguments begin at 2.
  auto function = static_cast<Callable*>(checkBox(L, 1, BoxKind::Function).object);
  return guarded(L, [&] {
    Arguments arguments(L, 2);
    push(L, function->invoke(arguments.begin(), arguments.count()));
    return 1;
  });
}

void pushFunction(lua_State* L, Callable* function) {
  if (!function) return lua_pushnil(L);
  function = function->origin();
  auto script = dynamic_cast<LuaFunction*>(function);
  // A script's own function goes back to its state as the plain Lua function, without a box around
  // it.
  if (script && script->slot.isOf(L)) return script->slot.push(L);
  pushCached(L, function, Box{BoxKind::Function, function}, [&] {
    // Filled only the first time; later the call finds the table by its name and pushes it as it
    // is. Either way it lies above the box, where lua_setmetatable expects it.
    if (luaL_newmetatable(L, "Tolvaran.Function")) {
      lua_pushcfunction(L, callFunction);
      lua_setfield(L, -2, "__call");
      lua_pushcfunction(L, releaseBox);
      lua_setfield(L, -2, "__gc");
      lua_pushboolean(L, false);  // scripts can't take it apart
      lua_setfield(L, -2, "__metatable");
    }
    lua_setmetatable(L, -2);
  });
}

}  // namespace Tolvaran::Lua
