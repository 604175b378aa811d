/*
 * Sets up a game scene, hands time on to the main manager and takes the scene down again. Awake
 * settles the seed and starts Begin as a coroutine, which goes through prepare, GameStart and
 * letPlayerIn. GameStart sets the switches first, because the map's size and the way on depend on
 * them, and then makes a map or loads a save. A failure is left as a mark in GameWatch, the main
 * map or the current stay, and turnsBack reads these marks to choose where the player goes next.
 */
#include "game/game_main.h"

#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "core/state/raised.h"
#include "core/system/memory_shortage.h"
#include "core/text/convert.h"
#include "core/text/name_hash.h"
#include "defs/biome_def.h"
#include "defs/enums/thing_type.h"
#include "defs/stand_ins.h"
#include "defs/thing_def.h"
#include "engine/app/guarded.h"
#include "engine/app/time.h"
#include "engine/scene/scenes.h"
#include "game/enums/game_error.h"
#include "game/enums/game_mode.h"
#include "game/game_time.h"
#include "game/game_watch.h"
#include "game/kinds_of_game.h"
#include "game/main_manager.h"
#include "game/replay/replay_mgr.h"
#include "game/scenes.h"
#include "game/stage/stage.h"
#include "game/story_text.h"
#include "game/world.h"
#include "game/world_mgr.h"
#include "lua/lua_mgr.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "mods/checks/mod_names.h"
#include "mods/translations.h"
#include "online/player_cosmetics_mgr.h"
#include "practice/esoterica_mgr.h"
#include "save/lesson_saves.h"
#include "save/player_settings.h"
#include "save/save_losses.h"
#include "things/thing_mgr.h"
#include "world/fight_maps/fight_map_mgr.h"
#include "world/fight_maps/travellers.h"
#include "world/rpg/rpg_map_mgr.h"
#include "world/rpg/sl_rpg.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

Ref<GameMain> GameMain::Instance;

namespace {

// Indexed by GameWatch's SizeLevel, which GameStart clamps to 0 to 2; a fourth size needs a wider
// clamp there.
constexpr int MapSizes[] = {96, 128, 192};

const char* const OpeningText =
    "    天苍历245年，腊月。\n    "
    "立派于月轮山的正道门派Haldorn门，突遭外敌入侵。Haldorn门掌教虽临阵突破金丹，但却在追击敌人时身陷绝"
    "龙阵，最终陨落。\n    是夜，Haldorn门满门尽灭。仅有数名外门弟子在传功长老的帮助下逃出山门……";

}  // namespace

int GameMain::HashText(const Str& text) { return nameHash(text); }

void GameMain::Awake() {
  auto watch = GameWatch::Instance();
  Instance = this;
  watch->GameMain = this;
  Destorying = false;
  Engine::Time::setFixedStep(StepSeconds);
  watch->InitUISystem();
  // A Seed set beforehand wins. For -1 the seed text decides: with NewbeeMode it is read as a
  // number, so "123" gives 123, otherwise it is hashed, so words will do as well.
  if (Seed == -1) Seed = watch->NewbeeMode ? toValue<int>(watch->Seed) : HashText(watch->Seed);
  // The steps of Begin use this manager without a check, so it has to exist before the coroutine
  // starts.
  MainManager = new Tolvaran::MainManager;
  begin_ = watch->StartMonoCoroutine(Begin());
}

void GameMain::FixedStep(float dt) {
  if (MainManager) MainManager->Step(dt);
}

// Begin raises hasBegun_ itself when it gets to its end. If the coroutine has ended with the flag
// still down, a fault got past its catch, and the exchange lets giveUp run just once for it.
void GameMain::Frame(float dt) {
  // A fault has ended the beginning where nothing could catch it.
  if (begin_ && begin_->ended() && !std::exchange(hasBegun_, true)) giveUp();
  // Or it has ended the world, and no other comes.
  if (hasBegun_ && !World::Instance && !Engine::Scenes::areChanging()) {
    // turnsBack acts on marks alone, so Error has to be set before the call. While scenes are
    // changing this branch is skipped, as a missing world is no fault then.
    auto watch = GameWatch::Instance();
    watch->Error = g_emGameError::LoadFail;
    watch->FaildMsg = TFMgr::Get("游戏卡住了。") + "\n" + TFMgr::Get("没能存档，请读取以前的存档。");
    turnsBack();
  }
  if (MainManager) MainManager->Render(dt);
  frameRate_.UpdateData(dt);
}

