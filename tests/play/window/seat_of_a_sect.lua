-- A sect drives off intruders and seals its seat. Another is robbed in secret, sees the thief, and surrenders.
local player, steps, trips = require "player", require "steps", require "trips"
local T = CS.Tolvaran
local ids = trips.sect(2)
local function maps() return T.FightMapMgr.Instance end
local function power(sect) return T.SchoolGlobleMgr.Instance:GetSchoolPower(sect) end
local function relation(sect) return T.SchoolMgr.Instance:GetSchoolRelation(sect) end
local function defenders() return trips.npcs(function(npc) return npc.IsDisciple and not npc.IsPlayerThing end) end
for _, id in ipairs(ids) do trips.strengthen(trips.again(id)) end
local name, before = T.SchoolMgr.Instance.Name, relation(1)

game.attend()
local first = trips.go("Place_Seat1", ids)
trips.readStory("warning")
assert(relation(1) == before - 50 and #defenders() >= 4)
trips.await("the sect attacks", function() return maps().attackhappen end, 35)
game.run(2)
trips.lookAt(first, "attack")
assert(maps():CheckCanBack2School() == T.TFMgr.Get("尚有未结束的战斗"))
trips.leave()
assert(power(1).LockPlace == T.World.Instance.DayCount + 30 and relation(1) == before - 50)
assert(T.SchoolMgr.Instance.Name == name and trips.isPlanned(29007))
game.save("sealed")
game.load("sealed")
T.Wnd_SelectNpc4Map.ShowPlace("Place_Seat1")
local party = steps.window("Wnd_SelectNpc4Map").contentPane
assert(party.m_n59.text == T.TFMgr.Get("此地已封山戒严，暂时无法进入。"))
steps.look("sealed")
game.key("Escape")

local thief = trips.go("Place_Seat2", {ids[1]})
trips.order(thief, "隐匿")
assert(thief:IsInConcealment() and maps():CheckCanBack2School())
thief.PropertyMgr:ModifierProperty("NpcFight_SneakValue", 1e5)
while thief.Practice.LogicStage < 8 do -- else an elder who happens to walk by sees him
  thief.Practice:AddPractice(1e9)
  thief.Practice:BrokenNeck()
end
local book = trips.find(function(item) return item.AtG and item.IsEsoterica and item.Key // 72 > 52 end)
thief:AddCommand("MoveTo", {trips.cell(36, 33)})
trips.await("the thief is in the court", function() return thief.Key == trips.cell(36, 33) end)
trips.lookAt(thief, "court")
assert(thief.EnemyEyeLevel == 1)
thief:AddCommand("MoveTo", {trips.cell(36, 54)})
trips.await("the thief is in the hall", function() return thief.Key == trips.cell(36, 54) end)
trips.order(thief, "拾取", book)
trips.await("the book is taken", function() return not book.AtG end)
trips.lookAt(thief, "hall")
assert(maps().Warning and not maps().attackhappen)
trips.order(thief, "隐匿")
trips.await("the thief is seen", function() return maps().attackhappen end, 20)
game.run(3)
local core = trips.npcs(function(npc) return npc:HasSpecialFlag(T.g_emNpcSpecailFlag.Is_ZhenCore) end)[1]
assert(core, "the elders form no formation")
trips.lookAt(core, "formation")
for _ = 1, 100 do
  if not maps().IsSubmission then core:ReduceLingDamage(core.MaxLing / 2, T.g_emElementKind.None, false, "", thief) end
  game.frames(2)
end
assert(maps().IsSubmission and not maps():CheckCanBack2School())
trips.readStory("surrender")
trips.leave()
assert(trips.readStory("buildings"):find(T.ThingMgr.Instance:GetDef(T.g_emThingType.Building, "Building_HerbTripod").ThingName, 1, true))
assert(power(2):IsSubmission() and T.SchoolMgr.Instance:IsBuildingInUnLockList("Building_HerbTripod"))

player.press(T.Wnd_GameMain.Instance:GetMainMenuBtn("World"))
local world = steps.window("Wnd_World").contentPane
player.press(world.m_map.m_Places:getChild("Place_Seat1"))
assert(world.m_lilianpos.m_hint.text == T.TFMgr.Get("此地已封山戒严，暂时无法进入。"), "an attack seems to be possible")
steps.look("sealed-place")
