/*
 * Sends the player into the world scene in one of several modes, and leaves in GameWatch what the
 * new game is to be. Each starter goes through start(), which sets the common fields and clears
 * what a loaded save or replay had left there. What a starter sets itself has to follow that call.
 * The difficulty travels in a DifficultyPack, which chooseDifficulty fills and startNewGame reads.
 */
#include "game/new_game.h"

#include "assets/tf_mgr.h"
#include "game/difficulty_defs.h"
#include "game/difficulty_mgr.h"
#include "game/difficulty_pack.h"
#include "game/enums/game_mode.h"
#include "game/game_watch.h"
#include "game/scenes.h"
#include "map/affix_mgr.h"
#include "mods/mods_in_saves.h"
#include "online/account/db_mgr.h"
#include "online/user_mgr.h"

namespace Tolvaran {

// The scene comes first: where a script must not end the running game, nothing has been written yet.
static void start(g_emGameMode mode, int sizeLevel, const Str& driver, const List<Str>& affixes = {}) {
  LoadScene::LoadLevel(SceneNameDef::GameWorld);
  if (AffixMgr::Instance) AffixMgr::Instance->SetAffix(affixes);
  auto watch = GameWatch::Instance();
  watch->Mode = mode;
  watch->RealMode = mode == g_emGameMode::HardCore;
  watch->NewbeeMode = false;
  watch->SizeLevel = sizeLevel;
  watch->DriverName = driver;
  // Otherwise the names of a former save or replay would still stand there for the new game.
  watch->LoadFile = watch->LoadTeachKey = watch->LoadFileMD5 = watch->ReplayFile = "";
  watch->LoadFileID = 0;
  watch->LoadVersion = 0;
  GameWatch::ErrCode = 0;  // of a save that couldn't be loaded
  goneMods = {};
  areAuthorsHere = false;
  newNames.clear();
}

void chooseDifficulty(DifficultyPack& pack, int level) {
  // The level is used as an index unchecked, so it must be 0 to 2: 1 gives "Lv1".
  pack.szSetLv = DifficultySets[level];
  for (auto& label : DifficultyMgr::IDifficultySet.GetDef(pack.szSetLv)->Labels)
    pack.SetLabelSelect(label->Name, label->Idx);
}

void startNewGame(DifficultyPack* pack, const List<Str>& affixes) {
  pack->DifPackVersion = DifficultyMgr::DifPackVer;
  bool hardest = pack->GetLabelSelect("HardCore") == 1;
  // The index of the chosen MapSize label serves directly as the size level.
  start(hardest ? g_emGameMode::HardCore : g_emGameMode::Normal, pack->GetLabelSelect("MapSize"), "Template", affixes);
  GameWatch::Instance()->DifPack = pack;
  // Null if the pack names no defined set; the event then carries an empty name.
  auto set = DifficultyMgr::IDifficultySet.GetDef(pack->szSetLv);
  Str level = DifficultyMgr::GetDriverImmortalConstraints(pack->Constraints);
  DBMgr::Track("#CreateGame", {{"#Evn", TFMgr::Get("创建新游戏").str()},
                               {"#UserID", UserMgr::Instance()->get_UserID().str()},
                               {"#GameSZLv", set ? set->DisplayName.str() : ""},
                               {"#GameDifficult", (level.empty() ? TFMgr::Get("未开启金仙挑战") : level).str()}});
}

void startSandbox(int sizeLevel, const Str& driver, bool realMode) {
  start(g_emGameMode::Build, sizeLevel, driver);
  // start() has just set this to false, as Build isn't HardCore, so the caller's wish must come
  // after it.
  GameWatch::Instance()->RealMode = realMode;
}
void startMapEditor(int side, bool blank) {
  start(g_emGameMode::EditorRPG, 0, "EasyFate");
  GameWatch::Instance()->SizeMap = side;
  GameWatch::Instance()->BlankMap = blank;
}
void startEditors() { start(g_emGameMode::Create, 0, "EasyFate"); }

}  // namespace Tolvaran
