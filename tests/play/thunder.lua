-- Thunder kills the unprepared and spares the prepared, also across a save, in spirit and in the flesh.
local cultivators = require "cultivators"
local T = CS.Tolvaran

local function atNeck(gong, kind, seed)
  game.new{seed = seed or "valley", size = 96, quiet = true}
  T.GameMain.Instance.NoNeed = true
  game.run(1)
  local npc = cultivators.disciple(0, gong)
  cultivators.reach(npc, kind)
  return npc
end
local function begin(npc)
  cultivators.begin(npc)
  cultivators.runUntil("the cloud", 30, function() return npc.IsBrokenNeck end)
  return cultivators.cloud(npc).Ling
end
local function endure(npc) cultivators.runUntil("the last bolt", 900, function() return not npc.IsBrokenNeck end, 2) end
local function reloaded(npc)
  local id = npc.ID
  game.save("storm")
  game.load("storm")
  T.GameMain.Instance.NoNeed = true
  return T.ThingMgr.Instance:FindThingByID(id)
end

local npc = atNeck("Gong_1_Shui", "God")
begin(npc)
endure(npc)
assert(npc.IsDeath, "the unprepared survives")

npc = atNeck("Gong_1_Shui", "God")
cultivators.prepare(npc, 12)
local first = begin(npc)
game.run(150)
local left = cultivators.cloud(npc).Ling
assert(left < first * 0.9, "the cloud doesn't strike")
npc = reloaded(npc)
assert(math.abs(cultivators.cloud(npc).Ling - left) < 1, "loading changes the charge")
endure(npc)
assert(not npc.IsDeath and npc.Practice.GodCount == 1, "the prepared dies")
game.run(5)
cultivators.reach(npc, "God")
assert(begin(npc) > first * 1.6, "who stays meets no stronger thunder")

-- Nobody meets it on a battlefield.
npc = atNeck("Gong_1_Shui", "God")
local world, way = T.World.Instance, npc.Practice
world.GameMode = T.g_emGameMode.Fight
way.TimeEnterNeck = way.TimeEnterNeck - way:GetNeckCountdown() + 20
game.run(100)
assert(not npc.IsBrokenNeck and way:GetNeckCountdown() > 15, "the thunder doesn't wait")
world.GameMode = T.g_emGameMode.Normal

-- The thunder of a long life
npc = atNeck("Gong_1_Shui", "God")
cultivators.prepare(npc, 12)
local order, element = npc:AddCommand("BrokenNeck", {npc.Key}), npc.Practice.AgeJieElement
order.brokenkind = 1
npc.JobEngine:BeginJobImmediately(T.JobMgr.Instance:CreateJob("JobBrokenNeck", order))
cultivators.runUntil("the cloud of age", 30, function() return npc.IsBrokenNeck end)
assert(cultivators.cloud(npc).FromItem.ElementKind == element, "it is not the foretold thunder")
endure(npc)
assert(npc.Practice.AgeJieCount + npc.Practice.DaoHangJieCount == 1 and npc.Practice.GodCount == 0)

-- Flesh: he leaps at the cloud, and guards when his zhen-qi is spent.
local function temper(npc, level)
  local body = npc.Practice.BodyPracticeData
  for _, part in ipairs{"Chest", "Head", "Belly", "LeftHumerus", "RightHumerus"} do body:AddLabel(part, "BQLabel_Solid", level) end
  body:EquptSuperPart(T.g_emSuperPartEquptKind.Defense, "SuperPart_Back", 0)
  body:EquptSuperPart(T.g_emSuperPartEquptKind.Defense, "SuperPart_Brow", 1)
  body:EquptSuperPart(T.g_emSuperPartEquptKind.Attack, "SuperPart_Fist", 0)
  body:AddZhenQi(1e6)
  return body
end
local function guards() return npc.PropertyMgr:FindModifier("BodyPractice_DefenseDebuff") end

-- Two defensive weapons save 19 people of 20, so there is a second try.
for _, seed in ipairs{"valley", "hill"} do
  npc = atNeck("Body_Gong_1", "God", seed)
  temper(npc, 15)
  begin(npc)
  game.run(70)
  npc = reloaded(npc)
  endure(npc)
  if not npc.IsDeath then break end
end
assert(not npc.IsDeath and npc.Practice.GodCount == 1, "tempered flesh doesn't hold")

npc = atNeck("Body_Gong_1", "Thunder")
local body = temper(npc, 15)
begin(npc)
game.run(45)
cultivators.runUntil("his guard", 30, function() body:AddZhenQi(-1e6) return guards() end, 0.2)
npc.JobEngine:InterruptJob("test", false)
game.run(1)
assert(not npc.IsBrokenNeck and not guards(), "he guards for ever after failing")

-- When his time has run out, thunder also finds somebody in a chair.
npc = atNeck("Gong_1_Shui", "Thunder")
local map = T.World.Instance.map
local chair = require("colony").built("Chair", "Item_Wood", map:GetWalkableAround(npc.Key, 4, true, 2))
npc:SetPostion(chair.Key)
npc.Practice.TimeEnterNeck = npc.Practice.TimeEnterNeck - 1e6
cultivators.runUntil("the thunder over the chair", 5, function() return npc.IsBrokenNeck end)

-- Who goes on to train outlives all nine.
npc = atNeck("Gong_1_Shui", "God")
for count = 1, 9 do
  cultivators.reach(npc, "God")
  cultivators.prepare(npc, 12 + 8 * count)
  begin(npc)
  endure(npc)
  assert(not npc.IsDeath and npc.Practice.GodCount == count, "dies of thunder " .. count)
  game.run(5)
end
