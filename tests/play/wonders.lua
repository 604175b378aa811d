-- Each kind of event does what it is there for.
game.new{seed = "valley", size = 96, quiet = true}
game.run(5)
local T = CS.Tolvaran
local events, map = T.GameEventMgr.Instance, T.World.Instance.map

local function newcomers(act)
  local known, found = {}, {}
  for i = 0, map.Things.m_lisNpcs.Count - 1 do known[map.Things.m_lisNpcs[i].ID] = true end
  act()
  for i = 0, map.Things.m_lisNpcs.Count - 1 do
    local npc = map.Things.m_lisNpcs[i]
    if not known[npc.ID] then found[#found + 1] = npc end
  end
  return found
end
local function glowing()
  local count, plants = 0, T.ThingMgr.Instance:GetThingList(T.g_emThingType.Plant)
  for i = 0, plants.Count - 1 do if plants[i].GlowPlant then count = count + 1 end end
  return count
end

for _, case in ipairs{
  {11501, "NY_Jingguai2", "Friend"}, {11502, "Deer", "Friend"}, {11507, "Lushu", "Enemy"}, {11511, "Human", "Enemy"},
  {11521, "Human", "Enemy"},
} do
  local id, race, camp = table.unpack(case)
  local came = newcomers(function() assert(events:TriggerEvent(id), id) end)
  assert(#came > 0, id .. ": nobody comes")
  for _, npc in ipairs(came) do
    assert(npc.RaceDefName == race and npc.Camp == T.g_emFightCamp[camp], id .. ": " .. npc.RaceDefName)
  end
end

local before = glowing()
assert(events:TriggerEvent(11503) and glowing() > before, "no plant begins to glow")
assert(events:TriggerEvent(11504) and T.TongLingMgr.Instance.Tonglingdatas.Count > 0, "nothing comes by itself")

assert(events:TriggerEvent(11508) and T.World.Instance.Weather.LockHour == 0, "the day stays bright")
local person = map.Things:GetPlayerActiveNpcs()[0]
assert(events:TriggerEvent(11510) and person.PropertyMgr:FindModifier("Modifier_BlossomRain"), "blossoms move nobody")

assert(events:TriggerEvent(11506) and events.WeightAddtion[11301] == 15)
game.load(game.save("wonders"))
assert(T.GameEventMgr.Instance.WeightAddtion[11302] == 15, "a save forgets who is drawn by the rumour")
game.run(6000)
assert(not T.GameEventMgr.Instance.WeightAddtion:ContainsKey(11301), "the rumour never dies down")
