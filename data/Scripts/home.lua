-- Somebody comes to the gate about every third day, however many live here; and what was promised comes days later.
local T = CS.Tolvaran
GMod = GMod or {}
local Home = GameMain:NewMod("Home")
GMod.Home = Home

local Hour, Day, Morning, Evening = 25, 600, 220, 500
local Earliest = 4  -- days before the first caller; those have stories of their own
local Callers = {
  "Rice", "Monkeys", "Quack", "Soldier", "Teller", "Chest", "Ox", "Letter", "Runaway", "Tax", "Grave", "Swordsman", "Spy",
  "Dose", "Map",
}
-- Guests who show a new sect the ways that it would hardly find by itself, by the day of their coming: of the body, of
-- the gods, and of heaven's rules.
local Teachers = {[16] = "Strongman", [28] = "Keeper", [40] = "Almanac"}
-- What is seen about the place, on days without a caller
local Sights = {"Kite", "Scarecrow", "Locusts"}
-- The first who come are few, by the day of their coming: a stray beast that three people master with what is at hand,
-- then a handful. The others find a sect that has learned to defend itself.
local FirstEnemies = {[3] = {10331, 10332, hour = 15}, [8] = {11303, 11304, hour = 9}}
local FirstNewcomer = 4  -- once somebody cultivates, two people are left for everything else
local called = 0
local met = 0  -- whose turn it is to meet a story, in the order of the people

-- Every game has its own days, and the world's random numbers stay as they are.
local function isCalling(day) return (T.World.Instance.GlobleSeed + day * 7919) % 100 < 34 end

local function isSight(day) return (T.World.Instance.GlobleSeed + day * 104729) % 100 < 15 end

-- On such a day a great power that has fled comes back, healed and stronger.
local function isComeback(day) return (T.World.Instance.GlobleSeed + day * 1009) % 100 < 4 end

local function hasHouse() return T.AreaMgr.Instance:GetAreas("Room").Count > 0 end

local function hasCrops()
  local things = T.World.Instance.map.Things
  for _, field in pairs(T.AreaMgr.Instance:GetAreas("Plant")) do
    for _, cell in pairs(field.m_lisGrids) do
      local crop = things:GetThingAtGrid(cell, T.g_emThingType.Plant)
      if crop and crop.GrowProgress >= 50 then return true end
    end
  end
  return false
end

local function hasScarecrow()
  local all = T.World.Instance.map.Things:FindBuildingForName("Scarecrow")
  return all and all.Count > 0
end

-- Stories about a house, crops or a scarecrow wait until the sect has some.
local Ground = {Monkeys = hasHouse, Kite = hasHouse, Scarecrow = hasScarecrow, Locusts = hasCrops, Ox = hasCrops}
local function hasGround(story) return not Ground[story] or Ground[story]() end

local function whoMeetsThem()
  local people = T.World.Instance.map.Things:GetPlayerActiveNpcs()
  for i = 0, people.Count - 1 do
    local turn = (met + i) % people.Count
    local npc = people[turn]
    local isFree = not npc.IsSleeping and not npc.IsLingering and not npc.FightBody.IsFighting
    if npc.IsSmartRace and isFree and npc.CanDoAction then return npc, turn + 1 end
  end
end

local function isOnTheMountain()
  local mode, Mode = T.GameWatch.Instance.Mode, T.g_emGameMode
  return not T.GameMain.Instance.TeachMode and (mode == Mode.Normal or mode == Mode.HardCore)
end

-- Whether the calendar brings somebody, or something to be seen
local function hasStory(day)
  return day < Earliest or Teachers[day] or GMod.Peers:IsExpected(day) or isCalling(day) or isSight(day)
end

-- A hundred people do more than a dozen, yet there is as much small talk, and there are as many stories about their
-- work: each deed leads to one less often. After a story at home there is none for half a day, and the same one rests
-- for longer, whoever may meet it next. On a day that has a story anyway, work brings none. In a raid nobody has time
-- for one, nor for small talk; and nobody talks small while a fellow fights.
local Dozen, Pause, Rest = 12, Day / 2, 15 * Day
-- Everybody remembers such a deed; and dreams come by the hour, however many people sleep.
local Memorable = {"^Broken", "^Gold", "^Thunder", "^BuildGod", "Declaration", "^Dream$"}
GMod.UsualRates = GMod.UsualRates or {}  -- of definitions, which outlive this game and a reload of the scripts
local usualRates = GMod.UsualRates
local asked = Dozen  -- people, by whose number the rates are now
local told = {}      -- stories, with the second when each was told last

