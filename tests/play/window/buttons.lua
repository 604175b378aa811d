-- Buttons that ask something before they give their order, and magic.
local colony, player, steps = require "colony", require "player", require "steps"
game.new{seed = "valley", size = 96}
game.run(1)
local T = CS.Tolvaran
local map, ui, grid, things = T.World.Instance.map, T.UILogicMgr.Instance, T.GridMgr.Inst, T.ThingMgr.Instance
local screen = T.Wnd_GameMain.Instance.UIInfo
local people = map.Things:GetPlayerActiveNpcs()
local npc = people[0]
npc.Practice:AddZhuJi(1e9)
npc.Practice:Up2Disciple("Gong_1_Shui", 0)
game.run(1)
T.MainManager.Instance:Pause(false)
local home = npc.Key
T.MapCamera.Instance:LookKey(home)
local function cell(x, y) return home + x + y * grid.Size end
local function press(name, thing)
  if thing then ui.BasicMode:SelectThing(thing) end
  game.frames(2)
  player.press(player.captioned(name, screen.m_thinginfo.m_cmdbnts))
  game.frames(10)
end
local function aim(key)
  T.MapCamera.Instance:LookKey(key)  -- the tip of the last target may lie over it
  game.frames(2)
  player.clickCell(key)
  game.frames(1)
end
local function pick(key)
  aim(key)
  player.confirmOnMap()
end
local function build(name, x, y) return colony.built(name, "Item_Wood", cell(x, y)) end

-- A field gets its crop, and is told how soon that ripens in its own soil.
local field = T.AreaMgr.Instance:CreateArea("Plant", cell(4, 4), map)
map:AddFertilityAddtion(cell(4, 4), 1)
player.clickCell(cell(4, 4))
for _ = 1, 2 do
  if ui.BasicMode.CurSelectArea == field then break end
  game.frames(20)
  player.clickCell(cell(4, 4))
end
press("种植物")
steps.look("crop")
local crops = T.Wnd_SelectThing.Instance.contentPane
local wheat = crops.m_things:getChildAt(0)
player.press(wheat)
assert(wheat.tooltip:find "gives Wheat ×%d[%d–]*\nIt grows from %[temperature%]0%.0%[/temperature%] to %[temperature%]32%.0%[", wheat.tooltip)
local days = 12 / (2.2 * map:GetFertility(cell(4, 4)))
local told = wheat.tooltip:match "after about ([%d.]+) day"
assert(math.abs(told - days) < 0.5 and not wheat.tooltip:find "Fertile soil", wheat.tooltip)
T.SchoolMgr.Instance:AddUnLockScore(1000000)  -- a building was finished
game.frames(5)
assert(crops.showing, "the sect's progress takes the choice away")
player.press(crops.m_n19)
game.frames(10)
assert(field.PlantName and field.PlantName ~= "", "nothing is sown")

-- Food is given to somebody.
local berries = things:AddItemThing(cell(6, 2), "Item_Berry", map, 3)
press("食用给与", berries)
local picker = T.Wnd_SelectNpc.Instance.contentPane
player.press(picker.m_n25:getChildAt(0))
if picker.showing and picker.m_n27.showing then player.press(picker.m_n27) end
game.frames(10)
local eaters = 0
for i = 0, people.Count - 1 do eaters = eaters + (people[i]:CheckCommandSingle("EatItem", true) and 1 or 0) end
assert(eaters == 1, "not one is to eat")

-- A bed and a cushion get owners.
local cushion, bed = build("Cushion", 3, 8), build("DoubleBed", 6, 8)
press("指定归属", cushion)
steps.pick("Wnd_SelectNpc", npc.Name)
press("指定归属", bed)
steps.pick("Wnd_SelectNpc", npc.Name, people[1].Name)
assert(npc.MyPractice == cushion and npc.MyBed == bed and people[1].MyBed == bed, "not theirs")

-- An item goes on a stand, and only there.
local shelf, stove = build("Building_ItemShelf", 5, 3), build("DanStove", 7, 3)
local wood = things:AddItemThing(cell(6, 5), "Item_Wood", map, 1)
wood:SetActable(true)
press("放置", wood)
player.clickCell(stove.Key)
game.frames(1)
assert(not screen.m_n157.visible, "the stove serves as a stand")
pick(shelf.Key)
assert(wood:CheckCommandSingle("PutCarry", true) and ui.Mode == ui.DefaultMode, "the wood isn't to be carried")

-- Several stands are served one after the other; the button takes the last one's back. Books go to the library.
local stands = {build("Building_ItemShelf", 9, 3), build("Building_ItemShelf", 10, 3), build("Building_ItemShelf", 11, 3)}
local function served()
  local count = 0
  for _, stand in ipairs(stands) do count = count + (stand:CheckCommandSingle("BagCarryItem") and 1 or 0) end
  return count
end
local logs = things:AddItemThing(cell(9, 5), "Item_Wood", map, 5)
ui.BasicMode:SelectNpcs(stands)
press("放置物品")
pick(logs.Key)
game.frames(10)
assert(served() == 1 and ui:GetCurMode().canselect, "the next stand isn't offered the same")
player.confirmOnMap()
game.frames(10)
assert(served() == 2)
press("放置物品")
assert(served() == 1, "not one is taken back")
ui:ToDefaultMode()

-- Undoing takes back one stand, not the one before it, too.
local planks = things:AddItemThing(cell(9, 6), "Item_Wood", map, 4)
local free = {build("Building_ItemShelf", 12, 3), build("Building_ItemShelf", 13, 3)}
press("放置", planks)
for _, stand in ipairs(free) do pick(stand.Key) end
assert(planks:CheckCommand("PutCarry", true).Count == 2)
player.press(screen.m_n174)
assert(planks:CheckCommand("PutCarry", true).Count == 1, "one press undoes two orders")
ui:ToDefaultMode()
ui.BasicMode:ClearSelect()

