-- A mod is updated while a party is away. The game goes on with what it has read, or the new scripts would bring things
-- that nobody knows. What they write into definitions at each start is written once, and those that they make are whole.
-- Whoever has something by such a definition has it neither once more nor less after each load and journey.
local mods, trips, colony = require "mods", require "trips", require "colony"
local T = CS.Tolvaran

local function update(bell)
  mods.make("Bells", {
    ["Settings/ThingDef/it.xml"] = ([[<ThingDefs><List>
      <ThingDef Name="%s" Parent="Item_Cloth" Type="Item"><ThingName>Bell</ThingName></ThingDef>
    </List></ThingDefs>]]):format(bell),
    ["Scripts/it.lua"] = ([[
      local Bells, T = GameMain:NewMod("Bells"), CS.Tolvaran
      local handbook = T.AllIllustratedHandMgr.m_IllDatas
      for book, chapters in pairs(handbook) do handbook[book] = chapters end
      function Bells:OnInit()
        local meal = T.ThingMgr.Instance:GetDef(T.g_emThingType.Item, "Item_HomeFood")
        local food = meal.Item.Food
        meal.ThingName = meal.ThingName .. "!"
        meal._ThingName = meal._ThingName .. "!"  -- the same text
        meal:set_Desc(meal.Desc .. "!")
        for _, story in pairs(T.MapStoryMgr.m_mapStories) do assert(story.Name) end
        local gong = T.PracticeMgr.Instance:GetGongDef("Gong_1_Shui")
        food.Nutrition = food.Nutrition / 2
        T.GameUlt.SetTypeValue(meal, "Item.Food.Water", food.Water + 7)
        gong.Stages[0].Value = gong.Stages[0].Value * 2
        gong.Skill:Add("Farming")
        local thirst, gas = T.LingShouMgr.Instance:GetLsCD("Drink"), T.ElixirGasMgr.Config  -- records, and no definitions
        thirst.Sec, gas.AttenuationSpeed = thirst.Sec / 2, gas.AttenuationSpeed * 2
        local rice = T.ModifierMgr.Instance:GetDef("Modifier_Dish_BambooRice").Properties[0]
        local cut = T.NpcMgr.Instance:GetDamageDef("Cut1")
        local wall = T.ThingMgr.Instance:GetDef(T.g_emThingType.Building, "Wall")
        rice.AddP, cut.Pain, wall.MaxHitPoints = rice.AddP * 5, cut.Pain / 2, wall.MaxHitPoints * 4
        local effect = T.ModifierDef()
        effect.Name, effect.DisplayName, effect.Duration, effect.Sync = "Ringing", "Ringing ears", -1, 1
        T.GameUlt.InheritClass(effect, T.ModifierMgr.Instance:GetDef("Lasting"))
        effect.Moods = {}
        effect.Moods:Add("Ringing")
        T.ModifierMgr.Instance:AddModifier(effect)
        local heir = T.ModifierDef()
        T.GameUlt.InheritClass(heir, T.ModifierMgr.Instance:GetDef("FSZhenWu_1"))  -- they share their lists
        heir.Properties[0].AddV = heir.Properties[0].AddV + 1
        heir.Properties:Add(heir.Properties[0])
        local way = T.GongDef()
        T.GameUlt.InheritClass(way, gong)
        way.Stages[1].Necks[0].Value = way.Stages[1].Necks[0].Value + 1
        local other = T.ModifierDef()
        other.Properties = T.ModifierMgr.Instance:GetDef("FSZhenWu_1").Properties
        collectgarbage()
        other.Properties:Add(other.Properties[0])
      end
      function Bells:Enchant(id)
        T.ThingMgr.Instance:FindThingByID(id):SetSpecialFlag(T.g_emNpcSpecailFlag.FLAG_MAGICING, 1)
      end
      function Bells:Ring()
        local map = CS.Tolvaran.World.Instance.map
        map:DropItems("%s", nil, 5, map.BornCenter)
      end]]):format(bell),
  })
end
update("Item_FirstBell")
mods.use("Bells")
local function changed()
  local gong = T.PracticeMgr.Instance:GetGongDef("Gong_1_Shui")
  local meal = T.ThingMgr.Instance:GetDef(T.g_emThingType.Item, "Item_HomeFood")
  local food = meal.Item.Food
  local shared = T.ModifierMgr.Instance:GetDef("FSZhenWu_1").Properties
  return ("%s %s %g %g %g %d %d, %d of %g, %g %g, %d"):format(meal.ThingName, meal.Desc, food.Nutrition, food.Water,
    gong.Stages[0].Value, gong.Stages[1].Necks[0].Value, gong.Skill.Count, shared.Count, shared[0].AddV,
    T.LingShouMgr.dicLsCD.Drink.Sec, T.ElixirGasMgr.Config.AttenuationSpeed,
    T.AllIllustratedHandMgr.Instance:GetCount(T.IllHandType.None))
