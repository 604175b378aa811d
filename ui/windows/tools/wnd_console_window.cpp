/*
 * Runs the console: it executes Lua that is typed in or chosen from the published commands, shows
 * the program's messages, and has buttons that read definitions again. OnShown attaches the
 * message list and starts listening, OnUpdate redraws the list, and OnHide stops the listening.
 * logs, isCleared and DoShowing are shared state that outlasts a single showing, so reopening the
 * window finds the earlier messages.
 */
#include "ui/windows/tools/wnd_console_window.h"

#include <filesystem>

#include "assets/tf_mgr.h"
#include "core/files/script_reach.h"
#include "core/log/log.h"
#include "debug/reload.h"
#include "debug/test_manager.h"
#include "engine/app/desktop.h"
#include "engine/app/frame.h"
#include "engine/input/input.h"
#include "engine/scene/scenes.h"
#include "fight/fight_driver_mgr.h"
#include "fight/fight_mgr.h"
#include "game/g_env.h"
#include "lua/lua_mgr.h"
#include "mods/checks/mod_names.h"
#include "mods/mod_faults.h"
#include "mods/mods_mgr.h"
#include "story/events/map_story_mgr.h"
#include "story/modifiers/modifier_mgr.h"
#include "things/thing_mgr.h"
#include "ui/bindings/UI_ConsoleBtn.h"
#include "ui/bindings/UI_ConsoleBtn3.h"
#include "ui/bindings/UI_ConsoleBtn4.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/bindings/UI_WndBnt3_Freesize.h"
#include "ui/bindings/UI_consoleinput.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/hud/wnd_story_select.h"
#include "ui/windows/tools/hard_core.h"
#include "uikit/root.h"
#include "world/outer/places_mgr.h"

