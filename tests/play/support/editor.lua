-- The editor of formations under a player's hands.
local player, steps = require "player", require "steps"
local T = CS.Tolvaran
local editor = {}

function editor.pressMenu() player.press(T.Wnd_GameMain.Instance.contentPane.m_MainMenu:getChild("Zhen")) end

function editor.open()
  editor.pressMenu()
  editor.window = steps.window("Wnd_CreateZhen")
  return editor.window.contentPane
end

function editor.disciples(people)
  for _, npc in ipairs(people) do
    npc.Practice:AddZhuJi(1e9)
    npc.Practice:Up2Disciple("Gong_1_Shui", 0)
  end
  game.run(2)
  for _, npc in ipairs(people) do npc:AddLing(npc.MaxLing) end
end

-- Cells count from the middle of the map.
local MiddleX, MiddleY = 7, 9
function editor.placeOf(x, y)
  local at = editor.window.Map:PixelsOf(MiddleX + x, MiddleY + y)
  return at.x, at.y
end

function editor.click(x, y, button)
  game.frames(2)
  local px, py = editor.placeOf(x, y)
  player.click(px, py, button)
end

function editor.offered(node)
  local list = editor.window.contentPane.m_n55
  for row = 0, list.numItems - 1 do
    list:scrollToView(row)
    game.frames(1)
    local entry = list:getChildAt(list:itemIndexToChildIndex(row))
    if entry.name == node then return entry end
  end
end

function editor.place(x, y, node)
  editor.click(x, y)
  player.press((assert(editor.offered(node), node .. " isn't offered")))
  steps.look("details")
  player.press(editor.window.contentPane.m_n213)
end

function editor.shape() return editor.window:GetCurZShape() end

return editor
