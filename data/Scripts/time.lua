-- Scripts that run after some seconds of the game: GameMain:GetMod("_TimeScript"):AddWaitScript(30, "...")
local Waiting = GameMain:NewMod("_TimeScript")
local waits = {}
local log = CS.Tolvaran.WorldLuaHelper()
local apart = apart or pcall  -- mods that load this file once more don't get it
local Day = 600

-- What a waiting script adds counts for the first script of its chain, and for the file that began it. A script that
-- multiplies itself is ended with all its followers before it delays others; so is a file that never stops adding.
local Most = {first = 5000, file = 50000}  -- waits at once; long texts count for more
local MostLeft = 1000                      -- for modules that aren't there
local taken, ended, asking = {}, {}, nil

-- Each wait knows what was left when all were last looked at. That is done again when the next one is due.
local passed, soonest = 0, math.huge

local function keep(wait)
  soonest = math.min(soonest, wait.left)
  for kind in pairs(Most) do taken[wait[kind]] = (taken[wait[kind]] or 0) + 1 + #wait.text // 10000 end
  waits[#waits + 1] = wait
end

-- Hands all that wait to `use`, which tells whether they go on waiting.
local function sift(use)
  local all = waits
  waits, taken, soonest = {}, {}, math.huge
  for _, wait in ipairs(all) do
    if use(wait) then keep(wait) end
  end
end

local function hasEnded(wait) return ended[wait.first] or ended[wait.file] end

function Waiting:AddWaitScript(seconds, text)
  assert(tonumber(seconds) and type(text) == "string", "seconds and the text of a script are needed")
  local _, place = pcall(error, "", 3)  -- "bell.lua:12: "
  local wait = {left = tonumber(seconds) + passed, text = text, file = tostring(place):gsub(":%d+: $", "") .. ":"}
  wait.first = wait.file .. text:sub(1, 200)
  if asking then wait.first, wait.file = asking.first, asking.file end
  assert(not hasEnded(wait), "this script has been ended")
  keep(wait)
  for kind, most in pairs(Most) do
    if taken[wait[kind]] > most then
      ended[wait[kind]] = true
      sift(function(other) return not hasEnded(other) end)
      error("too many scripts wait at once, and are ended: " .. wait[kind], 0)
    end
  end
end

Waiting.AddWait = Waiting.AddWaitScript

function Waiting:OnStep(dt)
  if next(ended) then ended = {} end
  asking = nil
  passed = passed + dt
  if passed < soonest then return end
  local due, gone = {}, passed
  passed = 0
  sift(function(wait)
    wait.left = wait.left - gone
    if wait.left > 0 then return true end
    due[#due + 1] = wait
  end)
  for _, wait in ipairs(due) do
    local name, module = GameMain.CalledModule(wait.text)
    local script, problem = load(wait.text)
    local well = script
    if hasEnded(wait) then
      well = true
    elseif name and not module then  -- until its mod is switched on again, or its script is mended
      well, problem = wait.isTold, "there is no module " .. name
      wait.isTold, wait.left = true, Day
      keep(wait)
    elseif script then
      asking = wait
      well, problem = apart(script)
      asking = nil
    end
    if not well then log:LogError(wait.file .. " a waiting script: " .. tostring(problem)) end
  end
end

-- Without the letter in front, a text is of an older save, which didn't note whose the waits are.
function Waiting:OnSave()
  if not waits[1] then return nil end
  local parts = {}
  for _, wait in ipairs(waits) do
    parts[#parts + 1] = string.pack("<ds4s4s4", wait.left - passed, wait.text, wait.first, wait.file)
  end
  return "w" .. (table.concat(parts):gsub(".", function(c) return string.format("%02x", c:byte()) end))
end

function Waiting:OnLoad(text)
  local notes = text:sub(1, 1) == "w"
  local bytes = text:sub(notes and 2 or 1):gsub("%x%x", function(hex) return string.char(tonumber(hex, 16)) end)
  local at, left = 1, 0
  waits, taken, passed, soonest = {}, {}, 0, math.huge
  while at <= #bytes do
    local wait = {}
    wait.left, wait.text, at = string.unpack("<ds4", bytes, at)
    wait.first, wait.file = wait.text:sub(1, 200), ""
    if notes then wait.first, wait.file, at = string.unpack("<s4s4", bytes, at) end
    -- After mods were removed, only calls of modules go on waiting: a script of its own could renew itself forever.
    local name, module = GameMain.CalledModule(wait.text)
    if name and not module then left = left + 1 end
    if module or (name and left <= MostLeft) or not (name or MODS_HAVE_GONE) then keep(wait) end
  end
end
