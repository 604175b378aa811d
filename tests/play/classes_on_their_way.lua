-- What the class of a mod keeps, counts and changes for one effect or thing holds once on each way that its bearer can go.
local mods, trips, colony, adventures = require "mods", require "trips", require "colony", require "adventures"
local T = CS.Tolvaran

-- Those who bear an effect are counted in two ways: by the instances, and by a module that keeps the number. Each halves
-- a rule, hears an event, and keeps a number of its own. A blessing halves its rule again with each load, and the class of
-- amulets hears the event once for all of them.
mods.make("Census", {["Scripts/it.lua"] = [[
  local T, events = CS.Tolvaran, GameMain:GetMod("_Event")
  local Census, effects = GameMain:NewMod("Census"), GameMain:GetMod("_ModifierScript")
  alive, heard, kept = {}, {}, {}
  local function change(rule, times) T.RuntimeVar.Var[rule] = T.RuntimeVar.Var[rule] * times end
  local function begin(kind, self, number)
    alive[kind], self.isOn, self.number = (alive[kind] or 0) + 1, true, number
    events:RegisterEvent(T.g_emEvent.TestEvent, function()
      if self.isOn and (self.it or kind ~= "Amulet") then heard[kind], kept[kind] = heard[kind] + 1, kept[kind] and self.number == 7 end
    end)
  end
  Census.Lying = 0
  function Census:OnSave() return ("return %d, %d, %d"):format(self.Lasting, self.Passing, self.Lying) end
  function Census:OnLoad(text) self.Lasting, self.Passing, self.Lying = load(text)() end
  Census.OnSyncSave, Census.OnSyncLoad = Census.OnSave, Census.OnLoad
  for kind, rule in pairs{Lasting = "RotSpeedScale", Passing = "BuildSpeedScale"} do
    local class = effects:Class(kind)
    Census[kind] = 0
    function class:Enter()
      Census[kind] = Census[kind] + 1
      change(rule, 0.5)
      begin(kind, self, 7)
    end
    function class:GetSaveData() return tostring(self.number) end
    function class:LoadData(_, _, text) begin(kind, self, tonumber(text)) end
    function class:Leave()
      Census[kind], alive[kind], self.isOn = Census[kind] - 1, alive[kind] - 1, false
      change(rule, 2)
    end
  end
  local Blessing = effects:Class("Blessing")
  function Blessing:Enter()
    change("PolicyCostScale", 0.5)
    begin("Blessing", self, 7)
  end
  Blessing.LoadData = Blessing.Enter
  function Blessing:GetSaveData() return "on" end
  function Blessing:Leave()
    self.isOn = false
    change("PolicyCostScale", 2)
  end
  local Amulet, isHeard = GameMain:GetMod("ThingHelper"):Class("Amulet"), false
  function Amulet:Init()
    if not isHeard then events:RegisterEvent(T.g_emEvent.TestEvent, function() heard.all = heard.all + 1 end) end
    isHeard = true
    self.it:AddBtnData("Rub it", "", "", "", "")
  end
  function Amulet:Step()
    if self.isOn then return end
    change("PriceGlobalScale", 0.5)
    begin("Amulet", self, 7)
  end
  function Amulet:PutDown() Census.Lying = Census.Lying + 1 end
  function Amulet:PickUp()
    Census.Lying = Census.Lying - 1
    if not self.isOn then return end
    self.isOn = false
    change("PriceGlobalScale", 2)
  end
  function Amulet:GetSaveData() return self.isOn and tostring(self.number) end
  function Amulet:LoadData(text) if tonumber(text) then begin("Amulet", self, tonumber(text)) end end
  local Lamp = GameMain:GetMod("ThingHelper"):Class("Lamp")
  function Lamp:PutDown()
    change("BestNpcScale", 0.5)
    GameMain:GetMod("_TimeScript"):AddWaitScript(5, "GameMain:GetMod('Census'):PutOut()")
  end
  function Census:PutOut() change("BestNpcScale", 2) end
  local Watch = GameMain:GetMod("JobHelper"):Class("Watch")
  function Watch:FirstToil() return self.bind:Idle(900) end
  function Watch:JobEnter() change("WalkerIntervalScale", 0.5) end
  function Watch:JobLeave() change("WalkerIntervalScale", 2) end
  local Pilgrim = GameMain:GetMod("ThingHelper"):Class("Pilgrim")
  function Pilgrim:Init() change("SchoolPowerScale", 0.5) end
  function Pilgrim:GetSaveData() return self.tale end
  function Pilgrim:LoadData(text) self.tale = text end
]],
["Settings/Modifiers/it.xml"] = [[<ModifierDefs><List>
  <Modifier Name="Lasting vow" Parent="Lasting"><LuaClassName>Lasting</LuaClassName></Modifier>
  <Modifier Name="Blessing" Parent="Lasting"><LuaClassName>Blessing</LuaClassName></Modifier>
  <Modifier Name="Passing whim"><LuaClassName>Passing</LuaClassName><Duration>-1</Duration><MaxStack>1</MaxStack></Modifier>
</List></ModifierDefs>]],
["Settings/ThingDef/it.xml"] = [[<ThingDefs><List>
<ThingDef Name="NpcBase" Parent="NpcBase" Type="Npc"><ClassName>Pilgrim</ClassName></ThingDef>
<ThingDef Name="Item_Sword" Parent="Item_Sword" Type="Item"><ClassName>Pilgrim</ClassName></ThingDef>
<ThingDef Name="Amulet" Parent="ItemBase" Type="Item">
  <ThingName>Amulet</ThingName><TexPath>icon/teapot</TexPath><ClassName>Amulet</ClassName><MaxStack>1</MaxStack>
  <Item Kind="Equipment" Lable="Other"><Equip /></Item>
</ThingDef>
<ThingDef Name="Lamp" Parent="Amulet" Type="Item"><ClassName>Lamp</ClassName></ThingDef>
</List></ThingDefs>]]})
mods.use("Census")
local ids = trips.sect(2, 6)
local founding, isGiven = T.TreasureBookMgr.Instance:GetChapterDataById(6).rewards, false
T.GameThingRewardMgr.Instance:GiveRewards(founding, function(ok) isGiven = ok end)
assert(isGiven, "the founder's sword, which is made before there are scripts, is lost by its class")
for _, sword in ipairs(trips.items("Item_Sword")) do assert(sword.luaclass, "a sword lacks its class") end
local power = T.RuntimeVar.Var.SchoolPowerScale
local function expectPower(when)
  local now = T.RuntimeVar.Var.SchoolPowerScale
  assert(math.abs(now / power - 1) < 0.01, ("%s: what people and swords change comes once more: %g of %g"):format(when, now, power))
