-- Scripts ask the player through the real windows, and know what is selected.
local player, steps = require "player", require "steps"
game.new{seed = "valley", size = 96}
game.run(1)
game.attend()
game.frames(5)

game.lua([[world:ShowSureBox("Sure?", function() sure = (sure or 0) + 1 end)]])
steps.window("Wnd_Message")
assert(game.lua("return sure") == nil)
steps.confirm()
assert(game.lua("return sure") == 1)

-- Also where the script fails over the answer, the question is over.
game.lua([[CS.Tolvaran.Wnd_Message.Show("Sure?", CS.Tolvaran.Wnd_Message.Buttons.OkCancel, function() error("no") end, true)]])
steps.confirm()
game.frames(2)
assert(not steps.shown("Wnd_Message"), "a question that can't be put away")

game.lua([[world:ShowMsgBox("Read this first.")]])
assert(steps.window("Wnd_Message").modal, "the game can be clicked behind a message")
steps.confirm()
game.lua([[world:ShowMsgBox("It goes by itself.")]])
steps.window("Wnd_Message"):removeFromParent()
assert(not CS.Tolvaran.UI.Root.instance().hasModalWindow, "nothing can be clicked behind a window that is gone")

game.lua([[world:ShowStoryBox("A fork.", "Road", {"Left", nil, "Right"}, function(index) way = index return "On you go." end)]])
local story = steps.window("Wnd_StorySelect")
story:ClickIndex(1)
assert(game.lua("return way") == 1)
story:Close()

game.lua([[
  local T = CS.Tolvaran
  local npc = T.World.Instance.map.Things:GetPlayerActiveNpcs()[0]
  T.UILogicMgr.Instance.BasicMode:SelectThing(npc)
  assert(world:GetSelectThing() == npc)
  world:FlyLineEffect(npc.Key, npc.Key + 3, 0.1, function() arrived = true end, "#ff0000")
]])
player.waitUntil("the line", function() return game.lua("return arrived") end, 100)

-- A window can be told something before anybody has seen it; what takes its time is begun, and goes on by itself.
game.lua([[
  local T = CS.Tolvaran
  assert(not T.Wnd_Achievement.HasInstance)
  T.Wnd_Achievement.Instance:RefreshAchievement()
  camera = T.MapCamera.Instance
  camera:MoveCamera(T.Vector3(20, 20, 0), 0, 0.1, 0.1)
]])
player.waitUntil("the camera", function() return game.lua("return (camera.Pos - CS.Tolvaran.Vector3(20, 20, 0)).magnitude < 3") end, 100)