namespace Tolvaran {

namespace {

constexpr const char* NoGame = "游戏中才能执行Lua";
constexpr int MostMessages = 600;

bool reloadScripts() {
  // Scripts can be loaded only while a LuaMgr exists; the false answer makes addReloading report a
  // failure.
  if (!LuaMgr::Instance) {
    KLog::Warn("{0}", TFMgr::Get(NoGame));
    return false;
  }
  LuaMgr::Instance->LoadAll();
  return true;
}

}  // namespace

Wnd_ConsoleWindow* Wnd_ConsoleWindow::ToShow() {
  auto window = get_Instance();
  if (!window) return nullptr;
  window->ShowOrUpdate();
  // Undone in OnHide, so both must change together.
  Wnd_GameMain::AddTopTipWin(window);
  return window;
}

void Wnd_ConsoleWindow::ToHide() {
  // Asking first means that hiding does nothing when there is no window.
  if (get_HasInstance()) get_Instance()->Hide();
}

void Wnd_ConsoleWindow::listen() {
  using Engine::Input, Engine::KeyCode;
  // Checked in each update: with tests enabled, F8 going down while the left Control key is held
  // switches the console on or off.
  Engine::Frame::at(Engine::Stage::Update, [] {
    if (!GEnv::get_EnableTest() || !Input::heldAtStroke(KeyCode::LeftControl) || !Input::wentDown(KeyCode::F8)) return;
    shown() ? ToHide() : void(ToShow());
  });
  // DoShowing decides after a scene is loaded whether the console comes up again or is hidden.
  Engine::Scenes::onLoaded([](const Str&, Engine::SceneMode) { DoShowing ? void(ToShow()) : ToHide(); });
}

// Removes what addNew brought and keeps the messages that were heard. With isCleared off, the next
// OnShown lists the faults of the mods again.
void Wnd_ConsoleWindow::forgetErrors() {
  logs.forgetAdded();
  Console::forgetErrors();
  isCleared = false;
}

void Wnd_ConsoleWindow::OnInit() {
  SingletonWindowEx::OnInit();
  clickback = true;
  bringToFontOnClick = false;  // it is there already
  auto& info = *UIInfo;
  set_closeButton(info.m_closeButton);
  set_dragArea(info.m_frame->m_dragArea);
  addReloading("重载Lua", reloadScripts);
  addReloading("重载Thing", reloadDefinitions<ThingMgr>);
  addReloading("重载MapStory", reloadDefinitions<MapStoryMgr>);
  addReloading("重载SkillTree", reloadSkillTrees);
  addReloading("重载Modifier", reloadDefinitions<ModifierMgr>);
  addReloading("重载Skill", reloadDefinitions<FightMgr>);
  addReloading("重载FightDriver", reloadDefinitions<FightDriverMgr>);
  addReloading("重载PlaceDefs", reloadDefinitions<PlacesMgr>);
  // Without this, the next scene to load would bring the closed console back.
  info.m_closeButton->onClick().add([] { DoShowing = false; });
  info.m_Clear->onClick().add([] {
    logs.clear();
    Console::forgetErrors();
    // Keeps OnShown from listing the faults of the mods again after the player has cleared them.
    isCleared = true;
  });
  info.m_Collapse->onChanged().add([this] { logs.collapse = UIInfo->m_Collapse->get_selected(); });
  info.m_copy->onClick().add(this, &Wnd_ConsoleWindow::copy);
  info.m_DO->onClick().add(this, &Wnd_ConsoleWindow::runScript);
  info.commandInput()->m_title->onSubmit().add(this, &Wnd_ConsoleWindow::runScript);
  // Caps the list at MostMessages; past that the oldest go first.
  logs.restrictLogCount = true;
  logs.maxLogs = MostMessages;
  logs.followsAll = true;
  info.commandInput()->m_title->SkipCustomValidInput = true;
  info.onClick().add([this] {  // else keys reach the game after a click on a button
    if (get_isShowing() && !Root::instance()->get_focus()) UIInfo->commandInput()->m_title->requestFocus();
  });
  CenterOn(Root::instance(), true);
}

// Adds a button that runs reload and logs the outcome. It takes a plain function pointer, so
// reload can't carry any state of its own.
void Wnd_ConsoleWindow::addReloading(const char* name, bool (*reload)()) {
  auto button = UIInfo->m_function->addItemFromPool();
  Str title = TFMgr::Get(name);
  button->set_text(title);
  button->set_tooltip(TFMgr::Get("从文件重新读取：{0}", {title}));
  button->onClick().set([title, reload] {
    KLog::Warn("{0}", title);
    // Stays false if reload throws, so an exception and a false answer both end in the failure
    // message.
    bool done = false;
    try {
      done = reload();
      // Names and the test menu depend on the definitions, so they are gone through again once
      // these are reloaded.
      checkNamesOfMods();
      if (auto tools = TestManager::get_Instance()) tools->InitMenu();  // it lists what is defined
    } catch (const std::exception& e) { KLog::Err("{0}", e.what()); }
    done ? KLog::Warn("{0}", TFMgr::Get("成功！")) : KLog::Err("{0}", TFMgr::Get("失败！"));
  });
}

void Wnd_ConsoleWindow::OnShown(const Objects& objs) {
  SingletonWindowEx::OnShown(objs);
  UIInfo->m_Collapse->set_selected(logs.collapse);
  // The list is attached before listening starts, and the old faults are added after that; addNew
  // can then skip those that are already there, also from an earlier showing.
  logs.showIn(UIInfo->log());
  logs.start();
  // Messages are heard only while the console is open. What is wrong with a mod was mostly said before.
  for (auto& [name, mod] : ModsMgr::Instance->Mods) {
    // Skips inactive mods, and the whole lot after a clear.
    if (isCleared || !mod->get_IsActive()) continue;
    // A path ending in "Mods/Foo" gives "Foo/".
    const std::string folder = std::filesystem::path(mod->Path.str()).filename().string() + "/";
    for (auto& remark : ModFaults::remarksOn(*mod, folder)) logs.addNew(ConsoleKind::Warning, remark);
    for (auto& fault : ModFaults::of(*mod, folder)) logs.addNew(ConsoleKind::Error, fault);
  }
  for (auto& error : Console::lastErrors()) logs.addNew(ConsoleKind::Error, error);
  // Made anew at each showing, so the list of commands is fetched again.
  commands_ = make<OnlineCommands>(UIInfo->m_cmd, run);
  UIInfo->commandInput()->m_title->requestFocus();
}

void Wnd_ConsoleWindow::OnHide() {
  Wnd_GameMain::RemoveTopTipWin(this);
  SingletonWindowEx::OnHide();
  // logs keeps its messages; only the hearing of new ones ends.
  logs.stop();
}

void Wnd_ConsoleWindow::OnUpdate() {
  SingletonWindowEx::OnUpdate();
  logs.update();
}

void Wnd_ConsoleWindow::copy() const {
  // Has to stay in scope while the clipboard is set.
  const ScriptActs whose = inItsName();
  Engine::Desktop::setClipboard(logs.text());
}

void Wnd_ConsoleWindow::runScript() {
  // Done before the script runs. Without a LuaMgr nothing will run, so hard-core mode is kept.
  if (LuaMgr::Instance) leaveHardCore();
  // Holding a reference keeps the old window's address from being used again, so the comparison
  // below can tell a new story window from the old one.
  const Ref<Wnd_StorySelect> before = Wnd_StorySelect::Newest;
  run(UIInfo->commandInput()->m_title->get_text());
  if (Wnd_StorySelect::Newest && Wnd_StorySelect::Newest != before) Hide();  // it would cover the story that was tried
}

void Wnd_ConsoleWindow::run(const Str& script) {
  // Checked here as well because a published command arrives later, without passing through
  // runScript.
  if (!LuaMgr::Instance) return KLog::Warn("{0}", TFMgr::Get(NoGame));
  try {
    LuaMgr::Instance->DoString(script);
  } catch (const std::exception& e) { KLog::Err("{0}", e.what()); }
}

}  // namespace Tolvaran

#include "ui/windows/tools/wnd_console_window.inc"
