-- Scripts that run after some seconds of the game: GameMain:GetMod("_TimeScript"):AddWaitScript(30, "...")
local Waiting = GameMain:NewMod("_TimeScript")
local waits = {}
local log = CS.Tolvaran.WorldLuaHelper()
local apart = apart or pcall  -- mods that load this file once more don't get it

function Waiting:AddWaitScript(seconds, text)
  assert(tonumber(seconds) and type(text) == "string", "seconds and the text of a script are needed")
  waits[#waits + 1] = {left = tonumber(seconds), text = text}
end

Waiting.AddWait = Waiting.AddWaitScript

function Waiting:OnStep(dt)
  local due = {}
  for i = #waits, 1, -1 do
    waits[i].left = waits[i].left - dt
    if waits[i].left <= 0 then table.insert(due, 1, table.remove(waits, i)) end
  end
  for _, wait in ipairs(due) do
    local script, problem = load(wait.text)
    local well = script
    if script then well, problem = apart(script) end
    if not well then log:LogError("a waiting script: " .. tostring(problem)) end
  end
end

function Waiting:OnSave()
  if not waits[1] then return nil end
  local parts = {}
  for _, wait in ipairs(waits) do parts[#parts + 1] = string.pack("<ds4", wait.left, wait.text) end
  return (table.concat(parts):gsub(".", function(c) return string.format("%02x", c:byte()) end))
end

function Waiting:OnLoad(text)
  local bytes = text:gsub("%x%x", function(hex) return string.char(tonumber(hex, 16)) end)
  local at = 1
  waits = {}
  while at <= #bytes do
    local left, script
    left, script, at = string.unpack("<ds4", bytes, at)
    waits[#waits + 1] = {left = left, text = script}
  end
end
