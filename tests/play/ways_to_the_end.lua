-- Each of the five conditions calls to the end, the weightier first, and only where the pocket world stands.
local colony, cultivators = require "colony", require "cultivators"
local T = CS.Tolvaran
colony.start{seed = "valley", size = 96, quiet = true}
T.SchoolMgr.Instance:CreateSchool()
local world = T.World.Instance
local function called() return world:GetFlag(T.g_emWorldFlag.FinaleActive) > 0 end

local function ascendFifty()
  for _ = 1, 50 do
    local npc = T.ThingMgr.Instance:AddNpc("Human", colony.home, world.map, T.g_emFightCamp.Player)
    npc.Practice:Up2Disciple("Body_Gong_1")
    cultivators.reach(npc, "God")
    npc.Practice:BrokenNeck(true)
  end
end
local veteran = cultivators.disciple(0, "Gong_1_Shui")
assert(world:GetFinaleSucOK() == 0)
for _, way in ipairs{
  {10130, function() world.DayCount = 2000 end},
  {10129, function() veteran.Practice.GodCount = 9 end},
  {10128, function() veteran.Practice.GodCount = 0 ascendFifty() end},
  {10127, function() for sect = 1, 12 do T.SchoolGlobleMgr.Instance:GetSchoolPower(sect):Submission() end end},
  {10131, function() T.JianghuMgr.Instance:UnlockSecrect(7, false) end},
} do
  way[2]()
  assert(world:GetFinaleSucOK() == way[1], way[1])
  if way[1] == 10128 then
    game.run(61)  -- the calendar takes note of the new day
    game.load(game.save("fifty"))
    world = T.World.Instance
    assert(world:GetFinaleSucOK() == way[1], "loading forgets the immortals")
  end
end
assert(not called(), "the end calls without the pocket world")
colony.built("Building_SleeveSpace")
assert(called())
