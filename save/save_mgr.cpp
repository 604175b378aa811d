#include "save/save_mgr.h"

#include <unistd.h>

#include <filesystem>
#include <set>

#include "assets/own_text.h"
#include "assets/tf_mgr.h"
#include "core/crypto/crypto.h"
#include "core/files/file_io.h"
#include "core/files/file_util.h"
#include "core/files/listing.h"
#include "core/files/script_reach.h"
#include "core/files/there.h"
#include "core/files/write_fence.h"
#include "core/json/json.h"
#include "core/tasks/scheduler.h"
#include "core/text/convert.h"
#include "core/text/date.h"
#include "core/time/async_operation.h"
#include "core/time/machine.h"
#include "core/time/ticks.h"
#include "engine/app/guarded.h"
#include "engine/app/preferences.h"
#include "game/enums/event.h"
#include "game/enums/world_flag.h"
#include "game/event_mgr.h"
#include "game/game_ult.h"
#include "game/game_watch.h"
#include "game/replay/replay_mgr.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/affix_mgr.h"
#include "mods/mods_in_saves.h"
#include "online/user_mgr.h"
#include "save/cloud_save_mgr.h"
#include "save/day_copies.h"
#include "save/seven_zip_helper.h"
#include "save/slot_saves.h"

namespace Tolvaran {

namespace fs = std::filesystem;
using Engine::Preferences;

Ref<SaveMgr> SaveMgr::Instance;

namespace {

Str pathOf(const SaveHead& head) { return std::to_string(head.SaveID) + "/" + head.file; }

// A save from elsewhere can bring a link along in the place of its pictures. What stands there would be deleted.
void dropLink(int64_t id) {
  const fs::path pictures = (SaveMgr::slotFolder(id) + "/cache").str();
  std::error_code missing;
  if (fs::is_symlink(pictures, missing)) fs::remove(pictures);
}

// Beside the pictures: which save they show. Those of earlier versions have none.
constexpr const char* DigestFile = "of.txt";

// What a program that was ended while writing left behind, and the pictures of saves that are gone.
void removeLeftovers(int64_t id) {
  dropLink(id);
  fs::path folder = SaveMgr::slotFolder(id).str();
  std::set<fs::path> pictures;
  std::error_code ignored;
  if (fs::is_symlink(folder, ignored)) return;  // whatever lies there may be something else's
  for (auto& entry : entriesIn(folder)) {
    const std::string name = entry.path().filename().string();
    const bool isPart = name.ends_with(".save.writing") || name.ends_with(".qmnb.writing");
    // Somebody else's slot can have a folder with that name: its save could never be written again.
    if (isPart && !fs::remove(entry, ignored)) putAside(entry.path().string());
    if (name.ends_with(".save")) pictures.insert(SlotSaves::picturesOf(entry.path()).filename());
  }
  for (auto& entry : entriesIn(folder / "cache"))
    if (isThere(entry.path() / DigestFile) && !pictures.contains(entry.path().filename()))
      fs::remove_all(entry, ignored);
}

bool areOf(const fs::path& pictures, const Str& save) {
  GameActs itself;
  constexpr int64_t LongestDigest = 1000;
  try {
    const auto digest = readFile((pictures / DigestFile).string(), LongestDigest);
    return !digest || *digest == GameUlt::GetSaveHead(SaveMgr::fileOf(save))->C1.sv();
  } catch (const std::system_error& e) { KLog::Err("{0}", e.what()); }
  return false;
}

// The map's, as it looks now. Without them it is painted again.
std::function<void()> picturesTo(const fs::path& folder) {
  std::function<void()> write;
  Engine::guarded("the pictures of a save",
                  [&] { write = Stage::Get().get_MapPicture()->SaveRender(folder.string()); });
  return write;
}

// A save with the pictures of its map as it is now. May write on any thread.
class Writer {
 public:
  explicit Writer(const SaveHead& head)
      : file_(SaveMgr::fileOf(pathOf(head)).str()),
        lives_(SlotSaves::livesOf(file_)),
        pictures_((dropLink(head.SaveID), SlotSaves::picturesOf(file_))),
        writePictures_(picturesTo(pictures_)) {}

