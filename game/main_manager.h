#pragma once
#include "core/tasks/scheduler.h"
#include "game/i_manager_module.h"

namespace Tolvaran {

// Owns the managers of a game and drives them all, always in the order of registration.
class MainManager : public Object {
  GAME_CLASS(MainManager)
 public:
  static Ref<MainManager> Instance;

  MainManager();  // makes all managers

  void AddManager(IManagerModule* manager);
  template <class T>
  static T* GetManager() {
    return Instance ? Instance->GetManagerByType<T>() : nullptr;
  }
  template <class T>
  T* GetManagerByType() const {
    return as<T>(find(T::classInfo()));
  }

  // Setting up
  void ResPreInit(bool preInit);  // preInit: only what the main menu needs
  void PreRun();
  GAMES_OWN void Run();
  void OnBeginRun();

  // Running
  void Step(float dt);
  void Render(float dt);
  void OnGui();
  void Pause(bool sys);  // sys: by the system, counted; else by the player
  // A script may have forgotten to let go, or wait for a time that doesn't pass.
  HIDDEN bool isHeldByScriptsAlone() const { return syspause > 0 && syspause == heldByScripts_; }
  HIDDEN void goOnAtOnce();  // whoever holds the game
  void Play(float speed, bool sys);
  void ChangeSpeed(float speed);
  GAMES_OWN void Destroy();
  bool get_Runing() const { return runing_; }
  void set_Runing(bool v) { runing_ = v; }
  HIDDEN bool passes() const { return runing_ && ready_; }  // time goes on: no pause, no replay that waits

  // Saving. q: 0 goes on, 1 returns to the main menu, 2 ends the program.
  void DoAutoSave(int q, bool must, const Str& name, Action<bool> cb = {});
  void DoSave(bool auto_, bool isNew, const Str& name, Action<bool> backaction = {});
  HIDDEN static void tellOfFailure();     // a save has failed
  HIDDEN static void saveAndLeave();      // the desktop ends
  HIDDEN static bool isSavedOnLeaving();  // else it is left as it is: a lesson, an editor, a journey, the sandbox
  HIDDEN static bool isPlayersGame();     // and has saves: not one that still begins, a lesson or a replay
  HIDDEN static void keepWhatIsEdited();  // in the editors, as far as it can be saved
  GAMES_OWN Task<> SaveAndWait(bool auto_, bool isNew, Str name);
  Task<> SaveWithWindow(bool auto_, bool isNew, int quit, Str name, Action<bool> backaction);
  struct Saving {
    bool automatic = false;
    bool isNew = false;  // into a file of its own
    Str name = {};
    int then = 0;              // as q
    bool keepsRecord = false;  // in LastSaveData
    bool begins = false;       // the first save of a game
    Action<bool> done = {};
  };
  HIDDEN Task<> SaveWithWindow(const Saving& how) {
    return SaveWithWindow(how.automatic, how.isNew, how.then, how.name, how.done);
  }
  HIDDEN Task<bool> Save(const Saving& how) {
    return Save(how.automatic, how.isNew, how.name, false, false, 0, how.keepsRecord, 0, how.begins);
  }
  GAMES_OWN Task<> SaveIfNeed();
  Task<> SaveAndQuit();
  void NeedSave() { savetime = 999999; }
  void FastSave(float step);
  GAMES_OWN Task<bool> Save(bool auto_, bool isNew, Str filename, bool bug = false, bool txt = false, int quit = 0,
                            bool keepSavedata = false, int64_t newSaveId = 0, bool isBeginSave = false);
  Ref<SL_GAME> GetSLGame();

  // Loading
  GAMES_OWN Task<> Load();
  GAMES_OWN void AfterLoad();
  GAMES_OWN void AfterLoad2();
  void CorrectBornYaoShou();
  void ReLoad();

  static constexpr float TopSpeed = 15;  // time flies, and no map is drawn
  List<Ref<IManagerModule>> m_lisManagers;
  Dict<Str, Ref<IManagerModule>> m_mapManager;  // by the full name of the class
  bool Destroying = false;
  bool Inited = false;  // the game has started
  float gamespeed = 1;
  int syspause = 0;
  bool playerpause = false;
  bool InLoading = false;
  bool DrawLoading = false;
  float savetime = 0;  // real seconds towards the next auto save
  int fastSaveCount = 0;
  double PassedSeconds = 0;  // game seconds that this game has been running
  Str LastSaveData;
  bool doing = false;  // a save is being made
  Ref<SL_GAME> loaddata;

 private:
  IManagerModule* find(const Class* type) const { return type ? m_mapManager.get(type->name) : nullptr; }
  bool forEach(std::string_view what, const std::function<void(IManagerModule*)>& act, bool preInitOnly = false);
  void askWhetherToGoOn();
  void saveInTime();
  class SavingTime;
  Task<std::string> write(std::optional<SavingTime>& saving);
  Ref<SL_GAME> readRecord();
  void loadPart(const char* what, IManagerModule* manager, const std::function<void(IManagerModule*)>& act);

  bool runing_ = false, ready_ = true;
  bool isAboutToSave_ = false;          // meanwhile nothing in the game may change
  std::optional<std::string> written_;  // the game, for the save that begins
  int heldByScripts_ = 0;               // of syspause, what they have asked for themselves, not by a window of the game
};

}  // namespace Tolvaran
