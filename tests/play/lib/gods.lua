-- Takes a god quickly to where a test needs him.
local cultivators = require "cultivators"
local T = CS.Tolvaran
local gods = {}

function gods.begin()
  game.new{seed = "valley", size = 96, quiet = true}
  game.run(1)
  local npc = cultivators.disciple(0, "Gong_God_Earth")
  return npc, npc.Practice.GodPracticeData
end

-- With a thousand people and faith enough for anything.
function gods.found(npc, score)
  local god = npc.Practice.GodPracticeData
  cultivators.reach(npc, "GodCity")
  god:AddPopulation(1000)
  god.GodCityScore = score
  npc.Practice:BrokenNeck()
  god:BuildGodCity()
  god:AddFaith(1e9)
end

function gods.build(god, name, cell, level)
  local building = assert(god:AddBuilding("GodCity_" .. name, cell), name .. " can't be built")
  for _ = 1, level or 0 do god:BuildingLevelUp(building) end
  assert(building.level == (level or 0), name .. " can't be raised")
  return building
end

-- Every kind of building that can be had, as high as it goes, until the land is full.
function gods.fill(god)
  god.Population = 1e7
  local names = {}
  for name, def in pairs(T.PracticeMgr.s_mapGodCityBuildingDefs) do
    god:UnLockBuilding(name)
    if def.Hide ~= 1 then names[#names + 1] = name end
  end
  local turn = 0
  for cell = 1, god.GodCityArea do
    for _ = 1, #names do
      turn = turn % #names + 1
      local building = god:AddBuilding(names[turn], cell)
      if building then
        for _ = 1, cell % 5 do god:BuildingLevelUp(building) end
        break
      end
    end
  end
  god.Population = god.CostPopulation
end

function gods.reload(npc, name)
  local id = npc.ID
  game.load(game.save(name))
  npc = T.ThingMgr.Instance:FindThingByID(id)
  return npc, npc.Practice.GodPracticeData
end

return gods
