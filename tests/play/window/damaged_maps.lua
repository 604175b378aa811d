-- A damaged map of an adventure opens in the editor, or is refused with a reason; the program goes on.
local player, steps, saves = require "player", require "steps", require "saves"
local T = CS.Tolvaran
steps.menu()
game.attend(false)
local folder = "Settings/RPG/Maps/MirrorPath/"
local source = require "mods".shipped .. folder
local target = game.folder .. "/Mods/MyAdventure/" .. folder
os.execute(("mkdir -p '%s'"):format(target))
local map = saves.read(source .. "map.txt")
saves.write(target .. "size.txt", saves.read(source .. "size.txt"))

-- What the game does with a map of these bytes: "open" or "refused"
local function try(bytes)
  saves.write(target .. "map.txt", bytes)
  T.RPGMapMgr.EditorRPGMap(target)
  game.frames(1)
  player.waitUntil("an answer", function()
    return T.MainManager.Instance and T.MainManager.Instance.Runing or T.GameWatch.Instance.Error ~= T.g_emGameError.None
  end, 3000)
  local open = T.GameWatch.Instance.Error == T.g_emGameError.None
  game.frames(30)
  if open then T.GameWatch.Instance:Back2Menu(false, false) end
  player.waitUntil("the menu", function() return not T.GameWatch.InGame and T.Wnd_MainMenu.Instance.isShowing end, 3000)
  T.GameWatch.Instance.Error = T.g_emGameError.None
  return open and "open" or "refused"
end

-- The program ended while a larger map was saved over it: one of the two new files had its name already.
saves.write(target .. "map.txt.saving", map)
assert(try(map:sub(1, 9)) == "open", "a map whose saving was interrupted is lost")

for what, case in pairs{
  whole = {map, "open"},
  cut = {map:sub(1, #map // 2), "refused"},
  ["a thing missing"] = {map:gsub('"Things":%[%b{}', '"Things":[null', 1), "open"},
  ["half a person"] = {map:gsub('"PropertyMgr|P":{', '"PropertyMgr|X":{', 1), "open"},
  ["no number left for another effect"] = {map:gsub('("Modifiers":{"data":%b{},"id":)%d+', "%12147483647", 1), "refused"},
  ["an impossible sex"] = {map:gsub('"Sex|P":%d', '"Sex|P":99999'), "open"},
} do
  assert(what == "whole" or case[1] ~= map, what .. " is the map itself")
  local became = try(case[1])
  assert(became == case[2], what .. ": " .. became)
end
