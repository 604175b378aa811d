-- A recorded game in which a player does a bit of everything by mouse happens once more, to the last bit. A day; with
-- TOLVARAN_LONG=1 ten of them.
local player, steps, living, recorder = require "player", require "steps", require "living", require "recorder"
local T = CS.Tolvaran
local Type = T.g_emThingType
local days = os.getenv("TOLVARAN_LONG") and 10 or 1

game.new{seed = "valley", size = 96}
game.run(75)  -- past the greeting
local at = require "village"(6)
local function people() return T.World.Instance.map.Things:GetPlayerActiveNpcs() end
for i = 0, 1 do people()[i].Practice:Up2Disciple("Gong_1_Shui", 0) end
people()[0].Practice:AddPractice(1e9)
people()[0]:AddLing(people()[0].MaxLing)
T.SchoolMgr.Instance:CreateSchool()
T.PlacesMgr.Instance:UnlockAll()
T.World.Instance.map:DropItems("Item_Wood", nil, 200, at(7, -5))
game.run(5)
recorder.begin()

local screen = T.Wnd_GameMain.Instance.contentPane
local panel, map = screen.m_thinginfo, T.World.Instance.map
local pupil, traveller, home = people()[0], people()[1], people()[0].Key
living.tidy()

-- Buildings, wood and a field
living.build("Wall", living.site(home, 3, 1))
living.build("Bed", (living.site(home, 1, 2)))
local tree = living.nearest(home, function(key)
  local plant = map.Things:GetThingAtGrid(key, Type.Plant)
  return plant and plant.def.Name:find("^Tree")
end)
living.order("Log", tree)
local field, fieldEnd = living.site(home, 3, 2)
living.order("AreaPlant", field, fieldEnd)

-- A workshop's task
local bench
for _, building in pairs(T.ThingMgr.Instance:GetThingList(Type.Building)) do
  if building.def.Name == "Workbench" then bench = building end
end
living.lookAt(bench.Key)
living.tidy()
player.clickCell(bench.Key)
game.frames(25)
player.press(player.captioned("生产", panel.m_cmdbnts))
local making = steps.window("Wnd_BuildingProduce").contentPane
player.press(making.m_SelectList:getChildAt(1))
player.press(making.m_list:getChildAt(1))
player.press(making.m_frame.m_n5)

-- A name
living.select(pupil)
player.press(panel.m_n60)
steps.personNamed("Still", "Brook")

-- A journey
player.press(screen.m_MainMenu:getChild("World"))
local world = steps.window("Wnd_World").contentPane
player.press(world.m_map.m_Places:getChild("Place_BigBamboo"))
player.press(world.m_lilianpos.m_gostay)
steps.pick("Wnd_SelectNpc", traveller.Name)
assert(traveller:CheckCommandSingle("GoMapExplore"), "no journey is ordered")
while steps.shown("Wnd_World") do game.key("Escape") end

-- A breakthrough
living.act(pupil, "突破")
local neck = steps.window("Wnd_BrokenNeck")
player.press(neck.contentPane.m_n145)
local place = living.site(home, 1, 1)
living.lookAt(place)
game.frames(200)
player.clickCell(place)
player.press(steps.window("Wnd_ImmerseCMD").contentPane.m_n1)
if steps.shown("Wnd_Message") then steps.confirm() end
if neck.isShowing then player.press(neck.closeButton) end
living.tidy()

living.await("somebody to set out", 1, function() return T.PlacesMgr.Instance:IsInExplore(traveller.ID) end)
living.pass(days)
assert(pupil.Name:find("Brook"), "nobody is named")

game.errors()
recorder.again()
game.noErrors()
