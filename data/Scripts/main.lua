-- The game calls the functions of this table. Scripts of the game and its mods add themselves to `modules`; each may
-- have any of the functions named below: OnInit, OnStep, OnSave ...
GameMain = {modules = {}}

local log, RuntimeVar = CS.Tolvaran.WorldLuaHelper(), CS.Tolvaran.RuntimeVar
local placeIfUnused = PLACE_IF_UNUSED
-- The first is like pcall, but a module that never ends is ended, and isn't called again; nor are those of a mod that
-- takes too long altogether, which is known by what the second is told.
local apart, standIn = apart, standIn
-- Local copies: a mod that replaces these global functions doesn't disturb the other modules.
local getmetatable, ipairs, next, rawget, rawset = getmetatable, ipairs, next, rawget, rawset
local setmetatable = setmetatable
local tonumber, tostring, type = tonumber, tostring, type
local concat, max, sort, unpack = table.concat, math.max, table.sort, table.unpack
local gmatch, gsub, lower, match, sub = string.gmatch, string.gsub, string.lower, string.match, string.sub

local function copyOf(all)
  local copy = {}
  for key, value in next, all do copy[key] = value end
  return copy
end

-- A mod that forgets a "local" would take these from everybody. And it may have a table.concat of its own, or lose one by
-- a slip: so the libraries of mods are copies, and the game's other scripts have as their globals what was there first.
-- There text:gsub(...) looks, too, whoever writes it, and only then among what mods have added to their `string`.
do
  local everybodys, own, libraries = {}, {load = load}, package.loaded
  for name in gmatch("CS assert coroutine error getmetatable ipairs math next pairs pcall rawget rawset require select " ..
                     "setmetatable string table tonumber tostring type utf8", "%w+") do
    own[name], everybodys[name], _G[name] = _G[name], _G[name], nil
    if libraries[name] then
      everybodys[name] = copyOf(own[name])
      libraries[name] = everybodys[name]
    end
  end
  everybodys.CS, CS_OF_MODS = CS_OF_MODS, nil
  local error, rawset = own.error, own.rawset
  local function keep(globals, name, value)
    if everybodys[name] ~= nil then error(name .. " is everybody's: write local " .. name, 2) end
    rawset(globals, name, value)
  end
  setmetatable(_G, {__index = everybodys, __newindex = keep, __metatable = "everybody's"})
  setmetatable(own.string, {__index = everybodys.string})
  GameMain.OwnGlobals = setmetatable(own, {__index = _G, __newindex = _G})
end

-- `level` is that of whoever gave the name, seen from the function that calls this one.
local pcall = pcall
local function tellOfNamesake(owner, what, level)
  local _, told = pcall(error, ("%s has a %s, too: give yours another name"):format(owner, what), level + 3)
  log:LogError(told)
end

-- Two mods that give their modules one name would overwrite each other's operations. A module of the game's stays what
-- it is: whoever wants to change it gets it by GetMod.
local makersOf = {}
function GameMain:NewMod(name)
  -- Here and below, `rawget` and `rawset` serve for what may be missing: a mod can have made these tables throw errors
  -- for it.
  local mod, maker = LOAD_FILE_MOD, makersOf[name]
  if mod and rawget(self.modules, name) and maker ~= mod then
    tellOfNamesake(maker and "the mod " .. maker or "the game", "module " .. name, 1)
    if not maker then name = name .. " of " .. mod end
  end
  local module = rawget(self.modules, name) or {}
  makersOf[name] = mod
  rawset(self.modules, name, module)
  return module
end

function GameMain:GetMod(name)
  local module = rawget(self.modules, name)
  if not module then self.missed = name end  -- for the message of the error that may follow
  return module
end

-- Modules with classes. A script describes one: local Bell = GameMain:GetMod("ThingHelper"):Class("Bell"); the game
-- asks for an instance by the second name here.
local makers = {
  ThingHelper = "NewThingClass",
  JobHelper = "GetJob",
  MagicHelper = "NewMagicClass",
  _SkillAction = "NewSkillClass",
  _SkillScript = "GetSkill",
  _ModifierScript = "NewClass",
  _FightMap = "NewFightMapClass",
  _DlgNodeMgr = "NewClass",
  JianghuMgr = "GetTalkAction",
  SimpleWindow = "NewClass",
  Windows = "NewClass",
}

