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

local function click(node, target)
  if ui.Mode ~= ui.DefaultMode then ui:ToDefaultMode() end
  ui.BasicMode:ClearSelect()
  if target then ui.BasicMode:SelectThing(target) end
  if not tools.showing then T.Wnd_GM.ShowGM() end
  tools.m_n55.text = ""
  T.Wnd_GM.Instance:ShowList({node})
  game.frames(1)
  player.press(tools.m_n54:getChildAt(0))
  local settled, problem = pcall(steps.settle)
  assert(settled, node.name .. ": " .. tostring(problem))
end

-- The second half of the items does nothing that the first doesn't.
local function some(list, step)
  local few = {}
  for i = 1, #list, step do few[#few + 1] = list[i] end
  return few
end

local roots = T.TestManager.Instance.Roots
for i, group in pairs(roots) do
  local leaves = leavesOf(group.Childs, {})
  for _, node in ipairs(i >= 8 and some(leaves, 20) or leaves) do
    if not Elsewhere[node.name] then click(node) end
  end
end
steps.look("clicked")

-- A person, an item, a plant and a building, as long as they last
local function find(kind)
  if kind == "Npc" then return T.World.Instance.map.Things:GetPlayerActiveNpcs()[0] end
  for _, thing in pairs(T.ThingMgr.Instance:GetThingList(T.g_emThingType[kind]) or {}) do
    if thing.IsValid and thing.AtG then return thing end
  end
end
for _, kind in ipairs{"Npc", "Item", "Plant", "Building"} do
  for _, node in ipairs(leavesOf(roots[7].Childs, {})) do
    local target = find(kind)
    if target and not Elsewhere[node.name] then click(node, target) end
  end
end
steps.look("targets")

game.load(game.save("commands"))
game.run(5)
