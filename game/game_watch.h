#pragma once
#include "core/containers/singleton.h"
#include "core/tasks/scheduler.h"
#include "game/enums/game_error.h"
#include "game/enums/game_mode.h"

namespace Tolvaran {

class AchievementMgr;
class DifficultyPack;
class GameMain;
class MapChangePack;
class OLDDATA;
class RPGMapPack;
enum class BuryingPointType;
enum class DLC;

// Asked before a way to the main menu
constexpr const char* LosesUnsaved = "返回主菜单将会丢失所有未保存的进度，确定要返回吗？";

// The application object: what outlives a game scene. The menus write here what the next game is to be, and the game
// scene reads it: GameWatch::Instance()->Mode
class GameWatch : public Object, public Singleton<GameWatch> {
  GAME_CLASS(GameWatch)
 public:
  enum class GMode { None, ST, WG };

  GameWatch();
  void Awake();  // sets the program up, before the first scene

  // The game to be started or played
  Str Seed;           // text of the map's seed
  Str LoadFile = "";  // save that the next game scene loads; empty for a new game
  GAMES_OWN int64_t LoadFileID = 0;
  Str LoadFileMD5;
  Str LoadFileCreateT;
  float LoadVersion = 0;  // of the game that wrote the loaded save; 0 for a new game
  Str LoadTeachKey = "";
  bool InTeach = false;
  Str ReplayFile = "";
  int SizeLevel = 0;
  int SizeMap = 0;
  g_emGameMode Mode = g_emGameMode::Normal;
  Str DriverName = "NormalFate";
  g_emGameError Error = g_emGameError::None;
  Str FaildMsg;
  Str TempMods;
  bool BlankMap = false;
  bool NewbeeMode = false;
  bool RealMode = false;
  bool ReloadSettings = false;  // definitions are read anew
  Set<DLC> OpenDLC;
  Ref<DifficultyPack> DifPack;
  List<Str> ItemOverideMods = List<Str>::make();
  Ref<OLDDATA> OldData;
  Ref<MapChangePack> ChangePack;
  Ref<RPGMapPack> RPGPack;
  bool Saving = false;
  bool SaveMsg = false;
  int SaveSaveMode = 0;
  bool NormalBegin = false;  // begun from the menu
  bool Online = false;
  bool OldLoad = false;
  bool WG_P = false;
  Ref<Tolvaran::GameMain> GameMain;
  Ref<AchievementMgr> Achievement;
  List<Ref<Object>> lisGamingWindow = List<Ref<Object>>::make();  // windows opened while a game runs
  GMode gmod = GMode::None;
  double timeSinceStartUnScale = 0;
  static int ErrCode;
  static bool SDKLogined;
  static bool NeedWaitSDK;

  // Tasks started here go on when the scene changes.
  RoutineRef StartMonoCoroutine(Task<> task);

  static bool get_InGame();
  static float get_AppVersion();
  static Str get_VersionText();
  static int64_t GetVersionV(const Str& s);
  static bool get_RescueLowMemory();
  static Str get_Channel();
  float GetAutoSaveTime();  // minutes
  void CallGCManually();
  void AllocTempMemery() {}
  void ReleaseTempMemery() {}
  void SaveSamething() {}
  void BuryingPoint(BuryingPointType, const Value& = {}) {}

  // What the loading screen says
  Str get_CoroutineTip() const { return coroutineTip_; }
  void set_CoroutineTip(const Str& text);
  Str get_TipTitle() const;
  void set_TipTitle(const Str& text) { tipTitle_ = text; }
  void LoadMiniTip();
  List<Str> MiniTips;

  // Settings of the program
  void ChangeMaxFPS(int index);
  void SetBeginGraph();
  void ChangeUIScale(float f, bool apply);
  void SetCursor();
  void InitUISystem();
  void AwakeAchievement();
  static void SDKLoginSuccess();
  void RegisterGlobalEvent(bool remakeInstance);

  // Changes of scene, and the end
  GAMES_OWN void ClearScene();
  void Back2Menu(bool showMsg, bool needBackCheck);
  struct WayBack {
    bool told = false;          // on the loading screen
    bool savesChecked = false;  // against those of the player's other machines
  };
  // Without `savesChecked` for lessons and the like. Should there be a game that could be lost, the player is asked.
  HIDDEN void Back2Menu(WayBack how);
  HIDDEN void askBack2Menu();
  GAMES_OWN void Change2Map(const Str& scene);
  GAMES_OWN void Change2FightMap();
  GAMES_OWN void ChangeBack2School();
  static void QuitApplication();
  Task<> SaveAndUpdate(bool needSave);
  void OnSceneLoaded(const Str& name);
  bool OnQuitAsked();  // whether the program may end now
  void OnFocus(bool focused);
  GAMES_OWN bool TrueQuit = false;  // nothing has to be saved before the end
  GAMES_OWN bool NoConfirmQuit = false;
  GAMES_OWN bool InQuitConfirm = false;
  bool PlayFinale();
  bool IsFinaleReady() { return true; }

  // Music and voices
  void PlayBGM(const Str& name, bool loop = true, bool full = false);
  void StopBGM(bool fade = true);
  bool IsPlayingBGM();
  bool IsLoadingBGM();
  void PlayUnder(const Str& name);
  void PlayUnder2(const Str& name, bool fade = true);
  void PlayVoice(const Str& name);
  void PlayBossVoice(const Str& name, bool loop = false);
  void PlayOrPauseBossVoice(bool play);
  void PlayUIAudio(const Str& name);
  void PlaySound(Vec3 position, const Str& path);
  void ChangeMusicVolume(float f, bool save);
  void ChangeVoiceVolume(float f);
  void SetVoiceVolume();
  void SetAudioMute(bool b);
  void SetBGMPlayTime(int t);
  float GetBGMPlayTime();

  static GameWatch* get_Instance() { return Instance(); }

 private:
  void frame(float real);  // real seconds
  void endGame();

  Str coroutineTip_, tipTitle_, tip_;
  float memoryTimer_ = 0;
  bool interfaceIsUp_ = false;
};

}  // namespace Tolvaran