// Whoever leaves the game before it is set up takes away what the rest of the way needs.
void GameMain::stopBeginning() {
  // Raised before the stop, or Frame could take the stopped coroutine for a failed one and call
  // giveUp.
  hasBegun_ = true;
  if (begin_) begin_->stop();
}

void GameMain::OnDestroy() {
  Destorying = true;
  // The coroutine goes first: its next step would use the manager that is destroyed below.
  stopBeginning();
  if (MainManager) MainManager->Destroy();
  MainManager = nullptr;
  Stage::Get().get_MapPicture()->Destroy();
  if (GridMgr::Inst) GridMgr::Inst->Clear();
  KLog::Dbg("GameMain Destroy");
  // Another GameMain may have entered itself here in its Awake; that one has to stay.
  if (Instance == this) Instance = nullptr;
}

bool GameMain::get_Running() const { return MainManager && MainManager->Inited; }

bool GameMain::get_NoFog() const {
  return _NoFog || (World::Instance && World::Instance->map && World::Instance->map->NoFog);
}

float GameMain::get_MaxSpeed() {
  // The setting counts on top of 3: a choice of 1 asks for 4, and -10 is lifted back to 3. A
  // lesson ignores the setting and gets 3.
  const float chosen = Instance && Instance->TeachMode ? 0 : float(PlayerSettings::MaxSpeed.get());
  return std::clamp(3 + chosen, 3.f, MainManager::TopSpeed - 1);  // a damaged file can hold any number
}

// Goes by what is to be loaded and not by TeachMode, because setSwitches lowers that switch after
// prepare has raised it. makeMap and loadGame ask here again and restore it.
bool GameMain::isTeaching() const {
  auto watch = GameWatch::Instance();
  return watch->LoadFile == LessonSaves::Prologue || !watch->LoadTeachKey.empty();
}

Task<> GameMain::Begin() {
  // Both references are held by the coroutine, so the objects live on across its waits even if the
  // others let go of them.
  Ref<GameMain> keep = this;
  Ref<GameWatch> watch = GameWatch::Instance();
  watch->set_CoroutineTip(TFMgr::Get("初始化.."));
  // prepare runs without a pause, so the tip gets a frame to show first.
  co_await NextFrame();
  bool failed = false;
  try {
    prepare();
    co_await GameStart(!watch->NormalBegin);
    // A load can also fail without an exception, by leaving an Error. turnsBack has then chosen
    // the way out, and the player must not be let in.
    if (!turnsBack()) co_await letPlayerIn();
  } catch (const std::exception& e) {  // a mod can spoil any definition that a world needs
    KLog::Err("{0}", e.what());
    failed = true;
  }
  // Raised after success and failure alike, and before giveUp, so that Frame doesn't handle the
  // same failure again.
  hasBegun_ = true;
  if (failed) giveUp();
}

void GameMain::giveUp() {
  // The mark depends on where the player is, since turnsBack decides by it. An RPG map without a
  // current stay has nothing to mark and falls through to LoadFail.
  if (FightMap)
    FightMapMgr::MainMap->Abandoned = true;
  else if (RPGMap && RPGMapMgr::RPGNow)
    RPGMapMgr::RPGNow->BrokenMap = RPGMapMgr::RPGNow->RPGWorld;
  else
    GameWatch::Instance()->Error = g_emGameError::LoadFail;
  turnsBack();
}

void GameMain::prepare() {
  auto watch = GameWatch::Instance();
  if (!isPartyAway())  // what one save has lost means nothing in another game
    for (auto forget : StandIn::forgetKinds) forget();
  // Has to stand before ResPreInit, since it is asked afterwards whether memory ran short
  // meanwhile.
  const MemoryShortage shortage;
  MainManager->ResPreInit(false);
  if (shortage.hasCome()) watch->FaildMsg = SaveLosses::adviceOnMemory();
  shortage.check();  // definitions are missing, and the game would lose what refers to them
  if (watch->ReloadSettings) checkNamesOfMods();
  LuaMgr::Instance->BeforeInitGloble();
  seedWorld();
  // Comes after seedWorld, so with LoadGame this object's file replaces even one that a replay has
  // just brought.
  if (LoadGame && !watch->NormalBegin) {
    watch->LoadFile = LoadFile;
    watch->LoadTeachKey = "";
  }
  if (isTeaching()) TeachMode = true;
}

