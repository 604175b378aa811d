-- The nodes of beasts' trees, their handlers and saves; and the jobs that the usual tree seldom comes to.
local colony = require "colony"
local T = CS.Tolvaran
colony.start{seed = "river", size = 96}
local beasts, things = T.LingShouMgr.Instance, T.ThingMgr.Instance
local fox = things:AddLingChong("LsFox", colony.site(1, 1), colony.map(), T.g_emFightCamp.Player)
assert(fox.IsLingShou and not things:AddLingChong("LsFox", fox.Key, colony.map(), T.g_emFightCamp.Player))

-- Lines are parted by ";", and ">" stands for a tab.
local function describe(name, text) beasts:_LoadTree("[" .. name .. "]\n" .. text:gsub(";", "\n"):gsub(">", "\t")) end
local function install(text)
  describe("Trial", text)
  fox.JobEngine:ClearJob()
  local tree = beasts:BuildNpcTree("Trial")
  fox:SetupJobSearchTree(tree)
  return tree
end
-- The trees tell where they have been by setting cool-downs.
local function marks(tree)
  local set = ""
  for mark in ("abc"):gmatch(".") do set = set .. (tree.data.cdRecord:ContainsKey(mark) and mark or "") end
  return set
end

describe("Mark,what", "SetCD,what")
for text, expected in pairs{
  ["Sequence;>SetCD,a;>Return,0;>SetCD,b"] = "a",
  ["Sequence;>Return,0:NOT;>T,Mark,b"] = "b",
  ["Selector;>Return;>SetCD,a:CNOT,HasFood;>SetCD,b:C,CheckRace,LsFox;>SetCD,c"] = "b",
  ["IfElse;>NeedCheck,Food,0;>SetCD,a;>SetCD,b"] = "b",
  ["Sequence;>SetCD,a;>CheckCD,b;>SetCD,b;>CheckCD,a,5;>SetCD,c"] = "ab",
  ["WeightRandom;>SetCD,a:LsW,Nothing;>SetCD,b:W,0.1;>SetCD,c:W,99:CNOT,HasFood"] = "b",
  ["Sequence;>Compare,0,1,0;>>Opt,*;>>>FixValue,1,2.5;>>>FixValue,1,2;>>FixValue,1,5;>SetCD,a"] = "a",
  ["Sequence;>Compare,1,1,1;>>FixValue,1,2;>>FixValue,0,2;>SetCD,a"] = "",
  ["Sequence;>SaveLastAction,kept,me:C,HasRaceLs,me,LsFox;>ReadLastAction,LsFox;" ..
   ">Compare,0,1,0;>>GetSave,kept;>>GetSave,me;>SetCD,a"] = "a",
  ["Sequence;>SetCD,a;" .. (">Return,1;"):rep(100) .. ">Sequence;>>SetCD,b"] = "a",  -- the round's budget is spent
} do
  local tree = install(text)
  tree:process()
  assert(marks(tree) == expected, text .. " marks " .. marks(tree))
end

-- A handler either lets the tree go on afterwards, or takes its place.
describe("Greet", "Sequence;>SetCD,b")
local event = T.LsEventInfo()
event.nodeName, event.CheckFunc = "Greet", "CheckTouch"
T.LingShouMgr.dicEventInfo["Stroke"] = event
for stop, expected in pairs{[0] = "bc", [1] = "b"} do
  event.stop = stop
  local tree = install("Sequence;>Wait,2:Event,Stroke;>SetCD,c;>Wait,60")
  tree:process()
  beasts:AddEvent(fox, "Other", nil, nil)
  beasts:AddEvent(fox, "Touch", nil, nil)
  game.run(stop == 0 and 3 or 1)
  assert(marks(tree) == expected, "after the event: " .. marks(tree))
end

-- What it has unlearnt it stops doing.
local tree = install("Sequence;>Selector:Reset,Mine;>>Wait,60:CNOT,CheckCD,a,999;>>SetCD,b")
tree.data:SetCD("a")
tree:process()
tree.data.cdRecord:Clear()
beasts:AddActionWeight(fox, "Mine", -5)
assert(colony.job(fox) == "JobIdle")
beasts:AddActionWeight(fox, "Mine", -20)
assert(colony.job(fox) == "none" and marks(tree) == "b" and beasts:GetLsProperty("MineWeight", fox) == 0)

