#include "save/serialize_object.h"

#include "core/json/json.h"
#include "core/tasks/scheduler.h"
#include "map/areas/area_base.h"
#include "save/records/sl_areas.h"
#include "save/records/sl_cmds.h"
#include "save/records/sl_game.h"
#include "save/records/sl_things.h"
#include "save/records/sl_world.h"
#include "things/thing.h"
#include "work/orders/command.h"

using namespace Tolvaran;
using namespace Tolvaran::SaveLoad;

struct SpoiltOrder : Command {
  Ref<SL_CMD> GetSaveData() override { throw std::runtime_error("a script has spoilt it"); }
};

TEST(SerializeObject, AnOrderThatCantBeWrittenIsLostAlone) {
  auto game = make<SL_GAME>();
  game->World = make<SL_World>();
  game->World->cmds = make<SL_CMDs>();
  game->World->areas = make<SL_Areas>();
  game->World->thing = make<SL_Things>();
  game->World->cmds->id = 7;
  for (Ref<Command> order : {make<Command>(), Ref<Command>(make<SpoiltOrder>()), make<Command>()}) {
    order->ID = game->World->cmds->CMDs.Count() + 1;
    game->World->cmds->CMDs.Add(order);
  }
  std::string json;
  TaskScheduler scheduler;  // so little is written within a frame
  scheduler.start(
      [](Ref<SL_GAME> game, std::string& json) -> Task<> { json = co_await SerializeObject(game); }(game, json));
  auto saved = fromJson<SL_GAME>(json);
  ASSERT_EQ(saved->World->cmds->CMDs.Count(), 2);
  EXPECT_EQ(saved->World->cmds->CMDs[1]->ID, 3);
  EXPECT_EQ(saved->World->cmds->id, 7);
}
