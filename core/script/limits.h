#pragma once
#include <cstddef>
#include <memory>
#include <string>

struct lua_State;
struct lua_Debug;

namespace Tolvaran {

// What a sandbox may use up, so that a faulty script doesn't take the game with it: ten seconds of computing at a
// stretch, and a gigabyte. A function that goes beyond ends with an error, and isn't called again.
class ScriptLimits {
 public:
  static inline double mostSeconds = 10;
  static inline size_t mostBytes = size_t(1) << 30;

  // The allocator of an environment, which has one of these.
  static void* allocate(void* self, void* block, size_t oldSize, size_t size);
  void begin(lua_State* L);                   // from now on they hold
  bool isBusy() const { return depth_ > 0; }  // with a call from the game

  // For work without an instruction of Lua in it: a script error when the time is over.
  void checkTime(lua_State* L);

  // One call from the game into a script, with everything that comes of it. A stretch within another is a part of it,
  // unless it has limits of its own.
  class Stretch {
   public:
    explicit Stretch(lua_State* L, bool ofItsOwn = false);
    ~Stretch();
    Stretch(const Stretch&) = delete;
    // As lua_pcall does it
    int call(int arguments, int results, int handler);
    // After a call that failed: what it exceeded, with the place in the script. Empty if the fault was another.
    std::string excessOf(int status) const;
    bool isWhole() const { return whole_; }

   private:
    std::shared_ptr<void> kept_;  // with the limits: the call may end the environment
    ScriptLimits& limits_;
    lua_State* state_;
    bool whole_;
    double begun_;
    size_t roof_;
    bool overran_;
  };
  // While one lives, the game's own code runs: its memory is not refused.
  class GameRuns {
   public:
    explicit GameRuns(ScriptLimits& limits) : limits_(limits), before_(limits.inScript_) { limits.inScript_ = false; }
    ~GameRuns() { limits_.inScript_ = before_; }
    GameRuns(const GameRuns&) = delete;

   private:
    ScriptLimits& limits_;
    bool before_;
  };

  // Functions that exceeded them aren't called again. The function is on top of the stack, and stays there.
  void retire(lua_State* L);
  bool isRetired(lua_State* L) const;

 private:
  static void look(lua_State* L, lua_Debug*);
  void noteMemory();

  lua_State* main_ = nullptr;  // null: no limits
  int depth_ = 0;
  double begun_ = 0;  // in seconds of computing; below 0 until the first look
  size_t used_ = 0, roof_ = 0;
  bool inScript_ = false, overran_ = false, anyRetired_ = false;
  std::string excess_;
};

}  // namespace Tolvaran
