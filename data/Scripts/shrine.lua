-- The offering table. Somebody brings rice to it and makes a wish, or the fields around it get the strength of what is
-- laid on it.
GameUlt = GameUlt or {}
local T = CS.Tolvaran
local say = T.TFMgr.Get
local Meat, Pieces, Reach, Strength = "Item_Meat", 5, 6, 0.02
local Animal = 15  -- pieces of meat that a live one counts for
local Wanted = T.g_emNpcSpecailFlag.NeedSarifice
local Offerings = GameMain:NewMod("Offerings")
local Table = GameMain:GetMod("ThingHelper"):Class("OfferingTable")

function Table:Init()
  self.it:AddBtnData(say("许下心愿"), "icon/lotus-flower", "", say("备好十份稻米，向地母许下一个愿望。"), "GoWishDimu")
  self.it:AddBtnData(say("供奉"), "icon/flame", "GameMain:GetMod('Offerings'):Ask(bind)",
                     say("献上五份肉食，四周的土地会更加肥沃。"), "")
  self.it:AddBtnData(say("献牲"), "icon/goat", "GameMain:GetMod('Offerings'):AskForAnimal(bind)",
                     say("牵来最近的一头驯养的牲畜，抵得上十五份肉食。"), "")
end

-- The nearest one shall be brought.
local function ask(altar, things, count, fits, missing)
  local offering, way = nil, math.huge
  for i = 0, things.Count - 1 do
    local far = T.GridMgr.Inst:Distance(things[i].Key, altar.Key)
    if far < way and things[i].AtG and fits(things[i]) then offering, way = things[i], far end
  end
  if not offering then return world:ShowMsgBox(missing) end
  if offering:CheckCommandSingle("Sacrifice") then return end
  altar:SetSpecialFlag(Wanted, altar:CheckSpecialFlag(Wanted) + 1)
  offering:AddCommand("Sacrifice", {altar.ID, count})
end

function Offerings:Ask(altar)
  ask(altar, T.ThingMgr.Instance:GetThingList(T.g_emThingType.Item), Pieces,
      function(item) return item.def.Name == Meat and item.FreeCount > 0 end, say("没有可以供奉的肉食。"))
end

-- Spirit beasts and animals that have begun to think are spared.
function Offerings:AskForAnimal(altar)
  ask(altar, T.ThingMgr.Instance.NpcList, 1, function(npc)
    return npc.BrAnimalData and npc.IsRealPlayerThing and not (npc.IsDeath or npc.IsLingShou or npc.ThinkableAnimal)
  end, say("没有可以供奉的牲畜。"))
end

function Table:Sacrifice_Thing(offering)
  local map = T.World.Instance.map
  local count = offering.ThingType == T.g_emThingType.Npc and Animal or offering.Count
  self.it:SetSpecialFlag(Wanted, math.max(self.it:CheckSpecialFlag(Wanted) - 1, 0))
  T.ThingMgr.Instance:RemoveThing(offering)
  local around = T.GridMgr.Inst:GetAroundGrid(self.it.Key, Reach)
  for i = 0, around.Count - 1 do map:AddFertilityAddtion(around[i], Strength * count) end
end

-- How long a spirit plant lives on what it was given: by its rate, from three days on.
function GameUlt.GetYunYangDuration(_, rate) return (3 + rate / 2) * 600 end
