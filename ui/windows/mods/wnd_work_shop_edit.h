#pragma once
#include "mods/mod_data.h"
#include "ui/bindings/UI_EditModInfoWindow.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

// The maker of a mod describes it before it is uploaded. Its folder changes only if the upload succeeds.
class Wnd_WorkShopEdit : public SingletonWindowEx<Wnd_WorkShopEdit, UI::InGame::UI_EditModInfoWindow> {
  GAME_CLASS(Wnd_WorkShopEdit)
 public:
  void ReadyUpLoadMod(ModData* modData);
  void _Back(ModData* record, bool suc);  // how the upload ended

  void OnInit() override;

 private:
  void ResettingTags();
  void ResettingMods();
  void OpenTags();
  void EditTags();
  void ShowPreview(const List<Str>& paths);
  bool takeFields();  // false: the player was told what is amiss
  void UpLoadMod();
  void replaceOwnPictures(const ModData& record);

  Ref<ModData> oldWorkShopInfo, currWorkShopInfo;
  List<Str> prepath;  // the main picture first
};

}  // namespace Tolvaran
