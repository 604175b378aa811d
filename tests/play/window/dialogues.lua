-- Dialogues in their window: typing, answers, conditions, scripted nodes; and all that ship hold together.
local player, steps = require "player", require "steps"
game.new{seed = "valley", size = 96, quiet = true}
game.run(1)
local T = CS.Tolvaran
local State = T.Wnd_Dlg.emDlgState
local people = T.World.Instance.map.Things:GetPlayerActiveNpcs()
local me, other = people[0], people[1]
local window = T.Wnd_Dlg.Instance
local pauses = T.MainManager.Instance.syspause

-- In place of an adventure, something that notes what the nodes ask for
game.lua [[
flags, asked = {}, {}
GMod.RPG = setmetatable({
  GetFlag = function(_, name) return flags[name] end,
  SetFlag = function(_, name, value) flags[name] = value end,
}, {__index = function(_, name) return function(_, what) asked[name] = what or true end end})]]
local function noted(what) return game.lua("return " .. what) end

local function click() player.click(game.width / 2, game.height / 3) end
local function options() return window.contentPane.m_options end
local function readOn()
  for _ = 1, 200 do
    game.frames(4)
    if not window.isShowing or window.state == State.Option then return end
    click()
  end
  error("the talk doesn't go on")
end
local function talk(name)
  window:Show(name, me, other, false)
  readOn()
end
local function answer(index)
  player.press(options():getChildAt(index))
  readOn()
end

-- A line is typed, with whole tags and letters; one click completes it, the next goes on.
window:Show("Palace_Maid", me, other, false)
game.frames(6)
local begun = window.contentPane.m_txt.title
assert(window.state == State.Speech and begun:find("^%[color=#ff0000%].") and utf8.len(begun), begun)
click()
assert(window.state == State.SpeechFinish and #window.contentPane.m_txt.title > #begun)
assert(not pcall(game.run, 1), "the game goes on behind the talk")
steps.look("speech")
game.key("Space")
assert(window.state == State.Option and options().childCount == 3)
steps.look("answers")
answer(2)
assert(not window.isShowing and T.MainManager.Instance.syspause == pauses)

-- An answer that needs something; a node that takes its time; a gift that is made once.
talk("Palace_Keeper")
assert(not options():getChildAt(0).enabled, "the pearl can be shown before it is found")
answer(2)
talk("Palace_Maid")
answer(0)
assert(noted("asked.Give") == "Item_SoulPearl" and noted("flags.PalacePearl"))
talk("Palace_Maid")
assert(not window.isShowing, "she has a second pearl")
talk("Palace_Keeper")
answer(0)
assert(noted("flags.PalaceAccount"), "a last node that ends at once is not carried out")

-- The game runs behind a hidden node; closing the window meanwhile leaves no pause too many or too few.
for _, closed in ipairs{true, false} do
  game.lua("flags.PalaceSpring = nil")
  talk("Palace_Spring")
  player.press(options():getChildAt(0))
  assert(not T.UI.Root.instance().hasModalWindow and T.MainManager.Instance.syspause == pauses)
  if closed then window:Hide() else readOn() end
  assert(T.MainManager.Instance.syspause == pauses and (noted("asked.Heal") == nil) == closed)
end

-- A talk goes on without what its scripts get wrong.
game.lua [[
  local Faulty = GameMain:GetMod("_DlgNodeMgr"):Class("Faulty")
  function Faulty:Enter(node) return nobody[node.Name] end
  function Faulty:Update() return self.absent[1] end]]
local faulty = T.DlgDef()
local function node(name, kind, links, more)
  local made = T.DlgNode()
  made.Name, made.Type, made.Links, made.Text = name, T.emDlgNodeType[kind], links, name
  for field, value in pairs(more or {}) do made[field] = value end
  return made
end
faulty.Name = "Faulty"
faulty.mapNodes = {
  _start_ = node("_start_", "Begin", {"hidden", "line"}),
  hidden = node("hidden", "Speech", {}, {VisibleScript = "nobody.name"}),
  line = node("line", "Speech", {"grey", "answer"}),
  grey = node("grey", "Option", {}, {EnableScript = "nobody.name", Weigth = 2}),
  answer = node("answer", "Option", {"work"}, {ExecuteScript = "nobody()"}),
  work = node("work", "Function", {"last"}, {NodeClass = "Faulty"}),
  last = node("last", "Speech", {}),
}
window:Show(faulty, me, other, false)
readOn()
assert(options().childCount == 2 and not options():getChildAt(0).enabled)
player.press(options():getChildAt(1))
assert(window.curnode.Name == "last", "the talk hangs at " .. window.curnode.Name)
readOn()
assert(not window.isShowing and game.errors():find("nobody"))

-- Of two wordings one is said, and whole.
faulty.mapNodes = {
  _start_ = node("_start_", "Begin", {"line"}),
  line = node("line", "Speech", {}, {Text = "This|that||This|that"}),
}
for _ = 1, 8 do
  window:Show(faulty, me, other, false)
  player.waitUntil("the line", function() return window.state == State.SpeechFinish end, 200)
  assert(window.contentPane.m_txt.title:find("This|that", 1, true), window.contentPane.m_txt.title)
  readOn()
end

-- What ships: each link leads somewhere, each class and gift exists, each text is translated.
local classes = T.DlgMgr.Instance:GetNodeList()
local count = 0
for name, def in pairs(T.DlgMgr.mapDlgs[""]) do
  count = count + 1
  assert(def:GetNode("_start_"), name)
  for key, node in pairs(def.mapNodes) do
    local place = name .. " " .. key
    for i = 0, (node.Links and node.Links.Count or 0) - 1 do assert(def:GetNode(node.Links[i]), place) end
    assert(node.Type ~= T.emDlgNodeType.Function or classes:Contains(node.NodeClass), place)
    assert(node.NodeClass ~= "Gift" or T.ThingMgr.Instance:GetDef(T.g_emThingType.Item, node.sParam1), place)
    assert(T.TFMgr.Instance.IsSimpleChinese or not (node.Text or ""):find("[\xE4-\xE9]"), place)
  end
end
assert(count > 0)

-- Gestures are seen while the game stands still, and end.
local function moves()
  local function hand() return me.view:BonePos("Bip001 R Hand").x + 100 * me.view:BonePos("Bip001 R Hand").y end
  local from, moved = hand(), false
  for _ = 1, 8 do
    game.frames(1)
    moved = moved or math.abs(hand() - from) > 1e-4
  end
  return moved
end
T.MapCamera.Instance:LookKey(me.Key)
T.MainManager.Instance:Pause(true)
game.frames(3)
assert(not moves(), "moves in a pause")
me:PlayAnimationView("gain")
assert(moves(), "shows no gesture")
player.waitUntil("the end of the gesture", function() return not moves() end, 60)
