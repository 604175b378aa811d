-- Where the dragon comes down it digs a den, which stays when the dragon is gone. It spoils the fengshui of a room.
local T = CS.Tolvaran
GameUlt = GameUlt or {}

-- Opens the den of a dragon, near a cell or somewhere outside the sect. There is only one.
function GameUlt.DigDragonDen(near)
  local map, things = T.World.Instance.map, T.ThingMgr.Instance
  if things:GetThingList(T.g_emThingType.Building, "Building_Dragon_Hole") then return end
  local key = near and map:GetWalkableAround(near, 8, true, 2) or map:GetWalkableAround(map.BornCenter, 50, true, 14)
  if key > 0 then things:AddBuildingThing(key, "Building_Dragon_Hole", map):BuildFinish() end
end

-- The den counts how long the sect's people have stayed near it; a day has 600 seconds.
local Den = GameMain:GetMod("ThingHelper"):Class("LongXianJi")
local Reach = 3

local function isVisited(den)
  for _, npc in pairs(den.map.Things:GetPlayerActiveNpcs()) do
    if not npc.IsHide and T.GridMgr.Inst:Distance(npc.Key, den.Key) <= Reach then return true end
  end
end

function Den:Init() self.stay, self.unheeded = 0, 0 end

function Den:Step(dt)
  self.unheeded = self.unheeded + dt
  if self.unheeded < 1 then return end
  if isVisited(self.it) then
    self.stay = self.stay + self.unheeded
    T.DifficultyMgr.Instance:SetDragonHoleStay(self.stay)
  end
  self.unheeded = 0
end

function Den:GetFsSubValue() return 2 end
function Den:GetSaveData() return tostring(self.stay) end
function Den:LoadData(text) self.stay = tonumber(text) or 0 end