  void write(const std::string& text, const Str& digest) const {
    GameActs itself;
    // Whenever the program ends, a save has its own pictures or none, and then its map is painted again.
    std::error_code missing;
    fs::remove_all(pictures_, missing);
    try {
      SlotSaves::renameLives(lives_, file_);
      writeFile(file_, text);
    } catch (const std::exception&) {
      rmdir(fs::path(file_).parent_path().c_str());  // if it was made for this save, and is empty
      throw;
    }
    try {
      if (!writePictures_) return;
      writePictures_();
      if (isFolder(pictures_)) writeFile((pictures_ / DigestFile).string(), digest.sv());
    } catch (const std::exception& e) { KLog::Err("{0}", e.what()); }
  }

 private:
  std::string file_;
  fs::path lives_, pictures_;
  std::function<void()> writePictures_;
};

}  // namespace

Str SaveMgr::saveFolder() { return GFileUtil::GetSaveFolder(); }
Str SaveMgr::slotFolder(int64_t id) { return GFileUtil::GetSaveFolder() + "/" + std::to_string(id); }

// 0 stands for a new one, and "007" for a folder of the player's.
std::optional<int64_t> SaveMgr::slotIn(std::string_view folder) {
  const auto id = parseValue<int64_t>(folder);
  return id && *id > 0 && std::to_string(*id) == folder ? id : std::nullopt;
}

std::set<int64_t> SaveMgr::slots() {
  std::set<int64_t> ids;
  for (auto& entry : entriesIn(GFileUtil::GetSaveFolder()))
    if (auto id = slotIn(entry.path().filename().string()); id && isFolder(entry.path())) ids.insert(*id);
  return ids;
}

// No other game has it, even if the clock was set back.
int64_t SaveMgr::freeSlot() {
  int64_t id = ticksOf(Machine::now());
  while (isThere(slotFolder(id).str())) ++id;
  return id;
}

Str SaveMgr::mainSave(int64_t id) {
  const SlotSaves slot(id);
  if (slot.main.empty() || slot.main[0].head->V < 0) return {};
  return std::to_string(id) + "/" + slot.main[0].file.stem().string();
}

// Where to write, or nothing for a name that leads elsewhere. A slot in which something would be lost is left as it is:
// the game goes on in a new one, which begins with a main save.
std::optional<SaveMgr::Place> SaveMgr::choosePlace(bool isNew, const Str& file, bool automatic,
                                                   int64_t newSaveId) const {
  Place place{GameWatch::Instance()->LoadFileID, (file.empty() ? GameUlt::GetDefaultSaveName() : file).str(),
              automatic};
  if (place.name.find_first_of("/\\") != std::string::npos) return std::nullopt;
  const int64_t fresh = newSaveId > 0 ? newSaveId : freeSlot();
  if (isNew) return Place{fresh, place.name, automatic};
  const SlotSaves slot(place.id);
  // Behind more files than are looked at, what is saved now might not be found again.
  if (slot.hasMore || !slot.isSound()) return Place{fresh, place.name, false};
  const fs::path main = slot.main[0].file;
  if (slot.isProtected() || slot.isOfLaterVersion() || !std::ranges::includes(known_, slot.digests()))
    return Place{fresh, file.empty() ? main.stem().string() : place.name, false};
  // Another may be named after the same minute, and may have got further.
  while (automatic && isThere(main.parent_path() / (place.name + ".save"))) place.name += "a";
  if (slot.main[0].head->Type == 1) place.automatic = false;  // the player has deleted the main save: this is it again
  return place;
}

// Null if there is no place for it, which the player is told.
Ref<SaveHead> SaveMgr::makeHead(bool isNew, const Str& file, int auto_, g_emGameMode mode, int64_t newSaveId) {
  auto place = choosePlace(isNew, file, auto_ > 0, newSaveId);
  if (!place) {
    Stage::Get().ShowMessage(TFMgr::Get("存档失败！请检查存档文件是否正常，或者另存为新存档！"));
    return nullptr;
  }
  Ref head = std::exchange(described_, nullptr);
  if (!head) head = GetSaveHead(GameWatch::get_AppVersion(), mode);
  head->T = true;
  head->SaveID = place->id;
  // Only the save that GameMain::DoGameEnd makes can't be loaded. Its name tells, as scripts can set the flag at any
  // time.
  const bool isLast = isNew && file.sv().ends_with(ownText("_结局").sv());
  head->F = isLast && World::Instance && World::Instance->GetFlag(g_emWorldFlag::FinaleFinish) > 0;
  // The oldest saves of a slot are told by it, so it grows with each, whatever the clock says.
  head->SaveTicks = std::max(ticksOf(Machine::now()), SlotSaves(place->id).newest() + 1);
  head->file = place->name;
  head->Type = place->automatic;
  head->Lost = lost_;
  if (GameWatch::Instance()->LoadFileID == 0) {  // a new game
    playedWith_ = List<Str>::make();
    modsSince({}, playedWith_);
  }
  head->PlayedWith = playedWith_.copy();
  fs::create_directories(slotFolder(place->id).str());
  return head;
}

// A late game takes a tenth; reading what is longer takes more memory than many a machine has.
static constexpr int64_t Longest = 128 << 20;

static bool canBeRead(std::string_view js) {
  constexpr int64_t ForHead = 1 << 20;
  const bool can = int64_t(js.size()) < Longest - ForHead;
  if (!can) KLog::Err("The save would be too long to be loaded: {0} MB", js.size() >> 20);
  return can && !js.empty();
}

Ref<SaveHead> SaveMgr::Save(const Str& js, bool isNew, const Str& file, int auto_, g_emGameMode mode, int64_t newSaveId,
                            bool isBeginSave) {
  if (!canBeRead(js.sv())) return nullptr;
  Ref head = makeHead(isNew, file, auto_, mode, newSaveId);
  if (!head) return nullptr;
  head->C1 = GameUlt::getMD5ByHashAlgorithm(js);
  DayCopies::keepSaves(slotFolder(head->SaveID).str(), head->SaveID);
  Writer(*head).write((GameUlt::SaveHeadText(head) + js).str(), head->C1);
  noteWritten(*head, isNew || isBeginSave);
  return head;
}

Task<Ref<SaveHead>> SaveMgr::SaveOnThread(std::string js, bool isNew, Str file, int auto_, g_emGameMode mode,
                                          int64_t newSaveId, bool isBeginSave) {
  if (!canBeRead(js)) co_return nullptr;
  Ref<SaveMgr> keep = this;
  Ref<SaveHead> head = makeHead(isNew, file, auto_, mode, newSaveId);
  if (!head) co_return nullptr;
  DayCopies::Copy before(slotFolder(head->SaveID).str(), head->SaveID);
  const Writer writer(*head);
  WaitForAsyncOperation<std::string> digesting([&js](const std::stop_token&) { return utf16Digest(js); });
  co_await Until([&] { return !digesting.keepWaiting(); });
  if (!digesting.Success()) co_return nullptr;
  head->C1 = digesting.Result();
  const std::string headText = GameUlt::SaveHeadText(head).str();
  WaitForAsyncOperation<bool> writing([&](const std::stop_token&) {
    before.make();
    writer.write(headText + js, head->C1);
    return true;
  });
  co_await Until([&] { return !writing.keepWaiting(); });
  before.tellIfFailed();
  if (!writing.Success() || Instance != this) co_return nullptr;
  noteWritten(*head, isNew || isBeginSave);
  co_return head;
}

// The slot that was begun last because a mod had changed. Whoever writes one also starts the game again and again.
constexpr const char* SlotOfUpdate = "SlotOfUpdate";

// The game goes on in this save from now on.
void SaveMgr::noteWritten(SaveHead& head, bool begins) {
  Str path = pathOf(head);
  auto watch = GameWatch::Instance();
  const int64_t before = std::exchange(watch->LoadFileID, head.SaveID);
  if (begins || before != head.SaveID) known_ = SlotSaves(head.SaveID).digests();
  known_.insert(head.C1);
  const bool isTold = std::exchange(isToldOfNewSlot_, false), isOfUpdate = std::exchange(isAfterUpdate_, false);
  if (isOfUpdate && !begins && before != head.SaveID) {
    GameActs itself;  // also if a script has sent people on a journey
    Preferences::set(SlotOfUpdate, std::to_string(head.SaveID));
  }
  if (!begins && !isTold && before != 0 && before != head.SaveID && !SlotSaves(before).main.empty()) {
    const Str text = TFMgr::Get("原来的存档保持不变，此后的进度存入新的存档：{0}", {head.file});
    isOfUpdate ? Stage::Get().ShowTip(text) : Stage::Get().ShowMessage(text);
  }
  watch->LoadFile = path;
  if (begins) watch->LoadFileMD5 = head.C1;
  watch->SaveMsg = true;
  try {  // the game is safe, whatever fails now
    if (onWritten) onWritten(fileOf(path));
    int mainSaves = 0;
    TryAlignAutoSave(head.SaveID, false, mainSaves);
    removeLeftovers(head.SaveID);
    if (EventMgr::Instance) EventMgr::Instance->EventTrigger(g_emEvent::OnSaveEnd);
  } catch (const std::exception& e) { KLog::Err("{0}: {1}", path, e.what()); }
}

bool SaveMgr::noteLost(const List<Str>& names) {
  const bool isNews = std::ranges::any_of(names, [](auto& name) { return !lost_.Contains(name); });
  lost_ = names;
  if (isNews) leaveFormer();
  return isNews;
}

void SaveMgr::leaveFormer() {
  known_.clear();
  isToldOfNewSlot_ = true;
}

void SaveMgr::TryAlignAutoSave(int64_t ID, bool reserve, Out<int> mainSaveCount) {
  const SlotSaves slot(ID);
  mainSaveCount = int(slot.main.size());
  std::vector<SlotSaves::Save> old = slot.automatic;
  std::erase_if(old, &SlotSaves::Save::isPlayers);
  const int tooMany = int(old.size()) + reserve - MaxAutoSave;
  if (tooMany <= 0) return;
  // Who plays on from an earlier save keeps the furthest that he has come until he gets beyond it.
  old.erase(std::ranges::max_element(old, {},
                                     [](auto& save) { return std::pair(save.head->GameTime, save.head->SaveTicks); }));
  // Scripts can send people on journeys one after another, each with a save. Those take each other's place, and earlier
  // evenings stay.
  if (ScriptActs::caused()) {
    constexpr int64_t Soon = Ticks(std::chrono::minutes(5)).count();
    auto isOvertaken = [&slot](const SlotSaves::Save& save) {
      return std::ranges::any_of(slot.automatic, [&](auto& other) {
        const int64_t later = other.head->SaveTicks - save.head->SaveTicks;
        return later > 0 && later < Soon;
      });
    };
    std::reverse(old.begin(), std::ranges::stable_partition(old, isOvertaken).begin());
  }
  std::error_code missing;
  for (int i = 0; i < tooMany; ++i) fs::remove(old[i].file, missing);
}

void SaveMgr::removeSlot(int64_t id) {
  const fs::path folder = slotFolder(id).str();
  removable(folder.string());
  if (fs::is_symlink(folder)) {  // what lies at its other end may be something else's
    fs::remove(folder);
    return;
  }
  const SlotSaves slot(id);
  slot.refuseProtected();
  DayCopies::keepReplaced(folder, id);  // the player may have answered another question than he read
  slot.remove();
  CloudSaveMgr::forgetPast(id);
  removeLeftovers(id);
  std::error_code isKept;  // with what the player has put there
  fs::remove(folder / "cache", isKept);
  fs::remove(folder, isKept);
}

bool SaveMgr::isWhole(const Str& file) try {
  int length = 0;
  const Ref head = GameUlt::GetSaveHead(file, length);
  return head->V >= 0 && GameUlt::getMD5ByHashAlgorithm(ReadBody(file, head, length)) == head->C1;
} catch (const std::exception& e) {
  KLog::Err("{0}: {1}", file, e.what());
  return false;
}

std::string SaveMgr::ReadBody(const Str& file, SaveHead* head, int headLength) {
  auto bytes = readFile(file.str(), Longest);
  if (!bytes) throw std::runtime_error("there is no such save: " + file.str());
  using SevenZip::SevenZipHelper;
  if (!head->T) return SevenZipHelper::Unzip(*bytes, std::max<size_t>(headLength, SevenZipHelper::HeadBlock), Longest);
  size_t begin = bytes->find_first_not_of(' ', headLength);
  return begin == std::string::npos ? std::string() : bytes->substr(begin);
}

Ref<Object> SaveMgr::load(const Str& path, bool checkhead, const Class* type) {
  GameActs itself;
  GameWatch::ErrCode = 0;
  auto refuse = [](int code) {
    GameWatch::ErrCode = code;
    throw std::runtime_error("Save File Error!");
  };
  try {
    Str file = fileOf(path);
    int length = 0;
    Ref head = GameUlt::GetSaveHead(file, length);
    if (head->V < 0) refuse(1);
    std::string body = ReadBody(file, head, length);
    Str me = UserMgr::Instance()->get_UserID();
    if (checkhead && GameUlt::getMD5ByHashAlgorithm(body) != head->C1) refuse(1);
    if (checkhead && me.empty()) refuse(2);
    if (checkhead && !UserMgr::Instance()->mayUse(head->UserID)) refuse(3);
    auto watch = GameWatch::Instance();
    watch->LoadVersion = head->V;  // objects ask for it while they are read
    List<Str> playedWith = head->PlayedWith ? head->PlayedWith.copy() : modsPlayedWith(head->Ms);
    const ModsSince since = modsSince(head->Ms, playedWith);
    goneMods = since.gone;
    areAuthorsHere = since.areAuthorsHere;
    newNames = since.newNames;
    Ref<Object> record = fromJson(body, type, file);
    bool replay = ReplayMgr::plays();
    watch->LoadFileID = replay ? 0 : head->SaveID;  // a replay never saves over the game that it began with
    watch->LoadFileMD5 = head->C1;
    known_ = SlotSaves(watch->LoadFileID).digests();
    lost_ = head->Lost;
    // Whatever a mod does to the game stays in it. So the save from before it is left as it is, and the game
    // goes on in a new slot.
    playedWith_ = playedWith;
    newMods = since.added;
    isToldOfNewSlot_ = !newMods.empty();
    // Whoever writes a mod changes it again and again. What was before the first change stands beside this slot, whose
    // number tells when it began.
    constexpr int64_t Soon = Ticks(std::chrono::hours(1)).count();
    const auto lastOfUpdate = toValue<int64_t>(Preferences::getText(SlotOfUpdate), 0);
    const bool hasJustBegun =
        watch->LoadFileID == lastOfUpdate && std::abs(ticksOf(Machine::now()) - lastOfUpdate) < Soon;
    isAfterUpdate_ = since.areSomeChanged && !hasJustBegun;
    if (isToldOfNewSlot_ || isAfterUpdate_) known_.clear();
    if (AffixMgr::Instance) AffixMgr::Instance->SetAffix(head->Affix);
    return record;
  } catch (const std::exception& e) {
    KLog::Err("{0}: {1}", path, e.what());
    return nullptr;
  }
}

Ref<Object> SaveMgr::parse(const Str& text, const Class* type, const Str& source) {
  try {
    return fromJson(text, type, source);
  } catch (const std::exception& e) {
    KLog::Err("{0}: {1}", source, e.what());
    return nullptr;
  }
}

Str SaveMgr::GetLoadFileInfo(const Str& path) {
  return formatDate(timeOf(GameUlt::GetSaveHead(fileOf(path))->SaveTicks), "yyyy-MM-dd HH:mm:ss");
}

Str SaveMgr::GetSaveCacheDir() {
  auto& file = GameWatch::Instance()->LoadFile;
  if (file.empty()) return nullptr;
  const fs::path pictures = SlotSaves::picturesOf(fileOf(file).str());
  return areOf(pictures, file) ? Str(pictures.string()) : Str();
}

Str SaveMgr::GetLoadFileSaveDir() {
  auto& file = GameWatch::Instance()->LoadFile;
  return file.empty() ? Str() : saveFolder() + "/" + file;
}

void SaveMgr::BuildSaveFile(const Str& json, const Str& path, float v, g_emGameMode mode) {
  Ref head = Instance->GetSaveHead(v, mode);
  head->C1 = GameUlt::getMD5ByHashAlgorithm(json);
  writeFile(path.str(), SevenZip::SevenZipHelper::Zip(json, GameUlt::SaveHeadText(head)));
}

}  // namespace Tolvaran

#include "save/save_mgr.inc"
