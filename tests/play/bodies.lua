-- Bodies on their cells: who stands there, who falls, what they die of, and what binds whoever gets another's.
local T = CS.Tolvaran
game.new{seed = "valley", size = 96, quiet = true}
game.run(2)
local map, things = T.World.Instance.map, T.ThingMgr.Instance
local people = map.Things:GetPlayerActiveNpcs()
local ill, faint = people[0], people[1]

-- People go around whoever stands still, but not around a cell whose guest has left.
local dark
for key = 100, 96 * 96 do
  if map:CheckGridWalkAble(key) and not map:IsInLight(key) then dark = key break end
end
for _, way in ipairs{
  {"by walking into the dark", function(npc) npc:SetPostion(dark) end},
  {"for good", function(npc) things:RemoveThing(npc) end},
} do
  local how, leave = table.unpack(way)
  local guest = things:AddNpc("Human", map:GetWalkableAround(map.BornCenter, 14, true, 4), map, T.g_emFightCamp.Friend)
  guest.JobEngine:ClearBehaviour(true)
  local cell = guest.Key
  local usual = map:GetNodeWalkCost(cell)
  game.run(2)
  assert(guest.Key == cell and map:GetNodeWalkCost(cell) == usual + 16)
  leave(guest)
  assert(map:GetNodeWalkCost(cell) == usual, "a cell stays costly for one who left " .. how)
end

-- The news of a collapse ends with it.
local told = require("colony").isTold
local functions, awareness = faint.PropertyMgr.BaseData, T.g_emNpcBasePropertyType.Consciousness
functions:OverWrite(awareness, 0.1)
game.run(5)
assert(faint:CheckHealthState(T.g_emNpcHealthState.Coma) and told(23), "nobody hears of it")
functions:CleanOverwrite(awareness)
game.run(5)
assert(faint.HealthState == T.g_emNpcHealthState.Normal and not told(23), "the news outlasts the faint")

-- Whoever has had enough says so, and then means to leave.
local angry = T.g_emNpcSpecailFlag.WaitDefection
faint:AddDissatisfaction(8)
game.run(1)
assert(told(41) and not faint:HasSpecialFlag(angry), "discontent shows too late")
faint:AddDissatisfaction(2)
game.run(1)
assert(faint:HasSpecialFlag(angry), "nothing drives anybody away")

-- Whoever is hurt at work is told of with the work.
for _ = 1, 40 do T.GameDefine.RandomDamage(faint, T.FightMgr.Instance:GetFightDamages_Skill(), 0.05, "Sawing") end
game.run(1)
local blamed = false
for _, message in pairs(T.MessageMgr.Instance.m_mapLevelMsg) do
  blamed = blamed or message._AttributID == 50 and message:GetDesc():find("Sawing", 1, true) ~= nil
end
assert(blamed, "nobody hears what hurt him")

-- Wounds that get worse are what one dies of.
local infection = T.NpcMgr.Instance:GetDamageDef("Infection")
infection.Trend = 60

for _, part in pairs(ill.BodyData.m_mapName2Part) do
  if part.def.Deadly < 1 then ill.BodyData:AddDamage(part, "Infection", 0.3, false) end
end
for _ = 1, 60 do
  if ill.IsDeath then break end
  game.run(1)
end
assert(ill.IsDeath and (ill.DieCause or "") ~= "", "died of nothing")

-- Only the higher art of taking another's body keeps all of that body's abilities. Neither goes where the body was bound.
faint.Practice:Up2Disciple("Gong_1_Shui")
for level, wit in pairs{[0] = 4, [1] = 5} do
  local body = things:AddNpc("Human", map.BornCenter, map, T.g_emFightCamp.Friend)
  local abilities, Wit = body.PropertyMgr.BaseData, T.g_emNpcBasePropertyType.Intelligence
  abilities:SetBaseValue(Wit, 5)
  body.Leave = 3
  body:BeRobBody(faint, level)
  assert(body.Leave == 0, "whoever takes the body of a parting guest leaves in it")
  assert(abilities:GetValue(Wit) == wit, "a body taken by the art " .. level .. " has the wit " .. abilities:GetValue(Wit))
