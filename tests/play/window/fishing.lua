-- With a rod in the bag one fishes: the place by mouse, the strike in time, and what is told of a great catch.
local colony, player, steps = require "colony", require "player", require "steps"
local T = CS.Tolvaran
colony.start{seed = "valley", size = 96, quiet = true}
local map, things, screen = colony.map(), T.ThingMgr.Instance, T.Wnd_GameMain.Instance.UIInfo
local npc = colony.people()[1]
local function action() return player.captioned("垂钓", screen.m_thinginfo.m_cmdbnts) end
local function select()
  steps.tidy()
  T.MapCamera.Instance:LookKey(npc.Key)
  T.UILogicMgr.Instance.BasicMode:ClearSelect()
  T.UILogicMgr.Instance.BasicMode:SelectThing(npc)
  game.frames(3)
end

-- A pond
local corner = colony.site(9, 9)
for _, key in ipairs(colony.cells(corner, 9, 9)) do
  local tree = map.Things:GetThingAtGrid(key, T.g_emThingType.Plant)
  if tree then things:RemoveThing(tree) end
end
for _, key in ipairs(colony.cells(corner + 3 + 3 * colony.size, 3, 3)) do map.Terrain:SetTerrain(key, "DepthWater") end
local water = corner + 4 + 4 * colony.size

select()
assert(not action(), "one fishes without a rod")
npc:EquipItem(colony.give("Item_FishingRod", 1)[0])
select()
steps.look("rod")
player.press(action())
T.MapCamera.Instance:LookKey(water)
game.frames(3)
player.clickCell(water)
game.frames(2)
steps.look("place")
player.confirmOnMap()
assert(npc:CheckCommandSingle("GoFishing"), "no order to fish")

-- The strike, and a fish on land
steps.await("a bite", 90, function() return npc.FishOn end)
select()
steps.look("bite")
player.press(screen.m_thinginfo.m_n255)
local function fish()
  local all = {}
  for item in colony.each(map.Things:GetTypeThing(T.g_emThingType.Item)) do
    if item.IsFish then all[#all + 1] = item end
  end
  return all
end
steps.await("a catch", 20, function() return npc:GetProperty("FishTimes") > 0 or steps.shown("Wnd_StorySelect") end)

-- Whoever sleeps through the bite loses the fish.
steps.await("a bite", 90, function() return npc.FishOn end)
local caught = npc:GetProperty("FishTimes")
steps.await("the escape", 10, function() return not npc.FishOn end)
assert(npc:GetProperty("FishTimes") == caught, "a fish that got away is counted")

-- Somebody in the water: the story holds the game, and only then he is landed.
steps.await("a bite", 90, function() return npc.FishOn end)
game.attend()
local toil = npc.JobEngine.CurJob:GetCurToil()
toil:SetNpc()
local guest = toil._GetFishingItem
game.frames(60)
steps.look("story")
local story = steps.window("Wnd_StorySelect").UIInfo
player.press(story.m_selection:getChildAt(0))
game.frames(60)
assert(story.m_desc.text:find(guest:GetName(), 1, true) and not guest.AtG, "the story doesn't tell who it is")
steps.look("told")
player.press(story.m_selection:getChildAt(0))
steps.await("the landing", 10, function() return guest.AtG end)
things:RemoveThing(guest)

-- In a year of fishing every kind comes.
local terrain, kinds = map.Terrain:GetTerrain(water), {}
for _ = 1, 400 do
  local one = things:RandomFishThing(0, "OurPlace", terrain.Name)
  kinds[one.def.Name] = true
end
assert(kinds.Item_FishCarp and kinds.Item_FishPerch and kinds.Item_FishSturgeon, "not all fish bite")
