-- Every definition is usable: each thing, story and event comes into the world, and the log stays silent.
local colony = require "colony"
local T = CS.Tolvaran
local Type = T.g_emThingType
colony.start{seed = "valley", size = 96, rules = function(pack) pack.Constraints:Add("Land_Beasts") end}
local things, map = T.ThingMgr.Instance, colony.map()
map:SetNoFog()  -- all of it takes much room

local function names(defs)
  local all = {}
  for name in pairs(defs) do all[#all + 1] = name end
  table.sort(all)
  return ipairs(all)
end

local made = 0
for _, name in names(T.ThingMgr.m_mapThingDefs[Type.Item]) do
  local item = things:AddItemThing(0, name, map)
  assert(not item:GetName():find("[\228-\233]"), name .. " has no English name")
  things:RemoveThing(item)
  made = made + 1
end
assert(made > 100)
for _, name in names(T.ThingMgr.m_mapThingDefs[Type.Plant]) do
  if not name:find("Base$") then things:AddPlantThing(colony.site(1, 1), name, map) end
end
for _, name in names(T.ThingMgr.m_mapThingDefs[Type.Building]) do
  local data = things:GetDef(Type.Building, name).Building
  -- Floors are tiles: one painted like the ground is invisible once a save is loaded.
  local floor = data.FloorDefName and data.FloorDefName ~= "" and T.TerrainMgr.GetTerraniDef(data.FloorDefName)
  assert(not floor or floor.RenderLayer < 1, name .. " vanishes from loaded maps")
  local kinds = data.BeMade and data.BeMade.StuffCategories
  if data.AutoUnLock > 0 and data.IsRoof == 0 and kinds and kinds.Count > 0 then
    colony.built(name, things:RandomStuffItemDefname(kinds[0].name, 0, 12))
  end
end
game.run(20)

-- Nothing is found by a tag without a level.
for _, kind in ipairs{"Item", "Plant", "Building"} do
  for name, def in pairs(T.ThingMgr.m_mapThingDefs[Type[kind]]) do
    for tag in colony.each(def.Tags) do assert(tag.Level > 0, ("%s has no level of %s"):format(name, tag.Name)) end
  end
end

local hero = colony.people()[1]
for _, name in names(T.MapStoryMgr.m_mapStories) do T.MapStoryMgr.Instance:TestStory(name, hero) end

for _, id in names(T.GameEventMgr.m_mapEvents) do
  local event = T.GameEventMgr.Instance:GetEventData(id)
  local ofSects = event.ClassName == "EventPower" or event.ClassName == "EventSocial"  -- other_sects.lua tries these
  local great = event.ClassName == "EventBoss"  -- one at a time: window/great_beasts.lua
  local happened = event.Weight == 0 or ofSects or great or T.GameEventMgr.Instance:TriggerEvent(id)
  assert(happened or event.ClassName == "EventWeather", "event " .. id .. " doesn't happen")
  for i = things.NpcList.Count - 1, 0, -1 do  -- a great beast comes only when no other is there
    local npc = things.NpcList[i]
    if npc.IsValid and npc.IsBoss then things:RemoveThing(npc) end
  end
end
game.run(60)
game.load(game.save("everything"))
game.run(10)

-- Whoever comes in any season finds something to wear.
for _, season in ipairs{"Spring", "Summer", "Autumn", "Winter"} do
  for _, label in ipairs{"Clothes", "Trousers"} do
    local name = T.ThingMgr.Instance:RandomClothDefname(T.g_emItemLable[label], T.g_emSeason[season])
    assert(name, ("no %s for %s"):format(label, season))
  end
end

-- On the map he is known by the robe of his portrait, which is painted in plain cloth.
local function robe(dye, sex, cut) return T.ThingMgr.Instance:GetClothesColor(dye, T.g_emNpcSex[sex], cut)[0] end
for _, kind in ipairs{"Cloth", "Leather"} do
  for _, name in pairs(T.ThingMgr.mapLable2StuffItemName[T.g_emItemLable[kind]]) do
    local dye = T.ThingMgr.Instance:GetDef(Type.Item, name).Item.BeMaterial.ClothesColorID
    for _, sex in ipairs{"Male", "Female"} do
      for cut = 0, 10 do
        local worn, painted = robe(dye, sex, cut), robe(1, sex, cut)
        local apart = math.abs(worn.r - painted.r) + math.abs(worn.g - painted.g) + math.abs(worn.b - painted.b)
        assert(apart < 0.5, ("a newcomer's robe of %s isn't that of his portrait"):format(name))
      end
    end
  end
end
