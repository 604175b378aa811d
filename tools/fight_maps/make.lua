-- Makes the named maps, or all, and puts them among the game's data.
package.path = "tools/fight_maps/?.lua;" .. package.path
local T = CS.Tolvaran
local kit, maps = require "kit", require "maps"
local Files = {"map.txt", "maplite.txt", "t1.png", "t2.png", "color.png"}

local function make(map)
  T.GameWatch.Instance.SizeMap, T.GameWatch.Instance.BlankMap = map.size, true
  game.new{mode = "EditorRPG", seed = map.name, people = 0}
  kit.begin(map.name)
  map.layOut()
  kit.paint()
  local folder = T.FightMapMgr.Instance:MakeMap(map.name, kit.amend)
  for _, file in ipairs(Files) do
    kit.write(("data/Assets/Resources/FightMap/%s/%s"):format(map.name, file), assert(io.open(folder .. "/" .. file, "rb")):read("a"))
  end
  local tables = "data/Settings/Language/OfficialEnglish/SL/Assets/Resources/FightMap/" .. map.name .. "/map/map"
  if #kit.paths > 0 then
    kit.write(tables .. "_Config.txt", table.concat(kit.paths, "\n") .. "\n")
    kit.write(tables .. "_Dictionary.txt", table.concat(kit.translations, "\n") .. "\n")
  end
  print(map.name)
end

kit.makeWanted(maps, make)
