-- A second disciple goes where the things are that the valley lacks.
local colony, cultivators = require "colony", require "cultivators"
local T = CS.Tolvaran
local travelling = {}

local Wanted = {{"Item_LingStone", 60}, {"Item_Herb", 60}, {"Item_LingCrystal", 4}}

local function gives(place, item)
  for _, finds in ipairs{place.Produce, place.HighProduce} do
    for find in colony.each(finds) do
      if find.ThingDef == item then return true end
    end
  end
end

-- The nearest known place for what is missing most; else where the way leads on.
local function goal()
  local places, best, nearest = T.PlacesMgr.Instance, "Place_BigBamboo", math.huge
  for _, want in ipairs(Wanted) do
    if colony.count(want[1]) < want[2] then
      for name, place in pairs(T.PlacesMgr.m_mapPlaces) do
        local distance = places:GetDistance(name)
        if not places:IsLocked(name) and place.School == 0 and gives(place, want[1]) and distance < nearest then
          best, nearest = name, distance
        end
      end
      if nearest < math.huge then break end
    end
  end
  return best
end

local function isFit(npc)
  return npc.HealthState == T.g_emNpcHealthState.Normal and npc.LingV > npc.MaxLing * 0.8 and
         npc.Needs:GetNeedValue(T.g_emNeedType.MindState) > 50
end

function travelling.guide(npc)
  if T.PlacesMgr.Instance:CheckNpcExplore(npc) or npc:CheckCommandSingle("GoMapExplore") then return end
  if npc.Practice.TouchNeck then
    if not npc:CheckCommandSingle("BrokenNeck") then cultivators.begin(npc) end
    return
  end
  if isFit(npc) then npc:AddCommand("GoMapExplore", {goal(), false, 1}) end
end

return travelling
