// From the sect's game to a map, from map to map, and back. The routines outlive the scenes that they change.
#include "assets/tf_mgr.h"
#include "core/files/file_util.h"
#include "core/files/script_reach.h"
#include "core/log/log.h"
#include "core/script/frame_watch.h"
#include "core/state/raised.h"
#include "engine/app/guarded.h"
#include "fight/fight_body.h"
#include "game/enums/game_mode.h"
#include "game/enums/world_flag.h"
#include "game/game_main.h"
#include "game/game_watch.h"
#include "game/kinds_of_game.h"
#include "game/main_manager.h"
#include "game/map_change_pack.h"
#include "game/runtime_var.h"
#include "game/scenes.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "game/world_mgr.h"
#include "lua/lua_mgr.h"
#include "map/affix_mgr.h"
#include "map/map.h"
#include "npc/npc.h"
#include "online/arena/rpg_yin_tian.h"
#include "practice/practice_mgr.h"
#include "save/records/sl_challenge_dra.h"
#include "save/records/sl_game.h"
#include "story/progress/challenge_mgr.h"
#include "things/thing_mgr.h"
#include "world/fight_maps/fight_map_files.h"
#include "world/fight_maps/sect_settings.h"
#include "world/fight_maps/travellers.h"
#include "world/people/jianghu_mgr.h"
#include "world/rpg/adventure_screen.h"
#include "world/rpg/rpg_debug.h"
#include "world/rpg/rpg_map_mgr.h"
#include "world/rpg/sl_rpg.h"
#include "world/rpg/sl_rpg_load_extra.h"
#include "world/schools/school_globle_mgr.h"

