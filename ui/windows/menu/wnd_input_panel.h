#pragma once
#include "ui/bindings/UI_InputWindow.h"
#include "ui/framework/input_mgr.h"
#include "ui/framework/window_ex.h"
#include "uikit/button.h"

namespace Tolvaran {

// The player changes the hot keys: a click on a combination waits for a new one, a right click clears it.
class Wnd_InputPanel : public SingletonWindowEx<Wnd_InputPanel, UI::InGame::UI_InputWindow> {
  GAME_CLASS(Wnd_InputPanel)
 public:
  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnUpdate() override;
  void OnHide() override;

 private:
  using Keys = InputKeyData::Keys;
  struct Slot {  // one of the two combinations of a binding
    Ref<InputKeyData> binding;
    int number = 1;
    Ref<UI::Button> button;
  };
  void InitKeysList();
  void initSlot(const Slot& slot);
  void StartSetKeys(const Slot& slot);
  void SettingCurrKeys(Engine::KeyCode key);
  void SetKeysComplete();
  void ClearCurrSwitchBtn();
  void store(const Slot& slot, const Keys& keys);
  void LogWaring(const Str& text);

  Slot current_;  // that waits for keys
  Keys _CurrKeys;
  Ref<InputMgr> ownKeys_;  // outside a game nobody else has the bindings
  float Timer = 0;         // seconds for which the warning stays
};

}  // namespace Tolvaran
