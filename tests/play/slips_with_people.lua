-- Slips of a script that handles people: nobody is lost for one, and the game doesn't wait for ever.
local T = CS.Tolvaran
game.new{seed = "valley", size = 96, quiet = true}
game.run(3)
game.lua[[
  local map = CS.Tolvaran.World.Instance.map
  people = map.Things:GetPlayerActiveNpcs()
  a, b, c = people[0], people[1], people[2]
  local before = a.Key
  a:SetPostion(a.Key + 100 * map.Size)  -- a row that isn't there
  assert(a.Key == before and a.AtG, "whoever was called to a wrong cell is gone")
  assert(not pcall(a.SetKey, a, -5) and a.Key == before)
  local wood = CS.Tolvaran.ThingMgr.Instance:AddItemThing(0, "Item_Wood")
  a.Bag:AddItem(wood)
  map:DropItem(wood, 9 * map.Size * map.Size)
  assert(a.Bag:ItemInBag(wood), "what was thrown beyond the map is gone")

  a:PickNpc(b) b:PickNpc(c) c:PickNpc(a) a:PickNpc(a)
  c.NpcInHand = b
  assert(a.NpcInHand == b and b.NpcInHand == c and not c.NpcInHand, "somebody carries himself")

  for _, one in pairs(people) do one.Practice:Up2Disciple("Gong_8_Jin", 2) end
  a.Practice:Apprentice(b)
  b.Practice:Apprentice(a)
  c.Practice:Apprentice(a)
  assert(c.Practice.Master == a)
]]
game.load(game.save("slips"))
game.run(100)
assert(T.World.Instance.map.Things:GetPlayerActiveNpcs().Count == 3, "somebody is lost")

-- Wherever a thing goes, it is no longer where it was: else two have it, or it is gone with one of them.
game.lua[[
  local T, map = CS.Tolvaran, CS.Tolvaran.World.Instance.map
  local people = map.Things:GetPlayerActiveNpcs()
  local a, b = people[0], people[1]
  local Slot = T.g_emEquipType
  local ways = {
    hand = function(thing) a:PickItem(thing, true) end,
    hers = function(thing) b:PickItem(thing, true) end,
    set = function(thing) b.ItemInHand = thing end,
    bag = function(thing) a.Bag:AddItem(thing) end,
    worn = function(thing) a:EquipItem(thing, Slot.Weapon) end,
    luggage = function(thing) a:EquipItem(thing, Slot._BagCellBegin) end,
    lent = function(thing) b:EquipItem(thing, Slot.Weapon) end,
    ground = function(thing) map:DropItem(thing, a.Key) end,
    cell = function(thing) thing:SetPostion(b.Key) end,
  }
  for first, put in pairs(ways) do
    for second, putAgain in pairs(ways) do
      a:ClearHand() b:ClearHand() a:DropBagCell()
      local sword = T.ThingMgr.Instance:AddItemThing(0, "Item_Sword")
      put(sword) putAgain(sword)
      local places = sword.AtG and 1 or 0
      for _, one in ipairs{a, b} do
        local has, holds, worn = one.Bag:ItemInBag(sword), one.ItemInHand == sword, 0
        for _, slot in ipairs{Slot.Weapon, Slot.Cell1} do worn = worn + (one:GetEquip(slot) == sword and 1 or 0) end
        places = places + (has and 1 or 0) + (holds and 1 or 0)
        assert(worn <= (has and 1 or 0), first .. ", " .. second .. ": somebody wears what he doesn't have")
        assert(holds == (sword.InWhoseHand == one.ID), first .. ", " .. second .. ": in whose hand is it?")
      end
      assert(sword.IsValid and places == 1, ("%s, %s: in %d places"):format(first, second, places))
    end
  end
  a:ClearHand()
  a:PickItem(T.ThingMgr.Instance:AddItemThing(0, "Item_Wood", nil, 5), true)
  local alive = T.ThingMgr.Instance:AddItemThing(0, "Item_Wood")
  assert(T.TongLingMgr.Instance:SetItemLife(alive.ID, false))
  a:PickItem(alive, true)
  assert(alive.IsValid and a.ItemInHand == alive, "a piece with a spirit is lost in a heap")
  local sword = T.ThingMgr.Instance:AddItemThing(0, "Item_Sword")
  a.ItemInHand = sword
  a.ItemInHand = nil
  assert(sword.InWhoseHand == 0, "nobody's hand is still somebody's")
]]

-- An order that can't be done keeps nobody from his meals.
game.lua[[
  local people = CS.Tolvaran.World.Instance.map.Things:GetPlayerActiveNpcs()
  local sword = CS.Tolvaran.World.Instance.map:DropItems("Item_Sword", nil, 1, people[0].Key)[0]
  people[1]:AddCommand("AbsorbLing_Live", {sword})  -- is for the living
]]
game.run(5)
local busy = {}
for _ = 1, 10 do
  game.run(5)
  for _, one in pairs(T.World.Instance.map.Things:GetPlayerActiveNpcs()) do
    busy[one.ID] = (busy[one.ID] or 0) + (one.JobEngine.CurJob and 1 or 0)
  end
end
for _, times in pairs(busy) do assert(times > 5, "somebody does nothing") end
assert(not game.errors():find("the game has failed"), "the order is begun with what can't be meant")
local owner = T.World.Instance.map.Things:GetPlayerActiveNpcs()[1]
local function found(unasked)
  return T.CommandMgr.Instance:FindCommand("AbsorbLing_Live", owner.Key, 999, owner, nil, nil, false, unasked)
end
local rests = 0
for _ = 1, 10 do  -- it is tried anew now and then
  rests = rests + ((found(false) or found(true)) and 0 or 1)
  game.run(1)
end
assert(rests > 5, "others come to help with it")

game.lua[[
  local first = CS.Tolvaran.World.Instance.map.Things:GetPlayerActiveNpcs()[0]
  first.JobEngine:BeginJob(CS.Tolvaran.JobMgr.Instance:CreateJob("JobFreeFollow"))  -- is for spirits, who vanish after it
]]
game.run(5)
assert(T.World.Instance.map.Things:GetPlayerActiveNpcs().Count == 3, "a disciple has vanished")
