-- What the buildings of a god's city and of a branch give, and insights in treasures, is taken back with them, also if a
-- mod has changed that meanwhile or has gone with them. So are the years of effects and traits, and
-- what clothes give.
local cultivators, gods, mods, regions = require "cultivators", require "gods", require "mods", require "regions"
local T = CS.Tolvaran
local POINT, WONDER = regions.POINT, regions.WONDER

-- "Own" has the game's things once more under names of its own; "Rich" lets the game's give more.
local own, rich = {}, {}
local function file(name, ofOwn, ofRich)
  local text = mods.read(name)
  own["Settings/" .. name:gsub("(.*/)", "%1own_")] = ofOwn(text)
  rich["Settings/" .. name] = ofRich(text)
end
local function times(factor, ...)
  local patterns = {...}
  return function(text)
    for _, pattern in ipairs(patterns) do
      text = text:gsub(pattern, function(before, number) return before .. ("%g"):format(number * factor) end)
    end
    return text
  end
end
local function renamed(...)
  local beginnings = {...}
  return function(text)
    for _, beginning in ipairs(beginnings) do text = text:gsub(beginning, "%0My") end
    return text
  end
end
file("Practice/GodPractice/City/buildings.xml",
  function(text) return renamed '"GodCity_' (text:gsub('<Def Name="GodCityBuilding_SYSLOST">.-</Def>', "")) end,
  times(3, "(<Population>)(%d+)", '(fParam1=")([%d.]+)'))
file("Practice/GodPractice/Guard/guardians.xml",
  function(text) return renamed('"GodGuard_', "<Modifier>GodGuard_") (text:gsub('<Def Name="GodGuard_SYSLOST">.-</Def>', "")) end,
  function(text) return text:gsub("God_Flood", "God_StarFall"):gsub("<Magic>Magic_God_Rain</Magic>", "") end)
