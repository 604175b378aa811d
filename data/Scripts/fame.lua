-- A breakthrough can be seen from afar. The higher somebody has risen, the wider word of the sect spreads, and the
-- stronger are those whom it draws.
local Fame = GameMain:NewMod("Fame")
local T = CS.Tolvaran
local OfStage = {
  [3] = 20, [4] = 40, [5] = 60, [6] = 90, [7] = 110, [8] = 120, [9] = 150, [10] = 250, [11] = 350, [12] = 500
}

function Fame:OnInit()
  GameMain:GetMod("_Event"):RegisterEvent(T.g_emEvent.BrokenNeckFinish, function(npc, values)
    local trial, succeeded = values[0], values[1]
    local sect = T.SchoolMgr.Instance
    if trial ~= 0 or succeeded ~= 1 or not sect.Created or not npc.IsRealPlayerThing then return end
    local fame = OfStage[npc.Practice.LogicStage]
    if fame then sect:AddScore(T.g_emSchoolScoreType.Base, fame) end
  end)
end
