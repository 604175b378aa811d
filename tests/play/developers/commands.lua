-- Every developers' command is clicked, with nothing selected and with what it is for. No command crashes, or leaves the
-- game standing still, and afterwards it still saves and loads.
--   tolvaran --test --pictures --headless commands.lua [FOLDER]
local player, steps = require "player", require "steps"
game.new{seed = "valley", size = 96, quiet = true}
game.run(20)
game.attend()
local T = CS.Tolvaran
local ui = T.UILogicMgr.Instance
local function say(text) return T.TFMgr.Get(text) end

-- They end the program, or lead into another world.
local Elsewhere = {}
for _, name in ipairs{"AutoSave2", "测试征伐地图", "测试地点", "测试门派", "切到战场", "刷新地图", "RPG", "结局", "摧毁"} do
  Elsewhere[say(name)] = true
end

T.TestManager.ShowTools()
local tools = steps.window("Wnd_GM").contentPane
assert(tools.m_n53.childCount == 10, "there are not ten groups")

local function leavesOf(list, found)
  for _, node in pairs(list) do
    if node.Childs then leavesOf(node.Childs, found) else found[#found + 1] = node end
  end
  return found
end

local Answers
local function click(node, target)
  if ui.Mode ~= ui.DefaultMode then ui:ToDefaultMode() end
  ui.BasicMode:ClearSelect()
  if target then ui.BasicMode:SelectThing(target) end
  local function press()
    if not tools.showing then T.Wnd_GM.ShowGM() end
    tools.m_n55.text = ""
    T.Wnd_GM.Instance:ShowList({node})
    game.frames(1)
    player.press(tools.m_n54:getChildAt(0))
  end
  if not pcall(press) then  -- something has come up before it
    steps.settle()
    T.Wnd_GM.Instance:Hide()  -- it comes back on top
    press()
  end
  local settled, problem = pcall(steps.settle, Answers[node.name])
  assert(settled, node.name .. ": " .. tostring(problem))
end

-- The second half of the items does nothing that the first doesn't.
local function some(list, step)
  local few = {}
  for i = 1, #list, step do few[#few + 1] = list[i] end
  return few
end

-- What the commands that ask for a name can be told; the others are told "1".
Answers = {}
for name, answers in pairs{
  ["解锁迷体"] = {"SuperPart_Fist"}, ["获得淬炼法"] = {"Quenching_Slow"}, ["门派任务"] = {"3"}, ["直接招灵宠"] = {"YGRabbit"},
  ["刷新妖怪"] = {"Wolf"}, ["刷个符咒"] = {"Spell_TempLow1"}, ["放技能"] = {"God_TigerRoar"},
  ["高级秘籍"] = {"Test|Jin|Gong|1|3|5|-"}, ["导出征伐地图"] = {"Test"}, ["替换生态"] = {"DesertBiome"}, ["测试连锁消息"] = {"1_2"},
  ["打开图鉴"] = {"Boss_Long"}, ["播动画"] = {"Walk"}, AddModifier = {"Art_Breath"}, DelModifier = {"Art_Breath"},
  AddMood = {"Magic1"}, ["添加情绪"] = {"Magic1"}, ["添加技能"] = {"God_TigerRoar"}, ["掉落笼子"] = {"Chicken"},
  ["重载所有Item"] = {"Item-Thing"}, ["新神通"] = {"Magic_God_Incense"}, ["增减丹气"] = {"Jin_10"}, ["测试天气"] = {"Drizzle"},
  GlobleModifierAdd = {"Art_Breath"}, GlobleModifierDel = {"Art_Breath"}, ["门派事件"] = {"11002"},
  ["自动测试历练"] = {"_OnTheWay", "TestStory1"}, ["测试历练"] = {"_OnTheWay", "TestStory1"},
  ["测试建筑"] = {"Bed"}, ["测试事件"] = {"11002"}, ["获取秘闻"] = {"1013"}, ["移动到"] = {tostring(T.World.Instance.map.BornCenter)},
} do
  Answers[say(name)] = answers
end

-- Mods are tried with the same tools: a script takes nothing that the player has reached, whether it runs an entry itself
-- or gives it another name for him to press.
local achievements, Founder = T.GameWatch.Instance.Achievement, 2008
achievements:UnLockAchievement(Founder)
game.lua [[
  local T = CS.Tolvaran
  local function seek(entries)
    for _, entry in pairs(entries) do
      if entry.Childs then seek(entry.Childs) elseif entry.name == T.TFMgr.Get("清空成就") then clearing = entry end
    end
  end
  seek(T.TestManager.Instance.Roots)
  clearing.Action(clearing) ]]
steps.confirm()
assert(game.errors():find("his to clear", 1, true) and achievements:IsUnLockAchievement(Founder))
game.lua 'name, clearing.name = clearing.name, "Go on" CS.Tolvaran.Wnd_GM.ShowGM({clearing})'
game.frames(3)
player.press(player.captioned("Go on", tools))
assert(achievements:IsUnLockAchievement(Founder), "he isn't asked")
steps.settle()
game.lua "clearing.name = name"

local roots = T.TestManager.Instance.Roots
for i, group in pairs(roots) do
  local leaves = leavesOf(group.Childs, {})
  for _, node in ipairs(i >= 8 and some(leaves, 20) or leaves) do
    if not Elsewhere[node.name] then click(node) end
  end
end
steps.look("clicked")

-- People of every way, an item, a plant and a building, as long as they last
local function find(kind)
  for _, thing in pairs(T.ThingMgr.Instance:GetThingList(T.g_emThingType[kind]) or {}) do
    if thing.IsValid and thing.AtG then return thing end
  end
end
local function person(gong)
  local npc = T.ThingMgr.Instance:AddNpc("Human", T.World.Instance.map.BornCenter, nil, T.g_emFightCamp.Player)
  if gong then npc.Practice:Up2Disciple(gong) end
  return npc
end
local function clickAll(group, target)
  local thing
  for _, node in ipairs(leavesOf(roots[group].Childs, {})) do
    if not (thing and thing.IsValid and not thing.IsDeath) then thing = target() end
    if thing and not Elsewhere[node.name] then click(node, thing) end
  end
end
for _, gong in ipairs{"Gong_4_None", "Body_Gong_3", "Gong_God_Earth"} do
  clickAll(7, function() return person(gong) end)
end
clickAll(7, person)
clickAll(3, function() return person("Gong_4_None") end)
for _, kind in ipairs{"Item", "Plant", "Building"} do
  clickAll(7, function() return find(kind) end)
end
steps.look("targets")

game.load(game.save("commands"))
local goesOn = false
for _ = 1, 5 do  -- what the commands have begun may ask something, also meanwhile
  steps.settle()
  goesOn = pcall(game.run, 1) or goesOn
end
assert(goesOn, "the game doesn't go on")
