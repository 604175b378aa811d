-- Three disciples stand as one: they share blows and ling, change their core, and part again.
game.new{seed = "valley", size = 96}
local cultivators = require "cultivators"
local T = CS.Tolvaran
local people = T.World.Instance.map.Things:GetPlayerActiveNpcs()
game.run(10)
local members = {}
for i = 0, 2 do
  local npc = people[i]
  npc.Practice:AddZhuJi(1e9)
  npc.Practice:Up2Disciple("Gong_1_Shui", 0)
  members[i + 1] = npc
end
game.run(5)
for _, npc in ipairs(members) do npc:AddLing(npc.MaxLing) end

local ways = T.ThingMgr.Instance:SearchAllNpc(nil, T.g_emGongKind.Dao)
assert(ways[T.g_emFightCamp.Player].Count == 3, "not everybody is found")
assert(T.RPGMapMgr.Instance:GetNearest(members[2].Key, members).Key == members[2].Key)

local formations = T.ZhenMgr.Instance
local one = "ZhenNode_Lv0_1_1"
local plan = "0|0|0|ZhenMainNode_Lv0_3_1|0|1|3|" .. one .. "|1|0|5|" .. one .. "|-1|-1|1|" .. one
local shape = formations:ImportShape("three", plan, "")
assert(shape.Legal, "the nodes don't link")
assert(shape:GetPressure() == 12, "pressure " .. shape:GetPressure())
assert(formations:ImportShape("three", plan, "").ID == shape.ID, "imported twice")
local turned = formations:ImportShape("turned", (plan:gsub("|0|5|", "|0|4|")), "")
assert(not turned.Legal, "a slot that looks away links")

local formation = formations:CreateZhen(false, shape, people)
assert(formation and formation.nMiss == 1, "no formation")
assert(formation.aryZhenNpcId.Count == 4, "a node without anybody has no place")
assert(formation.TotalEffectV.fStability >= 0)
local membersTip = formations:GetSlotPropertyVDef("NpcNodeCountNumPowerup")
local told = formations:GetZhenPropertyVToolTip(formation, membersTip.Name)
membersTip.LuaToolTips = "GameUlt.TellZhenMembers"
assert(told and formations:GetZhenPropertyVToolTip(formation, membersTip.Name) == told, "a function's name gives no tip")
local core = formation.coreNpc
assert(core == members[1] and core.FightBody:IsZhenSkill("JointSkill"))
game.run(5)
for i = 2, 3 do
  local npc = members[i]
  assert(npc.JobEngine:IsInJob("JobStayInZhen"), npc:GetName() .. " leaves the formation")
  assert(npc.Key == core.Key, "it doesn't follow the core")
end

local skills = core.FightBody.ZhenSkills.Count
-- A mod gets a copy of the nodes: a formation without any could be neither saved nor loaded.
game.lua "for _, formation in pairs(CS.Tolvaran.ZhenMgr.Instance.m_mapZhen) do formation.shape.nodes:Clear() end"
game.load(game.save("formation"))
formations = T.ZhenMgr.Instance
for i = 1, 3 do members[i] = T.ThingMgr.Instance:FindThingByID(members[i].ID) end
formation, core = formations:GetZhen(members[1]), members[1]
assert(formation.coreNpc == core and formation.npcInZhen.Count == 3, "a loaded formation has lost somebody")
assert(core.FightBody.ZhenSkills.Count == skills, "a loaded core has lost its skills")
for i = 1, 3 do
  local hit = T.FightMgr.Instance:CheckFightBody(members[i].FightBody)
  assert(hit == (i == 1), "after a load one blow hits the whole formation once for each member")
end
game.run(2)

local before = members[2].LingV
assert(formations:HitZhen(formation, 3, nil, core) == 0, "a blow passes")
assert(members[2].LingV < before, "the others don't pay")
before = members[2].LingV
local ward = T.AreaMgr.Instance:MustCreateArea("Sheild")
ward.Runner = core
assert(ward:ReduceDamage(3, T.DamageInfo()) == 0, "a ward lets blows through")
assert(members[2].LingV < before, "the others don't pay for the core's ward")

assert(formations:ChangeZhen(formation, members[2]))
game.run(3)
assert(formation.coreNpc == members[2], "the core stays")
assert(members[1].FightBody.ZhenSkills.Count == 0, "who is no longer the core keeps its skills")
game.run(35)
assert(formation.coreNpc == members[1], "the first core doesn't take over again")

-- Whoever attacks a member of a formation has to strike its core.
local things, map = T.ThingMgr.Instance, T.World.Instance.map
local raider = things:AddNpc("Human", map:GetWalkableAround(core.Key, 6, true, 4), map, T.g_emFightCamp.Enemy)
raider.Practice:Up2Disciple("Gong_1_Shui", 0)
raider:EquipItem(things:AddItemThing(0, "Item_Bow", map, 1))
raider.JobEngine:ClearJob()
raider.JobEngine:BeginJob(T.JobMgr.Instance:CreateJob("JobFight", nil, {members[3].ID}))
game.run(0.5)
assert(raider.FightBody.Target == formation.coreNpc, "the core isn't struck for its members")
things:RemoveThing(raider)

-- Called back on its way, the core fights on.
local leader = formation.coreNpc
leader:AddCommand("MoveTo", {map:GetWalkableAround(leader.Key, 25, true, 20)})
game.run(1)
assert(leader.JobEngine:IsInJob("JobMoveTo"), "the core doesn't go where it is sent")
leader:RemoveCommand("MoveTo")
game.run(2)
assert(leader.JobEngine:IsInJob("JobZhenFighting"), "called back, the core leaves its fight")

-- Closing ranks, those behind the core breathe as one until they part.
local cast = T.SkillCastData()
cast.Skill, cast.TargetKey = "SteadyZhen", members[1].Key
local firm = formation.fStability
members[1].FightBody:DoCastSkill(cast)
game.run(1)
assert(formation.fStability > firm)
local function breathes(i) return members[i].PropertyMgr:HasModifier("Zhen_OneBreath") end
assert(breathes(2) and breathes(3) and not breathes(1))

-- A member whose tribulation comes leaves the formation for good.
cultivators.reach(members[3], "Thunder")
members[3].Practice.TimeEnterNeck = members[3].Practice.TimeEnterNeck - 1e6
game.run(1)
assert(not members[3].InZhen and formation.npcInZhen.Count == 2, "the others pay for its thunder")

formations:CancelZhen(formation, false)
game.run(5)
assert(not breathes(2) and not breathes(3), "they are still as one")
assert(not formations:GetZhen(members[1]) and not members[2].InZhen)
assert(not members[2]:HasSpecialFlag(T.g_emNpcSpecailFlag.FLAG_FIGHTHIDE), "somebody stays hidden")

-- The primer brings a first shape.
members[1].Practice:LearnEsotericaEx("Esoterica_Zhen_Primer", 0, false)
local gift
for _, known in pairs(formations.m_mapZhenShape) do
  if known.nodes[1].nodeName == "ZhenNode_Blade" then gift = known end
end
assert(gift, "the primer brings no shape")
