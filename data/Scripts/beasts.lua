-- The great beast of a new map sleeps among boxes, and wakes when one of them goes.
local Modifiers = GameMain:GetMod("_ModifierScript")
local T = CS.Tolvaran
local Keeper = Modifiers:Class("KeeperOfBoxes")

function Keeper:Enter(_, npc) npc.LuaHelper:AddModifier("Modifier_Ripening") end

-- A keeper remembers the cells of his boxes: wild things get new ids when a game is loaded.
function Keeper:ListenRemove(ids)
  self.boxes = {}
  for _, id in ipairs(ids) do
    local box = T.ThingMgr.Instance:FindThingByID(id)
    if box then table.insert(self.boxes, box.Key) end
  end
end

-- Older saves call it, if they were made before the beast had its modifier.
function Modifiers.KeepBoxes(modifier, ids) modifier.helper:GetTable():ListenRemove(ids) end

function Keeper:Step(modifier, npc, dt)
  self.wait = (self.wait or 1) - dt
  if self.wait > 0 then return end
  self.wait = 1
  for _, key in ipairs(self.boxes or {}) do
    local box = npc.map.Things:GetThingAtGrid(key, T.g_emThingType.Plant)
    if not box or not box.def.Name:find("^Box_") then
      npc.JobEngine:InterruptJob("A box is gone")
      break
    end
  end
  if npc.JobEngine:IsInJob("JobYSSleep") then return end
  npc:SetSpecialFlag(T.g_emNpcSpecailFlag.FLAG_NONEED, 1)  -- it never leaves its lair, and nothing grows there
  modifier:Kill()
end

function Keeper:GetSaveData() return table.concat(self.boxes or {}, ",") end

function Keeper:LoadData(_, _, text)
  self.boxes = {}
  for id in (text or ""):gmatch("%d+") do table.insert(self.boxes, tonumber(id)) end
end
