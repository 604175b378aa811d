/*
 * Checks which files scripts may read and write, and how much room they may use. Each test builds
 * a small tree with a player's folder, a shipped folder and two folders outside both, then sets
 * the fence and the reach, which are global. A ScriptActs object makes what follows in its scope
 * count as done by a script; a GameActs object inside it lifts that again until its own scope
 * ends.
 */
#include "core/files/script_reach.h"

#include "core/files/file_io.h"
#include "core/files/file_util.h"
#include "core/files/write_fence.h"
#include "core/script/limits.h"

namespace Tolvaran {

namespace fs = std::filesystem;

class ScriptReach : public testing::Test {
 public:
  void SetUp() override {
    for (auto file : {"player/Mods/Bell/Info.json", "player/saves/17/a.save", "player/saves/CreateItems/Info.json",
                      "player/Settings/genv.txt", "player/Settings/genv.txt~", "player/Settings/old/genv.txt",
                      "player/Settings/Npc/a.txt", "player/Settings/font.txt", "player/account.key",
                      "shipped/Settings/Npc/a.txt", "shipped/Settings/genv.txt", "linked/Info.json", "secret/key"}) {
      fs::create_directories((root / file).parent_path());
      writeFile(root / file, "x");
    }
    // "linked" and "secret" lie outside the player's and the shipped folder, so only these links
    // lead there from Mods.
    fs::create_directory_symlink(root / "linked", root / "player/Mods/Linked");
    fs::create_directory_symlink(root / "secret", root / "player/Mods/Secret");
    fs::create_directory_symlink(root / "secret", root / "player/Mods/Bell/out");
    fenceWriting(root / "player");
    setScriptReach(root / "player", {root / "shipped"});
  }
  void TearDown() override {
    // Both settings outlive the fixture and would point later tests to a deleted folder.
    fenceWriting("");
    setScriptReach("", {});
    fs::remove_all(root);
  }
  fs::path root = GFileUtil::LocateFile("reach");
};

TEST_F(ScriptReach, ScriptsReadAndWriteWhatIsListed) {
  struct Case {
    const char* file;
    bool reads, writes;
  };
  const Case cases[] = {
      {"player/Mods/Bell/Info.json", true, false},
      {"player/Mods/Linked/Info.json", true, false},  // whoever writes a mod may have it elsewhere
      {"player/Mods/Secret/key", false, false},
      {"player/Mods/Bell/out/key", false, false},
      {"player/Mods/Bell/../../account.key", false, false},
      {"player/Mods/Bell/.s/a.lua", false, false},  // nobody would notice an update of it
      {"player/Mods/Linked/.s/a.lua", false, false},
      {"player/Mods/Bell/README.txt", false, false},
      {"player/saves/CreateItems/Info.json", true, false},
      {"player/saves/17/a.save", false, false},
      {"player/account.key", false, false},
      {"player/Settings/Npc/a.txt", true, false},
      {"player/Settings/font.txt", true, false},
      {"player/Settings/genv.txt", false, false},  // with the keys of the player's services
      {"player/Settings/genv.txt~", false, false},
      {"player/Settings/old/genv.txt", false, false},
      {"shipped/Settings/Npc/a.txt", true, false},
      {"shipped/Settings/genv.txt", false, false},
      {"secret/key", false, false},
      {"player/Mods/Bell/none.lua", true, false},
      {"player/Mods/Bell/Settings/Modifiers/none.xml", true, false},
      {"player/Uploads/Bell-1/Info.json", true, false},  // the player is about to share it
      {"player/FromScripts/Bell/a.xml", true, true},
      {"player/none.txt", false, false},
  };
  for (auto& [file, reads, writes] : cases) {
    const std::string path = root / file;
    // Only a system_error counts as a refusal; another exception fails the test. A missing file
    // raises none, which is why the none.lua case can expect true.
    auto does = [](auto act) {
      try {
        act();
        return true;
      } catch (const std::system_error&) { return false; }
    };
    ScriptActs script;
    EXPECT_EQ(does([&] { readFile(path); }), reads) << file;
    EXPECT_EQ(does([&] { writable(path); }), writes) << file;
    GameActs itself;
    EXPECT_TRUE(does([&] { readFile(path); })) << file;
  }
}

TEST_F(ScriptReach, WhatThePlayerHasMadeIsKeptBesideWhatAScriptWrites) {
  fs::create_directories(root / "player/Fu");
  const std::string file = root / "player/Fu/notes.txt";
  writeFile(file, "x");
  // Reads as the game, so that the script's own limits do not disturb the check.
  const auto read = [](const std::string& place) {
    GameActs itself;
    return readFile(place);
  };
  ScriptActs script;
  // The first write keeps the player's "x" as .former; the second replaces only the script's own
  // "1" and needs no copy.
  for (auto text : {"1", "2"}) writeFile(file, text);
  EXPECT_EQ(read(file), "2");
  EXPECT_EQ(read(file + ".former"), "x");
  EXPECT_FALSE(fs::exists(file + ".former2"));
  GameActs itself;
  writeFile(file, "the player's next");
  ScriptActs again;
  writeFile(file, "3");
  // The player has written in between, so a new copy is due; it takes the next free name because
  // .former still holds "x".
  EXPECT_EQ(read(file + ".former2"), "the player's next");
}

TEST_F(ScriptReach, InSharedFoldersOnlyWhatScriptsWroteTakesTheirRoom) {
  constexpr int Size = 100'000;
  fs::create_directories(root / "player/Fu");
  writeFile(root / "player/Fu/the player's", std::string(3 * Size, 'a'));
  {
    ScriptActs script;
    writeFile(root / "player/Fu/a script's", std::string(Size, 'a'));
  }
  // Even after the fence is set anew, the script's file must be told apart from the player's in
  // the same folder.
  fenceWriting(root / "player");
  ScriptActs script;
  // With the script's 100,000 bytes this leaves 100,000. Were the player's 300,000 counted too,
  // this call would already throw.
  takeMoreRoom("in this game", ScriptLimits::mostBytesWritten - 2 * Size);
  EXPECT_ANY_THROW(takeMoreRoom("too much", Size));
  {
    GameActs itself;  // also if a script has asked for it
    writeFile(root / "player/a save", std::string(Size, 'a'));
  }
  // Half of the rest is granted, so neither the refused request nor the game's own save has used
  // up room.
  takeMoreRoom("as much as there is", Size / 2);
}

TEST_F(ScriptReach, TheLastRoomOnADiskIsThePlayers) {
  const std::string file = root / "player/FromScripts/new/a";
  const auto room = int64_t(fs::space(root).available);
  // Twice the player's room would remain here, but only half of it below. The wide margins absorb
  // what other programs write meanwhile. The folder "new" does not exist yet, and the question
  // must still be answered.
  EXPECT_TRUE(leavesRoom(file, room - 2 * RoomOfPlayer));
  EXPECT_FALSE(leavesRoom(file, room - RoomOfPlayer / 2));
}

TEST_F(ScriptReach, OnlyWhatIsGoneGivesRoomToScripts) {
  const std::string file = root / "player/FromScripts/a";
  constexpr int Size = 100'000;
  fs::create_directories(root / "player/FromScripts/early");
  writeFile(root / "player/FromScripts/early/b", std::string(Size, 'b'));
  fenceWriting(root / "player");
  ScriptActs script;
  // Leaves 150,000 bytes; file a then takes 100,000, so 50,000 remain.
  takeMoreRoom("in this game", ScriptLimits::mostBytesWritten - 5 * Size / 2);
  writeFile(file, std::string(Size, 'a'));
  fs::create_directory(file + ".writing");  // in the way of the next version
  // Each failed attempt would have freed the 100,000 bytes of a. If they were given back too
  // early, the write to a2 below would pass.
  for (int i = 0; i < 3; ++i) EXPECT_ANY_THROW(writeFile(file, ""));
  EXPECT_ANY_THROW(writeFile(file + "2", std::string(Size, 'a')));
  fs::remove(file + ".writing");
  // Now a is really empty: 150,000 bytes are free again, and a2 fits.
  writeFile(file, "");
  writeFile(file + "2", std::string(Size, 'a'));
}

}  // namespace Tolvaran
