-- Some saves have lost spirit stones to a fault. Here are five, with our apologies.
local T = CS.Tolvaran
local map = T.World.Instance.map
map:DropItems("Item_LingStone", nil, 5, map.BornCenter)
T.Stage.Get():ShowTip(T.TFMgr.Get("{0}×{1}", {T.ThingMgr.Instance:GetDef(T.g_emThingType.Item, "Item_LingStone").ThingName, 5}))
