-- A save may name what is no more: the weapon of a mod that was removed, the thing that a job works at.
local colony = require "colony"
local saves = require "saves"
local T = CS.Tolvaran

local function reload(pattern, replacement, most)
  local name = game.save("whole")
  saves.change(name, pattern, replacement, most)
  game.load(game.adopt(game.file(name)))
end

colony.start{seed = "valley", size = 96, quiet = true}
local fighter = colony.people()[1]
fighter:EquipItem(T.ItemRandomMachine.RandomItem("Item_Spear"))
reload('"N":"Item_Spear"', '"N":"Item_OfAMod"')
fighter = colony.people()[1]
local map = colony.map()
local foe = T.ThingMgr.Instance:AddNpc("Rabbit", map:GetWalkableAround(fighter.Key, 3, true, 1))
for _, npc in ipairs(colony.people()) do npc.JobEngine:ChangeBehaviourEnable(T.g_emBehaviourWorkKind.Hunting, npc == fighter) end
foe:AddCommand("Hunting")
colony.await(200, function() return foe.HealthValue >= 1 and "no blow falls" end, 1)

reload('"N":"Item_OfAMod"', '"N":"Item_Spear"')

-- A hunt whose prey belongs to a mod that is off, and a field whose crop does, keep nobody busy. They go on with the mod.
local field = colony.area("Plant", 4, 2)
field.PlantName = "Wheat"
for i = 0, 3 do
  local ripe = T.ThingMgr.Instance:AddPlantThing(field.m_lisGrids[i], "Wheat", colony.map())
  ripe.GrowProgress, ripe.HarvestProgress = 100, 100
end
local preyId = foe.ID
reload('"Rabbit"', '"Rabbit_OfAMod"')
reload('"Wheat"', '"Crop_OfAMod"')
for _ = 1, 40 do
  game.run(5)
  for _, npc in ipairs(colony.people()) do
    local job = colony.job(npc)
    for _, vain in ipairs{"Hunting", "Fight", "Harvest", "Plant"} do assert(not job:find(vain), job) end
  end
end
reload('"Rabbit_OfAMod"', '"Rabbit"')
reload('"Crop_OfAMod"', '"Wheat"')
colony.await(colony.Day, function()
  local prey = colony.thing(preyId)
  return (prey and not prey.IsDeath and "the hunt doesn't go on") or (colony.count("Item_Wheat") == 0 and "nobody harvests")
end)
T.AreaMgr.Instance:FindAreaByID(field.ID):RemoveAllGrid()

-- The site is gone, with its builder at work.
colony.plan("Well", "Item_RockBrown")
local function builder()
  for _, npc in ipairs(colony.people()) do
    local job = npc.JobEngine.CurJob
    if job and tostring(job:GetCurToil()):find("ToilBuild") then return npc end
  end
end
colony.await(colony.Day, function() return not builder() and "nobody builds" end, 1)
reload('"N":"Well","T":4', '"N":"Well","T":7')
game.run(2)
assert(not builder(), "the work goes on")

-- So is a dish, or a pastime, in the middle of it.
for need, toil in pairs{Food = "ToilEatItem", Fun = "ToilGetFun"} do
  local npc = colony.people()[1]
  if need == "Food" then colony.give("Item_HomeFood", 4, npc.Key) end
  npc.Needs:AddNeedValue(T.g_emNeedType[need], -90)
  local function enjoying()
    for _, one in ipairs(colony.people()) do
      local job = one.JobEngine.CurJob
      if job and tostring(job:GetCurToil()):find(toil) then return one end
    end
  end
  colony.await(colony.Day, function() return not enjoying() and "nobody is at " .. toil end, 0.1)
  game.errors()
  reload(('("Tolvaran.%s",).-("_dn":"SL_Toil".-"nP1":)%%d+'):format(toil),
         '%1"State|F":1,"NpcStoryP|F":0.9,%2999999')
  local who = enjoying()
  if who then who.JobEngine.CurJob:GetDesc() end
  game.run(5)
  game.noErrors()
end