-- What the game calls in every instance; a script writes those that it needs.
local windowHooks = {"Init", "OnShown", "OnShowUpdate", "OnUpdate", "OnHide", "OnEventListener"}
local hooks = {
  ThingHelper = {"Init", "PutDown", "PickUp", "Step", "Death", "AfterLoad", "GetSaveData", "LoadData", "BeProduced",
                 "GetTipInfo"},
  JobHelper = {"Init", "JobEnter", "ToilBegin", "JobStep", "ToilFinish", "JobLeave", "GetSaveData", "LoadData"},
  _ModifierScript = {"Enter", "Step", "Leave", "UpdateStack", "GetSaveData", "LoadData"},
  SimpleWindow = windowHooks,
  Windows = windowHooks,
}

local function nothing() end
local function passOver(class, operations)
  for _, operation in ipairs(operations) do
    if rawget(class, operation) == nothing then class[operation] = nil end  -- maybe it inherits one by now
    if class[operation] == nil then class[operation] = nothing end
  end
  return class
end

-- Whoever changes another mod's class on purpose has that mod among those that his needs.
local function needs(mod, other)
  local info = CS.Tolvaran.ModsMgr.Instance:FindMod(mod, nil, false)
  return info ~= nil and info:needs(other)
end
local function mayChange(mod, maker) return maker == mod or maker and mod and needs(mod, maker) end

local described = {}  -- by module: its classes, also when another mod has put something else among them
local function classOf(module, name) return described[module][name] or module.classes[name] end

local makersOfClasses = {}
local ownOf = {}  -- operations that a class has from its own scripts, and from those of mods that need its mod
local function describe(module, name, level)
  local class, mod = classOf(module, name), LOAD_FILE_MOD
  if not class then
    class = setmetatable({}, {__index = passOver({}, module.hooks)})  -- until a script has it inherit from another
    class.__index = class
    module.classes[name], described[module][name], makersOfClasses[class], ownOf[class] = class, class, mod, {}
  end
  local maker = makersOfClasses[class]
  if mod and maker and not mayChange(mod, maker) then
    tellOfNamesake("the mod " .. maker, "class " .. name, level or 1)
  end
  return class
end

local function makerOf(module, name) return makersOfClasses[classOf(module, name)] end

-- What things and effects keep in saves, and what they do once and take back, goes through the operations that their
-- class has from its own scripts, also when another mod has put something else in their place. Of the game's classes
-- mods may change what is done.
local Keeping, Lasting = {"GetSaveData", "LoadData"}, {"GetSaveData", "LoadData", "PutDown", "PickUp", "Enter", "Leave"}
local noted = {}
local function noteClasses(mod)  -- after each turn in which its scripts may have changed some
  for class, own in next, ownOf do
    local maker, known = makersOfClasses[class], noted[class] or {}
    noted[class] = known
    for _, operation in ipairs(maker and Lasting or Keeping) do
      local act = rawget(class, operation)
      if act ~= known[operation] and act ~= nothing then
        if mayChange(mod, maker) then own[operation] = act end
        known[operation] = act
      end
    end
  end
end

-- These operations stand between an instance and its class: a script may keep all that stands in the instance itself.
local metatables = {}
local function metatableOf(class)
  local own, meta = ownOf[class], metatables[class]
  if not own then return class end  -- a mod has put it there by itself
  if not meta then
    meta = copyOf(class)
    setmetatable(own, {__index = meta.__index})
    meta.__index, metatables[class] = own, meta
  end
  return meta
end

local function instance(module, name)
  local class = classOf(module, name)
  return class and setmetatable({}, metatableOf(passOver(class, module.hooks)))
end

for name, maker in pairs(makers) do
  local module = GameMain:NewMod(name)
  module.classes, module.hooks, described[module] = {}, hooks[name] or {}, {}
  module.Class, module.MakerOf = describe, makerOf
  module[maker] = instance
end

