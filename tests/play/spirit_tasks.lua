-- The task book asks for a spirit that swallows and for a spirit plant that starved and grows again.
local colony = require "colony"
local T = CS.Tolvaran
colony.start{seed = "valley", size = 96, quiet = true}
T.GameEventMgr.Instance:SetDifPack(T.DifficultyPack())
local caster = colony.people()[1]
local swallows, grows = T.TreasureBookMgr.Instance:GetTaskDataById(61), T.TreasureBookMgr.Instance:GetTaskDataById(60)
local function isDone(task) return task.Progress >= task.fParam end
assert(not isDone(swallows) and not isDone(grows))

local stone, meal = colony.give("Item_GrayRockBlock", 1)[0], colony.give("Item_Wood", 1)[0]
T.TongLingMgr.Instance:SetItemLife(stone.ID, false)
assert(meal:AddCommand("JGTunShiItem", {stone:AddCommand("JGTunShi", {meal})}))
colony.await(900, function() return not isDone(swallows) and "nothing swallowed" end, 5)

caster.Practice:AddZhuJi(1e9)
caster.Practice:PreApprentice("Gong_9_Mu")
colony.await(600, function() return not caster.IsDisciple and "no disciple" end)
caster.PropertyMgr:ModifierProperty("NpcLingMaxValue", 9000)
caster.Practice:AddMagic("Magic_FeedRoots")
local herb = T.ThingMgr.Instance:AddPlantThing(colony.site(1, 1), "Herb", colony.map())
herb.GrowProgress = 20
herb:ChangeToLingPlant()
herb:AddLing(1 - herb.LingV)
colony.await(colony.Day * 4, function() return herb.GrowEfficiency > 0 and "it doesn't starve" end, 60)
assert(not isDone(grows))
caster:AddLing(9000)
caster:AddCommand("MagicNormal", {{herb.ID}, true, "Magic_FeedRoots"}).WorkParam3 = "Magic_FeedRoots"
colony.await(600, function() return not isDone(grows) and "it doesn't grow again" end, 5)
