-- What happens on the days of Settings/World/SingleTxt/Schedule.txt.
local T = CS.Tolvaran
local Calendar = GameMain:NewMod("Calendar")

function Calendar:Gifts()
  local map = T.World.Instance.map
  local gate = map:GetRandomWalkAbleKeyinLifeArea()
  for _, gift in ipairs{{"Item_Tea", 5}, {"Item_Cloth", 10}, {"Item_Rice", 12}} do
    map:DropItems(gift[1], "", gift[2], gate)
  end
  T.GameEventMgr.Instance:TriggerEvent(10300)
end
