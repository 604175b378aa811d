-- Mods' properties that are worked out from themselves, by each way there is: that link is left out, and the rest of
-- them is as it was written.
local mods = require "mods"
local T = CS.Tolvaran
game.new{seed = "valley", size = 96, quiet = true}
local function people() return T.World.Instance.map.Things:GetPlayerActiveNpcs() end
local function person() return people()[0].PropertyMgr end
local function join(race)
  return T.ThingMgr.Instance:AddNpc(race, people()[0].Key, T.World.Instance.map, T.g_emFightCamp.None)
end
local turtle = join("YGTurtle").ID
local pond = game.save "pond"
local changed, usual = {"MoveSpeed", "MaxHp", "PainTolerance", "Aptitude", "IsLs"}, {}
for _, name in ipairs(changed) do usual[name] = person():GetProperty(name) end
mods.make("Swift", {["Settings/Property/more.xml"] = [[<Properties><List>
  <Property Name="MoveSpeed" Parent="MoveSpeed"><ParallelProperties><li Name="MoveSpeed" Weight="1.3" /></ParallelProperties></Property>
  <Property Name="MaxHp" Parent="MaxHp"><MathProperty><Value><Expression>MaxHp * 2</Expression></Value></MathProperty></Property>
  <Property Name="Aptitude" Parent="Aptitude"><MathProperty><Value><Expression>Aptitude + 1</Expression></Value></MathProperty></Property>
  <Property Name="PainTolerance" Parent="PainTolerance"><Functions><li Name="Consciousness" /></Functions></Property>
  <Property Name="MaxAge_Turtle"><BaseValue>1</BaseValue><ParallelProperties><li Name="MaxAge" Weight="5" /></ParallelProperties></Property>
  <Property Name="IsLs" Parent="IsLs"><Properties><li Name="LsLingFactor" Weight="0" /></Properties></Property>
  <Property Name="Haste"><BaseValue>2</BaseValue><Properties><li Name="Hurry" /><li Name="LsLingFactor" Weight="0" /></Properties></Property>
  <Property Name="Flow" Parent="LsLingFactor"><MathProperty><Value><Expression>MaxHp * 2</Expression></Value></MathProperty></Property>
  <Property Name="Open"><MathProperty><Value><Expression>(MaxHp * 2</Expression></Value></MathProperty></Property>
</List></Properties>]]})
mods.make("Swifter", {["Settings/Property/more.xml"] = [[<Properties><List>
  <Property Name="Hurry"><BaseValue>3</BaseValue><Properties><li Name="Haste" /><li Name="MaxHp" Weight="0" /></Properties></Property>
  <Property Name="LsLingFactor" Parent="LsLingFactor"><DisplayName>Flow of Ling</DisplayName></Property>
</List></Properties>]]})
mods.use("Swift", "Swifter")
game.load(pond)
local told = game.errors()
for _, name in ipairs(changed) do
  assert(math.abs(person():GetProperty(name) - usual[name]) < 0.01, name)
  assert(told:find("Swift/Settings/Property/more.xml:%d: " .. name .. " is worked out from"), name)
end
assert(person():GetProperty("Hurry") == 3 and person():GetProperty("Haste") == 6)
assert(person():GetProperty("LsLingFactor") == 1, "who only names a property is blamed for another mod's ring")
assert(person():GetProperty("Flow") == 2 * person():GetProperty("MaxHp"), "a formula is its parent's")
assert(person():GetProperty("Open") == 0 and game.errors():find("a bracket isn't closed", 1, true))
assert(told:find("Swifter/Settings/Property/more.xml:2: Hurry is worked out from Haste", 1, true))
person().BaseData:SetBaseValue(T.g_emNpcBasePropertyType.Pain, 0.5)
assert(person():GetProperty("MoveSpeed") > 0.5, "who is in pain stands still")
assert(T.ThingMgr.Instance:FindThingByID(turtle):GetProperty("MaxAge") > 9, "turtles die young")

-- Giants start from what takes the place of their strength, and ogres from their own might. Trolls live as long as
-- titans, until they start from their age.
mods.make("Giants", {
  ["Settings/Property/giants.xml"] = [[<Properties><List>
    <Property Name="Physique_Giant"><BaseValueS>Physique</BaseValueS><AddValue>1</AddValue></Property>
    <Property Name="Might"><BaseValueS>Physique</BaseValueS><AddValue>1</AddValue></Property>
    <Property Name="Brawn"><BaseValue>1</BaseValue><Properties><li Name="Might" /></Properties></Property>
    <Property Name="MaxAge_Titan"><BaseValueS>Physique</BaseValueS><AddValue>5000</AddValue></Property>
  </List></Properties>]],
  ["Settings/Npc/Race/giants.xml"] = [[<RaceDefs><List>
    <RaceDef Name="Giant" Parent="Human"><ReplaceP><li Name="Physique" Value="Physique_Giant" /></ReplaceP></RaceDef>
    <RaceDef Name="Ogre" Parent="Human"><BaseP><li Name="Physique" Value="Brawn" /></BaseP></RaceDef>
    <RaceDef Name="Titan" Parent="Human"><ReplaceP><li Name="MaxAge" Value="MaxAge_Titan" /></ReplaceP></RaceDef>
    <RaceDef Name="Troll" Parent="Titan"><BaseP><li Name="Physique" Value="MaxAge" /></BaseP></RaceDef>
  </List></RaceDefs>]],
})
mods.use("Giants")
game.load(pond)
local giant = join("Giant").PropertyMgr
assert(giant:GetProperty("Physique") == giant.BaseData:GetValue(T.g_emNpcBasePropertyType.Physique), "a giant is weak")
assert(game.errors():find("can't take its place for the race Giant", 1, true), "the author hears nothing")
for _, one in ipairs{person(), join("Ogre").PropertyMgr} do
  assert(one:GetProperty("Might") == one:GetProperty("Physique") + 1, "all lose what ogres can't have")
  assert(one:GetProperty("Brawn") == one:GetProperty("Might"), "all lose what leads ogres to their might")
end
assert(join("Titan").PropertyMgr:GetProperty("MaxAge") > 4000, "titans lose what trolls can't have")
assert(join("Troll").PropertyMgr:GetProperty("MaxAge") > 0, "trolls don't live")
