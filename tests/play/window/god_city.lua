-- A god's city by mouse: from the page of cultivation to buildings, guardians, wishes and the tribulations.
local cultivators, gods, player, steps = require "cultivators", require "gods", require "player", require "steps"
local T = CS.Tolvaran
local npc, god = gods.begin()
T.MapCamera.Instance:LookKey(npc.Key)
local function page()
  T.Wnd_NpcInfo.Instance:ShowOrUpdate{npc, 3}
  game.frames(2)
  return T.Wnd_NpcInfo.Instance.contentPane.m_Practice
end

-- The founding
cultivators.reach(npc, "GodCity")
god:AddPopulation(1000)
cultivators.begin(npc)
god.GodCityScore = 300000
game.run(8)
T.UILogicMgr.Instance.BasicMode:SelectThing(npc)
steps.look("founding")
god.GodCityScore = 480000
cultivators.runUntil("the city", 20, function() return god.GodCityArea == 48 end)
game.run(7)
god:AddFaith(1e7)
page()
steps.look("page")

local window, ui, panel
local function open()
  player.press(page().m_n249)
  window = steps.window("Wnd_GodCity")
  ui, panel = window.contentPane, window.contentPane.m_n162
  game.frames(2)
end
local function clickCell(cell)
  local at = ui.m_n158:toGlobal(window.CityHelper:middleOf(cell))
  player.click(at.x, at.y)
end
local function build(name, cell)
  clickCell(cell)
  local item = ui.m_n159:getChild("GodCity_" .. name)
  ui.m_n159.scrollPane:scrollToView(item)
  player.press(item)
  if name == "Cottages" then steps.look("choosing") end
  player.press(panel.m_n165)
  return assert(god:GetBuilding(god:GetCell(cell).BuildingID), name .. " isn't built")
end

open()
assert(god.WillAddCount == 0 and T.MapCamera.Instance.IsFreeze)
local homes = build("Cottages", 25)
player.press(panel.m_n165)
assert(homes.level == 1 and npc:GetProperty("GodCity_MaxResident") == 5000)
player.press(panel.m_n167)
assert(homes.close == 1 and npc:GetProperty("GodCity_MaxResident") == 1000)
player.press(panel.m_n166)
assert(god.Buildings.Count == 0 and ui.m_build.visible)
assert(ui.m_n159:getChild("GodCity_Bell").greyed and not ui.m_n159:getChild("GodCity_Roster"), "rings and locks")

-- A guardian, over a save
local shield = npc:GetProperty("NpcFight_ShieldConversionRateAddP")
build("Niche", 1)
player.press(panel.m_n169)
steps.pick("Wnd_SelectCommon", 1)
assert(npc:GetProperty("NpcFight_ShieldConversionRateAddP") > shield + 0.1)
steps.look("shrine")
player.press(ui.m_n164)
assert(not T.MapCamera.Instance.IsFreeze)
npc, god = gods.reload(npc, "city")
open()
clickCell(1)
player.press(panel.m_n166)
assert(math.abs(npc:GetProperty("NpcFight_ShieldConversionRateAddP") - shield) < 1e-4)

-- Listening: one wish is granted, one refused.
build("Altar", 2)
npc:AddLing(npc.MaxLing)
game.frames(2)
player.press(ui.m_beginlisten)
steps.confirm()
assert(god.ListenKeep >= 30 and npc.LingV < 1)
game.run(9)
T.MainManager.Instance:Pause()
local bubbles, check = window.GodWishPanel.Items, T.Wnd_GodWishCheck.Instance
assert(bubbles.Count == 5)
steps.look("listening")
local function answer(button)
  player.press(bubbles[bubbles.Count - 1])
  steps.window("Wnd_GodWishCheck")
  steps.look("wish")
  local offer, count = check.offer, bubbles.Count
  player.press(check.contentPane[button])
  assert(bubbles.Count == count - 1 and not check.isShowing)
  return offer
end
god.Faith = 1e7
local granted = answer("m_n63")
assert(god.Faith == 1e7 - granted.costFaith and god.WishRecord[0] > 0)
answer("m_n64")
assert(god.Faith == 1e7 - granted.costFaith)
player.press(ui.m_beginlisten)
steps.confirm()
game.run(4)
assert(bubbles.Count == 0)

-- A core believer becomes a guardian, if more faith is there than it takes.
god:AddCoreBeliever(npc.map.Things:GetPlayerActiveNpcs()[1], 0.9)
local believer = god.lisCoreBelievers[0]
believer.dayadd, believer.lwday, god.Faith = -10000, -10000, 1e8
god:AddListenKeep(1)
cultivators.runUntil("his wish", 1, function() return believer.lwday >= 0 end, 0.1)
for i = 0, god.mapGodWishes.Count - 1 do
  if god.mapGodWishes[i].Count == 3 then check:ShowWish(npc, god.mapGodWishes[i][0]) end
end
T.MainManager.Instance:Pause()
steps.look("core_wish")
player.press(check.contentPane.m_n63)
assert(believer.belive == 1 and believer.wcount == 1)
god:StopListen()
god:ClearAllWish()
window.GodWishPanel:Hide()
god.Faith = 500001
clickCell(2)
player.press(panel.m_n188)
steps.pick("Wnd_SelectCommon", 0)
steps.pick("Wnd_SelectCommon", 1)
assert(believer.guard == "GodGuard_Door" and god.Faith == 1 and ui.m_n226.numItems == 3)

-- Dragging turns the city and picks nothing.
god:AddFaith(1e9)
god:TestCreateCell()
gods.fill(god)
local was = window.CityHelper:middleOf(49).x
player.click(700, 400, 1)
player.drag(600, 400, 700, 400)
assert(window.CityHelper:middleOf(49).x ~= was and not panel.visible)
steps.look("full")
player.press(ui.m_n164)

-- The tribulation of faith can be called before its time.
local practice = page()
assert(practice.m_xinyangtianjie.greyed and practice.m_xinyangfeishen.greyed)
god:AddObsession(100)
game.frames(2)
steps.look("warned")
player.press(practice.m_xinyangtianjie)
local trial = steps.window("Wnd_BrokenNeck")
steps.look("trial")
