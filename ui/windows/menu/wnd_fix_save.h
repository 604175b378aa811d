#pragma once
#include <filesystem>

#include "core/tasks/task.h"
#include "save/save_head.h"
#include "ui/bindings/UI_Wnd_SaveFix.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

// Looks into the save folders of all players of this machine. It turns an automatic save into the main one or back,
// and packs a slot into one file. The save window opens it.
class Wnd_FixSave : public SingletonWindowEx<Wnd_FixSave, UI::InGame::UI_Wnd_SaveFix> {
  GAME_CLASS(Wnd_FixSave)
 public:
  void FetchAllUser();
  void FetchAllSaveByUserID(const Str& userID);
  void ShowSaves(const Str& userID, const Str& saveID);
  static bool RewriteHead(const Str& filepath, SaveHead* head);
  static void AlignSaves(const Str& userId, const Str& saveID, Out<int> mainSaveCount);
  static Task<> PackFile(Str userId, Str saveID);

  void OnInit() override;
  void OnShowUpdate(const Objects& objs) override;
  void OnHide() override;

 private:
  void listFolders(const std::string& parent, const Action<Str>& open);
  static int findCopied();  // and makes them fit for the list of saves
  static bool mend(const std::filesystem::path& folder, int64_t id, bool copied);
};

}  // namespace Tolvaran
