-- Three people begin the game: whole persons, who care for themselves and lay their foundation day by day.
game.new{seed = "valley", size = 96}
local T = CS.Tolvaran
local people = T.World.Instance.map.Things:GetPlayerActiveNpcs()
assert(people.Count == 3, "there are " .. people.Count .. " disciples")

local names = {}
for _, npc in pairs(people) do
  assert(#npc.Name > 0 and not names[npc.Name], "a name is missing or there twice: " .. npc.Name)
  names[npc.Name] = true
  assert(npc.Rank == T.g_emNpcRank.Worker)
  assert(npc.Age >= 14 and npc.Age < 60, npc.Name .. " is " .. npc.Age)
  assert(npc.Equip:GetEquipAll(false, false).Count > 0, npc.Name .. " is naked")
  local skills = 0
  for kind = 1, 12 do skills = skills + npc.PropertyMgr.SkillData:GetSkillLevel(kind) end
  assert(skills > 10, npc.Name .. " can do nothing")
end

local books = T.World.Instance.map.Things:GetNameItemList("Item_Esoterica")
assert(books and books.Count == 1, "they have brought no book")

for day = 1, 5 do
  game.run(600)
  for _, npc in pairs(people) do
    for _, need in ipairs{T.g_emNeedType.Food, T.g_emNeedType.Water, T.g_emNeedType.Rest} do
      local value = npc.Needs:GetNeed(need).Value
      assert(value > 5, npc.Name .. " lacks need " .. need .. " on day " .. day)
    end
  end
end
for _, npc in pairs(people) do
  assert(npc.Practice.ZhuJiValue > 0, npc.Name .. " laid no foundation")
end