-- The beast asks the player once, and goes by the answer. A saved question goes on; a tree that has changed refuses the
-- save.
tree = install("Sequence;>FirstDecision,FirstNip;>>SetCD,a;>>SetCD,b;>>SetCD,c;>Wait,60")
game.run(1)
assert(colony.job(fox) == "JobLsDecide")
local again = beasts:BuildNpcTree("Trial")
assert(again:Load(tree:Save()) and again.root.running.NodeIdx == 1)
assert(not beasts:BuildNpcTree("Tree2"):Load(tree:Save()))
fox:SetSpecialFlag(T.g_emNpcSpecailFlag.LingShouDecide, 2)
game.run(1)
assert(marks(tree) == "c" and colony.job(fox) == "JobIdle")
-- An interruption doesn't take the word from the player.
tree = install("Sequence;>FirstDecision,FirstNip;>>SetCD,a;>>SetCD,b;>>SetCD,c;>Wait,2")
game.run(1)
assert(colony.job(fox) == "JobLsDecide")
tree.root:Stop()
fox:SetSpecialFlag(T.g_emNpcSpecailFlag.LingShouDecide, 2)
game.run(8)
assert(marks(tree) == "c" and not fox:HasSpecialFlag(T.g_emNpcSpecailFlag.LingShouDecide))

-- A slip in a mod's job is told once, and not tried again in each step.
local Slip = [[
  stroll = GameUlt.TreeJobs.Stroll
  GameUlt.TreeJobs.Stroll = {check = function() slips = (slips or 0) + 1 error "a slip" end}
]]
game.lua(Slip)
game.noErrors()
install("Job,Stroll")
game.run(20)
assert(select(2, game.errors():gsub("a slip", "")) == 1, "its author is told again and again")
assert(game.lua "return slips" < 10, "the beast has no rest")
game.lua "GameUlt.TreeJobs.Stroll = stroll"

-- Jobs
install("Sequence;>Wait,60")
local function work(name, ...)
  fox.JobEngine:ClearJob()
  local job = T.JobMgr.Instance:CreateJob(name, nil, {...})
  fox.JobEngine:BeginJob(job)
  colony.await(120, function() return not job.IsFinished and name .. " doesn't end" end, 1)
  assert(job.Did, name .. " has failed")
end
local person = colony.people()[1]
person.JobEngine:BeginJob(T.JobMgr.Instance:CreateJob("JobIdle", nil, {999, "", ""}))
local body = person.PropertyMgr.BodyData

fox.LsInfo.Nurtition.HuTi = 37.2
fox.LsInfo:AddP(fox, "LingZhi", 50 - fox:GetProperty("LingShouLingZhi"))
local before = fox:GetProperty("LingShouHuTi")
work("JobLsTrain", "HuTi", 3)
assert(math.abs(fox:GetProperty("LingShouHuTi") - before - 4.3) < 0.01 and math.abs(fox.LsInfo.Nurtition.HuTi - 29.6) < 0.01)

work("JobAtk4Fun", person.ID, "Attack", 20)
assert(T.JobLsCure.FindNearestNpcWithDamage("LsBite", fox.Key) == person)
person:SetHide(true)
assert(not T.JobLsCure.FindNearestNpcWithDamage("LsBite", fox.Key), "nobody is cured while he is abroad")
person:SetHide(false)
work("JobLsCure", person, "LsBite")
assert(not body:HasDamage("LsBite"))
work("JobLsHelpPlay", person.ID)
work("JobLsFeedHim", person, colony.give("Item_Pear", 1)[0])

local field = colony.area("Plant", 1, 1)
local wild = colony.map().Things:GetThingAtGrid(field:RandomGrid(), T.g_emThingType.Plant)
if wild then things:RemoveThing(wild) end
local wheat = things:AddPlantThing(field:RandomGrid(), "Wheat", colony.map())
wheat.GrowProgress = 1
work("JobLsPee", field)
assert(wheat.GrowProgress == 100)

person.JobEngine:BeginJob(T.JobMgr.Instance:CreateJob("JobIdle", nil, {999, "", ""}))
local rock = things:AddPlantThing(colony.site(9, 9), "RockBrown", colony.map())
work("JobLsCarryToDest", person.ID, rock.ID)
assert(T.GridMgr.Inst:Distance(person.Key, rock.Key) < 3 and not beasts:IsNpcNeedCarry(person, rock))
assert(not person:HasSpecialFlag(T.g_emNpcSpecailFlag.FLAG_BEPICK))

-- By its usual tree it brings somebody who cannot walk to bed.
for _, other in ipairs(colony.people()) do other.JobEngine:ClearBehaviour(true) end
local bed = colony.built("Bed", "Item_Wood", colony.cells(colony.site(4, 4), 4, 4)[6])
for _, leg in ipairs{"LeftFemur", "RightFemur"} do body:CutPart(leg) end
fox.JobEngine:ClearJob()
game.run(6)
fox.Needs:AddNeedValue(T.g_emNeedType.Water, -5)
local thirst = fox.Needs:GetNeedValue(T.g_emNeedType.Water)
fox:SetupJobSearchTree(beasts:BuildNpcTree("Tree2"))
game.run(4)
assert(fox.Needs:GetNeedValue(T.g_emNeedType.Water) == thirst, "with a new tree its needs don't rest for 5 seconds")
colony.await(300, function() return person.InBuilding ~= bed and "nobody is brought to bed" end, 1)

