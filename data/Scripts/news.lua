-- What the player is told by messages: trouble that nobody would notice, and what somebody has achieved.
local T = CS.Tolvaran
local News = GameMain:NewMod("News")

local Day, Hour = 600, 25

-- Small news leaves a note and doesn't stop the game, unless the player asks for windows.
local Quiet = {"t_rumour", "t_life", "t_seat"}

local StorageFull, PlaceBlocked, MonsterBeaten, Promoted, Senseless, Destroyed = 95, 96, 97, 98, 101, 80
local FoundationLaid, PoorGround, ThunderGathers = 34, 104, 36
local BareField, MountSworn, NoHands, TimeToPractise, RaiderDied, Attacked = 107, 108, 109, 110, 111, 7
local AllIdle, RaiderWoke, OnTheWayHome, FightBegins, Won, UnsownField, Spoils = 112, 113, 114, 115, 116, 117, 130

local function keepSmallNewsQuiet()
  for _, kind in ipairs(Quiet) do T.MsgShowMgr.Instance:SetEventHide(kind, true) end
  T.MsgShowMgr.Instance:SetStorySelect("Rule_Travels", "File")
end

-- What nobody has looked at for days is no news any more. It stays among the past messages.
local DaysOfNews = {
  [FoundationLaid] = 3, [Destroyed] = 3, [PoorGround] = 4, [MountSworn] = 3, [TimeToPractise] = 1, [RaiderDied] = 1,
  [AllIdle] = 1, [OnTheWayHome] = 1, [RaiderWoke] = 1, [FightBegins] = 1, [Spoils] = 1,
  [Won] = 1, [MonsterBeaten] = 1,
  [38] = 2, [39] = 1,  -- what became of a treasure or an elixir
  [28] = 6, [29] = 6, [30] = 6, [31] = 6,  -- no weapon, axe, pickaxe or sickle: told anew if it still matters
  [55] = 3,  -- a monster was sensed
  [34011] = 6, [34012] = 6, [34013] = 6,  -- a stray spirit beast has come
}
local function tellsOfEvent(message)
  local kind = T.MessageMgr.Instance:GetMessageAttribute(message._AttributID)
  return message._AttributID >= 100000 and kind ~= nil and not kind.IsSys  -- tables of mods have such numbers, too
