#include "save/copied_saves.h"

#include <fstream>
#include <map>

#include "assets/tf_mgr.h"
#include "core/files/file_io.h"
#include "core/files/file_util.h"
#include "core/files/listing.h"
#include "core/files/script_reach.h"
#include "core/files/there.h"
#include "core/files/write_fence.h"
#include "core/json/json_reader.h"
#include "core/pack/zip.h"
#include "core/script/allowance.h"
#include "core/script/limits.h"
#include "game/game_ult.h"
#include "online/user_mgr.h"
#include "save/day_copies.h"
#include "save/save_mgr.h"
#include "save/slot_archive.h"
#include "save/slot_saves.h"
#include "world/rpg/rpg_map_mgr.h"

namespace Tolvaran {

namespace fs = std::filesystem;

bool CopiedSaves::isPacked(const fs::path& file) {
  if (!isFile(file) || !(file.extension().empty() || file.extension() == ".zip")) return false;
  char start[2] = {};  // whoever was given it may have renamed it
  std::ifstream(file, std::ios::binary).read(start, sizeof start);
  return start[0] == 'P' && start[1] == 'K';
}

bool CopiedSaves::isMap(const fs::path& file) {
  return file.filename() == RPGMapMgr::MapFileName && !DayCopies::originOf(file.parent_path()).empty();
}

std::vector<std::string> CopiedSaves::below(const fs::path& folder) {
  std::vector<std::string> files = filesBelow(folder);
  std::erase_if(files, [](auto& file) { return !file.ends_with(".save") && !isMap(file); });
  return files;
}

// Works in a folder that has just been made. On a full disk it goes again.
template <class Work>
static void inNewFolder(const fs::path& folder, bool stays, Work work) {
  if (!fs::create_directory(writable(folder.string()))) throw std::runtime_error("it is there: " + folder.string());
  try {
    work();
  } catch (const std::exception&) {
    fs::remove_all(folder);
    throw;
  }
  if (!stays) fs::remove_all(folder);
}

static void listSave(const fs::path& save) {
  const Ref head = GameUlt::GetSaveHead(save.string());
  if (!SaveMgr::isWhole(save.string()))
    throw std::runtime_error(TFMgr::Get("这不是完好的存档：\n{0}", {Str(save.string())}).str());
  fs::path lives = SlotSaves::livesOf(save);
  if (const SlotSaves slot(save.parent_path(), head->SaveID); !isThere(lives) && !slot.main.empty())
    lives = SlotSaves::livesOf(slot.main[0].file);
  head->SaveID = SaveMgr::freeSlot();
  head->UserID = UserMgr::Instance()->get_UserID();  // who adds it plays it, also when it was made with an account
  head->Type = 0;
  head->file = save.stem().string();
  const fs::path folder = SaveMgr::slotFolder(head->SaveID).str();
  const fs::path copy = folder / save.filename();
  inNewFolder(folder, /*stays=*/true, [&] {
    if (liesHere(lives)) writeFile(SlotSaves::livesOf(copy), readFile(lives).value_or(""));
    SaveMgr::copyWithHead(save.string(), head, copy.string());
  });
}

// The newest save is where whoever packed them has stopped. To see whether one is whole, it has to be unpacked: that
// takes a tenth of a second, and more than one for what a stranger has made up, of which he can send hundreds.
static fs::path newestIn(const fs::path& folder) {
  constexpr double Enough = 1;
  std::multimap<int64_t, fs::path, std::greater<>> saves;
  for (const fs::path file : CopiedSaves::below(folder))
    saves.emplace(GameUlt::GetSaveHead(file.string())->SaveTicks, file);
  const double begun = ScriptLimits::secondsComputed();
  for (auto& [ticks, file] : saves) {
    if (SaveMgr::isWhole(file.string())) return file;
    if (ScriptLimits::secondsComputed() - begun > Enough) break;
  }
  return {};
}

static void listNewestIn(const fs::path& archive) {
  const fs::path folder = SlotArchive::unpackingPlace(SaveMgr::slotFolder(SaveMgr::freeSlot()).str());
  inNewFolder(folder, /*stays=*/false, [&] {
    fs::path newest;
    Allowance::use(archive.string(), [&] {
      ZipHelper::UnZip(archive.string(), folder.string(), {}, SlotArchive::Largest);
      newest = newestIn(folder);
    });
    listSave(newest.empty() ? archive : newest);  // which isn't one, and says so
  });
}

static void checkMap(const std::string& file) {
  Allowance::use(file, [&] {
    const std::string text = GFileUtil::ReadTXT(file, true).value_or("");
    JsonReader in(text, file);
    in.beginObject();
    while (in.nextMember()) in.skip();
    in.finish();
  });
}

void CopiedSaves::listMap(const fs::path& file, const fs::path& folder) {
  checkMap(file.string());
  const fs::path map = file.parent_path();
  std::string name = DayCopies::originOf(map).filename();
  if (isThere(GFileUtil::FindFile("Settings/RPG/Maps/" + name))) name += "2";  // nor does it replace one of the game's
  const fs::path place = freeName(folder / name);
  makeFolders(folder.string());
  inNewFolder(place, /*stays=*/true, [&] {
    for (auto part : RPGMapMgr::FilesOfMap)
      if (liesHere(map / part)) writeFile(place / part, readFile(map / part).value_or(""));
  });
}

void CopiedSaves::list(const fs::path& save) { isPacked(save) ? listNewestIn(save) : listSave(save); }

}  // namespace Tolvaran
