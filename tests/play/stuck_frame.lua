-- A frame computes for far too long: here in one script, where the game notices it only after that. It is left, and the
-- game saved beside the player's own saves; that one loads without the mod, and holds everybody.
local mods, saves = require "mods", require "saves"
local T = CS.Tolvaran
mods.make("Hasty", {
  ["Info.json"] = '{"Name": "Hasty", "DisplayName": "Great haste", "GameVersion": 1}',
  ["Settings/ThingDef/it.xml"] = [[<ThingDefs><List>
    <ThingDef Name="Item_Hasty" Parent="ItemBase" Type="Item"><ThingName>Hourglass</ThingName><ClassName>Hourglass</ClassName>
      <MaxStack>1</MaxStack><Item Kind="Material" Lable="Other"/></ThingDef>
    <ThingDef Name="Item_Dated" Parent="Item_Hasty" Type="Item"><ThingName>Calendar</ThingName><ClassName>Calendar</ClassName></ThingDef>
  </List></ThingDefs>]],
  ["Scripts/it.lua"] = [[
    GameMain:NewMod('Hasty')
    ASKED = 0
    local function keeper(word) return load("ASKED = ASKED + 1 while HANGS do end return '" .. word .. "'", word) end
    for i = 1, 20 do GameMain:NewMod("Haste" .. i).OnSave = keeper("hurry " .. i) end
    GameMain:GetMod("ThingHelper"):Class("Hourglass").GetSaveData = keeper("fine sand")
    GameMain:GetMod("ThingHelper"):Class("Calendar").GetSaveData = function() return TODAY or "the first" end
  ]]})
mods.use("Hasty")
game.new{seed = "valley", size = 96, quiet = true}
game.run(3)
local function people()
  local names = {}
  for _, npc in pairs(T.World.Instance.map.Things:GetPlayerActiveNpcs()) do names[#names + 1] = npc:GetName() end
  table.sort(names)
  return table.concat(names, ", ")
end
local map = T.World.Instance.map
map:DropItems("Item_Hasty", nil, 1, map.Things:GetPlayerActiveNpcs()[0].Key)
local calendar = map:DropItems("Item_Dated", nil, 1, map.Things:GetPlayerActiveNpcs()[0].Key)[0]
game.save("in time")
local everybody, before = people(), T.GameWatch.Instance.LoadFile

-- No mod's script is asked what it wants to keep, as any may be the reason: what they gave before stands in the save.
-- What the game's own scripts keep is of the same time as all else.
game.lua("GameMain:GetMod('RPG'):SetFlag('latest deed', true)")
local function asked(save)
  local text = saves.read(game.file(save))
  assert(text:find("latest deed", 1, true), "the game's own scripts weren't asked")
  for _, word in ipairs{"hurry 1", "hurry 20", "fine sand"} do assert(text:find(word, 1, true), word .. " is lost") end
  return game.lua("return ASKED")
end
game.lua("HANGS, ASKED = true, 0")
mods.hang("GameMain:GetMod('Hasty').OnStep", function() game.run(0.1) end)
local save = T.GameWatch.Instance.LoadFile
assert(save ~= before and save:find("_saved_when_stuck$"), save)
assert(asked(save) == 0, "the save waited for scripts")
game.run(3)

-- Nor does the player's own save wait for all of them.
local count = asked(game.save("slow"))
assert(count > 0 and count < 16, count .. " scripts that never end were asked")

-- Whoever sets out then takes along what scripts keep by now.
game.lua("TODAY = 'the second'")
assert(calendar.luaclass:GetSaveData() == "the second", "the scripts of travellers aren't asked after a slow save")
game.errors()

mods.use()
game.load(save)
assert(people() == everybody, people() .. " in place of " .. everybody)
game.run(3)
game.load(before)

-- A map comes to its end all the same, and the party to the next one.
local steps, trips = require "steps", require "trips"
local ids = trips.sect(1)
game.longestFrame(2)
for _, travel in ipairs{function() trips.go("Place_SouthForest", ids) end, trips.leave} do
  game.lua("GameMain:NewMod('Hasty').OnSyncSave = function() while true do end end")
  travel()
end
game.longestFrame(60)

-- Whatever ends the world alone: nobody stays where it was.
game.attend()
T.MainManager.Instance:Destroy()
steps.told("没能存档，请读取以前的存档。")
assert(steps.shown("Wnd_MainMenu"))