namespace Tolvaran {

namespace {

using Mode = g_emGameMode;

Str readText(const Str& file) { return file.empty() ? Str() : Str(GFileUtil::ReadTXT(file, true).value_or("")); }

// Null, and the player is told, if it can't be a map.
Ref<RPGMapPack> packOf(const Str& map, const Str& mod, int size, const Str& text) {
  constexpr int Least = 8, Most = 512;
  // Both bounds are allowed. A size file that is missing or holds no number comes here as 0,
  // because atoi gives 0 for such text, and is refused.
  if (size < Least || size > Most || text.empty()) {
    KLog::Err("the adventure's map {0}: {1} or {2} is missing or faulty", map, RPGMapMgr::SizeFileName,
              RPGMapMgr::MapFileName);
    tellOfBrokenMap();
    return nullptr;
  }
  auto pack = make<RPGMapPack>();
  pack->Map = map;
  pack->FromMod = mod;
  pack->Size = size;
  pack->SLDataTxt = text;
  return pack;
}

Ref<RPGMapPack> readPack(const Str& map, const Str& mod, const Str& sizeFile, const Str& infoFile) {
  return packOf(map, mod, std::atoi(readText(sizeFile).str().c_str()), readText(infoFile));
}

// Records the sect's state at departure, for OnBack2School to take up again. RPGNow is set last,
// so it never points to a record that is half filled.
Ref<SL_RPG> beginStay(const Dict<int, Str>& packs, const Str& name, const Str& place, const Str& savedGame) {
  auto& world = *World::Instance;
  auto stay = make<SL_RPG>();
  stay->RPGWorld = name;
  stay->enterp = place;
  stay->OriMapMid = stay->NextSourceID = ThingMgr::Instance->mid;
  stay->WorldFlags = world.WorldFlags;
  stay->Mode = GameWatch::Instance()->Mode;
  stay->Affixes = AffixMgr::Instance->CurSaveAffix;
  stay->LastSaveWorld = savedGame;
  stay->Hour = world.get_DayHour();
  stay->Day = world.DayCount;
  stay->Year = world.YearCount;
  stay->TolSecond = world.TolSecondD;
  stay->GameSpeed = MainManager::Instance->gamespeed;
  stay->LoadFromMainMap = new SL_GAME;
  PracticeMgr::Instance->Save(stay->LoadFromMainMap);
  JianghuMgr::Instance->Save(stay->LoadFromMainMap);
  stay->BaseEnterNpcs = packs;
  // A copy of its own, because DeletePlayerNpc removes from BaseEnterNpcs. The return still needs
  // the ids of all who set out.
  stay->EnterNpcsBackup = packs.copy();
  stay->WorldSaveID = world.SaveID;
  stay->SchoolName = SchoolGlobleMgr::Instance->GetSchoolName(SchoolPower::Player);
  ChallengeMgr::Instance->SaveChallengeDatas(stay->ChallengeData = new SL_ChallengeDra);
  RPGMapMgr::Instance->YinTian->Save(stay->YinTianFromRPG);
  stay->settings = SectSettings::now();
  stay->sectRules = RuntimeVar::get_Var()->forSave();
  stay->luaSync = LuaMgr::Instance->GetModSyncSaveData();
  return RPGMapMgr::RPGNow = stay;
}

// A world can't end in the middle of its own step. Without a pack the way leads home.
Task<> leaveMap(Ref<RPGMapMgr> maps, Ref<RPGMapPack> next) {
  // The caller has long returned when this goes on. Both Refs are therefore taken by value, so
  // that the coroutine's frame keeps them alive.
  co_await NextFrame();
  // During the wait another manager may have come, or the stay may have ended. Then there is
  // nothing left to leave.
  if (RPGMapMgr::Instance != maps || !RPGMapMgr::RPGNow) co_return;
  FrameWatch::mustFinish = true;
  auto watch = GameWatch::Instance();
  // Whatever fails, the party can't stay where the game stands still.
  Engine::guarded("the end of a map", [&] { maps->FinishCurMap(); });
  if (onSpecialMap()) Engine::guarded("what stays on a map", [] { endClassesLeftHere(); });  // home goes on
  if (next) watch->Mode = Mode::RPG;  // which the scripts that are told may ask
  Engine::guarded("the way to the next map", [&] { maps->BeforeSwitch(); });
  watch->RPGPack = next;
  watch->LoadVersion = GameWatch::get_AppVersion();  // of all that is read from now on
  // The mode from before the stay comes back only after BeforeSwitch, so its scripts still find
  // that of the adventure. RPGNow stays set, since OnBack2School reads from it.
  if (!next) watch->Mode = RPGMapMgr::RPGNow->Mode;
  next ? watch->Change2Map(SceneNameDef::RPGWorld) : watch->ChangeBack2School();
}

Task<> openInEditor(Ref<RPGMapPack> pack) {
  co_await NextFrame();
  // packOf has already told the player why there is no map.
  if (!pack) co_return;
  // It takes the place of the running game, which is the player's. A trial leads back by itself.
  if (ScriptActs::now() && GameWatch::get_InGame() && pack != RPGMapMgr::tried) co_return;
  auto watch = GameWatch::Instance();
  watch->RPGPack = pack;
  watch->Mode = Mode::EditorRPG;
  watch->Change2Map(SceneNameDef::RPGWorld);
  if (RPGMapMgr::tried) {  // its scripts may have written into definitions and words, and the map is passed on
    watch->ReloadSettings = true;
    TFMgr::Instance->forgetScripts();
  }
  // Cleared last, as the tests above still need tried. The pack itself lives on in RPGPack.
  RPGMapMgr::RPGNow = nullptr;
  RPGMapMgr::tried = nullptr;
  RPGDebug::inst = nullptr;
}

}  // namespace

void RPGMapMgr::EnterRPGWorld(const List<Ref<Npc>>& npcs, const Str& world, const Str& p) {
  auto watch = GameWatch::Instance();
  // A stay that has begun must not be overwritten by a second one.
  if (watch->Mode > Mode::HardCore || RPGNow) return;
  if (watch->Saving) return Stage::Get().ShowMessage(TFMgr::Get("上个存档正在写入，目前还不能再次存档。"));
  leaveTimeToPlayer();
  auto packs = Dict<int, Str>::make();
  for (auto& npc : npcs) {
    // The fight is broken off before the npc is packed, not after, so that it is no longer running
    // when the pack is made.
    if (npc->isFighting()) npc->FightBody->InterruptFight();
    packs[npc->ID] = GetNpcPackString(npc);
  }
  noteTravellers(npcs);
  watch->StartMonoCoroutine(setOut(packs, world, p));
}

// Nobody leaves before the sect is safe on disk.
Task<> RPGMapMgr::setOut(Dict<int, Str> packs, Str world, Str place) {
  // A coroutine does not keep its object alive. These two Refs do, while the save is being
  // written.
  Ref<RPGMapMgr> keep = this;
  Ref<MainManager> game = MainManager::Instance;
  bool saved = co_await game->Save({.automatic = true, .keepsRecord = true});
  // Takes the text out of the manager, which then no longer holds it, even if one of the returns
  // below follows.
  Str text = std::exchange(game->LastSaveData, nullptr);
  if (Instance != this) co_return;
  if (!saved || text.empty()) co_return Stage::Get().ShowMessage(TFMgr::Get("存档失败，弟子们没有出发。"));
  FrameWatch::mustFinish = true;
  try {
    // beginStay sets RPGNow before the script is called, which is what lets a SwitchMap in it get
    // past leaveFor.
    DoRPGLua("EnterWorld", {world, beginStay(packs, world, place, text), place});
  } catch (const std::exception& e) {
    KLog::Err("{0}: {1}", world, e.what());
    tellOfBrokenMap();
  }
  // leaving_ is raised by leaveFor alone in this course of events. If it is still down, no journey
  // has begun, and a stay left in RPGNow would make EnterRPGWorld refuse the next attempt.
  if (!leaving_) RPGNow = nullptr;  // there was no first map
}

void RPGMapMgr::leaveFor(RPGMapPack* next) {
  // The order matters: without a stay leaving_ is not raised. With one, the first call wins and
  // later ones are dropped, so two journeys can't run at once.
  if (!RPGNow || std::exchange(leaving_, true)) return;
  MainManager::Instance->Pause(true);
  GameWatch::Instance()->StartMonoCoroutine(leaveMap(this, next));
}

void RPGMapMgr::SwitchMap(const Str& map, const Str& mod) {
  // DebugEnterWorld raises noswitchmap, so that the script which starts a world can't choose
  // another map than the one on trial.
  if (noswitchmap || leaving_) return;
  leaveTimeToPlayer();
  // The power may have gone while the editor saved it.
  Engine::guarded("a map that is half saved", [&] { finishSaving(map, mod); });
  // If the map can't be read, the party stays where it is. The files are looked up only after
  // finishSaving, which may have just put them in place.
  if (Ref pack = readPack(map, mod, GetSizeFile(map, mod), GetInfoFile(map, mod))) leaveFor(pack);
}

void RPGMapMgr::LeaveRPGWorld() {
  // A trial has no sect to go back to, so it ends in the editor.
  if (tried) return endTrial();
  leaveFor(nullptr);
}

void RPGMapMgr::FinishCurMap() {
  // Guarded on its own, so that the scripts hear of the end even if the screen fails.
  Engine::guarded("the screen of an adventure", [] { AdventureScreen::Get().Hide(); });
  DoRPGLua("FinishCurMap");
}

// Counterpart of WriteBackMustSave. Both read RPGNow without a test, which their callers here make
// first.
void RPGMapMgr::SaveMustSave() {
  SaveNpcShareCode();
  YinTian->Save(RPGNow->YinTianFromRPG);
}
void RPGMapMgr::WriteBackMustSave() {
  WriteBackShareCode();
  YinTian->OverrideFromRPGMap(RPGNow->YinTianFromRPG);
}

void RPGMapMgr::BeforeSwitch() {
  if (!RPGNow) return;
  SaveMustSave();
  if (!ForbidSerialize) RPGNow->WorldFlags = World::Instance->WorldFlags;
  RPGNow->settings = SectSettings::now();
  if (!ForbidSerialize) RPGNow->sectRules = RuntimeVar::get_Var()->forSave();
  RPGNow->luaSync = LuaMgr::Instance->GetModSyncSaveData();
  // Comes last, so that the script is handed the record with its new values.
  DoRPGLua("BeforeSwitchMap", {RPGNow});
}

void RPGMapMgr::OnBack2School() {
  if (!RPGNow) return;
  Raised running(WorldMgr::Instance->IsLoading, false);  // what follows is news, not something loaded
  // The flags come back first, because the test for FinaleFinish below reads them from World.
  World::Instance->WorldFlags = RPGNow->WorldFlags;
  RuntimeVar::get_Var()->takeOverLater(RPGNow->sectRules, RPGNow->OriMapMid);
  // The script gets the record before the steps below read from it, so its changes to the settings
  // or the challenge data still count.
  DoRPGLua("RewriteWorldSaveData", {RPGNow->RPGWorld, RPGNow});
  WriteBackMustSave();
  RPGNow->settings->apply(RPGNow->EnterNpcsBackup.Keys());
  ChallengeMgr::Instance->LoadChallengeDatas(RPGNow->ChallengeData);
  // GameEnd becomes 1 if the adventure itself ends the game, otherwise 2.
  if (World::Instance->GetFlag(g_emWorldFlag::FinaleFinish) > 0) GameMain::Instance->GameEnd = RPGNow->endsGame ? 1 : 2;
  if (!RPGNow->BrokenMap.empty()) tellOfBrokenMap();
}

void RPGMapMgr::DeletePlayerNpc(int id) {
  if (RPGNow) RPGNow->BaseEnterNpcs.Remove(id);
}

// --- The editor, and trials from it ---

void RPGMapMgr::EditorRPGMap(const Str& map) {
  // Must come before the files are read, or a save that was cut short would open as the old map.
  finishSaving(map);
  GameWatch::Instance()->StartMonoCoroutine(
      openInEditor(readPack(map, {}, GetSizeFileInFolder(map), GetInfoFileInFolder(map))));
}

void RPGMapMgr::DebugEnterWorld(const Str& world, const Str& map, const Dict<int, Str>& npcpacks, int size,
                                const Str& sltxt, bool allgod) {
  Ref pack = packOf(map, {}, size, sltxt);
  if (!pack || GameWatch::Instance()->Mode != Mode::EditorRPG) return;
  beginStay(npcpacks, world, {}, {})->AllGod = allgod;
  {
    // Holds only for this block and is put back at its end. leaveFor does not look at it, so the
    // map on trial is still entered.
    Raised staying(noswitchmap);
    DoRPGLua("EnterWorld", {world, RPGNow, Value()});
  }
  // A second pack with the same size and text, but under the editor's folder. It is what endTrial
  // opens again, whatever map the trial has led to.
  tried = packOf(EditFolder, {}, size, sltxt);
  leaveFor(pack);
}

void RPGMapMgr::endTrial() { GameWatch::Instance()->StartMonoCoroutine(openInEditor(tried)); }

void RPGMapMgr::DebugBackEdit(const Str& map, int size, const Str& sltxt) {
  // On a trial the arguments are not used: the map goes back as it was when the trial began.
  if (tried) return endTrial();
  GameWatch::Instance()->StartMonoCoroutine(openInEditor(packOf(map, {}, size, sltxt)));
}

}  // namespace Tolvaran
