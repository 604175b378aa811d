-- Strong disciples draw strong enemies. A sect with a golden core that no raid has troubled for some days is challenged.
-- Whoever comes is a match for those who were at home then, but comes two days later: others can be called back.
local T = CS.Tolvaran
GMod = GMod or {}
local Rivals = GameMain:NewMod("Rivals")
GMod.Rivals = Rivals

local Hour, Day, Morning, Evening = 25, 600, 230, 500
local Earliest, Lull, LongestLull, Notice = 60, 5, 7, 2  -- days
local Challenges = {  -- and who comes if they are accepted
  {"Letter", "Band"}, {"Sword", "One"}, {"Deed", "Band"}, {"Invitation", "Beasts"}, {"Light", "Band"},
  {"Obituary", "Band"}, {"Apprentice", "One"},
}

local function today() return T.World.Instance.DayCount end

-- Every game has its own days, and peaceful visitors have theirs. In quiet games challengers wait twice as long.
local function isDue()
  if not GMod.Home:IsAtHome() or today() < Earliest or GMod.Peers:IsExpected(today()) then return false end
  local pace = math.max(T.GameEventMgr.Instance:GetCurDriver().AverageTimePerEvent, 1)  -- 2 in quiet games
  local lull, isDay = GMod.Raids:DaysSincePlanned(), (T.World.Instance.GlobleSeed + today() * 7103) % 100 < 40
  return lull >= LongestLull * pace or lull >= Lull * pace and isDay
end

function Rivals:OnInit()
  GameMain:GetMod("_Event"):RegisterEvent(T.g_emEvent.DayChange, function()
    if isDue() then GameMain:GetMod("_TimeScript"):AddWaitScript(Morning, "GMod.Rivals:Challenge()") end
  end)
end

local told = 0  -- challenges: none comes again before all others have
function Rivals:OnSave() return told > 0 and tostring(told) or nil end
function Rivals:OnLoad(text) told = math.tointeger(tonumber(text)) or 0 end

local silence  -- who comes unless somebody answers; a load in between lets it pass
function Rivals:Challenge()
  if not isDue() or T.World.Instance.DaySecond > Evening then return end
  local npc, later = GMod.Home:MayCall() and not GMod.Raids:IsOn() and GMod.Peers:Host(), GameMain:GetMod("_TimeScript")
  if not npc then return later:AddWaitScript(Hour, "GMod.Rivals:Challenge()") end
  told = told + 1
  local story, who = table.unpack(Challenges[(told + T.World.Instance.GlobleSeed) % #Challenges + 1])
  local function answer() silence = nil end
  silence = who
  GMod.Raids:PlanRival()
  later:AddWaitScript(1, "GMod.Rivals:HearSilence()")  -- no time passes while a story is open
  T.MapStoryMgr.Instance:TriggerStorySelection("Story_Rival_" .. story, npc, "_InNpcStory", nil, answer)
end

-- The second best stage at home: beside a single master all others are easy prey.
local function strengthAtHome()
  local first, second = 0, 0
  for _, npc in pairs(T.World.Instance.map.Things:GetPlayerActiveNpcs()) do
    local fights = npc.IsDisciple and npc.CanDoAction and not T.PlacesMgr.Instance:CheckNpcExplore(npc)
    local stage = fights and npc.Practice.LogicStage or 0
    if stage > first then first, second = stage, first elseif stage > second then second = stage end
  end
  return second
end

local function strikeIn(delay, who, strength)
  GameMain:GetMod("_TimeScript"):AddWaitScript(delay, ("GMod.Rivals:Strike(%q, %d)"):format(who, strength))
end

local function expect(who) strikeIn(Notice * Day, who, strengthAtHome()) end

function Rivals:Expect(me, who)
  if not me.test then expect(who) end
end

-- Otherwise nobody would pay them.
local TakenForYes = 10335  -- an event
function Rivals:HearSilence()
  if not silence then return end
  expect(silence)
  silence = nil
  T.GameEventMgr.Instance:TriggerEvent(TakenForYes)
end

-- People are a stage below that and three, or one alone and a stage above. Stronger ones strike down whoever doesn't
-- cultivate before anybody can help, while beasts are only hard to beat.
local Gather, Patience = 60, 40  -- seconds before they strike, and until they have had enough
local function sendPeople(stage, count)
  local map, Any, Plain = T.World.Instance.map, T.g_emThingDir.None, T.g_emNpcRichLable.Normal
  local budget = count * T.GameDefine.GetNpcGongPower(stage)
  return map:AddEnemyAtSide("Human", Any, stage + 1, Plain, Gather, Patience, budget, 0, "E")
end

local function sendBeasts(strength)
  local map, Any = T.World.Instance.map, T.g_emThingDir.None
  local came = T.NpcMgr.Instance:CreateEliteEnemysAtSide("", Any, map, 2, strength, 0, -1, "Monster_Hoard")
  return came and came.Count > 0
end

local Came, BeastsCame = 10333, 10334  -- events
local arrivals = {
  Band = function(strength) return sendPeople(math.max(strength - 1, 1), 3) and Came end,
  One = function(strength) return sendPeople(strength + 1, 1) and Came end,
  Beasts = function(strength) return sendBeasts(strength + 4) and BeastsCame end,
}

-- Not every side of the mountain lets them in, and they keep away from other raids. If the best have left, the others are
-- spared the worst.
function Rivals:Strike(who, strength)
  local mayCome = GMod.Home:IsAtHome() and not GMod.Raids:IsOn() and GMod.Raids:DaysSinceLast() >= Notice
  local news = mayCome and arrivals[who](math.min(strength, strengthAtHome()))
  if not news then return strikeIn(Hour, who, strength) end
  T.GameEventMgr.Instance:TriggerEvent(news)
  T.TreasureBookMgr.Instance:AddCount(T.g_emTreasureBookCountKind.Special, 1, {"Rival"})
end
