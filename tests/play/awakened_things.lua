-- Things wake, move, become people and are told of; a place is counted once, however often it moves.
local colony = require "colony"
local T = CS.Tolvaran
colony.start{seed = "valley", size = 96, quiet = true}
local world, map, spirits = T.World.Instance, colony.map(), T.TongLingMgr.Instance

-- A compass that has come alive hops about.
local counted = world.FengshuiEnable
local compass = colony.built("FengShui", "Item_Wood")
assert(spirits:SetItemLife(compass.ID, false))
local from = compass.Key
colony.await(600, function()
  spirits:DoTongLingMove(compass, 1)
  return compass.Key == from and "the compass stays where it is"
end, 5)
assert(world.FengshuiEnable == counted + 1, "a moved compass is counted again")
T.ThingMgr.Instance:RemoveThing(compass)
assert(world.FengshuiEnable == counted, "a compass that is gone still counts")

-- Whatever has been alive once doesn't wake again, not even a wall.
local wall = colony.built("Wall", "Item_RockBrown")
assert(spirits:SetItemLife(wall.ID, false))
local wallId, wallRate = wall.ID, wall.Rate

-- What a script hangs on a plain wall lasts, although walls are saved in short.
local marked = colony.built("Wall", "Item_RockBrown")
marked:AddSaveBtnData("Knock", "", "knocked = 1", "", "")
local markedId = marked.ID

-- When a building that became human dies, the building stands where he died, and nothing that he gave is left.
local function warmth() return map:GetMapProperty(T.g_emMapProperty.TempAddV) end
local screen = colony.built("FengShui", "Item_Wood")
assert(spirits:SetItemLife(screen.ID, false))
local former = spirits:CreatTongLingNpc(screen.ID, T.g_emNpcSex.Male, "C", "D")
assert(not screen.AtG, "the building stands beside its human")
former:SetPostion(colony.home)
local usual = warmth()
former:AddModifier("Modifier_Dan_Hearth")
assert(warmth() > usual)
former:DoDeath()
game.run(4)
assert(warmth() == usual, "the dead still warms the valley")
assert(screen.AtG and screen.Key == colony.home, "the building isn't where its human died")
assert(not screen.Lock.IsLocked, "the building stays locked")
T.ThingMgr.Instance:RemoveThing(screen)

-- Every way of waking has its news and its past, with all blanks filled.
for kind, by in ipairs{"Yun", "LingUpWave", "Yun"} do
  local event = T.GameEventMgr.Instance:GetEventData(10095 + kind)
  assert(event and #event.Desc > 0, "no news of a waking")
  local stone = map:DropItems("Item_RockBrown", nil, 1, colony.home + kind)[0]
  local spirit = spirits:SetItemTongLing(stone.ID, 0, kind, 1, 0, by)
  assert(spirits:SetItemLife(spirit.ThingID))
  local human = spirits:CreatTongLingNpc(spirit.ThingID, T.g_emNpcSex.Female, "A", "B")
  local past = 0
  for story in colony.each(human.PropertyMgr.BackStory) do past = past + (story and story.ID > 300000 and 1 or 0) end
  assert(past == 3, "a past of " .. past .. " stories")
  assert(human.Rank == T.g_emNpcRank.Worker and colony.job(human) == "JobJGRevival", "the new human doesn't belong here")
end

-- Who was a pill takes pills, the first without growing used to it.
local pill, dose = map:DropItems("Item_Dan_Calm", nil, 1, colony.home)[0], "Item_Dan_IronHand"
assert(spirits:SetItemLife(pill.ID, false))
local patient = spirits:CreatTongLingNpc(pill.ID, T.g_emNpcSex.Female, "E", "F")
assert(patient.PropertyMgr:HasModifier("DanToHuman"))
for first = 1, 2 do
  assert(patient:EatItem(T.ThingMgr.Instance:AddItemThing(0, dose, nil, 1)), "she can't take it")
  game.run(1)
  assert(patient.ElixirFesistance:ContainsKey(dose) == (first == 2) and not patient.PropertyMgr:HasModifier("DanToHuman"))
end

-- A brazier goes out without wood, and is fed while there is some.
local brazier = colony.built("Brazier", "Item_RockBrown")
assert(not brazier.DriveMachine.Driving, "it burns without fuel")
colony.give("Item_Wood", 20)
colony.await(900, function() return not brazier.DriveMachine.Driving and "nobody feeds the brazier" end)

-- The gas of elixirs turns into weather, and clears up with it.
local gas = T.ElixirGasMgr.Instance
T.RuntimeVar.Var.OpenElixirGas = 1
for made in colony.each(T.ThingMgr.Instance:GetDef(T.g_emThingType.Building, "DanStove").Building.Produces) do
  gas:ChangeGasByElixir(T.ThingMgr.Instance:GetDef(T.g_emThingType.Item, made.ThingDef), 1)
end
for _, element in ipairs{"Jin", "Mu", "Shui", "Huo", "Tu"} do
  assert(gas.ElixirGas[T.g_emElementKind[element]] > 0, "no elixir gives gas of " .. element)
end
gas:ClearGas()
gas:AddGas(T.g_emElementKind.Jin, 400)
gas:AddGas(T.g_emElementKind.Shui, 600)
game.run(2)
assert(world.Weather:CheckWeatherExist(gas:GetDef(gas.CurEffect).Weather), "the gas brings no weather")
gas:ClearGas()
game.run(2)
assert(not gas.CurEffect, "the weather outlasts the gas")

-- All of it goes on after loading.
gas:AddGas(T.g_emElementKind.Huo, 800)
game.run(2)
local weather, burns, at = gas:GetDef(gas.CurEffect).Weather, brazier.DriveMachine.Duration, brazier.ID
game.load(game.save("awakened"))
game.run(1)
wall = T.ThingMgr.Instance:FindThingByID(wallId)
assert(wall.JGBack == 1 and wall.Rate == wallRate, "a load puts the wall to sleep")
assert(T.ThingMgr.Instance:FindThingByID(markedId):GetLuaBtnCount() == 1, "a load takes the button off the wall")
brazier = T.ThingMgr.Instance:FindThingByID(at)
assert(brazier.DriveMachine.Driving and math.abs(brazier.DriveMachine.Duration - burns) < 5, "the brazier has gone out")
assert(T.World.Instance.Weather:CheckWeatherExist(weather), "the weather of the gas has ended")

-- A brazier that waits for its first fuel while the game is saved is fed ever after.
-- Its stones come from the sleeve space at once, so that the fuel is the first thing it asks for.
for item in colony.each(colony.map().Things:GetTypeThing(T.g_emThingType.Item)) do
  if item.def.Name:find("Wood") then T.ThingMgr.Instance:RemoveThing(item) end
end
colony.built("Building_SleeveSpace", "Item_Wood")
assert(colony.map():AddToSpaceRing("Item_RockBrown", 20))
brazier = colony.built("Brazier", "Item_RockBrown")
game.run(2)
at = brazier.ID
assert(brazier.DriveMachine.m_bGetMat and not brazier.DriveMachine.Driving, "the brazier asks for no fuel")
game.load(game.save("unfed"))
brazier = T.ThingMgr.Instance:FindThingByID(at)
colony.give("Item_Wood", 40)
for time = 1, 12 do
  colony.await(900, function() return brazier.DriveMachine.Duration < 20 and "the brazier is fed only " .. time - 1 .. " times" end)
  brazier.DriveMachine.Duration = 1
  game.run(2)
end
