-- A god's way by mouse: the gong, believers, the relic, the founding in a hall, a cut obsession, an ancestor's gift.
local colony, cultivators, player, steps = require "colony", require "cultivators", require "player", require "steps"
local T = CS.Tolvaran
local Flag, Need = T.g_emNpcSpecailFlag, T.g_emNeedType
game.new{seed = "valley", size = 96, quiet = true}
T.GameMain.Instance.NoNeed = true
game.run(10)
T.SchoolMgr.Instance:CreateSchool()
local map, screen = T.World.Instance.map, T.Wnd_GameMain.Instance.contentPane
local npc = map.Things:GetPlayerActiveNpcs()[0]

local function story(name, choice)
  if name then
    steps.tidy()
    T.MapStoryMgr.Instance:TriggerStorySelection(name, npc)
  end
  for _, place in ipairs{choice, 0, 0} do
    game.frames(60)
    if T.UI.Root.instance().hasModalWindow and steps.shown("Wnd_Message") then steps.shown("Wnd_Message"):Hide() end
    if steps.shown("Wnd_SelectGongs2") then steps.shown("Wnd_SelectGongs2"):HideImmediately() end -- tells of a new gong
    local answers = player.find(function(element) return element.name == "selection" end)
    if not answers then return end
    player.press(answers:getChildAt(place))
  end
end
local function command(thing, caption)
  steps.tidy()
  T.UILogicMgr.Instance.BasicMode:SelectThing(thing)
  player.press(player.waitUntil(caption, function() return player.captioned(caption, screen) end, 30))
end
local function pick(key)
  T.MapCamera.Instance:LookKey(key - 5)  -- clear of the windows on the left
  game.frames(30)
  player.clickCell(key)
  game.frames(2)
end
local function begin()
  player.press(screen.m_n157.showing and screen.m_n157 or steps.window("Wnd_ImmerseCMD").contentPane.m_n1)
  if steps.shown("Wnd_Message") then steps.confirm() end
end

game.attend()
game.frames(60)
if steps.shown("Wnd_TreasureBook") then steps.shown("Wnd_TreasureBook"):Hide() end
story("Story_God_Temple", 1)
assert(T.SchoolMgr.Instance:IsGongUnLocked("Gong_God_Ferry"))
npc.Practice:Up2Disciple("Gong_God_Ferry")
local god = npc.Practice.GodPracticeData
for _, name in ipairs{"Drought", "Fever", "Ferry", "Impostor", "Child", "Bandits", "Graves", "Feast"} do
  local before = god.Population
  story("Story_God_" .. name, 1)
  story("Story_God_" .. name, 0)
  assert(god.Population > before or before == 1000, name .. " wins nobody")
end
assert(T.MapStoryMgr.Instance:RandomStory(T.g_emExploreKind.GodStory):find("^Story_God"))

-- A hall of nine cells by nine
local middle = map.BornCenter + 8 * map.Size
for y = -5, 5 do
  for x = -5, 5 do
    local key = middle + x + y * map.Size
    for _, thing in pairs(map.Things:GetThingsAtGrid(key) or {}) do
      if thing.ThingType ~= T.g_emThingType.Npc then T.ThingMgr.Instance:RemoveThing(thing) end
    end
    local part = (x == 0 and y == -5) and "Door" or (math.abs(x) == 5 or math.abs(y) == 5) and "Wall" or "Floor_Wood"
    colony.built(part, "Item_Wood", key)
  end
end
colony.built("RefiningCushion", "Item_Wood", middle + 3 + 3 * map.Size)

local stone = T.ThingMgr.Instance:AddItemThing(map:GetWalkableAround(npc.Key, 4, true, 2), "Item_LingStone", map, 1)
npc:AddLing(npc.MaxLing)
command(npc, "炼制圣物")
pick(stone.Key)
begin()
steps.await("the relic", 900, function() return god:GetGodFabao() end)
assert(god:GetGodFabaoRate() == 1)

cultivators.reach(npc, "GodCity")
npc.Needs:AddNeedValue(Need.GodPower, 45)
command(npc, "突破")
local window = steps.window("Wnd_BrokenNeck")
local figure = window.contentPane.m_ps:getChildAt(0).m_n236.m_n203
figure.text = "×0.5" -- as a line of another breakthrough says
game.frames(2)
assert(figure.text:find("^[+-]?%d$"), "the line keeps the figure of another breakthrough: " .. figure.text)
player.press(window.contentPane.m_n145)
pick(middle)
steps.look("forecast")
begin()
steps.await("the founding", 100, function() return god.GodCityScore > 5 end)
assert(npc.AtRoom, "he founds in the open")
god.GodCityScore = 480000
steps.await("the city", 20, function() return god.GodCityArea == 48 and #(god:GetGodName() or "") > 0 end)

-- An ancestor sends a guardian; the tenth is of the highest ranks.
local elder = cultivators.disciple(1, "Gong_God_Flame")
elder:SetPostion(middle - 2)
elder.Practice.GodPracticeData.NeedFeisheng = true
local shrine, seat
steps.await("the ancestor", 200, function()
  seat = elder.JobEngine:IsInJob("JobBrokenNeck") and elder.Key or seat or elder.Key
  for _, thing in pairs(map.Things:GetThingsAtGrid(seat) or {}) do
    if thing.def.Name == "Building_YiTui1" then shrine = thing end
  end
  return shrine
end)
shrine.Incense = 100
npc:SetSpecialFlag(Flag.HufaciyuCount, 9)
command(shrine, "护法赐予")
pick(npc.Key)
begin()
game.frames(60)
steps.look("bestowed")
story(nil, 0)
assert(shrine.Incense <= 76 and T.PracticeMgr.Instance:GetGodGuardDef(god:GetGuardData(god.GuardMID).cname).Rate >= 12)

-- Cutting an obsession wins a cell.
while npc.Practice.LogicStage < 10 do
  npc.Practice:AddPractice(1e9)
  npc.Practice:BrokenNeck()
end
god:AddFaith(1e6)
npc:AddLing(npc.MaxLing)
npc.Practice:AddObsessionMindValue(1, 1e6)
steps.tidy()
T.Wnd_NpcInfo.Instance:ShowOrUpdate{npc, 3}
game.frames(2)
steps.look("obsessed")
player.press(T.Wnd_NpcInfo.Instance.contentPane.m_Practice.m_xinyangzhinian)
player.press(steps.window("Wnd_BrokenNeck").contentPane.m_n145)
pick(npc.Key)
begin()
steps.await("the new land", 600, function() return god.GodCityArea == 49 end)
assert(god.FaithJieCount == 1 and npc.Practice:HasObsessionMind() == -1)
