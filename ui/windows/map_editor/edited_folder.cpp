/*
 * Decides which mod folder the map and dialogue editors write to, and keeps that folder a usable
 * mod. last proposes a folder, faultOf tests it and use makes it current in RPGMapMgr::MapDirPath,
 * from which root, maps and dialogues derive their paths. describe and lead write the mod's
 * description and the world that begins on a map; both write through writeInto, which throws on
 * failure.
 */
#include "ui/windows/map_editor/edited_folder.h"

#include <filesystem>

#include "assets/own_text.h"
#include "core/files/file_io.h"
#include "core/files/file_util.h"
#include "core/files/listing.h"
#include "core/files/there.h"
#include "core/files/write_fence.h"
#include "core/json/json_writer.h"
#include "core/text/date.h"
#include "core/text/string_util.h"
#include "core/text/unicode.h"
#include "core/time/machine.h"
#include "mods/mods_mgr.h"
#include "save/copied_saves.h"
#include "save/day_copies.h"
#include "save/globle_data_mgr.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/pickers/file_chooser.h"
#include "world/rpg/rpg_map_mgr.h"

namespace Tolvaran {

namespace {

constexpr const char* Remembered = "RPGMAPDIR";

// A mod with one world, which begins on the first map that is saved there. Friends pass theirs on, so its name has the
// time in it: nobody else's is called alike.
constexpr const char* FirstPrefix = "MyAdventure-";

// The name is made once per run, so later calls give the same folder and faultOf can recognise it.
std::string firstFolder() {
  static const std::string name = FirstPrefix + formatDate(Machine::now(), "yyMMdd-HHmmss");
  return GFileUtil::LocateFile("Mods/" + name);
}

std::string worldIn(const std::string& mod) { return mod + "/Settings/RPG/Info"; }

void writeInto(const std::string& folder, const std::string& name, const std::string& text) {
  // This comes before the write, while the file still has its former text.
  DayCopies::keepEdited(folder + "/" + name);
  if (const std::string error = FileTools::Write(text, folder, name); !error.empty()) throw std::runtime_error(error);
}

// Ends inside the Name attribute, so the map's name follows directly. leadFromDeletedMap searches
// for this exact text, spaces included, to find the name again.
constexpr std::string_view Opening = R"(<Defs>
  <List>
    <Def Name=")";

// Names of maps may have signs in them, and translations anything.
std::string inXml(const Str& text) { return replaceAll(replaceAll(text.str(), "&", "&amp;"), "<", "&lt;"); }

Str title() { return EditedFolder::word(tr("我的冒险")); }
// The map is called as its maker wrote it.
std::string beginsOn(const Str& map) {
  // The map's name goes in after word has done its work, so it is neither shortened nor altered by
  // it.
  constexpr const char* Name = "<map>";
  const Str words = EditedFolder::word(tr("名为{0}的地图是它的起点。", Name));
  return "<Desc>" + inXml(replaceAll(words.str(), Name, map.sv())) + "</Desc>";
}

// Makes the map an adventure that begins at three places of the world; its maker can change them.
void describeWorld(const std::string& mod, const Str& map) {
  writeInto(worldIn(mod), "world.xml",
            formatText(R"({0}{1}">
      <Title>{2}</Title>
      {3}
      <Places><li>Place_HuCity</li><li>Place_BigBamboo</li><li>Place_CentralPlains5</li></Places>
      <MaxEnterNpc>6</MaxEnterNpc>
    </Def>
  </List>
</Defs>
)",
                       Opening, inXml(map), inXml(title()), beginsOn(map)));
}

// Its maker may have changed the rest.
void leadFromDeletedMap(const std::string& mod, const Str& map) {
  std::string text = readFile(worldIn(mod) + "/world.xml").value_or("");
  const size_t at = text.find(Opening);
  if (at == std::string::npos) return;
  text.erase(0, at + Opening.size());
  const std::string former = text.substr(0, text.find('"'));
  const Str name = replaceAll(former, "&amp;", "&");
  if (RPGMapMgr::holdsMap(EditedFolder::maps() + "/" + name.str()) || !RPGMapMgr::GetSizeFile(name).empty()) return;
  // Only a description that still reads exactly as beginsOn writes it is replaced; one in the
  // maker's words stays.
  const std::string rest = replaceAll(text.substr(former.size()), beginsOn(name), beginsOn(map));
  writeInto(worldIn(mod), "world.xml", std::string(Opening) + inXml(map) + rest);
}

}  // namespace

void EditedFolder::describe(const std::string& folder) {
  const std::string name = std::filesystem::path(folder).filename();
  if (!name.starts_with(FirstPrefix) || isThere(folder + "/Info.json")) return;
  // The title is a translation and may have quotes in it. JsonWriter adds the outer quotes too, so
  // the template has none around it.
  JsonWriter shown;
  shown.text(title());
  writeInto(folder, "Info.json",
            formatText(R"({{
  "Name": "{0}",
  "DisplayName": {1},
  "Version": 1.0,
  "GameVersion": 1.0
}}
)",
                       name, shown.str()));
}

