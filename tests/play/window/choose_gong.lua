-- Who becomes a disciple learns the method that the player chooses; closing the window chooses none. What is marked in
-- the list is what the button takes, also after others were looked at.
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

local function rows()
  local list, found = window.contentPane.m_n50, {}
  for i = 0, list.childCount - 1 do
    local row = list:getChildAt(i)
    if row.m_gongtype.selectedIndex == 0 then found[#found + 1] = row end
  end
  return found
end
window:Select(nil, nil, known)
local function title() return window.contentPane.m_n50:getChildAt(0) end
local before = title().m_openflag.text
player.press(title())
assert(before .. title().m_openflag.text == "-+" or before .. title().m_openflag.text == "+-", "it doesn't tell what is open")
player.press(title())
player.press(rows()[2])
player.press(window.closeButton)
window:Select(npc, hear)
game.frames(5)
local marked = 0
for _, row in ipairs(rows()) do
  if row.selected or row.m_selected.selectedIndex == 1 then
    marked = marked + 1
    assert(row.m_gongname.text == window.contentPane.m_n57.text, "another method is marked: " .. row.m_gongname.text)
  end
end
assert(marked > 0, "no method is marked")
player.press(window.closeButton)
game.run(1)
