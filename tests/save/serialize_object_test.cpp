/*
 * Turns small games built in memory into text by SerializeObject and mostly reads the text back,
 * so that the checks concern what a loaded game would hold. They tell failures that cost one
 * order, or a part of it, from those that must end the whole save: a shortage of memory has to
 * come out as std::bad_alloc, and a game too large by itself as an empty text.
 */
#include "save/serialize_object.h"

#include "core/json/json.h"
#include "core/system/memory_shortage.h"
#include "map/areas/area_base.h"
#include "save/records/sl_areas.h"
#include "save/records/sl_cmds.h"
#include "save/records/sl_game.h"
#include "save/records/sl_things.h"
#include "save/records/sl_world.h"
#include "things/thing.h"
#include "work/orders/command.h"
#include "work/orders/ex_param.h"

using namespace Tolvaran;
using namespace Tolvaran::SaveLoad;

struct SpoiltOrder : Command {
  Ref<SL_CMD> GetSaveData() override { throw std::runtime_error("a script has spoilt it"); }
};

static Ref<SL_GAME> emptyGame() {
  auto game = make<SL_GAME>();
  game->World = make<SL_World>();
  game->World->cmds = make<SL_CMDs>();
  game->World->areas = make<SL_Areas>();
  game->World->thing = make<SL_Things>();
  return game;
}

static std::string written(Ref<SL_GAME> game) {
  return SerializeObject([&] { return game; });
}

static Ref<SL_GAME> savedAndRead(Ref<SL_GAME> game) { return fromJson<SL_GAME>(written(game)); }

TEST(SerializeObject, AnOrderThatCantBeWrittenIsLostAlone) {
  auto game = emptyGame();
  game->World->cmds->id = 7;
  // The spoilt order stands in the middle as number 2. That 1 and 3 are read back shows that the
  // writing goes on after it.
  for (Ref<Command> order : {make<Command>(), Ref<Command>(make<SpoiltOrder>()), make<Command>()}) {
    order->ID = game->World->cmds->CMDs.Count() + 1;
    game->World->cmds->CMDs.Add(order);
  }
  auto saved = savedAndRead(game);
  ASSERT_EQ(saved->World->cmds->CMDs.Count(), 2);
  EXPECT_EQ(saved->World->cmds->CMDs[1]->ID, 3);
  EXPECT_EQ(saved->World->cmds->id, 7);
}

// Nothing is spoilt then, and the next attempt has all.
TEST(SerializeObject, WhereMemoryIsShortThereIsNoSave) {
  static bool isShort, isNoticed;
  struct SoundOrder : Command {
    Ref<SL_CMD> GetSaveData() override {
      if (isShort && isNoticed) MemoryShortage::refuse(sizeof(SL_CMD));
      // In the first round the refusal is caught here and only its text goes on, in a
      // runtime_error, the same type that costs a SpoiltOrder just itself. The save must still end
      // with bad_alloc, or the order would silently be missing.
      if (isShort) try {
          MemoryShortage::refuse(sizeof(SL_CMD));
        } catch (const std::exception& e) { throw std::runtime_error(e.what()); }
      return Command::GetSaveData();
    }
  };
  auto game = emptyGame();
  game->World->cmds->CMDs.Add(make<SoundOrder>());
  isShort = true;
  for (bool noticed : {false, true}) {
    isNoticed = noticed;
    EXPECT_THROW(written(game), std::bad_alloc);
  }
  isShort = false;
  EXPECT_EQ(savedAndRead(game)->World->cmds->CMDs.Count(), 1);
}

TEST(SerializeObject, WhatAScriptPutsOnAllOrdersCostsOnlyItself) {
  List<Value> lists;
  for (int i = 0; i < 3000; ++i) lists.Add(List<int>::make());
  // Each value is harmless alone: 2499 orders with 50'000 letters make about 125 million letters,
  // and with 3000 lists about 7.5 million lists.
  for (const Value& much : {Value(Str(std::string(50'000, 'x'))), Value(lists)}) {
    auto game = emptyGame();
    game->World->cmds->CMDs.Add(make<Command>());
    game->World->cmds->CMDs[0]->_WP = ExParam::Create("its own");
    constexpr int Many = 2500;  // more than a save may hold: of letters, or of lists
    for (int i = 1; i < Many; ++i) {
      auto order = make<Command>();
      order->ID = i;
      order->_WP = make<ExParam>();
      order->_WP->v = much;
      game->World->cmds->CMDs.Add(order);
    }
    auto saved = savedAndRead(game);
    ASSERT_EQ(saved->World->cmds->CMDs.Count(), Many);
    EXPECT_EQ(saved->World->cmds->CMDs[Many - 1]->ID, Many - 1);
    EXPECT_EQ(saved->World->cmds->CMDs[0]->_WP->v.toText(), "its own");
  }
}

TEST(SerializeObject, AGameThatIsTooLargeByItselfIsNotCutToPieces) {
  auto game = emptyGame();
  auto order = make<Command>();
  order->CommandType = std::string(200, 'x');
  // One order is added again and again, which keeps the test's own memory small while the text
  // would need 80 million letters for CommandType alone.
  for (int i = 0; i < 400'000; ++i) game->World->cmds->CMDs.Add(order);
  EXPECT_EQ(written(game), "");
}
