#pragma once
#include "core/object/class_memory.h"
#include "core/object/object.h"
#include "core/object/step_memory.h"
#include "core/script/limits.h"
#include "core/state/raised.h"

namespace Tolvaran {

// All objects alive, for the collector, and those whose last holder is gone.
struct ObjectTable {
  std::vector<Object*> all;
  std::vector<const Object*> ending;
  const Object* current = nullptr;              // whose destructor runs
  static inline const void* staying = nullptr;  // destroyed, but its place isn't to be freed now
  size_t made = 0;                              // objects, since the last release began

  // Some objects are counted as long as they live (core/script/piles.h).
  struct Pile {
    size_t count = 0;
    Pile* whole = nullptr;  // that it is a part of

    void add(int more) {
      for (Pile* pile = this; pile; pile = pile->whole) pile->count += size_t(more);
    }
  };
  std::vector<Pile*> piles;  // by slot; shorter than `all`, or empty, where there are none

  // Made once and never destroyed: objects in static storage outlive everything else.
  static ObjectTable& get() {
    static ObjectTable& table = *new ObjectTable;
    return table;
  }
  static uint32_t slot(const Object* o) { return o->slot_; }
  static int32_t count(const Object* o) { return o->count_; }

  void add(Object* o) {
    ++made;
    if (all.size() == all.capacity())
      all.reserve(all.size() + all.size() / 8 + 1024);  // doubled, it would take megabytes
    o->slot_ = uint32_t(all.size());
    all.push_back(o);
  }
  void remove(Object* o) {
    if (o->ending_) std::erase(ending, o);  // its constructor failed after somebody had held it
    put(o, nullptr);
    closeGap(o->slot_);
  }
  Pile* pileOf(const Object* o) const { return o->slot_ < piles.size() ? piles[o->slot_] : nullptr; }
  void put(const Object* o, Pile* pile) {
    if (piles.size() <= o->slot_) {
      if (!pile) return;
      piles.resize(all.size());
    }
    if (pile) pile->add(1);
    if (Pile* former = std::exchange(piles[o->slot_], pile)) former->add(-1);
  }
  // The last object takes the place of one that has gone.
  void closeGap(size_t slot) {
    const size_t last = all.size() - 1;
    if (last < piles.size()) piles[slot] = std::exchange(piles[last], nullptr);
    all[slot] = all[last];
    all.pop_back();
    if (slot < last) all[slot]->slot_ = uint32_t(slot);
  }
  // Objects on a part of the stack that was left without destroying them. What is there now may be anything.
  void forget(const void* from, const void* to) {
    const auto isLost = [=](const void* o) { return std::less()(from, o) && std::less()(o, to); };
    for (size_t i = all.size(); i-- > 0;)
      if (isLost(all[i])) closeGap(i);  // those behind are whole
    std::erase_if(ending, isLost);
  }
  // Somebody had a plain pointer to an object that has ended, and has made a reference of it.
  static bool isEmptyPlace(const void* o) { return !*static_cast<const void* const*>(o); }
  void end(const Object* o) {
    o->ending_ = true;
    if (ending.size() == ending.capacity()) {
      const Raised whole(ScriptLimits::mustFinish);  // who lets go of something can't hear of an error
      ending.reserve(2 * ending.size() + 64);
    }
    ending.push_back(o);
  }
  // Its destructor has failed. What is left of it stays for ever, and is asked for nothing.
  void keepCurrent() {
    if (!current) return;
    std::erase(ending, current);
    std::exchange(current, nullptr)->ending_ = true;
  }
  static void visitReferences(const Object* o, ReferenceVisitor& visitor) {
    if (!o->ending_) o->visitReferences(visitor);
  }
  // Scripts hear of some ends, and can make ever more that ends: then the rest waits for the next frame.
  bool isReleased() const {
    constexpr size_t MostMade = 1 << 14;
    return ending.empty() || made > MostMade;
  }
  void releaseEnded() {
    while (!isReleased()) {
      const Object* o = current = ending.back();
      ending.pop_back();
      o->ending_ = false;
      if (o->count_ == 0 && !isEmptyPlace(o)) delete o;
    }
    current = nullptr;
    StepMemory::freeKept();
    constexpr size_t Many = 1 << 14;  // as when a world ends
    if (!ending.empty() || ending.capacity() <= Many) return;
    ending = std::vector<const Object*>();
    ClassMemory::returnPages();
  }
};

}  // namespace Tolvaran
