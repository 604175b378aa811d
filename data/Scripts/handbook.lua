-- The handbook has a story of the game's from the time when it is first told. A mod's story gets there when its own script
-- says so, say at one of its endings: world:UnLockIllHand_MapStory(id).
local T = CS.Tolvaran
local Handbook = GameMain:NewMod("Handbook")

local FirstOfMods = 10000  -- in IHMapStories.txt

function Handbook:OnInit()
  GameMain:GetMod("_Event"):RegisterEvent(T.g_emEvent.StoryTold, function(_, values)
    local page = T.AllIllustratedHandMgr.Instance:GetIHMapStory(values[0])
    if page and page.id < FirstOfMods then world:UnLockIllHand_MapStory(page.id) end
  end)
end
