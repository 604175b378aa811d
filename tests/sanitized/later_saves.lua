-- After whatever a mod calls or writes, the game can be saved, and a fresh process loads what was saved.
-- later_saves.lua [SHARE SHARES | CLASS ...]     TOLVARAN_LONG=1 tries it in more ways; TOLVARAN_SAVE=FILE: in that game
local T = CS.Tolvaran
local Long = os.getenv("TOLVARAN_LONG")
local Ways = os.getenv("TOLVARAN_WAYS") or Long and "none null number large odd made ended real" or "number"
local AtOnce = tonumber(os.getenv("TOLVARAN_AT_ONCE")) or Long and 30 or 200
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
game.lua(require "values")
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

local share, shares = tonumber(arg.Count == 2 and arg[0]), tonumber(arg.Count == 2 and arg[1])
local function isChosen(class, number)
  if share then return number % shares == share end
  for _, name in pairs(arg) do
    if name == class then return true end
  end
  return arg.Count == 0
end

local cases, number = {}, 0
for class, operations in game.surface():gmatch("class (%S+)\n(.-)\n\n") do
  number = number + 1
  local lives = game.lua(("return living[%q] ~= nil"):format(class))
  for operation, kind, parameters in operations:gmatch("(%S+) (%S+) ?([^\n]*)") do
    for way in Ways:gmatch("%a+") do
      if isChosen(class, number) and kind ~= "make" and (lives or kind == "static" or kind == "value") then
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

-- Nothing if all is well after these. A script may leave the game, of which nothing can be saved then.
local function fault(from, to)
  if from > to then return end
  local note, ending = apart(function(note)
    local function isLeft() return not (game.running() and pcall(game.lua, "")) end
    for i = from, to do
      note(cases[i].name)
      pcall(game.lua, cases[i].text)
      if isLeft() then return note("left: " .. i) end
    end
    note("running")
    pcall(game.run, 1)  -- it may have paused the game
    if isLeft() then return note("left: " .. to) end
    note("saving")
    note("saved: " .. game.save("after"))
  end)
  local left = tonumber(note:match("^left: (%d+)"))
  if left and from < to then return fault(from, left - 1) or fault(left + 1, to) end
  if left then return end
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
local function tell(from, to, why)
  faults = faults + 1
  print(("%s%s: %s"):format(cases[from].name, to > from and " to " .. cases[to].name or "", why))
  return 1
end

-- Looks for the single ones. Gives the number that it found.
local function search(from, to)
  local why = fault(from, to)
  if not why then return 0 end
  if from == to then return tell(from, to, why) end
  local middle = (from + to) // 2
  local found = search(from, middle) + search(middle + 1, to)
  if found == 0 then return tell(from, to, why) end
  return found
end
print(#cases .. " cases")
for from = 1, #cases, AtOnce do search(from, math.min(from + AtOnce - 1, #cases)) end
assert(faults == 0, faults .. " faults")
