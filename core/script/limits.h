#pragma once
#include <cstddef>
#include <cstdint>
#include <map>
#include <memory>
#include <string>

#include "core/script/account.h"
#include "core/script/faults.h"
#include "core/script/garbage.h"

struct lua_State;
struct lua_Debug;

namespace Tolvaran {

// What a sandbox may use up, so that a faulty script doesn't take the game with it: ten seconds of computing at a
// stretch, and a gigabyte. What the game does for a script counts too. A function that goes beyond ends with an error,
// and isn't called again. What is short, but comes again and again, adds up for its mod (core/script/account.h).
class ScriptLimits {
 public:
  static inline double mostSeconds = 10;
  static inline double mostSecondsStuck = 30;  // in one instruction, where no limit is looked at
  static inline size_t mostBytes = size_t(1) << 30;

  // On the disk, in all: what they have written counts until it is gone
  static constexpr int64_t mostBytesWritten = int64_t(1) << 30;

  // The allocator of an environment, which has one of these.
  static void* allocate(void* self, void* block, size_t oldSize, size_t size);
  void begin(lua_State* L);                   // from now on they hold
  void grow(size_t bytes);                    // also of the game's, that garbage may keep
  static void watch(lua_State* L);            // a coroutine
  bool isBusy() const { return depth_ > 0; }  // with a call from the game

  ScriptGarbage garbage;

  // For work without an instruction of Lua in it: a script error when a limit is passed.
  void check(lua_State* L);

  // Whoever waits for the game's operation that runs now; null if no script does.
  static lua_State* caller() {
    return running_ && !running_->inScript_ && !running_->isLost_ ? running_->caller_ : nullptr;
  }
  // "Bell/Scripts/bell.lua:12: ", of the innermost function that isn't from the game's own scripts; else of those.
  static std::string placeOfAuthor(lua_State* L);
  // "Bell/Scripts/evenings/late/bell.lua:12", however long its name is, or "[me:Ring()]:1": of the same function, but
  // of one in a text that a script has put together only if there is no other. Empty if only the game's own scripts
  // run.
  static std::string authorAtWork(lua_State* L);
  // The same of a limit's error, which begins with the place: that may be a text with a colon of its own
  static std::string authorOf(std::string_view excess) { return std::string(excess.substr(0, excess.rfind(": "))); }
  static std::string placeIn(const lua_Debug& function, int line);  // written likewise
  static bool isCalledByGame(lua_State* L);  // by one of its own scripts, perhaps on behalf of another

  // The game asked for memory. Throws if a script set it going that has passed a limit, or if the stack is nearly full:
  // calls can lead to themselves, and a fault in the middle of the allocator would spoil that for good.
  static void checkGame(size_t size) {
    if (gameMustLook_ || size > mostBytes || stackLeft() < StackForErrors) lookAtGame(size);
  }
  // It got it, at that place: somebody may have to pay for it.
  static void noteGiven(const void* place, size_t size) {
    if (HeldMemory::isDrawn(size)) holdForGame(place, size);
  }
  static bool isStackFull() { return stackLeft() < StackForErrors / 8; }

  // While it is on, no limit ends the work: an exception inside of the library's own code can end the program.
  static inline thread_local bool mustFinish = false;
  // A save is worth the machine's last memory.
  static inline bool isSaving = false;

  // The clock belongs to the thread that first asked for it, the main one.
  static bool watchesThisThread();
  // Time that the machine sleeps or gives to others doesn't count.
  static double secondsComputed();
  static size_t bytesUsed();  // by the whole program
  static bool machineIsFull();

  // One call from the game into a script, with everything that comes of it. A stretch within another is a part of it,
  // unless it has limits of its own.
  class Stretch : Faults::InScript {
   public:
    explicit Stretch(lua_State* L, bool ofItsOwn = false);
    ~Stretch();
    Stretch(const Stretch&) = delete;
    // As lua_pcall does it. A text that is only read has a name. Throws if the environment is lost.
    int call(int arguments, int results, int handler, std::string_view nameOfText = {});
    // After a call that failed: what it exceeded, with the place in the script. Empty if the fault was another.
    std::string excessOf(int status) const;
    bool isWhole() const { return whole_; }

   private:
    std::shared_ptr<void> kept_;  // with the limits: the call may end the environment
    ScriptLimits& limits_;
    lua_State* state_;
    lua_State* caller_;
    ScriptLimits* outer_;
    bool whole_;
    ScriptAccount* payer_;
    double calledAt_, begun_, computedBefore_;
    size_t pages_, roof_;
    bool overran_;
  };
  // While one lives, the game's own code runs for a script: its memory is not refused.
  class GameRuns {
   public:
    GameRuns(ScriptLimits& limits, lua_State* L)
        : limits_(limits),
          caller_(std::exchange(limits.caller_, L)),
          inScript_(std::exchange(limits.inScript_, false)) {}
    ~GameRuns() {
      limits_.caller_ = caller_;
      limits_.inScript_ = inScript_;
    }
    GameRuns(const GameRuns&) = delete;

