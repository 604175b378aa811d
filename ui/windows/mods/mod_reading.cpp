#include "ui/windows/mods/mod_reading.h"

#include <filesystem>

#include "assets/tf_mgr.h"
#include "core/files/there.h"
#include "core/log/log.h"
#include "core/text/format.h"
#include "defs/defs_loader.h"
#include "engine/scene/scenes.h"
#include "game/event_mgr.h"
#include "game/g_env.h"
#include "game/game_watch.h"
#include "game/scenes.h"
#include "map/generation/biomen_mgr.h"
#include "map/terrain_mgr.h"
#include "mods/checks/mod_names.h"
#include "mods/mod_faults.h"
#include "mods/mods_mgr.h"
#include "npc/npc_skill_tree.h"
#include "npc/population/npc_mgr.h"
#include "npc/property_mgr.h"
#include "online/dwy_data_mgr_center.h"
#include "online/player_cosmetics_mgr.h"
#include "practice/beasts/ling_shou_mgr.h"
#include "practice/esoterica_mgr.h"
#include "practice/formations/zhen_mgr.h"
#include "practice/practice_mgr.h"
#include "story/events/game_event_mgr.h"
#include "story/events/map_story_mgr.h"
#include "story/modifiers/modifier_mgr.h"
#include "story/progress/achievement_mgr.h"
#include "things/thing_mgr.h"
#include "ui/framework/fgui_package_mgr.h"
#include "ui/framework/windows_at.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/windows/tips/wnd_public_tips.h"
#include "ui/windows/tools/wnd_console_window.h"
#include "ui/windows/wnd_message.h"
#include "uikit/root.h"
#include "view/mods/mod_resources.h"
#include "work/jobs/job_mgr.h"
#include "work/orders/command_mgr.h"
#include "world/fight_maps/travellers.h"
#include "world/outer/places_mgr.h"

namespace Tolvaran {

void useModResources() {
  ModResources::open();
  FguiPackageMgr::LoadUIPackage();
}

static size_t noted = 0, told = 0;  // faults
static bool justRead = false;

void readMods() {
  Wnd_ConsoleWindow::forgetErrors();
  noted = told = 0;
  justRead = true;
  ModFaults::forgetChanged();
  ModsMgr::Instance->Init(true);
  TFMgr::Instance->readTexts();
  useModResources();
  DefsLoader::ClearTabCache();
  GameWatch::Instance()->ReloadSettings = true;
  if (auto& achievements = GameWatch::Instance()->Achievement) achievements->Init();  // mods name them
  DwyDataMgrCenter::Instance->NoticeLocalSettingsReady();  // they bring looks for the wardrobe
  PlayerCosmeticsMgr::Instance()->AlignInUsingCosmetic();  // and take them away
}

void findMods() {
  const auto inUse = ModsMgr::Instance->Mods;
  ModsMgr::Instance->Init(true);
  if (GameWatch::get_InGame()) ModsMgr::Instance->Mods = inUse;
}

static bool readsBeforeEachGame = false;

void findMendedMods() {
  if (!readsBeforeEachGame) return;
  bool isAnyMended = false;
  for (auto& [key, mod] : ModsMgr::Instance->AllMods)
    isAnyMended |= mod->damaged && ModsMgr::GetModDataFromPath(mod->Path);
  if (isAnyMended) findMods();
}

void readModsBeforeEachGame() {
  readsBeforeEachGame = true;
  Engine::Scenes::onLoaded([](const Str& name, Engine::SceneMode) {
    if (name == SceneNameDef::GameWorld && !isPartyAway()) readMods();
  });
}

void countFaults() {
  static Ref<Wnd_PublicTips> tip;
  const bool isShown = tip && tip->get_isShowing();
  const bool toldByConsole = Wnd_ConsoleWindow::shown();
  if (isShown && toldByConsole) return tip->finish();  // it would cover them there
  // What is lost in a save is told first, as the game begins. Behind that message the tip would run out.
  if (std::exchange(justRead, false) || UI::Root::instance()->get_hasModalWindow()) return;
  if (!GEnv::get_EnableTest() || std::exchange(noted, ModFaults::count()) == ModFaults::count()) return;
  size_t count = 0;
  for (auto& [name, mod] : ModsMgr::Instance->Mods) count += ModFaults::of(*mod).size();
  if (count <= std::exchange(told, count) || toldByConsole) return;
  const Str text = formatText(TFMgr::Get("模组里有{0:N0}处错误：点这里或按Ctrl+F8查看"), told);
  // What fails in each step would fill the screen with tips: as long as one stands, it counts on.
  if (isShown) return tip->UIInfo->notice()->set_text(text);
  constexpr float Seconds = 15;  // a story may have come up with it
  constexpr float Height = 244;  // between the hint at the top and the name of whom a story is about
  // It stands in no queue, where others would wait behind it until a window is closed.
  tip = Wnd_PublicTips::PopupToCenter({0, Height}, text, 20, 0, Seconds, 0.3f);
  tip->SetOnTop([] {
    const Window* message = Wnd_Message::Newest;
    tip->wait = (message && message->get_isShowing()) || windowLiesAt(placeOnScreen(*tip->UIInfo));  // somebody reads
    tip->UIInfo->set_visible(!tip->wait);
  });
  tip->SetOnClick([] {
    Wnd_ConsoleWindow::ToShow();
    tip->finish();
  });
}

static bool anyDefines() {
  for (auto& [name, mod] : ModsMgr::Instance->Mods)
    if (isFolder(mod->Path.str() + "/Settings")) return true;
  return false;
}

void checkDefinitions() {
  if (!anyDefines()) return checkNamesOfMods();
  if (GEnv::get_EnableTest()) GameWatch::Instance()->ReloadSettings = true;  // who makes mods changes their files
  auto manuals = make<EsotericaMgr>();
  std::vector<Ref<IManagerModule>> managers{
      make<EventMgr>(), make<PropertyMgr>(),  make<ModifierMgr>(), make<PlacesMgr>(),  make<PracticeMgr>(),
      manuals,          make<TerrainMgr>(),   make<ThingMgr>(),    make<CommandMgr>(), make<JobMgr>(),
      make<NpcMgr>(),   make<GameEventMgr>(), make<MapStoryMgr>(), make<ZhenMgr>(),    make<LingShouMgr>(),
      make<BiomenMgr>()};
  const auto check = [](std::string_view what, auto read) {
    try {
      read();
    } catch (const std::exception& e) { KLog::Err("{0}: {1}", what, e.what()); }
  };
  for (auto& manager : managers) check(manager->getClass()->shortName(), [&] { manager->InitConfig(); });
  check("manuals", [&] { manuals->Init(); });  // these two are read only when a game begins
  check("manuals of methods", [] { make<NpcSkillTree>(); });
  for (auto manager = managers.rbegin(); manager != managers.rend(); ++manager) (*manager)->Destroy();
  UILogicMgr::Instance->InitConfig();
  UILogicMgr::Instance->readMenus();
  checkNamesOfMods();
}

}  // namespace Tolvaran
