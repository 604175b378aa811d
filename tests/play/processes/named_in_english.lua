-- An English sect, which named_in_chinese.lua goes on with
local colony = require "colony"
local T = CS.Tolvaran
colony.start{seed = "valley", size = 96}
local things, map, key = T.ThingMgr.Instance, colony.map(), colony.people()[1].Key
assert(things:AddBuildingThing(key + 2, "Workbench", map, "Item_WoodBlock"):GetName() == "Wooden workbench")
things:AddBuildingThing(key - 3, "Workbench", map, "Item_WoodBlock"):SetName("Old Faithful")
things:AddSysEsotericaItem(key, "Book_Fields", map)
map:DropItem(T.PracticeMgr.Instance:RandomSpellItem("", T.PracticeMgr.Instance:RandomSpellName(), 1), key)
colony.people()[1]:SetName("")  -- a script takes a nickname away

-- A spirit beast's core, and formations
local hound = things:AddNpc("LsDog", key + 6, map, T.g_emFightCamp.Player)
hound:MakeSelfToLingShou()
local core
for _, item in pairs(hound.Bag.m_lisItems) do core = core or item:GetName() == "Inner core" end
assert(core)
local formations, learned = T.ZhenMgr.Instance, colony.people()[2]
learned.Practice:Up2Disciple("Gong_1_Shui", 0)
learned.Practice:LearnEsotericaEx("Esoterica_Zhen_ChartCarps", 0, false)
for id in pairs(formations.m_mapZhenShape) do formations:CreateZhenScheme(id) end
game.save("english")
