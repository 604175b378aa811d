/*
 * Runs short Lua texts against the C++ classes and checks what crosses the border between them.
 * Most tests reach the classes through the global me, which is a C++ Npc, so a value written on
 * one side can be read on the other. The checks stand partly in the scripts, as assert, and partly
 * in C++; a failing assert comes out of DoString as a LuaError. Tests of failures go through
 * errorOf, which turns that exception into text. The fixture builds a new environment for each
 * test and disposes of it before it lets ended objects go.
 */
#include <lua5.3/lua.hpp>
#include <random>

#include "core/script/lua_env.h"
#include "core/script/piles.h"
#include "tests/core/object/thing.h"

namespace Tolvaran {

class Script : public testing::Test {
 public:
  void SetUp() override {
    env = make<LuaEnv>();
    me = make<Npc>();
    env->SetGlobal("me", me);
  }
  // The environment goes first, so that objects which only its scripts still held can be among
  // those that releaseEnded finds.
  void TearDown() override {
    env->Dispose();
    releaseEnded();
  }
  // The second argument names the text, which is why the expected errors begin with "test.lua" and
  // a line. What the text returns comes back as a list, so a single result stands at [0].
  std::vector<Value> run(const char* text) { return env->DoString(text, "test.lua"); }
  // Only LuaError is turned into text. Another type of exception passes through and fails the
  // test, and a text that runs gives "no error", which matches no expected message.
  std::string errorOf(const char* text) {
    try {
      run(text);
    } catch (const LuaError& e) { return e.message; }
    return "no error";
  }

