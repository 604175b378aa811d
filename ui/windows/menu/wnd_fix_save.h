#pragma once
#include <filesystem>

#include "core/tasks/task.h"
#include "save/save_head.h"
#include "ui/bindings/UI_Wnd_SaveFix.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

// Looks into the save folders of all players of this machine. It turns an automatic save into the main one or back,
// packs a slot into one file, and puts saves on the list that aren't there. The save window opens it.
class Wnd_FixSave : public SingletonWindowEx<Wnd_FixSave, UI::InGame::UI_Wnd_SaveFix> {
  GAME_CLASS(Wnd_FixSave)
 public:
  void FetchAllUser();
  void FetchAllSaveByUserID(const Str& userID);
  void ShowSaves(const Str& userID, const Str& saveID);
  static bool RewriteHead(const Str& filepath, SaveHead* head);
  static Task<> PackFile(Str userId, Str saveID);

  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnHide() override;

 private:
  void listFolders(const std::string& parent, const Action<Str>& open);
  static void offer(const std::filesystem::path& save);
  static bool turnOver(const std::filesystem::path& save);  // from the main one to an automatic one, or back
};

}  // namespace Tolvaran
