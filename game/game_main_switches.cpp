// What each kind of game switches on and off.
#include "game/enums/game_mode.h"
#include "game/game_main.h"
#include "game/game_watch.h"
#include "game/kinds_of_game.h"
#include "game/map_change_pack.h"

namespace Tolvaran {

using G = GameMain;

// Takes pointers to members, so a kind of game can be written as a list of names; only bool
// members fit.
void GameMain::set(bool on, std::initializer_list<Switch> switches) {
  for (auto member : switches) this->*member = on;
}

void GameMain::setSwitches() {
  auto watch = GameWatch::Instance();
  const g_emGameMode mode = watch->Mode;
  const bool sandbox = isSandbox(mode);
  set(sandbox, {&G::QuickBuild, &G::QuickWork, &G::NoEvent, &G::NoMonster, &G::NoNeed, &G::NoCreateNpc, &G::_NoFog,
                &G::AllGod, &G::CloseAutoSave, &G::NoBurning});
  set(false, {&G::TestMap, &G::NoDayNight, &G::KnowEveryGod, &G::TestItem, &G::GodFabao, &G::TeachMode, &G::NoTilemap});
  // A sandbox keeps the FullZhenqi it was given; other games start without it.
  if (!sandbox) FullZhenqi = false;
  BeginNpcCount = sandbox ? 0 : 3;
  BeginItem = !sandbox;
  T = 0;

  if (mode == g_emGameMode::Create) {
    // Replaces the size that GameStart took from MapSizes. The emptied LoadFile keeps an earlier
    // choice of save from being loaded.
    MapSize = 10;
    TestMap = true;
    watch->LoadFile = "";
    watch->LoadTeachKey = "";
  } else if (mode == g_emGameMode::EditorRPG) {
    MapSize = watch->SizeMap;
    TestMap = watch->BlankMap;
    // A key left from a lesson would make isTeaching true and turn the editor's map into a lesson.
    watch->LoadTeachKey = "";
  }
}

void GameMain::setSwitchesOfTeaching() {
  set(true, {&G::NoEvent, &G::AllGod, &G::CloseAutoSave, &G::TeachMode, &G::GodFabao});
  NoTilemap = false;
}

void GameMain::setSwitchesOfSpecialMap() {
  auto watch = GameWatch::Instance();
  // The size has to be settled before GridMgr's Init. Without a pack the earlier MapSize stays.
  if (FightMap && watch->ChangePack) MapSize = watch->ChangePack->Size;
  if (RPGMap && watch->RPGPack) MapSize = watch->RPGPack->Size;
  set(false, {&G::QuickBuild, &G::QuickWork, &G::NoDayNight, &G::TestMap, &G::_NoFog, &G::NoNeed, &G::GodFabao,
              &G::KnowEveryGod, &G::TestItem, &G::AllGod, &G::FullZhenqi, &G::TeachMode, &G::NoTilemap, &G::NoBurning,
              &G::BeginItem});
  set(true, {&G::NoEvent, &G::NoMonster, &G::NoCreateNpc, &G::CloseAutoSave});
  BeginNpcCount = 0;
  // Has to come last: the list above has just lowered these same switches.
  if (RPGMap && watch->Mode == g_emGameMode::EditorRPG)
    set(true, {&G::NoNeed, &G::AllGod, &G::TestMap, &G::_NoFog, &G::QuickBuild, &G::QuickWork});
}

// Unlike a new sandbox from setSwitches, a loaded one has NoMonster and NoCreateNpc down, and
// BeginNpcCount is 1 instead of 0.
void GameMain::setSwitchesOfLoadedSandbox() {
  set(true, {&G::QuickBuild, &G::QuickWork, &G::NoEvent, &G::_NoFog, &G::NoNeed, &G::AllGod, &G::CloseAutoSave,
             &G::NoBurning});
  set(false, {&G::NoDayNight, &G::NoMonster, &G::NoCreateNpc, &G::KnowEveryGod, &G::GodFabao, &G::TestItem,
              &G::TeachMode, &G::NoTilemap, &G::BeginItem});
  BeginNpcCount = 1;
}

}  // namespace Tolvaran
