-- What a mod's script sets at the start it sets anew each time, and what it sets later is saved. All ends with the mod.
local mods, T = require "mods", CS.Tolvaran
local script = [[
  local Patience, rules, begun = GameMain:NewMod("Patience"), function() return CS.Tolvaran.RuntimeVar.Var end
  local function add(collection, kind, member, value)
    local effect = CS.Tolvaran[kind]()
    effect[member] = value
    rules()[collection]:Add(effect)
  end
  function Patience:Harm()
    local harm = CS.Tolvaran.NpcDamagePackUnit()
    harm.Name, harm.Rate = "AbdominalPain", 0.0003
    rules().EnvDamage = rules().EnvDamage or {}
    rules().EnvDamage:Add(harm)
  end
  function Patience:OnInit()
    rules().BuildSpeedScale = rules().BuildSpeedScale / 2
    add("ThunderComingIncrease", "Effect_ThunderComingIncrease", "Increase", 1)
    add("SchoolNpcModifier", "Effect_SchoolNpcModifier", "name", "Modifier_Mutation_Heavy")
    self:Harm()
  end
  function Patience:OnStep()
    if not begun then rules().WorkInVain = rules().WorkInVain + 1 end
    begun = true
  end
  function Patience:Happens()
    rules().FreeWorker = rules().FreeWorker + 1
    rules().BuildMatCostScale = 0.5
    rules().PolicyCostScale, rules().RefineCostAddv = 1 / 0, 99999999
    self:Harm()
    add("BanFightmapItem", "Effect_BanFightmapItem", "MaxBanRate", 3)
    add("ThunderComingIncrease", "Effect_ThunderComingIncrease", "Increase", 1)  -- once more
    CS.Tolvaran.MutationMgr.Instance:AddDebugCard("Deep", "YinYang", "", "Mutation_Effect_Rot")  -- which is the game's
    local Mutations, none = GameMain:GetMod("MutationHelper"), {LuaClass = "Tuning", sParam1 = "BuildHpScale", fParam1 = 1}
    Mutations:ApplyEffect(nil, 7, none)
  end
]]
mods.make("Patience", {["Scripts/it.lua"] = script})
local function expect(when, expected)
  game.run(2)
  local rules = T.RuntimeVar.Var
  local bans = rules.BanFightmapItem.HasValue and rules.BanFightmapItem:GetDataValues().Count or 0
  local are = ("%s %d %d %s %d %d"):format(rules.BuildSpeedScale, rules.WorkInVain, rules.FreeWorker,
                                           rules.ThunderComingScale, bans, rules.EnvDamage and rules.EnvDamage.Count or 0)
  assert(are == expected, when .. ": " .. are)
end

mods.use("Patience")
game.new{seed = "valley", size = 96, quiet = true}
game.run(2)
local done, why = pcall(game.lua, "GameMain:GetMod('Patience'):Happens()")
assert(not done and why:find("Patience/Scripts/it.lua:%d+.*there is no card"), why)
T.RuntimeVar.Var.FreeWorker = T.RuntimeVar.Var.FreeWorker + 1  -- as a card of the game's does
expect("the first evening", "0.5 1 2 4.0 1 2")
game.load(game.save("second"))
local third = game.save("third")  -- at once
game.load(third)
expect("the third evening", "0.5 1 2 4.0 1 2")
local wall = T.ThingMgr.Instance:GetDef(T.g_emThingType.Building, "Wall").Building
assert(wall.BeMade.CostStuffScale == 0.5, "a wall costs what it did without the mod")
local function gifts(name)
  local given = T.World.Instance.map.Things:GetPlayerActiveNpcs()[0].m_GlobalModifierData.dicModifierNameToIds
  return given:ContainsKey("Modifier_Mutation_" .. name) and given["Modifier_Mutation_" .. name].Count or 0
end
assert(gifts("Heavy") == 1, "each load gives the sect once more what a mod gives it at the start")
mods.use()
game.load(game.save("fourth"))
expect("without the mod", "1.0 0 1 1.0 0 0")
assert(T.RuntimeVar.Var.PolicyCostScale == 1 and T.RuntimeVar.Var.RefineCostAddv == 0, "huge numbers leave a rest")
assert(T.RuntimeVar.Var.BuildHpScale == 1, "a card that isn't there changes a rule")
assert(T.RuntimeVar.Var.RotSpeedScale == 2, "the effect of a card has ended with the mod that set it off")
mods.use("Patience")
game.load(game.save("fifth"))
expect("with the mod again", "0.5 1 2 4.0 1 2")
assert(gifts("Heavy") == 1)
mods.update("Patience", {["Scripts/it.lua"] = script:gsub("Mutation_Heavy", "Mutation_ClearMind")})
game.run(2)
assert(gifts("ClearMind") == 1 and gifts("Heavy") == 0, "what a mod no longer gives stays with the sect")

