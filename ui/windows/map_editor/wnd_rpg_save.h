#pragma once
#include "ui/bindings/UI_Wnd_Save.h"
#include "ui/windows/pickers/small_dialogs.h"

namespace Tolvaran {

// The maps in a mod's folder: one is written there, or taken from there into the editor.
class Wnd_RPGSave : public OneTimeDialog<UI::InGame::UI_Wnd_Save> {
  GAME_CLASS(Wnd_RPGSave)
 public:
  enum Page { Saving, Loading };

  int type = Saving;
  Str path;
  List<Str> names;  // the newest first

  static Wnd_RPGSave* ShowSaveWnd(int type, const Str& path);
  void _DoSave();  // under the window's name
  void LoadSave(const Str& file);
  void UpdateSaveFile();
  void Delete(const Str& file);

  void OnInit() override;
  void OnShown(const Objects& objs) override;
  void OnHide() override;

 private:
  std::string folderOf(const Str& map) const;
  void askName();
  void write();
};

}  // namespace Tolvaran
