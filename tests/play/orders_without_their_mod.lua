-- While a mod is off, orders rest that would use up its things, or teach its arts, for nothing; they are done once it is
-- back. A promise of its kind isn't broken meanwhile, and who is away in one of its stories comes home.
local mods, colony, T = require "mods", require "colony", CS.Tolvaran

mods.make("Slow", {
  ["Scripts/it.lua"] = [[
    local Slow = GameMain:NewMod("Slow")
    function Slow:Sat() sat = (sat or 0) + 1 end
    function Slow:Given(wood) given = wood.def.Name end
  ]],
  ["Settings/CommandDef/it.xml"] = [[<CommandTypes><List><CommandType Name="SlowGift" Class="CommandMoveThingTo">
    <SParam>GameMain:GetMod("Slow"):Given(moveItem)</SParam></CommandType></List></CommandTypes>]],
  ["Settings/ThingDef/it.xml"] = [[<ThingDefs><List>
    <ThingDef Name="SlowTree" Parent="TreeFir" Type="Plant"/>
    <ThingDef Name="SlowBench" Parent="Workbench" Type="Building"/>
    <ThingDef Name="Item_SlowPill" Parent="Item_Dan_Calm" Type="Item"/>
    <ThingDef Name="Item_SlowSword" Parent="Item_Sword" Type="Item"/>
    <ThingDef Name="Item_SlowDrug" Parent="Item_Drug" Type="Item"/>
    <ThingDef Name="Item_SlowPaper" Parent="Item_SpellPaper" Type="Item"/>
    <ThingDef Name="SlowBox" Parent="Box_Cargo" Type="Plant"/>
  </List></ThingDefs>]],
  ["Settings/Npc/Race/it.xml"] = [[<RaceDefs><List><RaceDef Name="SlowDuck" Parent="Duck"/></List></RaceDefs>]],
  ["Settings/Esoterica/it.xml"] = "<Esotericas><List>" .. ("TS"):gsub(".", [[<Esoterica Name="Art_Slow%0">
    <DisplayName>Slowness %0</DisplayName><GLevel>Qi</GLevel><Difficulty>2</Difficulty><Type>Art</Type>
    <Magics><li>Magic_GanLingShu</li></Magics></Esoterica>]]) .. "</List></Esotericas>",
  ["Settings/World/Places/it.xml"] = [[<Places><List>
    <Place Name="Place_Slow" Parent="Place_BigBamboo"><Location X="1390" Y="711"/></Place>
  </List></Places>]],
  ["Settings/Trade/SchoolTask/it.xml"] = [[<Defs><List><Def Name="Task_Slow" Parent="Task_Roof"/></List></Defs>]],
  ["Settings/Secrets/it.txt"] = ("ID\tName\tDesc\tDuration\tFlag\n"):rep(2) .. "990011\tSlow journey\t{1}\t1\tElderOut\n",
})
mods.use("Slow")
colony.start{seed = "valley", size = 96, people = 13, quiet = true}
colony.level(14)
T.GameMain.Instance.NoNeed = true
T.SchoolMgr.Instance:CreateSchool()

local people, map, Art = colony.people(), colony.map(), "Magic_GanLingShu"
for i = 10, 13 do
  for _, kind in ipairs{"Hunting", "Cutoff", "Build", "Cooking"} do
    people[i].JobEngine:ChangeBehaviourEnable(T.g_emBehaviourWorkKind[kind], true)
  end
end
for i = 1, 9 do
  people[i].Practice:AddZhuJi(1e9)
  people[i].Practice:Up2Disciple("Gong_1_Shui", 3)
  people[i].Practice:AddTreeExp(1e6, true)
end
local teacher, pupil, student, sick, traveller, smith, busy, wanderer, painter = table.unpack(people)
teacher.Practice:LearnEsotericaEx("Art_SlowT", 0, false)
for _ = 1, 3 do colony.built("BookShelf", "Item_Wood") end
assert(T.CangJingGeMgr.Instance:AddEsoterica("Art_SlowS"))
for _ = 1, 2 do colony.built("RefiningCushion", "Item_Wood") end
local duck = T.ThingMgr.Instance:AddNpc("SlowDuck", colony.home, map, T.g_emFightCamp.None)
duck:ChangeToBreedingAnimal(T.g_emFightCamp.Player)
local tree = T.ThingMgr.Instance:AddPlantThing(colony.site(1, 1), "SlowTree", map)
local function item(name) return colony.give(name, 1, colony.site(1, 1))[0] end
local function refine(sword) return {T.g_emItemLable.FightFabao, sword, 0} end
local pill, sword, other = item "Item_SlowPill", item "Item_SlowSword", item "Item_SlowSword"

wanderer:AddCommand("GoMapExplore", {"Place_Slow", false, -1})
colony.await(600, function() return not T.PlacesMgr.Instance:CheckNpcExplore(wanderer) and "nobody sets out" end)
busy:AddLing(1e5)
busy:AddCommand("RefiningFabao", refine(other))
local function refines() return busy.InBuilding and busy.JobEngine.CurJob:GetCurToil().Progress > 0 end
colony.await(600, function() return not refines() and "nobody forges" end, 1)

