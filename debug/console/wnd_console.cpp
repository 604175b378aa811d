/*
 * Builds a console window that shows the log and runs Lua through LuaMgr. OnInit fills the layout
 * and ties its named children to the LogView in logs, OnShown starts that view, and the header's
 * OnHide and OnUpdate stop and refresh it.
 */
#include "debug/console/wnd_console.h"

#include "assets/tf_mgr.h"
#include "debug/console/tools_package.h"
#include "lua/lua_mgr.h"
#include "ui/framework/show_window.h"
#include "ui/windows/tools/hard_core.h"

namespace Tolvaran {

void Wnd_Console::Open() { showWindow<Wnd_Console>(); }

void Wnd_Console::OnInit() {
  Component* pane = fillToolWindow(*this, "LogConsole");
  setPosition(20, 20);
  logs.showIn(pane->getChild<UI::ListView>());
  pane->getChild("clear")->onClick().add([this] { logs.clear(); });
  pane->getChild("reload")->set_text(TFMgr::Get("重载所有脚本"));
  pane->getChild("reload")->onClick().add([] {
    if (!LuaMgr::Instance) return;
    LuaMgr::Instance->LoadAll();
    KLog::Warn("{0}", TFMgr::Get("重载脚本结束"));
  });
  pane->getChild("collapse")->on(UI::EventType::Changed).add([this] {
    logs.collapse = static_cast<UI::Button*>(get_contentPane()->getChild("collapse"))->get_selected();
  });
  pane->getChild("run")->onClick().add(this, &Wnd_Console::runScript);
}

// The console's scripts can do anything, so opening it ends the hard-core mode.
void Wnd_Console::OnShown(const Objects&) {
  leaveHardCore();
  logs.start();
}

// A missing LuaMgr and a LuaError both end as a line in the log, so a faulty script doesn't throw
// out of the click handler. Exceptions of other types aren't caught here.
void Wnd_Console::runScript() {
  leaveHardCore();  // a script may have opened it
  Str text = get_contentPane()->getChild("lua")->get_text();
  if (!LuaMgr::Instance) return KLog::Warn("{0}", TFMgr::Get("游戏中才能执行Lua"));
  try {
    LuaMgr::Instance->DoString(text);
  } catch (const LuaError& e) { KLog::Err("{0}", e.what()); }
}

}  // namespace Tolvaran

#include "debug/console/wnd_console.inc"
