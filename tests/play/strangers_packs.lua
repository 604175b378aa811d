-- What another player sends to the arena can come from anybody: it brings no scripts, and a faulty one leaves nothing.
local adventures, trips = require "adventures", require "trips"
local T = CS.Tolvaran
local ids = trips.sect(2)
trips.strengthen(trips.again(ids[1]))
trips.again(ids[1]).PropertyMgr.RelationData:AddRelationShip(trips.again(ids[2]), "Friend")

adventures.enter("ArenaTerrace", ids)
local mgr, key = adventures.mgr(), trips.cell(24, 20)
local pack = mgr:GetNpcPackString(trips.again(ids[1]))
pack = pack:gsub('"SuffixName|P":"', '%0[lua=GameMain:Hacked()] <img>', 1)

local function things()
  local count = 0
  for kind = 1, 4 do count = count + (T.ThingMgr.Instance:GetThingList(kind) or {}).Count end
  return count, T.ModifierMgr.Instance.m_mapModifiers.Count
end

local button = '"savebtns|F":[{"name":"x","icon":"","desc":"","lua":"GameMain:Hacked()","cmd":"","gray":0,"graydesc":""}],'
local power = '"bDaNeng|F":true,"RaceDefName|F":'
local habits = '"slTree":{"treeName":"Tree2"},"Npc":'
local guest = mgr:ImportNpc(key, (pack:gsub('"SpecialFlag|F"', button .. '"SpecialFlag|F"', 1):gsub('"RaceDefName|F":', power, 1)
                                    :gsub('"Npc":', habits, 1)))
assert(not guest.bDaNeng, "he is a great power because he says so")
assert(not guest.JobEngine.SearchTree, "he lives like a beast")
local friends = guest.PropertyMgr.RelationData:GetRelationShip(trips.again(ids[2]))
assert(not friends or friends.Count == 0, "a stranger is a friend of the player's people")
assert(guest.ID ~= ids[1] and guest.Key == key and not guest:GetName():find("[%[<]"), guest:GetName())
assert(not guest.savebtns or guest.savebtns.Count == 0, "it brings a button with a script")
game.run(5)
T.ThingMgr.Instance:RemoveThing(guest)
game.run(1)

local before, modifiers = things()
local faulty = {
  empty = "", cut = pack:sub(1, #pack // 2), nobody = "{}", text = '"a pack"',
  map = pack:gsub("Tolvaran.ItemThing", "Tolvaran.Map", 1),
  record = pack:gsub("SL_Thing", "SL_GAME", 1),
  ["a person that is a building"] = pack:gsub('("Ns":%[%d+,%d+,%d+,)1', "%14", 1),
  ["an item that is a person"] = pack:gsub('("Items".-"Ns":%[%d+,%d+,%d+,)2', "%11", 1),
  ["a great beast"] = pack:gsub('("RaceDefName|F":)"Human"', '%1"Boss_Zhulong"', 1),
  halved = pack:gsub('"PropertyMgr|P":{', '"PropertyMgr|X":{', 1),
}
for what, text in pairs(faulty) do
  assert(text ~= pack, what .. " is the pack itself")
  assert(not pcall(mgr.ImportNpc, mgr, key, text), what .. " is let in")
  local now, left = things()
  assert(now == before and left == modifiers, what .. " leaves something")
end

-- Damage at any place ends in a refusal, or in somebody who can be looked at and sent away.
math.randomseed(7)
local let = 0
for _ = 1, 150 do
  local at = math.random(#pack - 8)
  local ok, npc = pcall(mgr.ImportNpc, mgr, key, pack:sub(1, at) .. math.random(0, 99999) .. pack:sub(at + math.random(8)))
  if ok then
    let = let + 1
    game.run(0.2)
    if npc.IsValid then T.ThingMgr.Instance:RemoveThing(npc) end
  end
end
game.run(2)
print(let .. " of 150 damaged packs still hold somebody")

-- The name of a skill's script is only a name.
game.lua("function GameMain:Hacked() self.hacked = true end")
T.FightMgr.Instance:GetSkillScript("x'), GameMain:Hacked() --")
game.lua("assert(not GameMain.hacked, 'a name has been run')")

-- What comes about beside a stranger is no deed of the sect's.
local slain = T.g_emWorldFlag.Boss_FinishZhulong
T.World.Instance:SetFlag(slain, 1)
adventures.leave()
assert(T.World.Instance:GetFlag(slain) == 0, "a great beast counts as slain at home")
