-- Necks of every kind through their window, the last thunder, and what an immortal leaves behind.
local cultivators, player, steps = require "cultivators", require "player", require "steps"
local T = CS.Tolvaran
game.new{seed = "valley", size = 96, quiet = true}
T.GameMain.Instance.NoNeed = true
game.run(10)
T.SchoolMgr.Instance:CreateSchool()
local map, screen = T.World.Instance.map, T.Wnd_GameMain.Instance.contentPane

local function open(npc, kind)
  steps.tidy()
  cultivators.reach(npc, kind)
  steps.tidy()
  T.MapCamera.Instance:LookKey(npc.Key)
  if T.UILogicMgr.Instance.BasicMode.CurSelectThing ~= npc or not screen.m_thinginfo.showing then
    player.press(player.find(function(element) return element.data4 == npc end, screen))
  end
  player.press(player.waitUntil("the button", function() return player.captioned("突破", screen) end, 30))
  local window = steps.window("Wnd_BrokenNeck")
  steps.look(kind)
  return window.contentPane
end
local asked
local function order(button, npc)
  player.press(button)
  T.MapCamera.Instance:LookKey(npc.Key)
  game.frames(30)
  local place = npc.Key
  while map.Things:GetThingAtGrid(place, T.g_emThingType.Building) do place = place + 1 end  -- what others have left
  player.clickCell(place)
  game.frames(2)
  player.press(screen.m_n157.showing and screen.m_n157 or steps.window("Wnd_ImmerseCMD").contentPane.m_n1)
  local question = steps.shown("Wnd_Message")
  asked = question and question.UIInfo.m_text.text
  if question then steps.confirm() end
end

local npc = cultivators.disciple(0, "Gong_1_Shui")
local way = npc.Practice
player.press(open(npc, "Explore").m_n145)
steps.window("Wnd_World"):Hide()
T.Wnd_BrokenNeck.Instance:Hide()

player.press(open(npc, "Work").m_n145)
assert(npc:HasSpecialFlag(T.g_emNpcSpecailFlag.WorkBroken), "he doesn't go to work")
T.Wnd_BrokenNeck.Instance:Hide()
way:WorkBrokenFinish()

order(open(npc, "FuPractice").m_n145, npc)
local stage = way.LogicStage
steps.await("the painter", 400, function() return steps.shown("Wnd_FuPatinter") end)
local painter = steps.window("Wnd_FuPatinter").contentPane
-- Who comes as far in the same moment takes the painter from him; he is asked afterwards.
steps.window("Wnd_FuPatinter"):ShowOrUpdate({function() end, npc, function() end})
player.press(painter.m_Center)
game.frames(1)
player.press(painter.m_n51)
steps.await("the painter again", 10, function() return steps.shown("Wnd_FuPatinter") end)
player.press(player.find(function(entry) return entry.data == "Spell_Gather" end, painter.m_n76))
steps.paint(painter.m_Center, T.PracticeMgr.Instance:GetSpellDef("Spell_Gather").Template)
steps.look("painted")
player.press(painter.m_n51)
steps.await("the talisman to work", 300, function() return not npc:CheckCommandSingle("BrokenNeck") end)
assert(way.LogicStage == stage + 1, "the talisman doesn't break through")

steps.look("talisman")
local window = open(npc, "God")
assert(not window.m_n223.showing, "he may ascend before the thunder")
cultivators.prepare(npc, 12)
order(window.m_n145, npc)
steps.await("the cloud", 120, function() return npc.IsBrokenNeck end)
game.run(80)
steps.tidy()
T.MapCamera.Instance:LookKey(npc.Key + 6 * map.Size)
steps.look("thunder")
steps.await("the last bolt", 900, function() return not npc:CheckCommandSingle("BrokenNeck") end)
assert(way.GodCount == 1)

local function ascend(who)
  order(open(who, "God").m_n223, who)
  local key, second = nil, 0
  steps.await("the ascension", 400, function()
    if not who.AtG then return true end
    key, second = who.Key, second + 1
    if second % 55 == 5 then steps.look("rising") end
  end)
  assert(who.IsGod)
  steps.look("ascended")
  return map.Things:GetThingAtGrid(key, T.g_emThingType.Building)
end
local relic = assert(ascend(npc), "there is no relic")
assert(T.UILogicMgr.Instance.BasicMode.CurSelectThing ~= npc, "he stays chosen")
assert(relic:GetName():find(npc:GetName(), 1, true) and relic:GetDesc():find(npc:GetName(), 1, true))

local strong = cultivators.disciple(0, "Body_Gong_1")
cultivators.reach(strong, "God")
strong.Practice:BrokenNeck()
local others = {}
for _, other in pairs(map.Things:GetPlayerActiveNpcs()) do others[#others + 1] = other ~= strong and other.ID or nil end
for _, id in ipairs(others) do T.SchoolMgr.Instance:KickNpc(id) end
game.attend()
local left = ascend(strong)
assert(not left or left == relic, "flesh leaves a relic")
assert(asked:find(T.TFMgr.Get("门派中再无他人，此后门派将不复存在。"), 1, true), "nobody hears that the sect ends: " .. asked)