-- The beast feeds a hungry person who lies in bed. Wounds come first: if it has nipped somebody, it looks again
-- afterwards.
colony.give("Item_Pear", 5)
person.Needs:AddNeedValue(T.g_emNeedType.Food, 5 - person.Needs:GetNeedValue(T.g_emNeedType.Food))
for _, need in ipairs{"Food", "Water", "Rest"} do fox.Needs:AddNeedValue(T.g_emNeedType[need], 100) end
colony.await(300, function()
  fox.JobEngine.SearchTree.data.cdRecord:Remove("Care")
  return colony.job(fox) ~= "JobLsFeedHim" and "nobody is fed"
end, 0.5)

-- A dead enemy it takes to the place that is marked for them. Grown up, it looks different.
local place = colony.built("LSEnemyBodyCarryPlace", nil, colony.site(2, 2))
local raider = things:AddNpc("Human", fox.Key + 6, colony.map(), T.g_emFightCamp.Enemy)
raider:DoDeath()
for _, need in ipairs{"Food", "Water", "Rest"} do fox.Needs:AddNeedValue(T.g_emNeedType[need], 100) end
fox.JobEngine.SearchTree.data.cdRecord:Clear()
fox.LsInfo.GrowPercent = 99.9
colony.await(300, function()
  return T.GridMgr.Inst:Distance(raider.Key, place.Key) > 3 and "the raider lies where he fell"
end, 1)
colony.await(120, function() return fox:GetNpcModPath() ~= "greatfox" and "the fox keeps one tail" end, 5)

-- The twins come together.
local caller = things:AddNpc("LsVorrelXian", colony.site(1, 1), colony.map(), T.g_emFightCamp.None)
caller.JobEngine:BeginJob(T.JobMgr.Instance:CreateJob("JobCallOfVorrel"))
game.run(12)
local twin = caller.LsInfo.OtherVorrel
assert(twin == beasts:GetRaceLs("LsVorrelXiu") and caller.AtG == twin.AtG)

-- The twins bear blows together.
caller:AddLing(1e6)
twin:AddLing(1e6)
local ling, twinsLing = caller.LingV, twin.LingV
caller:ReduceDamage(10, raider, T.g_emElementKind.None, T.g_emDamageSource.NormalAttack)
assert(caller.LingV < ling and twin.LingV < twinsLing, "one bears it alone")
game.noErrors()

-- A job whose target is gone ends at once, and the tree goes on.
install("Sequence;>Wait,60")
local gone = 1 << 30
for name, fault in pairs{
  JobEatItem2 = "nothing to eat", JobLsCure = "nobody to cure", JobLsFeedHim = "nobody to feed",
  JobLsHelpPlay = "nobody to play with", JobLsCarryToDest = "nowhere to carry", JobLsPee = "no field",
  JobLsMine = "others have done", JobLsCarry = "nothing to carry",
} do
  local job = T.JobMgr.Instance:CreateJob(name, nil, {name ~= "JobLsPee" and gone or nil, gone})
  fox.JobEngine:BeginJob(job)
  game.run(1)
  assert(job.IsFinished and not job.Did and colony.job(fox) == "JobIdle", name .. " waits for what is gone")
  assert(game.errors():find(fault), name)
end

-- A step that can't be begun ends the job that it belongs to.
local whole = T.JobMgr.Instance:CreateJob("JobLsFun", nil, {"Stroll"})
fox.JobEngine:BeginJob(whole)
fox.JobEngine:BeginChildJob(T.JobMgr.Instance:CreateJob("JobEatItem2", nil, {gone}))
game.run(1)
assert(whole.IsFinished and not T.JobMgr.Instance:FindJobByID(whole.ID), "a job is forgotten")

-- A node that a script lets stand for itself neither fills the save nor costs the beast. The dead, whom earlier versions
-- laid into beds, keep none.
local tree, id, bedId = fox.JobEngine.SearchTree, fox.ID, bed.ID
tree.root.replace = tree.root
person:DoDeath()
person:JumpInBuilding(bed, bed:CheckWorkSpace())
game.load(game.save "ring")
assert(colony.thing(id), "the fox is gone")
assert(colony.thing(bedId):CheckWorkSpace() > 0, "the bed is taken for good")

-- The next game tells of the slip again, as its author may take it for mended; but not for each beast.
game.lua(Slip)
game.errors()
local function stumble(beast)
  fox = beast
  install("Job,Stroll")
  game.run(1)
end
stumble(colony.thing(id))
stumble(T.ThingMgr.Instance:AddLingChong("LsDog", colony.site(1, 1), colony.map(), T.g_emFightCamp.Player))
assert(game.lua "return slips" == 2, "a beast has done nothing")
assert(select(2, game.errors():gsub("a slip", "")) == 1, "its author is told for each beast, or not at all")
