-- game.new starts the very game that the menu does, and that game has events and music.
local player, steps = require "player", require "steps"
local T = CS.Tolvaran

local function describe()
  local watch, lines = T.GameWatch.Instance, {}
  local function add(...) lines[#lines + 1] = table.concat({...}, " ") end
  local pack = T.GameEventMgr.Instance:GetDifPack()
  add(watch.Mode, watch.DriverName, T.World.Instance.map.Size, pack.szSetLv, pack.DifPackVersion)
  for name, choice in pairs(pack.LabelSelect) do add(name, choice) end
  for name in pairs(pack.Constraints) do add(name) end
  for _, npc in pairs(T.World.Instance.map.Things:GetPlayerActiveNpcs()) do add(npc:GetName(), npc.Key) end
  for _, kind in pairs(T.GameEventMgr.Instance:GetCurDriver().Types) do
    assert(kind.Name and kind.Weight > 0, "a kind of event is blank")
    add(kind.Name, kind.Weight, kind.IntervalMin)
  end
  assert(T.World.Instance.Weather.BGMPlayTime == watch:GetBGMPlayTime(), "the music waits for a load")
  return table.concat(lines, "\n")
end

-- An experience of a mod that is its parent in all but its name
local mods = require "mods"
mods.make("Heirs", {["Settings/Npc/Experience/heirs.xml"] =
  '<Experiences><List><Experience Name="Exp_Heir" Parent="Exp_Noble"/></List></Experiences>'})
mods.use("Heirs")

game.new{seed = "valley", size = 96}
local scripted = describe()
local function entries() return T.AllIllustratedHandMgr.Instance:GetCount(T.IllHandType.None) end
local known = entries()
T.GameWatch.Instance:Back2Menu(false, false)
game.frames(5)

local menu, handbook = steps.menu(), T.Wnd_AllIllustratedHandWindow.ShowWin()
assert(entries() == known, "the handbook of the menu has " .. entries() .. " entries, that of a game " .. known)
handbook:Hide()

player.press(menu.m_n6)
local setup = steps.classic()
player.press(setup.contentPane.m_n285:getChildAt(0))
T.GameWatch.Instance.Seed = "valley"
local people = steps.begin(setup)
local lives, noble = people.contentPane.m_PropertyPanel.m_n143.m_n149, 0
local title = T.NpcMgr.Instance.ExperienceMgr:GetDef("Exp_Noble").DisplayName
for i = 0, lives.childCount - 1 do
  if lives:getChildAt(i).text == title then noble = noble + 1 end
end
assert(noble == 2, "a mod's experience has nothing of its parent")
player.press(people.contentPane.m_back)  -- asks before it throws all this away
player.press(steps.window("Wnd_Message").UIInfo.m_n31)
steps.enter(people, "Valley")
local played = describe()
assert(played == scripted, "from the menu:\n" .. played .. "\nfrom the script:\n" .. scripted)
