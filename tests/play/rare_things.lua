-- Things that do something of their own: a bell that calls rain, works of art, a mirror that brings luck to a room, and
-- the store beside the map.
local colony, village = require "colony", require "village"
local T = CS.Tolvaran
game.new{seed = "valley", size = 96, quiet = true}
game.run(1)
local things, map, weather = T.ThingMgr.Instance, T.World.Instance.map, T.World.Instance.Weather

local function site() return map:GetWalkableAround(map.BornCenter, 14, true, 4) end
local function put(name, key, count)
  local item = things:AddItemThing(0, name, map, count or 1)
  return map:DropItem(item, key or site())
end

put("Item_RainBell")
assert(weather:CheckHadWeather("Drizzle"), "no rain")

-- A work of art bears one of the names of its kind.
local names = {["秋水"] = true, ["断霜"] = true, ["Autumn water"] = true, ["Frostparter"] = true}
local sword = things:AddItemThing(0, "Item_Sword", map)
sword:SetArtData(things:RandomArtData("Item_Sword"))
assert(names[sword:GetName()] and sword.SArt and sword.IsArt, sword:GetName())
assert(not things:GetArtData("Item_Sword", 2), "a place behind the last")

-- Scripts hear which piece took the power of a soul crystal.
for _, given in ipairs{false, sword} do
  local power = sword.YouPower
  local worked, piece = sword:DoSoulCrystalYouPowerUp(given or nil, 0, 1, 1, 1, 0)
  assert(worked and piece == sword and sword.YouPower == power + 1, "no power")
end

assert(things:RandomFengshuiItemSpecial(T.Dwy.GRandom(7), 2, T.g_emRoomKind.None).Count == 2)

-- A dish that has a name of its own tells of itself.
local meal = things:AddItemThing(0, "Item_HerbPorridge", map)
meal:InheritDataFromMade(things:GetDef(T.g_emThingType.Item, "Item_Goji"), 2, 0, nil, 0)
assert(meal:GetName() ~= meal.def.ThingName and meal:GetDesc() ~= meal.def.Desc, meal:GetDesc())

-- The store beside the map takes what its table names, and gives it back.
local house = colony.built("Building_SleeveSpace", "Item_Wood", site())
assert(map:IsSpaceRingOpen(), "the store stays shut")
local wood = put("Item_Wood", nil, 30)
local before = map.Things:GetNameItemList("Item_Wood").Count
local blade = T.ItemRandomMachine.RandomItem("Item_Sword", "Item_IronBlock")
T.ThingMgr.RemoteItemType["Item_Sword"] = "mine"  -- as a mod's table may say
map:DropItem(blade, house.Key)
blade:FoundMe()
map:CollectToRemoteStorage(house.Key)
assert(blade.AtG and blade.IsValid, "of a sword only the number is kept")
assert(before > 0 and map:GetSpaceRingItemCount("Item_Wood") >= 30, "nothing was collected")
assert(not map:AddToSpaceRing("Item_RainBell", 1), "it takes what it doesn't know")
local stored = map:GetSpaceRingItemCount("Item_Wood")
local given = {house.ID}
local ids = map.SpaceRing:FindItem("Item_Wood", nil, given)
assert(ids.Count == 2 and ids[1] == map.SpaceRing.StorageItem["Item_Wood"], "the list doesn't come back")
assert(given[2] == ids[1], "the table that was given doesn't have it")
assert(things:CheckRemove({house.ID, 0}).Count == 1, "what is gone stays in the list")
map.SpaceRing:LineFly(house, nil)
map.SpaceRing:TakeOut("Item_Wood", 10, house.Key, house.Pos)
assert(map:GetSpaceRingItemCount("Item_Wood") == stored - 10, "nothing came back")

-- Building takes materials out of the space ring.
map:AddToSpaceRing("Item_Cloth", 1)
local bag = house.Bag
assert(not bag:AddBegItem("Item_Cloth", 1, 1) and bag:GetItemCount("Item_Cloth") == 1, "it serves no request")
assert(not bag.m_lisItems[0].IsInRemote)

