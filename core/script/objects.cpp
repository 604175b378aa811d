// Objects in Lua: members by name, methods called with ':'.
#include "core/script/before_call.h"
#include "core/script/binding.h"
#include "core/tables/members.h"
#include "core/text/format.h"

namespace Tolvaran::Lua {

// Raises a Lua error rather than returning a result, so a caller goes on only if the object is
// allowed. Outside the sandbox nothing is refused.
static void leaveToPlayer(lua_State* L, Object* self) {
  if (linkOf(L).isSandbox && isPlayersAlone(self))
    luaL_error(L, "this %s is for the player, and no script", self->getClass()->name.c_str());
}

// Refuses what needs more than the object has yet.
static void awaitRest(lua_State* L, Object* self, std::string_view operation) {
  if (!linkOf(L).isSandbox || !isCompletedLater(self)) return;
  luaL_error(L, "a %s can't do that yet: %s", self->getClass()->shortName().data(), operation.data());
}

// Holds outside the sandbox too, unlike the two checks above. The owner is the class that declares
// the member, and hasEnded() judges the object by it.
static void refuseEnded(lua_State* L, const Object* self, const ClassDef& owner, const char* member) {
  if (hasEnded(self, owner))
    luaL_error(L, "%s is asked of a %s that has ended", member, self->getClass()->name.c_str());
}

// Throws a C++ exception where its neighbours raise a Lua error, so it has to run inside
// guarded(), as it does in callMethod().
static void refuseEndless(const Object* self, const Method& method, const Arguments& arguments) {
  for (int i = 0; i < arguments.count(); ++i) {
    const Value& value = arguments.begin()[i];
    // The test is made as float: 1e39 is finite as a double but becomes infinite here, so it needs
    // the consent of takesEndless() like a true infinity or NaN.
    if (value.kind() != Kind::Double || std::isfinite(float(value.toDouble()))) continue;
    if (!takesEndless(self ? self->getClass() : nullptr, &method, i, value.toDouble()))
      throw std::invalid_argument(formatText("argument {0} of {1} is {2}: was something divided by nought?", i + 1,
                                             method.name, value.toDouble()));
  }
}

static void tellOfChange(Object* self, std::string_view member, const Value* given, int count) {
  if (beforeScriptChange) beforeScriptChange(self, member, given, count);
}

// Calls the method with everything from firstArgument to the top of the stack and returns how many
// results it has pushed. Objects among the arguments are checked before any is converted. A caller
// whose object lies at index 1 passes 2.
int callMethod(lua_State* L, const Method& method, Object* self, int firstArgument) {
  for (int i = firstArgument; i <= lua_gettop(L); ++i)
    if (Object* given = objectAt(L, i)) leaveToPlayer(L, given);
  return guarded(L, [&] {
    Arguments arguments(L, firstArgument);
    if (linkOf(L).isSandbox) refuseEndless(self, method, arguments);
    // Comes before the call, so whoever listens still finds the object as it was.
    if (linkOf(L).isSandbox && self) tellOfChange(self, method.name, arguments.begin(), arguments.count());
    Value results[MostResults];
    int count = method.callForScript(self, arguments.begin(), arguments.count(), results);
    linkOf(L).limits.refuseLost();
    arguments.takeBack();
    for (int i = 0; i < count; ++i) linkOf(L).isSandbox ? pushMade(L, method, self, results[i]) : push(L, results[i]);
    return count;
  });
}

// Stands behind each method that a script may call. The upvalues are the method, the class that
// declares it and the class in whose member table the function lies. The checks come first and
// leave by luaL_error, so a refused call has changed nothing through callMethod().
static int callUpvalue(lua_State* L) {
  auto method = static_cast<const Method*>(lua_touserdata(L, lua_upvalueindex(1)));
  auto owner = static_cast<const Class*>(lua_touserdata(L, lua_upvalueindex(2)));
  Object* self = objectAt(L, 1);
  // A call with '.' in place of ':' usually ends here, because the first argument then isn't the
  // object. Objects of derived classes pass.
  if (!self || !self->getClass()->isA(owner))
    return luaL_error(L, "%s is called with ':' on a %s", method->name, owner->name.c_str());
  leaveToPlayer(L, self);
  refuseEnded(L, self, *method->forms[0].owner, method->name);
  const bool isLookedAt = linkOf(L).lookedAt.count() > 0;
  if (isLookedAt && !onlyLooks(*method)) useLookedAt(L, 1);
  // A script can take an operation from one object and call it on another, to which it is closed.
  if (self->getClass() != lua_touserdata(L, lua_upvalueindex(3)) && isClosed(L, *self->getClass(), method->name))
    return luaL_error(L, "%s is not for scripts to call", method->name);
  // A method without results can only be called for its effect, so it is refused once the object
  // has left the game. One that gives something back may still be asked.
  if (method->forms[0].def->results == 0 && linkOf(L).isSandbox && hasLeftGame(self))
    return luaL_error(L, "%s is called on a %s that has left the game", method->name, owner->name.c_str());
  if (linkOf(L).isSandbox && isUnderWay(self, method->name))
    return luaL_error(L, "%s is called within itself", method->name);
  // What sets an object up gives it back.
  const bool setsUp = std::string_view(method->name).starts_with("Set") && method->forms[0].def->results > 0;
  // So a method whose name begins with "Set" may run on an incomplete object if it has results.
  // One without results has to wait.
  if (!setsUp) awaitRest(L, self, method->name);
  if (beforeScriptCall) {
    guarded(L, [&] { return beforeScriptCall(self, *method->forms[0].owner), 0; });
  }
  // A setter called as a method writes a member just as an assignment does, so it takes the same
  // steps as newIndex(). They must precede callMethod(), which replaces the value that is to be
  // kept.
  if (linkOf(L).isSandbox && isOfLasting(*boxAt(L, 1)))
    if (auto written = self->getClass()->find(setBy(method->name)); written && written->writable())
      guarded(L, [&] {
        FirstValues::refuseFoundBy(*self->getClass(), written->name);
        return linkOf(L).firstValues.keep(*self, *written), 0;
      });
  const int results = callMethod(L, *method, self, 2);
  if (isLookedAt) readLookedAt(L, 1, results);
  return results;
}

static int refuseCall(lua_State* L) {
  return luaL_error(L, "%s is not for scripts to call", lua_tostring(L, lua_upvalueindex(1)));
}

// Pushes one function in either case. A closed method gets one that raises an error with its full
// name, so the script learns the reason when it calls, instead of finding nil.
void pushMethodCall(lua_State* L, const Class* owner, const Method* method, const Class* of) {
  if (isClosed(L, *of, method->name)) {
    lua_pushfstring(L, "%s.%s", of->name.c_str(), method->name);
    return lua_pushcclosure(L, refuseCall, 1);
  }
  if (linkOf(L).isSandbox && isRegistry(*of, method->name)) linkOf(L).registries.insert(method);
  lua_pushlightuserdata(L, const_cast<Method*>(method));
  lua_pushlightuserdata(L, const_cast<Class*>(owner));
  lua_pushlightuserdata(L, const_cast<Class*>(of));
  lua_pushcclosure(L, callUpvalue, 3);
}

// Leaves what stands for the name in the class: a Member as light userdata, a function, or nil.
static int findMember(lua_State* L) {
  // The upvalue is that of the running closure, so this works only below index() and newIndex(),
  // which both hold the member table first. The key is copied because lua_rawget replaces it; the
  // type of what was found is returned.
  lua_pushvalue(L, 2);
  return lua_rawget(L, lua_upvalueindex(1));
}

// The members that the first upvalue holds are those of exactly one class, the second.
static Object* selfOf(lua_State* L) {
  Object* self = checkBox(L, 1, BoxKind::Object).object;
  if (self->getClass() != lua_touserdata(L, lua_upvalueindex(2))) luaL_argerror(L, 1, "it is of another class");
  return self;
}

// A new object doesn't count even if its class is lasting, so its members are written without
// keeping a first value.
bool isOfLasting(const Box& box) {
  return box.isPart || (box.kind == BoxKind::Object && !box.isNew && isLasting(*box.object->getClass()));
}

// Expects the value just read on top of the stack; one without a box is left alone. The mark is
// handed on: after a.b.c with a lasting a, first b and then c are marked, since a marked box
// passes isOfLasting() itself.
void notePart(lua_State* L, int index) {
  if (!isOfLasting(*boxAt(L, index))) return;
  if (Box* part = boxAt(L, -1)) part->isPart = true;
}

static int readMember(lua_State* L) {
  Object* self = selfOf(L);
  if (findMember(L) == LUA_TNIL) return pushStaticMember(L, *self->getClass()) ? 1 : missMember(L, *self->getClass());
  // A method goes back as the function it is. Its checks follow in callUpvalue(), when it is
  // called.
  if (!lua_islightuserdata(L, -1)) return 1;
  leaveToPlayer(L, self);
  auto member = static_cast<const Member*>(lua_touserdata(L, -1));
  // The script gets a copy, so what it does to that leaves the object's own container alone. This
  // is asked before registries, so a member in both sets is copied and not lent.
  if (isContainer(member->type->kind) && linkOf(L).readOnly.contains(member))
    return guarded(L, [&] { return pushCopy(L, member->get(self).counted()); });
  if (isContainer(member->type->kind) && linkOf(L).registries.contains(member))
    return guarded(L, [&] { return pushLent(L, static_cast<Container*>(member->get(self).counted()), true), 1; });
  // A field is read straight from its place in the object. Only what lies below runs a getter,
  // which is why the checks for ended and incomplete objects come after this.
  if (member->field) {
    push(L, *member->type, member->place(self));
    if (isCounted(member->type->kind)) notePart(L, 1);
    return 1;
  }
  refuseEnded(L, self, *member->owner, member->name);
  awaitRest(L, self, member->name);
  return guarded(L, [&] { return push(L, member->get(self)), 1; });
}

static int index(lua_State* L) {
  const int results = readMember(L);
  if (linkOf(L).lookedAt.count() > 0) readLookedAt(L, 1, results);
  return results;
}

// Whoever may be given to the member's setter as nobody may be written so, too.
static bool takesNil(const Member& member) {
  // A negative index means that the property has no setter.
  return member.property && member.property->set >= 0 && member.owner->methods[member.property->set].orNull;
}

// Only NaN is looked at here; an infinity passes this check.
static void refuseNoNumber(lua_State* L, const Object* self, const Member& member) {
  if (lua_type(L, 3) != LUA_TNUMBER || !std::isnan(lua_tonumber(L, 3)) || !linkOf(L).isSandbox) return;
  if (!takesEndless(self->getClass(), nullptr, 0, lua_tonumber(L, 3)))
    luaL_error(L, "%s must be a number: was nought divided by nought?", member.name);
}

static int newIndex(lua_State* L) {
  Object* self = selfOf(L);
  leaveToPlayer(L, self);
  if (linkOf(L).lookedAt.count() > 0) useLookedAt(L, 1);
  // Methods lie in the table as functions, so writing to a method's name is refused like writing
  // to an unknown one.
  if (findMember(L) != LUA_TLIGHTUSERDATA) return luaL_error(L, "no member %s to write", luaL_tolstring(L, 2, nullptr));
  auto member = static_cast<const Member*>(lua_touserdata(L, -1));
  if (const Link& link = linkOf(L); link.readOnly.contains(member) || link.registries.contains(member))
    return luaL_error(L, "%s is not for scripts to write", member->name);
  refuseEnded(L, self, *member->owner, member->name);
  refuseNoNumber(L, self, *member);
  // Has to stand before both ways of writing below, as either one replaces the first value.
  if (member->writable() && linkOf(L).isSandbox && isOfLasting(*boxAt(L, 1)))
    guarded(L, [&] {
      FirstValues::refuseFoundBy(*self->getClass(), member->name);
      return linkOf(L).firstValues.keep(*self, *member), 0;
    });
  // The short way for the commonest write. Lua's 3.0 is a float and not an integer, so it takes
  // the long way through set(), as do objects saved as records.
  const bool isPlain = member->type->kind == Kind::Int32 && member->field && lua_isinteger(L, 3);
  if (isPlain && self->getClass()->mode() != SaveMode::Record) {
    *static_cast<int*>(member->place(self)) = int(lua_tointeger(L, 3));
    return 0;
  }
  return guarded(L, [&] {
    // Nil skips the type check only if the setter accepts it.
    if (!lua_isnil(L, 3) || !takesNil(*member)) refuseWrong(L, 3, *member->type, member->name);
    const Value written = pullGiven(L, 3);
    if (const Box* given = boxAt(L, 3); given && given->isPart) linkOf(L).firstValues.lend(written);
    if (linkOf(L).isSandbox) tellOfChange(self, member->name, &written, 1);
    return member->set(self, written), 0;
  });
}

// Lua passes just the object to __tostring, so a ToString that demands arguments can't be used and
// the name of the class is given instead.
static int describe(lua_State* L) {
  Object* self = checkBox(L, 1, BoxKind::Object).object;
  if (linkOf(L).lookedAt.count() > 0) useLookedAt(L, 1);
  return guarded(L, [&] {
    auto method = self->getClass()->findMethod("ToString");
    if (method && method->open && method->forms[0].def->least == 0) return callMethod(L, *method, self, 2);
    lua_pushstring(L, self->getClass()->name.c_str());
    return 1;
  });
}

// Members go in as light userdata and methods as functions, and readMember() tells them apart by
// that. Later entries replace earlier ones, so a class's own member wins over one of its base, and
// a field over a property of the same name.
static void pushMembers(lua_State* L, const Class* c) {
  lua_newtable(L);
  for (auto list : {&c->properties, &c->fields}) {
    for (auto m = list->rbegin(); m != list->rend(); ++m) {  // a class's own members go before its bases'
      if (isClosed(L, *c, m->name)) linkOf(L).readOnly.insert(&*m);
      if (linkOf(L).isSandbox && isRegistry(*c, m->name)) linkOf(L).registries.insert(&*m);
      lua_pushlightuserdata(L, const_cast<Member*>(&*m));
      lua_setfield(L, -2, m->name);
    }
  }
  // Goes from the class to its bases and keeps what is already there, so a method is bound to the
  // most derived class that declares it, and a member hides a method of the same name.
  for (auto owner = c; owner; owner = owner->base) {
    for (int i = 0; i < owner->def->methodCount; ++i) {
      auto method = c->findMethod(owner->def->methods[i].name);
      if (!method || !method->open || method->name == std::string_view("new")) continue;
      lua_pushstring(L, method->name);
      if (lua_rawget(L, -2) == LUA_TNIL) {
        pushMethodCall(L, owner, method, c);
        // The nil from lua_rawget still lies between the table and the function, hence -3. It is
        // popped below.
        lua_setfield(L, -3, method->name);
      }
      lua_pop(L, 1);
    }
  }
}

// Built once for each class and Lua state, then found in the registry under the address of the
// class.
static void pushMetatable(lua_State* L, const Class* c) {
  if (lua_rawgetp(L, LUA_REGISTRYINDEX, c) != LUA_TNIL) return;
  lua_pop(L, 1);
  lua_newtable(L);
  pushMembers(L, c);
  // Both closures share one member table: the copy goes to index(), the original to newIndex().
  // Each takes the class second, where selfOf() looks for it.
  lua_pushvalue(L, -1);
  lua_pushlightuserdata(L, const_cast<Class*>(c));
  lua_pushcclosure(L, index, 2);
  lua_setfield(L, -3, "__index");
  lua_pushlightuserdata(L, const_cast<Class*>(c));
  lua_pushcclosure(L, newIndex, 2);
  lua_setfield(L, -2, "__newindex");
  lua_pushcfunction(L, releaseBox);
  lua_setfield(L, -2, "__gc");
  lua_pushcfunction(L, describe);
  lua_setfield(L, -2, "__tostring");
  lua_pushboolean(L, false);  // scripts can't take it apart
  lua_setfield(L, -2, "__metatable");
  lua_pushvalue(L, -1);
  lua_rawsetp(L, LUA_REGISTRYINDEX, c);
}

// A Lua table that was wrapped for this same state comes back as the table itself. One of another
// state is pushed like other objects.
void pushObject(lua_State* L, Object* object) {
  if (!object) return lua_pushnil(L);
  if (object->getClass() == LuaTable::classInfo()) {
    auto& slot = static_cast<LuaTable*>(object)->slot;
    if (slot.isOf(L)) return slot.push(L);
  }
  pushCached(L, object, Box{BoxKind::Object, object}, [&] {
    pushMetatable(L, object->getClass());
    lua_setmetatable(L, -2);
  });
}

}  // namespace Tolvaran::Lua

// Goes by the name and the results alone: GetName with a result passes, while a GetReady that
// returns nothing counts as a use.
bool Tolvaran::onlyLooks(const Method& operation) {
  constexpr std::string_view Looks[] = {"Get", "Is", "Has", "Check", "Find"};
  const auto begins = [&](auto begin) { return std::string_view(operation.name).starts_with(begin); };
  return operation.forms[0].def->results > 0 && std::ranges::any_of(Looks, begins);
}

// Index 1 is the object before the ':', so one that is merely passed as an argument doesn't count.
// Without a running script the answer is false.
bool Tolvaran::isCalledByScript(const Object* self) {
  lua_State* L = ScriptLimits::caller();
  return L && Lua::objectAt(L, 1) == self;
}