std::string EditedFolder::root() {
  return RPGMapMgr::MapDirPath.empty() ? GFileUtil::DataFolder() : RPGMapMgr::MapDirPath.str();
}
std::string EditedFolder::maps() { return root() + "/Settings/RPG/Maps"; }
std::string EditedFolder::dialogues() { return root() + "/Settings/RPG/Dialogues"; }

Str EditedFolder::word(const Str& translated) {
  constexpr size_t Most = 300;
  return withoutScripts(firstChars(translated, Most));
}

void EditedFolder::lead(const Str& map) {
  if (!isThere(root() + "/Info.json")) return;
  filesBelow(worldIn(root()), {".xml"}).empty() ? describeWorld(root(), map) : leadFromDeletedMap(root(), map);
}

void EditedFolder::takeBack(const std::filesystem::path& map) {
  // Beside the one that has taken its place. Without that the mod may be gone, or may never have been the player's.
  const std::filesystem::path origin = DayCopies::originOf(map.parent_path());
  // From Mods/A/Settings/RPG/Maps/M four steps up lead to Mods/A/, and use takes off the last
  // slash.
  const std::filesystem::path mod = (origin / "../../../..").lexically_normal();  // above its "Settings/RPG/Maps"
  const Str folder = RPGMapMgr::holdsMap(origin.string()) ? Str(mod.string()) : last();
  if (Str fault = faultOf(folder); !fault.empty()) throw std::runtime_error(fault.str());
  // Reached only with a folder that faultOf has passed. use comes last, so a failure here leaves
  // the edited folder as it was.
  CopiedSaves::listMap(map, folder.str() + "/Settings/RPG/Maps");
  use(folder);
}

// Tests in turn that the folder is there, can be written to and has files that ModsMgr accepts;
// the first failure is the answer. For firstFolder it also writes: describe runs first, or the
// test for a directory would refuse a folder not yet made.
Str EditedFolder::faultOf(const Str& folder) {
  std::error_code missing;
  try {
    if (folder == firstFolder()) describe(folder.str());
  } catch (const std::exception& e) {
    if (!isThere(folder.str())) return tr("保存失败：{0}", e.what());  // else the next save does it
  }
  if (folder.empty() || !std::filesystem::is_directory(folder.str(), missing)) return tr("请选择正确的文件夹");
  try {
    writable(folder.str());
  } catch (const std::exception&) { return tr("只能在游戏的用户文件夹中编辑地图：\n{0}", GFileUtil::DataFolder()); }
  try {
    ModsMgr::checkFilesOf(folder.str());
  } catch (const std::exception& e) { return tr("这个模组的文件无法使用：\n{0}", e.what()); }
  return {};
}

void EditedFolder::use(const Str& folder) {
  std::string_view text = folder.sv();
  // Mods/A// becomes Mods/A. A path of slashes alone becomes empty, since npos + 1 is 0, and root
  // then gives the data folder.
  RPGMapMgr::MapDirPath = Str(std::string(text.substr(0, text.find_last_not_of("/\\") + 1)));
  GlobleDataMgr::Instance->SetString(Remembered, RPGMapMgr::MapDirPath);
  GlobleDataMgr::SaveData();
}

// The folder of this run goes before the stored one. If it can't be used, one of the same name
// under Mods is next, then firstFolder. These two aren't tested here, so takeBack still asks
// faultOf.
Str EditedFolder::last() {
  Str known = RPGMapMgr::MapDirPath.empty() ? GlobleDataMgr::Instance->GetString(Remembered) : RPGMapMgr::MapDirPath;
  if (known.empty()) return firstFolder();
  if (faultOf(known).empty()) return known;
  // The player has deleted it, or his own folder has moved.
  const std::string moved = GFileUtil::LocateFile("Mods/" + std::filesystem::path(known.str()).filename().string());
  return isThere(moved) ? moved : firstFolder();
}

// The parameter hides the method use: the choice goes to the caller's action, and nothing is
// remembered here.
void EditedFolder::choose(const Action<Str>& use) {
  std::string mods = GFileUtil::LocateFile("Mods");
  std::error_code missing;
  FileChooser{tr("选择模组文件夹"), {}, use}.open(
      std::filesystem::is_directory(mods, missing) ? mods : GFileUtil::DataFolder());
}

// The length is in bytes, so a Chinese name in UTF-8, at three bytes a character, ends at 33. An
// empty name passes; callers test for it.
Str EditedFolder::faultOfFileName(const Str& name) {
  constexpr size_t Longest = 100;
  // Unsigned, or the bytes of letters beyond ASCII could be negative and count as control
  // characters.
  auto forbidden = [](unsigned char c) {
    return c < ' ' || std::string_view("/\\:*?\"<>|").find(char(c)) != std::string_view::npos;
  };
  const bool fits = name.sv().size() <= Longest && !name.sv().starts_with('.') &&
                    name.sv().find("..") == std::string_view::npos && std::ranges::none_of(name.sv(), forbidden);
  return fits ? Str() : tr("文中含有特殊字符，请斟酌后重书。");
}

}  // namespace Tolvaran
