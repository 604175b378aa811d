// What scripts of mods can't do, whatever they try.
#include "core/script/sandbox.h"
#include "core/script/binding.h"

#include <lua5.3/lua.hpp>
#include <random>

#include "core/files/file_io.h"
#include "core/files/script_reach.h"
#include "core/script/allowance.h"
#include "core/script/before_call.h"
#include "core/script/faults.h"
#include "core/script/frame_watch.h"
#include "core/script/g_lua_table.h"
#include "core/script/limits.h"
#include "core/script/lua_env.h"
#include "core/script/machine_limits.h"
#include "core/script/own_step.h"
#include "core/state/raised.h"
#include "tests/core/object/thing.h"

namespace Tolvaran {

using namespace std::string_view_literals;

// Runs Lua texts that try to get out of their bounds and checks that each ends in a LuaError or
// leaves the game's own data as it was. Every test gets a fresh environment with a global me;
// errorOf turns what became of a text into a string that can be compared. Other tests call script
// functions from C++ the way the game would, to see who is cut off, who is charged and who may go
// on. Many lower the limits for time and memory, which are shared by the whole program, so a test
// has to put them back before it ends.
class Sandbox : public testing::Test {
 public:
  void SetUp() override {
    makeSandbox(*env);
    env->SetGlobal("me", make<Npc>());
  }
  // Dispose comes first, so that releaseEnded also covers whatever the environment has given up
  // last.
  void TearDown() override {
    env->Dispose();
    releaseEnded();
  }
  // The text runs under the name test.lua, which is why expected messages begin with test.lua and
  // a line. Only LuaError is caught: any other exception goes through and fails the test.
  std::string errorOf(const std::string& text) {
    try {
      env->DoString(text, "test.lua");
    } catch (const LuaError& e) { return e.message; }
    return "no error";
  }
  // For the life of the fixture these two method names count as registries, whatever the class.
  // The test about the game's own lists depends on that: what GetBag and GetMarks return is
  // guarded there, while what Goods returns is not.
  const Meanwhile<decltype(isRegistry)> registries{
      isRegistry, [](const Class&, std::string_view name) { return name == "GetBag" || name == "GetMarks"; }};
  // Declared after registries and so destroyed before it: the replaced rule holds from before the
  // environment is made until after it is gone.
  Ref<LuaEnv> env = make<LuaEnv>();
};

// A metamethod that takes its argument for an object of its own would write where the script wants.
TEST_F(Sandbox, MetatablesAreOutOfReach) {
  // Each expression is pasted into the text. If a metatable did come back, assert would raise it
  // as the error; both nil and false pass.
  for (auto value : {"CS", "CS.Tolvaran", "CS.Tolvaran.Npc", "me", "me.Bag", "me.pos", "me.Mourn", "'text'"})
    EXPECT_EQ(errorOf(std::string("local m = getmetatable(") + value + ") assert(not m, m)"), "no error") << value;
  // Lua raises this when the metatable has a __metatable field of any value but nil, so the field
  // can be false and still protect.
  EXPECT_THAT(errorOf("setmetatable(CS, {})"), testing::HasSubstr("protected metatable"));
}

// A function of the game's acts for the script that has handed it on, and stays the same one.
TEST_F(Sandbox, FunctionsThatItHandsOnCanBeTakenBack) {
  bool forScript = false;
  // Asks at the moment of the call whether a script is acting, since the same function may be
  // called by the game or on behalf of a script.
  const Action<Npc*> ofGame = [&](Npc*) { forScript = ScriptActs::now(); };
  env->SetGlobal("ofGame", ofGame);
  // The first round hands over ofGame, the second and third read me.OnDie and hand it back. Were
  // it wrapped anew each time, the comparison would fail or the wrappers would pile up.
  EXPECT_EQ(errorOf("for i = 1, 3 do me.OnDie = i == 1 and ofGame or me.OnDie assert(me.OnDie == ofGame) end"),
            "no error");
  Ref me = env->GetGlobal("me").to<Ref<Npc>>();
  // Called from C++ with no script running, yet forScript must become true, because it was a
  // script that put the function there.
  me->OnDie(me);
  EXPECT_TRUE(forScript);
  // Removal finds the function by comparing, so this works only if what the script has stored
  // still equals the original.
  me->OnDie -= ofGame;
  EXPECT_FALSE(me->OnDie);
}

// A table is turned into a list by code of the script, if it wants so.
TEST_F(Sandbox, AListMayGrowWhileSomethingIsPutIntoIt) {
  for (auto put : {"marks[50] = made", "marks:Add(101, made)"}) {
    // The table made has a hole at 2, so turning it into a list asks __index, which puts 1001 more
    // entries into marks halfway through the assignment. A place in marks looked up before that
    // would no longer be the right one to write to.
    const auto error =
        errorOf(std::string(R"(
      me.Marks = {} local marks = me.Marks
      for i = 1, 100 do marks[i] = {1} end
      local made = setmetatable({1, nil, 3}, {__index = function()
        for i = 1000, 2000 do marks[i] = {1} end
        return 7
      end})
      )") + put +
                " local list = marks[50].Count == 3 and marks[50] or marks[101] assert(list[1] == 7 and list[2] == 3)");
    // Lists count from 0: {1, nil, 3} becomes 1, 7, 3, so list[1] is the 7 from __index. In the
    // first case marks[50] has those three elements; in the second it still has one, and the check
    // moves on to marks[101].
    EXPECT_EQ(error, "no error") << put;
  }
}

// It may be the one in which the game keeps all its people, and who looks for some of them throws the others out.
TEST_F(Sandbox, ListsThatItIsGivenAreTheGamesOwnUntilItChangesThem) {
  // Each text changes what it was given in another way: directly, through another object's field,
  // in an inner list, or while walking over it. The last one adds three numbers to the two in
  // marks[7] and must see five in its own copy, while the game's list keeps two.
  for (auto change :
       {"list:Clear()", "list:RemoveAt(1)", "list:Remove(me)", "list:Add(me)", "list:Insert(0, me)", "list[1] = me",
        "CS.Tolvaran.Thing.Make('x').Bag = list list:Clear()", "marks[7]:Add(5)", "marks:Clear()",
        "for _, mark in pairs(marks) do mark:Clear() end",
        "for key in pairs(marks) do marks:Remove(key) end assert(marks.Count == 0, 'one is passed over')",
        "marks:Remove(8) for i = 1, 3 do marks[7]:Add(i) end assert(marks[7].Count == 5, 'not its own')"}) {
    // Pack appends that many empty places, so the bag becomes nil, nil, me and, after the second
    // Pack, nil. That list.Count is 4 shows that it is still the game's list and not a copy from
    // the time of GetBag. Keys 1 and 2 are removed beforehand, so that marks has gaps when it is
    // walked over.
    const auto error = errorOf(std::string(R"(
      me.Bag, me.Marks = {}, {}
      for _, key in ipairs{1, 2, 7, 8} do me.Marks[key] = {1, 2} end
      me.Marks:Remove(1) me.Marks:Remove(2)
      me:Pack(2) me.Bag:Add(me)
      local list, marks = me:GetBag(), me:GetMarks()
      me:Pack(1)
      assert(list.Count == 4 and list == me:GetBag(), "a copy was made for one who only reads")
      )") + change + R"(
      local bag = me:GetBag()
      assert(bag.Count == 4 and bag[0] == nil and bag[1] == nil and bag[2] == me and bag[3] == nil)
      assert(me.Marks.Count == 2 and me.Marks[7].Count == 2)
      me:Goods():Clear()
      assert(bag.Count == 0, "what is open to scripts can't be changed"))");
    EXPECT_EQ(error, "no error") << change;
  }
}

// The game may be in the middle of a list when it asks a script's function.
TEST_F(Sandbox, WhatAScriptTakesOutOfAListIsNullUntilTheStepEnds) {
  if (movesElements) GTEST_SKIP() << "here it is freed at once, to find who looks at it";
  Ref me = env->GetGlobal("me").to<Ref<Npc>>();
  me->Bag = {me, me};
  me->Marks = {{1, {7}}};
  // References into the containers, such as a loop of the game would hold while it calls a script.
  Ref<Thing>&first = me->Bag[0], &second = me->Bag[1];
  List<int>& marks = me->Marks[1];
  // Removing the last element leaves its old place readable, as null, and the first one untouched.
  env->DoString("me.Bag:RemoveAt(1)");
  EXPECT_EQ(first, me);
  EXPECT_EQ(second, nullptr);
  // Thousands of new elements force both containers to move to larger storage. The references
  // still point to the old storage, which has to read as null until the step ends.
  env->DoString("for i = 2, 5000 do me.Bag:Add(me) me.Marks[i] = {i} end");
  EXPECT_EQ(first, nullptr);
  EXPECT_TRUE(marks.isNull());
  first = me;  // lost, but does no harm
  marks = {8};
  // The write above went to the storage given up, so the live list still has its 7.
  EXPECT_EQ(me->Marks[1][0], 7);
}

// Nor can a set be written into like a dictionary: what is written would stand where the set keeps something else.
TEST_F(Sandbox, ASetHasNoPlaces) {
  env->SetGlobal("names", Set<Str>{"a"});
  // In a dictionary this assignment would store 'b' under the key 'a'; for a set it has to be
  // refused before anything is written.
  EXPECT_THAT(errorOf("names.a = 'b'"), testing::HasSubstr("a set has no places"));
  EXPECT_EQ(errorOf("local found, name = names:TryGetValue('a') assert(found and name == 'a')"), "no error");
}

// GetSaveData must always come back with a text, never with an exception, or one broken script
// would stop a whole save. These three fail in different ways: an error, a table instead of a
// text, and false, which is what it.lit and 'lit' gives when lit is false.
TEST_F(Sandbox, NoScriptKeepsTheGameFromBeingSaved) {
  for (auto text : {"return {GetSaveData = function() return table.concat(nil) end}",
                    "return {GetSaveData = function() return {} end}",
                    "return {GetSaveData = function(it) return it.lit and 'lit' end, lit = false}"}) {
    auto thing = make<GLuaTable>(as<LuaTable>(env->DoString(text)[0].toObject()));
    EXPECT_TRUE(thing->GetSaveData().empty()) << text;
  }
  // Set by hand and put back at the end of the test.
  const double usual = std::exchange(ScriptLimits::mostSeconds, 0.1);
  const char* slowOnce =
      "local n = 0 return {GetSaveData = function() n = n + 1 while n == 2 do end return 'kept' end}";
  auto thing = make<GLuaTable>(as<LuaTable>(env->DoString(slowOnce)[0].toObject()));
  // The second call never ends and is cut off after 0.1 seconds. The answer of the first call then
  // stands in, so all four calls give the same text.
  for (int i = 0; i < 4; ++i) EXPECT_EQ(thing->GetSaveData(), "kept") << i;
  // Of several things that can't take back what a save holds, each keeps its own.
  struct Loaded : GLuaTable {
    using GLuaTable::takeBack;
  };
  // All objects share the two functions through __index, and LoadData hangs for 'salt 0' only. An
  // object whose it.load was never set would answer 'nothing', which would show that the saved
  // text had been lost.
  Ref<Callable> make = env->DoString(R"(
    local class = {GetSaveData = function(it) return it.load or 'nothing' end,
                   LoadData = function(it, text) while text == 'salt 0' do end it.load = text end}
    return function() return setmetatable({}, {__index = class}) end)")[0]
                           .toCallable();
  for (auto load : {"salt 0", "salt 1", "salt 2"}) {
    // The local variable make hides the function template of that name, hence the full name.
    auto cart = Tolvaran::make<Loaded>();
    cart->Init(as<LuaTable>(make->invoke(nullptr, 0).toObject()));
    try {
      // Only the first may throw. Whether LoadData ran to its end or not, takeBack has to remember
      // the text, so that the next save writes it out again.
      cart->takeBack(load, {load});
    } catch (const LuaError&) { EXPECT_STREQ(load, "salt 0"); }
    EXPECT_EQ(cart->GetSaveData(), load);
  }
  ScriptLimits::mostSeconds = usual;
}

// Each of its functions has lines of its own, and would take ten seconds. What the others keep is as they gave it now.
TEST_F(Sandbox, AModThatTakesTooLongRestsAlone) {
  // Three limits at once: for one run, for all runs of one mod added up, and for one owner within
  // an allowance. Each is low enough that a few endless functions use it up.
  const Meanwhile seconds(ScriptLimits::mostSeconds, 0.1), inAll(ScriptAccount::mostSeconds, 0.15),
      ofFile(Allowance::mostSeconds, 0.2);
  struct Kept : GLuaTable {
    using GLuaTable::takeBack;
  };
  // The scripts share two globals: asked counts how often functions of the slow mod really ran,
  // state is what they answer.
  env->DoString("asked, state = 0, 'old'");
  // Makes count objects from the same text, each with one more empty line before it. Functions on
  // the same lines of the same file are taken for one, so without this the first endless one would
  // stop all the others, and the limit for the mod would not be tested.
  const auto things = [&](const char* file, int count, const char* act) {
    std::vector<Ref<Kept>> all;
    for (int i = 0; i < count; ++i) {
      const std::string lines(i, '\n');
      all.push_back(make<Kept>());
      all.back()->Init(as<LuaTable>(env->DoString(lines + "return {" + act + "}", file)[0].toObject()));
    }
    return all;
  };
  const char* keeps = "GetSaveData = function() return state end, LoadData = function(_, text) taken = text end";
  // The names decide who is charged: a path that begins with Scripts is the game's own, otherwise
  // the first folder is the mod. The leading @ is Lua's mark for a file name.
  const auto ofGame = things("@Scripts/own.lua", 1, keeps), honest = things("@Honest/Scripts/it.lua", 1, keeps),
             slow = things("@Slow/Scripts/it.lua", 20,
                           "GetSaveData = function() asked = asked + 1 while hangs do end return state end,"
                           "LoadData = function() asked = asked + 1 while hangs do end end");
  // Saves once and returns how many slow functions were really called. They must answer "old" each
  // time, from a call or from memory, while the game's own script must give the present state.
  const auto save = [&](const char* state, bool hangs) {
    env->SetGlobal("state", Str(state));
    env->SetGlobal("hangs", hangs);
    env->SetGlobal("asked", 0);
    for (auto& one : slow) EXPECT_EQ(one->GetSaveData(), "old");
    EXPECT_EQ(ofGame[0]->GetSaveData(), state);
    return int(env->DoString("return asked")[0].toWhole());
  };
  // All 20 run, and their answers are remembered for the rounds below.
  EXPECT_EQ(save("old", false), 20);
  {
    // While mods rest, none of their functions is called. The slow ones answer from memory; the
    // honest one was never asked before and has nothing to give, so it stays empty.
    const Raised stuck(ScriptLimits::modsRest);
    EXPECT_EQ(save("new", true), 0);
    EXPECT_TRUE(honest[0]->GetSaveData().empty());
  }
  // At 0.1 seconds each, two endless calls already pass the 0.15 seconds of the mod, and the third
  // leaves room for rounding. Without a limit for the mod as a whole, 20 calls would take 2
  // seconds.
  EXPECT_LE(save("new", true), 3);
  EXPECT_EQ(honest[0]->GetSaveData(), "new");
  // The mod rests as a whole: even an empty text under another of its file names is refused.
  EXPECT_THROW(env->DoString("", "@Slow/Scripts/more.lua"), LuaError);
  ScriptAccount::forgive(1);  // the game goes on for a while
  EXPECT_NO_THROW(env->DoString("asked = 0", "@Slow/Scripts/more.lua"));
  Allowance::use("a save", [&] {  // which isn't to blame for the time that they take
    for (auto& one : slow) try {
        one->takeBack("kept", {"kept"});
      } catch (const LuaError&) {}
    honest[0]->takeBack("kept", {"kept"});
  });
  // asked was set to 0 after the last save, so this counts the LoadData calls alone. hangs is
  // still true, so each of them ran into the limit.
  EXPECT_LE(env->DoString("return asked")[0].toWhole(), 3);
  EXPECT_EQ(env->DoString("return taken")[0].toText(), "kept");
  // None of them finished LoadData, and still each gives back what the save held for it.
  for (auto& one : slow) EXPECT_EQ(one->GetSaveData(), "kept");
}

// Its function may run because another mod's calls the game, or as part of a text that the game runs.
TEST_F(Sandbox, WhoeverIsSlowPaysForIt) {
  const Meanwhile inAll(ScriptAccount::mostSeconds, 0.3);
  const auto function = [&](const char* text, const char* file) {
    return Ref<Callable>(env->DoString(std::string("return ") + text, file)[0].toCallable());
  };
  Ref me = env->GetGlobal("me").to<Ref<Npc>>();
  // Catches the error of the slow handler, so the honest caller never notices it and can only fail
  // if it is charged for the time itself.
  const Action<Npc*> ofGame = [](Npc* npc) {
    try {
      npc->OnDie(npc);
    } catch (const LuaError&) {}
  };
  env->SetGlobal("ofGame", ofGame);
  env->DoString("calls = 0 me.OnDie = function() calls = calls + 1 for i = 1, 2e7 do end end", "@Slow/Scripts/it.lua");
  const auto honest = function("function() ofGame(me) return 7 end", "@Honest/Scripts/it.lua");
  // The handler runs inside the honest function, yet its time goes to the Slow mod. Once that is
  // used up the handler is no longer called, so calls stays below 100, while the honest function
  // answers every time.
  for (int i = 0; i < 100; ++i) EXPECT_EQ(honest->invoke(nullptr, 0), Value(7));
  EXPECT_LT(env->DoString("return calls")[0].toWhole(), 100);

  env->DoString("function ring() for i = 1, 2e6 do end end", "@Bell/lib/it.lua");
  std::string why;
  for (int i = 0; i < 1000 && why.empty(); ++i) try {  // each is over before the clock ticks twice
      env->DoString("ring()", "a text");
    } catch (const LuaError& e) { why = e.message; }
  // The text only calls ring, so the message has to name the file in which the time was spent, not
  // the text that called it.
  EXPECT_THAT(why, testing::HasSubstr("Bell/lib/it.lua:1: the scripts keep the game waiting"));
  EXPECT_THROW(env->DoString("", "@Bell/Scripts/it.lua"), LuaError);  // all of that mod rests

  // What a mod builds with load is charged to that mod. Otherwise the time would fall on the
  // texts, and the function in the next check would be refused.
  const auto made = function("load 'while true do end'", "@Maker/Scripts/it.lua");
  EXPECT_THROW(made->invoke(nullptr, 0), LuaError);
  EXPECT_EQ(function("function() return 7 end", "a text")->invoke(nullptr, 0), Value(7));
  me->OnDie = nullptr;
}

// Every text must be ended with an error at its own line, also when it wraps itself in pcall, runs
// in a coroutine or spends all its time inside one library call. Lua's hook runs only between
// instructions of Lua code, so patterns, comparisons, sorting and compiling are the hard cases.
TEST_F(Sandbox, WhatNeverEndsIsEnded) {
  // The limit is a hundredth of what the message says: its wording is fixed and speaks of ten
  // seconds whatever the value.
  const double usual = std::exchange(ScriptLimits::mostSeconds, 0.1);
  for (auto text : {
           "while true do end",
           "while true do pcall(function() while true do end end) end",
           "local function f() while true do end end xpcall(f, f)",
           "coroutine.wrap(function() while true do end end)()",
           "while true do pcall(coroutine.wrap(function() while true do end end)) end",
           "me:Ask('x', function() while true do end end)",
           "(('a'):rep(100000)):find('.-.-.-.-.-b')",
           "(('a'):rep(100000)):gsub('(.-)(.-)(.-)%1%2%3b', '')",
           "setmetatable({}, {__index = function() while true do end end}).x = nil; "
           "local t = setmetatable({}, {__index = function() while true do end end}) return t.x",
           "load(collectgarbage)",
           "me:Raise(2000000000)",
           "while true do pcall(me.Raise, me, 2000000000) end",
           "local old = coroutine.wrap(function() coroutine.yield() while true do end end) old() old()",
           "(('('):rep(1e7)):find('%b()')",
           "(('a'):rep(1e7) .. 'b'):find('^(a*)%1$')",
           "(('a'):rep(1e6)):find('%a-()%1')",
           "(('a'):rep(1e6)):find('(b-)' .. ('%1'):rep(1e6) .. 'b')",
           "(('b'):rep(1e6)):find('[' .. ('a'):rep(1e7) .. ']')",
           "local x = ('x'):rep(1e8) local a, b = x .. 'a', x .. 'b' while true do local less = a < b end",
           "local x = ('x'):rep(1e7) local a, b = x .. 'a', x .. 'b' "
           "local t = {} for i = 1, 1e5 do t[i] = i % 3 == 0 and a or b end table.sort(t)",
           // Without an instruction of Lua between the calls
           "local long, t = ('a'):rep(1e6), {} for i = 1, 1e6 do t[i] = long end table.sort(t, string.upper)",
           "local long, t = ('a'):rep(1e6), {} for i = 1, 1e6 do t[i] = long end "
           "coroutine.wrap(function() table.sort(t, string.upper) end)()",
           "local t = setmetatable({}, {__index = table.concat}) for i = 1, 1e6 do t[i] = i end "
           "table.move(t, 2e6, 1e7, 1, setmetatable({}, {__newindex = type}))",
           "load(('function f() local ' .. ('x,'):rep(180) .. 'x '):rep(60) .. ('a=a '):rep(1e6))",
       })
    EXPECT_THAT(errorOf(text), testing::HasSubstr("test.lua:1: the script has run for ten seconds")) << text;
  EXPECT_THAT(errorOf("pcall(me.Spin, me)"), testing::HasSubstr("test.lua:1: the script has run for ten seconds"));
  // What Lua's own functions would do without an end
  for (auto text : {"return (''):rep(1 << 62)", "return ('x'):rep(3, '')"})
    EXPECT_EQ(errorOf(text), "no error") << text;
  // Which error comes is left open, as long as it comes and points to the script's line. Lengths
  // such as 1 << 62 could never be worked through, whatever the time limit.
  for (auto text : {
           "table.insert(setmetatable({}, {__len = function() return 1 << 62 end}), 1, 1)",
           "table.move({}, 1, 1 << 62, 2)",
           "table.move({}, 1, 1e18, 2)",
           // Lua takes this table for one of 2^45 elements.
           "local t = {} for i = 0, 45 do t[i + 1] = ('[%d] = 1'):format(1 << i) end "
           "table.sort(load('return {' .. table.concat(t, ', ') .. '}')())",
           "table.concat(setmetatable({}, {__index = rawlen}), '', 1, 1 << 62)",
           "setmetatable({}, {__gc = function() while true do end end})",
       })
    EXPECT_THAT(errorOf(text), testing::StartsWith("test.lua:1: ")) << text;
  ScriptLimits::mostSeconds = usual;
  // With the usual limit back, an ordinary loop must still run in the same environment after all
  // those forced ends.
  EXPECT_EQ(errorOf("for i = 1, 1e6 do end"), "no error");
}

// Memory is counted however it is taken: by tables, strings, values of the game's types or a
// method of the game such as Pack. One text catches the error again and again with pcall and must
// still be ended.
TEST_F(Sandbox, WhatTakesAllMemoryIsEnded) {
  // 16 MiB. The string of 1 << 30 bytes is far above it; the one of 1 << 22 bytes below is 4 MiB
  // and fits, provided that what the ended scripts held is given back.
  const size_t usual = std::exchange(ScriptLimits::mostBytes, 16 << 20);
  for (auto text : {
           "local t = {} for i = 1, 1e9 do t[i] = i end",
           "local s = 'x' while true do s = s .. s end",
           "return ('x'):rep(1 << 30)",
           "local t = {} for i = 1, 1e9 do t[i] = CS.Tolvaran.Vector3(i, i, i) end",
           "while true do pcall(function() local t = {} for i = 1, 1e9 do t[i] = i end end) end",
           "me:Pack(1000000000)",
       })
    EXPECT_THAT(errorOf(text), testing::MatchesRegex("test.lua:1: .* memory.*")) << text;
  EXPECT_EQ(errorOf("return ('x'):rep(1 << 22)"), "no error");
  // The program itself may have more than that, also after a script was ended.
  const std::vector<char> theGames(64 << 20, 'x');
  // A new Npc, whose Bag the huge Pack above hasn't touched.
  env->SetGlobal("me", make<Npc>());
  for (int i = 0; i < 3; ++i) EXPECT_EQ(errorOf("me:Pack(100)"), "no error") << theGames.size();
  ScriptLimits::mostBytes = usual;
}

// The limit here goes by the clock, not by time computed. Each round sleeps 100 milliseconds and
// computes hardly anything, so the 0.3 seconds are over after a few rounds, and the call to apart
// in each round must not start the count afresh.
TEST_F(Sandbox, WhatComputesLittleAndWaitsIsEnded) {
  const double usual = std::exchange(mostSecondsByClock, 0.3);
  env->SetGlobal("wait", Action<>([] { std::this_thread::sleep_for(std::chrono::milliseconds(100)); }));
  offerApart(*env, true);
  EXPECT_THAT(errorOf("while true do wait() apart(function() end) for i = 1, 3e5 do end end"),
              testing::HasSubstr("lets the game wait"));
  mostSecondsByClock = usual;
}

// Whoever has filled it
TEST_F(Sandbox, AFullMachineEndsScriptsOnlyAsLongAsItIsFull) {
  // Compiled before the limit drops to 0, because from then on a running script counts as running
  // on a full machine.
  Ref<Callable> work = env->DoString("return function() for i = 1, 3e7 do end return 1 end")[0].toCallable();
  const size_t usual = std::exchange(mostOfMachine, 0);
  EXPECT_THAT(errorOf("while true do end"), testing::HasSubstr("memory"));
  {
    // During a save the same loop has to reach its end, full machine or not.
    const Raised saves(ScriptLimits::isSaving);
    EXPECT_FALSE(work->invoke(nullptr, 0).isNull());
  }
  // Whoever goes on taking memory, little by little, rests until there is some.
  const Meanwhile most(ScriptAccount::mostBytes, size_t(256) << 20);
  Ref<Callable> hoard =
      env->DoString("return function() me:Pack(10000) return 1 end", "@Hoard/Scripts/it.lua")[0].toCallable();
  int calls = 0;
  // An error is caught and the loop goes on; a null answer means that the function is no longer
  // called. The bound of 5000 keeps the test finite if that never happens.
  for (bool rests = false; !rests && calls < 5000; ++calls) try {
      rests = hoard->invoke(nullptr, 0).isNull();
    } catch (const LuaError&) {}
  EXPECT_LT(calls, 5000);
  mostOfMachine = usual;
  // The rest isn't for good: as soon as the machine has memory again, the same function gives its
  // 1.
  EXPECT_FALSE(hoard->invoke(nullptr, 0).isNull());
  EXPECT_EQ(errorOf("me:Pack(100)"), "no error");
  EXPECT_FALSE(work->invoke(nullptr, 0).isNull());
}

// Scripts in texts, such as stories, count together. Once they keep too much, only the game's own still run.
TEST_F(Sandbox, OnceTextsKeepTooMuchThoseThatStillRunAreWhole) {
  const Meanwhile most(ScriptAccount::mostBytes, size_t(64) << 20);
  // A name without the leading @ isn't a file, so these runs count as texts.
  const auto run = [&](const char* text) { env->DoString(text, "[story]"); };
  // Each round wraps the last table in a new one, so everything stays reachable through a single
  // global and no collection can help.
  EXPECT_THROW(run("while true do kept = {kept} end"), LuaError);
  // About 200 MB pass through in all, against a limit of 64 MiB, but each string is garbage by the
  // next round. What counts is what is kept, not the sum of what was made.
  EXPECT_NO_THROW(run("for i = 1, 1000 do local passing = ('x'):rep(200000) .. i end"));
}

// With weak keys, Lua counts a value as reachable only once its key is. If each value is the key
// of the next entry, one pass in the worst order settles a single entry: 1e5 tables may need 1e5
// passes, or 1e10 looks. The first two texts make sure that entries are still cleared as Lua
// promises.
TEST_F(Sandbox, TablesWithWeakKeysHoldUpNobody) {
  for (auto text : {
           // They work as ever, also if the metatable says so only later.
           "local weak, kept = setmetatable({}, {__mode = 'k'}), {} weak[kept], weak[{}] = {}, {} "
           "collectgarbage() assert(weak[kept] and next(weak, next(weak)) == nil)",
           "local mode = {} local weak = setmetatable({}, mode) mode.__mode = 'k' weak[{}] = {} "
           "collectgarbage() assert(next(weak) == nil)",
           // Entries that lead to one another's keys, in tables of their own, in one, and in one that was larger:
           // hours without an end
           "keys, all = {{}}, {} for i = 1, 1e5 do keys[i + 1] = {} end "
           "for i = 1e5, 1, -1 do local w = setmetatable({}, {__mode = 'k'}) w[keys[i]] = keys[i + 1] all[i] = w end "
           "first, keys = keys[1], nil collectgarbage()",
           "keys, one = {{}}, {} for i = 1, 2e5 do keys[i + 1] = {} one[keys[i]] = keys[i + 1] end "
           "mode = {} setmetatable(one, mode) setmetatable({}, mode) mode.__mode = 'k' "
           "first, keys = keys[1], nil collectgarbage()",
           "one, keys = setmetatable({}, {__mode = 'k'}), {{}} for i = 1, 4e6 do one[i] = i end "
           "for i = 1, 4e6 do one[i] = nil end for i = 1, 9e3 do keys[i + 1] = {} one[keys[i]] = keys[i + 1] end "
           "first, keys = keys[1], nil collectgarbage()",
           "one, all, keys = setmetatable({}, {__mode = 'k'}), {}, {{}} for i = 1, 4e6 do one[i] = i end "
           "for i = 1, 9e3 do keys[i + 1] = {} end "
           "for i = 9e3, 1, -1 do all[i] = setmetatable({[keys[i]] = keys[i + 1]}, {__mode = 'k'}) end "
           "one[keys[#keys]] = {} first, keys = keys[1], nil collectgarbage()",
           // A large table that has had many metatables
           "local one, all = {}, {} for i = 1, 1e6 do one[i] = i end "
           "for i = 1, 1e5 do all[i] = {} setmetatable(one, all[i]) end "
           "for i = 1, 1e5 do all[i].__mode = 'k' end collectgarbage()",
           // Also without asking, and when memory is short
           "for i = 1, 1e6 do local t = {i} end",
           "pcall(string.rep, 'x', 1 << 31)",
       })
    EXPECT_EQ(errorOf(text), "no error") << text;
}

// What a script leaves the game to do later may never end either.
TEST_F(Sandbox, WhoNeverEndsHisTurnGetsOneMore) {
  // Two kinds of endless work follow, one that keeps making objects and one that only counts,
  // since the second gives no allocation at which it could be stopped.
  const double usual = std::exchange(ScriptLimits::mostSeconds, 0.2);
  Faults::afterMods = true;
  for (bool asksForMemory : {true, false}) {
    Ref<Npc> whose = make<Npc>();
    auto endless = [&] {
      // Reading and writing a volatile is a visible effect, so the compiler may not treat the
      // endless loop as one that can't happen.
      for (volatile int n = 0;; n = n + 1)
        if (asksForMemory) make<Npc>();
    };
    Ref<Npc> caller = make<Npc>();
    for (bool again : {false, true}) {  // a busy machine can make one turn long
      OwnStep outer(caller);
      {
        OwnStep turn(whose);
        EXPECT_THROW(Faults::contain(endless), std::exception);
      }
      // After the first overlong turn whose may still act, after the second it rests. The caller's
      // step encloses both and must come out of them with its own time unspent.
      EXPECT_EQ(OwnStep::rests(whose), again);
      EXPECT_NO_THROW(OwnStep::check());  // the caller isn't to blame
    }
    EXPECT_FALSE(OwnStep::rests(caller));
  }
  auto circle = [] {  // what isn't a turn, such as a click on something that leads to itself
    for (volatile int n = 0;; n = n + 1) {}
  };
  EXPECT_THROW(Faults::contain(circle), std::exception);
  // Rests and flags outlive the test, so both are cleared here.
  OwnStep::wakeAll();
  Faults::afterMods = false;
  ScriptLimits::mostSeconds = usual;
}

#if !__has_feature(address_sanitizer)  // which ends the program at the fault
// The game may be in the middle of a vector when it asks a script.
TEST_F(Sandbox, WhatTheGameGivesUpMeanwhileIsEmptyUntilTheEndOfTheStep) {
  // Too long for the buffer inside a string object, so each text has its letters in a block of
  // their own.
  const std::string letters(5000, 'A');
  std::vector<std::string> texts(3, letters);
  std::unordered_map<int, std::string> byNumber{{1, letters}, {2, letters}};
  env->SetGlobal("add", Action<>([&] { texts.push_back(letters); }));
  env->SetGlobal("clear", Action<>([&] { byNumber.clear(); }));
  // The vector's old storage and the letters of its first text, noted before the script makes the
  // vector grow.
  const auto* before = texts.data();
  const auto* place = texts[0].data();
  int seen = 0;
  // The script clears the map during the first round. The entry being visited must then read as
  // empty and as having no successor, so the loop ends by itself and seen stays 1.
  for (auto& [number, text] : byNumber) {
    ++seen;
    EXPECT_EQ(errorOf("for i = 1, 99 do add() end clear()"), "no error");
    EXPECT_TRUE(text.empty());
  }
  EXPECT_EQ(seen, 1);
  ASSERT_NE(texts.data(), before);
  for (int i = 0; i < 3; ++i) EXPECT_TRUE(before[i].empty());
  // Growing moves the strings, which hand their blocks of letters on. Only the old array was given
  // up, so the letters must be neither copied nor emptied.
  EXPECT_EQ(texts[0].data(), place);
  releaseEnded();
}
#endif

// However often one comes with little at a time
TEST_F(Sandbox, WhatKeepsThePlayerWaitingIsEnded) {
  // A single call stays far below the limit for one run; only the sum over many calls reaches this
  // second.
  const Meanwhile inAll(ScriptAccount::mostSeconds, 1);
  Ref<Callable> slow = env->DoString("return function() for i = 1, 3e7 do end end", "test.lua")[0].toCallable();
  std::string why;
  for (int i = 0; i < 100 && why.empty(); ++i) {
    try {
      slow->invoke(nullptr, 0);
    } catch (const LuaError& e) { why = e.message; }
  }
  EXPECT_EQ(why, "test.lua:1: the scripts keep the game waiting again and again");
  EXPECT_TRUE(slow->invoke(nullptr, 0).isNull());  // it isn't called any more
}

// Each round compiles the text anew and gets a new function, but file and lines are the same, so
// they count as one. Ended one by one, 200 functions at 0.1 seconds would take 20 seconds;
// together they must stay below 5.
TEST_F(Sandbox, EndlessFunctionsOfTheSameLinesEndTogether) {
  const Meanwhile seconds(ScriptLimits::mostSeconds, 0.1);
  const double begun = ScriptLimits::secondsComputed();
  for (int i = 0; i < 200; ++i) {
    auto endless = env->DoString("local i = ... return function() while i or true do end end", "test.lua")[0];
    try {
      endless.toCallable()->invoke(nullptr, 0);
    } catch (const LuaError&) {}
  }
  EXPECT_LT(ScriptLimits::secondsComputed() - begun, 5);
  offerApart(*env, true);
  // The functions made by operationOf share their lines too, but those belong to the game's
  // script. If they were blamed for the six endless ones inside them, the harmless seventh would
  // be refused as well.
  env->DoString(
      "local function operationOf(mod) return function() return mod() end end "
      "for i = 1, 6 do apart(operationOf(function() while i do end end)) end "
      "assert(apart(operationOf(function() end)), 'no mod is called any more')",
      "@Scripts/main.lua");
}

#if !__has_feature(address_sanitizer)
// None of them takes long, but there is always one more.
TEST_F(Sandbox, AFrameIsLeftInWhichScriptsFollowEachOtherForEver) {
  const Meanwhile seconds(FrameWatch::mostSeconds, 0.3);
  const Raised afterMods(Faults::afterMods);
  Ref<Callable> brief = env->DoString("return function() for i = 1, 1e6 do end end", "test.lua")[0].toCallable();
  // The loop is C++ and has no end of its own, so only an exception can leave it. Each call in it
  // is brief, and no limit for a single run would notice.
  EXPECT_THROW(FrameWatch::run([&] {
                 for (;;) brief->invoke(nullptr, 0);
               }),
               std::runtime_error);
  EXPECT_EQ(errorOf("assert(me)"), "no error");
}
#endif

// Lua counts the calls within a coroutine, and the game none.
TEST_F(Sandbox, CallsHaveALimitThroughAllCoroutines) {
  // Runs a text from within a script, so each level goes from Lua through the game and into Lua
  // again.
  env->SetGlobal("run", Action<Str>([this](Str text) { env->DoString(text); }));
  for (auto text :
       {"function f() coroutine.wrap(function() run('f()') end)() end f()",
        "local function deep(n) if n == 0 then run('f()') else ('a'):gsub('a', function() deep(n - 1) end) end end "
        "function f() coroutine.wrap(deep)(80) end f()"})
    EXPECT_THAT(errorOf(text), testing::ContainsRegex("nested too deeply|stack overflow")) << text;
}

// The game counts its own things by enumerations.
TEST_F(Sandbox, NumbersOfAnEnumerationAreItsOwn) {
  EXPECT_EQ(errorOf("assert(me:Turn(4) == 4 and me:Turn(CS.Tolvaran.Thing.Dir.Up) == 1)"), "no error");
  // 4 is accepted and 5 is not. 1 << 40 has to be checked before it is narrowed, as its lower 32
  // bits are all 0. The last text shows that writing a field is checked like an argument.
  for (auto text : {"me:Turn(5)", "me:Turn(-1)", "me:Turn(2147483647)", "me:Turn(1 << 40)", "me.m_Dir = 7"})
    EXPECT_THAT(errorOf(text), testing::HasSubstr("Thing::Dir")) << text;
}

// One listener that never ends neither takes the others' time, nor comes again.
TEST_F(Sandbox, ApartFunctionsHaveLimitsOfTheirOwn) {
  const double usual = std::exchange(ScriptLimits::mostSeconds, 0.1);
  offerApart(*env, true);
  EXPECT_EQ(errorOf(R"(
    local calls = 0
    local function endless() calls = calls + 1 while true do end end
    local well, why = apart(endless, 1)
    assert(not well and why:find("test.lua:3"), why)
    local well, why = apart(endless) assert(well == nil and why and calls == 1)
    assert(select("#", apart(function(...) return ... end, 1, nil)) == 3)
    local well, why = apart(error, "x") assert(not well and why == "x")
  )"),
            "no error");
  // What goes on afterwards has its own limits still, also in a coroutine.
  EXPECT_EQ(errorOf(R"(coroutine.wrap(function()
    apart(function() while true do end end)
    while true do end
  end)())"),
            "test.lua:3: the script has run for ten seconds at a stretch");
  ScriptLimits::mostSeconds = usual;
}

// A single assignment into a table made by fill takes so long that no hook gets to run in between.
// The script can't be resumed from there, so the whole environment is given up, and the game goes
// on without it.
TEST_F(Sandbox, WhoIsStuckWithinOneInstructionCostsOnlyTheScripts) {
  const std::string fill = *readFile(TOLVARAN_SOURCE "/tests/support/crowded_table.lua");
  const Meanwhile seconds(ScriptLimits::mostSecondsStuck, 0.2);
  for (auto text : {"fill({})[0.3] = 1", "coroutine.wrap(function() fill({})[0.3] = 1 end)()",
                    "apart(function() fill({})[0.3] = 1 end) me.Priority = 7",
                    "me.OnDie = function() fill({})[0.3] = 1 end ofGame(me) me.Priority = 7",
                    "me.OnDie = function() fill({})[0.3] = 1 end pcall(ofGame, me) me.Priority = 7"}) {
    // Each text costs its environment, so each gets one of its own.
    auto other = make<LuaEnv>();
    makeSandbox(*other);
    offerApart(*other, true);
    auto me = make<Npc>();
    int within = 0, ended = 0;
    const Action<Npc*> ofGame = [&](Npc* npc) {
      // Goes back to its old value only if the destructor runs. within is checked for 0
      // afterwards, to show that the C++ frames between the scripts were properly unwound and not
      // jumped over.
      const Meanwhile deeper(within, within + 1);
      try {
        npc->OnDie(npc);
      } catch (const std::exception&) { ++ended; }
    };
    other->SetGlobal("me", me);
    other->SetGlobal("ofGame", ofGame);
    other->DoString(fill);
    EXPECT_THROW(other->DoString(text, "test.lua"), LuaError) << text;
    EXPECT_THAT(other->whyLost().str(), testing::HasSubstr("test.lua:1: the script is stuck")) << text;
    EXPECT_EQ(within, 0) << text;
    // One exception passes through ofGame if the text calls it, otherwise none.
    EXPECT_EQ(ended, std::string_view(text).find("ofGame") != std::string_view::npos) << text;
    // No line after the stuck one may run, not even behind pcall, or Priority would be 7.
    EXPECT_EQ(me->Priority, 0) << text;
    EXPECT_TRUE(other->DoString("return 1").empty()) << text;
    me->OnDie = nullptr;
    other->Dispose();
  }
  env->DoString(fill);
  env->DoString("fill(_G)");
  // Here the game itself writes into the crowded table. The call has to return, and the loss shows
  // only in whyLost.
  env->SetGlobal("further", 1);
  EXPECT_NE(env->whyLost(), nullptr);
}

// The game writes into a table whose metatable is a script's, just when garbage is due. Nobody waits for a script then.
TEST_F(Sandbox, LimitsHoldOnlyWithinCalls) {
  // Makes a script's function run whenever a new global is written, also when C++ code writes it.
  env->DoString("setmetatable(_G, {__newindex = function(all, name, value) rawset(all, name, value) end})");
  ScriptLimits& limits = Lua::linkOf(env->state()).limits;
  while (!lua_gethook(env->state())) limits.grow(1 << 16);
  lua_pushinteger(env->state(), 3);
  // This call isn't protected: an error raised by a limit in here would have no handler, and Lua
  // would end the program.
  EXPECT_NO_THROW(lua_setglobal(env->state(), "written"));
  EXPECT_EQ(errorOf("assert(written == 3)"), "no error");
}

// The game's own scripts call as many parts as there are. Whoever lets them do that for ever is ended himself.
TEST_F(Sandbox, PartsCountForWhoeverKeepsCallingThem) {
  // A part may take 0.1 seconds and one owner 0.4 in all, so a few parts are enough to exceed what
  // a caller may spend.
  const Meanwhile seconds(ScriptLimits::mostSeconds, 0.1), inAll(ScriptAccount::mostSeconds, 0.4);
  offerApart(*env, true);
  // The local copy of apart stays with these functions when the global is withdrawn below, so
  // other scripts reach it only through callAll and callOne.
  env->DoString(R"(
    local apart = apart
    function callAll(parts) for i = 1, parts do apart(function() while i do end end) end end
    function callOne(part) apart(part) end)",
                "@Scripts/main.lua");
  {
    // Ten endless parts take about a second, more than the 0.4, but here it is the game that
    // calls, so no error may come of it.
    ScriptLimits::Stretch asTheGameCalls(env->state());
    env->DoString("callAll(10)", "@Scripts/main.lua");
  }
  offerApart(*env, false);
  for (auto endless :
       {"while true do callAll(1) end", "coroutine.wrap(function() while true do callAll(1) end end)()",
        "while true do callOne(function() for i = 1, 1e5 do end end) end", "while true do pcall(callAll, 1) end"})
    EXPECT_THAT(errorOf(endless), testing::ContainsRegex("again and again|at a stretch")) << endless;
  const double begun = ScriptLimits::secondsComputed();
  // The result is ignored, since callOne may swallow the error; the time is what counts. 200 parts
  // at 0.1 seconds would take 20.
  errorOf("callOne(function() return callAll(200) end)");  // a tail call leaves nobody's but the game's scripts there
  EXPECT_LT(ScriptLimits::secondsComputed() - begun, 10);
  // A script may choose any name for what it loads, but the text is still shown as a string, so it
  // can't pass for the game's own file.
  EXPECT_THAT(errorOf("load('a()', '@Scripts/main.lua')()"), testing::HasSubstr("[string \"Scripts/main.lua\"]"));
}

