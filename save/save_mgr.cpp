#include "save/save_mgr.h"

#include "assets/tf_mgr.h"
#include "core/files/file_io.h"
#include "core/files/file_util.h"
#include "core/json/json.h"
#include "core/text/date.h"
#include "core/time/ticks.h"
#include "game/event_mgr.h"
#include "game/game_ult.h"
#include "game/game_watch.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "lua/mods_mgr.h"
#include "online/user_mgr.h"
#include "save/seven_zip_helper.h"

namespace Tolvaran {

namespace fs = std::filesystem;

Ref<SaveMgr> SaveMgr::Instance;

Str SaveMgr::saveFolder() { return GFileUtil::GetSaveFolder(); }
Str SaveMgr::slotFolder(int64_t id) { return GFileUtil::GetSaveFolder() + "/" + std::to_string(id); }

// Where to write, or nothing if the slot is in disorder. A slot with a damaged save is left as it is: the game goes on
// in a new one.
std::optional<SaveMgr::Place> SaveMgr::choosePlace(bool isNew, const Str& file, bool automatic,
                                                   int64_t newSaveId) const {
  Place place{GameWatch::Instance()->LoadFileID, {}, file.empty() ? GameUlt::GetDefaultSaveName().str() : file.str()};
  if (!isNew) {
    int mainSaves = 0;
    TryAlignAutoSave(place.id, automatic, mainSaves);
    if (mainSaves > 1) return std::nullopt;
    isNew = mainSaves == 0;
  }
  if (isNew) place.id = newSaveId > 0 ? newSaveId : ticksOf(std::chrono::system_clock::now());
  place.file = slotFolder(place.id) + "/" + place.name + ".save";
  return place;
}

Ref<SaveHead> SaveMgr::Save(const Str& js, bool isNew, const Str& file, int auto_, g_emGameMode mode, int64_t newSaveId,
                            bool isBeginSave) {
  if (js.empty()) return nullptr;
  auto watch = GameWatch::Instance();
  watch->Saving = true;
  struct Ended {
    ~Ended() { GameWatch::Instance()->Saving = false; }
  } ended;

  auto place = choosePlace(isNew, file, auto_ > 0, newSaveId);
  if (!place) {
    Stage::Get().ShowMessage(TFMgr::Get("存档失败！请检查存档文件是否正常，或者另存为新存档！"));
    return nullptr;
  }
  Ref head = GetSaveHead(GameWatch::get_AppVersion(), mode);
  head->T = true;
  head->C1 = GameUlt::getMD5ByHashAlgorithm(js);
  head->SaveID = place->id;
  head->F = World::Instance && World::Instance->GetFlag(g_emWorldFlag::FinaleFinish) > 0;
  head->SaveTicks = ticksOf(std::chrono::system_clock::now());
  head->file = place->name;
  head->Type = auto_ > 0;

  fs::create_directories(fs::path(place->file).parent_path());
  writeFile(place->file, GameUlt::SaveHeadText(head) + js);

  Str oldPictures = GetSaveCacheDir();
  watch->LoadFileID = place->id;
  watch->LoadFile = std::to_string(place->id) + "/" + place->name;
  if (isNew || isBeginSave) watch->LoadFileMD5 = head->C1;
  watch->SaveMsg = true;
  Str pictures = GetSaveCacheDir();
  std::error_code ignored;
  if (oldPictures != pictures && !oldPictures.empty() && !fs::exists((GetLoadFileSaveDir() + ".save").str()))
    fs::remove_all(oldPictures.str(), ignored);
  fs::create_directories(pictures.str(), ignored);
  Stage::Get().get_MapPicture()->SaveRender(pictures);

  if (EventMgr::Instance) EventMgr::Instance->EventTrigger(g_emEvent::OnSaveEnd);
  return head;
}

void SaveMgr::TryAlignAutoSave(int64_t ID, bool reserve, Out<int> mainSaveCount) {
  mainSaveCount = 0;
  std::error_code missing;
  std::vector<std::pair<int64_t, fs::path>> automatic;
  for (auto& entry : fs::directory_iterator(slotFolder(ID).str(), missing)) {
    if (entry.path().extension() != ".save") continue;
    int length = 0;
    Ref head = GameUlt::GetSaveHead(entry.path().string(), length);
    if (head->Type == 1)
      automatic.emplace_back(head->SaveTicks, entry.path());
    else if (head->V >= 0)
      ++mainSaveCount;
  }
  std::sort(automatic.begin(), automatic.end());
  int tooMany = int(automatic.size()) + reserve - MaxAutoSave;
  for (int i = 0; i < tooMany; ++i) fs::remove(automatic[i].second, missing);
}

Ref<SaveHead> SaveMgr::GetSaveHead(float v, g_emGameMode mode) const {
  Ref head = new SaveHead;
  head->V = v;
  head->M = mode;
  head->U = formatDate(std::chrono::system_clock::now(), "yyyy-MM-dd HH:mm:ss");
  head->UserID = UserMgr::Instance()->get_UserID();
  if (auto world = World::Instance.get()) {
    head->GameTime = world->get_TolSecond();
    head->Year = world->YearCount;
    head->YearDay = world->YearDayCount;
  }
  ModsMgr::Instance->SetupSaveData(head->Ms);
  head->DLCs = List<int>::make();
  for (int i = 0; i < int(DLC::_COUNT); ++i) head->DLCs.Add(i);
  return head;
}

std::string SaveMgr::ReadBody(const Str& file, SaveHead* head, int headLength) {
  auto bytes = readFile(file.str());
  if (!bytes) throw std::runtime_error("there is no such save: " + file.str());
  if (!head->T) return SevenZip::SevenZipHelper::Unzip(*bytes, std::max<size_t>(headLength, 2000));
  size_t begin = bytes->find_first_not_of(' ', headLength);
  return begin == std::string::npos ? std::string() : bytes->substr(begin);
}

Ref<Object> SaveMgr::load(const Str& path, bool checkhead, const Class* type) {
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
    if (checkhead && head->UserID != me) refuse(3);
    Ref<Object> record = fromJson(body, type, file);
    auto watch = GameWatch::Instance();
    watch->LoadFileID = head->SaveID;
    watch->LoadFileMD5 = head->C1;
    watch->LoadVersion = head->V;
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
  int length = 0;
  return formatDate(timeOf(GameUlt::GetSaveHead(fileOf(path), length)->SaveTicks), "yyyy-MM-dd HH:mm:ss");
}

Str SaveMgr::GetSaveCacheDir() {
  auto& file = GameWatch::Instance()->LoadFile;
  if (file.empty()) return nullptr;
  return slotFolder(GameWatch::Instance()->LoadFileID) + "/cache/" + fs::path(file.str()).filename().string();
}

Str SaveMgr::GetLoadFileSaveDir() {
  auto& file = GameWatch::Instance()->LoadFile;
  return file.empty() ? Str() : saveFolder() + "/" + file;
}

static void rewriteHead(const Str& file, const std::function<void(SaveHead&)>& change) {
  try {
    auto bytes = readFile(file.str());
    if (!bytes) return KLog::Err("找不到路径为:{0}的save文件!", file);
    int length = 0;
    Ref head = GameUlt::GetSaveHead(file, length);
    if (head->V < 0) return;
    change(*head);
    writeFile(file.str(), GameUlt::SaveHeadText(head) + std::string_view(*bytes).substr(length));
  } catch (const std::exception& e) {
    KLog::Err("路径为:{0}的save文件.无法解密,可能因为文件已损坏 {1}", file, e.what());
  }
}

void SaveMgr::DoBindToUser(const Str& filepath, const Str& toUser) {
  rewriteHead(filepath, [&](SaveHead& head) { head.UserID = toUser; });
}

void SaveMgr::DoSaveID(const Str& filepath, const Str& userID, int64_t ID) {
  rewriteHead(filepath, [&](SaveHead& head) {
    head.UserID = userID;
    head.SaveID = ID;
  });
}

void SaveMgr::BuildSaveFile(const Str& json, const Str& path, float v, g_emGameMode mode) {
  Ref head = Instance->GetSaveHead(v, mode);
  head->C1 = GameUlt::getMD5ByHashAlgorithm(json);
  writeFile(path.str(), SevenZip::SevenZipHelper::Zip(json, GameUlt::SaveHeadText(head)));
}

}  // namespace Tolvaran

#include "save/save_mgr.inc"
