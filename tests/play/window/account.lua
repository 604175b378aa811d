-- The player signs in, reads the news, and finds the game again on another machine.
local player, steps, services = require "player", require "steps", require "services"
local T = CS.Tolvaran
services.start()
services.stop()
player.menu()
steps.window("Wnd_Message")
steps.look("not-signed-in")
services.start()
steps.confirm()
local menu = steps.menu()
assert(T.UserMgr.Instance.UserID:find("_google$"), "nobody is signed in")

player.waitUntil("the badge", function() return menu.m_new.visible end)
steps.look("news-waiting")
player.press(menu.m_n26)
local notice = steps.window("Wnd_Notice").contentPane
player.waitUntil("the news", function() return notice.m_InWait.selectedIndex == 0 end)
assert(notice.m_n204.childCount == 3)
steps.look("news")
player.press(notice.m_frame.m_n5)
game.frames(20)
assert(not menu.m_new.visible, "the badge stays")

-- A game is saved; on the way back its slot goes to the cloud.
game.attend(false)
game.new{seed = "valley", size = 96, quiet = true}
game.run(5)
game.save("Mountain")
game.attend()
T.GameWatch.Instance:Back2Menu(false, true)
player.waitUntil("the menu", function() return T.Wnd_MainMenu.Instance.isShowing and not T.GameWatch.InGame end)
player.waitUntil("the upload", function() return T.CloudSaveMgr.Instance.InCloudCount == 1 end, 3000)

-- Another machine with the same account
local other = game.folder .. "/other"
os.execute(("mkdir -p '%s/Settings' && cp '%s/account.key' '%s'"):format(other, game.folder, other))
os.execute(("cp '%s/Settings/genv.txt' '%s/Settings'"):format(game.folder, other))
local second = services.program("tolvaran") .. (" --user-dir '%s' --pictures --headless '%s' %s"):format(
  other, services.tests .. "/processes/other_machine.lua", arg.Count > 0 and arg[0] or "")
assert(os.execute(second), "the other machine fails")

-- A slot that is too large stays here; then the cloud is emptied.
player.waitUntil("the messages to go", function() return not T.UI.Root.instance().hasModalWindow end, 6000)
player.press(T.Wnd_MainMenu.Instance.contentPane.m_n8)
local page = steps.window("Wnd_NewSave").contentPane
local cloud = T.CloudSaveMgr.Instance
local function settle()
  game.frames(5)
  player.waitUntil("the cloud", function() return not cloud.IsWaiting and not steps.shown("Wnd_Message") end, 3000)
  game.frames(10)
end
settle()
os.execute(("head -c 4000000 /dev/urandom > '%s'"):format(game.file("Mountain"):gsub("%.save$", ".qmnb")))
player.press(page.m_n74)
steps.look("emptying")
steps.confirm()
settle()
assert(cloud.InCloudCount == 0, "copies are left")
player.press(player.captioned("Mountain", page.m_n2))
player.press(page.m_n46)
settle()
steps.look("too-large")
assert(cloud.InCloudCount == 0, "a slot of 4 MB is kept in the cloud")

-- Another service has a first player of its own, whose number is the same. Nothing of this account is his.
services.stop()
services.start(game.folder .. "/elsewhere")
os.execute(("cp '%s/Settings/genv.txt' '%s/Settings'"):format(game.folder, other))
assert(os.execute(services.program("tolvaran") .. (" --user-dir '%s' --pictures --headless '%s'"):format(
  other, services.tests .. "/processes/other_service.lua")), "another service gets the account's games")
