-- Steps in the editor of adventure maps.
local adventures, player, steps = require "adventures", require "player", require "steps"
local T = CS.Tolvaran
local editor = {}

local function screen() return T.Wnd_GameMain.Instance.contentPane end

-- Waits until a map can be edited, and answers the main screen.
function editor.await(name)
  player.waitUntil("the editor", function()
    local running = T.MainManager.Instance and T.MainManager.Instance.Runing
    return running and T.GameWatch.Instance.Mode == T.g_emGameMode.EditorRPG and
               (not name or adventures.mgr().MapName == name)
  end, 3000)
  game.frames(5)
  return screen()
end

-- The page of the menu
function editor.page()
  local menu = steps.menu()
  player.press(menu.m_CustMapEditor)
  return menu
end

function editor.tool(caption) player.press(player.captioned(caption, screen().m_buildmenulist)) end
function editor.close(class) steps.shown(class):Hide() end

function editor.cell(x, y) return T.World.Instance.map.BornCenter + x + y * T.GridMgr.Inst.Size end

-- The first entry of a page that matches what is searched for, set down on a cell
function editor.put(menu, page, x, y, search)
  editor.tool(menu)
  local window = steps.window("Wnd_GM")
  player.press(player.captioned(page, window.contentPane.m_n53))
  if search then player.write(window.contentPane.m_n55, search) end
  player.press(window.contentPane.m_n54:getChildAt(0))
  steps.look(page)
  window:Hide()
  player.clickCell(editor.cell(x, y))
  game.frames(6)
  player.press(screen().m_n157)
  game.frames(3)
  T.UILogicMgr.Instance:ToDefaultMode()
end

-- A button of the selected thing
function editor.button(thing, caption)
  T.UILogicMgr.Instance.BasicMode:SelectThing(thing)
  game.frames(8)
  player.press(player.captioned(caption, screen()))
end

-- A row of the open properties, scrolled into view
function editor.property(key)
  local properties = steps.window("Wnd_RPGPPWindow").contentPane
  local function row()
    return player.find(function(element) return element.data == key and element.m_n154 end, properties)
  end
  properties.m_n140.scrollPane:scrollToView(row())
  game.frames(2)
  return row()
end

return editor
