-- Whatever is under way when a game is left, by the menu or for an earlier save, the next one is as it would have been.
--   tolvaran --pictures --headless left_in_the_midst.lua [FOLDER FOR PICTURES [SAVE THAT IS PLAYED NEXT]]
local adventures, editor, market = require "adventures", require "editor", require "market"
local player, steps, trips = require "player", require "steps", require "trips"
local T = CS.Tolvaran
local ids = trips.sect(2)
for _, id in ipairs(ids) do trips.strengthen(trips.again(id)) end
trips.again(ids[1]).Practice:LearnEsotericaEx("Esoterica_Zhen_Primer", 0, false)
market.put("Item_LingStone", 50)
local home = game.save("home")
local next = arg.Count > 1 and game.adopt(arg[1]) or home

local function person() return trips.again(ids[1]) end
local function screen() return T.Wnd_GameMain.Instance end
local function openStories(name, answer)
  T.MapStoryMgr.Instance:TriggerStorySelection(name, person(), "Place_SouthMount")
  game.frames(60)
  if answer then player.press(steps.shown("Wnd_StorySelect").UIInfo.m_selection:getChildAt(answer)) end
end

local underWay = {
  {"a story", function() openStories("Story_First_Ladle") end},
  {"a lot that may be put back", function() openStories("Story_Lots", 0) end},
  {"a lot about which nobody is asked", function()
    game.lua "CS.Tolvaran.MapStoryMgr.BeginRecordReroll() world:SetWorldFlag(1, 1)"
  end},
  {"walls that are being planned", function()
    T.MapCamera.Instance:LookKey(person().Key)
    player.press(screen():GetMainMenuBtn("Building"))
    player.press(screen().UIInfo.m_MainList.m_List:getChildAt(0).m_n103)
    player.drag(900, 250, 1000, 330)
    assert(T.UILogicMgr.Instance:GetCurMode().InWaitConfirm)
  end},
  {"plans that are being cancelled", function()
    player.press(screen():GetMainMenuBtn("Building"))
    player.press(screen().UIInfo.m_MainList.m_List:getChildAt(0).m_n103)
    T.UILogicMgr.Instance:GetCurMode():SetDrawMode(T.UILogicMode_Build.CancelTool)
  end},
  {"a fight", function()
    local him = person()
    him:FightWith(T.ThingMgr.Instance:AddNpc("Wolf", him.Key + 2, nil, T.g_emFightCamp.Enemy))
    trips.await("blows", function() return him.FightBody.IsFighting end, 60)
  end},
  {"a talk", function()
    local guest = T.World.Instance.map:AddWalker(T.SchoolGlobleMgr.Instance:FindJHNpcByTemplateName("YeXiaozhou"), nil, 10, 102)
    guest:SetPostion(T.World.Instance.map:GetWalkableAround(person().Key, 3, true))
    guest.JobEngine:InterruptJob("arrived")
    steps.settle()
    trips.order(guest, "交流")
    steps.pick("Wnd_SelectNpc", person().Name)
    steps.window("Wnd_JianghuTalk")
  end},
  {"a purchase", function()
    T.Wnd_SchoolTrade.Instance:ShowWalkTrader("first", T.TradeMgr.Instance.WalkTrader:AddTraderNpcOnly("first"))
    steps.window("Wnd_SchoolTrade")
  end},
  {"a search", function() player.press(screen().UIInfo.m_searchbnt) end},
  {"a look into the task book", function()
    player.press(screen().UIInfo.m_MiniBtns.m_EnterBook)
    steps.window("Wnd_TreasureBook")
  end},
  {"a formation that is being drawn", function()
    editor.open()
    game.frames(5)
  end},
  {"a journey", function() trips.go("Place_SouthForest", ids) end},
  {"an adventure", function() adventures.enter("BanditFort", ids) end},
}

local function play()
  game.attend(false)
  game.load(next)
  local states = {}
  for i = 1, 3 do
    states[i] = game.hash()
    game.run(20)
  end
  for name, value in pairs(game.values()) do
    if not value:find("{") and not name:find("Timer$") then table.insert(states, name .. " " .. value) end
  end
  table.sort(states)
  return table.concat(states, "\n")
end

local alone = play()
for i, case in ipairs(underWay) do
  local what, begin = table.unpack(case)
  game.load(home)
  game.run(1)
  game.attend()
  steps.settle()
  begin()
  if i % 2 == 0 then
    T.GameWatch.Instance:Back2Menu(false, false)
    steps.menu()
  end
  local after = play()
  assert(after == alone, ("%s lasts in the next game:\n%s\n%s"):format(what, alone, after))
end