end
local ids = trips.sect(1, 3)
local once = changed()
assert(T.MapStoryMgr.Instance:GetStoryDef("BaseFillingStory").ItemCache.Count > 0, "a script reads stories, and bundles are empty")
local function way() return trips.again(ids[1]).Practice end
way():SetStageValue(750)
local share = way().StageValueP
trips.again(ids[1]):AddModifier("Ringing")
game.lua(("CS.Tolvaran.ThingMgr.Instance:FindThingByID(%d).PropertyMgr:AddFeature('Scarred')"):format(ids[1]))
local function hears()
  local his = trips.again(ids[1]).PropertyMgr
  assert(his:FindModifier("_F_Scarred"), "the effect of a trait that a script has given is lost")
  local ringing = his:FindModifier("Ringing")
  assert(ringing.def.Moods.Count == 1, "what a script has added to an effect of its own is lost")
  return ringing
end

colony.resume()
local people, wall = {}, colony.built("Wall", "Item_Wood").ID
for i, person in ipairs(colony.people()) do people[i] = person.ID end
local function state()
  game.run(1)
  local text = ("wall %.0f"):format(trips.again(wall).Hp)
  for _, id in ipairs(people) do
    local person = trips.again(id).PropertyMgr
    local pain = person.BaseData:GetValue(T.g_emNpcBasePropertyType.Pain)
    text = text .. (", speed %.2f, pain %.2f"):format(person:GetProperty("MoveSpeed", true), math.abs(pain))
  end
  return text
end
local sound = state()
for _, id in ipairs(people) do
  trips.again(id):AddModifier("Modifier_Dish_BambooRice")
  trips.again(id):AddDamage("LeftFoot", "Cut1", 0.8)
end
local hurt = state()
assert(hurt ~= sound, hurt)
local function expectSame(when) assert(state() == hurt, when .. ": " .. state() .. " in place of " .. hurt) end
local function worries() return T.NpcMgr.Instance:GetMoodDef("Mood_BloodSpent").MaxStack end
game.lua 'CS.Tolvaran.NpcMgr.m_mapMoodDefs.Mood_BloodSpent.MaxStack = 7'  -- which it has from its parent, once looked up
assert(worries() == 7)
update("Item_SecondBell")
trips.go("Place_SouthMount", ids)
assert(worries() == 1, "a journey takes a number from a mood that a script has changed: " .. worries())
assert(changed() == once, "a journey changes definitions once more: " .. changed() .. " in place of " .. once)
assert(hears() and hears():GetName() == "Ringing ears", "an effect that a script has made is lost on the way")
trips.leave()
assert(changed() == once, "the way home changes definitions once more: " .. changed() .. " in place of " .. once)
expectSame("after a journey of others")
way():SetStageValue(way().StageValue)
assert(way().StageValueP >= share, "a longer stage costs progress each time: " .. way().StageValueP .. " of " .. share)
assert(hears(), "an effect that a script has made is lost on the way home")
game.lua('GameMain:GetMod("Bells"):Ring()')
assert(trips.count("Item_FirstBell") == 5, "the bells are unknown things")

game.save("rung")
T.GameWatch.Instance.ReloadSettings = true  -- as the menu does
game.load("rung")
expectSame("after an evening")
game.load(game.save("again"))
expectSame("after another")
for _, id in ipairs(people) do
  trips.again(id):RemoveModifier("Modifier_Dish_BambooRice")
  trips.again(id).PropertyMgr.BodyData:RemoveAllDamange()
end
assert(state() == sound, "something stays of a meal and a wound: " .. state() .. " in place of " .. sound)
game.lua('GameMain:GetMod("Bells"):Ring()')
assert(trips.count("Item_SecondBell") == 5, "the update is never read")

-- The party leaves in the middle of a mod's scene, and then the mod is off.
trips.go("Place_SouthMount", ids)
game.lua(('GameMain:GetMod("Bells"):Enchant(%d)'):format(ids[1]))
trips.leave()
assert(not trips.again(ids[1]).CanDoAction)
trips.again(wall).Hp = trips.again(wall).MaxHp - 1
mods.goOnWith()
game.run(1)
assert(trips.again(ids[1]).CanDoAction, "he stays spellbound for good")
assert(trips.again(wall).Hp == trips.again(wall).MaxHp, "a wall stays stronger than it can be once its mod is off")

