-- The ways of scripts and map makers: swinging modifiers, strangers, traps, the editor and its trials, a faulty map.
local adventures, player, trips = require "adventures", require "player", require "trips"
local T = CS.Tolvaran
local mgr, cell = adventures.mgr, trips.cell
local ids = trips.sect(1)
trips.strengthen(trips.again(ids[1]))
local pack = mgr():GetNpcPackString(trips.again(ids[1]))

local swords = #trips.items("Item_Sword")
local leader = adventures.enter("MirrorValley", ids)
leader:SetPostion(cell(24, 24))
leader:AddCommand("MoveTo", {cell(24, 29)})
game.run(10)
assert(leader.LingV < 0.9 * leader.MaxLing, "the fumes do nothing")
assert(not pcall(game.save, "Away"), "the map has replaced the sect's save")

-- A full bag leaves things on the ground; alike ones share a slot.
game.lua('GMod.RPG:Give("Item_Wood", 2) GMod.RPG:Give("Item_Wood", 3) for _ = 1, 14 do GMod.RPG:Give("Item_Sword") end')
assert(mgr().bags[0].Count == 5 and mgr().bags[14])
local herb = trips.items("Item_Herb")[1]
adventures.use(herb, "Pickup")
assert(trips.items("Item_Herb")[1].AtG and trips.items("Item_Herb")[1].Count == 10)
assert(mgr():DeleBagThing(0, true, false) and not mgr().bags[0] and trips.items("Item_Wood")[1].AtG)

local stranger = mgr():ImportNpc(cell(24, 26), pack)
assert(stranger.ID ~= leader.ID and stranger.AtG and stranger:HasAtkFabao() and stranger.Camp == T.g_emFightCamp.Friend)
stranger:SetMovePath({cell(22, 27), cell(24, 31)})
game.run(3)
assert(stranger.Key ~= cell(24, 26))
mgr():AddModifierStack({leader.ID}, "Boss_Rage", 1, 1)
assert(leader.PropertyMgr:FindModifier("Boss_Rage"))

-- A script may remove those who stand in a formation.
local three, eye = {}, "ZhenNode_Lv0_1_1"
for i = 1, 3 do
  three[i] = mgr():ImportNpc(cell(24, 26 + i), pack)
  three[i]:SetCamp(T.g_emFightCamp.Enemy)
  three[i]:AddLing(three[i].MaxLing)
end
assert(mgr():CreateZhen("Three", ("0|0|0|ZhenMainNode_Lv0_3_1|0|1|3|%s|1|0|5|%s|-1|-1|1|%s"):format(eye, eye, eye), three))
game.run(4)
for _, npc in ipairs(three) do
  T.ThingMgr.Instance:RemoveThing(npc)
  assert(not npc.AtG, "who was removed stands on the map again")
end
adventures.leave()
assert(#trips.items("Item_Sword") == swords, "after a stranger has come, nothing may be written back")

-- A map goes through the editor and a trial, and is what it was.
leader = adventures.enter("BanditFort", ids)

-- A map's script learns who struck down one of its people.
local bandit, object
for i = 0, T.ThingMgr.Instance.NpcList.Count - 1 do
  local npc = T.ThingMgr.Instance.NpcList[i]
  object = npc.IsRPGObject and not npc.IsPlayerThing and mgr():GetRPGObjByThingID(npc.ID)
  if object then bandit = npc break end
end
local gone = T.RPG_Event_Callback()
gone.eventname, gone.eventcallback = "BeenDestroy", "function(it, killer) GMod.RPG.struckBy = killer end"
local step = T.RPG_Event_Callback()
step.eventname, step.eventcallback = "OnStep", "function(it, seconds) GMod.RPG.steps = (GMod.RPG.steps or 0) + 1 end"
object.callbacks = T.RPG_Event_Callbacks()
object.callbacks:AddCallback(gone)
object.callbacks:AddCallback(step)
game.lua("GMod.RPGMAP:ParseMapData(CS.Tolvaran.RPGMapMgr.Instance.RPGInfo)")
game.run(1)
assert(game.lua("return GMod.RPG.steps") > 1, "a thing's steps are told to nobody")
bandit.FightBody.LastHit = leader.ID
T.ThingMgr.Instance:RemoveThing(bandit)
game.lua("assert(GMod.RPG.struckBy.ID == " .. leader.ID .. ")")

local function editing() return T.GameWatch.Instance.Mode == T.g_emGameMode.EditorRPG and mgr() and mgr().MapName end
adventures.leave()
local folder = T.RPGMapMgr.GetInfoFile("FortGate"):match("(.*)/")
local text = assert(io.open(folder .. "/map.txt")):read("a"):sub(4)
mgr():DeletePlayerNpc(ids[1])
T.RPGMapMgr.EditorRPGMap(folder)
player.waitUntil("the editor", editing, 3000)
game.frames(10)
assert(mgr().MapName == "FortGate" and #T.ThingMgr.Instance:GetThingList(T.g_emThingType.Building, "NPCBornPoint_RPG") == 1)
mgr():DebugEnterWorld("BanditFort", "FortGate", {[ids[1]] = pack}, 48, text, true)
assert(adventures.arrive(1).ID == ids[1] and T.GameMain.Instance.AllGod)
mgr():LeaveRPGWorld()
player.waitUntil("the editor", editing, 3000)
game.frames(10)
mgr():DebugEnterWorld("BanditFort", "FortGate", {[ids[1]] = pack}, 48, "{}", true)
game.frames(60)
assert(game.errors():find("FortGate"))