end

-- Whoever lives in a body now isn't bound by what its former owner, or others with him, had in mind.
local Camp = T.g_emFightCamp
local hunter = people[2]
local function near() return map:GetWalkableAround(map.BornCenter, 14, true, 4) end
local function die(npc)
  npc.BodyData:Kill "an old wound"
  npc:ChangeToCorpse()
end
local ways = {
  taken = function(body)
    local soul = things:AddNpc("Human", near(), map, Camp.Player)
    soul.Practice:Up2Disciple("Gong_1_Shui")
    T.JobRobBody.RobBody(soul, body, 1)
  end,
  puppet = function(body)
    if not body.IsCorpse then die(body) end
    body:Change2Puppet()
  end,
  revived = function(body) body:Resurrection() end,
  reborn = function(body) T.NpcMgr.Instance:RebornNpc(body) end,
}
local function stranger() return things:AddNpc("Human", near(), map, Camp.Friend) end
for _, case in ipairs{
  {"is hunted", {"taken"}, function()
    local deer = things:AddNpc("Deer", near(), map, Camp.None)
    deer:AddCommand "Hunting"
    hunter:FightWith(deer, true)
    return deer
  end, function(body) return body:CheckCommandSingle "Hunting" or hunter.FightBody.Target == body end},
  {"is buried", {"puppet", "revived", "reborn"}, function()
    local dead = things:AddNpc("Human", near(), map, Camp.Player)
    die(dead)
    dead:AddCommand("BuryMe", {require("colony").built("Tomb", "Item_Wood", near())})
    return dead
  end, function(body) return body:CheckCommandSingle "BuryMe" end},
  {"loses his soul", {"taken"}, function()
    local victim = stranger()
    hunter:AddCommand("SeachSoul", {victim.ID})
    return victim
  end, function() return hunter:CheckCommandSingle "SeachSoul" end},
  {"changes sides when a spell ends", {"taken"}, function()
    local bewildered = stranger()
    bewildered:SetCamp(Camp.Player, true)
    bewildered:AddModifier "Modifier_Bewildered"
    return bewildered
  end, function(body)
    body:RemoveModifier "Modifier_Bewildered"
    game.run(1)
    return body.Camp ~= Camp.Player
  end},
  {"leaves in anger", {"taken", "puppet"}, function()
    local worker = things:AddNpc("Human", near(), map, Camp.Player)
    worker:ChangeRank(T.g_emNpcRank.Worker)
    worker:AddDissatisfaction(10)
    game.run(1)
    assert(worker:HasSpecialFlag(angry))
    return worker
  end, function(body) return body:HasSpecialFlag(angry) end},
  {"trades", {"puppet"}, function() return T.TradeMgr.Instance.WalkTrader:AddTraderNpc "first" end,
   function(body) return body.IsWalkTrader end},
} do
  local fate, possible, prepare, meets = table.unpack(case)
  for _, way in ipairs(possible) do
    local body = prepare()
    ways[way](body)
    game.run(2)
    assert(not body.IsDeath and not meets(body), way .. ": who lives in the body now " .. fate)
  end
end

-- In his new body he is known to his secret treasures, to gear that he has entrusted a skill to, and in planned formations.
local soul, shell, treasure = things:AddNpc("Human", near(), map, Camp.Player), stranger(), things:AddItemThing(0, "Item_Sword")
soul.Practice:Up2Disciple "Gong_1_Shui"
treasure:BindItem2Npc(soul)
treasure:InitHelian(soul, T.FabaoHeLianMgr.GetFabaoHelianData(5), "")
local plan = T.ZhenMgr.Instance:CreateZhenScheme(1)
plan.npcids = {soul.ID, 0}
T.JobRobBody.RobBody(soul, shell, 1)
assert(treasure.Bind2Npc == shell.ID, "nobody can wear his treasure any more")
shell:EquipItem(treasure)
assert(treasure.HelianValue.isactive, "what he entrusted to his sword is lost to him")
assert(plan.npcids[0] == shell.ID, "his formation is planned with the dead")
T.ZhenMgr.Instance:DestroyZhenScehme(plan.ID)

