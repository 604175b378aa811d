/*
 * Runs work that never ends or asks for too much and expects Allowance::use to stop it with an
 * error that begins with the owner's name. The limits are static, so the fixture lowers them for
 * each test and restores them afterwards. What is used is counted per owner, which is why the
 * tests choose new names when they want a fresh start and repeat one when costs should add up.
 */
#include "core/script/allowance.h"

#include "core/files/listing.h"
#include "core/json/json.h"
#include "core/script/limits.h"

using namespace Tolvaran;

namespace {

struct Allowances : testing::Test {
  Allowances() { Allowance::mostSeconds = 0.2, Allowance::mostBytes = 64 << 20; }
  ~Allowances() override { Allowance::mostSeconds = seconds_, Allowance::mostBytes = bytes_; }

  static std::string errorOf(const std::string& owner, const std::function<void()>& work) {
    try {
      Allowance::use(owner, work);
    } catch (const std::exception& e) { return e.what(); }
    return "";
  }

 private:
  // Initialised before the constructor's body runs, so these two hold the limits from before they
  // were lowered.
  double seconds_ = Allowance::mostSeconds;
  size_t bytes_ = Allowance::mostBytes;
};

void logEveryError(std::vector<std::string>& kept) {
  // Catches whatever is thrown and goes on, so an ordinary exception alone can't end it.
  while (true) try {
      kept.emplace_back(100, 'x');
    } catch (const std::exception& e) { kept.emplace_back(std::string(100, ' ') + e.what()); }
}

TEST_F(Allowances, WhateverAStrangersFileAsksForEnds) {
  volatile int n = 0;
  std::vector<std::string> kept;
  // About 13.5 million characters, well below the 64 MB allowed, but the 4.5 million objects they
  // describe are not. The text is built here so that its own cost isn't charged to the work.
  const std::string empties = "[" + [] {
    std::string text;
    for (int i = 0; i < 4'500'000; ++i) text += "{},";
    return text;
  }() + "{}]";
  const std::pair<const char*, std::function<void()>> cases[] = {
      {"a loop",
       [&] {
         while (true) n = n + 1;
       }},
      {"a loop that asks for memory",
       [&] {
         while (true) std::string(100, 'x').swap(kept.emplace_back()), kept.clear();
       }},
      {"all memory",
       [&] {
         while (true) kept.emplace_back(1 << 20, 'x');
       }},
      {"a loop that lists folders",
       [&] {
         while (true) entriesIn(std::string("/usr/share/terminfo"));
       }},
      {"all memory at once", [&] { kept.emplace_back(size_t(1) << 40, 'x'); }},
      {"a loop that logs every error", [&] { logEveryError(kept); }},
      {"a short text with many objects",
       [&] {
         JsonReader in(empties);
         List<Value> all;
         ObjectReader(in).value(typeOf<List<Value>>, &all);
       }},
  };
  for (auto& [name, work] : cases) {
    EXPECT_THAT(errorOf(name, work), testing::StartsWith(std::string(name) + ": reading it takes too")) << name;
    // Gives the memory back before the next case and shows that an owner who went too far doesn't
    // spoil it for another.
    kept = {};
    EXPECT_EQ(errorOf("another", [] { std::string(1000, 'x').size(); }), "") << "after " << name;
  }
}

// Whatever the work is in the middle of when the clock ticks
TEST_F(Allowances, WorkIsLeftAtAnyPlace) {
  Allowance::mostSeconds = 0.03;  // less than until the first tick
  std::vector<std::string> kept;
  // Repeated because the work may be inside an allocation, a throw or a handler when it is
  // stopped, and each try may hit another place.
  for (int i = 0; i < 30; ++i) {
    const std::string owner = "file " + std::to_string(i);
    EXPECT_THAT(errorOf(owner, [&] { logEveryError(kept); }), testing::StartsWith(owner + ": reading it takes too"));
    kept = {};
  }
}

TEST_F(Allowances, ManyFilesOfOneOwnerCountTogether) {
  volatile int n = 0;
  int read = 0;
  std::string error;
  // The limit of 1000 only keeps the test from running forever if the costs are not added up.
  while (error.empty() && read < 1000)
    error = errorOf("a mod", [&] {
      ++read;
      for (int i = 0; i < 10'000'000; ++i) n = n + 1;
    });
  EXPECT_THAT(error, testing::StartsWith("a mod: "));
  // One reading alone must stay within the allowance, or the test would say nothing about adding
  // up.
  EXPECT_GT(read, 2);
}

// The player's own save of a game that has grown for years
TEST_F(Allowances, ALargeFileMayCostMoreThanASmallOne) {
  const auto read = [] {
    // Computes for 0.4 seconds, twice what the fixture allows. Only the owner renewed with the
    // large size gets through, and its pattern matches an empty error.
    for (const double begun = ScriptLimits::secondsComputed(); ScriptLimits::secondsComputed() < begun + 0.4;)
      std::vector<std::string>(100, std::string(100, 'x')).clear();
  };
  for (auto [size, pattern] : {std::pair(size_t(0), "a save: reading it"), {Allowance::LargeFile * 3, "^$"}}) {
    Allowance::renew("a save", size);
    EXPECT_THAT(errorOf("a save", read), testing::ContainsRegex(pattern));
  }
}

TEST_F(Allowances, OtherErrorsStayWhatTheyAre) {
  EXPECT_EQ(errorOf("a save", [] { throw std::runtime_error("no world"); }), "no world");
}

}  // namespace
