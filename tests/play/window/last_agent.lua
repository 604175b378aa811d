-- Whoever sends the last of his people away for good hears that the sect ends with that, and it does.
local player, steps, regions = require "player", require "steps", require "regions"
local T = CS.Tolvaran
regions.begin(3, {{"Item_Wood", 150}, {"Item_LingStone", 250}})
local school, last = T.SchoolMgr.Instance, regions.worker()
local other = regions.worker(last)
T.World.Instance.Newborn = 0
school:KickNpc(T.World.Instance.map.Things:GetPlayerActiveNpcs()[0].ID)
local branch = regions.settle("HuCity").UnionData
regions.manager():ChangeRegionPM(other, "HuCity")  -- he still counts until he arrives
steps.tidy()

player.press(T.Wnd_GameMain.Instance:GetMainMenuBtn("World"))
local world = steps.window("Wnd_World").contentPane
T.Wnd_World.Instance:LocalPlace("Place_BigBamboo", true)
game.frames(15)
local ending = T.TFMgr.Get("门派中再无他人，此后门派将不复存在。")
local function isWarned()
  player.press(world.m_lilianpos.m_ruzhubtn)
  steps.pick("Wnd_SelectNpc", last.Name)
  steps.look("question")
  return steps.window("Wnd_Message").UIInfo.m_text.text == ending
end
assert(not isWarned(), "he is warned, and the agent whom somebody relieves comes back")
game.key("Escape")
branch.PMId = 0
assert(isWarned(), "nobody warns him")
steps.confirm()
player.press(steps.window("Wnd_Message").UIInfo.m_input2.m_n2)
steps.confirm()
local story = steps.window("Wnd_StorySelect")
game.frames(60)
player.press(story.UIInfo.m_selection:getChildAt(0))
game.frames(10)
player.press(world.m_close)

other:DestroySelf()
regions.leaves(last)
assert(school.Created and school:GetNpcCount() == 1)
regions.hurry(last)
assert(not school.Created, "the sect goes on without anybody")
