-- Who serves by a spell also does so where his master isn't; and whom it lets go on a journey, it holds no more at home.
local colony, cultivators, trips = require "colony", require "cultivators", require "trips"
local T = CS.Tolvaran
colony.start{seed = "river", size = 96, quiet = true}
T.GameMain.Instance.NoNeed = true
T.SchoolMgr.Instance:CreateSchool()
T.PlacesMgr.Instance:UnlockAll()
local listener = colony.people()[1].ID
local master = cultivators.disciple(1, "Gong_10_Huo")
master.PropertyMgr:ModifierProperty("NpcLingMaxValue", 5000)
master:AddLing(5000)
local thrall = T.ThingMgr.Instance:AddNpc("Human", master.Key + 2, colony.map(), T.g_emFightCamp.Friend).ID
master:AddCommand("MagicNormal", {{thrall}, true, "Magic_Enthral"}).WorkParam3 = "Magic_Enthral"
colony.await(200, function() return not colony.thing(thrall).IsPlayerThing and "the spell holds nobody" end, 1)
for _, ends in ipairs{false, true} do
  local there = trips.go("Place_SouthForest", {thrall, listener})
  if ends then there:RemoveModifier("Modifier_Enthralled") end
  game.run(2)
  assert(there.IsPlayerThing ~= ends, "the spell doesn't come along")
  trips.leave()
  game.run(2)
  assert(colony.thing(thrall).IsPlayerThing ~= ends, "the spell doesn't come home as it was")
end
game.noErrors()
