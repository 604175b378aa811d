-- Lives that end in four ways, the end of the game, and the biographies in the menu.
local colony, cultivators = require "colony", require "cultivators"
local player, saves, steps = require "player", require "saves", require "steps"
local T = CS.Tolvaran
colony.start{seed = "valley", size = 96, quiet = true}
T.GameMain.Instance.NoNeed = true
require("crowd").growTo(6)
T.SchoolMgr.Instance:CreateSchool()
local world, people = T.World.Instance, colony.people()

local dead, expelled = people[2], people[6]
dead.PropertyMgr.BodyData:Kill()
game.run(5)
dead:AddCommand("BuryMe", {colony.built("Tomb", "Item_RockBrown")})
T.SchoolMgr.Instance:KickNpc(expelled.ID)
colony.await(900, function() return not dead.InTomb and "unburied" or expelled.IsValid and "the expelled stays" end)

local immortal = cultivators.disciple(0, "Gong_9_Mu")
cultivators.reach(immortal, "God")
immortal.Practice:BrokenNeck()
cultivators.reach(immortal, "God")
cultivators.begin(immortal, true)
colony.await(600, function() return immortal.AtG and "the immortal stays" end)
game.save("Valley")

game.lua('GameMain:GetMod("Finale"):Foreshadow()')
local sleeve = colony.built("Building_SleeveSpace")
world.DayCount = 2000
steps.await("the call", 700, function() return world:GetFlag(T.g_emWorldFlag.FinaleActive) > 0 end)
game.attend()
steps.look("call")
steps.tidy()
T.MapCamera.Instance:LookKey(sleeve.Key)
game.frames(10)
T.UILogicMgr.Instance.BasicMode:SelectThing(sleeve)  -- an animal may stand before it
local button = player.waitUntil("the button", function() return player.captioned("开启乾坤") end)
steps.look("pocket-world")
player.press(button)
steps.look("asked")
steps.confirm()

-- The last adventure: the gate stays shut until its keeper gives way.
local adventures, cell = require "adventures", require("trips").cell
local party = steps.window("Wnd_SelectNpc4Map").contentPane
player.press(party.m_n25:getChildAt(0))
player.press(party.m_n65)
steps.look("party")
player.press(party.m_n27)
local leader = adventures.arrive(1)
local function walkToGate()
  leader:SetPostion(cell(24, 40))
  leader:AddCommand("MoveTo", {cell(24, 43)})
  game.frames(180)
end
walkToGate()
steps.look("gate")
assert(not steps.shown("Wnd_Finale"))
player.clickCell(adventures.find("keeper").Key)
local talk = player.waitUntil("the keeper", function() return steps.shown("Wnd_Dlg") end, 1500)
player.waitUntil("his leave", function()
  if talk.state == T.Wnd_Dlg.emDlgState.Option then
    steps.look("keeper")
    player.press(talk.contentPane.m_options:getChildAt(0))
  end
  game.key("Space")
  return not talk.isShowing
end)
walkToGate()
steps.window("Wnd_Finale")
game.frames(120)
steps.look("picture")
player.waitUntil("the picture to go", function()
  player.click(game.width / 2, game.height / 2)
  return not steps.shown("Wnd_Finale")
end)
local text = steps.window("Wnd_GameStartDesc").contentPane
player.waitUntil("the text to be read", function() return text.m_n75.showing end)
steps.look("last-text")
player.click(game.width / 2, game.height / 2)

local function biographies()
  player.press(steps.menu().m_n147)
  player.press(steps.window("Wnd_AchievementsEntrance").contentPane.m_nb)
  return steps.window("Wnd_NpcBiography")
end
player.waitUntil("the menu", function() return not T.GameWatch.InGame end, 2000)
local window = biographies()
local page = window.contentPane
for tab, lives in ipairs{1, 0, 1, 1, 4} do
  player.press(page.m_Head:getChildAt(tab))
  steps.look("lives")
  assert(page.m_n102.numItems == lives and (lives == 0 or #page.m_desc.text > 50), "lives are missing on page " .. tab)
end
player.press(page.m_Head:getChildAt(0))
local all = page.m_n102.numItems
player.press(window.closeButton)

local ended
T.SaveMapHelper.BuildSaveMap()
for id, slot in pairs(T.SaveMapHelper.SaveMaps) do
  if slot.MainSave and slot.MainSave.Head.F then ended = id .. "/" .. slot.MainSave.Head.file end
end
assert(ended, "no save is marked as the last")
if steps.shown("Wnd_AchievementsEntrance") then player.press(steps.shown("Wnd_AchievementsEntrance").closeButton) end
player.press(steps.menu().m_n8)
local slots = steps.window("Wnd_NewSave")
steps.pickSave(slots.contentPane, tonumber(ended:match("%d+")))
player.press(slots.contentPane.m_n11)
steps.window("Wnd_Message")
steps.look("refused")
steps.confirm()
assert(not T.GameWatch.InGame, "the last save loads")
player.press(slots.closeButton)

-- The part of a biography before the damage can still be read.
local file = T.SaveMgr.fileOf(ended):gsub("%.save$", ".qmnb")
saves.write(file, saves.read(file):sub(1, -20))
page = biographies().contentPane
steps.look("damaged")
assert(page.m_n102.numItems > 0 and page.m_n102.numItems < all)
