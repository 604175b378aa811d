/*
 * Runs a Lua script against a panel on the stage, then acts as the user and checks the panel from
 * C++. The script sets properties, adds a click handler and gives the list a renderer before its
 * count, so that the three rows are rendered by Lua.
 */
#include "core/script/lua_env.h"
#include "tests/uikit/support.h"
#include "uikit/pointer.h"

namespace Tolvaran::UI {
namespace {

TEST(UiScripts, SetPropertiesAndHandleClicks) {
  TestPackage package(
      {{"Push", "button", "title:text", "button:6"}, {"Panel", "component", "push:Push rows:list", "Mode:3"}},
      "Push w=50 h=20\n  title fill\nPanel w=200 h=100\n  push l=0 t=0\n  rows l=0 t=30 w=100 h=70 item=Push\n");
  Ref<Component> panel = Package::create("Panel");
  Root::instance()->resize(1440, 900);
  Root::instance()->showWindow(panel);
  auto lua = make<LuaEnv>();
  lua->SetGlobal("panel", panel);
  lua->DoString(R"(
    local UI = CS.Tolvaran.UI
    local push = panel:getChild("push")
    push.title = "Buy"
    push.tooltip = "Costs 5"
    push:addHandler(UI.EventType.Click, function(event)
      event.sender.title = "Bought"
      panel:getController("Mode").selectedIndex = 2
    end)
    local rows = panel:getChild("rows")
    rows.itemRenderer = function(index, entry) entry.title = "row " .. index end
    rows.numItems = 3
  )");
  Pointer::instance().click(panel->getChild("push"));
  EXPECT_EQ(panel->getChild("push")->get_text(), "Bought");
  // Mode has three pages, counted from 0, so 2 is the last. Rows count from 0 as well.
  EXPECT_EQ(panel->getController("Mode")->get_selectedIndex(), 2);
  EXPECT_EQ(dynamic_cast<ListView*>(panel->getChild("rows"))->getChildAt(2)->get_text(), "row 2");
  // The panel still holds functions of the script, so the environment is ended explicitly while
  // panel and package exist.
  lua->Dispose();
}

}  // namespace
}  // namespace Tolvaran::UI
