#include "core/script/garbage.h"

#include <cstring>
#include <lua5.3/lua.hpp>

#include "core/log/log.h"
#include "core/script/limits.h"

namespace Tolvaran {

namespace {

constexpr size_t StepBytes = 64 << 10;
constexpr size_t MostEntries = 10'000;  // at worst, a collection then takes a fifth of a second

// Registry entries, by the address of these
const char weakKey = 0;    // the tables that had weak keys when they got their metatable
const char othersKey = 0;  // all other metatables, with the table that has it, or false if there are several
const char readerKey = 0;

// On the reader's stack
enum Slot { Weak = 1, Others, Mode, Top = Mode };

bool hasWeakKeys(lua_State* L, int metatable, int modeName) {
  metatable = lua_absindex(L, metatable);
  lua_pushvalue(L, modeName);
  const char* mode = lua_rawget(L, metatable) == LUA_TSTRING ? lua_tostring(L, -1) : "";
  const bool weak = strchr(mode, 'k') && !strchr(mode, 'v');  // with weak values too, nothing has to be followed
  lua_pop(L, 1);
  return weak;
}

// Like pairs, with the key and the value on top. Nothing is allocated.
template <class F>
void forEachEntry(lua_State* L, int table, F use) {
  table = lua_absindex(L, table);
  for (lua_pushnil(L); lua_next(L, table); lua_pop(L, 1)) use();
}

// A table can have had thousands of them, one after another.
bool mayHave(lua_State* L, int table, int metatable) {
  if (!lua_istable(L, table)) return true;
  metatable = lua_absindex(L, metatable);
  const bool has = lua_getmetatable(L, table);
  const bool isThis = has && lua_rawequal(L, -1, metatable);
  lua_pop(L, has);
  return isThis;
}

// With the metatable and the table on top. In the table's place is false if the metatable has become weak since and is
// that of several: then nobody knows which. Tells how many were looked at.
template <class F>
size_t forEachWeak(lua_State* L, F use) {
  size_t visited = 0;
  forEachEntry(L, Others, [&] {
    ++visited;
    if (hasWeakKeys(L, -2, Mode) && mayHave(L, -1, -2)) use();
  });
  forEachEntry(L, Weak, [&] {
    ++visited;
    if (!lua_getmetatable(L, -2)) return;
    lua_pushvalue(L, -3);
    if (hasWeakKeys(L, -2, Mode)) use();
    lua_pop(L, 2);
  });
  return visited;
}

bool leadsOn(int type) {
  return type == LUA_TTABLE || type == LUA_TFUNCTION || type == LUA_TUSERDATA || type == LUA_TTHREAD;
}

void makeWeakTable(lua_State* L, const char* key) {
  lua_newtable(L);
  lua_newtable(L);
  lua_pushliteral(L, "kv");
  lua_setfield(L, -2, "__mode");
  lua_setmetatable(L, -2);
  lua_pushvalue(L, -1);
  lua_rawsetp(L, LUA_REGISTRYINDEX, key);
}

}  // namespace

struct ScriptGarbage::Count {
  size_t visited = 0, entries = 0;
  double seconds = 0;

  // Room that a table once had is gone through, too, though nothing tells how much there is but the time.
  bool isTooMuch() const {
    constexpr double ForEach = 1e-7, Most = 2, MostVisits = 4e8;
    return entries > MostEntries || double(visited) * double(entries) > MostVisits ||
           (seconds - double(visited) * ForEach) * double(entries) > Most;
  }
};

void ScriptGarbage::begin(lua_State* L) {
  reader_ = lua_newthread(L);
  lua_rawsetp(L, LUA_REGISTRYINDEX, &readerKey);
  makeWeakTable(L, &weakKey);
  makeWeakTable(L, &othersKey);
  lua_pushliteral(L, "__mode");
  lua_xmove(L, reader_, Top);
  lua_gc(L, LUA_GCSTOP, 0);
  due_ = StepBytes;
}

void ScriptGarbage::note(lua_State* L, int table, int metatable) {
  lua_pushliteral(L, "__mode");
  const bool weak = hasWeakKeys(L, metatable, lua_gettop(L));
  lua_pop(L, 1);
  lua_rawgetp(L, LUA_REGISTRYINDEX, weak ? &weakKey : &othersKey);
  lua_pushvalue(L, weak ? table : metatable);
  if (weak) {
    lua_pushboolean(L, true);
    lua_rawset(L, -3);
  } else {
    lua_pushvalue(L, -1);
    const bool isNew = lua_rawget(L, -3) == LUA_TNIL, isKnown = !isNew && !lua_toboolean(L, -1);
    const bool isSame = lua_rawequal(L, -1, table);
    lua_pop(L, 1);
    if (isKnown || isSame) {
      lua_pop(L, 1);
    } else {
      isNew ? lua_pushvalue(L, table) : lua_pushboolean(L, false);
      lua_rawset(L, -3);
    }
  }
  lua_pop(L, 1);
}

void ScriptGarbage::count(lua_State* L, Count& counted) {
  forEachEntry(L, -1, [&] {
    ++counted.visited;
    counted.entries += leadsOn(lua_type(L, -1)) && leadsOn(lua_type(L, -2));
  });
}

ScriptGarbage::Count ScriptGarbage::countAll() {
  Count counted;
  const double begun = ScriptLimits::secondsComputed();
  counted.visited += forEachWeak(reader_, [&] {
    if (lua_istable(reader_, -1))
      count(reader_, counted);
    else
      keep(-2);
  });
  counted.seconds = ScriptLimits::secondsComputed() - begun;
  return counted;
}

void ScriptGarbage::keepAll() {
  forEachWeak(reader_, [&] { keep(-2); });
}

// Tables with this metatable are weak no more.
void ScriptGarbage::keep(int metatable) {
  metatable = lua_absindex(reader_, metatable);
  lua_pushvalue(reader_, Mode);
  lua_pushboolean(reader_, false);
  lua_rawset(reader_, metatable);
  mustTell_ = true;
}

void ScriptGarbage::limitWeakTables() {
  if (!reader_) return;
  constexpr int Tries = 3;  // something else can take the time
  Count counted = countAll();
  for (int i = 1; i < Tries && counted.isTooMuch() && counted.entries <= MostEntries; ++i) counted = countAll();
  visited_ = counted.visited;
  if (counted.isTooMuch()) keepAll();
}

void ScriptGarbage::tell() {
  if (std::exchange(mustTell_, false))
    KLog::Err(
        "Tables of scripts with weak keys keep them from now on: they hold too much, or had a metatable in common "
        "before it said __mode");
}

void ScriptGarbage::step(lua_State* L) {
  constexpr size_t BytesForEach = 100;  // so that counting doesn't take more time than the scripts
  limitWeakTables();
  tell();
  const size_t size = rests_ ? StepBytes : std::min(fresh_, size_t(1) << 30);
  fresh_ = 0;
  rests_ = lua_gc(L, LUA_GCSTEP, int(size >> 10) + 1);
  due_ = std::max(StepBytes, rests_ ? size_t(lua_gc(L, LUA_GCCOUNT, 0)) << 10 : visited_ * BytesForEach);
}

void ScriptGarbage::collect(lua_State* L) {
  limitWeakTables();
  tell();
  lua_gc(L, LUA_GCCOLLECT, 0);
  fresh_ = 0;
  rests_ = true;
  due_ = std::max(StepBytes, size_t(lua_gc(L, LUA_GCCOUNT, 0)) << 10);
}

}  // namespace Tolvaran
