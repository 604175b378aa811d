-- An old sect gets honest mods, updates of them and a better translation: whom and what the player knows stays as it is.
local mods, saves, cultivators = require "mods", require "saves", require "cultivators"
local steps, trips = require "steps", require "trips"
local T = CS.Tolvaran
local English = "Language/OfficialEnglish/Settings/"
local names = English .. "Practice/RandomGong/Names/"

mods.use()
game.new{seed = "valley", size = 96, quiet = true}
game.run(1)

-- Methods
local function make(level, least)
  local wanted = T.RandomRuleInfo()
  wanted.lv, wanted.minlv = level, least or 0
  local name = T.PracticeMgr.Instance.RGongMgr:Random(nil, wanted, false).Name
  T.SchoolMgr.Instance:UnLockGong(name)
  return name
end
local function costs(name)
  local items = {}
  for _, stage in pairs(T.PracticeMgr.Instance:GetGongDef(name).Stages) do
    for _, neck in pairs(stage.Necks) do
      items[#items + 1] = neck.ItemCost and neck.ItemCost.Count > 0 and neck.ItemCost[0].name or nil
    end
  end
  return table.concat(items, " ")
end
local function method(name)
  local gong, trees = T.PracticeMgr.Instance:GetGongDef(name), T.PracticeMgr.Instance.SkillTree
  local lines = {gong.DisplayName, costs(name)}
  for _, stage in pairs(gong.Stages) do
    for _, neck in pairs(stage.Necks) do lines[#lines + 1] = stage.Value .. " " .. neck.DisplayName end
  end
  for _, node in pairs(trees:GetGongTree(name)) do
    local art = trees:GetDef(node).Esoterica
    art = art and T.EsotericaMgr.Instance:GetSysEsoterica(art)
    lines[#lines + 1] = ("%s %s"):format(node, art and art.DisplayName)
  end
  return table.concat(lines, "\n")
end

-- People of other sects
local function list(all, name)
  local texts = {}
  for _, one in pairs(all or {}) do texts[#texts + 1] = tostring(name and name(one) or one) end
  return table.concat(texts, " ")
end
local function person(seed)
  local people = T.JianghuMgr.Instance
  local he = people:GetJHNpcDataByRandomSeed(seed)
  return ("%s likes %s, hates %s, carries %s, knows %s"):format(people:GetJHNpcName(seed, true), list(he.LikeItems),
    list(he.HateItems), list(he.Carry, function(item) return item.ThingDef end), list(he.Hobby))
end

local known = {}
local function check(when)
  for what, before in pairs(known) do
    local now = type(what) == "number" and person(what) or method(what)
    assert(now == before, ("%s:\n%s\nbecame\n%s"):format(when, before, now))
  end
end
for i = 1, 12 do
  local name = make(i % 4 + 1)
  known[name] = method(name)
end
for sect = 1, 12 do
  for stage = 1, 5 do
    for _, seed in pairs(T.JianghuMgr.Instance:GetRandomSchoolNpcLSeeds(sect, 2, stage, stage)) do
      T.JianghuMgr.Instance:AddKnowNpcData(seed, T.g_emJHNpcDataType.None, 60)
      known[seed] = person(seed)
    end
  end
end

-- A disciple follows one of these methods, up to the middle of a stage.
local own = make(4, 4)
local pupil = T.World.Instance.map.Things:GetPlayerActiveNpcs()[0]
local id = pupil.ID
pupil.Practice:Up2Disciple(own, 4)
pupil.Practice:RandomTree(false)
pupil.Practice:SetStageValue(pupil.Practice.CurStageValue * 0.4)
local function way()
  local his = T.ThingMgr.Instance:FindThingByID(id).Practice
  return ("%s: stage %d, %.0f%%, %s"):format(his.Gong.DisplayName, his.LogicStage, his.StageValueP * 100, list(his.LearnedTreeList))
end
local progress = way()

local function pills(...)
  local all = {}
  for _, name in ipairs{...} do all[#all + 1] = ('<ThingDef Name="Tea%s" Parent="%s" Type="Item"/>'):format(name, name) end
  return "<ThingDefs><List>" .. table.concat(all) .. "</List></ThingDefs>"
end
local newcomers = {}
for sect = 1, 12 do
  for _, stage in ipairs{"Qi", "Dan1", "Dan2", "God", "God2"} do
    newcomers[#newcomers + 1] = ('<Def Name="New%d%s" School="%d"><GongLevel>%s</GongLevel><LastName>New</LastName></Def>')
      :format(sect, stage, sect, stage)
  end
end
local few = {"Item_Dan_Calm", "Item_Dan_Deep", "Item_Dan_Heal", "Item_Dan_Warm", "Item_Dan_Blood", "Item_Herb", "Item_Silk"}
mods.make("More", {
  ["Settings/ThingDef/it.xml"] = pills(table.unpack(few)),
  ["Settings/Jianghu/Npc/it.xml"] = "<JianghuNpcDefs><List>" .. table.concat(newcomers) .. "</List></JianghuNpcDefs>",
})
local function longer(file) return (mods.read(file):gsub("([^\n]+)", "%1,Moon")) end
local function half(file)  -- the first nine lines
  local lines = {}
  for line in mods.read(file):gmatch "[^\n]*\n" do lines[#lines + 1] = #lines < 9 and line or nil end
  return table.concat(lines)
end
mods.make("Words", {
  [names .. "origins.txt"] = longer(names .. "origins.txt"),
  [names .. "endings.txt"] = longer(names .. "endings.txt"),
  [names .. "necks.txt"] = half(names .. "necks.txt"),
  [English .. "Display/EsotericaName/SkillSuffix.txt"] = longer(English .. "Display/EsotericaName/SkillSuffix.txt"),
})

mods.goOnWith("More", "Words")
check "with more of everything"
assert(way() == progress, way())
assert(T.JianghuMgr.Instance:UnLockJiangHuNpc("New3God") > 0, "the mod's people are nowhere")

-- What a method of these days asks for, it asks for after an update of the mod, too.
local asks = {}
for i = 1, 30 do
  local name = make(i % 4 + 1)
  asks[name] = costs(name)
end
mods.make("More", {["Settings/ThingDef/it.xml"] = pills("Item_Dan_Dew", "Item_Dan_Eye", table.unpack(few))})
mods.goOnWith("More")
local askFor = 0
for name, items in pairs(asks) do
  assert(costs(name) == items, ("%s asked for %s, and now for %s"):format(name, items, costs(name)))
  if items ~= "" then askFor = askFor + 1 end
end
assert(askFor > 3, "no method asks for what the mod brings")
mods.goOnWith()
check "without them"

-- Fewer words in a line leave out words, and nothing else.
local function arts()
  local all, trees = {}, T.PracticeMgr.Instance.SkillTree
  for _, node in pairs(trees:GetGongTree(own)) do
    local art = trees:GetDef(node).Esoterica
    art = art and T.EsotericaMgr.Instance:GetSysEsoterica(art)
    all[#all + 1] = ("%s %s %s"):format(node, art and art.TID, art and art.Value)
  end
  return table.concat(all, "\n")
end
local suffixes, before = English .. "Display/EsotericaName/Suffix.txt", arts()
mods.make("Short", {[suffixes] = mods.read(suffixes):gsub("treasure,[^\n]*", "treasure"):gsub("gong,[^\n]*", "gong")})
mods.goOnWith("Short")
assert(arts() == before, "words decide what a method teaches")

-- A method that can't be made for an evening, or is a mod's that is off, has its disciples back afterwards.
local function loadWith(level, becomes)
  local save = game.save("level")
  local count = saves.change(save, '("lv":)%d+(,"minlv":)' .. level .. "%f[%D]", ("%%1%d%%2%d"):format(becomes, becomes))
  assert(count == 1, "the save says otherwise what was asked of the method")
  game.load(game.adopt(game.file(save)))
end
mods.goOnWith()
loadWith(4, 99)  -- there is no such level
assert(way() ~= progress, "it can be made")
game.run(60)
loadWith(99, 4)
assert(way() == progress, way())

local gongs = mods.read "Practice/Gong/gongs.xml"
mods.make("Green", {["Settings/Practice/Gong/own.xml"] = gongs:match "^.-<List>"
  .. gongs:match '<Gong Name="Gong_1_Shui">.-</Gong>':gsub("Gong_1_Shui", "green_way") .. gongs:match "</List>.*$"})
mods.goOnWith("Green")
cultivators.climb(cultivators.disciple(1, "green_way"), 3)
id = cultivators.disciple(1, "green_way").ID
progress = way()
mods.goOnWith()
game.run(60)
mods.goOnWith("Green")
assert(way() == progress, way())

-- A rule that a mod sets on a journey holds at home, as the mod remembers to have set it.
mods.make("Rules", {["Scripts/it.lua"] = [[
  local rules = GameMain:NewMod("Rules")
  function rules:OnSave() return self.done end
  function rules:OnLoad(text) self.done = text end
  rules.OnSyncSave, rules.OnSyncLoad = rules.OnSave, rules.OnLoad
  function rules:OnInit() CS.Tolvaran.RuntimeVar.Var.RotSpeedScale = 0.5 end
  function SetRules()
    rules.done = "done"
    CS.Tolvaran.RuntimeVar.Var.BuildSpeedScale = CS.Tolvaran.RuntimeVar.Var.BuildSpeedScale * 2
  end
  function ChangeFood(rate)
    local food, drops = CS.Tolvaran.Effect_EatFoodDrop(), CS.Tolvaran.RuntimeVar.Var.EatFoodDrops
    food.rate = rate
    drops:Remove(1)
    assert(drops:Add(food) == 1)
  end]]})
mods.goOnWith("Rules")
game.lua "ChangeFood(0.25)"
local function speeds() return ("%.1f %.1f"):format(T.RuntimeVar.Var.RotSpeedScale, T.RuntimeVar.Var.BuildSpeedScale) end
trips.go("Place_SouthMount", {id})
game.lua "SetRules() ChangeFood(0.75)"
trips.leave()
game.run(1)
assert(speeds() == "0.5 2.0", "at home: " .. speeds())
local food = T.RuntimeVar.Var.EatFoodDrops:GetDataValues()
assert(#food == 1 and food[0].rate == 0.75, "what it has put in place of another effect there isn't at home")
mods.goOnWith("Rules")
assert(speeds() == "0.5 2.0", "loaded: " .. speeds())
mods.goOnWith()
assert(speeds() == "1.0 1.0", "without the mod: " .. speeds())

-- What a story gives the sect on a journey it has at home, too, and what it has at home is known on the next one.
local gifts = {
  recipe = {"world:UnlockMade('Item_Cape_Sp3')", "T.ThingMgr.Instance:IsMadeUnlock('Item_Cape_Sp3')"},
  core = {"world:UnLockZhenNode('ZhenMainNode_Pearl')", "T.ZhenMgr.Instance.m_hsUnlockNode:Contains('ZhenMainNode_Pearl')"},
  formation = {"world:ImportZhenShape('Pearls', '12|12|0|ZhenMainNode_Pearl|11|12|2|ZhenNode_Blade|13|12|5|ZhenNode_Buckler', '')",
    "T.ZhenMgr.Instance.m_mapZhenShape.Count > 0"},
  adventure = {"world:UnLockWorld('MirrorValley')", "T.RPGMapMgr.Instance:IsWorldUnlock('MirrorValley')"},
  place = {"me:UnLockPlace('Place_Desert')", "not world:CheckPlaceUnLock('Place_Desert')"},
  rumour = {"me:AddSecret(1)", "me:HasSecret(1)"},
  ["great power"] = {"world:AddDaNeng()", "T.SpNpcMgr.Instance.m_SpNpcInfo ~= nil"},
  flag = {"GMod.RPG:SetFlag('told', true)", "GMod.RPG:GetFlag('told') == true"},
}
local function script(line)
  return game.lua("local T = CS.Tolvaran local me = T.World.Instance.map.Things:GetPlayerActiveNpcs()[0].LuaHelper " .. line)
end
local function expectGifts(given, when)
  for what, gift in pairs(gifts) do
    assert(script("return " .. gift[2]) == given, ("%s: the %s is %s"):format(when, what, given and "unknown" or "known already"))
  end
end
expectGifts(false, "before")
trips.go("Place_SouthMount", {id})
for _, gift in pairs(gifts) do script(gift[1]) end
expectGifts(true, "on a journey")
trips.leave()
steps.settle()
expectGifts(true, "at home")
trips.go("Place_SouthMount", {id})
expectGifts(true, "on the next journey")
script "GMod.RPG:SetFlag('told', false)"
trips.leave()
assert(not script "return GMod.RPG:GetFlag('told')", "what has ended on a journey goes on at home")

-- Whoever is won over or carried off on a journey waits at home.
local function waiting()
  return #trips.npcs(function(npc) return npc.JobEngine.CurJob and npc.JobEngine.CurJob.jobdef.Name == "JobWaitHelp" end)
end
steps.run(1)
for takesTime = 0, 1 do  -- a mutation keeps them away for as long as the journey has lasted
  T.RuntimeVar.Var.OpenRealFightMapTime = takesTime
  local before = waiting()
  trips.go("Place_SouthMount", {id})
  script "me:AddJoiners(1) me:GrabJoiners(1)"
  steps.run(5)
  assert(waiting() == 0, "they wait where nobody can take them in")
  trips.leave()
  steps.run(12)
  assert(waiting() == before + 2, waiting() - before .. " of 2 have come to the sect")
end
