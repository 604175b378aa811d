-- The makers move a scar of a portrait; from then on it stands there everywhere, at the size that it was given.
local player, steps = require "player", require "steps"
local T = CS.Tolvaran

game.new{seed = "portraits", size = 96}
T.Wnd_CustomNpcRelo.Instance:ShowNpc()
local tool = steps.window("Wnd_CustomNpcRelo").contentPane
player.press(tool.m_start)
player.write(tool.m_n32, "Human")
player.press(tool.m_frame.m_dragArea)
steps.choose(tool.m_n18, 3)
local part
for i = 0, tool.m_n5.childCount - 1 do
  local row = tool.m_n5:getChildAt(i)
  if row.title == T.TFMgr.Get("伤疤") then part = row end
end
player.press(part)
local scar
for i = 0, tool.m_n0.childCount - 1 do
  local picture = tool.m_n0:getChildAt(i)
  if picture.draggable then scar = picture end
end
steps.look("scar")
local x, y = player.placeOf(scar)
player.drag(x, y, x + 30, y - 20)
player.write(tool.m_n12, "1.5")
player.press(tool.m_frame.m_dragArea)
local function place() return ("%.1f %.1f %.2f"):format(scar.x, scar.y, scar.scaleX) end
local before = place()
steps.look("moved")
player.press(tool.m_save)
steps.confirm()
player.press(tool.m_resposition)
assert(place() == before, place() .. " instead of " .. before)