-- Awakening a young dragon replaces it, so it isn't offered while somebody lives in that body, nor for a dead one.
local dragon = things:AddNpc("MiniLong", near(), map, Camp.Player)
local function awakening(young)
  for _, button in pairs(T.ThingUICommandDefine.Offered(T.g_emSelectThingSort.Npc, young or dragon, nil, false) or {}) do
    if button.Name == T.TFMgr.Get "转化" then return button end
  end
end
assert(awakening(), "nobody can awaken a young dragon")
local dead = things:AddNpc("MiniLong", near(), map, Camp.Player)
die(dead)
assert(not awakening(dead), "a dead dragon awakens as a living beast")
dragon:BeRobBody(things:AddNpc("Human", near(), map, Camp.Player), 1)
assert(not awakening(), "whoever lives in a young dragon can be replaced by another one")

-- A name that the player has given it is still its name, that of young dragons is not.
for _, name in ipairs{"Fluffy", false} do
  dragon = things:AddNpc("MiniLong", near(), map, Camp.Player)
  local young, race = dragon:GetName(), dragon.Race.ToLs
  if name then dragon:SetName(name) end
  awakening().Act(dragon, nil)
  local beast = T.LingShouMgr.Instance:GetRaceLs(race)
  local now = beast:GetName()
  assert(name and now == name or not name and now ~= young, now)
  things:RemoveThing(beast)
  game.run(1)
end

-- Scripts may keep somebody who has left the game: no magic moves him any more.
for _, magic in ipairs{"Change2Puppet", "Change2Zombie"} do
  local gone = stranger()
  die(gone)
  things:RemoveThing(gone)
  gone[magic](gone)
  assert(not gone.IsPuppet and not gone.IsZombie)
end

-- What somebody was still to do when he went holds neither goods nor places nor people any more.
local colony = require "colony"
colony.home = map.BornCenter
local Flag = T.g_emNpcSpecailFlag
for way, go in pairs{
  dies = function(npc) npc.BodyData:Kill "an old wound" end,
  ascends = function(npc) npc:ChangeToCorpse(true) npc:PickUp() end,
  ["begins anew"] = function(npc) T.NpcMgr.Instance:RebornNpc(npc) end,
} do
  local adept, patient = things:AddNpc("Human", near(), map, Camp.Player), stranger()
  adept.Practice:Up2Disciple("Gong_1_Shui", 5)
  adept.JobEngine:ClearBehaviour(true)
  local sword, seat = colony.give("Item_Sword", 1)[0], colony.built("Cushion", "Item_Wood", near())
  local stove = colony.built("DanStove", "Item_RockBrown", near()).ProduceMachine
  adept:AddCommand("RefiningFabao", {T.g_emItemLable.FightFabao, sword, 0})
  adept:AddCommand("BodyTuna", {seat.Key, seat})
  adept:AddCommand("Healing_Damage", {patient})
  stove:AddTask("Item_Dan_Calm").Maker = adept.ID
  game.run(2)
  assert(sword.FreeCount == 0 and seat.Lock.LockCount == 1 and patient:HasSpecialFlag(Flag.FLAG_MAGIC))
  go(adept)
  game.run(2)
  assert(sword.FreeCount == 1, way .. ": nobody can have what he was to refine")
  assert(seat.Lock.LockCount == 0, way .. ": nobody can have his seat")
  assert(not patient:HasSpecialFlag(Flag.FLAG_MAGIC), way .. ": nobody treats his patient")
  assert(way == "begins anew" or stove:GetTaskCount() == 0, way .. ": the stove waits for him")
end
