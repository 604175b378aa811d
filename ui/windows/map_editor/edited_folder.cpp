#include "ui/windows/map_editor/edited_folder.h"

#include <filesystem>

#include "core/files/file_util.h"
#include "core/files/write_fence.h"
#include "save/globle_data_mgr.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/pickers/file_chooser.h"
#include "world/fight_maps/fight_map_files.h"
#include "world/rpg/rpg_map_mgr.h"

namespace Tolvaran {

static constexpr const char* Remembered = "RPGMAPDIR";

std::string EditedFolder::root() {
  return RPGMapMgr::MapDirPath.empty() ? GFileUtil::DataFolder() : RPGMapMgr::MapDirPath.str();
}
std::string EditedFolder::maps() { return root() + "/Settings/RPG/Maps"; }
std::string EditedFolder::dialogues() { return root() + "/Settings/RPG/Dialogues"; }

Str EditedFolder::faultOf(const Str& folder) {
  std::error_code missing;
  if (folder.empty() || !std::filesystem::is_directory(folder.str(), missing)) return tr("请选择正确的文件夹");
  try {
    writable(folder.str());
  } catch (const std::exception&) { return tr("只能在游戏的用户文件夹中编辑地图：\n{0}", GFileUtil::DataFolder()); }
  return {};
}

void EditedFolder::use(const Str& folder) {
  std::string_view text = folder.sv();
  RPGMapMgr::MapDirPath = Str(std::string(text.substr(0, text.find_last_not_of("/\\") + 1)));
  GlobleDataMgr::Instance->SetString(Remembered, RPGMapMgr::MapDirPath);
  GlobleDataMgr::SaveData();
}

Str EditedFolder::last() {
  return RPGMapMgr::MapDirPath.empty() ? GlobleDataMgr::Instance->GetString(Remembered) : RPGMapMgr::MapDirPath;
}

void EditedFolder::choose(const Action<Str>& use) {
  std::string mods = GFileUtil::LocateFile("Mods");
  std::error_code missing;
  FileChooser{tr("选择模组文件夹"), {}, use}.open(
      std::filesystem::is_directory(mods, missing) ? mods : GFileUtil::DataFolder());
}

Str EditedFolder::faultOfName(const Str& name) {
  return FightMapFiles::isPlainName(name) ? Str() : tr("名字只能由文字、数字、横线和下划线组成。");
}

}  // namespace Tolvaran