-- What a carrier comes for is left to him, and the rest of a request stays open.
local pile = things:FindThingByID(map.SpaceRing.StorageItem["Item_Wood"])
local reserved = pile.FreeCount - 5
pile.Lock:Lock(house.ID, reserved)
local request = bag:AddBegItem("Item_Wood", 8, 1)
assert(request and request.count == 3 and bag:GetItemCount("Item_Wood") == 5, "more was asked for than is free")
stored = stored - 5
assert(map:GetSpaceRingItemCount("Item_Wood") == stored - 10, "stored wood is lost")
pile.Lock:UnLock(house.ID, reserved)
bag:RemoveBeg(1)
bag:DropAll()
game.load(game.save("store"))
assert(T.World.Instance.map:GetSpaceRingItemCount("Item_Wood") == stored - 10, "a load empties the store")
game.run(5)

-- Pieces of fengshui serve their room where they belong: the tortoise in a corner, the mirror beside a door.
local at = village(3)
map = T.World.Instance.map
game.run(12)
local luck = {put("Item_StoneTortoise", at(-10, 4)), put("Item_EightSignsMirror", at(-9, 4)),
              put("Item_StoneTortoise", at(-8, 5))}
game.run(30)
for i, wanted in ipairs{1, 1, -1} do assert(luck[i].FengshuiActiveState == wanted, "luck of piece " .. i) end

-- Who begins a new life still feels the fengshui of his room.
things = T.ThingMgr.Instance
local sleeper = things:AddNpc("Human", at(0, 0), map, T.g_emFightCamp.Player)
sleeper:SetBed(map.Things:GetThingAtGrid(at(-10, 7), T.g_emThingType.Building))
local felt = "FengShui" .. sleeper.MyRoom.FengShui
assert(sleeper.PropertyMgr:FindModifier(felt))
T.NpcMgr.Instance:RebornNpc(sleeper, false, 0)
assert(sleeper.PropertyMgr:FindModifier(felt), "a new life ends what a good room gives")
sleeper:SetBed(nil)
things:RemoveThing(sleeper)

-- A forge that has had a wall beside it for a while counts for the sect, also after a load.
local wall = colony.built("Wall", "Item_IronBlock", at(10, 6))
game.run(3)
things:RemoveThing(wall)
game.run(3)
local fengshui = T.SchoolMgr.Instance.FengShuiValue
game.load(game.save("forge"))
assert(T.SchoolMgr.Instance.FengShuiValue == fengshui, "a load changes the sect's fengshui")
map = T.World.Instance.map
local well = map.Things:GetThingAtGrid(at(7, 7), T.g_emThingType.Building)
local counted = T.SchoolMgr.Instance.map_FengshuiTol
assert(counted:ContainsKey(well.ID) and well.FengShuiValue ~= 1)
well:ReduceDamage(well.Hp - 5, nil)
map.Spread:SetSpread(well.Key, T.g_emSpreadKind.Fire, 3)
game.run(5)
assert(not well.IsValid and not counted:ContainsKey(well.ID), "what has burnt down still counts")

-- A ready-made reward is the same for everybody, and teaches whoever wears it; each copy is a thing of its own.
local reward, npc = T.GameThingRewardMgr.Rewards[9], map.Things:GetPlayerActiveNpcs()[0]
local function fighting() return npc.PropertyMgr.SkillData:GetSkillLevel(T.g_emNpcSkillType.Fight) end
local skill, founders = fighting(), things:AddItemThingByRewardInfo(reward, npc.Key)
assert(things:AddItemThingByRewardInfo(reward, npc.Key).ID ~= founders.ID, "two rewards are one thing")
npc:EquipItem(founders)
assert(fighting() == skill + 2, "the founder's sword teaches nothing")

-- Fire leaves charred pieces of the wood that lies about.
for _ = 1, 20 do put("Item_Wood"):AddHealth(-1e6, T.g_emDamageSource.Fire) end
assert(map.Things:GetNameItemList("Item_CharredWood").Count > 0, "the fire leaves nothing")

-- An old battlefield: all shallows are red, and the map is as good as any other.
game.new{seed = "valley", size = 96, quiet = true, rules = function(pack) pack.Constraints:Add("Env_Red") end}
local size, ground = T.World.Instance.map.Size, {}
for key = 0, size * size - 1 do
  local name = T.World.Instance.map.Terrain:GetTerrain(key).Name
  ground[name] = (ground[name] or 0) + 1
end
assert((ground.BloodWater or 0) > 50 and not ground.ShallowWater, "the water isn't red")
game.run(5)
