-- Spirit beasts: one of each race, one company at a time; the others rest in stones and come back.
game.new{seed = "valley", size = 96}
local T = CS.Tolvaran
local beasts, things = T.LingShouMgr.Instance, T.ThingMgr.Instance
game.run(2)
assert(beasts:CanToLs("LsVorrelXian"))
local people = T.World.Instance.map.Things:GetPlayerActiveNpcs()
local first, second = people[0], people[1]
local race = first.RaceDefName
beasts:AddLsNpc(first, false)
assert(not beasts:CanToLs(race) and beasts.runningLs == first, "the first isn't about")
beasts:AddLsNpc(second, false)
assert(beasts.runningLs == second and beasts.waitSwitchNpc.Count + (beasts.waitBornNpc and 1 or 0) == 1,
  "the first doesn't make room for the second")
assert(not first.AtG, "it rests on the map")
local stone = beasts.waitBornNpc or beasts.waitSwitchNpc[0]
beasts:RebornFromStone(stone)
assert(first.AtG and not beasts.waitBornNpc and beasts.waitSwitchNpc.Count == 0, "it doesn't come back")
beasts:RemoveLsNpc(first)
beasts:RemoveLsNpc(second)
assert(beasts:CanToLs(race) and beasts.NoRunningLs, "the race stays taken")
