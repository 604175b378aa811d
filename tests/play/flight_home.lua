-- Who flies home comes down at the door and walks in; who leaps goes straight towards it.
local colony = require "colony"
colony.start{seed = "valley", size = 96}
local T = CS.Tolvaran
local map, size = colony.map(), colony.size
T.GameMain.Instance.NoEvent = true

local inside = colony.builtHut("Item_Wood")
game.run(5)
local bed, door = inside + 2 * size, inside - size + 2
assert(T.AreaMgr.Instance:CheckArea(bed, "Room"), "the hut is no room")

local function within(key)
  local x, y = key % size - inside % size, key // size - inside // size
  return x >= 0 and x < 5 and y >= 0 and y < 3
end

local function far(a, b) return math.sqrt(T.GridMgr.Inst:sqrDistance(a, b)) end

-- The farthest cell from which one gets to the door.
local start = door
for key in colony.each(T.GridMgr.Inst:GetSpiralAroundGrid(door, 40)) do
  if map:KeyVaild(key) and far(key, door) > far(start, door) and not within(key) and
     map:CheckPath(door, key, T.g_emPathEndMode.OnPos, true, true) > 0 then start = key end
end

for i, way in ipairs{"Gong_1_Shui", "Body_Gong_3"} do
  local npc = colony.people()[i]
  npc.Practice:AddZhuJi(1e9)
  npc.Practice:Up2Disciple(way, 1)
  npc:SetPostion(start)
  npc:AddCommand("MoveTo", {bed})
  local flew, flies, nearest = false, false, far(start, door)
  for _ = 1, 1200 do
    game.run(0.1)
    assert(npc.IsFlying or not flies or not within(npc.Key), way .. " passes through the roof")
    flies = npc.IsFlying
    flew = flew or flies
    assert(far(npc.Key, door) < nearest + 6, way .. " sets out for somewhere else")
    nearest = math.min(nearest, far(npc.Key, door))
    if npc.Key == bed then break end
  end
  assert(flew and npc.Key == bed, way .. " doesn't fly home")
end

-- Who sets out on a journey from within a house walks out of it first.
local traveller = colony.people()[1]
T.PlacesMgr.Instance:UnlockAll()
traveller:SetPostion(bed)
traveller:AddCommand("GoMapExplore", {"Place_BigBamboo", false, 1})
local left = false
for _ = 1, 1200 do
  game.run(0.1)
  assert(not (traveller.IsFlying and within(traveller.Key)), "he takes off inside the house")
  left = traveller.IsFlying
  if left then break end
end
assert(left, "he doesn't fly on his journey")

-- Called back before he has left the map, he stays.
traveller:CheckCommandSingle("GoMapExplore"):FinishCommand()
game.run(2)
assert(colony.job(traveller) ~= "JobLeave2Explore", "he goes on without his order")

-- An island too near for a leap: who leaps wades the last steps.
local island = colony.site(9, 9) + 4 + 4 * size
for _, key in ipairs(colony.cells(island - 3 - 3 * size, 7, 7)) do
  local x, y = key % size - island % size, key // size - island // size
  if math.max(math.abs(x), math.abs(y)) > 1 then map.Terrain:SetTerrain(key, "DepthWater") end
end
game.run(1)
local wader = colony.people()[2]
wader:SetPostion(island - 4)
assert(map:CheckPath(wader.Key, island, T.g_emPathEndMode.OnPos, true, true) <= 0, "one can walk to the island")
wader:AddCommand("MoveTo", {island})
for _ = 1, 200 do
  game.run(0.1)
  if wader.Key == island then break end
end
assert(wader.Key == island, "he runs on the spot at the bank")

-- Now there is water around the hut, too.
local corner = inside - 4 - 4 * size
for _, key in ipairs(colony.cells(corner, 13, 11)) do
  local x, y = key % size - corner % size, key // size - corner // size
  if x < 2 or x > 10 or y < 2 or y > 8 then map.Terrain:SetTerrain(key, "DepthWater") end
end
game.run(1)
wader:SetPostion(start)
wader:AddCommand("MoveTo", {bed})
for _ = 1, 1200 do
  game.run(0.1)
  assert(wader.IsFlying or map.Terrain:GetTerrain(wader.Key).Name ~= "DepthWater", "he wades to a far house")
  if wader.Key == bed then break end
end
assert(wader.Key == bed, "he doesn't get home across the water")
