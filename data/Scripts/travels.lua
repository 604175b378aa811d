-- What a traveller has met with comes again when all other stories of its kind have been told.
local T = CS.Tolvaran
local Travels = GameMain:NewMod("Travels")

local resting = {}  -- by kind

-- They go back in an order that a load finds again.
local function wake(kind, names)
  local all = resting[kind] or {}
  for _, story in pairs(names) do all[#all + 1] = story end
  table.sort(all)
  names:Clear()
  for i, story in ipairs(all) do
    if story ~= all[i - 1] then names:Add(story) end
  end
  resting[kind] = {}
end

local function rest(story)
  for kind, names in pairs(T.MapStoryMgr.m_mapKind2Stories) do
    if resting[kind] and names:Contains(story) then
      if names.Count == 1 then wake(kind, names) end
      if names.Count > 1 then
        names:Remove(story)
        table.insert(resting[kind], story)
      end
    end
  end
end

local function begin()
  for kind, names in pairs(T.MapStoryMgr.m_mapKind2Stories) do
    if kind ~= T.g_emExploreKind.None and not resting[kind] then wake(kind, names) end
  end
end

function Travels:OnInit()
  begin()
  GameMain:GetMod("_Event"):RegisterEvent(T.g_emEvent.StoryTold, function(_, values) rest(values[0]) end)
end

function Travels:OnLeave()
  for kind, names in pairs(T.MapStoryMgr.m_mapKind2Stories) do
    if resting[kind] then wake(kind, names) end
  end
end

function Travels:OnSave()
  local stories = {}
  for _, ofKind in pairs(resting) do table.move(ofKind, 1, #ofKind, #stories + 1, stories) end
  table.sort(stories)
  return stories[1] and table.concat(stories, "\n")
end

function Travels:OnLoad(text)
  begin()
  for story in text:gmatch("[^\n]+") do rest(story) end
end
