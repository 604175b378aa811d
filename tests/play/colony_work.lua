-- People find orders and carry them out, also over a save: a rock is mined, a tree felled, a wall built, all is stored.
game.new{seed = "valley", size = 96}
game.run(1)
local ids = game.lua([[
  local T = CS.Tolvaran
  local things, map = T.ThingMgr.Instance, T.World.Instance.map
  local home = map.Things:GetPlayerActiveNpcs()[0].Key
  local function free(distance) return map:GetWalkableAround(home, distance, true, distance - 1) end
  local rock = things:AddPlantThing(free(6), "RockBrown", map)
  local tree = things:AddPlantThing(free(8), "TreePine", map)
  tree.GrowProgress = 100
  local corner = free(4)
  local store = T.AreaMgr.Instance:CreateArea("Storage", corner, map)
  for i = 1, 39 do  -- room for what they brought, too
    local cell = corner + i % 10 + i // 10 * map.Size
    if map:CheckGridWalkAble(cell) then store:AddGrid(cell) end
  end
  local wall = things:AddBuildingThing(free(10), "Wall", map, "Item_RockBrown")
  wall:ChangeState(T.g_emBuildingState.Destroied)
  wall:ChangeState(T.g_emBuildingState.WaitMats)
  assert(wall.FightBody, "nobody can attack what was built anew from its ruin")
  rock:AddCommand("Mine")
  tree:AddCommand("Cutoff")
  return rock.ID .. ", " .. tree.ID .. ", " .. wall.ID
]])

-- What is still to be done.
local function left()
  return game.lua([[
    local T = CS.Tolvaran
    local things = T.ThingMgr.Instance
    local function isThere(id)
      local thing = things:FindThingByID(id)
      return thing and thing.IsValid
    end
    local function isStored(name)
      for _, item in pairs(things:GetThingList(T.g_emThingType.Item, name) or {}) do
        if item.IsValid and item.m_SpaceID > 0 then return true end
      end
    end
    local rock, tree, wall = ]] .. ids .. [[

    local left = ""
    if isThere(rock) then left = left .. " mining" end
    if isThere(tree) then left = left .. " felling" end
    if things:FindThingByID(wall).BuildingState ~= T.g_emBuildingState.Working then left = left .. " building" end
    if not isStored("Item_RockBrown") then left = left .. " storing stone" end
    if not isStored("Item_Wood") then left = left .. " storing wood" end
    return left
  ]])
end

game.run(20)
assert(left():find("mining"), "the rock is gone too soon")
game.load(game.save("work"))
for _ = 1, 60 do
  game.run(5)
  if left() == "" then return end
end
error("left to do:" .. left())