-- A script has written nonsense into people and what they do, and emptied the plan of their day.
local crowd = #colony.people()
local function jobs()
  local all = {}
  for _, npc in ipairs(colony.people()) do all[#all + 1] = npc.JobEngine.CurJob end  -- some look for one
  return all
end
for _, job in ipairs(jobs()) do job.curTolisIndex = -1 end
colony.people()[1].ParentID, colony.people()[2].RaceDefName = 1000000000, ""
T.SchoolMgr.Instance.TimePlanning:Clear()
T.SchoolMgr.Instance.Scores:Clear()
game.load(game.save("nonsense"))
assert(#colony.people() == crowd, "the sect has lost people")
for _, job in ipairs(jobs()) do job:GetDesc() end
game.run(5)
game.noErrors()

-- So has one into where things stand. They stay there.
local function placed(spoil)
  local places = {}
  for kind = T.g_emThingType.Item, T.g_emThingType.Space do
    for _, thing in pairs(T.ThingMgr.Instance:GetThingList(kind) or {}) do
      if thing.AtG then table.insert(places, ("%s at %d"):format(thing.def.Name, thing.Key)) end
      if spoil then spoil(thing) end
    end
  end
  table.sort(places)
  return table.concat(places, "\n")
end
colony.plan("Floor_Wood", "Item_Wood")
for _, spoil in ipairs{function(thing) thing.AtG = false end, function(thing) thing.Key = -1 end} do
  local places = placed(spoil)
  game.load(game.save("nowhere"))
  assert(placed() == places, "things are lost, or elsewhere")
end

-- Older saves hold whoever left in that step. Nobody is lost.
local gone = T.ThingMgr.Instance:AddNpc("Rabbit", colony.home)
gone:PickUp()
gone.FightBody = nil
game.errors()
game.load(game.save("a step too early"))
game.noErrors()

-- An area is damaged, or a mod is gone, and with it a kind of orders, of jobs, of slots or of people: the rest plays on.
require "crowd".area("Storage", 4, 2)
T.ThingMgr.Instance:AddNpc("Rabbit", colony.home):AddCommand("Hunting")
game.run(5)
for _, kind in ipairs{'"_tn":"Tolvaran.AreaStorage"', '"def|P":"Hunting"', '"jobdef|P":"Job%w+"', '{"StorageSpace"', '"def|P":{"N":"NpcBase"'} do
  game.errors()
  reload(kind, (kind:gsub('"[^"]*"$', '"OfAMod"')), 1)
  assert(game.errors():find("OfAMod"), "nobody tells what is lost")
  game.run(20)
end

-- A building whose definition had an error is itself again once that is mended, though the game was saved in between.
local stove = colony.built("Kitchen", "Item_RockBrown", colony.map():GetWalkableAround(colony.home, 9, true, 3))
local stoveId = stove.ID
reload('"N":"Kitchen"', '"N":"Kithcen"')
stove = T.ThingMgr.Instance:FindThingByID(stoveId)
assert(stove and not stove.ProduceMachine, "it stands there without a definition")
game.run(2)
reload('"N":"Kithcen"', '"N":"Kitchen"')
stove = T.ThingMgr.Instance:FindThingByID(stoveId)
assert(stove.def == T.ThingMgr.Instance:GetDef(T.g_emThingType.Building, "Kitchen") and stove.ProduceMachine, "it stays unknown")
game.run(2)

-- A magic is gone with its mod in the middle of a casting: its target is free again, and its caster is who he was.
local cultivators = require "cultivators"
local Flag = T.g_emNpcSpecailFlag
local caster = cultivators.disciple(1, "Gong_10_Huo")
caster.PropertyMgr:ModifierProperty("NpcLingMaxValue", 5000)
caster:AddLing(5000)
local stranger = T.ThingMgr.Instance:AddNpc("Human", caster.Key + 2, colony.map(), T.g_emFightCamp.Friend)
local id, strangerId = caster.ID, stranger.ID
local function speed() return caster.PropertyMgr:GetProperty("LingAbsorbSpeed") end
local function loseMagic(magic)
  reload('"' .. magic .. '"', '"Magic_OfAMod"')
  game.run(5)
  caster, stranger = T.ThingMgr.Instance:FindThingByID(id), T.ThingMgr.Instance:FindThingByID(strangerId)
end
caster:AddCommand("MagicNormal", {{strangerId}, true, "Magic_Bewilder"}).WorkParam3 = "Magic_Bewilder"
colony.await(100, function() return stranger:CheckSpecialFlag(Flag.FLAG_MAGICING) < 1 and "no magic begins" end, 1)
loseMagic("Magic_Bewilder")
for _, flag in ipairs{"FLAG_MAGICING", "FLAG_MAGIC"} do
  assert(stranger:CheckSpecialFlag(Flag[flag]) == 0, flag .. " stays for ever")
end
local before = speed()
local function absorb()
  caster:AddLing(-0.9 * caster.MaxLing)
  caster:AddCommand("AbsorbLing", {caster.Key}).WorkParam3 = "Magic_AbsorbLing_Aoe_1"
  colony.await(100, function() return speed() <= before and "nobody absorbs ling" end, 1)
end
absorb()
loseMagic("Magic_AbsorbLing_Aoe_1")
assert(math.abs(speed() - before) < 0.01, "the magic's effect stays for ever")

-- A mod has made it stronger meanwhile: it takes back what it gave.
absorb()
local magic = T.PracticeMgr.Instance:GetMagicDef("Magic_AbsorbLing_Aoe_1")
magic.Param1 = 10 * magic.Param1
caster:RemoveCommand("AbsorbLing")
colony.await(100, function() return speed() > before and "he goes on" end, 1)
assert(math.abs(speed() - before) < 0.01, "he draws in less ling for ever")

-- Older saves have people whose own seat has no owner. Others sat down on it while they were away.
local seat = colony.built("Cushion", "Item_Wood", caster.Key + 3)
caster:SetPracticePlace(seat)
reload('"Owners":%[' .. caster.ID .. '%]', '"Owners":[]')
caster = T.ThingMgr.Instance:FindThingByID(caster.ID)
assert(caster.MyPractice:CheckOwner(caster), "anybody may take the seat")
reload('"Owners":%[' .. caster.ID .. '%]', '"Owners":[' .. strangerId .. ']')
caster = T.ThingMgr.Instance:FindThingByID(caster.ID)
assert(not caster.MyPractice, "whose seat another has got still counts on it")
