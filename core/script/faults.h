#pragma once

namespace Tolvaran {

// Mods can call any operation, with whatever they like. Where the game then asks an object that isn't there, or divides
// by nothing, the script gets an error, and the player keeps his game. What the call held stays held, and what it began
// may be half done: this is the last resort, and the log names the place that has to be mended.
class Faults {
 public:
  static int survive(int (*run)(void* work), void* work);
  // From a signal: the call has gone on for far too long, and asks for no memory where it could be ended.
  static void abandon(void* context);

  // While one lives, a script runs: it can't be left like this.
  class InScript {
   public:
    InScript() : outer_(std::exchange(wayBack_, nullptr)) {}
    ~InScript() { wayBack_ = outer_; }
    InScript(const InScript&) = delete;

   private:
    struct WayBack* outer_;
  };

 private:
  static bool listen();
  [[noreturn]] static void goBack();
  static inline thread_local constinit struct WayBack* wayBack_ = nullptr;
};

}  // namespace Tolvaran