end
game.load(game.save("sword"))
expectPower "loaded"
trips.again(ids[1]):GetRealClone()
expectPower "copied"
colony.resume()
for _, person in ipairs(colony.people()) do
  if person.ID ~= ids[1] and person.ID ~= ids[2] then ids[#ids + 1] = person.ID end
end

local function expect(lasting, passing, amulets, blessings, when)
  game.run(3)
  game.lua "for _, kind in ipairs{'Lasting', 'Passing', 'Amulet', 'Blessing', 'all'} do heard[kind], kept[kind] = 0, true end"
  T.EventMgr.Instance:EventTrigger(T.g_emEvent.TestEvent)
  local rules = T.RuntimeVar.Var
  for kind, case in pairs{Lasting = {lasting, rules.RotSpeedScale}, Passing = {passing, rules.BuildSpeedScale},
                          Amulet = {amulets, rules.PriceGlobalScale}, Blessing = {blessings, rules.PolicyCostScale}} do
    local count = case[1]
    local should = ("%d live, %d counted, %d hear, kept true, rule %g"):format(count, count, count, 0.5 ^ count)
    local are = game.lua(([[
      local kind, hear = %q, heard[%q]
      local counted = GameMain:GetMod("Census")[kind]  -- nobody tells a thing that it ends while it is carried
      return ("%%d live, %%d counted, %%d hear, kept %%s, rule "):format(
        counted and alive[kind] or hear, counted or hear, hear, kept[kind])]]):format(kind, kind))
    are = are .. ("%g"):format(case[2])
    assert(are == should, ("%s, %s: %s in place of %s"):format(when, kind, are, should))
  end
  local all = game.lua "return heard.all"
  assert(all == 1, ("%s: the class of amulets hears of it %d times"):format(when, all))
end
local function person(i) return trips.again(ids[i]) end
local function lose(name) T.ThingMgr.Instance:RemoveThing(trips.items(name)[1]) end
local function there() return T.World.Instance.map end
local function watch(who)
  who.JobEngine:ClearJob()
  who.JobEngine:BeginJob(T.JobMgr.Instance:CreateJob("JobLua", nil, {"Watch"}))
  assert(T.RuntimeVar.Var.WalkerIntervalScale == 0.5, "nobody watches")
end
local function takeLamp()
  person(1):EquipItem(there():DropItems("Lamp", nil, 1, person(1).Key)[0], T.g_emEquipType.Cell4)
  assert(T.RuntimeVar.Var.BestNpcScale == 0.5, "a lamp doesn't burn")
end
local function expectNoLamp(when)
  assert(T.RuntimeVar.Var.BestNpcScale == 1, ("%s: %g without a lamp"):format(when, T.RuntimeVar.Var.BestNpcScale))
end
local function expectNoWatch() assert(T.RuntimeVar.Var.WalkerIntervalScale == 1, "a watch that stays behind never ends") end

-- What happens, and how many bear each afterwards
local Ways = {
  {"given", function()
    person(1):AddModifier("Lasting vow")
    person(1):AddModifier("Blessing")
    person(2):AddModifier("Passing whim")
    person(1):EquipItem(colony.give("Amulet", 1)[0], T.g_emEquipType.Cell1)
    person(2):EquipItem(colony.give("Item_FeltHat", 1)[0], T.g_emEquipType.Hat)
  end, 1, 1, 1, 1},
  {"loaded", function() game.load(game.save("census")) end, 1, 1, 1, 1},
  {"copied", function() person(1):GetRealClone() end, 1, 1, 1, 1},
  {"on a journey", function() trips.go("Place_SouthMount", {ids[1], ids[2]}) end, 1, 0, 1, 1},
  {"a meal there", function() person(1):AddModifier("Passing whim") end, 1, 1, 1, 1},
  {"a deer there", function()
    local deer = T.ThingMgr.Instance:AddNpc("Deer", person(1).Key, there(), T.g_emFightCamp.None)
    deer:AddModifier("Lasting vow")
    watch(deer)
  end, 2, 1, 1, 1},
  {"another, which dies", function()
    local deer = T.ThingMgr.Instance:AddNpc("Deer", person(1).Key, there(), T.g_emFightCamp.None)
    deer:AddModifier("Lasting vow")
    T.ThingMgr.Instance:RemoveThing(deer)
  end, 2, 1, 1, 1},
  {"two amulets found there", function()
    for slot = 2, 3 do
      person(2):EquipItem(there():DropItems("Amulet", nil, 1, person(2).Key)[0], T.g_emEquipType["Cell" .. slot])
    end
    there():DropItems("Amulet", nil, 1, person(2).Key)
  end, 2, 1, 4, 1},
  {"home", function()
    person(2).PropertyMgr:AddFeature("Scarred")
    person(2):AddSaveBtnData("Tell of it", "", "GameMain:GetMod('Census'):OnSave()", "", "")
    person(2).Equip:UnEquipItem(T.g_emEquipType.Hat, true)
    person(2).luaclass:LoadData("There was a deer")
    trips.leave()
    expectNoWatch()
    assert(person(2).luaclass:GetSaveData() == "There was a deer", "what somebody's class has kept on a journey is lost")
    assert(person(2).LuaHelper:CheckFeature("Scarred"), "a trait stays on the journey")
    assert(person(2):GetLuaBtnCount() == 1, "a button stays on the journey")
    assert(not game.errors():find("fail"), "the way home fails for whoever has taken off his hat")
  end, 1, 0, 3, 1},
  {"loaded again", function() game.load(game.save("census")) end, 1, 0, 3, 1},
  {"home from a map that couldn't be built", function()
    trips.go("Place_SouthMount", {ids[1], ids[2]})
    T.FightMapMgr.MainMap.Abandoned = true
    trips.leave()
  end, 1, 0, 3, 1},
  {"home, once the blessing has ended there", function()
    trips.go("Place_SouthMount", {ids[1]})
    person(1):RemoveModifier("Blessing")
    game.run(1)
    trips.leave()
  end, 1, 0, 3, 0},
  {"one is lost", function() lose("Amulet") end, 1, 0, 2, 0},
  {"all are lost", function() lose("Amulet") lose("Amulet") end, 1, 0, 0, 0},
  {"an adventure", function()
    person(1):AddModifier("Blessing")
    for slot = 1, 2 do person(1):EquipItem(colony.give("Amulet", 1)[0], T.g_emEquipType["Cell" .. slot]) end
    adventures.enter("ArenaTerrace", {ids[1]})
  end, 1, 0, 2, 1},
  {"a meal there", function() person(1):AddModifier("Passing whim") end, 1, 1, 2, 1},
  {"an amulet found there", function()
    person(1):EquipItem(there():DropItems("Amulet", nil, 1, person(1).Key)[0], T.g_emEquipType.Cell3)
    assert(person(1).Equip:GetEquip(T.g_emEquipType.Cell3):GetLuaBtnCount() == 1, "whoever takes it up misses its button")
  end, 1, 1, 3, 1},
  {"a lamp, lost while it burns, and one that goes out", function()
    takeLamp()
    T.ThingMgr.Instance:RemoveThing(person(1).Equip:GetEquip(T.g_emEquipType.Cell4))
    game.run(6)
    expectNoLamp "a lost lamp goes out once more"
    takeLamp()
    game.run(6)
  end, 1, 1, 3, 1},
  {"laid down", function() person(1).Equip:UnEquipItem(T.g_emEquipType.Cell3, true) end, 1, 1, 3, 1},
  {"home from it", function()
    person(1).Equip:UnEquipItem(T.g_emEquipType.Cell2, true)
    person(1).luaclass:LoadData("There was a fight")
    watch(person(1))
    adventures.leave()
    expectNoLamp "what a lamp has taken back there comes home"
    expectNoWatch()
    assert(game.lua("return GameMain:GetMod('Census').Lying") == 0, "an amulet that was left there counts as lying here")
    assert(person(1).luaclass:GetSaveData() == "There was a fight", "what somebody's class has kept there is lost")
  end, 1, 0, 1, 1},
  {"somebody dies", function()
    person(3):AddModifier("Lasting vow")
    trips.kill(person(3))
  end, 1, 0, 1, 1},
  {"in a new body", function()
    person(4):AddModifier("Lasting vow")
    person(4):BeRobBody(person(5), 1, 0)
  end, 2, 0, 1, 1},
  {"reborn", function()
    person(4):ChangeToCorpse(false, false)
    T.NpcMgr.Instance:RebornNpc(person(4), false, 0)
  end, 1, 0, 1, 1},
  {"ended", function()
    for _, effect in ipairs{"Lasting vow", "Blessing"} do person(1):RemoveModifier(effect) end
    lose("Amulet")
  end, 0, 0, 0, 0},
}
for _, way in ipairs(Ways) do
  way[2]()
  expect(way[3], way[4], way[5], way[6], way[1])
end
