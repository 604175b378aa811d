-- Bonds hold for both sides, and whoever fancies the same person becomes a rival.
local T = CS.Tolvaran
game.new{seed = "valley", size = 96, quiet = true}
game.run(1)
local npcs = T.World.Instance.map.Things:GetPlayerActiveNpcs()
local a, b, c = npcs[0], npcs[1], npcs[2]
local function has(one, other, bond) return one.PropertyMgr.RelationData:GetRelationShip(other):Contains(bond) end
for _, npc in ipairs{a, b, c} do npc.PropertyMgr.Age = 30 end
for _, pair in ipairs{{"Friend", "Friend"}, {"Spouse", "Spouse"}, {"Fancy", "FancyFlag"}} do
  local bond, back = table.unpack(pair)
  a.PropertyMgr.RelationData:AddRelationShip(b, bond)
  assert(has(a, b, bond) and has(b, a, back), bond)
end
c.PropertyMgr.RelationData:AddRelationShip(b, "Fancy")
assert(has(a, c, "RivalInlove") and has(c, a, "RivalInlove"), "two who fancy the same person are no rivals")
a.PropertyMgr.RelationData:RemoveRelationShip(b, "Friend")
assert(not has(a, b, "Friend") and not has(b, a, "Friend"), "a friendship ended on one side only")

-- What has ended is off the list of bonds, whatever the other is called by then, and whoever bears his old name.
local function listed(bond, other)
  for known in require "each"(a.PropertyMgr.RelationData.m_mapNameCache) do
    if known.R == bond and known.ID == other.ID then return true end
  end
end
a.PropertyMgr.RelationData:AddRelationShip(b, "Friend")
a.PropertyMgr.RelationData:AddRelationShip(c, "Friend")
local family, given = b.PropertyMgr.PrefixName, b.PropertyMgr.SuffixName
b.PropertyMgr:ChangeName("Long", "Renamed")
c.PropertyMgr:ChangeName(family, given)
assert(listed("Friend", b) and listed("Friend", c))
a.PropertyMgr.RelationData:RemoveRelationShip(b, "Friend")
assert(not listed("Friend", b) and listed("Friend", c), "the list of bonds goes by names")
a.PropertyMgr.RelationData:RemoveRelationShip(c, "Friend")

-- Brothers and sisters have the same parents, also when the bond between them ends.
local function made(race) return T.NpcRandomMechine.RandomNpc(race or "Human", T.g_emNpcSex.None, 0) end
local son, daughter, father = made(), made(), made()
father.PropertyMgr.Age = 60
son.PropertyMgr.RelationData:AddRelationShip(daughter, "Brother")
father.PropertyMgr.RelationData:AddRelationShip(son, "Child")
assert(has(daughter, father, "Parent") and has(father, daughter, "Child"), "a sister has other parents")
son.PropertyMgr.RelationData:RemoveRelationShip(daughter, "Brother")
assert(has(daughter, father, "Parent"), "who quarrels with a brother loses the father")
local man, child = T.NpcRandomMechine.RandomNpc("Human", T.g_emNpcSex.Male, 0), made()
man.PropertyMgr.Age = 60
child.PropertyMgr.RelationData:AddRelationShip(man, "Parent")
assert(child.PropertyMgr.PrefixName == man.PropertyMgr.PrefixName, "a child doesn't bear his father's name")

-- Whoever is born again is a stranger to all, also to those who are away.
father.PropertyMgr.RelationData:Reborn()
assert(not daughter.PropertyMgr.RelationData:GetRelationShip(father), "a daughter who is away keeps her father")

-- A trait can turn a bad mood into a good one.
son.PropertyMgr:AddFeature("RainLover")
son:AddMood("GetWet")
assert(son.PropertyMgr.MoodData.MoodList:ContainsKey("GetWetGladly"), "the rain is hated")

-- Beauty is noticed at the first meeting, and she knows who noticed.
local Base = T.g_emNpcBasePropertyType
daughter.PropertyMgr.Age = 25
for _ = 1, 6 do daughter.PropertyMgr.BaseData:AddAddion(Base.Charisma, 9) end
a.PropertyMgr.RelationData:RemoveNpcFavour(daughter)
T.EventMgr.Instance:EventTrigger(T.g_emEvent.FristMeet, a, {daughter})
assert(a.PropertyMgr.RelationData:GetRelationData(daughter).FavourLables:ContainsKey("Impression_Beauty"), "nobody looks")
assert(daughter.PropertyMgr.RelationData.m_mapBeFavour:ContainsKey("Impression_Beauty"), "she doesn't know")

