-- The offering table. Somebody brings rice to it and makes a wish, or the fields around it get the strength of what is
-- laid on it.
GameUlt = GameUlt or {}
local T = CS.Tolvaran
local say = T.TFMgr.Get
local Meat, Pieces, Reach, Strength = "Item_Meat", 5, 6, 0.02
local Wanted = T.g_emNpcSpecailFlag.NeedSarifice
local Offerings = GameMain:NewMod("Offerings")
local Table = GameMain:GetMod("ThingHelper"):Class("OfferingTable")

function Table:Init()
  self.it:AddBtnData(say("许下心愿"), "icon/lotus-flower", "", say("备好十份稻米，向地母许下一个愿望。"), "GoWishDimu")
  self.it:AddBtnData(say("供奉"), "icon/flame", "GameMain:GetMod('Offerings'):Ask(bind)",
                     say("献上五份肉食，四周的土地会更加肥沃。"), "")
end

-- The nearest meat shall be brought.
function Offerings:Ask(altar)
  local items, meat, way = T.ThingMgr.Instance:GetThingList(T.g_emThingType.Item), nil, math.huge
  for i = 0, items.Count - 1 do
    local item = items[i]
    local far = T.GridMgr.Inst:Distance(item.Key, altar.Key)
    if item.def.Name == Meat and item.AtG and item.FreeCount > 0 and far < way then meat, way = item, far end
  end
  if not meat then return world:ShowMsgBox(say("没有可以供奉的肉食。")) end
  altar:SetSpecialFlag(Wanted, 1)
  if not meat:CheckCommandSingle("Sacrifice") then meat:AddCommand("Sacrifice", {altar.ID, Pieces}) end
end

function Table:Sacrifice_Thing(offering)
  local map, count = T.World.Instance.map, offering.Count
  self.it:SetSpecialFlag(Wanted, 0)
  T.ThingMgr.Instance:RemoveThing(offering)
  local around = T.GridMgr.Inst:GetAroundGrid(self.it.Key, Reach)
  for i = 0, around.Count - 1 do map:AddFertilityAddtion(around[i], Strength * count) end
end

-- How long a spirit plant lives on what it was given: by its rate, from three days on.
function GameUlt.GetYunYangDuration(_, rate) return (3 + rate / 2) * 600 end
