-- What the beaten leave: a monster its service as a mount or its hoard, a great power what exists only once.
local cultivators = require "cultivators"
local T = CS.Tolvaran
game.new{seed = "valley", size = 96, quiet = true}
game.run(1)
local map, things = T.World.Instance.map, T.ThingMgr.Instance
local hunter = cultivators.disciple(0, "Gong_9_Mu")
cultivators.reach(hunter, "God")

local function lying(name)
  local count, last = 0, nil
  for _, item in pairs(things:GetThingList(T.g_emThingType.Item)) do
    if item.AtG and item.def.Name == name then count, last = count + item.Count, item end
  end
  return count, last
end

local function monster(race)
  local beast = T.NpcMgr.Instance:CreateEliteEnemy(race, map:GetWalkableAround(hunter.Key, 8, true, 3), map, 0, 0, -1, false)
  beast.FightBody.IsAttacker = false
  return beast
end

-- A beaten monster swears to carry a rider.
local oath = T.PracticeMgr.Instance:NewMagicClass("Magic_TakeMount")
local wolf = monster("JYWolf")
assert(not oath:TargetCheck(wolf.Key, wolf), "a sound monster swears")
wolf.BodyData:Kill("beaten")
assert(wolf.IsLingering and oath:TargetCheck(wolf.Key, wolf))
hunter:AddCommand("MagicNormal", {{wolf.ID}, true, "Magic_TakeMount"}).WorkParam3 = "Magic_TakeMount"
for _ = 1, 30 do
  game.run(5)
  if lying("Item_BeastBond") > 0 then break end
end
local count, bond = lying("Item_BeastBond")
assert(count == 1 and not wolf.IsValid, "no mount")
assert(require("colony").isTold(108), "nobody hears of the oath")
local onFoot = hunter:GetSpeed()
assert(hunter:EquipItem(bond) and hunter:GetSpeed() > onFoot, "riding is no faster")

-- The leader of a pack brings its hoard.
assert(T.GameEventMgr.Instance:TriggerEvent(11306))
local leader
for _, npc in pairs(things:GetThingList(T.g_emThingType.Npc)) do
  if npc.IsEliteEnemy and npc.EliteEnemyData.ExtDropKey == "Monster_Hoard" then leader = npc end
end
leader:ChangeToCorpse()
local crystals = lying("Item_LingCrystal")
leader:DoSlaughter(hunter)
assert(lying("Item_LingCrystal") == crystals + 2, "the hoard is empty")

-- Who is freed from the well brings treasures, but each only once in a game.
for time = 1, 2 do
  T.MapStoryMgr.Instance:DidStorySelect("Story_Sealed_Power", hunter, 0, "", "")
  local freed
  for _, npc in pairs(things:GetThingList(T.g_emThingType.Npc)) do
    if npc.bDaNeng and npc.AtG and not npc.IsDeath then freed = npc end
  end
  assert(freed and freed.IsEnemyThing, "nobody came from the well")
  freed:DropOneOffDrop()
  assert(lying("Item_Dan_Return") == 1, "the elixir lies there " .. lying("Item_Dan_Return") .. " times")
  freed.BodyData:Kill("slain", false, true)
end
