-- What all windows share: icons of things, labels that rise over the map, and naming the sect.
local player = require "player"
game.new{seed = "valley", size = 96}
game.run(1)
local T = CS.Tolvaran
local map = T.World.Instance.map
local npc = map.Things:GetPlayerActiveNpcs()[0]
T.MapCamera.Instance:LookKey(npc.Key)

local item = T.UI.Components.create("Item")
T.UI.Root.instance():addChild(item)
local function shows(url)
  item.m_icon.url = url
  return item.m_icon.loaded
end
local wood = map:DropItems("Item_Wood", nil, 1, npc.Key)[0]
for url, expected in pairs{
  ["thing://2,Item_Wood"] = true, ["thing://4,Wall,Item_Wood"] = true, ["thing://4,GrassRoof,Item_Wood"] = true, ["thingid://" .. wood.ID] = true,
  ["thing://2,Item_Nothing"] = false, ["thing://x"] = false, ["thingid://999999"] = false,
} do
  assert(shows(url) == expected, url)
end
item:Dispose()

local labels = T.AnimHUDMgr.Instance
for i = 1, 3 do labels:AnimHUDToGameMain(npc, "label " .. i, "thing://2,Item_Wood", "one", "titlemove", 0.3) end
game.frames(1)
assert(labels.PlayingCount == 1, "the labels of a group don't wait for each other")
player.waitUntil("all three labels", function() return labels.PlayingCount == 3 end, 30)
player.waitUntil("the end of the first labels", function() return labels.PlayingCount == 0 end, 60)
for i = 1, 2 do
  labels:AnimHUDToGameMain(npc, "late " .. i, "", "two", "titlemove", 1)
  game.frames(2)
end
assert(labels.PlayingCount == 1, "a label that comes a moment later doesn't wait")
player.waitUntil("the end of the labels", function() return labels.PlayingCount == 0 end, 60)

game.attend()
local sect = T.SchoolMgr.Instance
sect:CreateSchool()
local dialog = T.Wnd_Message.Newest.UIInfo
player.write(dialog.m_input2.m_title, "Pine")
player.press(dialog.m_SuffixBnt)
local ending = sect:GetSuffixs(0)[1]
local picker = T.Wnd_SelectCommon.Instance
game.frames(3)
player.press(player.find(function(element) return element.text == ending end, picker))
player.press(picker:getChildAt(0).m_n27)
player.press(dialog.m_n27)
assert(sect.Created and sect.Prefix == "Pine" and sect.Suffix == ending, "the sect isn't named")
