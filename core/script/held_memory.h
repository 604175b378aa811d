#pragma once
#include <atomic>
#include <cstddef>
#include <cstdint>

namespace Tolvaran {

class ScriptAccount;

// Whose memory it is, in the scripts' own tables as in the game's objects. To note each piece would be slow. So one in
// every four megabytes that are asked for is drawn by lot, and stands for all of them as long as it is there.
class HeldMemory {
 public:
  // Whether the piece that is asked for now is drawn
  static bool isDrawn(size_t size) { return (untilNext_ -= int64_t(size)) < 0 && draw(); }
  static void add(const ScriptAccount* whose, const void* place, size_t size);
  static void letGo(const void* place) {
    auto& known = places_[slotOf(place)];
    if (known.load(std::memory_order_relaxed) == place) known.store(nullptr, std::memory_order_relaxed);
  }

  static size_t bytesOf(const ScriptAccount* whose);
  static void forget(const ScriptAccount* whose);

 private:
  static constexpr size_t Share = 4 << 20;
  static constexpr int SlotBits = 12;
  static size_t slotOf(const void* place) {
    return size_t(reinterpret_cast<uintptr_t>(place) * 0x9E3779B97F4A7C15) >> (64 - SlotBits);
  }
  static bool draw();

  static inline thread_local constinit int64_t untilNext_ = 0;
  static inline constinit std::atomic<const void*> places_[1 << SlotBits] = {};  // other threads may free them
  struct Piece {
    const ScriptAccount* whose;
    size_t bytes;
  };
  static inline constinit Piece pieces_[1 << SlotBits] = {};  // what lies there
};

}  // namespace Tolvaran
