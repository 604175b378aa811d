// Which objects scripts only look at. What they read of one belongs to it: its box has the other's as its user value,
// so that whoever holds a part holds the whole, and whoever uses the part uses the whole.
#include "core/script/looked_at.h"

#include "core/object/object_table.h"
#include "core/script/before_call.h"
#include "core/script/binding.h"

namespace Tolvaran::Lua {

// The object that a script only looks at, by itself or by a part of it; or null.
static Object* wholeOf(lua_State* L, int index) {
  const LookedAt& lookedAt = linkOf(L).lookedAt;
  const Box* box = boxAt(L, index);
  if (!box || lookedAt.contains(box->object)) return box ? box->object : nullptr;
  lua_getuservalue(L, index);
  Object* whole = objectAt(L, -1);
  lua_pop(L, 1);
  return lookedAt.contains(whole) ? whole : nullptr;
}

void useLookedAt(lua_State* L, int index) {
  LookedAt& lookedAt = linkOf(L).lookedAt;
  if (Object* whole = wholeOf(L, index)) return lookedAt.use(whole);
  if (!boxAt(L, index)) return;
  if (lua_getuservalue(L, index) == LUA_TTABLE)  // of a list
    for (lua_pushnil(L); lua_next(L, -2); lua_pop(L, 1)) lookedAt.use(objectAt(L, -1));
  lua_pop(L, 1);
}

void readLookedAt(lua_State* L, int index, int results) {
  LookedAt& lookedAt = linkOf(L).lookedAt;
  Object* whole = wholeOf(L, index);
  for (int i = -results; whole && i < 0; ++i) {
    const Box* part = boxAt(L, i);
    const bool isNumber = lua_isinteger(L, i) && lua_tointeger(L, i) == lookedAt.numberOf(whole);
    if (isNumber || (part && part->kind == BoxKind::Function)) return lookedAt.use(whole);
    // Definitions and maps are everybody's.
    if (!part || !part->object || lookedAt.contains(part->object)) continue;
    const std::string_view kind = part->kind == BoxKind::Object ? part->object->getClass()->shortName() : "";
    if (kind.ends_with("Def") || kind == "Map") continue;
    pushObject(L, whole);
    lua_setuservalue(L, i - 1);
  }
}

static bool noteMade(lua_State* L, const Method& operation, const Object* self, Object* made) {
  const int number = made ? numberOfMade(operation, self, made) : 0;
  if (!number || isHeld(L, made)) return false;
  linkOf(L).lookedAt.add(made, number);
  return true;
}

void pushMade(lua_State* L, const Method& operation, const Object* self, const Value& made) {
  if (made.kind() == Kind::Object) noteMade(L, operation, self, made.toObject());
  if (isStatic(operation.forms[0])) linkOf(L).firstValues.watchShared(made);
  auto given = isContainer(made.kind()) ? static_cast<Container*>(made.counted()) : nullptr;
  if (given && linkOf(L).registries.contains(&operation)) {
    pushLent(L, given, ObjectTable::count(given) > 1);  // else it was made for this call
  } else {
    Object* object = made.kind() == Kind::Object ? made.toObject() : nullptr;
    const bool isNew = object && ObjectTable::count(object) == 1;  // nobody else has it
    push(L, made);
    if (Box* box = isNew ? boxAt(L, -1) : nullptr) box->isNew = true;
  }
  auto list = made.kind() == Kind::List ? static_cast<Container*>(made.counted()) : nullptr;
  if (!list || list->type->element->kind != Kind::Object) return;
  const void* key;
  void* element;
  for (size_t at = 0; list->next(at, key, element);) {
    Object* one = *static_cast<Object**>(element);
    if (!noteMade(L, operation, self, one)) return;
    if (at == 1) {  // whoever holds the list holds them all
      lua_newtable(L);
      lua_pushvalue(L, -1);
      lua_setuservalue(L, -3);
    } else {
      lua_getuservalue(L, -1);
    }
    pushObject(L, one);
    lua_rawseti(L, -2, lua_Integer(at));
    lua_pop(L, 1);
  }
}

}  // namespace Tolvaran::Lua

bool Tolvaran::isOnlyLookedAt(const LuaEnv& scripts, const Object* object) {
  return scripts.lookedAt() > 0 && Lua::linkOf(scripts.state()).lookedAt.contains(object);
}