local paper, box = item "Item_SlowPaper", T.ThingMgr.Instance:AddPlantThing(colony.site(1, 1), "SlowBox", map)
local talisman = T.PracticeMgr.Instance:RandomSpellItem("Item_SpellPaper", "Spell_Gather", 1, -1, -1, false, 1)
painter.Bag:AddItem(talisman)
painter:AddCommand("PaintCharm", {paper, talisman.ID})
colony.await(600, function() return not painter.JobEngine:IsInJob("JobPaintCharm") and "nobody paints" end, 1)
local rice, food = T.ThingMgr.Instance:AddPlantThing(colony.site(1, 1), "Rice", map), item "Item_SlowPill"

-- Who or what bears the order, the order, what it needs to know, and what it uses up
local orders = {
  {duck, "Slaughter", nil, duck}, {tree, "Log", nil, tree}, {colony.built("SlowBench", "Item_Wood"), "Dismantle"},
  {sick, "EatItem", {pill}, pill}, {smith, "RefiningFabao", refine(sword), sword},
  {teacher, "TeachHim", {pupil.ID, "Art_SlowT"}}, {student, "CangJingGe", {4, "Art_SlowS"}},
  {traveller, "GoMapExplore", {"Place_Slow", false, 0}}, {box, "Seach"}, {rice, "YunYang", {food.ID, 1}, food},
  {colony.built("Chair", "Item_Wood"), "SlowGift", {item("Item_Wood").ID, 1}},
}
for i, order in ipairs(orders) do
  local owner, name, given, spent = table.unpack(order)
  assert(owner:AddCommand(name, given or {}), name)
  orders[i] = {owner = owner.ID, name = name, spent = (spent or owner).ID}
end
local chair = colony.built("Chair", "Item_Wood")
chair:AddSimpleActionCommand(5, "", "", "", 0, nil, 1).DidScript = "GameMain:GetMod('Slow'):Sat()"
orders[#orders + 1] = {owner = chair.ID, name = "SimpleAction", spent = chair.ID}
-- These are at it already. Whoever travels sets out again and again.
orders[#orders + 1] = {owner = wanderer.ID, name = "GoMapExplore", spent = wanderer.ID}
orders[#orders + 1] = {owner = busy.ID, name = "RefiningFabao", spent = other.ID}
orders[#orders + 1] = {owner = painter.ID, name = "PaintCharm", spent = talisman.ID}
local pupils = {pupil.ID, student.ID}

local function tasks() return T.TradeMgr.Instance.SchoolTask end
local function promise() return tasks():GetSchoolData(2, true).taskDatas[0] end
local function elders() return T.SchoolGlobleMgr.Instance:GetSchoolPower(3).Elders end
tasks():GetSchoolData(2, true).NextTaskAvaliableDay = 0
tasks():StartTask("Task_Slow", 2, 0)
assert(tasks():AcceptTask(tasks().SchoolWaitAccept[0]))
promise().ExpireDay = 1
local wood, elder = promise().ItemNeed.Item_Wood, elders()[0]
assert(T.MapStoryMgr.Instance:AddSecret(990011, false, "Place_BigBamboo", 3, elder) and not elders():Contains(elder))

mods.goOnWith()
T.GameMain.Instance.NoEvent = false
for _ = 1, 3 do game.run(600) end
for _, order in ipairs(orders) do
  local owner, spent = colony.thing(order.owner), colony.thing(order.spent)
  assert(spent and spent.IsValid and owner:CheckCommandSingle(order.name), order.name .. " is done without the mod")
end
assert(not tasks():GiveGiftTask(2, "Item_Wood", wood) and promise().ItemNeed.Item_Wood == wood, "wood is given for nothing")

mods.goOnWith("Slow")
T.GameMain.Instance.NoEvent = false
game.run(2)
assert(promise(), "the promise is broken")
assert(elders():Contains(elder), "the elder never comes home")
colony.await(1800, function()
  for _, order in ipairs(orders) do
    local owner = colony.thing(order.owner)
    if order.name == "RefiningFabao" then owner:AddLing(1e5) end
    if owner and owner.IsValid and owner:CheckCommandSingle(order.name) then return order.name .. " still waits" end
  end
end)
for _, id in ipairs(pupils) do
  assert(colony.thing(id).Practice:CheckMagic(Art), "somebody knows an art without its power")
end
assert(colony.thing(talisman.ID).AtG, "paper is painted on for nothing")
assert(game.lua "return sat" == 1, "nobody tells the mod that its order is done")
assert(game.lua "return given" == "Item_Wood", "nobody brings what the mod has asked for")

-- Whoever treats a wound with a medicine of the mod stops when that is off.
local drug, all = item "Item_SlowDrug", colony.people()
all[1]:AddDamage("LeftFoot", "Cut1", 0.3)
all[1]:AddCommand "TreatHim"
for _, person in ipairs(all) do person.JobEngine:ChangeBehaviourEnable(T.g_emBehaviourWorkKind.Treat, true) end
colony.await(300, function()
  for _, person in ipairs(all) do if person.JobEngine:IsInJob("JobTreatHim") then return end end
  return "nobody treats"
end, 1)
mods.goOnWith()
game.run(100)
assert(colony.thing(drug.ID), "a medicine is used up for nothing")
