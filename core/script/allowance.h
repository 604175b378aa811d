#pragma once
#include <cstddef>
#include <exception>
#include <functional>
#include <string>

namespace Tolvaran {

// What may be spent on the files of a stranger. Mods, saves, blueprints and pictures go from player to player, and a
// few kilobytes can ask for all memory or for hours of work. Whoever reads one does it in here, and needs no limits of
// his own, whatever the file's form:
//
//   Allowance::use(mod.Path, [&] { read(file); });
//
// Beyond it the work ends with TooCostly, which names the owner of the files, and the game goes on.
class Allowance {
 public:
  // The save of a large sect takes a quarter of a second and a hundred megabytes, all the game's own definitions less.
  static inline double mostSeconds = 10;  // of computing
  static inline size_t mostBytes = size_t(1) << 30;
  static constexpr size_t LargeFile = 16 << 20;  // for each such part of a save, as much once more

  // Scripts that pass a limit of theirs (core/script/limits.h) get it too.
  struct TooCostly : std::exception {
    explicit TooCostly(const char* text) : text_(text) {}
    const char* what() const noexcept override { return text_; }

   private:
    const char* text_;  // kept by who throws it: when memory is short, none is asked for
  };

  enum class Counts { TimeAndMemory, Time };  // who keeps what he reads may have a better way to save memory

  // What is read for one owner in several pieces counts together, and is slowly forgiven.
  static void use(const std::string& owner, const std::function<void()>& work, Counts counts = Counts::TimeAndMemory);
  // The player tries once more. What he has built up for years takes more than what is small and asks for much.
  static void renew(const std::string& owner, size_t sizeOfFile = 0);

  static void leaveOut(double seconds);  // of scripts, which have limits of their own

  static void tick(void* context);  // from a signal, for each twentieth of a second of computing
  static void check(size_t size);   // the game asks for memory: throws if there is no allowance left
  static bool isUsedUp();
};

}  // namespace Tolvaran
