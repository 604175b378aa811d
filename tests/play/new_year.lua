-- Nine firecrackers at night call up spirits, who walk behind their leader in one line and leave with him.
local colony = require "colony"
local T = CS.Tolvaran
colony.start{seed = "valley", size = 96, quiet = true}
T.World.Instance:SetDay(1, 20, 1)
colony.map():AddFirecrackerCount(9)
game.run(60)

local function guests()
  local all = {}
  for npc in colony.each(T.ThingMgr.Instance.NpcList) do
    if npc.RaceDefName:find("^NY_") then all[#all + 1] = npc end
  end
  return all
end
local line = guests()
assert(#line > 4, "nobody has come")
for i = 2, #line do
  local link = line[i].PropertyMgr:FindModifier("SysNewYearLink")
  assert(link.Follow == line[i - 1].ID, "the line is broken")
  assert(T.GridMgr.Inst:Distance(line[i].Key, line[i - 1].Key) < 8, "somebody lags behind")
end

-- When somebody in the line dies, the next one follows another.
line[3].PropertyMgr.BodyData:Kill("")
game.run(20)
assert(line[4].PropertyMgr:FindModifier("SysNewYearLink").Follow ~= line[3].ID, "the living follow the dead")

colony.await(900, function() return #guests() > 1 and "they stay" end)
