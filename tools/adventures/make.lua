-- Makes the named maps, or all, and puts them among the game's data.
package.path = "tools/adventures/?.lua;tools/fight_maps/?.lua;" .. package.path
local T = CS.Tolvaran
local kit, cast = require "kit", require "cast"
local maps = dofile("tools/adventures/maps.lua")

local function write(file, bytes)
  os.execute(("mkdir -p '%s'"):format(file:match("(.*)/")))
  assert(io.open(file, "wb")):write(bytes):close()
end

local function make(map)
  T.GameWatch.Instance.SizeMap, T.GameWatch.Instance.BlankMap = map.size, true
  game.new{mode = "EditorRPG", seed = map.name, people = 0}
  kit.begin(map.name)
  cast.begin()
  map.layOut()
  game.run(0.5) -- walls become rooms
  cast.finish()
  local folder = T.RPGMapMgr.Instance:TxtSave("MadeMaps/" .. map.name)
  for _, file in ipairs{"map.txt", "size.txt"} do
    write(("data/Settings/RPG/Maps/%s/%s"):format(map.name, file), assert(io.open(folder .. "/" .. file, "rb")):read("a"))
  end
  local tables = "data/Settings/Language/OfficialEnglish/SL/Settings/RPG/Maps/" .. map.name .. "/map/map"
  write(tables .. "_Config.txt", table.concat(cast.paths, "\n") .. "\n")
  write(tables .. "_Dictionary.txt", table.concat(cast.translations, "\n") .. "\n")
  print(map.name)
end

local wanted = {}
for _, name in pairs(arg) do wanted[name] = true end
for _, map in ipairs(maps) do
  if wanted[map.name] or not next(wanted) then make(map) end
end
