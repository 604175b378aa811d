-- From the main menu to the first breakthrough and a save, by mouse and keys alone; first_hour_continued.lua goes on.
--   tolvaran --user-dir DIR [--language cn] [--size 1920x1080] --pictures --headless first_hour.lua [PICTURE FOLDER]
local player, steps, living = require "player", require "steps", require "living"
local T = CS.Tolvaran
local Type = T.g_emThingType
local chinese = T.TFMgr.Instance.IsSimpleChinese

-- A new game on a known map

local menu = steps.menu()
steps.look("menu")
player.press(menu.m_n6)
local setup = steps.classic()
player.press(setup.contentPane.m_n271:getChildAt(0))
player.press(setup.contentPane.m_n285:getChildAt(0))
player.press(setup.contentPane.m_n267)
player.press(setup.contentPane.m_n240)
steps.answer("valley")
player.press(setup.contentPane.m_n243)
steps.look("set-up")

-- Three disciples: the lead with an experience, one rolled anew, one made from a name

local people = steps.begin(setup)
local tabs, panel = people.contentPane.m_n67, people.contentPane.m_PropertyPanel
player.press(panel.m_n143.m_n149:getChildAt(0))
steps.look("lead")
player.press(tabs:getChildAt(1))
player.press(panel.m_n48)
player.press(tabs:getChildAt(2))
player.press(panel.m_n78)
steps.personNamed(chinese and "林" or "Lin", chinese and "清" or "Qing")
steps.enter(people, "Valley")

local map, screen = T.World.Instance.map, T.Wnd_GameMain.Instance.contentPane
local disciples = map.Things:GetPlayerActiveNpcs()
assert(disciples.Count == 3, "not three disciples have come")
local home = disciples[0].Key

-- Orders, a wall, beds, and a store for the food

local methods = steps.window("Wnd_SelectGongs2")
steps.look("first-method")
player.press(methods.closeButton)
game.frames(120)
living.tidy()
living.await("the teacher to speak", 1, function() return T.GlobleDataMgr.Instance:GetInt("ShowTreasureBookAuto", 1) == 0 end)
steps.look("arrival")
player.press(screen.m_n151.m_speedBtn)
player.press(screen.m_n151.m_speedBtnList:getChildAt(1))

local store, storeEnd = living.site(home, 4, 3)
living.order("AreaStorage", store, storeEnd)
local tree = map.Things:GetThingAtGrid(living.nearest(home, function(key)
  local plant = map.Things:GetThingAtGrid(key, Type.Plant)
  return plant and plant.def.Name:find("^Tree") and plant.GrowProgress > 60
end), Type.Plant)
living.order("Log", tree.Key)
local built = {
  living.build("Wall", living.site(home, 3, 1)),
  living.build("Bed", (living.site(home, 1, 2))),
  living.build("Well", (living.site(home, 2, 2))),
  living.build("TrainingGround", (living.site(home, 2, 2))),
}

living.order("AreaStorage", living.site(home, 3, 2))  -- tools and weapons fill half of the first

living.await("the tree to fall", 2, function() return not tree.IsValid end)
for _, plan in ipairs(built) do
  living.await(plan.name, 2, function()
    return map.Things:GetThingAtGrid(plan.key, Type.Building).BuildingState == T.g_emBuildingState.Working
  end)
end
living.await("food in the store", 2, function()
  for _, item in pairs(T.ThingMgr.Instance:GetThingList(Type.Item)) do
    if item.SpaceThing and item.def.Item.Food then return true end
  end
end)
living.lookAt(store)
steps.look("settled")

-- The first with a foundation takes up a method, and practises it up to its first neck

local pupil
living.await("a foundation", 8, function()
  for i = 0, disciples.Count - 1 do
    if disciples[i].Practice.IsZhuJi then pupil = disciples[i] end
  end
  return pupil
end)
living.act(pupil, "晋升内门")
methods = steps.window("Wnd_SelectGongs2")
steps.look("method")
player.press(methods.contentPane.m_n39)
if steps.shown("Wnd_Message") then steps.confirm() end
living.await("the first neck", 8, function() return pupil.Practice.TouchNeck end)

-- Who fails tries again.
local function tryBreakthrough()
  living.await("strength", 3, function() return pupil.CanDoMagic and pupil.LingV >= pupil.MaxLing * 0.99 end)
  T.GameMain.Instance.CloseAutoSave = true  -- its window would lie over the question for a moment
  living.act(pupil, "突破")
  local window = steps.window("Wnd_BrokenNeck")
  steps.look("breakthrough")
  player.press(window.contentPane.m_n145)
  local place = living.site(home, 1, 1)
  living.lookAt(place)
  game.frames(200)  -- a message that lies over the place has gone
  player.clickCell(place)
  game.frames(2)
  assert(window.key == place and window.contentPane.m_keyps.numItems == 2, "the window doesn't judge the place")
  steps.look("place")
  player.press(steps.window("Wnd_ImmerseCMD").contentPane.m_n1)
  if steps.shown("Wnd_Message") then steps.confirm() end
  assert(pupil:CheckCommandSingle("BrokenNeck"), "no breakthrough is ordered")
  T.GameMain.Instance.CloseAutoSave = false
  steps.look("ordered")
  if window.isShowing then player.press(window.closeButton) end
  living.await("the attempt", 2, function() return not pupil:CheckCommandSingle("BrokenNeck") end)
end
for _ = 1, 8 do
  if pupil.Practice.TouchNeck then tryBreakthrough() end
end
assert(pupil.Practice.StageIndex == 1, "nobody breaks through")
steps.look("broken-through")

-- Saving and leaving

local function system(entry)
  local panel = player.waitUntil("the system panel", function()  -- a story may come up first
    living.tidy()
    player.press(screen.m_MainMenu2:getChild("System"))
    return steps.shown("Wnd_SystemPanel")
  end, 5)
  player.press(player.captioned(entry, panel))
end
local function lastSaved()
  return T.SaveMapHelper.ReadSlot(T.GameWatch.Instance.LoadFileID).MainSave.Head.GameTime
end
local before = lastSaved()
system("存档")
local saving = steps.window("Wnd_SelectSave")
player.press(saving.contentPane.m_n78)
player.waitUntil("the save", function() return lastSaved() > before and not T.GameWatch.Instance.Saving end)
steps.confirm()
steps.look("saved")
player.press(saving.closeButton)
system("返回主菜单")
if steps.shown("Wnd_Message") then steps.confirm() end
player.waitUntil("the end of the game", function() return not T.GameWatch.InGame end)
player.press(steps.menu().m_n92)
game.frames(2)
assert(not game.running(), "the program doesn't end")
