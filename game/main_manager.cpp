/*
 * Builds the managers of a running game from a fixed list of class names and leads them through
 * the stages of loading. The constructor turns names into objects, and AddManager files them in a
 * list, whose order later passes follow, and in a map by name. ResPreInit, PreRun and OnBeginRun
 * all go through forEach, which keeps one manager's exception from stopping the rest and reports
 * whether all went well. What a failure means is up to the stage: the player is asked, or loading
 * is broken off.
 */
#include "game/main_manager.h"

#include "assets/tf_mgr.h"
#include "core/log/assert.h"
#include "core/log/log.h"
#include "core/script/faults.h"
#include "core/state/raised.h"
#include "defs/defs_loader.h"
#include "game/game_watch.h"
#include "game/stage/stage.h"
#include "mods/mod_files.h"

namespace Tolvaran {

// Set at the start of the constructor, so a value here doesn't yet mean that all managers exist.
Ref<MainManager> MainManager::Instance;

namespace {

// In the order in which they are set up, stepped, saved and loaded.
const char* const ManagerNames[] = {"PhoneMgr",
                                    "GameSaveNoticeMgr",
                                    "MsgShowMgr",
                                    "AllIllustratedHandMgr",
                                    "InputMgr",
                                    "DifficultyMgr",
                                    "LuaMgr",
                                    "EventMgr",
                                    "ReplayMgr",
                                    "UiSetting",
                                    "MapStoryMgr",
                                    "JianghuMgr",
                                    "SchoolGlobleMgr",
                                    "SchoolMgr",
                                    "PropertyMgr",
                                    "ModifierMgr",
                                    "BiomenMgr",
                                    "PlacesMgr",
                                    "PracticeMgr",
                                    "TerrainMgr",
                                    "ThingMgr",
                                    "AreaMgr",
                                    "CommandMgr",
                                    "NpcMgr",
                                    "EsotericaMgr",
                                    "WorldMgr",
                                    "FightDriverMgr",
                                    "FightMgr",
                                    "JobMgr",
                                    "FightMapMgr",
                                    "RPGMapMgr",
                                    "GameEventMgr",
                                    "UILogicMgr",
                                    "MessageMgr",
                                    "TeachExMgr",
                                    "TeachMgr",
                                    "SpNpcMgr",
                                    "ZhenMgr",
                                    "SineVFXMgr",
                                    "TradeMgr",
                                    "OutspreadMgr",
                                    "SchoolScheduleMgr",
                                    "LingShouMgr",
                                    "TongLingMgr",
                                    "HumanoidEvolutionMgr",
                                    "DlgMgr",
                                    "SaveMgr",
                                    "MsgMgr",
                                    "BreedingMgr",
                                    "RepairMgr",
                                    "TeachingMgr",
                                    "CommentMgr",
                                    "ScriptUpdateMgr",
                                    "GameThingRewardMgr",
                                    "TreasureBookMgr",
                                    "ChallengeMgr",
                                    "MiscellaneousSaveMgr",
                                    "SacrificesMgr",
                                    "ElixirGasMgr",
                                    "MutationMgr",
                                    "AffixMgr",
                                    "TestManager"};

// A program of the simulation alone goes without these.
constexpr std::string_view OfTheInterface[] = {"InputMgr",    "UiSetting",       "UILogicMgr", "TeachExMgr",
                                               "TeachingMgr", "ScriptUpdateMgr", "TestManager"};

// Looks the classes up without creating anything. A name that isn't found is passed over if it
// belongs to the interface; with any other the program is incomplete, and this throws.
std::vector<const Class*> managerClasses() {
  std::vector<const Class*> classes;
  for (auto name : ManagerNames) {
    if (const Class* type = findClassByShortName(name))
      classes.push_back(type);
    else if (std::ranges::count(OfTheInterface, name) == 0)
      throw std::logic_error(std::string("there is no manager ") + name);
  }
  return classes;
}

}  // namespace

MainManager::MainManager() {
  // Looked up before Instance is set: if a class is missing, the exception leaves Instance as it
  // was, and no manager has been created yet.
  auto classes = managerClasses();
  Instance = this;  // the managers' constructors look for it
  for (auto type : classes) AddManager(as<IManagerModule>(type->create()));
}

// The key is the class's full name, not the short one used in the list of names and in the log.
// Each class may be added only once, as a second one would take the first one's place in the map
// while both stayed in the list.
void MainManager::AddManager(IManagerModule* manager) {
  auto& name = manager->getClass()->name;
  GException::G_Assert(!m_mapManager.ContainsKey(name), name);
  m_lisManagers.Add(manager);
  m_mapManager[name] = manager;
}

// The answer arrives in the callback. Yes needs no action there, since the failed managers were
// passed over and the loading went on without them.
void MainManager::askWhetherToGoOn() {
  Stage::Get().Ask(
      TFMgr::Get("初始化游戏数据失败，游戏将不能正常运行。请检查数据完整性和确认模组数据正确。\n依然要进入吗？"), {},
      [](bool goOn) {
        if (!goOn) GameWatch::QuitApplication();
      });
}

// One manager's failure is told, and the others go on.
bool MainManager::forEach(std::string_view what, const std::function<void(IManagerModule*)>& act, bool preInitOnly) {
  // Becomes false with the first failure and stays so, but the loop still reaches the last
  // manager. Callers thus learn that something failed, and the log says which manager and at what
  // stage.
  bool allWell = true;
  for (auto& manager : m_lisManagers) {
    // Managers left out here don't count as failures.
    if (preInitOnly && !manager->get_PreInit()) continue;
    try {
      Faults::contain([&] { act(manager); });
    } catch (const std::exception& e) {
      KLog::Err("{0} {1}: {2}", manager->getClass()->shortName(), what, e.what());
      allWell = false;
    }
  }
  return allWell;
}

// With preInit only the managers that ask for it are set up. Without it all are, including those
// that were set up before, so InitConfig and Init must bear being called again.
void MainManager::ResPreInit(bool preInit) {
  // Has to come before InitConfig, where managers read their definitions anew under the same flag;
  // otherwise they could be given the cached tables of the game before.
  if (GameWatch::Instance()->ReloadSettings) DefsLoader::ClearTabCache();
  const Raised loading(InLoading);
  Faults::afterMods = ModFiles::othersTakePart();
  // Two full passes instead of one: Init may use what any other manager has read, even one further
  // down the list.
  bool read = forEach(
      "InitConfig", [](auto manager) { manager->InitConfig(); }, preInit);
  // Runs even if the first pass had failures, so that the player is asked once for both, and not
  // once for each pass.
  bool made = forEach(
      "Init", [](auto manager) { manager->Init(); }, preInit);
  if (!read || !made) askWhetherToGoOn();
}

void MainManager::PreRun() {
  const Raised loading(InLoading);
  // Unlike the other stages this one leaves the player no choice: a single failure ends the
  // loading with an exception, though only after every manager has had its turn.
  if (!forEach("PreRun", [](auto manager) { manager->PreRun(); }))
    throw std::runtime_error("the map can't be prepared");
}

void MainManager::OnBeginRun() {
  const Raised loading(InLoading);
  // Here the map has been prepared, so a failure is again put to the player, who may go on with
  // what works.
  if (!forEach("OnBeginRun", [](auto manager) { manager->OnBeginRun(); })) askWhetherToGoOn();
}

}  // namespace Tolvaran

#include "game/main_manager.inc"
