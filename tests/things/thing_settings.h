#pragma once
#include <filesystem>

#include "core/files/file_io.h"
#include "core/files/file_util.h"
#include "game/game_watch.h"
#include "game/world.h"
#include "mods/mods_mgr.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

// Definitions of a test's own: written as files, read as the game reads them, and gone with the test.
class ThingSettings : public testing::Test {
 protected:
  ThingSettings() {
    ModsMgr::Instance = new ModsMgr;
    World::SetRandomSeed(1);
  }
  ~ThingSettings() override {
    GameWatch::Instance()->ReloadSettings = false;
    ThingMgr::Instance = nullptr;
    ThingMgr::s_mapThingDefs = nullptr;  // the next test reads the game's own
    std::filesystem::remove_all(GFileUtil::LocateFile("Settings"));
  }
  static void put(const std::string& path, const std::string& text) {
    const std::string file = GFileUtil::LocateFile("Settings/" + path);
    std::filesystem::create_directories(std::filesystem::path(file).parent_path());
    writeFile(file, text);
  }
  static void putThings(const std::string& defs) {
    put("ThingDef/things.xml", "<ThingDefs><List>" + defs + "</List></ThingDefs>");
  }
  static Ref<ThingMgr> load() {
    GameWatch::Instance()->ReloadSettings = true;
    auto mgr = make<ThingMgr>();
    const std::string own = GFileUtil::DataFolder();
    GFileUtil::InitPath(own);  // without the game's things
    mgr->InitConfig();
    GFileUtil::InitPath(own, std::filesystem::canonical(TOLVARAN_SOURCE "/data").string());
    return mgr;
  }
};

}  // namespace Tolvaran
