-- Nights would be long: those who sleep dream, now and then of something to decide.
local T = CS.Tolvaran
GMod = GMod or {}
local Nights = GameMain:NewMod("Nights")
GMod.Nights = Nights

local Hour = 25
local Hours = {0.5, 1.4, 2.3, 3.5, 22.8, 23.6}  -- of the small dreams
local Dreams = {"Stairs", "Master", "Fish", "Flight"}
local FirstDream = 3  -- the day; those before it have stories enough

-- Every game has its own nights.
local function isDreaming(day)
  return day == FirstDream or day > FirstDream and (T.World.Instance.GlobleSeed + day * 6271) % 100 < 18
end

local function findSleeper(turn)
  local sleepers = {}
  for _, npc in pairs(T.World.Instance.map.Things:GetPlayerActiveNpcs()) do
    if npc.IsSleeping and npc.IsSmartRace then sleepers[#sleepers + 1] = npc end
  end
  return sleepers[turn % math.max(#sleepers, 1) + 1]
end

function Nights:Dream(turn)
  local sleeper = GMod.Home:IsAtHome() and findSleeper(turn)
  if sleeper then T.NpcMgr.Instance:TriggerNpcStory("Dream", sleeper) end
end

function Nights:DreamOf(story)
  local sleeper = GMod.Home:MayCall() and findSleeper(T.World.Instance.DayCount)
  if sleeper then T.MapStoryMgr.Instance:TriggerStorySelection("Story_Dream_" .. story, sleeper, "_InNpcStory") end
end

function Nights:OnInit()
  GameMain:GetMod("_Event"):RegisterEvent(T.g_emEvent.DayChange, function()
    if not GMod.Home:IsAtHome() then return end
    local day, later = T.World.Instance.DayCount, GameMain:GetMod("_TimeScript")
    for i, hour in ipairs(Hours) do later:AddWaitScript(hour * Hour, ("GMod.Nights:Dream(%d)"):format(day + i)) end
    if isDreaming(day) then
      local dream = Dreams[(T.World.Instance.GlobleSeed + day) % #Dreams + 1]
      later:AddWaitScript(3 * Hour, ("GMod.Nights:DreamOf(%q)"):format(dream))
    end
  end)
end
