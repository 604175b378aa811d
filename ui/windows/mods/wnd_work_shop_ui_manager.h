#pragma once
#include "ui/bindings/UI_ModMainWindow.h"
#include "ui/framework/window_ex.h"
#include "ui/windows/mods/mod_choices.h"

namespace Tolvaran {

class Wnd_Message;

// The installed mods: the player switches them on and off and puts them in order.
class Wnd_WorkShopUIManager : public SingletonWindowEx<Wnd_WorkShopUIManager, UI::InGame::UI_ModMainWindow> {
  GAME_CLASS(Wnd_WorkShopUIManager)
 public:
  void OnInit() override;
  void OnShown(const Objects& objs) override;
  void OnHide() override;
  static Str GetTagStr(const Str& tag);
  void CloseMod(bool re);  // keeps the choices; re: reads the settings anew if they ask for it
  void CallBackSubscribedList(ModData* selected = nullptr);  // lists the catalogue anew
  HIDDEN void followSwitchOf(const ModData& mod);            // it was switched in another window

  // For a sharing service
  void VoteBack(bool suc, uint64_t id, bool good);
  void uservoteinfo(bool suc, uint64_t id, int vote);
  void _downCallBack(uint64_t id, bool success);

 private:
  void makeRows();
  void ResWorkShopInfoList();
  void showRefusals();
  ModData* selectedMod() const;
  void showServices(const ModData& mod);
  void ManagerParentMod();
  void CancelSub();
  void update();
  void OpenModContent(int row);
  void ActiveModOrClose(int row, bool on);
  void moveUp(int row);
  void warnOfOrder(int row);
  void showParents(int row);
  void showPictures(const ModData& mod);

  ModChoices choices_;
  int selected_ = 0;
  bool havaCancelActive = false;  // a mod in use was given up or updated
  Ref<Wnd_Message> wnd;           // waits for an update
};

}  // namespace Tolvaran
