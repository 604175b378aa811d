-- What the great beasts do in a fight. Settings/Fight/Driver says when, and hands each action its numbers:
-- `bind` is the beast, fParam1 mostly the damage and fParam2 the reach.
local T = CS.Tolvaran
local Actions = GameMain:GetMod("_SkillAction")
local say = T.TFMgr.Get
local GoesOn, Done = 0, 1
local BeastLeft = 29034  -- an event

-- A deed of a boss: he gathers himself for `sing` seconds, casts, and rests for `rest` more.
local Action = {sing = 1, rest = 1, animation = "attack"}
Action.__index = Action
function Action:Init() end
function Action:Enter() end
function Action:Cast() end
function Action:Leave() end
function Action:GetAnimation() return self.animation end
function Action:GetSingTime() return self.sing end
function Action:GetName() return self.caption end
function Action:Step(_, elapsed) return elapsed >= self.sing + self.rest and Done or GoesOn end
function Action:GetSaveData() return tostring(self.aim or "") end
function Action:LoadData(text) self.aim = math.tointeger(tonumber(text)) end

local function action(name, caption, fields)
  local class = setmetatable(Actions:Class(name), Action)
  class.caption = caption
  for key, value in pairs(fields or {}) do class[key] = value end
  return class
end

local function place(key) return T.GridMgr.Inst:Grid2Pos(key) end
local function distance(a, b) return T.GridMgr.Inst:Distance(a, b) end

