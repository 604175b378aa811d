-- A seat is given to somebody while another meditates on it: they change places at once.
local colony, player, steps = require "colony", require "player", require "steps"
game.new{seed = "valley", size = 96}
game.run(1)
local T = CS.Tolvaran
local map, ui = T.World.Instance.map, T.UILogicMgr.Instance
local people = map.Things:GetPlayerActiveNpcs()
local owner, other = people[0], people[1]
local seat = colony.built("SpiritCushion", "Item_Wood", owner.Key + 3)
local function meditate(npc)
  npc.Practice:AddZhuJi(1e9)
  npc.Practice:Up2Disciple("Gong_1_Shui", 0)
  npc.Practice.PracticeMode = T.g_emPracticeBehaviourKind.Practice
end
meditate(other)
steps.await("somebody to sit down", 120, function() return other.InBuilding == seat end)
meditate(owner)
-- The place was full when he first got it.
other:SetPracticePlace(seat)
owner:SetPracticePlace(seat)
other:SetPracticePlace(nil)
people[2]:SetPracticePlace(seat)
assert(other.InBuilding == seat)

ui.BasicMode:SelectThing(seat)
game.frames(2)
player.press(player.captioned("指定归属", T.Wnd_GameMain.Instance.UIInfo.m_thinginfo.m_cmdbnts))
game.frames(10)
steps.pick("Wnd_SelectNpc", owner.Name)
game.frames(10)
assert(seat:CheckOwner(owner), "the seat isn't his")
assert(not people[2].MyPractice, "another goes on using it")
steps.await("the owner to sit down", 120, function() return owner.InBuilding == seat end)
assert(other.InBuilding ~= seat)

-- What an hour of meditation brings is known of a seat, not of each step on the way.
local function ahead(npc)
  ui.BasicMode:SelectThing(npc)
  game.frames(2)
  return T.Wnd_GameMain.Instance.UIInfo.m_thinginfo.m_wayAhead.text
end
local seatless = T.TFMgr.Get("还没有指定蒲团")
assert(ahead(other):find(seatless, 1, true), "without a seat there is a pace, too")
local function pace(npc)  -- each hour, or nil
  local told = ahead(npc):match("%+([%d,]+)")
  return told and tonumber((told:gsub(",", "")))
end
local onSeat = assert(pace(owner), "the owner isn't told what an hour brings")
local function isOfSeat() return math.abs((pace(owner) or 0) / onSeat - 1) < 0.1 end  -- ling comes and goes
local mat = colony.built("Cushion", "Item_Wood", owner.Key + 9)
owner:SetPracticePlace(mat)
assert(owner.InBuilding == seat and isOfSeat(), "who sits elsewhere is told the pace of the own seat")
local taken = T.TFMgr.Get("自己的位子让人坐了，这才坐在别处。谁睡在那间屋里，谁都会去坐")
local tip = T.Wnd_GameMain.Instance.UIInfo.m_thinginfo.m_wayAhead:tooltipText()
assert(tip ~= "" and not tip:find(taken, 1, true), "a free seat is called taken")
local place = mat:CheckWorkSpace(true)
mat:LockWorkSpace(other, place, false)
ahead(owner)
tip = T.Wnd_GameMain.Instance.UIInfo.m_thinginfo.m_wayAhead:tooltipText()
assert(tip:find(taken, 1, true), "why he sits elsewhere isn't told")
mat:LockWorkSpace(other, place, true)
owner:SetPracticePlace(nil)
owner.JobEngine:InterruptJob("test", true)
assert(not owner.InBuilding and isOfSeat(), "on the way to where he sat last there is another pace")
local newcomer = people[2]
meditate(newcomer)
assert(ahead(newcomer):find(seatless, 1, true), "a newcomer is told of a seat on which he never sat")
owner.Needs:AddNeedValue(T.g_emNeedType.Practice, -1e6)
assert(ahead(owner):find(T.TFMgr.Get("精元不足"), 1, true), "a pace is told to who can't meditate")

for _, place in ipairs{seat, mat} do T.ThingMgr.Instance:RemoveThing(place) end
steps.await("the pace on the bare ground", 120, function() return pace(newcomer) end)
colony.built("Cushion", "Item_Wood", newcomer.Key + 3)

-- Once a day has passed, the time is that of days as they are, with meals, sleep and a tired mind.
owner.Needs:AddNeedValue(T.g_emNeedType.Practice, 1e6)
local Days, gained, way = 2, 0, owner.Practice
for _ = 1, Days * 60 do
  way:SetStageValue(1)  -- the bottleneck stays far
  steps.run(10)
  gained = gained + way.StageValue - 1
end
ahead(owner)
tip = T.Wnd_GameMain.Instance.UIInfo.m_thinginfo.m_wayAhead:tooltipText()
local daily = player.beginning("近日平均一天长{0:N0}，照此还要{1}")
local told = tonumber((tip:match(daily .. "([%d,]+)"):gsub(",", "")))
assert(math.abs(told * Days / gained - 1) < 0.3, ("%.0f a day are told, %.0f came"):format(told, gained / Days))

-- And an hour brings what is told.
steps.await("the owner to sit down", 600, function() return owner:HasSpecialFlag(T.g_emNpcSpecailFlag.FLAG_PRACTIVING) end)
owner.Needs:AddNeedValue(T.g_emNeedType.MindState, 1e6)
way:SetStageValue(1)
told = pace(owner)
steps.run(25)
gained = way.StageValue - 1
assert(math.abs(gained / told - 1) < 0.2, ("%.0f an hour are told, %.0f came"):format(told, gained))

-- Who is away isn't in the list, and keeps his seat until another gets it.
seat = colony.built("SpiritCushion", "Item_Wood", other.Key + 4)
owner:SetPracticePlace(seat)
owner:PickUp()
local function assign(who)
  ui.BasicMode:SelectThing(seat)
  game.frames(2)
  player.press(player.captioned("指定归属", T.Wnd_GameMain.Instance.UIInfo.m_thinginfo.m_cmdbnts))
  game.frames(10)
  local list = steps.window("Wnd_SelectNpc").contentPane
  if who then player.press(player.captioned(who.Name, list.m_n25)) end
  player.press(list.m_n27)
  game.frames(10)
end
assign()
assert(owner.MyPractice == seat and seat:CheckOwner(owner), "the traveller has lost his seat")
assign(other)
assert(not owner.MyPractice and seat:CheckOwner(other), "the seat can't be given to somebody else")

-- Whoever has ascended won't come back to it.
other:PickUp()
other.IsGod = true
assign()
assert(not other.MyPractice, "a seat is kept for somebody who has ascended")
