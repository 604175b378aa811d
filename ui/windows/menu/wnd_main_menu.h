#pragma once
#include "core/tasks/task.h"
#include "engine/visual/camera.h"
#include "engine/visual/sprite_renderer.h"
#include "ui/bindings/UI_GameMenu.h"
#include "ui/framework/window.h"

namespace Tolvaran {

class DifficultyPack;
enum class g_emGameMode;

// The first screen of the game, where the program also finishes starting (wnd_main_menu_start.cpp).
class Wnd_MainMenu : public Window {
  GAME_CLASS(Wnd_MainMenu)
 public:
  static inline Ref<Wnd_MainMenu> Instance;
  static inline bool FristOpen = true;           // of this run of the program
  static inline bool InProgress = false;         // the start-up is running
  static inline bool NeedDlcOpenWarning = true;  // before a content pack is first switched on

  Ref<UI::InGame::UI_GameMenu> UIInfo;

  static void Open();  // a new one, for a new scene
  void TryEnterNewGame(DifficultyPack* pack, const List<Str>& affixs);
  void ChangeBG(int choice);
  void OnDevModeUpdate();
  void DriverChanged();

  // Starting
  static void SetLoadText(const Str& text);
  void ResetSettings();                       // after the mods have changed
  static void RefushSetting(const Str& msg);  // definitions are read anew by the next game
  static void CheckDefaultGraphSetting(bool mustCheck);
  void UpdateGotIt();  // the player has seen what is new

  float NeedShow = 0;  // the version whose news wait to be seen; 0: none

  // Ending
  static bool CanSave();
  static Str GetExitBtnTxt();
  static Task<> _SaveAndQuit();

  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnUpdate() override;
  void OnHide() override;

 private:
  void initEntries();
  void initMeetingPlaces();
  void showWhetherSaved();
  void initEntry(UI::Element* button, const Action<>& act, bool needsPrologue = true);
  void initSandbox();
  void initImmortalBox();
  void initMapEditor();
  void tellWhyLoadingFailed();
  void escape();
  void signIn();
  void SDKLoginSuccess(List<Value>);
  void OnBillboardUpdate(List<Value> isNew);
  static Task<> _RefushSetting(Str msg);
  void InitSettings();
  static Task<> _InitSettings(Ref<Wnd_MainMenu> menu);
  void showTitle(bool waiting);
  void lookForNews();  // of this version, as long as they weren't read

  int build = 0;  // clicks that developers know
  const UI::Component* top_ = nullptr;
  Engine::Handle<Engine::Camera> camera_;
  Engine::Handle<Engine::SpriteRenderer> landscape_;
};

}  // namespace Tolvaran
