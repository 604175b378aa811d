-- Agents, members and recruits on their way to a region and back, through a save.
local regions = require "regions"
local T = CS.Tolvaran
regions.begin(9, {{"Item_Wood", 200}})
local mgr = regions.manager()
local function person(id) return T.ThingMgr.Instance:FindThingByID(id) end
local function hidden(npc) return npc:HasSpecialFlag(T.g_emNpcSpecailFlag.FLAG_INVISIBLE_THING) end
local function atHome(npc)
  return npc.OutsType == 0 and npc.AtG and not hidden(npc) and not npc:HasSpecialFlag(T.g_emNpcSpecailFlag.FLAG_NONEED)
end

-- A journey that is broken off, before the edge or behind it, leaves nothing behind.
local agent = regions.worker()
for _, pastTheEdge in ipairs{false, true} do
  mgr:DebugOpenUp(agent, "OurPlace")
  game.run(1)
  if pastTheEdge then regions.leaves(agent) end
  agent.JobEngine:ClearJob()
  assert(atHome(agent) and not mgr:GetRegion("OurPlace"), "a broken journey has left something")
end

-- Called back, the agent returns over the way that was made.
mgr:DebugOpenUp(agent, "OurPlace")
regions.leaves(agent)
local whole = regions.road(agent).NeedTime
regions.road(agent).RunTime = 0.3 * whole
mgr:CancelWaitPM(mgr:GetRegion("OurPlace"))
game.run(1)
assert(hidden(agent) and math.abs(regions.road(agent).NeedTime - 0.3 * whole) < 1)
mgr:ResetRegion("OurPlace")
regions.hurry(agent)
assert(atHome(agent))

mgr:DebugOpenUp(agent, "OurPlace")
regions.leaves(agent)
regions.road(agent).AddPerson = 500
regions.hurry(agent)
local home = mgr:GetRegion("OurPlace")
assert(agent.OutsType == 3 and not agent.AtG and home.UnionData.Agent == agent and home.SelfReligionPopulation == 500)
regions.finish(home, 0, regions.HALL)

-- Five people travel to a branch that has room for three, and a new agent goes there too.
local members, recruits = {}, {}
for i = 1, 3 do
  local npc = regions.worker()
  mgr:SendMember(npc, "OurPlace")
  game.run(0.5)
  members[i] = npc.ID
end
for i = 1, 2 do
  local npc = T.NpcRandomMechine.RandomNpc("Human")
  mgr:MoveFindNpcTo(npc, nil, "OurPlace")
  recruits[i] = npc.ID
end
local sect = T.SchoolMgr.Instance
sect:CreateTang("Elixirs")
sect:SetTangNpcs(sect.Tangs[0].Id, {members[1]})
local successor = regions.worker()
mgr:ChangeRegionPM(successor, "OurPlace")
assert(mgr:GetComingMemberCount("OurPlace") == 5)
regions.leaves(successor)
for _, id in ipairs(members) do regions.leaves(person(id)) end

local agentId, successorId = agent.ID, successor.ID
game.save("region_journeys")
game.load("region_journeys")
mgr = regions.manager()
home, agent, successor = mgr:GetRegion("OurPlace"), person(agentId), person(successorId)
game.run(2)
assert(not agent.AtG and agent.OutsType == 3 and hidden(successor), "the load has brought somebody back")

mgr.Moving[1].Dur = mgr.Moving[1].Need
game.run(2)
for _, id in ipairs(members) do regions.hurry(person(id)) end
assert(home.UnionData.members.Count == 3 and not person(members[1]) and not person(recruits[2]))
assert(T.SchoolMgr.Instance.Tangs[0].Npcs.Count == 0, "who lives in a region still belongs to a hall")
local turnedAway = person(members[3])
assert(turnedAway.OutsType == 5 and hidden(turnedAway))
mgr.Moving[0].Dur = mgr.Moving[0].Need
home.SelfReligionAttracitve = 31
regions.hurry(successor)
assert(home.UnionData.Agent == successor and home.SelfReligionAttracitve == 46)
assert(home.UnionData.Charm > successor.LuaHelper:GetCharisma(), "the members don't help")

-- Three are on their way to the sect now.
local turnedAwayId = turnedAway.ID
game.save("region_returns")
game.load("region_returns")
game.run(1)
for _, id in ipairs{agentId, turnedAwayId, recruits[1]} do
  assert(hidden(person(id)))
  regions.hurry(person(id))
  assert(atHome(person(id)), person(id).Name .. " has not come home")
end
assert(person(agentId).IsPlayerThing and person(recruits[1]).JobEngine:IsInJob("JobWaitHelp"))

-- After a load, the members' traits are restored when first asked for.
local branch = regions.manager():GetRegion("OurPlace").UnionData
assert(not branch.allgen and not branch:CheckFeature("NoSuchTrait") and branch.allgen)
regions.manager():DebugSendbackPM("OurPlace")
assert(branch.Fight == 0 and person(successorId).IsPlayerThing)

local outcast = regions.worker()
regions.manager():ChangeRegionPM(outcast, "OurPlace")
regions.leaves(outcast)
T.SchoolMgr.Instance:KickNpc(outcast.ID)
assert(outcast.OutsType == 0 and branch.WaitPMId == 0, "who is cast out on the way will be the agent all the same")

-- A peer takes somebody along on his cloud: out of sight, and back with a story, also after a load.
local riderId = regions.worker().ID
for i, story in ipairs{"Region_FromACloud", "Story_Peer_Cup"} do
  T.MapStoryMgr.Instance:DidStorySelect("Story_Peer_Cloud", person(riderId), i + 2, "", "")
  game.run(1)
  assert(hidden(person(riderId)), "nobody has left for " .. story)
  game.load(game.save("on_a_cloud"))
  local told
  T.EventMgr.Instance:RegisterEvent(T.g_emEvent.StoryTold, function(npc, what) told = told or npc.ID == riderId and what[0] end)
  game.run(55)
  assert(atHome(person(riderId)) and told == story, story .. " isn't told")
end
game.noErrors()
