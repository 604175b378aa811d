-- The parts that things play on the map of an adventure. A text is a pair: Chinese, English.
local kit = require "kit"
local T = CS.Tolvaran
local cast = {}
local mgr, info, known

local function cell(x, y) return T.GridMgr.Inst:P2Key(x, y) end

local function with(object, values)
  for name, value in pairs(values) do object[name] = value end
  return object
end

local function text(path, pair)
  table.insert(cast.paths, "RPG\tRPGInfo." .. path)
  if not known[pair[1]] then table.insert(cast.translations, pair[1] .. "\t" .. pair[2]) end
  known[pair[1]] = true
  return pair[1]
end

function cast.begin()
  mgr, known, cast.paths, cast.translations = T.RPGMapMgr.Instance, {}, {}, {}
  mgr.RPGInfo = with(T.SaveLoad.SL_RPGInfo(), {PointPaths = {}, Objects = {}})
  info = mgr.RPGInfo
  T.EsotericaMgr.Instance.MID = 10000000 -- far from the numbers of a party's arts
end

-- The editor gives every building to the player. Only lamps stay his, since others' lamps don't light the fog.
function cast.finish()
  for _, building in pairs(T.ThingMgr.Instance:GetThingList(T.g_emThingType.Building)) do
    local object = mgr:GetInteractiveObjectForThingID(building.ID)
    if not (object and object.LuaPostProcessing:ContainsKey("LightFog")) then building:SetCamp(T.g_emFightCamp.None) end
  end
end

function cast.about(title, desc, content, settings)
  info.MapInfo = with(T.SaveLoad.SL_RPGMapInfo(), {
    Title = text("MapInfo.Title", title),
    Desc = text("MapInfo.Desc", desc),
    EnterContent = text("MapInfo.EnterContent", content),
  })
  info.SettingInfo = with(T.SaveLoad.SL_RPGSettingInfo(), settings)
end

local function point(marker, x, y, nick)
  kit.put(marker, x, y)
  kit.keepClear(kit.blob(x, y, 2))
  return with(T.RPG_Element_Point(), {key = cell(x, y), rIndentity = T.RPG_Element_Identity("", nick)})
end

function cast.arrival(x, y) mgr:AddBornPoint(point("NPCBornPoint_RPG", x, y, "")) end
function cast.point(nick, x, y) mgr:AddPoint(point("NormalPoint_RPG", x, y, nick)) end

function cast.route(name, ...)
  local p, keys = {...}, {}
  for i = 1, #p, 2 do keys[#keys + 1] = cell(p[i], p[i + 1]) end
  info.PointPaths:Add(with(T.RPG_Point_Path(), {pathName = name, keys = keys}))
end

local function callback(event, script, parameter)
  return with(T.RPG_Event_Callback(), {eventname = event, eventcallback = script, eventp = parameter})
end

-- part: name, nick, group, talk, events (a table of the map's script), opts, script (an option's table), custom, and
-- the values of Settings/RPG/Things by their names
function cast.part(thing, part)
  local path = "Objects." .. info.Objects.Count
  local object, values, opts = mgr:AddInteractiveObjectForThingID(thing.ID), {}, {}
  object.rIdentity = T.RPG_Element_Identity(part.group or "", part.nick or "")
  thing.rpgIdentity = object.rIdentity
  local names = {}
  for name in pairs(part) do names[#names + 1] = name:match("^%u.*") end
  table.sort(names)
  object.LuaPostProcessing = values
  for _, name in ipairs(names) do object.LuaPostProcessing:Add(name, tostring(part[name])) end
  if part.name then object.LuaPostProcessing:Add("Name", text(path .. ".LuaPostProcessing.Name", part.name)) end
  local isNpc = thing.ThingType == T.g_emThingType.Npc
  if part.talk then
    object.talk = with(T.RPG_Talk_ID(), {key = part.talk})
    opts[1] = T.RPG_InteractiveOpt(isNpc and "Dialog" or "Interact")
    if isNpc then opts[2] = T.RPG_InteractiveOpt("Attack") end
  end
  for _, name in ipairs(part.opts or {}) do opts[#opts + 1] = T.RPG_InteractiveOpt(name) end
  if part.script then opts[#opts + 1] = with(T.RPG_InteractiveOpt(), {scripttemplate = part.script}) end
  if part.custom then
    part.custom.displayName = text(("%s.opts.%d.custom.displayName"):format(path, #opts), part.custom.displayName)
    opts[#opts + 1] = with(T.RPG_InteractiveOpt(), {custom = with(T.RPG_InteractiveOpt_Custom(), part.custom)})
  end
  if opts[1] then opts[1].defaultleft, object.opts = true, opts end
  if part.events then object.callbacks = with(T.RPG_Event_Callbacks(), {scriptcallback = part.events}) end
  return thing
end

local function npc(race, sex, kind, level, x, y, part)
  kit.keepClear(kit.rect(x - 1, y - 1, 3, 3))
  return cast.part(T.ThingMgr.Instance:AddNormalNpc(race, T.g_emNpcSex[sex], cell(x, y), kind, tostring(level), "1"), part)
end

-- Of level 0 they are mortals.
function cast.man(level, x, y, part) return npc("Human", "Male", "human", level, x, y, part) end
function cast.woman(level, x, y, part) return npc("Human", "Female", "human", level, x, y, part) end
function cast.beast(race, x, y, part) return npc(race, "Male", "animal", 0, x, y, part) end

function cast.building(name, x, y, part) return cast.part(kit.put(name, x, y), part) end
function cast.lamp(x, y) cast.building("Lantern", x, y, {LightFog = 1, LightFogDis = 5}) end

function cast.plant(name, x, y, part)
  kit.keepClear(kit.rect(x, y, 1, 1))
  local plant = T.ThingMgr.Instance:AddPlantThing(cell(x, y), name)
  plant.GrowProgress = 100
  return cast.part(plant, part)
end

function cast.chest(x, y) cast.plant("Box_Cargo", x, y, {nick = "chest", Once = 1, opts = {"Search"}}) end

-- A thing that can be taken once.
function cast.loot(name, x, y, count, part) return cast.part(kit.item(name, x, y, count), with(part or {}, {PickAndRemove = 1})) end

local function trap(shape, callbacks, whom)
  local area = T.AreaMgr.Instance:MustCreateArea("Trap")
  shape(function(key) area:AddGrid(key) end)
  kit.keepClear(shape)
  with(mgr:GetElementAreaForID(area.ID), {
    Condition = with(T.RPG_Element_Area_Condition(), whom or {player = true}),
    callbacks = with(T.RPG_Event_Callbacks(), callbacks),
  })
end

-- seconds: after so long a stay it has another event
function cast.trap(shape, events, seconds)
  trap(shape, {scriptcallback = events, callbacks = {seconds and callback("StayInTrap", nil, tostring(seconds))}})
end

-- Heeds the map's own people, not the party. whom: matchIdentityNick, matchIdentityGroup
function cast.gate(shape, events, whom) trap(shape, {scriptcallback = events}, whom) end

-- Paved, between two lamps. Without a map it leads home.
function cast.exit(x, y, map)
  local script = ("function(_, npc) GMod.RPG:Exit(npc, %s) end"):format(map and ("%q"):format(map))
  kit.path("Floor_Stone", kit.rect(x - 1, y, 3, 2), "Item_MarbleBlock")
  trap(kit.rect(x - 1, y, 3, 2), {callbacks = {callback("EnterTrap", script)}})
  cast.lamp(x - 2, y)
  cast.lamp(x + 2, y)
end

return cast
