-- The great beast of a new map sleeps among boxes, and wakes when one of them goes.
local Modifiers = GameMain:GetMod("_ModifierScript")
local Keeper = Modifiers:Class("KeeperOfBoxes")
local keepers = {}  -- by NPC

function Keeper:Enter(_, npc) keepers[npc.ID] = self end
function Keeper:Leave(_, npc) keepers[npc.ID] = nil end
function Keeper:UpdateStack() end

function Modifiers.KeepBoxes(modifier, boxes) keepers[modifier.Mgr.me.ID].boxes = boxes end

function Keeper:Step(modifier, npc, dt)
  self.wait = (self.wait or 1) - dt
  if self.wait > 0 then return end
  self.wait = 1
  for _, id in ipairs(self.boxes or {}) do
    if not CS.Tolvaran.ThingMgr.Instance:FindThingByID(id) then
      npc.JobEngine:InterruptJob("A box is gone")
      modifier:Kill()
      return
    end
  end
end

function Keeper:GetSaveData() return table.concat(self.boxes or {}, ",") end

function Keeper:LoadData(_, npc, text)
  keepers[npc.ID] = self
  self.boxes = {}
  for id in (text or ""):gmatch("%d+") do table.insert(self.boxes, tonumber(id)) end
end
