-- A breakthrough can be seen from afar. The higher somebody has risen, the wider word of the sect spreads, and the
-- stronger are those whom it draws.
local Fame = GameMain:NewMod("Fame")
local T = CS.Tolvaran
local OfStage = {
  [3] = 10, [4] = 20, [5] = 30, [6] = 50, [7] = 70, [8] = 80, [9] = 100, [10] = 140, [11] = 180, [12] = 220
}

function Fame:OnInit()
  GameMain:GetMod("_Event"):RegisterEvent(T.g_emEvent.BrokenNeckFinish, function(npc, values)
    local trial, sect = values[0], T.SchoolMgr.Instance
    local succeeded = not npc.Practice.TouchNeck  -- who has tried in vain still stands at the bottleneck
    if trial ~= 0 or not succeeded or not sect.Created or not npc.IsRealPlayerThing then return end
    local fame = OfStage[npc.Practice.LogicStage]
    if fame then sect:AddScore(T.g_emSchoolScoreType.Base, fame) end
  end)
end