-- A skill's script is told of every step of its casting, and most care for one or two.
function GameMain.modules._SkillScript:Quiet(name)
  local skill = describe(self, name, 2)
  passOver(skill, {"PreCast", "PreApply", "Cast", "CastFail", "ApplyFail", "Apply", "FightBodyApply", "MissileBomb",
                   "FlyCheck"})
  function skill:GetValueAddv() return 0 end
  function skill:GetCost() return -1 end
  return skill
end

local modules = GameMain.modules  -- a script may put something else there

-- The names of all modules. They are sorted when one has come or gone: in each step that would take longer than what
-- the modules do.
local sorted, isKnown = {}, {}
local function names()
  local count, changed = 0, false
  for name in next, modules do
    if type(name) == "string" then
      count = count + 1
      changed = changed or not isKnown[name]
    end
  end
  if not changed and count == #sorted then return sorted end
  sorted, isKnown = {}, {}
  for name in next, modules do
    if type(name) == "string" then sorted[#sorted + 1], isKnown[name] = name, true end
  end
  sort(sorted)
  return sorted
end

-- Most modules lack most operations. Without a metatable, that is seen without running anything of the module's.
local function lacks(module, operation)
  return module == nil or type(module) == "table" and getmetatable(module) == nil and rawget(module, operation) == nil
end

-- One lasting function for each operation of a module, by which `apart` knows an operation that never ended and doesn't
-- call it again. The module itself may return a new function each time, or never finish looking it up.
local operations = setmetatable({}, {__mode = "k"})
local actOf = setmetatable({}, {__mode = "k"})  -- the module's own, by which it is known again
local function operationOf(module, name)
  local own = operations[module]
  if not own then
    own = {}
    operations[module] = own
  end
  if not own[name] then
    own[name] = function(...)
      local act = module[name]
      if act then return act(module, ...) end
    end
    local act = type(module) == "table" and rawget(module, name)
    standIn(own[name], actOf[act] or act)
  end
  return own[name]
end

-- Only plain errors are turned into text: an error object's own __tostring may never end. Nor is a long one of use.
local function textOf(problem)
  local kind = type(problem)
  return (kind == "string" or kind == "number") and sub(problem, 1, 1000) or "an error of the kind " .. kind
end

-- What is kept in saves and taken from them goes through the operations that a module's own scripts gave it, also when
-- another mod has put something else in their place.
local keepers, Kept = {}, {"OnSave", "OnLoad", "OnSyncSave", "OnSyncLoad"}
local function keptBy(module, act)
  if not act then return nil end
  local function keep(_, ...) return act(module, ...) end
  actOf[keep] = act
  return keep
end
local function noteKeeper(name)
  local module, keeper, has = rawget(modules, name), {}, false
  if type(module) ~= "table" then return end
  local former = keepers[name] or {}
  for _, operation in ipairs(Kept) do
    local act = rawget(module, operation)  -- maybe closed by `leaveToGame`, once its keeper was noted
    keeper[operation] = actOf[act] and former[operation] or keptBy(module, act)
    has = has or keeper[operation] ~= nil
  end
  keepers[name] = has and keeper or nil
end

-- What the game calls in its own modules works only when the game calls it: once each time, and with what it gives. So a
-- mod may put something around it or in its place, but can't let years pass, or have something forgotten.
local OfGame = {"OnBeforeInit", "OnInit", "OnAfterLoad", "OnStep", "OnRender", "OnHotKey", "OnLeave", "OnBearerEnd",
                "OnLoad", "OnSyncLoad"}
local turnsOf = {}  -- by module: what the game gives to the operation that it calls
local function leaveToGame(name)
  local module, turns = rawget(modules, name), turnsOf[name] or {}
  if type(module) ~= "table" then return end
  turnsOf[name] = turns
  for _, operation in ipairs(OfGame) do
    local act = rawget(module, operation)
    if act and not actOf[act] then
      local function actInTurn()
        local given = turns[operation]
        turns[operation] = nil
        if given then return act(module, unpack(given)) end
      end
      module[operation], actOf[actInTurn] = actInTurn, act
    end
  end
end

-- A module may also choose its own while the game begins. What others put there before its turn stays without effect.
local Beginning = {OnBeforeInit = true, OnInit = true, OnAfterLoad = true}
local function keepingOf(module)
  local acts = {}
  for _, operation in ipairs(type(module) == "table" and Kept or {}) do acts[operation] = rawget(module, operation) end
  return acts
end
local function noteChoice(name, module, before)
  for operation, act in next, keepingOf(module) do
    if act ~= before[operation] then
      keepers[name] = keepers[name] or {}
      keepers[name][operation] = keptBy(module, act)
    end
  end
end

local function keeperOf(name, operation)
  local keeper = keepers[name]
  return keeper and keeper[operation] and keeper or rawget(modules, name)
end

-- The names of all that keep something, also where another mod has thrown the module out
local function keepingNames()
  local all = {}
  for name in next, keepers do
    if rawget(modules, name) == nil then all[#all + 1] = name end
  end
  for _, name in ipairs(names()) do all[#all + 1] = name end
  sort(all)
  return all
end

-- After each file of a mod, or of the game
local hasFailed, Game = {}, {}  -- by their makers; "" also stands for the player's own scripts outside of mods
function GameMain.FileRead(mod, failed)
  if failed then hasFailed[mod or ""], hasFailed[mod or Game] = true, true end
  for _, name in ipairs(names()) do
    if mayChange(mod, makersOf[name]) then noteKeeper(name) end
    if not mod and not makersOf[name] then leaveToGame(name) end
  end
  noteClasses(mod)
end

-- The last error of each operation: one that comes with every step is told once. A line of the log that began with the
-- name of a module could pass for the fault of a mod with that name.
local told = {}

-- A mod's module that keeps nothing can't know after a load what it has done in its steps, and does it again.
local Steps = {OnStep = true, OnRender = true}
local function beginsAnew(name, module, operation)
  return Steps[operation] and makersOf[name] and not (keepers[name] and keepers[name].OnSave) and lacks(module, "OnSave")
end

-- While scripts are read, and modules do what each start has them do
local isBeginning = true
function GameMain.IsBeginning() return isBeginning end

-- One module's error doesn't keep the others from their turn.
local function tell(operation, ...)
  local given = {...}
  for _, name in ipairs(names()) do
    local module, well, problem = modules[name], true
    if not lacks(module, operation) then
      local before = Beginning[operation] and makersOf[name] and keepingOf(module)
      local rules = beginsAnew(name, module, operation) and RuntimeVar.Var
      local former, outer = rules and rules.SetsAnew, isBeginning  -- frames are also drawn while the game begins
      if rules then rules.SetsAnew = true end
      if turnsOf[name] then turnsOf[name][operation] = given end
      isBeginning = Beginning[operation] or rules and true
      well, problem = apart(operationOf(module, operation), ...)
      isBeginning = outer
      if rules then rules.SetsAnew = former end
      if before then
        noteChoice(name, module, before)
        noteClasses(makersOf[name])
      end
    end
    if not well then
      local what = operation .. " of " .. name
      problem = textOf(problem)
      if told[what] ~= problem then log:LogError(what .. ": " .. problem) end
      told[what] = problem
    end
  end
end

local MostBytes = 50000000  -- of all modules; a longer save couldn't be loaded
local Long, Spare = 1000000, 5000000
local TooLong = "the results of all modules are longer than 50 MB"

local function resultOf(module, operation)
  if lacks(module, operation) then return true end
  local well, text = apart(operationOf(module, operation))
  if well and text and type(text) ~= "string" then return false, "the result must be a text" end
  return well, text
end

-- The name ends where a length follows: one like "Bells 2: The return" is written without its colon.
local Written, Meant = {[":"] = "%3A", ["%"] = "%25"}, {["3A"] = ":", ["25"] = "%"}

-- What the modules have kept. If one of them fails now, that stands in the save again; and as long as it can't take it
-- back, as what it would keep then lacks all that came before.
local function memory(takes) return {texts = {}, isUnread = {}, takes = takes, takers = {}} end
local ofSave, ofJourney = memory("OnLoad"), memory("OnSyncLoad")
local function takerOf(name, known) return keepers[name] and actOf[keepers[name][known.takes]] end

-- What a text takes in the save, where some letters stand as two or six
local function sizeOf(text)
  local _, sixfold = gsub(text, "%c", "")
  local _, double = gsub(text, '["\\]', "")
  return #text + 5 * sixfold + double
end

local function isShorter(a, b) return #a.text < #b.text end

-- Texts of several modules in one, each with its length in front; and the names of the modules that failed: those whose
-- former text is there, and those that have none. `left` are texts of modules that can't give theirs.
-- Whatever others keep, there is room for everybody's former text. What is new takes its place if it fits, the shortest
-- first, and long ones leave some room.
local function collect(operation, known, left)
  local all, new, newBytes, problems = keepingNames(), {}, 0, {}
  for _, name in ipairs(all) do
    known.takers[name] = takerOf(name, known)
    local well, text = resultOf(keeperOf(name, operation), operation)
    if not well then
      problems[name] = textOf(text)
    elseif not text and not known.isUnread[name] then
      known.texts[name] = nil
    elseif text ~= known.texts[name] and not known.isUnread[name] then
      new[#new + 1], newBytes = {name = name, text = text}, newBytes + #text
    end
    if newBytes > MostBytes then  -- so many would take all memory
      sort(new, isShorter)
      local longest = new[#new]
      new[#new], newBytes, problems[longest.name] = nil, newBytes - #longest.text, TooLong
    end
  end

  local sizes, taken = {}, 0
  for name, text in next, known.texts do
    sizes[name] = sizeOf(text)
    taken = taken + sizes[name]
  end
  for _, one in ipairs(left) do taken = taken + sizeOf(one.text) end
  sort(new, isShorter)
  for _, one in ipairs(new) do
    local former = sizes[one.name] or 0
    local most = max(former, (#one.text > Long and MostBytes - Spare or MostBytes) - taken + former)
    local size = #one.text > most and #one.text or sizeOf(one.text)
    if size > most then
      problems[one.name] = TooLong
    else
      known.texts[one.name], taken = one.text, taken - former + size
    end
  end

  local parts, kept, lost = {}, {}, {}
  local function add(name, text) parts[#parts + 1] = gsub(name, "[:%%]", Written) .. " " .. #text .. ":" .. text end
  for _, name in ipairs(all) do
    local text, problem = known.texts[name], problems[name]
    if text then add(name, text) end
    if problem then
      log:LogError(operation .. " of " .. name .. ": " .. problem)
      local failed = text and kept or lost
      failed[#failed + 1] = name
    end
  end
  for _, one in ipairs(left) do
    if lacks(keeperOf(one.name, operation), operation) then add(one.name, one.text) end
  end
  return concat(parts), concat(kept, ", "), concat(lost, ", ")
end

-- Scripts that are read again in a running game begin anew, but those that can't be read, as of a slip, go on as they
-- were. And many modules take the same text from a save and from a journey.
local function hasAlready(name, act, text, known)
  return act == known.takers[name] or
           act == ofSave.takers[name] and text == ofSave.texts[name] and not ofSave.isUnread[name]
end

-- Of a file that ended midway a module may have its OnSave and no OnLoad. What it keeps lacks all that came before.
local function isHalf(name)
  if not hasFailed[makersOf[name] or ""] then return false end
  return lacks(keeperOf(name, "OnSave"), "OnSave") ~= lacks(keeperOf(name, "OnLoad"), "OnLoad")
end

local function isOfGame(name) return keepers[name] and not makersOf[name] end

local function distribute(operation, text, known, use, forGameAlone)
  local at = 1
  while text and at <= #text do
    local name, length, start = match(text, "^(.-) (%d+):()", at)
    if not name then return end
    name = gsub(name, "%%(%x%x)", Meant)
    local own = sub(text, start, start + length - 1)
    if use then use(name, own) end
    local module, act = (not forGameAlone or isOfGame(name)) and keeperOf(name, operation), takerOf(name, known)
    if module then known.texts[name] = own end
    if module and not (act and hasAlready(name, act, own, known)) then
      known.takers[name], isBeginning = act, true
      local well, problem = apart(operationOf(module, operation), own)
      isBeginning = false
      if not well then log:LogError(operation .. " of " .. name .. ": " .. textOf(problem)) end
      known.isUnread[name] = not well or known == ofSave and isHalf(name)
    end
    at = start + tonumber(length)
  end
end

-- What a mod has kept waits in the save while the mod is switched off, or its script can't be read.
local MostLeft = 5000000 -- bytes
local left, lost = {}, {}

local function leave(name, text)
  if not (lacks(keeperOf(name, "OnSave"), "OnSave") and lacks(keeperOf(name, "OnLoad"), "OnLoad")) then return end
  left[#left + 1] = {name = name, text = text}
end

-- One that has kept too much takes nothing from the others.
local function limitLeft()
  sort(left, function(a, b) return isShorter(a, b) or #a.text == #b.text and a.name < b.name end)
  local bytes = 0
  for i, one in ipairs(left) do
    bytes = bytes + #one.text
    if bytes > MostLeft then left[i], lost[#lost + 1] = nil, one.name end
  end
end

-- Of values in which each text and each table stands as ''
local function isPlain(value)
  return value == "''" or match(value, "^-?[%d.]*$") or match(value, "^-?[%d.]+e[+-]%d+$") or
           match(value, "^[%a_][%w_]*$")
end

local function arePlain(values)
  for value in gmatch(values .. ",", "%s*(.-)%s*,") do
    if not isPlain(value) then return false end
  end
  return true
end

local function plainTable(entries)
  entries = gsub("," .. gsub(entries, ";", ","), ",%s*[%a_][%w_]*%s*=", ",")  -- {id = 3, ["name"] = "Lin"}
  return arePlain(gsub(entries, ",%s*%[([^%[%],]*)%]%s*=", ",%1,")) and "''" or nil
end

-- The name of the module that a text calls with plain values, the module, and whether it is the game's, if the text does
-- nothing else: GameMain:GetMod("Bells"):Ring(me, 3). Then it runs only what that module offers. Modules of the game that
-- would run any text have an underscore in front of their names.
function GameMain.CalledModule(text)
  local name, values = match(text, "^GMod%.(%a+):%a+%((.*)%)$")
  local from = name and (GMod or {}) or modules
  if not name then
    local _
    _, name, values = match(text, "^GameMain:GetMod%(([\"'])([^\"'\\\n]+)%1%):[%a_][%w_]*%((.*)%)$")
  end
  if not name then return nil end
  local module = rawget(from, name)
  if module and sub(name, 1, 1) == "_" and not makersOf[name] then return nil end
  values = gsub(gsub(values, "\\.", ""), "([\"']).-%1", "''")
  for _ = 1, 9 do values = gsub(values, "{([^{}]*)}", plainTable) end  -- tables within tables
  if not arePlain(values) then return nil end
  -- Mods fill GMod, too, and may have put an object among the modules.
  return name, module, type(module) == "table" and module == rawget(modules, name) and not makersOf[name]
end

-- A capital letter too few, a letter left out or written twice or two in the wrong order, an "On" or an "s" too many or
-- too few, and an operation of a mod is never called. Gives a function that tells which one was meant.
local function slipsOf(operations)
  local slips, rare = {}, {}
  for _, name in ipairs(operations) do
    for i = match(name, "^On") and 3 or 2, #name do
      slips[lower(sub(name, 1, i - 1) .. sub(name, i + 1))] = name
      slips[lower(sub(name, 1, i - 1) .. sub(name, i + 1, i + 1) .. sub(name, i, i) .. sub(name, i + 2))] = name
    end
    rare[lower(match(name, "^On(.+)") or "On" .. name)], rare[lower(name) .. "s"] = name, name
  end
  for _, name in ipairs(operations) do slips[lower(name)] = name end
  return function(key, lacksIt)
    local written = lower(key)
    local meant = slips[written] or slips[gsub(written, "(%a)%1", "%1")]
    if meant then return meant ~= key and meant end
    meant = rare[written]  -- beside the right one it is the mod's own
    return meant and lacksIt(meant) and meant
  end
end

local meantInModule = slipsOf{"OnBeforeInit", "OnInit", "OnAfterLoad", "OnStep", "OnRender", "OnHotKey", "OnLeave",
                              "OnSave", "OnLoad", "OnSyncSave", "OnSyncLoad"}
local meantInClass, classesOf = {}, {}
for kind, operations in next, hooks do
  meantInClass[kind], classesOf[kind] = slipsOf(operations), GameMain.modules[kind].classes
end

local function tellOfSlipsIn(owner, name, meantBy, lacksIt)
  for key, act in next, owner do
    local meant = type(key) == "string" and type(act) == "function" and meantBy(key, lacksIt)
    local place = meant and placeIfUnused(owner, key)
    if place then log:LogError(("%s%s.%s is never called; did you mean %s?"):format(place, name, key, meant)) end
  end
end
local function tellOfSlips()
  for _, name in ipairs(names()) do
    local module = modules[name]
    if makersOf[name] and type(module) == "table" then
      tellOfSlipsIn(module, name, meantInModule, function(operation) return lacks(module, operation) end)
    end
  end
  for kind, classes in next, classesOf do
    for name, class in next, classes do
      if makersOfClasses[class] then
        tellOfSlipsIn(class, name, meantInClass[kind], function(operation) return not rawget(class, operation) end)
      end
    end
  end
end

local function fill(module, all, meta)  -- with nothing else
  pcall(setmetatable, module, meta)  -- unless its script protects it
  for key in next, module do rawset(module, key, nil) end
  for key, value in next, all do rawset(module, key, value) end
end

-- Scripts are read again in a running game: modules begin anew, as after a load, and those of mods are empty again.
local former, required = {}, package.loaded
local libraries = copyOf(required)
libraries["Scripts/main.lua"] = true  -- it stays
function GameMain.ReadAgain()
  tell("OnLeave")
  for name in next, required do
    if not libraries[name] then rawset(required, name, nil) end
  end
  isBeginning, hasFailed, former = true, {}, {}
  for _, name in ipairs(names()) do
    local module = modules[name]
    if type(module) == "table" then
      former[name] = {module = module, all = copyOf(module), meta = getmetatable(module), keeper = keepers[name]}
      if makersOf[name] then fill(module, {}) end
    end
  end
end

-- Whoever keeps something and can't be read whole, as of a slip, goes on as he was until the slip is mended.
local function hasLost(name)
  for operation in next, former[name].keeper or {} do
    if not (keepers[name] and keepers[name][operation]) then return true end
  end
end
local function putBack()
  local isLame = {[""] = hasFailed[Game]}
  for name in next, former do
    local maker = makersOf[name]
    if maker and hasFailed[maker] and hasLost(name) then isLame[maker] = true end
  end
  for name, before in next, former do
    if isLame[makersOf[name] or ""] then
      fill(before.module, before.all, before.meta)
      keepers[name] = before.keeper
    end
  end
  former = {}
end

function GameMain.BeforeInit()
  putBack()
  isBeginning = false
  tell("OnBeforeInit")
end
function GameMain.Init()
  tellOfSlips()
  tell("OnInit")
  local unread = {}
  for _, name in ipairs(names()) do
    if ofSave.isUnread[name] then unread[#unread + 1] = name end
    if ofJourney.isUnread[name] then lost[#lost + 1] = name end
  end
  return concat(unread, ", "), concat(lost, ", ")
end
function GameMain.AfterLoad() tell("OnAfterLoad") end
function GameMain.Step(dt) tell("OnStep", dt) end
function GameMain.Render(dt) tell("OnRender", dt) end
function GameMain.HotKey(key, state) tell("OnHotKey", key, state) end
function GameMain.Destroy() tell("OnLeave") end
-- A thing or an effect has ended without its script.
function GameMain.BearerEnd(bearer) tell("OnBearerEnd", bearer) end
function GameMain.Save() return collect("OnSave", ofSave, left) end
function GameMain.Load(text)
  left, lost = {}, {}
  distribute("OnLoad", text, ofSave, leave)
  limitLeft()
end
-- The map of an adventure can be anybody's, and while one is drawn the modules of mods rest.
function GameMain.LoadMap(text) distribute("OnLoad", text, ofSave, nil, true) end
function GameMain.SyncSave() return collect("OnSyncSave", ofJourney, {}) end
function GameMain.SyncLoad(text) distribute("OnSyncLoad", text, ofJourney) end