// After a failure the player doesn't wait in front of half a game: a journey ends at home, anything else in the menu.
bool GameMain::turnsBack() {
  auto watch = GameWatch::Instance();
  // An Error is looked at first and leads to the menu even in the middle of a journey.
  if (watch->Error != g_emGameError::None) {
    watch->ClearScene();
    LoadScene::LoadLevel(SceneNameDef::MainMenu);
    return true;
  }
  if (FightMap && FightMapMgr::MainMap->Abandoned) {
    // The mode kept with the journey is put back before the change of scene, as GameWatch may
    // still hold that of the visited map.
    watch->Mode = FightMapMgr::MainMap->Mode;
    watch->ChangeBack2School();
    return true;
  }
  SL_RPG* stay = RPGMapMgr::RPGNow;
  // An empty BrokenMap means that nothing failed on the visited map, so an ordinary beginning
  // leaves here with false.
  if (!RPGMap || !stay || stay->BrokenMap.empty()) return false;
  if (RPGMapMgr::tried) {
    RPGMapMgr::endTrial();
  } else {
    watch->Mode = stay->Mode;
    watch->ChangeBack2School();
  }
  return true;
}

Task<> GameMain::letPlayerIn() {
  Ref<GameWatch> watch = GameWatch::Instance();
  co_await EndOfFrame();
  if (!watch->LoadFile.empty()) {
    watch->set_CoroutineTip(TFMgr::Get("最后的准备."));
    co_await NextFrame();
  }
  watch->PlayUnder("UnderWind");
  MainManager->Run();
  // Lowered only now: a beginning that fails earlier leaves it raised, and the next prepare checks
  // the names of the mods again.
  watch->ReloadSettings = false;
  KeptTexts::forget();
  // A new game with disciples to choose is left out: with no LoadFile, no special map and
  // BeginNpcCount at 3, letPlayerBegin has opened Wnd_NpcGentrate instead.
  if (!watch->LoadFile.empty() || get_SpecialMap() || BeginNpcCount < 1) Stage::Get().ShowWindow("Wnd_GameMain");
  if (watch->Mode == g_emGameMode::Create) Stage::Get().ShowWindow("Wnd_CustomEditorMgr");
  watch->set_CoroutineTip({});
  if (TeachMode) {
    co_await RealSeconds(1);  // people take their places before the lesson stops time
    Stage::Get().Changed("lesson", watch->LoadTeachKey);
  }
  watch->OnFocus(true);
  if (FightMap) {
    FightMapMgr::Instance->FightMapLoadFinish();
  } else if (RPGMap) {
    RPGMapMgr::Instance->RPGMapLoadFinish();
    if (watch->Mode == g_emGameMode::EditorRPG) SaveLosses::tellPlayer();
  } else if (watch->Mode <= g_emGameMode::Challenge) {
    SaveLosses::tellPlayer();
    // GameEnd is emptied before it is acted on, so one end can't be taken twice.
    if (const int end = std::exchange(GameEnd, 0)) end == 1 ? DoGameEnd() : offerEnd();
    PlayerCosmeticsMgr::Instance()->CheckOriginBuildingAutoUnLock(int(SchoolMgr::Instance->Level));
  }
}

// A journey has the second at which the party set out in its seed: at each visit chance brings something else, and to
// whoever plays the same game again, the same.
static int seedOfJourney(const Str& game) {
  const MainMapData* trip = FightMapMgr::MainMap;
  const SL_RPG* stay = RPGMapMgr::RPGNow;
  const double second = trip ? trip->TolSecond : stay ? stay->TolSecond : 0;
  // The count of map changes is part of the text, so two maps entered in the same second of one
  // stay still hash different texts.
  return GameMain::HashText(formatText("{0} {1} {2}", game, second, stay ? stay->SwitchMapCount : 0));
}

// One seed for everything that the game draws, now and later. A replay brings its own, and its save.
void GameMain::seedWorld() {
  auto watch = GameWatch::Instance();
  // The scene's own ReplayFile goes before the one in GameWatch. With both empty, the Seed from
  // Awake stays.
  if (Str replay = ReplayFile.empty() ? watch->ReplayFile : ReplayFile; !replay.empty()) {
    if (ReplayMgr& player = *ReplayMgr::Instance; player.StartPlay(replay)) {
      Seed = player.Head->Seed;
      if (!player.Head->LoadFile.empty()) {
        watch->LoadFile = player.Head->LoadFile;
        watch->LoadFileID = 0;
        watch->LoadTeachKey = watch->LoadFileMD5 = "";
      }
    } else {
      KLog::Err("Replay Failed:{0}", replay);
    }
  }
  // Has to follow the replay, which may have replaced Seed. On a special map only the general seed
  // depends on the visit; the world below keeps the seed of the game.
  GMathUtl::SetGeneralSeed(get_SpecialMap() ? seedOfJourney(GameWatch::Instance()->Seed) : Seed);
  World::SetRandomSeed(Seed);
  // Streams of their own that the last game has left
  using Stream = World::RandomType;
  for (int stream = 0; stream < int(Stream::emCount); ++stream) World::SetRander(Stream(stream), nullptr);
  World::SetDefRt({});
}

