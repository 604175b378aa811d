-- The first week would hold little but waiting for a foundation. Each day brings something to decide, and two of them an
-- errand that takes until the day after next.
local T = CS.Tolvaran
GMod = GMod or {}
local FirstDays = GameMain:NewMod("FirstDays")
GMod.FirstDays = FirstDays

local Hour, Day, Last = 25, 600, 7
local Errands = {"Bridge", "Pilgrims", "Doctor"}
local Promised = 100  -- a message
local Finds = {"Toes", "Hem", "Ladle", "Hearth", "Idle", "Treetop", "Tablet"}

-- Every game has its own days, and the world's random numbers stay as they are.
local function chosen(stories, shift) return stories[(T.World.Instance.GlobleSeed + shift) % #stories + 1] end

local function tellIn(seconds, story)
  GameMain:GetMod("_TimeScript"):AddWaitScript(seconds, ("GMod.FirstDays:Tell(%q)"):format(story))
end

local Apart = 4 * Hour
local function tell(story) return not GMod.Home:HasToldWithin(Apart) and GMod.Home:Tell("Story_First_" .. story) end

-- If nobody is there to talk to, or another story was told just before, it comes an hour later.
function FirstDays:Tell(story)
  if not tell(story) and T.World.Instance.DayCount <= Last then tellIn(Hour, story) end
end

-- Unless somebody has come meanwhile
function FirstDays:FillDay(day)
  if GMod.Home:MayCall() then self:Tell(chosen(Finds, day)) end
end

local Teacher = T.g_emNpcSpecailFlag.TeachFlag
local function findTeacher()
  for _, npc in pairs(T.ThingMgr.Instance.NpcList) do
    if npc:CheckSpecialFlag(Teacher) ~= 0 then return npc end  -- below 0 once he was asked
  end
end

-- He sits where he landed, and makes room for what is built there.
local function letTeacherRise(building)
  local npc = findTeacher()
  if not npc or not npc.AtG then return end
  local there = building.map.Things:GetThingAtGrid(npc.Key, T.g_emThingType.Building)
  local place = there and there.ID == building.ID and building.map:GetWalkableAround(npc.Key, 6, true, 3) or 0
  if place < 1 then return end
  local order = npc:AddCommand("MoveTo", {place})
  npc.JobEngine:BeginJobImmediately(T.JobMgr.Instance:CreateJob("JobMoveTo", order))
end

-- Once there are mats or beds, he unrolls his own, and leaves theirs to the disciples.
local function unrollMat(building)
  local tags = building.TagData
  local isTheirs = tags and tags:CheckTag("Practice", 1, 10000) > 0 and building.def.Name ~= "GuestMat"
  local npc = isTheirs and findTeacher()
  if not npc or npc.MyPractice or not npc.AtG then return end
  local map = npc.map
  local place = map:GetWalkableAround(npc.Key, 6, true, 2)
  if place < 1 or map.Things:GetThingAtGrid(place, T.g_emThingType.Building) then return end
  local mat = T.ThingMgr.Instance:AddBuildingThing(place, "GuestMat", map)
  mat:BuildFinish()
  npc:SetPracticePlace(mat)
end

local function rollUpMat()
  local mats = not findTeacher() and T.World.Instance.map.Things:FindBuildingForName("GuestMat")
  for _, mat in pairs(mats or {}) do T.ThingMgr.Instance:RemoveThing(mat) end
end

-- Whoever points at the promise reads how much is in store.
local Wanted = {"Item_Wood", "Item_HomeFood", "Item_Herb"}
local function tellStore(item)
  if item ~= Wanted[1] and item ~= Wanted[2] and item ~= Wanted[3] then return end
  local messages = T.MessageMgr.Instance
  for _, message in pairs(messages.m_mapLevelMsg) do
    if message._AttributID == Promised and Wanted[message._BranNum + 1] == item then
      local count = T.TFMgr.Get("（现有{0}）", {T.World.Instance.Warehouse:GetItemCount(item)})
      local tip = messages:GetMessageAttribute(Promised)._TipDesc
      message._TipDesc = ("%s%s\n%s"):format(world:GetItemName(item), count, tip)
    end
  end
end

function FirstDays:OnInit()
  GameMain:GetMod("_Event"):RegisterEvent(T.g_emEvent.DayChange, function()
    local day = T.World.Instance.DayCount
    rollUpMat()
    if day == 1 then
      tellIn(8 * Hour, chosen(Errands, 0))
      tellIn(20 * Hour, chosen(Finds, 0))
    elseif day == 2 then
      tellIn(8 * Hour, chosen(Finds, 1))
    elseif day == 4 or day == 6 then
      GameMain:GetMod("_TimeScript"):AddWaitScript(17 * Hour, ("GMod.FirstDays:FillDay(%d)"):format(day))
    elseif day == 5 then
      tellIn(8 * Hour, chosen(Errands, 1))
    end
  end)
  GameMain:GetMod("_Event"):RegisterEvent(T.g_emEvent.BuildingFinished, letTeacherRise)
  GameMain:GetMod("_Event"):RegisterEvent(T.g_emEvent.BuildingFinished, unrollMat)
  GameMain:GetMod("_Event"):RegisterEvent(T.g_emEvent.WarehouseItemChange, function(_, values) tellStore(values[0]) end)
end

-- Where the teacher lands, trees fall. As nobody felled them, their timber lies there forbidden: it is free to take.
local Reach, hasLanded = 7, false
local function findFallenTrees()
  if hasLanded or T.World.Instance.DayCount > 1 then return end
  local npc = findTeacher()
  if not npc then return end
  hasLanded = true
  for _, item in pairs(T.ThingMgr.Instance:GetThingList(T.g_emThingType.Item)) do
    local near = item.IsValid and item.AtG and T.GridMgr.Inst:Distance(item.Key, npc.Key) <= Reach
    if near and not item.BeFound then item:FoundMe() end
  end
end

-- On the first evening he offers to let time pass faster, before the first night with nothing to see but sleepers.
local Dusk, wasDay = 20 * Hour, false
local function tellOfSpeed()
  local world = T.World.Instance
  local isDay = world.DayCount == 0 and world.DaySecond < Dusk
  if wasDay and not isDay and T.GameMain.MaxSpeed <= 3 and findTeacher() then GMod.Home:Tell("Story_First_Evening") end
  wasDay = isDay
end

-- With mods, or in a loaded game, no script changes the player's settings: then he only tells where they are.
function FirstDays:MayTurnSky()
  local mods = T.ModsMgr.Instance.Mods
  return not mods or mods.Count == 0
end

function FirstDays:TurnSky(me)
  if me.test then return true end
  if not self:MayTurnSky() then return false end
  local player = T.GlobleDataMgr.Instance
  player:SetInt("MaxSpeed", 2)
  player:SetInt("OpenTopSpeedMode", 1)
  if T.GameMain.MaxSpeed < 5 or player:GetInt("OpenTopSpeedMode", 0) < 1 then return false end
  T.MainManager.Instance:ChangeSpeed(T.GameMain.MaxSpeed)
  return true
end

function FirstDays:OnStep()
  findFallenTrees()
  tellOfSpeed()
end

local function comeIn(seconds, errand)
  GameMain:GetMod("_TimeScript"):AddWaitScript(seconds, ("GMod.FirstDays:Return(%q)"):format(errand))
end

-- The promise stands among the messages until somebody comes for what it names.
function FirstDays:List(place)
  local day = tostring(T.World.Instance.DayCount + 3)
  T.MessageMgr.Instance:AddMessage(Promised, nil, day, place - 1, 0, 0, nil, nil, true)
  tellStore(Wanted[place])
end

function FirstDays:Promise(me, errand)
  if me.test then return end
  comeIn(2 * Day, errand)
  for i, name in ipairs(Errands) do
    if name == errand then  -- once the story is closed, which it would cover
      GameMain:GetMod("_TimeScript"):AddWaitScript(1, ("GMod.FirstDays:List(%d)"):format(i))
    end
  end
end

-- The visitor, too, tries again an hour later.
function FirstDays:Return(errand)
  if not tell(errand .. "Back") then return comeIn(Hour, errand) end
  T.MessageMgr.Instance:RemoveMessage(Promised)
end
