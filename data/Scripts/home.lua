-- Somebody comes to the gate about every third day, however many live here; and what was promised comes days later.
local T = CS.Tolvaran
GMod = GMod or {}
local Home = GameMain:NewMod("Home")
GMod.Home = Home

local Day, Morning = 600, 220
local Earliest = 3  -- days before the first caller
local Callers = {
  "Rice", "Monkeys", "Quack", "Soldier", "Teller", "Chest", "Ox", "Letter", "Runaway", "Tax", "Grave", "Swordsman", "Spy",
  "Dose", "Map",
}
-- Guests who show a new sect the ways that it would hardly find by itself, by the day of their coming: of the body, of
-- the gods, and of heaven's rules.
local Teachers = {[16] = "Strongman", [28] = "Keeper", [40] = "Almanac"}
-- What is seen about the place, on days without a caller
local Sights = {"Kite", "Scarecrow", "Locusts"}
local FirstEnemies = 8  -- days before them
local FewEnemies = {11303, 11304}
local called, wasFull = 0, false

-- Every game has its own days, and the world's random numbers stay as they are.
local function isCalling(day) return (T.World.Instance.GlobleSeed + day * 7919) % 100 < 34 end

local function isSight(day) return (T.World.Instance.GlobleSeed + day * 104729) % 100 < 15 end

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

-- Stories about a house or crops wait until the sect has some.
local Ground = {Monkeys = hasHouse, Kite = hasHouse, Scarecrow = hasCrops, Locusts = hasCrops}
local function hasGround(story) return not Ground[story] or Ground[story]() end

-- Raids that come by chance leave two days between themselves and any other, so that people can eat, sleep and mend
-- what was broken. What somebody has brought upon himself comes when it comes.
local ByChance, Deserved = {Enemy = true, EnemyLv2 = true}, {[10019] = true, [10020] = true, [10021] = true, [10079] = true, [29010] = true}
local lastRaid = -3 * Day  -- when it began

local function nextFree(time, raids)
  for _, raid in ipairs(raids) do
    if math.abs(time - raid) < 2 * Day then return nextFree(raid + 2 * Day, raids) end
  end
  return time
end