-- Of several changes of one rule, each goes with its mod, whether made at each start, soon after it, or once.
local function halves(name, does)
  mods.make(name, {["Scripts/it.lua"] = ([[
    local M, rules = GameMain:NewMod("%s"), CS.Tolvaran.RuntimeVar
    function M:Halve() rules.Var.RotSpeedScale = rules.Var.RotSpeedScale / 2 end
    %s]]):format(name, does)})
end
halves("Dry", "function M:OnInit() self:Halve() end function M:OnRender() end")
halves("Waits", [[function M:OnInit()
  GameMain:GetMod("_TimeScript"):AddWaitScript(1.5, "GameMain:GetMod('Waits'):Halve()")
end]])
halves("Late", [[function M:OnStep(dt)
  self.since = (self.since or 0) + dt
  if self.since > 1.5 and not self.done then self.done = self:Halve() or true end
end]])
halves("Cellar", [[function M:OnStep()
  if self.done then return end
  self.done = "once"
  self:Halve()
  local gift = CS.Tolvaran.Effect_SchoolNpcModifier()
  gift.name = "Modifier_Mutation_Heavy"
  rules.Var.SchoolNpcModifier:Add(gift)
end
function M:OnSave() return self.done end
function M:OnLoad(text) self.done = text end]])
local function isRotting(slower, heavy)
  game.run(3)
  local given = T.World.Instance.map.Things:GetPlayerActiveNpcs()[0].PropertyMgr:FindModifier("Modifier_Mutation_Heavy")
  local is = ("%s %s"):format(1 / T.RuntimeVar.Var.RotSpeedScale, given ~= nil)
  assert(is == ("%.1f %s"):format(slower, heavy), is .. " in place of " .. slower)
end
mods.use("Dry", "Waits", "Late", "Cellar")
game.new{seed = "valley", size = 96, quiet = true}
isRotting(16, true)
game.lua "GameMain:GetMod('Dry'):Halve()"
isRotting(32, true)
for _, case in ipairs{{16, true, "Dry", "Waits", "Late", "Cellar"}, {8, false, "Dry", "Waits", "Late"}, {1, false},
                      {4, true, "Late", "Cellar"}, {16, true, "Dry", "Waits", "Late", "Cellar"}} do
  mods.use(table.unpack(case, 3))
  game.load(game.save("rotting"))
  isRotting(case[1], case[2])
end
mods.use("Waits")
game.load(game.save("begins"))
game.load(game.save("still waits"))
game.run(3)
game.load(game.save("has waited"))
isRotting(2, false)
halves("Cellar", "")  -- an update
mods.use("Cellar")
game.load(game.save("updated"))
isRotting(2, true)

-- What a card of heaven changes lies beneath that.
T.MutationMgr.Instance:AddDebugCard("Deep", "YinYang", "", "Mutation_Effect_Rot")
isRotting(1, true)
game.load(game.save("beside a card"))
isRotting(1, true)
T.MutationMgr.Instance:RemoveDebugCard(0)
isRotting(2, true)

-- While another card keeps everything from rotting, the mod's part of that isn't lost.
for _, by in ipairs{-1, 1} do
  T.RuntimeVar.Var.RotSpeedScale = T.RuntimeVar.Var.RotSpeedScale + by
  game.load(game.save("fresh"))
  if by < 0 then assert(math.abs(T.RuntimeVar.Var.RotSpeedScale) < 1e-9, "something rots") end
end
isRotting(2, true)