end
local function forgetOldNews()
  local messages, now, old = T.MessageMgr.Instance, T.World.Instance.TolSecond, {}
  for _, message in pairs(messages.m_mapLevelMsg) do
    local days = DaysOfNews[message._AttributID] or tellsOfEvent(message) and 1
    if days and not message._IsRemove and now - message._Time > days * Day then old[#old + 1] = message end
  end
  for _, message in ipairs(old) do messages:RemoveMessage(message) end
end

local wasFull = false
function News:IsStorageFull()
  local areas = T.AreaMgr.Instance:GetAreas("Storage")
  for i = 0, areas.Count - 1 do
    local free = areas[i]:GetFreeSpaces("")
    if free and free.Count > 0 then return false end
  end
  return areas.Count > 0
end

-- The two goods that take up most cells: the message has room for no more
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
  return T.ScriptTools.ListNames{goods[1], goods[2]}
end

local function tellOfFullStorage()
  local full = News:IsStorageFull()
  if full and not wasFull then
    local area = T.AreaMgr.Instance:GetAreas("Storage")[0]  -- a click on the message leads there
    local goods = whatFillsStorage()
    local most = goods ~= "" and T.TFMgr.Get("：多是{0}", {goods}) or ""  -- all places may only be reserved
    T.MessageMgr.Instance:AddMessage(StorageFull, nil, most, -1, area.m_lisGrids[0])
  elseif wasFull and not full then
    T.MessageMgr.Instance:RemoveMessage(StorageFull)
  end
  wasFull = full
end

-- Not at once: somebody may only be on the way with what fills it.
local fullSince
local function watchStorage(now)
  fullSince = not wasFull and News:IsStorageFull() and (fullSince or now) or nil
  if fullSince and now - fullSince >= Hour then tellOfFullStorage() end
end

-- A ruin is told of until it stands again.
local function tellOfRuin(building)
  if not building.IsPlayerThing or not GMod.Home:IsOnTheMountain() then return end
  local cell = T.GridMgr.Inst:Pos2Grid(building.Pos)
  local ruin = building.map.Things:GetThingAtGrid(cell, T.g_emThingType.Building)
  if ruin and ruin.BuildingState == T.g_emBuildingState.Destroied then
    T.MessageMgr.Instance:AddMessage(Destroyed, {ruin})
  end
end

-- Tells the player when something blocks the place where a building is used: a cook who can't reach the stove never
-- cooks.
local blocked = {}  -- by id, whether it is told of, or Soon: not yet, as what is in the way is to go
local Soon = "soon"
local Goes = {Plant = {"Log", "Cutoff", "Mine"}, Building = {"Dismantle"}}  -- orders for what is in the way
local function isAboutToBeFree(building)
  if building:isClearedByBuilders() then return true end
  for _, cell in pairs(building:GetWorkSpaces()) do
    for kind, orders in pairs(Goes) do
      local thing = building.map.Things:GetThingAtGrid(cell, T.g_emThingType[kind])
      for _, order in ipairs(orders) do
        if thing and thing:CheckCommandSingle(order) then return true end
      end
    end
  end
  return false
end
local function whatBlocks(building)
  local names, known = {}, {}
  for _, place in pairs(building.m_mapWorkSpace) do
    local name = place.ThingLock and place.ThingLock:GetName()
    if name and not known[name] then names[#names + 1], known[name] = name, true end
  end
  return T.TFMgr.Get("（{0}）", {T.ScriptTools.ListNames(names)})
end
local function tellWhetherBlocked(building)
  local isOurs = building.IsPlayerThing and building.def.Name ~= "GuestMat"  -- a guest finds another place
  local now = isOurs and building.AtG and not building:CheckWorkSpaceOK()
  if now and isAboutToBeFree(building) then now = Soon end
  if now == blocked[building.ID] then return end
  if now == true then
    T.MessageMgr.Instance:AddMessage(PlaceBlocked, {building}, whatBlocks(building))
  else
    T.MessageMgr.Instance:RemoveMessage(PlaceBlocked, {building})
  end
  blocked[building.ID] = now
end

local function tellOfBlockedPlaces()
  if not GMod.Home:IsOnTheMountain() then return end
  for _, building in pairs(T.ThingMgr.Instance:GetThingList(T.g_emThingType.Building) or {}) do
    tellWhetherBlocked(building)
  end
end

-- What the player has just planned: a tree may stand where its workers would.
local planned = {}
local function notePlan(area)
  if area.def.Name == "BuildingWorkSpace" then planned[#planned + 1] = area end
end
local function tellOfPlans()
  for _, place in ipairs(planned) do
    local building = place.Building
    if building and building.IsValid then tellWhetherBlocked(building) end
  end
  planned = {}
end

-- What is new can stand in its neighbours' way.
local function tellWhoIsInTheWay(new)
  if not GMod.Home:IsOnTheMountain() then return end
  tellWhetherBlocked(new)
  for _, cell in pairs(new:GetObstacle() or {}) do
    for _, place in pairs(T.AreaMgr.Instance:CheckAreas(cell, "BuildingWorkSpace") or {}) do
      if place.Building then tellWhetherBlocked(place.Building) end
    end
  end
end

-- What is told of trouble goes as soon as the trouble has: a tree was felled, a crop was chosen.
local function ofKind(kind)
  local found = {}
  for _, message in pairs(T.MessageMgr.Instance.m_mapLevelMsg) do
    if message._AttributID == kind and not message._IsRemove then found[#found + 1] = message end
  end
  return found
end

local function forgetFreePlaces()
  for _, message in ipairs(ofKind(PlaceBlocked)) do
    for _, id in pairs(message._ThingID) do
      blocked[id] = T.ThingMgr.Instance:FindThingByID(id) ~= nil
      if not blocked[id] then T.MessageMgr.Instance:RemoveMessage(message) end  -- the building is gone
    end
  end
  for id, isBlocked in pairs(blocked) do
    local building = isBlocked and T.ThingMgr.Instance:FindThingByID(id)
    if building then tellWhetherBlocked(building) end
  end
end

-- Whoever lay senseless was carried off or taken in, or somebody goes to end it.
local function forgetSettledFights()
  for _, message in ipairs(ofKind(Senseless)) do
    local npc = T.ThingMgr.Instance:FindThingByID(message._ThingID[0])
    if not npc or not npc.AtG or npc.IsPlayerThing or npc:CheckCommandSingle("Hunting") then
      T.MessageMgr.Instance:RemoveMessage(message)
    end
  end
end

local Lull = 4 * Hour  -- without a blow, after which it is another fight

-- An attack is told of, and stops the rapid mode, once in a fight. Animals roam, and are bitten day after day.
local struck = {}  -- by the id of who is ours, when the last blow fell
local function forgetAttacks(now)
  for _, message in ipairs(ofKind(Attacked)) do
    local id = message._ThingID[0]
    local npc = T.ThingMgr.Instance:FindThingByID(id)
    local isAnimal = npc and npc.RaceType == T.g_emNpcRaceType.Animal
    if math.abs(now - (struck[id] or message._Time)) >= (isAnimal and 2 * Day or Lull) then
      T.MessageMgr.Instance:RemoveMessage(message)
      struck[id] = nil
    end
  end
end

local function isComingFrom(place)
  local Homeward = 2
  for _, trip in pairs(T.PlacesMgr.Instance.MapExplors) do
    if trip.Place == place and (trip.Stage == Homeward or trip.FightMapStayTime > 0) then return true end
  end
end

-- Immortals are back at once.
local function tellOfWayHome(place)
  if isComingFrom(place) then T.MessageMgr.Instance:AddMessage(OnTheWayHome, nil, nil, -1, 0, 0, place) end
end

local function forgetWayHome()
  for _, message in ipairs(ofKind(OnTheWayHome)) do
    if not isComingFrom(message._Other2) then T.MessageMgr.Instance:RemoveMessage(message) end
  end
end

local function findBareField()
  for _, kind in ipairs{"Plant", "DisciplePlant"} do
    for _, field in pairs(T.AreaMgr.Instance:GetAreas(kind)) do
      if (field.PlantName or "") == "" and field.m_lisGrids.Count > 0 then return field end
    end
  end
end

local function isSown(field)
  for _, cell in pairs(field.m_lisGrids) do
    local crop = field.map.Things:GetThingAtGrid(cell, T.g_emThingType.Plant)
    if crop and crop.def.Name == field.PlantName and crop.IsAlive then return true end
  end
  return false
end

-- Whoever farms may always have something else to do first.
local function findUnsownField()
  for _, field in pairs(T.AreaMgr.Instance:GetAreas("Plant")) do
    if (field.PlantName or "") ~= "" and field.m_lisGrids.Count > 0 and not isSown(field) then return field end
  end
end

-- Not at once: whoever has just marked it out is about to choose.
local idleSince = {}  -- by message
local function tellOfField(message, field, now, patience)
  local isTold, since = #ofKind(message) > 0, idleSince[message] or now
  idleSince[message] = field and since
  if field and not isTold and now - since >= patience then
    T.MessageMgr.Instance:AddMessage(message, nil, nil, -1, field.m_lisGrids[0])
  elseif isTold and not field then
    T.MessageMgr.Instance:RemoveMessage(message)
  end
end

-- Orders wait for ever if nobody does their kind of work: whoever did may have become an inner disciple.
local Needed = {"Build", "Cutoff", "Mine", "Plant", "Cooking", "Smithing", "Sew", "Handwork"}
local function findUndone()
  local tip, undone = T.NpcMgr.Instance:GetWorkTip() or "", {}
  for _, kind in ipairs(Needed) do
    local work = T.g_emBehaviourWorkKind[kind]
    local name = T.GameDefine.GetWorkName(work)
    local waits = T.CommandMgr.Instance:GetWorkTaskCount(work) > 0
    if waits and tip:find("[" .. name .. "]", 1, true) then undone[#undone + 1] = name end
  end
  return T.ScriptTools.ListNames(undone)
end

-- Not at once: the player may be about to choose somebody. Whoever sends the message away isn't told twice.
local undone, undoneSince
local function watchWork(now)
  local found = findUndone()
  if found ~= undone then
    local isTold = #ofKind(NoHands) > 0
    if isTold and undone or found == "" then T.MessageMgr.Instance:RemoveMessage(NoHands) end
    undoneSince = (undone or not isTold) and found ~= "" and now or nil  -- after a load it still stands there
    undone = found
  elseif undoneSince and now - undoneSince >= Hour then
    T.MessageMgr.Instance:AddMessage(NoHands, nil, undone)
    undoneSince = nil
  end
end

-- When all that was ordered is done, people pass their time, and the player may wait for what nobody will do. Meals and
-- sleep neither count nor end it. A sect that has enough isn't told of it every day.
local TellIdleEvery, LongIdle = 2 * Day, 3 * Hour
local Pastimes = {JobFree = true, JobPerformFree = true, JobTalk = true, JobBasePractice = true}
local idleFor, toldOfIdle = 0, -TellIdleEvery
local function watchIdleness(now, passed)
  local workers, idle, Work = 0, 0, T.g_emBehaviourWorkKind
  for _, npc in pairs(T.World.Instance.map.Things:GetPlayerActiveNpcs()) do
    local job = npc.Rank == T.g_emNpcRank.Worker and npc.JobEngine.CurJob
    local isPlanned = job and job.BehaviourWorkKind ~= Work.None
    if isPlanned and job.BehaviourWorkKind ~= Work.Xiulian then
      if #ofKind(AllIdle) > 0 then T.MessageMgr.Instance:RemoveMessage(AllIdle) end
      idleFor = 0
      return
    end
    workers = workers + (job and 1 or 0)
    idle = idle + (job and not isPlanned and Pastimes[job.jobdef.Name] and 1 or 0)
  end
  if workers > 0 and idle == workers then idleFor = idleFor + passed end
  local isExplained = (undone or "") ~= "" or #ofKind(AllIdle) > 0
  if idleFor >= LongIdle and now - toldOfIdle >= TellIdleEvery and not isExplained then
    T.MessageMgr.Instance:AddMessage(AllIdle)
    toldOfIdle = now
  end
end

-- A training ground helps only in the hours that the daily plan leaves for it. Not at once: it is often the first thing
-- that stands, and that is news, too.
function News:TellOfHours(id)
  local ground = T.ThingMgr.Instance:FindThingByID(id)
  if ground and GMod.Home:IsOnTheMountain() then T.MessageMgr.Instance:AddMessage(TimeToPractise, {ground}) end
end

local function noteGround(building)
  if building.def.Name ~= "TrainingGround" or T.SchoolMgr.Instance.Created or not GMod.Home:IsOnTheMountain() then return end
  if T.World.Instance.Warehouse:GetBuildingCount("TrainingGround") < 2 then
    local tell = ("GameMain:GetMod('News'):TellOfHours(%d)"):format(building.ID)
    GameMain:GetMod("_TimeScript"):AddWaitScript(2 * Hour, tell)
  end
end

-- The first foundation of a game is a scene, the later ones are news.
local Festive = 100005  -- an effect
local hasFoundation = false
local function tellOfFirstFoundation(now)
  local news = not hasFoundation and GMod.Home:IsAtHome() and ofKind(FoundationLaid)[1]
  if not news then return end
  hasFoundation = true
  local npc = T.ThingMgr.Instance:FindThingByID(news._ThingID[0])
  local disciples = T.SchoolMgr.Instance:GetSchoolData(T.g_emSchoolData.NumDisciple)
  if not npc or now - news._Time > Hour or disciples > 0 then return end
  world:PlayEffect(Festive, npc.Pos, 5)
  T.MapStoryMgr.Instance:TriggerStorySelection("Story_First_Foundation", npc, "_InNpcStory")
end

local LookEvery, lookedAt = 3, 0  -- seconds
local function lookAround()
  local now = T.World.Instance.TolSecond
  local passed = math.abs(now - lookedAt)
  if passed < LookEvery or not GMod.Home:IsOnTheMountain() then return end
  lookedAt = now
  forgetFreePlaces()
  tellOfPlans()
  forgetSettledFights()
  forgetAttacks(now)
  forgetWayHome()
  tellOfField(BareField, findBareField(), now, Hour)
  tellOfField(UnsownField, #ofKind(NoHands) == 0 and findUnsownField(), now, Day)
  watchStorage(now)
  watchWork(now)
  watchIdleness(now, math.min(passed, 2 * LookEvery))
  tellOfFirstFoundation(now)
end

-- The event comes with every change of somebody's cultivation.
local function tellOfPromotion(npc)
  local since = T.World.Instance.TolSecond - npc.BecomePlayerDiscipleTime
  if since > 0.01 or not npc.IsDisciple or not npc.IsRealPlayerThing or not GMod.Home:IsOnTheMountain() then return end
  local method = npc.Practice.Gong
  if not method then return end
  for _, old in ipairs{FoundationLaid, Promoted} do T.MessageMgr.Instance:RemoveMessage(old, {npc}) end
  T.MessageMgr.Instance:AddMessage(Promoted, {npc}, method.DisplayName)
  world:PlayEffect(Festive, npc.Pos, 5)
end

-- A beast that our people were sent against may only lie senseless. It gets up again, and they have gone home. That of
-- raiders is told at their end; a spirit that lives on the mountain is none of them.
local function isAttackedByUs(beast)
  local Type = T.g_emNpcRaceType
  local raids = beast.EnemyType == T.g_emEnemyType.Attacker and not (beast.IsEliteEnemy and beast.EliteEnemyStayInMap)
  if beast.IsPlayerThing or beast.RaceType ~= Type.Animal and beast.RaceType ~= Type.Monster or beast.IsDeath or
     raids or beast:CheckCommandSingle("Hunting") then
    return false
  end
  local isAttacked, toTheDeath = false, false
  for _, npc in pairs(beast.map.Things:GetPlayerActiveNpcs()) do
    local target = npc.FightBody.IsFighting and npc.FightBody.Target
    if target and target.ID == beast.ID then isAttacked, toTheDeath = true, toTheDeath or npc.AtkMode == 1 end
  end
  return isAttacked, toTheDeath
end

local function tellOfSenselessBeast(npc, falls)
  T.MessageMgr.Instance:RemoveMessage(Senseless, {npc})
  if not falls then return end
  for _, old in ipairs{FightBegins, RaiderWoke} do T.MessageMgr.Instance:RemoveMessage(old, {npc}) end
  local isAttacked, toTheDeath = isAttackedByUs(npc)
  if isAttacked and not toTheDeath and GMod.Home:IsOnTheMountain() then
    T.MessageMgr.Instance:AddMessage(Senseless, {npc})
  end
end

-- Whoever sent somebody against a beast hears where they fight, and can look.
local fights = {}  -- by the beast's id, when it began and when the last blow fell
local function fightWith(beast)
  local fight = fights[beast.ID]
  return fight and math.abs(T.World.Instance.TolSecond - fight.last) < Lull and fight
end

local function noticeBlow(beast, values)
  local striker, now = values[2], T.World.Instance.TolSecond
  if striker and beast.IsPlayerThing then struck[beast.ID] = now end
  if not striker or not striker.IsPlayerThing or beast.IsPlayerThing or not GMod.Home:IsOnTheMountain() then return end
  local fight = fightWith(beast)
  if fight then
    fight.last = now
  elseif isAttackedByUs(beast) then
    fights[beast.ID] = {began = now, last = now}
    T.MessageMgr.Instance:AddMessage(FightBegins, {beast}, striker:GetName())
  end
end

-- Who has beaten it, and how long that took
local function tellOfBeaten(beast)
  local winner = beast.FightBody and T.ThingMgr.Instance:FindThingByID(beast.FightBody.LastHit)
  local fight = fightWith(beast)
  fights[beast.ID] = nil
  T.MessageMgr.Instance:RemoveMessage(FightBegins, {beast})
  if not winner or not winner.IsPlayerThing then
    T.MessageMgr.Instance:AddMessage(MonsterBeaten, nil, beast:GetName(), -1, beast.Key)
    return
  end
  local hours = fight and math.floor((T.World.Instance.TolSecond - fight.began) / Hour + 0.5) or 0
  local news = hours > 1 and "{0}打倒了{1}，前后{2}个钟头" or "{0}打倒了{1}"
  T.MessageMgr.Instance:AddMessage(Won, nil, T.TFMgr.Get(news, {winner:GetName(), beast:GetName(), hours}), -1, beast.Key)
end

local function isRaider(npc) return GMod.Raids:IsRaider(npc) and GMod.Home:IsOnTheMountain() end
-- Great beasts are told of when they are out of the fight, and whoever cultivates when the last blow has fallen: half a
-- day goes by until there is a body.
local lingers = {}  -- by id
local function tellOfDeath(npc)
  T.MessageMgr.Instance:RemoveMessage(RaiderWoke, {npc})
  local isTold = npc.IsCorpse and lingers[npc.ID]
  lingers[npc.ID] = not npc.IsCorpse or nil
  if isTold then return end
  if npc.IsEliteEnemy or not (isRaider(npc) or fightWith(npc)) or npc:CheckCommandSingle("Hunting") then return end
  if not npc.IsSmartRace then return tellOfBeaten(npc) end
  T.MessageMgr.Instance:AddMessage(RaiderDied, nil, npc:GetName(), -1, npc.Key, npc.ID)  -- one for each
end
-- Some are gone before there is a body, as with the map of a fight.
local function whoLingers()
  local ids = {}
  for id in pairs(lingers) do
    local npc = T.ThingMgr.Instance:FindThingByID(id)
    if npc and npc.IsLingering then ids[#ids + 1] = id end
  end
  table.sort(ids)
  return #ids > 0 and " " .. table.concat(ids, " ") or ""
end
local function tellOfWaking(npc)
  if isRaider(npc) then T.MessageMgr.Instance:AddMessage(RaiderWoke, {npc}) end
end

-- What a search brings to light lies on the ground, and may be worth more than the fight.
local searched = {}  -- by the searcher's id, what is told when he is done
local function isWorthMore(a, b)
  local first, second = a.Fabao ~= nil, b.Fabao ~= nil  -- the simplest treasure is worth more than any robe
  if first ~= second then return first end
  return a.Rate > b.Rate or a.Rate == b.Rate and a.ID < b.ID
end
local function noticeSearch(searcher, job, state)
  if job.jobdef.Name ~= "JobSeachNpc" then return end
  local Begun, Done = 0, 1
  if state == Begun then
    local found = {}
    for _, item in pairs(job.CMD.OwnerThing.Equip:GetEquipAll(false, true) or {}) do found[#found + 1] = item end
    table.sort(found, isWorthMore)
    searched[searcher.ID] = {whom = job.CMD.OwnerThing:GetName(), found = found}
    return
  end
  local search = searched[searcher.ID]
  searched[searcher.ID] = nil
  if state ~= Done or not search or #search.found == 0 or not GMod.Home:IsOnTheMountain() then return end
  local names = {}
  for i = 1, math.min(#search.found, 3) do names[i] = search.found[i]:GetName() end
  local news = T.TFMgr.Get("{0}身上搜出{1}", {search.whom, T.ScriptTools.ListNames(names)})
  T.MessageMgr.Instance:AddMessage(Spoils, {search.found[1]}, news)
end

-- Who lacks a tool is no news once there is one for everybody: it is fetched before the next work.
local Lacks = {Item_SysAxe = 29, Item_SysPickaxe = 30, Item_SysSickle = 31}
local function countTools(name)
  local lacking = Lacks[name]
  if not lacking then return end
  local free, who = T.World.Instance.Warehouse:GetItemCount(name), #ofKind(lacking)
  if who > 0 and free >= who then T.MessageMgr.Instance:RemoveMessage(lacking) end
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
    T.MessageMgr.Instance:AddMessage(PoorGround, {best}, nil, best.Practice.Gong.ElementKind - 1)  -- names its post
  end
end

-- Heaven tries whoever was an animal wherever he stands. Left at home he draws those who put out the fires around him,
-- and lightning strikes them down. Whoever hears of it has a day at least to make ready.
local function tellOfTribulations()
  for _, npc in pairs(T.World.Instance.map.Things:GetPlayerActiveNpcs()) do
    local origin = npc.IsRealPlayerThing and npc.AnimalHumanFrom
    if origin and origin.state == 0 and origin.ThunderComing + T.RuntimeVar.Var.ToHumanThunderDelay <= 2 * Day then
      T.MessageMgr.Instance:AddMessage(ThunderGathers, {npc})
    end
  end
end

local isQuiet, isLoaded = false, false  -- saved with small news in the list; loaded, and hasn't gone on yet
local leftPlace  -- from which a party has come back, as isLoaded

function News:OnInit()
  local events = GameMain:GetMod("_Event")
  if (T.GameWatch.Instance.LoadFile or "") == "" and not self.hasBegun then keepSmallNewsQuiet() end
  self.hasBegun = true  -- the scripts may be read again, and the player have chosen
  events:RegisterEvent(T.g_emEvent.DayChange, function()
    if not GMod.Home:IsAtHome() then return end
    tellOfFullStorage()
    tellOfBlockedPlaces()
    tellOfPoorGround()
    tellOfTribulations()
    forgetOldNews()
  end)
  events:RegisterEvent(T.g_emEvent.AreaChange, function(_, values)
    notePlan(values[0])
    if wasFull and GMod.Home:IsAtHome() then tellOfFullStorage() end
  end)
  events:RegisterEvent(T.g_emEvent.RPGDoDeath, function(npc)
    if not npc.IsEliteEnemy or npc.IsPlayerThing or not GMod.Home:IsAtHome() then return end
    tellOfBeaten(npc)
  end)
  for _, event in ipairs{"FightBodyBeHit", "WillFightBodyBeHit"} do  -- the latter while ling shields it
    events:RegisterEvent(T.g_emEvent[event], noticeBlow)
  end
  for _, event in ipairs{"NpcLingering", "NpcDeath"} do events:RegisterEvent(T.g_emEvent[event], tellOfDeath) end
  events:RegisterEvent(T.g_emEvent.NpcHealthStateChanged, function(npc, values)
    tellOfSenselessBeast(npc, values[0] < 0)
    if values[0] > 0 then tellOfWaking(npc) end
  end)
  events:RegisterEvent(T.g_emEvent.JobEvent, function(npc, values) noticeSearch(npc, values[0], values[1]) end)
  events:RegisterEvent(T.g_emEvent.NpcPracticeChange, tellOfPromotion)
  events:RegisterEvent(T.g_emEvent.WarehouseItemChange, function(_, values) countTools(values[0]) end)
  events:RegisterEvent(T.g_emEvent.BuildingBroken, tellOfRuin)
  events:RegisterEvent(T.g_emEvent.BuildingFinished, function(building)
    T.MessageMgr.Instance:RemoveMessage(Destroyed, {building})
    tellWhoIsInTheWay(building)
    noteGround(building)
  end)
end

-- In older saves all news came in windows, and stayed for ever.
function News:OnStep()
  if isLoaded and not isQuiet and GMod.Home:IsOnTheMountain() then
    keepSmallNewsQuiet()
    forgetOldNews()
    T.MessageMgr.Instance:RemoveMessage(StorageFull)  -- told anew in the morning, if it still is
  end
  isLoaded = false
  if leftPlace and GMod.Home:IsOnTheMountain() then tellOfWayHome(leftPlace) end
  leftPlace = nil
  lookAround()
end

function News:OnAfterLoad()
  isLoaded = (T.GameWatch.Instance.LoadFile or "") ~= ""
  leftPlace = T.FightMapMgr.MainMap and T.FightMapMgr.MainMap.FromMap
end
function News:OnSave()
  return "quiet" .. (wasFull and " full" or "") .. (hasFoundation and " foundation" or "") .. whoLingers()
end
function News:OnLoad(text)
  isQuiet, wasFull, hasFoundation = true, text:find("full") ~= nil, text:find("foundation") ~= nil
  for id in text:gmatch("%d+") do lingers[tonumber(id)] = true end
end
