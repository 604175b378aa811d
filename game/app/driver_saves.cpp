// Saves for scripts. A save is called "ID/NAME"; a bare name means the newest of that name.
#include <filesystem>

#include "core/crypto/crypto.h"
#include "core/files/file_io.h"
#include "core/files/file_util.h"
#include "core/files/there.h"
#include "core/files/write_fence.h"
#include "core/json/json.h"
#include "core/time/machine.h"
#include "core/time/ticks.h"
#include "engine/app/folders.h"
#include "game/app/driver.h"
#include "game/app/driving.h"
#include "game/game_main.h"
#include "game/game_ult.h"
#include "game/game_watch.h"
#include "game/main_manager.h"
#include "game/scenes.h"
#include "game/world.h"
#include "online/user_mgr.h"
#include "save/records/sl_game.h"
#include "save/save_mgr.h"

namespace Tolvaran {

namespace fs = std::filesystem;

namespace {

Value saveGame(const Value& name) {
  runningGame();
  runUntil("the save before", [] { return !GameWatch::Instance()->Saving; });
  auto ended = std::make_shared<std::optional<bool>>();
  GameWatch::Instance()->StartMonoCoroutine([](Str name, std::shared_ptr<std::optional<bool>> ended) -> Task<> {
    *ended = co_await MainManager::Instance->Save({.isNew = true, .name = name});
  }(name.toText(), ended));
  runUntil("saving", [&] { return ended->has_value(); });
  if (!**ended) throw std::runtime_error("the game couldn't be saved");
  return GameWatch::Instance()->LoadFile;
}

Str findSave(const Str& name) {
  if (name.sv().find('/') != std::string_view::npos) return name;
  Str newest;
  for (int64_t id : SaveMgr::slots())
    if (const Str save = std::to_string(id) + "/" + name; isThere(SaveMgr::fileOf(save).str())) newest = save;
  if (newest.empty()) throw std::runtime_error("there is no save " + name.str());
  return newest;
}

Value loadGame(const Value& name) {
  auto watch = GameWatch::Instance();
  watch->LoadFile = findSave(name.toText());
  Ref head = GameUlt::GetSaveHead(SaveMgr::fileOf(watch->LoadFile));
  openGame([&] {
    if (GameMain::Instance && GameMain::Instance->get_SpecialMap()) watch->ClearScene();  // else the party comes home
    watch->Mode = head->M;  // as the menu does: the sandbox's switches are set before the body is read
    LoadScene::LoadLevel(SceneNameDef::GameWorld);
  });
  return {};
}

// A file from anywhere becomes a save of this player in a slot of its own, with a head that fits its body.
Value adoptSave(const Value& file) {
  int length = 0;
  Ref head = GameUlt::GetSaveHead(file.toText(), length);
  std::string body = SaveMgr::ReadBody(file.toText(), head, length);
  head->T = true;
  head->C1 = GameUlt::getMD5ByHashAlgorithm(body);
  head->UserID = UserMgr::Instance()->get_UserID();
  head->SaveID = ticksOf(Machine::now());
  Str name = std::to_string(head->SaveID) + "/adopted";
  fs::create_directories(SaveMgr::slotFolder(head->SaveID).str());
  writeFile(SaveMgr::fileOf(name).str(), GameUlt::SaveHeadText(head) + body);
  return name;
}

// A digest of all that a save of this moment would hold, without what depends on the hour of the game's beginning.
Value hashGame(const Value& file) {
  runningGame();
  auto& world = *World::Instance;
  int id = std::exchange(world.SaveID, 0);
  std::string state = toJson(MainManager::Instance->GetSLGame());
  world.SaveID = id;
  FreeWriting anywhere;
  if (!file.isNull()) writeFile(file.toText().str(), state);
  return hexText(md5(state));
}

// Saves of the same state have the same name there, so that the many tests that begin alike leave one.
void keepCopy(const fs::path& folder, const std::string& test, const Str& file) {
  fs::path copies = folder / hashGame({}).toText().str();
  if (!fs::create_directories(copies / "user")) return;
  fs::copy_file(file.str(), copies / (test + ".save"));
  // The player's own content and mods, and the settings that switch them on
  for (auto& entry : fs::directory_iterator(Engine::Folders::user()))
    if (entry.path().filename() != "saves")
      fs::copy(entry, copies / "user" / entry.path().filename(), fs::copy_options::recursive);
  fs::remove(copies / "user/Settings/genv.txt");  // the services that it names end with the test
  // The player's own creations lie beside the saves.
  const fs::path made = GFileUtil::GetSaveFolder(),
                 copied = copies / "user" / fs::relative(made, Engine::Folders::user());
  for (auto& entry : fs::directory_iterator(made))
    if (std::string name = entry.path().filename(); name.starts_with("Create")) {
      fs::create_directories(copied);
      fs::copy(entry, copied / name, fs::copy_options::recursive);
    }
}

}  // namespace

void Driver::offerSaves() {
  offer("save", saveGame);
  offer("load", loadGame);
  offer("hash", hashGame);
  offer("adopt", adoptSave);
  offer("file", [](const Value& name) -> Value { return SaveMgr::fileOf(findSave(name.toText())); });
  // The test set-up names "FOLDER/TEST", and loads all that it finds in the folder when the tests are over.
  if (const char* place = getenv("TOLVARAN_KEEP_SAVES"))
    SaveMgr::onWritten = [place = fs::path(place)](const Str& file) {
      keepCopy(place.parent_path(), place.filename(), file);
    };
}

}  // namespace Tolvaran
