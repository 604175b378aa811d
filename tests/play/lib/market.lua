-- A trade area with goods in it.
local crowd = require "crowd"
local T = CS.Tolvaran
local market = {}

local function cells()
  local areas = T.AreaMgr.Instance:GetAreas("Trade")
  return (areas and areas.Count > 0 and areas[0] or crowd.area("Trade", 3, 6)).m_lisGrids
end
local function itemAt(key) return T.World.Instance.map.Things:GetThingAtGrid(key, T.g_emThingType.Item) end

function market.put(name, count)
  local map, stack = T.World.Instance.map, T.ThingMgr.Instance:GetDef(T.g_emThingType.Item, name).MaxStack
  for _, key in pairs(cells()) do
    if count > 0 and not itemAt(key) then
      map:DropItem(T.ThingMgr.Instance:AddItemThing(0, name, map, math.min(count, stack), false), key)
      count = count - stack
    end
  end
  assert(count <= 0, "the trade area is full")
end

function market.count(name)
  local count = 0
  for _, key in pairs(cells()) do
    local item = itemAt(key)
    if item and item.def.Name == name then count = count + item.Count end
  end
  return count
end

return market
