-- A mod's place holds what no map can. The party turns back, and the sect goes on.
local trips, mods, saves = require "trips", require "mods", require "saves"
local T = CS.Tolvaran
local map = "Assets/Resources/FightMap/BearCave/"
local shipped = T.ModsMgr.Instance:FindMod("Example", nil, false).Path:match("(.*)/Mods/") .. "/" .. map
local text = saves.read(shipped .. "map.txt")
mods.make("Cave", {
  [map .. "maplite.txt"] = saves.read(shipped .. "maplite.txt"),
  [map .. "map.txt"] = text,
})
mods.use("Cave")
local ids = trips.sect(1)

local function visit(changed)
  saves.write(game.folder .. "/Mods/Cave/" .. map .. "map.txt", changed)
  T.FightMapMgr.Instance:Change2FightMap({trips.again(ids[1])}, "Place_SouthMount")
  game.frames(3)
  trips.await("they are somewhere", function()
    local main = T.MainManager.Instance
    return main and main.Runing and not T.GameWatch.Instance.Saving
  end)
  return T.FightMapMgr.MainMap ~= nil
end
assert(visit(text), "the map is refused as it is")
trips.leave()
-- An item that says of itself that it is a plant
local faulty, changes = text:gsub('("def|P":{"N":"FightFaBao","T":)2', "%13", 1)
assert(changes == 1 and not visit(faulty), "half a map can be visited")
assert(game.errors():find("the fight map of Place_SouthMount: this thing isn't what it says", 1, true))
game.run(5)
game.save("at-home")
