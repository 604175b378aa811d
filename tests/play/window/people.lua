-- The windows about people: every page opens, and what is changed in them reaches the people.
local colony, player, steps = require "colony", require "player", require "steps"
local T = CS.Tolvaran
colony.start{seed = "valley", size = 96, quiet = true}
local screen, people = T.Wnd_GameMain.Instance.UIInfo, colony.people()
local function select(thing)
  T.UILogicMgr.Instance.BasicMode:ClearSelect()
  T.UILogicMgr.Instance.BasicMode:SelectThing(thing)
  game.frames(2)
end
local function shownChildren(list)
  local found = {}
  for i = 0, list.childCount - 1 do
    if list:getChildAt(i).showing then found[#found + 1] = list:getChildAt(i) end
  end
  return found
end

local disciple, body, worker = people[1], people[2], people[3]
disciple.Practice:Up2Disciple("Gong_1_Shui", 0)
body.Practice:Up2Disciple("Body_Gong_3", 1)
game.run(120)
local rabbit = T.ThingMgr.Instance:AddNpc("Rabbit", colony.home + 3)
for _ = 1, 2 do worker:AddDamage("LeftFoot", "Cut1", 0.1).From = "a sickle that somebody left in the grass" end
worker.PropertyMgr:AddExperience("Exp_Temple")
T.MainManager.Instance:Pause(false)  -- no story may cover the windows

-- The pages. The window stays open and follows the selection.
game.attend()
worker.SpecailDesc = "He came over the pass with a lantern."
select(worker)
player.press(screen.m_thinginfo.m_NpcInfoBnts:getChild("Info"))
local window = T.Wnd_NpcInfo.Instance
local ui = window.contentPane
assert(window.isShowing and ui.m_NpcInfo.showing, "the thing panel doesn't open the window")
assert(window.x == 0 and window.y + window.height == T.UI.Root.instance().height, "it isn't at the bottom left")
assert(player.reaches(ui.m_n144))  -- where he comes from
local temple = T.NpcMgr.Instance.ExperienceMgr:GetDef("Exp_Temple").DisplayName
assert(ui.m_NpcInfo.m_lives.showing and ui.m_NpcInfo.m_lives.text:find(temple, 1, true), "his life before is missing")
player.press(ui.m_NpcInfoBnts:getChild("Health"))
assert(ui.m_Heath.m_n121.childCount == 1 and not ui.m_Heath.m_n126.showing, "the hurt foot isn't listed once")
assert(ui.m_Heath.m_n121:getChildAt(0).m_n111:getChildAt(0).m_cause.text == "a sickle that somebody left in the grass", "nobody tells what hurt him")
assert(ui.m_Heath.m_n121:getChildAt(0).m_n111:getChildAt(0):getChild("title").width > 20, "a long cause hides the wound")
for _, case in ipairs{{"disciple", disciple, 5}, {"body", body, 5}, {"animal", rabbit, 1}, {"worker", worker, 5}} do
  local name, npc, count = table.unpack(case)
  select(npc)
  assert(window.npc == npc, "the window doesn't follow to the " .. name)
  local tabs = shownChildren(ui.m_NpcInfoBnts)
  assert(#tabs == count, ("the %s has %d tabs"):format(name, #tabs))
  for _, tab in ipairs(tabs) do
    player.press(tab)
    assert(ui.m_Mode.selectedIndex == ui.m_NpcInfoBnts:getChildIndex(tab), tab.name .. " doesn't open")
    steps.look(name .. "-" .. tab.name)
  end
end
for _, case in ipairs{{ui.m_n142, ui.m_rs}, {ui.m_n134, ui.m_drugList}, {ui.m_n133, ui.m_ps}} do
  player.press(case[1])
  assert(case[2].showing, case[2].name .. " doesn't fold out")
end
steps.look("lists")
player.press(ui.m_n142)
assert(ui.m_ps.childCount > 10 and ui.m_ps.showing and not ui.m_rs.showing, "the list of all values")
local lifespan, isTold = T.PropertyMgr.Instance:GetDef("MaxAge").DisplayName, false
for i = 0, ui.m_ps.childCount - 1 do
  isTold = isTold or (ui.m_ps:getChildAt(i).text or ""):find(lifespan, 1, true)
end
assert(not isTold == (ui.m_NpcInfo.m_n87.text == "??"), "the list and the page differ about the lifespan")

-- An item shows in its slot, and is dropped from there.
local sword = T.ThingMgr.Instance:AddItemThing(colony.home + 1, "Item_Sword", colony.map())
worker:EquipItem(sword)
local slot = ui.m_equpt.m_Weapon
assert(slot.icon == "thingid://" .. worker:GetEquip(T.g_emEquipType.Weapon).ID, "the sword isn't in its slot")
player.press(slot)
steps.look("item")
assert(ui.m_ps.showing and ui.m_drugList.showing, "the item covers the lists")
assert(ui.m_n198.height > 100, "no room is left for what the item is")
player.press(ui.m_n200)
player.press(T.Wnd_Message.Newest.UIInfo.m_n30)
assert((slot.icon or "") == "" and not ui.m_n200.showing, "the sword isn't dropped")
game.key("Escape")
game.frames(2)
assert(not window.isShowing, "Escape doesn't close the window")

select(disciple)
player.press(screen.m_thinginfo.m_SettingBtn)
local killed = disciple.AtkMode
player.press(T.Wnd_NpcSetting.Instance.contentPane.m_atk)
assert(disciple.AtkMode == 1 - killed, "the way of attacking isn't changed")
steps.look("settings")
game.key("Escape")

T.MainManager.Instance:Play(1, false)

-- Work: the only worker fells no tree while that is switched off.
player.press(screen.m_MainMenu:getChild("Works"))
local work = T.Wnd_NpcWork.Instance.contentPane
local function switchFelling(on)
  for _, row in ipairs(shownChildren(work.m_n15)) do
    local cell = row.m_n13:getChild("Cutoff")
    if not cell.greyed and cell.selected ~= on then player.press(cell) end
  end
end
local function somebodyDoes(job, seconds)
  for _ = 1, seconds do
    game.run(1)
    if colony.job(worker):find(job) then return true end
  end
end
local function planAllDay(kind)
  local hours = work.m_n24.m_n25
  for row = 0, 23 do
    player.press(hours:getChildAt(row))
    if row == 4 then steps.look("hour") end
    player.press(T.Wnd_NpcWork.Instance.PanelTime.SelectPop.m_n27:getChildAt(kind))
  end
  for hour = 0, 23 do assert(T.SchoolMgr.Instance.TimePlanning[hour] == kind, "not planned: " .. hour) end
end
player.press(work.m_n58:getChild("monster"))
assert(T.SchoolMgr.Instance.TimePlanning[13] == T.g_emTimePlanning.Eat and work.m_n58.selectedIndex == 2, "a preset")
steps.look("work")
player.press(work.m_n53:getChildAt(2))
assert(T.NpcMgr.Instance.AutoJobType == 2 and work.m_n15:getChildAt(0).m_n13:getChild("Cutoff").selected,
       "all hands don't do all work")
planAllDay(0)
assert(work.m_n58.selectedIndex == -1, "a plan of one's own passes for a preset")
switchFelling(false)
assert(T.NpcMgr.Instance.AutoJobType == 0, "a change by hand leaves the automatic assignment on")
colony.order("Cutoff", 20, function(plant) return plant.def.Plant.Kind == T.g_emPlantKind.HighPlant end)
assert(not somebodyDoes("Cutoff", 60), "a tree is felled although that is switched off")
switchFelling(true)
assert(somebodyDoes("Cutoff", 200), "no tree is felled although that is switched on")
planAllDay(3)
assert(somebodyDoes("Practice", 200), "nobody practises in the hours of practice")
