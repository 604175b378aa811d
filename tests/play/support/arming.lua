-- A disciple wears a weapon and lets a treasure fly that he has refined himself.
local colony, supplying = ...
local T = CS.Tolvaran
local arming = {}

local function lying(item) return colony.map().Things:FindItem(colony.people()[1], 99, item) end

local function treasure()
  for item in colony.each(T.ThingMgr.Instance:GetThingList(T.g_emThingType.Item)) do
    if item.IsValid and item.AtG and item.Fabao and item.FreeCount > 0 then return item end
  end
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
  elseif not npc:HasAtkFabao() then wanted = treasure() end
  if wanted then return npc:AddCommand("EquipItem", {wanted}) end
  if not npc:HasAtkFabao() and supplying.workshop("DanStove") then refine(npc) end
end

return arming
