-- The checks of the long runs notice faults that are planted for them.
local colony = require "colony"
local T = CS.Tolvaran
local function blocks() return T.ThingMgr.Instance:GetThingList(T.g_emThingType.Item, "Item_MarbleBlock")[0] end

local faults = {
  {"have become", function() blocks():ChangeCount(blocks().Count + 1) end},
  {"outlived its job", function()
    local gone = T.ThingMgr.Instance:AddNpc("Rabbit", colony.site(1, 1))
    blocks().Lock:Lock(gone, 1)
    T.ThingMgr.Instance:RemoveThing(gone)
  end},
  -- As if days passed between two looks and nobody stirred.
  {"stands idle", function()
    for _, plant in pairs(T.ThingMgr.Instance:GetThingList(T.g_emThingType.Plant)) do
      if plant.def.Name:find("^Tree") then plant:AddCommandIfNotExist("Cutoff") end
    end
  end, standsStill = true},
}

for _, fault in ipairs(faults) do
  colony.start{seed = "valley", size = 96, quiet = true}
  local watch = require("invariants").begin()
  watch:look()
  fault[2]()
  local well, complaint = pcall(function()
    for _ = 1, 8 do
      watch:look()
      if fault.standsStill then
        for id in pairs(watch.worked) do watch.worked[id] = -2 * colony.Day end
      else
        game.run(1)
      end
    end
  end)
  assert(not well and complaint:find(fault[1]), fault[1] .. ": " .. tostring(complaint))
end

-- Items that a raider carries off don't count as vanished.
colony.start{seed = "valley", size = 96, quiet = true}
local watch, loot = require("invariants").begin()
for _ = 1, 9 do
  local raider = T.ThingMgr.Instance:AddNpc("Human", blocks().Key, colony.map(), T.g_emFightCamp.Enemy)
  raider.JobEngine:BeginJob(T.JobMgr.Instance:CreateJob("JobLeaveMap", nil, {true}))
  for _ = 1, 100 do
    if not raider.IsValid then break end
    loot = raider.ItemInHand and raider.ItemInHand.def.Name
    game.run(1)
  end
  if loot == "Item_MarbleBlock" then break end
end
assert(loot == "Item_MarbleBlock", "nobody robs")
watch:look()
