-- Spirits of spring cross the valley in peace; whoever wants to see them run can startle them.
local T = CS.Tolvaran
local Spirits = GameMain:NewMod("SpringSpirits")
local say = T.TFMgr.Get

function Spirits:OnInit()
  GameMain:GetMod("_Event"):RegisterEvent(T.g_emEvent.SelectNpc, function(npc)
    if npc.RaceDefName ~= "NY_Jingguai2" or not npc.JobEngine:IsInJob("JobSpringXiaoYao") then return end
    npc:RemoveBtnData(say("吓它一跳"))
    npc:AddBtnData(say("吓它一跳"), "icon/whirlwind", "GameMain:GetMod('SpringSpirits'):Startle(bind)",
      say("它受了惊，会一溜烟逃出山去。"), "")
  end)
end

function Spirits:Startle(spirit)
  spirit:RemoveBtnData(say("吓它一跳"))
  local walk = spirit.JobEngine.CurJob
  if not walk or walk.jobdef.Name ~= "JobSpringXiaoYao" then return end
  walk.remove = 1 -- it doesn't vanish on the spot
  spirit.JobEngine:InterruptJob("")
  spirit.JobEngine:BeginJob(T.JobMgr.Instance:CreateJob("JobSpringXiaoYaoEscape"))
end