-- A new reason counts, also when all earlier ones have passed.
local relations = a.PropertyMgr.RelationData
relations:RemoveNpcFavour(c)
relations:AddFavour(c, "NeglectFight")
game.run(3)
relations:RemoveFavour(c, "NeglectFight")
game.run(3)
relations:AddFavour(c, "NeglectFight")
game.run(3)
assert(relations:GetCurFavour(c) < -5, "the second quarrel doesn't count")

-- Who no longer wants a master is not taken as an apprentice all the same.
b.Practice:PreApprentice("Gong_1_Shui", a)
assert(a:CheckCommandSingle("ReceiveApprentice"), "the master doesn't know")
b.Practice:CancelApprentice()
assert(not a:CheckCommandSingle("ReceiveApprentice"), "the master still means to take him")

-- Two can ask one master.
for _, asks in ipairs{b, c} do asks.Practice:PreApprentice("Gong_1_Shui", a) end
for _, asks in ipairs{b, c} do
  assert(asks.Practice:IsWaitReceive(), "the master has forgotten one of them")
  asks.Practice:CancelApprentice()
end

-- Whoever is no longer in this world is forgotten.
relations:AddFavour(b, "NeglectFight")
game.run(3)
T.ThingMgr.Instance:RefushThingFrameStep(c)
assert(c.JobEngine.CurJob, "to be filed again costs somebody his job")
T.ThingMgr.Instance:RemoveThingInList(c)
assert(not c.JobEngine.CurJob, "somebody gone still works, and keeps what he reserves")
game.run(3)
assert(relations.m_mapRelations:ContainsKey(b.ID) and not relations.m_mapRelations:ContainsKey(c.ID), "somebody gone is remembered")

-- A master who dies before accepting an apprentice leaves him free to ask somebody else.
b.Practice:PreApprentice("Gong_1_Shui", a)
a.PropertyMgr.BodyData:Kill()
game.run(3)
T.ThingMgr.Instance:RemoveThing(a, false, true)
game.run(5)
assert(b.Practice.MasterID == 0 and not b.Practice:IsWaitReceive(), "he waits for a dead master")

-- Who begins a new life has left his master, for good and with his place. His puppet stays his.
local cultivators = require "cultivators"
local teach = cultivators.teach
local function disciple() return cultivators.newcomer(b.Key) end
local first, second, body, reborn, loyal, new = disciple(), disciple(), disciple(), disciple(), disciple(), disciple()
teach(first, reborn)
teach(first, loyal)
local bond, puppet = T.g_emNpcSpecailFlag.NpcBindPuppet, T.ThingMgr.Instance:AddPuppet(0, b.Key)
reborn:SetSpecialFlag(bond, puppet.ID)
T.NpcMgr.Instance:RebornNpc(reborn, false, 0)
assert(reborn:CheckSpecialFlag(bond) == puppet.ID, "a puppet has lost its master")
teach(first, new)
assert(new.Practice.MasterFlag ~= loyal.Practice.MasterFlag, "two have the same place")
reborn.Practice:Up2Disciple("Gong_1_Shui")
teach(second, reborn)
first.RelationData:AddRelationShip(b, "Friend")
body:BeRobBody(first, 0, 0)
b.RelationData:RemoveRelationShip(first, "Friend")
assert(has(body, b, "Friend"), "who forgets the dead is forgotten by the living")
assert(loyal.Practice.MasterID == body.ID, "an apprentice doesn't know his master's new body")
assert(reborn.Practice.MasterID == second.ID, "the master of an earlier life takes his apprentice back")

-- Whoever is cast out leaves his apprentices free to ask somebody else, and those who still wait for him.
local master, accepted, waiting = disciple(), disciple(), disciple()
teach(master, accepted)
waiting.Practice:PreApprentice("", master)
T.SchoolMgr.Instance:KickNpc(master.ID)
assert(not waiting.Practice:IsWaitReceive(), "he waits for somebody who was cast out")
T.ThingMgr.Instance:RemoveThing(master)
game.run(2)
waiting.Practice.MasterID = master.ID  -- as older saves have it
for _, pupil in ipairs{accepted, waiting} do
  assert(not pupil.Practice.Master and pupil.Practice.MasterID == 0, "his master was cast out, and he can't have another")
end
