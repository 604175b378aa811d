-- Who flies home comes down at the door and walks in; who leaps goes straight towards it.
local colony = require "colony"
colony.start{seed = "valley", size = 96}
local T = CS.Tolvaran
local Type, things, map, size = T.g_emThingType, T.ThingMgr.Instance, colony.map(), colony.size
T.GameMain.Instance.NoEvent = true

local inside = colony.hut("Item_Wood")
for _, key in ipairs(colony.cells(inside - size - 1, 7, 5)) do
  local plant, building = map.Things:GetThingAtGrid(key, Type.Plant), map.Things:GetThingAtGrid(key, Type.Building)
  if plant then things:RemoveThing(plant) end
  if building then building:BuildFinish() end
end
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
  local flew, nearest = false, far(start, door)
  for _ = 1, 1200 do
    game.run(0.1)
    if npc.IsFlying then
      flew = true
      assert(not within(npc.Key), way .. " passes through walls and roof")
    end
    assert(far(npc.Key, door) < nearest + 6, way .. " sets out for somewhere else")
    nearest = math.min(nearest, far(npc.Key, door))
    if npc.Key == bed then break end
  end
  assert(flew and npc.Key == bed, way .. " doesn't fly home")
end
