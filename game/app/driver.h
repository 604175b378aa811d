#pragma once
#include "core/script/lua_env.h"

namespace Tolvaran {

// Plays games for a script: its global table `game` starts, runs, saves and loads them. The script's own state
// outlives the games.
class Driver {
 public:
  Driver();
  ~Driver();
  // Returns the program's exit code; throws LuaError.
  int run(const std::string& file, const std::vector<std::string>& arguments);

 private:
  void offerSaves();     // saving, loading, and the files between
  void offerProbes();    // what tests and benchmarks want to know of the program itself
  void offerPictures();  // of the screen
  void offerSurface();   // for trying all operations that scripts reach
  void offer(const char* name, Fn<Value(Value)> operation);
  void offerInput();  // mouse, keys and frames

  Ref<LuaEnv> lua_ = new LuaEnv;
  Ref<LuaTable> game_;
  int logListener_ = 0;
};

}  // namespace Tolvaran
