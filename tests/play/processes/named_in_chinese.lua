-- What is called by its definition has its Chinese name when an English sect goes on in Chinese.
local each = require "each"
local T = CS.Tolvaran
game.load("english")
local foreign, known = {}, T.World.Instance.map.Things
for _, things in ipairs{known:GetTypeThing(T.g_emThingType.Building), T.ThingMgr.Instance:GetThingList(T.g_emThingType.Item),
                        T.ThingMgr.Instance.NpcList} do
  for thing in each(things) do
    local isPerson = thing.ThingType == T.g_emThingType.Npc and thing.IsSmartRace
    assert(not isPerson or thing:GetName() == thing.PropertyMgr.Name, thing:GetName() .. " had a name")
    local isDish = thing.def.Name == "Item_HomeFood" -- the cook chose its name
    if not (isPerson or isDish) and thing:GetName():find("%a") then foreign[#foreign + 1] = thing:GetName() end
  end
end
assert(table.concat(foreign, ", ") == "Old Faithful", table.concat(foreign, ", "))

local formations = T.ZhenMgr.Instance
assert(formations.m_mapZhenScheme.Count > 0)
for _, scheme in pairs(formations.m_mapZhenScheme) do
  local shape = formations:GetZhenShape(scheme.nShapeID)
  for _, text in ipairs{T.TFMgr.Get(scheme.name), shape.ShapeName, shape.Descript} do assert(not text:find("%a"), text) end
end
