-- Makes the named maps, or all, and puts them among the game's data.
package.path = "tools/adventures/?.lua;tools/fight_maps/?.lua;" .. package.path
local T = CS.Tolvaran
local kit, cast = require "kit", require "cast"
local maps = dofile("tools/adventures/maps.lua")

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
    kit.write(("data/Settings/RPG/Maps/%s/%s"):format(map.name, file), assert(io.open(folder .. "/" .. file, "rb")):read("a"))
  end
  local tables = "data/Settings/Language/OfficialEnglish/SL/Settings/RPG/Maps/" .. map.name .. "/map/map"
  kit.write(tables .. "_Config.txt", table.concat(cast.paths, "\n") .. "\n")
  kit.write(tables .. "_Dictionary.txt", table.concat(cast.translations, "\n") .. "\n")
  print(map.name)
end

kit.makeWanted(maps, make)
