-- A mod holds people still for a feast, and keeps the furniture and the meals from them. The game is saved meanwhile:
-- nobody and nothing stays like that for ever.
local mods = require "mods"
local colony = require "colony"
local T = CS.Tolvaran
local Flag = T.g_emNpcSpecailFlag
local Holds = {
  "npc.LockMove = true", "npc.LockStep = true", "npc.RPGMode = true", "npc:SetHide(true)", "npc.Hide = true",
  "npc:SetSpecialFlag(Flag.FLAG_MAGICING, 1)", "npc:AddSpecialFlag(Flag.FLAG_INVISIBLE_THING)",
  "CS.Tolvaran.World.Instance.map:EnterRPGMode(npc)",
  "npc.PropertyMgr:BanJob(CS.Tolvaran.g_emBehaviourWorkKind.Carry, true)",
  "npc:SetActable(false)", "npc.ActDisable = true",
  "npc.PropertyMgr:SetPropertyOverwrite('MoveSpeed', 0)",
  "npc:SetCamp_WithSaveOriCamp(CS.Tolvaran.g_emFightCamp.Friend)", "npc:PickUp()", "npc.AtG = false",
  "npc:AddModifier('Modifier_Trance')", "npc.PropertyMgr:AddFeature('Trance')",
  "npc.PropertyMgr:AddModifier(CS.Tolvaran.NpcMgr.Instance.FeatureMgr:GetDef('Trance'))",
}
local Journeys = {"npc:EnterMapExplore()", "npc:EnterFightMapRealExplore()"}  -- though he goes nowhere
local Keeps = {
  "thing:SetHide(true)", "thing.ActLogicDisable = true",
  "thing.Lock:Lock(CS.Tolvaran.World.Instance.map.Things:GetPlayerActiveNpcs()[0], thing.Count)",
}
local Meant = {"the guest", "the vow", "the statue"}  -- to stay so, as is a gate that its own script has closed
mods.make("Feast", {["Settings/Modifiers/it.xml"] = ([[<ModifierDefs><List>
  <Modifier Name="Modifier_Vow"><Duration>%d</Duration><LuaClassName>FeastVow</LuaClassName></Modifier>
  <Modifier Name="Modifier_Trance"><Duration>-1</Duration><SpecialFlags><li>FLAG_MAGICING</li></SpecialFlags></Modifier>
</List></ModifierDefs>]]):format(3 * colony.Day), ["Settings/Npc/Features/it.xml"] = [[<FeatureDefs><List>
  <Feature Name="Trance"><ModifierDef><SpecialFlags><li>FLAG_MAGICING</li></SpecialFlags></ModifierDef></Feature>
</List></FeatureDefs>]], ["Settings/ThingDef/it.xml"] = [[<ThingDefs><List>
  <ThingDef Name="FeastGate" Parent="Lantern" Type="Building"><ClassName>FeastGate</ClassName></ThingDef>
</List></ThingDefs>]], ["Scripts/" .. ("feasts of the sect/"):rep(5) .. "it.lua"] = ([[
  local Feast = GameMain:NewMod("Feast")
  local Flag = CS.Tolvaran.g_emNpcSpecailFlag
  local Holds = {%s}
  function Feast:Begin(ids)
    for i, id in ipairs(ids) do Holds[i](CS.Tolvaran.ThingMgr.Instance:FindThingByID(id)) end
  end
  GameMain:GetMod("ThingHelper"):Class("FeastGate")
  local Vow = GameMain:GetMod("_ModifierScript"):Class("FeastVow")
  function Vow:Enter(_, npc) npc.PropertyMgr:BanJob(CS.Tolvaran.g_emBehaviourWorkKind.Carry, true) end
  function Vow:Leave(_, npc) npc.PropertyMgr:BanJob(CS.Tolvaran.g_emBehaviourWorkKind.Carry, false) end
  function Feast:TakeAll()  -- some as guests, some off the map, and the rice; one gets a sword
    local T = CS.Tolvaran
    local people = {}
    for _, npc in pairs(T.World.Instance.map.Things:GetPlayerActiveNpcs()) do people[#people + 1] = npc end
    for i, npc in ipairs(people) do
      if i %% 3 == 0 then npc:PickUp() else npc:SetCamp_WithSaveOriCamp(T.g_emFightCamp.Friend) end
    end
    for _, item in pairs(T.ThingMgr.Instance:GetThingList(T.g_emThingType.Item, "Item_Rice")) do item:PickUp() end
    local sword = T.ThingMgr.Instance:GetThingList(T.g_emThingType.Item, "Item_Sword")[0]
    sword:PickUp()
    people[1].Equip:EquipItem(sword, T.g_emEquipType.Weapon)
    return sword.ID
  end
  function Feast:OnAfterLoad()  -- for good
    for _, npc in pairs(CS.Tolvaran.ThingMgr.Instance.NpcList) do
      if npc.Name == "Statue" then npc.LockStep = true end
    end
  end
]]):format("function(npc) " .. table.concat(Holds, " end, function(npc) ") .. " end, function(npc) "
           .. table.concat(Journeys, " end, function(npc) ") .. [[ end,
    function(npc) npc.Camp = CS.Tolvaran.g_emFightCamp.Friend end,
    function(npc) npc:AddModifier("Modifier_Vow") end, function(npc) npc.LockStep = true end, function(thing) ]]
           .. table.concat(Keeps, " end, function(thing) ") .. " end, function(thing) "
           .. table.concat(Keeps, " end, function(thing) ") .. " end, function(thing) thing.ActLogicDisable = true end")})
mods.use("Feast")
colony.start{seed = "valley", size = 96, quiet = true}
colony.give("Item_Rice", 400)

local ids = {}
for i = 1, #Holds + #Journeys + #Meant do
  ids[i] = T.ThingMgr.Instance:AddNpc("Human", colony.home, colony.map(), T.g_emFightCamp.Player).ID
end
colony.thing(ids[#ids]):SetName("Statue")
local people = #ids
for _ = 1, #Keeps do
  ids[#ids + 1] = colony.built("Lantern", "Item_Wood").ID
end
for _ = 1, #Keeps do
  ids[#ids + 1] = T.ItemRandomMachine.RandomItem("Item_RockBrown").ID
  colony.map():DropItem(colony.thing(ids[#ids]), colony.site(1, 1))
end
ids[#ids + 1] = colony.built("FeastGate", "Item_Wood").ID
game.run(1)
game.lua(("GameMain:GetMod('Feast'):Begin{%s}"):format(table.concat(ids, ", ")))
game.run(10)

local function held()
  local found = {}
  for i = 1, people do
    local npc = assert(colony.thing(ids[i]), "somebody is lost")
    assert(not npc.IsDeath, "somebody has starved")
    if not npc.IsPlayerThing or not npc.AtG or npc.LockMove or npc.LockStep or npc.RPGMode or npc.IsHide or npc.ActDisable
      or npc:HasSpecialFlag(Flag.FLAG_MAGICING) or npc:GetProperty("MoveSpeed") == 0
      or npc.PropertyMgr:IsJobBan(T.g_emBehaviourWorkKind.Carry) then
      found[#found + 1] = Holds[i] or Journeys[i - #Holds] or Meant[i - #Holds - #Journeys]
    end
  end
  for i = people + 1, #ids do
    local thing = assert(colony.thing(ids[i]), "something is lost")
    if thing.IsHide or thing.ActLogicDisable or thing.Lock.LockCount > 0 then
      found[#found + 1] = i == #ids and "the gate" or Keeps[(i - people - 1) % #Keeps + 1]
    end
  end
  return table.concat(found, "; ")
end
local all, meant = table.concat(Holds, "; "), table.concat(Meant, "; ")
local kept = ("; " .. table.concat(Keeps, "; ")):rep(2) .. "; the gate"
assert(held() == all .. "; " .. table.concat(Journeys, "; ") .. "; " .. meant .. kept, held())
local feast = game.save("feast")

mods.use()
game.load(feast)
game.run(1)
assert(held() == "", "the mod is off, and still holds: " .. held())

mods.use("Feast")
game.load(feast)
game.run(1)
assert(held() == all .. "; " .. meant .. kept, "the mod may know how long they stay: " .. held())
game.run(2 * colony.Day)
assert(held() == meant .. "; the gate", held())

-- Nobody at all is there while the game is saved: the sect isn't without people for that.
local function rice(carriedToo)
  local count = 0
  for _, item in pairs(T.ThingMgr.Instance:GetThingList(T.g_emThingType.Item, "Item_Rice")) do
    if item.AtG or carriedToo then count = count + item.Count end
  end
  return count
end
T.SchoolMgr.Instance:CreateSchool()
T.World.Instance.Newborn = 0
colony.give("Item_Sword", 1)
local crowd, store = #colony.people(), rice(true)
local sword = game.lua "return GameMain:GetMod('Feast'):TakeAll()"
assert(#colony.people() == 0 and rice() == 0 and store > 0)
feast = game.save("everybody")
mods.use()
game.load(feast)
game.run(1)
assert(T.SchoolMgr.Instance.Created, "the sect is gone, and its people live")
assert(#colony.people() == crowd and rice(true) == store, #colony.people() .. " people and " .. rice(true) .. " rice are back")
assert(not colony.thing(sword).AtG, "a sword that somebody wears lies on the ground, too")

-- What a mod does anew with each start counts once, however often the game is loaded. It doesn't renew what that mod has
-- left undone, nor what one has left that is off now.
for name, work in pairs{Rites = "Mine", Fasting = "Cooking"} do
  mods.make(name, {["Scripts/it.lua"] = ([[
    local M, T = GameMain:NewMod("%s"), CS.Tolvaran
    local function all() return T.World.Instance.map.Things:GetPlayerActiveNpcs() end
    local function rice() return T.ThingMgr.Instance:GetThingList(T.g_emThingType.Item, "Item_Rice")[0].Lock end
    local function keep(on)
      for _, npc in pairs(all()) do npc.PropertyMgr:BanJob(T.g_emBehaviourWorkKind.%s, on) end
      if on then rice():Lock(1, 10) else rice():UnLock(1, 10) end
    end
    function M:OnStep()
      if not self.begun then keep(true) end
      self.begun = true
    end
    function M:Hour(place) all()[place].LockMove = true end
    function M:End() keep(false) end
  ]]):format(name, work)})
end
mods.use("Rites", "Fasting")
colony.start{seed = "valley", size = 96, quiet = true}
colony.give("Item_Rice", 60)
game.run(1)
game.lua "GameMain:GetMod('Rites'):Hour(0) GameMain:GetMod('Fasting'):Hour(1)"
local function state()
  local who, Work = colony.people(), T.g_emBehaviourWorkKind
  local parts = {}
  for i = 1, 2 do if who[i].LockMove then parts[#parts + 1] = "held " .. i end end
  for _, work in ipairs{"Mine", "Cooking"} do
    if who[3].PropertyMgr:IsJobBan(Work[work]) then parts[#parts + 1] = "no " .. work end
  end
  parts[#parts + 1] = T.ThingMgr.Instance:GetThingList(T.g_emThingType.Item, "Item_Rice")[0].Lock.LockCount
  return table.concat(parts, ", ")
end
for _ = 1, 3 do
  assert(state() == "held 1, held 2, no Mine, no Cooking, 20", state())
  game.load(game.save("rites"))
  game.run(3)
end
mods.use("Rites")
game.load("rites")
game.run(3)
assert(state() == "held 1, no Mine, 10", "without the other mod: " .. state())
game.run(2 * colony.Day)
assert(state() == "no Mine, 10", "two days later: " .. state())
game.lua "GameMain:GetMod('Rites'):End()"
game.run(3)
assert(state() == "0", "what the mod has ended goes on: " .. state())