-- Bosses spare cultivators who are enduring heaven's thunder.
local function foes(boss)
  local found = {}
  for _, npc in pairs(boss.map.Things:GetPlayerActiveNpcs()) do
    if npc.CanDoAction and not npc.IsHide and not npc.IsBrokenNeck then found[#found + 1] = npc end
  end
  return found
end

-- A boss hunts who strikes him, from wherever, and who comes close. Everybody else is beneath his notice.
local Close = 12
local function provokes(npc, boss)
  local target = npc.FightBody.IsFighting and npc.FightBody.Target
  local strikes = target and target.ThingType == T.g_emThingType.Npc and (target.ID == boss.ID or target.ParentID == boss.ID)
  return strikes or distance(boss.Key, npc.Key) <= Close
end

-- Those who fight come first, then cultivators, then whoever is nearest.
local function prey(boss)
  local best, least
  for _, npc in ipairs(foes(boss)) do
    local cost = distance(boss.Key, npc.Key) + (npc.FightBody.IsFighting and 0 or 500) + (npc.IsDisciple and 0 or 200)
    if provokes(npc, boss) and (not least or cost < least) then best, least = npc, cost end
  end
  if best then
    boss.FightBody:SetTarget(best)
    boss:Face2Pos(best.Key)
  end
  return best
end

local function hurt(self, npc)
  local element = T.g_emElementKind[self.sParam1 or "None"]
  local power = 1 + self.bind:GetProperty("NpcFight_SpellPowerAddP")
  npc:ReduceLingDamage(self.fParam1 * power, element, true, self.caption, self.bind)
  if npc.IsValid then npc.FightBody:OnBeReduceDamage(self.bind) end
end

local function blast(self, key)
  for _, spot in pairs(T.GridMgr.Inst:GetAroundGrid(key, math.floor(self.fParam2))) do
    if (spot + spot // T.GridMgr.Inst.Size) % 4 == 0 and distance(key, spot) <= self.fParam2 then
      world:PlayEffect(self.sParam1 == "Huo" and "Effect/System/fire" or "Effect/Fight/blast", place(spot), 1.5)
    end
  end
  for _, npc in ipairs(foes(self.bind)) do
    if distance(key, npc.Key) <= self.fParam2 then hurt(self, npc) end
  end
end

local function roar(boss, strength)
  world:CameraShake(1.5, strength)
  world:PlayEffect("Effect/System/appear", boss.Pos, 3)
end

-- Attacks

local Strike = action("Boss_Strike", say("天罚"))
function Strike:Cast()
  local npc = prey(self.bind)
  if not npc then return end
  world:PlayEffect("Effect/Fight/lightning", npc.Pos, 1)
  hurt(self, npc)
end

-- The ground is marked first: there is time to walk away.
local Breath = action("Boss_Breath", say("吐息"), {sing = 3})
function Breath:Enter()
  local npc = prey(self.bind)
  self.aim = npc and npc.Key
  if self.aim then world:PlayEffect("Effect/Building/formation", place(self.aim), self.sing) end
end
function Breath:Cast()
  if self.aim then blast(self, self.aim) end
end

local Sweep = action("Boss_Sweep", say("横扫"), {sing = 1.5})
function Sweep:Cast()
  world:CameraShake(0.5, 0.3)
  blast(self, self.bind.Key)
end

local Approach = action("Boss_Approach", say("逼近"), {sing = 0, animation = "walk"})
function Approach:Cast()
  local npc = prey(self.bind)
  self.aim = npc and self.bind.map:GetWalkableAround(npc.Key, 8, true, 2)
end
function Approach:Step(dt)
  local Speed = 5
  if not self.aim or self.aim < 1 then return Done end
  local at, goal = self.bind.Pos, place(self.aim)
  local far = math.sqrt((goal.x - at.x) ^ 2 + (goal.y - at.y) ^ 2)
  if far <= Speed * dt then
    self.bind:SetPostion(self.aim)
    return Done
  end
  local share = Speed * dt / far
  self.bind:SetPostion(T.Vector3(at.x + (goal.x - at.x) * share, at.y + (goal.y - at.y) * share, 0))
  return GoesOn
end

-- Turns of the fight

local Arrive = action("Boss_Arrive", say("降临"), {sing = 0.5, rest = 10})
function Arrive:Cast()
  roar(self.bind, 0.5)
  if self.bind.RaceDefName == "Boss_Long" then GameUlt.DigDragonDen(self.bind.Key) end
end

-- sParam2 may name the weather that comes with the new stage.
local NextStage = action("Boss_NextStage", say("蜕变"), {sing = 2})
function NextStage:Cast()
  local boss = self.bind
  boss:ChangeFightDriverState(boss:GetFightDriverTempDataInt("_Stage") + 1)
  roar(boss, 0.6)
  if (self.sParam2 or "") ~= "" then T.World.Instance.Weather:BeginWeather(self.sParam2, true, 0, true, boss) end
end

local Rage = action("Boss_Rage", say("暴怒"))
function Rage:Cast()
  self.bind:AddModifier("Boss_Rage")
  roar(self.bind, 0.4)
end

local Calm = action("Boss_Exhaust", say("力竭"), {rest = 8, animation = "idle"})
function Calm:Cast() self.bind:RemoveModifier("Boss_Rage") end

local Mend = action("Boss_Mend", say("吐纳"), {sing = 3})
function Mend:Cast()
  self.bind:AddLing(self.bind.MaxLing * 0.04)
  world:PlayEffect("Effect/Fight/blessing", self.bind.Pos, 2)
end

local Summon = action("Boss_Summon", say("召唤"), {sing = 2})
function Summon:Cast()
  local boss = self.bind
  for _ = 1, self.fParam1 do
    local key = boss.map:GetRandomGrid(boss.Key, 4, 0, true, boss.Key)
    local beast = T.ThingMgr.Instance:AddNpc(self.sParam1, key, nil, T.g_emFightCamp.Enemy)
    beast:MakeSelfToEliteEnemy(math.floor(self.fParam2), -1, true)
    local enemy = prey(boss)
    if enemy then beast:FightWith(enemy) end
  end
end

-- Ends

-- The boss tires of a sect that can't beat him, and may come again.
local Depart = action("Boss_Depart", say("离去"), {sing = 3})
function Depart:Cast()
  local boss = self.bind
  roar(boss, 0.3)
  boss.map:BossFightEnd()
  boss:DestoryNextStep()
  T.GameEventMgr.Instance:TriggerEvent(BeastLeft)
end

local Die = action("normal_die", say("陨落"), {sing = 0.5, rest = 3, animation = "Die"})
function Die:Cast()
  world:CameraShake(3, 0.7)
  world:PlayEffect("Effect/System/death", self.bind.Pos, 4)
end

-- With its crest whole the phoenix takes those around it along.
local Pyre = action("Boss_Pyre", say("涅槃之火"), {sing = 3, rest = 2, animation = "Die"})
function Pyre:Cast()
  self.fParam1, self.fParam2, self.sParam1 = self.bind:CheckFightPart("crest") and 2500 or 0, 6, "Huo"
  blast(self, self.bind.Key)
  Die.Cast(self)
  world:FengSi(self.bind.Key)
end

-- The body of this boss stays as a shell that can be broken up.
local Shell = action("Boss_Shell", say("化石"), {sing = 0.5, rest = 3, animation = "Die"})
function Shell:Cast()
  local boss = self.bind
  Die.Cast(self)
  local shell = T.ThingMgr.Instance:AddBuildingThing(boss.Key, "Building_BixiShell", boss.map)
  shell:BuildFinish()
  boss:BindBodyBuilding(shell)
end
