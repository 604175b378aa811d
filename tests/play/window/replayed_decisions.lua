-- A replay repeats what was decided in windows: a story's answer, a person's name, the skill of a formation. A message
-- that the player clicked stays until the replay clicks it.
local player, steps = require "player", require "steps"
local T = CS.Tolvaran
game.new{seed = "valley", size = 96, quiet = true}
game.run(10)
local people = T.World.Instance.map.Things:GetPlayerActiveNpcs()
for i = 0, 2 do
  people[i].Practice:AddZhuJi(1e9)
  people[i].Practice:Up2Disciple("Gong_1_Shui", 0)
end
game.run(5)
for i = 0, 2 do people[i]:AddLing(people[i].MaxLing) end
local formations = T.ZhenMgr.Instance
local one = "ZhenNode_Lv0_1_1"
local shape = formations:ImportShape("three", ("0|0|0|ZhenMainNode_Lv0_3_1|0|1|3|%s|1|0|5|%s|-1|-1|1|%s"):format(one, one, one), "")
assert(formations:CreateZhen(false, shape, people))
game.run(5)
local begin = game.save("begin")
local id = people[0].ID

local function core() return T.ThingMgr.Instance:FindThingByID(id) end
local function frame() return T.World.Instance.FrameCount end

-- In both games somebody comes upon a hollow rock in the same moment.
local found, told
local function tell(stays)
  local note = T.Wnd_PublicTips.PopupToCheterSimple("Somebody calls")
  note.wait = stays
  note:SetOnClick(function() T.World.Instance:SetFlag(4711, 1) end)
  told = nil
  return note
end
local function pass(last)
  while frame() < last do
    game.frames(1)
    if frame() == told then tell(false) end
    if frame() == found and not T.Wnd_StorySelect.Newest then
      T.MapStoryMgr.Instance:TriggerStorySelection("Story_Home_Hollow", core())
      found = nil
    end
  end
end

game.load(begin)
game.attend()
found = frame() + 20
local seenAt = found
local replay = T.ReplayMgr.Instance
replay:StartRecord()
pass(found)
local story = steps.window("Wnd_StorySelect")
game.frames(60)
player.press(story.contentPane.m_selection:getChildAt(0))
game.frames(60)
player.press(story.contentPane.m_selection:getChildAt(0))
pass(frame() + 20)
local toldAt = frame()
local note = tell(true)
pass(frame() + 60)
player.press(note.UIInfo)
assert(T.World.Instance:GetFlag(4711) == 1)

local panel = T.Wnd_GameMain.Instance.UIInfo.m_thinginfo
local head = core().PropertyMgr.SuffixName
player.press(player.find(function(element) return (element.text or ""):find(head, 1, true) end, T.Wnd_GameMain.Instance.UIInfo.m_lisNpcs))
game.frames(20)
player.press(panel.m_n60)
local naming = steps.window("Wnd_InputNpc").contentPane
player.write(naming.m_L.m_title, "Brook")
player.press(naming.m_ok)
pass(frame() + 20)
player.press(player.captioned(T.FightMgr.Instance:GetSkillDef("JointSkill").DisplayName, panel.m_zhenskillbnts))
pass(frame() + 60)
local last, hash, name = frame(), game.hash(), core():GetName()
assert(name:find("Brook"), "nobody is named")

T.GameWatch.Instance.ReplayFile = replay.Name
replay:Stop()
game.load(begin)
found, told = seenAt, toldAt
pass(last)
assert(T.World.Instance:GetFlag(4711) == 1, "the note has gone before it was pressed")
assert(core():GetName() == name, "the name is another")
assert(game.hash() == hash, "another game")
game.noErrors()
