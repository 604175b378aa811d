-- A flue lies under the floor, where a room doesn't look for what warms it. So it joins the things of the room above it.
local T = CS.Tolvaran
local Flue = GameMain:GetMod("ThingHelper"):Class("FloorFlue")

function Flue:PickUp()
  local room = self.it.AtRoom
  if room then room:ThingLeave(self.it.Key, self.it) end
end

-- Rooms come and go with their walls.
function Flue:Step()
  local room = self.it.IsFinished and T.AreaMgr.Instance:CheckArea(self.it.Key, "Room") or nil
  if room ~= self.it.AtRoom then self:PickUp() end
  if room and not room.m_lisThingsInRoom:Contains(self.it) then room:ThingEnter(self.it.Key, self.it) end
end

function Flue:AfterLoad() self:Step() end  -- or a game that is saved at once would forget its room
