-- Who comes to the gate asks for something. What is given leaves the store, and what was promised comes later, also
-- after a load. Relics are used up by their stories.
local colony = require "colony"
local T = CS.Tolvaran
colony.start{seed = "valley", size = 96, quiet = true}
T.SchoolMgr.Instance:CreateSchool()
local stories = T.MapStoryMgr.Instance
local function guest() return colony.people()[1] end

colony.give("Item_Rice", 40)
local before = colony.count("Item_Rice")
assert(stories:DidStorySelect("Story_Gate_Rice", guest(), 0, "", ""):find("X 40"), "the price isn't named")
assert(colony.count("Item_Rice") == before - 40, "nothing was lent")
assert(not game.lua(("return GMod.Home:Has('Item_Rice', %d)"):format(before)), "what is gone can be promised")

game.lua([[
  local guest = CS.Tolvaran.World.Instance.map.Things:GetPlayerActiveNpcs()[0]
  GMod.Home:Later(guest.LuaHelper, 0.1, 10311, "Item_Wine", 7)
]])
game.load(game.save("promise"))
assert(colony.count("Item_Wine") == 0, "too early")
game.run(70)
assert(colony.count("Item_Wine") == 7, "a promise is broken")

-- Each of them is let in, one after the other.
T.GameMain.Instance.NoEvent = false
game.errors()
for _, mod in ipairs{"Guests|1", ""} do
  stories:GetStoryDef("Story_Gate_Ox").FromMod = mod
  game.lua("GMod.Home:Tell('Story_Gate_Ox')")
  assert(game.lua("return GMod.Home:MayCall()") == (mod ~= ""), "a story of a mod's silences the game's, or its own don't")
end
local function meets() return game.lua("return GMod.Home:Tell('Story_Gate_Ox').ID") end
assert(meets() ~= meets(), "the same one meets every guest")
T.World.Instance.TolSecond = T.World.Instance.TolSecond + 300
for _ = 1, 15 do
  game.lua("GMod.Home:Call()")
  T.World.Instance.TolSecond = T.World.Instance.TolSecond + 300
end
game.noErrors()
T.GameMain.Instance.NoEvent = true

-- Three of them bring what no sect finds by itself.
colony.give("Item_HomeFood", 4)
colony.give("Item_WoodBlock", 20)
for _, teacher in ipairs{{"Strongman", "Body_Gong_1"}, {"Keeper", "Gong_God_Earth"}} do
  local caller, method = table.unpack(teacher)
  stories:DidStorySelect("Story_Gate_" .. caller, guest(), 0, "", "")
  assert(T.SchoolMgr.Instance:IsGongUnLocked(method), caller .. " teaches nothing")
end
stories:DidStorySelect("Story_Gate_Almanac", guest(), 0, "", "")
game.run(30)
assert(T.MutationMgr.Instance.m_TriggerPreparePhaseDatas.Count == 1, "heaven doesn't answer")
T.MutationMgr.Instance:QuickSelectAll()

-- A fengshui relic says what it wants when a compass has stood for a day.
local relic = T.ThingMgr.Instance:AddItemThing(0, "Item_IronBlock", colony.map())
relic.FSItemState = 1
colony.map():DropItem(relic, guest().Key)
colony.built("FengShui", nil, colony.site(2, 2))
game.run(600)
assert(relic.FSItemState == 2, "the relic stays a riddle")

local skills, Farming = guest().PropertyMgr.SkillData, T.g_emNpcSkillType.Farming
local book, level = T.ThingMgr.Instance:AddItemThing(guest().Key, "Item_Book_Farming", colony.map()), skills:GetSkillLevel(Farming)
game.lua(("story = {target = CS.Tolvaran.ThingMgr.Instance:FindThingByID(%d)}"):format(book.ID))
for _ = 1, 6 do stories:DidStorySelect("Story_Book_Farming", guest(), 0, "", "") end
game.lua("story = nil")
assert(not book.IsValid and skills:GetSkillLevel(Farming) > level, "a book is read in vain")

-- A large sect chats no more than a small one, also after a load.
local drinking = T.NpcMgr.Instance:GetNpcStoryDef("Drink")
local usual = drinking.Rate
require("crowd").growTo(48)
T.GameMain.Instance.NoEvent = false
game.run(600)
T.GameMain.Instance.NoEvent = true
assert(drinking.Rate < usual / 3, "each of many people talks as often as each of a few")
game.load(game.save("crowd"))
assert(drinking.Rate < usual / 3, "in a loaded game they talk more often")

-- A story that was told rests, also after a load, and none follows within half a day of another at home.
local function comes()
  for _, event in pairs(drinking.Events) do
    if event.MapStory == "Story_Home_Well" then return event.Rate > 0 end
  end
end
colony.await(6000, function() return not comes() and "there is never a day for stories about work" end, 100)
T.MapStoryMgr.Instance:TriggerStorySelection("Story_Free_Dog", guest(), "")
assert(comes(), "a traveller's story keeps those at home away")
T.MapStoryMgr.Instance:TriggerStorySelection("Story_Gate_Rice", guest(), "_InNpcStory")
assert(not comes(), "one story follows on another")
colony.await(6000, function() return not comes() and "after a caller there are no more stories about work" end, 100)
T.MapStoryMgr.Instance:TriggerStorySelection("Story_Home_Well", guest(), "_InNpcStory")
assert(not comes(), "the same story comes again at once")
game.load(game.save("told"))
assert(not comes(), "a loaded game tells it again")
T.World.Instance.TolSecond = T.World.Instance.TolSecond + 16 * 600
game.lua("GMod.Home:Listen()")
assert(comes(), "it never comes again")
