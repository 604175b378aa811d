-- What happens in the game, for scripts: GameMain:GetMod("_Event"):RegisterEvent(id, function(thing, values) ... end)
local Events = GameMain:NewMod("_Event")
Events.listeners = Events.listeners or {}  -- they stay when the scripts are read again
local listeners = Events.listeners
local log = CS.Tolvaran.WorldLuaHelper()
-- The game offers three operations to its own scripts alone. Where a mod loads this file once more, others stand in.
local apart = apart or pcall
local bearerAtWork, runAsBearer = BEARER_AT_WORK or function() end, RUN_AS_BEARER or function() end

-- To one event, from one line of a mod: a handler may register itself anew without end. The game's own always listen.
local MOST = 1000
Events.places = Events.places or setmetatable({}, {__mode = "k"})  -- of each handler
local places = Events.places
Events.ofStart = Events.ofStart or setmetatable({}, {__mode = "k"})  -- handlers that modules register as they begin
Events.bearers = Events.bearers or setmetatable({}, {__mode = "k"})  -- whose class registered a handler
local bearers = Events.bearers
local ofStart, isBeginning = Events.ofStart, GameMain.IsBeginning or function() end

local function nameOf(id)
  for name, value in next, CS.Tolvaran.g_emEvent do
    if value == id then return name end
  end
  return id
end

function Events:RegisterEvent(id, act)
  if not id then error("g_emEvent has no such event", 2) end
  if act == nil then error("nothing is to happen at the event: the second value is nil", 2) end
  local _, place = pcall(error, "", 3)  -- "Bell/Scripts/bell.lua:12: "
  if not place:find("^Scripts/") then
    local same = 0
    for _, other in ipairs(listeners[id] or {}) do
      if places[other] == place then same = same + 1 end
    end
    if same >= MOST then
      error(("%d listen to %s from here already: does a handler register itself anew?"):format(MOST, nameOf(id)), 2)
    end
  end
  places[act], ofStart[act], bearers[act] = place, isBeginning(), bearerAtWork()
  if not listeners[id] then
    listeners[id] = {}
    CS.Tolvaran.EventMgr.Instance:LuaRegisterEvent(id)
  end
  table.insert(listeners[id], act)
end

function Events:UnRegisterEvent(id, act)
  for i, other in ipairs(listeners[id] or {}) do
    if other == act then
      table.remove(listeners[id], i)
      break
    end
  end
  if listeners[id] and not listeners[id][1] then
    listeners[id] = nil
    CS.Tolvaran.EventMgr.Instance:LuaUnRegisterEvent(id)
  end
end

-- When scripts are read again, each module registers its own anew: the former ones would count on for nobody.
function Events:OnLeave()
  for id, acts in next, listeners do
    local others = {}
    for _, act in ipairs(acts) do
      if not ofStart[act] then others[#others + 1] = act end
    end
    listeners[id] = others
  end
end

-- The last error of each handler: one that comes with every step is told once.
local told = setmetatable({}, {__mode = "k"})

function Events:OnEvent(id, thing, values)
  for _, act in ipairs({table.unpack(listeners[id] or {})}) do
    runAsBearer(bearers[act])
    local well, problem = apart(act, thing, values)
    if well == false then
      local text = ("at the event %s: %s"):format(nameOf(id), tostring(problem))
      if told[act] ~= text then log:LogError(text) end
      told[act] = text
    end
  end
end
