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
