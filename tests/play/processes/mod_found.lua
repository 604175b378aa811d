-- A new mod is found and does nothing until the player switches it on; mod_used.lua goes on.
local T = CS.Tolvaran
local mods = T.ModsMgr.Instance
local mod = assert(mods:FindMod("Lantern, red", "", false), "the mod isn't found")
assert(not mod.IsActive and mods.Mods.Count == 0)
game.new{}
assert(not T.ThingMgr.Instance:GetDef(T.g_emThingType.Item, "Item_LampOil", false), "its things are loaded")
assert(not game.lua("return GameMain:GetMod('Lantern') ~= nil"), "its script runs")
mod.Enable = true
mods:SaveWorkShopInfos()