  Ref<LuaEnv> env;
  Ref<Npc> me;
};

TEST_F(Script, NilIsAnErrorWhereAnObjectIsNeeded) {
  // A nil and a left-out argument give the same error. The count starts after the object before
  // the colon, so the first value in the brackets is argument 1.
  EXPECT_EQ(errorOf("me:Mourn(nil)"), "test.lua:1: argument 1 of Mourn must not be nil");
  EXPECT_EQ(errorOf("me:Mourn()"), "test.lua:1: argument 1 of Mourn must not be nil");
  run("me:Follow(me); me:Follow(nil); assert(me.Carried == nil)");
}

TEST_F(Script, PassesOptionalValuesAndFindsStaticOverloads) {
  // An optional number stays empty on the way in and out: nil and no argument at all both give nil
  // back, not 0.
  run("assert(me:Twice(4) == 8 and me:Twice(nil) == nil and me:Twice() == nil)");
  // Rank has a form without arguments for an object and a static form with one, and both are found
  // under the same name.
  run("assert(me:Rank() == 1 and CS.Tolvaran.Npc.Rank(5) == 5)");
}

TEST_F(Script, ReadsWritesAndCalls) {
  me->Priority = 3;
  me->SpecialFlag[72] = 1;
  me->Bag.Add(Thing::Make("石"));
  // Nil for the last argument of AddModifier acts like leaving it out: both end in "1". BindEffect
  // chooses its form by the type of the first argument, so a text gives 1 and the number 12 gives
  // 12. AddMsg counts what follows the text, here ten values. Find gives three results at once.
  // Reading an unknown member gives nil, though writing one is an error. Lua compares table keys
  // without asking __eq, so seen[me:AsNpc()] finds its entry only if one object keeps one Lua
  // value.
  run(R"(
    assert(me.Priority == 3); me.Priority = 9; assert(me:CheckSpecialFlag(72) == 1)
    assert(me:AddModifier("M") == "M free 1" and me:AddModifier("M", true) == "M locked 1")
    assert(me:AddModifier("M", true, 2.5) == "M locked 2.5" and me:AddModifier("M", true, nil) == "M locked 1")
    assert(me:BindEffect("Effect/x", "head") == 1 and me:BindEffect(12, "head") == 12)
    assert(me:BindEffect(12, "head", 3, "more") == 12 and me:Mourn(me, "more") == nil)
    local ok, key, dist = me:Find("x"); assert(ok == true and key == 42 and dist == 1.5)
    assert(me:AddMsg("x") == 0 and me:AddMsg("x", 1, "b", me, 4, 5, 6, 7, 8, 9, 10) == 10)
    assert(me.Half == 4.5 and me.Nothing == nil and me.m_szName == nil and me.OnToilDone == nil)
    me.Name = "Lin"; assert(me.Name == "Lin"); me.template = "Dialog"; assert(me.template == "Dialog")
    me.pos = CS.Tolvaran.Vector3(1, 2, 3); assert((me.pos * 2).z == 6 and me.pos == CS.Tolvaran.Vector3(1, 2, 3))
    local seen = {}; seen[me] = 1; assert(seen[me:AsNpc()] == 1 and me:AsNpc() == me)
  )");
  EXPECT_EQ(me->Priority, 9);
}

TEST_F(Script, FindsClassesByTheirFullNames) {
  // Static members are shared down the classes: 5 written to Thing.Count is read through Npc and
  // through the object me. A class is found only with its namespace, so CS.Thing is nil. A method
  // taken from the class with a dot gets its object as the first argument.
  run(R"(
    local T = CS.Tolvaran
    assert(T.g_emThingType.Plant == 3 and T.ParamType.NULL == 0 and T.Thing.Dir.Left == 4)
    assert(T.Npc().Age == 18 and T.Npc.Count == 0); T.Thing.Count = 5; assert(T.Npc.Count == 5)
    assert(me.Count == 5 and T.Npc.Pairs == 2 and me.Pairs == 2)
    local t = T.Thing.Make("abc"); assert(t.Name == "abc"); me.Carried = t; assert(me.Carried == t)
    assert(T.Thing.CheckSpecialFlag(t, 1) == 0 and T.Nothing == nil and CS.Thing == nil)
  )");
  // The static count outlives the environment, so it is set back to 0 here; the script above
  // expects to find 0 when it starts.
  EXPECT_EQ(std::exchange(Thing::Count, 0), 5);
}

TEST_F(Script, UsesTheGamesOwnLists) {
  me->Bag = {me};
  me->SpecialFlag[5] = 50;
  // Indexes start at 0. The bag goes from {me} by Add and Insert to {t, me, t}, then by bag[1] = t
  // to {t, t, t}; RemoveAt and Remove take one each and leave one t. In the dictionary, 5 * 50 + 6
  // * 60 gives 610, though the loop removes each entry while it walks. A Lua table given where a
  // list is wanted is turned into one.
  run(R"(
    local bag = me.Bag
    assert(bag == me.Bag and bag.Count == 1 and #bag == 1 and bag:Get(0) == me and me:Size(bag) == 1)
    local t = CS.Tolvaran.Thing(); bag:Add(t); bag:Insert(0, t); assert(bag[0] == t and bag[1] == me and bag[2] == t)
    bag[1] = t; assert(not bag:Contains(me) and bag:IndexOf(t) == 0); bag:RemoveAt(0); assert(bag:Remove(t) and #bag == 1)
    for i, x in pairs(bag) do assert(i == 0 and x == t) end
    me.SpecialFlag[6] = 60; local sum = 0
    for k, v in pairs(me.SpecialFlag) do sum = sum + k * v; me.SpecialFlag:Remove(k) end
    assert(sum == 250 + 360 and me.SpecialFlag.Count == 0 and me.SpecialFlag[5] == nil)
    me.Bag = {t, t, t}; assert(me.Bag.Count == 3 and me.Carried == nil)
    assert(me:Size({t}) == 1)
  )");
  EXPECT_EQ(me->Bag.Count(), 3);
}

TEST_F(Script, FindsInItsTablesWhatAnOperationDidWithThem) {
  // Change works on C++ containers made from the tables, and the outcome has to be written back:
  // the list loses its 2, the dictionary loses a and gains b, and the set gains "b". What Size
  // leaves alone must still be there afterwards, with the same object in it.
  run(R"(
    local list, dict, set = {0.1, 2}, {a = 1, c = 3}, {"a"}
    me:Change(list, dict, set)
    assert(#list == 1 and list[1] == 0.1); assert(dict.a == nil and dict.b == 2 and dict.c == 3)
    assert(#set == 2 and set[1] == "a" and set[2] == "b")
    local things = {me}; assert(me:Size(things) == 1 and #things == 1 and things[1] == me)
  )");
}

TEST_F(Script, FunctionsAreHeldCalledAndCompared) {
  run(R"(
    got = 0; function add(n) got = got + 1 end
    me:Ask("?", function(i, t) assert(i == 7 and t == me) end)
    me.OnDie = add; assert(me.OnDie == add)
  )");
  me->OnDie(me);
  Action<Npc*> event = me->OnDie;
  event += [](Npc*) {};
  // This fetches add anew, so the removal works only if two actions made from one Lua function
  // compare as equal. After it just the empty C++ function is left in event, and got stays at the
  // 1 from the direct call of OnDie.
  event -= env->GetGlobal("add").to<Action<Npc*>>();
  event(me);
  EXPECT_EQ(env->GetGlobal("got"), Value(1));
  env->SetGlobal("twice", Fn<int(int)>([](int n) { return 2 * n; }));
  EXPECT_EQ(run("return twice(4)")[0], Value(8));
}

TEST_F(Script, ErrorsCrossBothWays) {
  // The first text begins with a line feed to show that the line is counted. Index 1 fails in a
  // list of one because indexes start at 0. Lua puts a position only before messages that are
  // texts, so error({}) gives "table: " and an address, which is why just the beginning is
  // compared.
  const std::pair<const char*, const char*> cases[] = {
      {"\nme:BindEffect({}, 1, 2, 3)", "test.lua:2: no form of BindEffect takes these arguments"},
      {"me.Half = 1", "test.lua:1: Half cannot be written"},
      {"me.Nothing = 1", "test.lua:1: no member Nothing to write"},
      {"me.Carried = 5", "test.lua:1: expected an object, got a number"},
      {"me.Bag = {me}; me.Carried = me.Bag", "test.lua:1: expected an object, got a List"},
      {"me.Bag = {1}", "test.lua:1: expected an object, got a number"},
      {"me.Age = 'old'", "test.lua:1: expected a number, got the text \"old\""},
      {"me:Ask('x', function() error('inside') end)", "test.lua:1: inside"},
      {"me.Bag = {me}; local x = me.Bag[1]", "test.lua:1: index 1 in a list of 1"},
      {"me.AddModifier('x')", "test.lua:1: AddModifier is called with ':' on a Tolvaran.Thing"},
      {"x = = 1", "test.lua:1: unexpected symbol near '='"},
      {"error({})", "table: "},
  };
  for (auto& [text, message] : cases) EXPECT_THAT(errorOf(text), testing::StartsWith(message)) << text;
}

TEST_F(Script, EndlessRecursionIsAnError) {
  // The "+ 1" matters: a plain "return f()" is a tail call, which takes no stack in Lua and would
  // run for ever.
  EXPECT_THAT(errorOf("function f() return f() + 1 end f()"), testing::HasSubstr("stack overflow"));
  // Here each turn goes through Ask and back into Lua, so C++ frames pile up as well. The
  // environment must still work after both errors.
  EXPECT_THAT(errorOf("function f() me:Ask('x', f) end f()"), testing::HasSubstr("overflow"));
  EXPECT_EQ(run("return 1")[0], Value(1));
}

// Whatever stands in a script: it runs or gives an error.
TEST_F(Script, GarbledTextsDoNoHarm) {
  const std::string_view sound =
      "local t = CS.Tolvaran.Thing.Make('a') me.Bag = {t, me} me.Bag:Insert(1, t) me.Bag[0] = me t.Name = 'b' "
      "for k, v in pairs(me.Bag) do v:SetSpecialFlag(k, 2) end me.pos = me.pos + CS.Tolvaran.Vector3(1, 2, 3) "
      "me:Ask('x', function(i, o) o.template = tostring(i) end) me.Bag:RemoveAt(0) return me:AddModifier('n', true)";
  const std::string_view pieces[] = {"nil", "-1", "me", "me.Bag", "{}", "(", "'", "1e300", "t", "=", "function() end"};
  // Damage can turn a loop into an endless one. The hook raises an error after 100000
  // instructions, which ends such a text like a faulty one.
  lua_sethook(
      env->state(), [](lua_State* L, lua_Debug*) { luaL_error(L, "too long"); }, LUA_MASKCOUNT, 100000);
  // The fixed seed gives the same sequence of numbers in each run, so that a failure can be
  // repeated.
  std::minstd_rand random(7);
  int ran = 0;
  for (int i = 0; i < 3000; ++i) {
    std::string text(sound);
    // Counts down from 0, 1 or 2 to 0, which makes one to three damages in each text. A damage
    // either puts a piece in place of up to 11 bytes or sets one byte to a random value.
    for (int k = random() % 3; k >= 0; --k) {
      size_t at = random() % text.size();
      if (random() % 2)
        text.replace(at, random() % 12, pieces[random() % std::size(pieces)]);
      else
        text[at] = char(random() % 256);
    }
    try {
      env->DoString(text);
      ++ran;
    } catch (const LuaError& e) { EXPECT_NE(e.message, ""); }
    // The sound text puts me into its own bag. Emptying the bag breaks that circle, and the next
    // text starts without what the last one left.
    me->Bag = nullptr;
    releaseEnded();
  }
  // If nearly every text failed at its first word, the test would show little; some must run to
  // their end.
  EXPECT_GT(ran, 10);
}

TEST_F(Script, TablesAreKeptAndCalled) {
  auto base = run("local Base = {}; Base.__index = Base; function Base:Add(n) self.n = self.n + n; return self.n end;"
                  "return setmetatable({n = 1}, Base)")[0]
                  .to<Ref<LuaTable>>();
  Value arguments[] = {base, 4};
  // Add is not in the table itself but is found through the __index of its metatable. The first
  // argument takes the place of self, so 1 + 4 is stored in the same table that the script sees
  // later.
  EXPECT_EQ(base->GetFunction("Add")->invoke(arguments, 2), Value(5));
  EXPECT_EQ(base->Get("n"), Value(5));
  EXPECT_EQ(base->GetFunction("Missing"), nullptr);
  env->SetGlobal("t", base);
  run("assert(t.n == 5 and t == t)");
}

TEST_F(Script, ModulesComeFromTheLoaderAlone) {
  // The loader gets the name just as require was given it, and the text of its exception has to
  // reach the script's error.
  env->SetLoader([](const Str& name) -> std::string {
    if (name != "Scripts/a.lua") throw std::runtime_error("no file " + name.str());
    return "return {x = 7}";
  });
  EXPECT_EQ(run("return require('Scripts/a.lua').x")[0], Value(7));
  EXPECT_THAT(errorOf("require('os.lua')"), testing::HasSubstr("no file os.lua"));
}

TEST_F(Script, WhatOutlivesItsEnvironmentDoesNoHarm) {
  run("me.OnDie = function() end; t = {}");
  Ref<LuaTable> table = env->GetGlobal("t").to<Ref<LuaTable>>();
  env->Dispose();
  // The function and the table are still held by C++ after their environment is gone. Using them
  // must throw and not reach into the closed Lua state.
  EXPECT_THROW(me->OnDie(me), std::runtime_error);
  EXPECT_THROW(table->Get("x"), std::runtime_error);
  EXPECT_THROW(env->DoString("x = 1"), std::runtime_error);
}

// Objects that a script made or held go when it does.
TEST_F(Script, ObjectsAreFreedAfterCollection) {
  // Objects that earlier work has left to be released would otherwise be counted in before and
  // spoil the comparison.
  releaseEnded();
  size_t before = objectCount();
  // Each t holds a list that holds t. References alone would keep such a circle alive, so the
  // script clears the list.
  run("for i = 1, 100 do local t = CS.Tolvaran.Thing(); t.Bag = {t}; t.Bag:Clear() end");
  releaseEnded();
  // Lua runs a finalizer in one collection and frees the value in a later one, hence two. The
  // release after it then takes the C++ objects that Lua has let go.
  run("collectgarbage() collectgarbage()");
  releaseEnded();
  EXPECT_EQ(objectCount(), before);
}

TEST(ScriptPiles, TellOnlyALineThatIsKnown) {
  // The line is what follows the "|". A pile that begins with "[string ", as Lua names a text
  // without a name of its own, gives an empty line.
  for (auto [pile, line] :
       {std::pair("orders|Bell/Scripts/bell.lua:12: ", "Bell/Scripts/bell.lua:12: "), {"orders|[string ", ""}}) {
    const Ref order = make<Thing>();
    ScriptPiles::putBack(order, pile);
    EXPECT_EQ(ScriptPiles::lineOf(order), line);
  }
}

}  // namespace Tolvaran