-- A choice in a mod's settings is set at once, and again at each start: it counts once, and holds in all saves. So does
-- what a mod sets by the day.
mods.make("Choice", {["Scripts/m.lua"] = [[
  local T = CS.Tolvaran
  local M, Key, rules = GameMain:NewMod("Choice"), "Mod.Choice.Rests", CS.Tolvaran.RuntimeVar
  function M:Apply() rules.Var.RotSpeedScale = T.GlobleDataMgr.Instance:GetInt(Key, 0) == 1 and 0.5 or 1 end
  function M:Choose(rests) T.GlobleDataMgr.Instance:SetInt(Key, rests) self:Apply() end
  local function byDay() rules.Var.BuildSpeedScale = T.World.Instance.DayCount % 2 == 0 and 1 or 2 end
  function M:OnInit()
    self:Apply()
    byDay()
    GameMain:GetMod("_Event"):RegisterEvent(T.g_emEvent.DayChange, byDay)
    if T.GlobleDataMgr.Instance:GetInt(Key, 0) ~= 1 then return end
    local ban = T.Effect_NpcBanJob()
    ban.lstBanKind = {T.g_emBehaviourWorkKind.Mine}
    rules.Var.BanNpcJob:Add(ban)
  end
]]})
mods.goOnWith("Choice")
local function choose(rests) game.lua(("GameMain:GetMod('Choice'):Choose(%d)"):format(rests)) end
local function expectChoice(rests, when)
  local rules = T.RuntimeVar.Var
  local rots, builds, mines = rules.RotSpeedScale, rules.BuildSpeedScale, not rules:IsWorkKindBan(T.g_emBehaviourWorkKind.Mine)
  assert(rots == 1 - rests / 2, ("%s it rots at %s"):format(when, rots))
  assert(builds == 1 + T.World.Instance.DayCount % 2, ("%s they build at %s"):format(when, builds))
  return mines == (rests == 0)
end
local saves = {}
for round, rests in ipairs{1, 0, 1, 0} do
  choose(rests)
  expectChoice(rests, "once chosen")
  saves[round] = game.save("choice " .. round)
  game.run(600)
  expectChoice(rests, "the next day")
  for _, save in ipairs(saves) do
    game.load(save)
    assert(expectChoice(rests, "in the save of choice " .. round), "who may mine isn't what was chosen")
  end
end

-- What buildings add to a scale they take back, also beside a choice that adds and a building that doubles, and however
-- often altars are replaced and the game is loaded.
mods.make("Altars", {
  ["Settings/ThingDef/it.xml"] = [[<ThingDefs><List>
    <ThingDef Name="Altar" Parent="Chair" Type="Building"><ClassName>Altar</ClassName></ThingDef>
    <ThingDef Name="Shrine" Parent="Chair" Type="Building"><ClassName>Shrine</ClassName></ThingDef>
  </List></ThingDefs>]],
  ["Scripts/it.lua"] = [[
    local rules, Altars, things = CS.Tolvaran.RuntimeVar, GameMain:NewMod("Altars"), GameMain:GetMod("ThingHelper")
    local function add(more) rules.Var.RotSpeedScale = rules.Var.RotSpeedScale + more end
    local function multiply(by) rules.Var.RotSpeedScale = rules.Var.RotSpeedScale * by end
    function Altars:Choose() add(1) end
    local Altar, Shrine = things:Class("Altar"), things:Class("Shrine")
    function Altar:PutDown() add(1) end
    function Altar:PickUp() add(-1) end
    function Shrine:PutDown() multiply(2) end
    function Shrine:PickUp() multiply(0.5) end]],
})
mods.use("Altars")
local colony = require "colony"
colony.start{seed = "valley", size = 96, quiet = true}
local function rots(expected, when)
  local scale = T.RuntimeVar.Var.RotSpeedScale
  assert(math.abs(scale - expected) < 0.001, ("%s: %g in place of %g"):format(when, scale, expected))
end
local function tearDown(id) T.ThingMgr.Instance:RemoveThing(colony.thing(id)) game.run(1) end
game.lua "GameMain:GetMod('Altars'):Choose()"
local shrine, altar = colony.built("Shrine", "Item_Wood").ID, colony.built("Altar", "Item_Wood").ID
for evening = 1, 2 do
  local former = altar
  altar = colony.built("Altar", "Item_Wood").ID
  rots(6, "two altars")
  tearDown(former)
  rots(5, "one is gone")
  game.load(game.save("altars"))
  rots(5, "loaded in evening " .. evening)
end
tearDown(altar)
game.load(game.save("no altar"))
rots(4, "no altar is left")
tearDown(shrine)
game.load(game.save("no shrine"))
rots(2, "only the choice is left")

-- A shrine may take away just as much as it had added while a card lay, and yet have multiplied.
T.MutationMgr.Instance:AddDebugCard("Deep", "YinYang", "", "Mutation_Effect_Rot")
shrine = colony.built("Shrine", "Item_Wood").ID
T.MutationMgr.Instance:RemoveDebugCard(0)
colony.built("Shrine", "Item_Wood")
rots(8, "two shrines")
tearDown(shrine)
rots(4, "one shrine is left")

