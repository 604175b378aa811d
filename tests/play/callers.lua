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
assert(stories:DidStorySelect("Story_Gate_Rice", guest(), 0, "", ""):find("-40"), "the price isn't named")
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
game.lua("for _ = 1, 15 do GMod.Home:Call() end")
game.noErrors()
T.GameMain.Instance.NoEvent = true

local skills, Farming = guest().PropertyMgr.SkillData, T.g_emNpcSkillType.Farming
local book, level = T.ThingMgr.Instance:AddItemThing(guest().Key, "Item_Book_Farming", colony.map()), skills:GetSkillLevel(Farming)
game.lua(("story = {target = CS.Tolvaran.ThingMgr.Instance:FindThingByID(%d)}"):format(book.ID))
for _ = 1, 6 do stories:DidStorySelect("Story_Book_Farming", guest(), 0, "", "") end
game.lua("story = nil")
assert(not book.IsValid and skills:GetSkillLevel(Farming) > level, "a book is read in vain")
