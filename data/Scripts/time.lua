-- Scripts that run after some seconds of the game: GameMain:GetMod("_TimeScript"):AddWaitScript(30, "...")
local Waiting = GameMain:NewMod("_TimeScript")
local waits = {}
local log, RuntimeVar = CS.Tolvaran.WorldLuaHelper(), CS.Tolvaran.RuntimeVar
local apart = apart or pcall  -- mods that load this file once more get none of these
local modAtWork, runFor = MOD_AT_WORK or function() end, RUN_FOR or function() end
local isKnown, mayBeOf, moduleIn = IS_KNOWN or function() end, MAY_BE_OF or function() end, GameMain.CalledModule
local hasLeft, isModAtWork = HAS_LEFT or function() end, IS_MOD_AT_WORK or function() end
local bearerAtWork, runAsBearer = BEARER_AT_WORK or function() end, RUN_AS_BEARER or function() end
local Day = 600

-- What a waiting script adds counts for the first script of its chain, and for the file that began it. A script that
-- multiplies itself is ended with all its followers before it delays others; so is a file that never stops adding.
local Most = {first = 5000, file = 50000}  -- waits at once; long texts count for more
local taken, ended, asking = {}, {}, nil

-- What the save has brought, by its first script: like any other, unless the start asks for the same once more
local ofSave = {}

-- A mod's start plans once more what the save has brought. Where both lines would wait for the same, the sooner wait is
-- enough, and goes on as neither. By line, first script and text.
local Others = {save = "start", start = "save"}
local lines = {}

local function listOf(wait, line)
  local ofLine = lines[line]
  local ofFirst = ofLine[wait.first] or {}
  ofLine[wait.first], ofFirst[wait.text] = ofFirst, ofFirst[wait.text] or {}
  return ofFirst[wait.text]
end

-- What shall come sooner than the other does so: a start may ask for what shows a button, and then comes once a day.
local function joinsOther(wait)
  local others = wait.line and listOf(wait, Others[wait.line]) or {}
  for i, other in ipairs(others) do
    if other.left <= wait.left then
      table.remove(others, i).line = nil
      return true
    end
  end
end

-- Each save holds all texts that wait. If they get too long together, the file that has the most of them is ended.
local MostLetters = 10000000
local letters, allLetters = {}, 0

local AfterTrespass = "CS.Tolvaran.FightMapMgr.Instance:NoOpenBorderAttack()"
local function calledModule(text)
  if text == AfterTrespass then return nil, nil, true end  -- the game's, though no module has it
  return moduleIn(text)
end

-- What a repair lets wait ends where the service that it came from is no longer used.
local OfRepairs = "repairs from "

-- Modules and mods that aren't there: those whose scripts the log has told of, and those of whose scripts some didn't fit
local told, lost = {}, {}

-- Until its mod is switched on again, or its script is mended
local function awaited(wait)
  local name, module = calledModule(wait.text)
  return name and not module and "module " .. name or hasLeft(wait.mod) and "mod " .. wait.mod or nil
end

-- Each wait knows what was left when all were last looked at. That is done again when the next one is due.
local passed, soonest, clock = 0, math.huge, 0

local function sizeOf(wait) return 1 + #wait.text // 10000 end

