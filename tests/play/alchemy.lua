-- A disciple learns magics, pays ling for a pill, and the pill takes effect.
local colony = require "colony"
local T = CS.Tolvaran
colony.start{seed = "valley", size = 96}
local npc = colony.people()[1]
local practice = npc.Practice
practice:AddZhuJi(1e9)
practice:PreApprentice("Gong_1_Shui")
colony.await(600, function() return not npc.IsDisciple and "no disciple" end)
assert(practice:AddMagic("Magic_Unheard") and practice:CheckMagic("Magic_Unheard") and not practice:AddMagic("Magic_Unheard"))
practice:RemoveMagic("Magic_Unheard")

local stove = colony.built("DanStove", "Item_RockBrown")
colony.give("Item_Herb", 180)
colony.give("Item_TeaLeaf", 60)
stove.ProduceMachine:AddTask("Item_Dan_Calm").Loop = 20
local again = 0
T.EventMgr.Instance:RegisterEvent(T.g_emEvent.BuildingAddTask, function() again = again + 1 end)
local paid, had, found = false, 0, 0  -- found: pills that came some other way
colony.await(3000, function()
  if colony.job(npc) ~= "JobMakeItem" then npc:AddLing(1000) end
  paid, had = paid or npc.LingV <= had - 150, math.max(npc.LingV, npc.MaxLing)
  if not paid then found = colony.count("Item_Dan_Calm") end
  return not paid and "alchemy costs no ling" or colony.count("Item_Dan_Calm") <= found and "no pill"
end, 0.5)
assert(again > 0 and stove.ProduceMachine:GetTask(0).Loop == 20 - again, "the task isn't repeated")

local calm = npc:GetProperty("MindStateBaseValue")
npc:AddCommand("EatItem", {colony.map().Things:FindItem(npc, 99, "Item_Dan_Calm")})
colony.await(600, function() return npc:GetProperty("MindStateBaseValue") < calm + 20 and "the pill does nothing" end)

-- Whoever fails tells what is lost.
T.RuntimeVar.Var.RefineDanFailRate = 2
local Made, herb = 39, T.ThingMgr.Instance:GetDef(T.g_emThingType.Item, "Item_Herb").ThingName
colony.give("Item_Herb", 100)
colony.give("Item_TeaLeaf", 40)
colony.await(3000, function()
  if colony.job(npc) ~= "JobMakeItem" then npc:AddLing(1000) end
  for message in colony.each(T.MessageMgr.Instance.m_mapLevelMsg) do
    if message._AttributID == Made and message:GetDesc():find(herb, 1, true) then return end
  end
  return "nobody says what is lost"
end, 0.5)