-- What the class of a thing or an effect has set ends with it, however its script has changed since, and with whoever is left
-- behind on a journey.
local function strengthen(factor)
  mods.update("Altars", {["Scripts/it.lua"] = ([==[
    local T = CS.Tolvaran
    local Altar, Bond = GameMain:GetMod("ThingHelper"):Class("Altar"), GameMain:GetMod("_ModifierScript"):Class("Bond")
    local function change(rule, times) T.RuntimeVar.Var[rule] = T.RuntimeVar.Var[rule] * times end
    function Altar:Init() self.it:AddSaveBtnData("Pray FACTOR times", "", "", "", "") end
    function Altar:Step()
      if self.burns ~= nil then return end
      self.burns = true
      change("RotSpeedScale", FACTOR)
    end
    function Altar:PickUp() if self.burns then change("RotSpeedScale", 1 / FACTOR) end end
    function Altar:GetSaveData() return self.burns and "burns" end
    function Altar:LoadData(text) self.burns = text == "burns" end
    GameMain:NewMod("Altars").PutOut = function(_, id)
      T.ThingMgr.Instance:FindThingByID(id).luaclass:GetTable().burns = false
      change("RotSpeedScale", 1 / FACTOR)
    end
    function Bond:Enter() change("BuildSpeedScale", FACTOR) end
    function Bond:Leave() change("BuildSpeedScale", 1 / FACTOR) end
  ]==]):gsub("FACTOR", factor), ["Settings/ThingDef/it.xml"] = [[<ThingDefs><List>
    <ThingDef Name="Altar" Parent="PoleLamp" Type="Building"><ClassName>Altar</ClassName></ThingDef>
  </List></ThingDefs>]], ["Settings/Modifiers/it.xml"] = [[<ModifierDefs><List>
    <Modifier Name="Bound" Parent="Lasting"><LuaClassName>Bond</LuaClassName></Modifier>
  </List></ModifierDefs>]]})
end
local function expectRules(rotting, building, when)
  game.run(5)
  local rules = T.RuntimeVar.Var
  local are = ("%.2f %.2f"):format(rules.RotSpeedScale, rules.BuildSpeedScale)
  assert(are == ("%.2f %.2f"):format(rotting, building), when .. ": " .. are)
end
strengthen(2)
local altar = colony.built("Altar", "Item_Wood").ID
trips.again(ids[1]):AddModifier("Bound")
expectRules(2, 2, "an altar and a vow")
trips.go("Place_SouthMount", ids)
T.ThingMgr.Instance:AddNpc("Deer", trips.again(ids[1]).Key, T.World.Instance.map, T.g_emFightCamp.None):AddModifier("Bound")
expectRules(2, 4, "a deer is bound, too")
trips.leave()
expectRules(2, 2, "the deer stays there")
strengthen(5)
assert(trips.again(altar).btns.Count == 1, "the former button stands beside the present one")
T.ThingMgr.Instance:RemoveThing(trips.again(altar))
trips.again(ids[1]):RemoveModifier("Bound")
expectRules(1, 1, "both are gone")

altar = colony.built("Altar", "Item_Wood").ID
expectRules(5, 1, "another altar")
game.lua(('GameMain:GetMod("Altars"):PutOut(%d)'):format(altar))
expectRules(1, 1, "it is put out")
T.ThingMgr.Instance:RemoveThing(trips.again(altar))
expectRules(1, 1, "it is gone")

-- What a mod sets at each start and what it sets later are the same after a journey.
mods.make("Doubles", {["Scripts/it.lua"] = [[
  local Doubles = GameMain:NewMod("Doubles")
  function Doubles:Make(rule, times)
    local rules = CS.Tolvaran.RuntimeVar.Var
    rules[rule] = rules[rule] * times
  end
  function Doubles:OnInit() self:Make("RotSpeedScale", 2) end
]]})
mods.goOnWith("Doubles")
game.lua "GameMain:GetMod('Doubles'):Make('BuildSpeedScale', 1.5)"
expectRules(2, 1.5, "a mod has changed two rules")
trips.go("Place_SouthMount", ids)
expectRules(2, 1.5, "on a journey")
trips.leave()
expectRules(2, 1.5, "at home again")

-- A mod gives an effect a class while somebody is under it. That begins then, once, also after an evening without the mod.
mods.make("Feast", {["Settings/Modifiers/it.xml"] = [[<ModifierDefs><List>
  <Modifier Name="Modifier_Dish_BambooRice" Parent="Modifier_Dish_BambooRice"><LuaClassName>Full</LuaClassName></Modifier>
</List></ModifierDefs>]], ["Scripts/it.lua"] = [[
  local Full, rules = GameMain:GetMod("_ModifierScript"):Class("Full"), function() return CS.Tolvaran.RuntimeVar.Var end
  function Full:Enter() rules().BuildSpeedScale = rules().BuildSpeedScale * 2 end
  function Full:Leave() rules().BuildSpeedScale = rules().BuildSpeedScale / 2 end
]]})
mods.goOnWith()
trips.again(ids[1]):AddModifier("Modifier_Dish_BambooRice")
for evening, building in ipairs{2, 2, 1, 1, 2} do
  mods.goOnWith(building == 2 and "Feast" or nil)
  expectRules(1, building, "evening " .. evening .. " of the feast")
end
trips.again(ids[1]):RemoveModifier("Modifier_Dish_BambooRice")
expectRules(1, 1, "after the feast")
