-- Who kills a guest is ill spoken of. The dead stay where they are if their tomb goes while the earth is moved, and keep
-- no beds.
local colony = require "colony"
local T = CS.Tolvaran
colony.start{seed = "valley", size = 96}
T.GameMain.Instance.NoEvent = true
local things, map = T.ThingMgr.Instance, colony.map()
local worker = colony.people()[1]

local guest = things:AddNpc("Human", map:GetWalkableAround(colony.home, 5, true, 2), map, T.g_emFightCamp.Player)
guest:AddModifier("SysVistorModifier")
guest.FightBody.LastHit = worker.ID
guest.PropertyMgr.BodyData:Kill("")
if not guest.IsCorpse then guest:ChangeToCorpse() end
assert(T.SchoolMgr.Instance.BadScore == 150, "nobody minds that a guest was killed")

local cells = colony.cells(colony.site(3, 3), 3, 3)
for _, key in ipairs(cells) do things:RemoveThing(map.Things:GetThingAtGrid(key, T.g_emThingType.Plant)) end
local tomb = colony.built("Tomb", "Item_Wood", cells[5])
guest:AddCommand("BuryMe", {tomb})
local function digs()
  for _, npc in ipairs(colony.people()) do
    local toil = colony.job(npc) == "JobBuryHim" and npc.JobEngine.CurJob:GetCurToil()
    if toil and toil.Flag == "Bury" then return true end
  end
end
colony.await(600, function() return not digs() and "nobody digs" end, 1)
things:RemoveThing(tomb)
game.run(15)
assert(guest.AtG and not guest.InTomb, "the dead guest has gone with the tomb")

-- Whoever lies unconscious in a bed that is torn down can be brought to another one.
local helpless = things:AddNpc("Human", colony.home, map, T.g_emFightCamp.Player)
helpless:AddHealthState(T.g_emNpcHealthState.Coma)
local former = colony.built("Bed", "Item_Wood")
helpless:JumpInBuilding(former, former:CheckWorkSpace())
things:RemoveThing(former)
assert(not helpless.InBuilding, "he lies in a bed that is gone")
things:RemoveThing(helpless)

-- A patient dies in the arms of whoever carries him to bed.
local bed = colony.built("Bed", "Item_Wood", colony.cells(colony.site(3, 3), 3, 3)[5])
local patient = things:AddNpc("Human", colony.home, map, T.g_emFightCamp.Player)
for _, part in ipairs{"LeftFoot", "RightFoot", "LeftHand", "Chest"} do patient:AddDamage(part, "Cut1", 0.9) end
patient:AddHealthState(T.g_emNpcHealthState.Coma)
local order = patient:AddCommandIfNotExist("MoveToBed") or patient:CheckCommandSingle("MoveToBed")
assert(order:CouldBeFind(worker), "nobody can bring him to bed")
worker.JobEngine:ClearJob()
worker.JobEngine:BeginJob(T.JobMgr.Instance:CreateJob("JobCarryToBed", order, {}))
colony.await(120, function() return worker.NpcInHand ~= patient and "nobody carries him" end, 0.1)
patient:DoDeath()
colony.await(120, function() return colony.job(worker) == "JobCarryToBed" and "he is still carried" end, 1)
assert(patient.IsCorpse and not patient.InBuilding and bed:CheckWorkSpace() > 0, "the dead keeps the bed")

-- Who lives again is buried no more, neither by whoever carries him to his grave nor once the earth is moved.
local function isCarried()
  for _, npc in ipairs(colony.people()) do
    if npc.NpcInHand == patient then return true end
  end
end
local grave = colony.built("Tomb", "Item_Wood")
for _, stage in ipairs{isCarried, digs} do
  patient:AddCommand("BuryMe", {grave})
  colony.await(600, function() return not stage() and "nobody buries him" end, 0.5)
  patient:Resurrection()
  game.run(60)
  assert(not patient.IsDeath and patient.AtG and not isCarried() and not patient:CheckCommandSingle("BuryMe"),
         "he is buried alive")
  patient:ChangeToCorpse()
end

-- A grave isn't kept for somebody who has turned to dust meanwhile.
local forgotten, free = things:AddNpc("Human", colony.home, map, T.g_emFightCamp.Player), colony.built("Tomb", "Item_Wood")
forgotten.BodyData:Kill("")
if not forgotten.IsCorpse then forgotten:ChangeToCorpse() end
forgotten:AddCommand("BuryMe", {free})
assert(free.Lock.LockCount == 1)
forgotten.CorpseTime = 0.01
game.run(1)
assert(not forgotten.AtG and free.Lock.LockCount == 0, "nobody else can lie there")

-- If the game is loaded while the earth is moved, and his tomb goes, he still lies there in his clothes.
local function clothed(npc) return npc.Equip:GetEquipReal(T.g_emEquipType.Clothes) ~= nil end
local dead = colony.people()[2]
dead:SetName("@home")
dead.BodyData:Kill ""
dead:ChangeToCorpse()
assert(clothed(dead))
dead:AddCommand("BuryMe", {grave})
colony.await(600, function() return not digs() and "nobody digs" end, 0.5)
local name, place = dead.ID, grave.ID
game.load(game.save "burial")
assert(colony.thing(place):GetName() == "Grave of @home", colony.thing(place):GetName())
T.ThingMgr.Instance:RemoveThing(colony.thing(place))
game.run(15)
dead = colony.thing(name)
assert(dead.AtG and clothed(dead), "a burial that ends early takes his clothes")
