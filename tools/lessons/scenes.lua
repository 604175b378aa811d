-- The games that lessons and challenges are played on, in the order in which they are made.
local set = require "set"
local T = CS.Tolvaran
local Rank = T.g_emNpcRank
local EverythingUnlocked = 6

-- A small sect in its first days, on an open meadow: x 32 to 62, y 36 to 60. Its people are 900001 to 900003, its rocks
-- 900021 and on, its trees 900031 and on.
local function meadow()
  local first = set.begin{seed = "lessons", size = 96}
  T.SchoolMgr.Instance.UnLockLevel = EverythingUnlocked
  set.clear(32, 36, 62, 60)
  for i, place in ipairs{{45, 48}, {47, 47}, {49, 48}} do
    set.person(900000 + i, "Human", place[1], place[2]):ChangeRank(Rank.Worker)
  end
  for _, npc in ipairs(first) do set.things:RemoveThing(npc) end
  for i = 0, 3 do
    set.plant(900021 + i, "RockBrown", 53 + i, 51)
    set.plant(900031 + i, "TreePine", 38 + 2 * i, 52)
  end
  set.give("Item_WoodBlock", 200, 47, 44)
  set.give("Item_BrownRockBlock", 100, 48, 44)
  set.give("Item_HomeFood", 30, 49, 44)
  set.give("Item_Water", 30, 50, 44)
end

-- The same people some time later. 900001 is a disciple with a method; workshops stand in a row.
local function sect()
  meadow()
  for i, name in ipairs{"MaterialWorkPlace", "Forge", "RefiningCushion", "DanStove", "Bed", "Kitchen"} do
    set.build(900040 + i, name, 36 + 3 * i, 40)
  end
  set.give("Item_Wood", 60, 51, 44)
  set.give("Item_SpellPaper", 5, 47, 46)
  set.item(900051, "Item_IronBlock", 49, 46, 20)
  set.item(900052, "Item_SpellPaper", 45, 46)
  local disciple = set.things:FindThingByID(900001)
  disciple.Practice:Up2Disciple("Gong_1_Shui", 0)
  disciple:AddLing(disciple.MaxLing)
end

return {
  {name = "Meadow", make = meadow},
  {name = "Sect", make = sect},
}
