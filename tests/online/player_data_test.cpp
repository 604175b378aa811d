/*
 * Saves and reloads the player's records and skins through their managers and checks what survives
 * on disk. The fixture removes the PlayerData folder, creates the managers and loads, in this
 * order, so a test starts without files. Tests then change records, have them written by OnStep,
 * the end of a batch or writeAll, and call load again so that the checks see what the file holds.
 */
#include <filesystem>
#include <fstream>

#include "core/files/file_util.h"
#include "game/game_watch.h"
#include "online/player_cosmetics_mgr.h"
#include "online/player_data_mgr.h"

using namespace Tolvaran;

// The player's records, read as the program does it, without any file at first.
struct PlayerData : testing::Test {
  PlayerData() {
    std::filesystem::remove_all(GFileUtil::GetSaveFolder() + "/PlayerData");
    DwyDataMgrCenter::Create();
    load();
  }
  void load() { data->Load(); }
  bool written(const char* key) const {
    return std::filesystem::exists(GFileUtil::GetSaveFolder() + "/PlayerData/" + key + ".dat");
  }
  PlayerDataMgr* data = PlayerDataMgr::Instance();
};

TEST_F(PlayerData, IsWrittenAfterItsDelay) {
  data->PlayerMiscData->Upload(60);
  data->OnStep(1);
  EXPECT_FALSE(written("Misc"));
  // Number and text share the key x and must not overwrite each other. The steps add up to 1.1,
  // far below the 60 given to Upload, so these changes must bring the write forward.
  data->PlayerMiscData->SetFloat("x", -2.9f);
  data->PlayerMiscData->SetString("x", "text");
  data->OnStep(0.1f);
  EXPECT_TRUE(written("Misc"));
  load();
  // -2.9 is cut towards zero; rounding down would give -3.
  EXPECT_EQ(data->PlayerMiscData->GetInt("x"), -2);
  EXPECT_EQ(data->PlayerMiscData->GetString("x"), "text");
  EXPECT_EQ(data->PlayerMiscData->Version, 3);
  data->PlayerMiscData->BeginBatch();
  data->PlayerMiscData->SetInt("x", 7);
  // No OnStep follows, so load finds 7 only if this call itself has written the file.
  data->PlayerMiscData->EndBatchAndSyncImmediately();
  load();
  EXPECT_EQ(data->PlayerMiscData->GetInt("x"), 7);
}

TEST_F(PlayerData, DamagedFilesStartAnew) {
  data->PlayerMiscData->SetInt("x", 1);
  data->writeAll();
  std::filesystem::resize_file(GFileUtil::GetSaveFolder() + "/PlayerData/Misc.dat", 21);
  load();
  // The default 5 shows that the 1 went with the cut file.
  EXPECT_EQ(data->PlayerMiscData->GetInt("x", 5), 5);
}

TEST_F(PlayerData, SkinsAreUnlockedAndWorn) {
  std::string folder = GFileUtil::LocateFile("Settings/Cosmetics");
  std::filesystem::create_directories(folder);
  std::ofstream(folder + "/beds.xml") << R"(<Cosmeticses><List>
      <Cosmetics Origin="Bed"><Type>Building</Type><CosmeticsDatas>
        <li Name="Bed_Plain"><IsDefault>1</IsDefault></li><li Name="Bed_Jade"/><li Name="Bed_Gold"/>
      </CosmeticsDatas></Cosmetics>
      <Cosmetics Origin="Pillow" ParentOrigin="Bed"><Type>Building</Type><CosmeticsDatas>
        <li Name="Pillow_Jade"><ParentCosmetic>Bed_Jade</ParentCosmetic></li>
      </CosmeticsDatas></Cosmetics>
    </List></Cosmeticses>)";
  auto skins = PlayerCosmeticsMgr::Instance();
  skins->LoadDef();
  EXPECT_EQ(skins->GetInUsingCosmetics("Bed"), nullptr);
  skins->ApplyCosmetics("Bed_Jade");  // locked
  EXPECT_EQ(skins->GetInUsingCosmetics("Bed"), nullptr);
  // With no bed worn yet, unlocking also puts it on, and Pillow_Jade follows because its
  // ParentCosmetic is Bed_Jade.
  skins->UnLockCosmetics("Bed_Jade");
  skins->UnLockCosmetics("Bed_Gold");  // another one is worn
  EXPECT_EQ(skins->GetInUsingCosmetics("Bed")->Name, "Bed_Jade");
  EXPECT_EQ(skins->GetInUsingCosmetics("Pillow")->Name, "Pillow_Jade");

  data->writeAll();
  load();  // what was unlocked isn't remembered, but what is worn
  skins->AlignInUsingCosmetic();
  EXPECT_EQ(skins->GetInUsingCosmetics("Bed")->Name, "Bed_Jade");
  // Bed_Gold is locked again since the load, so this changes nothing.
  skins->ApplyCosmetics("Bed_Gold");
  EXPECT_EQ(skins->GetInUsingCosmetics("Bed")->Name, "Bed_Jade");

  std::filesystem::remove_all(folder);  // a mod that is off for an evening
  skins->LoadDef();
  skins->AlignInUsingCosmetic();
  EXPECT_EQ(skins->GetInUsingCosmetics("Bed"), nullptr);
  // The stored choice stays although no definition matches it, so the skin can return with its
  // mod.
  EXPECT_EQ(data->PlayerCosmetics->InUsing.get("Bed"), "Bed_Jade");
  GameWatch::Instance()->ReloadSettings = false;
}