local function keep(wait)
  soonest = math.min(soonest, wait.left)
  for kind in pairs(Most) do taken[wait[kind]] = (taken[wait[kind]] or 0) + sizeOf(wait) end
  letters[wait.file], allLetters = (letters[wait.file] or 0) + #wait.text, allLetters + #wait.text
  waits[#waits + 1] = wait
  if wait.line then table.insert(listOf(wait, wait.line), wait) end
end

local function empty()
  waits, taken, letters, allLetters, soonest, lines = {}, {}, {}, 0, math.huge, {save = {}, start = {}}
end
empty()

-- Whoever counts on writes another number into the same script each time.
local function formOf(text) return (text:gsub("%-?%d[%d.]*", "#")) end
local function countsOn(text, former)
  return former ~= nil and former ~= text and formOf(former) == formOf(text)
end

-- What a line of the save has run since it was loaded, also by its form
local MostPast = 100
local function notePast(wait)
  local past = wait.line == "save" and wait.past
  if not past then return end
  for _, known in ipairs{formOf(wait.text), wait.text} do
    if not past[known] and (past[1] or 0) < MostPast then past[known], past[1] = true, (past[1] or 0) + 1 end
  end
end

-- The next start plans it once more. If it were saved beside the line that goes on, nobody could tell the two apart. But
-- what the save's line neither waits for nor has run is something else: of two guests, one may have been invited before.
local function isPlannedAnew(wait)
  if wait.line ~= "start" then return false end
  local isFirst = wait.first == wait.file .. wait.text:sub(1, 200)
  for text, formers in pairs(lines.save[wait.first] or {}) do
    for _, former in ipairs(formers) do
      if isFirst or text == wait.text or former.past[wait.text] then return true end
      if wait.counts and (countsOn(text, wait.text) or former.past[formOf(wait.text)]) then return true end
    end
  end
end

-- Hands all that wait to `use`, which tells whether they go on waiting.
local function sift(use)
  local all = waits
  empty()
  for _, wait in ipairs(all) do
    if use(wait) then keep(wait) end
  end
end

local function hasEnded(wait) return ended[wait.first] or ended[wait.file] end

local function stop(name)
  ended[name] = true
  sift(function(wait) return not hasEnded(wait) end)
  return "too many scripts wait at once, or too long ones, and are ended: " .. name
end

-- What a thing or an effect has changed has ended without its script: what that would take back later ends, too.
function Waiting:OnBearerEnd(bearer)
  if bearer == "" then return end
  local atWork = bearerAtWork()
  sift(function(wait)
    runAsBearer(wait.bearer)  -- which may have passed its class on
    return wait.bearer ~= bearer and bearerAtWork() ~= bearer
  end)
  runAsBearer(atWork)
end

local function wordiest()
  local most
  for file, count in pairs(letters) do
    if not most or count > letters[most] then most = file end
  end
  return most
end

local function isGamesFile(file) return file:find("^Scripts/") ~= nil end
-- A longer text comes from a mod that can't be seen, as it has called the game's script by a "return".
local LongestOfGame = 1000

function Waiting:AddWaitScript(seconds, text)
  seconds = tonumber(seconds)
  assert(seconds and type(text) == "string", "seconds and the text of a script are needed")
  assert(math.abs(seconds) < math.huge, "so many seconds never pass")
  local _, place = pcall(error, "", 3)  -- "bell.lua:12: "
  local mod, file = modAtWork(text) or "", tostring(place):gsub(":%d+: $", "") .. ":"
  if file:find("^%[string ") then file = "[string]:" end  -- scripts made by scripts count together
  -- What a mod plans through one of the game's own scripts is the mod's.
  if isGamesFile(file) and isModAtWork() then file = (mod == "" and "mods" or mod) .. ":" end
  assert(#text <= LongestOfGame or not isGamesFile(file), "this text is too long to wait")
  if REPAIRING_FROM then file = OfRepairs .. REPAIRING_FROM .. ":" end
  local wait = {left = seconds + passed, text = text, file = file, mod = mod, isSure = true}
  wait.first = wait.file .. text:sub(1, 200)
  if asking then
    wait.first, wait.file = asking.first, asking.file
    if wait.mod == "" then wait.mod, wait.isSure = asking.mod, false end
  end
  wait.isOfStart, wait.bearer = RuntimeVar.Var.SetsAnew, bearerAtWork()  -- as what asks for it
  if wait.isOfStart then
    for _, former in ipairs(ofSave[wait.first] or {}) do former.isOfStart = true end
    ofSave[wait.first] = nil
  end
  assert(not hasEnded(wait), "this script has been ended")
  if asking then
    wait.line, wait.past, wait.before = asking.line, asking.past, asking.text
    wait.counts = countsOn(text, asking.text) or countsOn(text, asking.before)
  elseif wait.isOfStart then
    wait.line = "start"
  end
  if joinsOther(wait) then return end
  keep(wait)
  for kind, most in pairs(Most) do
    if taken[wait[kind]] > most then error(stop(wait[kind]), 0) end
  end
  if allLetters > MostLetters then
    local why = stop(wordiest())
    if hasEnded(wait) then error(why, 0) end
    log:LogError(why)
  end
end

Waiting.AddWait = Waiting.AddWaitScript

function Waiting:OnStep(dt)
  if next(ended) then ended = {} end
  asking = nil
  passed, clock = passed + dt, clock + dt
  if passed < soonest then return end
  local due, gone = {}, passed
  passed = 0
  sift(function(wait)
    wait.left = wait.left - gone
    if wait.left > 0 then return true end
    due[#due + 1] = wait
  end)
  for i, wait in ipairs(due) do
    local _, _, isOfGame = calledModule(wait.text)
    local script, problem = load(wait.text)
    local well, isRetired, missing = script, false, awaited(wait)
    if hasEnded(wait) then
      well = true
    elseif missing then
      well, problem = told[missing], "there is no " .. missing
      told[missing], wait.left = true, Day - clock % Day  -- together: each time all waits are looked at
      wait.isOverdue = true
      keep(wait)
    elseif script then
      asking, RuntimeVar.Var.SetsAnew = wait, wait.isOfStart == true
      notePast(wait)
      -- The game lets only calls of its own modules wait. Anything else is a mod's, whether that is known or not.
      local isGames = wait.mod == "" and isOfGame
      runFor(script, wait.isSure and wait.mod or "", isGames, wait.file)
      runAsBearer(wait.bearer)
      well, problem, isRetired = apart(function() return script() end)  -- whoever the text calls answers for it
      runAsBearer("")
      runFor(nil, "", false, "")
      asking, RuntimeVar.Var.SetsAnew = nil, false
    end
    if not well then log:LogError(wait.file .. " a waiting script: " .. tostring(problem)) end
    if not well and isRetired then
      -- A script that never ended is ended with all that it has left to wait: each would run as long once more. The
      -- others that are due run in the next step.
      for k = i + 1, #due do
        due[k].left = 0
        keep(due[k])
      end
      stop(wait.first)
      return
    end
  end
end

-- Maps of adventures are passed on. None has waits: they would be of a mod that its maker plays with, and no player has.
local function isInMap()
  local mode, Mode = CS.Tolvaran.GameWatch.Instance.Mode, CS.Tolvaran.g_emGameMode
  return mode == Mode.EditorRPG or mode == Mode.RPG and CS.Tolvaran.WorldMgr.Instance.IsLoading
end

-- The letter in front tells what is noted of each. Older saves have another, or none: "m" is without bearers, "w" also
-- without mods.
function Waiting:OnSave()
  if not waits[1] or isInMap() then return nil end
  local parts, hex = {}, {}
  for byte = 0, 255 do hex[string.char(byte)] = string.format("%02x", byte) end
  for _, wait in ipairs(waits) do
    if not isPlannedAnew(wait) then
      local left = wait.isOverdue and 0 or wait.left - passed  -- its module may be back in the next game
      local bearer = type(wait.bearer) == "userdata" and tostring(wait.bearer.ID) or wait.bearer or ""
      parts[#parts + 1] = string.pack("<ds4s4s4s4s4", left, wait.text, wait.first, wait.file, wait.mod, bearer)
    end
  end
  return "t" .. (table.concat(parts):gsub(".", hex))
end

-- The game's own first
local function isBefore(a, b)
  local isGames = isGamesFile(a.file)
  if isGames ~= isGamesFile(b.file) then return isGames end
  return a.left < b.left
end

-- A save may come from somebody else, and say what it likes. Where one of its mods is missing, or none is on, a script
-- could ask for itself again for ever. So only these go on waiting:
-- - what waits for its mod, and doesn't run before;
-- - what the noted mod may have put together (isSure);
-- - calls of modules, which do no more than these offer;
-- - what stands in a file of the game, of a mod or of a repair.
-- Where a mod is missing, calls of the game's own modules could bring enemies for years. The game has a few at a time, so
-- its own and the next ones are enough.
local MostOfGame = 30
local MostSought = 200  -- each is looked for in all files
local function withoutStrangers(all)
  local ofGame, kept, known, sought, isTold = {}, {}, {}, 0, {}
  for _, wait in ipairs(all) do
    local name, _, isOfGame = calledModule(wait.text)
    local form = wait.text:gsub("%f[%w_]%d+", "0")  -- numbers may be filled in
    local isOurs = name or isOfGame or wait.isSure or awaited(wait)
    if not isOurs and known[form] == nil then
      known[form], sought = sought < MostSought and isKnown(wait.text), sought + 1
    end
    if isOfGame and ARE_MODS_GONE and not awaited(wait) then
      ofGame[#ofGame + 1] = wait
    elseif isOurs or known[form] then
      kept[#kept + 1] = wait
    elseif not isTold[wait.file] then
      log:LogError(wait.file .. " its waiting scripts have ended: no mod that is on has them")
      isTold[wait.file] = true
    end
  end
  if #ofGame > MostOfGame then table.sort(ofGame, isBefore) end
  return table.move(ofGame, 1, MostOfGame, #kept + 1, kept)
end

function Waiting:OnLoad(text)
  if isInMap() then return end
  local notes = text:match("^[wmt]")
  local bytes = text:sub(notes and 2 or 1):gsub("%x%x", function(hex) return string.char(tonumber(hex, 16)) end)
  local all, at, left = {}, 1, 0
  local service = (REPAIRS_FROM or "") ~= "" and OfRepairs .. REPAIRS_FROM .. ":"
  pcall(function()  -- as far as it can be read: another script may have written it
    while at <= #bytes do
      local wait = {mod = ""}
      wait.left, wait.text, at = string.unpack("<ds4", bytes, at)
      wait.first, wait.file = wait.text:sub(1, 200), ""
      if notes then wait.first, wait.file, at = string.unpack("<s4s4", bytes, at) end
      if notes == "m" or notes == "t" then wait.mod, at = string.unpack("<s4", bytes, at) end
      if notes == "t" then wait.bearer, at = string.unpack("<s4", bytes, at) end
      local isLeft = wait.file:sub(1, #OfRepairs) == OfRepairs and wait.file ~= service
      if wait.left == wait.left and not isLeft then all[#all + 1] = wait end  -- a number
    end
  end)
  empty()
  passed, lost, ofSave = 0, {}, {}
  for _, wait in ipairs(all) do
    wait.mod = CS.Tolvaran.ModsMgr.NameNow(wait.mod)
    wait.isSure = mayBeOf(wait.mod, wait.text)
  end
  if ARE_MODS_GONE or not ARE_AUTHORS_HERE then all = withoutStrangers(all) end
  -- A mod that is back finds all that it may have had; those that never come back don't fill the save.
  for _, wait in ipairs(all) do
    local missing = awaited(wait)
    if missing then left = left + sizeOf(wait) end
    if missing and left > Most.file then
      lost[missing:match(" (.*)")] = true
    else
      wait.line, wait.past = "save", {}
      keep(wait)
      ofSave[wait.first] = ofSave[wait.first] or {}
      table.insert(ofSave[wait.first], wait)
    end
  end
end

function Waiting:OnInit()
  local names = {}
  for name in pairs(lost) do names[#names + 1] = name end
  lost = {}
  if not names[1] then return end
  table.sort(names)
  local text = "以下模组没有启用，它们安排在以后的事太多，有一部分已经丢失。若覆盖此存档，就再也找不回来：\n{0}"
  world:ShowMsgBox(CS.Tolvaran.TFMgr.Get(text, {table.concat(names, "\n")}))
end
