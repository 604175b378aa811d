-- Ten spirit stones, where the sect was founded
local map = CS.Tolvaran.World.Instance.map
map:DropItems("Item_LingStone", nil, 10, map.BornCenter)
