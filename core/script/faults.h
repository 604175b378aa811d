#pragma once
#include <type_traits>
#include <utility>

#include "core/object/step_memory.h"
#include "core/script/frame_watch.h"
#include "core/state/raised.h"

namespace Tolvaran {

// Mods can call any operation, with whatever they like. Where the game then asks an object that isn't there, divides by
// nothing, or throws where C++ allows no exception, the script gets an error, and the player keeps his game. What the
// call held stays held, and what it began may be half done, but for what PutsBack takes care of
// (core/state/puts_back.h): this is the last resort, and the log names the place that has to be mended.
class Faults {
 public:
  static int survive(int (*run)(void* work), void* work);
  // Scripts of mods can change whatever the game relies on, so it may fail later, and by itself. Then this part of its
  // work ends with an error.
  template <class F>
  static void contain(F&& work) {
    if (!afterMods) return work();
    survive([](void* work) { return (*static_cast<std::remove_reference_t<F>*>(work))(), 0; }, &work);
  }
  static inline bool afterMods = false;  // their scripts take part. Else the fault is the game's own, and ends it.
  static inline thread_local constinit bool isLeaving = false;  // a call that has failed: no exception may come of it

  // From a signal: the call has gone on for far too long, and asks for no memory where it could be ended.
  static void abandon(void* context);
  static struct WayBack* wayBack() { return wayBack_; }  // the innermost
  // Leaves everything within that one. Returns if a script runs in there, which can't be left like this.
  static void leaveTo(WayBack* outer, uintptr_t place);

  // The errors that are on their way, or dealt with. One that a jump leaves behind would count for ever, as if there
  // always were one.
  class OpenErrors {
   public:
    OpenErrors();
    void putBack() const;
    static bool areAny();
    static void setAside();  // until they are put back

   private:
    void* caught_;
    unsigned uncaught_;
  };

  // While one lives, a script runs: it can't be left like this.
  class InScript {
   public:
    InScript() : outer_((FrameWatch::beforeScript(), std::exchange(wayBack_, nullptr))) {}
    ~InScript() { wayBack_ = outer_; }
    InScript(const InScript&) = delete;

   private:
    WayBack* outer_;
    Raised kept_{StepMemory::keepsAll};
  };

 private:
  static bool listen();
  [[noreturn]] static void onTerminate();
  [[noreturn]] static void goBack(uintptr_t place);
  static inline thread_local constinit WayBack* wayBack_ = nullptr;
};

}  // namespace Tolvaran
