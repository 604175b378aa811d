-- A cultivator refines a sword into a treasure, and duels with a raider whose treasure flies.
local runUntil = require("cultivators").runUntil
game.new{seed = "valley", size = 96}
local T = CS.Tolvaran
local things, map = T.ThingMgr.Instance, T.World.Instance.map
local npc = map.Things:GetPlayerActiveNpcs()[0]

game.run(10)
npc.Practice:AddZhuJi(1e9)
npc.Practice:PreApprentice("Gong_1_Shui")
runUntil("the cultivator", 600, function() return npc.Rank == T.g_emNpcRank.Disciple end)
things:AddBuildingThing(npc.Key + 4, "RefiningCushion").BuildingState = T.g_emBuildingState.Working
local sword = things:AddItemThing(npc.Key + 1, "Item_Sword")
npc:AddLing(1e6)
npc:AddSpecialFlag(70002)  -- never fails
npc:AddCommand("RefiningFabao", {T.g_emItemLable.FightFabao, sword, 0})
runUntil("the refining", 600, function() return not sword.IsValid end)
local treasures, made, items = 0, nil, things:GetThingList(T.g_emThingType.Item)
for i = 0, items.Count - 1 do
  if items[i].AtG and items[i].Fabao then treasures, made = treasures + 1, items[i] end
end
assert(treasures == 1, "no treasure came out")
local told
for _, message in pairs(T.MessageMgr.Instance.m_mapLevelMsg) do
  told = told or message._AttributID == 38 and message._BranNum == 0
end
assert(told, "nobody hears of it")

-- Who leaves the map while it still flies takes it along.
local slot = T.g_emEquipType.AtkFabao
assert(npc:EquipItem(made, slot))
T.FightMgr.Instance.FabaoMgr:CreateFaBao(made, npc, 0, T.g_emFaBaoMode.Practice)
npc:EnterMapExplore()
game.run(1)
assert(npc:GetEquip(slot) == made, "it stays behind")
npc:LeaveMapExplore()

local raider = map:CallEnemies("Human", 4, 0)[0]
map:AddEnemyAtKey(raider, "E", npc.Key + 6, 0, 600)
runUntil("a flying treasure", 60, function() return raider.FightBody.FabaoIDs.Count > 0 end)

-- Scripts may send it at somebody, and call it off.
local treasure = T.FightMgr.Instance.FabaoMgr:GetFaBao(raider.FightBody.FabaoIDs[0])
treasure:SetTarget(nil)
assert(not treasure.Target)
treasure:SetTarget(npc.FightBody)
assert(treasure.Target == npc.FightBody and treasure:GetTargetPos(npc.FightBody))
assert(not pcall(treasure.SetTarget, treasure, npc), "it flies at what is no target")

-- A tree that it cuts leaves its wood.
local key = treasure.FB_Key
for _, kind in ipairs{T.g_emThingType.Plant, T.g_emThingType.Item} do
  local old = map.Things:GetThingAtGrid(key, kind)
  if old then things:RemoveThing(old) end
end
local tree = things:AddPlantThing(key, "TreeFir", map)
tree.GrowProgress = 100
treasure:HitGround(key)
assert(not tree.IsValid, "the tree stands")
local wood = map.Things:GetThingAtGrid(key, T.g_emThingType.Item)
assert(wood and wood.def.Name == "Item_Wood", "the tree leaves nothing")

local ling = raider.LingV
runUntil("blows", 120, function() return raider.LingV < 0.7 * ling or npc.HealthValue < 1 end)

-- Crystals of souls temper treasures, and wake those in the bud that ask for them.
assert(T.ItemRandomMachine.RandomFabao(T.g_emItemLable.FightFabao):SoulCrystalLingPowerUp(100, 1, 1), "too dull for ling")
local bud = things:AddItemThing(0, "Item_Embryo_Sword", map, 1, false)
assert(bud:SoulCrystalLingPowerUp(100, 1, 1) and bud.FabaoAcriveData.Actives[1].Count == 1, "the bud doesn't notice")

-- What a formation puts into a treasure is still there after a load.
raider.FightBody:CastJointFabao(2, 5000)
game.run(0.1)
local joint = T.FightMgr.Instance.FabaoMgr:GetFaBao(raider.FightBody.FabaoID).FromItem
local id, most = joint.ID, joint.MaxLing
assert(most > 5000)
game.load(game.save("joint"))
assert(math.abs(T.ThingMgr.Instance:FindThingByID(id).MaxLing - most) < 1, "the formation's strength is lost")

-- One that is held aims at nobody, and counts as one.
raider = T.ThingMgr.Instance:FindThingByID(raider.ID)
local aim = T.ThingMgr.Instance:FindThingByID(npc.ID).FightBody
for _, id in pairs(raider.FightBody.FabaoIDs) do T.FightMgr.Instance.FabaoMgr:GetFaBao(id):SetTarget(aim) end
assert(raider.FightBody.FabaoIDs.Count > 0 and aim.FB_LockCount == raider.FightBody.FabaoIDs.Count)
for _, id in pairs(raider.FightBody.FabaoIDs) do
  for _ = 1, 2 do T.FightMgr.Instance.FabaoMgr:GetFaBao(id):Freezen(5) end
end
assert(aim.FB_LockCount == 0, "the next treasures won't be noticed")
