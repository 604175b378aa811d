#pragma once
#include "core/tasks/scheduler.h"
#include "core/time/frame_rate.h"

namespace Tolvaran {

class MainManager;

// Drives the game scene: sets a game up, hands time on to the main manager, and carries the scene's switches.
// Whoever runs the scene calls Awake, FixedStep, Frame and OnDestroy.
class GameMain : public Object {
  GAME_CLASS(GameMain)
 public:
  static Ref<GameMain> Instance;

  void Awake();
  void FixedStep(float dt);
  void Frame(float dt);
  void OnDestroy();
  HIDDEN void stopBeginning();
  GAMES_OWN Task<> Begin();
  GAMES_OWN Task<> GameStart(bool test);
  bool get_Running() const;  // everything is set up
  void DoGameEnd();
  HIDDEN void offerEnd();
  float GetFPS() const { return frameRate_.GetFPS(); }

  static bool get_IgnoreCheck() { return false; }
  bool get_SpecialMap() const { return FightMap || RPGMap; }
  bool get_NoFog() const;
  void set_NoFog(bool v) { _NoFog = v; }
  static float get_MaxSpeed();
  static int HashText(const Str& text);  // the same on every machine

  Ref<Tolvaran::MainManager> MainManager;
  int Seed = -1;  // -1: from the seed text
  int MapSize = 256;
  Str ReplayFile;
  bool TestMap = false;
  bool NoEvent = false;
  bool AllGod = false;
  bool FullZhenqi = false;
  bool QuickBuild = false;
  bool QuickWork = false;
  bool NoDayNight = false;
  bool ShowDebug = false;
  int ShowDebugKey = -1;
  bool _NoFog = false;
  bool NoNeed = false;
  bool ShowAllBuff = false;
  bool NoMonster = false;
  bool NoCreateNpc = false;
  int BeginNpcCount = 3;
  bool TestItem = false;
  float T = 0;
  bool BeginItem = false;
  bool LoadGame = false;
  bool CloseAutoSave = false;
  bool TeachMode = false;
  bool GodFabao = false;
  bool NoTilemap = false;
  bool NoBurning = false;
  bool Paint = false;
  bool DebugMode = false;
  bool FightMap = false;
  bool RPGMap = false;
  bool DevComment = false;
  bool ShowDamageInfo = false;
  bool KnowEveryGod = false;
  int TestGmod = 0;
  bool FabaoFrameFix = false;
  Str LoadFile = "TestSaveLoad";
  Str EventDriver = "NormalFate";
  bool HeadCheck = false;
  int GameEnd = 0;                // 1: a journey has ended the game; 2: if the player wants it
  bool ClosePhoneOperate = true;  // mouse in place of touch
  bool Destorying = false;

 private:
  using Switch = bool GameMain::*;
  void set(bool on, std::initializer_list<Switch> switches);
  void setSwitches();
  void setSwitchesOfTeaching();
  void setSwitchesOfSpecialMap();
  void setSwitchesOfLoadedSandbox();
  void seedWorld();
  void prepare();
  bool turnsBack();
  void giveUp();
  Task<> letPlayerIn();
  bool isTeaching() const;
  Task<> makeMap();
  void dropBeginItems();
  Task<> letPlayerBegin();
  Task<> loadGame();

  RoutineRef begin_;
  bool hasBegun_ = false;
  KPerformanceMessage frameRate_;
};

}  // namespace Tolvaran
