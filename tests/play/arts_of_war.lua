-- What spells and weapons do besides their damage: they hold, slow, weaken and strengthen; long blades sweep, arrows fly.
local colony = require "colony"
local T = CS.Tolvaran
colony.start{seed = "valley", size = 96, quiet = true}
local map, things, people = colony.map(), T.ThingMgr.Instance, colony.people()
for i = 1, 2 do
  people[i].Practice:AddZhuJi(1e9)
  people[i].Practice:Up2Disciple("Gong_1_Shui", 5)
end
game.run(3)
local hero, friend = people[1], people[2]

local function wolves()
  local found = {}
  for npc in colony.each(things.NpcList) do
    if npc.IsValid and not npc.IsDeath and npc.RaceDefName == "JYWolf" then found[#found + 1] = npc end
  end
  return found
end
T.NpcMgr.Instance:CreateEliteEnemysAtSide("JYWolf", nil, map, 2, 3, 0, 1, nil)
game.run(1)

-- Casts it at once, with all of them side by side and full of ling.
local function cast(caster, skill, at)
  for _, npc in ipairs{hero, friend, table.unpack(wolves())} do
    npc:AddLing(99999)
    npc.FightBody.IsFighting = true
  end
  caster.FightBody:SetTarget(wolves()[1])
  local data = T.SkillCastData()
  data.Skill, data.ThingID, data.TargetKey = skill, at.ID, at.Key
  caster.FightBody:DoCastSkill(data, nil, 0)
  game.run(1)
end
local function has(npc, state) return npc.PropertyMgr:FindModifier(state) ~= nil end

for _, case in ipairs{
  {"Art_VineSnare", "Art_Rooted"}, {"Art_ThornField", "Art_Slowed"}, {"Art_RollingStone", "Art_Staggered"},
  {"Art_BreakGuard", "Art_Exposed"}, {"Art_Hush", "Art_Hushed"}, {"Art_StoneSkin", "Sys_SheildPowerAdd", hero},
  {"Art_KeenEdge", "Sys_FabaoPowerAdd", hero}, {"Art_PassTheLamp", "Sys_SkillPowerAdd", friend},
  {"Art_HeavensVeil", "Sys_SheildPowerAdd", friend},
} do
  local art, state, whom = table.unpack(case)
  cast(hero, art, whom or wolves()[1])
  assert(has(whom or wolves()[1], state), art .. " leaves no trace")
end

-- Several blows: one may miss.
local function strike(weapon, hit)
  assert(friend:EquipItem(T.ItemRandomMachine.RandomItem(weapon, "Item_IronBlock"), T.g_emEquipType.Weapon))
  for _ = 1, 20 do
    cast(friend, friend.FightBody.NormalAttack, wolves()[1])
    if hit() then return end
  end
  error(weapon .. " is like any other")
end
strike("Item_BattleAxe", function() return has(wolves()[1], "Art_Staggered") end)
strike("Item_BlowPipe", function() return has(wolves()[1], "Art_Numb") end)

local pack = wolves()
assert(#pack > 1, "a wolf alone")
strike("Item_GreatSabre", function()
  pack[2]:SetPostion(pack[1].Key)
  local before = pack[2].LingV
  local body, blow = friend.FightBody, T.SkillCastData()
  blow.Skill = body.NormalAttack
  body:SetTarget(pack[1])
  body:DoCastSkill(blow, nil, 0)
  return pack[2].LingV < before
end)

-- An archer flies to an enemy amid rocks, where he can't stay above them, and shoots.
for _, wolf in ipairs(wolves()) do things:RemoveThing(wolf) end
local grid, middle = T.GridMgr.Inst, colony.site(3, 3)
local bird = T.NpcMgr.Instance:CreateEliteEnemy("JYChicken", middle, map, 0, 0, -1, false)
local outside
for key in colony.each(grid:GetSpiralAroundGrid(middle, 16)) do
  local far = grid:Distance(key, middle)
  if far > 2 and far < 10.5 then
    local plant = map.Things:GetThingAtGrid(key, T.g_emThingType.Plant)
    if plant then things:RemoveThing(plant) end
    things:AddPlantThing(key, "RockBrown", map)
  elseif far > 13 and map:CheckGridWalkAble(key) then
    outside = outside or key
  end
end
assert(friend:EquipItem(T.ItemRandomMachine.RandomItem("Item_Bow", "Item_Wood"), T.g_emEquipType.Weapon))
friend.FightBody:FightEnd()
friend:SetPostion(outside)
local full = bird.LingV
friend:FightWith(bird)
colony.await(30, function() return bird.LingV >= full and "the archer never shoots" end, 0.2)
