// The global table CS: namespaces, classes with their statics and constructors, enumerations. Each is looked up when a
// script first names it.
#include "core/script/before_call.h"
#include "core/script/binding.h"
#include "core/script/given_names.h"
#include "core/text/string_util.h"

namespace Tolvaran::Lua {

namespace {

// The full name of the namespace or class behind a table, and a dot.
std::string prefixOf(lua_State* L) { return lua_tostring(L, lua_upvalueindex(1)); }

// Leaves an empty table on the stack. Lua calls `index` for names that the table doesn't hold yet,
// with the prefix as its first upvalue.
void pushTable(lua_State* L, const std::string& prefix, lua_CFunction index) {
  lua_newtable(L);
  lua_newtable(L);
  lua_pushstring(L, prefix.c_str());
  lua_pushcclosure(L, index, 1);
  lua_setfield(L, -2, "__index");
  lua_pushboolean(L, false);  // scripts can't take it apart
  lua_setfield(L, -2, "__metatable");
  lua_setmetatable(L, -2);
}

// A value that the enumeration lacks is nil, which many operations take for "whichever": a script's author hears of it.
int enumIndex(lua_State* L) {
  auto& info = *static_cast<const EnumInfo*>(lua_touserdata(L, lua_upvalueindex(1)));
  if (lua_type(L, 2) != LUA_TSTRING) return 0;
  return guarded(L, [&] {
    if (!GivenNames::isByMod()) return 0;
    const std::string name = lua_tostring(L, 2), owner = info.cppName;
    // Keeps what follows the last colon: "A::B" becomes "B". Without a colon rfind gives npos, and
    // adding 1 makes that 0, so the whole name stays.
    GivenNames::tell(owner.substr(owner.rfind(':') + 1) + " has no " + name, [&] {
      std::vector<std::string_view> known;
      for (int i = 0; i < info.count; ++i) known.emplace_back(info.values[i].first);
      const std::string meant = didYouMean(name, known);
      constexpr size_t Few = 12;
      // If no name is near, up to 12 known ones are listed in full; of a longer enumeration
      // nothing is added.
      return meant.empty() && known.size() <= Few ? ", only " + joinText(", ", known) : meant;
    });
    return 0;
  });
}

// The values are plain fields, so enumIndex runs for unknown names only. Outside the sandbox there
// is no metatable, and such a name is simply nil.
void pushEnum(lua_State* L, const EnumInfo& info) {
  lua_createtable(L, 0, info.count);
  for (int i = 0; i < info.count; ++i) {
    lua_pushinteger(L, info.values[i].second);
    lua_setfield(L, -2, info.values[i].first);
  }
  if (!linkOf(L).isSandbox) return;
  lua_newtable(L);
  lua_pushlightuserdata(L, const_cast<EnumInfo*>(&info));
  lua_pushcclosure(L, enumIndex, 1);
  lua_setfield(L, -2, "__index");
  lua_pushboolean(L, false);
  lua_setfield(L, -2, "__metatable");
  lua_setmetatable(L, -2);
}

// pushClass gives its functions the prefix as first upvalue and the class as second, so prefixOf
// works in them, too.
const Class* classUpvalue(lua_State* L) { return static_cast<const Class*>(lua_touserdata(L, lua_upvalueindex(2))); }

struct StaticMember {
  const StaticDef* field = nullptr;
  const AccessDef* property = nullptr;
  const ClassDef* owner = nullptr;
};
// Goes from the class up through its bases, so a member of the derived class hides one of the same
// name further up. Within one class, fields come before properties. `owner` is set whenever
// something was found, and null otherwise.
StaticMember findStatic(const Class* c, std::string_view name) {
  for (; c; c = c->base) {
    auto& def = *c->def;
    for (int i = 0; i < def.staticCount; ++i)
      if (def.statics[i].name == name) return {&def.statics[i], nullptr, &def};
    for (int i = 0; i < def.propertyCount; ++i)
      if (def.properties[i].flags & Static && !(def.properties[i].flags & Private) && def.properties[i].name == name)
        return {nullptr, &def.properties[i], &def};
  }
  return {};
}

int callStatic(lua_State* L) {
  return callMethod(L, *static_cast<const Method*>(lua_touserdata(L, lua_upvalueindex(1))), nullptr, 1);
}

bool pushNamed(lua_State* L, const std::string& fullName);

// Looks for a static field, then a static property, then a method, and last for a class,
// enumeration or namespace of that name. Fields and properties return early and aren't stored in
// the table, so a script reads their present value each time.
int classIndex(lua_State* L) {
  luaL_checktype(L, 1, LUA_TTABLE);
  auto c = classUpvalue(L);
  std::string_view name = luaL_checkstring(L, 2);
  auto found = findStatic(c, name);
  if (found.field && found.field->type == &typeOf<const char*>)  // a text of the program, no object
    return lua_pushstring(L, *static_cast<const char* const*>(found.field->place)), 1;
  // A closed container is handed out as a copy, so that what the script does to it doesn't reach
  // the game's own.
  if (found.field && isContainer(found.field->type->kind) && isClosed(L, *c, name))
    return guarded(L, [&] { return pushCopy(L, *static_cast<Object* const*>(found.field->place)); });
  // Noted already on reading, for a script can change the content of a container without ever
  // coming through classNewIndex.
  if (found.field && linkOf(L).isSandbox && isContainer(found.field->type->kind))
    guarded(L, [&] { return linkOf(L).firstValues.keep(*found.field), 0; });
  if (found.field) return push(L, *found.field->type, found.field->place), 1;
  if (found.property)
    return guarded(L, [&] {
      Value result;
      found.owner->call(nullptr, found.property->get, nullptr, 0, &result);
      if (linkOf(L).isSandbox) linkOf(L).firstValues.watchShared(result);
      return push(L, result), 1;
    });
  // "new" is left out here, since objects are made by calling the class. If there is no open
  // method, the name is tried inside the class and then beside it: for C in "Tolvaran.A.B" first
  // "Tolvaran.A.B.C", then "Tolvaran.A.C".
  auto method = c->findMethod(name);
  if (method && method->open && name != "new") {
    if (std::ranges::any_of(method->forms, isStatic) && !isClosed(L, *c, name)) {
      lua_pushlightuserdata(L, const_cast<Method*>(method));
      lua_pushcclosure(L, callStatic, 1);
    } else {
      pushMethodCall(L, c, method, c);
    }
  } else if (!pushNamed(L, prefixOf(L) + std::string(name)) &&
             !pushNamed(L, c->name.substr(0, c->name.rfind('.') + 1) + std::string(name))) {  // as if it stood within
    return missStatic(L, *c);
  }
  // Stores a copy of the result under its name and leaves the result on top to be returned. The
  // next access finds it in the table and doesn't come here.
  lua_pushvalue(L, 2);
  lua_pushvalue(L, -2);
  lua_rawset(L, 1);
  return 1;
}

int classNewIndex(lua_State* L) {
  auto found = findStatic(classUpvalue(L), luaL_checkstring(L, 2));
  // Constant fields, properties without a setter and unknown names all end in the same error.
  bool writable = found.field ? !found.field->constant : found.property && found.property->set >= 0;
  if (!writable || isClosed(L, *classUpvalue(L), lua_tostring(L, 2)))
    return luaL_error(L, "no static member %s to write", lua_tostring(L, 2));
  return guarded(L, [&] {
    // The type is checked before anything is noted or written, so a refused value leaves the
    // member as it was.
    refuseWrong(L, 3, found.field ? *found.field->type : *found.property->type, lua_tostring(L, 2));
    Value value = pull(L, 3), ignored;
    const bool isKept = found.field && linkOf(L).isSandbox;
    // `keep` has to come before the store, while the earlier value is still there, and noteWritten
    // after it. Properties pass through their setter and are noted by neither.
    if (isKept) linkOf(L).firstValues.keep(*found.field);
    if (found.field)
      store(*found.field->type, found.field->place, value);
    else
      found.owner->call(nullptr, found.property->set, &value, 1, &ignored);
    if (isKept) linkOf(L).firstValues.noteWritten(*found.field);
    return 0;
  });
}

// Something with operations that lacks an object to work on is a part of what the game makes: the operations rely on
// it.
bool isWhole(const Object& made) {
  if (isCompletedLater(&made)) return true;
  bool acts = false, lacks = false;
  for (auto c = made.getClass(); c; c = c->base) {
    auto& def = *c->def;
    // Counts operations that need an object: neither static nor private, and other than "new". The
    // loop goes through the bases as well, and so does the one over the fields.
    for (int i = 0; i < def.methodCount; ++i)
      acts |= !(def.methods[i].flags & (Static | Private)) && strcmp(def.methods[i].name, "new") != 0;
    for (int i = 0; i < def.fieldCount; ++i)
      lacks |= def.fields[i].type->kind == Kind::Object &&
               !*reinterpret_cast<Object* const*>(reinterpret_cast<const char*>(&made) + def.fields[i].offset);
  }
  // Plain data with an empty object field is whole, and so is something with operations whose
  // object fields are all filled. Only operations together with an empty field make it a part.
  return !acts || !lacks;
}

int construct(lua_State* L) {
  auto c = classUpvalue(L);
  if (isClosed(L, *c, "new")) return luaL_error(L, "a %s is made by the game", c->name.c_str());
  auto method = c->findMethod("new");
  // __call puts the class table at 1, so the arguments begin at 2, and a top of 1 means that there
  // are none. Without arguments the object comes from c->create, and "new" isn't called.
  if (method && lua_gettop(L) > 1) return callMethod(L, *method, nullptr, 2);
  return guarded(L, [&] {
    Ref<Object> made = c->create();
    if (made && linkOf(L).isSandbox && !isWhole(*made)) made = nullptr;
    if (!made) throw std::invalid_argument("a " + c->name + " is made by the game, or with arguments");
    pushObject(L, made);
    if (Box* box = boxAt(L, -1)) box->isNew = true;
    return 1;
  });
}

void pushClass(lua_State* L, const Class* c) {
  lua_newtable(L);
  lua_newtable(L);
  const luaL_Reg events[] = {
      {"__index", classIndex}, {"__newindex", classNewIndex}, {"__call", construct}, {nullptr, nullptr}};
  // luaL_setfuncs gives each of the three functions its own copies of both upvalues and pops the
  // originals, which leaves the metatable on top for the fields that follow.
  lua_pushstring(L, (c->name + ".").c_str());
  lua_pushlightuserdata(L, const_cast<Class*>(c));
  luaL_setfuncs(L, events, 2);
  lua_pushboolean(L, false);
  lua_setfield(L, -2, "__metatable");
  lua_setmetatable(L, -2);
}

int namespaceIndex(lua_State* L) {
  luaL_checktype(L, 1, LUA_TTABLE);
  // A name in vain is stored nowhere, so every further attempt comes here and is noted again.
  if (!pushNamed(L, prefixOf(L) + luaL_checkstring(L, 2))) return missInNamespace(L, prefixOf(L));
  lua_pushvalue(L, 2);
  lua_pushvalue(L, -2);
  lua_rawset(L, 1);
  return 1;
}

// Pushes one value and returns true, or pushes nothing and returns false. A name that is both a
// class and a namespace gives the class, whose classIndex then finds what stands within it. An
// enumeration counts only under its exact full name.
bool pushNamed(lua_State* L, const std::string& fullName) {
  if (auto c = findClass(fullName))
    pushClass(L, c);
  else if (auto info = findEnum(fullName); info && info->cppName == cppForm(fullName))
    pushEnum(L, *info);
  else if (fullName == "Tolvaran.LSBTree")  // the classes of the spirit beasts' trees go by this name, too
    pushTable(L, "Tolvaran.", namespaceIndex);
  else if (isNamespace(fullName))
    pushTable(L, fullName + ".", namespaceIndex);
  else
    return false;
  // The new table is still on top of the stack here.
  if (fullName == "Tolvaran") openVectors(L);
  return true;
}

}  // namespace

bool pushStaticMember(lua_State* L, const Class& c) {
  if (lua_type(L, 2) != LUA_TSTRING || !findStatic(&c, lua_tostring(L, 2)).owner) return false;
  // Pushes a fresh class table and reads the member through classIndex, so copies of closed
  // containers and the noting of first values apply here as well. The value ends on top, with the
  // class table and the name's place below it used up by the lookup.
  pushClass(L, &c);
  lua_pushvalue(L, 2);
  lua_gettable(L, -2);
  return true;
}

void openNames(lua_State* L) {
  // What scripts write into these tables, such as another number for the name of an enumeration, all see who have the
  // same. So the game's own scripts leave the second to mods.
  for (auto name : {"CS", "CS_OF_MODS"}) {
    // With the empty prefix, CS.Tolvaran asks for "Tolvaran", whose table has the prefix
    // "Tolvaran."; ThingMgr in it then asks for "Tolvaran.ThingMgr". Each of the two globals grows
    // its own tree of tables this way.
    pushTable(L, "", namespaceIndex);
    lua_setglobal(L, name);
  }
}

}  // namespace Tolvaran::Lua
