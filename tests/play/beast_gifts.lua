-- Each beast that can be adopted learns its skill and its magic as it grows, and can use both.
local colony = require "colony"
local T = CS.Tolvaran
for _, case in ipairs{
  {race = "LsDog", skill = "Ls_Howl", magic = "Magic_BuildMine"},
  {race = "LsFox", skill = "Ls_FoxFire", magic = "Magic_PlantGrowUp_1", onPlant = true},
  {race = "LsXuanWu", skill = "Ls_ColdSpring", magic = "Magic_PrayForRain_1"},
} do
  colony.start{seed = "valley", size = 96, quiet = true}
  local things, beasts = T.ThingMgr.Instance, T.LingShouMgr.Instance
  things:AddNpc(case.race, colony.site(1, 1), colony.map(), T.g_emFightCamp.None):AddCommand("MoveToTakeLc")
  colony.await(300, function() return not beasts:GetRaceLs(case.race) and "nobody adopts " .. case.race end, 2)
  local beast = beasts:GetRaceLs(case.race)
  beast.LsInfo.GrowPercent = 100
  for _, gift in ipairs{"ShuFa", "LingZhi", "QiGan"} do beast.LsInfo:AddP(beast, gift, 60) end
  game.run(1)
  beast:AddLing(beast.MaxLing)

  assert(beast.Practice:CheckMagic(case.magic), case.race .. " hasn't learnt its magic")
  local order = T.PracticeMgr.Instance:GetMagicDef(case.magic).CMD
  if case.onPlant then
    local wheat = things:AddPlantThing(colony.site(1, 1, true), "Wheat", colony.map())
    beast:AddCommand(order, {wheat}).WorkParam3 = case.magic
  else
    T.NpcMagicBnt.GetBntData(case.magic, beast).Act(beast, nil)
  end
  assert(beast:CheckCommandSingle(order))
  local lowest = beast.LingV
  colony.await(300, function()
    lowest = math.min(lowest, beast.LingV)
    return beast:CheckCommandSingle(order) and case.race .. " doesn't cast its magic: " .. colony.job(beast)
  end, 1)
  assert(lowest < beast.MaxLing - 50, case.magic .. " costs nothing")

  local wolf = things:AddNpc("Wolf", beast.Key + 3, colony.map(), T.g_emFightCamp.Enemy)
  local function train(exp)
    for _, way in ipairs{"ESkill", "FSkill"} do beasts:SetActionWeight(beast, way, exp) end
  end
  local function cast() return beast.FightBody.Skills[case.skill] > 0 end
  train(0)
  beast:FightWith(wolf)
  game.run(3)
  assert(not cast(), "an untrained beast casts by itself")
  local deeds = beasts:GetLsData(beast).happens
  assert(deeds[deeds.Count - 1].action == "FSkill", "it can't be praised for its fight")
  train(100)
  colony.await(30, function()
    if not beast.FightBody.IsFighting then beast:FightWith(wolf) end  -- it had laid it low
    return not cast() and case.skill .. " is never cast"
  end, 1)
  game.noErrors()
end

-- In a mod's evening any training brings the skill. Without the mod the beast has what it has trained for.
local mods = require "mods"
mods.make("Gifts", {["Settings/LingShou/Extra/gifts.xml"] =
  mods.read "LingShou/Extra/levels.xml":gsub("<li><MaxV>20</MaxV></li>", "")})
colony.start{seed = "valley", size = 96, quiet = true}
T.ThingMgr.Instance:AddNpc("LsFox", colony.site(1, 1), colony.map(), T.g_emFightCamp.None):AddCommand("MoveToTakeLc")
local function fox() return T.LingShouMgr.Instance:GetRaceLs("LsFox") end
colony.await(300, function() return not fox() and "nobody adopts it" end, 2)
local function hasSkill() return fox().FightBody.Skills:ContainsKey("Ls_FoxFire") end
mods.use("Gifts")
game.load(game.save("before"))
fox().LsInfo:AddP(fox(), "ShuFa", 1)
assert(hasSkill(), "the mod changes nothing")
mods.use()
game.load(game.save("evening"))
assert(not hasSkill(), "it keeps what it hasn't trained for")

-- It goes on eating what the player has chosen for it, whatever other kinds of food there are.
local heads = mods.read("LingShou/FoodType/kinds.txt"):match("^[^\n]*\n")
for _, kind in ipairs{"Acorns", "Bones"} do
  mods.make(kind, {["Settings/LingShou/FoodType/it.txt"] = heads .. ("%s\t%s\t%s\n"):format(kind, kind, kind)})
end
local function eats()
  local kinds, place = T.LingShouMgr.Instance:GetAllFoodType(), fox().LsInfo.EatTypeIdx
  return place >= 0 and kinds[place]
end
mods.goOnWith("Acorns", "Bones")
fox().LsInfo.EatTypeIdx = T.LingShouMgr.Instance:GetAllFoodType():IndexOf("Bones")
for _, evening in ipairs{{"Bones"}, {"Acorns"}, {"Acorns", "Bones"}} do
  mods.goOnWith(table.unpack(evening))
  assert(eats() == (evening[#evening] == "Bones" and "Bones"), "it eats something else")
end
