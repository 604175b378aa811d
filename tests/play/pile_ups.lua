-- A slip in a mod that adds something in each step, without end: once there are far too many, it gets an error, which is
-- told once, with the line. The player can do what he likes meanwhile.
local T = CS.Tolvaran
game.new{seed = "river", size = 96, quiet = true}
require "village"(4)
game.run(1)

local function counted(kind)
  return function() return T.ThingMgr.Instance:GetThingList(T.g_emThingType[kind]).Count end
end
local function asked(text) return function() return game.lua("return " .. text) end end

game.lua [[
  T = CS.Tolvaran
  things, map, waits, windows, lamps = T.ThingMgr.Instance, T.World.Instance.map, 0, 0, 0
  home = map.Things:GetPlayerActiveNpcs()[0].Key
  panel = T.UI.Root.instance():addChild(T.UI.Components.create("ui://InGame/WndBnt"))
  for _, one in pairs(things:GetThingList(T.g_emThingType.Building)) do
    if one.def.Name == "Workbench" then bench = one end
  end ]]

for line, case in ipairs{
  -- Until there are enough beds: planned ones don't count.
  {"buildings where others stand", 1000,
   'if world:GetBuildingCount("Bed") < 99 then things:AddBuildingThing(home + 5, "Bed", map, "Item_Wood") end',
   counted "Building"},
  {"people and animals", 2000, 'things:AddNpc("Rabbit", home, map, T.g_emFightCamp.None)', counted "Npc"},
  {"people and animals", 2000, 'map:AddDelayEnemy("Wolf", 1, 1, 0, T.g_emNpcRichLable.Normal)', counted "Npc"},
  {"tasks of workshops", 4000, "bench.ProduceMachine:AddTask(0)", asked "bench.ProduceMachine:GetTaskCount()"},
  {"waits", 4000, "T.ExTools.Wait(nil, function() return false end, function() end) waits = waits + 1", asked "waits"},
  {"windows", 200, 'T.Misc.ShowMsg("Rain", false) windows = windows + 1', asked "windows"},
  {"elements on the screen", 8000, 'panel:addChild(T.UI.Components.create("ui://InGame/WndBnt"))',
   asked "panel.childCount"},
  {"objects of the scene", 200000, 'T.Engine.SceneObject.create("lamp") lamps = lamps + 1', asked "lamps"},
} do
  local kind, most, act, count = table.unpack(case)
  game.errors()
  local before = count()
  game.lua(("\n"):rep(line - 1) .. "function add() " .. act .. " end")
  game.lua(([[
    local add = add
    GameMain:GetMod("_Event"):RegisterEvent(T.g_emEvent.Step, function() for _ = 1, %d do add() end end) ]])
    :format(most // 20))
  game.run(4)
  local more, errors = count() - before, game.errors()
  assert(more > most * 0.9 and more < most * 1.2, ("%d %s"):format(more, kind))
  assert(errors:find(("chunk:%d: this line has made %d %s"):format(line, most, kind), 1, true), errors)
  assert(select(2, errors:gsub("ERROR", "")) == 1, errors)
end

-- The player plans on. So does the script once some are gone.
local things = T.ThingMgr.Instance
assert(things:AddBuildingThing(game.lua "return home + 7", "Bed", T.World.Instance.map).AtG)
local function planned()
  local found = {}
  for _, one in pairs(things:GetThingList(T.g_emThingType.Building)) do
    if one.IsValid and one.Key == game.lua "return home + 5" then found[#found + 1] = one end
  end
  return found
end
for _, one in ipairs(planned()) do things:RemoveThing(one) end
game.run(1)
assert(#planned() > 0, "nothing more is planned")

-- A large mod may have one function for everything it makes: a forest, a town, a table. It goes on with each of them.
game.lua(("\n"):rep(20) .. [[  -- a line that has made nothing yet
  function spawn(make, ...) return make(things, ...) end
  function cell() panel:addChild(T.UI.Components.create("ui://InGame/WndBnt")) end
  panel:removeChildren(0, -1)
  for key = 0, 96 * 96 - 1 do
    for _ = 1, 2 do spawn(things.AddPlantThing, key, "TreeFir", map) end
    if key % 6 == 0 then spawn(things.AddBuildingThing, key, "Wall", map) end
  end
  for _ = 1, 3000 do cell() end ]])
game.run(1)
game.lua [[
  cell()
  spawn(things.AddPlantThing, home, "TreeFir", map)
  spawn(things.AddBuildingThing, home, "Wall", map) ]]
game.noErrors()

-- Texts that it loads count together, whatever they say, also in pieces, and under a name like those of texts in
-- definitions.
local _, failed = pcall(game.lua, [[
  for i = 1, 4001 do
    local text = "T.ExTools.Wait(nil, function() return false end, function() end) -- " .. i
    local function piece() piece, text = text, nil return piece end
    load(i % 3 == 0 and piece or text, i % 2 == 0 and "=[" .. i .. "]" or nil)()
  end ]])
assert(tostring(failed):find("this line has made 4000 waits", 1, true), failed)

-- All lines together have a bound, too, also those of texts that could stand in definitions.
local Wait = "T.ExTools.Wait(nil, function() return false end, function() end)"
for _, text in ipairs{Wait, ("T.LuaMgr.Instance:NpcDoLua(nil, %q)"):format(Wait)} do
  _, failed = pcall(game.lua, text)
  assert(tostring(failed):find("this line and others have made 8000 waits", 1, true), failed)
end

-- In a game that was loaded, what a line made before counts as well.
game.load(game.save("piled up"))
local goesOn, message = pcall(game.lua, [[
  local T = CS.Tolvaran local map = T.World.Instance.map local home = map.Things:GetPlayerActiveNpcs()[0].Key
  for _ = 1, 300 do T.ThingMgr.Instance:AddNpc("Rabbit", home, map, T.g_emFightCamp.None) end ]])
assert(not goesOn and message:find("this line has made 2000 people", 1, true), message)
