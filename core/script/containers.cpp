// The game's own lists, sets and dictionaries in Lua: list[0], list.Count, list:Add(x), pairs(dict).
#include "core/object/object_table.h"
#include "core/script/before_call.h"
#include "core/script/binding.h"
#include "core/tables/members.h"

namespace Tolvaran::Lua {

namespace {

// A container can have two boxes in the cache, one lent and one not. Lent boxes are filed one byte
// further on: for a container at 0x1000 the keys are 0x1000 and 0x1001. The result serves only as
// a key and must not be read through.
const void* keyOf(const Container* container, bool isLent) {
  return reinterpret_cast<const char*>(container) + (isLent ? 1 : 0);  // no object begins there
}

// Declared ahead because the two functions call each other, down through lists within lists.
Ref<Container> copyOf(lua_State* L, Container& whole, bool withRecords);

// With the lists inside, and on request with records that scripts could write into. Whatever else the game keeps is
// that itself.
Value copyOf(lua_State* L, const Type& type, const Value& value, bool withRecords) {
  Object* inner = value.counted();
  if (inner && isContainer(type.kind))
    return {type.kind, copyOf(L, *static_cast<Container*>(inner), withRecords).get()};
  const Class* kind = withRecords && inner && type.kind == Kind::Object ? type.getClass() : nullptr;
  // Only an object of exactly the declared class is copied. One of a derived class is shared, as
  // is every value that is neither a container nor such a record.
  if (!kind || inner->getClass() != kind) return value;
  const auto& members = kind->saved.empty() ? kind->fields : kind->saved;
  const auto isOpen = [&](auto& member) { return !isClosedToScripts(*kind, member.name); };
  // A record in which scripts can reach no member is shared. If even one is open, the whole record
  // is copied, closed members included.
  if (std::ranges::none_of(members, isOpen)) return value;
  Ref<Object> copy = kind->create();
  // A member that is null is passed over, so the copy keeps there whatever create() gave it.
  for (auto& member : members)
    if (const Value part = member.get(inner); !part.isNull()) member.set(copy, copyOf(L, *member.type, part, true));
  return copy.get();
}

Ref<Container> copyOf(lua_State* L, Container& whole, bool withRecords) {
  const Type& type = *whole.type;
  Ref<Container> copy = type.create(&type);
  // Counted before the copying begins: a thousand elements of 8 bytes add 8000.
  linkOf(L).limits.grow(whole.count() * type.element->size);
  const void* key;
  void* element;
  for (size_t position = 0; whole.next(position, key, element);) {
    // A list takes no key and appends, which keeps the order. In a set the key is the whole
    // content, so nothing is stored afterwards.
    void* place = copy->add(type.kind == Kind::List ? nullptr : key);
    if (type.kind != Kind::Set)
      store(*type.element, place, copyOf(L, *type.element, load(*type.element, element), withRecords));
  }
  return copy;
}

// From now on the script has a list of its own, with the same content.
void makeOwn(lua_State* L, int index, ContainerBox& box) {
  if (!box.isLent) return;
  // A relative index would point elsewhere after the pushes below.
  index = lua_absindex(L, index);
  auto& lent = static_cast<Container&>(*box.object);
  // The copy comes first: if making it fails, the box and the cache are still as they were.
  Ref<Container> own = copyOf(L, lent, /*withRecords=*/false);
  // The script's userdata stays the same and only its content changes, so it is filed under the
  // new container. The lent key is emptied, or the game's container would be found there with a
  // box that now holds the copy.
  lua_rawgetp(L, LUA_REGISTRYINDEX, &cacheKey);
  lua_pushvalue(L, index);
  lua_rawsetp(L, -2, keyOf(own, false));
  lua_pushnil(L);
  lua_rawsetp(L, -2, keyOf(&lent, true));
  lua_pop(L, 1);
  // The box needs a count of its own, as that of the local Ref ends with this function. The lent
  // container is released last, when the box no longer points to it.
  retain(own);
  box.object = own;
  box.isLent = box.isPart = false;
  release(&lent);
}

Container& self(lua_State* L) {
  Box* box = boxAt(L, 1);
  if (!box || box->kind != BoxKind::Container) luaL_error(L, "methods of lists are called with ':'");
  return *static_cast<Container*>(checkBox(L, 1, BoxKind::Container).object);
}
// Whatever changes a container calls this first instead of self(). The order matters: the check
// comes before the cast to ContainerBox, and a lent container is replaced before firstValues is
// asked, so that it is asked about the one that will really change.
Container& changing(lua_State* L) {
  self(L);
  if (auto& box = static_cast<ContainerBox&>(*boxAt(L, 1)); box.isLent)
    guarded(L, [&] { return makeOwn(L, 1, box), 0; });
  // Fetched again, because makeOwn may have put another container into the box.
  auto& c = self(L);
  if (linkOf(L).isSandbox && boxAt(L, 1)->isPart) guarded(L, [&] { return linkOf(L).firstValues.watch(c, false), 0; });
  if (auto& values = linkOf(L).firstValues; values.mustCopy(c)) guarded(L, [&] { return values.copy(c), 0; });
  return c;
}
bool isList(const Container& c) { return c.type->kind == Kind::List; }
// Lists are addressed by a whole number, whatever their type says of keys.
const Type& keyType(const Container& c) { return isList(c) ? typeOf<int64_t> : *c.type->key; }

void pushObjectOf(lua_State* L, Container& whole, Object* element) {
  if (element && isIncomplete(*element)) guarded(L, [&] { return completeWithin(whole, *element), 0; });
  pushObject(L, element);
}

// Of the list, set or dictionary at the index
void pushElement(lua_State* L, int index, const Type& type, const void* place) {
  // A box at the index is taken for granted here. Being lent is handed down: what lies in a lent
  // container is lent too, so a change to an inner list can't reach the game's either.
  const auto& whole = static_cast<const ContainerBox&>(*boxAt(L, index));
  if (!whole.isFromCall || !isContainer(type.kind)) {
    if (type.kind == Kind::Object)
      pushObjectOf(L, static_cast<Container&>(*whole.object), *static_cast<Object* const*>(place));
    else
      push(L, type, place);
    if (whole.isPart && isCounted(type.kind)) notePart(L, index);
    return;
  }
  auto within = *static_cast<Container* const*>(place);
  // One that was made for the script is held by its list, and by the script that has looked at it before.
  const bool isOfGame = within && ObjectTable::count(within) > 1 && !isHeld(L, within);
  pushLent(L, within, whole.isLent || isOfGame);
}

// Looks through one element after the other and gives the first that is equal: 7 in {5, 7, 7} is
// at 1. Without a match it is -1.
int indexOf(Container& c, const Value& wanted) {
  size_t position = 0;
  const void* key;
  void* element;
  for (int i = 0; c.next(position, key, element); ++i)
    if (load(*c.type->element, element) == wanted) return i;
  return -1;
}

int add(lua_State* L) {
  auto& c = changing(L);
  return guarded(L, [&] {
    const bool isDict = c.type->kind == Kind::Dict;
    refuseWrong(L, isDict ? 3 : 2, *c.type->element, "an element");
    // Key and element are both converted before c.add makes a place, so a value that can't be
    // converted leaves no empty entry behind.
    Stored first(isDict ? *c.type->key : *c.type->element, pullGiven(L, 2));
    if (isDict) {
      Stored element(*c.type->element, pullGiven(L, 3));
      element.exchange(c.add(first.place()));
    } else if (isList(c)) {
      first.exchange(c.add(nullptr));
    } else {
      c.add(first.place());
    }
    return 0;
  });
}
int insert(lua_State* L) {
  auto& c = changing(L);
  int64_t at = luaL_checkinteger(L, 2);
  return guarded(L, [&] {
    refuseWrong(L, 3, *c.type->element, "an element");
    Stored inserted(*c.type->element, pullGiven(L, 3));
    const int64_t count = int64_t(c.count());
    // Checked before the list grows. The count itself is allowed, and appends.
    if (!isList(c) || at < 0 || at > count) throwOutOfRange(at, size_t(count));
    c.add(nullptr);
    // From the end downwards, so that nothing is overwritten before it has moved. With 3 elements
    // and at = 1, the new place 3 gets element 2, place 2 gets element 1, and then place 1 is free
    // for the new one.
    for (int64_t i = count; i > at; --i) {
      int64_t before = i - 1;
      store(*c.type->element, c.find(&i), load(*c.type->element, c.find(&before)));
    }
    inserted.exchange(c.find(&at));
    return 0;
  });
}
int removeItem(lua_State* L) {
  auto& c = changing(L);
  return guarded(L, [&] {
    Value wanted = pull(L, 2);
    bool removed;
    // From a list only the first equal element goes. For sets and dictionaries the argument is the
    // key.
    if (isList(c)) {
      int64_t at = indexOf(c, wanted);
      removed = at >= 0 && c.remove(&at);
    } else {
      removed = c.remove(Stored(*c.type->key, wanted).place());
    }
    lua_pushboolean(L, removed);
    return 1;
  });
}
int removeAt(lua_State* L) {
  auto& c = changing(L);
  int64_t at = luaL_checkinteger(L, 2);
  return guarded(L, [&] {
    // The kind is asked first, so that the number is never taken for the key of a set or
    // dictionary.
    if (!isList(c) || !c.remove(&at)) throwOutOfRange(at, c.count());
    return 0;
  });
}
int clear(lua_State* L) {
  changing(L).clear();
  return 0;
}
// Also serves as ContainsKey: lists compare their elements, sets and dictionaries look up the key.
// As nothing changes, a lent container isn't copied.
int contains(lua_State* L) {
  auto& c = self(L);
  return guarded(L, [&] {
    Value wanted = pull(L, 2);
    lua_pushboolean(L, isList(c) ? indexOf(c, wanted) >= 0 : c.find(Stored(*c.type->key, wanted).place()) != nullptr);
    return 1;
  });
}
int findIndex(lua_State* L) {
  auto& c = self(L);
  return guarded(L, [&] { return lua_pushinteger(L, indexOf(c, pull(L, 2))), 1; });
}
int tryGetValue(lua_State* L) {
  auto& c = self(L);
  return guarded(L, [&] {
    Stored key(keyType(c), pull(L, 2));
    void* found = c.find(key.place());
    lua_pushboolean(L, found != nullptr);
    // Two results, true and the element, or false alone. A set keeps no element beside the key, so
    // the key that was looked up is given back.
    if (found) return pushElement(L, 1, *c.type->element, c.type->kind == Kind::Set ? key.place() : found), 2;
    return 1;
  });
}

// The results of the operation are a part of what the list belongs to.
template <lua_CFunction operation>
int reading(lua_State* L) {
  const int results = operation(L);
  if (linkOf(L).lookedAt.count() > 0) readLookedAt(L, 1, results);
  return results;
}

// As [key], for those who write it out.
int get(lua_State* L) {
  self(L);
  // A missing key becomes nil, and further arguments are dropped, so that the key is on top for
  // lua_gettable. That comes back through __index.
  lua_settop(L, 2);
  return lua_gettable(L, 1), 1;
}

const luaL_Reg methods[] = {{"Add", add},           {"Get", get},
                            {"Insert", insert},     {"Remove", removeItem},
                            {"RemoveAt", removeAt}, {"Clear", clear},
                            {"Contains", contains}, {"ContainsKey", contains},
                            {"IndexOf", findIndex}, {"TryGetValue", reading<tryGetValue>},
                            {nullptr, nullptr}};

// Texts name methods first, unless they are keys of the dictionary.
int index(lua_State* L) {
  auto& c = self(L);
  // The short way for whole numbers. An index out of range falls through to the general way below,
  // which raises the error.
  if (isList(c) && lua_isinteger(L, 2)) {
    int64_t at = lua_tointeger(L, 2);
    if (void* found = c.find(&at)) return pushElement(L, 1, *c.type->element, found), 1;
  }
  bool byText = c.type->kind == Kind::Dict && c.type->key->kind == Kind::Text;
  if (lua_type(L, 2) == LUA_TSTRING && !byText) {
    std::string_view name = lua_tostring(L, 2);
    if (name == "Count" || name == "Length") return lua_pushinteger(L, lua_Integer(c.count())), 1;
  }
  // In a dictionary with texts as keys, the content comes first: an entry "Count" hides the number
  // of entries, and an entry "Add" the method.
  if (lua_type(L, 2) != LUA_TSTRING || byText) {
    int results = guarded(L, [&] {
      Value key = pull(L, 2);
      void* found = c.type->kind == Kind::Set ? nullptr : c.find(Stored(keyType(c), key).place());
      if (found) return pushElement(L, 1, *c.type->element, found), 1;
      if (isList(c)) throwOutOfRange(key.toWhole(), c.count());
      // No result reads as nil in Lua, so a missing key is no error in a dictionary. A set gives
      // nil for every key that isn't a text.
      return 0;
    });
    if (results || lua_type(L, 2) != LUA_TSTRING) return results;
    std::string_view name = lua_tostring(L, 2);
    if (name == "Count") return lua_pushinteger(L, lua_Integer(c.count())), 1;
  }
  lua_pushvalue(L, 2);
  const bool isMissing = lua_rawget(L, lua_upvalueindex(1)) == LUA_TNIL;
  // An unknown name is reported by missInContainer, but where texts are keys it is just a missing
  // entry, and nil.
  return isMissing && !byText && lua_type(L, 2) == LUA_TSTRING ? missInContainer(L) : 1;
}

int newIndex(lua_State* L) {
  auto& c = changing(L);
  return guarded(L, [&] {
    if (c.type->kind == Kind::Set) throw std::invalid_argument("a set has no places: use Add");
    refuseWrong(L, 3, *c.type->element, "an element");
    Stored key(keyType(c), pull(L, 2)), value(*c.type->element, pullGiven(L, 3));
    // Lists only replace what is there: with 3 elements, list[3] = x is out of range. A dictionary
    // makes the place if need be, and only after key and value have been converted.
    void* place = isList(c) ? c.find(key.place()) : c.add(key.place());
    if (!place) throwOutOfRange(pull(L, 2).toWhole(), c.count());
    value.exchange(place);
    return 0;
  });
}

int length(lua_State* L) { return lua_pushinteger(L, lua_Integer(self(L).count())), 1; }

// The position is kept in the closure, so that a loop may remove what it visits.
int step(lua_State* L) {
  // The container is read from the box at each step. If the script changes a lent list within the
  // loop, the loop goes on in the copy, where the positions are the same.
  auto& c = *static_cast<Container*>(checkBox(L, lua_upvalueindex(1), BoxKind::Container).object);
  size_t position = size_t(lua_tointeger(L, lua_upvalueindex(2)));
  const void* key;
  void* element;
  if (!c.next(position, key, element)) return 0;
  lua_pushinteger(L, lua_Integer(position));
  lua_replace(L, lua_upvalueindex(2));
  // next() has moved on already: after the first element the position is 1, and the index is 0.
  if (isList(c))
    lua_pushinteger(L, lua_Integer(position) - 1);
  else
    push(L, *c.type->key, key);
  pushElement(L, lua_upvalueindex(1), *c.type->element, c.type->kind == Kind::Set ? key : element);
  if (linkOf(L).lookedAt.count() > 0) readLookedAt(L, lua_upvalueindex(1), 2);
  return 2;
}
int pairs(lua_State* L) {
  const bool hasGaps = !isList(self(L));
  // Say place 0 is empty and entries lie at 1, 2 and 3. After the first, the loop stands at 2. In
  // a copy they would lie at 0, 1 and 2, and the second would be skipped. So the loop gets a
  // second box, which makeOwn doesn't touch.
  const auto& box = static_cast<const ContainerBox&>(*boxAt(L, 1));
  // A copy lacks the gaps: the loop goes on in the game's own when the script changes its list.
  if (box.isLent && hasGaps) {
    new (lua_newuserdata(L, sizeof(box))) ContainerBox(box);
    // The new box holds a count of its own, taken before the metatable is set: from then on __gc
    // releases it.
    retain(box.object);
    lua_getmetatable(L, 1);
    lua_setmetatable(L, -2);
    lua_getuservalue(L, 1);
    lua_setuservalue(L, -2);
  } else {
    lua_pushvalue(L, 1);
  }
  lua_pushinteger(L, 0);
  lua_pushcclosure(L, step, 2);
  return 1;
}

void pushBox(lua_State* L, Container* container, bool isLent, bool isFromCall) {
  if (!container) return lua_pushnil(L);
  pushCached(L, keyOf(container, isLent), ContainerBox{{BoxKind::Container, container}, isLent, isFromCall}, [&] {
    // True only the first time in a Lua state; later the finished metatable is pushed. The table
    // of methods is the upvalue in which index() looks up names.
    if (luaL_newmetatable(L, "Tolvaran.Container")) {
      luaL_newlib(L, methods);
      lua_pushcclosure(L, reading<index>, 1);
      lua_setfield(L, -2, "__index");
      const luaL_Reg events[] = {
          {"__newindex", newIndex}, {"__len", length}, {"__pairs", pairs}, {"__gc", releaseBox}, {nullptr, nullptr}};
      luaL_setfuncs(L, events, 0);
      // With this, getmetatable gives scripts false, and setmetatable fails.
      lua_pushboolean(L, false);
      lua_setfield(L, -2, "__metatable");
    }
    lua_setmetatable(L, -2);
    // To Lua it has the size of a pointer: thousands of long lists would wait for a collection.
    linkOf(L).limits.grow(container->count() * container->type->element->size);
  });
}

}  // namespace

// The copy belongs to the script, so it is pushed as not lent, and changes go straight into it.
// Null becomes nil.
int pushCopy(lua_State* L, Object* container) {
  pushContainer(L, container ? copyOf(L, *static_cast<Container*>(container), /*withRecords=*/true).get() : nullptr);
  return 1;
}

// For handing a script's container to the game: a lent one is replaced by a copy first. The caller
// must have checked that a container's box is at the index. The pointer carries no count of its
// own.
Container* pullContainer(lua_State* L, int index) {
  auto& box = static_cast<ContainerBox&>(*boxAt(L, index));
  makeOwn(L, index, box);
  return static_cast<Container*>(box.object);
}

void pushContainer(lua_State* L, Container* container) { pushBox(L, container, false, false); }
// Even with isLent false the box is marked as coming from a call, so pushElement decides for each
// inner container whether it is lent.
void pushLent(lua_State* L, Container* container, bool isLent) { pushBox(L, container, isLent, true); }

}  // namespace Tolvaran::Lua
