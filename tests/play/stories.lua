-- A story's choices run scripts; its outcome can be drawn anew; secrets appear once, end and are saved.
-- A rumour that comes by itself, and nothing says how often
local mods = require "mods"
mods.make("Bells", {["Settings/Secrets/bells.txt"] = [[
ID	Name	Desc	Place	Auto	Begin	Duration

990700	Bells	Bells are heard.	Place_BigBamboo	1	1	5
]]})
mods.use "Bells"
game.new{seed = "valley", size = 96}
game.run(5)
game.lua([[
  T = CS.Tolvaran
  stories = T.MapStoryMgr.Instance
  for i = 0, T.ThingMgr.Instance.NpcList.Count - 1 do
    local npc = T.ThingMgr.Instance.NpcList[i]
    if npc.RaceDefName == "Human" then me0 = npc end
  end
  herbs = function()
    local count, list = 0, T.ThingMgr.Instance:GetThingList(T.g_emThingType.Item, "Item_Herb")
    for i = 0, (list and list.Count or 0) - 1 do
      if list[i].IsValid then count = count + list[i].Count end
    end
    return count
  end
  before = herbs()
  local text = stories:DidStorySelect("Story_OldMan", me0, 0, "", "")
  assert(text:find(me0:GetName(), 1, true), text)
  assert(herbs() == before + 5, "no herbs")
  local handbook = T.AllIllustratedHandMgr.Instance
  local function known() return handbook:GetLighten(T.IllHandType.Tessvar, T.IllHandLabel.MapStory, "Story_OldMan") end
  assert(known() == 0, "the handbook doesn't leave it to scripts")
  stories:TriggerStorySelection("Story_OldMan", me0)
  assert(known() == 1)

  T.MapStoryMgr.BeginRecordReroll()
  stories:DidStorySelect("Story_OldMan", me0, 0, "", "")
  me0.LuaHelper:SetFlag(1, 7)
  T.MapStoryMgr.EndRecordReroll(false)
  assert(me0.LuaHelper:GetFlag(1) == 0, "a rejected outcome lasts")
  me0.LuaHelper:SetFlag(1, 7)
  assert(me0.LuaHelper:GetFlag(1) == 7)

  -- Scripts note their own drops.
  local drops = T.World.Instance.map:DropItems("Item_Herb", nil, 1, 0)
  assert(drops[0].IsValid)
  T.MapStoryMgr.BeginRecordReroll()
  T.MapStoryMgr.TryRecord("DropAwardItem", {drops})
  T.MapStoryMgr.TryRecord("Guest", {me0})
  T.MapStoryMgr.EndRecordReroll(false)
  assert(not drops[0].IsValid and me0.IsValid, "the wrong things are taken back")

  told = 0
  stories:TriggerStorySelection("Story_OldMan", me0, "", nil, function(jump) told = told + 1 end)
  assert(told == 1, "nobody hears of the end of the story")

  before = herbs()
  stories:TriggerStorySelection("Story_Find_Gather", me0, "Place_BigBamboo")
  assert(herbs() > before, "the land gives nothing")
  stories:TestAllStory(me0, "Place_BigBamboo")

  assert(stories:AddSecret(1, false, "Place_BigBamboo"))
  stories.lisSecrets[stories.lisSecrets.Count - 1].End = T.World.Instance.TolSecond + 600
  assert(not stories:AddSecret(1, false, "Place_BigBamboo"), "a secret that comes once came twice")
  assert(stories:HasSecret(1))
]])

-- The script of a drawing fails before it has asked anything.
game.lua 'assert(not pcall(function() GameMain:GetMod("Lots"):Draw("nobody") end)) me0.LuaHelper:SetFlag(1, 8)'
game.run(0.1)
assert(game.lua "return me0.LuaHelper:GetFlag(1)" == 8, "all that follows waits for an answer")

game.load(game.save("stories"))
assert(game.lua("return CS.Tolvaran.MapStoryMgr.Instance:HasSecret(1)"))
game.run(700)
assert(not game.lua("return CS.Tolvaran.MapStoryMgr.Instance:HasSecret(1)"), "the secret doesn't end")

local stories = CS.Tolvaran.MapStoryMgr.Instance
local function bells()
  local count = 0
  for _, secret in pairs(stories.lisSecrets) do count = count + (secret.ID == 990700 and 1 or 0) end
  return count
end
assert(bells() == 1 and game.errors():find("rumour 990700 comes by itself", 1, true), bells())
for _ = 1, 200 do assert(stories:AddSecret(990700)) end  -- as many came within seconds, and were saved
local record = CS.Tolvaran.SaveLoad.SL_GAME()
stories:Save(record)
stories:Load(record)
assert(bells() == 1, bells())

-- Travellers meet with no story twice while others of its kind are left, and none comes at once after itself.
local T = CS.Tolvaran
local function meet()
  local story = T.MapStoryMgr.Instance:RandomStory(T.g_emExploreKind.BadFight)
  local traveller = T.World.Instance.map.Things:GetPlayerActiveNpcs()[0]
  T.MapStoryMgr.Instance:TriggerStorySelection(story, traveller, "Place_BigBamboo")
  return story
end
local count = T.MapStoryMgr.m_mapKind2Stories[T.g_emExploreKind.BadFight].Count
local met, last = {}
for _ = 1, count do
  last = meet()
  assert(not met[last], last .. " comes again before others")
  met[last] = true
  game.load(game.save("travels"))
end
assert(meet() ~= last, last .. " comes twice running")
