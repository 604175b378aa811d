-- Whoever walks on a foreign map can be told what to do with the thing that was clicked.
local player, steps, trips = require "player", require "steps", require "trips"
local T = CS.Tolvaran
local hero = trips.go("Place_Desert", trips.sect(1))
trips.strengthen(hero)
for _, foe in ipairs(trips.npcs(function(npc) return not npc.IsPlayerThing end)) do T.ThingMgr.Instance:RemoveThing(foe) end
hero:SetPostion(trips.cell(32, 40))
local altar = T.World.Instance.map.Things:GetThingAtGrid(trips.cell(32, 44), T.g_emThingType.Building)
local wood = T.ThingMgr.Instance:AddItemThing(trips.cell(34, 41), "Item_Wood", T.World.Instance.map, 3)
game.run(1)

local screen, target = T.Wnd_GameMain.Instance.UIInfo, T.Wnd_GameMain.Instance.PanelThingInfo2.Panel
local hours = T.TFMgr.Get("这是此地的时辰。门派里仍是他们进入此地的那一刻。")
assert(screen.m_n43.tooltip == hours, "nothing tells whose hours these are")
player.press(screen.m_teambnt)
game.frames(2)
assert(screen.m_n183.showing, "squads can't be called here")
T.UILogicMgr.Instance.BasicMode:SelectThing(hero)
game.frames(20)
player.press(screen.m_thinginfo.m_moveto)
trips.lookAt(altar)
player.clickCell(altar.Key)
game.frames(5)
steps.look("altar")
local story = altar.def.StoryBnts[0].Name
player.press(player.find(function(button) return button.text == story end, target))
local people = steps.window("Wnd_SelectNpc").contentPane
player.press(people.m_n25:getChildAt(0))
if people.showing and people.m_n27.showing then player.press(people.m_n27) end

player.clickCell(wood.Key)
game.frames(5)
player.press(player.captioned("拾取", target))
assert(hero:CheckCommandSingle("RobItem"), "nobody picks it up")
game.key("Escape")
game.frames(2)
assert(not target.showing, "what can be done outlives the walk")
local before = hero.Practice.TreeExp
trips.await("the runes are read", function() return altar.StoryCMD == 0 end, 200)
assert(hero.Practice.TreeExp > before + 300, "nothing was learnt")
