-- Books found on the roads teach all that a secret art can: recipes, talismans, spells, places, buildings, meals.
local colony = require "colony"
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
teaches("Book_GreenVine", function() return npc.FightBody:HasFightSkill("Art_VineSnare") end)
teaches("Book_Roads", function() return not T.PlacesMgr.Instance:IsLocked("Place_CentralPlains4") end)
assert(T.MapStoryMgr.Instance:HasSecret(1), "nobody knows where the herb gatherer is")
teaches("Book_Lantern", function() return T.SchoolMgr.Instance:IsBuildingInUnLockList("Lantern_Everlasting") end)
teaches("Book_Appraisal", function() return npc:HasSpecialFlag(T.g_emNpcSpecailFlag.FLAG_SEE_UNKNOW_AUCTION) end)
teaches("Book_BeastMeals", function() return T.LingShouMgr.Instance.knowFoods:Contains("Item_Mushroom") end)
assert(not practice:CheckCanLearnEsoteric("Book_SpringWater", nil, false), "fire and water live together")
assert(practice:CheckCanLearnEsoteric("Book_Edges", nil, false), "the second volume stays shut")
assert(not practice:CheckCanLearnEsoteric("Book_TwinSoul", nil, false), "a book for gods is open to everybody")

-- One book costs a man his genitals.
local man
for _, one in ipairs(colony.people()) do man = man or one.Sex == T.g_emNpcSex.Male and one end
if man then
  man.Practice:LearnEsotericaEx("Book_NoDust", 0, 3, false)
  assert(colony.count("Item_Baobeier") == 1 and man.BodyData:GetPart("Genitals") == nil or
         man.BodyData:GetPart("Genitals").Integrity <= 0, "he has parted with nothing")
end

-- Who has read this book lets it rain on a field, and feeds a stove with ling. It rains once for all cells, also after
-- a load.
teaches("Book_Fields", function() return practice:CheckMagic("Magic_FieldRain") end)
local map = colony.map()
local function cast(magic, targets, areThings)
  npc:AddLing(npc.MaxLing)
  npc:AddCommand("MagicNormal", {targets, areThings, magic}).WorkParam3 = magic
end
local plants = map.Things:GetTypeThing(T.g_emThingType.Plant)
local plant = plants[0]
for i = 1, plants.Count - 1 do
  local function far(one) return T.GridMgr.Inst:Distance(one.Key, npc.Key) end
  if far(plants[i]) < far(plant) then plant = plants[i] end
end
T.World.Instance.HasTeacher = true  -- he would come after loading, and clear the ground where he lands
cast("Magic_FieldRain", {plant.Key}, false)
game.load(game.save("rain"))
npc, plant = T.ThingMgr.Instance:FindThingByID(npc.ID), T.ThingMgr.Instance:FindThingByID(plant.ID)
colony.await(900, function() return plant.GrowAddP == 0 and "no rain" end)
local stove = colony.built("DanStove", "Item_RockBrown")
local ling = stove.LingV
cast("Magic_ChargeStove", {stove.ID}, true)
colony.await(900, function() return stove.LingV < ling + 100 and "the stove gets no ling" end)

-- A tame animal begins to think, unless its teacher is beside himself.
local beast = T.ThingMgr.Instance:AddNpc("Rabbit", colony.home, colony.map(), T.g_emFightCamp.Player)
beast:ChangeToBreedingAnimal(T.g_emFightCamp.Player)
npc:AddLing(npc.MaxLing)
local power = T.NpcMagicBnt.GetBntData("Magic_OpenMind", npc)
local distress = npc:AddModifier("NegativeTime")
assert(not power:CheckEnable(npc), "he teaches, beside himself")
distress:Kill()
game.run(1)
assert(power:CheckEnable(npc))
cast("Magic_OpenMind", {beast.ID}, true)
colony.await(900, function() return not beast.A2H and "the rabbit doesn't think" end)

-- Five small powers for the road and the building site
teaches("Book_Road", function() return practice:CheckMagic("Magic_FoldEarth") end)
teaches("Book_Builders", function() return practice:CheckMagic("Magic_Restore") end)
map = colony.map()
local rocks, rock = map.Things:GetTypeThing(T.g_emThingType.Plant), nil
for i = 0, rocks.Count - 1 do
  local one = rocks[i]
  local mined = one.def.Name == "RockBrown" and map:CheckPath(npc.Key, one.Key, T.g_emPathEndMode.Touch, true, true) > 0
  if mined and (not rock or T.GridMgr.Inst:Distance(one.Key, npc.Key) < T.GridMgr.Inst:Distance(rock.Key, npc.Key)) then rock = one end
end
local stones = colony.count("Item_RockBrown")
cast("Magic_SplitRock", {rock.ID}, true)
colony.await(900, function() return (rock.IsValid or colony.count("Item_RockBrown") <= stones) and "the rock is whole" end)

stove:AddHealth(-stove.MaxHp / 2)
cast("Magic_Restore", {stove.ID}, true)
colony.await(900, function() return stove.Hp < stove.MaxHp and "the stove is still damaged" end)

local Need, friend = T.g_emNeedType, colony.people()[2]
friend.Needs:AddNeedValue(Need.Food, -60)
friend.Needs:AddNeedValue(Need.Water, -60)
cast("Magic_StillHunger", {friend.ID}, true)
colony.await(900, function()
  return (friend.Needs:GetNeedValue(Need.Food) < 90 or friend.Needs:GetNeedValue(Need.Water) < 90) and "he is hungry"
end, 1)

local far = map:GetWalkableAround(npc.Key, 30, true, 7)
cast("Magic_FoldEarth", {far}, false)
colony.await(60, function() return T.GridMgr.Inst:Distance(npc.Key, far) > 2 and "he is still far" end, 1)

local bed = colony.site(3, 3) + 1 + map.Size
map.Spread:AddFireAtKey(bed, 5)
assert(map.Spread:GetSpreadPower(bed, T.g_emSpreadKind.Fire) > 0)
cast("Magic_QuenchFire", {bed + 2}, false)
colony.await(60, function() return map.Spread:GetSpreadPower(bed, T.g_emSpreadKind.Fire) > 0 and "it burns" end, 1)

-- A thing that has awakened becomes one of the sect.
teaches("Book_Forms", function() return practice:CheckMagic("Magic_GiveForm") end)
local stone = map:DropItems("Item_RockBrown", nil, 1, colony.home)[0]
assert(T.TongLingMgr.Instance:SetItemLife(stone.ID, false))
local members = #colony.people()
cast("Magic_GiveForm", {stone.ID}, true)
colony.await(900, function() return #colony.people() == members and "the stone stays a stone" end)

-- Who has no book to study doesn't begin.
local reader = colony.people()[2]
reader.Practice:Up2Disciple("Gong_1_Shui")
for _ = 1, 8 do
  reader.JobEngine:BeginJob(T.JobMgr.Instance:CreateJob("JobFeelEsoterica"))
  game.run(1)
  assert(colony.job(reader) ~= "JobFeelEsoterica", "a study without a book")
end
