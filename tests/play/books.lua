-- Books found on the roads teach all that a secret art can: recipes, talismans, spells, places, buildings, meals.
local colony = dofile((debug.getinfo(1, "S").source:match("@(.*/)") or "") .. "support/colony.lua")
local T = CS.Tolvaran
colony.start{seed = "valley", size = 96}
local npc, arts = colony.people()[1], T.EsotericaMgr.Instance
local practice = npc.Practice
practice:AddZhuJi(1e9)
practice:Up2Disciple("Gong_1_Shui", 5)
game.run(5)

local finds = {}
local cache = T.MapStoryMgr.Instance:GetStoryDef("BaseFillingStory").ItemCache
for i = 0, cache.Count - 1 do finds[cache[i].ThingDef] = true end

local function teaches(book, has)
  assert(finds[book], book .. " is found nowhere")
  assert(not has(), book .. " has nothing new")
  practice:LearnEsotericaEx(book, 0, 3, false)
  assert(has(), book .. " teaches nothing")
end
teaches("Book_Essence", function() return practice.DanFormulas:Contains("Dan_JingYuan") end)
teaches("Book_Vessels", function() return practice.FabaoFormulas:Contains("Formula_Mirror") end)
teaches("Book_BloodScript", function() return practice.Spells:Contains("Spell_TempLow2") end)
teaches("Book_PalmThunder", function() return npc.FightBody:HasFightSkill("Art_PalmThunder") end)
teaches("Book_Roads", function() return not T.PlacesMgr.Instance:IsLocked("Place_CentralPlains4") end)
teaches("Book_Lantern", function() return T.SchoolMgr.Instance:IsBuildingInUnLockList("Lantern_Everlasting") end)
teaches("Book_Appraisal", function() return npc:HasSpecialFlag(T.g_emNpcSpecailFlag.FLAG_SEE_UNKNOW_AUCTION) end)
teaches("Book_BeastMeals", function() return T.LingShouMgr.Instance.knowFoods:Contains("Item_Mushroom") end)
assert(not practice:CheckCanLearnEsoteric("Book_SpringWater", nil, false), "fire and water live together")
assert(practice:CheckCanLearnEsoteric("Book_Edges", nil, false), "the second volume stays shut")
assert(not practice:CheckCanLearnEsoteric("Book_TwinSoul", nil, false), "a book for gods is open to everybody")

-- One of them asks a man to part with something first.
local man
for _, one in ipairs(colony.people()) do man = man or one.Sex == T.g_emNpcSex.Male and one end
if man then
  man.Practice:LearnEsotericaEx("Book_NoDust", 0, 3, false)
  assert(colony.count("Item_Baobeier") == 1 and man.BodyData:GetPart("Genitals") == nil or
         man.BodyData:GetPart("Genitals").Integrity <= 0, "he has parted with nothing")
end
