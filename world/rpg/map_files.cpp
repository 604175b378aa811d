// A map is a folder with two files: its size, and its record.
#include "core/files/file_io.h"
#include "core/files/file_util.h"
#include "core/files/script_reach.h"
#include "core/files/there.h"
#include "core/files/write_fence.h"
#include "core/json/json.h"
#include "core/state/puts_back.h"
#include "core/text/date.h"
#include "core/time/machine.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "engine/app/guarded.h"
#include "game/enums/game_mode.h"
#include "game/game_watch.h"
#include "game/main_manager.h"
#include "game/map_change_pack.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/map.h"
#include "map/things_data.h"
#include "mods/mod_files.h"
#include "mods/mod_flag.h"
#include "save/day_copies.h"
#include "save/records/sl_cmds.h"
#include "save/records/sl_game.h"
#include "save/records/sl_rpg_map.h"
#include "save/records/sl_things.h"
#include "save/records/sl_world.h"
#include "save/save_losses.h"
#include "things/thing.h"
#include "world/rpg/rpg_elements.h"
#include "world/rpg/rpg_map_mgr.h"
#include "world/rpg/rpg_world_info_def.h"
#include "world/rpg/sl_rpg_info.h"

namespace Tolvaran {

namespace fs = std::filesystem;

namespace {

const std::string Fresh = ".saving";

// An adventure has a world of its own.
bool isAdventure(const Str& mod) {
  return std::ranges::any_of(RPGMapMgr::WorldInfos.Values(),
                             [&](auto& world) { return !world->isOfGame && modNameIn(world->FromMod) == mod; });
}

Str fileOf(const Str& map, const Str& fromMod, const char* file) {
  if (map.empty() || map.sv().find("..") != std::string_view::npos) return nullptr;
  const std::string folder = "Settings/RPG/Maps/" + map.str();
  // A trial leads on to the other maps of the edited folder, which need not be a mod in use.
  std::string edited = RPGMapMgr::MapDirPath.str() + "/" + folder + "/" + file;
  if (RPGMapMgr::tried && isThere(edited)) return edited;
  ModsMgr::Places places = ModsMgr::Instance->GetPath(folder, true);
  for (auto& place : places) place.path += std::string("/") + file;
  std::erase_if(places, [](auto& place) { return !isFile(place.path) || !isOpenToMods(place.path); });
  // A mod may give the game another map in place of its own. An adventure has merely called one alike, and what lies
  // beside the mods may be anybody's.
  const bool isInGame = std::ranges::any_of(places, ModFiles::isOfGame);
  std::erase_if(places, [&](auto& place) {
    if (place.mod.empty()) return isInGame && !ModFiles::isOfGame(place);
    return fromMod.empty() ? isInGame && isAdventure(place.mod) : place.mod != fromMod;
  });
  return places.empty() ? Str() : Str(places.back().path);
}

Str fileIn(const Str& folder, const char* file) {
  return folder.str().substr(0, folder.str().find_last_not_of("/\\") + 1) + "/" + file;
}

void dropUnmarked(List<Ref<RPG_Element_Point>> points, const char* marker) {
  points.RemoveAll([&](auto& point) {
    Thing* building = World::Instance->map->Things->GetThingAtGrid(point->key, g_emThingType::Building);
    return !building || building->def->Name != marker;
  });
}

}  // namespace

Str RPGMapMgr::GetSizeFile(const Str& map, const Str& fromMod) { return fileOf(map, fromMod, SizeFileName); }
Str RPGMapMgr::GetInfoFile(const Str& map, const Str& fromMod) { return fileOf(map, fromMod, MapFileName); }
Str RPGMapMgr::GetSizeFileInFolder(const Str& folder) { return fileIn(folder, SizeFileName); }
Str RPGMapMgr::GetInfoFileInFolder(const Str& folder) { return fileIn(folder, MapFileName); }

void RPGMapMgr::CheckBornPoint() {
  if (RPGInfo) dropUnmarked(RPGInfo->BornPoint, BornPointMarker);
}

void RPGMapMgr::CheckPoint() {
  if (RPGInfo) dropUnmarked(RPGInfo->Points, PointMarker);
}

Ref<SL_RPGMap> RPGMapMgr::GetEditRPG(SL_GAME* data) {
  for (auto& manager : MainManager::Instance->m_lisManagers) manager->Save(data);
  auto record = make<SL_RPGMap>();
  record->ModSave = data->ModSave;
  record->Areas = data->World->areas;
  record->Things = data->World->thing;
  record->Esotericals = data->Esoterica;
  record->Modifiers = data->Modifier;
  record->Render = data->World->Render;
  record->world = data->World->world;
  record->RandomG = data->RandomGong;
  record->cmds = data->World->cmds;
  record->Skills = data->Skill;
  record->RPGInfo = data->RPGInfo;
  // A map that is drawn is passed on. Its scripts are those of its options and events, which its maker sees.
  if (GameWatch::Instance()->Mode == g_emGameMode::EditorRPG) SaveLosses::dropScripts(*record->Things, *record->cmds);
  return record;
}

static constexpr const char* FileMark = "\xEF\xBB\xBF";

// The old map stays until the new one is written. Nothing else in the folder is touched: whoever calls this could name
// any, even that of the saves.
static Str writeMap(const Str& mapname, int size, const Str& text) {
  const std::string folder =
      writable(mapname.sv().starts_with('/') ? mapname.str() : GFileUtil::LocateFile(mapname.str()));
  DayCopies::keepMap(folder);
  makeFolders(folder);
  writeFile(RPGMapMgr::GetSizeFileInFolder(folder).str() + Fresh, FileMark + std::to_string(size));
  writeFile(RPGMapMgr::GetInfoFileInFolder(folder).str() + Fresh, FileMark + text.str());
  RPGMapMgr::finishSaving(folder);
  return folder;
}

static Str editedText(RPGMapMgr& maps) {
  const Meanwhile mode(World::Instance->GameMode, g_emGameMode::EditorRPG);  // a script can write any game's map
  maps.CheckBornPoint();
  maps.CheckPoint();
  return toJson(maps.GetEditRPG(make<SL_GAME>()));
}

Str RPGMapMgr::TxtSave(const Str& mapname) { return writeMap(mapname, World::Instance->map->Size, editedText(*this)); }

void RPGMapMgr::KeepUnsaved() {
  const bool isEdited =
      GameWatch::Instance()->Mode == g_emGameMode::EditorRPG && MainManager::Instance && MainManager::Instance->Inited;
  if (!tried && !isEdited) return;
  Stage::Get().Changed("leaving map editor");
  const fs::path map = (tried ? tried->Map : Instance->EditFolder).str();
  const std::string name =
      (map.empty() ? "" : map.filename().string() + "_") + formatDate(Machine::now(), "yyyy-MM-dd_HH-mm-ss");
  const Str place = (fs::path(MapDirPath.str()) / "Settings/RPG/Maps" / name).string();
  Engine::guarded("the edited map", [&] {
    const Str text = tried ? tried->SLDataTxt : editedText(*Instance);
    const bool isSaved = !map.empty() && readFile(GetInfoFileInFolder(map.string()).str()) == FileMark + text.str();
    if (!isSaved) writeMap(place, tried ? tried->Size : World::Instance->map->Size, text);
  });
}

bool RPGMapMgr::holdsMap(const Str& folder) {
  const std::string file = GetInfoFileInFolder(folder).str();
  return isFile(file) || isFile(file + Fresh);
}

std::string RPGMapMgr::deleteMap(const Str& folder) {
  DayCopies::keepMap(folder.str(), DayCopies::AtOnce);
  return FileTools::DeleDirectory(folder.str(), {SizeFileName + Fresh, MapFileName + Fresh, SizeFileName, MapFileName});
}

// Puts both new files in place. The map goes last: if the program ends before that, the next call finishes the work.
void RPGMapMgr::finishSaving(const Str& folder) {
  const std::string file = GetInfoFileInFolder(folder).str(), size = GetSizeFileInFolder(folder).str();
  if (!isThere(file + Fresh)) return;
  if (isThere(size + Fresh)) std::filesystem::rename(size + Fresh, writable(size));
  std::filesystem::rename(file + Fresh, writable(file));
}

void RPGMapMgr::finishSaving(const Str& map, const Str& fromMod) {
  GameActs itself;
  const Str unfinished = fileOf(map, fromMod, (MapFileName + Fresh).c_str());
  if (!unfinished.empty()) finishSaving(std::filesystem::path(unfinished.str()).parent_path().string());
}

}  // namespace Tolvaran
