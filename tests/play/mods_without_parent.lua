-- Mods change one figure of what everybody needs, and forget to name its parent. The game goes on as it was.
local mods = require "mods"
local T = CS.Tolvaran
game.new{seed = "valley", size = 96, quiet = true}
game.run(3)
local function people() return T.World.Instance.map.Things:GetPlayerActiveNpcs() end
people()[0].Practice:Up2Disciple("Gong_8_Jin", 7)
T.SchoolMgr.Instance:CreateSchool()
local count, year = people().Count, T.World.Instance.map.Biomedef.Seasons.Winter.Length
local mine = game.save("mine")
mods.make("Forgetful", {
  ["Settings/Npc/Race/young.xml"] = [[<RaceDefs><List>
    <RaceDef Name="Human"><AdultAge>14</AdultAge></RaceDef>
  </List></RaceDefs>]],
  ["Settings/Biomes/rich.xml"] = [[<BiomeDefs><List><Biome Name="256Biome">
    <BeginItem><li Name="Item_Wood" Count="900" /></BeginItem>
  </Biome></List></BiomeDefs>]],
})
mods.use("Forgetful")
game.load(mine)
game.run(3)
assert(people().Count == count and T.SchoolMgr.Instance.Created, "the sect is lost")
assert(game.errors():find("Human has neither a Parent nor a <Body>", 1, true), "nobody tells the mod's author")
game.new{seed = "valley", size = 96, quiet = true}
local country = T.World.Instance.map.Biomedef
assert(country.BeginItem[0].Count == 900 and country.Seasons.Winter.Length == year)