file("Modifiers/gods.xml",
  function(text)
    local list = {}
    for each in text:gmatch '<Modifier Name="God%a+_.-</Modifier>' do list[#list + 1] = each end
    return "<ModifierDefs><List>" .. renamed('Name="GodCity_', 'Name="GodGuard_', 'Parent="GodCity_', 'Parent="GodGuard_')(
      table.concat(list)):gsub('li Name="GodCity_My', 'li Name="GodCity_') .. "</List></ModifierDefs>"
  end,
  function(text) return text:gsub('<Modifier Name="God%a+_.-</Modifier>', times(2, '(AddV=")(%-?[%d.]+)')) end)
for _, kind in ipairs{"sites", "wonders"} do
  file("Outspread/Build/" .. kind .. ".xml", renamed('Name="Build_', 'Name="Wonder_', 'Parent="Build_', 'Parent="Wonder_'),
    times(4, "(<MaxMemberCount>)(%d+)", "(<MaxStorageSize>)(%d+)", "(<BuyPriceReduce>)(%d+)", "(<FriendPoint>)(%d+)",
      "(<AttractiveAdd>)(%d+)", "(<FaithSpeed>)(%d+)"))
end
file("Practice/FabaoHelian/insights.txt",
  function(text) return text:gsub("\n%-1\t[^\n]*", ""):gsub("\n(%d)", "\n700%1") end,
  function(text) return text:gsub("\n(%d+\t%a+\t%a+\t%a+\t\t%d+)", "\n%10") end)
local function same(text) return text end
file("Outspread/Disaster/disasters.xml", renamed '<Def Name="', same)
file("Trade/GoodPool/auctions.xml", renamed '<Def Name="', same)
rich["Settings/Esoterica/gongs.xml"] = mods.read "Esoterica/gongs.xml":gsub("Art_Ling", "Art_Breath")
rich["Settings/Npc/Race/spirits.xml"] = mods.read "Npc/Race/spirits.xml":gsub("BornSkill_Bear", "BornSkill_Wolf")
mods.make("Own", own)
mods.make("Rich", rich)

local npc, god = gods.begin()
gods.found(npc, 480000)
for _ = 1, 40 do god:AddCellWill() end
local relic = T.ItemRandomMachine.RandomFabao(T.g_emItemLable.FightFabao)
npc.map:DropItem(relic, npc.Key)
npc:SetSpecialFlag(T.g_emNpcSpecailFlag.GodFabaoID, relic.ID)
regions.settle("FertileField")
local wearer = cultivators.disciple(1, "Gong_8_Jin")
local godId, wearerId = npc.ID, wearer.ID

local mgr, region
local function load(save, ...)
  mods.use(...)
  game.load(save)
  game.run(7)  -- until gods take up their work
  npc, wearer = T.ThingMgr.Instance:FindThingByID(godId), T.ThingMgr.Instance:FindThingByID(wearerId)
  god, mgr = npc.Practice.GodPracticeData, regions.manager()
  region = mgr:GetRegion("FertileField")
end

local function gifts()
  local trade = T.TradeMgr.Instance
  local values = {
    people = god.CostPopulation, relic = god.GodFabaoRateAdd, labels = god.GodFabaoLables.Count,
    abilities = T.ThingMgr.Instance:FindThingByID(relic.ID).Fabao.AbilityDatas.Count, statues = god.StatueCount,
    guardians = god.GuardEffectAddV, skills = npc.FightBody.Skills.Count, magics = npc.Practice.Magics.Count,
    members = region.UnionData.MaxMember, store = region.MaxStorageSize, attraction = region.AttractiveScale,
    faith = region.FaithCollectSpeedAddp, prices = trade:GetBuyPriceReduce(),
    friends = trade.SchoolTrade.FreeGlobalFriendPoint, buildSkills = region.BuildSkill and region.BuildSkill.Count or 0,
    ling = wearer:GetProperty("NpcLingMaxValue"),
  }
  for _, name in ipairs{"GodCity_MaxResident", "GodCity_PracticeEffect", "GodCity_MaxCoreBeliever", "GodPractice_LingConvert",
                        "NpcFight_ShieldConversionRateAddP", "NpcFight_SpellPowerAddP", "MaxAge"} do
    values[name] = npc:GetProperty(name)
  end
  return values
end
local function check(expected, when)
  local wrong = {}
  for name, value in pairs(gifts()) do
    if math.abs(value - expected[name]) > 1e-3 * math.max(1, math.abs(expected[name])) then
      wrong[#wrong + 1] = ("%s %g, not %g"):format(name, value, expected[name])
    end
  end
  table.sort(wrong)
  assert(#wrong == 0, when .. ": " .. table.concat(wrong, ", "))
end

local Sites = {"Granary", "Hostel", "Stage", "Lecture"}
local function build(my)
  gods.fill(god)
  for _, building in pairs(god.Buildings) do
    if building.name:find "Niche" then
      god:UnLockGodGuard("GodGuard_" .. my .. (building.id % 2 == 0 and "Tiger" or "River"))
      god:SetGodGuard(building, god.GuardMID)
    end
  end
  local function put(where, index, kind, name)
    where:SetWaitBuild(index, kind, name)
    mgr:FinishWait(where, index, kind)
  end
  for i, name in ipairs(Sites) do put(region, i, POINT, "Build_" .. my .. name) end
  put(regions.settle("HuCity"), 0, WONDER, "Wonder_" .. my .. "Fair")
  local sword = T.ItemRandomMachine.RandomFabao(T.g_emItemLable.FightFabao, 5, 5, 1, "Item_Sword", "Item_IronBlock", 5)
  sword:InitHelian(wearer, T.FabaoHeLianMgr.GetFabaoHelianData(my == "" and 1 or 7001), "")
  wearer:EquipItem(sword)
  game.run(1)
end
local function takeDown()
  god:RemoveAllBuilding()
  for i = 1, #Sites do assert(mgr:SetBuild(region, i, POINT, nil)) end
  T.ThingMgr.Instance:RemoveThing(mgr:GetRegion("HuCity").UnionData.Agent)
  mgr:ResetRegion("HuCity")  -- no wonder is taken down by itself
  wearer.Equip:UnEquipItem(wearer.Equip:GetHelianThings(wearerId)[0], true)
  game.run(1)
end

local bare = game.save("bare")
load(bare)
local nothing, of = gifts(), {}
for _, mod in ipairs{"", "Rich"} do
  load(bare, mod)
  build("")
  of[mod] = {gifts = gifts(), save = game.save("with" .. mod)}
end
for _, case in ipairs{{"", ""}, {"", "Rich"}, {"Rich", ""}} do
  local before, now = table.unpack(case)
  load(of[before].save, now)
  check(of[now].gifts, ("built with '%s', loaded with '%s'"):format(before, now))
  takeDown()
  check(nothing, ("built with '%s', taken down with '%s'"):format(before, now))
end

load(bare, "Own")
build("My")
region:SetWaitBuild(0, POINT, "Build_MyFarm")  -- it would be done by now
local all, save = gifts(), game.save("own")
load(save)
check(all, "without the mod")
assert(region:GetWaitingBuild(0, POINT), "what was being built is lost")
save = game.save("off")
takeDown()
check(nothing, "taken down without the mod")
load(save, "Own")
check(all, "with the mod again")
assert(region:GetBuild(0, POINT) == "Build_MyFarm", "it is never done")
takeDown()
check(nothing, "taken down with the mod again")

-- The price of what is being built, relief in a disaster, and a lot that is paid for
load(bare, "Own")
local goods = require("invariants").countGoods
mgr:AddBuildUnlockFlag(region, "Build_MyFarm", 1)
assert(mgr:AddBuild(region, 0, "Build_MyFarm", POINT, true))
mgr:StartDisaster(region, "MyEarthQuake", "")
assert(region.UnlockPolicy:ContainsKey "Policy_Relief")
local function news() return T.MapStoryMgr.Instance:GetSecretsByPlace("Place_FertileField").Count end
assert(news() == 1)
local lot = T.AuctionItem()
lot.goolpool = "MyAuctionPills"
wearer:AddAuctionItems({lot})

load(game.save "with all")
local wood = goods().Item_Wood or 0
mgr:CancelWaitBuild(region, 0, POINT)
assert((goods().Item_Wood or 0) > wood, "what was paid for the farm is lost")
wearer:DropAuctionItems()

load(game.save "with none", "Own")
assert(not region.Disaster and not region.UnlockPolicy:ContainsKey "Policy_Relief", "relief is given for good")
assert(news() == 0, "a place is told to be in need for good")
wearer:DropAuctionItems()
assert(goods().Item_Dan_Ling == 1, "what he has paid for is lost")

-- An art that a treasure lends, and the skill of an animal's shape
load(bare)
local bear = T.ThingMgr.Instance:AddNpc("Bear", npc.Key, npc.map, T.g_emFightCamp.Player)
bear:QiZhi()
local demon = T.HumanoidEvolutionMgr.Instance:CreateA2HNpc(bear, "Xiong", "Da")
demon.Practice:Up2Disciple("Gong_8_Jin")
demon.AnimalHumanFrom.state = 2
demon:SetAnimalHumanBodyType(2)
demon:SetAnimalHumanBodyType(0)
assert(demon.FightBody.Skills:ContainsKey "BornSkill_Bear")
local demonId, art = demon.ID, T.EsotericaMgr.Instance:GetSysEsoterica("Esoterica_Shui_Ling", true).Name
local sword = T.ItemRandomMachine.RandomFabao(T.g_emItemLable.FightFabao, 5, 5, 1, "Item_Sword", "Item_IronBlock", 5)
sword:InitHelian(wearer, T.FabaoHeLianMgr.GetFabaoHelianData(14), art)
wearer:EquipItem(sword)
game.run(1)
local function has(effect) return wearer.PropertyMgr:HasModifier(effect) end
assert(has "Art_Ling")
load(game.save("lent"), "Rich")
assert(has "Art_Breath" and not has "Art_Ling", "the treasure lends what its art has taught")
wearer.Equip:UnEquipItem(wearer.Equip:GetHelianThings(wearerId)[0], true)
game.run(1)
assert(not has "Art_Breath")
demon = T.ThingMgr.Instance:FindThingByID(demonId)
demon:SetAnimalHumanBodyType(2)
assert(not demon.FightBody.Skills:ContainsKey "BornSkill_Bear", "a person has an animal's skill")

-- An effect gives the years that its mod says now. While that is off, effects and traits go on giving theirs, until they end.
local function brew(years)
  mods.make("Tea", {
    ["Settings/Modifiers/it.xml"] = ([[<ModifierDefs><List><Modifier Name="LongTea" Parent="Lasting">
      <Properties><li Name="MaxAge" AddV="%d"/></Properties></Modifier></List></ModifierDefs>]]):format(years),
    ["Settings/Npc/Features/it.xml"] = [[<FeatureDefs><List><Feature Name="TeaElder">
      <ModifierDef><Properties><li Name="MaxAge" AddV="200"/></Properties></ModifierDef></Feature></List></FeatureDefs>]],
  })
end
local function expectYears(expected, when)
  assert(math.abs(wearer.MaxAge - expected) < 0.1, ("%s he lives for %g years, not %g"):format(when, wearer.MaxAge, expected))
end
brew(500)
load(bare, "Tea")
local natural = wearer.MaxAge
wearer:AddModifier "LongTea"
wearer.PropertyMgr:AddFeature "TeaElder"
game.run(1)
expectYears(natural + 700, "with tea")
save = game.save "tea"
brew(50)
load(save, "Tea")
expectYears(natural + 250, "since the tea is weaker")
wearer.PropertyMgr.Age = natural + 100
load(game.save "old")
expectYears(natural + 250, "without the mod")
load(game.save "older")
wearer.PropertyMgr.Age = 20
wearer:RemoveModifier "LongTea"
wearer.PropertyMgr:RemoveFeature "TeaElder"
game.run(1)
expectYears(natural, "after tea and trait")

-- Clothes that are worn give what their definition says now. Only the years stay, until they are taken off.
local hat = mods.read "ThingDef/Items/wardrobe.xml":match '<ThingDef Name="Item_FeltHat".-</ThingDef>'
local function sew(gifts)
  mods.make("Hats", {
    ["Settings/ThingDef/it.xml"] = "<ThingDefs><List>" .. hat:gsub("<ModPath>felthat</ModPath>", "%0" .. gifts) .. "</List></ThingDefs>",
    ["Settings/Modifiers/it.xml"] = [[<ModifierDefs><List>
      <Modifier Name="Farmer" Parent="Lasting"/><Modifier Name="Builder" Parent="Lasting"/></List></ModifierDefs>]],
  })
end
load(bare)
natural = wearer.MaxAge
local function speed() return wearer:GetProperty "ConstructionSpeed" end
local plain = speed()
wearer:EquipItem(T.ItemRandomMachine.RandomItem "Item_FeltHat", T.g_emEquipType.Hat)
save = game.save "hat"
local Treasures = "<li><name>NpcFight_FabaoNum</name><addv>3</addv></li>"
sew("<Modifier>Farmer</Modifier><EquptData><li><name>ConstructionSpeed</name><addp>3</addp></li>" .. Treasures .. "</EquptData>")
load(save, "Hats")
assert(speed() > 2 * plain and has "Farmer", "who wears such a hat already has nothing of the mod")
local Second = T.g_emEquipType.AtkFabao2
wearer:EquipItem(T.ItemRandomMachine.RandomFabao(T.g_emItemLable.FightFabao, 5, 5, 1, "Item_Sword", "Item_IronBlock", 5), Second)
wearer.Equip:ReactiveAllDefEquipData()
assert(wearer:GetEquip(Second), "a new stage takes the treasure that the hat allows")
save = game.save "farmer"
sew("<Modifier>Builder</Modifier><EquptData><li><name>MaxAge</name><addv>900</addv></li>" .. Treasures .. "</EquptData>")
load(save, "Hats")
assert(wearer:GetEquip(Second), "a changed hat takes the treasure that it still allows")
assert(speed() == plain and has "Builder" and not has "Farmer", "a hat gives what a former version says")
local years = wearer.MaxAge
assert(years > natural + 400)
wearer.PropertyMgr.Age = natural + 100
load(game.save "builder")
load(game.save "plain")
expectYears(years, "without the mod")
wearer.PropertyMgr.Age = 20
wearer.Equip:UnEquipItem(wearer.Equip:GetEquip(T.g_emEquipType.Hat), true)
game.run(1)
expectYears(natural, "without the hat")
