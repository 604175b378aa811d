-- Takes disciples quickly to where a test needs them.
local T = CS.Tolvaran
local cultivators = {}

function cultivators.disciple(index, gong)
  local npc = T.World.Instance.map.Things:GetPlayerActiveNpcs()[index]
  npc.Practice:Up2Disciple(gong)
  return npc
end

-- Somebody who wasn't there before
function cultivators.newcomer(key)
  local npc = T.ThingMgr.Instance:AddNpc("Human", key, nil, T.g_emFightCamp.Player)
  npc.Practice:Up2Disciple("Gong_1_Shui")
  return npc
end

function cultivators.teach(master, pupil)
  pupil.Practice:Apprentice(master)
  master.Practice:ReceiveApprentice(pupil)
end

-- Up to its next neck of this kind; those before it are given.
function cultivators.reach(npc, kind)
  local way = npc.Practice
  for _ = 1, 80 do
    if not way.TouchNeck then way:AddPractice(1e9, true) end
    if way.TouchNeck and way.CurNeck.Kind == T.g_emGongBottleNeckType[kind] then return npc:AddLing(npc.MaxLing) end
    if way.TouchNeck then way:BrokenNeck() end
  end
  error("no neck of the kind " .. kind, 2)
end

-- Through all necks, up to this stage.
function cultivators.climb(npc, stage)
  local way = npc.Practice
  for _ = 1, 80 do
    if way.LogicStage >= stage then return end
    if way.TouchNeck then way:BrokenNeck() else way:AddPractice(1e9, true) end
  end
  error("no stage " .. stage, 2)
end

-- All that its tree teaches by now, a trained shield, and full ling.
function cultivators.prepare(npc, shield)
  local way, trees = npc.Practice, T.PracticeMgr.Instance.SkillTree
  local skills, barrier = npc.PropertyMgr.SkillData, T.g_emNpcSkillType.Barrier
  skills:AddSkillBaseLevel(barrier, shield - skills:GetSkillLevel(barrier))
  for _, name in pairs(trees:GetGongTree(way.Gong.Name)) do
    if way:CheckTreeUnitCanLearn(name, true) == 1 then way:LearnTreeNode(trees:GetDef(name), 0, false) end
  end
  npc:AddLing(npc.MaxLing)
end

function cultivators.begin(npc, ascending)
  local order = npc:AddCommand("BrokenNeck", {npc.Key})
  npc.JobEngine:BeginJobImmediately(T.JobMgr.Instance:CreateJob("JobBrokenNeck", order, ascending and {true} or {}))
end

function cultivators.cloud(npc) return T.FightMgr.Instance.FabaoMgr:GetFaBao(npc.Practice.JieCloudID) end

function cultivators.runUntil(what, seconds, done, step)
  for _ = 0, seconds, step or 1 do
    if done() then return end
    game.run(step or 1)
  end
  error("waited in vain for " .. what, 2)
end

return cultivators
