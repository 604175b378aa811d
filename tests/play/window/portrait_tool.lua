-- The makers move a scar of a portrait; from then on it stands there everywhere, at the size that it was given. Clothes
-- that were only chosen stay where they are.
local player, steps = require "player", require "steps"
local T = CS.Tolvaran

game.new{seed = "portraits", size = 96}
assert(not pcall(game.lua, "CS.Tolvaran.Wnd_CustomNpcRelo.Instance:ShowNpc()"), "a mod has the player change all faces")
T.Wnd_CustomNpcRelo.Instance:ShowNpc()
local tool = steps.window("Wnd_CustomNpcRelo").contentPane
player.press(tool.m_start)
player.write(tool.m_n32, "Human")
player.press(tool.m_frame.m_dragArea)
steps.choose(tool.m_n18, 3)
local function choose(title)
  player.press(player.find(function(element) return element.title == title end, tool.m_n5))
  return player.find(function(element) return element.draggable end, tool.m_n0)
end
local function place(picture)
  return ("%.1f %.1f %.2f, %.1f wide"):format(picture.x, picture.y, picture.scaleX, picture.width)
end
local clothes = choose("Cloth")
local worn = place(clothes)
local scar = choose(T.TFMgr.Get("伤疤"))
steps.look("scar")
local x, y = player.placeOf(scar)
player.drag(x, y, x + 30, y - 20)
player.write(tool.m_n12, "1.5")
player.press(tool.m_frame.m_dragArea)
local before = place(scar)
steps.look("moved")
player.press(tool.m_save)
steps.confirm()
player.press(tool.m_resposition)
assert(place(scar) == before, place(scar) .. " instead of " .. before)
assert(place(clothes) == worn, place(clothes) .. " instead of " .. worn)