local function setRate(name, owner, rate)
  usualRates[name] = usualRates[name] or {owner = owner, rate = owner.Rate}
  owner.Rate = usualRates[name].rate * rate
end

local function isMemorable(deed)
  for _, beginning in ipairs(Memorable) do
    if deed:find(beginning) then return true end
  end
end

-- Small talk and musings
local function isIdle(deed) return deed == "Normal" or deed:find("^Social_") ~= nil end

local function isAmongEnemies() return T.GameWatch.Instance.Mode == T.g_emGameMode.Fight end

local function isAnybodyFighting()
  for _, npc in pairs(T.World.Instance.map.Things:GetPlayerActiveNpcs()) do
    if npc.FightBody.IsFighting then return true end
  end
  return false
end

-- A breakthrough is the moment of that disciple alone: no story covers it.
local function isAnybodyBreakingThrough()
  for _, npc in pairs(T.World.Instance.map.Things:GetPlayerActiveNpcs()) do
    if npc.JobEngine:IsInJob("JobBrokenNeck") then return true end
  end
end

local hasFight  -- unknown before the first step
local function hasToldWithin(seconds)
  for _, time in pairs(told) do
    if T.World.Instance.TolSecond - time < seconds then return true end
  end
end
local function hasJustTold() return hasToldWithin(Pause) end

local function setRates()
  local now, share, silent = T.World.Instance.TolSecond, Dozen / asked, GMod.Raids:IsOn()
  local busy, isTaken = silent or hasFight or isAmongEnemies(), hasStory(T.World.Instance.DayCount)
  silent = silent or hasJustTold()
  for story, time in pairs(told) do
    if now - time >= Rest then told[story] = nil end
  end
  for name in pairs(T.NpcMgr.m_mapNpcStoryDefs) do
    local deed = T.NpcMgr.Instance:GetNpcStoryDef(name)
    if (deed.FromMod or "") == "" then  -- otherwise its maker chose the rates
      local memorable, tells = isMemorable(name), false
      for i, event in pairs(deed.Events) do
        local story = event.MapStory or ""
        local rests = story ~= "" and (silent or isTaken and not memorable or told[story])
        if story ~= "" then setRate(name .. i, event, rests and 0 or memorable and share or 1) end
        tells = tells or not rests
      end
      local silenced = not tells or busy and isIdle(name)
      setRate(name, deed, silenced and 0 or memorable and 1 or share)
    end
  end
end

function Home:OnLeave()
  for _, usual in pairs(usualRates) do usual.owner.Rate = usual.rate end
end

local function isAtHome() return not T.GameMain.Instance.NoEvent and isOnTheMountain() end

local lookedAt = -1
function Home:OnStep()
  local now, fought = T.World.Instance.TolSecond, hasFight
  if math.abs(now - lookedAt) < 1 then return end
  lookedAt, hasFight = now, isAnybodyFighting()
  if hasFight ~= fought then setRates() end
end

function Home:Listen() setRates() end  -- for the next story, or after a raid

function Home:OnInit()
  GameMain:GetMod("_Event"):RegisterEvent(T.g_emEvent.StoryTold, function(_, values)
    if values[1] ~= "_InNpcStory" then return end  -- those of travellers have their own time
    if (T.MapStoryMgr.Instance:GetStoryDef(values[0]).FromMod or "") ~= "" then return end  -- a mod's silences nobody
    told[values[0]] = math.floor(T.World.Instance.TolSecond)
    setRates()
    GameMain:GetMod("_TimeScript"):AddWaitScript(Pause + 1, "GMod.Home:Listen()")
  end)
  GameMain:GetMod("_Event"):RegisterEvent(T.g_emEvent.DayChange, function()
    if not isOnTheMountain() then return end
    asked = math.max(T.World.Instance.map.Things:GetPlayerActiveNpcs().Count, Dozen)
    setRates()
    if not isAtHome() then return end
    local day, later = T.World.Instance.DayCount, GameMain:GetMod("_TimeScript")
    local isFree = day >= Earliest and not GMod.Peers:IsExpected(day)
    if Teachers[day] then
      later:AddWaitScript(Morning, ("GMod.Home:SendTeacher(%d)"):format(day))
    elseif isFree and isCalling(day) then
      later:AddWaitScript(Morning + day * 37 % 180, "GMod.Home:Call()")
    elseif isFree and isSight(day) then
      later:AddWaitScript(Morning + day * 37 % 180, ("GMod.Home:See(%d)"):format(day))
    end
    if isComeback(day) then later:AddWaitScript(Morning, "GMod.Home:BringBack()") end
    local few = FirstEnemies[day]
    if few then later:AddWaitScript(few.hour * Hour, ("GMod.Home:SendFirstEnemies(%d)"):format(day)) end
    if day == FirstNewcomer then later:AddWaitScript(Morning, "GMod.Home:SendFirstNewcomer()") end
  end)
  GameMain:GetMod("_Event"):RegisterEvent(T.g_emEvent.CutTree, function(npc)
    T.NpcMgr.Instance:TriggerNpcStory("FellTree", npc)
  end)