   private:
    ScriptLimits& limits_;
    lua_State* caller_;
    bool inScript_;
  };
  bool overran() const { return overran_; }

  // One instruction of a script can keep Lua's library busy for days, such as a new key in a large table whose keys all
  // have one place. Then the script is left in the middle of it, and nobody touches its environment again: no call, no
  // collection, no end. The memory stays taken.
  bool isLost() const { return isLost_; }
  const std::string& excess() const { return excess_; }
  // For functions that scripts call, when nothing is left to destroy: goes back to whoever called the script.
  [[noreturn]] void leaveLost();
  void refuseLost() const;  // throws if it is

  // Functions that exceeded them aren't called again. The function is on top of the stack, and stays there.
  void retire(lua_State* L);
  bool isRetired(lua_State* L);
  // The texts that run from now on, and call no mod, are of that file; of none if it is empty. Those of none have no
  // mod that could rest: if they keep too much memory, the game runs only its own.
  static void payForTexts(lua_State* L, const std::string& file);
  static bool areTextsFull(lua_State* L);
  // As if all mods had used up their time: any of them may be the reason why the game is stuck.
  static inline bool modsRest = false;
  // The game's own function below the top stands for the one on top, which it calls. Takes that off the stack.
  void standIn(lua_State* L);
  // Whether the function on top of the stack is a mod's, and the call that goes on another's
  bool isOfOther(lua_State* L);

 private:
  static constexpr uintptr_t StackForErrors = 128 << 10;  // with all that they clean up on their way
  // In other threads, and while a signal is handled, a very high number
  static uintptr_t stackLeft() { return uintptr_t(__builtin_frame_address(0)) - stackEnd_; }
  static inline thread_local constinit uintptr_t stackEnd_ = 0;

  static constexpr const char* TooMuchMemory = "the scripts take more than a gigabyte of memory";

  struct WayOut;  // of the innermost call into scripts
  static bool isInLibrary(void* context);
  void leaveStuck(void* context);
  [[noreturn]] void leave();
  void lose(lua_State* L, std::string_view nameOfText);
  static void findLibrary(lua_State* L);

  static void startClock();
  static void tick(void* context);
  static void giveBack(lua_State* L);
  static void look(lua_State* L, lua_Debug*);
  static void lookAtOnce(lua_State* L);  // with its next instruction or call
  static void lookAtGame(size_t size);
  const char* exceeded(lua_State* L);  // null if nothing
  bool partsTakeLong() const;
  bool runsForAuthor(lua_State* L) const;  // else only the game's own scripts are at work
  void refuseMemory();
  ScriptAccount* accountOf(lua_State* L);
  ScriptAccount& accountIn(std::string_view source);
  void findPayer(lua_State* L);
  bool hasPayer();
  static void holdForGame(const void* place, size_t size);
  void hold(const void* place, size_t size);  // for the payer
  void startCounting();
  void lookSoon();

  static inline ScriptLimits* running_ = nullptr;  // those of the stretch that the game is in
  static inline volatile bool gameMustLook_ = false;
  static inline volatile bool machineIsFull_ = false;
  static inline volatile bool isDue_ = false;    // the clock has ticked since the last look
  static inline volatile double computed_ = 0;   // by all scripts since the program began, in seconds
  static inline volatile double sinceLook_ = 0;  // in scripts, likewise

  lua_State* main_ = nullptr;    // null: no limits
  lua_State* caller_ = nullptr;  // whoever called the game
  // Calls within one another, and those of them with limits of their own
  int depth_ = 0, wholes_ = 0;
  // By the folder of the mod, and one for the texts that call no mod
  std::map<std::string, ScriptAccount, std::less<>> accounts_;
  ScriptAccount ofTexts_;
  ScriptAccount* payerOfTexts_ = &ofTexts_;
  ScriptAccount* payer_ = nullptr;  // of the call; null until that is known
  double unpaid_ = 0;
  double calledAt_ = 0;        // by the clock, which stands still while the machine sleeps
  double begun_ = -1;          // in seconds of computing; below 0 until the clock has ticked
  double computedBefore_ = 0;  // when the call began, with its parts that have limits of their own
  size_t pages_ = 0;           // of the program, at that time
  size_t used_ = 0, roof_ = 0;
  bool inScript_ = false, refused_ = false, overran_ = false, anyRetired_ = false, anyLinesRetired_ = false,
       isLost_ = false;
  WayOut* wayOut_ = nullptr;
  std::string excess_;
};

}  // namespace Tolvaran
