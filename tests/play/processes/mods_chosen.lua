-- The player switches mods on in their window; one that needs another counts only below it.
local player, steps = require "player", require "steps"
local mods = CS.Tolvaran.ModsMgr.Instance
local menu = steps.menu()
local page
local function open()
  player.press(menu.m_n46)
  page = steps.window("Wnd_WorkShopUIManager").contentPane
  game.frames(20)
end
local function row(name)  -- the tip has the whole name, the list its beginning
  for i = 0, page.m_n85.childCount - 1 do
    if page.m_n85:getChildAt(i).m_n4.tooltip:find(name, 1, true) == 1 then return page.m_n85:getChildAt(i) end
  end
end

open()
player.press(row("Longer wicks").m_n4)
player.press(row("Longer wicks").m_n1)
assert(page.m_state.selectedIndex == 4, "the missing mod isn't told")
local function reason() return page.m_n172.text:match("Longer wicks.*Lamp oil") end
assert(reason(), "the tick will be gone, and nothing says why")
steps.look("mods-trouble")
player.press(page.m_back)
game.frames(20)
assert(mods.Mods.Count == 0, "a mod is on without the one it needs")

open()
player.press(row("Lamp oil").m_n1)
game.key("Escape")
game.frames(20)
steps.confirm()  -- it is told that the tick is gone
open()
assert(not row("Lamp oil").m_n1.selected, "Escape keeps a choice")
player.press(row("Longer wicks").m_up)
game.key("Escape")
game.frames(20)
steps.confirm()  -- so is a new order
open()
player.press(row("Lamp oil").m_n1)
player.press(row("Longer wicks").m_n1)
player.press(row("Longer wicks").m_n4)
assert(page.m_state.selectedIndex == 2 and not reason())
player.press(row("Longer wicks").m_up)
steps.confirm()
assert(page.m_state.selectedIndex == 4, "the wrong order isn't told")
player.press(row("Longer wicks").m_down)
player.press(row("Lamp oil").m_up)
steps.look("mods")
assert(mods.Mods.Count == 0, "the choice counts before the window is closed")
player.press(page.m_back)
assert(steps.window("Wnd_ActiveModList").contentPane.m_modlist:getChildAt(1).title == "Longer wicks v0.30")
steps.look("mods-in-use")
