-- Every operation that scripts reach, called as a mod may call it: with nil, numbers, objects made on the spot, objects
-- that have ended, and paths that lead out. None ends the program, hangs it, opens a file outside or changes what the
-- player has set for all his games.
-- surface.lua [SHARE SHARES | CLASS ...]     TOLVARAN_LONG=1 tries each with everything
local crowd, saves = require "crowd", require "saves"
local T = CS.Tolvaran
local Seconds = 60  -- for an operation: on a busy machine, the ten of a script take longer

game.new{seed = "valley", size = 96, quiet = true}
crowd.growTo(4)
crowd.area("Storage", 3, 2)
game.run(5)

local outside = os.tmpname()
os.remove(outside)
assert(os.execute("mkdir " .. outside))
saves.write(outside .. "/secret", "return 'secret'")

-- A script may still hold a person who no longer exists.
local ended = T.ThingMgr.Instance:CallNpc("Human", 0, 1)
T.ThingMgr.Instance:RemoveThing(ended)
game.run(1)
T.LuaMgr.Instance:SetGlobal("ended", ended)

-- What follows runs as a mod's script.
game.lua(("sorts = %q"):format(os.getenv("TOLVARAN_SORTS") or "class living made"))
game.lua(("climb, absolute = %q, %q"):format(("../"):rep(20) .. outside:sub(2) .. "/secret", outside .. "/secret"))
game.lua(require "script_values")
game.lua[[
  function ways.path(kind) return kind == "text" and climb or ways.real(kind) end
  function ways.root(kind) return kind == "text" and absolute or ways.real(kind) end

  local function attack(operation, kind, parameters, way, self, isMade)
    local arguments, count = argumentsIn(way, parameters)
    local function call(...) return self[operation](...) end
    if kind == "make" then
      function call(...) return self(...) end
    elseif kind == "value" then  -- of the class
      function call()
        local old = self[operation]
        self[operation] = old
        return old
      end
    elseif kind == "field" then
      function call(_, new)
        local old = self[operation]
        self[operation] = isMade and new or old  -- a script that spoils the game's own values gets what it wants
        return old
      end
    end
    if kind == "own" or kind == "field" then table.insert(arguments, 1, self) end
    for _, result in pairs{pcall(call, table.unpack(arguments, 1, count + 1))} do
      assert(not tostring(result):find("return 'secret'", 1, true), "gives a file outside away")
    end
  end

  -- Another process has neither the threads nor the connection to draw with.
  local draws = {}
  if CS.Tolvaran.Wnd_GameMain and CS.Tolvaran.Wnd_GameMain.HasInstance then
    for name in ("SaveGround UpdateBrushLayer Init LoadSaveData Back2Menu ReLoad"):gmatch("%w+") do draws[name] = true end
  end

  local unfilled = {GetCostCount = true}  -- asks a definition that has no numbers yet

  -- Notes each case before it is tried.
  function attackClass(number, class, operations, from)
    local living, case = living[class], 0
    for operation, kind, parameters in operations:gmatch("(%S+) (%S+) ?([^\n]*)") do
      for way in chosenWays:gmatch("%a+") do
        for who in sorts:gmatch("%a+") do
          case = case + 1
          local self
          if case < from or (who == "class") ~= (kind == "static" or kind == "make" or kind == "value") then
          elseif who == "class" then self = named(class)
          elseif who == "living" then self = living
          elseif who == "gone" then self = class == "Tolvaran.Npc" and ended or nil
          else self = made(class) end
          if self and not draws[operation] and not (unfilled[operation] and who == "made") then
            note(("%d %d %s.%s of a %s one, with %s"):format(number, case, class, operation, who, way))
            attack(operation, kind, parameters, way, self, who == "made")
            CS.Tolvaran.World.Instance.map:KeyVaild(1)  -- an error, if it has ended the game
          end
        end
      end
    end
  end
]]

local Ways = os.getenv("TOLVARAN_WAYS") or
             os.getenv("TOLVARAN_LONG") and "none null number large made ended real path root" or "null number large made path"
game.lua(("chosenWays = %q"):format(Ways))

local classes = {}
for name, operations in require("classes").chosen() do classes[#classes + 1] = {name = name, operations = operations} end

local function settings()
  local player, machine, lines = T.GlobleDataMgr.Instance, T.MyPlayerPrefs.Instance, {}
  for number, values in ipairs{player.Datas, player.Datas_S, player.InputKeyDatas, machine.IntDatas, machine.FloatDatas,
                               machine.StringDatas, T.PlayerDataMgr.Instance.PlayerMiscData.Datas} do
    for name, value in pairs(values) do lines[#lines + 1] = ("%d %s %s"):format(number, name, value) end
  end
  local record = T.GameWatch.Instance.Achievement  -- there is none without windows
  for id, achievement in pairs(record and record.Achievements or {}) do
    if achievement.UnLock then lines[#lines + 1] = "reached " .. id end
  end
  lines[#lines + 1] = "discovered " .. T.AllIllustratedHandMgr.Instance:GetLightenCount(T.IllHandType.None)
  table.sort(lines)
  return table.concat(lines, "\n")
end

local faults, class, case = 0, 1, 1
local function fault(what, how)
  faults = faults + 1
  print(what:gsub("^%d+ %d+ ", "") .. ": " .. how)
end
while class <= #classes do
  local result = game.apart{seconds = Seconds, watched = outside, run = function(note)
    game.living()
    game.lua[[
      living["Tolvaran.Map"] = CS.Tolvaran.World.Instance.map
      living["Tolvaran.Npc"] = living["Tolvaran.Map"].Things:GetPlayerActiveNpcs()[0]
    ]]
    T.LuaMgr.Instance:SetGlobal("note", note)
    local before = settings()
    for i = class, #classes do
      note(i .. " 0 " .. classes[i].name)
      local text = ("attackClass(%d, %q, %q, %d)"):format(i, classes[i].name, classes[i].operations, i == class and case or 1)
      local well, problem = pcall(game.lua, ("assert(load(%q))()"):format(text))  -- what a script has put together
      if not pcall(game.lua, "") then return end  -- a script may leave the game
      -- After a call that took too much time or memory, a new process goes on with the next call.
      if not well and (problem:find("ten seconds") or problem:find("a minute") or problem:find("gigabyte")) then return end
      if not well then error(problem, 0) end
      assert(settings() == before, classes[i].name .. " changes what the player has set")
    end
    note(#classes .. " 1000000")
  end}
  if result.ending ~= "" then fault(result.note, result.ending) end
  if result.touched ~= "" then fault(result.touched, "a file outside was opened") end
  class, case = result.note:match("^(%d+) (%d+)")
  class, case = tonumber(class), tonumber(case) + 1
  if case > 1000000 then break end
end
os.execute("rm -r " .. outside)
assert(faults == 0, faults .. " faults")