-- What a mod's start plans goes on once, however it is led on, and so is a button there once that was saved.
mods.make("Daily", {
  ["Scripts/it.lua"] = [[
    local Daily, later = GameMain:NewMod("Daily"), GameMain:GetMod("_TimeScript")
    local function plan(what, seconds) later:AddWaitScript(seconds or 3, "GameMain:GetMod('Daily'):" .. what .. "()") end
    given, counted = 0, 0
    function Daily:OnInit() plan "Begin" plan "Rest" plan("Greet", 1) self:Count(0) end
    function Daily:Count(n)
      counted = counted + 1
      later:AddWaitScript(3, "GameMain:GetMod('Daily'):Count(" .. n + 1 .. ")")
    end
    function Daily:Greet() hasGreeted = true plan("Greet", 600) end
    function Daily:Begin() plan "Give" end
    function Daily:Give() given = given + 1 plan "Rest" end
    function Daily:Rest() plan "Give" end
    local Guests = GameMain:NewMod("Guests")
    Guests.invited, Guests.came = 0, 0
    function Guests:OnInit() later:AddWaitScript(2, "GameMain:GetMod('Guests'):Invite()") end
    function Guests:Invite()
      self.invited = self.invited + 1
      later:AddWaitScript(30, "GameMain:GetMod('Guests'):Come(" .. self.invited .. ")")
    end
    function Guests:Come() self.came = self.came + 1 end
    function Guests:OnSave() return self.invited .. " " .. self.came end
    function Guests:OnLoad(text) self.invited, self.came = text:match("(%S+) (%S+)") end
    local Bell = GameMain:GetMod("ThingHelper"):Class("Bell")
    function Bell:Init() self.it:AddSaveBtnData("Ring", "", "GameMain:GetMod('Daily'):Give()", "", "") end]],
  ["Settings/ThingDef/it.xml"] = [[<ThingDefs><List><ThingDef Name="Item_Bell" Parent="Item_Cloth" Type="Item">
    <ClassName>Bell</ClassName></ThingDef></List></ThingDefs>]],
})
mods.use("Daily")
game.new{seed = "valley", size = 96, quiet = true}
local bell = T.ThingMgr.Instance:AddItemThing(0, "Item_Bell")
T.World.Instance.map:DropItem(bell, T.World.Instance.map.BornCenter)
bell = bell.ID
for evening, seconds in ipairs{10, 1, 7, 8, 9} do
  game.run(seconds)
  game.load(game.save("evening " .. evening))
end
assert(T.ThingMgr.Instance:FindThingByID(bell).btns.Count == 1, "each load adds a button")
game.run(10)
assert(game.lua("return hasGreeted"), "what each start asks for at once comes the next day")
game.lua("given, counted = 0, 0")
game.run(60)
local given, counted = game.lua("return given, counted")
assert(given >= 19 and given <= 21, given .. " gifts in place of 20, from two who give one every six seconds")
assert(counted >= 38 and counted <= 42, counted .. " in place of 40, from two who count every three seconds")
local invited, came = game.lua("local guests = GameMain:GetMod('Guests') return guests.invited, guests.came")
assert(invited == 5 and came == 5, ("%s guests invited, %s came"):format(invited, came))

-- Nothing stands still for good, nor is the map covered.
local day = T.World.Instance.DayCount
game.lua [[
  local T = CS.Tolvaran
  local world = T.World.Instance
  world.DaySecond, world.TolSecond, world.TolSecondTemp, world.YearDayCount = -1e12, 1e18, -1e12, -1000000
  for _, name in ipairs{"OutspreadMgr", "TradeMgr", "LingShouMgr"} do T[name].Instance.fNowWait = -1e9 end
  local guarded = T.AreaMgr.Instance:GetAreas("Guard")[0].ID
  for _, owner in ipairs{{"Area", guarded}, {"Area", guarded}, {"Zhen", 77}, {"Feast", 1}} do
    T.SineVFXMgr.Instance:AddSineVFX("Effect/System/fire", 300, owner[1], tostring(owner[2]))
  end
]]
mods.use()
game.load(game.save("spoilt"))
local world = T.World.Instance
assert(world.DaySecond >= 0 and world.TolSecond >= 0 and world.TolSecond <= (day + 1) * 600 and world.YearDayCount >= 0)
local before = world.TolSecond
game.run(2)
assert(world.TolSecond > before + 1, "time stands still")
for _, name in ipairs{"OutspreadMgr", "TradeMgr", "LingShouMgr"} do
  assert(T[name].Instance.fNowWait >= -T[name].Instance.LoopInterval, name .. " stands still")
end
local fires = T.SineVFXMgr.Instance.infos
assert(fires.Count == 1 and fires[0].r < 20, "fire covers the map")

-- A script may begin a new count of days. What waits for its time still comes.
world.DayCount, world.TolSecond = 0, 200 * 600
game.load(game.save("new era"))
world = T.World.Instance
assert(world.DayCount == 0 and world.TolSecond >= 200 * 600, "the time is turned back")
