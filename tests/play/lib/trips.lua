-- Journeys to the maps of places, and back.
local player = require "player"
local T = CS.Tolvaran
local trips = {}

function trips.cell(x, y) return T.GridMgr.Inst:P2Key(x, y) end
function trips.again(thing) return T.ThingMgr.Instance:FindThingByID(thing) end

function trips.await(what, done, seconds)
  for _ = 1, (seconds or 600) do
    if done() then return end
    game.run(1)
  end
  error("waited in vain until " .. what)
end

-- A founded sect; answers the ids of its first disciples.
function trips.sect(count, people)
  game.new{seed = "valley", size = 64, people = people}
  game.run(2)
  local ids, ours = {}, T.World.Instance.map.Things:GetPlayerActiveNpcs()
  for i = 1, count do
    ours[i - 1].Practice:Up2Disciple("Gong_1_Shui", 0)
    ids[i] = ours[i - 1].ID
  end
  T.SchoolMgr.Instance:CreateSchool()
  T.PlacesMgr.Instance:UnlockAll()
  return ids
end

local function runningIn(fight)
  return function()
    local main = T.MainManager.Instance
    return main and main.Runing and not T.GameWatch.Instance.Saving and (T.FightMapMgr.MainMap ~= nil) == fight and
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

function trips.npcs(fits)
  local found = {}
  for _, npc in pairs(T.ThingMgr.Instance.NpcList) do
    if npc.IsValid and not npc.IsDeath and fits(npc) then found[#found + 1] = npc end
  end
  return found
end

function trips.ofRace(race) return trips.npcs(function(npc) return npc.RaceDefName == race end) end

return trips
