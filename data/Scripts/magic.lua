-- Magics whose work is done when the casting ends. Their definitions tell how long it takes (Param1) and what comes of it.
local Magics = GameMain:GetMod("MagicHelper")

local function class(name, finish)
  local magic = Magics:Class(name)
  function magic:Init() self.share = 0 end
  function magic:TargetCheck() return true end
  function magic:EnableCheck() return true end
  function magic:MagicEnter() end
  function magic:MagicStep(_, passed)
    self.share = passed / self.magic.Param1
    return self.share < 1 and 0 or 1
  end
  function magic:GetProgress() return self.share end
  function magic:MagicLeave(success)
    if success then finish(self) end
  end
  function magic:GetSaveData() return "" end
  function magic:LoadData() end
  return magic
end

local function remembersTarget(magic)
  function magic:MagicEnter(targets) self.target = targets[0] end
  function magic:GetSaveData() return tostring(self.target) end
  function magic:LoadData(text, targets) self.target = math.tointeger(tonumber(text)) or targets[0] end
end

class("PrayForWeather", function(self)
  CS.Tolvaran.World.Instance.Weather:BeginWeather(self.magic.sParam1, true, 0, true, self.bind)
end)

class("CondenseLing", function(self)
  CS.Tolvaran.World.Instance.map:DropItems(self.magic.sParam1, nil, math.floor(self.magic.Param2), self.bind.Key)
end)

-- A beaten monster becomes a mount.
local Sworn = 108
local mounts = class("TakeMount", function(self)
  local T = CS.Tolvaran
  local beast = T.ThingMgr.Instance:FindThingByID(self.target)
  local bond = beast and beast.LuaHelper:MakeHorseFromSelf(false, self.magic.Param2)
  if not bond then return end
  T.MessageMgr.Instance:AddMessage(Sworn, {bond}, beast:GetName())
  T.ThingMgr.Instance:RemoveThing(beast)
end)
function mounts:TargetCheck(_, beast)
  local T = CS.Tolvaran
  return beast.IsEliteEnemy and beast.IsAlive and beast.Race.HorseData ~= nil and
    (beast.IsLingering or beast:CheckHealthState(T.g_emNpcHealthState.Coma))
end
remembersTarget(mounts)

-- Whoever is bewildered serves the caster until the modifier passes, or the caster is gone.
local will = class("Bewilder", function(self)
  local T = CS.Tolvaran
  local him = T.ThingMgr.Instance:FindThingByID(self.target)
  if not him or him.IsDeath or him.IsPlayerThing then return end
  him.LuaHelper:SetCamp(T.g_emFightCamp.Player, true)
  local hold = him.LuaHelper:AddModifier(self.magic.sParam1)
  hold.ControlNpcID = self.bind.ID
  if self.magic.Param2 > 0 then hold.InControlTime = self.magic.Param2 end
  hold:Refresh()
end)
function will:TargetCheck(_, him)
  if not him.IsSmartRace or him.IsPlayerThing then return false end
  if him:CanChangeCamp() then return true end
  self.__msg4show = him.CannotChangeCampReason
  return false
end
remembersTarget(will)

class("SenseLing", function() CS.Tolvaran.World.Instance:OpenLingView() end)

-- Each division costs more ling and years than the one before. Only a primal soul can be divided.
local division = class("DivideSoul", function(self)
  self.bind.Practice:DivideGodSoul(false, math.floor(self.magic.Param2))
end)
function division:EnableCheck(npc) return npc.Practice.GongStateLevel >= CS.Tolvaran.g_emGongStageLevel.God end

-- Gods gain no cultivation by sitting: they refine it from faith, a share of the stage at a time.
class("RefineIncense", function(self)
  local practice = self.bind.Practice
  practice:AddPractice(practice.CurStageValue * self.magic.Param2)
end)

class("GodBlessing", function(self) self.bind:AddModifier(self.magic.sParam1) end)

-- The order tells for how long.
class("Magic_GodPXinZhai", function(self)
  self.bind:AddModifier(self.magic.sParam1, 1, false, 1, self.bind.JobEngine.CurJob.CMD.WorkParam1 or 0)
end)

class("Apparition", function(self) self.bind.Practice.GodPracticeData:AddPopulation(math.floor(self.magic.Param2)) end)

