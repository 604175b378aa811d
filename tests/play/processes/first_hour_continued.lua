-- The game that first_hour.lua has saved goes on in another run of the program.
local player, steps = require "player", require "steps"
local T = CS.Tolvaran

player.press(steps.menu().m_n8)
local saves = steps.window("Wnd_NewSave").contentPane
assert(saves.m_n2.numItems == 1, "not one game is offered")
player.press(saves.m_n2:getChildAt(0))
assert(saves.m_SaveTitle.text == "Valley")
steps.look("continue")
player.press(saves.m_n11)
steps.window("Wnd_GameMain")
game.run(5)

local things = T.World.Instance.map.Things
local function count(list, fits)
  local found = 0
  for i = 0, list.Count - 1 do found = found + (fits(list[i]) and 1 or 0) end
  return found
end
local people, buildings = things:GetPlayerActiveNpcs(), things:GetTypeThing(T.g_emThingType.Building)
assert(people.Count >= 3 and count(people, function(npc) return npc.Practice.StageIndex == 1 end) == 1)
assert(count(buildings, function(building) return building.def.Name == "Bed" end) == 1, "the bed is lost")
steps.look("continued")