Task<> GameMain::GameStart(bool test) {
  Ref<GameWatch> watch = GameWatch::Instance();
  watch->TrueQuit = true;  // until the game is whole: half of one must not be saved
  // Begin passes the opposite of NormalBegin, so a test keeps the size and switches already set on
  // this object.
  if (!test) {
    MapSize = MapSizes[std::clamp(watch->SizeLevel, 0, 2)];
    setSwitches();
  }
  // Comes second, because it overrules the size and switches that the kind of game has just set.
  if (get_SpecialMap()) setSwitchesOfSpecialMap();
  if (RPGMap) {
    GridMgr::Inst->Init(MapSize);
    MainManager->PreRun();
    Raised drawing(MainManager->DrawLoading);
    if (watch->Mode == g_emGameMode::RPG)
      co_await RPGMapMgr::Instance->_SetupMap();
    else
      co_await RPGMapMgr::Instance->_SetupBuildMap();
  } else if (FightMap || (watch->LoadFile.empty() && !isPartyAway())) {
    co_await makeMap();
  } else {
    // An empty LoadFile also leads here while the party is away, so that it doesn't end up in a
    // newly made world.
    co_await loadGame();
  }
  if (watch->Mode == g_emGameMode::Create) MainManager->Pause(false);
}

Task<> GameMain::makeMap() {
  if (isTeaching()) setSwitchesOfTeaching();
  GridMgr::Inst->Init(MapSize);
  MainManager->PreRun();
  {
    const Raised drawing(MainManager->DrawLoading);
    co_await WorldMgr::Instance->Create();
    if (BeginItem) dropBeginItems();
    if (FightMap) co_await FightMapMgr::Instance->_SetupMap(false);
  }
  if (!FightMap) co_await letPlayerBegin();
}

// What the first disciples bring along
void GameMain::dropBeginItems() {
  auto& map = *World::Instance->map;
  for (auto& group : map.get_Biomedef()->BeginItem) {
    Engine::guarded(group->Name, [&] {
      auto def = ThingMgr::Instance->GetDef(g_emThingType::Item, group->Name);
      // A Count below 1 stands for a full stack: 0 with a MaxStack of 50 drops 50. Without a
      // definition the Count is passed on as it is.
      map.DropItems(group->Name, group->Stuff, group->Count < 1 && def ? def->MaxStack : group->Count, map.BornCenter);
    });
  }
  if (GameWatch::Instance()->OldData) map.DropItems("Item_OldSchool_Letter", {}, 1, map.BornCenter);
  for (auto& art : EsotericaMgr::m_StartGameDrop)
    if (ItemThing* book = ThingMgr::Instance->AddSysEsotericaItem(0, art)) map.DropItem(book, map.BornCenter);
}

Task<> GameMain::letPlayerBegin() {
  auto mode = GameWatch::Instance()->Mode;
  if (!isSandbox(mode)) co_await tellStory(TFMgr::Get(OpeningText), 8);
  // With nobody to choose, no window would call EnterGame, so the world is told directly.
  if (BeginNpcCount >= 1)
    Stage::Get().ShowWindow("Wnd_NpcGentrate", {BeginNpcCount});  // it calls EnterGame
  else
    World::Instance->PlayerReady();
}

Task<> GameMain::loadGame() {
  Ref<GameWatch> watch = GameWatch::Instance();
  if (isTeaching()) setSwitchesOfTeaching();
  // Comes after the lesson's switches and wins where both apply; TeachMode, for one, ends up
  // false.
  if (isSandbox(watch->Mode)) setSwitchesOfLoadedSandbox();
  watch->Error = g_emGameError::None;
  co_await MainManager->Load();
  // Quitting may save again only if the load left no Error. Begin passes the same Error to
  // turnsBack next.
  watch->TrueQuit = watch->Error != g_emGameError::None;
}

}  // namespace Tolvaran

#include "game/game_main.inc"
