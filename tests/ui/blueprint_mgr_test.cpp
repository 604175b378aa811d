/*
 * Writes blueprints to disk and checks the limits on their size, once in reading and once in
 * writing. For reading, a made-up mod gets a folder of numbered files, InitBlueprintData loads
 * them, and the ids that arrive in the shared dictionary are counted. The mod manager and the
 * allowance in bytes are global, so each is exchanged just for the length of the test. For
 * writing, the returned text tells the outcome, and empty means success.
 */
#include "ui/blueprints/blueprint_mgr.h"

#include <filesystem>

#include "core/files/file_util.h"
#include "core/script/allowance.h"
#include "core/state/puts_back.h"
#include "mods/mods_mgr.h"

namespace Tolvaran {
namespace {

// Each alone is read in no time.
TEST(Blueprints, OfOneModAreNotReadWithoutEnd) {
  const Meanwhile mods(ModsMgr::Instance, Ref<ModsMgr>(new ModsMgr));
  const auto readOf = [](int files, int parts, int partsOfFirst = 0) {
    auto mod = make<ModData>();
    mod->Enable = true;
    mod->GameVersion = 1;
    mod->Path = GFileUtil::LocateFile("Houses" + std::to_string(files));
    ModsMgr::Instance->Mods = decltype(ModsMgr::Instance->Mods)::make();
    ModsMgr::Instance->Mods["Houses"] = mod;
    const auto contentOf = [](int parts) {
      // The empty first part lets every further one begin with a comma; the closing bracket is
      // added when the file is written.
      std::string content = "[{}";
      for (int i = 1; i < parts; ++i) content += R"(,{"name":"Wall","stuffname":"Item_Wood","x":7,"y":9})";
      return content;
    };
    const std::string usual = contentOf(parts), first = contentOf(std::max(parts, partsOfFirst));
    for (int id = 1; id <= files; ++id)
      FileTools::Write(
          R"({"id":)" + std::to_string(1000 + id) + R"(,"blueprintBuildDatas":)" + (id == 1 ? first : usual) + "]}",
          (mod->Path + BlueprintMgr::get_SubPath()).str() + "/" + std::to_string(1000 + id), "Content.json");
    BlueprintMgr::InitBlueprintData();
    std::filesystem::remove_all(mod->Path.str());
    int read = 0;
    // Counts just the ids written by this call, 1001 and up, as the dictionary may hold others.
    for (auto& [id, blueprint] : BlueprintMgr::blueprintdatadic) read += id > 1000 && id <= 1000 + files;
    return read;
  };
  EXPECT_EQ(readOf(100, 500), 100) << "a usual collection";
  const Meanwhile most(Allowance::mostBytes, size_t(20) << 20);
  // 20,000 parts of 52 characters make about 1 MB of text per file, so 20 files come close to the
  // allowance by their text alone.
  const int read = readOf(20, 20'000);
  EXPECT_GT(read, 0);
  EXPECT_LT(read, 20);
  // Assigned directly, since most puts the former value back at the end. The first file now has
  // about 5.2 MB of text, the other 19 under 3 KB each.
  Allowance::mostBytes = 5 << 20;
  // A quick machine may have read the large one, too, before anybody looks at what it takes.
  EXPECT_GE(readOf(20, 50, 100'000), 19) << "one that is too large takes the place of others";
}

TEST(Blueprints, ThatNobodyCouldReadArentWritten) {
  const std::string folder = GFileUtil::LocateFile("Castle");
  auto castle = make<BlueprintData>();
  castle->des = std::string(33 << 20, 'x');
  EXPECT_NE(BlueprintMgr::write(*castle, folder), "");
  // The refusal comes before anything is created, so not even an empty folder is left.
  EXPECT_FALSE(std::filesystem::exists(folder));
  castle->des = "A castle";
  EXPECT_EQ(BlueprintMgr::write(*castle, folder), "");
}

}  // namespace
}  // namespace Tolvaran
