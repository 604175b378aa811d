-- Whatever scripts do to classes, to lists there and to what lies in these, a later game is as the first one was. So it
-- is with what operations give without an object, and with the words and things of a mod that is off again.
local mods, steps = require "mods", require "steps"
local T = CS.Tolvaran

local classes, names = {}, {}
for name, members in game.surface():gmatch("class (%S+)\n(.-)\n\n") do
  local class = {values = {}, fields = {}}
  for member, what, kind in (members .. "\n"):gmatch("(%S+) (%S+) (.-)\n") do
    if what == "value" then table.insert(class.values, {name = member, kind = kind}) end
    if what == "field" then table.insert(class.fields, member) end
  end
  classes[name] = class
  table.insert(names, name)
end

local function fieldsOf(kind)
  local record = classes[kind:match("object:([^,]+)")]
  return record and record.fields or {}
end

local function eachValue(use)
  for _, name in ipairs(names) do
    for _, value in ipairs(classes[name].values) do use(name, value.name, value.kind) end
  end
end

-- For the test, and as a script: all that operations give, down to four levels, or the same spoilt
local Walk = [[
  local surface, spoils = ...
  local classes, found, left = {}, {}, 0
  for name, members in surface:gmatch("class (%S+)\n(.-)\n\n") do
    classes[name] = {}
    for member in members:gmatch("(%S+) field ") do table.insert(classes[name], member) end
  end
  local function spoilt(value)
    if type(value) == "number" then return value * 3 + 1 end
    if type(value) == "boolean" then return not value end
    return "spoilt"
  end
  local function walk(value, depth, path)
    left = left - 1
    if depth == 0 or left < 0 then return end
    local function visit(key, part)
      if type(part) == "userdata" then return walk(part, depth - 1, path .. "." .. tostring(key)) end
      found[path .. "." .. tostring(key)] = tostring(part)
      if spoils then pcall(function() value[key] = spoilt(part) end) end
    end
    local fields, parts = classes[tostring(value)], {}
    for _, field in ipairs(fields or {}) do
      local well, part = pcall(function() return value[field] end)
      if well and type(part) ~= "function" then visit(field, part) end
    end
    if not fields then pcall(function() for key, part in pairs(value) do table.insert(parts, {key, part}) end end) end
    for i = 1, math.min(#parts, 200) do visit(table.unpack(parts[i], 1, 2)) end
  end
  for name, members in surface:gmatch("class (%S+)\n(.-)\n\n") do
    for operation in (members .. "\n"):gmatch("([gG]et%S+) static \n") do
      local owner = CS
      for part in name:gmatch("[^.]+") do owner = owner[part] end
      local well, given = pcall(function() return owner[operation]() end)
      left = 4000
      if well and type(given) == "userdata" and operation ~= "get_Instance" then walk(given, 4, name .. "." .. operation) end
    end
  end
  return found
]]

-- A new game, all that classes hold in it, and the way back
local function play(during)
  game.new{seed = "traces", size = 96, quiet = true}
  game.run(1)
  local state = game.hash()
  local found = game.values()
  for place, value in pairs(load(Walk)(game.surface())) do found[place] = value end
  found.state = state
  found.words = T.TFMgr.Get("某个模组的话")
  found.tips = T.GameWatch.Instance.MiniTips[0]
  found.achievement = T.GameWatch.Instance.Achievement:GetAchievementData(100).Name
  found.action = T.NpcStoryDefine.GetObjAction("sleep")
  if during then during(found) end
  T.GameWatch.Instance:Back2Menu(true, true)
  game.frames(60)
  steps.menu()
  return found
end

local Spoil = [[
  local class, member, kind, fields = ...
  local owner = CS
  for part in class:gmatch("[^.]+") do owner = owner[part] end
  local value = owner[member]
  if kind:find("^object") then
    local make = CS
    for part in kind:match(":(.+)"):gmatch("[^.]+") do make = make[part] end
    owner[member] = make()
  elseif type(value) ~= "userdata" then
    owner[member] = type(value) == "number" and 77 or type(value) == "boolean" and not value or "spoilt"
  else
    for _, element in pairs(value) do
      for field in fields:gmatch("%S+") do
        for _, other in ipairs{77, "spoilt", true} do
          if pcall(function() element[field] = other end) then break end
        end
      end
    end
    value:Clear()
  end
]]

-- What is read once is read with a mod that puts its mark before all English words of tables and definitions, and has a
-- twin of each definition.
local files = {}
local function each(where, folder, change)
  for path in io.popen(("cd '%sSettings' && find %s -type f"):format(mods.shipped, where)):lines() do
    files[folder .. path] = change(mods.read(path), path)
  end
end
each("Language/OfficialEnglish/Settings", "", function(text, path)
  return (text:gsub(path:find("xml$") and "(<D%a+>)(%a)" or "(\n[^\t\r\n]+\t)(%a)", "%1Ω%2"))
end)
each("* -name '*.xml' ! -path 'Language/*' ! -path 'RPG/Maps/*'", "Settings/", function(text)
  return (text:gsub('(\n    <%a+ Name="[%w_]+)"', '%1_Twin"'))
end)
mods.make("Marks", files)
local function useInMenu(...)
  mods.use(...)
  T.Wnd_MainMenu.Instance:ResetSettings()
end
local function count(found, mark)
  local places = 0
  for _, text in pairs(found) do if tostring(text):find(mark) then places = places + 1 end end
  return places
end

steps.menu()
local alone = play()
local function compare(found)
  local changed = {}
  for name, text in pairs(alone) do
    local isOfGame = name:find("%.Instance$") or name:find("Timer$")  -- with times and numbers that go on
    if found[name] ~= text and not isOfGame then table.insert(changed, name) end
  end
  assert(#changed == 0, table.concat(changed, "\n"))
end
useInMenu("Marks")
local there = play()
assert(there.achievement:find("Ω") and there.action:find("Ω") and count(there, "Ω") > 200, "few words are the mod's")
assert(count(there, "_Twin") > 200, "few things are the mod's")
useInMenu()

compare(play(function(found)
  game.lua [[local T = CS.Tolvaran
    T.FightMapMgr.AddDynamicItem("Place_SouthForest", "Item_LingStone", 2001)
    T.TreasureBookMgr.Instance:UnLockAllChapter()]]
  local function run(text, ...) pcall(game.lua, ("return (function(...) %s end)(%q, %q, %q, %q)"):format(text, ...)) end
  eachValue(function(class, member, kind) run(Spoil, class, member, kind, table.concat(fieldsOf(kind), " ")) end)
  game.lua(("load(%q)(%q, true)"):format(Walk, game.surface()))
  game.lua("for i = 0, 5 do CS.Tolvaran.World.SetRander(i, CS.Tolvaran.Dwy.GRandom(7)) end")
  game.lua('CS.Tolvaran.TFMgr.Instance:AddKv("某个模组的话", "spoilt")')
  assert(T.TFMgr.Get("某个模组的话") == "spoilt")
  game.lua 'CS.Tolvaran.GameWatch.Instance.MiniTips = {"spoilt"}'
  assert(not pcall(game.lua, "CS.Tolvaran.Stage.Set(CS.Tolvaran.Stage())"))
  local spoilt = 0
  for name, text in pairs(game.values()) do spoilt = spoilt + (found[name] ~= text and 1 or 0) end
  assert(spoilt > 300, spoilt .. " values could be spoilt")
end))
compare(play())
