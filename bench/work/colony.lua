-- What 250 people cost on the largest map: idle, at work, and with 1000 orders that nobody can reach.
--   ./play --headless bench/work/colony.lua
local Step, Seconds = 1 / 15, 60

local function measure(name, prepare)
  game.new{seed = "valley", size = 192}
  game.run(1)
  game.lua([[
    T = CS.Tolvaran
    things, map = T.ThingMgr.Instance, T.World.Instance.map
    home = map.Things:GetPlayerActiveNpcs()[0].Key
    for i = 1, 247 do
      local key = map:GetWalkableAround(home, 30, true, i // 12)
      things:AddNpc("Human", key, map, T.g_emFightCamp.Player):ChangeRank(T.g_emNpcRank.Worker)
    end
  ]] .. prepare)
  game.run(5)
  local begin, longest = os.clock(), 0
  for _ = 1, Seconds / Step do
    local before = os.clock()
    game.run(Step)
    longest = math.max(longest, os.clock() - before)
  end
  print(("%-22s %4.0f times real time, longest step %3.0f ms"):format(name, Seconds / (os.clock() - begin), longest * 1000))
end

measure("idle", "")
measure("unreachable orders", [[
  local count = 0
  for _, t in pairs(things:GetThingList(T.g_emThingType.Plant)) do
    if count < 1000 and t.def.Plant.Kind == T.g_emPlantKind.Mine and
       map:CheckPath(home, t.Key, T.g_emPathEndMode.Touch, true, true) == 0 then
      t:AddCommand("Mine")
      count = count + 1
    end
  end
]])
measure("mining", [[
  for i = 1, 400 do
    things:AddPlantThing(map:GetWalkableAround(home, 40, true, 5 + i // 15), "RockBrown", map):AddCommand("Mine")
  end
]])
