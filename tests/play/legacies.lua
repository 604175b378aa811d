-- What can be found beyond the mountain leads to every rare gong and to the pocket world.
local cultivators = require "cultivators"
local T = CS.Tolvaran
game.new{seed = "valley", size = 96, quiet = true}
game.run(1)
local npc, stories, sect = cultivators.disciple(0, "Gong_1_Shui"), T.MapStoryMgr.Instance, T.SchoolMgr.Instance
cultivators.reach(npc, "God")
for _, kind in ipairs{"Perception", "Physique", "Charisma", "Intelligence", "Luck"} do
  npc.PropertyMgr.BaseData:SetBaseValue(T.g_emNpcBasePropertyType[kind], 10)
end

local known = sect.GongList.Count
for _, place in ipairs{"Cave", "Couple", "Stele", "Strongman", "Remains", "Sleeve"} do
  local name = "Story_Legacy_" .. place
  for choice = 0, stories:GetStoryDef(name).Selections.Count - 1 do stories:DidStorySelect(name, npc, choice, "", "") end
end
for _, gong in ipairs{"Gong_2_Mu", "Gong_3_Jin", "Gong_5_Tu", "Gong_7_Shui", "Gong_12_None", "Body_Gong_1", "Body_Gong_2"} do
  assert(sect.GongList:Contains(gong), gong .. " can't be found")
end
assert(sect.GongList.Count > known + 7, "the hermit has no gong")
assert(game.lua("return world:GetWorldFlag(5004)") == 3, "the sleeve teaches nothing")

game.run(61)
assert(T.World.Instance:GetFlag(T.g_emWorldFlag.FinaleNotice) == 1, "nobody tells what the crystal is for")