local function putRaidsOff()
  local events = T.GameEventMgr.Instance
  local planned, raids, movable = events.Data.Events, {lastRaid}, {}
  for i = planned.Count - 1, 0, -1 do
    local id, time = math.floor(planned[i][0]), planned[i][1]
    if Deserved[id] then raids[#raids + 1] = time end
    if ByChance[events:GetEventData(id).Kind] then table.insert(movable, 1, {id = id, time = time, place = i}) end
  end
  local late = {}
  for _, raid in ipairs(movable) do
    local time = nextFree(raid.time, raids)
    raids[#raids + 1] = time
    if time > raid.time then table.insert(late, 1, {id = raid.id, time = time, place = raid.place}) end
  end
  for _, raid in ipairs(late) do planned:RemoveAt(raid.place) end
  for _, raid in ipairs(late) do events:AddEvent(raid.id, raid.time) end
end

local RaidEvery = {{"Enemy", 7}, {"EnemyLv2", 14}}  -- days, as in World/EventDriver.xml
local function keepRaidsApart()
  putRaidsOff()
  local data = T.GameEventMgr.Instance.Data
  local last = math.max(data:GetLastHappen("Enemy"), data:GetLastHappen("EnemyLv2"))
  for _, raid in ipairs(RaidEvery) do  -- in this order in each game: pairs() has another each time
    local kind, days = raid[1], raid[2]
    data:SetLastHappen(kind, math.max(data:GetLastHappen(kind), last + 3 - days))
  end
end

-- Nobody asks to be taken in where there is no room.
local function keepSeekersAway()
  local sect = T.SchoolMgr.Instance
  if sect:GetNpcCount() < T.GameDefine.GetSchoolMaxNpc(sect.Level) then return end
  local data = T.GameEventMgr.Instance.Data
  data:SetLastHappen("Join", math.max(data:GetLastHappen("Join"), T.World.Instance.DayCount - 2))
end

local function whoMeetsThem()
  local people = T.World.Instance.map.Things:GetPlayerActiveNpcs()
  for i = 0, people.Count - 1 do
    local npc = people[(called + i) % people.Count]
    if npc.IsSmartRace and not npc.IsSleeping and not npc.IsLingering and npc.CanDoAction then return npc end
  end
end

local function isOnTheMountain()
  local mode, Mode = T.GameWatch.Instance.Mode, T.g_emGameMode
  return not T.GameMain.Instance.TeachMode and (mode == Mode.Normal or mode == Mode.HardCore)
end

local raiders           -- their ids while a raid lasts
local isLoaded = false  -- and hasn't gone on yet
local wasLoud = false   -- saved when small news still came in windows

-- A hundred people do more than a dozen, yet there is as much small talk, and there are as many stories about their
-- work: each deed leads to one less often. After a story there is none for half a day, and the same one rests for
-- longer, whoever may meet it next. In a raid nobody has time for one, nor for small talk.
local Dozen, Pause, Rest = 12, Day / 2, 15 * Day
local Memorable = {"^Broken", "^Gold", "^Thunder", "^BuildGod", "Declaration"}  -- everybody remembers such a deed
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

local function setRates()
  local now, share, silent = T.World.Instance.TolSecond, Dozen / asked, raiders ~= nil
  for story, time in pairs(told) do
    if now - time >= Rest then told[story] = nil end
    silent = silent or now - time < Pause
  end
  for name in pairs(T.NpcMgr.m_mapNpcStoryDefs) do
    local deed = T.NpcMgr.Instance:GetNpcStoryDef(name)
    if (deed.FromMod or "") == "" then  -- otherwise its maker chose the rates
      local memorable, tells = isMemorable(name), false
      for i, event in pairs(deed.Events) do
        local story = event.MapStory or ""
        local rests = story ~= "" and (silent or told[story])
        if story ~= "" then setRate(name .. i, event, rests and 0 or memorable and share or 1) end
        tells = tells or not rests
      end
      local silenced = not tells or (raiders or isAmongEnemies()) and isIdle(name)
      setRate(name, deed, silenced and 0 or memorable and 1 or share)
    end
  end
end

function Home:OnLeave()
  for _, usual in pairs(usualRates) do usual.owner.Rate = usual.rate end
end

local function isAtHome() return not T.GameMain.Instance.NoEvent and isOnTheMountain() end

-- Small news leaves a note and doesn't stop the game, unless the player asks for windows.
local Quiet = {"t_rumour", "t_life"}

local StorageFull, PlaceBlocked, MonsterBeaten, Promoted, Senseless, Destroyed, RaidOver = 95, 96, 97, 98, 101, 80, 81
local FoundationLaid, RaidersCome, NewBuildings, SectAsks, PoorGround = 34, 6, 19, 103, 104
local Beaten, Left = 0, 1  -- how a raid ended

-- What nobody has looked at for days is no news any more. It stays among the past messages.
local DaysOfNews = {
  [NewBuildings] = 3, [FoundationLaid] = 3, [Promoted] = 3, [Destroyed] = 3, [MonsterBeaten] = 1, [RaidOver] = 2,
  [SectAsks] = 4, [PoorGround] = 4,
}
local LeastOfTales = 100000  -- the ids of events that are told as messages
local function forgetOldNews()
  local messages, now, old = T.MessageMgr.Instance, T.World.Instance.TolSecond, {}
  for _, message in pairs(messages.m_mapLevelMsg) do
    local days = DaysOfNews[message._AttributID] or message._AttributID >= LeastOfTales and 2
    if days and not message._IsRemove and now - message._Time > days * Day then old[#old + 1] = message end
  end
  for _, message in ipairs(old) do messages:RemoveMessage(message) end
end

local function isStorageFull()
  local areas = T.AreaMgr.Instance:GetAreas("Storage")
  for i = 0, areas.Count - 1 do
    local free = areas[i]:GetFreeSpaces("")
    if free and free.Count > 0 then return false end
  end
  return areas.Count > 0
end

-- The three goods that take up most cells
local function whatFillsStorage()
  local things, cells, goods = T.World.Instance.map.Things, {}, {}
  for _, area in pairs(T.AreaMgr.Instance:GetAreas("Storage")) do
    for _, cell in pairs(area.m_lisGrids) do
      local item = things:GetThingAtGrid(cell, T.g_emThingType.Item)
      local name = item and item.def.ThingName
      if name and not cells[name] then goods[#goods + 1] = name end
      if name then cells[name] = (cells[name] or 0) + 1 end
    end
  end
  table.sort(goods, function(a, b) return cells[a] > cells[b] or cells[a] == cells[b] and a < b end)
  return table.concat(goods, T.TFMgr.Instance.SpaceConnect and ", " or "、", 1, math.min(#goods, 3))
end

local function tellOfFullStorage()
  local full = isStorageFull()
  if full and not wasFull then
    local area = T.AreaMgr.Instance:GetAreas("Storage")[0]  -- a click on the message leads there
    local goods = whatFillsStorage():gsub("%%", "%%%%")
    local most = goods ~= "" and T.TFMgr.Get("：多是{0}"):gsub("{0}", goods) or ""  -- all places may only be reserved
    T.MessageMgr.Instance:AddMessage(StorageFull, nil, most, -1, area.m_lisGrids[0])
  elseif wasFull and not full then
    T.MessageMgr.Instance:RemoveMessage(StorageFull)
  end
  wasFull = full
end

-- A ruin is told of until it stands again.
local function tellOfRuin(building)
  if not building.IsPlayerThing or not isOnTheMountain() then return end
  local cell = T.GridMgr.Inst:Pos2Grid(building.Pos)
  local ruin = building.map.Things:GetThingAtGrid(cell, T.g_emThingType.Building)
  if ruin and ruin.BuildingState == T.g_emBuildingState.Destroied then
    T.MessageMgr.Instance:AddMessage(Destroyed, {ruin})
  end
end

-- Tells the player when something blocks the place where a building is used: a cook who can't reach the stove never
-- cooks.
local blocked = {}  -- by id, whether it is told of
local function tellWhetherBlocked(building)
  local now = building.IsPlayerThing and building.AtG and not building:CheckWorkSpaceOK()
  if now == blocked[building.ID] then return end
  if now then
    T.MessageMgr.Instance:AddMessage(PlaceBlocked, {building})
  else
    T.MessageMgr.Instance:RemoveMessage(PlaceBlocked, {building})
  end
  blocked[building.ID] = now
end

local function tellOfBlockedPlaces()
  if not isOnTheMountain() then return end
  for _, building in pairs(T.ThingMgr.Instance:GetThingList(T.g_emThingType.Building) or {}) do
    tellWhetherBlocked(building)
  end
end

-- What is new can stand in its neighbours' way; and some that were blocked may be free by now.
local function tellWhoIsInTheWay(new)
  if not isOnTheMountain() then return end
  tellWhetherBlocked(new)
  for _, cell in pairs(new:GetObstacle() or {}) do
    for _, place in pairs(T.AreaMgr.Instance:CheckAreas(cell, "BuildingWorkSpace") or {}) do
      if place.Building then tellWhetherBlocked(place.Building) end
    end
  end
  for id, told in pairs(blocked) do
    local building = told and T.ThingMgr.Instance:FindThingByID(id)
    if building then tellWhetherBlocked(building) end
  end
end

local Festive = 100005  -- an effect

-- The event comes with every change of somebody's cultivation.
local function tellOfPromotion(npc)
  local since = T.World.Instance.TolSecond - npc.BecomePlayerDiscipleTime
  if since > 0.01 or not npc.IsDisciple or not npc.IsRealPlayerThing or not isOnTheMountain() then return end
  local method = npc.Practice.Gong
  if not method then return end
  for _, old in ipairs{FoundationLaid, Promoted} do T.MessageMgr.Instance:RemoveMessage(old, {npc}) end
  T.MessageMgr.Instance:AddMessage(Promoted, {npc}, method.DisplayName)
  world:PlayEffect(Festive, npc.Pos, 5)
end

-- A beast that our people were sent against may only lie senseless. It gets up again, and they have gone home.
local function isAttackedByUs(beast)
  if beast.IsPlayerThing or beast.RaceType ~= T.g_emNpcRaceType.Animal or beast.IsDeath or
     beast.EnemyType == T.g_emEnemyType.Attacker or beast:CheckCommandSingle("Hunting") then
    return false
  end
  for _, npc in pairs(beast.map.Things:GetPlayerActiveNpcs()) do
    local target = npc.FightBody.IsFighting and npc.FightBody.Target
    if target and target.ID == beast.ID then return true end
  end
end
local function tellOfSenselessBeast(npc, falls)
  T.MessageMgr.Instance:RemoveMessage(Senseless, {npc})
  if falls and isOnTheMountain() and isAttackedByUs(npc) then T.MessageMgr.Instance:AddMessage(Senseless, {npc}) end
end

-- Whoever is farthest on the way and sits on ground that does nothing for his method hears what would help.
local TellEvery, Posts = 20, 3  -- days; the level at which the sect can build the posts of the elements
local function tellOfPoorGround()
  if T.SchoolMgr.Instance.UnLockLevel < Posts or T.World.Instance.DayCount % TellEvery ~= 13 then return end
  local best
  for _, npc in pairs(T.World.Instance.map.Things:GetPlayerActiveNpcs()) do
    local method = npc.IsDisciple and npc.IsRealPlayerThing and npc.Practice.Gong
    local gathersLing = method and npc.GongKind == T.g_emGongKind.Dao and method.ElementKind ~= T.g_emElementKind.None
    if gathersLing and (not best or npc.Practice.LogicStage > best.Practice.LogicStage) then best = npc end
  end
  local seat = best and best.MyPractice
  if seat and best.map:GetElementPower(seat.Key, best.Practice.Gong.ElementKind) < 1 then
    T.MessageMgr.Instance:AddMessage(PoorGround, {best})
  end
end

local function findRaiders()
  local found = {}
  for _, npc in pairs(T.ThingMgr.Instance.NpcList) do
    if npc.EnemyType == T.g_emEnemyType.Attacker and npc.IsEnemyThing and npc.CanDoAction then found[#found + 1] = npc.ID end
  end
  return found
end

-- A click on the message leads to one who can be searched.
local function tellOfRaidsEnd()
  local lies = 0
  for _, id in ipairs(raiders) do
    local npc = T.ThingMgr.Instance:FindThingByID(id)
    if npc and npc.IsValid and npc.AtG then lies = npc.Key end
  end
  for _, old in ipairs{RaidersCome, RaidOver} do T.MessageMgr.Instance:RemoveMessage(old) end  -- only the last is news
  T.MessageMgr.Instance:AddMessage(RaidOver, nil, nil, lies > 0 and Beaten or Left, lies)
end

local function keepSmallNewsQuiet()
  for _, kind in ipairs(Quiet) do T.MsgShowMgr.Instance:SetEventHide(kind, true) end
  T.MsgShowMgr.Instance:SetStorySelect("Rule_Travels", "File")
end

local hasBegun = false
function Home:OnStep()
  if not hasBegun and isAmongEnemies() then setRates() end
  hasBegun = true
  local fighting, goesOn = T.MessageMgr.Instance.InFightN, isLoaded
  if wasLoud then
    keepSmallNewsQuiet()
    forgetOldNews()
  end
  isLoaded, wasLoud = false, false
  if fighting == (raiders ~= nil) or not isOnTheMountain() then return end
  if not fighting then tellOfRaidsEnd() end
  raiders = fighting and findRaiders() or nil
  if raiders and not goesOn then
    lastRaid = math.floor(T.World.Instance.TolSecond)
    putRaidsOff()
  end
  setRates()
end

function Home:Listen() setRates() end  -- for the next story

function Home:OnInit()
  if (T.GameWatch.Instance.LoadFile or "") == "" then keepSmallNewsQuiet() end
  GameMain:GetMod("_Event"):RegisterEvent(T.g_emEvent.StoryTold, function(_, values)
    if not values[0]:find("^Story_Home_") then return end  -- those of travellers and of the gate have their own time
    told[values[0]] = math.floor(T.World.Instance.TolSecond)
    setRates()
    GameMain:GetMod("_TimeScript"):AddWaitScript(Pause + 1, "GMod.Home:Listen()")
  end)
  GameMain:GetMod("_Event"):RegisterEvent(T.g_emEvent.DayChange, function()
    if not isAtHome() then return end
    tellOfFullStorage()
    tellOfBlockedPlaces()
    asked = math.max(T.World.Instance.map.Things:GetPlayerActiveNpcs().Count, Dozen)
    setRates()
    keepRaidsApart()
    keepSeekersAway()
    forgetOldNews()
    tellOfPoorGround()
    local day, later = T.World.Instance.DayCount, GameMain:GetMod("_TimeScript")
    if Teachers[day] then
      later:AddWaitScript(Morning, ("GMod.Home:SendTeacher(%d)"):format(day))
    elseif day >= Earliest and isCalling(day) then
      later:AddWaitScript(Morning + day * 37 % 180, "GMod.Home:Call()")
    elseif day > Earliest and isSight(day) then
      later:AddWaitScript(Morning + day * 37 % 180, ("GMod.Home:See(%d)"):format(day))
    end
    if day == FirstEnemies then later:AddWaitScript(Morning, "GMod.Home:SendFirstEnemies()") end
  end)
  GameMain:GetMod("_Event"):RegisterEvent(T.g_emEvent.AreaChange, function()
    if wasFull and isAtHome() then tellOfFullStorage() end
  end)
  GameMain:GetMod("_Event"):RegisterEvent(T.g_emEvent.RPGDoDeath, function(npc)
    if not npc.IsEliteEnemy or npc.IsPlayerThing or not isAtHome() then return end
    T.MessageMgr.Instance:AddMessage(MonsterBeaten, nil, npc:GetName(), -1, npc.Key)
  end)
  GameMain:GetMod("_Event"):RegisterEvent(T.g_emEvent.NpcHealthStateChanged, function(npc, values)
    tellOfSenselessBeast(npc, values[0] < 0)
  end)
  GameMain:GetMod("_Event"):RegisterEvent(T.g_emEvent.NpcPracticeChange, tellOfPromotion)
  GameMain:GetMod("_Event"):RegisterEvent(T.g_emEvent.BuildingBroken, tellOfRuin)
  GameMain:GetMod("_Event"):RegisterEvent(T.g_emEvent.BuildingFinished, function(building)
    T.MessageMgr.Instance:RemoveMessage(Destroyed, {building})
    tellWhoIsInTheWay(building)
  end)
  GameMain:GetMod("_Event"):RegisterEvent(T.g_emEvent.CutTree, function(npc)
    T.NpcMgr.Instance:TriggerNpcStory("FellTree", npc)
  end)
end

function Home:IsAtHome() return isAtHome() end

-- A story that needs somebody who is at home and awake.
function Home:Tell(story)
  local npc = isAtHome() and whoMeetsThem()
  if npc then T.MapStoryMgr.Instance:TriggerStorySelection(story, npc, "_InNpcStory") end
  return npc
end

function Home:Call()
  local caller
  repeat
    called = called + 1
    caller = Callers[(called + T.World.Instance.GlobleSeed) % #Callers + 1]
  until hasGround(caller)
  if not self:Tell("Story_Gate_" .. caller) then called = called - 1 end
end

function Home:See(day)
  local sight = Sights[(T.World.Instance.GlobleSeed + day) % #Sights + 1]
  if hasGround(sight) then self:Tell("Story_Home_" .. sight) end
end

-- A teacher waits until there is somebody to talk to.
function Home:SendTeacher(day)
  if self:Tell("Story_Gate_" .. Teachers[day]) or T.GameMain.Instance.NoEvent then return end
  GameMain:GetMod("_TimeScript"):AddWaitScript(60, ("GMod.Home:SendTeacher(%d)"):format(day))
end

-- The first who come are few: the others find a sect that has learned to defend itself. Who asked for quiet has it.
function Home:SendFirstEnemies()
  local events = T.GameEventMgr.Instance
  if not isAtHome() or events:GetCurDriver().AverageTimePerEvent > 1 then return end
  events:TriggerEvent(FewEnemies[T.World.Instance.GlobleSeed % #FewEnemies + 1])
  events.Data:SetLastHappen("Enemy", FirstEnemies)
end

function Home:OnSave()
  local stories = {}
  for story, time in pairs(told) do stories[#stories + 1] = (" %s=%d"):format(story, time) end
  table.sort(stories)
  return called .. (wasFull and " full" or "") .. (asked > Dozen and " of " .. asked or "") ..
         (lastRaid > 0 and " raid " .. lastRaid or "") .. " quiet" .. table.concat(stories)
end
function Home:OnLoad(text)
  called, wasFull = tonumber(text:match("^%d+")) or 0, text:find("^%d+ full") ~= nil
  asked, lastRaid = tonumber(text:match(" of (%d+)")) or Dozen, tonumber(text:match(" raid (%d+)")) or lastRaid
  isLoaded, wasLoud = true, not text:find(" quiet", 1, true)
  told = {}
  for story, time in text:gmatch("(%S+)=(%d+)") do told[story] = tonumber(time) end
  setRates()
end

-- What stories ask for and leave behind

function Home:Has(item, count) return T.OutspreadMgr.Instance:CanCostItem(item, count) end

function Home:Pay(me, item, count)
  if me.test then return end
  T.OutspreadMgr.Instance:CostItem(nil, item, count)
  me:AddMsg("{0} -{1}", world:GetItemName(item), count)
end

function Home:AskHeaven(me)
  if not me.test then T.MutationMgr.Instance:TestTrigger(T.g_emMutationTriggerType.TaiShi, "Shallow", "Unstable") end
end

-- The thing that the story is about is used up.
function Home:Spend(me, story)
  if not me.test and story.target then T.ThingMgr.Instance:RemoveThing(story.target) end
end

function Home:Learn(me, skill, experience)
  if not me.test then me.npcObj.PropertyMgr.SkillData:AddSkillExp(T.g_emNpcSkillType[skill], experience) end
end

function Home:Teach(me, skill, experience)
  for _, npc in pairs(T.World.Instance.map.Things:GetPlayerActiveNpcs()) do self:Learn(npc.LuaHelper, skill, experience) end
end

-- A house that is still being built is no room yet, but its walls are marked out.
local function isNearBuildings(map, cell)
  for _, near in pairs(T.GridMgr.Inst:GetAroundGrid(cell, 3)) do
    if map.Things:GetThingAtGrid(near, T.g_emThingType.Building) then return true end
  end
end

-- Full-grown overnight, and never in a house
function Home:Sow(me, plant, count)
  local map, things = me.npcObj.map, T.ThingMgr.Instance
  local sown, tries = 0, me.test and 0 or 40 * count
  while sown < count and tries > 0 do
    tries = tries - 1
    local cell = map:GetRandomGrid(me.npcObj.Key, tries > 20 * count and 6 or 12, 0, true, 0)
    if cell > 0 and not isNearBuildings(map, cell) and not T.AreaMgr.Instance:CheckArea(cell, "Room") and
       map:ClearPlantArea(plant, cell, true) then
      sown = sown + 1
      map:ClearPlantArea(plant, cell, false)
      local grown = things:AddPlantThing(cell, plant)
      grown.GrowProgress = 1
      grown:CheckGrowAndHarvest()
    end
  end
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
