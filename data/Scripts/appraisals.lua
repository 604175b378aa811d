-- A geomancer's compass tells what a fengshui relic asks of its room: one relic every day.
local Appraisals = GameMain:NewMod("Appraisals")
local T = CS.Tolvaran
local Unknown, Known, BearsOnFengshui = 1, 2, 62

local function unknownRelic(things)
  for _, item in pairs(things:GetTypeThing(T.g_emThingType.Item) or {}) do
    if item.FSItemState == Unknown and item.AtG and item.BeFound then return item end
  end
end

function Appraisals:OnInit()
  GameMain:GetMod("_Event"):RegisterEvent(T.g_emEvent.DayChange, function()
    local things = T.World.Instance.map.Things
    local compasses = things:FindBuildingForName("FengShui")
    local relic = compasses and compasses.Count > 0 and unknownRelic(things)
    if not relic then return end
    relic.FSItemState = Known
    T.MessageMgr.Instance:AddMessage(BearsOnFengshui, {relic})
    if relic.AtRoom then relic:OnEnterRoom(relic.AtRoom) end
  end)
end
