-- Journeys to the maps of places, and back.
local player, steps = require "player", require "steps"
local T = CS.Tolvaran
local trips = {}

function trips.cell(x, y) return T.GridMgr.Inst:P2Key(x, y) end
function trips.again(thing) return T.ThingMgr.Instance:FindThingByID(thing) end

function trips.await(what, done, seconds)
  for _ = 1, (seconds or 600) do
    if done() then return end
    if not pcall(game.run, 1) then steps.look("asks") steps.settle() end  -- something has come up
  end
  error("waited in vain until " .. what)
end

-- A founded sect; answers the ids of its first disciples.
function trips.sect(count, people)
  game.new{seed = "valley", size = 96, people = people, quiet = true}
  game.run(2)
  local ids, ours = {}, T.World.Instance.map.Things:GetPlayerActiveNpcs()
  for i = 1, count do
    ours[i - 1].Practice:Up2Disciple("Gong_1_Shui", 0)
    ids[i] = ours[i - 1].ID
  end
  T.SchoolMgr.Instance:CreateSchool()
  T.PlacesMgr.Instance:UnlockAll()
  game.run(10) -- a stranger comes to see it
  return ids
end

function trips.station(place, ids)
  for _, id in ipairs(ids) do trips.again(id):AddCommand("GoMapExplore", {place, true, 0}) end
  trips.await("they are there", function() return #(T.PlacesMgr.Instance:GetPlaceData(place).Stay or {}) == #ids end, 3000)
  game.frames(2)
end

local function runningIn(fight)
  return function()
    local main = T.MainManager.Instance
    local begun = main and (main.Runing or steps.shown("Wnd_StorySelect"))
    return begun and not T.GameWatch.Instance.Saving and (T.FightMapMgr.MainMap ~= nil) == fight and
               (T.World.Instance.GameMode == T.g_emGameMode.Fight) == fight
  end
end

function trips.arrive() player.waitUntil("the party to arrive", runningIn(true), 3000) end
function trips.beHome() player.waitUntil("the party to be home", runningIn(false), 3000) end

-- Without the walk and the windows; answers the party as it is there.
function trips.go(place, ids)
  local party = {}
  for i, id in ipairs(ids) do party[i] = trips.again(id) end
  T.FightMapMgr.Instance:Change2FightMap(party, place)
  trips.arrive()
  for i, id in ipairs(ids) do party[i] = trips.again(id) end
  return table.unpack(party)
end

function trips.leave()
  T.FightMapMgr.Instance:Back2School()
  trips.beHome()
end

function trips.items(name)
  local found = {}
  for _, item in pairs(T.ThingMgr.Instance:GetThingList(T.g_emThingType.Item)) do
    if item.IsValid and item.def.Name == name then found[#found + 1] = item end
  end
  return found
end

function trips.count(name)
  local sum = 0
  for _, item in ipairs(trips.items(name)) do sum = sum + item.Count end
  return sum
end

function trips.find(fits)
  for _, item in pairs(T.ThingMgr.Instance:GetThingList(T.g_emThingType.Item)) do
    if item.IsValid and fits(item) then return item end
  end
end

function trips.isPlanned(id)
  for _, event in pairs(T.GameEventMgr.Instance.Data.Events) do
    if event:Contains(id) then return true end
  end
end

function trips.npcs(fits)
  local found = {}
  for _, npc in pairs(T.ThingMgr.Instance.NpcList) do
    if npc.IsValid and not npc.IsDeath and fits(npc) then found[#found + 1] = npc end
  end
  return found
end

function trips.ofRace(race) return trips.npcs(function(npc) return npc.RaceDefName == race end) end

-- Gives a flying sword, full of Ling as its owner.
function trips.arm(npc, rate)
  npc:AddLing(npc.MaxLing)
  local sword =
    T.ItemRandomMachine.RandomFabao(T.g_emItemLable.FightFabao, rate, rate, 1, "Item_Sword", "Item_IronBlock", rate)
  npc.Bag:AddItem(sword)
  npc.Equip:EquipItem(sword, T.g_emEquipType.AtkFabao)
  sword:AddLing(sword.MaxLing)
end

-- Hard to bring down
function trips.strengthen(npc)
  npc.PropertyMgr:ModifierProperty("NpcLingMaxValue", 1e7)
  trips.arm(npc, 9)
end

function trips.kill(npc)
  npc.PropertyMgr.BodyData:Kill()
  game.frames(2)
end

function trips.lookAt(thing, picture)
  T.MapCamera.Instance:LookKey(thing.Key)
  game.frames(2)
  if picture then steps.look(picture) end
end

-- Clicks somebody and one of their buttons, and then the target, if there is one.
function trips.order(npc, caption, target)
  trips.lookAt(npc)
  T.UILogicMgr.Instance.BasicMode:SelectThing(npc)
  game.frames(20)
  player.press(player.captioned(caption, T.Wnd_GameMain.Instance.UIInfo.m_thinginfo))
  if not target then return end
  trips.lookAt(target)
  player.clickCell(target.Key)
  local screen = T.Wnd_GameMain.Instance.UIInfo
  for _, confirm in ipairs{screen.m_n170, screen.m_n157} do
    game.frames(1)
    if confirm.showing then player.press(confirm) end
  end
  T.UILogicMgr.Instance:ToDefaultMode()
end

-- Answers what the story that waits has told.
function trips.readStory(picture)
  local story = steps.window("Wnd_StorySelect").UIInfo
  game.frames(60)
  steps.look(picture)
  local text = story.m_desc.text
  player.press(story.m_selection:getChildAt(0))
  game.frames(30)
  return text
end

-- The wait for the next auction is over.
function trips.toAuction()
  T.TradeMgr.Instance:GetAuction():MakeAuctionCanUse()
  game.lua("GameUlt.StopNowAndReadyForNextAuction()")
  T.World.Instance.TolSecond = T.World.Instance.TolSecond + 10 * 600
  game.run(1)
end

return trips
