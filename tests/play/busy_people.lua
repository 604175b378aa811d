-- People at work, on a field, at a wall, hurt, mourning and hunting are saved: like all saves, it is loaded again.
game.new{seed = "valley", size = 96}
game.run(5)
game.lua([[
  local T = CS.Tolvaran
  local things, map = T.ThingMgr.Instance, T.World.Instance.map
  local people = map.Things:GetPlayerActiveNpcs()
  local home = people[0].Key
  local function free(distance) return map:GetWalkableAround(home, distance, true, distance - 1) end
  local function area(kind, corner)
    local made = T.AreaMgr.Instance:CreateArea(kind, corner, map)
    for i = 1, 5 do made:AddGrid(corner + i) end
    return made
  end
  area("Storage", free(4))
  area("Plant", free(12)).PlantName = "Rice"
  for i = 6, 8 do things:AddPlantThing(free(i), "RockBrown", map):AddCommand("Mine") end
  things:AddBuildingThing(free(10), "Wall", map, "Item_RockBrown")
  people[1]:AddDamage("LeftFoot", "Cut1", 0.3)
  T.World.Instance.KongMing = true
  things:AddNpc("Rabbit", home + 3):AddCommand("Hunting")]])
game.run(12)
game.save("busy")
