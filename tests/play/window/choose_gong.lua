-- Who becomes a disciple learns the method that the player chooses; closing the window chooses none.
local player = require "player"
game.new{seed = "valley", size = 96}
game.run(1)
local T = CS.Tolvaran
local npc = T.World.Instance.map.Things:GetPlayerActiveNpcs()[0]
local known = T.SchoolMgr.Instance.GongList[0]
local window = T.Wnd_SelectGongs2.Instance
local chosen = {}
local function hear(gong) chosen[#chosen + 1] = gong end

window:Select(npc, hear, known)
player.press(window.contentPane:getChild("frame"):getChild("n5"))
assert(#chosen == 0, "closing chooses a method")
window:Select(npc, hear, known)
player.press(window.contentPane:getChild("n39"))
if T.Wnd_Message.Newest then player.press(T.Wnd_Message.Newest.UIInfo.m_n30) end
assert(chosen[1] == known, "the method isn't chosen")
game.run(1)
