#pragma once
#include "save/player_settings.h"
#include "ui/bindings/UI_WindowSetting.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

// The settings of the program. Most are stored when the window closes.
class Wnd_Setting : public SingletonWindowEx<Wnd_Setting, UI::InGame::UI_WindowSetting> {
  GAME_CLASS(Wnd_Setting)
 public:
  void SetSetting();  // stores everything
  void RestoreDefaults();

  void OnInit() override;
  void OnShown(const Objects& objs) override;
  void OnShowUpdate(const Objects& objs) override;
  void OnHide() override;

 private:
  // One choice out of a few
  struct Option {
    UI::Element* widget;
    const PlayerSetting& setting;
    bool reversed = false;  // of two: the first stands for 1
    bool keptByReset = false;
    int shown() const;
    void show(int index) const;
    int stored() const;
    void store() const;
  };
  std::vector<Option> options() const;
  void initVolumes();
  void initLists();
  void showMusicPause();
  void storeAtOnce(UI::Element* widget);
  static void showInGame();
  void chooseBackground(int choice);
};

}  // namespace Tolvaran