-- What grows in the chosen cells grows faster for a while.
local rain = class("FieldRain", function(self)
  local T = CS.Tolvaran
  for key in self.cells:gmatch("%d+") do
    local plant = T.World.Instance.map.Things:GetThingAtGrid(math.tointeger(tonumber(key)), T.g_emThingType.Plant)
    if plant then plant:SetGrowEffectAddP(self.magic.Param2, self.magic.Param3) end
  end
end)
function rain:MagicEnter(cells)
  local keys = {}
  for i = 0, cells.Count - 1 do keys[#keys + 1] = cells[i] end
  self.cells = table.concat(keys, " ")
end
function rain:GetSaveData() return self.cells end
function rain:LoadData(text, cells)
  self:MagicEnter(cells)
  if text and text ~= "" then self.cells = text end
end

-- A tame animal begins to think.
local scripture = class("OpenMind", function(self)
  local beast = CS.Tolvaran.ThingMgr.Instance:FindThingByID(self.target)
  if beast then beast.LuaHelper:DoThinkData(self.magic.UnLockThink) end
end)
function scripture:TargetCheck(_, beast)
  return beast.IsPlayerThing and beast.IsAlive and not beast.A2H and (beast.Race.YGRace or "") ~= ""
end
remembersTarget(scripture)

-- Fills a piece of furniture with ling.
local charge = class("ChargeLing", function(self)
  local thing = CS.Tolvaran.ThingMgr.Instance:FindThingByID(self.target)
  if thing then thing:AddLing(self.magic.Param2) end
end)
remembersTarget(charge)

-- Ling for people, and for things that have awakened.
local loan = class("LendLing", function(self)
  local thing = CS.Tolvaran.ThingMgr.Instance:FindThingByID(self.target)
  if thing then thing:AddLing(self.magic.Param2) end
end)
remembersTarget(loan)
function loan:TargetCheck(_, thing) return thing.IsPlayerThing and thing.IsAlive ~= false and thing.ID ~= self.bind.ID end

-- Things that have awakened become people; people become young and whole.
local form = class("GiveForm", function(self) CS.Tolvaran.TongLingMgr.Instance:ZaoHuaSuTi(self.target) end)
remembersTarget(form)
function form:TargetCheck(_, thing)
  local T = CS.Tolvaran
  if thing.IsSmartRace then return thing.IsPlayerThing and thing.IsAlive and thing.ID ~= self.bind.ID end
  local sect = T.SchoolMgr.Instance
  return T.TongLingMgr.Instance:IsJingGuai(thing.ID) and sect:GetNpcCount() < T.GameDefine.GetSchoolMaxNpc(sect.Level)
end

-- Something comes to the caster by itself.
local call = class("Fetch", function(self)
  local item = CS.Tolvaran.ThingMgr.Instance:FindThingByID(self.target)
  if not item or not item.AtG then return end
  item:PickUp()
  CS.Tolvaran.World.Instance.map:DropItem(item, self.bind.Key)
end)
remembersTarget(call)

local herb = class("SowHerb", function(self)
  CS.Tolvaran.ThingMgr.Instance:AddPlantThing(self.target, self.magic.sParam1, CS.Tolvaran.World.Instance.map)
end)
remembersTarget(herb)

local step = class("FoldEarth", function(self) self.bind:TeleportNextStep(self.target) end)
remembersTarget(step)

local feast = class("StillHunger", function(self)
  local him, Need = CS.Tolvaran.ThingMgr.Instance:FindThingByID(self.target), CS.Tolvaran.g_emNeedType
  if not him or him.IsDeath then return end
  him.Needs:AddNeedValue(Need.Food, 100)
  him.Needs:AddNeedValue(Need.Water, 100)
end)
remembersTarget(feast)

local quench = class("QuenchFire", function(self)
  local T = CS.Tolvaran
  local map = T.World.Instance.map
  map.Spread:AddFireAtKey(self.target, 0)
  for _, key in pairs(T.GridMgr.Inst:GetAroundGrid(self.target, math.floor(self.magic.Param2))) do
    map.Spread:AddFireAtKey(key, 0)
  end
end)
remembersTarget(quench)

-- A rock that is split by magic drops its ore, as if it had been mined.
local rift = class("SplitRock", function(self)
  local rock = CS.Tolvaran.ThingMgr.Instance:FindThingByID(self.target)
  if not rock or not rock.AtG then return end
  rock.map:OpenFog(rock.Key, 1)
  rock:DoDrop(self.bind)
  CS.Tolvaran.ThingMgr.Instance:RemoveThing(rock)
end)
remembersTarget(rift)
function rift:TargetCheck(_, plant) return plant.def.Plant.Kind == CS.Tolvaran.g_emPlantKind.Mine end

local whole = class("Restore", function(self)
  local building = CS.Tolvaran.ThingMgr.Instance:FindThingByID(self.target)
  if building and building.AtG then building:AddHealth(building.MaxHp, CS.Tolvaran.g_emDamageSource.Fix) end
end)
remembersTarget(whole)
function whole:TargetCheck(_, building)
  return building.BuildingState == CS.Tolvaran.g_emBuildingState.Working and building.Hp < building.MaxHp
end

-- The order tells which region is visited, and which sect.
class("Magic_lingshou_outspread", function(self)
  local region = CS.Tolvaran.OutspreadMgr.Instance:GetRegion(self.bind.JobEngine.CurJob.CMD.WorkParam1)
  if region then region:AddStability(math.floor(self.magic.Param2)) end
end)
class("Magic_lingshou_school", function(self)
  CS.Tolvaran.SchoolMgr.Instance:AddSchoolRelation(self.bind.JobEngine.CurJob.CMD.WorkParam1, self.magic.Param2)
end)

-- Ground around the caster; each caster has one of a kind. `prepare` is called before anybody is found on it.
local function ground(kind, self, prepare)
  local T = CS.Tolvaran
  local areas, caster = T.AreaMgr.Instance, self.bind
  local name = kind .. caster.ID
  for _, old in pairs(areas:GetAreas(kind)) do
    if old.Name == name then areas:RemoveArea(old) end
  end
  local area = areas:MustCreateArea(kind)
  area.Name = name
  prepare(area)
  area:AddGrid(caster.Key)
  for _, key in pairs(T.GridMgr.Inst:GetAroundGrid(caster.Key, math.floor(self.magic.Param2))) do area:AddGrid(key) end
end
class("WardGround", function(self) ground("Sheild", self, function(area) area.Runner = self.bind end) end)
class("BlessGround", function(self)
  ground("Modifier", self, function(area) area:AddModifierInfo("BlessedGround") end)
end)

-- The guards of a lair come out.
class("RouseGuards", function()
  for _, area in pairs(CS.Tolvaran.AreaMgr.Instance:GetAreas("Guard")) do area:AttackIntruder() end
end)

-- The ground of a seat teaches whoever takes it.
class("SeatInsight", function(self) self.bind.Practice:AddTreeExp(self.magic.Param2) end)
