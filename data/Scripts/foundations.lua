-- Whoever has laid his foundation trains once a day, as a day without any would cost him some of it, and works for the
-- rest. The player may still ask for hard training.
local T = CS.Tolvaran
local Foundations = GameMain:NewMod("Foundations")

local function isDoneForToday(npc)
  local hasTrained = npc:CheckSpecialFlag(T.g_emNpcSpecailFlag.FLAG_BASEPRACTICE) > 0
  return hasTrained and npc.Practice.IsZhuJi and not npc.HardZJ
end

local LookEvery, lookedAt = 5, 0  -- seconds
function Foundations:OnStep()
  local now = T.World.Instance.TolSecond
  if math.abs(now - lookedAt) < LookEvery or not GMod.Home:IsOnTheMountain() then return end
  lookedAt = now
  for _, npc in pairs(T.World.Instance.map.Things:GetPlayerActiveNpcs()) do
    if npc.Rank == T.g_emNpcRank.Worker and npc.Practice then
      npc.JobEngine:ChangeBehaviourEnable(T.g_emBehaviourWorkKind.Xiulian, not isDoneForToday(npc))
    end
  end
end
