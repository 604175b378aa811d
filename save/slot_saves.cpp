#include "save/slot_saves.h"

#include <unistd.h>

#include <ranges>

#include "assets/tf_mgr.h"
#include "core/files/file_io.h"
#include "core/files/listing.h"
#include "core/files/script_reach.h"
#include "core/files/there.h"
#include "core/files/write_fence.h"
#include "core/log/log.h"
#include "game/game_ult.h"
#include "game/game_watch.h"
#include "save/save_mgr.h"

namespace Tolvaran {

namespace fs = std::filesystem;

static std::vector<fs::path> savesIn(const fs::path& folder) {
  std::vector<fs::path> saves;
  for (auto& entry : entriesIn(folder))
    if (entry.path().extension() == ".save") saves.push_back(entry.path());
  // Those that a backup program adds, hour by hour, have longer names than their original.
  std::ranges::sort(saves, {}, [](auto& save) { return std::pair(save.native().size(), save.native()); });
  return saves;
}

// By the player, or because it belongs to another user of the machine
static bool isReadOnly(const fs::path& place) {
  std::error_code gone;
  const fs::perms rights = fs::status(place, gone).permissions();
  return !gone && ((rights & fs::perms::owner_write) == fs::perms::none || access(place.c_str(), W_OK) != 0);
}

// A save may be called "..", which no folder can be. The name that its pictures get instead is no save's.
fs::path SlotSaves::picturesOf(const fs::path& save) {
  const std::string name = save.stem().string();
  return save.parent_path() / "cache" / (name == "." || name == ".." ? name + "\\" : name);
}

static fs::path livesNamedLike(const fs::path& save) { return fs::path(save).replace_extension(".qmnb"); }

// Who renames his main save doesn't know of the lives beside it: they keep the name that the game gave them. A copy has
// none, as its original stands there, too.
fs::path SlotSaves::livesOf(const fs::path& save) {
  if (!isFile(save)) return livesNamedLike(save);
  GameActs itself;
  const fs::path name = fs::path(GameUlt::GetSaveHead(save.string())->file.str()).filename();
  const fs::path original = save.parent_path() / (name.string() + ".save"), former = livesNamedLike(original);
  return !isThere(original) && liesHere(former) ? former : livesNamedLike(save);
}

void SlotSaves::renameLives(const fs::path& lives, const fs::path& save) {
  if (const fs::path fresh = livesNamedLike(save); lives != fresh) fs::rename(lives, writable(fresh));
}

SlotSaves::SlotSaves(int64_t id) : SlotSaves(SaveMgr::slotFolder(id).str(), id) {}

SlotSaves::SlotSaves(const fs::path& folder, int64_t id) {
  GameActs itself;
  std::vector<Save> damaged, renamed;
  bool hasOthers = false;
  constexpr int MostFiles = 10000;  // whose heads take a tenth of a second
  int length = 0, room = MostOfHeads, files = 0;
  for (auto& file : savesIn(folder)) {
    hasMore = room < 0 || ++files > MostFiles;
    if (hasMore) break;
    Save save{file, GameUlt::GetSaveHead(file.string(), length)};
    room -= length;
    const bool isAutomatic = save.head->Type == 1, isNamed = save.head->file == Str(file.stem().string());
    if (save.head->V < 0)
      damaged.push_back(save);
    else if (save.head->SaveID != id)
      hasOthers = true;
    else if (isAutomatic) {
      save.isPlayers = !isNamed || isReadOnly(file);
      automatic.push_back(save);
    } else
      (isNamed ? main : renamed).push_back(save);
  }
  // A copy comes before its original.
  std::ranges::sort(automatic, {}, [](auto& save) { return std::pair(save.head->SaveTicks, !save.isPlayers); });
  if (!main.empty()) return;
  if (!renamed.empty())
    main.push_back(*std::ranges::max_element(renamed, {}, [](auto& save) { return save.head->SaveTicks; }));
  else if (!damaged.empty() && (!hasOthers || !automatic.empty()))  // else it is a folder of the player's
    main.push_back(damaged.back());
  else if (auto last = std::ranges::find(automatic | std::views::reverse, false, &Save::isPlayers).base();
           last != automatic.begin()) {  // somebody has tidied up
    main.push_back(*--last);
    automatic.erase(last);
  }
}

bool SlotSaves::isOfLaterVersion() const {
  const auto isLater = [](auto& save) { return save.head->V > GameWatch::get_AppVersion(); };
  return std::ranges::any_of(main, isLater) || std::ranges::any_of(automatic, isLater);
}

std::set<Str> SlotSaves::digests() const {
  std::set<Str> digests;
  for (auto saves : {&main, &automatic})
    for (auto& save : *saves)
      if (!save.isPlayers) digests.insert(save.head->C1);
  return digests;
}

int64_t SlotSaves::newest() const {
  int64_t newest = automatic.empty() ? 0 : automatic.back().head->SaveTicks;
  for (auto& save : main) newest = std::max(newest, save.head->SaveTicks);
  return newest;
}

// The newest comes along in any case: it tells how old the copy is.
std::vector<std::string> SlotSaves::filesToPack() const {
  std::vector<Save> saves = main;
  int room = SaveMgr::MaxAutoSave;
  for (auto& save : automatic | std::views::reverse)
    if (save.isPlayers ? &save == &automatic.back() : room-- > 0) saves.push_back(save);
  std::vector<std::string> files;
  for (auto& save : saves)
    for (auto& file : {save.file, livesOf(save.file)})
      if (liesHere(file)) files.push_back(file.string());
  return files;
}

bool SlotSaves::isProtected() const {
  if (!main.empty() && !liesIn(resolved(main[0].file), resolved(GFileUtil::GetSaveFolder()))) return true;  // a link
  return std::ranges::any_of(main,
                             [](auto& save) { return isReadOnly(save.file) || isReadOnly(save.file.parent_path()); });
}

void SlotSaves::refuseProtected() const {
  if (isProtected())
    throw std::runtime_error(TFMgr::Get("这个文件是只读的，游戏不会动它：\n{0}", {Str(main[0].file.string())}).str());
}

void SlotSaves::remove() const {
  refuseProtected();
  for (auto& save : main)
    if (save.head->V < 0) readFile(save.file.string());  // if the disk fails for the moment, it may be whole
  for (auto saves : {&main, &automatic})
    for (auto& save : *saves) {
      if (save.isPlayers) continue;
      std::error_code none;
      const fs::path lives = livesOf(save.file);
      fs::remove(removable(save.file.string()));
      fs::remove(lives, none);
      const fs::path pictures = picturesOf(save.file);
      if (!fs::is_symlink(pictures.parent_path(), none)) fs::remove_all(pictures, none);
    }
}

}  // namespace Tolvaran
