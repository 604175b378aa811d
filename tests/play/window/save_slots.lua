-- Slots in the save window: a new one, one written over, one kept in the cloud and fetched back, one repaired.
local player, steps = require "player", require "steps"
local T = CS.Tolvaran
game.new{seed = "valley", size = 96}
game.run(1)
game.save("First")
os.execute(("mkdir '%s/savesClound'"):format(game.folder))
local window = T.Wnd_NewSave.Instance

local function settle()
  game.frames(3)
  player.waitUntil("the slots", function() return not T.GameWatch.Instance.Saving and not steps.shown("Wnd_Message") end)
  game.frames(10)
end
local function slots() return T.SaveMapHelper.AllSaves.Count end

window:ShowSaveWnd(0)
local page = window.contentPane
settle()
assert(T.InputMgr.Instance.LockInput, "keys still give orders")
local count = slots()
player.press(page.m_n2:getChildAt(0))
assert(player.captioned("游戏时长", page.m_n8), "nothing tells what a new save would hold")
player.write(page.m_input, "Second")
steps.look("new-save")
player.press(page.m_n11)
settle()
assert(slots() == count + 1 and page.m_ShowTips.selectedIndex == 0, "no new slot, or one is chosen unasked")

-- Writing over another slot replaces it.
player.press(page.m_n2:getChildAt(1))
local replaced = window.SelectSelectID
player.press(page.m_n11)
steps.confirm()
settle()
assert(slots() == count + 1 and not T.SaveMapHelper.SaveMaps:ContainsKey(replaced), "the old slot stays")

-- A save in the cloud can be fetched again after it was deleted here.
player.press(page.m_n2:getChildAt(1))
local kept = window.SelectSelectID
local name = T.SaveMapHelper.SaveMaps[kept].MainSave.Head.file
player.press(page.m_n46)
settle()
steps.look("in-cloud")
player.press(page.m_n2:getChildAt(1))
assert(window.SelectSelectID == kept, "the slots change places")
player.press(page.m_n9)
steps.confirm()
settle()
assert(not T.SaveMapHelper.SaveMaps[kept].MainSave, "it isn't deleted")
T.GameWatch.Instance:Back2Menu(false, false)
game.frames(5)
player.press(steps.menu().m_n8)
page = steps.window("Wnd_NewSave").contentPane
settle()
player.press(page.m_n2:getChildAt(page.m_n2.numItems - 1))
player.press(page.m_n24)
settle()
assert(T.SaveMapHelper.SaveMaps[kept].MainSave.Head.file == name, "it doesn't come back")

-- A head that was turned over and back still leads to its game.
player.press(page.m_Clear)
local repair = steps.window("Wnd_FixSave").contentPane
player.press(repair.m_n2:getChildAt(0))
steps.look("repair")
local slot = repair.m_n2:getChildAt(0).text
local name = repair.m_n58:getChildAt(0).text:gsub("%.save$", "")
for _, automatic in ipairs{true, false} do
  player.press(repair.m_n58:getChildAt(0).m_n129)
  assert(repair.m_n58:getChildAt(0).m_n129.selected == automatic)
end

-- What somebody copied is listed once this was opened: a folder, and a file without one.
local copy, saves = tostring(math.tointeger(tonumber(slot)) + 1), game.folder .. "/saves/"
assert(os.execute(("cp -r '%s%s' '%s%s'"):format(saves, slot, saves, copy)))
assert(os.execute(("cp '%s%s/%s.save' '%sof a friend.save'"):format(saves, slot, name, saves)))
-- Somebody packed a save among the items that the player has made. They stay where they are.
local made = saves .. "CreateItems/Settings"
assert(os.execute(("mkdir -p '%s' && cp '%s%s/%s.save' '%s/..'"):format(made, saves, slot, name, made)))
-- The player keeps copies: one in the slot itself, and those of two games in a folder.
assert(os.execute(("cd '%s' && cp '%s/%s.save' '%s/copy.save' && mkdir -p backups/cache 2026"):format(saves, slot, name, slot)))
for _, folder in ipairs{"backups", "2026"} do
  assert(os.execute(("cd '%s' && cp 63*/Second.save '%s/' && cp '%s/copy.save' '%s/'"):format(saves, folder, slot, folder)))
end
local before = slots()
player.press(repair.m_n28)
assert(not T.SaveMapHelper.AllSaves:Contains(math.tointeger(tonumber(copy))), "the copy is listed unasked")
player.press(page.m_Clear)
player.press(repair.m_n28)
assert(T.SaveMapHelper.AllSaves:Contains(math.tointeger(tonumber(copy))), "the copy isn't repaired")
assert(slots() == before + 8, "a copy isn't found")
player.press(page.m_Clear)
player.press(repair.m_n28)
assert(slots() == before + 8, "the player's backups are found again and again")
assert(io.open(saves .. "backups/Second.save"), "his folder of backups is emptied")
assert(os.rename(made, made), "the player's items are taken for a save")
player.press(page.m_Clear)
player.press(player.captioned(slot, repair.m_n2))

player.press(repair.m_n59)
player.waitUntil("the archive", function() return player.find(function(e) return (e.text or ""):find(slot .. "/" .. slot) end) end)
-- A friend gets the archive, as a browser names it.
assert(os.execute(("cd '%s' && cp '%s/%s' '%s.zip'"):format(saves, slot, slot, slot)))
before = slots()
steps.confirm()
player.press(repair.m_n28)
player.press(page.m_Clear)
player.press(repair.m_n28)
assert(slots() == before + 1, "the packed save isn't found")
game.load(slot .. "/" .. name)
assert(not T.InputMgr.Instance.LockInput, "the keys stay locked in the loaded game")
