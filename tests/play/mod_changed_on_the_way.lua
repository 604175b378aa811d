-- A mod is updated while a party is away. The game goes on with what it has read, or the new scripts would bring things
-- that nobody knows.
local mods, trips = require "mods", require "trips"
local T = CS.Tolvaran

local function update(bell)
  mods.make("Bells", {
    ["Settings/ThingDef/it.xml"] = ([[<ThingDefs><List>
      <ThingDef Name="%s" Parent="Item_Cloth" Type="Item"><ThingName>Bell</ThingName></ThingDef>
    </List></ThingDefs>]]):format(bell),
    ["Scripts/it.lua"] = ([[
      local Bells = GameMain:NewMod("Bells")
      function Bells:Ring()
        local map = CS.Tolvaran.World.Instance.map
        map:DropItems("%s", nil, 5, map.BornCenter)
      end]]):format(bell),
  })
end
update("Item_FirstBell")
mods.use("Bells")
local ids = trips.sect(1, 3)
update("Item_SecondBell")
trips.go("Place_SouthMount", ids)
trips.leave()
game.lua('GameMain:GetMod("Bells"):Ring()')
assert(trips.count("Item_FirstBell") == 5, "the bells are unknown things")

game.save("rung")
T.GameWatch.Instance.ReloadSettings = true  -- as the menu does
game.load("rung")
game.lua('GameMain:GetMod("Bells"):Ring()')
assert(trips.count("Item_SecondBell") == 5, "the update is never read")
