#pragma once
#include <cstddef>
#include <cstdint>

struct lua_State;

namespace Tolvaran {

// Collects the garbage of a sandbox, step by step, as Lua would do by itself. Only, Lua could then be held up for
// hours: where the entries of tables with weak keys lead to one another's keys, it goes through all of these tables
// again for each such entry, in one go that nothing can end. So they are counted before each step. If they hold too
// much, they keep it from then on, like any other table.
class ScriptGarbage {
 public:
  void begin(lua_State* L);
  // A script gives the table at one index the metatable at the other.
  void note(lua_State* L, int table, int metatable);

  bool grows(size_t bytes) { return (fresh_ += bytes) > due_; }  // the environment, and a step is due
  bool isDue() const { return fresh_ > due_; }
  void step(lua_State* L);
  void collect(lua_State* L);
  void limitWeakTables();  // before Lua collects by itself, since it finds no memory

 private:
  struct Count;
  static void count(lua_State* L, Count& counted);
  Count countAll();
  void keepAll();
  void keep(int metatable);
  void tell();

  lua_State* reader_ = nullptr;  // with a stack of its own, for tables may have to be read in the middle of anything
  size_t fresh_ = 0;             // bytes that were asked for since the last step
  size_t due_ = SIZE_MAX;
  size_t visited_ = 0;  // by the last count
  bool rests_ = false;  // between two collections
  bool mustTell_ = false;
};

}  // namespace Tolvaran