// Whatever the pattern and the text: the answer is that of Lua.
TEST_F(Sandbox, PatternsMatchAsInLua) {
  // Never given to makeSandbox, so it has Lua's own string functions to compare with.
  auto plain = make<LuaEnv>();
  // Every result and every error message becomes text, so broken patterns are compared as closely
  // as good ones. The calls cover find, match, gmatch and gsub with a text, a table and a function
  // as replacement.
  const char* work = R"(
    local s, p, r, from = ...
    local function all(f, ...)
      local results = table.pack(pcall(f, ...))
      for i = 1, results.n do results[i] = tostring(results[i]) end
      return table.concat(results, "|")
    end
    local function each()
      local found = {}
      for a, b in s:gmatch(p) do found[#found + 1] = tostring(a) .. "," .. tostring(b) end
      return table.concat(found, ";")
    end
    return table.concat({all(string.find, s, p, from), all(string.match, s, p, from), all(string.gsub, s, p, r),
      all(string.gsub, s, p, {a = 1, b = false}, 2), all(string.gsub, s, p, function(a, b) return b end), all(each),
      all(string.find, s, p, from, true)}, "\n")
  )";
  const std::string text = "return function(...) " + std::string(work) + " end";
  Ref<Callable> theirs = plain->DoString(text)[0].toCallable(), ours = env->DoString(text)[0].toCallable();
  // The pieces are valid alone or only in combination, so many random patterns are malformed. The
  // sv suffix keeps the zero byte, which an ordinary literal would lose as its end.
  const std::string_view pieces[] = {"a", "b", ".", "%a", "%D", "%s",  "[ab]", "[^a%]]", "[a-c]", "*",    "+",
                                     "-", "?", "^", "$",  "(",  ")",   "()",   "%1",     "%2",    "%b()", "%f[%w]",
                                     "%", "[", "]", "%%", "%W", "[^]", "[%w_", "\0"sv,   "x",     "%0",   "-"};
  const std::string_view letters[] = {"a", "b", "c", "(", ")", " ", "1", "ab", "\0"sv, "\xE4", "%", "]", "_"};
  // A fixed seed gives the same sequence on every run, so a failing pair comes up again.
  std::minstd_rand random(7);
  auto some = [&](auto& from, int most) {
    std::string text;
    for (int i = int(random() % (most + 1)); i > 0; --i) text += from[random() % std::size(from)];
    return text;
  };
  const std::string_view replacements[] = {"", "<%0>", "%1", "%2%%", "%", "%x"};
  for (int i = 0; i < 20000; ++i) {
    const std::string text = some(letters, 12), pattern = some(pieces, 6);
    // The start runs from -8 to 11, so it can count from the end, be 0 or lie behind the text.
    Value arguments[] = {text, pattern, replacements[random() % std::size(replacements)], int(random() % 20) - 8};
    ASSERT_EQ(ours->invoke(arguments, 4), theirs->invoke(arguments, 4)) << text << "\n" << pattern;
  }
  // TearDown knows only the fixture's environment, so this one is disposed of here.
  plain->Dispose();
}

}  // namespace Tolvaran
