-- After whatever a mod calls or writes, the game can be saved, and a fresh process loads what was saved.
-- later_saves.lua [SHARE SHARES | CLASS ...]     TOLVARAN_LONG=1 tries it in more ways; TOLVARAN_SAVE=FILE: in that game
local T = CS.Tolvaran
local Long = os.getenv("TOLVARAN_LONG")
local Ways = os.getenv("TOLVARAN_WAYS") or Long and "none null number large odd made ended real" or "number"
local AtOnce = tonumber(os.getenv("TOLVARAN_AT_ONCE")) or Long and 30 or 400
local Seconds = 60

local function people() return T.World.Instance.map.Things:GetPlayerActiveNpcs() end
if os.getenv("TOLVARAN_SAVE") then
  game.load(game.adopt(os.getenv("TOLVARAN_SAVE")))
else
  game.new{seed = "valley", size = 96, quiet = true}
  require "village"(5)
end
game.run(20)
local ended = T.ThingMgr.Instance:CallNpc("Human", 0, 1)
T.ThingMgr.Instance:RemoveThing(ended)
game.run(1)
T.LuaMgr.Instance:SetGlobal("ended", ended)
game.living(people()[0])

-- What follows runs as a mod's script.
game.lua(require "script_values")
game.lua[[
  function ways.odd(kind)  -- what no file can hold as it is
    return kind == "text" and "\xff\0\x1b<b>\"}" or kind == "number" and 0 / 0 or ways.number(kind)
  end

  local function change(held, way, element, key)
    local new = ways[way](element)
    if way == "none" then
      held:Clear()
    elseif key then
      for known in pairs(held) do held[known] = new break end
      held[ways[way](key)] = new
    else
      if held.Count > 0 then pcall(function() held[0] = new end) end
      held:Add(new)
    end
  end

  local function write(owner, name, way, kind)
    local container, element, key = kind:match("^(%a+),([^,]+),?(.*)")
    if not container then
      owner[name] = ways[way](kind)
    elseif owner[name] then
      change(owner[name], way, element, key ~= "" and key or nil)
    end
  end

  function try(class, operation, kind, parameters, way)
    if kind == "field" then return write(living[class], operation, way, parameters) end
    if kind == "value" then return write(named(class), operation, way, parameters) end
    local arguments, count = argumentsIn(way, parameters)
    if kind == "static" then return named(class)[operation](table.unpack(arguments, 1, count)) end
    return living[class][operation](living[class], table.unpack(arguments, 1, count))
  end
]]

local cases = {}
for class, operations in require("classes").chosen() do
  local lives = game.lua(("return living[%q] ~= nil"):format(class))
  for operation, kind, parameters in operations:gmatch("(%S+) (%S+) ?([^\n]*)") do
    for way in Ways:gmatch("%a+") do
      if kind ~= "make" and (lives or kind == "static" or kind == "value") then
        cases[#cases + 1] = {
          name = ("%s.%s, with %s"):format(class, operation, way),
          text = ("try(%q, %q, %q, %q, %q)"):format(class, operation, kind, parameters, way),
        }
      end
    end
  end
end

local function apart(run)
  local result = game.apart{seconds = Seconds, goesOn = true, run = function(note)
    local well, why = pcall(run, note)
    if not well then note("failed: " .. tostring(why) .. "\n" .. game.errors()) end
  end}
  return result.note, result.ending
end

-- Nothing if all is well after these cases. A script may leave the game, of which nothing can be saved then.
local function fault(list)
  if #list == 0 then return end
  local note, ending = apart(function(note)
    local function isLeft() return not (game.running() and pcall(game.lua, "")) end
    for i, case in ipairs(list) do
      note(case.name)
      pcall(game.lua, case.text)
      if isLeft() then return note("left: " .. i) end
    end
    note("running")
    pcall(game.run, 1)  -- it may have paused the game
    if isLeft() then return note("left: " .. #list) end
    note("saving")
    local well, save = pcall(game.save, "after")
    if not game.running() then return note("left: " .. #list) end  -- it ends once it has saved by itself
    if not well then error(save, 0) end
    note("saved: " .. save)
  end)
  local left = tonumber(note:match("^left: (%d+)"))
  if left and #list == 1 then return end
  if left then return fault(table.move(list, 1, left - 1, 1, {})) or fault(table.move(list, left + 1, #list, 1, {})) end
  local save = note:match("^saved: (.*)")
  if not save then return note .. " " .. ending end
  note, ending = apart(function(note)
    note("loading")
    game.load(save)
    note("running after loading")
    pcall(game.run, 2)
    note("saving again")
    game.save("again")
    note("well")
  end)
  assert(os.execute(("rm -r '%s'"):format(game.file(save):match("(.*)/%d+/") .. "/" .. save:match("^%d+"))))
  if note ~= "well" then return "loading: " .. note .. " " .. ending end
end

local faults = 0
local function tell(list, why)
  faults = faults + 1
  local names = {}
  for i, case in ipairs(list) do names[i] = case.name end
  print(table.concat(names, "; ") .. ": " .. why)
end

-- Looks for the single ones, or the few that do it together. Whether there are any
local function search(list)
  local why = fault(list)
  if not why then return false end
  if #list == 1 then return tell(list, why) or true end
  local middle = #list // 2
  local first = search(table.move(list, 1, middle, 1, {}))
  local second = search(table.move(list, middle + 1, #list, 1, {}))
  if first or second then return true end
  for i = #list, 1, -1 do
    local others = table.move(list, 1, #list, 1, {})
    table.remove(others, i)
    local still = fault(others)
    if still then list, why = others, still end
  end
  return tell(list, why) or true
end
print(#cases .. " cases")
for from = 1, #cases, AtOnce do search(table.move(cases, from, math.min(from + AtOnce - 1, #cases), 1, {})) end
assert(faults == 0, faults .. " faults")