local library, book = build("BookShelf", 9, 6), npc.LuaHelper:DropEsoteric("Esoterica_Shui_Ling")
ui:ChangeMode(T.g_emUILogicMode.IndividualCommand, nil, false, {npc, T.g_emIndividualCommandType.BoodShelf, library.ID})
aim(book.Key)
player.press(screen.m_n170)
player.confirmOnMap()
assert(npc:CheckCommandSingle("CangJingGe").item == book and book:CheckCommandSingle("CangJingGeItem"), "nobody copies it")
npc:RemoveCommand("CangJingGe")
ui:ToDefaultMode()
press("入库", things:AddEsotericaItem(cell(10, 7), 3, map))
assert(T.Wnd_SelectNpc.Instance.isShowing, "a made-up book can't be copied")
T.Wnd_SelectNpc.Instance:Hide()

-- Pills: cancelling the furnace leads back to the recipes.
npc:AddLing(npc.MaxLing)
local recipes = T.Wnd_SelectCommon.Instance
local function chooseRecipe()
  player.press(recipes.contentPane.m_n25:getChildAt(0))
  if recipes.isShowing and recipes.contentPane.m_n27.showing then player.press(recipes.contentPane.m_n27) end
  game.frames(10)
end
npc.PropertyMgr.SkillData:AddSkillBaseLevel(T.g_emNpcSkillType.Medicine, 10)
press("炼丹", npc)
steps.look("recipes")
local seen = {}
for i = 0, recipes.contentPane.m_n25.numItems - 1 do
  local recipe = recipes.contentPane.m_n25:getChildAt(i)
  local marked, lacksSomething = recipe.m_n205.visible, recipe.data5:upper():find("#FF0000", 1, true) ~= nil
  assert(marked ~= lacksSomething, recipe.m_icon.text .. ": " .. recipe.data5)
  seen[marked] = true
end
assert(seen[true] and seen[false], "nothing tells which pills can be made")
chooseRecipe()
player.press(screen.m_n167)
game.frames(10)
assert(recipes.isShowing, "the recipes don't come back")
chooseRecipe()
pick(stove.Key)
assert(stove.ProduceMachine:GetTask(0).Maker == npc.ID, "no pills are ordered")

-- Magic needs its qi and its target; a second press takes it back.
local healing = T.NpcMagicBnt.GetBntData("Magic_Healing_Damage_1", npc)
npc:AddLing(-npc.LingV)
assert(not healing:CheckEnable(npc), "magic is cast without qi")
npc.LingV = healing.CostLing
assert(healing:CheckEnable(npc), "exactly the cost isn't enough")
people[1]:SetPostion(cell(3, 1))
game.frames(2)
healing.Act(npc, nil)
pick(people[1].Key)
assert(npc:CheckCommandSingle("Healing_Damage").WorkParam3 == "Magic_Healing_Damage_1", "nobody is to be healed")
healing.Act(npc, nil)
assert(not npc:CheckCommandSingle("Healing_Damage"), "the magic isn't taken back")

-- A magic of an area is cast once for all its cells, which are fewer than it allows.
local rain = T.PracticeMgr.Instance:GetMagicDef("Magic_PrayForRain_1")
rain.SelectMode, rain.SelectTarget, rain.MaxArea = T.g_emSelectMode.Rect, "Point", 7
T.NpcMagicBnt.GetBntData(rain.Name, npc).Act(npc, nil)
player.dragCells(cell(2, 1), cell(6, 3))  -- halfway there it has six
player.confirmOnMap()
local casts = npc:CheckCommand("MagicNormal")
assert(casts.Count == 1 and casts[0].keys.Count == 6 and ui.Mode == ui.DefaultMode, "not one cast on six cells")

-- One for several buildings is cast on each that was clicked.
for _, stand in ipairs(free) do stand.Hp = stand.MaxHp / 2 end
T.NpcMagicBnt.GetBntData("Magic_Restore", npc).Act(npc, nil)
for _, stand in ipairs(free) do aim(stand.Key) end
player.confirmOnMap()
assert(npc:CheckCommand("MagicNormal").Count == 3, "not each of the buildings is to be restored")

-- A mod may add more buttons than there is room for. Those in sight are the usual ones, at the end.
local strip, stone = screen.m_thinginfo.m_cmdbnts, things:AddItemThing(cell(6, 6), "Item_RockBrown", map, 1)
stone:SetActable(true)
for i = 1, 9 do stone:AddBtnData("Juggle " .. i, "", "", "", "") end
ui.BasicMode:SelectThing(stone)
game.frames(2)
assert(strip.scrollPane.percY == 1, "the usual buttons are out of sight")

-- A long tip stays while its text is scrolled, and goes with a click elsewhere.
local root = T.UI.Root.instance()
steps.tidy()
local button = T.Wnd_GameMain.Instance.UIInfo.m_saving
T.ExTools.AddSpecialWinTips(button, ("A line.\\n"):rep(60), 0, true)
player.press(button)
local tip = assert(root.openTip, "no tip opens")
player.hover(tip.m_title)
game.frames(30)
player.press(tip.m_title)
game.frames(30)
assert(root.openTip == tip, "the tip can't be read to its end")
player.hover(button)
game.mouse{down = 0}
game.frames(1)
assert(root.openTip ~= tip, "the tip never goes")
game.mouse{up = 0}
