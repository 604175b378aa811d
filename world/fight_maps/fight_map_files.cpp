/*
 * Finds the folder of a hand-made map, reads and checks its texts, and writes new ones. The
 * constructor settles the folder once, and all reading goes through it. The small size file is the
 * measure for the large record: its bounds are checked first, and the record has to agree with it
 * before its terrain is unpacked. Failures in reading throw, so a caller gets either a whole
 * record or none.
 */
#include "world/fight_maps/fight_map_files.h"

#include "assets/tf_mgr.h"
#include "assets/tf_mgr_sl.h"
#include "core/files/file_io.h"
#include "core/files/file_util.h"
#include "core/files/write_fence.h"
#include "core/json/json.h"
#include "core/script/allowance.h"
#include "game/stage/map_picture.h"
#include "game/stage/stage.h"
#include "mods/mods_mgr.h"
#include "save/records/sl_terrain_data.h"
#include "save/save_check.h"
#include "world/fight_maps/sl_map_data.h"

namespace Tolvaran {

namespace {

const std::string AllMaps = "Assets/Resources/FightMap";
constexpr const char *RecordFile = "/map.txt", *SizeFile = "/maplite.txt";

}  // namespace

// Accepts a single folder name only: "a/b" and ".." are refused, as they would lead elsewhere. The
// limit counts bytes, so a name in Chinese, at three bytes a character in UTF-8, may have 33
// characters.
bool FightMapFiles::isFolderName(std::string_view name) {
  constexpr size_t Longest = 100;
  // Unsigned, because the bytes of non-ASCII letters could otherwise be negative and pass for
  // control characters.
  auto parts = [](unsigned char c) { return c < ' ' || c == '/' || c == '\\'; };
  return !name.empty() && name.size() <= Longest && name != "." && name != ".." && std::ranges::none_of(name, parts);
}

FightMapFiles::FightMapFiles(const Str& name, bool loose) : name_(name) {
  if (!isFolderName(name)) throw std::runtime_error("\"" + name.str() + "\" can't be the name of a fight map");
  std::string path = loose ? name.str() : AllMaps + "/" + name.str();
  auto places = loose ? ModsMgr::Places() : ModsMgr::Instance->GetPath(path, true);
  // The last place found wins; without one, the path is located in the usual way.
  folder_ = places.empty() ? GFileUtil::LocateFile(path) : places.back().path;
}

std::string FightMapFiles::read(const char* file) const {
  auto text = GFileUtil::ReadTXT(folder_ + file, true);
  if (!text) throw std::runtime_error(folder_ + file + " is missing or empty");
  return *text;
}

// Can be asked without reading the whole record.
int FightMapFiles::readSize() const {
  constexpr int Least = 8, Most = 512;
  Ref lite = fromJson<SL_MapDataLite>(read(SizeFile), folder_ + SizeFile);
  if (!lite || lite->Size < Least || lite->Size > Most) throw std::runtime_error(folder_ + SizeFile + ": a wrong size");
  return lite->Size;
}

Ref<SL_MapData> FightMapFiles::readRecord() const {
  Ref<SL_MapData> record;
  Allowance::use(folder_, [&] {
    record = fromJson<SL_MapData>(read(RecordFile), folder_ + RecordFile);
    // Compared before DoUnZip: as readSize admits only 8 to 512, no terrain of another size is
    // ever unpacked. A record of 192 beside a size file of 128 throws.
    if (!record || !record->terrainData || record->terrainData->Size != readSize())
      throw std::runtime_error(folder_ + RecordFile + ": no terrain of the size that the map has");
    checkRecord(record->terrainData);
    record->terrainData->DoUnZip();
  });
  // The path is built from AllMaps even for a loose folder, so the translation is looked up alike
  // wherever the map lies.
  TFMgr_SL::get_Instance()->Translate(record, "/" + AllMaps + "/" + name_.str() + RecordFile, "/" + AllMaps);
  return record;
}

std::string FightMapFiles::write(const Str& name, SL_MapData* record) {
  std::string folder = GFileUtil::LocateFile(AllMaps + "/" + name.str());
  makeFolders(folder);
  Stage::Get().get_MapPicture()->SaveGround(folder);
  auto lite = make<SL_MapDataLite>();
  // Taken from the record itself, so that the two agree when readRecord compares them.
  lite->Size = record->terrainData->Size;
  writeFile(folder + RecordFile, toJson(record));
  writeFile(folder + SizeFile, toJson(lite));
  return folder;
}

void tellOfBrokenMap() { Stage::Get().ShowMessage(TFMgr::Get("此地的地图缺失或已损坏，无法进入。")); }

}  // namespace Tolvaran

#include "world/fight_maps/sl_map_data.inc"
