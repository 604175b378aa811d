#pragma once
// What the game's operations may touch when a script calls them. Mods can call every operation, with paths of their own
// making: so all reading and writing of files asks here, and what script_reach.cpp doesn't list is closed to scripts.
#include <filesystem>
#include <string>

#include "core/state/puts_back.h"

namespace Tolvaran {

// While one lives, its thread does what a script asked for. Tasks that are started meanwhile go on as the script's.
class ScriptActs : PutsBack {
 public:
  explicit ScriptActs(bool acts = true) : before_(now_), causedBefore_(caused_) {
    now_ = acts;
    caused_ |= acts;
    stand();
  }
  ~ScriptActs() override {
    now_ = before_;
    caused_ = causedBefore_;
  }
  static bool now() { return now_; }
  static bool caused() { return caused_; }  // also what the game does for itself, if a script has set it going

 private:
  static inline thread_local bool now_ = false, caused_ = false;
  bool before_, causedBefore_;
};

// While one lives, the game acts for itself, also if a script set it going: it may open saves and keys. Only for paths
// that the code around it makes, never for one that a script could have chosen. Must not live across a co_await.
struct GameActs : ScriptActs {
  GameActs() : ScriptActs(false) {}
};

// A replay presses where another player has pressed: what is done meanwhile is nobody's wish here.
inline bool replayPresses = false;

// The player's folder, and what the program ships with. Without the first, everything is open.
void setScriptReach(const std::string& player, const std::vector<std::string>& shipped);

// The folders of scripts. What the game reads as its own when it starts would outlast the mod whose script has written
// it, other mods aren't theirs, and what the player has made ready in "Uploads" he gives to others in his own name.
constexpr const char* WritableByScripts[] = {"FromScripts", "ScreenShot", "Fu"};

bool scriptsMayWrite(const std::filesystem::path& place);  // without links, as resolved() gives it
bool replaysMayWrite(const std::filesystem::path& place);  // saves and records, and nothing that the player has made
std::string readable(std::string path);                    // the same path; throws std::system_error if it is closed

// The same for what the game reads by itself: a name in a definition, which a mod or a script has chosen, leads it no
// further than them. Whatever finds or opens files by such names asks here.
bool isOpenToMods(const std::string& path);
std::string readableForMods(std::string path);

// Scripts get the text of no other file: whether a mod has changed is told by these. Others come and go, such as an
// editor's copies, and what is hidden.
bool isReadAsText(const std::filesystem::path& file);
bool isNoteOfMod(const std::filesystem::path& inMod);  // README.txt and the like, beside the mod's folders

// Where a path leads. Links are followed step by step: ".." behind a link leaves the place that it points to.
std::filesystem::path resolved(const std::filesystem::path& path);
bool liesIn(const std::filesystem::path& path, const std::filesystem::path& folder);
// Whether a file is where it seems to be. In a save or a mod from elsewhere, a link can lead to any file of the
// player's: whatever reads or copies what players give each other asks here, and takes it for missing.
bool liesHere(const std::filesystem::path& file);

}  // namespace Tolvaran
