#include "core/script/faults.h"

#include <mutex>

#include "core/object/collector.h"
#include "core/script/limits.h"
#include "core/state/raised.h"

#if !__has_feature(address_sanitizer)  // which ends the program at the fault
namespace Tolvaran {

class AfterMods : public testing::Test {
  void SetUp() override { ScriptLimits::watchesThisThread(); }  // as scripts have had it do: it knows the stack's end
  Raised afterMods_{Faults::afterMods};
};

// What strangers nest or let lead to itself goes as deep as it likes.
TEST_F(AfterMods, AFullStackEndsOnlyTheCall) {
  std::function<int(int)> deeper = [&](int n) { return n < 0 ? 0 : 1 + deeper(n + 1); };
  for (int i = 0; i < 2; ++i) EXPECT_THROW(Faults::contain([&] { deeper(1); }), std::exception);
}

// No destructor runs on the way back from a fault, but for those of whatever puts something back.
TEST_F(AfterMods, WhatHasFailedPutsBackWhatItChanged) {
  int* volatile nothing = nullptr;
  std::function<int(int)> deeper = [&](int n) { return n < 0 ? 0 : 1 + deeper(n + 1); };
  bool isOn = false;
  int depth = 0, tries = 0;
  std::mutex lock;
  const std::pair<const char*, std::function<void()>> faults[] = {
      {"a null pointer", [&] { *nothing = 1; }},
      {"a full stack", [&] { deeper(1); }},
      {"an error in a destructor", [&] { const AtEnd fails([&] { ++tries, throw std::bad_alloc(); }); }},
      {"a fault while putting back", [&] {
         const Raised raised(isOn);
         const AtEnd fails([&] { *nothing = 1; });
         *nothing = 1;
       }}};
  for (auto& [what, fail] : faults) {
    EXPECT_THROW(Faults::contain([&] {
                   const Raised raised(isOn);
                   const Meanwhile within(depth, depth + 1);
                   const HeldLock locked(lock);
                   fail();
                 }),
                 std::exception)
        << what;
    EXPECT_FALSE(isOn) << what;
    EXPECT_EQ(depth, 0) << what;
    EXPECT_TRUE(lock.try_lock()) << what;
    lock.unlock();
  }
  EXPECT_EQ(tries, 1) << "what was half done is done again";
}

// A fault in the middle of the allocator would hold up all who ask for memory later.
TEST_F(AfterMods, WhoAsksForMemoryAtTheEndOfTheStackGetsAnError) {
  struct Counted {
    explicit Counted(int& count) : count(++count) {}
    ~Counted() { --count; }
    int& count;
  };
  int alive = 0;
  std::function<void()> deeper = [&] {
    const auto here = std::make_unique<Counted>(alive);
    deeper();
  };
  for (int i = 0; i < 20; ++i) EXPECT_THROW(Faults::contain(deeper), std::exception);
  EXPECT_EQ(alive, 0);
}

// The parts of a ring are taken away before its objects end.
TEST_F(AfterMods, ADestructorThatMissesAPartEndsOnlyItself) {
  struct Holder : Object {
    explicit Holder(int& ended) : ended(ended) {}
    ~Holder() override {
      const Ref<Object> held = this;
      *part = 1;
      ended += 1;
    }
    int& ended;
    volatile int* part = nullptr;
  };
  int ended = 0, part = 0;
  for (int* given : {&part, static_cast<int*>(nullptr), &part}) make<Holder>(ended)->part = given;
  releaseEnded();
  collectRings();
  EXPECT_EQ(ended, 2);
}

// What a number of theirs makes the game ask for has no end. A large game may be loaded between two frames.
TEST_F(AfterMods, AFrameThatTakesAllMemoryGivesItBack) {
  const Meanwhile most(ScriptLimits::mostBytes, size_t(32) << 20);
  const size_t before = ScriptLimits::bytesUsed();
  const auto take = [](size_t pieces) {
    for (std::vector<std::string> all; all.size() < pieces;) all.emplace_back(1 << 16, 'x');
  };
  FrameWatch::run([] {});
  EXPECT_NO_THROW(take(8000));
  for (int i = 0; i < 2; ++i) EXPECT_THROW(FrameWatch::run([&] { take(SIZE_MAX); }), std::runtime_error);
  EXPECT_LT(ScriptLimits::bytesUsed(), before + (size_t(1) << 30));
}

// A number of theirs may lie beyond whatever it is an index of.
TEST_F(AfterMods, APlaceOutsideOfAVectorEndsOnlyTheCall) {
  std::vector<int> three{1, 2, 3}, none;
  std::string text = "abc";
  volatile int place = -1, seen = 0;
  std::function<void()> looks[]{[&] { seen = three[place]; }, [&] { seen = text[place]; },
                                [&] { seen = std::string_view(text)[place]; }, [&] { seen = none.back(); }};
  for (auto& look : looks) EXPECT_THROW(Faults::contain(look), std::exception) << &look - looks;
  EXPECT_EQ(std::clamp(5, 0, place + 0), -1);  // limits that lie the wrong way round are none
}

}  // namespace Tolvaran
#endif
