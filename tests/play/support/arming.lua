-- A disciple wears a weapon and lets a treasure fly that he has refined himself.
local colony, supplying = require "colony", require "supplying"
local T = CS.Tolvaran
local arming = {}

local function lying(item) return colony.map().Things:FindItem(colony.people()[1], 99, item) end

local function power(treasure) return treasure.Fabao:GetProperty(T.g_emFaBaoP.AttackPower) end

-- The strongest that lies about. One that is hardly better isn't worth the change.
local function treasure(npc)
  local worn = npc:GetFirstAtkFabao()
  local best, most = nil, worn and power(worn) * 1.2 or 0
  for item in colony.each(T.ThingMgr.Instance:GetThingList(T.g_emThingType.Item)) do
    if item.IsValid and item.AtG and item.Fabao and item.FreeCount > 0 and power(item) > most then
      best, most = item, power(item)
    end
  end
  return best
end

local function refine(npc)
  if not colony.notes.RefiningCushion then
    if colony.count("Item_LingStone") >= 10 then supplying.build("RefiningCushion", "Item_Wood") end
    return
  end
  local raw = lying("Item_Spear") or lying("Item_Bow") or lying("Item_Sword") or lying("Item_Staff")
  if not raw then supplying.want("Item_Staff", 1) end
  if raw and supplying.workshop("RefiningCushion") and npc.LingV > npc.MaxLing * 0.9 then
    npc:AddCommandIfNotExist("RefiningFabao", {T.g_emItemLable.FightFabao, raw, 0})
  end
end

function arming.guide(npc)
  if npc:CheckCommandSingle("EquipItem") then return end
  local wanted
  if npc.Equip:NoWeapon() then wanted = lying("Item_Sword") or lying("Item_Saber") or lying("Item_Spear") or lying("Item_Bow")
  else wanted = treasure(npc) end
  if wanted then return npc:AddCommand("EquipItem", {wanted}) end
  if not npc:HasAtkFabao() and supplying.workshop("DanStove") then refine(npc) end
end

return arming
