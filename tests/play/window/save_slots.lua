-- Slots in the save window: a new one, one written over, one kept in the cloud and fetched back, one repaired.
local player, saves, steps = require "player", require "saves", require "steps"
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

-- The running game's own slot has been moved away: that is told, and it can be saved as a new one.
local folder = ("%s/saves/%d"):format(game.folder, T.GameWatch.Instance.LoadFileID)
assert(os.rename(folder, folder .. " away"))
window:UpdateSaveFile()
player.press(page.m_n14)
assert(steps.shown("Wnd_Message") and page.m_ShowTips.selectedIndex == 0, "nothing tells of the missing slot")
steps.confirm()
assert(os.rename(folder .. " away", folder))
window:UpdateSaveFile()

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

-- Another machine goes on with the copy. Nobody deletes it without being told, nor before he can know of it.
local copy = io.popen(("ls '%s'/savesClound/*/%d.meta"):format(game.folder, kept)):read("l")
local head = saves.read(copy)
saves.write(copy, (head:gsub('("LastModifier":)(%d+)', function(key, time) return key .. tostring(time + 1) end)))
player.press(page.m_n46)
settle()
assert(saves.exists(copy), "what nobody has seen is deleted")
player.press(page.m_n2:getChildAt(1))
player.press(page.m_n46)
steps.look("further-in-cloud")
steps.window("Wnd_Message"):Close()
settle()
assert(saves.exists(copy), "it is deleted without a word")
saves.write(copy, head)

-- Nor is one reported as deleted of which something stays.
local packed = copy:gsub("meta$", "7z")
local function refresh()
  window:ShowSaveWnd(0)
  settle()
  player.press(page.m_n2:getChildAt(1))
end
assert(os.rename(packed, packed .. "x") and os.execute(("mkdir -p '%s/y'"):format(packed)))
refresh()
player.press(page.m_n46)
settle()
assert(game.errors():find("7z", 1, true), "nobody hears that a copy couldn't be deleted")
assert(os.execute(("rm -r '%s'"):format(packed)) and os.rename(packed .. "x", packed))
saves.write(copy, head)
refresh()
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
local inCloud = kept .. "/" .. name

-- A head that was turned over and back still leads to its game.
player.press(page.m_Clear)
local repair = steps.window("Wnd_FixSave").contentPane
player.press(repair.m_n2:getChildAt(0))
steps.look("repair")
local name = repair.m_n58:getChildAt(0).text:gsub("%.save$", "")
local title = repair.m_n2:getChildAt(0).text
local slot = title:match("%((%d+)%)$")
assert(title:find(name, 1, true) == 1, "a slot isn't listed under its save's name: " .. title)
for _, automatic in ipairs{true, false} do
  player.press(repair.m_n58:getChildAt(0).m_n129)
  assert(repair.m_n58:getChildAt(0).m_n129.selected == automatic)
end

-- What somebody copied is put on the list when the player chooses it, and stays where it is.
local saveFolder = game.folder .. "/saves/"
assert(os.execute(("cd '%s' && mkdir -p backups/old && cp -r '%s' backups/old/ && cp '%s/%s.save' 'of a friend.save'"):format(
  saveFolder, slot, slot, name)))
local original = saves.read(saveFolder .. "of a friend.save")
local before = slots()
local function reopen()
  player.press(repair.m_n28)
  player.press(page.m_Clear)
end
reopen()
assert(slots() == before, "copies are listed unasked")
player.press(player.captioned("of a friend.save", repair.m_n2))
steps.confirm()
game.frames(20)
assert(slots() == before + 1 and not repair.showing, "the list doesn't show what was added")
player.press(page.m_Clear)
player.press(player.captioned("backups", repair.m_n2))
steps.look("repair-copies")
player.press(repair.m_n58:getChildAt(0))
steps.confirm()
game.frames(20)
player.press(page.m_Clear)
assert(slots() == before + 2, "a copy isn't listed")
assert(saves.read(saveFolder .. "of a friend.save") == original, "the original has changed")

-- So is one that he has deleted: the question may have read as another one.
player.press(player.captioned("BeforeMods", repair.m_n2))
steps.look("repair-deleted")
player.press(player.find(function(e) return (e.text or ""):find("/" .. name .. ".save", 1, true) end, repair.m_n58))
steps.confirm()
game.frames(20)
player.press(page.m_Clear)
assert(slots() == before + 3, "what was deleted doesn't come back")

player.press(player.captioned(title, repair.m_n2))
player.press(repair.m_n59)
player.waitUntil("the archive", function() return player.find(function(e) return (e.text or ""):find(slot .. "/" .. slot) end) end)
-- A friend gets the archive, and renames it.
assert(os.execute(("cd '%s' && cp '%s/%s' 'Game of Tom (1).zip'"):format(saveFolder, slot, slot)))
steps.confirm()
reopen()
local archive = player.captioned("Game of Tom (1).zip", repair.m_n2)
repair.m_n2:scrollToView(repair.m_n2:getChildIndex(archive))
player.press(archive)
steps.confirm()
game.frames(20)
assert(slots() == before + 4, "the packed save isn't listed")
game.load(slot .. "/" .. name)
assert(not T.InputMgr.Instance.LockInput, "the keys stay locked in the loaded game")

-- On the way back to the menu what has been played goes to the cloud by itself, and there is nothing to ask about.
game.load(inCloud)
game.run(1)
game.attend()
steps.autosave()
head = saves.read(copy)
T.GameWatch.Instance:Back2Menu(false, true)
player.waitUntil("the upload", function() return saves.read(copy) ~= head end, 3000)
game.frames(60)
assert(not steps.shown("Wnd_Message"), "what has just been sent is said to differ")

-- Whichever of its saves are called automatic, a game has one main save and stays on the list.
player.press(steps.menu().m_n8)
page = steps.window("Wnd_NewSave").contentPane
settle()
player.press(page.m_Clear)
repair = steps.window("Wnd_FixSave").contentPane
player.press(player.captioned(inCloud:gsub("(.*)/(.*)", "%2 (%1)"), repair.m_n2))
local main = T.SaveMapHelper.ReadSlot(kept).MainSave.Head.file
for _, stays in ipairs{false, true} do
  player.press(player.captioned(main .. ".save", repair.m_n58).m_n129)
  local slot = T.SaveMapHelper.ReadSlot(kept)
  assert(slot and (slot.MainSave.Head.file == main) == stays, "the wrong save is the main one")
  assert(slot.AutoSaves.Count == 1, "a save is missing")
end
