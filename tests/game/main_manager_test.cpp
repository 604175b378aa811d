/*
 * Drives a MainManager by hand through pauses, speeds, periodic steps, failing managers and a
 * failed save. The fixture empties its list of managers, so only those a test adds take part.
 * Announcements of GameSpeedChange are collected in speeds, which shows what listeners heard and
 * not just the state left behind.
 */
#include "game/main_manager.h"

#include "core/script/faults.h"
#include "engine/app/frame.h"
#include "engine/app/time.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "game/world_mgr.h"
#include "save/records/sl_game.h"
#include "tests/game/sample_managers.h"

using namespace Tolvaran;
using Engine::Time;

// A main manager whose managers only listen.
struct Running : testing::Test {
  Running() {
    manager->m_lisManagers.Clear();
    // The event manager must exist before the handler is registered and before Play announces a
    // speed.
    EventMgr::Instance = new EventMgr;
    WorldMgr::Instance = new WorldMgr;
    EventMgr::Instance->RegisterEvent(g_emEvent::GameSpeedChange, [this](Thing*, List<Value> values) {
      speeds.push_back(float(values[0].toDouble()));
    });
    manager->Inited = true;
    manager->Play(0, false);
    // Drops what the first Play announced, so tests count only their own changes.
    speeds.clear();
  }
  ~Running() {
    // Destroy comes first, while the event and world managers are still there. The clock is global
    // and would carry its speed into the next test.
    manager->Destroy();
    EventMgr::Instance = nullptr;
    WorldMgr::Instance = nullptr;
    Time::reset();
  }
  Ref<MainManager> manager = new MainManager;
  std::vector<float> speeds;
};

TEST_F(Running, PausesOfPlayerAndSystemAreIndependent) {
  manager->Pause(false);
  manager->Pause(true);
  manager->Play(3, false);  // not while a window holds the game
  EXPECT_EQ(manager->gamespeed, 1);
  // Lifting the system's pause leaves the player's in force, and so the game stands still.
  manager->Play(0, true);
  EXPECT_FALSE(manager->get_Runing());
  manager->Play(0, false);
  EXPECT_TRUE(manager->get_Runing());
  // Each pause announces -1. The refused Play and the first lifted pause announce nothing; 1 comes
  // when the game really runs again.
  EXPECT_EQ(speeds, (std::vector<float>{-1, -1, 1}));

  // Pauses by the system are counted, so two of them need two calls of Play. One call too many
  // must not push the count below 0, or the next pause would have no effect.
  manager->Pause(true);
  manager->Pause(true);
  manager->Play(0, true);
  EXPECT_FALSE(manager->get_Runing());
  manager->Play(0, true);
  manager->Play(0, true);  // without a pause
  EXPECT_TRUE(manager->get_Runing());
  EXPECT_EQ(manager->syspause, 0);
}

TEST_F(Running, SpeedSetsTheStep) {
  // Above speed 1 the step is 0.066667 plus 0.02 times the speed: 3 gives 0.126667 and 10 gives
  // 0.266667. Speed 1 keeps the bare 0.066667.
  const std::pair<float, float> cases[] = {{1, 0.066667f}, {1.5f, 0.096667f}, {3, 0.126667f}, {10, 0.266667f}};
  for (auto [speed, step] : cases) {
    manager->Play(speed, false);
    EXPECT_NEAR(Time::fixedStep(), step, 1e-5f);
    EXPECT_EQ(Time::scale(), speed);
  }
  manager->Pause(false);
  // A speed chosen during a pause is announced, but the clock stays at 1.
  manager->ChangeSpeed(2);
  EXPECT_EQ(Time::scale(), 1);
  EXPECT_EQ(speeds.back(), 2);
}

TEST_F(Running, PeriodicWorkKeepsItsWaitingTime) {
  Ref ticking = new Ticking;
  manager->AddManager(ticking);
  // Together 12 have passed: one step of the full interval 10 is due, and 2 are carried over.
  for (float dt : {4.f, 5.f, 3.f}) manager->Step(dt);
  EXPECT_EQ(ticking->steps, std::vector<float>{10});
  EXPECT_EQ(ticking->fNowWait, 2);
  ticking->ForceStepImmediately = true;
  manager->Step(1);
  // A forced step is paid for as well: the 2 waiting less 10 leave -8, so the next regular step
  // comes later.
  EXPECT_EQ(ticking->fNowWait, -8);

  Ref record = new SL_GAME;
  ticking->Save(record);
  Ref next = new Ticking;
  next->AfterLoad(record);
  EXPECT_EQ(next->fNowWait, -8);
  // One Ticking is already in the list, so a second is refused.
  EXPECT_THROW(manager->AddManager(next), std::runtime_error);
}

TEST_F(Running, OneManagersFailureLeavesTheOthers) {
  Ref broken = new Broken;
  Ref ticking = new Ticking;
  // The failing manager goes first, so that its exception comes before the other one's turn.
  manager->AddManager(broken);
  manager->AddManager(ticking);
  manager->ResPreInit(false);
  // Init is still called after InitConfig has thrown.
  EXPECT_TRUE(broken->inited);
  manager->Step(10);
  EXPECT_EQ(ticking->steps.size(), 1u);
}

// Here there isn't even a world.
TEST_F(Running, WhoeverWaitsForASaveHearsThatItHasFailed) {
  const Raised afterMods(Faults::afterMods);
  // Starts empty, so that never being told differs from being told false.
  std::optional<bool> saved;
  manager->DoAutoSave(0, false, {}, [&](bool well) { saved = well; });
  // The save runs as a task over several frames, so its answer can't be expected straight after
  // the call.
  for (int frame = 0; frame < 3; ++frame) {
    Engine::tasks().beginFrame(1, 1);
    Engine::tasks().frame();
  }
  EXPECT_EQ(saved, false);
  EXPECT_TRUE(manager->get_Runing());
}
