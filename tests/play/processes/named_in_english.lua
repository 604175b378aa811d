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

-- Names that are put together
local rabbit = things:AddNpc("Rabbit", key + 5, map)
colony.await(2000, function()
  for item in colony.each(things:GetThingList(T.g_emThingType.Item)) do
    if item:GetName() == "Rabbit Droppings" then return end
  end
  rabbit.JobEngine:BeginJob(T.JobMgr.Instance:CreateJob("JobAnimalEatFood"))
  return "the rabbit leaves nothing"
end)
T.BreedingMgr.Instance:DoBirthNewAnimalEgg("Duck", key + 7, "Item_BroodEgg")
local grave = colony.built("Tomb", "Item_WoodBlock", colony.cells(colony.site(3, 3), 3, 3)[5])
rabbit:ChangeToCorpse()
rabbit:AddCommand("BuryMe", {grave})
colony.await(900, function() return not grave:GetName():find("Rabbit") and "nobody buries the rabbit" end)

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
local guests = {}  -- their treasures have names of their own
for npc in colony.each(things.NpcList) do guests[#guests + 1] = npc.IsSmartRace and not npc.IsPlayerThing and npc or nil end
for _, guest in ipairs(guests) do things:RemoveThing(guest) end
game.run(1)  -- until then the save has their methods
game.save("english")
