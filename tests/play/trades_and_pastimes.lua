-- Trades make their goods, a pastime teaches and soothes, a wheel waters the fields, and tame animals give something.
local colony = require "colony"
local T = CS.Tolvaran
colony.start{seed = "valley", size = 96, quiet = true}
colony.level(20)
T.GameMain.Instance.NoNeed = true
local map, things, people = colony.map(), T.ThingMgr.Instance, colony.people()
for _, npc in ipairs(people) do
  for _, kind in ipairs{"Cooking", "Sew", "Handwork", "Build"} do
    npc.JobEngine:ChangeBehaviourEnable(T.g_emBehaviourWorkKind[kind], true)
  end
end

-- Whatever a trade makes can be made of what its recipe asks for.
colony.give("Item_Wood", 100)
local orders = {}
for _, trade in ipairs{"DyeVat", "Mill", "PickleJars", "Kiln"} do
  local place = colony.built(trade, trade == "DyeVat" and "Item_Wood" or "Item_RockBrown")
  assert(place.Bag.m_lisGetingList.Count == 0, "what was finished at once still waits for material: " .. trade)
  local made = place.def.Building.Produces[0]
  for cost in colony.each(things:GetDef(T.g_emThingType.Item, made.ThingDef).Item.BeMade.CostItems) do
    colony.give(cost.name, 4 * cost.count)  -- a cook may spoil some
  end
  place.ProduceMachine:AddTask(made.ThingDef).Loop = 4
  orders[#orders + 1] = {made.ThingDef, made.Count}
end
colony.await(3000, function()
  for _, order in ipairs(orders) do
    if colony.count(order[1]) < order[2] then return "no " .. order[1] end
  end
end)

-- Who bathes enjoys it, and feels what the place does.
local bath, npc = colony.built("BathTub", "Item_Wood"), people[1]
npc.JobEngine:InterruptJob("")
local pleasure = T.JobMgr.Instance:CreateJob("JobPlayWithBuilding", nil, {bath})
for fun in colony.each(npc.Fun.m_lisFuns) do
  if fun.FunDef.Name == "Bath" then pleasure.FunID = fun.ID end
end
npc.JobEngine:BeginJob(pleasure)
local recovery = npc:GetProperty("RecoveryPower")
colony.await(300, function() return npc:GetProperty("RecoveryPower") <= recovery and "the bath heals nobody" end, 1)

-- Who exercises holds his place on the ground from one round to the next, and leaves it for other work.
local ground = colony.built("TrainingGround", "Item_Wood")
npc.JobEngine:InterruptJob("")
local place = ground:CheckWorkSpace()
npc:JumpInBuilding(ground, place)
ground:LockWorkSpace(npc, place, true)
npc.JobEngine:BeginJob(T.JobMgr.Instance:CreateJob("JobBasePractice", nil, {true}))
game.run(0.5)
assert(npc.InBuilding == ground and not ground:CheckWorkSpaceVaild(place), "his place is free to others")
npc.JobEngine:BeginJob(T.JobMgr.Instance:CreateJob("JobIdle", nil, {10, "", ""}))
game.run(0.5)
assert(not npc.InBuilding and not npc.PropertyMgr:FindModifier("Place_TrainingGround"), "he takes the ground along")

-- A water wheel stands in the shallows only, and the fields around it thrive.
local shore = colony.site(3, 3)
map.Terrain:SetTerrain(shore, "ShallowWater")
local field = shore + 2
local before = map:GetFertility(field)
colony.built("WaterWheel", "Item_Wood", shore)
game.run(2)
assert(map:GetFertility(field) > before + 0.1, "the wheel waters nothing")

-- Tame animals give what they have.
local otter = things:AddNpc("Otter", colony.site(1, 1), map, T.g_emFightCamp.Player)
otter:ChangeToBreedingAnimal(T.g_emFightCamp.Player)
colony.await(3000, function() return colony.count("Item_Fish") == 0 and "the otter catches nothing" end)
game.noErrors()