end

function Home:IsOnTheMountain() return isOnTheMountain() end
function Home:IsAtHome() return isAtHome() end

-- Whoever calls leaves half a day after the last story.
function Home:MayCall() return isAtHome() and not hasJustTold() end
function Home:HasToldWithin(seconds) return hasToldWithin(seconds) end

-- A story that needs somebody who is at home and awake.
function Home:Tell(story)
  if not isAtHome() or isAnybodyBreakingThrough() then return end
  local npc, following = whoMeetsThem()
  if not npc then return end
  met = following
  T.MapStoryMgr.Instance:TriggerStorySelection(story, npc, "_InNpcStory")
  return npc
end

function Home:Call()
  local caller
  repeat
    called = called + 1
    caller = Callers[(called + T.World.Instance.GlobleSeed) % #Callers + 1]
  until hasGround(caller)
  if self:MayCall() and self:Tell("Story_Gate_" .. caller) then return end
  called = called - 1
  if T.World.Instance.DaySecond < Evening then GameMain:GetMod("_TimeScript"):AddWaitScript(Hour, "GMod.Home:Call()") end
end

function Home:See(day)
  if not self:MayCall() then return end
  for i = 0, #Sights - 1 do
    local sight = Sights[(T.World.Instance.GlobleSeed + day + i) % #Sights + 1]
    if hasGround(sight) and not told["Story_Home_" .. sight] then return self:Tell("Story_Home_" .. sight) end
  end
end

-- A teacher waits until there is somebody to talk to.
function Home:SendTeacher(day)
  if self:MayCall() and self:Tell("Story_Gate_" .. Teachers[day]) or T.GameMain.Instance.NoEvent then return end
  GameMain:GetMod("_TimeScript"):AddWaitScript(60, ("GMod.Home:SendTeacher(%d)"):format(day))
end

-- Who asked for quiet has it.
local function mayBeAttacked() return isAtHome() and T.GameEventMgr.Instance:GetCurDriver().AverageTimePerEvent <= 1 end

function Home:BringBack()
  local known = {}
  world:GetDaNeng(known)
  for place, power in ipairs(known) do
    if power.NpcID > 0 and mayBeAttacked() then return world:CallDaNeng(place - 1) end
  end
end

function Home:SendFirstEnemies(day)
  if not mayBeAttacked() then return end
  day = day or 8  -- as saves of earlier versions call it
  local events, few = T.GameEventMgr.Instance, FirstEnemies[day]
  events:TriggerEvent(few[T.World.Instance.GlobleSeed % #few + 1])
  events.Data:SetLastHappen("Enemy", day)
end

function Home:SendFirstNewcomer()
  local events, Newcomer = T.GameEventMgr.Instance, 11101
  if isAtHome() and events:TriggerEvent(Newcomer) then events.Data:SetLastHappen("Join", T.World.Instance.DayCount) end
end

function Home:OnSave()
  local stories = {}
  for story, time in pairs(told) do stories[#stories + 1] = (" %s=%d"):format(story, time) end
  table.sort(stories)
  if called == 0 and asked == Dozen and met == 0 and #stories == 0 then return end
  return called .. (asked > Dozen and " of " .. asked or "") .. (met > 0 and " met " .. met or "") .. table.concat(stories)
end

function Home:OnLoad(text)
  called, asked = tonumber(text:match("^%d+")) or 0, tonumber(text:match(" of (%d+)")) or Dozen
  met = tonumber(text:match(" met (%d+)")) or 0
  told = {}
  local now, stories = T.World.Instance.TolSecond, T.MapStoryMgr.m_mapStories
  for story, time in text:gmatch("(%S+)=(%d+)") do  -- scripts can write others there, and times that never come
    if tonumber(time) <= now and stories:ContainsKey(story) then told[story] = tonumber(time) end
  end
  setRates()
end

-- What stories ask for and leave behind

function Home:Has(item, count) return T.OutspreadMgr.Instance:CanCostItem(item, count) end

-- What there is to pay with, where it isn't enough
local function allThereIs(item, count)
  local most = 0
  while most < count do
    local more = (most + count + 1) // 2
    if Home:Has(item, more) then most = more else count = more - 1 end
  end
  return most
end

function Home:Pay(me, item, count)
  if type(me) == "string" then error("who pays? GMod.Home:Pay(me, item, count)", 2) end
  if me.test then return end
  if not self:Has(item, count) then count = allThereIs(item, count) end
  if count == 0 then return end
  T.OutspreadMgr.Instance:CostItem(nil, item, count)
  me:AddMsg(T.TFMgr.Get("{0} X {1}（付出）", {world:GetItemName(item), count}))
end

function Home:AskHeaven(me)
  if not me.test then T.MutationMgr.Instance:TestTrigger(T.g_emMutationTriggerType.TaiShi, "Shallow", "Unstable") end
end

-- The thing that the story is about is used up.
function Home:Spend(me, story)
  if not me.test and story.target then T.ThingMgr.Instance:RemoveThing(story.target) end
end

local function practise(npc, skill, experience)
  npc.PropertyMgr.SkillData:AddSkillExp(T.g_emNpcSkillType[skill], experience)
end

local function tellGain(me, text, ...) me:AddMsg(T.TFMgr.Get(text, {...})) end

function Home:Learn(me, skill, experience)
  if me.test then return end
  local name = T.GameDefine.GetSkillName(T.g_emNpcSkillType[skill])
  local state = me.npcObj.PropertyMgr.SkillData:GetSkill(T.g_emNpcSkillType[skill])
  local level, had = state and state.BaseLevel, state and state.Exp
  practise(me.npcObj, skill, experience)
  if not state or state.BaseLevel == level and state.Exp == had then return end
  if state.BaseLevel > level then return tellGain(me, "{0}的{1}升了一级。", me.npcObj:GetName(), name) end
  tellGain(me, "{0}的{1}经验+{2:N0}（{3:N0}/{4:N0}）", me.npcObj:GetName(), name, state.Exp - had, state.Exp, state.MaxExp)
end

function Home:Teach(me, skill, experience)
  if me.test then return end
  for _, npc in pairs(T.World.Instance.map.Things:GetPlayerActiveNpcs()) do practise(npc, skill, experience) end
  tellGain(me, "众人都长了{0}经验。", T.GameDefine.GetSkillName(T.g_emNpcSkillType[skill]))
end

-- A house that is still being built is no room yet, but its walls are marked out.
local function isNearBuildings(map, cell)
  for _, near in pairs(T.GridMgr.Inst:GetAroundGrid(cell, 3)) do
    if map.Things:GetThingAtGrid(near, T.g_emThingType.Building) then return true end
  end
end

-- Full-grown overnight, and never in a house or a pond
function Home:Sow(me, plant, count)
  local map, things = me.npcObj.map, T.ThingMgr.Instance
  local sown, tries = 0, me.test and 0 or 40 * count
  while sown < count and tries > 0 do
    tries = tries - 1
    local cell = map:GetRandomGrid(me.npcObj.Key, tries > 20 * count and 6 or 12, 0, true, 0)
    if cell > 0 and not map.Terrain:GetTerrain(cell).IsWater and not isNearBuildings(map, cell) and
       not T.AreaMgr.Instance:CheckArea(cell, "Room") and map:ClearPlantArea(plant, cell, true) then
      sown = sown + 1
      map:ClearPlantArea(plant, cell, false)
      local grown = things:AddPlantThing(cell, plant)
      grown.GrowProgress = 100
      grown:CheckGrowAndHarvest()
    end
  end
  if sown > 0 then tellGain(me, "近旁长出了{0}。", T.ThingMgr.Instance:GetDef(T.g_emThingType.Plant, plant).ThingName) end
end

function Home:Later(me, days, event, item, count)
  if me.test then return end
  local script = ("GMod.Home:Bring(%d, %q, %d)"):format(event, item or "", count or 0)
  GameMain:GetMod("_TimeScript"):AddWaitScript(days * Day, script)
end

function Home:Bring(event, item, count)
  local map = T.World.Instance.map
  if count > 0 then map:DropItems(item, "", count, map:GetRandomWalkAbleKeyinLifeArea()) end
  T.GameEventMgr.Instance:TriggerEvent(event)
end
